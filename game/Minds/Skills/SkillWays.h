#pragma once

#include <functional>
#include <typeindex>

#include "engine/Ecs/CommandBuffer.h"
#include "game/Minds/Skills/SkillParts.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Records/SkillCast.h"
#include "game/World/Simulation/EntityWorldManager.h"

// How skills reach units that don't get a runtime: by something that happens at once, or by a component that a system
// drives. The kinds say it in .cpp files of their own:
//
//     static const SkillWay<LeadLuckSkill> s_leadLuck([](const LeadLuckSkill& skill, const SkillUnit&) {
//         InGamingData::LuckRefreshAddTime = skill.luckAddNum;
//     });
//     static const SkillComponent<KnockbackResistanceSkill> s_knockback([](const KnockbackResistanceSkill& skill) {
//         return KnockbackDefComponent{skill.value * 0.01f};
//     });
//     static const SkillCasts<VortexSkill, WolfDashSkill> s_casts;
namespace AI {

// The unit that gets a skill, or loses it. What it is given comes now, or with the buffer of the caller.
struct SkillUnit {
    Engine::Entity Entity;
    int32_t Id = -1;  // its row
    Engine::CommandBuffer* Commands = nullptr;

    template <class T>
    void Add(const T& component = {}) const {
        if (Commands)
            Commands->Add(Entity, component);
        else if (auto& world = Varnok::EntityWorldManager::World(); world.Exists(Entity))
            world.Add(Entity, component);
    }
    template <class T>
    void Remove() const {
        if (Commands)
            Commands->template Remove<T>(Entity);
        else if (auto& world = Varnok::EntityWorldManager::World(); world.Exists(Entity))
            world.Remove<T>(Entity);
    }
};

struct SkillWays {
    using Step = std::function<void(const SkillConfig& skill, const SkillUnit& unit)>;
    struct Way {
        Step Give;
        Step Take;  // after the runtime, if there is one
    };
    static void Add(std::type_index kind, Way way);

    // The usual way, for kinds that do more than that.
    static bool GiveRuntime(const SkillConfig& skill, const SkillUnit& unit);
};

template <class Kind>
struct SkillWay {
    template <class Give>
    explicit SkillWay(Give give, SkillWays::Step take = {}) {
        SkillWays::Add(typeid(Kind), {[give](const SkillConfig& skill, const SkillUnit& unit) {
                                          give(static_cast<const Kind&>(skill), unit);
                                      },
                                      std::move(take)});
    }
};

template <class Kind>
struct SkillComponent {
    template <class Make>
    explicit SkillComponent(Make make) {
        using Component = std::invoke_result_t<Make, const Kind&>;
        SkillWays::Add(typeid(Kind), {[make](const SkillConfig& skill, const SkillUnit& unit) {
                                          unit.Add(make(static_cast<const Kind&>(skill)));
                                      },
                                      [](const SkillConfig&, const SkillUnit& unit) { unit.Remove<Component>(); }});
    }
};

// A use under way goes with the skill.
template <class Kind>
void EndCast(const SkillUnit& unit) {
    const auto& world = Varnok::EntityWorldManager::World();
    const auto* cast = world.Exists(unit.Entity) ? world.Find<VK_Battle::SkillCast<Kind>>(unit.Entity) : nullptr;
    if (cast && cast->IsHolding) VK_Battle::EndAttack(unit.Entity);
}
// The component VK_Battle::SkillCast<Kind>, which a system of casters uses (Rules/Hits/Casters.h).
template <class Kind>
void AddCast(const Kind& skill, const SkillUnit& unit) {
    EndCast<Kind>(unit);
    unit.Add(VK_Battle::SkillCast<Kind>{.Skill = &skill,
                                        .skillBaseData = VK_Battle::SkillUtils::CreateSkillBaseData(skill)});
}
template <class Kind>
void RemoveCast(const SkillConfig&, const SkillUnit& unit) {
    EndCast<Kind>(unit);
    unit.Remove<VK_Battle::SkillCast<Kind>>();
}
template <class... Kinds>
struct SkillCasts {
    SkillCasts() {
        (SkillWays::Add(typeid(Kinds), {[](const SkillConfig& skill, const SkillUnit& unit) {
                                            AddCast(static_cast<const Kinds&>(skill), unit);
                                        },
                                        RemoveCast<Kinds>}),
         ...);
    }
};

}  // namespace AI
