/*
 * Turns a map's row into the visible ground of a battle and its obstacles. Initialize runs Reset
 * at once: it switches off the known roots, picks the one for the map's mode, fills its images
 * with the picture and shows it. A closed map writes its obstacles straight into the list of
 * EntityWorldManager, while the looping modes leave that to their tiles, which add them place by
 * place.
 */
#include "game/Rules/Managers/MapManager.h"

#include "engine/Scene/Scene.h"
#include "engine/UI/Graphic.h"
#include "game/Battle/UnitRecipe.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Rules/Managers/MapTiles.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/World/Cameras/CameraFollow.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Image, Engine::Rectangle, Engine::SceneObject, Engine::Vector2;

// The size of a picture's pixel on the ground.
constexpr Vector2 Pixel{0.0283203125f, 0.028214866f};

// Looks at the top level of the active scene only. The first root of that name wins, and none
// gives a null reference.
Engine::Ref<SceneObject> Root(const char* name) {
    for (const auto& root : Engine::Scenes::Active().Roots())
        if (root->Name() == name) return root;
    return {};
}

// Makes a separate copy of each element for each tile, so that both halves look the same. The
// transform at birth is kept as the offset from the tile.
void StandOnBoth(const std::vector<Engine::Ref<MapHorizontalLoopScript>>& tiles, const MapConfig& map) {
    for (const auto& tile : tiles) {
        tile->mStaticList.clear();
        for (const auto& element : map.staticElementConfigurations) {
            const Entity entity = MapManager::CreateStaticElement(element);
            Engine::LocalTransform place;
            if (EntityCommonManager::QueryComponent(entity, place)) tile->mStaticList.push_back({entity, place});
        }
    }
}

}  // namespace

Engine::Task<bool> MapManager::Initialize(const MapConfig& map) {
    return Engine::Task<bool>::From(Reset(map));
}

// False means a known mode whose root isn't in the scene. An unknown mode is logged and still
// gives true, with no ground shown.
bool MapManager::Reset(const MapConfig& map) {
    struct Ground {
        MapMode Mode;
        const char* Name;
    };
    static constexpr Ground Grounds[] = {
        {MapMode::Infinite, "BackGroundCanvas"}, {MapMode::Horizontal, "MapLeftRight"}, {MapMode::Closed, "MapOne"}};
    Engine::Ref<SceneObject> ground;
    bool isKnown = false;
    for (const auto& [mode, name] : Grounds) {
        const auto root = Root(name);
        // Goes for the roots of the other modes too, so the loop runs to its end and the ground of
        // an earlier map doesn't stay visible.
        if (root) root->SetActive(false);
        if (mode != map.mapMode) continue;
        ground = root;
        isKnown = true;
    }

    const bool isHorizontal = map.mapMode == MapMode::Horizontal;
    if (!isHorizontal)
        for (const auto& element : map.staticElementConfigurations) CreateStaticElement(element);
    if (!isKnown) {
        LogManager::FormatError("不支持的地图模式: {0}", map.mapMode);
        return true;
    }
    if (!ground) {
        LogManager::FormatError("the battle's scene has no ground for maps of the mode {0}", map.mapMode);
        return false;
    }

    const auto picture = DataConfig::Get<MapDataConfig>().CreateMapTexture(map.mapPic);
    // A picture 1024 pixels wide covers 1024 * 0.0283203125 = 29 units.
    const Vector2 size = picture ? Vector2(picture->Width(), picture->Height()) * Pixel : Vector2();
    if (const auto camera = CameraEntityFollow::Instance()) camera->GroundHeight = isHorizontal ? size.y : 0;
    for (const auto& image : ground->GetComponentsInChildren<Image>(true)) {
        image->SetSprite(picture);
        Rectangle* area = Rectangle::Of(image->Object());
        // An endless ground gets the picture but keeps the area it has in the scene. Below, a
        // horizontal one takes over the height alone, a closed one both.
        if (!picture || !area || map.mapMode == MapMode::Infinite) continue;
        area->SetHeight(size.y);
        if (!isHorizontal) area->SetWidth(size.x);
    }
    ground->SetActive(true);

    if (map.mapMode == MapMode::Closed) {
        auto& obstacles = EntityWorldManager::m_MainRectObstacles;
        const auto add = [&](const std::vector<Engine::Vector4>& rectangles, Vector2 markers) {
            for (const auto& one : rectangles) obstacles.push_back({{one.x, one.y}, {one.z, one.w}, markers});
        };
        add(map.obstacles, {0, 0});
        add(map.obstaclesByFriend, {RectObstacle::Open, 0});
    } else {
        // Has to come before the tiles are asked: it also forgets which places have their
        // obstacles, and a place known from the last map would be skipped.
        MapLoopScript::NewMap(map.obstacles, map.obstaclesByFriend);
        // The lists must be filled first, since the tiles shift their elements in the call that
        // follows.
        if (isHorizontal) StandOnBoth(ground->GetComponentsInChildren<MapHorizontalLoopScript>(true), map);
        for (const auto& tile : ground->GetComponentsInChildren<MapLoopScript>(true)) tile->OnCheckAddObstacle();
    }
    return true;
}

Entity MapManager::CreateStaticElement(const LevelStaticElementConfiguration& configuration) {
    const EffectConfig* row = EffectConfig::Get(configuration.effectID);
    if (!row) return {};
    Entity2DCreator::Parameter parameter;
    parameter.configID = row->id;
    // A scale of about 0 would make the element vanish, so it becomes 1. Only the size is tested:
    // -0.5 stays -0.5.
    const float scale = std::abs(configuration.scale.x) > 0.0001f ? configuration.scale.x : 1;
    parameter.matrixParam = {scale, row->anchor(), {configuration.position, 0}};
    parameter.layerParam = {true, row->layerMode, row->layerFix, row->fixOffY, false};
    return Entity2DCreator::CreateEntity(VK_Base::KeyOf(*row), VK_Base::MaterialOf(*row, row->materialID), parameter);
}

}  // namespace Varnok
