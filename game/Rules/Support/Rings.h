#pragma once

#include "game/Rules/Hits/Sender.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"
#include "game/World/Records/GrowthComponents.h"

// Bodies that circle around a unit.
namespace VK_Battle {

struct Circle {
    int32_t Amount = 0;
    float Start = 0;  // how far out they appear
    float Radius = 0, Speed = 0, Life = 0;
    Entity Centre{};
};

// Those of one use, evenly spaced; with isAroundPoint they stay where the unit was.
template <class Body, class... Parts>
void SendRound(const Sender& by, const OrbitSkill& skill, const Circle& circle, const Parts&... parts) {
    for (const auto& [place, angle] : Ring(by.At, circle.Start, circle.Amount))
        by.Send(place, Body{.fatherEntity = circle.Centre}, LifeTimeComponent{.lifeTime = circle.Life},
                VK2DMoveComponent{.speed = circle.Speed,
                                  .moveType = skill.isAroundPoint ? MoveType::AroundPoint : MoveType::AroundEntity,
                                  .radius = circle.Radius,
                                  .currentAngle = angle,
                                  .parentEntity = circle.Centre,
                                  .selfRound = skill.isSelfRound,
                                  .targetPos = by.At},
                parts...);
}

// They shield the unit as long as they last.
inline void Shield(Entity unit, float seconds, float reduction) {
    Varnok::EntityCommonManager::AddBufferElement(
        unit, LimitedTimeEnhancementBuffer{.time = seconds, .damageReduction = reduction});
}

}  // namespace VK_Battle
