/*
 * Declares the form that gathers a hero and a name for a new role. Both steps are groups of the
 * same form, bound by path, and ShowNameStep switches between them, so a player who goes back
 * finds his hero and his typed name unchanged.
 */
#pragma once

#include "engine/UI/TextInput.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A new player chooses his first hero, then his name. The server's answer takes him to the lobby.
class HeroChooseUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    // Takes the number in the panel's object name, from 1 to 4.
    void Choose(int panel);
    void ShowNameStep(bool show);
    void SuggestName();
    Task<> Confirm();

    // The hero's id and not the panel's number; OnInit fills it through Choose.
    int32_t m_CurrentHero = 0;

    Bound<SceneObject> m_heroes{this, "RookieHeroSelectUIGroup"};
    Engine::BoundList<Button> m_Panel{this, "RookieHeroSelectUIGroup/m_Panel{0}", 1, 4};
    Engine::BoundList<SceneObject> m_PanelChooseImage{this, "RookieHeroSelectUIGroup/m_Panel{0}ChooseImage", 1, 4};
    // The outer index starts at 0 and the inner one at 1: m_SkillIcons[1][3] is m_Hero2SkillIcon3.
    Engine::BoundList<Button> m_SkillIcons[4] = {{this, "RookieHeroSelectUIGroup/m_Hero1SkillIcon{0}", 1, 3},
                                                 {this, "RookieHeroSelectUIGroup/m_Hero2SkillIcon{0}", 1, 3},
                                                 {this, "RookieHeroSelectUIGroup/m_Hero3SkillIcon{0}", 1, 3},
                                                 {this, "RookieHeroSelectUIGroup/m_Hero4SkillIcon{0}", 1, 3}};
    Bound<Button> m_BtChoose{this, "RookieHeroSelectUIGroup/m_BtChoose"};
    Bound<SceneObject> m_naming{this, "NameSelectUIGroup"};
    Bound<Button> m_BtReturn{this, "NameSelectUIGroup/m_BtReturn"};
    Bound<Engine::TextInput> m_InputName{this, "NameSelectUIGroup/m_InputName"};
    Bound<Button> m_BtDice{this, "NameSelectUIGroup/m_BtDice"};
    Bound<Button> m_BtName{this, "NameSelectUIGroup/m_BtName"};
};

}  // namespace VK_UI
