/*
 * Starts what fish need on top of Battle and takes it down again after each test. A test first
 * registers a prototype with Kind and then puts fish of that classify id into the water with Fish.
 * Hits that are reported go to Host, whose judgement shows in the gold of the three players.
 */
#pragma once

#include "engine/Ecs/Transforms.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Match/FisheryHost.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

// A water with fish of any value, three players, and a host who takes their reports.
class Fishery : public Battle {
protected:
    Fishery() {
        using namespace Varnok;
        // Events and elements come up before FishManager, and the destructor takes them down after
        // it.
        EventDispatcher::Initialize();
        ElementCommonManager::Initialize();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
        FishManager::Initialize();
        GlobalPlayerData::RegisterSelf(100);
        for (const int32_t tag : {0, 101, 102}) {
            GlobalPlayerData::GetPlayer(tag)->currentGold = 1000;
            // Seats from the tags: 0 gives 1, 101 gives 2 and 102 gives 3.
            GlobalPlayerData::GetPlayer(tag)->seatID = tag % 100 + 1;
        }
    }
    ~Fishery() override {
        using namespace Varnok;
        // The host closes first, while the managers are still there.
        Host->Close();
        FishManager::Exit();
        EntityConvertCacheManager::Exit();
        Lifetime::EndSession();
        ElementCommonManager::Exit();
        EventDispatcher::Exit();
    }

    // A kind of fish, whose prototype has this value.
    static void Kind(int32_t classifyID, int32_t value) {
        const Engine::Entity prototype = World().Create();
        World().Add(prototype,
                    Engine::TypesOf<Engine::Prototype, Varnok::FishTag, Varnok::ClickTag, Varnok::DieComponent>());
        World().Add(prototype, Varnok::FishComponent{value});
        // Fish writes the place into this component, so the prototype has to bring it along.
        World().Add(prototype, Engine::LocalTransform{});
        Varnok::EntityConvertCacheManager::AddEntity(classifyID, prototype);
    }
    // One of that kind, in the water.
    static Engine::Entity Fish(int32_t uniqueID, int32_t classifyID, Engine::Vector3 place = {}) {
        // The fish is created directly, without waiting for a tick of FishManager. Its place is
        // set after the frame, so systems see it there from the next frame on. If no element has
        // that id, the result is an empty entity.
        Varnok::FishManager::CreateFish({uniqueID, 0, {.classifyID = classifyID, .liveTime = 100}, {}});
        Frame();
        const auto element = Varnok::ElementCommonManager::GetElement(uniqueID);
        if (!element) return {};
        World().Get<Engine::LocalTransform>(element->GetEntity()).Position = place;
        return element->GetEntity();
    }
    static int64_t Gold(Varnok::SeatTag tag) { return Varnok::GlobalPlayerData::GetPlayer(tag)->currentGold; }

    // Opened before the body of the constructor runs, and so before the managers are initialized.
    Engine::Ref<Varnok::FisheryHost> Host = Varnok::FisheryHost::Open(1);
};
