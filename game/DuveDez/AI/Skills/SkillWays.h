#pragma once

#include <functional>
#include <typeindex>

#include "engine/Ecs/CommandBuffer.h"
#include "game/DuveDez/AI/Skills/SkillParts.h"
#include "game/DuveDez/Skill/Definitions/SkillConfig.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/VK_Battle/Hits/SkillUtils.h"

// How skills reach units that don't get a runtime: by something that happens at once, or by a component that a system
// drives. The kinds say it in .cpp files of their own:
//
//     static const SkillWay<LeadLuckSkill> s_leadLuck([](const LeadLuckSkill& skill, const SkillUnit&) {
//         InGamingData::LuckRefreshAddTime = skill.luckAddNum;
//     });
//     static const SkillComponent<VortexSkill> s_vortex([](const VortexSkill& skill, const SkillBaseData& base) {
//         return VortexSkillComponent{.skillBaseData = base, .speed = skill.speed};
//     });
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
        using Component = std::invoke_result_t<Make, const Kind&, const VK_Battle::SkillBaseData&>;
        SkillWays::Add(typeid(Kind), {[make](const SkillConfig& skill, const SkillUnit& unit) {
                                          unit.Add(make(static_cast<const Kind&>(skill),
                                                        VK_Battle::SkillUtils::CreateSkillBaseData(skill)));
                                      },
                                      [](const SkillConfig&, const SkillUnit& unit) { unit.Remove<Component>(); }});
    }
};

}  // namespace AI
