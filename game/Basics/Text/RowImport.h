#pragma once
// In reserve: for tools that take over tables of other makers.

#include "engine/Core/Json.h"
#include "engine/Core/Type.h"

// Fills a row from an exported one, whose values are texts, numbers or arrays of them in the one-line syntax. Members
// that the row hasn't are passed over.
void ImportRow(const Engine::Json& buf, const Engine::FieldTable& fields, void* row);
template <class Row>
void ImportRow(const Engine::Json& buf, Row& row) {
    ImportRow(buf, Row::Fields(), &row);
}
