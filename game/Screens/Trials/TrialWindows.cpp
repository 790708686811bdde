// Small windows of the trial island, which nobody else has to know.
#include "game/Account/State/TrialRun.h"
#include "game/Screens/Battle/LevelUpUIForm.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"

namespace VK_UI {

class TrialRuleUIForm final : public UIFormBase {
    Bound<Button> m_CloseRulePanel{this, "m_CloseRulePanel"};
    Bound<Button> m_ShutRulePanel{this, "m_ShutRulePanel"};

    void OnInit(const Value& userdata) override {
        AddClick(m_CloseRulePanel, [this] { Close(); });
        AddClick(m_ShutRulePanel, [this] { Close(); });
        UIFormBase::OnInit(userdata);
    }
};

// The great camp has fallen.
class TrialsuccessUIForm final : public UIFormBase {
    Bound<Button> m_db{this, "m_db"};

    void OnInit(const Value& userdata) override {
        UIFormBase::OnInit(userdata);
        ClickOnceSeen(*this, {m_db}, [this] { Close(); });
    }
};

// What the soldiers of the run have learned.
class TrialDetailsUIForm final : public UIFormBase, public TrialRun {
    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<SceneObject> m_Empty{this, "m_Empty"};
    Bound<Button> m_BackButton{this, "m_BackButton"};

    void OnInit(const Value& userdata) override {
        AddClick(m_BackButton, [this] { Close(); });
        LevelCards cards;
        // One card for each selected row, in the order of the list; a row selected twice shows
        // twice.
        for (const SoldierEnhancementConfig* row : allSelectedDataWights)
            cards.push_back(
                std::make_shared<LevelCard>(CardType::SoldierEnhancement, row->id, row->weight, row->soldierId));
        SetShow(m_Empty, cards.empty());
        // These cards are only for reading, so their button is switched off. That happens in the
        // callback because a long list makes its items only when they come near what is in sight.
        FillItems<LevelUpCardUIItem>(
            m_Content, cards, [](LevelUpCardUIItem& item, const auto&) { item.invokeButton->SetEnabled(false); });
        UIFormBase::OnInit(userdata);
    }
};

// The next island is harder, as hard, or easier.
class TrialIslandLevelupUIForm final : public UIFormBase, public TrialRun {
    Bound<Button> m_db{this, "m_db"};
    Bound<SceneObject> m_textPanel{this, "m_textPanel"};
    Bound<SceneObject> m_levelup_panel{this, "m_levelup_panel"};
    Bound<SceneObject> m_demote_panel{this, "m_demote_panel"};
    Bound<Text> m_showinfo{this, "m_showinfo"};
    Bound<Text> m_LvNum{this, "m_LvNum"};
    Bound<Text> m_succeed{this, "m_succeed"};

    void OnInit(const Value& userdata) override {
        UIFormBase::OnInit(userdata);
        // Without both messages there are no two ranks to compare, so the form closes before any
        // text or timer is set.
        if (!msTrialCampLoginInfo || !msApplyTrialCampInfo) return Close();
        const auto before = static_cast<int32_t>(msApplyTrialCampInfo->BeforeDiff()), now = Difficulty();
        // From 3 to 4 the key is "Trial_Rank_Lvlup", from 4 to 3 "Trial_Rank_Lvldown", and from 3
        // to 3 "Trial_Rank_Lvlkeep". The explanation uses the same key with "_Des" behind it, so a
        // new case needs both texts.
        const std::string key = before < now   ? "Trial_Rank_Lvlup"
                                : before > now ? "Trial_Rank_Lvldown"
                                               : "Trial_Rank_Lvlkeep";
        SetLanguage(m_succeed, key);
        SetLanguage(m_showinfo, key + "_Des");
        // With an unchanged rank neither panel shows, and only the texts tell the result.
        SetShow(m_levelup_panel, before < now);
        SetShow(m_demote_panel, before > now);
        SetShow(m_textPanel, false);
        // The old rank stands for one second before the new one replaces it, so that the player
        // sees the change.
        SetText(m_LvNum, std::to_string(before));
        After(1, Clock::Real, [this, now] { SetText(m_LvNum, std::to_string(now)); });
        // The button gets its action only now, so an early tap can't close the window before the
        // new rank has appeared. Real time keeps both steps independent of a paused or fast
        // battle, and closing the form stops them, so the captured form isn't used afterwards.
        After(2, Clock::Real, [this] {
            AddClick(m_db, [this] { Close(); });
            SetShow(m_textPanel, true);
        });
    }
};

ENGINE_REGISTER(TrialRuleUIForm, UIFormBase);
ENGINE_REGISTER(TrialsuccessUIForm, UIFormBase);
ENGINE_REGISTER(TrialDetailsUIForm, UIFormBase);
ENGINE_REGISTER(TrialIslandLevelupUIForm, UIFormBase);
}  // namespace VK_UI
