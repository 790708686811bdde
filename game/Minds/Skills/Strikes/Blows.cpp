/*
 * Places short-lived blows near a unit, towards its target, and lets them hurt what they touch.
 * Plain slashes and the near form of the kendo skill share one routine that works out place,
 * facing and life. That routine answers false when there is nobody to strike, and the skills pass
 * this on to their caller. Skills that cost their owner's life note the strike first and pay when
 * the skill finishes. The kendo skill chooses between slashes and waves when it gets ready, and
 * its amount, interval and penetration follow that choice.
 */
#include "engine/Core/Random.h"
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"

// Skills that strike from close by: something appears between the unit and its target, and hurts whom it touches.
namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector2, Engine::Vector3;
using VK_Battle::LifeTimeComponent, VK_Battle::ShieldBashComponet;
using Manager = Varnok::EntityCommonManager;

// Where and how long the blows of a skill are seen.
struct Slashes {
    // Added along the axes of the world; it doesn't turn with the direction of the blow.
    Vector2 Offset{};
    float Distance = 0;  // from the unit
    float Life = 0;
    // The picture keeps facing along x, though its place still follows the direction.
    bool IsUpright = false;
    bool HasSecond = false;  // in any direction
};

// False when there is nobody to strike at.
bool Slash(const Sender& by, Entity target, const Slashes& how, const ShieldBashComponet& blow) {
    target = Aim::OrHero(target, by.Owner);
    const auto aim = Aim::At(target);
    // No target gives false. A target without a position, or a sender that can't act, gives true:
    // the use is over though nothing appeared.
    if (target.IsNull()) return false;
    if (!by || !aim) return true;
    // From (10, 5) with an offset of (0, 1), a direction of (1, 0) and a distance of 2, the blow
    // appears at (12, 6), at the unit's own height.
    const auto strike = [&](Vector2 way) {
        const Vector3 place(Vector2(by.At) + how.Offset + way * how.Distance, by.At.z);
        by.Send(place, Engine::LocalTransform{place, by.Scale, VK_Battle::Facing(how.IsUpright ? Vector2(1, 0) : way)},
                blow, LifeTimeComponent{.lifeTime = how.Life});
    };
    strike(VK_Battle::Unit(Vector2(*aim - by.At)));
    auto& chance = Engine::SharedRandom();
    // The second blow ignores the target: both parts of its direction are drawn from -1 to 1 and
    // then brought to length 1.
    if (how.HasSecond) strike(VK_Battle::Unit({chance.Float(-1, 1), chance.Float(-1, 1)}));
    return true;
}

// Some strikes cost the life of who makes them.
class Sacrifice {
public:
    void Struck() { m_struck = true; }
    // The mark is cleared as it is read, so one strike costs one life, and finishing without a
    // strike costs nothing. Paying at the end lets the strike itself go out first.
    void Finish(Entity owner) {  // also comes when a skill is taken away
        if (std::exchange(m_struck, false)) Manager::AddTag<VK_Battle::HPZeroTag>(owner);
    }

private:
    bool m_struck = false;
};

// Kind is the table row of the skill. Both skills below run the same code and differ in the row
// they read.
template <class Kind>
class SlashSkill : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<Kind>();
        ShieldBashComponet blow{.penetration = Penetration()};
        // Decided at compile time: a row type without addCritical leaves out this block and still
        // builds.
        if constexpr (requires { skill.addCritical; }) {
            blow.isAddCriticalByTargetState = true;
            blow.addCritical = skill.addCritical;
        }
        const Slashes how{skill.skillBornOffset, skill.skillDis, skill.aniTime, skill.banRotate, skill.spawnSec};
        // Leaves before the sacrifice is noted, so striking at nobody doesn't cost the owner's
        // life.
        if (!Slash(Sender(*this, owner), GetTarget(), how, blow)) return false;
        if (skill.canSelfDestruct) m_sacrifice.Struck();
        return true;
    }
    bool OnSkillFinish(BlackboardRef data) override {
        m_sacrifice.Finish(OwnerEntity());
        return BaseSkill::OnSkillFinish(data);
    }
    Sacrifice m_sacrifice;
};
class EvilThoughtsSlashSkillAI final : public SlashSkill<EvilThoughtsSlashSkill> {};
class ShieldBashSkillAI final : public SlashSkill<ShieldBashSkill> {};
ENGINE_REGISTER(EvilThoughtsSlashSkillAI, BaseSkill);
ENGINE_REGISTER(ShieldBashSkillAI, BaseSkill);

