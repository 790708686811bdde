/*
 * Gives the network tests a working client whose time and frames are driven by hand. Its notices
 * go into Tips and IconShown instead of onto a screen. A test starts something and then runs
 * frames through Until, Pass or Await, which move Clock before each frame. The destructor takes
 * down the global state that would otherwise reach the next test.
 */
#pragma once

#include <chrono>
#include <thread>

#include "engine/Core/MainThread.h"
#include "engine/Core/Task.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/RequestNotices.h"
#include "tests/game/World/LoggedLines.h"

// The network layer of the game, on real sockets, with a clock that moves by 0.1 ms per frame.
class NetTest : public testing::Test {
protected:
    NetTest() {
        Varnok::RequestNotices::ShowTips = [this](std::string_view key, float) { Tips.emplace_back(key); };
        Varnok::RequestNotices::ShowError = [this](uint32_t id) { Tips.push_back("error " + std::to_string(id)); };
        Varnok::RequestNotices::ShowWaitIcon = [this](bool shown) { IconShown = shown; };
        m_object->AddComponent<Varnok::NetBytesReceiveManager>();
    }
    ~NetTest() override {
        // The handlers are replaced after the other steps, which may still show something, and
        // they must be replaced because they hold this. Members of derived fixtures are already
        // gone here.
        Varnok::NetworkBytesMessageManager::GiveUp();
        Varnok::NetConnectorManager::Exit();
        Engine::Scenes::Reset();
        Engine::Tasks::ReleaseWaiting();
        Engine::MainThread::DiscardPosted();
        Varnok::RequestNotices::ShowTips = [](auto, float) {};
        Varnok::RequestNotices::ShowError = [](uint32_t) {};
        Varnok::RequestNotices::ShowWaitIcon = [](bool) {};
    }

    template <class F>
    bool Until(F&& condition, double secondsPerFrame = 0.0001) {
        // The limit is 20 s of real time, whatever Clock shows. The sleep below gives the socket
        // threads time to work and, with the default step, keeps Clock from running ahead of real
        // time.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            Clock.Advance(secondsPerFrame);
            Engine::Frame::Run();
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return true;
    }
    // What the player sees in that time.
    void Pass(double seconds) {
        // There is no sleep here, so Pass(7) is 28 frames that take little real time. A part of a
        // step counts as a whole one: 0.3 moves the clock by 0.5.
        for (double passed = 0; passed < seconds; passed += 0.25) {
            Clock.Advance(0.25);
            Engine::Frame::Run();
        }
    }
    // The result of a task that ends meanwhile.
    template <class T>
    T Await(const Engine::Task<T>& task) {
        // After a timeout the caller gets an empty T instead of reading the result of an
        // unfinished task.
        EXPECT_TRUE(Until([&] { return task.IsDone(); }));
        return task.IsDone() ? task.Result() : T();
    }

    Engine::Time::Manual Clock;
    std::vector<std::string> Tips;
    bool IconShown = false;

private:
    Engine::Ref<Engine::SceneObject> m_object = Engine::SceneObject::Create("Network");
};
