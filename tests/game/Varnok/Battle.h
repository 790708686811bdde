/*
 * Gives each test a fresh world and collects the errors logged while it lives. The constructor
 * sets up the world and the log listener, Frame moves time on, and the destructor clears the
 * shared state for the next test.
 */
#pragma once

#include "engine/Core/Log.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Scene/Scene.h"
#include "game/DuveDez/Varnok/World/ElementRemoveManager.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"

// A battle world with nothing in it, and the errors that are logged meanwhile.
class Battle : public testing::Test {
protected:
    Battle() {
        Varnok::EntityWorldManager::Initialize();
        m_log = Engine::Log::Subscribe([this](const std::string& text, const std::string&, Engine::LogKind kind) {
            if (kind == Engine::LogKind::Error) m_errors.push_back(text);
        });
    }
    ~Battle() override {
        // Goes first, since the listener writes into this object.
        Engine::Log::Unsubscribe(m_log);
        Varnok::EntityWorldManager::Exit();
        Varnok::RemovalRegistrations::Get() = {};
        Engine::Scenes::Reset();
    }
    static Engine::World& World() { return Varnok::EntityWorldManager::World(); }
    static void Frame(float delta = 0.02f) { Varnok::EntityWorldManager::Update(delta, 1); }
    // Hands the errors over and empties the list.
    std::vector<std::string> Errors() { return std::exchange(m_errors, {}); }

private:
    std::vector<std::string> m_errors;
    int m_log;
};
