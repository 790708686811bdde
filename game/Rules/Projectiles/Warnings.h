#pragma once

#include "game/Rules/Areas/Stages.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/ShotCasts.h"
#include "game/Rules/Projectiles/Shots.h"

namespace VK_Battle {

// Shows where a shot will start, and starts it when its time is over. Whoever makes the warning says all about the
// shot.
template <class Shot>
struct ShotWarning {
    float lifeTime = 0, timer = 0;
    int32_t effectID = 0;  // the row of the shot
    VK2DMoveComponent Flight;
    Shot Body;

    float Time() const { return lifeTime; }
    void End(const NextStage& next) const { next.Make(effectID, next.At, 1, Flight, Body); }
};
using FierceWarningComponent = ShotWarning<FierceComponent>;
using FierceBulletWarningComponent = ShotWarning<FierceBulletComponent>;

// Warns of shots that will fly out of one place to all sides, the first of them at `angle` degrees.
template <class Shot, class Kind>
void WarnAround(Sender by, const Kind& skill, Engine::Vector3 centre, int32_t amount, float angle) {
    by.Effect = skill.warningEffectID;
    for (int32_t i = 0; i < amount; ++i) {
        const float turn = glm::radians(angle + 360 / static_cast<float>(amount) * static_cast<float>(i));
        const Engine::Vector2 way(std::cos(turn), std::sin(turn));
        // The picture of a warning points up.
        by.Send(centre, Engine::LocalTransform{centre, 1, Facing({way.y, -way.x})},
                ShotWarning<Shot>{.lifeTime = static_cast<float>(skill.warningEffectLifeTime),
                                  .effectID = by.Data.effectId,
                                  .Flight = Straight(Engine::Vector3(way, 0), skill.speed, skill.banRotate),
                                  .Body = ShotOf<Shot>(centre, skill)});
    }
}

}  // namespace VK_Battle
