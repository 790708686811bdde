#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// From now on the city brings more. Opened with the MapDesConfig of the level that was won.
class CollectRewardUpUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_db{this, "m_db"};
    Bound<SceneObject> m_reward{this, "m_reward"};
};

}  // namespace VK_UI
