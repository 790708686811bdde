/*
 * Declares the arena's main screen: members that tie scene nodes, given by path, to typed handles,
 * and methods that fill them page by page. The form derives from ArenaMainUIFormState, whose
 * static data the red dots, the result screen and ArenaTools read too, so a change to that state
 * reaches them all. The paths are plain strings: when a node is renamed or moved in the scene, the
 * compiler does not notice, and the path here has to follow by hand.
 */
#pragma once

#include "engine/UI/Dropdown.h"
#include "engine/UI/Slider.h"
#include "game/Account/State/ArenaState.h"
#include "game/Screens/Arena/ArenaItems.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Screens/Widgets/Tabs.h"

namespace VK_UI {

// The arena: on the left what the player is there, on the right the leaders and what his place brings, whom he can
// challenge, the fights of the last days, and the ranking.
class ArenaMainUIForm final : public UIFormBase, public ArenaMainUIFormState {
public:
    // The values run from 0 in the same order as the entries of m_pages, so EZD is 2 and the entry
    // at index 2 is m_zhandou. Whoever adds or moves a page has to keep both lists in step.
    enum PageType : uint8_t { EQY, EJZ, EZD, EPM };
    void OnInit(const Value& userdata) override;

    void UniversalData();       // what the player is
    void LoadZiXun();           // the window with the rewards of tiers and places
    FreeTask<> TicketReward();  // that with the tickets
    // Static, and fed by the award row alone, so it can be called without an open form.
    static std::string PerHour(const AwardArenaConfig* award);

    // --- Red dots
    void ShowQiYuanRed(bool show) { SetShow(m_qiyuanRed, show); }
    // ArenaReds.h names these setters in strings, such as "ShowJiaoZhanRed", so renaming one here
    // needs the same change there.
    void ShowJiaoZhanRed(bool show) { SetShow(m_jiaozhanRed, show); }
    void ShowZhanDouJiLuRed(bool show) { SetShow(m_zhandouRed, show); }
    void ShowDuanWeiRed(bool show) { SetShow(m_RankRewardred, show); }
    void ShowJingJiJuanRed(bool show) { SetShow(m_ticketred, show); }
    void ShowCaiJiRed(bool show) { SetShow(m_guajired, show); }

private:
    FreeTask<> Load();
    // Belongs to the single form object and starts as false with each new one, so what an earlier
    // visit loaded does not count.
    bool m_isKnown = false;  // the overview of this visit has come
    void UpdateRed();
    void ChoosePag(size_t page);
    void Guide(size_t page);
    // A static reference to a value kept outside the form: all instances share the one flag, and
    // it outlasts the closing of the screen, unlike m_isKnown.
    static inline bool& s_hasOtherPlans = PerSession();  // than to be led to a fight

    void QiYuan();
    void GuaJiReward();
    Task<> TakeGuaJi();

    void JiaoZhan();
    void WeekWinReward();
    Task<> TakeWeekReward(int32_t wins);
    Task<> UpdateDuishou();
    Task<> Refresh();
    void ShowRefreshTime();

    FreeTask<> ZhanDou();
    void ChooseJiLu(int type);

    FreeTask<> PaiMing();
    FreeTask<> SaveKuangInfo();

    // The initialisers from here on hand out this while the form is still being built: the base
    // classes are complete by then, but members declared further down are not.
    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_Coin{this, "UpPanel/m_Coin"};
    Panel<ItemPurse> m_Diamond{this, "UpPanel/m_Diamond"};
    Panel<ItemPurse> m_rongyao{this, "UpPanel/m_rongyao"};
    Panel<ItemPurse> m_Juan{this, "UpPanel/m_Juan"};

    Bound<Image> m_myrankImage{this, "LeftPanel/m_myrankImage"};
    Bound<Text> m_myRankName{this, "LeftPanel/m_myRankName"};
    Bound<Text> m_fenshu{this, "LeftPanel/m_fenshu"};
    Bound<Text> m_paimingtext{this, "LeftPanel/m_paimingtext"};
    Bound<Text> m_ranknum{this, "LeftPanel/m_ranknum"};
    Bound<Image> m_mapicon{this, "LeftPanel/m_mapicon"};
    Bound<Text> m_mapname{this, "LeftPanel/m_mapname"};
    Bound<Text> m_mapdes{this, "LeftPanel/m_mapdes"};
    Bound<Button> m_SetTeam{this, "LeftPanel/m_SetTeam"};
    Bound<SceneObject> m_SetTeamRed{this, "LeftPanel/m_SetTeam/m_SetTeamRed"};

    Tabs m_pages{this,
                 {{"m_qiyuan", "m_qiyuan/select", "m_QiYuan"},
                  {"m_jiaozhan", "m_jiaozhan/select", "m_JiaoZhan"},
                  {"m_zhandou", "m_zhandou/select", "m_ZhanDou"},
                  {"m_paiming", "m_paiming/select", "m_PaiMing"}}};
    // Sits on the tab's button and not on its page. In ArenaReds.h its dot gathers those of the
    // tier rewards, the tickets and the idle reward, whose nodes lie on the page itself.
    Bound<SceneObject> m_qiyuanRed{this, "m_qiyuan/m_qiyuanRed"};
    Bound<SceneObject> m_jiaozhanRed{this, "m_jiaozhan/m_jiaozhanRed"};
    Bound<SceneObject> m_zhandouRed{this, "m_zhandou/m_zhandouRed"};

