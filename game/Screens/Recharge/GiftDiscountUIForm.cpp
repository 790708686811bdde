/*
 * Turns an offer into a filled purchase window and hands the player's decision back through the
 * offer's callback. Complete first resolves whichever config row the page has named into a price
 * row, a name and rewards. OnInit then copies the offer and draws the common parts, followed by
 * those for a card, diamonds, a pack or a pass. The order matters, as the later steps overwrite
 * the price and picture that ShowPrice has set. The decision leaves through Decide, either from
 * the buy button or when the window closes.
 */
#include "game/Screens/Recharge/GiftDiscountUIForm.h"

#include "game/Account/State/ShopState.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/ShopOtherInfo.h"

namespace VK_UI {

using coinType = RechargeAllConfig::coinType;

ENGINE_REGISTER(GiftDiscountUIForm, UIFormBase);

void GiftDiscountData::Complete() {
    const auto fill = [this](const RechargeAllConfig* good, const std::string& name,
                             const SerializationConfigBase::IntMap& reward) {
        // The price row is replaced even when the lookup found nothing, while a name or rewards
        // given by the page are kept. A price row set by the page therefore lasts only if it names
        // no card, recharge or pack.
        mRechargeAllConfig = good;
        if (mName.empty()) mName = name;
        if (mReward.empty()) mReward = reward;
    };
    if (const auto* card = mRechargeCardConfig)
        fill(RechargeAllConfig::Find(coinType::eRechargeCard, card->id), card->Names(), card->giftItem);
    if (const auto* recharge = mRechargeConfig)
        fill(RechargeAllConfig::Get(recharge->rechargeallID), recharge->Names(), recharge->reward);
    if (const auto* pack = mPackageConfig)
        fill(RechargeAllConfig::Find(coinType::ePackage, pack->id), pack->Names(), pack->itemId);
    // Reached with an empty name when the page gave just the price row, or when the named config
    // has no name itself.
    if (mRechargeAllConfig && mName.empty()) mName = Language(mRechargeAllConfig->title);
}

void GiftDiscountUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_guan_bi, [this] { Close(); });
    const auto* offer = userdata.TryGet<GiftDiscountData>();
    if (!offer) return;
    m_offer = *offer;
    // Decide must come before Close: closing runs Decide(false), which would otherwise take the
    // callback and report a refusal.
    AddClick(m_Button_buy, [this] {
        Decide(true);
        Close();
    });
    SetText(m_gift_title, m_offer.mName);
    SetText(m_ItemName, m_offer.mName);
    SetShow(m_gift_reward_title, !m_offer.mReward.empty());
    ShowGoods(&m_allRewad->Content()->Object(), m_offer.mReward);

    SetShow(m_DIscount, false);
    SetShow(m_month_card, m_offer.mRechargeCardConfig);
    SetShow(m_zuanshi_buy, m_offer.mRechargeConfig);
    SetShow(m_PassCardUptext, m_offer.IsPassType == PassCardType::EHaoHua);
    SetShow(m_limitpanel, m_offer.mMaxBuyCount != 0);
    SetText(m_count, std::to_string(m_offer.mMaxBuyCount));
    if (m_offer.mRechargeAllConfig) ShowPrice(*m_offer.mRechargeAllConfig);
    if (m_offer.mRechargeCardConfig) ShowCard(*m_offer.mRechargeCardConfig);
    if (m_offer.mRechargeConfig) ShowRecharge(*m_offer.mRechargeConfig);
    if (m_offer.mPackageConfig) ShowPackage(*m_offer.mPackageConfig);
    if (m_offer.IsPassType == PassCardType::EHaoHua) ShowPass();
}

void GiftDiscountUIForm::Decide(bool buys) {
    // The callback is taken out before it is called, so a second Decide, such as the one from
    // closing after a purchase, finds it empty and does nothing.
    if (const auto after = std::exchange(m_offer.mAfter, {})) after(buys);
}

