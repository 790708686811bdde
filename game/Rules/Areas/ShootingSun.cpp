/*
 * Carries one cast through a chain of delays. Strike tints the screen and waits, Drop sends the
 * falling sun, StageSystem counts its flight and calls End, and End makes the landing that hurts
 * and, after the crack's time, lets Block put up the rocks. The delayed steps hold references to
 * the skill, so its record must outlive the timers. The rocks are shared with the rest of the
 * battle through EntityWorldManager::m_MainRectObstacles, where each block must be taken out
 * again.
 */
#include "game/Account/State/BattleFormData.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Rules/Areas/Stages.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Hits/Sounds.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// A sun falls on the point that the player has chosen, and leaves rocks there for a while.
namespace VK_Battle {
namespace {

using AITIME::AITimer;
using Engine::Vector2, Engine::Vector3;
using Varnok::EntityWorldManager, Varnok::RectObstacle;

struct ShootingSunComponent {  // where it lands
    bool isBornFire = false;   // it has hurt who was there
};
VARNOK_SYSTEM_AS("ShootingSunEffectSystem",
                 HitEffectSystem<SingleHits<ShootingSunComponent, &ShootingSunComponent::isBornFire>>);

// StageSystem needs timer, Time and End by exactly these names. Aim is the chosen point on the
// ground, kept because the body itself is somewhere above it.
struct FallingSun {
    const ShootingSunSkill* Skill = nullptr;
    float Scale = 1;
    Vector3 Aim{};
    float timer = 0;
    float Time() const { return Skill->meteoriteFlyTime; }
    void End(const NextStage& next) const;
};

RectObstacle Rocks(const ShootingSunSkill& skill, Vector3 place) {
    const EffectConfig* row = EffectConfig::Get(skill.obsEffectId);
    if (!row) return {};
    const bool isRound = row->colliderInGameType == ColliderInGameType::Circle;
    // Half the size on each side of the centre: a width of 4 and a height of 2 around (10, 5)
    // block from (8, 4) to (12, 6).
    const Vector2 half = (isRound ? Vector2(row->radius) : Vector2(row->colliderWidth, row->colliderHight)) * 0.5f;
    const Vector2 centre = Vector2(place) + Vector2(skill.obsOffset);
    return {centre - half, centre + half, {}};
}

void Block(const ShootingSunSkill& skill, Vector3 place, float scale, float seconds) {
    auto& blocked = EntityWorldManager::m_MainRectObstacles;
    const Entity picture = VK_Base::SummonManager::CreateEffectEntity(skill.obsEffectId, place + skill.obsEffectOffset,
                                                                      false, scale, false);
    // No picture, no obstacle: otherwise units would be stopped by something that can't be seen.
    if (picture.IsNull()) return;
    // The same seconds as the timer below, so that the picture and the obstacle go together.
    Varnok::EntityCommonManager::AddComponent(picture, LifeTimeComponent{.lifeTime = seconds});
    const RectObstacle rocks = Rocks(skill, place);
    blocked.push_back(rocks);
    // Looks for the rectangle by its value, since other blocks may have come or gone meanwhile and
    // an index would be stale. Of two equal ones, each timer takes out one; if none is left,
    // nothing happens.
    AITimer::ExWaitSecond(seconds, [rocks, &blocked] {
        if (const auto found = std::ranges::find(blocked, rocks); found != blocked.end()) blocked.erase(found);
    });
}

void FallingSun::End(const NextStage& next) const {
    const ShootingSunSkill& skill = *Skill;
    // The y of the landing offset is left out here, because Drop has already put it into the
    // height of the fall.
    const Vector3 place = Aim + Vector3(skill.meteorLandingOffset.x, 0, skill.meteorLandingOffset.z);
    SoundAfter(static_cast<float>(skill.boomSoundDelay), skill.boomSound);
    next.Make(skill.groundCrackId, place + skill.groundCrackOffset, Scale, ShootingSunComponent{},
              LifeTimeComponent{.lifeTime = skill.groundCrackTime});
    if (skill.obsEffectId < 1) return;
    // Worked out at the landing, while the damage record with the attacker is at hand; the timer
    // carries just the number.
    const float seconds = SkillUtils::DuringTime(next.Damage.attacker, skill.obsKeepTime);
    // The rocks come when the crack's lifetime is over, not at the impact.
    AITimer::ExWaitSecond(skill.groundCrackTime,
                          [&skill, place, scale = Scale, seconds] { Block(skill, place, scale, seconds); });
}

struct ShootingSunCast : CastRule<ShootingSunSkill> {
    static constexpr bool IsAttack = false, NeedsAsking = true;

    // The sky glows until it has landed.
    static void Glow(const ShootingSunSkill& skill) {
        constexpr auto tint = VK_UI::ScreenTint::ShootingSun;
        VK_UI::BattleScreen::FadeTint(tint, 0.2f, skill.maskMaxTime);
        // Counts from the cast, so it covers both the wait and the flight: 0.5 and 1 second let
        // the tint fade after 1.5.
        AITimer::ExWaitSecond(skill.meteoriteShowTime + skill.meteoriteFlyTime,
                              [tint, &skill] { VK_UI::BattleScreen::FadeTint(tint, 0, skill.maskBreakTime); });
    }
    static void Strike(const Caster<ShootingSunSkill>& by) {
        Glow(by.Skill);
        // The point is copied now, so touches during the wait don't move the strike. The sender is
        // copied too, as the lambda runs after this call has ended.
        AITimer::ExWaitSecond(by.Skill.meteoriteShowTime,
                              [sun = Sender(by), &skill = by.Skill, place = Varnok::PlayerSelfDatabase::touchPos] {
                                  // The owner may have gone during the wait; then no sun falls.
                                  if (Varnok::EntityCommonManager::ExistEntity(sun.Owner)) Drop(sun, skill, place);
                              });
    }
    static void Drop(Sender by, const ShootingSunSkill& skill, Vector3 place) {
        by.Against = Camp::Enemy;
        by.PushFrom = place;
        // The speed is chosen so that the fall fills the flight time: an offset of 10 and a
        // landing y of 2 make 12, which in 0.5 seconds needs a speed of 24.
        const float height = skill.meteoriteOffset + skill.meteorLandingOffset.y;
        // Keeps a flight time of 0 from dividing by zero.
        const float seconds = std::max(skill.meteoriteFlyTime, 0.01f);
        by.Send(place + Vector3(0, skill.meteoriteOffset, 0), Straight({0, -1, 0}, height / seconds),
                FallingSun{&skill, by.Scale, place});
    }
};
VARNOK_SYSTEM_AS("ShootingSunSystem", Together<CasterSystem<ShootingSunCast>, StageSystem<FallingSun>>);

}  // namespace
}  // namespace VK_Battle
