#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A day of an event that brings a present for each day in the game.
struct ShownDay {
    enum State : uint8_t { Taken, Open, Tomorrow, Later };
    int32_t Day = 0;
    State Is = Later;
    SerializationConfigBase::IntMap Reward = {};
};

class SignDayUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;  // with a ShownDay

    Bound<Button> m_Get{this, "m_Get"};

private:
    Bound<Text> m_days{this, "m_days"};
    Bound<SceneObject> m_reward{this, "m_reward"};
    Bound<SceneObject> m_nextday{this, "m_nextday"};
    Bound<SceneObject> m_mask{this, "m_mask"};
};

}  // namespace VK_UI
