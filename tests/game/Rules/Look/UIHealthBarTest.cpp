/*
 * Checks that a health bar ignores a limit of 0, and that with m_Scroll and m_Smooth set it
 * approaches new values over many frames.
 */
#include "game/Rules/Look/UIHealthBar.h"

#include "tests/engine/Scene/SceneFixture.h"

using UIHealthBarTest = SceneTest;

TEST_F(UIHealthBarTest, TheNumberRunsAndTheBarGlides) {
    const auto object = Engine::SceneObject::Create("Bar");
    const auto bar = object->AddComponent<Varnok::UIHealthBar>();
    bar->m_Image = object->AddComponent<Engine::Image>();
    bar->SetLimit(100);
    bar->SetLimit(0);  // no limit
    bar->ResetNumber();
    EXPECT_EQ(bar->m_Image->FillAmount(), 1);

    bar->m_Scroll = bar->m_Smooth = true;
    // Half the health at x = 8 is the goal; after 16 frames both fill and place must be on their
    // way, not there.
    bar->Synchronize({50, 100, {8, 0, 0}});
    Frames(16);
    EXPECT_LT(bar->m_Image->FillAmount(), 1);
    EXPECT_GT(bar->m_Image->FillAmount(), 0.5f);
    EXPECT_GT(object->Position().x, 4);
    Frames(64);
    EXPECT_EQ(bar->m_Image->FillAmount(), 0.5f);
    EXPECT_NEAR(object->Position().x, 8, 0.01f);
}
