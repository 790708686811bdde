/*
 * Supplies the steps from which a monster's tree is put together. InitMonster readies the monster
 * and may run again after a restart, so what it does must bear repeating. GuardCheck and
 * CheckIsMain read marks that other classes also write, the moves act through Walker, and RunSkill
 * plays mCurrentUseSkill and clears it when done. StrikeFinish ends a rush by declaring the
 * monster dead.
 */
#include "game/Minds/MonsterActions.h"

#include "engine/Core/Time.h"
#include "game/Framework/LOG.h"
#include "game/Minds/MatrixData.h"
#include "game/Minds/MonsterAIManager.h"
#include "game/Minds/SkillChooser.h"
#include "game/Minds/Walking.h"
#include "game/Rules/Hits/HitParts.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Managers/WarningManager.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Units/UnitComponents.h"

namespace MonsterAI {

using namespace Varnok;
using Engine::Entity, Engine::Vector2, Engine::Vector3;
using Manager = EntityCommonManager;
using Done = Engine::Task<bool>;

// The strings are the names by which the steps are called, so they must stay as they are when a
// method is renamed.
ENGINE_REGISTER(MonsterActions, Logic::tComponent)
    .Method("InitMonster", &MonsterActions::InitMonster)
    .Method("GuardCheck", &MonsterActions::GuardCheck)
    .Method("CheckIsMain", &MonsterActions::CheckIsMain)
    .Method("CheckCanMoveSkill", &MonsterActions::CheckCanMoveSkill)
    .Method("CheckSelectSkill", &MonsterActions::CheckSelectSkill)
    .Method("FindEnemyComponent", &MonsterActions::FindEnemyComponent)
    .Method("MoveToTargetComponent", &MonsterActions::MoveToTargetComponent)
    .Method("MatrixMoveToTarget", &MonsterActions::MatrixMoveToTarget)
    .Method("StopMove", &MonsterActions::StopMove)
    .Method("AnnounceSkill", &MonsterActions::AnnounceSkill)
    .Method("RunSkill", &MonsterActions::RunSkill)
    .Method("StrikeFinish", &MonsterActions::StrikeFinish)
    .Method("IdleComponent", &MonsterActions::IdleComponent)
    .Method("BreakAIComponent", &MonsterActions::BreakAIComponent);

// --- The beginning

static void Fly(Entity monster, MonsterAIMode mode) {
    if (mode == MonsterAIMode::eNormal) return;
    AITIME::AITimer::ExWaitSecond(0, [monster, mode] {
        mode == MonsterAIMode::eFlyOnlyRemote ? Manager::SetCanFly(monster) : Manager::SetCanFlyWithAllAttack(monster);
    });
}

static void LearnSkills(const MonsterAIData& monster) {
    for (const auto* skills : {&monster.mMonsterConfig->skill, &monster.mMonsterConfig->summonSkill})
        for (const int32_t id : *skills) {
            // A kept or restarted mind already has these and must not learn them twice.
            if (monster.mSkillList.Find(id)) continue;
            if (const SkillConfig* skill = SkillConfig::Get(id))
                skill->executeSkill(Manager::CmdBuffer(), monster.mOwnerEntity, monster.mMonsterConfig->id);
            else
                LOG::logError("技能配置不存在: " + std::to_string(id));
        }
}

bool MonsterActions::InitMonster(Board board, Event, Node) {
    const auto data = AIData();
    const Entity monster = OwnerEntity();
    if (!data || !Manager::ExistEntity(monster)) return false;
    if (!Manager::HasTag<MonsterTag>(monster)) {
        LOG::logError("不是怪物 : " + Skill::NameOf(monster));
        return false;
    }
    const MonsterConfig& row = *data->mMonsterConfig;
    // Parts of a boss are hit through it.
    if (Manager::HasTag<HitPartComponent>(monster) || Manager::HasTag<HitPartFollowComponent>(monster)
        || Manager::HasTag<VK_Battle::ChangedFriendTag>(monster))
        Manager::RemoveTag<OpponentTag>(monster);
    else
        Manager::AddTag<OpponentTag>(monster);
    if (!Manager::HasTag<OrcaAgentTag>(monster)) MonsterAIManager::CreateOrcaAgent(monster, row.id);
    if (SpeedComponent speed; Manager::QueryComponent(monster, speed) && speed.currentMove < 0.001f)
        LOG::logWarn(Engine::Format("怪物 {0} 原始移动速度太小: {1}", row.id, speed.currentMove));
    Fly(monster, row.aiMode);
    // A rushing monster learns nothing here, because InitMonsterState has given it the one skill
    // it needs. It only has its layer changed.
    if (data->mStateMode != StateMode::Strike) {
        LearnSkills(*data);
    } else if (LayerAutoYZComponent layer; Manager::QueryComponent(monster, layer)) {
        layer.bFly = layer.ignoreBlock = true;
        Manager::SetComponent(monster, layer);
    }
    // Once it is awake, a new start doesn't put it to sleep.
    if (row.isGuard) board->SetDataValue("Is_Guard", MonsterAIManager::IsGuarding(monster));
    return true;
}

// --- What it knows

bool MonsterActions::GuardCheck(Board, Event, Node) {
    // InitMonster sets Is_Guard and the trigger from Watch lowers it, so for a guard this holds
    // from the first blow on.
    return !MainBlackboard()->GetDataValue<bool>("Is_Guard");
}
bool MonsterActions::CheckIsMain(Board, Event, Node) {
    // UpdateMainAI raises this mark. When a follower takes over, it also restarts the tree, so
    // that the mark is read again.
    return MainBlackboard()->GetDataValue<bool>("IS_MAIN");
}
bool MonsterActions::CheckCanMoveSkill(Board, Event, Node) {
    const auto skill = MainData()->mCurrentUseSkill;
    return skill && skill->SkillConfig()->canMoveWhenAttack;
}

Done MonsterActions::FindEnemyComponent(Board, Event, Node) {
    const Entity monster = OwnerEntity();
    // A monster on the player's side must not fall through to the player as its default target
    // below.
    if (Manager::HasTag<FriendMonsterTag>(monster)) return Skill::BaseSkill::SFindNearestEnemy(monster);
    TargetComponent target;
    if (!Manager::QueryComponent(monster, target)) return Done::From(false);
    // A target once set is kept, and only an empty one is filled with the player. These cases
    // answer at once, while a search hands on its own task.
    if (!target.entity.IsNull()) return Done::From(true);
    target.entity = PlayerMaker::PlayerEntity();
    if (target.entity.IsNull()) return Skill::BaseSkill::SFindNearestEnemy(monster);  // armies without a hero
    Manager::SetComponent(monster, target);
    return Done::From(true);
}

// --- It walks

bool MonsterActions::MoveToTargetComponent(Board, Event, Node) {
    const auto data = MainData();
    const Entity monster = OwnerEntity(), target = data->GetTarget();
    if (Manager::HasTag<RemoveTag>(monster)) {
        LOG::logError(
            Engine::Format("{0} AI未结束, 但已经被移除 {1}", Skill::NameOf(monster), MainBlackboard()->ObjectName()));
        // Put off through the timer, because this step is itself running in the tree that is to be
        // stopped.
        AITIME::AITimer::ExWaitSecond(0, [data] { data->StopAI(); });
        return true;
    }
    if (target.IsNull() || Manager::HasTag<VK_Battle::HPZeroTag>(target)) return false;
    AI::Walker(monster).GoToTarget(data->GetMoveTargetRange());
    return true;
}

void MonsterActions::StopMove(Board, Event, Node) {
    AI::Walker(OwnerEntity()).Stand();
}

void MonsterActions::MatrixMoveToTarget(Board, Event, Node) {
    const auto data = AIData();
    const AI::Walker leader(OwnerEntity());
    Vector3 target;
    SpeedComponent speed;
    if (!data->mMatrixData || !leader || !Manager::QueryPosition(data->GetTarget(), target)
        || !Manager::QueryComponent(OwnerEntity(), speed))
        return;
    const Vector3 from = leader.Agent()->position;
    const Vector2 way(target - from);
    // Within reach no new places are given out. With a range above zero this also keeps a zero
    // vector from Normalize.
    if (glm::length(way) < data->GetMoveTargetRange()) return;
    // One frame's step: at speed 2 and 0.02 seconds it is 0.04 along the way.
    const Vector2 next = Vector2(from) + Engine::Normalize(way) * (speed.currentMove * Engine::Time::Delta());
    leader.HoldAt(next);
    // The others are sent to their slots around the leader's next position, not his present one,
    // and walk there through the crowd.
    data->mMatrixData->UpdateAllPosition(data, Vector3(next, from.z), false);
}

// --- It strikes

bool MonsterActions::CheckSelectSkill(Board board, Event, Node) {
    // Fits leaves out skills that health or a passive trigger sets off, and one that needs a
    // target must also have it within reach. Urgent asks for neither target nor distance.
    static constexpr AI::SkillRules Rules{
        .Fits =
            [](const Skill::BaseSkill& skill, const AI::SkillChance& now) {
                return !skill.IsHpTriggerAutoSkill() && !skill.IsPassiveTriggering() && skill.IsAllowedHpCheck()
                       && (!skill.NeedTarget()
                           || (now.HasTarget && now.Reaches(skill.SkillConfig()->AttackDistance())));
            },
        .Urgent = [](const Skill::BaseSkill& skill,
                     const AI::SkillChance&) { return AI::HasPriority(skill) && skill.IsAllowedHpCheck(); },
        .OwnReach = false};
    // The answer is turned round: true means that ChooseSkill said no.
    return !AI::ChooseSkill(*MainData(), *board, Rules);
}

void MonsterActions::RunSkill(Board board, Event event, Node node) {
    const auto data = MainData();
    const auto skill = data->mCurrentUseSkill;
    // With nothing to play the node still has to finish, or the tree would wait here for good.
    if (!skill || !skill->mAIComponent) return node->TryFinish(true);
    if (!skill->SkillConfig()->canMoveWhenAttack) StopMove(board, event, node);
    // The node stays open until the skill's component ends, and then finishes with true whatever
    // the outcome. mCurrentUseSkill is cleared before TryFinish, so that the steps which follow
    // don't find the old skill.
    skill->mAIComponent->Restart([data, node](const auto&, bool) {
        AnimFrameManager::ChangeRow(data->mOwnerEntity, 1, 1);
        data->mCurrentUseSkill = nullptr;
        node->TryFinish(true);
    });
}

// A boss shows where its great blows will fall, in time to leave that place.
bool MonsterActions::AnnounceSkill(Board board, Event event, Node node) {
    const auto data = MainData();
    const auto skill = data->mCurrentUseSkill;
    Vector3 place;
    // Only a boss's special skill is announced, and only when the target has a position. Otherwise
    // the answer is false and the monster isn't even stopped.
    if (!skill || skill->SkillConfig()->attackType != SkillConfig::AttackType::special
        || !Manager::HasTag<BossTag>(OwnerEntity()) || !Manager::QueryPosition(data->GetTarget(), place))
        return false;
    StopMove(board, event, node);
    WarningParameter mark;
    mark.showLocation = true;
    mark.time = 1.5f;
    WarningManager::WarningBegin({mark, place});
    return true;
}

void MonsterActions::StrikeFinish(Board, Event, Node) {
    // The tag comes before the event, so whoever hears OnDead finds the monster already marked.
    Manager::AddTag<VK_Battle::HPZeroTag>(OwnerEntity());
    AI::TriggerBus::PostTrigger(VK_Battle::OnDead, {OwnerEntity()});
}

}  // namespace MonsterAI
