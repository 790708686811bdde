/*
 * Sells diamonds for money. Fill turns each RechargeConfig row into an item, and a press on the
 * item runs Buy, which first asks CanBuy whether the player's age allows the price and then waits
 * for PayTool. CanBuy is static, so it can judge a row that has no item.
 */
#include "game/Screens/Shop/DiamondPage.h"

#include "game/Account/State/LoginState.h"
#include "game/Account/State/ShopState.h"
#include "game/Screens/Common/TipsFrame.h"
#include "game/Screens/Login/ShiMingRenZeng.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/ShopIds.h"

namespace VK_UI {

ENGINE_REGISTER(ShopRechargeUIItem, UIFormBase);
ENGINE_REGISTER(DiamondPage, UIFormBase);

void DiamondPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_policy, [] { TipsFrame::Show(Language("充值政策")); });
}

void DiamondPage::Fill() {
    std::vector<const RechargeConfig*> rows;
    for (const auto& row : RechargeConfig::GetAll()) rows.push_back(row.get());
    FillItems<ShopRechargeUIItem>(m_DiamondContent, rows);
}

void ShopRechargeUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_recharge = RowIn<RechargeConfig>(userdata);
    if (!m_recharge) return;
    SetText(m_ItemName, std::to_string(m_recharge->GetBuyItemCount()));
    SetSprite(m_DiamondImg, "ItemIcon/" + m_recharge->picture);
    SetText(m_num, "+" + std::to_string(m_recharge->GetExtCount()));
    SetShow(m_ext, ShopUIFormState::IsFirstRecharge(m_recharge->id));
    SetText(m_Price, "¥" + std::to_string(m_recharge->GetCostRmb()));
    AddClick(m_Db, [this] { return Buy(); });
}

Engine::Task<> ShopRechargeUIItem::Buy() {
    if (!CanBuy(*m_recharge)) co_return;
    GiftDiscountData offer;
    offer.mRechargeConfig = m_recharge;
    const auto buying = PayTool::Offer(offer);
    const bool isBought = co_await buying;
    // The item may be gone by the time the payment ends, so its widget is touched only after
    // IsAlive.
    if (isBought && IsAlive()) SetShow(m_ext, false);
}

bool ShopRechargeUIItem::CanBuy(const RechargeConfig& config) {
    struct Limit {
        int32_t Age;  // up to
        int32_t Once, Month;
    };
    // Rows must stay in rising order of age, as the loop below decides by the first one that fits.
    // At 12 the second row applies: 50 at once and 200 in a month. At 18 none does, and nothing is
    // refused.
    constexpr Limit limits[] = {{7, 0, 0}, {15, 50, 200}, {17, 100, 400}};
    const int32_t age = ShiMingRenZeng::CalculateAge(
        ShiMingRenZeng::GetBirthdayByIdentityCardId(AuthenticateUIFormState::mIdentityNumber, true));
    if (age <= 0) return true;  // no identity is known
    const int32_t price = config.GetCostRmb(), spent = VKTools::GetItemNum(ItemId::PaidThisMonth);
    for (const Limit& limit : limits) {
        if (age > limit.Age) continue;
        // At 16, with 310 spent, a price of 98 passes the first test, but 408 is more than 400, so
        // it is refused.
        if (price <= limit.Once && spent + price <= limit.Month) return true;
        TipsFrame::ShowRechargeTips();
        return false;
    }
    return true;
}

}  // namespace VK_UI
