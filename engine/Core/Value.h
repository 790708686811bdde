#pragma once

#include "engine/Core/Record.h"
#include "engine/Core/Type.h"

namespace Engine {

// Thrown by a cast to what the value is not.
class ValueTypeError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A boxed value that remembers its exact type: an int32 isn't a uint32, and an enumeration isn't an integer. Objects
// (Ref) and records (std::shared_ptr to a class on Record) match by their class and by each base class.
//
// Lists, maps and other class values are shared between the copies of a Value, as objects are.
class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : Value(std::string(text)) {}
    Value(std::string_view text) : Value(std::string(text)) {}
    template <class T>
    requires(
        !std::is_same_v<
            std::remove_cvref_t<T>,
            Value> && !std::is_convertible_v<T&&, std::string_view> && !std::is_null_pointer_v<std::remove_cvref_t<T>>)
        Value(T&& value) {
        Set(std::forward<T>(value));
    }
    Value(std::string text) { Hold<std::string>(std::move(text)); }
    Value(const Value& other) { Copy(other); }
    Value(Value&& other) noexcept { Take(other); }
    Value& operator=(const Value& other) {
        if (this != &other) {
            Clear();
            Copy(other);
        }
        return *this;
    }
    Value& operator=(Value&& other) noexcept {
        if (this != &other) {
            Clear();
            Take(other);
        }
        return *this;
    }
    ~Value() { Clear(); }

    bool IsNone() const { return !m_type; }
    explicit operator bool() const = delete;  // ask IsNone() or As<bool>()

    // Null for none. Of objects and records: Ref<Counted> and std::shared_ptr<Record>; ExactClass tells more.
    const Type* HeldType() const { return m_type; }
    // The held value itself, as HeldType describes it.
    const void* Data() const { return m_shared ? static_cast<const std::shared_ptr<void>*>(Place())->get() : Place(); }

    template <class T>
    bool Is() const;
    // The class of an object or record, or the type of any other value, without its bases.
    template <class T>
    bool IsExactly() const {
        return !IsNone() && ExactClass() == typeid(T);
    }
    const std::type_info& ExactClass() const;

    // Throws ValueTypeError when it isn't a T. None is an empty reference to any class.
    template <class T>
    T As() const;
    template <class T>
    T AsOr(T otherwise) const {
        return Is<T>() ? As<T>() : std::move(otherwise);
    }
    // The held value in place; null when it isn't a T. Not for objects and records.
    template <class T>
    T* TryGet() const;

    // Empty for none; the name of the type where it has no text form.
    std::string Text() const;
    // The same type and an equal value; the same object for what has no equality.
    bool operator==(const Value& other) const;
    size_t Hash() const;

private:
    static constexpr size_t Room = 32;

    template <class T>
    static constexpr bool FitsInside =
        sizeof(T) <= Room && alignof(T) <= alignof(void*)
        && std::is_nothrow_move_constructible_v<T> && !Detail::IsListOf<T>::value
        && !IsMap<
            T> && (std::is_trivially_copyable_v<T> || std::is_same_v<T, std::string> || std::is_same_v<T, Ref<Counted>> || std::is_same_v<T, std::shared_ptr<Record>>);

    template <class T>
    void Set(T&& value);
    template <class T, class... A>
    void Hold(A&&... arguments) {
        if constexpr (FitsInside<T>) {
            new (Place()) T(std::forward<A>(arguments)...);
        } else {
            new (Place()) std::shared_ptr<void>(std::make_shared<T>(std::forward<A>(arguments)...));
            m_shared = true;
        }
        m_type = &TypeOf<T>();
    }
    template <class T>
    auto* FindObject() const;
    [[noreturn]] void Refuse(const Type& wanted) const;
    void Copy(const Value& other);
    void Take(Value& other) noexcept;
    void Clear();
    void* Place() { return m_place; }
    const void* Place() const { return m_place; }

    alignas(void*) std::byte m_place[Room];
    const Type* m_type = nullptr;
    bool m_shared = false;
};

// A template, or everything that can be boxed would seem to have a text form.
template <std::same_as<Value> V>
std::string ToText(const V& value) {
    return value.Text();
}

// ---------------------------------------------------------------------------------------------------------------------

namespace Detail {
template <class T>
struct PointedTo {
    using Type = void;
};
template <class T>
struct PointedTo<Ref<T>> {
    using Type = T;
};
template <class T>
struct PointedTo<std::shared_ptr<T>> {
    using Type = std::conditional_t<std::is_base_of_v<Record, std::remove_const_t<T>>, T, void>;
};
// Ref<Class>, or std::shared_ptr<Class> with Class on Record.
template <class T>
inline constexpr bool IsClassReference = !std::is_void_v<typename PointedTo<T>::Type>;
}  // namespace Detail

template <class T>
void Value::Set(T&& value) {
    using Plain = std::remove_cvref_t<T>;
    if constexpr (std::is_pointer_v<Plain>) {
        static_assert(std::is_base_of_v<Counted, std::remove_pointer_t<Plain>>, "only objects can be boxed by pointer");
        if (value) Hold<Ref<Counted>>(value);
    } else if constexpr (Detail::IsReference<Plain>::value) {
        if (value.Get()) Hold<Ref<Counted>>(value);
    } else if constexpr (Detail::IsClassReference<Plain>) {
        using Class = std::remove_const_t<typename Plain::element_type>;
        if (value) Hold<std::shared_ptr<Record>>(std::const_pointer_cast<Class>(value));
    } else {
        Hold<Plain>(std::forward<T>(value));
    }
}

template <class T>
auto* Value::FindObject() const {
    using Class = typename Detail::PointedTo<T>::Type;
    Class* found = nullptr;
    if constexpr (Detail::IsReference<T>::value) {
        if (m_type == &TypeOf<Ref<Counted>>())
            found = dynamic_cast<Class*>(static_cast<const Ref<Counted>*>(Place())->Get());
    } else {
        if (m_type == &TypeOf<std::shared_ptr<Record>>())
            found = dynamic_cast<Class*>(static_cast<const std::shared_ptr<Record>*>(Place())->get());
    }
    return found;
}

template <class T>
bool Value::Is() const {
    if constexpr (std::is_same_v<T, Value>)
        return true;
    else if constexpr (Detail::IsClassReference<T>)
        return FindObject<T>() != nullptr;
    else
        return m_type == &TypeOf<T>();
}

template <class T>
T* Value::TryGet() const {
    static_assert(!Detail::IsClassReference<T>, "objects and records are read with AsOr");
    return m_type == &TypeOf<T>() ? static_cast<T*>(const_cast<void*>(Data())) : nullptr;
}

template <class T>
T Value::As() const {
    if constexpr (std::is_same_v<T, Value>) {
        return *this;
    } else if constexpr (Detail::IsClassReference<T>) {
        if (IsNone()) return T();
        auto* object = FindObject<T>();
        if (!object) Refuse(TypeOf<T>());
        if constexpr (Detail::IsReference<T>::value)
            return T(object);
        else
            return T(*static_cast<const std::shared_ptr<Record>*>(Place()), object);
    } else {
        if (!Is<T>()) Refuse(TypeOf<T>());
        return *static_cast<const T*>(Data());
    }
}

}  // namespace Engine

template <>
struct std::hash<Engine::Value> {
    size_t operator()(const Engine::Value& value) const { return value.Hash(); }
};
