/*
 * Runs a battle for tests on a hand-driven clock and keeps what it shows as text. Pass moves the
 * clock, posted work, the systems and MainManager on together; Hit queues damage that the next
 * frames work off, and Marks and Notes then tell what came of it. Parts changed through Replace,
 * such as the ShowWord set in SetUp, are put back in TearDown before the base fixture goes.
 */
#pragma once

#include "engine/Core/MainThread.h"
#include "engine/Core/Time.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Battle/UnitFixture.h"

// A battle whose clock, timers and events run, too.
class LifeTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        Logic::MainManager::Reset();
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
        Replace(VK_Battle::LifeParts::ShowWord,
                [this](Engine::Vector3, VK_Battle::DamageType type, int32_t value, bool isOwnLoss) {
                    Note(Engine::Format(isOwnLoss ? "own {0} {1}" : "{0} {1}", type, value));
                });
    }
    void TearDown() override {
        // The last first: a test may replace what its fixture has replaced.
        for (auto restore = m_restore.rbegin(); restore != m_restore.rend(); ++restore) (*restore)();
        Engine::Time::SetScale(1);
        Logic::MainManager::Reset();
        UnitTest::TearDown();
    }

    // Whole frames of 0.02 seconds run, so 0.03 takes two of them. The limit of 0.001 swallows the
    // rounding left by repeated subtraction, which could otherwise add a frame.
    void Pass(double seconds = 0.02) {
        for (; seconds > 0.001; seconds -= 0.02) {
            m_clock.Advance(0.02);
            Engine::Time::BeginFrame();
            Engine::MainThread::RunPosted();
            Frame();
            Logic::MainManager::Instance->Process();
        }
    }
    static void Hit(Entity unit, std::initializer_list<int32_t> values, Entity attacker = {}) {
        for (const int32_t value : values)
            World().Buffer<VK_Battle::HPReductionBuffer>(unit).Add(
                {.attacker = attacker, .value = value, .damageType = VK_Battle::DamageType::Nomal});
    }
    static int32_t Life(Entity unit) { return Get<Varnok::HealthComponent>(unit).current; }
    // How far the unit is on its way out.
    static std::string Marks(Entity unit) {
        // The check comes first because the tags can only be asked of a living entity. A unit
        // without any of them gives an empty text, and the order of the words is fixed by the
        // calls below.
        if (!World().Exists(unit)) return "gone";
        std::string text;
        const auto add = [&]<class T>(const char* name) {
            if (World().Has<T>(unit)) text += text.empty() ? name : std::string(" ") + name;
        };
        add.operator()<VK_Battle::HPZeroTag>("zero");
        add.operator()<VK_Battle::ProcessDieTag>("processed");
        add.operator()<Varnok::GhostTag>("ghost");
        add.operator()<Varnok::DieTag>("declared");
        add.operator()<Varnok::DeadTag>("dying");
        return text;
    }

    void Note(const std::string& what) { m_notes += m_notes.empty() ? what : ", " + what; }
    // What has been shown or asked for since the last call.
    std::string Notes() { return std::exchange(m_notes, {}); }
    // Until the test ends.
    template <class T, class V>
    void Replace(T& part, V value) {
        // Keeps a reference to the part and a copy of its old value, so the part must outlive
        // TearDown.
        m_restore.push_back([&part, before = part] { part = before; });
        if constexpr (requires { part.Fill(value); })
            part.Fill(std::move(value));
        else
            part = std::move(value);
    }

private:
    Engine::Time::Manual m_clock;
    std::string m_notes;
    std::vector<std::function<void()>> m_restore;
};
