/*
 * Keeps the soldiers in squares around the hero, or around the waiting point when they are told to
 * wait. msSoldierList holds the members by soldier id; whenever it grows, or someone is taken out
 * through RemoveSoldierFromDuiXing, the places are dealt out anew and the walkers sent there.
 * Places are stored relative to the centre, so a moving hero needs only SetNeedUpdate and no new
 * dealing.
 */
#include "engine/Ecs/Transforms.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Minds/Walking.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace Trellisk {

using namespace Varnok;
using Manager = EntityCommonManager;
using AI::Walker, AITIME::AITimer;
using Engine::Entity, Engine::Vector2, Engine::Vector3;

void SoldierAIManager::AppendSoldier(const Mind& mind) {
    // Nothing here looks for duplicates. A soldier listed twice would take two places, so callers
    // check first, as Gather does.
    msSoldierList[mind->mSoldierConfig->id].push_back(mind);
    UpdateAllFormationPosition();
}
void SoldierAIManager::Leave(const Mind& mind) {
    // The others keep their places, so a gap stays until the next dealing.
    for (auto&& [id, members] : msSoldierList) std::erase(members, mind);
}
void SoldierAIManager::RemoveSoldierFromDuiXing(const Mind& mind) {
    Leave(mind);
    UpdateAllFormationPosition();
}

void SoldierAIManager::UpdateAllFormationPosition() {
    std::vector<Mind> members;
    // The dead go first, so that they take up no places.
    for (auto&& [id, kind] : msSoldierList) std::erase_if(kind, [](const Mind& mind) { return !mind->IsAlive(); });
    // Two passes set the order: soldiers whose aiResource isn't "soldier_ai" come first and get
    // the inner squares, the rest fill up behind them.
    for (const bool free : {false, true})
        for (const auto& [id, kind] : msSoldierList)
            for (const Mind& mind : kind)
                if ((mind->mSoldierConfig->aiResource == "soldier_ai") == free) members.push_back(mind);

    const float space = ParamConfig::FormationSpace();
    const Vector3 hero = PlayerSelfDatabase::Position();
    auto next = members.begin();
    // Once around each square, from its lower left corner on, which comes last.
    for (int side = 2; next != members.end(); side += 2) {
        // With a space of 2 the first square starts at (-2, -2). The step comes before the
        // placing, so the first soldier stands at (0, -2) and the eighth at the corner itself. A
        // square holds four times its side: 8, then 16 from (-4, -4), and so on. The centre stays
        // free.
        Vector3 place(Vector2(-0.5f * space * static_cast<float>(side)), 0);
        for (const Vector3& way : {Vector3(1, 0, 0), Vector3(0, 1, 0), Vector3(-1, 0, 0), Vector3(0, -1, 0)})
            for (int i = 0; i < side && next != members.end(); ++i, ++next) {
                place += space * way;
                (*next)->mFormationPosition = place;
                SetNeedUpdate(**next, hero, false, EMoveState::eSetPosition);
            }
    }
}

void SoldierAIManager::SetNeedUpdate(const SoldierAIData& mind, Vector3 heroPos, bool ignoreWaitMode,
                                     EMoveState moveState) {
    // Units with this tag are left as they are, neither held nor released.
    if (Manager::HasTag<AI::SkillAI::OathWaitTag>(mind.mOwnerEntity)) return;
    const bool waits = PlayerMaker::currentMode == CommandMode::Wait && !ignoreWaitMode;
    const Walker walker(mind.mOwnerEntity);
    if (moveState == EMoveState::eSetPosition)
        walker.HoldAt(GetFormationPosition(mind, waits ? PlayerMaker::waitPoint : heroPos));
    else
        walker.Release();
}
void SoldierAIManager::SetNeedUpdate(Vector3 heroPos, bool ignoreWaitMode, EMoveState moveState) {
    for (const auto& [id, members] : msSoldierList)
        for (const Mind& mind : members) SetNeedUpdate(*mind, heroPos, ignoreWaitMode, moveState);
}

void SoldierAIManager::SetUpdateDuiXing(Vector3 heroPos) {
    for (const auto& [id, members] : msSoldierList)
        for (const Mind& mind : members) {
            Engine::LocalTransform place;
            // Sets the soldiers down at their places at once instead of letting them walk. Height
            // is kept, and neither the waiting mode nor the tag checked in SetNeedUpdate matters
            // here.
            if (!Manager::QueryComponent(mind->mOwnerEntity, place)) continue;
            place.Position = Vector3(Vector2(GetFormationPosition(*mind, heroPos)), place.Position.z);
            Manager::SetComponent(mind->mOwnerEntity, place);
            // The crowd would bring it back.
            if (const auto agent = OrcaUtils::FindAgent(mind->mOwnerEntity)) agent->position = place.Position;
        }
}

Engine::OrderedMap<int32_t, std::vector<Entity>> SoldierAIManager::GetAllFreeSoldier() {
    static const Engine::Query soldiers =
        Engine::All<VK_Battle::AttributeDataComponent, SoldierTag>().None<RemoveTag>();
    Engine::OrderedMap<int32_t, std::vector<Entity>> free;
    // A soldier without a mind is left out, as is one that belongs to the formation.
    for (const Entity soldier : EntityWorldManager::World().Entities(soldiers))
        if (const Mind mind = FindMind(soldier); mind && !mind->InFormation())
            free[EntityWorldManager::World().Get<VK_Battle::AttributeDataComponent>(soldier).id].push_back(soldier);
    return free;
}

// Calls a soldier to the hero for a while, and lets one who doesn't belong to the formation go
// again. The seconds should exceed Joins, or the hold would come after the release.
void SoldierAIManager::Gather(const Mind& mind, float seconds, Engine::Action<> then) {
    constexpr float Joins = 0.05f;  // until then the crowd has taken in who is new
    const auto* kind = msSoldierList.Find(mind->mSoldierConfig->id);
    if (!kind || std::ranges::find(*kind, mind) == kind->end()) AppendSoldier(mind);
    AITimer::ExWaitSecond(Joins, [mind] {
        // Ignoring the waiting mode brings him to the hero even while the others stand at the
        // waiting point.
        if (mind->IsAlive()) SetNeedUpdate(*mind, PlayerSelfDatabase::Position(), true, EMoveState::eSetPosition);
    });
    AITimer::ExWaitSecond(seconds, [mind, then = std::move(then)] {
        // If he dies meanwhile, then is not called, so nothing that must happen in any case may
        // depend on it.
        if (!mind->IsAlive()) return;
        if (!mind->InFormation()) {
            Leave(mind);
            // The empty position does no harm, since eNormal releases the walker and reads no
            // place.
            SetNeedUpdate(*mind, {}, false, EMoveState::eNormal);
        }
        if (then) then();
    });
}

// The constant exists so that the slot is filled during static initialisation. Following respects
// the waiting mode, so the soldiers then hold around the waiting point, wherever the hero goes.
static const bool s_follows = ManagerParts::FollowHero.Fill(
    [](Vector3 hero) { SoldierAIManager::SetNeedUpdate(hero, false, EMoveState::eSetPosition); });

}  // namespace Trellisk
