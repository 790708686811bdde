#pragma once

#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace AI {

// Listeners that end with the battle, if not before:
//     BattleTriggers::Add(OnHeroLevelUp, [](int32_t level) { ... });
class BattleTriggers {
public:
    static void Append(const TriggerRef& trigger) {
        TriggerBus::AppendTrigger(trigger);
        s_all.Triggers.push_back(trigger);
    }
    template <class T>
    static void Add(const Event<T>& event, std::type_identity_t<std::function<void(T)>> fun) {
        Append(Engine::Make<DefineTrigger<T>>(event.Name, std::move(fun)));
    }

private:
    // The next battle has a new one.
    struct List {
        std::vector<TriggerRef> Triggers;
        List() = default;
        List& operator=(List&& next) noexcept {
            for (const TriggerRef& trigger : std::exchange(Triggers, std::move(next.Triggers)))
                TriggerBus::RemoveTrigger(trigger);
            return *this;
        }
    };
    static inline List& s_all = PerBattle();
};

}  // namespace AI
