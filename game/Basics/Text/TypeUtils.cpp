/*
 * Finds engine types by the names that data uses for them, and turns values into such types by way
 * of their text. Both jobs run over one table, which pairs each name with the type's description
 * and a reader. ParseType hands out the address of a description, and ConvertType later finds the
 * reader by comparing that address.
 */
#include "game/Basics/Text/TypeUtils.h"

#include "engine/Core/Temporary.h"
#include "engine/Core/Unicode.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using namespace Engine;

namespace {

// Described refers to the object that TypeOf returns, so its address identifies the type. Read
// throws for a text it can't read instead of giving a default.
struct NamedType {
    std::string_view Name;
    const Type& Described;
    Value (*Read)(const std::string& text);
};

template <class T>
NamedType Named(std::string_view name) {
    return {name, TypeOf<T>(), [](const std::string& text) -> Value {
                auto value = StringConverter::ParseValue<T>(text);
                if (!value) throw std::runtime_error("'" + text + "' is no " + TypeOf<T>().Name());
                return *std::move(value);
            }};
}

const NamedType Types[] = {
    Named<bool>("bool"),
    Named<uint8_t>("byte"),
    Named<int8_t>("sbyte"),
    Named<int16_t>("short"),
    Named<uint16_t>("ushort"),
    Named<int32_t>("int"),
    Named<uint32_t>("uint"),
    Named<int64_t>("long"),
    Named<uint64_t>("ulong"),
    Named<float>("float"),
    Named<double>("double"),
    Named<std::string>("string"),
    Named<DateTime>("datetime"),
    Named<Vector2>("vector2"),
    Named<Vector3>("vector3"),
    Named<Vector4>("vector4"),
    Named<Vector2Int>("vector2int"),
    Named<Vector3Int>("vector3int"),
    Named<Quaternion>("quaternion"),
    Named<Colour>("color"),
    Named<Rect>("rect"),
};

}  // namespace

const Type* TypeUtils::ParseType(std::string_view type) {
    if (type.empty()) return nullptr;
    for (const NamedType& known : Types)
        if (EqualsIgnoringCase(known.Name, type)) return &known.Described;
    LogManager::FormatError("TypeUtils parse type exception: {0}", type);
    return nullptr;
}

Value TypeUtils::ConvertType(const Value& obj, const Type* type) {
    if (!type) return obj;
    if (type->Kind == TypeKind::Enumeration) {
        // The enumeration is known only at run time, so it is read into storage made from its
        // description and leaves as a plain int32_t.
        Temporary value(*type);
        if (!StringConverter::ParseValue(obj.Text(), *type, value.Get()))
            throw std::runtime_error("'" + obj.Text() + "' is no " + type->Name());
        return static_cast<int32_t>(type->GetInteger(value.Get()));
    }
    for (const NamedType& known : Types)
        if (&known.Described == type) return known.Read(obj.Text());
    return obj;
}

}  // namespace Varnok
