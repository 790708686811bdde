#pragma once

#include "engine/Core/Log.h"
#include "engine/Ecs/Component.h"

namespace Engine {

namespace Detail {
void Reserve(BufferData& buffer, const ComponentInfo& info, int32_t capacity);
void CopyBuffer(BufferData& to, const BufferData& from, const ComponentInfo& info);
void Append(BufferData& buffer, const ComponentInfo& info, const void* element);
}  // namespace Detail

// The ordered elements that an entity holds, read and written in place. A view: valid until its entity or the buffer is
// removed. The view of a missing buffer is empty, tests false and drops what is added.
template <class T>
class Buffer {
public:
    Buffer() = default;
    explicit Buffer(Detail::BufferData* data) : m_data(data) {}

    explicit operator bool() const { return m_data != nullptr; }
    int Size() const { return m_data ? m_data->Size : 0; }
    bool IsEmpty() const { return Size() == 0; }

    T* begin() const { return m_data ? static_cast<T*>(m_data->Elements) : nullptr; }
    T* end() const { return begin() + Size(); }
    T& operator[](int index) const {
        thread_local T none;
        if (!ENGINE_EXPECT(index >= 0 && index < Size())) return none = T{};
        return begin()[index];
    }

    void Add(const T& element) const {
        if (!m_data) return;
        const T copy = element;  // it may lie in this very buffer, which may move
        if (m_data->Size == m_data->Capacity) Detail::Reserve(*m_data, Detail::InfoOf<T>(), m_data->Size + 1);
        new (begin() + m_data->Size++) T(copy);
    }
    // Later elements move up.
    void RemoveAt(int index) const {
        if (!ENGINE_EXPECT(index >= 0 && index < Size())) return;
        for (T* at = begin() + index; at + 1 != end(); ++at) *at = at[1];
        --m_data->Size;
    }
    template <class F>
    void RemoveIf(F&& matches) const {
        int kept = 0;
        for (T& element : *this)
            if (!matches(element)) begin()[kept++] = element;
        if (m_data) m_data->Size = kept;
    }
    // New elements are T{}.
    void Resize(int size) const {
        if (!m_data || !ENGINE_EXPECT(size >= 0)) return;
        Detail::Reserve(*m_data, Detail::InfoOf<T>(), size);
        for (int i = m_data->Size; i < size; ++i) new (begin() + i) T{};
        m_data->Size = size;
    }
    // Keeps the memory.
    void Clear() const {
        if (m_data) m_data->Size = 0;
    }

private:
    Detail::BufferData* m_data = nullptr;
};

}  // namespace Engine
