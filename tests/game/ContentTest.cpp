/*
 * Checks that the game's template files give no findings: ElementsAre() without arguments matches
 * only an empty list.
 */
#include "engine/UI/DefaultTemplate.h"
#include "tests/engine/UI/ScreenFixture.h"

TEST_F(ScreenTest, AllTemplatesOfTheGameResolve) {
    EXPECT_THAT(Engine::CheckTemplateFiles(), testing::ElementsAre());
}
