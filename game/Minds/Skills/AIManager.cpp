/*
 * Keeps the skills of units: creates them with a behaviour tree of their own, runs them on demand
 * and takes them away again. A skill that is attached lives in three places, the mind's
 * mSkillList, the actor's components and its tree, and Attach and RemoveSkill keep these in step.
 * Lookups go from entity to actor to mind, and may start the mind of a monster that still waits
 * for it. While RunOnceSkill has a skill running, the unit's own mind is stopped, and the finish
 * callback restarts it.
 */
#include "game/Minds/Skills/AIManager.h"

#include "engine/Scene/SceneObject.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/LOG.h"
#include "game/Minds/Skills/SkillBuffer.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/Rules/Life/DieProcessTrigger.h"
#include "game/Rules/Support/UnitSkills.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Collision/Influence.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {

using namespace Varnok;
using Manager = EntityCommonManager;
using Engine::Format;
using Skill::BaseAIData, Skill::BaseSkill, Skill::NameOf, Skill::SkillParts;

static Engine::Ref<BaseAIData> DataOf(const Engine::Ref<Logic::Actor>& actor) {
    return actor ? actor->AIData().As<BaseAIData>() : Engine::Ref<BaseAIData>();
}

// --- What rules ask

static std::vector<const SkillConfig*> SkillsOf(Engine::Entity unit) {
    std::vector<const SkillConfig*> skills;
    if (const auto mind = AIManager::FindAIData(unit, false))
        for (const auto& [id, skill] : mind->mSkillList) skills.push_back(skill->SkillConfig());
    return skills;
}

static void Infect(Engine::Entity unit, const SkillConfig& skill, int32_t parent, Engine::Entity attacker) {
    // AddSkill also returns true for a skill the unit already has. A second infection therefore
    // makes no second skill, but writes its own parent and attacker over the first.
    if (!AIManager::AddSkill(unit, skill)) return;
    const auto given = AIManager::FindAIData(unit, false)->mSkillList.at(skill.id);
    const auto data = given->GetAIBlackboard();
    if (!data) return;
    data->SetDataValue("PARENT_SKILL", parent);
    data->SetDataValue("ENTITY_V", attacker.Version);
    data->SetDataValue("ENTITY_INDEX", attacker.Index);
}

// Runs while static objects are initialised and puts this class's functions into the slots of
// UnitSkills, through which the rules reach them. The variable exists only to make that happen.
[[maybe_unused]] static const bool s_filled = [] {
    using VK_Battle::UnitSkills;
    UnitSkills::Add = &AIManager::AddSkill;
    UnitSkills::Remove.Fill(&AIManager::RemoveSkill);
    UnitSkills::Of = &SkillsOf;
    return UnitSkills::Infect.Fill(&Infect);
}();

// --- Minds

Engine::Ref<Logic::Actor> AIManager::CreateActor(const Engine::Ref<BaseAIData>& data, UnitID id) {
    const Actor actor = Logic::ActorManager::Instance->CreateCommonActor(id);
    actor->SetAIData(data);
    actor->AddComponent<Skill::SkillStartReady>();
    actor->AddComponent<Skill::SkillAttackBegin>();
    actor->AddComponent<Skill::SkillAttack>();
    actor->AddComponent<Skill::SkillFinish>();
    return actor;
}

Engine::Ref<BaseAIData> AIManager::CreatePlainMind(Entity entity) {
    const auto data = Engine::Make<BaseAIData>();
    data->mOwnerEntity = entity;
    const Actor actor = CreateActor(data, data->ActorID());
    // The actor has to exist before a tree can run on it. The board of this empty tree becomes the
    // board of the mind, and Attach makes it the parent of each skill's board.
    data->mBlackboard = ActorAIComponent::RunAI(actor, "skill_ai_empty", data, {}, "mind", false)->mBlackboard;
    return data;
}

Engine::Ref<Logic::Actor> AIManager::FindActor(Entity entity) {
    // Without an ActorManager the answer is simply nobody, so a lookup may come before the manager
    // exists or after it is gone.
    return Logic::ActorManager::Instance ? Logic::ActorManager::Instance->FindActor(BaseAIData::IdOf(entity)) : Actor();
}

