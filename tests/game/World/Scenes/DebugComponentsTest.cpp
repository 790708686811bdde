/*
 * Runs the debug components and checks what they leave behind: entities in the world, a line in
 * the log, the text of a label and the object of the tool scene. The label hears of its unit
 * through EventDispatcher, which must be initialized before the label is made. The tool scene is
 * driven by a manual clock, since it depends on the time that passes.
 */
#include "game/World/Scenes/DebugComponents.h"

#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Startup/ToolDriver.h"
#include "game/World/Simulation/ToolManager.h"
#include "tests/game/World/Battle.h"
#include "tests/LogLines.h"

using namespace Varnok;
using Engine::SceneObject;

namespace {
class DebugComponentsTest : public Battle {};
}  // namespace

TEST_F(DebugComponentsTest, TheLoadOfTheCommandBufferComesAndGoes) {
    const auto remove = SceneObject::Create("Remove")->AddComponent<Engine::Button>();
    const auto object = SceneObject::Create("Load");
    // The object sleeps while its fields are filled, so the component finds count and button in
    // place when it wakes.
    object->SetActive(false);
    const auto load = object->AddComponent<DebugCmdBuffer>();
    load->m_EntityCount = 3;
    load->m_BtRemove = remove;
    object->SetActive(true);
    load->Start();
    load->Start();  // adds none
    EXPECT_EQ(World().Count(Engine::All<DebugDataTag>()), 3);
    remove->Invoke();
    // The entities need not be gone at once; the removal gets three frames.
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(World().Count(Engine::All<DebugDataTag>()), 0);
}

TEST_F(DebugComponentsTest, AMessageComesBackAndALabelFollowsItsUnit) {
    LogLines log;
    DebugProtobuf().Test();
    EXPECT_THAT(log.Take().back(), testing::ContainsRegex("First.*30.*18.* nID=100"));

    EventDispatcher::Initialize();
    const auto label = SceneObject::Create("Label");
    const auto text = label->AddComponent<Engine::Text>();
    const auto state = label->AddComponent<UIDebugState>();
    const auto change = [](uint32_t id) {
        EventDispatcher::TriggerEvent(Events::DebugEvent::ChangeState, id, "Rush");
        // Id 0 is sent along with every change: a label without a unit must not take it for its
        // own. The suffix keeps the argument a uint32_t like the id above.
        EventDispatcher::TriggerEvent(Events::DebugEvent::ChangeState, 0u, "Rush");
    };
    change(7);
    EXPECT_EQ(text->GetText(), "");
    state->Initialize(7);
    change(8);
    EXPECT_EQ(text->GetText(), "");
    change(7);
    EXPECT_EQ(text->GetText(), "7 Rush");
}

TEST_F(DebugComponentsTest, AToolSceneGetsItsToolsUnlessItEndsBefore) {
    Engine::Time::Manual time;
    for (const bool endsBefore : {true, false}) {
        const auto object = SceneObject::Create("Tool");
        object->AddComponent<ToolDriver>()->initDelay = 1000;
        // Steps of 0.02 seconds make 1.4 seconds of the first 70 frames, too early for the tools,
        // and 3 seconds with the 80 that follow.
        const auto pass = [&](int frames) {
            for (int i = 0; i < frames; ++i) {
                time.Advance(0.02);
                Engine::Frame::Run();
            }
        };
        pass(70);
        EXPECT_TRUE(ToolManager::IsTool());
        EXPECT_FALSE(SceneObject::FindActive("ToolGo"));
        // Destroying the driver while it waits must call off the creation of the tools.
        if (endsBefore) object->DestroyNow();
        pass(80);
        EXPECT_EQ(static_cast<bool>(SceneObject::FindActive("ToolGo")), !endsBefore);
    }
    // The tool mode is static and outlasts the scene, so it is switched off for the tests that
    // follow.
    ToolManager::Off();
}
