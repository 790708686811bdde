/*
 * Builds the scene "World", in which 300 figures walk across a meadow from both sides and avoid
 * each other. The scene builder makes the camera and the materials first and then adds the Field,
 * whose Awake starts the entity world and fills it. From then on the Field only counts the walkers
 * in each frame and sends in new ones for those that are gone. Each figure is both an entity and
 * an avoidance agent, and the two are tied together by the entity and a unique number.
 */
#include "game/Startup/Scenes/WorldScene.h"

#include "engine/App/WorldView.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Vector3;

// The same number stands in the materials list of the scene and in each CreateEntity call, so the
// two must agree.
constexpr int32_t Template = 1;  // of the materials

// Two crowds that cross each other.
class Field : public Engine::Component {
public:
    // The world and its systems must be up before PlaceGround and Enter, which create entities in
    // it. The first crowd is spread over the whole width, x from -19 to 19, so that the field
    // isn't empty at the start.
    void Awake() override {
        EntityWorldManager::Initialize();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        EntityOrcaApply::Enable(true);
        OrcaFriendController::Initialize();
        PlaceGround();
        for (int i = 0; i < Count; ++i) Enter(Engine::SharedRandom().Float(-Half, Half));
    }

    // Who is out of view for a while is removed by the world.
    void Update() override {
        // Figures marked for removal no longer count, so their successors don't wait until they
        // are really gone. With 297 still walking, three new ones enter in this frame, all from
        // the sides because x is 0.
        static const Engine::Query Walking = All<OrcaAgentTag>().None<PrepareRemoveTag, RemoveTag>();
        for (int missing = Count - EntityWorldManager::World().Count(Walking); missing > 0; --missing) Enter(0);
    }

    // Takes down in the reverse order of Awake: avoidance first, while the world still exists.
    void OnDestroy() override {
        OrcaFriendController::Exit();
        EntityWorldManager::Exit();
    }

private:
    static constexpr int Count = 300;
    static constexpr float Half = 19;

    static void PlaceGround() {
        Entity2DCreator::Parameter ground;
        // Far behind the figures, whose z stays between -0.9 and 0.8.
        ground.matrixParam.position = {0, 0, 50};
        Entity2DCreator::CreateEntity({36, 21}, {Template, "MapTexture/meadow.png", 1000}, ground);
    }

    // From one of the sides, unless it is to stand somewhere else.
    static void Enter(float x) {
        static constexpr const char* Sheets[] = {"CharacterPic/lancer.png", "CharacterPic/mage.png",
                                                 "CharacterPic/knight.png", "CharacterPic/ranger.png"};
        Engine::Random& random = Engine::SharedRandom();
        const bool toRight = random.Float(0, 1) < 0.5f;
        const float y = random.Float(-9, 8);
        Entity2DCreator::Parameter figure;
        // An x of 0 means "from a side": -19 for those who walk right, 19 for the others. The
        // depth follows the height: y = -9 gives z = -0.9 and y = 8 gives z = 0.8, so a figure
        // lower on the field is nearer to the camera and covers those behind it.
        figure.matrixParam.position = {x != 0 ? x : toRight ? -Half : Half, y, y * 0.1f};
        const Entity entity =
            Entity2DCreator::CreateEntity({2, 2}, {Template, 8, 3, Sheets[random.Int(0, 4)], 0}, figure);

        Engine::World& world = EntityWorldManager::World();
        // A half turn about the upright axis lets one sheet serve both directions.
        if (!toRight) world.Get<LocalTransform>(entity).Rotation = Engine::FromEuler({0, 180, 0});
        Walk(entity, (toRight ? 1.0f : -1.0f) * random.Float(1, 3));
        world.Add(entity, AFPropertyRowComponent{2});  // walking
        world.Add(entity, AFPropertyTotalComponent{0.8f});
        world.Add(entity, OutsideRemoveComponent{0, 3});
    }

    static void Walk(Entity entity, float speed) {
        Engine::World& world = EntityWorldManager::World();
        const int32_t id = UniqueIdentifyManager::GenerateID();
        world.Add(entity, UniqueIDComponent{id});
        world.Add(entity, OrcaAgentComponent{false, InfluenceMode::Friend});
        world.Add<OrcaAgentTag>(entity);
        world.Add(entity, LayerAutoYZComponent{.offset = LayerCommonManager::AUTO_YZ_OFFSET});
        AgentParameter parameter;
        parameter.influence = InfluenceMode::Friend;
        parameter.uniqueID = id;
        parameter.maxNeighbors = 10;
        parameter.neighborDist = 4;
        parameter.radius = 0.4f;
        parameter.timeHorizon = 1;
        parameter.maxSpeed = std::abs(speed);
        parameter.position = world.Get<LocalTransform>(entity).Position;
        parameter.entity = entity;
        // The agent has to be registered before FindAgent can return it; what the parameter
        // doesn't carry is set on the agent itself afterwards. The sign of the speed gives the
        // direction, while maxSpeed takes its absolute value: -2 walks left with a limit of 2.
        OrcaUtils::RegisterAgent(parameter);
        const auto agent = OrcaUtils::FindAgent(entity);
        agent->moveData = {};
        agent->movable = true;
        agent->prefVelocity = {speed, 0, 0};
    }
};

}  // namespace

// Only registers the builder; no object is created until the scene is loaded.
void RegisterWorldScene() {
    Engine::Assets::AddSceneBuilder("World", [] {
        using Engine::SceneObject;
        const Engine::Ref<SceneObject> camera = SceneObject::Create("Main Camera");
        camera->SetLocalPosition({0, 0, -100});
        camera->AddComponent<Engine::CameraView>()->Size = 10;
        const Engine::Ref<SceneObject> materials = SceneObject::Create("Materials");
        // Inactive while the list is filled in, so that the component has its materials when the
        // object is switched on.
        materials->SetActive(false);
        materials->AddComponent<Material2DAssistor>()->m_Materials = {{Template, "figures", "Sprite", {}}};
        materials->SetActive(true);
        SceneObject::Create("Field")->AddComponent<Field>();
    });
}

}  // namespace Varnok
