/*
 * Gives the player's soldiers their minds, exchanges them and ends them. CreateAI picks the tree,
 * makes the mind in s_minds and either lets it start or has it gather at the hero first; the other
 * methods find it again through FindMind. A change of tree is a rebuild: ChangeAIResource notes
 * the skills, clears the mind and makes a new one in the next frame, or leaves the wish in
 * mWaitRestartChangedDatasList for RestartAI. The player's commands arrive through triggers that
 * CreateAI has registered once and ClearAllAI removes. Static hooks at the end connect the other
 * systems to these methods.
 */
#include "game/Minds/Soldiers/SoldierAIManager.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Soldiers/SoldierActions.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Look/Colours.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace Trellisk {

using namespace Varnok;
using Manager = EntityCommonManager;
using AITIME::AITimer;
using Engine::Entity, Engine::Format;
using VK_Base::InGamingData;
using Mind = SoldierAIManager::Mind;
using SoldierAIData = SoldierAIManager::SoldierAIData;

AI::MindList SoldierAIManager::s_minds("英灵");

// --- What a soldier knows

float SoldierAIData::FollowHeroRange() const {
    // Bonuses are added before the rate multiplies: a first value of 5 with 2 added and a rate of
    // 1.5 gives 10.5. at(0) throws on an empty list, which CreateAI rules out by refusing such a
    // row.
    return (mSoldierConfig->ai.at(0) + mFixFollowDistance) * msFixFollowRate;
}
Engine::Vector3 SoldierAIData::GetFollowPosition() {
    return PlayerSelfDatabase::Position();
}
float SoldierAIData::GetMoveTargetRange() const {
    if (mCurrentUseSkill) return mCurrentUseSkill->SkillConfig()->AttackDistance();
    return std::max(mSoldierConfig->finalMoveRange, 1.0f);
}

// Null comes back for a soldier without an actor, for actor data of another type and for a mind
// whose blackboard is gone. Callers that get a mind may therefore use mBlackboard at once.
Mind SoldierAIManager::FindMind(Entity soldier) {
    const auto actor = AI::AIManager::FindActor(soldier);
    const auto mind = actor ? actor->AIData().As<SoldierAIData>() : Mind();
    return mind && mind->IsAlive() ? mind : Mind();
}

// --- A mind begins

static void Protect(Entity soldier, float seconds) {
    Manager::AddBufferElement(soldier, VK_Battle::invincibleBuffer{.time = seconds});
    Manager::AddTag<VK_Battle::InvincibleTag>(soldier);
}
// A ghost counts as away though its entity still exists. IsGone below lets ghosts through, because
// ChangeAIResource can keep their wish until they restart.
static bool IsAway(Entity soldier) {
    return !Manager::ExistEntity(soldier) || Manager::HasTag<GhostTag>(soldier);
}
static bool IsGone(Entity soldier) {
    return !Manager::ExistEntity(soldier) || Manager::HasTag<RemoveTag>(soldier);
}

bool SoldierAIManager::CreateAI(int32_t id, Entity soldier, std::string useAIResource, bool isNotMass,
                                bool isNotInvincible, bool isSummon) {
    UpdateAlpha(soldier);
    const SoldierConfig* row = SoldierConfig::Get(id);
    if (!row || row->ai.empty()) return false;
    Listen();
    // Joining overrides both the caller's tree and the row's. It holds when all newcomers join, or
    // when the mode is Wait and was Free before, so that a soldier who comes during the wait
    // starts in formation like those whom Wait has moved there.
    const bool joins = SoldierAIData::mbBornUseDuiWu
                       || (PlayerMaker::currentMode == CommandMode::Wait && PlayerMaker::lastMode == CommandMode::Free);
    if (joins)
        useAIResource = "main_soldier_ai";
    else if (useAIResource.empty())
        useAIResource = row->aiResource;

    const auto mind = Engine::Make<SoldierAIData>();
    mind->mSoldierConfig = row;
    mind->mOwnerEntity = soldier;
    for (const auto& detail : VK_Base::Data::AccountInfo::GetInstance().accountSoldierAttributeDetails)
        if (detail->id == id) {
            mind->mFixFollowDistance = detail->realFollowDistance();
            break;
        }
    const auto actor = s_minds.Create(mind, {id, row->title, row->Names(), useAIResource, "main_soldier_ai"});
    if (!actor) return false;
    actor->AddComponent<SoldierActions>();
    mind->mBlackboard->SetDataValue("IS_SUMMON", isSummon);
    const bool inFormation = mind->InFormation();
    if (isNotMass) {
        if (inFormation) AppendSoldier(mind);
        return true;
    }
    // Outside the formation the tree halts while the soldier gathers, and the callback starts it
    // again after one second. If the soldier is a ghost or has vanished by then, the callback
    // leaves the tree stopped. A formation soldier's tree is neither stopped nor restarted here.
    if (!inFormation) mind->mBlackboard->mAIComponent->Stop();
    Gather(mind, 1, [mind, inFormation] {
        if (!inFormation && !IsAway(mind->mOwnerEntity)) mind->RestartAI();
    });
    if (!isNotInvincible) Protect(soldier, 1);
    return true;
}

