/*
 * Sends groups of bodies: fans of pellets and arrows, lanes of shurikens, and arrows shot together
 * with fellows. An Attack builds a Sender, finds an aim, and turns both into one start and one way
 * for each body. Lanes does that work for the shurikens, and the skill that warns beforehand uses
 * it for its marks as well. OnSkillReady has to run before the attacks of a use, since it resets
 * the count of the night arrows and fixes the aim of the archers.
 */
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Minds/Skills/Shots/Shotgun.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/MainShot.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Rules/Support/AISystem.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Skills that send out several bodies at once.
namespace Skill {

using Engine::Vector2, Engine::Vector3;
using VK_Base::Occupation, VK_Battle::ShotgunComponent;
using Manager = Varnok::EntityCommonManager;

// --- Shotguns

ENGINE_REGISTER(ShotgunSkillAI, BaseSkill);

// Just the player's own entity has to have a target before it begins. For other owners Shotgun
// still fires nothing when their target has no place.
bool ShotgunSkillAI::NeedTarget() const {
    return OwnerEntity() == Varnok::PlayerSelfDatabase::entity;
}

void ShotgunSkillAI::OnSkillReady(Entity owner, BlackboardRef data) {
    ShotSkillAI::OnSkillReady(owner, data);
    if (Row().canCircleDance) VK_Battle::AskCast<CircleDanceWhenAttackSkill>(owner);
}

void ShotgunSkillAI::Attack(Entity owner) {
    if (const auto place = Aim::At(owner)) Shotgun(owner, *place);
}

// A target is needed even for the hero, whose aim is replaced afterwards. If no enemy is found
// near the origin, the aim at his target stays.
void ShotgunSkillAI::Shotgun(Entity owner, Vector3 origin) {
    Sender pellets(*this, owner);
    auto aim = Aim::At(GetTarget());
    if (!pellets || !aim) return;
    // The player's hero turns to who is nearest.
    if (owner == Varnok::PlayerSelfDatabase::entity)
        if (const auto nearest = Aim::Nearest(Aim::EnemiesOf(owner), origin)) aim = nearest->Place;
    // The pellets start at the given origin, which need not be where the owner stands, so both
    // places of the sender are moved there before Fire reads them.
    pellets.At = pellets.PushFrom = {origin.x, origin.y, 0};
    Fire(pellets, Along(*aim - origin), true);
}

void ShotgunSkillAI::Fire(Sender& pellets, Vector3 way, bool sings) const {
    const ShotgunSkill& skill = Row();
    // Start, penetration and distance are the same for the whole fan, so one component is built
    // and sent with every pellet; only the way differs.
    const auto pellet = Flight<ShotgunComponent>(pellets.At, Penetration(), AttackDistance());
    for (const Vector3& each : Fan(way, skill.amountOneSide, static_cast<float>(skill.angle))) {
        const Entity body = pellets.Send(pellets.At, Straight(each, BulletSpeed(), skill.banRotate), pellet);
        if (sings) Sender::Sing(skill.loopAudioId, skill.loopAudioDelay, body);
    }
}

// Neither argument is used. Each archer gets a Sender of his own, so the fan starts from him, and
// the loop sound is left out. With no archers nothing is sent, and the result is still true.
bool ShotgunSkillAI::DoSkillByOther(int32_t, float) {
    for (const Entity archer : Fellows(AI::AISystem::m_FriendLocalTransformQuery, Occupation::Archer)) {
        Sender pellets(*this, archer);
        Fire(pellets, {0, 1, 0}, false);
    }
    return true;
}

namespace {

// The faster the archer, the more arrows, and the harder they hit who is slower.
class SkillNightArrowAI final : public ShotSkillAI<NightArrowSkill> {
    // The number depends on speeds that are read in Attack, so it is 0 from OnSkillReady until the
    // first Attack has set it.
    int32_t GetAmount() const override { return m_attacks; }
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        m_attacks = 0;
    }
    void Attack(Entity owner) override {
        const NightArrowSkill& skill = Row();
        Sender arrows(*this, owner);
        const auto target = Aim::At(GetTarget());
        if (!arrows || !target) return;
        Varnok::SpeedComponent own, other;
        Manager::QueryComponent(owner, own);
        Manager::QueryComponent(GetTarget(), other);
        const auto percent = [](float rate) { return Engine::Truncate<int32_t>(rate * 100); };
        const int32_t step = percent(skill.speedAmountRate);
        const int32_t faster = own.baseMove > 0 ? percent((own.currentMove - own.baseMove) / own.baseMove) : 0;
        // Only whole steps count. With a base speed of 4, a current speed of 7 and a
        // speedAmountRate of 0.5, the owner is 75 percent faster and a step is 50, which gives 1
        // more attack. At a speed of 2 he gets -50 / 50, so one attack less. A rate that truncates
        // to 0 percent adds nothing, which also avoids dividing by zero.
        m_attacks = skill.amount + (step != 0 ? faster / step : 0);

        const auto arrow = Flight<ShotgunComponent>(arrows.At, Penetration(), AttackDistance());
        // A lead of 2 in speed with a speedDamageRate of 0.1 adds 0.2. A faster target doesn't
        // lower the damage, since the lead stops at 0. This comes before the first Send so that
        // the whole fan has it.
        arrows.Data.damageRate += std::max(own.currentMove - other.currentMove, 0.f) * skill.speedDamageRate;
        for (const Vector3& way : Fan(Along(*target - arrows.At), skill.amountOneSide, static_cast<float>(skill.angle)))
            arrows.Send(arrows.At, Straight(way, BulletSpeed(), skill.banRotate), arrow);
    }
    int32_t m_attacks = 0;
};
ENGINE_REGISTER(SkillNightArrowAI, BaseSkill);

// Rows of blades, side by side or towards one point.
template <class Base>
class Shurikens : public ShotSkillAI<ShurikenSkill, Base> {
protected:
    using ShotSkillAI<ShurikenSkill, Base>::Row;
    // The start and the way of one blade, used alike for the shot and for its warning mark.
    struct Lane {
        Vector3 From, Way;
    };

