/*
 * Supplies the steps from which a soldier's behaviour tree is built: choosing and running a skill,
 * finding enemies, following the hero, gathering and wandering. They share the mind's
 * mCurrentUseSkill and its blackboard: range checks measure with that skill's reach, and RunSkill
 * runs it and finishes its node when the skill ends. Steps that gather or break off for a rush
 * stop the soldier's tree, let SoldierAIManager place the soldier, and restart the tree from a
 * callback. Several checks answer true when nothing was found or the goal is not yet reached, so
 * each result has to be read on its own.
 */
#include "game/Minds/Soldiers/SoldierActions.h"

#include "engine/Core/Time.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Minds/MatrixData.h"
#include "game/Minds/SkillChooser.h"
#include "game/Minds/Walking.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace Trellisk {

using namespace Varnok;
using Manager = EntityCommonManager;
using AI::SkillChance, AI::Walker, AITIME::AITimer;
using Engine::Entity, Engine::Vector3;
using Skill::BaseSkill;
using Mind = SoldierAIManager::Mind;
using SoldierAIData = SoldierAIManager::SoldierAIData;
using Done = SoldierActions::Done;

ENGINE_REGISTER(SoldierActions, Logic::tComponent)
    .Method("FindEnemyComponent", &SoldierActions::FindEnemyComponent)
    .Method("CheckCDAttackRangeNoMoveSkill", &SoldierActions::CheckCDAttackRangeNoMoveSkill)
    .Method("CheckSelectSkill", &SoldierActions::CheckSelectSkill)
    .Method("CheckMovingSkill", &SoldierActions::CheckMovingSkill)
    .Method("CheckCanUseSkillMovingOrOnStoping", &SoldierActions::CheckCanUseSkillMovingOrOnStoping)
    .Method("AginCheckSelectSkill", &SoldierActions::AginCheckSelectSkill)
    .Method("SelectOnceSkillDoWhenAIStart", &SoldierActions::SelectOnceSkillDoWhenAIStart)
    .Method("CheckHasMovingSkill", &SoldierActions::CheckHasMovingSkill)
    .Method("CheckHasNoCanMovingSkill", &SoldierActions::CheckHasNoCanMovingSkill)
    .Method("CheckCurrentSkill", &SoldierActions::CheckCurrentSkill)
    .Method("CheckTargetAndSkill", &SoldierActions::CheckTargetAndSkill)
    .Method("CheckTargetNearHero", &SoldierActions::CheckTargetNearHero)
    .Method("RunSkill", &SoldierActions::RunSkill)
    .Method("CheckRunRushSkill", &SoldierActions::CheckRunRushSkill)
    .Method("BreakNowAIAndRunRushSkilll", &SoldierActions::BreakNowAIAndRunRushSkilll)
    .Method("RunMassSkill", &SoldierActions::RunMassSkill)
    .Method("BreakAIComponent", &SoldierActions::BreakAIComponent)
    .Method("InitSoldier", &SoldierActions::InitSoldier)
    .Method("IdleComponent", &SoldierActions::IdleComponent)
    .Method("CheckFollowRangeInside", &SoldierActions::CheckFollowRangeInside)
    .Method("CheckPlayerMoved", &SoldierActions::CheckPlayerMoved)
    .Method("MoveToHeroBefore", &SoldierActions::MoveToHeroBefore)
    .Method("MoveToHero", &SoldierActions::MoveToHero)
    .Method("MoveToHeroEnd", &SoldierActions::MoveToHeroEnd)
    .Method("MoveToTargetComponent", &SoldierActions::MoveToTargetComponent)
    .Method("MoveToFollowPosition", &SoldierActions::MoveToFollowPosition)
    .Method("RandomMove", &SoldierActions::RandomMove)
    .Method("RestoreAnimation", &SoldierActions::RestoreAnimation);

// Dereferences without a check: the component must sit on an actor whose data is SoldierAIData, as
// CreateAI arranges by adding it to the actor that it has just made with such a mind.
SoldierAIData& SoldierActions::Mine() const {
    return *mActor->AIData().As<SoldierAIData>();
}

static bool IsRush(const BaseSkill& skill) {
    return VK_Base::BattleParts::TraitsOf(*skill.SkillConfig()).isRush;
}
static bool Waits() {
    return PlayerMaker::currentMode == CommandMode::Wait;
}