// --- It rests, and begins again

void SoldierAIManager::HideAndStopAI(Entity soldier) {
    const Mind mind = FindMind(soldier);
    if (!mind) return;
    const auto skills = mind->mSkillList;
    for (const auto& [id, skill] : skills) {
        if (!skill->mbSummonSkill) skill->Clear();
        skill->mAIComponent->Stop();
    }
    mind->mBlackboard->mAIComponent->Stop();
    Manager::HideActor(soldier, false);
}

void SoldierAIManager::ShowAndStartAI(Entity soldier) {
    const Mind mind = FindMind(soldier);
    if (!mind) return;
    mind->RestartAI();
    Manager::ShowActor(soldier);
}

void SoldierAIManager::RestartAI(Entity soldier, bool isNotMass, bool isNotInvincible, bool isSummon, float massTime) {
    if (IsGone(soldier)) return;
    Manager::RemoveTagImmediate<VK_Battle::ProcessDieTag>(soldier);
    if (Manager::HasTag<GhostTag>(soldier))
        LOG::logError(Format("错误 : 英灵 {0} 存在 GhostTag", Skill::NameOf(soldier)));
    // extract takes the wish out of the map, so it is carried out once. ChangeAIResource ends with
    // another RestartAI in the next frame, which then finds no entry and goes on to the normal
    // restart. If the soldier is still a ghost, the wish is put back instead.
    if (const auto change = mWaitRestartChangedDatasList.extract(soldier))
        return ChangeAIResource(soldier, change.mapped().Target, false);
    if (const auto agent = OrcaUtils::FindAgent(soldier)) agent->collisionEnabled = true;
    if (const Mind mind = FindMind(soldier)) {
        mind->mBlackboard->SetDataValue("IS_SUMMON", isSummon);
        if (!isNotMass && !mind->InFormation()) Gather(mind, massTime);
        mind->RestartAI();
        if (!isNotMass && !isNotInvincible) Protect(soldier, 1);
        Manager::ShowActor(soldier);
        constexpr int32_t SkillsRest = 100;
        AI::Timer::WaitSecond(SkillsRest, [mind] {
            // The mind may have been cleared during the wait. The captured reference keeps the
            // object, but says nothing about its blackboard, hence the check.
            if (mind->IsAlive()) AI::AIManager::RestartSkills(*mind, true);
        });
    }
    UpdateAlpha(soldier);
}

