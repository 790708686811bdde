#pragma once

#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Posted when the server has given the player another name.
inline constexpr const char* NameChanged = "ChangeName";

// Another name, for a card that allows it.
class NamePanel final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Open();

private:
    Task<> UpToName();

    Bound<Button> m_shutChange{this, "m_shutChange"};
    Bound<Button> m_closeChange{this, "m_closeChange"};
    Bound<Engine::TextInput> m_InputName{this, "m_InputName"};
    Bound<Text> m_speedandall{this, "m_speedandall"};
    Bound<Button> m_BtName{this, "m_BtName"};
};

// Codes that bring gifts.
class CodePanel final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Open();

private:
    Task<> Redeem();

    Bound<Button> m_shutCode{this, "m_shutCode"};
    Bound<Button> m_closeCode{this, "m_closeCode"};
    Bound<Engine::TextInput> m_InputCode{this, "m_InputCode"};
    Bound<Button> m_CofirmCode{this, "m_CofirmCode"};
};

// Sound, battles, language.
class SettingsPanel final : public UIFormBase {
public:
    SettingsPanel();
    void OnInit(const Value& userdata) override;
    Call OnLanguage = [] {};  // for texts that code has written

private:
    // Two buttons, of which the one that counts is marked.
    struct Switch {
        Switch(SettingsPanel* panel, const char* on, const char* off, bool& value)
            : On(panel, on), Off(panel, off), Value(value) {}
        void Set(bool on);
        Bound<Button> On, Off;
        bool& Value;
    };
    static void Save();  // what battles are to look like
    void ShowVolumes();
    void ShowAlpha();
    void ChooseLanguage(int32_t language);
    void MarkLanguage();

    Bound<Engine::Slider> m_BGMSlider{this, "m_BGMSlider"};
    Bound<Engine::Slider> m_SESlider{this, "m_SESlider"};
    Bound<Text> m_BGMnum{this, "m_BGMnum"};
    Bound<Text> m_SEnum{this, "m_SEnum"};
    Bound<Engine::Slider> m_OpacitySlider{this, "m_OpacitySlider"};
    Bound<Text> m_OpacityNum{this, "m_OpacityNum"};
    Bound<Image> m_Opacity{this, "m_Opacity"};
    Switch m_switches[4];
    Bound<SceneObject> m_allLanguage{this, "m_allLanguage"};
};

}  // namespace VK_UI
