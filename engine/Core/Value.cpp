/*
 * Copies, moves, destroys, compares and hashes what a Value holds, either in its own bytes or
 * behind a shared_ptr placed there. The type pointer and the shared flag together say how those
 * bytes have to be treated, and a null type means none. Copy and Take construct into raw room and
 * expect an empty target, which is why the assignments call Clear first.
 */
#include "engine/Core/Value.h"

namespace Engine {

void Value::Copy(const Value& other) {
    if (!other.m_type) return;
    if (other.m_shared)
        new (Place()) std::shared_ptr<void>(*static_cast<const std::shared_ptr<void>*>(other.Place()));
    else if (other.m_type->Plain)
        std::memcpy(m_place, other.m_place, Room);
    else
        other.m_type->CopyConstruct(Place(), other.Place());
    // Set only after the construction: if copying throws, the target still counts as none and
    // Clear destroys nothing.
    m_type = other.m_type;
    m_shared = other.m_shared;
}

void Value::Take(Value& other) noexcept {
    if (!other.m_type) return;
    if (other.m_shared)
        new (Place()) std::shared_ptr<void>(std::move(*static_cast<std::shared_ptr<void>*>(other.Place())));
    else if (other.m_type->Plain)
        std::memcpy(m_place, other.m_place, Room);
    else
        other.m_type->MoveConstruct(Place(), other.Place());
    m_type = other.m_type;
    m_shared = other.m_shared;
    // What was moved from still needs its destructor, and the other value becomes none.
    other.Clear();
}

void Value::Clear() {
    if (!m_type) return;
    const Type* type = std::exchange(m_type, nullptr);
    if (std::exchange(m_shared, false))
        static_cast<std::shared_ptr<void>*>(Place())->~shared_ptr();
    else if (!type->Plain)
        type->Destroy(Place());
}

const std::type_info& Value::ExactClass() const {
    if (!m_type) return typeid(void);
    // The second dereference reaches the object itself, so typeid gives its run-time class. Set
    // boxes no null reference, so there is an object.
    if (m_type == &TypeOf<Ref<Counted>>()) return typeid(**static_cast<const Ref<Counted>*>(Place()));
    if (m_type == &TypeOf<std::shared_ptr<Record>>())
        return typeid(**static_cast<const std::shared_ptr<Record>*>(Place()));
    return *m_type->Info;
}

void Value::Refuse(const Type& wanted) const {
    Type held;
    held.Info = &ExactClass();
    throw ValueTypeError((m_type ? held.Name() : "none") + " is no " + wanted.Name());
}

std::string Value::Text() const {
    if (!m_type) return {};
    if (m_type->Text) return m_type->Text(Data());
    Type held;
    held.Info = &ExactClass();
    return held.Name();
}

bool Value::operator==(const Value& other) const {
    if (m_type != other.m_type) return false;
    // Copies of a shared value point to one object and are equal even where the type has no Equal.
    if (!m_type || Data() == other.Data()) return true;
    return m_type->Equal && m_type->Equal(Data(), other.Data());
}

size_t Value::Hash() const {
    if (!m_type) return 0;
    if (m_type->Kind == TypeKind::Text) return std::hash<std::string>()(*static_cast<const std::string*>(Data()));
    if (m_type->Kind <= TypeKind::Unsigned || m_type->Kind == TypeKind::Enumeration)
        return std::hash<int64_t>()(m_type->GetInteger(Data()));
    if (m_type->Kind == TypeKind::Single || m_type->Kind == TypeKind::Double)
        return std::hash<double>()(m_type->GetReal(Data()));
    if (m_type->Kind == TypeKind::Object) return std::hash<const void*>()(m_type->GetObject(Data()));
    // Equal values of the other kinds share a bucket per type.
    return m_type->Info->hash_code();
}

}  // namespace Engine
