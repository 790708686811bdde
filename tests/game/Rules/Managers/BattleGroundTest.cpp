/*
 * Tests the ground of a battle and those who move on it: where monsters come from, areas that hold
 * units in, endless maps, obstacles, cameras, the hero's steps and the targets of units. Much of
 * this lives in static state, above all the obstacles and the move range of EntityWorldManager,
 * which map and warning managers fill and the movement checks read. The fixture therefore clears
 * it before and after a test, and tests that change other statics put them back themselves.
 */
#include "engine/App/WorldView.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/UI/Canvas.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/Managers/MapManager.h"
#include "game/Rules/Managers/MapTiles.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Managers/SpawnNodes.h"
#include "game/Rules/Managers/WarningManager.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Battle/UnitFixture.h"
#include "tests/ProjectRoot.h"

using namespace Varnok;
using Engine::SceneObject, Engine::Vector2, Engine::Vector3, Engine::Vector4;

namespace {

class BattleGroundTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        EventDispatcher::Initialize();
        EntityWorldManager::m_MainRectObstacles.clear();
        EntityWorldManager::ms_MoveRange.InitClear();
    }
    // The managers let go of their nodes and areas while the scene and the events still exist; the
    // base fixture, which was set up first, is taken down last.
    void TearDown() override {
        SpawnNodeManager::Exit();
        WarningManager::Clear();
        EntityWorldManager::m_MainRectObstacles.clear();
        EntityWorldManager::ms_MoveRange.InitClear();
        Engine::Scenes::Reset();
        EventDispatcher::Exit();
        UnitTest::TearDown();
    }
    template <class T>
    static Engine::Ref<T> Place(const char* name, Vector3 position, SceneObject* parent = nullptr) {
        const auto object = SceneObject::Create(name, parent);
        // The object is switched off before the component is added, so that a caller can fill in
        // fields before it becomes active.
        object->SetActive(false);
        object->SetLocalPosition(position);
        return object->AddComponent<T>();
    }
    static void Node(Spawn::Direction direction, Vector3 position) {
        const auto node = Place<SpawnNode>("Node", position);
        node->m_Direction = direction;
        // Switched on last, when direction and place are already set for whoever reads them on
        // activation.
        node->Object().SetActive(true);
    }
};

TEST_F(BattleGroundTest, MonstersComeFromWhereTheirRowSays) {
    using Mode = Spawn::SpawnMode;
    using Way = Spawn::Direction;
    const Vector3 given(2, 7, 1);
    // Without any node there is no place to give, and the given one isn't used as a substitute.
    EXPECT_FALSE(SpawnNodeManager::FindSpawnPosition(Mode::FullScreen, Way::Up, given));
    Node(Way::Left, {-30, 130.7f, 0});
    Node(Way::Right, {30, -60, 0});
    Node(Way::Right, {99, 99, 0});  // too late

    // LeftHalfScreen goes by its own side and pays no heed to the direction, while
    // RelativeDirection needs a node of just that direction and gives nothing for Up. The middle
    // modes keep the node's x but not its height: 130.7 becomes 104 and -60 becomes -52.
    // AbsolutePosition returns what it was given.
    const struct {
        Mode From;
        Way To;
        std::optional<Vector3> Place;
    } cases[] = {{Mode::LeftHalfScreen, Way::Up, Vector3(-30, 130.7f, 0)},
                 {Mode::RelativeDirection, Way::Right, Vector3(30, -60, 0)},
                 {Mode::RelativeDirection, Way::Up, std::nullopt},
                 {Mode::LeftHalfMiddleScreen, Way::Up, Vector3(-30, 104, 0)},
                 {Mode::RightHalfMiddleScreen, Way::Up, Vector3(30, -52, 0)},
                 {Mode::AbsolutePosition, Way::Up, given},
                 {Mode::RunningMid, Way::Up, Vector3(140, -5.75f, 0)}};
    for (const auto& [mode, way, place] : cases)
        EXPECT_TRUE(SpawnNodeManager::FindSpawnPosition(mode, way, given) == place) << Engine::ToText(mode);
}

