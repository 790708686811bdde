#pragma once

#include "game/World/LegacyUI/UIElement.h"

namespace Varnok {

// Logs in with the account that this machine knows, or makes a new one.
class UILogin : public UIElement {
public:
    void Awake() override;
    void HandleLogin();

protected:
    std::string NodeFilename() const override { return "UILogin"; }
};

}  // namespace Varnok
