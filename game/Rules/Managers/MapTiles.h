#pragma once

#include <set>

#include "engine/Ecs/Transforms.h"
#include "engine/UI/Rectangle.h"
#include "game/Framework/Data/Lifetime.h"

namespace Varnok {

// A piece of a ground that looks endless: when the camera is too far away, it jumps ahead of it, and brings the
// obstacles of the map along. They stay where a tile has been once.
class MapLoopScript : public Engine::Component {
public:
    void Update() override;
    // The map manager asks for it, too, when the map is new.
    virtual void OnCheckAddObstacle();
    // Relative to a tile: least x and y, greatest x and y. The second list holds only friendly units.
    static void NewMap(std::vector<Engine::Vector4> obstacles, std::vector<Engine::Vector4> friendObstacles);

    // How far the camera may be away, and how far the tile jumps. 0 for a direction in which the ground doesn't go on.
    float width = 0, hight = 0, moveWidth = 0, moveHight = 0;
    Engine::Ref<Engine::SceneObject> mBgImage;  // follows the tile
    ENGINE_RECORD(MapLoopScript, width, hight, moveWidth, moveHight, mBgImage)

    void ReleaseReferences() override { mBgImage = nullptr; }

protected:
    Engine::Rectangle* Place() const { return Engine::Rectangle::Of(Object()); }

private:
    static inline std::vector<Engine::Vector4>& mObstacles = PerBattle();
    static inline std::vector<Engine::Vector4>& mFriendObstacles = PerBattle();
    static inline std::set<std::pair<int32_t, int32_t>>& ms_Places = PerBattle();  // that have their obstacles
};

// One of the two halves of a ground that goes on to the left and right. What stands on the map moves along.
class MapHorizontalLoopScript final : public MapLoopScript {
public:
    struct StaticData {
        Engine::Entity staticEntity;
        Engine::LocalTransform originalLocal;  // relative to the tile
    };
    void OnCheckAddObstacle() override;

    std::vector<StaticData> mStaticList;
};

}  // namespace Varnok
