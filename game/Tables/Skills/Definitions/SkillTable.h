#pragma once

#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Describes a kind of skill: the fields that it adds to its base, and what it says of itself.
//     SKILL(GungnirSkill, ShotSkill, isCtrledByJoyStick) { return Shots("Skill::GungnirSkillAI", Body()); }
#define SKILL(Self, Base, ...)                                                                      \
    CONFIG_FIELDS(Self, Base __VA_OPT__(, ) __VA_ARGS__)                                            \
    CONFIG_ROW_CLASS(Self)                                                                          \
    [[maybe_unused]] static const bool s_kind##Self =                                               \
        SkillKinds::Add([]() -> std::shared_ptr<SkillConfig> { return std::make_shared<Self>(); }); \
    SkillKind Self::Kind() const
