/*
 * Checks how content becomes entities: cached prototypes, converted objects, sub scenes and named
 * values on objects. A template maker turns addresses such as "Reef 3" into two objects, and the
 * baker writes the z of each into a Depth. Depths() therefore counts 2 for every reef in the
 * world, which tells whether content arrived or went. Tables and storers enter themselves when
 * their object wakes and leave when it is destroyed.
 */
#include "engine/Assets/Assets.h"
#include "engine/Scene/Frame.h"
#include "game/World/Simulation/DataStorers.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::SceneObject;
using testing::ElementsAre;

namespace {

struct Depth {
    int Value = 0;
};
class DepthAuthoring : public Authoring {};
// The authoring component holds no values of its own; the depth comes from the object's local
// position, so it shows which template an entity was made from.
const Engine::Baker<DepthAuthoring> s_depth([](const DepthAuthoring& from, Engine::World& world, Entity to) {
    world.Add(to, Depth{static_cast<int>(from.Object().LocalPosition().z)});
});

// "Reef 3" is a template with an object of depth 3 and one of depth 1 below it.
class ContentTest : public Battle {
protected:
    ContentTest() {
        // The maker stays for the whole process, so the static variable adds it for the first test
        // only; its value is of no use.
        [[maybe_unused]] static const bool once = [] {
            Engine::Assets::AddTemplateMaker([](const std::string& address) -> Engine::Ref<Engine::Template> {
                // An empty result means the address isn't one of ours, as with "Nothing" below.
                if (!address.starts_with("Reef ")) return {};
                const std::string text = "<Object name='Reef' position='0,0," + address.substr(5)
                                         + "'><DepthAuthoring/><Object name='Coral' position='0,0,1'><DepthAuthoring/>"
                                           "</Object></Object>";
                return Engine::Template::Read(Engine::Xml::Parse(text), address);
            });
            return true;
        }();
    }
    static int Depths() { return World().Count(Engine::All<Depth>()); }
};

}  // namespace

// The template's text names this component, so it has to be known by name.
ENGINE_REGISTER(DepthAuthoring, Authoring);

TEST_F(ContentTest, PrototypesEnterTheCacheAndAreCopied) {
    const auto object = SceneObject::Create("Cache");
    const auto cache = object->AddComponent<EntityConvertCacheController>();
    // Besides the good entry there is one without an address, a second one for id 7 and one whose
    // address yields nothing.
    cache->elements = {{7, "Reef 3"}, {8, ""}, {7, "Reef 5"}, {9, "Nothing"}};
    const Entity holder = Engine::Bake(World(), *object);
    const Engine::SystemRow rows[] = {Engine::SystemRow::Of<EntityConvertCacheSystem>("FirstSystemGroup")};
    EntityWorldManager::Systems().Attach(rows);
    Frame();
    // The holder only carries the list and goes once it is read. The prototypes exist, but
    // ordinary queries don't count them.
    EXPECT_FALSE(World().Exists(holder));
    EXPECT_EQ(Depths(), 0);

    bool exist;
    const Entity origin = EntityConvertManager::GetEntity(7, exist);
    EXPECT_TRUE(exist && World().Has<EntityOriginTag>(origin));
    // The copy has depth 3, so the first entry for id 7 was kept and "Reef 5" dropped. The object
    // below is copied too, which makes 2.
    EntityConvertCacheManager::InstantiateCache(
        7, [](Engine::World& world, Entity copy) { EXPECT_EQ(world.Get<Depth>(copy).Value, 3); });
    EXPECT_EQ(Depths(), 2);
    // Takes away what was logged so far, so that the next check sees only the message about id 8.
    Errors();
    EntityConvertCacheManager::InstantiateCache(8, [](Engine::World&, Entity) { FAIL(); });
    EXPECT_THAT(Errors(), ElementsAre("EntityConvertCacheManager instantiate unadded cache: 8"));

    EXPECT_FALSE(EntityConvertManager::AutoDestroyConvertEntity(SceneObject::Create("Fish")));
    // The convertor that came last is asked; without one nothing is converted.
    const auto scene = SceneObject::Create("SubScene");
    scene->AddComponent<SubScene>();
    scene->AddComponent<SubSceneConvertController>();
    const auto fish = SceneObject::Create("Fish");
    fish->AddComponent<DepthAuthoring>();
    EXPECT_TRUE(EntityConvertManager::AutoDestroyConvertEntity(fish));
    EXPECT_EQ(Depths(), 3);
    // What was converted belongs to its sub scene and goes with it; the 2 copies from the cache
    // stay.
    scene->DestroyNow();
    EXPECT_EQ(Depths(), 2);
    EXPECT_FALSE(EntityConvertManager::ConvertEntity(fish));
}

