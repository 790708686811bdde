#include "game/Screens/Recharge/GiftDiscountUIForm.h"

#include "game/Account/State/ShopState.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/ShopOtherInfo.h"

namespace VK_UI {

using coinType = RechargeAllConfig::coinType;

ENGINE_REGISTER(GiftDiscountUIForm, UIFormBase);

void GiftDiscountData::Complete() {
    const auto fill = [this](const RechargeAllConfig* good, const std::string& name,
                             const SerializationConfigBase::IntMap& reward) {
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
    if (mRechargeAllConfig && mName.empty()) mName = Language(mRechargeAllConfig->title);
}

void GiftDiscountUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_guan_bi, [this] { Close(); });
    const auto* offer = userdata.TryGet<GiftDiscountData>();
    if (!offer) return;
    mOffer = *offer;
    AddClick(m_Button_buy, [this] {
        Decide(true);
        Close();
    });
    SetText(m_gift_title, mOffer.mName);
    SetText(m_ItemName, mOffer.mName);
    SetShow(m_gift_reward_title, !mOffer.mReward.empty());
    ShowGoods(&m_allRewad->Content()->Object(), mOffer.mReward);

    SetShow(m_DIscount, false);
    SetShow(m_month_card, mOffer.mRechargeCardConfig);
    SetShow(m_zuanshi_buy, mOffer.mRechargeConfig);
    SetShow(m_PassCardUptext, mOffer.IsPassType == PassCardType::EHaoHua);
    SetShow(m_limitpanel, mOffer.mMaxBuyCount != 0);
    SetText(m_count, std::to_string(mOffer.mMaxBuyCount));
    if (mOffer.mRechargeAllConfig) ShowPrice(*mOffer.mRechargeAllConfig);
    if (mOffer.mRechargeCardConfig) ShowCard(*mOffer.mRechargeCardConfig);
    if (mOffer.mRechargeConfig) ShowRecharge(*mOffer.mRechargeConfig);
    if (mOffer.mPackageConfig) ShowPackage(*mOffer.mPackageConfig);
    if (mOffer.IsPassType == PassCardType::EHaoHua) ShowPass();
}

void GiftDiscountUIForm::Decide(bool buys) {
    if (const auto after = std::exchange(mOffer.mAfter, {})) after(buys);
}

void GiftDiscountUIForm::ShowPicture(const std::string& icon) {
    if (!icon.empty()) SetSprite(m_GiftImg, "ItemIcon/" + icon);
}

void GiftDiscountUIForm::ShowPrice(const RechargeAllConfig& good) {
    const bool isFree = mOffer.isFree || good.IsFree();
    SetShow(m_price_free, isFree);
    SetShow(m_red, isFree);
    SetShow(m_price_after, !isFree);
    SetShow(m_price_before, !isFree && good.money != good.moneydiscount && good.money > 0);
    SetText(m_price_before, MoneyConfig::GetCNYString(good.money));
    SetText(m_price_after, PayTool::PriceText(&good));
    ShowPicture(good.icon);
}

void GiftDiscountUIForm::ShowCard(const RechargeCardConfig& card) {
    SetLanguage(m_cardText, card.effectText);
    SetText(m_RechargCard_hastime, mOffer.RechargeCardhasTime);
    SetLanguage(m_Cardtext_time, card.day < 0 ? "永久生效" : "30日内生效");
    SetText(m_cardnumber, Engine::Format(Language("Card_InAll"), card.AllGetDiamond()));
    SetShow(m_cardnumber, card.day > 0);
    if (card.orignMoney <= 0 || mOffer.isFree) return;
    SetShow(m_price_before, true);
    SetText(m_price_before, MoneyConfig::GetCNYString(card.orignMoney));
}

void GiftDiscountUIForm::ShowRecharge(const RechargeConfig& recharge) {
    SetText(m_zuanshiBasenumber1, std::to_string(recharge.GetBuyItemCount()));
    SetText(m_zuanshiextra_number, "+" + std::to_string(recharge.GetExtCount()));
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
    SetText(m_DIscountText, pack.show ? Engine::Format(Language("Pack_Worth"), pack.show)
                                      : std::to_string(pack.discount) + Language("折"));
    for (const auto& [kind, key] : labels)
        if (SerializationConfigBase::FirstKey(pack.limit) == kind) SetLanguage(m_limittext, key);
    ShowPicture(pack.icon);
}

void GiftDiscountUIForm::ShowPass() {
    const int32_t* experience = mOffer.mReward.Find(ItemId::PassExperience);
    SetText(m_PassCardUptext, Language("战令直升X级") + " x" + std::to_string(experience ? *experience : 0));
}

}  // namespace VK_UI