// More than a lookup: a monster still waiting for its mind is started here. bShowLog only decides
// whether a miss is logged, not whether the monster starts.
Engine::Ref<BaseAIData> AIManager::FindAIData(Entity entity, bool bShowLog) {
    Actor actor = FindActor(entity);
    if (!actor) actor = CheckAndStartMonsterAI(entity);
    if (!actor && bShowLog) LOG::logError(" AI未找到 : " + NameOf(entity));
    return DataOf(actor);
}

Engine::Ref<Logic::Actor> AIManager::CheckAndStartMonsterAI(Entity entity) {
    if (!Manager::HasTag<MonsterWaitStartAITag>(entity) && !Manager::HasTag<MonsterOrcaWaitStartAITag>(entity))
        return {};
    // Both tags go before the start, and at once. A lookup made during StartMonsterAI then finds
    // no tag and can't start the same monster a second time.
    Manager::RemoveTagImmediate<MonsterWaitStartAITag>(entity);
    Manager::RemoveTagImmediate<MonsterOrcaWaitStartAITag>(entity);
    ClassifyComponent row;
    if (!Manager::QuerySharedComponent(entity, row)) return {};
    VK_Base::BattleParts::StartMonsterAI(row.classifyID, entity, {});
    return FindActor(entity);
}

// --- Skills of a unit

Engine::Ref<BaseSkill> AIManager::Attach(const Actor& actor, const SkillConfig& skillConfig, bool bNeedPriorityRun,
                                         bool bRunOnce) {
    const auto data = DataOf(actor);
    if (!data) return {};
    const int32_t id = skillConfig.id;
    // Nothing is created twice. The skill takes the new priority but loses its run-once mark
    // whatever bRunOnce says, so one that was lent for a single use stays for good once somebody
    // adds it properly.
    if (const auto* known = data->mSkillList.Find(id)) {
        LOG::logWarn(Format("已经创建了技能 : {0}, 不再重新创建", id));
        (*known)->mbNeedPriorityRun = bNeedPriorityRun;
        (*known)->mbRunOnceRemove = false;
        return *known;
    }
    const auto skill = Engine::Cast<BaseSkill>(skillConfig.CreateSkill());
    if (!skill) {
        LOG::logWarn(Format("技能创建失败(未实现技能AI): {0} > {1}", id, skillConfig.skillTypeName()));
        return {};
    }
    // The tree comes before the actor or the list knows the skill. If it can't be made, the
    // function returns with no entry to take back.
    skill->mAIComponent =
        ActorAIComponent::RunAI(actor, skill->AIResourceName(), data, {},
                                Format("{0} : {1} - {2} ", NameOf(data->mOwnerEntity), id, skillConfig.title), false);
    if (!skill->mAIComponent) {
        LOG::logError("技能AI创建失败, 需要检查 MainRoot>AI> 节点下是否存在 : " + skill->AIResourceName());
        return {};
    }
    if (data->mBlackboard) skill->mAIComponent->mBlackboard->Object().SetParent(&data->mBlackboard->Object());
    skill->mbNeedPriorityRun = bNeedPriorityRun;
    skill->mbRunOnceRemove = bRunOnce;
    skill->SetConfig(skillConfig);
    actor->AddComponent(skill);
    // The list comes last: whoever finds the skill there finds it with its tree, flags and row
    // set.
    data->mSkillList[id] = skill;
    return skill;
}

bool AIManager::AddSkill(Entity entity, const SkillConfig& skillConfig, bool bNeedPriorityRun, bool bRunOnce) {
    Actor actor = FindActor(entity);
    if (!actor) actor = CheckAndStartMonsterAI(entity);
    if (!actor) {
        LOG::logError("增加创建技能时, AI还未创建 : " + NameOf(entity));
        return false;
    }
    return static_cast<bool>(Attach(actor, skillConfig, bNeedPriorityRun, bRunOnce));
}

