#pragma once

#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Rules/Motion/Heading.h"

// Bodies that rest for a moment and then dash through everybody: each hits a unit once.
struct ExtinctionSkill;
struct WolfDashSkill;

namespace VK_Battle {

struct NextStage;

struct Dash {
    float flyTime = 0, flyTimer = 0;          // while it rests
    float boomTime = Forever, boomTimer = 0;  // while it runs; then it is gone
    float speed = 0;
    bool isBoomed = false;  // it runs
    static constexpr bool RunsAtOnce = false;
};
struct WolfDashComponent : Dash {};
struct EnchantComponent : Dash {};
struct DevourComponent : Dash {
    static constexpr bool RunsAtOnce = true;
};
struct WolfBiteComponent : Dash {};
struct ExtinctionComponent : Dash {};

// A warning where a body will appear.
template <class Body>
struct DashWarning {
    Body Next;
    int32_t effectId = 0;
    float warningTime = 0;
    Engine::Vector3 direction{};
    float warningOffset = 0;  // so far ahead
    bool isUpright = false;   // its picture doesn't turn
    float timer = 0;
    float Time() const { return warningTime; }
    void End(const NextStage& next) const;
};

// It starts `ahead` of the place, into that direction of length 1. The mark shows it.
template <class Body, class Skill>
void AnnounceDash(Sender by, const Skill& skill, Engine::Vector3 place, Engine::Vector3 way, float ahead = 0,
                  bool isUpright = false) {
    by.Effect = skill.earlyWarringEffectId;
    by.Send(place, Engine::LocalTransform{place, by.Scale, Facing(Engine::Vector2(way))},
            DashWarning<Body>{.Next = {{.flyTime = Body::RunsAtOnce ? 0 : skill.effectFlyTime,
                                        .boomTime = skill.boomTime,
                                        .speed = skill.speed,
                                        .isBoomed = Body::RunsAtOnce}},
                              .effectId = skill.effectId,
                              .warningTime = skill.fireRainEarlyWariingTime,
                              .direction = way,
                              .warningOffset = ahead,
                              .isUpright = isUpright});
}

// Wolves run across the field, level with the player's hero. They come from the right (1) or from the left (-1).
float WolfSide(Engine::Vector3 owner, Engine::Vector3 hero, bool isAnySide);
// The mark is at `x`, and the wolf starts `ahead` of it.
void SendWolf(Sender by, const WolfDashSkill& skill, float side, float x, Engine::Vector3 hero, float ahead = 0);

// Two bodies that cross the view from both sides, and what is seen on the ground below them.
void SendExtinction(Sender by, const ExtinctionSkill& skill);

}  // namespace VK_Battle
