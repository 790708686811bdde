#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "game/Basics/Containers/SharedListeners.h"

namespace Varnok {

// The value with the smallest priority comes first. Equal priorities come out in no fixed order, but always the same
// one after the same calls. Entries are found by key at once. Not for use by several threads at a time.
template <class K, class V, class P, class Less = std::less<P>>
class KeyedPriorityQueue {
public:
    // Told of the old first value and of the new one; each is V() where there is none, and the old one also after a
    // Dequeue. Listeners may come and go on any thread.
    SharedListeners<void(const V& old, const V& now)> FirstElementChanged;

    size_t Count() const { return m_heap.size(); }
    // Copies, in no useful order.
    std::vector<K> Keys() const { return Copy(&Entry::Key); }
    std::vector<V> Values() const { return Copy(&Entry::Value); }

    // A key may come more than once.
    void Enqueue(K key, V value, P priority) {
        const uint32_t entry = Store(std::move(key), std::move(value));
        const V old = WatchedHead();
        m_heap.push_back({std::move(priority), entry});
        size_t i = m_heap.size() - 1;
        for (; i > 0 && !Before(Up(i), i); i = Up(i)) Swap(i, Up(i));
        m_entries[entry].Slot = i;
        if (i == 0) HeadChanged(old);
    }
    const V* Peek() const { return m_heap.empty() ? nullptr : &At(0).Value; }
    std::optional<V> Dequeue() {
        if (m_heap.empty()) return std::nullopt;
        V value = TakeAt(0);
        HeadChanged(V());
        return value;
    }
    // Of several with that key, the one that stands nearest to the head.
    std::optional<V> Remove(const K& key) {
        if (m_heap.empty()) return std::nullopt;
        size_t found = m_heap.size();
        for (uint32_t i = m_buckets[Bucket(key)]; i != None; i = m_entries[i].Next)
            if (m_entries[i].Key == key) found = std::min(found, m_entries[i].Slot);
        if (found == m_heap.size()) return std::nullopt;
        const V old = WatchedHead();
        V value = TakeAt(found);
        if (found == 0) HeadChanged(old);
        return value;
    }
    // A value that `match` accepts among those with this priority or a smaller one, not always the smallest.
    template <class F>
    std::optional<V> FindByPriority(const P& priority, F&& match) const {
        const Entry* found = Search(priority, 0, match);
        return found ? std::optional(found->Value) : std::nullopt;
    }

    // At once, without a word to the listeners.
    void Clear() {
        m_heap.clear();
        m_entries.clear();
        m_buckets.clear();
        m_free = None;
    }
    // One by one, as Dequeue does.
    void Reset() {
        while (Dequeue()) {
        }
    }

private:
    static constexpr uint32_t None = UINT32_MAX;

    // Entries stay where they are, and only their small places move about in the heap. Entries whose keys fall into one
    // bucket are chained, and so are the free ones.
    struct Entry {
        K Key;
        V Value;
        size_t Slot;
        uint32_t Next;
    };
    struct Place {
        P Priority;
        uint32_t Entry;
    };

    static size_t Up(size_t i) { return (i - 1) / 2; }
    const Entry& At(size_t i) const { return m_entries[m_heap[i].Entry]; }
    bool Before(size_t i, size_t k) const { return Less()(m_heap[i].Priority, m_heap[k].Priority); }
    size_t Bucket(const K& key) const { return std::hash<K>()(key) & (m_buckets.size() - 1); }
    void Swap(size_t i, size_t k) {
        std::swap(m_heap[i], m_heap[k]);
        m_entries[m_heap[i].Entry].Slot = i;
        m_entries[m_heap[k].Entry].Slot = k;
    }

    uint32_t Store(K key, V value) {
        uint32_t entry = m_free;
        if (entry != None) {
            m_free = m_entries[entry].Next;
            m_entries[entry].Key = std::move(key);
            m_entries[entry].Value = std::move(value);
        } else {
            entry = static_cast<uint32_t>(m_entries.size());
            m_entries.push_back({std::move(key), std::move(value), 0, None});
            if (m_entries.size() > m_buckets.size()) {
                m_buckets.assign(std::max<size_t>(16, m_buckets.size() * 2), None);
                for (const Place& place : m_heap) Chain(place.Entry);
            }
        }
        Chain(entry);
        return entry;
    }
    void Chain(uint32_t entry) {
        uint32_t& first = m_buckets[Bucket(m_entries[entry].Key)];
        m_entries[entry].Next = std::exchange(first, entry);
    }

    V TakeAt(size_t i) {
        const uint32_t taken = m_heap[i].Entry;
        Swap(i, m_heap.size() - 1);
        m_heap.pop_back();
        Sink(i);
        for (; i > 0 && i < m_heap.size() && Before(i, Up(i)); i = Up(i)) Swap(i, Up(i));

        Entry& entry = m_entries[taken];
        uint32_t* link = &m_buckets[Bucket(entry.Key)];
        while (*link != taken) link = &m_entries[*link].Next;
        *link = entry.Next;
        entry.Next = std::exchange(m_free, taken);
        return std::exchange(entry.Value, V());
    }
    void Sink(size_t i) {
        for (size_t best = i;; i = best) {
            for (size_t child = 2 * i + 1; child <= 2 * i + 2 && child < m_heap.size(); ++child)
                if (!Before(best, child)) best = child;
            if (best == i) return;
            Swap(i, best);
        }
    }

    template <class F>
    const Entry* Search(const P& priority, size_t i, F& match) const {
        if (i >= m_heap.size() || Less()(priority, m_heap[i].Priority)) return nullptr;
        if (match(At(i).Value)) return &At(i);
        const Entry* found = Search(priority, 2 * i + 1, match);
        return found ? found : Search(priority, 2 * i + 2, match);
    }
    template <class T>
    std::vector<T> Copy(T Entry::*member) const {
        std::vector<T> all;
        for (const Place& place : m_heap) all.push_back(m_entries[place.Entry].*member);
        return all;
    }

    // Without listeners nothing is copied for them.
    V WatchedHead() const { return m_heap.empty() || FirstElementChanged.IsEmpty() ? V() : At(0).Value; }
    void HeadChanged(const V& old) {
        if (FirstElementChanged.IsEmpty()) return;
        const V now = WatchedHead();
        if (old != now) FirstElementChanged.Fire(old, now);
    }

    std::vector<Place> m_heap;
    std::vector<Entry> m_entries;
    std::vector<uint32_t> m_buckets;  // first entry of each chain; a power of two
    uint32_t m_free = None;
};

}  // namespace Varnok
