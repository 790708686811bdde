#pragma once

#include <functional>
#include <span>

#include "engine/Core/Task.h"
#include "engine/Core/Value.h"

// Classes that data and other code reach by name: their bases, how to make one, and the methods that can be called by
// name. A class registers itself in its .cpp file:
//
//     ENGINE_REGISTER(Varnok::DoorLock, Engine::Component)
//         .Method("Open", &Varnok::DoorLock::Open);
namespace Engine {

// A method that can be called without knowing its class.
struct MethodInfo {
    std::string Name;
    std::vector<const Type*> Parameters;
    // Throws ValueTypeError when the arguments don't fit; missing ones are defaults. A method without a result gives
    // none; one that ends later gives its Task.
    std::function<Value(Counted& object, std::span<const Value> arguments)> Call;
};

class ClassInfo {
public:
    const std::string& Name() const { return m_name; }          // "DoorLock"
    const std::string& FullName() const { return m_fullName; }  // "Varnok::DoorLock"
    const std::type_info& Info() const { return *m_info; }
    std::span<const ClassInfo* const> Bases() const { return m_bases; }
    std::span<const ClassInfo* const> Subclasses() const { return m_subclasses; }  // direct ones
    bool IsA(const ClassInfo& other) const;

    // Null for a class that can't be made without arguments.
    Ref<Counted> Create() const { return m_create ? m_create() : Ref<Counted>(); }
    bool CanCreate() const { return m_create != nullptr; }

    // Stored fields, or null. Access takes the address that Address gives.
    const FieldTable* Fields() const { return m_fields ? &m_fields() : nullptr; }
    void* Address(Counted& object) const { return m_address(object); }

    // Its own method, or the nearest one of its bases.
    const MethodInfo* FindMethod(std::string_view name) const;

private:
    friend class ClassRegistry;
    template <class T>
    friend class ClassRegistration;
    std::string m_name, m_fullName;
    const std::type_info* m_info = nullptr;
    std::vector<const ClassInfo*> m_bases;
    mutable std::vector<const ClassInfo*> m_subclasses;
    Ref<Counted> (*m_create)() = nullptr;
    const FieldTable& (*m_fields)() = nullptr;
    void* (*m_address)(Counted&) = nullptr;
    std::unordered_map<std::string_view, std::unique_ptr<MethodInfo>> m_methods;
};

namespace Classes {

// By short or full name. A short name that several classes share needs a scope, the namespace or class around it.
const ClassInfo* Find(std::string_view name, std::string_view scope = {});
const ClassInfo* Find(const std::type_info& type);
// Of the object's own class. An unregistered class answers for the nearest thing that is known: nothing.
inline const ClassInfo* Of(const Counted& object) {
    return Find(typeid(object));
}

}  // namespace Classes

class ClassRegistry {
public:
    // The entry of a class, made when it is new; bases may come later than their subclasses.
    static ClassInfo& Entry(const std::type_info& type);
    static void AddBase(ClassInfo& subclass, const std::type_info& base);
};

namespace Detail {

template <class T>
T ArgumentAt(std::span<const Value> arguments, size_t index) {
    if (index < arguments.size()) return arguments[index].As<T>();
    if constexpr (std::is_default_constructible_v<T>) return T();
    throw ValueTypeError("missing argument");
}

template <class C, class Method, class R, class... A>
MethodInfo DescribeMethod(std::string_view name, Method method) {
    MethodInfo info;
    info.Name = name;
    info.Parameters = {&TypeOf<A>()...};
    info.Call = [method](Counted& object, std::span<const Value> arguments) -> Value {
        C& self = dynamic_cast<C&>(object);
        return [&]<size_t... I>(std::index_sequence<I...>)->Value {
            if constexpr (std::is_void_v<R>) {
                (self.*method)(ArgumentAt<std::remove_cvref_t<A>>(arguments, I)...);
                return {};
            } else {
                return (self.*method)(ArgumentAt<std::remove_cvref_t<A>>(arguments, I)...);
            }
        }
        (std::index_sequence_for<A...>());
    };
    return info;
}

}  // namespace Detail

template <class T>
class ClassRegistration {
public:
    ClassRegistration() : m_info(ClassRegistry::Entry(typeid(T))) {
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
            m_info.m_create = []() -> Ref<Counted> { return Make<T>(); };
        if constexpr (HasFields<T>) m_info.m_fields = &T::Fields;
        m_info.m_address = [](Counted& object) -> void* { return dynamic_cast<T*>(&object); };
    }
    template <class Base>
    ClassRegistration& Extends() {
        static_assert(std::is_base_of_v<Base, T>);
        ClassRegistry::AddBase(m_info, typeid(Base));
        return *this;
    }
    template <class C, class R, class... A>
    ClassRegistration& Method(std::string_view name, R (C::*method)(A...)) {
        return Add(Detail::DescribeMethod<T, R (C::*)(A...), R, A...>(name, method));
    }
    template <class C, class R, class... A>
    ClassRegistration& Method(std::string_view name, R (C::*method)(A...) const) {
        return Add(Detail::DescribeMethod<T, R (C::*)(A...) const, R, A...>(name, method));
    }

private:
    ClassRegistration& Add(MethodInfo method) {
        auto kept = std::make_unique<MethodInfo>(std::move(method));
        const std::string_view name = kept->Name;
        m_info.m_methods[name] = std::move(kept);
        return *this;
    }
    ClassInfo& m_info;
};

template <class T, class... Bases>
ClassRegistration<T> Register() {
    ClassRegistration<T> registration;
    (registration.template Extends<Bases>(), ...);
    return registration;
}

}  // namespace Engine

#define ENGINE_JOIN(a, b) ENGINE_JOIN_NOW(a, b)
#define ENGINE_JOIN_NOW(a, b) a##b
#define ENGINE_REGISTER(...) \
    [[maybe_unused]] static const auto ENGINE_JOIN(s_registered, __COUNTER__) = ::Engine::Register<__VA_ARGS__>()
