/*
 * Moves the hero through the flash system, one real frame per jump: a stick direction and a
 * FlashTag go in, and his position after the frame is compared.
 */
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Rules/Look/Disable.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Battle/UnitFixture.h"

namespace {

using Engine::Vector3;

class FlashTest : public UnitTest {};

TEST_F(FlashTest, AHeroJumpsOnceWhereHeIsSteeredAndNeverIntoAWall) {
    Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
    const Entity hero = Hero();
    World().Add(hero, VK_Battle::FlashComponent{.flashDistrance = 6});
    const auto jump = [&](Vector3 stick) {
        Varnok::PlayerSelfDatabase::joystickLast = stick;
        World().Get<Engine::LocalTransform>(hero).Position = {0, 0, 0};
        World().Add<VK_Battle::FlashTag>(hero);
        Frame();
        return Get<Engine::LocalTransform>(hero).Position;
    };
    EXPECT_EQ(jump({0, 0, 0}).x, 6);
    EXPECT_EQ(jump({0, 3, 0}).y, 6);

    // The wall covers x from 4 to 7, so a jump of 6 would end inside it; the hero must come out
    // behind it, at 9.1.
    Varnok::EntityWorldManager::m_MainRectObstacles = {{{4, -3}, {7, 3}, {0, 0}}};
    EXPECT_FLOAT_EQ(jump({1, 0, 0}).x, 9.1f);

    World().Add<VK_Battle::DisableTag>(hero);
    EXPECT_EQ(jump({1, 0, 0}).x, 0);
    // The obstacles are static and would stay for the next test.
    Varnok::EntityWorldManager::m_MainRectObstacles.clear();
}

}  // namespace
