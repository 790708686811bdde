/*
 * Keeps entries in a binary heap inside one vector: the children of i stand at 2i + 1 and 2i + 2,
 * and no parent has a larger priority than its child. Enqueue lets a new entry rise from the end;
 * Dequeue and Remove both go through TakeAt, which closes the gap. Priorities need only <.
 */
#pragma once

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

namespace Varnok {

// The value with the smallest priority comes first. Equal priorities come out in no fixed order, but always the same
// one after the same calls.
template <class K, class V, class P>
class KeyedPriorityQueue {
public:
    size_t Count() const { return m_heap.size(); }

    void Enqueue(K key, V value, P priority) {
        m_heap.push_back({std::move(key), std::move(value), std::move(priority)});
        for (size_t i = m_heap.size() - 1; i > 0 && !(Up(i).Priority < m_heap[i].Priority); i = (i - 1) / 2)
            std::swap(Up(i), m_heap[i]);
    }
    // The pointer holds only until the queue is next changed.
    const V* Peek() const { return m_heap.empty() ? nullptr : &m_heap.front().Value; }
    std::optional<V> Dequeue() { return m_heap.empty() ? std::nullopt : std::optional(TakeAt(0)); }
    // The first one with that key.
    std::optional<V> Remove(const K& key) {
        // A linear search in heap order: with priorities 1, 5, 2 and the key on the last two, 5 is
        // taken.
        const auto found =
            std::find_if(m_heap.begin(), m_heap.end(), [&](const Entry& entry) { return entry.Key == key; });
        return found == m_heap.end() ? std::nullopt : std::optional(TakeAt(found - m_heap.begin()));
    }
    void Clear() { m_heap.clear(); }

private:
    struct Entry {
        K Key;
        V Value;
        P Priority;
    };
    Entry& Up(size_t i) { return m_heap[(i - 1) / 2]; }
    V TakeAt(size_t i) {
        V value = std::move(m_heap[i].Value);
        if (i + 1 < m_heap.size()) m_heap[i] = std::move(m_heap.back());
        m_heap.pop_back();
        Sink(i);
        // The entry moved in may come from another branch and be smaller than its new parent: in
        // 1, 10, 2, 11, 12, 3, 4, taking 11 puts 4 under 10, so it must rise.
        for (; i > 0 && i < m_heap.size() && m_heap[i].Priority < Up(i).Priority; i = (i - 1) / 2)
            std::swap(Up(i), m_heap[i]);
        return value;
    }
    void Sink(size_t i) {
        for (size_t best = i;; i = best) {
            for (size_t child = 2 * i + 1; child <= 2 * i + 2 && child < m_heap.size(); ++child)
                if (!(m_heap[best].Priority < m_heap[child].Priority)) best = child;
            if (best == i) return;
            std::swap(m_heap[i], m_heap[best]);
        }
    }
    std::vector<Entry> m_heap;
};

}  // namespace Varnok
