/*
 * Declares a panel whose fields are bound by name to the nodes of its layout. OnInit gives the
 * buttons their actions and OnUpdate writes the two texts at the top; the input fields are only
 * read when a button beside them is pressed.
 */
#pragma once

#include "engine/UI/TextInput.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// For those who build the game: a battle can be tried without playing it to the end. It shows with the switch showGM.
class DebugWindow final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;

private:
    void SummonSoldier();

    Bound<Text> m_showFPS{this, "m_showFPS"};
    Bound<Text> m_showAmout{this, "m_showAmout"};
    // The name in quotes is what the node is looked up by, so its spelling has to agree with the
    // layout, whatever the field is called.
    Bound<Button> m_CamreaSizeUpButton{this, "m_CamreaSizeUpButton"};
    Bound<Button> m_CamreaSizeDownButton{this, "m_CamreaSizeDownButton"};
    Bound<Button> m_ExpAdddButton{this, "m_ExpAdddButton"};
    // A slash leads into a child: these nodes lie under addRevivePoint, and those for soldiers
    // under summonSoldier.
    Bound<Engine::TextInput> m_RevivePointInputField{this, "addRevivePoint/m_RevivePointInputField"};
    Bound<Button> m_AddRevivePointButton{this, "addRevivePoint/m_AddRevivePointButton"};
    Bound<Button> m_restoreRevivePointButton{this, "addRevivePoint/m_restoreRevivePointButton"};
    Bound<Engine::TextInput> m_SoldierIdInputField{this, "summonSoldier/m_SoldierIdInputField"};
    Bound<Engine::TextInput> m_SoldierNumInputField{this, "summonSoldier/m_SoldierNumInputField"};
    Bound<Button> m_SummonSoldierButton{this, "summonSoldier/m_SummonSoldierButton"};
    Bound<Button> m_HeroInfintiButton{this, "m_HeroInfintiButton"};
    Bound<Button> m_RemovewudiButton{this, "m_RemovewudiButton"};
    Bound<Button> m_GetLuck{this, "m_GetLuck"};
    Bound<Button> m_GetWin{this, "m_GetWin"};
    Bound<Button> m_GetLose{this, "m_GetLose"};
};

}  // namespace VK_UI
