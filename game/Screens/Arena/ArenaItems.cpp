/*
 * Fills the rows and small panels of the arena: leaders, places, opponents, past fights, tiers and
 * tickets. Apart from the leader's panel they take their data from userdata in OnInit and skip
 * what depends on it if it is missing or of another type. What belongs to the player himself, such
 * as his rank, his tier and the rewards he has taken, is read from ArenaMainUIFormState, so that
 * has to be current before rows are made. Claims for tiers and tickets are sent from here, after
 * which the hub, if it is open, builds its lists anew.
 */
#include "game/Screens/Arena/ArenaItems.h"

#include "game/Screens/Arena/ArenaMainUIForm.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/AreaHistoryPlayerInfo.h"
#include "game/Tables/Messages/AreaHistoryPlayerItem.h"
#include "game/Tables/Messages/AreaPlayerInfo.h"
#include "game/Tables/Messages/AreaRankPlayerInfo.h"
#include "game/Tables/Messages/ArenaLoginInfo.h"
#include "game/Tables/Messages/C2SAreaTakeDanReward.h"
#include "game/Tables/Messages/C2STakeOrBuyCoupon.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"

namespace VK_UI {

ENGINE_REGISTER(ArenaLeader, UIFormBase);
ENGINE_REGISTER(ArenaPaiMingUIItem, UIFormBase);
ENGINE_REGISTER(TiaoZhanPlayeUIItem, UIFormBase);
ENGINE_REGISTER(ZhanDouJiLuUIIem, UIFormBase);
ENGINE_REGISTER(ArenaRankedIconUIItem, UIFormBase);
ENGINE_REGISTER(ArenaRankSonDanInfoUIItem, UIFormBase);
ENGINE_REGISTER(ArenaRankInfoUIItem, UIFormBase);
ENGINE_REGISTER(ArenaRankUpUIItem, UIFormBase);
ENGINE_REGISTER(ArenaTicketUIItem, UIFormBase);

// --- Players

void ArenaLeader::Show(const Msg::AreaPlayerInfo& player) {
    // A hero id of 0 means that none is given; a fixed hero stands in for it.
    const HeroConfig* hero = HeroConfig::Get(player.HeroId() ? static_cast<int32_t>(player.HeroId()) : HeroId::Maren);
    if (hero) SetSprite(m_RenIcon, "CharacterPic/" + hero->picture);
    SetText(m_Rank, std::to_string(player.Rank()));
    SetText(m_Name, PlainText(player.Name()));
    SetText(m_Fen, std::to_string(player.Point()));
    // A rank without an award row leaves the text as it was.
    if (const auto* award = AwardArenaConfig::GetConfigByRank(static_cast<int32_t>(player.Rank())))
        SetText(m_rankZhanLi, ArenaMainUIForm::PerHour(award));
}

void ArenaPaiMingUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto place = userdata.AsOr<std::shared_ptr<Msg::AreaRankPlayerInfo>>({})) Show(*place);
}
void ArenaPaiMingUIItem::Show(const Msg::AreaRankPlayerInfo& place) {
    constexpr uint32_t Medals = 3;
    // Rank 0 means not ranked. It has to be ruled out first, as it would pass the comparison with
    // Medals too.
    SetShow(m_medal, place.Rank() && place.Rank() <= Medals);
    // Clamped so that the name of the style stays within Medal1 to Medal3: rank 2 gives Medal2,
    // while 0 gives Medal1 and 7 gives Medal3, both on a hidden medal.
    m_medal->SetStyle("Medal" + std::to_string(std::clamp(place.Rank(), 1u, Medals)));
    SetText(m_ranktext, place.Rank() ? std::to_string(place.Rank()) : Language("未上榜"));
    SetText(m_FenShu, std::to_string(place.Point()));
    const auto& own = ArenaMainUIFormState::myRank;
    // Ranks are compared to find the player's own row. Rank 0 can't serve for that, because
    // everybody without a place shares it.
    SetShow(m_isSelf, own && own->Rank() && own->Rank() == place.Rank());
    if (place.PlayerInfo())
        ShowPlayer(*this, *place.PlayerInfo(),
                   {.Head = m_myHead, .Frame = m_myFrame, .Name = m_myName, .Title = m_mytitle, .Card = m_card});
}

void TiaoZhanPlayeUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto player = userdata.AsOr<std::shared_ptr<Msg::AreaPlayerInfo>>({})) ShowPlayerInfo(*player);
}
void TiaoZhanPlayeUIItem::ShowPlayerInfo(const Msg::AreaPlayerInfo& player) {
    SetHeroHead(m_myHead, static_cast<int32_t>(player.HeroId()));
    SetText(m_name, PlainText(player.Name()));
    SetText(m_ranknum, std::to_string(player.Fight()));
    SetText(m_fenshu, Engine::Format("+{0}", player.AddPoint()));
    if (const auto* tier = RankArenaConfig::Get(static_cast<int32_t>(player.Dan()))) {
        m_rankicon->SetSprite(VKTools::GetItemIconByStr(tier->icon));
        SetText(m_rankname, tier->Names());
    }
}