    void Attack(Entity owner) override {
        const Sender blades(*this, owner);
        // Lanes is empty without a usable sender or an aim, so no further check is needed here.
        for (const Lane& lane : Lanes(blades)) {
            auto blade = Flight<VK_Battle::ShurikenComponent>(lane.From, this->Penetration(), this->AttackDistance());
            blade.particalHitId = Row().particalHitId;
            blade.particalScale = Row().particalScale + blades.Scale;
            blades.Send(lane.From, Straight(lane.Way, this->BulletSpeed(), Row().banRotate), blade);
        }
    }
    // That in the middle first; none without an aim.
    std::vector<Lane> Lanes(const Sender& by) const {
        const ShurikenSkill& skill = Row();
        const auto aim = AimOf(by);
        if (!by || !aim) return {};
        // Turning the way clockwise by a right angle gives the direction in which the lanes are
        // set apart: (0, 1) becomes (1, 0). Heights are dropped so that the lanes stay level.
        const Vector3 from(by.At.x, by.At.y, 0), way = Along(*aim - from), aside(way.y, -way.x, 0);
        std::vector<Lane> lanes = {{from, way}};
        for (int32_t i = 1; i <= skill.amountOneSide; ++i)
            for (const float side : {1.f, -1.f}) {
                // With a way of (0, 1), a bulletDis of 0.5 and an amountOneSide of 2, the five
                // lanes lie at x offsets of 0, 0.5, -0.5, 1 and -1.
                const Vector3 place = from + aside * side * skill.bulletDis * static_cast<float>(i);
                // Gathering lanes each get a way of their own to the common point; the others stay
                // parallel to the middle one.
                lanes.push_back({place, skill.isGathering ? Along(*aim - place) : way});
            }
        return lanes;
    }
    // The point that the player has chosen for a skill of his, or who is meant now.
    std::optional<Vector3> AimOf(const Sender& by) const {
        // The order decides: the chosen point comes before the nearest enemy, and that one before
        // the hero or the current target. The chosen point gives an aim in any case, while the
        // other two ways may give none.
        if (Row().isUseByActive) {
            PyroblastTargetTag chosen;
            Manager::QueryComponent(by.Owner, chosen);
            return Vector3(chosen.targetPos.x, chosen.targetPos.y, 0);
        }
        if (Row().alwaysRefreshTarget) {
            const auto nearest = Aim::Nearest(Aim::EnemiesOf(by.Owner), by.At);
            return nearest ? std::optional(nearest->Place) : std::nullopt;
        }
        const bool isAtHero = Row().alwaysAimingPlayer && by.Against == VK_Battle::Camp::Friend;
        return Aim::At(isAtHero ? Varnok::PlayerSelfDatabase::entity : this->GetTarget());
    }
};
class ShurikenSkillAI final : public Shurikens<BaseSkill> {
    bool NeedTarget() const override { return !Row().isUseByActive; }
};
ENGINE_REGISTER(ShurikenSkillAI, BaseSkill);

// The lanes are marked first.
class WarningShurikenSkillAI final : public Shurikens<AI::SkillAI::HpTriggerSkillAI> {
    bool NeedTarget() const override { return false; }
    // NeedTarget is off, so the check for an aim is made here. With an attack distance of 8 the
    // skill begins while the aim is less than 9 away, measured without height. A point chosen by
    // the player may lie at any distance.
    bool MayBegin() const override {
        const Sender by(*this, OwnerEntity());
        const auto aim = AimOf(by);
        return by && aim
               && (Row().isUseByActive || glm::distance(Vector2(*aim), Vector2(by.At)) < AttackDistance() + 1);
    }

    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        Shurikens::OnAttackBegin(owner, data);
        Sender by(*this, owner);
        by.Scale = 1;
        for (const Lane& lane : Lanes(by)) {
            // The mark is centred halfway along the flight: with an attack distance of 10 it lies
            // 5 from the start of the lane, plus the offset. It lives for attackStartupTime.
            const Vector3 place = lane.From + lane.Way * (AttackDistance() / 2) + Row().warningEffectOffset;
            by.Show(Row().warningEffectId, place,
                    Engine::LocalTransform{place, 1, VK_Battle::Facing(Vector2(lane.Way))},
                    VK_Battle::LifeTimeComponent{.lifeTime = Row().attackStartupTime});
        }
    }
};
ENGINE_REGISTER(WarningShurikenSkillAI, BaseSkill);

