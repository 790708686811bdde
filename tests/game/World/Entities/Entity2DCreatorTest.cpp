/*
 * Creates sprite entities, alone and in groups, and checks what they carry: a bar and a shadow as
 * children, size and draw order, place in a formation and id. The fixture writes the tables before
 * it starts the creator, and then makes an object with the materials. Tests that look at children
 * or at cleared scenes run a Frame() first, while group positions can be read straight after
 * creation. The last test plays many battles in a row to show that entities and ids don't pile up.
 */
#include "game/World/Entities/Entity2DCreator.h"

#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/SceneRefreshManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Tables/Config/TableFixture.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Creator = Entity2DCreator;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

namespace {

class Entity2DCreatorTest : public Battle {
protected:
    Entity2DCreatorTest() {
        // The row with id 5 is the one the tests name as shadowID. It is written before
        // Initialize() so that the creator finds it in place.
        m_tables.Write("EffectsDataConfig", R"([
{"id": 5, "effectStr": "shadow", "width": 2, "hight": 1}
])");
        m_tables.Write("BattleInGameDataConfig", "[]");
        Creator::Initialize();
        const auto object = Engine::SceneObject::Create("Materials");
        // The object stays inactive until its list is full, so the component becomes active with
        // all four materials in it.
        object->SetActive(false);
        const auto materials = object->AddComponent<Material2DAssistor>();
        for (const int32_t id : {1, 21, 22, 23}) materials->m_Materials.push_back({id, "", "Sprite", {}});
        object->SetActive(true);
    }
    ~Entity2DCreatorTest() override { Creator::Exit(); }
    TableFolder m_tables;
    const Material2DAssistor::DynamicParameter m_sheet{1, 8, 3, "CharacterPic/knight.png", 0};
};

}  // namespace

TEST_F(Entity2DCreatorTest, AUnitHasItsBarAndItsShadow) {
    Creator::Parameter unit;
    unit.dynamicMode = Creator::DynamicMode::Auto;
    unit.matrixParam = {2, {}, {3, 4, 0}};
    unit.layerParam = {.addLayer = true, .fix = 0.5f};
    unit.barParam = {true, HealthBarEntityCreator::BarType::Elite, {0, 2, 0}};
    unit.shadowID = 5;
    unit.shadowOffset = {0.5f, -1};
    unit.shadowScale = {0.25f, 0};
    // A zero in the first argument is refused with a null entity, although the rest of the
    // parameters are good enough for the knight below.
    EXPECT_TRUE(Creator::CreateEntity({0, 5}, m_sheet, unit).IsNull());
    const Entity knight = Creator::CreateEntity({3, 4}, m_sheet, unit);
    Frame();

    EXPECT_TRUE(World().Has<AFPropertyOriginComponent>(knight));
    EXPECT_TRUE(World().Has<ForceFlipTag>(knight) && World().Has<HealthUITag>(knight));
    EXPECT_EQ(World().Get<LayerAutoYZComponent>(knight).offset, 0.1f);
    const auto& look = World().Get<Engine::EntitySprite>(knight);
    EXPECT_EQ(look.Arrays->Meshes[size_t(look.Mesh)]->QuadSize(), Engine::Vector2(3, 4));
    EXPECT_EQ(look.Arrays->Materials[0]->RenderQueue, 3010);

    // The bar comes before the shadow, and this order is all the test has to tell them apart.
    const auto children = World().Buffer<Engine::Child>(knight);
    ASSERT_EQ(children.Size(), 2);
    const Entity bar = children[0].Value, shadow = children[1].Value;
    // A new bar starts full, at 1.
    EXPECT_EQ(World().Get<HPropertyHealthComponent>(bar).Value, 1);
    // The x and y are the shadowOffset given above, while the z is set by the creation and not by
    // the caller.
    EXPECT_EQ(World().Get<LocalTransform>(shadow).Position, Vector3(0.5f, -1, 6.2f));
    // The single scale is the x of shadowScale, and the 0 in its y doesn't flatten the shadow.
    EXPECT_EQ(World().Get<LocalTransform>(shadow).Scale, 0.25f);
    EXPECT_FALSE(World().Has<AFPropertyOriginComponent>(shadow));
    // Two below the 3010 of the unit, so the shadow is drawn first and lies under it.
    EXPECT_EQ(World().Get<Engine::EntitySprite>(shadow).Arrays->Materials[0]->RenderQueue, 3008);
}