TEST_F(BattleGroundTest, AnAreaHoldsEverybodyUntilWhoBroughtItDies) {
    Write("EffectsDataConfig", R"([
{"id": 5, "effectStr": "post", "width": 1, "hight": 1, "horizontal": 1, "vertical": 1, "colliderInGameType": "None"}
])");
    // Posts that are marked for release may still exist for a while, so they are left out of the
    // count.
    const auto posts = [] { return World().Count(Engine::All<Direction2DComponent>().None<ReleaseTag>()); };
    WarningElement warning;
    warning.parameter.bUseWarningPos = true;
    warning.parameter.areaType = Spawn::RangeType::Rectangle;
    warning.parameter.effectID = 5;
    warning.parameter.areaSize = {20, 10, 0};
    const int32_t first = WarningManager::WarningBegin(warning);
    const Entity boss = World().Create();
    World().Add(boss, WarningBindComponent{first});
    Frame();
    EXPECT_EQ(posts(), 2 * 7 + 2 * 6);
    // The area lies around the origin, so a size of 20 by 10 reaches 10 to either side and 5 up
    // and down.
    EXPECT_EQ(EntityWorldManager::ms_MoveRange.mMoveRange, Vector4(-10, -5, 10, 5));

    // The next one takes its place.
    warning.parameter.areaType = Spawn::RangeType::LeftRight;
    const int32_t second = WarningManager::WarningBegin(warning);
    EXPECT_EQ(second, first + 1);
    // Beginning another warning ends the first: the boss loses its binding to it, and the old
    // posts go. Two frames leave time for this before the count.
    for (int i = 0; i < 2; ++i) Frame();
    EXPECT_FALSE(World().Has<WarningBindComponent>(boss));
    EXPECT_EQ(posts(), 2 * 6);

    // A number that belongs to no warning must leave the running one as it is.
    WarningManager::WarningEnd(-1);
    EXPECT_EQ(EntityWorldManager::ms_MoveRange.mType, MoveRange::RangeType::LeftRight);
    WarningManager::WarningEnd(second);
    EXPECT_EQ(EntityWorldManager::ms_MoveRange.mType, MoveRange::RangeType::Unknown);

    // A wave may end before its boss has come, while the world goes on.
    WarningManager::WarningBegin(warning);
    Frame();
    EXPECT_EQ(posts(), 2 * 6);
    // Clear has to remove the posts and open the range by itself, without a WarningEnd before it.
    WarningManager::Clear();
    for (int i = 0; i < 2; ++i) Frame();
    EXPECT_EQ(posts(), 0);
    EXPECT_EQ(EntityWorldManager::ms_MoveRange.mType, MoveRange::RangeType::Unknown);
}

TEST_F(BattleGroundTest, AnEndlessGroundKeepsUpWithTheCameraAndItsObstaclesStay) {
    const auto camera = SceneObject::Create("Camera");
    camera->AddComponent<Engine::CameraView>();
    camera->AddComponent<CameraMain>();
    const auto root = SceneObject::Create("BackGroundCanvas");
    root->SetActive(false);
    root->AddComponent<Engine::Canvas>()->SetRenderSpace(Engine::Canvas::Space::World);
    const auto tile = SceneObject::Create("Tile", root.Get());
    tile->AddComponent<Engine::Image>();
    const auto loop = tile->AddComponent<MapLoopScript>();
    loop->width = loop->hight = 10;
    // The tile leaps by 20, twice its size of 10, as soon as the camera is 10 away from its
    // middle.
    loop->moveWidth = loop->moveHight = 20;

    MapConfig map;
    map.obstacles = {{1, 1, 2, 2}};
    map.obstaclesByFriend = {{3, 3, 4, 4}};
    EXPECT_TRUE(MapManager::Initialize(map).Result());
    // Moves the camera and runs a frame, as the tile only reacts within one.
    const auto go = [&](Vector3 place) {
        camera->SetPosition(place);
        Engine::Frame::Run();
        return Engine::Rectangle::Of(*tile)->AnchoredPosition();
    };
    const Vector2 start = Engine::Rectangle::Of(*tile)->AnchoredPosition();
    EXPECT_EQ(go({9.9f, 0, 0}), start);
    EXPECT_EQ(go({10, 0, 0}), start + Vector2(20, 0));
    // Both axes are judged on their own: x = 5 brings the tile back from the right while y = -12
    // sends it down.
    EXPECT_EQ(go({5, -12, 0}), start + Vector2(0, -20));
    EXPECT_EQ(go({5, 0, 0}), start);  // nothing new here
    const auto& obstacles = EntityWorldManager::m_MainRectObstacles;
    // Two obstacles for each of the three places where the tile has been. Coming back to the first
    // place adds none, or the list would grow for as long as the hero walks to and fro.
    ASSERT_EQ(obstacles.size(), 6u);
    EXPECT_FALSE(obstacles[0].Blocks(false));
    EXPECT_TRUE(obstacles[0].Blocks(true));
    // In each pair the obstacle from obstaclesByFriend comes first, so index 3 is the ordinary one
    // of the second place: its corner (1, 1) moved by 20 to the right.
    EXPECT_EQ(obstacles[3].Min, start + Vector2(21, 1));
}