void GiftDiscountUIForm::ShowPicture(const std::string& icon) {
    // An empty icon keeps the picture set earlier, so a pack or recharge without its own picture
    // still shows that of the price row.
    if (!icon.empty()) SetSprite(m_GiftImg, "ItemIcon/" + icon);
}

void GiftDiscountUIForm::ShowPrice(const RechargeAllConfig& good) {
    const bool isFree = m_offer.isFree || good.IsFree();
    SetShow(m_price_free, isFree);
    SetShow(m_red, isFree);
    SetShow(m_price_after, !isFree);
    // The old price appears only beside a different new one: 30 with a discounted 18 shows both,
    // 30 with 30 shows just the price after.
    SetShow(m_price_before, !isFree && good.money != good.moneydiscount && good.money > 0);
    SetText(m_price_before, MoneyConfig::GetCNYString(good.money));
    SetText(m_price_after, PayTool::PriceText(&good));
    ShowPicture(good.icon);
}

void GiftDiscountUIForm::ShowCard(const RechargeCardConfig& card) {
    SetLanguage(m_cardText, card.effectText);
    SetText(m_RechargCard_hastime, m_offer.RechargeCardhasTime);
    SetLanguage(m_Cardtext_time, card.day < 0 ? "永久生效" : "30日内生效");
    SetText(m_cardnumber, Engine::Format(Language("Card_InAll"), card.AllGetDiamond()));
    SetShow(m_cardnumber, card.day > 0);
    // A card may carry its own original price, which replaces the one from ShowPrice. An offer
    // marked free leaves here, so that price stays hidden.
    if (card.orignMoney <= 0 || m_offer.isFree) return;
    SetShow(m_price_before, true);
    SetText(m_price_before, MoneyConfig::GetCNYString(card.orignMoney));
}

void GiftDiscountUIForm::ShowRecharge(const RechargeConfig& recharge) {
    SetText(m_zuanshiBasenumber1, std::to_string(recharge.GetBuyItemCount()));
    SetText(m_zuanshiextra_number, "+" + std::to_string(recharge.GetExtCount()));
    // The extra number lies beneath m_first_double in the scene, so it disappears together with it
    // after the first recharge.
    SetShow(m_first_double, ShopUIFormState::IsFirstRecharge(recharge.id));
    ShowPicture(recharge.picture);
}

void GiftDiscountUIForm::ShowPackage(const PackageConfig& pack) {
    using Limit = PackageConfig::ELimitBuy;
    constexpr std::pair<Limit, const char*> labels[] = {{Limit::eDay, "122"},
                                                        {Limit::eWeek, "124"},
                                                        {Limit::eMonth, "129"},
                                                        {Limit::eAlway, "177"},
                                                        {Limit::eActivity, "活动限购"}};
    SetShow(m_DIscount, pack.show != 0 || pack.discount != 0);
    // A worth in show takes precedence over discount. With both at 0 the text is still set, but
    // the line above has hidden the label around it.
    SetText(m_DIscountText, pack.show ? Engine::Format(Language("Pack_Worth"), pack.show)
                                      : std::to_string(pack.discount) + Language("折"));
    // The kind of limit is the first key of pack.limit. A kind that isn't in the table leaves the
    // label as it was.
    for (const auto& [kind, key] : labels)
        if (SerializationConfigBase::FirstKey(pack.limit) == kind) SetLanguage(m_limittext, key);
    ShowPicture(pack.icon);
    const auto bag = GiftCityUIFormState::Find(pack.id);
    // A pack that runs out while the window is open closes it, which counts as a refusal. Packs
    // without a known bag or with an end time of 0 get no countdown.
    if (bag && bag->EndTime()) CountDown({}, bag->EndTime(), [this] { Close(); });
}

void GiftDiscountUIForm::ShowPass() {
    // The levels shown come from the amount of pass experience among the rewards; without any the
    // text ends in x0.
    const int32_t* experience = m_offer.mReward.Find(ItemId::PassExperience);
    SetText(m_PassCardUptext, Language("战令直升X级") + " x" + std::to_string(experience ? *experience : 0));
}

}  // namespace VK_UI
