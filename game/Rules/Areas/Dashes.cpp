/*
 * Moves bodies through a rest and a run that hurts whoever they meet, and sends out the wolves and
 * the pair that crosses the view. A wolf begins as a DashWarning, whose End makes the body; the
 * pair is made directly, without a warning. From then on DashHits leads the body by the timers in
 * its Dash, and gives it its speed when the rest is over.
 */
#include "game/Rules/Areas/Dashes.h"

#include "game/Rules/Hits/View.h"

#include "engine/Core/Random.h"
#include "game/Rules/Areas/Stages.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {

using Engine::Vector2, Engine::Vector3, Engine::World;
using Varnok::PlayerSelfDatabase;
using Manager = Varnok::EntityCommonManager;

// A body that is already marked isBoomed leaves at full speed; any other starts with speed 0 and
// gets its own from DashHits. An upright picture isn't turned, so one that runs to the left has to
// be mirrored.
template <class Body>
void DashWarning<Body>::End(const NextStage& next) const {
    const Vector3 start = next.At + direction * warningOffset;
    const Entity body =
        next.Make(effectId, start, 1, Next, Straight(direction, Next.isBoomed ? Next.speed : 0, isUpright));
    if (isUpright && direction.x < 0) Sender::LookLeft(body);
}

namespace {

template <class Body>
struct DashHits : HitRule<Body> {
    static constexpr bool OncePerTarget = true;

    explicit DashHits(World& world) : m_world(world) {}

    // Rest, start, run, end. With flyTime 1 and steps of 0.5, two calls rest, the third sets the
    // speed and hits nobody, and hits begin with the fourth. A body made with isBoomed set skips
    // the third step, as its speed was given to it when it was made.
    bool Strikes(const HitEffect<Body>& body) const {
        Dash& own = body.Own;
        if (own.flyTimer < own.flyTime) {
            own.flyTimer += m_world.Delta();
            return false;
        }
        // Stands before the hit, so a body whose time is up strikes no more. SendExtinction leaves
        // boomTime at Forever; its bodies end by their LifeTimeComponent.
        if (own.boomTimer >= own.boomTime) {
            body.Commands.template Add<Varnok::RemoveTag>(body.Self);
            return false;
        }
        own.boomTimer += m_world.Delta();
        if (std::exchange(own.isBoomed, true)) return true;
        if (auto* flight = m_world.Find<VK2DMoveComponent>(body.Self)) flight->speed = own.speed;
        return false;
    }

private:
    World& m_world;
};
VARNOK_SYSTEM_AS("WolfBiteEffectSystem", HitEffectSystem<DashHits<WolfBiteComponent>>);
VARNOK_SYSTEM_AS("ExtinctionEffectSystem", HitEffectSystem<DashHits<ExtinctionComponent>>);

template <class Body>
using WarnedDashSystem = Together<StageSystem<DashWarning<Body>>, HitEffectSystem<DashHits<Body>>>;
VARNOK_SYSTEM_AS("WolfDashEffectSystem", WarnedDashSystem<WolfDashComponent>);
VARNOK_SYSTEM_AS("EnchantEffectSystem", WarnedDashSystem<EnchantComponent>);
VARNOK_SYSTEM_AS("DevourEffectSystem", WarnedDashSystem<DevourComponent>);

// --- Wolves that run across the place of the player's hero

struct WolfRageTag {};  // the unit was wounded when it began: it sends more of them from then on, from any side

struct WolfDashCast : CastRule<WolfDashSkill> {
    using By = Caster<WolfDashSkill>;

    static bool IsWild(const By& by) { return Manager::HasTag<WolfRageTag>(by.Owner); }
    static int32_t Amount(const By& by) { return by.Skill.amount + (IsWild(by) ? by.Skill.addAmount : 0); }
    static float Interval(const WolfDashSkill& skill) { return skill.fireInterval; }
    static void Prepare(const By& by) {
        if (Detail::IsLow(Varnok::EntityWorldManager::World(), by.Owner, by.Skill.healthLimit))
            Manager::AddTag<WolfRageTag>(by.Owner);
    }
    static void Strike(const By& by) {
        const WolfDashSkill& skill = by.Skill;
        Vector3& hero = by.Cast.Target;
        // Strikes is already 1 in the first strike. The place is kept for the whole cast, so later
        // wolves still run past where the hero stood then.
        if (by.Cast.Strikes == 1) hero = PlayerSelfDatabase::Position();
        const float side = WolfSide(by.At, hero, IsWild(by));
        // The mark stands farther out than the wolf. With the hero at x 10, skillArea.x 8,
        // warningOffset 2 and side 1, the mark is at 20, and the wolf starts 2 ahead of it, at 18.
        SendWolf(by, skill, side, hero.x + side * (skill.skillArea.x + skill.warningOffset), hero, skill.warningOffset);
    }
};
VARNOK_SYSTEM_AS("WolfDashSystem", CasterSystem<WolfDashCast>);

struct ExtinctionCast : CastRule<ExtinctionSkill> {
    static void Strike(const Caster<ExtinctionSkill>& by) { SendExtinction(by, by.Skill); }
};
VARNOK_SYSTEM_AS("ExtinctionSystem", CasterSystem<ExtinctionCast>);

}  // namespace

// Unless any side will do, the wolves come from beyond the hero as the owner sees him: an owner to
// his left gives 1, the right. Equal x gives -1.
float WolfSide(Vector3 owner, Vector3 hero, bool isAnySide) {
    return (isAnySide ? Engine::SharedRandom().Float() >= 0.5f : owner.x < hero.x) ? 1.f : -1.f;
}

void SendWolf(Sender by, const WolfDashSkill& skill, float side, float x, Vector3 hero, float ahead) {
    // With skillArea.y 3 and the hero at y 5, the wolf runs between 2 and 8, or between -3 and 3
    // if isYawAbsolute.
    const float height = Engine::SharedRandom().Float(-skill.skillArea.y, skill.skillArea.y);
    by.PushFrom = {x, skill.isYawAbsolute ? height : hero.y + height, 0};
    AnnounceDash<WolfDashComponent>(by, skill, by.PushFrom, {-side, 0, 0}, ahead, true);
}

void SendExtinction(Sender by, const ExtinctionSkill& skill) {
    by.Effect = skill.leftEffectID;
    const Vector3 centre = InView({0.5f, 0.5f});
    const LifeTimeComponent life{.lifeTime = skill.lifeTime};
    const ExtinctionComponent dash{{.flyTime = skill.inactiveTime, .speed = skill.speed}};
    // The left body runs right and the right one left, so they meet in the middle. Both are made
    // with speed 0 and start after inactiveTime. Just the right one and its ground are mirrored.
    for (const float side : {-1.f, 1.f}) {
        const Entity body =
            by.Send(centre + Vector3(side * skill.effectDis, 0, 0), life, dash, Straight({-side, 0, 0}, 0, true));
        const Entity ground =
            by.Show(skill.groundEffectID, centre + Vector3(side * skill.groundEffectDis, skill.offsetY, 0), life);
        if (side < 0) continue;
        Sender::LookLeft(body);
        Sender::LookLeft(ground);
    }
}

}  // namespace VK_Battle