    // The leaders
    Panel<ArenaLeader> m_Leaders[7] = {{this, "m_QiYuan/m_oneRank"},   {this, "m_QiYuan/m_twoRank"},
                                       {this, "m_QiYuan/m_thirdRank"}, {this, "m_QiYuan/m_RenRank1"},
                                       {this, "m_QiYuan/m_RenRank2"},  {this, "m_QiYuan/m_RenRank3"},
                                       {this, "m_QiYuan/m_RenRank4"}};
    Bound<Text> m_cangethour{this, "m_QiYuan/m_cangethour"};
    Bound<Engine::Slider> m_guajiSlider{this, "m_QiYuan/m_guajiSlider"};
    // A child of the slider's node, so the text moves and hides together with the slider.
    Bound<Text> m_guajiTime{this, "m_QiYuan/m_guajiSlider/m_guajiTime"};
    Bound<Button> m_TakeGuaJiReward{this, "m_QiYuan/m_TakeGuaJiReward"};
    Bound<SceneObject> m_guajired{this, "m_QiYuan/m_TakeGuaJiReward/m_guajired"};
    Bound<Button> m_qianwangtiaozhan{this, "m_QiYuan/m_qianwangtiaozhan"};
    Bound<Button> m_Shop{this, "m_QiYuan/m_Shop"};
    Bound<Button> m_rule{this, "m_QiYuan/m_rule"};
    Bound<Button> m_rankReward{this, "m_QiYuan/m_rankReward"};
    Bound<SceneObject> m_RankRewardred{this, "m_QiYuan/m_rankReward/m_RankRewardred"};
    Bound<Button> m_takejuan{this, "m_QiYuan/m_takejuan"};
    Bound<SceneObject> m_ticketred{this, "m_QiYuan/m_takejuan/m_ticketred"};

    // Opponents
    Bound<SceneObject> m_MidPanel{this, "m_JiaoZhan/m_MidPanel"};
    Panel<PointsBar> m_weekreward{this, "m_JiaoZhan/m_weekreward"};
    Bound<Button> m_UpdateJiaoZhan{this, "m_JiaoZhan/m_UpdateJiaoZhan"};
    Bound<Text> m_daojishi{this, "m_JiaoZhan/m_daojishi"};
    // Its path starts at the root of the form, not below m_JiaoZhan as those of the opponents'
    // other nodes do.
    Bound<SceneObject> m_updateOtherInfo{this, "m_updateOtherInfo"};
    Bound<Text> m_textcontent2{this, "m_updateOtherInfo/m_textcontent2"};
    Bound<Button> m_LButton{this, "m_updateOtherInfo/m_LButton"};
    Bound<Button> m_RButton{this, "m_updateOtherInfo/m_RButton"};

    // Fights
    Bound<Engine::Dropdown> m_DropdownJiLu{this, "m_ZhanDou/m_DropdownJiLu"};
    Bound<SceneObject> m_AllZhanDouData{this, "m_ZhanDou/m_AllZhanDouData"};
    // A sibling of m_AllZhanDouData, not a child, so emptying the list leaves this node in place.
    Bound<SceneObject> m_NoZhanDou{this, "m_ZhanDou/m_NoZhanDou"};

    // The ranking
    Bound<SceneObject> m_AllPaiMingData{this, "m_PaiMing/m_AllPaiMingData"};
    // Lies beside m_AllPaiMingData, not in it, so the row is no part of the list's children.
    Panel<ArenaPaiMingUIItem> PaiMingDataDown{this, "m_PaiMing/PaiMingDataDown"};

    // Windows
    Bound<SceneObject> m_RulePanel{this, "m_RulePanel"};
    Bound<Button> m_CloseRulePanel{this, "m_RulePanel/m_CloseRulePanel"};
    Bound<SceneObject> m_CompetitiveTickets{this, "m_CompetitiveTickets"};
    Bound<SceneObject> m_ticketsParent{this, "m_CompetitiveTickets/m_ticketsParent"};
    Bound<Button> m_CloseTicketsPanel{this, "m_CompetitiveTickets/m_CloseTicketsPanel"};
    Bound<SceneObject> m_AllRankReward{this, "m_AllRankReward"};
    Bound<Button> m_closeRankReward{this, "m_AllRankReward/m_closeRankReward"};
    // The same row type as PaiMingDataDown, so a change to ArenaPaiMingUIItem shows in both
    // places.
    Panel<ArenaPaiMingUIItem> m_OwnPlace{this, "m_AllRankReward/m_OwnPlace"};
    // Lies inside the node of m_OwnPlace, yet the form holds it directly, so the row and the form
    // both work below that node.
    Bound<Image> m_ownTier{this, "m_AllRankReward/m_OwnPlace/m_ownTier"};
    Tabs m_rewards{this,
                   {{"m_upbtn", "m_upbtn/m_upbtnchoose", "m_RankRewardFirst"},
                    {"m_weekbtn", "m_weekbtn/m_weekbtnchoose", "m_RankRewardWeek"}}};
    Bound<SceneObject> m_rewardFirstScroll{this, "m_RankRewardFirst/m_rewardFirstScroll"};
    Bound<SceneObject> m_rewardweek{this, "m_RankRewardWeek/m_rewardweek"};

    // The tutorial: the way to the opponents, and to the first of them.
    Bound<Button> m_GuideT3{this, "m_ArenaGuide/m_GuideT3"};
    Bound<Button> m_GuideT4{this, "m_ArenaGuide/m_GuideT4"};
};

}  // namespace VK_UI