// --- The choice of a skill

static constexpr AI::SkillRules Rules{
    .Fits =
        [](const BaseSkill& skill, const SkillChance& now) {
            return !skill.IsPassiveTriggering() && (!now.MustWalk || skill.CanMoveWhenAttack())
                   && (!skill.NeedTarget() || now.Reaches(skill.AttackDistance())) && skill.IsAllowedHpCheck();
        },
    .Urgent = [](const BaseSkill& skill,
                 const SkillChance&) { return AI::HasPriority(skill) && skill.IsAllowedHpCheck(); },
    .ObeysForce = true,
};

bool SoldierActions::Choose(const Board& board, bool mustWalk) {
    AnimAutoSwitchComponent look;
    // The demand for a skill usable on the move holds if the animation says that the unit is
    // moving, or if the unit has no such component to ask. A unit known to stand may take any
    // fitting skill.
    const bool walks = mustWalk && (!Manager::QueryComponent(Unit(), look) || look.mbMoving);
    return AI::ChooseSkill(Mine(), *board, Rules, walks);
}

bool SoldierActions::CheckCDAttackRangeNoMoveSkill(Board board, Event, Node) {
    return Choose(board, false);
}
bool SoldierActions::CheckSelectSkill(Board board, Event, Node) {
    return !Choose(board, false);
}
bool SoldierActions::CheckMovingSkill(Board board, Event, Node) {
    return !Choose(board, true);
}
bool SoldierActions::CheckCanUseSkillMovingOrOnStoping(Board board, Event, Node) {
    const bool hasSkill = Choose(board, !PlayerMaker::mbMoving);
    // Evaluated even when a skill was found, because GoToWaitPoint also walks the soldier. Outside
    // the waiting mode it isn't called, and the result depends on the skill alone.
    const bool isThere = Waits() && GoToWaitPoint();
    return !hasSkill && !isThere;
}
bool SoldierActions::AginCheckSelectSkill(Board board, Event, Node) {
    Choose(board, false);
    return true;
}

// With no skills at all, both checks built on this answer false, and with skills of both kinds
// both answer true, so neither is the negation of the other.
static bool Any(const SoldierAIData& mind, bool canMove) {
    for (const auto& [id, skill] : mind.mSkillList)
        if (skill->CanMoveWhenAttack() == canMove) return true;
    return false;
}
bool SoldierActions::CheckHasMovingSkill(Board, Event, Node) {
    return Any(Mine(), true);
}
bool SoldierActions::CheckHasNoCanMovingSkill(Board, Event, Node) {
    return Any(Mine(), false);
}
bool SoldierActions::CheckCurrentSkill(Board, Event, Node) {
    return static_cast<bool>(Mine().mCurrentUseSkill);
}
bool SoldierActions::SelectOnceSkillDoWhenAIStart(Board, Event, Node) {
    return Mine().mBlackboard->GetDataValue<bool>("IS_SUMMON") && AI::ChooseFirstSkill(Mine());
}

// --- Enemies

static bool GoesAside(const SoldierAIData& mind) {
    return std::ranges::find(SoldierId::GoAside, mind.mSoldierConfig->id) != std::end(SoldierId::GoAside);
}

Done SoldierActions::FindEnemyComponent(Board, Event, Node) {
    const Board board = Mine().mBlackboard;
    if (board->GetDataValue<bool>("RunOnceSkill")) {
        board->SetDataValue("RunOnceSkill", false);
        return Done::From(true);
    }
    if (GoesAside(Mine())) {
        const auto far = [](Engine::Random& random) {
            // Each axis gets -10, -5, 5 or 10, never 0. If the first draw is 0.7 and the second
            // 0.3, the side is -1 and the length 10, which gives -10.
            const float side = random.Float() > 0.5f ? -1.0f : 1.0f;
            return side * (random.Float() > 0.5f ? 5 : 10);
        };
        const float x = far(Engine::SharedRandom()), y = far(Engine::SharedRandom());
        board->SetDataValue("MoveToTargetRandom", Vector3(x, y, 0));
    }
    return BaseSkill::SFindNearestEnemy(Unit());
}

