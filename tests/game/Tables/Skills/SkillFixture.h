/*
 * Sets up a battle in which skills can be run and timed by hand. The behaviour trees are read as
 * text once per suite and parsed anew for each test, under an inactive root. Pass moves the clock,
 * tasks, managers and systems on together, while the runtimes of the tests write what happens into
 * one static string through Note; a test then takes that string with Notes and compares it.
 */
#pragma once

#include "engine/Core/MainThread.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/BehaviourTree/TreeFile.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/SkillBuffer.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Minds/UnitMinds.h"
#include "game/Tables/Skills/Definitions/SkillTable.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/Battle/UnitFixture.h"

// A skill whose runtimes note what they are asked to do.
struct NotedSkill : SkillConfig {
    // The name of the runtime comes from the table row, so one config type can drive different
    // registered test runtimes.
    std::string runtime;
    int32_t amount = 1, distance = 5, penetration = 0, beheads = 0, runCount = 0, lifeTime = 0;
    float fireInterval = 0;
    SKILL_KIND
};

// Units that can use skills, in a battle whose time the test moves on.
class SkillTest : public UnitTest {
protected:
    static void SetUpTestSuite() {
        for (const char* name : {"skill_ai", "skill_ai_common_amount", "skill_ai_empty"})
            s_trees[name] = Engine::Content::Read("Trees/" + std::string(name) + ".xml").value();
    }
    void SetUp() override {
        UnitTest::SetUp();
        Logic::MainManager::Reset();  // before the systems, who listen to events
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
        Logic::ActorManager::Instance = std::make_unique<Logic::ActorManager>();
        AI::ActorAIComponent::msAIResourceRoot = Engine::SceneObject::Create("AI");
        AI::ActorAIComponent::msAIResourceRoot->SetActive(false);
        std::vector<std::string> problems;
        for (const auto& [name, text] : s_trees)
            Trellisk::ReadTree(Engine::Xml::Parse(text), name, name, AI::ActorAIComponent::msAIResourceRoot.Get(),
                               problems);
        EXPECT_THAT(problems, testing::IsEmpty());
        s_notes.clear();
        s_time = 0;
    }
    void TearDown() override {
        // Minds go first, while the actor manager, the event manager and the world they may still
        // use exist.
        AI::UnitMinds::ClearAllAI();
        Logic::ActorManager::Instance->Clear();
        Logic::ActorManager::Instance.reset();
        Logic::MainManager::Reset();
        AI::ActorAIComponent::msAIResourceRoot = nullptr;
        UnitTest::TearDown();
        Engine::Tasks::ReleaseWaiting();
    }

    // In frames of 20 ms.
    void Pass(int milliseconds) {
        // Time is rounded up to whole frames: Pass(30) runs 2, Pass(0) none. s_time grows after a
        // frame, so what happens in the first frame after a reset is noted at 0.
        for (; milliseconds > 0; milliseconds -= 20, s_time += 20) {
            m_clock.Advance(0.02);
            Engine::Time::BeginFrame();
            Engine::MainThread::RunPosted();
            Engine::Tasks::RunDue();
            Logic::MainManager::Instance->Process();
            Frame();
            Logic::MainManager::Instance->LateUpdate();
        }
    }
    static Engine::Ref<Skill::BaseAIData> Mind(Entity unit) { return AI::AIManager::CreatePlainMind(unit); }

public:
    static void Note(const std::string& what) { s_notes += (s_notes.empty() ? "" : " ") + what; }
    // Reading empties the notes, so a second call tells only what came since the first.
    static std::string Notes() { return std::exchange(s_notes, {}); }
    static inline int s_time = 0;

protected:
    Engine::Time::Manual m_clock;

private:
    static inline std::map<std::string, std::string> s_trees;
    static inline std::string s_notes;
};
