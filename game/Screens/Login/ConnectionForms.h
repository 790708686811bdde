#pragma once
// In reserve: for scenes that tell of a lost connection themselves.

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Panels of a scene's own for a lost connection and for waiting. The ones above all forms belong to UIRoot.
class NetConnectError final : public UIFormBase {
public:
    void Open() { Show(); }

private:
    Bound<Image> m_LoadImage{this, "m_LoadImage"};
    Bound<Button> m_ReturnButton{this, "m_LoadImage/m_ReturnButton"};
};

class NetWaiting final : public UIFormBase {
    Bound<Image> m_LoadImage{this, "m_LoadImage"};
};

// Makes its object the panel for a lost connection.
class NetConnectErrorScript final : public Engine::Component {
public:
    void Start() override;
};

}  // namespace VK_UI
