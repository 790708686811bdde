#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <utility>

// First in, first out. Any thread adds; one thread takes, and gets what is added meanwhile too.
template <class T>
class ThreadQueue {
public:
    void Add(T item) {
        std::lock_guard guard(m_lock);
        m_items.push_back(std::move(item));
    }
    std::optional<T> Take() {
        if (m_taken.empty()) {
            std::lock_guard guard(m_lock);
            m_taken.swap(m_items);
        }
        if (m_taken.empty()) return {};
        std::optional<T> item(std::move(m_taken.front()));
        m_taken.pop_front();
        return item;
    }
    void Clear() {
        while (Take()) {
        }
    }

private:
    std::mutex m_lock;
    std::deque<T> m_items;
    std::deque<T> m_taken;  // of the taking thread
};
