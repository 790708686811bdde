/*
 * Keeps the list of the player's skill buttons and posts Changed when one really comes or goes, so
 * a call without effect is silent.
 */
#include "game/Rules/Support/SkillButtons.h"

#include <algorithm>

#include "game/World/Simulation/EntityWorldManager.h"

namespace AI {

void SkillButtons::Add(const SkillConfig& skill, Press press) {
    const bool isThere = std::ranges::any_of(s_buttons, [&](const Button& one) { return one.Skill->id == skill.id; });
    if (isThere && !skill.notUniqueActive) return;
    // Only the address of the row is kept, so the row must outlive its button.
    s_buttons.push_back({&skill, std::move(press)});
    TriggerBus::PostTrigger(Changed);
}

void SkillButtons::Remove(const SkillConfig& skill) {
    auto gone = std::ranges::find(s_buttons, skill.id, [](const Button& one) { return one.Skill->id; });
    // After a change of level the id differs, but the row's class is still the same.
    if (gone == s_buttons.end())
        gone = std::ranges::find_if(s_buttons, [&](const Button& one) { return typeid(*one.Skill) == typeid(skill); });
    if (gone == s_buttons.end()) return;
    s_buttons.erase(gone);
    TriggerBus::PostTrigger(Changed);
}

bool SkillButtons::AreBlocked() {
    static const Engine::Query blocking = Engine::All<DisableActiveSkillTag>();
    return Varnok::EntityWorldManager::Exists() && Varnok::EntityWorldManager::World().Count(blocking) > 0;
}

}  // namespace AI
