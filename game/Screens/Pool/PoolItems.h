#pragma once

#include "game/Account/State/PoolState.h"
#include "game/Screens/Widgets/Choice.h"

namespace Msg {
class CardPoolItem;
}  // namespace Msg

class HeroConfig;
class PoolGroupConfig;
class SoldierConfig;

namespace VK_UI {

// A pool among the others, opened with its Msg::CardPoolItem.
class PoolPageUIItem final : public UIFormBase, PoolUIFormState {
public:
    void OnInit(const Value& userdata) override;

    void SetChoose(bool choose);
    void ShowRed(bool show) { SetShow(m_red1, show); }

    int32_t PoolID = 0;
    bool mbLock = false;
    std::shared_ptr<Msg::CardPoolItem> mPoolData;
    Bound<Button> m_Button{this, "m_Button"};

private:
    Bound<Image> m_pic{this, "m_pic"};
    Bound<SceneObject> m_choose{this, "m_choose"};
    Bound<Text> m_name{this, "m_name"};
    Bound<SceneObject> m_red1{this, "m_red1"};
    Bound<SceneObject> m_shadow{this, "m_shadow"};
    Bound<Text> m_num{this, "m_shadow/m_num"};
    Bound<SceneObject> m_time{this, "m_time"};
};

// What the player may choose for a wish, or for an extra reward. It is opened with a SelectRewardParam.
struct SelectRewardParam {
    int32_t mRewardID = 0, mPoolID = 0, mGroup = 0;
    std::function<Engine::Task<>(int32_t rewardID, int32_t poolGroupID)> mCallBack = {};
};
class PoolChooseUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> Confirm();
    Task<> Agree();

    SelectRewardParam mParam;
    Choice<const PoolGroupConfig*> mNowSelect;

    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<Button> m_close{this, "m_close"};
    Bound<Button> m_choose{this, "m_choose"};
    Bound<SceneObject> m_ChangeTip{this, "m_ChangeTip"};  // in place of somebody else?
    Bound<Button> m_shutChangeTip{this, "m_ChangeTip/m_shutChangeTip"};
    Bound<Button> m_NChangeTip{this, "m_ChangeTip/m_NChangeTip"};
    Bound<Button> m_YChangeTip{this, "m_ChangeTip/m_YChangeTip"};
};

// One of them, opened with the row of the pool's group.
class PoolChooseItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    Bound<Button> m_select{this, "m_select"};
    Bound<SceneObject> m_light{this, "m_light"};

private:
    void ShowSoldier(const SoldierConfig& config);
    void ShowHero(const HeroConfig& config);

    Bound<Image> m_Backgroud{this, "m_Backgroud"};
    Bound<Image> m_character{this, "m_character"};
    Bound<Image> m_ocp{this, "m_ocp"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Button> m_Detail{this, "m_Detail"};
};

// A grade of relics, opened with its number: 0 for the lowest.
class PoolRelicItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<SceneObject> m_Rare{this, "m_Rare"};
};

}  // namespace VK_UI