// Derives the node paths from the two parts: "myinfo" and "my" bind Power to "myinfo/m_myranknum"
// and Head to "myinfo/headdb/m_myHead". Both halves of the row must therefore be named by the same
// pattern.
ZhanDouJiLuUIIem::Side::Side(ZhanDouJiLuUIIem* row, const std::string& node, const std::string& prefix)
    : Power(row, node + "/m_" + prefix + "ranknum"),
      Name(row, node + "/m_" + prefix + "Name"),
      Head(row, node + "/headdb/m_" + prefix + "Head"),
      Frame(row, node + "/m_" + prefix + "Frame"),
      Title(row, node + "/m_" + prefix + "title") {}

void ZhanDouJiLuUIIem::Side::Show(ZhanDouJiLuUIIem& row, const Msg::AreaHistoryPlayerInfo& side) const {
    SetText(Power, std::to_string(side.Fight()));
    if (side.PlayerInfo())
        ShowPlayer(row, *side.PlayerInfo(), {.Head = Head, .Frame = Frame, .Name = Name, .Title = Title});
}

void ZhanDouJiLuUIIem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto fight = userdata.AsOr<std::shared_ptr<Msg::AreaHistoryPlayerItem>>({});
    // Both sides are dereferenced below, so a record that lacks one of them leaves the row
    // unfilled.
    if (!fight || !fight->MyPlayer() || !fight->TargetPlayer()) return;
    m_my.Show(*this, *fight->MyPlayer());
    m_other.Show(*this, *fight->TargetPlayer());
    SetShow(m_shengli, fight->IsVictory());
    SetShow(m_shibai, !fight->IsVictory());
    SetShow(m_zhandou, fight->IsAttack());
    SetShow(m_fangshou, !fight->IsAttack());
    // The sign comes from the outcome, not from the number: 15 points read +15 after a victory and
    // -15 after a defeat.
    SetText(m_point, Engine::Format(fight->IsVictory() ? "+{0}" : "-{0}", fight->Point()));
    m_point->SetColour(fight->IsVictory() ? Engine::Colour(0.43f, 0.8f, 0.45f, 1)
                                          : Engine::Colour(0.9f, 0.34f, 0.3f, 1));
    SetShow(m_fuchou, !fight->IsVictory() && !fight->IsAttack());
    // The fight form expects an AreaPlayerInfo, so one is put together from the record. The role
    // id is what that form asks the server with, and the tier goes into the battle data.
    AddClick(m_fuchou, [side = fight->TargetPlayer()] {
        auto target = std::make_shared<Msg::AreaPlayerInfo>();
        target->SetFight(side->Fight());
        target->SetDan(side->Dan());
        target->SetName(side->PlayerInfo()->Name());
        target->SetRoleId(side->PlayerInfo()->RoleId());
        VKUIManager::Open("ArenaKaiZhanUIForm", UIScene::OutSide, target);
    });
}

// --- Tiers

void ArenaRankedIconUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* tier = RowIn<RankArenaConfig>(userdata);
    if (!tier) return;
    m_rankImage->SetSprite(VKTools::GetItemIconByStr(tier->icon));
    SetText(m_Name, tier->Names());
}

void ArenaRankInfoUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* tiers = userdata.TryGet<Rows>();
    if (!tiers || tiers->empty()) return;
    // The first tier of the group lends its icon to all of it.
    m_rankIcon->SetSprite(VKTools::GetItemIconByStr(tiers->front()->icon));
    FillItems<ArenaRankSonDanInfoUIItem>(m_DuanWei, *tiers);
}

void ArenaRankSonDanInfoUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* tier = RowIn<RankArenaConfig>(userdata);
    const auto& arena = ArenaMainUIFormState::mS2CApplyAreaInfo;
    // Without the overview the player's own tier isn't known, and neither the highlight nor the
    // right to a reward could be decided.
    if (!tier || !arena) return;
    SetText(m_duanwei, tier->Names());
    // ranknum is the first score beyond the tier, so 1000 and 1100 read 1000-1099.
    SetText(m_fenshu, Engine::Format("{0}-{1}", tier->ranknummin, tier->ranknum - 1));
    const auto own = static_cast<int32_t>(arena->Dan());
    if (own == tier->id)
        for (const auto& text : {m_duanwei.Get(), m_fenshu.Get()}) text->SetColour({0.43f, 0.8f, 0.45f, 1});
    // A bonus of 20 puts 20% in the place of X; a bonus of 0 gets a text of its own.
    SetText(m_guaji, tier->awardup ? Engine::Replace(Language("356"), "X", std::to_string(tier->awardup) + "%")
                                   : Language("MapConfig_Rule_1"));
    const auto& login = ArenaMainUIFormState::mArenaLoginInfo;
    // Whether a reward is taken comes from the login data. While that is missing, nothing counts
    // as taken.
    const bool isTaken = login && std::ranges::count(login->TakeDanConfigIds(), static_cast<uint32_t>(tier->id));
    ShowGoods(m_jiangli, tier->firstaward, [id = tier->id, own, isTaken](RewardItem& reward) {
        SetShow(reward.AlreadyGetImage, isTaken);
        // Ids have to rise with the tiers for this to hold: with own tier 5, the rewards of 1 to 5
        // can be claimed unless taken, and that of 6 gets neither light nor click.
        if (isTaken || id > own) return;
        SetShow(reward.LightImage, true);
        reward.ShowRed(true);
        // Captures the id alone and calls a static method, so the claim doesn't depend on this
        // row, which may be replaced while the answer is under way.
        AddClick(reward.RareButton, [id] { return TakeReward(id); });
    });
}

Engine::Task<> ArenaRankSonDanInfoUIItem::TakeReward(int32_t id) {
    Msg::C2SAreaTakeDanReward request;
    request.TakeIds() = {static_cast<uint32_t>(id)};
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // Has to come before LoadZiXun: the new rows look in this list to see what is taken, and would
    // otherwise offer the reward again.
    if (const auto& login = ArenaMainUIFormState::mArenaLoginInfo)
        login->TakeDanConfigIds().push_back(static_cast<uint32_t>(id));
    if (const auto hub = VKUIManager::Get<ArenaMainUIForm>()) hub->LoadZiXun();
}

void ArenaRankUpUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Set before the data is looked at, so that the panel can be closed even if it was opened
    // without any.
    ClickOnceSeen(*this, {m_db}, [this] { Close(); });
    const auto* risen = userdata.TryGet<ArenaRankUpData>();
    if (!risen) return;
    const auto show = [this](const Ref<SceneObject>& place, uint32_t tier) {
        // A tier without a row leaves its place empty; the other one still shows.
        const auto* row = DataConfig::Get<RankArenaDataConfig>().Find(static_cast<int32_t>(tier), false);
        if (row) AddItem<ArenaRankedIconUIItem>(place, "UIItem/ArenaRankedIconUIItem", Boxed(row));
    };
    show(m_rankyuan, risen->BeforeRank);
    show(m_rankhou, risen->CurrentRank);
}

// --- Tickets

void ArenaTicketUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<ArenaTicketData>();
    if (!data) return;
    mData = *data;
    SetText(m_tickname, mData.Tickname);
    SetShow(m_BuyItem, mData.price > 0);
    SetText(m_buyNum, std::to_string(mData.price));
    SetShow(m_takeItem, mData.canTake && !mData.isTake);
    SetShow(m_ReceivedItem, mData.isTake || mData.isSoldOut);
    // The label for a received reward doubles as the one for sold out, so only its text changes.
    if (mData.isSoldOut) SetLanguage(m_ReceivedItem, "Shop_SoldOut");
    // Buying and taking send the same request; LogicType tells the server which way is meant.
    for (const auto& button : {m_BuyItem.Get(), m_takeItem.Get()}) AddClick(button, [this] { return TakeTicket(); });
    ShowGoods(m_tickRewardItem, {{mData.rewardId, mData.rewardNum}}, [this](RewardItem& reward) {
        SetShow(reward.m_desText, false);
        reward.ShowRed(mData.canTake && !mData.isTake);
        SetShow(reward.AlreadyGetImage, mData.isTake);
    });
}

Engine::Task<> ArenaTicketUIItem::TakeTicket() {
    Msg::C2STakeOrBuyCoupon request;
    request.SetLogicType(static_cast<uint32_t>(mData.LogicType));
    // Set for the rewards for spent tickets, where it names the step by the number needed. The
    // other ways leave it at 0.
    request.SetCostNum(mData.TakeCostNumId);
    const auto claiming = Claim(request);
    // The reply isn't looked at: TicketReward asks the server again, so the window shows what
    // holds there whether the claim went through or not.
    co_await claiming;
    const auto hub = VKUIManager::Get<ArenaMainUIForm>();
    if (!hub) co_return;
    const auto showing = hub->TicketReward();
    co_await showing;
}

}  // namespace VK_UI
