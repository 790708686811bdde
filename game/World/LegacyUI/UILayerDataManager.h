/*
 * Describes the rows of the table UILayer, in which UILayerManager looks up a layer by its id to
 * learn under which node a panel belongs.
 */
#pragma once

#include "game/Basics/Containers/JsonManagers.h"

namespace Varnok {

ENGINE_ENUM(LayerGroup, int32_t, None = 0, Main = 1, General = 2, Popup = 3)

// The layers of the screen, the lowest first.
struct UILayerData {
    int32_t id = 0;
    LayerGroup group = LayerGroup::None;
    // This is looked up as a node under UIRoot; if none is found, the panel goes to "Default".
    std::string name;
    ENGINE_RECORD(UILayerData, id, group, name)
};
class UILayerDataManager : public JsonAddressManager<UILayerDataManager, UILayerData> {
public:
    using Data = UILayerData;
    static constexpr const char* mc_Filename = "UILayer";

protected:
    std::string DataFilename() const override { return mc_Filename; }
};

}  // namespace Varnok
