/*
 * Checks how groups of attackers are queued, created and removed. The prototype is written as a
 * file, loaded through the address cache and baked into an entity by a convertor, and must be
 * there before the manager is initialized. Each tick then creates one queued group, and the
 * following frame lets the world catch up.
 */
#include "game/Fishery/Swarms/BoidAttack.h"

#include "engine/Assets/Content.h"
#include "engine/Ecs/Baking.h"
#include "engine/Files/Files.h"
#include "game/Basics/Assets/AddressCacheManager.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/game/Fishery/FisheryFixture.h"

using namespace Varnok;
using Engine::LocalTransform, Engine::SceneObject, Engine::Vector3;

namespace {

// Turns a loaded scene object into an entity and destroys the object, since only the baked entity
// is needed afterwards.
class Convertor : public EntityConvertor {
    bool ConvertEntity(const Engine::Ref<SceneObject>& object) override {
        Engine::Bake(EntityWorldManager::World(), *object);
        object->Destroy();
        return true;
    }
};

class BoidAttackTest : public Fishery {
protected:
    BoidAttackTest() {
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        // The name is made of the prefix, the number and the ending set below, so number 9 is
        // looked for as Cache9.xml. File, folder and parameters must all be in place before the
        // load.
        Engine::Files::Save(m_content / "Cache9.xml",
                            "<Object name='Attacker'><BoidAttackAuthoring/><SpeedAuthoring/><DieAuthoring/></Object>");
        Engine::Content::SetFolder(m_content.Path);
        AddressCacheManager::SetCacheParameters("Cache", ".xml");
        AddressCacheManager::LoadSync(9);
        SceneObject::Create("Water")->AddComponent<Convertor>();
        BoidAttackManager::Initialize();
    }
    ~BoidAttackTest() override {
        BoidAttackManager::Exit();
        AddressCacheManager::Clear();
        Engine::Content::SetFolder("");
    }
    // Sorted, so that the expectations do not depend on the order in which the world visits its
    // entities.
    static std::vector<int32_t> There() {
        std::vector<int32_t> ids;
        World().Each(BoidAttackManager::Desc().All<UniqueIDComponent>(),
                     [&](const UniqueIDComponent& id) { ids.push_back(id.identify); });
        std::ranges::sort(ids);
        return ids;
    }

private:
    TestFolder m_content;
};

}  // namespace

TEST_F(BoidAttackTest, AttackersComeOneGroupAFrameAndDieByTheirIds) {
    const auto node = SceneObject::Create("Node");
    node->SetPosition({400, 0, 0});
    BoidAttackManager::RegisterSpawnNode(node);
    const BoidAttackManager::Data data{.classifyID = 9, .liveTime = 60};
    BoidAttackManager::AddAttackers({data, {11, 12, 13}});
    BoidAttackManager::AddAttackers({data, {14}});
    // A group without IDs is refused with an error and takes up no turn in the queue.
    BoidAttackManager::AddAttackers({data, {}});
    EXPECT_THAT(Errors(), testing::ElementsAre(testing::HasSubstr("Add attackers parameter is invalid")));
    // Does not wait in the queue: 20 is there together with the first group, while 14 needs the
    // second tick.
    BoidAttackManager::CreateAttacker({20, data});
    BoidAttackManager::Tick();
    Frame();
    EXPECT_THAT(There(), testing::ElementsAre(11, 12, 13, 20));
    BoidAttackManager::Tick();
    Frame();
    EXPECT_THAT(There(), testing::ElementsAre(11, 12, 13, 14, 20));
    EXPECT_EQ(FishManager::GetFishCount(), 5);
    // The node stands at x 400, so whoever is beyond 300 has started near it and not at the
    // origin.
    World().Each(BoidAttackManager::Desc().All<LocalTransform>(),
                 [](const LocalTransform& place) { EXPECT_GT(place.Position.x, 300); });

    // The numbers 0 and 99 belong to nobody and must be passed over. The count falls from 5 to 3
    // at once, before any frame.
    BoidAttackManager::RemoveAttacker({12, 20, 0, 99});
    EXPECT_EQ(FishManager::GetFishCount(), 3) << "only those that exist";
    Frame();
    for (const int32_t id : {12, 20}) {
        const auto attacker = ElementCommonManager::GetElement(id);
        // Dying may take a while, so an attacker may still be found as long as it is marked for
        // it.
        EXPECT_TRUE(!attacker || World().Has<DieTag>(attacker->GetEntity())) << id;
    }
}
