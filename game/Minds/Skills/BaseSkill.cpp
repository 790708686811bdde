/*
 * Carries one skill of one unit through its cool-downs, conditions, attacks and finish. The unit
 * is reached through the actor's AI data and looked up anew on each question, while the numbers
 * start from the row in mSkillConfig and gain bonuses on the friends' side. SetConfig has to come
 * before Start, which does nothing without a row. A skill's own cool-down lives in its timers and
 * flags, but a shared one lives in InGamingData, in one table per side. Finish ends a regular use;
 * Clear ends whatever is left when the mind stops or the skill is destroyed.
 */
#include "game/Minds/Skills/BaseSkill.h"

#include "engine/Ecs/Transforms.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/NearestEnemy.h"
#include "game/Minds/Skills/SkillEvents.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// The strings are the names by which trees find these conditions, so changing one cuts off the
// trees that use it.
ENGINE_REGISTER(Skill::BaseSkill, Logic::tComponent)
    .Method("CheckDoAmount", &Skill::BaseSkill::CheckDoAmount)
    .Method("FindNearestEnemy", &Skill::BaseSkill::FindNearestEnemy)
    .Method("CheakHealth", &Skill::BaseSkill::CheakHealth);

void SkillConfig::DelaySound() const {
    if (sound <= 0) return;
    if (soundDelay <= 0.01f) return static_cast<void>(Varnok::AudioManager::SoundPlay(sound, false));
    // The timer counts in milliseconds: a soundDelay of 0.25 becomes 250. Delays up to 0.01 were
    // played at once above.
    Varnok::TimerManager::AddFrameTimer(Engine::Truncate<uint32_t>(soundDelay * 1000),
                                        [id = sound] { Varnok::AudioManager::SoundPlay(id, false); });
}

