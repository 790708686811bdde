/*
 * Pairs an unordered_map, which owns the entries, with a vector of pointers to its nodes, which
 * keeps their order. That works because an unordered_map keeps its nodes in place even when it
 * grows. A removal leaves a null in the vector, which walks and indexed look-ups step over until
 * Compact() closes the gaps. Adding, removing, clearing and swapping count m_version up, and an
 * iterator compares it with the count it started from. OrderedSet is the same map with empty
 * values and hands its calls on.
 */
#pragma once

#include <stdexcept>
#include <unordered_map>
#include <vector>

#include "engine/Core/Type.h"

namespace Engine {

// A hash map that is walked in the order in which its keys came. Overwriting a value keeps its place; a key that is
// added again after its removal goes last. Values keep their address until they are removed.
//
// A walk during which entries come or go ends with std::logic_error. To remove while walking, walk a copy of Keys().
template <class K, class V>
class OrderedMap {
    struct Slot {
        V Value;
        // Where the entry's pointer lies in m_order, so that Remove() finds it without a search.
        size_t Place;
    };
    using Index = std::unordered_map<K, Slot>;

public:
    using key_type = K;
    using mapped_type = V;
    struct Entry {
        const K& first;
        V& second;
    };
    struct ConstEntry {
        const K& first;
        const V& second;
    };

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<K, V>> entries) {
        for (const auto& [key, value] : entries) (*this)[key] = value;
    }
    OrderedMap(const OrderedMap& other) { *this = other; }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    // Entries are added one by one, since the pointers in the other map's m_order lead to that
    // map's own nodes. The copy starts without gaps.
    OrderedMap& operator=(const OrderedMap& other) {
        if (this != &other) {
            clear();
            for (const auto& [key, value] : other) (*this)[key] = value;
        }
        return *this;
    }
    OrderedMap& operator=(OrderedMap&& other) noexcept {
        clear();
        Swap(other);
        return *this;
    }

    size_t size() const { return m_index.size(); }
    bool empty() const { return m_index.empty(); }
    bool contains(const K& key) const { return m_index.contains(key); }
    void clear() {
        m_index.clear();
        m_order.clear();
        ++m_version;
    }

    // The value under a key, added as a default when missing.
    V& operator[](const K& key) { return Put(key)->second.Value; }
    V& at(const K& key) { return m_index.at(key).Value; }
    const V& at(const K& key) const { return m_index.at(key).Value; }
    // Null when missing.
    V* Find(const K& key) {
        const auto found = m_index.find(key);
        return found == m_index.end() ? nullptr : &found->second.Value;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }

    // False, and nothing changes, when the key is there.
    bool Add(const K& key, V value) {
        if (contains(key)) return false;
        (*this)[key] = std::move(value);
        return true;
    }
    bool Remove(const K& key) {
        const auto found = m_index.find(key);
        if (found == m_index.end()) return false;
        // The place has to be read before erase() frees the node that holds it.
        m_order[found->second.Place] = nullptr;
        m_index.erase(found);
        ++m_version;
        // Compacting only once more than half of the places are empty keeps removal cheap on
        // average: with 17 places, 9 entries left don't trigger it and 8 do.
        if (m_order.size() > 16 && m_order.size() > 2 * m_index.size()) Compact();
        return true;
    }

    // The i-th entry in order.
    Entry EntryAt(size_t i) {
        auto* node = NodeAt(i);
        return {node->first, node->second.Value};
    }
    ConstEntry EntryAt(size_t i) const {
        auto* node = NodeAt(i);
        return {node->first, node->second.Value};
    }
    std::vector<K> Keys() const {
        std::vector<K> keys;
        keys.reserve(size());
        for (auto* node : m_order)
            if (node) keys.push_back(node->first);
        return keys;
    }

    template <bool Const>
    class Iterator {
    public:
        using Map = std::conditional_t<Const, const OrderedMap, OrderedMap>;
        Iterator(Map* map, size_t place) : m_map(map), m_place(place), m_version(map->m_version) { Skip(); }
        std::conditional_t<Const, ConstEntry, Entry> operator*() const {
            Check();
            // Skip() has left the place on an entry, so the node isn't null; the end must not be
            // dereferenced.
            auto* node = m_map->m_order[m_place];
            return {node->first, node->second.Value};
        }
        Iterator& operator++() {
            // Checked before moving on: after a Compact() the old place could lie on another
            // entry.
            Check();
            ++m_place;
            Skip();
            return *this;
        }
        bool operator==(const Iterator& other) const { return m_place == other.m_place; }

