/*
 * Searches and replaces header fields by walking the list in order, so replacing one moves it to
 * the end.
 */
#include "engine/Net/HttpMessage.h"

#include <strings.h>

namespace Engine {

bool HttpHeaders::SameName(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

void HttpHeaders::Set(std::string name, std::string value) {
    std::erase_if(m_fields, [&](const Field& field) { return SameName(field.first, name); });
    Add(std::move(name), std::move(value));
}

const std::string* HttpHeaders::Find(std::string_view name) const {
    // Comparing sizes first makes "Host" differ from "Hostname".
    for (const auto& [key, value] : m_fields) {
        if (SameName(key, name)) return &value;
    }
    return nullptr;
}

}  // namespace Engine
