#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A question before a costly step, or just a word.
struct TrialTipsData {
    std::string mTipsText;  // in the player's language
    ClickAction mConfirmRun = {};
    bool mbNeedTodaySelect = false;  // "don't ask again today"
    bool mbOnlyShowInfo = false;     // nothing to confirm: it runs when the window closes
};
using TrialSoldierCheckTipsData = TrialTipsData;

class TrialTips : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

protected:
    explicit TrialTips(const char* today) : m_key(today) {}
    // The player doesn't want to be asked again today.
    static bool IsSilenced(const char* key);

private:
    Task<> Confirm();

    const char* const m_key;  // in the settings
    TrialTipsData mData;
    Bound<Text> m_tipstext{this, "m_tipstext"};
    Bound<Button> m_NChangeTip{this, "m_NChangeTip"};
    Bound<Button> m_YChangeTip{this, "m_YChangeTip"};
    Bound<Button> m_closeTip{this, "m_closeTip"};
    Bound<Button> m_today{this, "m_today"};
    Bound<SceneObject> m_select_flag{this, "m_today/m_select_flag"};
};

// What a way costs, and whether the beginning of a run shall be drawn again.
class TrialTipsUIForm final : public TrialTips {
public:
    TrialTipsUIForm() : TrialTips(Today) {}
    static Task<> Ask(const TrialTipsData& question);  // or runs it at once, when he doesn't want to be asked

private:
    static constexpr const char* Today = "_TODAY_SELECT_OPEN_";
};

// Somebody in the bag could fight, too.
class TrialSoldierCheckTipsUIForm final : public TrialTips {
public:
    TrialSoldierCheckTipsUIForm() : TrialTips("_TODAY_SELECT_OPEN_TrialSoldierCheckTipsUIForm") {}
};

// What a cell is where nobody can go.
class TrialTips2UIForm final : public TrialTips {
public:
    TrialTips2UIForm() : TrialTips("") {}
};

}  // namespace VK_UI
