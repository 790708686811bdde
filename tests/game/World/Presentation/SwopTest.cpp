/*
 * Sends fighters into the slots of others, first through the queue of SwopManager and then
 * directly through SwopEntityManager. AddSingleSwop() names a slot and an entity id and only
 * queues; Swop() carries the queue out, and each fighter takes slot and position from the SwopInfo
 * it gets. The managers are static, so the test empties them at the end.
 */
#include "engine/Scene/Scene.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Utilities/BaseEntityManager.h"
#include "game/World/Presentation/SwopManager.h"

using namespace Varnok;
using testing::ElementsAre;

namespace {

class Fighter final : public ISwopEntity {
public:
    int32_t GetSwopID() const override { return Slot; }
    void Swop(const SwopInfo& info) override {
        // Only the fighter that moves in takes the values; for another one the info changes
        // nothing.
        if (info.destEntity != this) return;
        Slot = info.srcSwopID;
        Object().SetPosition(info.srcPosition);
    }
    int32_t Slot = 0;
};

TEST(SwopTest, EntitiesTakeTheSlotsOfOthers) {
    EventDispatcher::Initialize();
    BaseEntityManager::Clear();  // ids begin with 1
    std::vector<std::string> events;
    EventDispatcher::AddEventListener(Events::DatabaseEvent::SwopEntityData, [&] { events.push_back("event"); });
    std::vector<Engine::Ref<Fighter>> fighters;
    for (uint32_t id = 1; id <= 3; ++id) {
        const auto object = Engine::SceneObject::Create("F" + std::to_string(id));
        object->SetPosition({static_cast<float>(id), 0, 0});
        const auto fighter = fighters.emplace_back(object->AddComponent<Fighter>());
        fighter->Slot = static_cast<int32_t>(id * 10);
        // The third fighter isn't entered, so the queue has to find it by its entity id 3.
        if (id < 3) SwopEntityManager::AddEntity(fighter, true);
    }
    SwopManager::AddSingleSwop(10, 2);
    // Slot 10 was already asked for by entity 2; the later request wins, as the checks below show.
    SwopManager::AddSingleSwop(10, 3);
    SwopManager::AddSingleSwop(0, 3);
    SwopManager::AddSingleSwop(99, 3);  // nobody stands there
    SwopManager::Swop([&] { events.push_back("ended"); }, true);
    EXPECT_FALSE(SwopManager::ExistSwops());
    // The callback runs before the event goes out.
    EXPECT_THAT(events, ElementsAre("ended", "event"));
    EXPECT_EQ(SwopEntityManager::GetEntity(10, true), fighters[2]);
    EXPECT_EQ(fighters[2]->Position(), Engine::Vector3(1, 0, 0));

    SwopEntityManager::Swop(10, 20, true);
    // The fighter has left slot 10 for 20 by now, so this call doesn't carry it on to 30.
    SwopEntityManager::Swop(10, 30, true);
    EXPECT_EQ(SwopEntityManager::GetEntity(20, true), fighters[2]);
    // The flag keeps two sides apart: slot 20 of the other side is empty.
    EXPECT_FALSE(SwopEntityManager::GetEntity(20, false));

    SwopEntityManager::Clear();
    EventDispatcher::Exit();
    Engine::Scenes::Reset();
}

}  // namespace
