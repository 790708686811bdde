#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <mutex>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace Engine {

// Thrown by a call through an empty reference, and by engine calls on a destroyed object.
class NullReferenceError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

class Counted;

namespace Detail {
// Shared by all weak references to one object; outlives it.
struct WeakBlock {
    std::mutex Lock;
    Counted* Target = nullptr;
    std::atomic<int32_t> References{1};
    void Release() {
        if (References.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
    }
};
}  // namespace Detail

// Base of objects that several holders share. The count is atomic, since workers post callbacks that hold objects;
// everything else about an object belongs to the main thread.
//
// An object can be destroyed while it is still held: references to it then test false and look-ups no longer find it,
// but its plain fields stay readable.
class Counted {
public:
    Counted() = default;
    Counted(const Counted&) {}
    Counted& operator=(const Counted&) { return *this; }

    bool IsAlive() const { return !m_destroyed; }

    void AddReference() const { m_references.fetch_add(1, std::memory_order_relaxed); }
    void ReleaseReference() const {
        if (m_references.fetch_sub(1, std::memory_order_acq_rel) == 1) Free();
    }
    int32_t ReferenceCount() const { return m_references.load(std::memory_order_relaxed); }

protected:
    virtual ~Counted() = default;
    void MarkDestroyed() { m_destroyed = true; }
    void RequireAlive() const {
        if (m_destroyed) throw NullReferenceError("call on a destroyed object");
    }

private:
    template <class T>
    friend class Weak;
    void Free() const;
    bool TryAddReference() const;
    Detail::WeakBlock* ShareWeakBlock() const;

    mutable std::atomic<int32_t> m_references{0};
    bool m_destroyed = false;
    mutable std::atomic<Detail::WeakBlock*> m_weak{nullptr};
};

// Counted reference. Tests false when empty and when its object has been destroyed.
template <class T>
class Ref {
public:
    using element_type = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : m_object(object) { Add(); }
    Ref(const Ref& other) : m_object(other.m_object) { Add(); }
    Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : m_object(other.Get()) { Add(); }
    ~Ref() { Release(); }

    Ref& operator=(const Ref& other) {
        Ref copy(other);
        std::swap(m_object, copy.m_object);
        return *this;
    }
    Ref& operator=(Ref&& other) noexcept {
        Ref moved(std::move(other));
        std::swap(m_object, moved.m_object);
        return *this;
    }

    explicit operator bool() const { return m_object && static_cast<const Counted*>(m_object)->IsAlive(); }

    // The object, destroyed or not; null only when the reference is empty.
    T* Get() const { return m_object; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!m_object) throw NullReferenceError("call through an empty reference");
        return *m_object;
    }

    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    template <class U>
    friend bool operator==(const Ref& a, const Ref<U>& b) {
        return a.Get() == b.Get();
    }
    friend bool operator==(const Ref& a, const T* b) { return a.m_object == b; }

private:
    void Add() const {
        if (m_object) static_cast<const Counted*>(m_object)->AddReference();
    }
    void Release() {
        if (m_object) static_cast<const Counted*>(m_object)->ReleaseReference();
    }
    T* m_object = nullptr;
};

template <class T, class... A>
Ref<T> Make(A&&... arguments) {
    return Ref<T>(new T(std::forward<A>(arguments)...));
}

// Empty when the object is of another class.
template <class T, class U>
Ref<T> Cast(const Ref<U>& object) {
    return Ref<T>(dynamic_cast<T*>(object.Get()));
}

// Doesn't keep its object. Lock() gives a counted reference, empty once the object is gone.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(const Ref<T>& object) : Weak(object.Get()) {}
    Weak(T* object) : m_block(object ? static_cast<const Counted*>(object)->ShareWeakBlock() : nullptr) {}
    Weak(const Weak& other) : m_block(other.m_block) {
        if (m_block) m_block->References.fetch_add(1, std::memory_order_relaxed);
    }
    Weak(Weak&& other) noexcept : m_block(std::exchange(other.m_block, nullptr)) {}
    ~Weak() {
        if (m_block) m_block->Release();
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(m_block, other.m_block);
        return *this;
    }

    Ref<T> Lock() const {
        if (!m_block) return {};
        std::lock_guard guard(m_block->Lock);
        if (!m_block->Target || !m_block->Target->TryAddReference()) return {};
        Ref<T> object(static_cast<T*>(m_block->Target));
        m_block->Target->ReleaseReference();
        return object;
    }
    // True while the object exists and isn't destroyed.
    explicit operator bool() const { return static_cast<bool>(Lock()); }

private:
    Detail::WeakBlock* m_block = nullptr;
};

}  // namespace Engine

template <class T>
struct std::hash<Engine::Ref<T>> {
    size_t operator()(const Engine::Ref<T>& object) const { return std::hash<const void*>()(object.Get()); }
};
