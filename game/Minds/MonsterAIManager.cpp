/*
 * Gives monsters their minds, ends them and keeps used ones for the next monster of the same row.
 * CreateMonsterAI chooses the tree and then lets the monster wait, takes a kept mind through
 * Reuse, or builds a new one and prepares it in InitMonsterState. ClearMonsterAI goes the other
 * way: a mind that is still as its row made it moves to s_kept, others are cleared. Guards are
 * watched by a trigger until the first blow. Forget drops all of this but the minds at work.
 */
#include "game/Minds/MonsterAIManager.h"

#include "game/Battle/InGamingData.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/LOG.h"
#include "game/Minds/MatrixData.h"
#include "game/Minds/MonsterActions.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/NearestEnemy.h"
#include "game/Minds/Skills/SkillBuffer.h"
#include "game/Minds/StartArea.h"
#include "game/Minds/UnitMinds.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Units/UnitComponents.h"

namespace MonsterAI {

using namespace Varnok;
using AI::AIManager, AI::TriggerBus, AITIME::AITimer;
using Engine::Entity, Engine::Format, Engine::Vector2;
using Manager = EntityCommonManager;
using VK_Base::BattleParts, VK_Base::InGamingData;

namespace {

AI::MindList s_minds("怪物");
// A kept mind is stopped, has no owner and is in neither s_minds nor the ActorManager, so Forget
// has to clear it from here.
std::map<int32_t, std::deque<Engine::Ref<Logic::Actor>>> s_kept;  // by their rows, the oldest first
std::vector<AI::TriggerRef> s_listens;
std::unordered_map<Entity, AI::TriggerRef> s_guards;  // who wait until they are hurt

constexpr const char* UsualTree = "monster_ai";
constexpr const char* StaticItem = "static_item";  // it doesn't think at all

std::string TreeOf(const MonsterConfig& row) {
    return row.aiResource.empty() ? UsualTree : row.aiResource;
}

// Without a start area or a position nothing is far off, and the monster gets its mind at once.
bool IsFarOff(Entity monster) {
    Engine::Vector3 place;
    const auto area = AI::StartArea::Now();
    return area && Manager::QueryPosition(monster, place) && area->HasOutside(place);
}

void PlaceItem(Entity item) {
    Manager::AddTag<StaticMonsterTag>(item);
    AITimer::ExWaitSecond(0, [item] {
        Manager::AddTag<MonsterTag, OpponentTag>(item);
        Manager::RemoveTag<VK_Battle::InvincibleTag>(item);
    });
}

// Beside the screen, on the side where it stands.
void MoveOut(Entity monster) {
    const auto camera = CameraManager::MainCamera();
    auto* place = EntityWorldManager::World().Find<Engine::LocalTransform>(monster);
    if (!camera || !place) return;
    const Engine::Camera view = camera->Current();
    // right - centre is half the width of the view, so 1.5 times that leads past the edge from
    // wherever it stands on its side. With centre 0 and right 10 a monster at 4 goes to 19, one at
    // -4 to -19.
    const float centre = view.ViewportToWorld({0.5f, -0.5f, 0}).x, right = view.ViewportToWorld({1, 1, 0}).x;
    place->Position.x += (place->Position.x > centre ? 1.5f : -1.5f) * (right - centre);
}

// Runs while the statics are initialised and fills the hooks through which battle code reaches the
// minds. The constant only serves to make that happen.
const bool s_filled = [] {
    BattleParts::StartMonsterAI = [](int32_t id, Entity monster, const BattleParts::MonsterMind& mind) {
        return !Logic::ActorManager::Instance  // a world without minds
               || MonsterAIManager::CreateMonsterAI(id, monster, static_cast<StateMode>(mind.stateMode), mind.matrix,
                                                    mind.bNeedCheckWait);
    };
    BattleParts::FormMatrix = &MatrixData::Form;
    BattleParts::AimRush = [](Entity monster) {
        const auto data = AIManager::FindAIData(monster, false);
        if (!data || !data->mCurrentUseSkill) return false;
        data->mCurrentUseSkill->GetAIBlackboard()->SetDataValue("IS_NEED_DIR", true);
        return true;
    };
    AI::UnitMinds::OnClear(&MonsterAIManager::Forget);
    Skill::SkillParts::ClearMonsterAI.Fill(&MonsterAIManager::ClearMonsterAI);
    return ManagerParts::ClearMonsterAI.Fill(&MonsterAIManager::ClearMonsterAI);
}();

}  // namespace

void MonsterAIData::OnDie() {
    // Only the leader's death matters to the group. SelectMainAI(false) then passes over the dead.
    if (mMatrixData && mMatrixData->mNowMainAI.Lock() == this) mMatrixData->SelectMainAI(false);
}

bool MonsterAIManager::IsGuarding(Entity monster) {
    return s_guards.contains(monster);
}

static void Listen() {
    // Does nothing while the triggers stand. Forget empties the list, so the next CreateMonsterAI
    // sets them again.
    if (!s_listens.empty()) return;
    s_listens = {
        TriggerBus::AddTrigger(VK_Battle::MonsterDie, &MonsterAIManager::ClearMonsterAI),
        TriggerBus::AddTrigger(WaitStartAITrigger, [](const VK_Battle::DeadEventData& event) {
            // The waiting is over: the mind is asked for without bNeedCheckWait, or the monster
            // could be sent back to it.
            VK_Battle::AttributeDataComponent unit;
            const Entity monster = event.mTarget;
            if (Manager::QueryComponent(monster, unit) && !AIManager::FindActor(monster))  // some skills wake it
                MonsterAIManager::CreateMonsterAI(unit.id, monster, StateMode::Normal, {}, false);
        })};
}

// --- A mind begins

bool MonsterAIManager::CreateMonsterAI(int32_t id, Entity monsterEntity, StateMode aiState,
                                       const std::shared_ptr<MatrixData>& matrixData, bool bNeedCheckWait,
                                       const std::string& aiName) {
    const Entity monster = monsterEntity;
    if (Manager::HasTag<BossTag>(monster) || Manager::HasTag<VK_Base::FinalBossComponent>(monster))
        VK_Battle::LifeParts::UpdateAllAlpha({});
    const MonsterConfig* row = MonsterConfig::Get(id);
    if (!row) return false;
    Listen();
    std::string name = aiName.empty() ? TreeOf(*row) : aiName;
    // An item gets no actor, yet this counts as success.
    if (name == StaticItem) {
        PlaceItem(monster);
        return true;
    }
    // Only ordinary monsters may wait or take over a kept mind. Rushing and marching ones get a
    // tree of their own, whatever the row or aiName says.
    if (aiState == StateMode::Normal) {
        const bool mayWait = bNeedCheckWait && !row->startAIOnBorn && !row->isGuard && !InGamingData::InVarnok()
                             && !InGamingData::InTrialGame();
        if (mayWait && IsFarOff(monster)) {
            // No actor is made yet. The monster stays without a mind until WaitStartAITrigger
            // calls CreateMonsterAI again.
            Manager::AddTagImmediate<MonsterWaitStartAITag>(monster);
            return true;
        }
        // s_kept holds only minds with their row's own tree, so another tree needs a new mind.
        if (name == TreeOf(*row) && Reuse(*row, monster)) return true;
    } else {
        name = aiState == StateMode::Strike ? "monster_strike_ai" : "monster_matrix_ai";
    }

    const auto data = Engine::Make<MonsterAIData>();
    data->mStateMode = aiState;
    data->mMonsterConfig = row;
    data->mOwnerEntity = monster;
    data->Tree = name;
    const Actor actor = s_minds.Create(data, {id, row->title, row->Names(), name});
    // Comes before Watch, so that a failed start leaves no guard behind in s_guards.
    if (!actor) return false;
    actor->AddComponent<MonsterActions>();
    if (row->isGuard) Watch(*row, monster);
    InitMonsterState(monster, data, matrixData);
    return true;
}

// As its predecessor left it, rested.
bool MonsterAIManager::Reuse(const MonsterConfig& row, Entity monster) {
    const auto kept = s_kept.find(row.id);
    if (kept == s_kept.end() || kept->second.empty()) return false;
    // A reference of its own, since pop_front drops the one in the queue.
    const Actor actor = kept->second.front();
    kept->second.pop_front();
    const auto data = actor->AIData().As<MonsterAIData>();
    // The owner comes first, as ActorID is asked anew for this monster, and the actor is
    // registered only once it has that ID.
    data->mOwnerEntity = monster;
    actor->mID = data->ActorID();
    Logic::ActorManager::Instance->AppendActor(actor);
    s_minds.Add(actor);
    // Before RestartAI, because InitMonster sets Is_Guard from IsGuarding.
    if (row.isGuard) Watch(row, monster);
    AIManager::RestartSkills(*data, true);
    data->RestartAI();
    return true;
}

void MonsterAIManager::InitMonsterState(Entity monster, const Engine::Ref<MonsterAIData>& aiData,
                                        const std::shared_ptr<MatrixData>& matrixData) {
    const MonsterConfig& row = *aiData->mMonsterConfig;
    if (row.invisible) {
        Manager::SetShow(monster, false, false);
        Manager::AddTag<VK_Battle::InvisibleTag, VK_Battle::InvincibleTag>(monster);
    }
    if (aiData->mStateMode == StateMode::Strike) {
        MoveOut(monster);
        if (const SkillConfig* rush = SkillConfig::Get(SkillId::Charge)) rush->executeSkill(monster, -1);
        // Looked up after executeSkill, which is what teaches the skill. If it is missing, that is
        // logged and mCurrentUseSkill isn't set.
        if (const auto* rush = aiData->mSkillList.Find(SkillId::Charge))
            aiData->mCurrentUseSkill = *rush;
        else
            LOG::logError(Format("冲击怪物 {0}  没有设置技能 : {1}", row.id, SkillId::Charge));
    } else if (aiData->mStateMode == StateMode::Matrix && matrixData) {
        // IS_MAIN and mMatrixData are set before SelectMainAI: it passes over minds without a
        // group, and it may raise IS_MAIN for this very monster.
        aiData->mBlackboard->SetDataValue("IS_MAIN", false);
        aiData->mMatrixData = matrixData;
        matrixData->SelectMainAI(true);
        Manager::AddTag<IgnoreKnockbackTag>(monster);
    }
    // The rest is for the boss of a boss battle, who learns the skills of the buffs as well. Those
    // that its row lacks make KnowsOnlyItsOwn fail later, so such a mind isn't kept.
    if (!InGamingData::IsBossBattleBoss(row.id)) return;
    for (const BossBuffConfig* buff : InGamingData::mBossBuffConfigList)
        for (const int32_t id : buff->addskill)
            if (const SkillConfig* skill = SkillConfig::Get(id))
                AIManager::AddSkill(monster, *skill);
            else
                LOG::logError("不存在技能配置: " + std::to_string(id));
}

void MonsterAIManager::CreateOrcaAgent(Entity monster, int32_t id) {
    const MonsterConfig* row = MonsterConfig::Get(id);
    const EffectConfig* body = row ? EffectConfig::Get(row->effectId) : nullptr;
    // Without a row or a body the monster stays out of the crowd, and nothing is logged.
    if (!body) return;
    Engine::LocalTransform place;
    SpeedComponent speed;
    UniqueIDComponent identity;
    if (!Manager::QueryComponent(monster, place, speed, identity))
        return LOG::logError(
            Format("CreateOrcaAgent {0} 失败, 未找到 UniqueIDComponent 组件, 或者 SpeedComponent 组件", id));
    constexpr auto Side = InfluenceMode::Opponent;
    const bool joined = OrcaUtils::RegisterAgent({.influence = Side,
                                                  .uniqueID = identity.identify,
                                                  .classifyID = id,
                                                  .maxNeighbors = body->maxNeighbors,
                                                  .neighborDist = body->neighborDist,
                                                  .radius = body->agentRadius,
                                                  .annulusObst = body->annulusObst,
                                                  .timeHorizon = body->timeHorizon,
                                                  .timeObst = body->timeObst,
                                                  .arriveDist = body->arriveDist,
                                                  .maxSpeed = speed.currentMove,
                                                  .position = place.Position,
                                                  .entity = monster});
    if (!joined) return;  // it would take the agent of another one along when it goes
    OrcaUtils::SetIgnoreDynamic(identity.identify, Side, row->aiMode != MonsterAIMode::eNormal);
    Manager::AddComponentImmediate(monster, OrcaAgentComponent{false, Side});
    // InitMonster asks for this tag, so a restarted tree doesn't register the monster twice.
    Manager::AddTagImmediate<OrcaAgentTag>(monster);
}

// --- Guards

void MonsterAIManager::Watch(const MonsterConfig& row, Entity guard) {
    // Drops an older trigger first. Overwriting its entry would leave nothing by which to remove
    // it.
    Unwatch(guard);
    // The trigger keeps a reference to the row, which must outlive it. OnHurt comes for other
    // units too, hence the comparison.
    s_guards[guard] = TriggerBus::AddTrigger(VK_Battle::OnHurt, [&row, guard](Entity hurt) {
        if (hurt != guard || !Manager::ExistEntity(guard)) return;
        if (const auto data = AIManager::FindAIData(guard, false)) data->mBlackboard->SetDataValue("Is_Guard", false);
        TriggerBus::PostTrigger(VK_UI::GuardTalk,
                                {.talkImg = "CharacterPic/" + row.bossImage,
                                 .infoKey = row.guardTalkKey,
                                 .titleName = row.Names(),
                                 .duringTime = row.guardTalkTime,
                                 .imgOffset = Vector2(row.guardTalkOffset),
                                 .imgScale = row.guardTalkScale},
                                true);
        // Only the first blow counts: from here on IsGuarding says no, even when the tree starts
        // anew.
        Unwatch(guard);
    });
}

void MonsterAIManager::Unwatch(Entity guard) {
    // Does nothing for a monster that isn't watched, so callers needn't ask first.
    const auto watch = s_guards.extract(guard);
    if (!watch.empty()) TriggerBus::RemoveTrigger(watch.mapped());
}

// --- A mind ends

void MonsterAIManager::Destroy(Entity monster) {
    s_minds.Clear(AIManager::FindActor(monster));
}
void MonsterAIManager::RefreshAI() {
    s_minds.RefreshAll();
}
void MonsterAIManager::StopAllAI() {
    s_minds.StopAll();
}

// Marks and the boons of a challenge are for one monster, not for the next one of its kind.
static bool KnowsOnlyItsOwn(const MonsterAIData& data) {
    const MonsterConfig& row = *data.mMonsterConfig;
    // With skills 1 and 2 and summon skill 3 in the row, a mind that knows 1 and 3 may be kept,
    // one that also knows 9 may not.
    for (const auto& [id, skill] : data.mSkillList)
        if (std::ranges::count(row.skill, id) + std::ranges::count(row.summonSkill, id) == 0) return false;
    return true;
}

void MonsterAIManager::ClearMonsterAI(Entity entity) {
    // Before the search for an actor, so that the trigger goes even when there is no mind.
    Unwatch(entity);
    const Actor actor = AIManager::FindActor(entity);
    if (!actor) return;
    const auto data = actor->AIData().As<MonsterAIData>();
    // Judged before mStateMode is overwritten below, or the test of the mode would always hold.
    const bool thinksAsUsual = data && data->mStateMode == StateMode::Normal
                               && data->Tree == TreeOf(*data->mMonsterConfig) && KnowsOnlyItsOwn(*data);
    if (data) {
        data->mStateMode = StateMode::Normal;  // it won't lead any more
        data->OnDie();
    }
    // One that rushes, marches, was marked or has changed sides thinks otherwise than the next one of its kind shall.
    if (!thinksAsUsual || Manager::HasTag<FriendMonsterTag>(entity)) return s_minds.Clear(actor);
    // data is set here, since thinksAsUsual implies it. The tree is stopped before the owner is
    // taken away, so it doesn't run without a monster.
    data->StopAI();
    data->mOwnerEntity = {};
    s_minds.Remove(actor);
    Logic::ActorManager::Instance->RemoveActor(actor);
    // Added at the end, while Reuse takes from the front, so the one that has rested longest goes
    // first.
    s_kept[data->mMonsterConfig->id].push_back(actor);
}

void MonsterAIManager::ClearAllAI() {
    Forget();
    s_minds.ClearAll();
}

void MonsterAIManager::Forget() {
    // The world may be gone already, and the tags with it.
    if (EntityWorldManager::Exists()) {
        Engine::World& world = EntityWorldManager::World();
        for (const Entity monster :
             world.Entities(Engine::Query().Any<MonsterWaitStartAITag, MonsterOrcaWaitStartAITag>())) {
            world.Remove<MonsterWaitStartAITag>(monster);
            world.Remove<MonsterOrcaWaitStartAITag>(monster);
        }
    }
    // Each container is emptied before its contents are let go, so a call back from there finds
    // nothing to free twice.
    for (const auto& [id, minds] : std::exchange(s_kept, {}))
        for (const Actor& mind : minds) s_minds.Clear(mind);
    for (const auto& [guard, trigger] : std::exchange(s_guards, {})) TriggerBus::RemoveTrigger(trigger);
    for (const auto& trigger : std::exchange(s_listens, {})) TriggerBus::RemoveTrigger(trigger);
}

}  // namespace MonsterAI
