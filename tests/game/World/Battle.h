/*
 * Builds the static entity world before a test and tears it down afterwards; in between, a test
 * fills World() and moves time on with Frame().
 */
#pragma once

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Scene/Scene.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "tests/LogLines.h"

// A battle world with nothing in it, and the errors that are logged meanwhile.
class Battle : public testing::Test {
protected:
    Battle() { Varnok::EntityWorldManager::Initialize(); }
    ~Battle() override {
        Varnok::EntityWorldManager::Exit();
        // These are static and not part of the world, so they would otherwise reach the next test.
        Varnok::RemovalRegistrations::Get() = {};
        Engine::Scenes::Reset();
    }
    static Engine::World& World() { return Varnok::EntityWorldManager::World(); }
    static void Frame(float delta = 0.02f) { Varnok::EntityWorldManager::Update(delta, 1); }
    std::vector<std::string> Errors() { return m_errors.Take(); }

private:
    LogLines m_errors{Engine::LogKind::Error};
};
