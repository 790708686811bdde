/*
 * Runs three panels: one changes the player's name for a name card, one redeems codes, and one
 * holds the settings. The first two are emptied at each Open, check the input and then wait for
 * the server. The settings panel reads and writes PlayerSettings directly: its controls are filled
 * in OnInit before their handlers are added, and the opacity and the switches go through Save.
 */
#include "game/Screens/Profile/ProfilePanels.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/PlayerSettings.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SUseItem.h"
#include "game/Tables/Messages/C2SUseRedeemCode.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

ENGINE_REGISTER(NamePanel, UIFormBase);
ENGINE_REGISTER(CodePanel, UIFormBase);
ENGINE_REGISTER(SettingsPanel, UIFormBase);

// --- Name

void NamePanel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const auto& button : {m_shutChange.Get(), m_closeChange.Get()}) AddClick(button, [this] { Hide(); });
    AddClick(m_BtName, [this] { return UpToName(); });
    // The name can reach the account without UpToName getting its reply, so the panel also closes
    // when the role bears the typed name.
    Hear(ProfileChanged, [this] {
        const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
        if (role && role->name == m_InputName->GetText()) Hide();  // the card is paid, also if he came back meanwhile
    });
}

void NamePanel::Open() {
    const bool canPay = VKTools::GetItemNum(ItemId::NameCard) > 0;
    // Without a card the text turns red, but the panel opens all the same.
    m_speedandall->SetColour(canPay ? Engine::Colour(1, 1, 1) : Engine::Colour(1, 0, 0));
    m_InputName->SetText("");
    Show();
}

Engine::Task<> NamePanel::UpToName() {
    constexpr int32_t shortest = 4, longest = 14;
    const std::string name = m_InputName->GetText();
    const int32_t length = VKTools::CharLenght(name);
    // Has a tip of its own and so comes before the length, which would reject an empty name as too
    // short.
    if (name.empty()) {
        ShowTips(Language("367"));
        co_return;
    }
    // Both ends are allowed: 4 and 14 pass, 3 and 15 don't. The length comes from CharLenght and
    // not from the size of the string in bytes.
    if (length < shortest || length > longest) {
        ShowTips(Language("288"));
        co_return;
    }
    if (VKTools::HaveDetectMaskWord(name)) co_return;
    // Renaming is the use of one name card, with the new name as its parameter.
    Msg::C2SUseItem request;
    request.SetId(ItemId::NameCard);
    request.SetNum(1);
    request.SetParam(name);
    const auto reply = co_await Spend(request);
    // Fetched after the wait and checked again, as the role may have changed or gone meanwhile.
    auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    if (!reply || reply->Name().empty() || !role) co_return;
    // The server's spelling counts, not the typed one. It is set before the trigger because the
    // listener in OnInit compares it with the input.
    role->name = reply->Name();
    ShowTips(Language("289"));
    AI::TriggerBus::PostTrigger(ProfileChanged);
    // Still needed after the trigger: the listener doesn't hide the panel if the server's name
    // differs from the text in the field.
    if (IsAlive()) Hide();
}

// --- Codes

void CodePanel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const auto& button : {m_shutCode.Get(), m_closeCode.Get()}) AddClick(button, [this] { Hide(); });
    AddClick(m_CofirmCode, [this] { return Redeem(); });
}

void CodePanel::Open() {
    m_InputCode->SetText("");
    Show();
}

Engine::Task<> CodePanel::Redeem() {
    Msg::C2SUseRedeemCode request;
    request.SetCode(m_InputCode->GetText());
    // An empty code gets a tip and isn't sent.
    if (request.Code().empty()) {
        ShowTips(Language("367"));
        co_return;
    }
    co_await Claim(request);
}

// --- Settings

namespace {

std::string Percent(float share) {
    // Rounded and not cut off: 0.556 becomes 56%, where a plain cast would give 55%.
    return std::to_string(static_cast<int32_t>(std::lround(share * 100))) + "%";
}

void Mark(const Engine::Ref<Engine::Button>& button, bool isOn) {
    UIFormBase::SetShow(UIFormBase::FindObject(&button->Object(), "Mark"), isOn);
}

}  // namespace

