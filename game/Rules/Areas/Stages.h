#pragma once

#include <tuple>

#include "game/Battle/SummonManager.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/World/Entities/EntityCommonManager.h"

// Strikes that come in stages: a warning, what flies in, its blast. Each stage is an effect of its own. All but the
// last wait for their time, and then the next one is there, which hurts the same units:
//
//     struct Fall {
//         float timer = 0;
//         float Time() const { return flyTime; }
//         void End(const NextStage& next) const { next.Make(boomEffectId, next.At, scale, BlastComponent{...}); }
//     };
//     VARNOK_SYSTEM_AS("BlastEffectSystem", Together<StageSystem<Fall>, HitEffectSystem<BlastHits>>);
namespace VK_Battle {

struct NextStage {
    Engine::Vector3 At{};  // where the last one was
    SkillDamageDataComponent Damage;

    template <class... Parts>
    Entity Make(int32_t effect, Engine::Vector3 place, float scale, const Parts&... parts) const {
        using Manager = Varnok::EntityCommonManager;
        const Entity body = VK_Base::SummonManager::CreateEffectEntity(effect, place, false, scale, false);
        if (body.IsNull()) return body;
        Manager::CmdBuffer().AddBuffer<AttackedTargetBuffer>(body);
        Manager::AddComponent(body, Damage);
        (Manager::AddComponent(body, parts), ...);
        return body;
    }
};

// A stage is gone when it is over, unless it has a LifeTimeComponent: marks may stay until the strike is there.
template <class Stage>
class StageSystem final : public Engine::System {
    const Engine::Query m_stages =
        Engine::All<Stage, SkillDamageDataComponent, Engine::LocalTransform>().template None<Varnok::RemoveTag>();

    void Create(Engine::World&) override { Require(m_stages); }
    void Update(Engine::World& world) override {
        for (const Entity effect : world.Entities(m_stages)) {
            Stage& own = world.Get<Stage>(effect);
            if (own.timer < own.Time()) {
                own.timer += world.Delta();
                continue;
            }
            const Stage stage = own;  // making entities moves it
            const NextStage next{world.Get<Engine::LocalTransform>(effect).Position,
                                 world.Get<SkillDamageDataComponent>(effect)};
            if (world.Has<LifeTimeComponent>(effect))
                world.Remove<Stage>(effect);
            else
                world.Add<Varnok::RemoveTag>(effect);
            stage.End(next);
        }
    }
};

// Systems that share one place in the table, in this order.
template <class... Systems>
class Together final : public Engine::System {
    void Update(Engine::World& world) override {
        (static_cast<Engine::System&>(std::get<Systems>(m_systems)).Update(world), ...);
    }
    std::tuple<Systems...> m_systems;
};

}  // namespace VK_Battle