TEST_F(ContentTest, ASubSceneIsThereAsLongAsItsLoader) {
    const auto table = [](std::vector<SubSceneController::Scene> scenes) {
        const auto object = SceneObject::Create("Table");
        // Asleep until its list is filled, since the table enters its scenes when it wakes.
        object->SetActive(false);
        object->AddComponent<SubSceneController>()->m_SubScenes = std::move(scenes);
        object->SetActive(true);
        return object;
    };
    // Both tables name id 1, and the one that comes first keeps it.
    const auto first = table({{1, "Reef 3"}}), second = table({{1, "Reef 4"}, {2, "Reef 5"}});
    const auto load = [](int32_t id) {
        const auto object = SceneObject::Create("Loader");
        object->AddComponent<SubSceneLoader>()->m_SubID = id;
        // Loading is spread over frames, so the loader gets a few before anything is counted.
        for (int i = 0; i < 4; ++i) Engine::Frame::Run();
        return object;
    };
    const auto loader = load(1);
    ASSERT_EQ(Depths(), 2);
    EXPECT_EQ(World().Snapshot<Depth>().size(), 2u);
    loader->DestroyNow();
    EXPECT_EQ(Depths(), 0);

    first->DestroyNow();  // and its own records only
    EXPECT_THAT(Errors(), ElementsAre());
    load(2);
    EXPECT_EQ(Depths(), 2);
    // Id 1 was the first table's and went with it; the second table's record for it doesn't step
    // in.
    load(1);
    EXPECT_THAT(Errors(), ElementsAre("SubSceneManager can't find the scene: 1"));
}

TEST_F(ContentTest, NamedValuesAreFoundOnce) {
    const auto object = SceneObject::Create("Effect");
    object->SetActive(false);
    const auto flags = object->AddComponent<BooleanDataStorer>();
    // The same name twice: the first value, true, stays and the second is reported.
    flags->m_Datas = {{true, "Gently"}, {false, "Gently"}};
    const auto ranges = object->AddComponent<RangeDataStorer>();
    ranges->m_Datas = {{"Gently", {2, 15}}};
    const auto curves = object->AddComponent<CurveDataManager>();
    // Two keys: value 1 at time 0 and value 3 at time 1. Asked for time 2, beyond the last key,
    // the curve stays at 3.
    curves->m_CurveDatas = {{4, {{0, 1, 0, 0}, {1, 3, 0, 0}}, {}}};
    object->SetActive(true);

    EXPECT_TRUE(flags->FindIdentifier("Gently"));
    EXPECT_FALSE(flags->FindIdentifier(""));
    EXPECT_THAT(Errors(), ElementsAre("Effect duplicate boolean data: Gently"));
    Engine::Vector2 range;
    EXPECT_TRUE(ranges->FindData("Gently", range));
    EXPECT_EQ(range, Engine::Vector2(2, 15));
    ASSERT_TRUE(CurveDataManager::GetCurveData(4));
    EXPECT_EQ(CurveDataManager::GetCurveData(4)->curve.Evaluate(2), 3);
    // The curves are found through a static lookup, which must forget them together with their
    // object.
    object->DestroyNow();
    EXPECT_FALSE(CurveDataManager::GetCurveData(4));
}