bool SoldierActions::CheckTargetAndSkill(Board, Event, Node) {
    const auto distance = AI::DistanceBetween(Unit(), AI::LivingTarget(Unit()));
    return distance && Mine().mCurrentUseSkill && *distance <= Mine().mCurrentUseSkill->AttackDistance();
}

static bool FollowsHero() {
    return !Waits() && PlayerSelfDatabase::ExistEntity() && !VK_Base::InGamingData::InDuel();
}

bool SoldierActions::CheckTargetNearHero(Board, Event, Node) {
    // Where the hero isn't followed, a target counts as near, except for a formation soldier that
    // waits: it gets false whatever its target is.
    if (!FollowsHero()) return !(Waits() && Mine().InFormation());
    const auto distance = AI::DistanceBetween(PlayerSelfDatabase::entity, AI::LivingTarget(Unit()));
    return distance && *distance <= Mine().FollowHeroRange() + Mine().GetMoveTargetRange();
}

// --- A skill runs

bool SoldierActions::RunSkill(Board, Event, Node node) {
    const auto skill = Mine().mCurrentUseSkill;
    // With nothing to run, or a dizzy soldier, the node is finished at once, since no skill's
    // callback would come to do it and the tree would hang here.
    if (!skill || !skill->mAIComponent || Manager::HasTag<DizzyingTag>(Unit())) {
        node->TryFinish(true);
        return true;
    }
    if (!skill->CanMoveWhenAttack()) Walker(Unit()).Stand();
    if (const Entity target = Mine().GetTarget();
        skill->SkillConfig()->attackType == SkillConfig::AttackType::auto_ && Manager::HasTag<MatrixMonsterTag>(target))
        MonsterAI::MatrixData::CheckJieSan(target, Unit());
    if (IsRush(*skill)) skill->GetAIBlackboard()->SetDataValue("IS_NEED_DIR", false);
    skill->mAIComponent->Restart([node](const auto&, bool) { node->TryFinish(true); });
    return true;
}

// Exchanges what it is doing for its rush. False when it has none.
static bool TakeRush(SoldierAIData& mind) {
    // Takes the first rush in list order. The current skill is stopped and cleared before it is
    // replaced, so that it doesn't go on running beside the rush; without a rush it is left
    // untouched.
    for (const auto& [id, skill] : mind.mSkillList) {
        if (!IsRush(*skill)) continue;
        if (const auto now = mind.mCurrentUseSkill) {
            now->mAIComponent->Stop();
            now->Clear();
        }
        mind.mCurrentUseSkill = skill;
        return true;
    }
    return false;
}

bool SoldierActions::CheckRunRushSkill(Board, Event event, Node) {
    // An event of another type casts to null and is refused, as is an order for another unit.
    // TakeRush comes last because it changes the current skill.
    const auto order = std::dynamic_pointer_cast<AI::TriggerEventData<Entity>>(event);
    return order && order->mData == Unit() && TakeRush(Mine());
}

bool SoldierActions::BreakNowAIAndRunRushSkilll(Board, Event, Node) {
    constexpr float Gathers = 0.1f;
    const Mind mind(&Mine());
    mind->mBlackboard->mAIComponent->Stop();
    SoldierAIManager::Gather(mind, Gathers, [mind] {
        // A current skill is kept, since CheckRunRushSkill may already have put the rush there. If
        // there is neither, the tree restarts at once; otherwise it would stay stopped.
        if (!mind->mCurrentUseSkill) TakeRush(*mind);
        const auto skill = mind->mCurrentUseSkill;
        if (!skill) return mind->RestartAI();
        skill->Clear();
        skill->mAIComponent->Stop();
        // Set after Clear and before Restart, so that the skill's tree finds it from its first
        // step. RunSkill sets it to false for a rush that starts in the ordinary way.
        skill->GetAIBlackboard()->SetDataValue("IS_NEED_DIR", true);
        skill->mAIComponent->Restart([mind](const auto&, bool) { mind->RestartAI(); });
    });
    return true;
}

