/*
 * Declares the screen on which the player chooses a pool and summons from it. PoolUIForm holds the
 * flow, the prices and the tip, while its three panels show the figure, the rewards and the rates.
 * Two flags keep the order: until m_hasPools is set the rates wait and the summon buttons do
 * nothing, and m_isDrawing lets one draw request run at a time. The coroutines use the form after
 * their waits, so they have to reckon with its being closed meanwhile.
 */
#pragma once

#include "game/Screens/Pool/PoolDetails.h"
#include "game/Screens/Pool/PoolExtras.h"
#include "game/Screens/Pool/PoolShowcase.h"

namespace VK_UI {

class PoolPageUIItem;

// Where soldiers, heroes and relics are summoned: left the pools, in the middle whom the chosen one is about.
class PoolUIForm final : public UIFormBase, public PoolUIFormState {
public:
    bool NeedClearMemory() const override { return true; }
    void OnInit(const Value& userdata) override;
    void OnClosing() override;
    void OnClose(const Value& userdata) override;

    FreeTask<> OnSelectItem(Ref<PoolPageUIItem> item);
    void UpdatePoolData();
    Task<> DrawCards(int32_t count);

    // --- Red dots
    void UpdateRed();
    // Skeletons come from a shared pool that UnitFigure::Clear resets, so this form may have to
    // fetch its own again after another one has shown a figure.
    void ReloadFigure() { m_PoolPanel->Reload(); }
    void ShowTenRed(int32_t pool, bool show);
    void ShowSelectPoolRed(int32_t poolId, bool show);
    // These dots lie in m_Extras; the form passes them on, since UpdateRed hands the form itself
    // to the tree.
    void ShowSelectShenHuaRed(bool show) { m_Extras->ShowSelectShenHuaRed(show); }
    void ShowRewardRed(int32_t rewardID, bool show) { m_Extras->ShowRewardRed(rewardID, show); }

private:
    // Item is an id, Missing is never below 0, and all three are 0 without a pool row.
    struct Cost {
        int32_t Item = 0, Missing = 0, Owned = 0;
    };
    Cost CheckCost(int32_t count) const;
    Task<> Summon(int32_t count);
    Task<> ShowRates();
    void ShowTip(const Cost& cost, int32_t count);
    Task<> PayWithDiamonds(int32_t diamonds, int32_t count);
    // Runs at the opening and again at each new day.
    FreeTask<> Begin();
    // True settles which pool is chosen and asks for its data; false rebuilds the pages around the
    // present one.
    FreeTask<> UpdateLeftOption(bool choose);
    void ShowCosts();
    void OpenShop();
    void StartGuide();
    void EndLesson();

    bool m_isDrawing = false;  // until the server has answered
    bool m_hasPools = false;   // it has told of them since this screen has opened
    bool m_isTaught = false;   // he gets the lesson at this visit

    Panel<PoolShowcase> m_PoolPanel{this, "m_PoolPanel"};
    Panel<PoolRewardUIGroup> m_Extras{this, "m_PoolPanel/m_Extras"};
    Panel<PoolDetailUIGroup> m_Detail{this, "m_Detail"};
    Bound<SceneObject> m_poolList{this, "m_poolList"};
    Bound<Image> m_PoolTitle{this, "m_PoolTitle"};
    Bound<Text> m_PoolName{this, "m_PoolName"};
    Bound<SceneObject> m_text_hero{this, "m_text_hero"};
    Bound<SceneObject> m_text_soldier{this, "m_text_soldier"};
    Bound<SceneObject> m_text_relic{this, "m_text_relic"};

    Bound<Text> m_DiamondNum{this, "m_DiamondNum"};
    Bound<Button> m_DiamondIcon{this, "m_DiamondIcon"};
    Bound<Text> m_SummonNum{this, "m_SummonNum"};
    Bound<Button> m_SummonIcon{this, "m_SummonIcon"};
    // The same object as m_SummonIcon, bound once for the press and once for the picture.
    Bound<Image> m_SummonImage{this, "m_SummonIcon"};
    Bound<Button> m_return{this, "m_return"};
    Bound<Button> m_Shop{this, "m_Shop"};
    Bound<Button> m_detail_button{this, "m_detail_button"};

    Bound<Text> m_restNum{this, "m_restNum"};
    Bound<Text> m_summonNum{this, "m_summonNum"};
    Bound<Button> m_oneSummon{this, "m_oneSummon"};
    Bound<Image> m_oneMaterial{this, "m_oneSummon/m_oneMaterial"};
    Bound<Text> m_oneNum{this, "m_oneSummon/m_oneNum"};
    Bound<Button> m_tenSummon{this, "m_tenSummon"};
    Bound<Image> m_tenMaterial{this, "m_tenSummon/m_tenMaterial"};
    Bound<Text> m_tenNum{this, "m_tenSummon/m_tenNum"};
    Bound<SceneObject> m_tenRed{this, "m_tenSummon/m_tenRed"};

    // What a summoning lacks, and what that costs in diamonds.
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Text> m_Info_diamond_text{this, "m_Tip/m_Info_diamond_text"};
    Bound<Text> m_Info_card_text{this, "m_Tip/m_Info_card_text"};
    Bound<Text> m_Info_cardNum{this, "m_Tip/m_Info_cardNum"};
    Bound<Button> m_Button{this, "m_Tip/m_Button"};
    Bound<Button> m_close{this, "m_Tip/m_close"};
    Bound<Button> m_shutTip{this, "m_Tip/m_shutTip"};

    // The first visit: ten summonings, and back to the soldiers.
    Bound<SceneObject> m_GachaUIFormGuide{this, "m_GachaUIFormGuide"};
    // This and m_CloseGuide share one frame, so hiding the frame takes the whole lesson away.
    Bound<SceneObject> m_GachaGuide{this, "m_GachaUIFormGuide/m_GachaGuide"};
    Bound<SceneObject> m_CloseGuide{this, "m_GachaUIFormGuide/m_CloseGuide"};
};

}  // namespace VK_UI
