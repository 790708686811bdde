/*
 * Supplies the conditions and deeds that hero trees call by their registered names. The selecting
 * conditions hand the hero's data and the board to AI::ChooseSkill with one of two rule sets,
 * while RunSkill and SkillAttackBegin act on mCurrentUseSkill. Those two also share the timer
 * m_blow: SkillAttackBegin starts it with the picture of a blow, and RunSkill looks at it when the
 * skill ends, so that the picture isn't cut short.
 */
#include "game/Minds/HeroActions.h"

#include "engine/Core/Random.h"
#include "game/Minds/MatrixData.h"
#include "game/Minds/SkillChooser.h"
#include "game/Minds/Walking.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace Trellisk {

using Manager = Varnok::EntityCommonManager;
using Done = Engine::Task<bool>;
using Engine::Entity;

ENGINE_REGISTER(HeroActions, Logic::tComponent)
    .Method("FindNearestEnemy", &HeroActions::FindNearestEnemy)
    .Method("FindEnemyComponent", &HeroActions::FindEnemyComponent)
    .Method("HeroCheckSelectSkill", &HeroActions::HeroCheckSelectSkill)
    .Method("CheckMovingSkill", &HeroActions::CheckMovingSkill)
    .Method("CheckCDAttackRangeNoMoveSkill", &HeroActions::CheckCDAttackRangeNoMoveSkill)
    .Method("CheckHasMovingSkill", &HeroActions::CheckHasMovingSkill)
    .Method("CheckHasNoCanMovingSkill", &HeroActions::CheckHasNoCanMovingSkill)
    .Method("CheckCurrentSkill", &HeroActions::CheckCurrentSkill)
    .Method("AginCheckSelectSkill", &HeroActions::AginCheckSelectSkill)
    .Method("RunSkill", &HeroActions::RunSkill)
    .Method("SkillAttackBegin", &HeroActions::SkillAttackBegin)
    .Method("IdleComponent", &HeroActions::IdleComponent)
    .Method("BreakAIComponent", &HeroActions::BreakAIComponent);
ENGINE_REGISTER(ArenaHeroActions, HeroActions)
    .Method("MoveToTargetComponent", &ArenaHeroActions::MoveToTargetComponent);

Done HeroActions::FindNearestEnemy(Board, Event, Node) {
    // RunOnceSkill lets one call pass without a search. That call clears it, so the next one
    // searches again unless it has been set anew.
    const Board mind = MainBlackboard();
    if (!mind->GetDataValue<bool>("RunOnceSkill")) return Skill::BaseSkill::SFindNearestEnemy(OwnerEntity());
    mind->SetDataValue("RunOnceSkill", false);  // the one that he uses now has a target
    return Done::From(true);
}

Done HeroActions::FindEnemyComponent(Board board, Event, Node) {
    const Done search = Skill::BaseSkill::SFindNearestEnemy(OwnerEntity());
    const bool found = co_await search;
    // Looked up after the search has ended. Without a target component the answer is false
    // whatever the search said, and ENEMY keeps its old value.
    if (!Manager::HasTag<Varnok::TargetComponent>(OwnerEntity())) co_return false;
    board->SetDataValue("ENEMY", Skill::NameOf(MainData()->GetTarget()));
    co_return found;
}

// Looks at what he owns, not at whether it is ready or in range. An empty list answers false for
// both kinds.
bool HeroActions::HasSkill(bool canMoveWhenAttack) const {
    for (const auto& [id, skill] : MainData()->mSkillList)
        if (skill->SkillConfig()->canMoveWhenAttack == canMoveWhenAttack) return true;
    return false;
}
bool HeroActions::CheckHasMovingSkill(Board, Event, Node) {
    return HasSkill(true);
}
// True when he owns a skill that he can't use as he walks; he may own walking ones besides.
bool HeroActions::CheckHasNoCanMovingSkill(Board, Event, Node) {
    return HasSkill(false);
}

bool HeroActions::CheckCurrentSkill(Board board, Event, Node) {
    if (MainData()->mCurrentUseSkill) return true;
    // Somewhere near the hero
    const auto step = [] { return static_cast<float>(Engine::SharedRandom().Int(-5, 5)); };
    // Two separate draws of whole steps, x before y. The height of the player's position is kept,
    // and RandomPos is written only when no skill is in use.
    const float x = step(), y = step();
    board->SetDataValue("RandomPos", Varnok::PlayerSelfDatabase::Position() + Engine::Vector3(x, y, 0));
    return false;
}

// --- His skills

namespace {

using Skill::BaseSkill, AI::SkillRules, AI::SkillChance;

// Without a target, a skill fits only if it needs none, and a passive one only if it is also
// triggered by life. With a target, passive ones are out, and distance matters only to skills that
// need a target. The check of life comes first in both cases.
constexpr SkillRules AnySkill{.Fits =
                                  [](const BaseSkill& skill, const SkillChance& now) {
                                      const bool isPassive = skill.IsPassiveTriggering();
                                      if (!skill.IsAllowedHpCheck()) return false;
                                      if (!now.HasTarget)
                                          return (!isPassive || skill.IsHpTriggerAutoSkill()) && !skill.NeedTarget();
                                      return !isPassive && (!skill.NeedTarget() || now.Reaches(skill.AttackDistance()));
                                  },
                              .Urgent =
                                  [](const BaseSkill& skill, const SkillChance& now) {
                                      return now.HasTarget && AI::HasPriority(skill) && skill.IsAllowedHpCheck();
                                  }};

// Either those that he can use as he walks, or the others.
constexpr SkillRules ByWalking{.Fits =
                                   [](const BaseSkill& skill, const SkillChance& now) {
                                       // With MustWalk, only walking skills fit, target or not.
                                       // Without it, a target leaves only the standing ones, while
                                       // both kinds fit when there is no target.
                                       const bool walks = skill.SkillConfig()->canMoveWhenAttack;
                                       return now.HasTarget
                                                  ? walks == now.MustWalk && now.Reaches(skill.AttackDistance(), 0.5f)
                                                  : (walks || !now.MustWalk) && now.Reaches(skill.AttackDistance());
                                   },
                               .ObeysForce = true,
                               .LongestFirst = false};

}  // namespace

