#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// Bodies and binary messages travel as std::string.

// Header fields in the order in which they travel. Names may repeat and match without regard to case.
class HttpHeaders {
public:
    using Field = std::pair<std::string, std::string>;

    HttpHeaders() = default;
    HttpHeaders(std::initializer_list<Field> fields) : m_fields(fields) {}

    void Add(std::string name, std::string value) { m_fields.emplace_back(std::move(name), std::move(value)); }
    // Replaces all values of that name.
    void Set(std::string name, std::string value);
    // The first value of that name; null when there is none.
    const std::string* Find(std::string_view name) const;
    static bool SameName(std::string_view a, std::string_view b);

    auto begin() const { return m_fields.begin(); }
    auto end() const { return m_fields.end(); }

private:
    std::vector<Field> m_fields;
};

struct HttpResponse {
    int Status = 0;
    std::string StatusText = {};
    HttpHeaders Headers = {};
    std::string Body = {};

    bool IsSuccess() const { return (Status >= 200 && Status < 300) || Status == 304; }
};

}  // namespace Engine
