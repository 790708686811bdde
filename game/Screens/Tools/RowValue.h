#pragma once

#include "engine/Core/Value.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace VK_UI {

// Rows of the tables as what a form is opened with. They live as long as their table.
template <class R>
Engine::Value Boxed(const R* row) {
    return row ? Engine::Value(std::shared_ptr<const R>(std::shared_ptr<void>(), row)) : Engine::Value();
}
// Null for anything that isn't such a row.
template <class R>
const R* RowIn(const Engine::Value& value) {
    using Pointer = std::shared_ptr<const R>;
    return value.Is<Pointer>() ? value.As<Pointer>().get() : nullptr;
}

}  // namespace VK_UI