// A staff comes down beside the unit, on the side of its target.
class MonkeyKingBarSkillAI final : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<MonkeyKingBarSkill>();
        const Sender by(*this, owner);
        const Entity target = Aim::OrHero(GetTarget(), owner);
        if (target.IsNull()) return false;
        if (!by) return true;
        // A target at x 4 and a unit at x 6 give side -1, so an offset of 2 puts the staff at 4. A
        // target without a position is taken to be at x 0.
        const float aim = Aim::At(target).value_or(Vector3(0)).x, side = aim > by.At.x ? 1.f : -1.f;
        const Entity staff = by.Send(by.At + Vector3(side * skill.skillBornOffset.x, skill.skillBornOffset.y, 0),
                                     VK_Battle::MonkeyKingBarComponet{.penetration = skill.penetration},
                                     LifeTimeComponent{.lifeTime = skill.aniTime});
        if (aim < by.At.x) Sender::LookLeft(staff);
        return true;
    }
};
ENGINE_REGISTER(MonkeyKingBarSkillAI, BaseSkill);

// Slashes at who is near, one after the other of its list; sends waves to who isn't.
class KendoSkillAI final : public RepeatedSkill {
    const KendoSkill& Row() const { return Config<KendoSkill>(); }
    // This and the next two depend on m_isNear, so the choice must stay the same throughout a
    // series.
    int32_t GetAmount() const override { return m_isNear ? Row().zjAmount : Row().amount; }
    float GetFireInterval() const override { return m_isNear ? Row().zjFireInterval : Row().fireInterval; }
    int32_t Penetration() const override {
        // Takes out what the skill's row gives and keeps what was added to it: a total of 5 with 2
        // from the row leaves 3, and a near penetration of 1 makes 4.
        const int32_t bonus = BaseSkill::Penetration() - SkillConfig()->Penetration();
        return bonus + (m_isNear ? Row().zjPenetration : Row().jqPenetration);
    }

    void OnSkillReady(Entity owner, BlackboardRef data) override {
        const auto at = Aim::At(owner), target = Aim::At(GetTarget());
        // The choice is made before the base gets ready, so the base already sees the matching
        // amount and interval. If either position is missing, the former choice stays.
        if (at && target) m_isNear = glm::distance(Vector2(*at), Vector2(*target)) <= Row().checkDis;
        RepeatedSkill::OnSkillReady(owner, data);
        if (Row().canCircleDance) VK_Battle::AskCast<CircleDanceWhenAttackSkill>(owner);
    }

    bool DoSkill(Entity owner, BlackboardRef data, NodeRef) override {
        // Counting comes first: the turn below subtracts 1 and needs a count of at least 1.
        Count(data);
        Sender by(*this, owner);
        if (!m_isNear) {
            SendWaves(by);
            return true;
        }
        const KendoSkill& skill = Row();
        // The three lists are read with one index, so the shortest sets how many turns there are.
        const auto count = std::min({skill.zjEffectList.size(), skill.skillDis.size(), skill.aniTime.size()});
        if (count == 0) {
            LOG::logError("斩击特效未配置");
            return true;
        }
        // With 3 turns, attacks 1, 2 and 3 use entries 0, 1 and 2, and attack 4 starts again at 0.
        const auto turn = static_cast<size_t>(GetAttackCount(data) - 1) % count;
        by.Effect = skill.zjEffectList[turn];
        if (!Slash(
                by, GetTarget(),
                {skill.skillBornOffset, skill.skillDis[turn], skill.aniTime[turn], skill.zjBanRotate, skill.spawnSec},
                {.penetration = Penetration()}))
            return false;
        if (skill.canSelfDestruct) m_sacrifice.Struck();
        return true;
    }
    // Every direction of the fan gets a body of its own with the same flight data, and its own
    // loop sound. Without a target position no wave goes out.
    void SendWaves(Sender& by) const {
        const KendoSkill& skill = Row();
        const auto aim = Aim::At(GetTarget());
        if (!by || !aim) return;
        by.Effect = skill.jqEffectId;
        const auto wave = Flight<VK_Battle::ShotgunComponent>(by.At, Penetration(), AttackDistance());
        for (const Vector3& way : Fan(Along(*aim - by.At), skill.amountOneSide, static_cast<float>(skill.angle)))
            Sender::Sing(skill.loopAudioId, skill.loopAudioDelay,
                         by.Send(by.At, Straight(way, BulletSpeed(), skill.jqBanRotate), wave));
    }
    bool OnSkillFinish(BlackboardRef data) override {
        // The debt is paid before the base finishes the skill.
        m_sacrifice.Finish(OwnerEntity());
        return BaseSkill::OnSkillFinish(data);
    }

    bool m_isNear = false;
    Sacrifice m_sacrifice;
};
ENGINE_REGISTER(KendoSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