// All of one occupation shoot with the owner, at the point where his target stood when he began.
class ArcherShotSkillAI final : public ShotSkillAI<ArcherShotSkill> {
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        // Fixed once for the whole use, so later attacks don't follow a target that walks on.
        // Without a target it is the origin.
        m_aim = Aim::At(GetTarget()).value_or(Vector3(0));
        m_aim.z = 0;
    }
    void Attack(Entity owner) override {
        const ArcherShotSkill& skill = Row();
        Sender arrows(*this, owner);
        if (!arrows) return;
        arrows.PushFrom = m_aim;
        const Vector3 from(arrows.At.x, arrows.At.y, 0), way = m_aim - from;
        const auto distance = static_cast<float>(skill.distance);
        const Entity first = Shoot(arrows, from, way, skill.speed, skill.penetration, distance);
        VK_Battle::SkillCast<MainShotSkill> trail;
        // Just the owner's own arrow gets the main shot data, and only if he has that skill cast
        // on him.
        if (Manager::QueryComponent(owner, trail))
            Manager::AddComponent(first, VK_Battle::MainShotDataComponent{trail.Skill, trail.skillBaseData});

        // Two rounds, so three fellows shoot six arrows besides the owner's first. The second
        // round takes speed, penetration and distance from the runtime instead of the row, except
        // for gathering arrows, which are the same in both.
        for (const bool again : {false, true})
            for (const Entity fellow : Fellows(Aim::FriendsOf(owner), skill.occupation)) {
                // A fellow whose place can't be found shoots from where the owner stands.
                const Vector3 place(Aim::At(fellow).value_or(from));
                const Vector3 start(place.x, place.y, 0);
                if (skill.isGathering)
                    Shoot(arrows, start, m_aim - start, skill.speed, skill.penetration, distance);
                else if (again)
                    Shoot(arrows, start, way, BulletSpeed(), Penetration(), AttackDistance());
                else
                    Shoot(arrows, start, way, skill.speed, skill.penetration, distance);
            }
    }
    Entity Shoot(const Sender& arrows, Vector3 from, Vector3 way, float speed, int32_t penetration,
                 float distance) const {
        constexpr int32_t Picture = 203, Stays = 2000;
        auto arrow = Flight<VK_Battle::ArcherShotComponent>(from, penetration, distance);
        arrow.ballistiSckillsScale = arrows.Scale;
        // Arrows of fellows go out through the owner's sender, too, so he counts as the attacker
        // for all of them.
        arrow.attackerEntity = arrows.Owner;
        const Entity body = arrows.Send(from, Straight(way, speed, Row().banRotate), arrow);
        Sender::Trail(Picture, body, from, Row().trailOffset, Stays);
        return body;
    }
    Vector3 m_aim{};
};
ENGINE_REGISTER(ArcherShotSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
