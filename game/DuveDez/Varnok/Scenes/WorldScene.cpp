/*
 * Builds a scene in which 500 walkers cross a meadow from side to side. RegisterWorldScene stores
 * a builder that makes the camera and a Field. Field fills the entity world in Awake, moves the
 * walkers in Update and closes the world in OnDestroy. A walker that has left the field is
 * replaced at an edge, so their number holds.
 */
#include "game/DuveDez/Varnok/Scenes/WorldScene.h"

#include "engine/App/WorldView.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "game/DuveDez/Varnok/World/ElementRemoveManager.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"

namespace Varnok {
namespace {

using namespace Engine;

struct Walker {
    Vector3 Speed;
};
struct WalkerRow {
    static constexpr const char* ShaderProperty = "_Row";
    float Value = 2;  // walking
};
struct WalkerTime {
    static constexpr const char* ShaderProperty = "_TimeTotal";
    float Value = 0.8f;
};

class Field : public Component {
public:
    void Awake() override {
        EntityWorldManager::Initialize();
        auto arrays = Make<SpriteArrays>();
        for (const char* name : {"CharacterPic/lancer.png", "CharacterPic/mage.png", "CharacterPic/knight.png",
                                 "CharacterPic/ranger.png"}) {
            auto sheet = Make<Material>(name);
            sheet->Set(Property::MainTex, Picture::Load(name));
            sheet->Set(Property::Horizontal, 8.0f);
            sheet->Set(Property::Vertical, 3.0f);
            arrays->Materials.push_back(sheet);
        }
        arrays->Meshes.push_back(Mesh::Quad(2));
        // Set before the first Enter, because all walkers share these sheets and differ only in
        // the index.
        m_arrays = arrays;
        PlaceGround();
        for (int i = 0; i < Count; ++i) Enter(SharedRandom().Float(-Half, Half));
    }

    void Update() override {
        Engine::World& world = EntityWorldManager::World();
        // Leaving out RemoveTag keeps a walker already marked for removal from being counted and
        // replaced twice.
        static const Query Walking = All<Walker, LocalTransform>().None<RemoveTag>();
        int left = 0;
        const float step = world.Delta();
        world.Each(Walking,
                   [&](LocalTransform& place, const Walker& walker) { place.Position += walker.Speed * step; });
        for (const Entity entity : world.Entities(Walking))
            if (std::abs(world.Get<LocalTransform>(entity).Position.x) > Half) {
                ElementRemoveManager::Remove(entity);
                ++left;
            }
        // Replacements come after the loop, so no entity is created while the list is being
        // walked. The 0 asks for a place at the edge.
        for (; left > 0; --left) Enter(0);
    }

    void OnDestroy() override { EntityWorldManager::Exit(); }

private:
    static constexpr int Count = 500;
    static constexpr float Half = 19;

    static void PlaceGround() {
        auto ground = Make<Material>("ground");
        ground->RenderQueue = 1000;
        ground->Set(Property::MainTex, Picture::Load("MapTexture/meadow.png"));
        auto arrays = Make<SpriteArrays>();
        arrays->Materials.push_back(ground);
        arrays->Meshes.push_back(Mesh::Quad(1));
        const Entity entity = EntityWorldManager::World().Create();
        // The ground gets a finished matrix and no LocalTransform, so the walkers' query passes it
        // by. Its depth of 50 puts it behind them all.
        EntityWorldManager::World().Add(entity, LocalToWorld{Compose({{0, 0, 50}, {}, {36, 20.25f, 1}})});
        EntityWorldManager::World().Add(entity, EntitySprite{arrays, 0, 0});
    }

    void Enter(float x) {
        Engine::World& world = EntityWorldManager::World();
        const bool toRight = SharedRandom().Float(0, 1) < 0.5f;
        const float y = SharedRandom().Float(-9, 8);
        LocalTransform place;
        // An x of 0 means the edge the walker comes from: -19 when going right, 19 when going
        // left. Update removes only beyond 19, so a newcomer stays. Depth follows height: y = -9
        // gives -0.9 and y = 8 gives 0.8, so lower walkers stand in front.
        place.Position = {x != 0 ? x : toRight ? -Half : Half, y, y * 0.1f};
        if (!toRight) place.Rotation = FromEuler({0, 180, 0});
        const Entity entity = world.Create();
        world.Add(entity, place);
        world.Add(entity, LocalToWorld{place.ToMatrix()});
        // Picks one of the four sheets, 0 to 3.
        world.Add(entity, EntitySprite{m_arrays, SharedRandom().Int(0, 4), 0});
        world.Add(entity, Walker{{(toRight ? 1.0f : -1.0f) * SharedRandom().Float(1, 3), 0, 0}});
        world.Add<WalkerRow>(entity);
        world.Add<WalkerTime>(entity);
    }

    Ref<const SpriteArrays> m_arrays;
};

}  // namespace

void RegisterWorldScene() {
    Assets::AddSceneBuilder("World", [] {
        const Ref<SceneObject> camera = SceneObject::Create("Main Camera");
        camera->SetLocalPosition({0, 0, -100});
        camera->AddComponent<CameraView>()->Size = 10;
        SceneObject::Create("Field")->AddComponent<Field>();
    });
}

}  // namespace Varnok