TEST_F(Entity2DCreatorTest, AGroupStandsAboutItsCentreUntilTheSceneIsCleared) {
    Creator::Parameter group;
    group.fillMode = EBornPositionType::eCircumferenceEquality;
    group.matrixParam.position = {10, 0, 1};
    std::vector<Entity> made;
    // The callback runs before CreateEntities() returns, since made is read right after the call.
    // The tag it puts on the first entity is what spares that entity in the first clearing below.
    Creator::CreateEntities({1, 1}, 4, 2, m_sheet, group,
                            [&](Engine::CommandBuffer& commands, const std::vector<Entity>& entities) {
                                made = entities;
                                commands.Add<SceneSwitchDontDestroyTag>(entities.front());
                            });
    // Four units on a circle of radius 2 about (10, 0, 1) stand a quarter turn apart: angle 0
    // gives x 12, a quarter gives y 2, a half gives x 8 and three quarters give y -2. The z stays
    // that of the centre.
    const Vector3 places[] = {{12, 0, 1}, {10, 2, 1}, {8, 0, 1}, {10, -2, 1}};
    ASSERT_EQ(made.size(), 4u);
    for (size_t i = 0; i < 4; ++i) {
        EXPECT_EQ(World().Get<LocalTransform>(made[i]).Position, places[i]);
        // Ids run on in the order of creation, so the fourth unit has the id of the first plus 3.
        EXPECT_EQ(World().Get<UniqueIDComponent>(made[i]).identify,
                  World().Get<UniqueIDComponent>(made[0]).identify + int32_t(i));
    }
    // Clear() passes over entities that carry SceneSwitchDontDestroyTag, and ClearAll() takes them
    // too. Both are checked after a frame.
    SceneRefreshManager::Clear();
    Frame();
    EXPECT_EQ(World().Entities(Engine::All<BaseTag>()), std::vector{made[0]});
    SceneRefreshManager::ClearAll();
    Frame();
    EXPECT_FALSE(World().Exists(made[0]));
}

TEST_F(Entity2DCreatorTest, FiftyBattlesLeaveNothingBehind) {
    Creator::Parameter unit;
    unit.barParam.addBar = true;
    unit.shadowID = 5;
    std::vector<Entity> old;
    for (int battle = 0; battle < 50; ++battle) {
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        for (int i = 0; i < 20; ++i) {
            old.push_back(Creator::CreateEntity({2, 2}, m_sheet, unit));
            ElementCommonManager::RegisterEntity(9200 + i, old.back(), true);  // the same ids each time
        }
        Frame();
        // Each of the 20 units brings a bar and a shadow, which makes 20 * 3 = 60 entities.
        EXPECT_EQ(World().Count(Engine::All<BaseTag>()), 60);
        // Takes a unit together with its two children, so 60 becomes 57.
        ElementRemoveManager::RelatedRemove(old.back());
        for (int i = 0; i < 3; ++i) Frame();
        EXPECT_EQ(World().Count(Engine::All<BaseTag>()), 57);

        // Leaves a removal pending while the systems and the world go. From the second battle on,
        // the entity also belongs to a world that has ended long before.
        ElementRemoveManager::Remove(old.front());
        SystemGroupManager::RemoveSystem(SystemGroupManager::Classify::Battle);
        SystemGroupManager::RemoveSystem(SystemGroupManager::Classify::Core);
        EntityWorldManager::Exit();
        EXPECT_FALSE(EntityWorldManager::Exists() || EntityCommonManager::ExistEntity(old.front()));
        EntityCommonManager::CmdBuffer().Add<RemoveTag>(old.back());  // too late, and harmless
        EntityWorldManager::Initialize();
        EXPECT_EQ(World().Entities().size(), 1u);  // of the global parameters
        // The list keeps the handles of all battles so far, 1000 by the end, so a handle of the
        // first battle that came alive again in a later world would be caught here.
        for (const Entity entity : old) ASSERT_FALSE(World().Exists(entity));
        EXPECT_FALSE(ElementCommonManager::ExistElement(9200));
    }
    // An id left over from the battle before would have been reported as a repeated registration.
    EXPECT_THAT(Errors(), testing::ElementsAre());
}
