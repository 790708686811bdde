/*
 * Exercises tables, configs, asset handles, deep copies, id generators, integer pairs and
 * collection lookups. The table tests mostly share one path: Write puts a JSON file in place,
 * Reload makes the shared manager read it, and the lookups show how the raw columns were
 * converted. Write must therefore come before Reload. Errors are checked through captured log
 * lines, and taking them empties the capture.
 */
#include <thread>

#include "game/Basics/Assets/AddressAutoBinder.h"
#include "game/Basics/Containers/CloneUtils.h"
#include "game/Basics/Containers/CollectionsExtension.h"
#include "game/Basics/Containers/IDGenerator.h"
#include "game/Basics/Containers/IntPair.h"
#include "game/Basics/Containers/RecordManagers.h"
#include "game/Fishery/FisheryTables.h"
#include "game/Fishery/Weapons/PlayerSelfManager.h"
#include "game/World/Audio/AudioDataManager.h"
#include "game/World/Effects/PerformEvents.h"
#include "game/World/LegacyUI/UILayerDataManager.h"
#include "game/World/Lines/LineAtlas.h"
#include "game/World/Units/UnitTables.h"
#include "tests/game/Basics/Text/TextFixture.h"
#include "tests/game/World/Reload.h"

using namespace Varnok;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

using RecordTest = TextTest;

struct Node {
    std::string name;
    std::shared_ptr<Node> next;
    std::vector<std::shared_ptr<Node>> others;
    ENGINE_RECORD(Node, name, next, others)
};

class Config : public Engine::Counted, public IEntityConfig {
public:
    // The whole file is the id: "7" gives 7. A file that can't be read gives an empty Ref, while
    // text that doesn't begin with a number makes std::stoi throw.
    static Engine::Ref<Config> Load(const std::string& address) {
        const auto text = Engine::Content::Read(address);
        if (!text) return {};
        const auto config = Engine::Make<Config>();
        config->m_id = std::stoi(*text);
        return config;
    }
    int32_t UniqueID() const override { return m_id; }

private:
    int32_t m_id = 0;
};
class Configs : public EntityConfigManager<Configs, Config> {
    bool IsSingle() const override { return false; }
    std::string ConfigFilename() const override { return "Configs"; }
};

}  // namespace