namespace Skill {

using AI::SkillExtAttributeData;
using Varnok::AudioManager;
using Manager = Varnok::EntityCommonManager;
using VK_Base::InGamingData;

// Fractions of a millisecond are cut off, not rounded.
static int32_t Milliseconds(float seconds) {
    return Engine::Truncate<int32_t>(seconds * 1000);
}

// --- The unit

Engine::Ref<BaseAIData> BaseSkillComponent::MainData() const {
    // Null without an actor, and also when its data is of another kind, so callers have to check.
    return mActor ? mActor->AIData().As<BaseAIData>() : Engine::Ref<BaseAIData>();
}
BlackboardRef BaseSkillComponent::MainBlackboard() const {
    const auto data = MainData();
    return data ? data->mBlackboard : BlackboardRef();
}
Entity BaseSkillComponent::OwnerEntity() const {
    const auto data = MainData();
    return data ? data->mOwnerEntity : Entity();
}

bool BaseSkill::IsStop() const {
    // A skill whose tree was never set up counts as stopped.
    return !mAIComponent || !mAIComponent->mBlackboard || mAIComponent->mBlackboard->IsStoped();
}
bool BaseSkill::OwnerIsMonster() const {
    return Manager::HasTag<Varnok::MonsterTag>(OwnerEntity());
}
bool BaseSkill::OwnerIsPlayer() const {
    return Manager::HasTag<Varnok::PlayerTag>(OwnerEntity());
}
bool BaseSkill::OwnerIsSoldier() const {
    return Manager::HasTag<Varnok::SoldierTag>(OwnerEntity());
}
bool BaseSkill::OwnerIsFriendOrFriendMonster() const {
    // A stopped skill belongs to no side here. Tuned, AttackAmount, Penetration and HpRecover then
    // fall back to the row's plain values, which matters for work that runs on after the tree has
    // ended.
    if (IsStop()) return false;
    const Entity owner = OwnerEntity();
    return Manager::HasTag<Varnok::FriendTag>(owner) || Manager::HasTag<Varnok::FriendMonsterTag>(owner);
}
VK_Battle::AttributeDataComponent BaseSkill::AttributeData() const {
    // Without the component on the owner, the caller gets the default values and no sign of it.
    VK_Battle::AttributeDataComponent data;
    Manager::QueryComponent(OwnerEntity(), data);
    return data;
}
Engine::Vector3 BaseSkill::Position() const {
    Engine::LocalTransform place;
    Manager::QueryComponent(OwnerEntity(), place);
    return place.Position;
}
Entity BaseSkill::GetTarget() const {
    const auto data = MainData();
    return data ? data->GetTarget() : Entity();
}

// --- Numbers

std::shared_ptr<const VK_Base::AttributeDetailClass> BaseSkill::AccountDetail() const {
    return VK_Battle::SkillUtils::AccountDetail(OwnerEntity(), AttributeData().id);
}

// Raises a value by percent. The bonus of the whole side and that of the account are added up
// before they are applied: rates of 10 and 15 make a value of 8 into 1.25 * 8 = 10. A negative sum
// lowers the value, which is how a cool-down gets shorter. The member pointers say which pair of
// bonuses to use.
float BaseSkill::Tuned(float value, float AI::SkillExtAttribute::*side, float (Detail::*own)() const) const {
    if (!OwnerIsFriendOrFriendMonster()) return value;
    float rate = SkillExtAttributeData::msFriendExtAttribute.*side;
    if (const auto detail = AccountDetail()) rate += ((*detail).*own)();
    return (rate * 0.01f + 1) * value;
}

float BaseSkill::AttackDistance() const {
    return Tuned(mSkillConfig->AttackDistance(), &AI::SkillExtAttribute::mDistanceRate, &Detail::realDistance);
}
float BaseSkill::BulletSpeed() const {
    return Tuned(mSkillConfig->BulletSpeed(), &AI::SkillExtAttribute::mBulletSpeedRate, &Detail::realBulletSpeed);
}
float BaseSkill::DuringTime() const {
    return Tuned(mSkillConfig->DuringTime(), &AI::SkillExtAttribute::mDuringTimeRate, &Detail::realDuringTimeRate);
}
float BaseSkill::CDTime() const {
    return Tuned(mSkillConfig->CDTime(), &AI::SkillExtAttribute::mCDRate, &Detail::realSkillCDRate);
}

// GetAmount() is the kind's own number, and the bonuses are added to it as whole attacks, not as
// percent. The buff on the unit itself counts for soldiers only.
int32_t BaseSkill::AttackAmount() const {
    if (!OwnerIsFriendOrFriendMonster()) return GetAmount();
    int32_t more = SkillExtAttributeData::msFriendExtAttribute.mBulletAmount;
    if (const auto detail = AccountDetail()) more += detail->realBulletAmount();
    AI::SkillAI::BitterPerseveranceBuffComponent perseverance;
    if (OwnerIsSoldier() && Manager::QueryComponent(OwnerEntity(), perseverance)) more += perseverance.addAmount;
    return more + GetAmount();
}

int32_t BaseSkill::Penetration() const {
    const int32_t own = mSkillConfig->Penetration();
    // Otherwise more penetration makes it behead more easily.
    if (!OwnerIsFriendOrFriendMonster() || mSkillConfig->BeheadedHpRateByPenetration() > 0) return own;
    const auto detail = AccountDetail();
    return own + SkillExtAttributeData::msFriendExtAttribute.mPenetration + (detail ? detail->realPenetration() : 0);
}

// Unlike in Tuned, the rates are the whole factor and not an addition to 100 percent: a healFix of
// 100 and a buffer of 20 turn 50 into 60. healFix is read from the player's entity, not from the
// skill's owner.
float BaseSkill::HpRecover() const {
    if (!OwnerIsFriendOrFriendMonster()) return mSkillConfig->HpRecover();
    VK_Battle::AttributesEnhancementSkillComponent hero;
    Manager::QueryComponent(Varnok::PlayerSelfDatabase::entity, hero);
    float rate = hero.healFix + VK_Base::AttributeDetailClass::msBufferExtraAttribute->percentHpRestoreBuffer;
    // The entry may be empty, and then adds nothing.
    if (const auto& luck = InGamingData::msLuckAttributeList[5]) rate += luck->percentHpRestoreBuffer;
    return rate * 0.01f * mSkillConfig->HpRecover();
}

// --- Its life

void BaseSkill::SetConfig(const ::SkillConfig& config) {
    // Only the address is kept, so the row has to outlive the skill. mBaseData is made from the
    // same row and must change together with it.
    mSkillConfig = &config;
    mBaseData = VK_Battle::SkillUtils::CreateSkillBaseData(config);
}

Engine::Ref<BaseSkill> BaseSkill::RuntimeOf(int32_t skillID) const {
    const auto* row = ::SkillConfig::Get(skillID);
    // Null for an unknown id, and for a row whose runtime is no BaseSkill. The new runtime shares
    // the actor, but isn't started or entered in the unit's skill list here.
    const auto runtime = row ? Engine::Cast<BaseSkill>(row->CreateSkill()) : nullptr;
    if (!runtime) return {};
    runtime->SetActor(mActor);
    runtime->SetConfig(*row);
    return runtime;
}

BlackboardRef BaseSkill::GetAIBlackboard() const {
    return mAIComponent ? mAIComponent->mBlackboard : BlackboardRef();
}

void BaseSkill::Start() {
    if (!mSkillConfig) return;
    // Reset before the wait begins, so that a restarted skill has to sit out its start cool-down
    // again.
    mbBeginCDFinish = false;
    BeginCD();
    OnInit();
}

void BaseSkill::Clear() {
    forceToRun = false;
    AITIME::AITimer::Stop(mWaitSwitchAniTimer);
    // OnSkillFinish runs here whether or not the skill is in use, and perhaps a second time after
    // Finish. Kinds must therefore bear it without a matching OnSkillReady.
    if (mAIComponent) OnSkillFinish(GetAIBlackboard());
}

void BaseSkill::OnDestroy() {
    // The callbacks of these timers hold references to this skill. The fields are emptied before
    // the timers are stopped.
    for (auto* timer : {&mBeginCDTimer, &mCDTimer})
        if (const auto running = std::exchange(*timer, nullptr)) running->Stop();
    // Has to come before mAIComponent is let go, since Clear skips OnSkillFinish without it.
    Clear();
    mAIComponent = nullptr;  // it holds the mind, which holds this skill
}

// --- Cool-downs

Engine::Ref<AI::Timer> BaseSkill::Wait(Engine::Ref<AI::Timer>& timer, float seconds, Engine::Action<> call) {
    // The earlier timer would otherwise still call back and end the new wait too soon.
    if (timer) timer->Stop();
    return timer = AI::Timer::WaitSecond(Milliseconds(seconds), std::move(call));
}

void BaseSkill::BeginCD() {
    Wait(mBeginCDTimer, mSkillConfig->startCd, [self = Engine::Ref(this)] { self->mbBeginCDFinish = true; });
}

void BaseSkill::StartCD() {
    // The length is worked out now, with this owner's bonuses, even if the shared timer starts a
    // moment later. _mbCDFinish stays untouched, as mbCDFinish() doesn't read it for shared
    // cool-downs.
    if (mSkillConfig->isSharedCD) return StartSharedCD([seconds = CDTime()] { return seconds; });
    _mbCDFinish = false;
    Wait(mCDTimer, CDTime(), [self = Engine::Ref(this)] { self->_mbCDFinish = true; });
}

void BaseSkill::ResetCD() {
    // Set by hand, so it doesn't depend on the timer's callback. A shared cool-down is not ended
    // here.
    _mbCDFinish = true;
    if (mCDTimer) mCDTimer->Stop();
}

static auto& SharedCDs(bool ofMonsters) {
    return ofMonsters ? InGamingData::enemySharedSkillCDDict : InGamingData::sharedSkillCDDict;
}

void BaseSkill::StartSharedCD(std::function<float()> seconds) {
    auto& timers = SharedCDs(OwnerIsMonster());
    const int32_t id = mSkillConfig->id;
    // The id is copied because the call may come later; the table is one of the two in
    // InGamingData, so a reference to it will do. seconds is asked only when the timer really
    // starts.
    const auto start = [&timers, id, seconds] { timers[id] = AI::Timer::WaitSecond(Milliseconds(seconds()), {}); };
    // No entry yet means that the cool-down starts at once. A finished one starts anew after 0.1
    // seconds, and a running one is left as it is, not prolonged.
    const auto* timer = timers.Find(id);
    if (!timer)
        start();
    else if ((*timer)->IsStop())  // others who are about to use it in this moment still may
        AITIME::AITimer::ExWaitSecond(0.1f, start);
}

bool BaseSkill::mbCDFinish() const {
    if (!mSkillConfig->isSharedCD) return _mbCDFinish;
    const auto* timer = SharedCDs(OwnerIsMonster()).Find(mSkillConfig->id);
    // A skill that nobody on this side has used yet has no entry, and counts as ready.
    return !timer || (*timer)->IsStop();
}

bool BaseSkill::IsCDFinish() const {
    return (SkillParts::msCDIsZero && OwnerIsSoldier()) || mbCDFinish();
}

// --- Conditions

// How much life the unit has, and what this part of its limit is.
static std::pair<float, float> Health(Entity owner, float share) {
    // With a limit of 200 and a share of 0.3 the second number is 60.
    Varnok::HealthComponent health;
    Manager::QueryComponent(owner, health);
    return {static_cast<float>(health.current), share * static_cast<float>(health.limit())};
}
bool BaseSkill::HasLessLife(float share) const {
    const auto [life, most] = Health(OwnerEntity(), share);
    return life < most;
}

bool BaseSkill::IsAllowedHpCheck() const {
    const auto [life, most] = Health(OwnerEntity(), mSkillConfig->HpCheckLimit());
    // Skills without a health check always pass. For the others the bound itself counts as low
    // enough: 60 of 200 passes at a limit of 0.3.
    return !mSkillConfig->HasHpCheck() || life <= most;
}
bool BaseSkill::CheakHealth(BlackboardRef, EventData, NodeRef) {
    return !mSkillConfig->HasHpCheck() || HasLessLife(mSkillConfig->HpCheckLimit());
}

bool BaseSkill::IsNeedPriorityRun() const {
    // HasHpCheck() is asked again because IsAllowedHpCheck() is true without a check; otherwise
    // each such skill would get priority.
    return mbNeedPriorityRun || (mSkillConfig->HasHpCheck() && IsAllowedHpCheck());
}

bool BaseSkill::CanMoveWhenAttack() const {
    // The key is read from the unit's own blackboard, not from the one of this skill's tree.
    const auto data = MainBlackboard();
    return mSkillConfig->canMoveWhenAttack && data && data->GetDataValue<bool>("DUI_XING");
}

int32_t BaseSkill::GetAttackCount(const BlackboardRef& aiBlackboard) const {
    return aiBlackboard->Item("COUNT").Int();
}

bool BaseSkill::CheckDoAmount(BlackboardRef aiBlackboard, EventData, NodeRef) {
    // Asks the skill that the unit is using, which needn't be this object. With an AttackAmount()
    // of 3 the counts 0, 1 and 2 go on and 3 ends it; without a skill in use it ends at once.
    const auto data = MainData();
    const auto skill = data ? data->mCurrentUseSkill : nullptr;
    return skill && skill->GetAttackCount(aiBlackboard) < skill->AttackAmount();
}

// --- The nearest enemy

Engine::Task<bool> BaseSkill::SFindNearestEnemy(Entity ownerEntity) {
    const auto search = AI::NearestEnemy::Search(ownerEntity);
    co_await search;
    Varnok::TargetComponent target;
    // The answer is judged by the target that the owner has after the search, not by the search's
    // own result. A target whose health is used up doesn't count.
    co_return Manager::QueryComponent(ownerEntity, target) && !target.entity.IsNull()
        && !Manager::HasTag<VK_Battle::HPZeroTag>(target.entity);
}

Engine::Task<bool> BaseSkill::FindNearestEnemy(BlackboardRef, EventData, NodeRef) {
    return SFindNearestEnemy(OwnerEntity());
}

Engine::Task<std::optional<BaseSkill::NearestEnemyResult>> BaseSkill::FindNearestEnemyPosition(Entity owner) {
    const auto search = SFindNearestEnemy(owner);
    if (!co_await search) co_return std::nullopt;
    Varnok::TargetComponent target;
    Engine::LocalTransform place;
    Manager::QueryComponent(owner, target);
    // The target may have no place any more, and then there is no result. Otherwise the position
    // is a copy from this moment and doesn't follow the enemy.
    if (!Manager::QueryComponent(target.entity, place)) co_return std::nullopt;
    NearestEnemyResult result;
    result.mEnemyEntity = target.entity;
    result.mEnemyPosition = place.Position;
    co_return result;
}

// --- A use

void BaseSkill::OnAttackBegin(Entity owner, BlackboardRef aiData) {
    const ::SkillConfig& skill = *mSkillConfig;
    // The tree's waits before and after the attacks take their length from here, in milliseconds:
    // 0.5 becomes 500.
    aiData->SetDataValue("START_TIME", Milliseconds(skill.attackStartupTime));
    aiData->SetDataValue("RECOVERY_TIME", Milliseconds(skill.attackRecoveryTime));
    if (!Manager::HasTag<AI::SkillAI::GodSonComponent>(owner)) ShowAttack(owner);

    SoundAttack();
    // An empty list must be skipped, as there would be no index to draw.
    if (const auto& sounds = skill.attackSoundList; !sounds.empty())
        AudioManager::SoundPlay(
            sounds[static_cast<size_t>(Engine::SharedRandom().Int(static_cast<int32_t>(sounds.size())))], false);

    Varnok::HealthComponent health;
    if (skill.skillType == ::SkillConfig::SkillType::auto_ && Manager::QueryComponent(owner, health)) {
        const auto* rate = InGamingData::soldierUseSkillRestoreHpDict.Find(AttributeData().occupation);
        // An occupation without an entry heals 0, but the buffer element is added all the same.
        const int32_t heals = rate ? health.PartOfLimit(*rate) : 0;
        Manager::AddBufferElement(owner, VK_Battle::HPRestoredBuffer{heals, false, owner});
    }
    Speak();
}

void BaseSkill::SoundAttack() const {
    mSkillConfig->DelaySound();
    if (mSkillConfig->talkSound >= 1) AudioManager::SoundPlay(mSkillConfig->talkSound, true);
}

// Whether the crowd lets it.
static bool CanWalk(Entity unit) {
    const auto agent = Varnok::OrcaUtils::FindAgent(unit);
    // A unit without an agent can't walk.
    return agent && agent->movable;
}

void BaseSkill::ShowAttack(Entity owner) {
    const ::SkillConfig& skill = *mSkillConfig;
    const auto data = MainBlackboard();
    const bool inFormation = data && data->GetDataValue<bool>("DUI_XING");
    // Three things are needed for the walking picture: the skill allows moving, its row has such a
    // picture, and the unit really can move, either with a moving formation or by its own agent.
    const bool walks = CanMoveWhenAttack() && skill.aniToChangedWhenMove >= 1
                       && ((inFormation && Varnok::PlayerMaker::mbMoving) || CanWalk(owner));
    if (!walks) {
        // Below 1 there is no picture to change to, and the present one stays.
        if (skill.aniToChanged >= 1)
            Varnok::AnimFrameManager::ChangeRow(owner, skill.aniToChanged, skill.skillAnimTime);
        return;
    }
    Varnok::AnimFrameManager::ChangeRow(owner, skill.aniToChangedWhenMove, skill.skillAnimTime);
    // The walking picture ends by timer after skillAnimTime; the standing one is left for Finish
    // to end.
    StandAfter(owner, skill.skillAnimTime);
}

void BaseSkill::StandAfter(Entity owner, float seconds) {
    AITIME::AITimer::Stop(mWaitSwitchAniTimer);
    if (Manager::HasTag<AI::SkillAI::GodSonComponent>(owner)) return;
    // The callback takes only the entity, so it doesn't keep the skill alive.
    mWaitSwitchAniTimer = AITIME::AITimer::WaitSecond(Milliseconds(seconds),
                                                      [owner] { Varnok::AnimFrameManager::ChangeRow(owner, 1, 1); });
}

void BaseSkill::Speak() {
    // The exchange is reached only for rows with talkOnce and a talkPic: the first time it gives
    // false and the skill speaks, after that it gives true and it stays silent.
    if (mSkillConfig->talkPic.empty() || (mSkillConfig->talkOnce && std::exchange(mbTalked, true))) return;
    AI::TriggerBus::PostTrigger(AI::SkillTalk, mSkillConfig->id);
}

void BaseSkill::FinishAINode(Entity, BlackboardRef, NodeRef runNode) {
    // A kind that says no keeps its node open, and has to end it through TryFinishAttackNode.
    if (!CanFinishAttackNode()) return;
    mAttackNode = nullptr;
    if (runNode) runNode->TryFinish(true);
}

void BaseSkill::TryFinishAttackNode(bool bResult) {
    // The field is emptied before the node is told, so a call that comes back here meanwhile finds
    // nothing to finish twice.
    if (const NodeRef node = std::exchange(mAttackNode, nullptr)) node->TryFinish(bResult);
}

void BaseSkill::Finish(Entity owner, BlackboardRef aiData) {
    AITIME::AITimer::Stop(mWaitSwitchAniTimer);
    // A unit without health keeps the picture it has, instead of standing up again.
    if (!Manager::HasTag<VK_Battle::HPZeroTag>(owner)) Varnok::AnimFrameManager::ChangeRow(owner, 1, 1);
    OnSkillFinish(aiData);
    const auto data = MainData();
    const auto* mine = data ? data->mSkillList.Find(mSkillConfig->id) : nullptr;
    // Removal goes by id, so it happens only if the list still holds this very object and not
    // another one under the same id. It comes last, after OnSkillFinish has run.
    if ((mbRunOnceRemove || mbSummonSkill) && mine && *mine == this) AI::AIManager::RemoveSkill(owner, *mSkillConfig);
}

}  // namespace Skill
