/*
 * Writes the texts of skills as strings and keeps the list of all kinds. Each SKILL line adds a
 * maker to that list during static initialization; All() then builds one default row per maker,
 * and MissingRuntimes() checks those rows against the registered classes.
 */
#include "game/Tables/Skills/Definitions/SkillKind.h"

#include <set>

#include "engine/Core/Class.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

std::string SkillText::Write(const Part& part) {
    if (const auto* number = std::get_if<int32_t>(&part)) return std::to_string(*number);
    if (const auto* number = std::get_if<float>(&part)) return Engine::ToText(*number);
    if (const auto* word = std::get_if<const char*>(&part)) return *word;
    // What is left is a size or nothing. Nothing, or an effect without a row, gives an empty text.
    const auto* size = std::get_if<Size>(&part);
    const EffectConfig* effect = size ? EffectConfig::Get(size->Effect) : nullptr;
    if (!effect) return {};
    if (effect->colliderInGameType == ColliderInGameType::Circle) return Engine::ToText(effect->radius);
    if (size->OfBody) return Engine::ToText(effect->colliderWidth) + "x" + Engine::ToText(effect->colliderHight);
    return std::to_string(effect->width) + "x" + std::to_string(effect->hight);
}

std::string SkillText::Write() const {
    // SkillText(5) / SkillText(2) gives "5/2"; a single value has an empty stroke and an empty
    // second part.
    return Write(m_first) + m_between + Write(m_second);
}

// A static inside a function exists by the first Add(), whichever source file is initialized
// first.
static std::vector<SkillKinds::Make>& Makers() {
    static std::vector<SkillKinds::Make> makers;
    return makers;
}

bool SkillKinds::Add(Make make) {
    Makers().push_back(make);
    return true;
}

std::vector<std::shared_ptr<SkillConfig>> SkillKinds::All() {
    std::vector<std::shared_ptr<SkillConfig>> kinds;
    for (const Make make : Makers()) kinds.push_back(make());
    return kinds;
}

std::vector<std::string> SkillKinds::MissingRuntimes() {
    std::set<std::string> missing;
    for (const auto& skill : All())
        if (const char* runtime = skill->Kind().Runtime; runtime && !Engine::Classes::Find(runtime))
            missing.insert(runtime);
    return {missing.begin(), missing.end()};
}
