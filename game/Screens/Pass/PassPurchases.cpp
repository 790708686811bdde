// What the pass sells: levels for diamonds, and cards.
#include "game/Account/State/ShopState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Pass/PassUIForm.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SPassBuyLv.h"
#include "game/Tables/Messages/PassInfo.h"
#include "game/Tables/Messages/S2CPassBuyLv.h"

namespace VK_UI {

ENGINE_REGISTER(PassLevelPanel, UIFormBase);
ENGINE_REGISTER(PassCardPanel, UIFormBase);

namespace {

// The setting is a list split at ':', whose second number is the price; a missing or shorter list
// gives 0.
int32_t PriceOfLevel() {
    const auto price = ParamConfig::NewGetInt(ParamId::PassLevelPrice, ':');
    return price && price->size() > 1 ? price->at(1) : 0;
}

}  // namespace

// --- Levels

void PassLevelPanel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const auto* button : {&m_close, &m_shut}) AddClick(*button, [this] { SetShow(&Object(), false); });
    AddStep(m_Minus, [this] { ShowBuyLv(mCount - 1); });
    AddStep(m_Plus, [this] { ShowBuyLv(mCount + 1); });
    AddClick(m_ConfirmButton, [this] { return BuyLv(); });
}

void PassLevelPanel::ShowBuyLv(int32_t count) {
    const Pass::Progress now = Pass::Now();
    // At the top nothing is left to sell. Leaving here also keeps the upper bound of the clamp
    // below at 1 or more, as std::clamp needs.
    if (now.Level >= now.Top) return;
    // With level 8 of 10, a count of 5 becomes 2; m_Plus then goes dead, as 8 + 2 reaches the top,
    // and the goods are those of levels 9 and 10.
    mCount = std::clamp(count, 1, now.Top - now.Level);
    SetShow(&Object(), true);
    SetText(m_countmoney, std::to_string(mCount));
    SetText(m_coinSpeed, std::to_string(mCount * PriceOfLevel()));
    m_Minus->SetInteractable(mCount > 1);
    m_Plus->SetInteractable(now.Level + mCount < now.Top);
    ShowGoods(&m_BuyRewardItems->Content()->Object(), GetBuyLv(now.Level, now.Level + mCount));
}

// Rewards of the levels after the first one, up to the second.
UIFormBase::Goods PassLevelPanel::GetBuyLv(int32_t min, int32_t max) const {
    Goods rewards;
    const auto add = [&rewards](const Goods& more) {
        // Adds up by item, so one that several levels give is listed once with its sum.
        for (const auto& [item, count] : more) rewards[item] += count;
    };
    for (const PassConfig* level : Pass::AllLevels()) {
        if (level->level <= min || level->level > max) continue;
        add(level->juniorItem);
        if (Pass::HasCard()) add(level->seniorItem);
    }
    return rewards;
}

// As many as he has seen the price of, also when his level has changed since, or fewer, where there are no more.
Engine::Task<> PassLevelPanel::BuyLv() {
    const Pass::Progress now = Pass::Now();
    Msg::C2SPassBuyLv request;
    request.SetNum(static_cast<uint32_t>(std::min(mCount, now.Top - now.Level)));
    const auto reply = co_await Spend(request);
    // He may have closed the pass meanwhile, and asked for them again.
    const auto pass = VKUIManager::Get<PassUIForm>();
    if (reply && pass) pass->CloseLevels();
}

// --- Cards

void PassCardPanel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const auto* button : {&m_closeCards, &m_shut}) AddClick(*button, [this] { SetShow(&Object(), false); });
    AddClick(m_seniorBuy, [this] { return BuyCard(0); });
}

// Needs the server's info, which it reads without a check. Runs on opening and again after a
// purchase, since the cards held decide what is offered.
void PassCardPanel::UpPass() {
    using coinType = RechargeAllConfig::coinType;
    const Msg::PassInfo& info = *Pass::Info();
    m_cards = DataConfig::Get<RechargeAllDataConfig>().All([&](const auto& row) {
        return row.type == coinType::ePassSeason && row.searchId == static_cast<int32_t>(info.SeasonId());
    });
    constexpr size_t high = 0, luxury = 1, upgrade = 2;
    // All three indexes above are used below, so fewer rows can't be shown.
    if (m_cards.size() <= upgrade) return ShowTips(Language("无价格配置"));
    SetShow(&Object(), true);
    const auto has = [&](size_t card) {
        return std::ranges::count(info.BuyCarId(), static_cast<uint32_t>(m_cards[card]->id)) != 0;
    };
    // The luxury card and the upgrade to it both include the high one.
    const bool hasLuxury = has(luxury) || has(upgrade), hasHigh = has(high) || hasLuxury;
    ShowGoods(m_hightreward, m_cards[high]->showItem);
    SetShow(m_seniorBuy, !hasHigh);
    SetShow(m_hasseniorBuy, hasHigh);
    // A holder of the high card alone is offered the upgrade; one without cards, or with the
    // luxury card bought outright, sees the luxury one.
    const size_t offered = hasHigh && !has(luxury) ? upgrade : luxury;
    const Pass::Progress now = Pass::Now();
    const int32_t* experience = m_cards[offered]->reward.Find(ItemId::PassExperience);
    // The card's experience must fit into the levels left: at level 45 of 50 with 100 each there
    // is room for 500, so a card with 1000 shows m_exTooMuch in place of the button.
    const bool fits = !experience || *experience <= (now.Top - now.Level) * now.PerLevel;
    SetShow(m_exBuy, !hasLuxury && fits);
    SetShow(m_exTooMuch, !hasLuxury && !fits);
    SetShow(m_exBuyadter, hasLuxury);
    ShowGoods(m_exreward, m_cards[offered]->reward);
    SetText(m_seniorPrice, PayTool::PriceText(m_cards[high]));
    SetText(m_exPrice, PayTool::PriceText(m_cards[offered]));
    AddClick(m_exBuy, [this, offered] { return BuyCard(offered); });
}

Engine::Task<> PassCardPanel::BuyCard(size_t index) {
    // Taken before the wait, because UpPass may refill m_cards while he pays.
    const RechargeAllConfig* card = m_cards[index];
    GiftDiscountData offer;
    offer.mRechargeAllConfig = card;
    offer.IsPassType = index == 0 ? PassCardType::EHigh : PassCardType::EHaoHua;
    offer.mName = Language(index == 0 ? "高级战令" : "豪华战令");
    offer.mReward = index == 0 ? card->showItem : card->reward;
    const auto buying = PayTool::Offer(offer);
    const bool isBought = co_await buying;
    // The season may have ended meanwhile.
    if (!isBought || !Pass::Info() || static_cast<int32_t>(Pass::Info()->SeasonId()) != card->searchId) co_return;
    // Entered here so that HasCard() and UpPass see the card at once; the search keeps an id from
    // standing twice.
    auto& cards = Pass::Info()->BuyCarId();
    const auto id = static_cast<uint32_t>(card->id);
    if (!std::ranges::count(cards, id)) cards.push_back(id);
    AI::TriggerBus::PostTrigger(Bought);
    // Since the wait only locals and shared state were used, as the panel may be gone by now.
    if (IsAlive()) UpPass();
}

}  // namespace VK_UI
