#pragma once
// In reserve: for a choice of heroes in the older panels; players see HeroChooseUIForm.

#include "engine/UI/TextInput.h"
#include "game/World/LegacyUI/UIElement.h"

namespace Varnok {

// A new player chooses his hero and his name.
class UIChooseRoot : public UIElement {
public:
    void Awake() override;

    void RefreshRoleChoose(int32_t roleID);
    void HandleChoose();     // on to the name
    void HandleReturn();     // back to the heroes
    void HandleDice();       // another name
    void HandleInputName();  // creates the role
    std::string RandomName() const;

    int32_t m_RandomCount = 5;
    ENGINE_RECORD(UIChooseRoot, m_RandomCount)

protected:
    std::string NodeFilename() const override { return "UIChooseRoot"; }

private:
    void RefreshImage();
    int32_t m_Current = -1;
    Engine::Ref<Engine::TextInput> m_RoleName;
};

// One of the heroes to choose from.
class UIChooseRoleElement : public UIElement {
public:
    void Awake() override;
    void HandleClick();
    void SignatureID(int32_t roleID) { m_RoleID = roleID; }
    void RefreshImage();

    int32_t m_RoleID = -1;
    Engine::Ref<Engine::Button> m_Button;  // by default that on its own node
    ENGINE_RECORD(UIChooseRoleElement, m_RoleID, m_Button)

protected:
    std::string NodeFilename() const override { return "UIChooseRoleElement"; }
};

}  // namespace Varnok
