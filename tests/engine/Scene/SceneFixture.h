#pragma once

#include <gtest/gtest.h>

#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"

// An empty scene and a clock that the test moves.
class SceneTest : public testing::Test {
protected:
    ~SceneTest() override { Engine::Scenes::Reset(); }

    void Frames(int count, double seconds = 1.0 / 64) {
        for (int i = 0; i < count; ++i) {
            Clock.Advance(seconds);
            Engine::Frame::Run();
        }
    }

    Engine::Time::Manual Clock;
};