// Chests and elites appear anywhere around the hero, and he leaps.
TEST_F(BattleGroundTest, OnNoMapAnythingEndsWhereTheHeroCantGo) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    DataConfig::ClearDatConfigHandle();
    ASSERT_TRUE(Engine::Assets::LoadSceneNow("Varnok"));
    // Explores a map on foot from the origin, then tries a grid of places and counts those that
    // end up where no walk leads.
    const auto check = [](const auto& maps) {
        for (const auto& map : maps.values) {
            // With no obstacles nothing can be cut off, and the search would only cost time.
            if (map->obstacles.empty() && map->obstaclesByFriend.empty()) continue;
            // Maps are tried one after another in the same test, so the obstacles of the last one
            // have to go first.
            EntityWorldManager::m_MainRectObstacles.clear();
            EXPECT_TRUE(MapManager::Initialize(*map).Result());

            // The walk may go further out than the places tried, so that a place within 36 can
            // also be reached by a detour outside. Far also ends the search on a map without
            // borders.
            constexpr int Far = 60, Around = 36;
            std::set<std::pair<float, float>> known;
            std::vector<Vector3> ways{{}};
            // The list grows while it is walked through, which makes this a breadth-first search.
            // An index stays valid when push_back moves the elements; an iterator would not.
            for (size_t i = 0; i < ways.size(); ++i)
                for (const Vector3& step : {Vector3(1, 0, 0), Vector3(-1, 0, 0), Vector3(0, 1, 0), Vector3(0, -1, 0)}) {
                    const Vector3 wanted = ways[i] + step;
                    Vector3 next = wanted;
                    // CheckMovePosition may let the hero slide and still report success, so a step
                    // counts only if it ends exactly where it was meant to. The place is noted as
                    // known last, after the other conditions hold.
                    if (PlayerMaker::CheckMovePosition(ways[i], next, 0.9f, PlayerMaker::msOffsetHegiht)
                        && next == wanted && glm::length(next) < Far && known.emplace(next.x, next.y).second)
                        ways.push_back(next);
                }
            const auto isReached = [&](Vector3 place) {
                // The search knows only whole steps while a place pushed out of an obstacle can
                // lie between them, so being near a reached point is enough.
                constexpr float Reach = 3;
                return std::ranges::any_of(ways, [&](Vector3 way) { return glm::distance(way, place) < Reach; });
            };
            int lost = 0;
            for (int x = -Around; x <= Around; x += 2)
                for (int y = -Around; y <= Around; y += 2) {
                    Vector3 place(x, y, 0);
                    // Moves the place out of any obstacle it lies in, so what is judged is the
                    // corrected place and not the one from the grid.
                    EntityWorldManager::ModifyPostionByObsacles(place, 1);
                    lost += !isReached(place);
                }
            EXPECT_EQ(lost, 0) << map->title;
        }
    };
    check(DataConfig::Get<MapDataConfig>());
    check(DataConfig::Get<CollectMapDataConfig>());
    check(DataConfig::Get<ArenaMapDataConfig>());
    check(DataConfig::Get<VarnokMapDataConfig>());
    check(DataConfig::Get<TrialBattleMapDataConfig>());
}

