/*
 * Converts a held value of any type to the text, number or truth value asked for. The number and
 * truth conversions share one order: nothing held gives 0 or false, then numbers, then texts, and
 * what is left is logged. Bits() serves the 64-bit readers and leaves its last case to toInt().
 */
#include "game/Framework/Data/Data.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Unicode.h"
#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/LOG.h"

using Engine::TypeKind;

const Data Data::Null{};

namespace {

bool IsWhole(const Engine::Type& type) {
    return type.Kind == TypeKind::Integer || type.Kind == TypeKind::Unsigned || type.Kind == TypeKind::Boolean;
}

// Needs a value that holds something, since HeldType() is dereferenced; the callers have ruled out
// null before.
void LogUnknown(const Engine::Value& value) {
    LOG::logError("No unkwon data type>" + value.HeldType()->Name());
}

}  // namespace

std::string Data::String() const {
    const Engine::Type* type = mObj.HeldType();
    if (type && type->Kind != TypeKind::Text && !type->IsNumber() && type->Kind != TypeKind::Boolean) LogUnknown(mObj);
    return StaticDefine::ToText(mObj);
}

int32_t Data::toInt(const Engine::Value& value) {
    const Engine::Type* type = value.HeldType();
    if (!type) return 0;
    // Keeps the low 32 bits of a wider number: 4294967297 gives 1.
    if (IsWhole(*type)) return static_cast<int32_t>(type->GetInteger(value.Data()));
    if (type->IsNumber()) return Engine::Truncate(type->GetReal(value.Data()));
    if (const auto* text = value.TryGet<std::string>()) {
        const auto number = Engine::Parse<int32_t>(*text);
        // An empty text gives 0 too, but isn't reported.
        if (!number && !text->empty()) LOG::logError("string to int fail >" + *text);
        return number.value_or(0);
    }
    LogUnknown(value);
    return 0;
}

float Data::Float() const {
    const Engine::Type* type = mObj.HeldType();
    if (!type) return 0;
    if (type->IsNumber() || type->Kind == TypeKind::Boolean) return static_cast<float>(type->GetReal(mObj.Data()));
    if (const auto* text = mObj.TryGet<std::string>()) return Engine::ParseOr0<float>(*text);
    LogUnknown(mObj);
    return 0;
}

bool Data::Bool() const {
    const Engine::Type* type = mObj.HeldType();
    if (!type) return false;
    if (IsWhole(*type)) return type->GetInteger(mObj.Data()) != 0;
    // A float within 0.00001 of zero counts as false, so 0.000005f is false while the same number
    // as a double is true.
    if (const auto* number = mObj.TryGet<float>()) return *number > 0.00001f || *number < -0.00001f;
    if (const auto* number = mObj.TryGet<double>()) return *number > 0 || *number < 0;
    // "YES", "True" and "2" are true; "0" and "no" are false.
    if (const auto* text = mObj.TryGet<std::string>())
        return Engine::EqualsIgnoringCase(*text, "yes") || Engine::EqualsIgnoringCase(*text, "true")
               || Engine::ParseOr0<int32_t>(*text) != 0;
    LogUnknown(mObj);
    return false;
}

uint64_t Data::Bits() const {
    const Engine::Type* type = mObj.HeldType();
    if (!type) return 0;
    if (IsWhole(*type)) return static_cast<uint64_t>(type->GetInteger(mObj.Data()));
    if (type->IsNumber()) {
        const double number = type->GetReal(mObj.Data());
        // A negative number goes through int64_t, as C++ doesn't define its direct conversion to
        // an unsigned type. The conversion operator casts the bits back, so an int64_t reader gets
        // the sign again.
        return number < 0 ? static_cast<uint64_t>(Engine::Truncate<int64_t>(number))
                          : Engine::Truncate<uint64_t>(number);
    }
    if (const auto* text = mObj.TryGet<std::string>()) {
        // Read without a sign first, so that numbers above the int64_t range survive; what fails
        // gets a second try with a sign.
        if (const auto number = Engine::Parse<uint64_t>(*text)) return *number;
        return static_cast<uint64_t>(Engine::ParseOr0<int64_t>(*text));
    }
    // Numbers and texts are handled above, so toInt() only logs the type here and gives 0.
    return static_cast<uint64_t>(toInt(mObj));
}