bool SoldierActions::RunMassSkill(Board, Event, Node) {
    const Mind mind(&Mine());
    if (mind->InFormation() && !Waits()) return false;  // it is there
    const Board board = mind->mBlackboard;
    board->mAIComponent->Stop();
    const auto goOn = [mind, board] {
        board->SetDataValue("IS_MASS", false);
        board->SetDataValue("IS_SUMMON", false);
        mind->RestartAI();
    };
    const float seconds = board->GetDataValue<float>("MASS_TIME");
    if (!Waits()) {
        SoldierAIManager::Gather(mind, seconds, [goOn] {
            SoldierAIManager::UpdateAllFormationPosition();
            goOn();
        });
        return true;
    }
    // While waiting, places lie around the wait point, so that has to be ignored to bring the
    // soldier to the hero. Once the time is over, eNormal lets it go. This timer calls back
    // regardless, hence the check for a living mind, which Gather makes by itself.
    SoldierAIManager::SetNeedUpdate(*mind, PlayerSelfDatabase::Position(), true, EMoveState::eSetPosition);
    AITimer::ExWaitSecond(seconds, [mind, goOn] {
        if (!mind->IsAlive()) return;
        SoldierAIManager::SetNeedUpdate(*mind, {}, false, EMoveState::eNormal);
        goOn();
    });
    return true;
}

// --- It stands and walks

static void ShowIdle(Entity unit) {
    AnimFrameManager::ChangeRow(unit, 1, 1);
}

bool SoldierActions::InitSoldier(Board, Event, Node) {
    if (Mine().mBlackboard->GetDataValue<bool>("IS_SUMMON")) AI::ReadySkills(Mine());
    return true;
}
bool SoldierActions::IdleComponent(Board, Event, Node) {
    ShowIdle(Unit());
    Walker(Unit()).Walk({});
    return true;
}
bool SoldierActions::RestoreAnimation(Board, Event, Node) {
    const SoldierConfig& row = *Mine().mSoldierConfig;
    if (!Mine().InFormation()) return true;
    if (PlayerMaker::mbMoving && !Waits())
        AnimFrameManager::ChangeRow(Unit(), row.moveAnimRow, row.moveAnimTime);
    else
        ShowIdle(Unit());
    return true;
}

bool SoldierActions::CheckPlayerMoved(Board, Event, Node) {
    return PlayerMaker::mbMoving;
}
bool SoldierActions::CheckFollowRangeInside(Board, Event, Node) {
    // A soldier that isn't following counts as inside, so the range doesn't call it back while it
    // waits or is in a duel. A distance that can't be measured counts as outside.
    if (!FollowsHero()) return true;
    const auto distance = AI::DistanceBetween(Unit(), PlayerSelfDatabase::entity);
    return distance && *distance <= Mine().FollowHeroRange();
}

// The element is marked permanent and isn't timed, so MoveToHeroBefore has to be followed by
// MoveToHeroEnd, which adds one of the same mode with 0.
static void FixSpeed(Entity unit, float more) {
    Manager::AddBufferElement(unit, SpeedAdjustBufElement{SpeedAdjustMode::MoveFix, SpeedAdjustValid::Permanent, more});
}
bool SoldierActions::MoveToHeroBefore(Board, Event, Node) {
    FixSpeed(Unit(), Mine().mSoldierConfig->followSpeedFix);
    return true;
}
bool SoldierActions::MoveToHeroEnd(Board, Event, Node) {
    FixSpeed(Unit(), 0);
    return true;
}

static bool IsHeld(Entity unit) {
    return Manager::HasTag<AI::SkillAI::OathWaitTag>(unit);
}
bool SoldierActions::MoveToHero(Board, Event, Node) {
    if (IsHeld(Unit()) || Waits() || !PlayerSelfDatabase::ExistEntity()) return false;
    // True means still on the way. Held, waiting or heroless soldiers get false, the same answer
    // as on arrival, so the caller can't tell these apart.
    return !Walker(Unit()).GoNear(SoldierAIData::GetFollowPosition(), Mine().FollowHeroRange());
}

bool SoldierActions::GoToWaitPoint() const {
    constexpr float Near = 1;
    // The place keeps its formation offset: a wait point at (10, 4) and an offset of (-2, 1) lead
    // to (8, 5), and within 1 of it the soldier counts as there.
    const bool isThere =
        Walker(Unit()).GoNear(SoldierAIManager::GetFormationPosition(Mine(), PlayerMaker::waitPoint), Near);
    if (isThere) ShowIdle(Unit());
    return isThere;
}
bool SoldierActions::MoveToFollowPosition(Board, Event, Node) {
    if (IsHeld(Unit())) return true;
    if (Waits())
        GoToWaitPoint();
    else
        SoldierAIManager::SetNeedUpdate(Mine(), PlayerSelfDatabase::Position(), false, EMoveState::eSetPosition);
    return true;
}

