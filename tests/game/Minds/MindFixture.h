/*
 * Extends the skill tests with what units need in order to think and walk: the game's own trees,
 * the core systems and the two crowds that keep units apart. SetUp builds on that of SkillTest and
 * TearDown undoes its own part first. Run then moves the battle and both crowds on in equal steps,
 * and the caller may look in after each one.
 */
#pragma once

#include "engine/Jobs/Jobs.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

// A battle whose units think, in the game's own trees, and walk.
class MindTest : public SkillTest {
protected:
    static void SetUpTestSuite() {
        // The folder of the trees is remembered here, before SetUp works in a content folder of
        // its own and copies them there.
        SkillTest::SetUpTestSuite();
        s_trees = Engine::Content::Folder() / "Trees";
    }
    void SetUp() override {
        SkillTest::SetUp();
        std::filesystem::copy(s_trees, Engine::Content::Folder() / "Trees", std::filesystem::copy_options::recursive);
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Core);
        Varnok::OrcaFriendController::Initialize();
        Varnok::OrcaOpponentController::Initialize();
        Varnok::EntityOrcaApply::Enable(true);
        Engine::Jobs::SetSynchronous(true);
    }
    void TearDown() override {
        Engine::Jobs::SetSynchronous(false);
        Varnok::OrcaFriendController::Exit();
        Varnok::OrcaOpponentController::Exit();
        SkillTest::TearDown();
    }

    // In frames of 20 ms, each with a pass of the crowds, and a look at it.
    template <class F>
    void Run(int milliseconds, F&& look) {
        // Time is rounded up to whole frames: 30 ms makes two.
        for (; milliseconds > 0; milliseconds -= 20) {
            Pass(20);
            for (auto* crowd :
                 {&Varnok::OrcaFriendController::Instance(), &Varnok::OrcaOpponentController::Instance()}) {
                bool isEmpty = true;
                crowd->ForEach([&](auto&) { isEmpty = false; });
                // A crowd without members gets no pass.
                if (isEmpty) continue;
                // In seconds, and the same 20 ms as the pass above.
                crowd->Schedule(0.02f);
                while (!crowd->TryComplete()) {  // it ends in its frame, however busy the machine is
                }
            }
            look();
        }
    }
    void Run(int milliseconds) {
        Run(milliseconds, [] {});
    }

    static Engine::Vector2 PlaceOf(Entity unit) { return Engine::Vector2(Get<Engine::LocalTransform>(unit).Position); }
    static float Distance(Entity one, Entity other) { return glm::distance(PlaceOf(one), PlaceOf(other)); }

private:
    static inline std::filesystem::path s_trees;
};
