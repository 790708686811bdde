#pragma once
// In reserve: for data with gaps, of which the log should tell.

#include "game/Framework/Log/LogManager.h"

// Reading lists and maps where something may be missing. The Get forms log it.
namespace Varnok::CollectionsExtension {

template <class T>
T Get(const std::vector<T>& list, int32_t index) {
    if (index >= 0 && static_cast<size_t>(index) < list.size()) return list[static_cast<size_t>(index)];
    LogManager::FormatCritical("Index '{0}' is out of list range.", index);
    return T();
}

// For maps with find and for those with Find.
template <class Map, class V = typename Map::mapped_type>
const V* FindValue(const Map& dictionary, const typename Map::key_type& key) {
    if constexpr (requires { dictionary.Find(key); }) {
        return dictionary.Find(key);
    } else {
        const auto found = dictionary.find(key);
        return found == dictionary.end() ? nullptr : &found->second;
    }
}

template <class Map, class V = typename Map::mapped_type>
V Get(const Map& dictionary, const typename Map::key_type& key) {
    if (const V* value = FindValue(dictionary, key)) return *value;
    LogManager::FormatCritical("Key '{0}' is not exist.", key);
    return V();
}

template <class Map, class V = typename Map::mapped_type>
V GetValueOrDefault(const Map& dictionary, const typename Map::key_type& key,
                    const std::type_identity_t<V>& otherwise = V()) {
    const V* value = FindValue(dictionary, key);
    return value ? *value : otherwise;
}
// The provider is asked for each miss.
template <class Map, std::invocable F, class V = typename Map::mapped_type>
V GetValueOrDefault(const Map& dictionary, const typename Map::key_type& key, F&& provider) {
    const V* value = FindValue(dictionary, key);
    return value ? *value : provider();
}

}  // namespace Varnok::CollectionsExtension
