#pragma once

#include "game/Screens/UIFormBase.h"

namespace Msg {
class AreaHistoryPlayerInfo;
class AreaPlayerInfo;
class AreaRankPlayerInfo;
}  // namespace Msg

class RankArenaConfig;

namespace VK_UI {

// --- Players

// One of the leaders, with what his place brings. A panel of the hub.
class ArenaLeader final : public UIFormBase {
public:
    void Show(const Msg::AreaPlayerInfo& player);

private:
    Bound<Image> m_RenIcon{this, "m_RenIcon"};
    Bound<Text> m_Rank{this, "m_Rank"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Text> m_Fen{this, "m_Fen"};
    Bound<Text> m_rankZhanLi{this, "m_rankZhanLi"};
};

// A place of the ranking, opened with its AreaRankPlayerInfo.
class ArenaPaiMingUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Show(const Msg::AreaRankPlayerInfo& place);

private:
    Bound<Text> m_ranktext{this, "m_ranktext"};
    Bound<Image> m_medal{this, "m_medal"};  // of the first three
    Bound<Image> m_myHead{this, "m_myHead"};
    Bound<Button> m_card{this, "m_myHead"};
    Bound<Image> m_myFrame{this, "m_myFrame"};
    Bound<Text> m_myName{this, "m_myName"};
    Bound<SceneObject> m_mytitle{this, "m_mytitle"};
    Bound<Text> m_FenShu{this, "m_FenShu"};
    Bound<SceneObject> m_isSelf{this, "m_isSelf"};
};

// Somebody who can be challenged, opened with his AreaPlayerInfo.
class TiaoZhanPlayeUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowPlayerInfo(const Msg::AreaPlayerInfo& player);

    Bound<Button> mTiaoZhan{this, "m_Tiaozhan"};

private:
    Bound<Image> m_myHead{this, "headdb/m_myHead"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Text> m_ranknum{this, "m_ranknum"};
    Bound<Image> m_rankicon{this, "m_rankicon"};
    Bound<Text> m_rankname{this, "m_rankname"};
    Bound<Text> m_fenshu{this, "m_fenshu"};
};

// A fight that is over, opened with its AreaHistoryPlayerItem. Who has lost in defence can take revenge.
class ZhanDouJiLuUIIem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    struct Side {
        Side(ZhanDouJiLuUIIem* row, const std::string& node, const std::string& prefix);
        void Show(ZhanDouJiLuUIIem& row, const Msg::AreaHistoryPlayerInfo& side) const;
        Bound<Text> Power, Name;
        Bound<Image> Head, Frame;
        Bound<SceneObject> Title;
    };
    Side m_my{this, "myinfo", "my"}, m_other{this, "otherinfo", "other"};
    Bound<SceneObject> m_shengli{this, "m_shengli"};
    Bound<SceneObject> m_shibai{this, "m_shibai"};
    Bound<SceneObject> m_zhandou{this, "m_zhandou"};  // an attack
    Bound<SceneObject> m_fangshou{this, "m_fangshou"};
    Bound<Text> m_point{this, "m_point"};
    Bound<Button> m_fuchou{this, "m_fuchou"};
};

// --- Tiers

// A tier, opened with its row.
class ArenaRankedIconUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_rankImage{this, "m_rankImage"};
    Bound<Text> m_Name{this, "db/m_Name"};
};

// A tier with what it brings, opened with its row. What the player has reached, he can take once.
class ArenaRankSonDanInfoUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    static Task<> TakeReward(int32_t id);
    Bound<Text> m_duanwei{this, "m_duanwei"};
    Bound<Text> m_fenshu{this, "m_fenshu"};
    Bound<SceneObject> m_jiangli{this, "m_jiangli"};
    Bound<Text> m_guaji{this, "m_guaji"};
};

// Tiers of one metal, opened with their rows.
class ArenaRankInfoUIItem final : public UIFormBase {
public:
    using Rows = std::vector<const RankArenaConfig*>;
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_rankIcon{this, "m_rankIcon"};
    Bound<SceneObject> m_DuanWei{this, "m_DuanWei"};
};

// The player has risen.
struct ArenaRankUpData {
    uint32_t CurrentRank = 0, BeforeRank = 0;
};
class ArenaRankUpUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_db{this, "m_db"};
    Bound<SceneObject> m_rankyuan{this, "image/m_rankyuan"};
    Bound<SceneObject> m_rankhou{this, "image/m_rankhou"};
};

// --- Tickets

// A way to get tickets, or a reward for those that are spent.
struct ArenaTicketData {
    int32_t LogicType = 0;  // as the server numbers them
    std::string Tickname;
    int32_t rewardId = 0, rewardNum = 0;
    int32_t price = 0;  // in diamonds
    bool canTake = false, isTake = false, isSoldOut = false;
    uint32_t TakeCostNumId = 0;
};
class ArenaTicketUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> TakeTicket();
    ArenaTicketData mData;
    Bound<Text> m_tickname{this, "m_tickname"};
    Bound<SceneObject> m_tickRewardItem{this, "m_tickRewardItem"};
    Bound<Button> m_takeItem{this, "m_takeItem"};
    Bound<Text> m_ReceivedItem{this, "m_ReceivedItem"};
    Bound<Button> m_BuyItem{this, "m_BuyItem"};
    Bound<Text> m_buyNum{this, "m_BuyItem/m_buyNum"};
};

}  // namespace VK_UI