TEST_F(BattleGroundTest, TheStickMovesTheCameraOfAnArenaAsFarAsItGoes) {
    using VK_Base::InGamingData;
    Engine::Time::Manual clock;
    const auto camera = SceneObject::Create("Camera");
    camera->SetPosition({100, 50, -10});
    camera->AddComponent(*Engine::Classes::Find("ArenaCameraController"));
    const MapType usual = InGamingData::mMapType;
    InGamingData::mMapType = MapType::Arena;
    // Holds the stick for 200 frames of 0.02 seconds, four seconds in all, which is long enough
    // for the camera to come to its limit.
    const auto steer = [&](Vector3 stick) {
        PlayerSelfDatabase::joystickDir = stick;
        for (int i = 0; i < 200; ++i) {
            clock.Advance(0.02);
            Engine::Frame::Run();
        }
        return camera->Position();
    };
    EXPECT_EQ(steer({1, 1, 0}), Vector3(100, 50, -10)) << "the battle hasn't begun";
    InGamingData::msBattleState = EBattleState::eStarted;
    // The camera gets 10 away from its start to the side and 15 upwards: 100 + 10 and 50 + 15. It
    // nears the limit gradually, hence the tolerance.
    EXPECT_LT(glm::distance(steer({1, 1, 0}), {110, 65, -10}), 0.1f);
    // A stick without an upward part leaves the height of 65 as it was.
    EXPECT_LT(glm::distance(steer({-1, 0, 0}), {90, 65, -10}), 0.1f);
    // The fixture doesn't reset these statics, and a later test would find an arena with its
    // battle begun.
    PlayerSelfDatabase::joystickDir = {};
    InGamingData::mMapType = usual;
    InGamingData::msBattleState = {};
}

TEST_F(BattleGroundTest, TheHeroSlidesAlongWhatIsInHisWay) {
    // The second obstacle is Open: it stops monsters but not the hero, who walks into it below.
    EntityWorldManager::m_MainRectObstacles = {{{4, -1}, {6, 1}, {0, 0}}, {{-6, -1}, {-4, 1}, {0, RectObstacle::Open}}};
    EntityWorldManager::ms_MoveRange = {MoveRange::RangeType::Rectangle, {-10, -10, 10, 10}, 0, {}};
    // A blocked step gives up only the axis that is in the way, so at the right border x stays at
    // 8.9 while y still goes to 4. With both axes blocked the call returns false and leaves the
    // wanted place in the result, so a caller must look at the return value before using it.
    const struct {
        const char* Name;
        Vector2 From, To, Ends;
        bool Moves;
    } cases[] = {{"free", {0, 0}, {1, 2}, {1, 2}, true},
                 {"out of an obstacle", {2.9f, 0}, {3.5f, 0}, {3, 0}, true},
                 {"through one for monsters", {-3, 0}, {-5, 0}, {-5, 0}, true},
                 {"along the right border", {8.9f, 3}, {9.5f, 4}, {8.9f, 4}, true},
                 {"into a corner", {8.9f, 8.9f}, {9.5f, 9.5f}, {9.5f, 9.5f}, false}};
    for (const auto& [name, from, to, ends, moves] : cases) {
        constexpr float Feet = 1.5f;
        // The hero's position is 1.5 above his feet, and obstacles and borders are tested at the
        // feet. The depth of 3 goes in to show that it comes back as 0.
        Vector3 result(to.x, to.y + Feet, 3);
        EXPECT_EQ(PlayerMaker::CheckMovePosition({from.x, from.y + Feet, 3}, result, 0.9f, Feet), moves) << name;
        EXPECT_EQ(result, Vector3(ends.x, ends.y + Feet, 0)) << name;
    }
}

