#pragma once

#include "game/Rules/Hits/Sender.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"

// What rises from the ground at a place that was marked before. Whoever has a mind and who hasn't use the same
// functions.
namespace VK_Battle {

// Strikes in one moment; each unit that is hit may heal the attacker, by a part of his life.
struct KrakenHandComponent {
    bool isDamaged = false, canHealingSelf = false;
    float healingRate = 0;
};
struct WitchcraftComponent {
    bool isDamaged = false, canHealingSelf = false;
    float healingRate = 0;
};

// Anywhere in view, within the bounds of the row, or where the player's hero stands.
Engine::Vector3 PlaceFor(const PlacedStrike& skill);
void MarkPlace(const Sender& by, const PlacedStrike& skill, Engine::Vector3 place);

inline void Raise(const Sender& by, const KrakenHandSkill& skill, Engine::Vector3 place) {
    by.Send(place + Engine::Vector3(skill.skillBornOffset, 0),
            KrakenHandComponent{.canHealingSelf = skill.canHealingSelf, .healingRate = skill.healingRate},
            LifeTimeComponent{.lifeTime = skill.lifeTime});
}
inline void Raise(const Sender& by, const WitchcraftSkill& skill, Engine::Vector3 place) {
    by.Send(place + Engine::Vector3(skill.skillBornOffset, 0),
            WitchcraftComponent{.canHealingSelf = skill.canHealingSelf, .healingRate = skill.healingRate},
            LifeTimeComponent{.lifeTime = skill.lifeTime});
}

// Strikes so many units, in the first moment in which it touches anybody.
void DrawMagicalCircle(const Sender& by, const MagicalCircleSkill& skill, Engine::Vector3 place);

}  // namespace VK_Battle
