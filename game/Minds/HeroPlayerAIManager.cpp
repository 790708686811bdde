/*
 * Creates the minds of heroes and keeps them in two lists, one for ordinary minds and one for
 * those that host a further skill. The ways of creating one all go through Start, which builds the
 * data, the actor and its actions. While the program loads, the file also puts its functions into
 * the slots of the battle, skill and life parts, through which those can start or stop a mind.
 */
#include "game/Minds/HeroPlayerAIManager.h"

#include "game/Framework/Actors/ActorManager.h"
#include "game/Minds/HeroActions.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/UnitMinds.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Tables/Config/Ids.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Trellisk {
namespace {

using AI::AIManager;
using Engine::Entity;

AI::MindList s_minds("英灵");
AI::MindList s_hosts("英灵");  // of one more skill each

// The value itself isn't needed; initialising it runs the assignments.
const bool s_filled = [] {
    using VK_Base::BattleParts;
    using Minds = HeroPlayerAIManager;
    // Without an ActorManager the two starters below answer true and create nothing, so a missing
    // mind doesn't count as a failure there.
    const auto hasMinds = [] { return Logic::ActorManager::Instance != nullptr; };
    BattleParts::StartHeroAI = [=](int32_t id, Entity hero) { return !hasMinds() || Minds::CreateAI(id, hero); };
    BattleParts::StartArenaHeroAI = [=](int32_t id, Entity hero) {
        return !hasMinds() || Minds::CreateArenaEnemyAI(id, hero);
    };
    Skill::SkillParts::HostSkills = [](Entity hero, UnitID id) {
        // Uses the row of this one hero whoever the host is. The given id becomes the identity,
        // and true puts the mind among the hosts.
        return Minds::CreateAI(HeroId::Tamsin, hero, id.type, id.id, true);
    };
    return VK_Battle::LifeParts::StopHeroAI.Fill(&Minds::HideAndStopAI);
}();

}  // namespace

// --- A mind begins

template <class Actions>
static bool Start(AI::MindList& minds, int32_t id, Entity hero, UnitID identity, const char* tree) {
    // Looked up first, so an unknown id fails before anything has been created.
    const HeroConfig* row = HeroConfig::Get(id);
    if (!row) return false;
    const auto data = Engine::Make<HeroPlayerAIManager::HeroAIData>();
    data->mHeroConfig = row;
    data->mOwnerEntity = hero;
    const auto actor = minds.Create(data, {id, row->title, row->Names(), tree, "main_soldier_ai"}, identity);
    if (!actor) return false;
    actor->Separate(actor->GetComponent<Skill::SkillAttackBegin>());  // heroes have their own
    // The template argument decides whether he gets the arena's way of walking to his target.
    actor->AddComponent<Actions>();
    return true;
}

bool HeroPlayerAIManager::CreateAI(int32_t id, Entity heroEntity) {
    return Start<HeroActions>(s_minds, id, heroEntity, HeroAIData::IdOf(heroEntity), "hero_ai");
}

bool HeroPlayerAIManager::CreateAI(int32_t id, Entity heroEntity, int32_t version, int32_t index, bool tgSkill) {
    // The identity comes from the caller instead of the entity, so minds for the same hero can be
    // told apart.
    return Start<HeroActions>(tgSkill ? s_hosts : s_minds, id, heroEntity,
                              UnitID(version, static_cast<uint64_t>(index)), "hero_ai");
}

bool HeroPlayerAIManager::CreateArenaEnemyAI(int32_t id, Entity heroEntity) {
    if (!Start<ArenaHeroActions>(s_minds, id, heroEntity, HeroAIData::IdOf(heroEntity), "arena_hero_ai")) return false;
    // The row exists here, since Start has already failed for an id without one.
    for (const auto& [skillId, mark] : HeroConfig::Get(id)->skill) {
        const SkillConfig* skill = SkillConfig::Get(skillId);
        if (!skill) continue;
        const bool isBlades = id == HeroId::Ilva && VK_Base::BattleParts::TraitsOf(*skill).isBladeArray;
        const bool isOwn =
            skill->skillType != SkillConfig::SkillType::passive && skill->skillType != SkillConfig::SkillType::special;
        // Passive and special skills are left out, except Ilva's blade arrays: a passive one runs
        // for her, but not for another hero.
        if (isBlades || isOwn) skill->executeSkill(heroEntity, id);
    }
    return true;
}

// --- It stops, goes on, and ends

void HeroPlayerAIManager::RefreshAI() {
    for (const auto* minds : {&s_minds, &s_hosts}) minds->RefreshAll();
}
void HeroPlayerAIManager::StopAllAI() {
    for (const auto* minds : {&s_minds, &s_hosts}) minds->StopAll();
}

void HeroPlayerAIManager::HideAndStopAI(Entity entity) {
    const auto actor = AIManager::FindActor(entity);
    if (!actor) return;
    // Stops each of the actor's trees, then hides the entity. One without an actor is left as it
    // is, still shown.
    for (const auto& tree : actor->GetComponents<AI::ActorAIComponent>()) tree->Stop();
    Varnok::EntityCommonManager::SetShow(entity, false, true);
}

void HeroPlayerAIManager::RestartAI(Entity entity) {
    if (const auto data = AIManager::FindAIData(entity, false)) data->RestartAI();
}

void HeroPlayerAIManager::ClearAI(Entity entity) {
    // Clears from the ordinary minds only; the hosts go through ClearTgAI or ClearAllAI.
    s_minds.Clear(AIManager::FindActor(entity));
}
void HeroPlayerAIManager::ClearAllAI() {
    s_minds.ClearAll();
    s_hosts.ClearAll();
}
void HeroPlayerAIManager::ClearTgAI() {
    s_hosts.ClearAll();
}

}  // namespace Trellisk
