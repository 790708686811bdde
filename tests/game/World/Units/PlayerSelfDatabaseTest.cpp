/*
 * Follows the static record of the player's own hero through a battle: before the world exists,
 * with a hero, after the world has ended and after its own exit. Position falls back to zero
 * whenever the entity or its matrix can't be read.
 */
#include "game/World/Units/PlayerSelfDatabase.h"

#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/EntityWorldManager.h"

using namespace Varnok;

TEST(PlayerSelfDatabase, FollowsItsHeroAndForgetsTheBattle) {
    using Player = PlayerSelfDatabase;
    EXPECT_EQ(Player::Position(), Engine::Vector3());
    EntityWorldManager::InitWorld();
    Player::SyncEntity(EntityWorldManager::World().Create());
    EXPECT_EQ(Player::Position(), Engine::Vector3());
    Engine::LocalToWorld place;
    place.Value[3] = {1, 2, 3, 1};
    EntityWorldManager::World().Add(Player::entity, place);
    EXPECT_EQ(Player::Position(), Engine::Vector3(1, 2, 3));
    EXPECT_EQ(Player::GetPlayerComponentData<Engine::LocalToWorld>().Value, place.Value);
    // The hero has no such component, so a default one comes back, with scale 1.
    EXPECT_EQ(Player::GetPlayerComponentData<Engine::LocalTransform>().Scale, 1);
    EntityWorldManager::Exit();
    EXPECT_TRUE(Player::ExistEntity());
    EXPECT_EQ(Player::Position(), Engine::Vector3());
    Player::Exit();
    EXPECT_FALSE(Player::ExistEntity());

    EXPECT_FALSE(Player::IsPlayer(-1));  // there is none yet
    Player::SyncJoystick({1e-9f, 0, 0});
    // A zero input doesn't replace the last direction, while even a tiny one counts.
    Player::SyncJoystick({});
    EXPECT_EQ(Player::joystickLast.x, 1e-9f);

    for (size_t level = 0; level < 60; ++level) Player::expPerLevel.Slot(level) = static_cast<int32_t>(level * 10);
    EXPECT_EQ(Player::expPerLevel[55], 550);
    // Levels past the end get the last of the 60 slots: 59 * 10.
    EXPECT_EQ(Player::expPerLevel[70], 590);
    Player::expPerLevel = {};
}
