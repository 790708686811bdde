#pragma once

#include "game/Screens/BattleRoyale/Battle/TeamPlayers.h"

class BattleEffectConfig;

namespace VK_UI {

// An event that the player may throw, opened with its row.
class VarnokGameCardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    Bound<Button> m_selectbutton{this, "m_Db"};

private:
    Bound<Image> m_Db{this, "m_Db"};
    Bound<Image> m_CardItemImg{this, "m_CardItemImg_Normal"};
    Bound<Text> m_CardName{this, "m_CardName"};
    Bound<Text> m_Desc{this, "m_Desc"};
    Bound<Text> m_Waves{this, "m_Waves"};
};

// An event that weighs on a player, or helps him. Opened with its row.
class VarnokHeadEffectItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_SkillIcon{this, "m_SkillIcon"};
    Bound<SceneObject> m_red{this, "m_red"};
    Bound<SceneObject> m_green{this, "m_green"};
    Bound<SceneObject> m_purple{this, "m_purple"};
};

// Somebody at whom the event may be thrown.
class VarnokEffectHeadUIItem final : public TeamPlayerItem {
public:
    bool MayGet(const BattleEffectConfig& event) const;
    Bound<Button> m_head{this, "m_head"};
    Bound<SceneObject> m_choose{this, "m_choose"};
    Bound<SceneObject> m_lock{this, "m_lock"};

private:
    void Refresh() override;
    std::vector<const BattleEffectConfig*> m_Shown;
    Bound<SceneObject> m_effectPanel{this, "m_effectPanel"};
};

// Before each wave the player throws one event: first he takes a card, then he says at whom, or leaves it to luck. The
// screen of the battle closes it when the time is over; what he has chosen by then is thrown.
class VarnokChooseCardUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    void SelectEvent(const BattleEffectConfig& event);
    void ChooseTarget(uint64_t role);  // 0 for luck
    Task<> Confirm();

    const BattleEffectConfig* m_Event = nullptr;
    uint64_t mCurrentSelectTargetRoleID = 0;
    bool m_IsSent = false;
    std::vector<std::pair<uint64_t, Ref<SceneObject>>> m_Marks;  // of the heads, by role

    Bound<SceneObject> m_HeadPanel{this, "m_HeadPanel"};
    Bound<SceneObject> m_CardStage{this, "m_CardStage"};
    Bound<SceneObject> m_CardSelet{this, "m_CardStage/m_CardSelet"};
    Bound<SceneObject> m_NoCards{this, "m_CardStage/m_NoCards"};
    Bound<SceneObject> m_ChoosePanel{this, "m_ChoosePanel"};
    Bound<Text> m_EventName{this, "m_ChoosePanel/m_EventName"};
    Bound<Button> m_RandomBtn{this, "m_ChoosePanel/m_RandomBtn"};
    Bound<SceneObject> m_RandomFrame{this, "m_ChoosePanel/m_RandomBtn/m_RandomFrame"};
    Bound<SceneObject> m_SelectHead{this, "m_ChoosePanel/m_SelectHead"};
    Bound<Button> m_Confirm{this, "m_ChoosePanel/m_Confirm"};
    Bound<SceneObject> m_Thrown{this, "m_ChoosePanel/m_Thrown"};
    Bound<Text> m_time{this, "m_timeBg/m_time"};
};

}  // namespace VK_UI
