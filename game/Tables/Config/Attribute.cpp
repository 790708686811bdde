/*
 * Converts bonuses from and to the colon-separated text of the tables. The FromText overloads
 * differ only in the fields they pass to ReadParts, and ToText writes those fields in the same
 * order.
 */
#include "game/Tables/Config/Attribute.h"

#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"

namespace {

// All parts must be numbers, and there may be no others.
template <class... T>
bool ReadParts(std::string_view text, T&... to) {
    const auto parts = Engine::Split(text, ":");
    // The count must match the fields: "2:15" has two parts and fails for an AttributeBonus, which
    // wants three, before a field is touched.
    if (parts.size() != sizeof...(T)) return false;
    size_t i = 0;
    const auto read = [&]<class N>(N& number) {
        const auto value = Engine::Parse<N>(parts[i++]);
        if (value) number = *value;
        return value.has_value();
    };
    // The fold runs left to right, which keeps i in step with the fields, and stops at the first
    // failure: "2:x:4" returns false with Id already 2.
    return (read(to) && ...);
}

}  // namespace

bool FromText(std::string_view text, AttributeBonus& bonus) {
    return ReadParts(text, bonus.Id, bonus.Value, bonus.Target);
}
bool FromText(std::string_view text, AttributeValue& bonus) {
    return ReadParts(text, bonus.Id, bonus.Value);
}
bool FromText(std::string_view text, SlotBonus& bonus) {
    return ReadParts(text, bonus.Slot, bonus.Id, bonus.Value, bonus.Target);
}
std::string ToText(const AttributeBonus& bonus) {
    return Engine::Format("{0}:{1}:{2}", bonus.Id, bonus.Value, bonus.Target);
}
std::string ToText(const AttributeValue& bonus) {
    return Engine::Format("{0}:{1}", bonus.Id, bonus.Value);
}
std::string ToText(const SlotBonus& bonus) {
    return Engine::Format("{0}:{1}:{2}:{3}", bonus.Slot, bonus.Id, bonus.Value, bonus.Target);
}