// AginCheckSelectSkill drops this answer and calls it just for the choice made on the way.
bool HeroActions::HeroCheckSelectSkill(Board board, Event, Node) {
    return !AI::ChooseSkill(*MainData(), *board, AnySkill);
}
// With nobody to attack these two say that there is one.
bool HeroActions::CheckCDAttackRangeNoMoveSkill(Board board, Event, Node) {
    // ChooseSkill stands first in both conditions, so the choice is also made when there is no
    // target. Swapping the operands would skip it.
    return AI::ChooseSkill(*MainData(), *board, ByWalking) || MainData()->GetTarget().IsNull();
}
// True only when there is a target and no skill was chosen for it.
bool HeroActions::CheckMovingSkill(Board board, Event, Node) {
    return !AI::ChooseSkill(*MainData(), *board, ByWalking, true) && !MainData()->GetTarget().IsNull();
}

static constexpr int32_t Strike = 3;      // the row of his pictures
static constexpr float BlowTime = 0.35f;  // seconds

void HeroActions::RunSkill(Board, Event, Node node) {
    const auto data = MainData();
    const auto skill = data->mCurrentUseSkill;
    const Entity hero = OwnerEntity(), target = data->GetTarget();
    // Nothing to run, or he is in no state to run it: the node is finished at once, with the same
    // true as after a completed skill. Otherwise it stays open until the callback below.
    if (!skill || !skill->mAIComponent || Manager::HasTag<Varnok::DizzyingTag>(hero)
        || Manager::HasTag<VK_Battle::HPZeroTag>(hero))
        return node->TryFinish(true);
    if (!skill->SkillConfig()->canMoveWhenAttack) AI::Walker(hero).Stand();
    if (skill->SkillConfig()->attackType == SkillConfig::AttackType::auto_
        && Manager::HasTag<Varnok::MatrixMonsterTag>(target))
        MonsterAI::MatrixData::CheckJieSan(target, hero);
    // The callback can come after this method has returned, so it holds a reference to the
    // component and its own copy of the node.
    skill->mAIComponent->Restart([self = Engine::Ref(this), node](const auto&, bool) {
        if (self->m_blow && !self->m_blow->IsStop()) self->Show(Strike, BlowTime);  // the end of a skill lets him stand
        node->TryFinish(true);
    });
}

bool ArenaHeroActions::MoveToTargetComponent(Skill::BlackboardRef, Skill::EventData, Skill::NodeRef) {
    const auto data = MainData();
    // GoToTarget's answer is turned round, so that true means he is still walking.
    return !AI::Walker(OwnerEntity()).GoToTarget(data->GetMoveTargetRange());
}

void HeroActions::IdleComponent(Board, Event, Node) {
    // The same row that ends a blow, but set directly, without the checks in Show.
    Varnok::AnimFrameManager::ChangeRow(OwnerEntity(), 1, 1);
}

// He attacks as he walks: his blow is seen and heard, but only one that he gathers strength for delays him.
void HeroActions::SkillAttackBegin(Board board, Event, Node) {
    const auto skill = MainData()->mCurrentUseSkill;
    // Stops the timer of the previous blow. If that began 0.2 seconds ago, it would otherwise put
    // him back to row 1 only 0.15 seconds into the new one.
    AITIME::AITimer::Stop(m_blow);
    if (!skill) return;
    const Entity hero = OwnerEntity();
    // A charged shot handles its own beginning: no sound, speech, picture or timer from here.
    if (skill->GetConfig<ChargeShotSkill>()) return skill->OnAttackBegin(hero, board);
    skill->SoundAttack();
    if (FacesEnemy()) skill->Speak();
    Show(Strike, BlowTime);
    m_blow = AITIME::AITimer::ExWaitSecond(BlowTime, [self = Engine::Ref(this)] { self->Show(1, 1); });
}

// Unless one sees that he is down, or stunned.
void HeroActions::Show(int32_t row, float seconds) const {
    const Entity hero = OwnerEntity();
    // Checked at the moment of showing, because the timer and the end of a skill call this later,
    // when he may have been stunned since.
    if (!Manager::HasTag<VK_Battle::HPZeroTag>(hero) && !Manager::HasTag<Varnok::DizzyingTag>(hero)
        && !Manager::HasTag<AI::SkillAI::GodSonComponent>(hero))
        Varnok::AnimFrameManager::ChangeRow(hero, row, seconds);
}

// So near that the player sees both.
bool HeroActions::FacesEnemy() const {
    constexpr float Near = 8;
    Engine::Vector3 own, other;
    // If either position is unknown the answer is false, and the distance isn't computed. Height
    // is left out: offsets of 6 and 5 give 7.81, which is near at any height.
    return Manager::QueryPosition(OwnerEntity(), own) && Manager::QueryPosition(MainData()->GetTarget(), other)
           && glm::distance(Engine::Vector2(own), Engine::Vector2(other)) <= Near;
}

}  // namespace Trellisk
