#pragma once
// In reserve: for a choice between two heroes at the start; players see HeroChooseUIForm.

#include "engine/UI/TextInput.h"
#include "game/Screens/UIFormBase.h"

class HeroConfig;

namespace VK_UI {

// A new player chooses his first hero and a name.
class RookieChooseHeroUIform final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    static std::string RandomName();  // five letters and digits

private:
    void Choose(int32_t hero);
    void ShowNaming(bool show);
    void Confirm();

    const HeroConfig* m_CurrentHero = nullptr;
    std::string m_PlayerName;  // the last one that was no empty text

    Bound<SceneObject> m_ReturnNode{this, "m_ReturnNode"};
    Bound<Button> m_BtReturn{this, "m_ReturnNode/m_BtReturn"};
    Bound<SceneObject> m_RoleNode{this, "m_RoleNode"};
    Bound<Button> m_PanelLeft{this, "m_RoleNode/m_PanelLeft"};
    Bound<Text> m_LeftHeroName{this, "m_RoleNode/m_PanelLeft/m_LeftHeroName"};
    Bound<SceneObject> m_LeftChooseImage{this, "m_RoleNode/m_PanelLeft/m_LeftChooseImage"};
    Bound<Button> m_PanelRight{this, "m_RoleNode/m_PanelRight"};
    Bound<SceneObject> m_RightChooseImage{this, "m_RoleNode/m_PanelRight/m_RightChooseImage"};
    Bound<Text> m_RightHeroName{this, "m_RoleNode/m_PanelRight/m_RightHeroName"};
    Bound<Button> m_BtChoose{this, "m_RoleNode/m_BtChoose"};
    Bound<SceneObject> m_InputPanelNode{this, "m_InputPanelNode"};
    Bound<Button> m_BtName{this, "m_InputPanelNode/m_BtName"};
    Bound<Button> m_BtDice{this, "m_InputPanelNode/Input/m_BtDice"};
    Bound<Engine::TextInput> m_InputName{this, "m_InputPanelNode/Input/m_InputName"};
};

}  // namespace VK_UI
