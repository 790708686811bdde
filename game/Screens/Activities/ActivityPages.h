#pragma once

#include "game/Account/State/TaskState.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Tasks/CouponConfig.h"

// The pages of the activity hub. Each shows what its part of the state holds, and knows whether something waits there.
namespace VK_UI {

class ActivityPage : public UIFormBase, public ActivityUIFormState {
public:
    virtual void ShowPage() = 0;

protected:
    void ShowAgain();  // after a reward, with the red dots around it
};

// What there is, and what brings summoning slips. What isn't open yet, or is over, has no way here.
class OverviewPage final : public ActivityPage {
public:
    void OnInit(const Value& userdata) override;
    void ShowPage() override;

private:
    static constexpr const char *SignIn = "ActivityUIForm:EightSignIn", *Daily = "ActivityUIForm:DailyTicket";
    struct Way {
        Way(UIFormBase* form, const char* node, const char* to, int32_t function = 0, const char* card = nullptr)
            : Node(form, node), Shown(form, card ? card : node), To(to), Function(function) {}
        const Bound<Button> Node;
        const Bound<SceneObject> Shown;  // with all that tells of it
        const char* const To;            // as tasks name it
        const int32_t Function;          // that opens it; 0 for what is there from the start
    };
    const Way m_ways[7] = {
        {this, "m_gotoYk", "ShopUIForm", FunctionId::Shop, "yk"},
        {this, "m_gotoQd", SignIn, FunctionId::PactOfWind, "qd"},
        {this, "m_ckDes/m_zxCkGoto", "MainLevelUIForm"},
        {this, "m_ckDes/m_cjCkGoto", "CollectLevelUIForm", FunctionId::ResourceLevels},
        {this, "m_ckDes/m_ydCkGoto", "MonthGoalUIForm", FunctionId::MonthGoals},
        {this, "m_ckDes/m_brCkGoto", Daily},
        {this, "m_ckDes/m_tqCkGoto", "RechargeSignUIForm"},
    };
    Bound<SceneObject> m_cz{this, "cz"};
    Bound<Button> m_gotoCz{this, "m_gotoCz"};
    Bound<Button> m_sdCkGoto{this, "m_ckDes/m_sdCkGoto"};
    Bound<Button> m_gotoCk{this, "m_gotoCk"};
    Bound<SceneObject> m_ckDes{this, "m_ckDes"};
    Bound<Button> m_closeCkDes{this, "m_ckDes/m_closeCkDes"};
};

// A present for each of the first eight days.
class SignPage final : public ActivityPage {
public:
    static bool IsSignFinish();
    static bool Waits();
    void ShowPage() override;

private:
    Task<> Take();
    FreeTask<> ShowWhatCame(std::vector<std::shared_ptr<Msg::Item>> items);
    Bound<SceneObject> m_sign{this, "m_sign"};
};

// One of the presents that wait every day, or two that are taken together.
class CouponBlock final : public UIFormBase {
public:
    Bound<Text> m_Time{this, "m_Time"};
    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<Button> m_Get{this, "m_Get"};
    Bound<SceneObject> m_Grey{this, "m_Grey"};
};
class CouponPage final : public ActivityPage {
public:
    static bool Waits();
    void ShowPage() override;

private:
    void ShowBlock(CouponBlock& block, std::span<const EveryDayCouponsConfig> coupons);
    Task<> Take(std::vector<uint32_t> coupons);
    Ref<AI::Timer> m_clock;
    Panel<CouponBlock> m_Daily{this, "daily"};
    Panel<CouponBlock> m_Noon{this, "noon"};
    Panel<CouponBlock> m_Night{this, "night"};
};

// Four tasks, and a hero for whoever has done them all.
class WindPage final : public ActivityPage {
public:
    static bool IsTakeAll();
    static bool Waits();
    void OnInit(const Value& userdata) override;
    void ShowPage() override;

private:
    Task<> Take(uint32_t task);  // 0 for the hero
    Ref<AI::Timer> m_clock;
    Bound<Text> m_haveTime{this, "m_haveTime"};
    Bound<Button> m_HeroDetail{this, "m_HeroDetail"};
    Bound<SceneObject> m_datapanel{this, "m_datapanel"};
    Bound<Text> m_Words{this, "Words"};
    Bound<Button> m_get{this, "m_get"};
    Bound<SceneObject> m_geted{this, "m_geted"};
};

// A thing in the spring, opened with a Msg::WaterTreasureItemInfo.
class AdRewardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_color{this, "m_color"};
    Bound<SceneObject> m_Item{this, "m_Item"};
};

// A coin brings one of the things in the spring, and sometimes a blessing, which makes the next wish free.
class WaterPage final : public ActivityPage {
public:
    static bool Waits();
    void OnInit(const Value& userdata) override;
    void ShowPage() override;

private:
    Task<> Wish();
    Task<> Refill();
    Task<> AskAgain();

    Panel<ItemPurse> m_LastNum{this, "m_LastNum"};
    Bound<SceneObject> m_RewardPanel{this, "m_RewardPanel"};
    Bound<Button> m_WishBtn{this, "m_WishBtn"};
    Bound<SceneObject> m_WishRed{this, "m_WishBtn/m_WishRed"};
    Bound<Button> m_Refresh{this, "m_Refresh"};
    Bound<Text> m_wishText{this, "m_wishText"};
    Bound<SceneObject> m_wishTextEnd{this, "m_wishTextEnd"};
    Bound<SceneObject> m_BlessPanel{this, "m_BlessPanel"};
    Bound<Text> m_WishEffectText{this, "m_BlessPanel/m_WishEffectText"};
    Bound<Button> m_ruleText{this, "m_ruleText"};
    Bound<SceneObject> m_RulePanel{this, "m_RulePanel"};
    Bound<Button> m_CloseRulePanel{this, "m_RulePanel/m_CloseRulePanel"};
    Bound<SceneObject> m_NextPoolTip{this, "m_NextPoolTip"};
    Bound<Button> m_Confirm{this, "m_NextPoolTip/m_Confirm"};
    Bound<Button> m_Cancel{this, "m_NextPoolTip/m_Cancel"};
};

}  // namespace VK_UI