// Each switch is a pair of buttons, the first for on and the second for off, with the setting that
// it starts from.
SettingsPanel::SettingsPanel()
    : m_switches{{this, "m_bossyes", "m_bossno", PlayerSettings::mBossAlpha},
                 {this, "m_openinter", "m_closeinter", PlayerSettings::mShowSolider},
                 {this, "m_openAuto", "m_closeAuto", PlayerSettings::mShowAuto},
                 {this, "m_openspeed", "m_closespeed", PlayerSettings::mShowSpeed}} {}

void SettingsPanel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_BGMSlider->SetValueSilently(PlayerSettings::BackMusicVolume());
    m_SESlider->SetValueSilently(PlayerSettings::EffectVolume());
    ShowVolumes();
    m_BGMSlider->Changed.Add([this](float volume) {
        PlayerSettings::SetBackMusicVolume(volume);
        ShowVolumes();
    });
    m_SESlider->Changed.Add([this](float volume) {
        PlayerSettings::SetEffectVolume(volume);
        ShowVolumes();
    });
    constexpr int32_t sample = 230012;
    // The sample sounds once the slider is let go, not at each step of the drag, so the player
    // hears the volume he has picked.
    m_SESlider->Released.Add([] { Varnok::AudioManager::SoundPlay(sample, true); });

    m_OpacitySlider->SetValueSilently(PlayerSettings::mAlphaValue);
    ShowAlpha();
    // While dragging, only the value and its preview change; Save follows on release, once for a
    // whole drag.
    m_OpacitySlider->Changed.Add([this](float alpha) {
        PlayerSettings::mAlphaValue = alpha;
        ShowAlpha();
    });
    m_OpacitySlider->Released.Add([] { Save(); });
    for (Switch& one : m_switches) {
        // Only draws the stored state on both buttons; Set doesn't save.
        one.Set(one.Value);
        for (const bool on : {true, false})
            AddClick(on ? one.On : one.Off, [&one, on] {
                one.Set(on);
                Save();
            });
    }

    MarkLanguage();
    // A button's position among the children is the number of its language, so the order of the
    // buttons must match the numbering in PlayerSettings. MarkLanguage relies on the same order.
    const auto languages = m_allLanguage->GetComponentsInChildren<Button>(true);
    for (size_t language = 0; language < languages.size(); ++language)
        AddClick(languages[language], [this, language] { ChooseLanguage(static_cast<int32_t>(language)); });
}

// After each change: whoever ends the game from here closes no screen.
void SettingsPanel::Save() {
    // The soldiers get the new opacity at once, and then the settings are stored.
    Trellisk::SoldierAIManager::SetSoldierAlpha(PlayerSettings::mAlphaValue, PlayerSettings::mBossAlpha);
    PlayerSettings::SaveBattleSetting();
}

void SettingsPanel::ShowVolumes() {
    SetText(m_BGMnum, Percent(PlayerSettings::BackMusicVolume()));
    SetText(m_SEnum, Percent(PlayerSettings::EffectVolume()));
}

void SettingsPanel::ShowAlpha() {
    SetText(m_OpacityNum, Percent(PlayerSettings::mAlphaValue));
    // Only the alpha is replaced, so the sample picture keeps its own colour.
    Engine::Colour colour = m_Opacity->GetColour();
    colour.a = PlayerSettings::mAlphaValue;
    m_Opacity->SetColour(colour);
}

void SettingsPanel::Switch::Set(bool on) {
    Value = on;
    Mark(On, on);
    Mark(Off, !on);
}

// The language is set first, because the marks and the refilled texts depend on it. The main form
// is refilled only if there is one.
void SettingsPanel::ChooseLanguage(int32_t language) {
    PlayerSettings::SetLanguage(language);
    MarkLanguage();
    if (const auto hub = VKUIManager::GetByName("MainUIForm")) hub->Refill({});
    OnLanguage();
}

void SettingsPanel::MarkLanguage() {
    const auto languages = m_allLanguage->GetComponentsInChildren<Button>(true);
    for (size_t language = 0; language < languages.size(); ++language)
        Mark(languages[language], static_cast<int32_t>(language) == PlayerSettings::mCurrentLanguage);
}

}  // namespace VK_UI