void SoldierAIManager::ChangeAIResource(Entity soldier, SoldierAIResourceType target, bool forceNotMass) {
    // Neither a ghost nor a soldier being carried off is rebuilt now. The wish waits for
    // RestartAI, and a later one for the same soldier replaces it.
    if (Manager::HasTag<GhostTag>(soldier) || Manager::HasTag<AI::SkillAI::OathAssassinFlyTag>(soldier)) {
        mWaitRestartChangedDatasList[soldier] = {target, forceNotMass};
        return;
    }
    const Mind mind = FindMind(soldier);
    if (!mind) return LOG::logError("要切换的目标AIData不存在");
    // Skills and id are collected before ClearAI, because they are read from the mind that it
    // ends. Summon skills are left out and so are not handed to the new mind.
    std::vector<const SkillConfig*> skills;
    for (const auto& [id, skill] : mind->mSkillList)
        if (!skill->mbSummonSkill) skills.push_back(skill->SkillConfig());
    const int32_t id = mind->mSoldierConfig->id;
    ClearAI(soldier);
    // The lambda holds copies of what it needs, not the old mind. The entity can vanish before the
    // next frame, so its existence is checked again.
    AITimer::ExWaitSecond(0, [=] {
        if (!Manager::ExistEntity(soldier)) return;
        const bool isNotMass = forceNotMass || target == SoldierAIResourceType::soldier_ai;
        CreateAI(id, soldier, std::string(Engine::ToText(target)), isNotMass, true, false);
        for (const SkillConfig* skill : skills) AI::AIManager::AddSkill(soldier, *skill);
        RestartAI(soldier, isNotMass, true, false, 1);
    });
}

// --- It ends

void SoldierAIManager::ClearAI(Entity soldier) {
    mWaitRestartChangedDatasList.erase(soldier);
    // Leave needs a living mind, so the formation is told before the list clears it. Erasing the
    // wish first keeps a later restart from reviving an outdated change.
    if (const Mind mind = FindMind(soldier)) Leave(mind);
    s_minds.Clear(AI::AIManager::FindActor(soldier));
}
void SoldierAIManager::ClearAllAI() {
    SoldierAIData::mbBornUseDuiWu = false;
    msSoldierList.clear();
    mWaitRestartChangedDatasList.clear();
    // exchange empties s_listens before the triggers go, and the empty list is what lets Listen
    // register them afresh for the next soldier.
    for (const auto& trigger : std::exchange(s_listens, {})) AI::TriggerBus::RemoveTrigger(trigger);
    s_minds.ClearAll();
}
void SoldierAIManager::RefreshAI() {
    s_minds.RefreshAll();
}
void SoldierAIManager::StopAllAI() {
    s_minds.StopAll();
}

// --- Transparency

float SoldierAIManager::AlphaNow(Entity excludeBoss) {
    // The last boss of a small level is an elite.
    static const Engine::Query bosses =
        Engine::Any<BossTag, VK_Base::FinalBossComponent>().None<RemoveTag, VK_Battle::HPZeroTag>();
    // With an alpha of 0.4 tied to bosses, soldiers show 0.4 while a boss other than excludeBoss
    // matches, and 1 otherwise. A dying boss has to be named by the caller, as it may still match
    // the query.
    if (!mbAlphaByBoss) return mSoldierAlpha;
    const auto all = EntityWorldManager::World().Entities(bosses);
    const bool isThere = std::ranges::any_of(all, [&](Entity boss) { return boss != excludeBoss; });
    return isThere ? mSoldierAlpha : 1;
}
void SoldierAIManager::SetSoldierAlpha(float alpha, bool isByBoss) {
    mSoldierAlpha = alpha;
    mbAlphaByBoss = isByBoss;
    UpdateAllAlpha({});
}
void SoldierAIManager::UpdateAllAlpha(Entity excludeBoss) {
    static const Engine::Query soldiers = Engine::All<AFPropertyColorComponent, SoldierTag>().None<GhostTag>();
    if (!EntityWorldManager::Initialized()) return;
    const SyncAlphaTag alpha{AlphaNow(excludeBoss)};
    for (const Entity soldier : EntityWorldManager::World().Entities(soldiers))
        Manager::SetComponentImmediate(soldier, alpha);
}
void SoldierAIManager::UpdateAlpha(Entity soldier) {
    Manager::SetComponentImmediate(soldier, SyncAlphaTag{AlphaNow({})});
}

// --- Commands of the player

