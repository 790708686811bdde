#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace Varnok {

// Keeps objects for their next use; the last one that came back goes out first. Not for use by several threads at a
// time.
template <class T>
class ObjectPool {
public:
    using Action = std::function<void(T&)>;

    // What to do with each object as it goes out, comes back, and is dropped.
    explicit ObjectPool(Action borrow = nullptr, Action revert = nullptr, Action clear = nullptr)
        : m_Borrow(std::move(borrow)), m_Revert(std::move(revert)), m_Clear(std::move(clear)) {}

    std::unique_ptr<T> Borrow() {
        std::unique_ptr<T> object;
        if (m_Pool.empty()) {
            object = std::make_unique<T>();
            ++m_Count;
        } else {
            object = std::move(m_Pool.back());
            m_Pool.pop_back();
        }
        if (m_Borrow) m_Borrow(*object);
        return object;
    }
    void Revert(std::unique_ptr<T> object) {
        if (!object) return;
        if (m_Revert) m_Revert(*object);
        m_Pool.push_back(std::move(object));
    }
    // Drops the idle ones.
    void Clear() {
        while (!m_Pool.empty()) {
            const auto object = std::move(m_Pool.back());
            m_Pool.pop_back();
            if (m_Clear) m_Clear(*object);
            --m_Count;
        }
    }

    int32_t Count() const { return m_Count; }                                  // idle or out
    int32_t CountPool() const { return static_cast<int32_t>(m_Pool.size()); }  // idle

private:
    int32_t m_Count = 0;
    Action m_Borrow, m_Revert, m_Clear;
    std::vector<std::unique_ptr<T>> m_Pool;
};

}  // namespace Varnok
