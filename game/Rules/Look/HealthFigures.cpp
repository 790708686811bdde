/*
 * Shows changes of health as figures in the scene. The system empties the queues of units and puts
 * each figure worth showing off to the main thread, where an effect is borrowed from the pool,
 * placed and started.
 */
#include "game/Rules/Look/HealthFigures.h"

#include "game/Framework/Timers/Timer.h"
#include "game/Tables/Config/Ids.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

void Show(const HealthFigureBufElement& figure) {
    // Without a default pool the figure is dropped. The callback holds its own copy, so it doesn't
    // depend on the caller's figure.
    if (const auto pool = EffectPoolManager::DefaultPool())
        pool->Borrow(EffectId::HealthFigure, [figure](const Engine::Ref<Engine::SceneObject>& effect) {
            effect->SetPosition(figure.position);
            StartHealthFigure(effect, figure.adjustType, figure.adjustValue);
        });
}

class HealthFigureSystem final : public Engine::System {
    const Engine::Query m_asking = Engine::All<HealthFigureBufElement>().None<RemoveTag, PrepareRemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_asking); }
    void Update(Engine::World& world) override {
        world.Each(m_asking, [](Engine::Buffer<HealthFigureBufElement> figures) {
            for (const HealthFigureBufElement& figure : figures)
                if (figure.adjustValue >= 2) AI::Timer::WaitMainThread(0, [figure] { Show(figure); });
            // The waiting calls hold copies, so the buffer can be emptied at once. Values below 2
            // go with it, unshown.
            figures.Clear();
        });
    }
};
VARNOK_SYSTEM(HealthFigureSystem);

}  // namespace
}  // namespace Varnok