TEST_F(BattleGroundTest, TheHeroWalksAsHeIsSteeredAndCommandsHisSoldiers) {
    Hero();  // the account gets one
    PlayerSelfDatabase::heroID = 10001;
    SceneObject::Create("PlayerMaker")->AddComponent<PlayerMaker>();
    ASSERT_TRUE(PlayerMaker::CreatePlayer());
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    World().Get<SpeedComponent>(PlayerMaker::PlayerEntity()).currentMove = 4;
    Engine::Time::Manual time;
    // A quarter of a second at the speed of 4 set above makes one unit a call.
    const auto walk = [&] {
        time.Advance(0.25);
        Engine::Frame::Run();
        return Vector2(PlayerMaker::PlayerPosition());
    };
    const Vector2 start = walk();
    EventDispatcher::TriggerEvent(Events::JoystickEvent::Movement, {0, 0.5f, 0});
    // The stick is pushed only halfway, yet he goes the full unit: it gives the direction and not
    // the speed.
    EXPECT_EQ(walk(), start + Vector2(0, 1));
    EventDispatcher::TriggerEvent(Events::JoystickEvent::Stop);
    // Still one unit from the start, as nothing was added after the stop.
    EXPECT_EQ(walk(), start + Vector2(0, 1));
    EXPECT_FALSE(PlayerMaker::mbMoving);

    SoldierManager::SetCommandMode(CommandMode::Free);
    EXPECT_TRUE(VK_Base::InGamingData::changeFormationToFree);
    SoldierManager::SetCommandMode(CommandMode::Wait);
    EXPECT_FALSE(VK_Base::InGamingData::changeFormationToFree);
    // Waiting remembers the mode before it and the place where it was ordered.
    EXPECT_EQ(PlayerMaker::lastMode, CommandMode::Free);
    EXPECT_EQ(PlayerMaker::waitPoint, PlayerMaker::PlayerPosition());

    // He runs to the right by himself, and stops exactly there.
    PlayerMaker::mControlMode = EControlMode::eUpDown;
    PlayerMaker::msOverPosition = {start.x + 3, 0};
    // Running by himself he covers 2.5 in a call. Another such step would carry him to 5, so the
    // second has to be cut short at 3.
    EXPECT_EQ(walk().x, start.x + 2.5f);
    walk();
    EXPECT_EQ(Vector2(walk()), PlayerMaker::msOverPosition);
    // The control mode is static and would go on steering the hero of a later test.
    PlayerMaker::ResetControlMode();
}

// Null, ghostly and destroyed targets are dropped from the list, and those that remain keep their
// order.
TEST_F(BattleGroundTest, UnitsForgetTargetsThatAreOutOfPlay) {
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
    const auto make = [] {
        const Entity entity = World().Create();
        World().Add<BaseTag>(entity);
        return entity;
    };
    const Entity a = make(), b = make(), ghost = make(), gone = make(), unit = make(), leaving = make();
    World().Add<GhostTag>(ghost);
    // The handle is kept on purpose: units below still point to an entity that no longer exists.
    World().Destroy(gone);
    World().Add(unit, TargetComponent{gone});
    World().AddBuffer<TargetBufElement>(unit);
    for (const Entity target : {a, Entity(), b, ghost, gone}) World().Buffer<TargetBufElement>(unit).Add({target});
    World().Add(leaving, TargetComponent{ghost});
    World().Add<RemoveTag>(leaving);

    const auto left = [&] {
        std::vector<Entity> targets;
        for (const auto& one : World().Buffer<TargetBufElement>(unit)) targets.push_back(one.entity);
        return targets;
    };
    EntityWorldManager::Update(0.4f, 0);
    // The clean-up waits for game time, not for a number of updates: these nine add nothing to the
    // 0.4 seconds, and only the 0.2 that follow make it due.
    for (int i = 0; i < 9; ++i) EntityWorldManager::Update(0, 0);  // a pause
    EXPECT_EQ(left().size(), 5u);
    EntityWorldManager::Update(0.2f, 0);
    EXPECT_EQ(left(), (std::vector{a, b}));
    // The unit's current target is cleared as well, not just the list of candidates.
    EXPECT_TRUE(Get<TargetComponent>(unit).entity.IsNull());
}

}  // namespace
