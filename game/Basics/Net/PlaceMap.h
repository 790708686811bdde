#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Varnok {

// A few named things whose order decides who is asked first. A new one goes last, or to the place that was freed most
// recently: what is removed and added again keeps its rank.
template <class T>
class PlaceMap {
public:
    // False, and nothing changes, when the name is taken.
    bool Add(std::string_view name, T value) {
        if (Find(name)) return false;
        size_t place = m_places.size();
        if (m_freed.empty()) {
            m_places.emplace_back();
        } else {
            place = m_freed.back();
            m_freed.pop_back();
        }
        m_places[place].emplace(name, std::move(value));
        return true;
    }
    bool Remove(std::string_view name) {
        for (size_t i = 0; i < m_places.size(); ++i) {
            if (!m_places[i] || m_places[i]->first != name) continue;
            m_places[i].reset();
            m_freed.push_back(i);
            return true;
        }
        return false;
    }
    void Clear() {
        m_places.clear();
        m_freed.clear();
    }

    const T* Find(std::string_view name) const {
        return FindIf([&](const std::string& other, const T&) { return other == name; });
    }
    // The first one for which the test holds; null when there is none.
    template <class F>
    const T* FindIf(F&& test) const {
        for (const auto& place : m_places)
            if (place && test(place->first, place->second)) return &place->second;
        return nullptr;
    }
    std::vector<T> Values() const {
        std::vector<T> values;
        for (const auto& place : m_places)
            if (place) values.push_back(place->second);
        return values;
    }

private:
    std::vector<std::optional<std::pair<std::string, T>>> m_places;
    std::vector<size_t> m_freed;
};

}  // namespace Varnok
