/*
 * Puts a crowd into one picture and limits the draw calls it may cost, which holds only as long as
 * sprites are drawn together. The battle is filled and run for two frames, its sprites are
 * collected into one list, and a painter draws that list and counts.
 */
#include "engine/Render/EntitySprites.h"
#include "engine/Render/Painter.h"
#include "game/Rules/Look/DamageWords.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Battle/UnitFixture.h"

// With the tables of the game: a thousand units of all kinds in a fight, with bars, shadows, rings and numbers.
class DrawnCrowdTest : public UnitTest {};

TEST_F(DrawnCrowdTest, AThousandUnitsTakeFewDrawCalls) {
    using namespace Varnok;
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    Hero();
    Soldier(false, 500);
    for (const int32_t kind : {30001, 30002, 30003}) {
        auto order = Order(kind);
        order.bornCount = 170;
        order.bornRadius = 9;
        Monster(order);
    }
    // Units at full health may hide their bars, so they are hurt to get the bars drawn.
    World().Each(Engine::All<HealthComponent>(), [](HealthComponent& health) { health.current /= 2; });
    // Spreads the words over x from -10 to 9 and y from -5 to 4, and takes turns with three damage
    // types.
    for (int i = 0; i < 100; ++i)
        VK_Battle::WordMoveSystem::DoCreateWord({i % 20 - 10, i / 10 - 5, 0}, VK_Battle::DamageType(i % 3), 10 + i);
    Frame();
    Frame();

    Engine::SpriteList sprites;
    Engine::AddSprites(World(), sprites);
    Engine::Camera camera;
    camera.Size = 10;
    camera.Position = {0, 0, -100};
    Engine::Painter painter;
    painter.Begin({1280, 720});
    painter.Draw(sprites, camera);
    // Guards the limit below: an almost empty picture would pass it without proving anything.
    EXPECT_GE(sprites.Size(), 2500u);
    EXPECT_LE(painter.DrawCalls(), 30);
}