bool AIManager::AddTgSkill(Entity entity, const SkillConfig& skillConfig, bool bNeedPriorityRun, bool bRunOnce) {
    // The first hosting actor gets version -1 and index 1000, the next -2 and 1001. The pair moves
    // on only after HostSkills has succeeded, so a refusal uses up no identity.
    const UnitID id(skillEntityVersion, static_cast<uint64_t>(skillEntityIndex));
    if (!SkillParts::HostSkills(entity, id)) return false;
    --skillEntityVersion;
    ++skillEntityIndex;
    const Actor actor = Logic::ActorManager::Instance->FindActor(id);
    // The actor has an identity of its own, so its mind must be told whom it serves. This comes
    // before Attach, which already uses the owner for the name of the tree.
    if (const auto data = DataOf(actor)) data->mOwnerEntity = entity;
    const auto skill = Attach(actor, skillConfig, bNeedPriorityRun, bRunOnce);
    if (!skill) return false;
    auto& hosted = VK_Base::InGamingData::tiangonSkills;
    // Only the first runtime under an id is entered. Hosting the same skill again leaves that
    // entry as it is.
    if (!hosted.Find(skillConfig.id)) hosted[skillConfig.id] = skill;
    return true;
}

// Whoever waits for the end of the skill's tree hears of it.
static void EndTree(BaseSkill& skill) {
    // Holds the tree by a reference of its own, as the callback may make the skill drop it before
    // Stop is reached.
    const auto tree = skill.mAIComponent;
    if (!tree) return;
    if (const auto board = tree->mBlackboard)
        if (const auto finished = std::exchange(board->mFinishAction, nullptr)) finished(tree, true);
    tree->Stop();
}

void AIManager::RemoveSkill(Entity entity, const SkillConfig& skill) {
    const Actor actor = FindActor(entity);
    if (!actor)
        return LOG::logError(
            Format("删除技能时没找到{0}, 未找到AI对象 {1} : {2}", NameOf(entity), skill.id, skill.title));
    const auto data = DataOf(actor);
    if (!data) return;
    const auto* found = data->mSkillList.Find(skill.id);
    if (!found)
        return LOG::logError(Format("删除技能时没找到{0}, 未找到技能 {1} : {2} {3}", NameOf(entity), skill.id,
                                    skill.title, skill.skillTypeName()));
    // A copy of the reference, not the pointer into the list: the callback run by EndTree may
    // change the list, and the runtime has to last until the final step.
    const auto runtime = *found;
    EndTree(*runtime);
    runtime->Clear();
    if (data->mCurrentUseSkill == runtime) data->mCurrentUseSkill = nullptr;
    actor->RemoveComponent(runtime->mAIComponent);
    actor->RemoveComponent(runtime);
    data->mSkillList.Remove(skill.id);
    LOG::log(Format("{0} 成功移除技能 : {1}", NameOf(entity), skill.id));
}

void AIManager::RemoveAllSkill(Entity entity) {
    const Actor actor = FindActor(entity);
    const auto data = DataOf(actor);
    if (!data) return;
    // Goes by the components of the actor rather than by the list, so nothing is erased from the
    // list while skills end. Both the list and the current skill are dropped after the loop.
    for (const auto& skill : actor->GetComponents<BaseSkill>()) {
        EndTree(*skill);
        actor->RemoveComponent(skill->mAIComponent);
        actor->RemoveComponent(skill);
    }
    data->mSkillList.clear();
    data->mCurrentUseSkill = nullptr;
}

void AIManager::RestartSkills(const BaseAIData& mind, bool isRested) {
    const auto skills = mind.mSkillList;  // one that begins may take others along
    for (const auto& [id, skill] : skills) {
        // Skills marked by SetSummonSkillTag are left entirely alone: no reset, no new cool-down,
        // no start.
        if (skill->mbSummonSkill) continue;
        if (const auto board = skill->GetAIBlackboard()) board->Reset();
        if (isRested) skill->AIRestart();
        // Only trigger skills and SkillBuffers are started here. The others have merely been reset
        // and wait until they are chosen.
        if (skill->IsTriggerSkill() || Engine::Cast<SkillBuffer>(skill)) skill->Start();
    }
}

