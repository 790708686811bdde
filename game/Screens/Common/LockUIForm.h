#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Announces functions that have just opened; it is opened with the list of their ids.
class LockUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }

private:
    Bound<SceneObject> m_IconContent{this, "Image/m_IconContent"};
    Bound<Button> m_close{this, "m_close"};
};

class LockUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_icon{this, "m_icon"};
    Bound<Text> m_name{this, "m_name"};
};

}  // namespace VK_UI
