#pragma once

#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"

namespace Skill {

// A fan of pellets at each attack. Other skills fire one, too: they get it by RuntimeOf, and call Shotgun.
class ShotgunSkillAI final : public ShotSkillAI<ShotgunSkill> {
public:
    bool NeedTarget() const override;
    void OnSkillReady(Entity owner, BlackboardRef data) override;
    void Attack(Entity owner) override;
    // All archers of the player fire one, straight up.
    bool DoSkillByOther(int32_t, float) override;

    void Shotgun(Entity owner, Engine::Vector3 origin);

private:
    void Fire(Sender& pellets, Engine::Vector3 way, bool sings) const;
};

}  // namespace Skill
