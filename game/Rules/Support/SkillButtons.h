#pragma once

#include <functional>
#include <typeindex>
#include <vector>

#include "game/Basics/Events/Hook.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace AI {

// While somebody has it, the buttons do nothing.
struct DisableActiveSkillTag {};

// The player's skills on buttons. The battle's screen shows them; they are there without it, too.
class SkillButtons {
public:
    using Press = std::function<float()>;  // seconds until it can be pressed again; 0 when it did nothing
    struct Button {
        const SkillConfig* Skill;
        Press Use;
    };

    // One for each row, unless the row says otherwise.
    static void Add(const SkillConfig& skill, Press press);
    // Its own, or the first one of the same kind: of another level.
    static void Remove(const SkillConfig& skill);
    static const std::vector<Button>& All() { return s_buttons; }
    static bool AreBlocked();

    static constexpr Event<> Changed{"SKILL_BUTTONS_CHANGED"};
    static constexpr Event<int32_t> Ready{"SKILL_BUTTON_READY"};  // after all, the skill did nothing

    // Lets the player choose a point of the field.
    static inline Varnok::Hook<std::function<void(Engine::Vector3 point)>> ChoosePoint{"ChooseClickPoint"};

private:
    static inline std::vector<Button>& s_buttons = PerBattle();
};

}  // namespace AI
