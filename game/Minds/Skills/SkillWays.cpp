/*
 * Decides how a unit gets a skill and how it loses it. Both forms of executeSkill and RemoveSkill
 * pack the unit, and the command buffer if there is one, into a SkillUnit for Give or Take. These
 * look up the way registered for the kind of the config; a kind without one gets a runtime through
 * AIManager. While the program loads, this code also fills the hooks by which battle code asks
 * about skills and hands them out.
 */
#include "game/Minds/Skills/SkillWays.h"

#include <unordered_map>

#include "engine/Core/Class.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/SkillBuffer.h"

namespace AI {
namespace {

// Ways are added by static objects in other .cpp files, whose order of construction is not fixed.
// A local static is built on the first call, so no Add can come too early.
std::unordered_map<std::type_index, SkillWays::Way>& Ways() {
    static std::unordered_map<std::type_index, SkillWays::Way> ways;
    return ways;
}
// typeid gives the dynamic type behind the reference. A kind derived from a registered one is
// therefore not found and needs a way of its own.
const SkillWays::Way* WayOf(const SkillConfig& skill) {
    const auto found = Ways().find(typeid(skill));
    return found == Ways().end() ? nullptr : &found->second;
}

void Give(const SkillConfig& skill, const SkillUnit& unit) {
    if (const auto* way = WayOf(skill))
        way->Give(skill, unit);
    else
        SkillWays::GiveRuntime(skill, unit);
}
void Take(const SkillConfig& skill, const SkillUnit& unit) {
    // One that was for a single use has gone by itself.
    const auto data = AIManager::FindAIData(unit.Entity, false);
    if (data && data->mSkillList.Find(skill.id)) AIManager::RemoveSkill(unit.Entity, skill);
    const auto* way = WayOf(skill);
    // SkillWay leaves Take empty by default, and calling an empty std::function would throw.
    if (way && way->Take) way->Take(skill, unit);
}

// What the makers of units ask about a skill.
VK_Base::BattleParts::SkillTraits TraitsOf(const SkillConfig& skill) {
    const std::string kind = skill.skillTypeName();
    const char* name = skill.Kind().Runtime;
    const auto* runtime = name ? Engine::Classes::Find(name) : nullptr;
    const auto isOneOf = [&](std::initializer_list<std::string_view> kinds) {
        return std::ranges::find(kinds, kind) != kinds.end();
    };
    // A kind that names no runtime, or one whose class isn't found, counts as no buffer.
    return {.isBuffer = runtime && runtime->IsA(*Engine::Classes::Find(typeid(SkillBuffer))),
            .isRush = kind == "RushSkill",
            .isBladeArray = kind == "BladeArraySkill",
            .waitsForStart = isOneOf({"SummonExtraSoldierSkill", "SummonMonkeyMinionsSkill", "RandomSummoningSkill",
                                      "AddSkillToHero", "GungnirAutoSkill"})};
}

using VK_Base::BattleParts;
[[maybe_unused]] const bool s_filled = [] {
    BattleParts::TraitsOf = TraitsOf;
    BattleParts::ExecuteSkill.Fill(
        [](Engine::Entity unit, const SkillConfig& skill, int32_t id) { skill.executeSkill(unit, id); });
    BattleParts::AddSkill.Fill(
        [](Engine::Entity hero, const SkillConfig& skill) { AIManager::AddTgSkill(hero, skill); });
    BattleParts::MarkSummonSkill.Fill([](Engine::Entity unit, int32_t id) { AIManager::SetSummonSkillTag(unit, id); });
    return true;
}();

}  // namespace

void SkillWays::Add(std::type_index kind, Way way) {
    Ways()[kind] = std::move(way);
}
bool SkillWays::GiveRuntime(const SkillConfig& skill, const SkillUnit& unit) {
    return skill.Kind().Runtime && AIManager::AddSkill(unit.Entity, skill);
}

}  // namespace AI

void SkillConfig::executeSkill(Engine::Entity entity, int32_t id) const {
    AI::Give(*this, {entity, id});
}
void SkillConfig::executeSkill(Engine::CommandBuffer& entityCommandBuffer, Engine::Entity entity, int32_t id) const {
    AI::Give(*this, {entity, id, &entityCommandBuffer});
}
void SkillConfig::RemoveSkill(Engine::Entity entity) const {
    AI::Take(*this, {entity});
}
void SkillConfig::RemoveSkill(Engine::CommandBuffer& entityCommandBuffer, Engine::Entity entity) const {
    AI::Take(*this, {entity, -1, &entityCommandBuffer});
}
