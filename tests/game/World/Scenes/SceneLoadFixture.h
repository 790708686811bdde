/*
 * Sets up the managers that scene loading needs and collects its notices as words in Story. Pass()
 * moves the loading on, Note() adds a word, and Told() hands the words out for comparison.
 */
#pragma once

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/World/Scenes/SceneLoadManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "tests/engine/UI/ScreenFixture.h"
#include "tests/game/World/LoggedLines.h"

// Loads the game's scenes, and notes what happens.
class SceneLoadTest : public ScreenTest {
protected:
    SceneLoadTest() {
        Logic::MainManager::Init();
        Varnok::EventDispatcher::Initialize();
        const auto driver = Engine::SceneObject::Create("Driver");
        // The loader sits on this object and must outlive the very scenes it replaces.
        driver->SurviveSceneLoads();
        driver->AddComponent<Varnok::SceneAddressLoader>();
        Varnok::SceneLoadManager::Initialize();
    }
    ~SceneLoadTest() override {
        Varnok::EntityWorldManager::Exit();
        Varnok::EventDispatcher::Exit();
        Logic::MainManager::Reset();
    }
    void Pass(int frames) {
        for (; frames > 0; --frames) {
            // The engine's frame comes first, then the game's managers; loading needs both to go
            // on.
            Frames(1);
            Logic::MainManager::Instance->Process();
        }
    }
    void Note(std::string what) { Story.push_back(std::move(what)); }
    // Emptied as it is read, so each check sees only what came after the last one.
    std::vector<std::string> Told() { return std::exchange(Story, {}); }
    auto NoteEnd() {
        // The callback writes to this fixture and must not be called after its end.
        return [this](bool result) { Note(result ? "arrived" : "failed"); };
    }

    std::vector<std::string> Story;
    LoggedLines Logged;
};
