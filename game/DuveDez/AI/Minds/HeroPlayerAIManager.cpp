/*
 * Starts, stops and ends the minds of heroes. The ways to create one differ in the tree, the
 * identity and the actions that they add, and share Start for the rest. A mind that has started is
 * kept in msActorList, and those that host skills also in msActorList_Tg, so that they can be
 * ended together. The battle code calls in through hooks, which are filled from here as the
 * program loads.
 */
#include "game/DuveDez/AI/Minds/HeroPlayerAIManager.h"

#include "game/BaseHot/Actors/ActorManager.h"
#include "game/BaseHot/LOG.h"
#include "game/DuveDez/AI/Minds/HeroActions.h"
#include "game/DuveDez/AI/Minds/MindStart.h"
#include "game/DuveDez/AI/Skills/AIManager.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"
#include "game/DuveDez/VK_Battle/Life/LifeParts.h"

namespace Trellisk {
namespace {

using AI::AIManager;
using Engine::Entity;

// The value itself isn't used; initialising it is what fills the hooks. That happens before there
// are managers, so the functions look for them only when they are called.
const bool s_filled = [] {
    using VK_Base::BattleParts;
    using Minds = HeroPlayerAIManager;
    // Without an actor manager the hooks for heroes report success: a battle without minds is no
    // failure.
    const auto hasMinds = [] { return Logic::ActorManager::Instance != nullptr; };
    BattleParts::StartHeroAI = [=](int32_t id, Entity hero) { return !hasMinds() || Minds::CreateAI(id, hero); };
    BattleParts::StartArenaHeroAI = [=](int32_t id, Entity hero) {
        return !hasMinds() || Minds::CreateArenaEnemyAI(id, hero);
    };
    // Whatever hero is passed in, the mind is built from Tamsin's row, under the identity that the
    // caller gives.
    Skill::SkillParts::HostSkills = [](Entity hero, UnitID id) {
        return Minds::CreateAI(HeroId::Tamsin, hero, id.type, id.id, true);
    };
    return VK_Battle::LifeParts::StopHeroAI.Fill(&Minds::HideAndStopAI);
}();

}  // namespace

// --- A mind begins

Engine::Ref<Logic::Actor> HeroPlayerAIManager::Start(int32_t id, Entity hero, UnitID identity,
                                                     const std::string& tree) {
    // Returns null for an id without a row, for trees that can't be loaded and for a mind that
    // doesn't start. The actor enters the list only after all that.
    const HeroConfig* row = HeroConfig::Get(id);
    if (!row) return {};
    auto resource = AI::ActorAIComponent::LoadAI(tree);
    if (!resource) {
        LOG::logError(Engine::Format("英灵 {0} {1} AI创建失败, 可能不存在 : {2}", id, row->title, tree));
        // A hero whose own tree is missing thinks like a soldier rather than not at all.
        resource = AI::ActorAIComponent::LoadAI("main_soldier_ai");
    }
    if (!resource) return {};
    // Filled in before StartMind, which hands the data to the tree.
    const auto data = Engine::Make<HeroAIData>();
    data->mHeroConfig = row;
    data->mOwnerEntity = hero;
    const Actor actor = AI::StartMind(data, identity, resource, row->Names());
    if (!actor) return {};
    actor->Separate(actor->GetComponent<Skill::SkillAttackBegin>());  // heroes have their own
    msActorList.push_back(actor);
    return actor;
}

bool HeroPlayerAIManager::CreateAI(int32_t id, Entity heroEntity) {
    const Actor actor = Start(id, heroEntity, HeroAIData::IdOf(heroEntity), "hero_ai");
    // Still in time, because the tree begins to think in the next frame.
    if (actor) actor->AddComponent<HeroActions>();
    return static_cast<bool>(actor);
}

bool HeroPlayerAIManager::CreateAI(int32_t id, Entity heroEntity, int32_t version, int32_t index, bool tgSkill) {
    // The identity comes from the caller instead of from the entity, so the mind can be told apart
    // from the hero's own.
    const Actor actor = Start(id, heroEntity, UnitID(version, static_cast<uint64_t>(index)), "hero_ai");
    if (!actor) return false;
    actor->AddComponent<HeroActions>();
    if (tgSkill) msActorList_Tg.push_back(actor);
    return true;
}

bool HeroPlayerAIManager::CreateArenaEnemyAI(int32_t id, Entity heroEntity) {
    const Actor actor = Start(id, heroEntity, HeroAIData::IdOf(heroEntity), "arena_hero_ai");
    if (!actor) return false;
    actor->AddComponent<ArenaHeroActions>();
    // The row needs no second check: Start gives no actor for an id without one.
    for (const auto& [skillId, mark] : HeroConfig::Get(id)->skill) {
        const SkillConfig* skill = SkillConfig::Get(skillId);
        if (!skill) continue;
        // Passive and special skills are left out, with one exception: a passive blade array of
        // Ilva is cast, while the same skill on another hero is not.
        const bool isBlades = id == HeroId::Ilva && VK_Base::BattleParts::TraitsOf(*skill).isBladeArray;
        const bool isOwn = skill->skillType != SkillConfig::SkillType::passive
                           && skill->skillType != SkillConfig::SkillType::special;
        if (isBlades || isOwn) skill->executeSkill(heroEntity, id);
    }
    return true;
}

// --- It stops, and goes on

void HeroPlayerAIManager::HideAndStopAI(Entity entity) {
    const Actor actor = AIManager::FindActor(entity);
    if (!actor) return;
    // An actor may run several trees. It stays in its list and keeps its data, so RestartAI can go
    // on from here.
    for (const auto& tree : actor->GetComponents<AI::ActorAIComponent>()) tree->Stop();
    Varnok::EntityCommonManager::SetShow(entity, false, true);
}

void HeroPlayerAIManager::RestartAI(Entity entity) {
    if (const auto data = AIManager::FindAIData(entity, false)) data->RestartAI();
}

// --- It ends

void HeroPlayerAIManager::ClearAI(Entity entity) {
    const Actor actor = AIManager::FindActor(entity);
    if (!actor) return;
    std::erase(msActorList, actor);
    // While the actor still exists, as its data may need it to finish.
    AIManager::FindAIData(entity)->OnStop();
    Logic::ActorManager::Instance->DestoryActor(actor);
}

void HeroPlayerAIManager::ClearTgAI() {
    // The list is emptied before the first actor is destroyed, so the loop walks a list that
    // nobody else can change.
    for (const Actor& actor : std::exchange(msActorList_Tg, {})) {
        std::erase(msActorList, actor);
        Logic::ActorManager::Instance->DestoryActor(actor);
    }
}

}  // namespace Trellisk