TEST_F(RecordTest, TablesOfTheGameReadTheirRows) {
    Write("SpawnNode.json", R"~([{"id": 2, "offset": "5:(1,2);9:(3,4)"}])~");
    Reload<SpawnDataManager>();
    // 5.4 lies past the limit 5 and below 9, so the second offset counts. At 9 itself no limit is
    // left and the answer is zero.
    EXPECT_EQ(SpawnDataManager::Instance().GetOffset(2, 5.4f), Engine::Vector2(3, 4));
    EXPECT_EQ(SpawnDataManager::Instance().GetOffset(2, 9), Engine::Vector2());

    Write("Player.json", R"~([{"id": 0, "popularity": "5", "upgradeExp": "10,30"}])~");
    PlayerDataManager player;  // screens read the shared one in other tests
    player.InitInstance();
    int32_t before = 0;
    // 30 is the entry for level 2, and before receives the one below it. Exactly 10 points already
    // make level 2.
    EXPECT_EQ(player.GetUpgradeExp(2, before), 30);
    EXPECT_EQ(before, 10);
    EXPECT_EQ(player.GetExpLevel(10), 2);
    EXPECT_EQ(player.GetPopularLevel(5), -1);

    Write("TargetFindMode.json", R"~([{"id": 1, "targetID": 1, "findMode": 0, "priority": 4},
                                      {"id": 2, "targetID": 1, "findMode": 2, "priority": 6}])~");
    Reload<TargetFindDataManager>();
    // Both rows belong to target 1. The list has 4 from findMode 0 and -1 where no row gave a
    // value; the 6 of findMode 2 isn't in it.
    EXPECT_THAT(TargetFindDataManager::Instance().GetData(1)->Get(), ElementsAre(4, -1));

    Write("AttackUnit.json", R"~([{"id": 3, "pierce": 1, "onceMode": 2, "onceValid": 1, "maxValid": 9, "validLimit": 5,
        "hitLimit": 2, "impactCount": 1, "impactInterval": 0.25, "expend": 0, "distance": 2.5, "notes": "Harpoon"}])~");
    Reload<AttackUnitParameterManager>();
    const AttackUnitParameter* unit = AttackUnitParameterManager::Instance().GetData(3);
    EXPECT_EQ(PlayerSelfManager::IsExpendEnough({3}), PlayerSelfManager::JudgeResult::Succeed);
    EXPECT_EQ(PlayerSelfManager::IsExpendEnough({3, 4}), PlayerSelfManager::JudgeResult::UnitInvalid);
    ASSERT_TRUE(unit);
    // hitLimit 2 is below validLimit 5 and is raised to it; the interval 0.25 is stored times
    // 1000.
    EXPECT_EQ(unit->hitLimit, 5);
    EXPECT_EQ(unit->impactInterval, 250);
    EXPECT_EQ(unit->onceMode, OnceMode::Only);
    using Info = FisheryAttackInfoManager;
    EXPECT_EQ(Info::FindElement(Info::InfoType::AttackUnit, 3)->name, "Harpoon");

    // Ids of rows and of scenes are different things.
    Write("WeaponRatio.json", R"~([{"id": 1, "sceneID": 2, "ratioValue": 5, "uiLevel": 0, "uiHeight": 1.5},
                                   {"id": 2, "sceneID": 2, "ratioValue": 6, "uiLevel": 0, "uiHeight": 1.5}])~");
    Reload<WeaponRatioManager>();
    EXPECT_EQ(WeaponRatioManager::Instance().GetData(2)->Count(), 2);
    Write("LineAtlas.json", R"~([{"id": 7, "sceneID": 2, "lineName": "shore"},
                                 {"id": 2, "sceneID": 2, "lineName": "reef"}])~");
    Reload<LineAtlasManager>();
    // The lines keep the order of the file, not of the ids: row 7 comes before row 2.
    EXPECT_THAT(LineAtlasManager::Instance().GetData(2)->GetLines(), ElementsAre("shore", "reef"));

    Write("PerformEvent.json", R"~([{"id": 1, "triggerMode": " loop ", "operation": ">"}])~");
    Reload<PerformEventInfoManager>();
    PerformEventListenerSet::Initialize();
    // Drops what was logged so far, so the message checked below comes from the triggers.
    m_log.Take();
    PerformEventInfoManager::Instance().TriggerEvent(1, "now");
    PerformEventInfoManager::Instance().TriggerEvent(2, "now");
    EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("Perform trigger nonexistent event( 2 )...")));
    EXPECT_EQ(PerformEventInfoManager::Instance().GetData(1)->operation, PerformConditionOperation::GreaterThan);
}

TEST_F(RecordTest, ConfigsAreFoundByTheirUniqueId) {
    std::filesystem::create_directories(m_folder / "Configs");
    Write("Configs/a.asset", "7");
    Write("Configs/b.asset", "7");
    Write("Configs/c.asset", "8");
    EXPECT_EQ(Configs::Instance().GetConfig(8)->UniqueID(), 8);
    // Two of the files hold 7, and the second one met is reported.
    EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("EntityConfigManager repeat to add config: ")));
    EXPECT_FALSE(Configs::Instance().GetConfig(9));
}

TEST_F(RecordTest, AHandleIsHeldAsLongAsItsObject) {
    Write("Some.txt", "text");
    auto handle = Engine::Assets::LoadNow<Engine::TextAsset>("Some.txt");
    const Engine::Weak<Engine::TextAsset> asset(handle.Result());
    const auto object = Engine::SceneObject::Create("holder");
    AddressTextAssetBinder::Binding(object, handle);
    AddressTextAssetBinder::Binding({}, handle);
    // After this only the binding to object holds the asset. The empty holder above must not hold
    // it, or the last check would fail.
    handle.Release();
    EXPECT_TRUE(asset.Lock());
    object->Destroy();
    Frames(2);
    EXPECT_FALSE(asset.Lock());
}