namespace {

constexpr auto Formation = SoldierAIManager::SoldierAIResourceType::main_soldier_ai;
constexpr auto Free = SoldierAIManager::SoldierAIResourceType::soldier_ai;

void GatherAtHero(const Mind& mind, float seconds) {
    const Entity soldier = mind->mOwnerEntity;
    if (IsAway(soldier)) return;
    Protect(soldier, seconds);
    if (!Manager::HasTag<AI::SkillAI::OathWaitTag>(soldier))
        VK_Base::SummonManager::AddSoldierBornEffect(mind->mSoldierConfig->id, soldier);
    if (mind->InFormation()) return;
    mind->mBlackboard->SetDataValue("IS_MASS", true);
    mind->mBlackboard->SetDataValue("MASS_TIME", seconds);  // its tree goes on with RunMassSkill
}

void ChangeFormation(const Mind& mind) {
    const Entity soldier = mind->mOwnerEntity;
    if (IsGone(soldier)) return;
    // Only soldiers whose row names the formation tree return to it. One that a wait has put there
    // goes back to the free tree here.
    const bool joins =
        !InGamingData::changeFormationToFree && mind->mSoldierConfig->aiResource == Engine::ToText(Formation);
    if (joins != mind->InFormation()) SoldierAIManager::ChangeAIResource(soldier, joins ? Formation : Free, false);
    if (!joins) return;
    SoldierAIManager::SetNeedUpdate(*mind, PlayerSelfDatabase::Position(), false, EMoveState::eSetPosition);
    VK_Base::SummonManager::AddSoldierBornEffect(mind->mSoldierConfig->id, soldier);
}

void Wait(const Mind& mind) {
    if (!IsGone(mind->mOwnerEntity) && !mind->InFormation())
        SoldierAIManager::ChangeAIResource(mind->mOwnerEntity, Formation, true);
}

}  // namespace

void SoldierAIManager::Listen() {
    // CreateAI comes through here for soldier after soldier; a second registration would make them
    // obey the same command twice.
    if (!s_listens.empty()) return;
    const auto each = [](auto&& tell) {
        const auto actors = s_minds.Actors();  // some get another mind
        for (const auto& actor : actors)
            if (const auto mind = actor ? actor->AIData().As<SoldierAIData>() : Mind(); mind && mind->IsAlive())
                tell(mind);
    };
    s_listens = {
        AI::TriggerBus::AddTrigger(
            AI::OnMass, [=](float seconds) { each([=](const Mind& mind) { GatherAtHero(mind, seconds); }); }),
        AI::TriggerBus::AddTrigger(OnFormationChanged, [=] { each(&ChangeFormation); }),
        AI::TriggerBus::AddTrigger(OnWaitChanged, [=] { each(&Wait); }),
    };
}

// --- Who asks for minds

static const bool s_hooks[] = {
    ManagerParts::RestartSoldierAI.Fill([](Entity soldier) { SoldierAIManager::RestartAI(soldier); }),
    ManagerParts::ClearSoldierAI.Fill(&SoldierAIManager::ClearAI),
    ManagerParts::RefreshSoldierAI.Fill([] { SoldierAIManager::RefreshAI(); }),
    ManagerParts::AddFollowDistance.Fill([](Entity soldier, float distance) {
        if (const Mind mind = SoldierAIManager::FindMind(soldier)) mind->mFixFollowDistance += distance;
    }),
    VK_Battle::LifeParts::StopSoldierAI.Fill(&SoldierAIManager::HideAndStopAI),
    VK_Battle::LifeParts::UpdateAllAlpha.Fill(&SoldierAIManager::UpdateAllAlpha),
    AI::UnitMinds::OnClear(&SoldierAIManager::ClearAllAI),
};
static const bool s_begins = [] {
    using Wish = VK_Base::BattleParts::SoldierMind;
    // A soldier started here is protected if it gathers, and counts as summoned, so InitSoldier
    // readies its skills. With no ActorManager the result is true, so the caller sees no failure.
    VK_Base::BattleParts::StartSoldierAI = [](int32_t id, Entity soldier, const Wish& wish) {
        // Where there are no actors, nobody has to think.
        return !Logic::ActorManager::Instance
               || SoldierAIManager::CreateAI(id, soldier, wish.tree, wish.isNotMass, false, true);
    };
    return true;
}();

}  // namespace Trellisk
