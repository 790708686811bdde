/*
 * Lets a test spend game time in small fixed steps, between a start and an end of the managers
 * that need it.
 */
#pragma once

#include "engine/Assets/Content.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/World/Audio/AudioManager.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/ProjectRoot.h"

// The game's content, timers and events, and a clock that moves them all.
class GameClockTest : public SceneTest {
protected:
    GameClockTest() {
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Logic::MainManager::Init();
        Varnok::EventDispatcher::Initialize();
    }
    ~GameClockTest() override {
        Varnok::TimerManager::Clear();
        Varnok::EventDispatcher::Exit();
        Logic::MainManager::Reset();
        Engine::Content::SetFolder({});
    }
    // Runs whole steps until the time is used up: 0.02 seconds take two steps and 0 takes none. A
    // step of 1/64 is exact in binary, so one second is 64 steps without drift. Each step runs the
    // scene first, then the manager, timers and audio.
    void Pass(double seconds) {
        for (double step = 1.0 / 64; seconds > 0; seconds -= step) {
            Frames(1, step);
            Logic::MainManager::Instance->Process();
            Varnok::TimerManager::Tick();
            Varnok::AudioManager::Tick();
        }
    }
};