    private:
        void Check() const {
            if (m_version != m_map->m_version) throw std::logic_error("a map was changed during its own walk");
        }
        void Skip() {
            while (m_place < m_map->m_order.size() && !m_map->m_order[m_place]) ++m_place;
        }
        Map* m_map;
        size_t m_place;
        uint64_t m_version;
    };
    Iterator<false> begin() { return {this, 0}; }
    Iterator<false> end() { return {this, m_order.size()}; }
    Iterator<true> begin() const { return {this, 0}; }
    Iterator<true> end() const { return {this, m_order.size()}; }

    // Order doesn't count: {a: 1, b: 2} equals {b: 2, a: 1}. With equal sizes, finding each key of
    // one map in the other is enough.
    friend bool operator==(const OrderedMap& a, const OrderedMap& b) {
        if (a.size() != b.size()) return false;
        for (const auto& [key, value] : a) {
            const V* other = b.Find(key);
            if (!other || !(*other == value)) return false;
        }
        return true;
    }

private:
    using Node = typename Index::value_type;

    Node* Put(const K& key) {
        // try_emplace() leaves an existing entry alone; a new one starts with a default value and
        // goes to the end. Overwriting a value doesn't touch m_version, so values may be changed
        // during a walk.
        auto [found, added] = m_index.try_emplace(key);
        if (added) {
            found->second.Place = m_order.size();
            m_order.push_back(&*found);
            ++m_version;
        }
        return &*found;
    }
    Node* NodeAt(size_t i) const {
        if (i >= size()) throw std::out_of_range("index beyond the end of a map");
        // Without gaps the index is the place. Otherwise the entries are counted off: with the
        // places a, null, c, index 1 passes a, skips the null and gives c.
        if (m_order.size() == size()) return m_order[i];
        for (auto* node : m_order)
            if (node && i-- == 0) return node;
        return nullptr;
    }
    void Compact() {
        // The places are numbered anew, or a later Remove() would clear the wrong pointer.
        std::erase(m_order, nullptr);
        for (size_t i = 0; i < m_order.size(); ++i) m_order[i]->second.Place = i;
    }
    void Swap(OrderedMap& other) {
        // Swapped unordered_maps keep their nodes' addresses, so the pointers stay right. Both
        // versions go up, which ends walks over either map.
        m_index.swap(other.m_index);
        m_order.swap(other.m_order);
        ++m_version;
        ++other.m_version;
    }

    Index m_index;
    std::vector<Node*> m_order;
    uint64_t m_version = 0;
};

template <class K, class V>
inline constexpr bool IsMap<OrderedMap<K, V>> = true;

// A set with the same order and the same rules.
template <class K>
class OrderedSet {
    struct Nothing {
        bool operator==(const Nothing&) const = default;
    };
    using Map = OrderedMap<K, Nothing>;

public:
    // False when it is there already.
    bool Add(const K& key) { return m_map.Add(key, {}); }
    bool Remove(const K& key) { return m_map.Remove(key); }
    bool contains(const K& key) const { return m_map.contains(key); }
    size_t size() const { return m_map.size(); }
    bool empty() const { return m_map.empty(); }
    void clear() { m_map.clear(); }
    const K& At(size_t i) const { return m_map.EntryAt(i).first; }
    std::vector<K> Keys() const { return m_map.Keys(); }

    class Iterator {
    public:
        explicit Iterator(typename Map::template Iterator<true> at) : m_at(at) {}
        // The entry is a temporary, but its first refers to the key inside the map, so the
        // reference outlives it.
        const K& operator*() const { return (*m_at).first; }
        Iterator& operator++() {
            ++m_at;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

    private:
        typename Map::template Iterator<true> m_at;
    };
    Iterator begin() const { return Iterator(std::as_const(m_map).begin()); }
    Iterator end() const { return Iterator(std::as_const(m_map).end()); }
    bool operator==(const OrderedSet&) const = default;

private:
    Map m_map;
};

}  // namespace Engine
