/*
 * Sets up a running battle world for each test and takes it down again. The constructor writes a
 * small effect table, starts MainManager and then calls Begin, which starts the world, adds the
 * core and battle systems and supplies a material. Tests put units into the one static World, let
 * time run with Pass and read components back with Get. The destructor ends the world and clears
 * the timers before it resets MainManager.
 */
#pragma once

#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/World/Effects/EntityEffectPool.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/Tables/Config/TableFixture.h"

// A battle with all its systems and a few kinds of effects, and the errors that are logged meanwhile.
class EffectTest : public SceneTest {
protected:
    using Entity = Engine::Entity;
    using Pool = Varnok::EntityEffectPool;

    EffectTest() {
        m_tables.Write("EffectsDataConfig", R"([
{"id": 1, "effectStr": "spark", "width": 2, "hight": 3, "horizontal": 4, "vertical": 1, "dynamicMode": "Auto",
  "animTotalTime": 0.5, "layerFix": -2, "fixOffY": 0.25, "colliderInGameType": "Circle", "radius": 1.5},
{"id": 2, "effectStr": "spark", "width": 2, "hight": 3, "horizontal": 2, "vertical": 2, "dynamicMode": "Manual",
  "renderQueue": 2500, "colliderInGameType": "None"},
{"id": 3, "effectStr": "smoke", "width": 1, "hight": 1, "horizontal": 1, "vertical": 1, "dynamicMode": "Unknown",
  "materialID": 9}
])");
        Logic::MainManager::Init();
        Begin();
    }
    ~EffectTest() override {
        Varnok::EntityWorldManager::Exit();
        Varnok::TimerManager::Clear();
        Logic::MainManager::Reset();
    }
    static void Begin() {
        Varnok::EntityWorldManager::Initialize();
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Core);
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
        // The object is switched off while its component is added and given its list, so whatever
        // runs on activation finds the material already there.
        const auto object = Engine::SceneObject::Create("Materials");
        object->SetActive(false);
        object->AddComponent<Varnok::Material2DAssistor>()->m_Materials = {{1, "", "Sprite", {}}};
        object->SetActive(true);
    }

    static Engine::World& World() { return Varnok::EntityWorldManager::World(); }
    template <class T>
    static const T& Get(Entity entity) {
        return World().Get<T>(entity);
    }
    static Engine::Vector3 PlaceOf(Entity entity) { return Get<Engine::LocalTransform>(entity).Position; }
    static Entity Unit(Engine::Vector3 place, float scale = 1) {
        const Entity unit = World().Create();
        World().Add(unit, Engine::LocalTransform{place, scale, {}});
        return unit;
    }
    // Of a 64th of a second each.
    void Pass(int frames = 1) {
        // Each round runs the scene frame first, then MainManager and last the timers, so 64
        // rounds make one second.
        for (int i = 0; i < frames; ++i) {
            Frames(1);
            Logic::MainManager::Instance->Process();
            Varnok::TimerManager::FrameTick();
        }
    }
    std::vector<std::string> Errors() { return m_errors.Take(); }

private:
    // Members are built before the constructor's body and destroyed after the destructor's, so the
    // errors of starting and ending the world are caught too.
    TableFolder m_tables;
    LogLines m_errors{Engine::LogKind::Error};
};
