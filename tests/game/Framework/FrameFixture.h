#pragma once

#include "game/Framework/Actors/MainManager.h"
#include "tests/engine/Scene/SceneFixture.h"

// The main loop of the actor framework without a scene: a test moves the clock and runs frames. What happens is noted,
// and compared as one line.
class FrameTest : public testing::Test {
protected:
    FrameTest() { Logic::MainManager::Reset(); }
    ~FrameTest() override {
        Logic::MainManager::Reset();
        Engine::Scenes::Reset();
        Engine::Tasks::ReleaseWaiting();
    }

    void Frame(int milliseconds = 10) {
        Clock.Advance(milliseconds / 1000.0);
        Engine::Time::BeginFrame();
        Engine::Tasks::RunDue();
        Logic::MainManager::Instance->Process();
        Logic::MainManager::Instance->LateUpdate();
    }
    void Frames(int count, int milliseconds = 10) {
        for (int i = 0; i < count; ++i) Frame(milliseconds);
    }

    void Note(const std::string& what) { m_notes += m_notes.empty() ? what : " " + what; }
    // Returns what is to be noted when it is called.
    auto Noting(std::string what) {
        return [this, what](auto&&...) { Note(what); };
    }
    std::string Notes() { return std::exchange(m_notes, {}); }

    Engine::Time::Manual Clock;

private:
    std::string m_notes;
};