// Ends what the unit is using, which leaves nothing behind; what it had for that use only goes.
static void Interrupt(Engine::Entity entity, BaseAIData& data) {
    // The unit has no current skill from here on, so callbacks that run while the old one ends
    // don't find it still in use.
    const auto skill = std::exchange(data.mCurrentUseSkill, nullptr);
    if (!skill) return;
    const auto* own = data.mSkillList.Find(skill->SkillConfig()->id);
    // The list must hold this very runtime, not just the same id. Otherwise the removal, which
    // goes by id, would hit another skill that has taken its place.
    if (skill->mbRunOnceRemove && own && *own == skill) return AIManager::RemoveSkill(entity, *skill->SkillConfig());
    if (skill->mAIComponent) skill->mAIComponent->Stop();
    skill->Clear();
}

bool AIManager::RunOnceSkill(Entity entity, int32_t skillID, FinishCall finishCall) {
    // Each failure takes this way out, so the caller's callback is called with false exactly once
    // and the reason is logged.
    const auto fail = [&](const std::string& why) {
        LOG::logError(why);
        if (finishCall) finishCall({}, false);
        return false;
    };
    const Actor actor = FindActor(entity);
    if (!actor) return fail("不存在Actor : " + NameOf(entity));
    const auto data = DataOf(actor);
    if (!data) return fail("释放技能者, 不存在AI : " + NameOf(entity));
    if (data->mBlackboard) data->mBlackboard->SetDataValue("IS_SUMMON", false);

    const SkillConfig* row = SkillConfig::Get(skillID);
    if (!row) return fail(Format("不存在技能配置: {0}", skillID));
    // Comes before the mind is stopped below. A finish callback called from here may restart the
    // mind, as the one in this function does, and the later Stop still catches that.
    Interrupt(entity, *data);
    // Asked only after Interrupt, which may just have removed a lent skill with the same id. In
    // that case the skill counts as lent again and is added anew.
    const bool isLent = !data->mSkillList.Find(skillID);
    if (isLent && !AddSkill(entity, *row, false, true)) return fail(Format("增加技能失败: {0}", skillID));
    const auto skill = data->mSkillList.at(skillID);
    const auto mind = data->mBlackboard ? data->mBlackboard->mAIComponent : Engine::Ref<ActorAIComponent>();
    // The mind rests while the skill runs, so that it can't choose another one in between. A unit
    // whose board has no component has nothing to stop.
    if (mind) mind->Stop();
    data->mCurrentUseSkill = skill;
    // While this is set, a ChooseSkill whose rules obey force takes the skill even during its
    // cool-down.
    skill->forceToRun = true;
    if (data->mBlackboard) data->mBlackboard->SetDataValue("RunOnceSkill", true);
    // Captures by value: the references keep the skill and the mind's data alive until the tree
    // ends, which may be long after this function has returned.
    skill->mAIComponent->Restart([=](const Engine::Ref<ActorAIComponent>&, bool succeeded) {
        skill->forceToRun = false;
        // Only if it is still this skill. By now another use may have made its own skill the
        // current one, and that has to stay.
        if (data->mCurrentUseSkill == skill) data->mCurrentUseSkill = nullptr;
        // It goes by itself after a use, but there was none.
        if (isLent && !succeeded && data->mSkillList.Find(skillID)) RemoveSkill(entity, *skill->SkillConfig());
        if (mind) mind->Restart();
        // The caller hears true even when the tree failed, since false is kept for uses that never
        // began. The mind is already running again at this point, so the callback may start
        // another skill.
        if (finishCall) finishCall({}, true);
    });
    return true;
}

