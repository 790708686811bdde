/*
 * Fills a shop page with one item for each configured card, which can be bought there and gives a
 * reward to take once a day. An item draws itself from its config row and from the player's record
 * of that card, which State::CardOf looks up and which may be absent. Buy and Take wait for the
 * server, store what it answers and then post ShopDuesChanged.
 */
#include "game/Screens/Shop/CardPage.h"

#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Shop/ShopReds.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/C2SApplyRechargeSign.h"
#include "game/Tables/Messages/C2STakeRechargeCardReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CTakeRechargeCardReward.h"

namespace VK_UI {

using namespace RedDots;
using State = ShopUIFormState;

ENGINE_REGISTER(ShopCardUIItem, UIFormBase);
ENGINE_REGISTER(CardPage, UIFormBase);

void CardPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_CardSign, [] { VKUIManager::Open("RechargeSignUIForm", UIScene::OutSide); });
}

void CardPage::Fill() {
    std::vector<const RechargeCardConfig*> cards;
    // The list only borrows the rows; the config table goes on owning them.
    for (const auto& card : DataConfig::Get<RechargeCardDataConfig>().values) cards.push_back(card.get());
    FillItems<ShopCardUIItem>(m_Cards, cards);
}

void CardPage::ShowDots() {
    SetShow(m_signRed, RedTree(RechargeSign).NeedRed());
    for (const auto& card : m_Cards->GetComponentsInChildren<ShopCardUIItem>()) card->ShowDots();
}

void ShopCardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_card = RowIn<RechargeCardConfig>(userdata);
    // The handlers and the timer below all read m_card, so none is set up without a row.
    if (!m_card) return;
    const auto held = State::CardOf(m_card->id);
    const bool isActive = held && State::IsActive(*held);
    SetText(m_Name, m_card->Names());
    SetLanguage(m_functionText, m_card->effectText);
    SetSprite(m_Picture, "ItemIcon/Card_" + std::to_string(m_card->id));
    SetShow(m_ActiveCard, isActive);
    SetShow(m_no_buy_flag, !isActive);
    SetText(m_CardDay, DaysLeft());
    // DaysLeft looks up the record afresh each second, so the text follows the clock as well as a
    // changed record.
    Every(1, Clock::Real, [this] { SetText(m_CardDay, DaysLeft()); });
    SetText(m_TodayDiamond, std::to_string(SerializationConfigBase::FirstValue(m_card->giftItem)));
    SetShow(m_AllDiamond, m_card->day > 0);
    SetText(m_AllDiamond, Engine::Format(Language("Card_InAll"), m_card->AllGetDiamond()));
    ShowGoods(m_get_item, m_card->lastItem, [](RewardItem& item) { SetShow(item.m_desText, false); });

    // isActive is true only with a record, so held can be read here without another check. A take
    // time that falls on the server's current day means today's reward is gone.
    const bool isTaken = isActive && ServerTime::CheckServerTimeInToday(static_cast<int64_t>(held->TakeTime()));
    SetShow(m_Take, isActive && !isTaken);
    SetShow(m_Taken, isTaken);
    AddClick(m_Take, [this] { return Take(); });

    // With 3 free purchases configured and 1 used, 2 are left; without a record all 3 are. While
    // some are left, text 35 stands in for the price and the original price stays hidden.
    const int32_t left = m_card->free - (held ? static_cast<int32_t>(held->FreeNum()) : 0);
    SetShow(m_lastFree, left > 0);
    SetText(m_lastFree, Engine::Format(Language("Card_FreeLeft"), left));
    // A card without an end can't be bought again, so its prices and the buy button are hidden.
    const bool isForGood = isActive && held->EndTime() == Limits::ForEver;
    SetShow(m_OrignMoney, !isForGood && left <= 0 && m_card->orignMoney > 0);
    SetShow(m_discount, !isForGood && left <= 0 && m_card->orignMoney > 0);
    SetLanguage(m_discountText, m_card->discountText);
    SetText(m_OrignMoney, MoneyConfig::GetCNYString(m_card->orignMoney));
    SetText(m_FinalPrice, left > 0 ? Language(35) : MoneyConfig::GetCNYString(m_card->money));
    SetShow(m_FinalPrice, !isForGood);
    SetShow(m_BuyCard, !isForGood);
    AddClick(m_BuyCard, [this] { return Buy(); });
    ShowDots();
}

void ShopCardUIItem::ShowDots() {
    SetShow(m_BuyCardRed, RedTree(SpecialCardFreeBuyRed, m_card).NeedRed());
    SetShow(m_TakeCardRewardRed, RedTree(TaskSpecialCardReward, m_card).NeedRed());
}

std::string ShopCardUIItem::DaysLeft() const {
    const auto held = State::CardOf(m_card->id);
    if (!held || !State::IsActive(*held)) return Language("未激活");
    // Checked before the countdown, because this end time is a marker and not a moment to count
    // towards.
    if (held->EndTime() == Limits::ForEver) return Language(105);
    return Engine::Format(Language(101), TimeUntil(held->EndTime()));
}

Engine::Task<> ShopCardUIItem::Buy() {
    GiftDiscountData offer;
    offer.mRechargeCardConfig = m_card;
    offer.RechargeCardhasTime = DaysLeft();
    // Asks the same node that lights the dot on the buy button, so the offer and the dot follow
    // one rule.
    offer.isFree = RedTree(SpecialCardFreeBuyRed, m_card).NeedRed();
    const auto buying = PayTool::Offer(offer);
    const bool isBought = co_await buying;
    if (!isBought) co_return;
    // A card brings chances for the sign-in.
    const auto sign = co_await Msg::Ask<Msg::C2SApplyRechargeSign>();
    // A failed request keeps the old sign-in data. The trigger comes after it, so that listeners
    // find the new data in place.
    if (sign) RechargeSignUIFormState::mRechargeSignData = sign;
    AI::TriggerBus::PostTrigger(ShopDuesChanged);
}

Engine::Task<> ShopCardUIItem::Take() {
    Msg::C2STakeRechargeCardReward request;
    request.SetConfigId(static_cast<uint32_t>(m_card->id));
    const auto taking = Claim(request);
    const auto reply = co_await taking;
    if (!reply) co_return;
    // Stored before the refill and the trigger, since the card is drawn from this record and would
    // otherwise still offer the reward.
    State::KeepCard(reply->Info());
    // The player may have left the page during the claim; the record and the trigger matter even
    // then.
    if (IsAlive()) Refill(Boxed(m_card));
    AI::TriggerBus::PostTrigger(ShopDuesChanged);
}

}  // namespace VK_UI