TEST(CloneTest, ACopyHasItsOwnRecordsInTheSameShape) {
    const auto first = std::make_shared<Node>(), second = std::make_shared<Node>();
    first->name = "first";
    first->next = second;
    first->others = {second, nullptr};
    second->next = first;
    const std::shared_ptr<Node> copy = CloneUtils::Deep(first);
    EXPECT_NE(copy, first);
    EXPECT_NE(copy->next, second);
    // The ring closes inside the copy: a record met twice is copied once, so following next ends
    // instead of recursing for ever.
    EXPECT_EQ(copy->next->next, copy);
    EXPECT_EQ(copy->others[0], copy->next);
    EXPECT_EQ(copy->name, "first");
    // Each ring of shared pointers keeps itself alive, so one link in the original and one in the
    // copy must be cut.
    second->next = copy->next->next = nullptr;
}

TEST(IDGeneratorTest, RunsOfIdsAreUnbrokenOnAllThreads) {
    IntIDGenerator ids(100);
    std::vector<int32_t> runs[2];
    {
        // The closing brace joins this thread, so its run is complete before it is read.
        std::jthread other([&] { runs[0] = ids.GenerateIDs(1000); });
        runs[1] = ids.GenerateIDs(1000);
    }
    for (const auto& run : runs) EXPECT_EQ(run.back() - run.front(), 999);
    EXPECT_NE(runs[0].front(), runs[1].front());
    // Ids begin after the given 100: two runs of 1000 use 101 to 2100.
    EXPECT_EQ(ids.GenerateID(), 2101);
    EXPECT_TRUE(ids.GenerateIDs(-1).empty());
    // The next id is the one after this number, and it wraps from the largest int to the smallest.
    ids.SetNext(2147483647);
    EXPECT_EQ(ids.GenerateID(), -2147483647 - 1);
}

TEST(IntPairTest, OrderAndArithmetic) {
    EXPECT_NE(IntPair(1, 2), IntPair(2, 1));
    EXPECT_EQ(UIntPair(1, 2), UIntPair(2, 1));
    // Equal pairs need equal hashes, so the order must not count: 2 * 100000 + 1 here.
    EXPECT_EQ(UIntPair(1, 2).GetHashCode(), 200001);
    EXPECT_EQ(10 - IntPair(3, 4), IntPair(7, 6));
    EXPECT_EQ(IntPair(7, -8) / 2, IntPair(3, -4));
    // Division by zero is answered with a zero pair, whereas plain int division would be
    // undefined.
    EXPECT_EQ(IntPair(7, 8) / 0, IntPair());
    EXPECT_EQ(6.0f / IntPair(2, 3), Engine::Vector2(3, 2));
    EXPECT_EQ(IntPair(2, 3) * Engine::Vector3(1, 1, 9), Engine::Vector3(2, 3, 9));
}

TEST(CollectionsTest, AMissIsLoggedOrAnsweredByTheCaller) {
    LoggedLines log{LoggedLines::All};
    const std::map<std::string, int> map{{"a", 1}};
    EXPECT_EQ(CollectionsExtension::Get(std::vector<int>{1, 2}, 2), 0);
    EXPECT_EQ(CollectionsExtension::Get(std::vector<int>{1, 2}, -1), 0);
    EXPECT_EQ(CollectionsExtension::Get(map, "b"), 0);
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("Index '2' is out of list range."), HasSubstr("Index '-1'"),
                                        HasSubstr("Key 'b' is not exist.")));
    // Here the caller supplies the answer, as a value or as a function, so nothing is logged.
    EXPECT_EQ(CollectionsExtension::GetValueOrDefault(map, "b", 5), 5);
    EXPECT_EQ(CollectionsExtension::GetValueOrDefault(map, "b", [] { return 6; }), 6);
    EXPECT_EQ(log.Take().size(), 0u);
}
