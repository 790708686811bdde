/*
 * Gives UI tests a canvas to build on and a simulated player to act on it. The constructor selects
 * the project's own content folder and makes the root; Show then parses XML and clones the result
 * below that root.
 */
#pragma once

#include "engine/Assets/Content.h"
#include "engine/Scene/Template.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Driver.h"
#include "engine/UI/Pointer.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/ProjectRoot.h"

// A screen of 1920 x 1080 pixels, and a player.
class ScreenTest : public SceneTest {
protected:
    ScreenTest() {
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Engine::Canvas::SetScreenSize({1920, 1080});
        Root = Engine::SceneObject::Create("UIRoot");
        Root->AddComponent<Engine::Canvas>();
    }
    // Pointer state is static, so without this a focus or touch would reach into the next test.
    ~ScreenTest() override { Engine::Pointers::Reset(); }

    // Places what a template describes; mistakes in it fail the test.
    Engine::Ref<Engine::SceneObject> Show(const char* xml) {
        const auto source = Engine::Template::Read(Engine::Xml::Parse(xml), "test");
        EXPECT_THAT(source->Problems(), testing::IsEmpty());
        // Just the first root is cloned, so the XML needs one outermost element.
        const auto shown = Engine::Clone(*source->Roots().front(), Root.Get());
        shown->SetName(source->Roots().front()->Name());
        return shown;
    }

    Engine::Ref<Engine::SceneObject> Root;
    Engine::Driver Player;
};