bool SoldierActions::MoveToTargetComponent(Board, Event, Node) {
    if (IsHeld(Unit())) return false;
    const Walker walker(Unit());
    if (!walker) return false;
    float range = Mine().GetMoveTargetRange();
    // Squared, so reaches under about 0.71 are replaced by the agent's own radius: 0.5 gives 0.25
    // and is replaced, 1 is kept. That happens only with a current skill, since the range without
    // one is at least 1.
    if (range * range < 0.5f) range = walker.Agent()->radius;
    const Vector3 aside =
        GoesAside(Mine()) ? Mine().mBlackboard->GetDataValue<Vector3>("MoveToTargetRandom") : Vector3();
    const bool isThere = walker.GoToTarget(range, aside);
    if (isThere)
        Manager::RemoveTag<IgnoreKnockbackTag>(Unit());
    else
        Manager::AddTag<IgnoreKnockbackTag>(Unit());
    return !isThere;
}

// --- It wanders

// Where to, after a look at the picture that the player sees; none to go on.
static std::optional<Engine::Vector2> Turn(const Walker& walker, Vector3 way) {
    using Engine::Vector2;
    const auto camera = CameraManager::MainCamera();
    if (!camera) return std::nullopt;
    const Vector2 seen(camera->Current().WorldToViewport(walker.Place()));
    // Viewport coordinates run from 0 to 1 across the picture. At 1.1 or beyond, or with an
    // obstacle ahead, the soldier heads straight for the hero.
    const bool isLost = glm::abs(seen.x) >= 1.1f || glm::abs(seen.y) >= 1.1f
                        || EntityWorldManager::IsPointNearObstacles(Vector2(walker.Place()), walker.Place() + way);
    Vector2 next;
    if (isLost) {
        next = Engine::Normalize(Vector2(PlayerSelfDatabase::Position() - walker.Place()));
    } else {
        const auto isInside = [](float part) { return part > 0.01f && part < 0.99f; };
        if (isInside(seen.x) && isInside(seen.y)) return std::nullopt;
        Engine::Random& random = Engine::SharedRandom();
        const float angle = glm::radians(random.Float(15, 45)), turned = random.Float() > 0.5f ? -angle : angle;
        const Vector2 in = Engine::Normalize(Vector2(0.5f) - seen);
        // Rotates the way to the picture's centre by 15 to 45 degrees to either side. Seen at
        // (1.05, 0.5), the centre lies along (-1, 0); turned by 30 degrees that becomes about
        // (-0.87, -0.5).
        next = {in.x * std::cos(turned) - in.y * std::sin(turned), in.x * std::sin(turned) + in.y * std::cos(turned)};
    }
    return next == Vector2() ? std::nullopt : std::optional(next);
}

bool SoldierActions::RandomMove(Board, Event, Node) {
    const Board board = Mine().mBlackboard;
    const Walker walker(Unit());
    if (!walker) return true;
    if (!board->HasData<Vector3>("RandomDir")) {
        const float x = Engine::SharedRandom().Float(), y = Engine::SharedRandom().Float();
        board->SetDataValue("RandomDir", Vector3(x, y, 0));
    }
    const auto way = board->GetDataValue<Vector3>("RandomDir");
    walker.Walk(way);
    constexpr float Between = 0.5f;  // seconds, from one turn to the next
    const auto now = static_cast<float>(Engine::Time::Game());
    // The clock starts at an actual turn, not at a look. After a turn at 10.0 a call at 10.4 stops
    // here, and from just past 10.5 each call looks again until one turns.
    if (now - board->GetDataValue<float>("LastTurnTime") <= Between) return true;
    if (const auto next = Turn(walker, way)) {
        board->SetDataValue("RandomDir", Vector3(*next, 0));
        board->SetDataValue("LastTurnTime", now);
    }
    return true;
}

}  // namespace Trellisk