bool AIManager::SetSummonSkillTag(Entity entity, int32_t skillID) {
    const auto data = FindAIData(entity, false);
    if (!data) {
        LOG::logError("不存在 AIData : " + NameOf(entity));
        return false;
    }
    // The mark stays on the runtime and makes RestartSkills pass over it. A skill that is removed
    // and added again needs it anew.
    if (const auto* skill = data->mSkillList.Find(skillID)) {
        (*skill)->mbSummonSkill = true;
        return true;
    }
    const SkillConfig* row = SkillConfig::Get(skillID);
    LOG::logWarn(Format("{0} 不存在 召唤技能 : {1} {2}, 可能没有转为新的技能AI : {3}", NameOf(entity), skillID,
                        row ? row->title : "", row ? row->skillTypeName() : ""));
    return false;
}

// --- Monsters that change sides

void AIManager::ChangeMonsterToFriend(Entity monsterEntity, int32_t hpByatkRate, Engine::Vector4 color,
                                      Entity parentSkillEntity) {
    const Entity monster = monsterEntity;
    // Only a monster that hasn't changed sides yet gets through. A second call would otherwise set
    // its life anew.
    if (!Manager::HasTag<MonsterTag>(monster) || Manager::HasTag<FriendMonsterTag>(monster)) return;
    Manager::AddTagImmediate<VK_Battle::ChangedFriendTag>(monster);
    Manager::RemoveTag<HateTargetTag, OpponentTag>(monster);
    Manager::AddComponent(monster, FriendMonsterTag{{color.x, color.y, color.z, 1}});
    Manager::AddComponent(monster, InfluenceComponent{InfluenceFlag::Friend});
    // The monster takes over the hate of the skill that turned it, if that entity has any;
    // otherwise it gets no HateTag here.
    if (HateComponent hate; Manager::QueryComponent(parentSkillEntity, hate)) {
        Manager::AddComponent(monster, hate);
        Manager::AddTag<HateTag>(monster);
    }

    // In a formation it thinks with the others, so that it needs a mind of its own.
    if (!FindAIData(monster, false) || Manager::HasTag<MatrixMonsterTag>(monster)) {
        SkillParts::ClearMonsterAI(monster);
        ClassifyComponent row;
        if (!Manager::QuerySharedComponent(monster, row))
            return LOG::logError("不存在怪物 类 ClassifyComponent 组件 : " + NameOf(monster));
        VK_Base::BattleParts::StartMonsterAI(row.classifyID, monster, {});
    }

    VK_Battle::ForgetBlows(monster);
    VK_Battle::AttributeDataComponent unit;
    HealthComponent health;
    if (Manager::QueryComponent(monster, unit, health)) {
        // The new life comes from the attack, not from the old life: at a rate of 150 and an
        // attack of 333 it is 1.5 * 333 = 499.5, cut to 499.
        const float life = static_cast<float>(hpByatkRate) * 0.01f * static_cast<float>(unit.atk());
        LOG::log(Format("{0} 原血量{1}, 恢复满血 : {2}, 攻击力 {3}, 比率 {4}", NameOf(monster), health.current,
                        Engine::Truncate<int32_t>(life), unit.atk(), hpByatkRate));
        VK_Battle::BeginAnew(health, Engine::Truncate<int32_t>(life));
        unit.isFriend = true;
        // Both components were queried into local copies, so the changes take effect only when
        // they are written back.
        Manager::SetComponent(monster, health);
        Manager::SetComponent(monster, unit);
    }
    // Whatever it aimed at belonged to its former side. With an empty target it has to look for a
    // new one.
    Manager::SetComponent(monster, TargetComponent{});
    // A monster turned while it was dying would still be treated as dead with these tags, in spite
    // of its new life.
    Manager::RemoveTag<VK_Battle::HPZeroTag, VK_Battle::ProcessDieTag>(monster);

    // Looked up again, because the mind may have been replaced above.
    const auto data = FindAIData(monster, false);
    if (!data) return;
    // What it was using was begun as an enemy, so this ends before the mind starts over.
    if (const auto skill = data->mCurrentUseSkill) {
        skill->Clear();
        skill->mAIComponent->Stop();
    }
    data->RestartAI();
}

}  // namespace AI
