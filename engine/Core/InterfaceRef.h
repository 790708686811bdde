#pragma once

#include <concepts>

#include "engine/Core/Ref.h"

namespace Engine {

// A counted reference to an object through an interface. Interfaces aren't counted themselves, so that components,
// forms and plain objects alike can have them; the object behind one is. Made from any reference to such an object:
//     void Append(InterfaceRef<IProcess> process);
//     Append(this);
template <class I>
class InterfaceRef {
public:
    InterfaceRef() = default;
    InterfaceRef(std::nullptr_t) {}
    template <class T>
    requires(std::derived_from<T, I>&& std::derived_from<T, Counted>) InterfaceRef(T* object)
        : m_object(object), m_interface(object) {}
    template <class T>
    requires(std::derived_from<T, I>&& std::derived_from<T, Counted>) InterfaceRef(const Ref<T>& object)
        : InterfaceRef(object.Get()) {}

    // False when empty and when the object has been destroyed.
    explicit operator bool() const { return static_cast<bool>(m_object); }
    I* Get() const { return m_interface; }
    I* operator->() const { return &**this; }
    I& operator*() const {
        if (!m_interface) throw NullReferenceError("call through an empty reference");
        return *m_interface;
    }
    const Ref<Counted>& Object() const { return m_object; }
    // Empty when the object is of another class.
    template <class T>
    Ref<T> As() const {
        return Cast<T>(m_object);
    }

    friend bool operator==(const InterfaceRef& a, const InterfaceRef& b) { return a.m_interface == b.m_interface; }
    friend bool operator==(const InterfaceRef& a, std::nullptr_t) { return !a; }

private:
    Ref<Counted> m_object;
    I* m_interface = nullptr;
};

}  // namespace Engine
