/*
 * Shows the rewards of the first payments as a grid of tiers by days and lets the player take what
 * waits. Load asks the server which rows are taken, UpdateAll redraws the window from that record,
 * and Take claims the waiting rows and adds them to the same record. Nothing is drawn until
 * mRechrgeData has arrived. Once every row with a valid day is taken, the record is dropped and
 * the window closes.
 */
#include "game/Screens/Recharge/RechargeUIForm.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Recharge/RechargeReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SGetFirstRecharge.h"
#include "game/Tables/Messages/C2STakeFirstRechargeReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CGetFirstRecharge.h"
#include "game/Tables/Messages/S2CTakeFirstRechargeReward.h"

namespace VK_UI {

ENGINE_REGISTER(RechargeUIForm, UIFormBase);

// With fewer than three configured values it shows a tip and returns three zeros; values after the
// third are ignored.
std::array<int32_t, 3> RechargeUIForm::GetFristRechargeLimit() {
    const auto money = ParamConfig::NewGetInt(ParamId::FirstRechargeTiers, ',').value_or(std::vector<int32_t>());
    if (money.size() < Tiers) {
        ShowTips("配置档位不足3档 Param:65");
        return {};
    }
    return {MoneyConfig::GetCNY(money[0]), MoneyConfig::GetCNY(money[1]), MoneyConfig::GetCNY(money[2])};
}

void RechargeUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_close, [this] { Close(); });
    AddClick(m_gotoShop, [] { VKUIManager::Open("ShopUIForm", UIScene::OutSide, std::string("Recharge")); });
    // The sum paid so far is read as an item count, so a change of items redraws the tiers too.
    Hear(ItemsChanged, [this] { UpdateAll(); });
    Hear(NewDayBegins, [this] { Load(); });
    Load();
}

Engine::FreeTask<> RechargeUIForm::Load() {
    const auto known = co_await Msg::Ask<Msg::C2SGetFirstRecharge>();
    // A failed request keeps the record that is already there.
    if (known) mRechrgeData = known;
    if (IsAlive()) UpdateAll();
}

void RechargeUIForm::UpdateAll() {
    // ItemsChanged can come before the first answer, or after the record has been dropped below.
    if (!mRechrgeData) return;
    const auto tiers = GetFristRechargeLimit();
    for (int32_t tier = 1; tier <= Tiers; ++tier)
        SetText(m_Tier[tier], "¥" + std::to_string(tiers[static_cast<size_t>(tier - 1)]));
    SetText(m_money, Engine::Format(Language("Recharge_SoFar"), VKTools::GetItemNum(ItemId::PaidSoFar)));

    std::vector<uint32_t> waits;
    bool isOver = true;
    for (const auto& row : RechargeFirstConfig::GetAll()) {
        if (row->day < 1 || row->day > Days) {
            ShowTips("配置ID只能为 1, 2, 3");
            continue;
        }
        const int32_t needed = RechargeFirstConfig::FirstValue(row->item);
        // With limits of 10, 50 and 100, for instance, a row that needs 50 gets tier 1, and on day
        // 2 it fills cell 1 * 3 + 2 = 5. The cells count from 1, as the days do.
        const int32_t tier = needed <= tiers[0] ? 0 : needed <= tiers[1] ? 1 : 2;
        const bool isTaken = std::ranges::count(mRechrgeData->TakeIds(), static_cast<uint32_t>(row->id)) != 0;
        const bool canTake = !isTaken && RedDots::IsReached(*row);
        isOver = isOver && isTaken;
        if (canTake) waits.push_back(static_cast<uint32_t>(row->id));
        // In a word or two: there is one line of room.
        const int32_t unit = RechargeFirstConfig::FirstKey(row->reward);
        const bool isDouble = !isTaken && !VKTools::InsteadOf(unit).empty();
        const std::string instead =
            isDouble ? Language(IdRanges::Heroes.Has(unit) ? "Hero_AsDiamonds" : "Soldier_AsPieces") : "";
        ShowGoods(m_Day[tier * Days + row->day], row->reward, [isTaken, canTake, instead](RewardItem& item) {
            SetText(item.m_desText, instead);
            SetShow(item.m_desText, !instead.empty());
            SetShow(item.AlreadyGetImage, isTaken);
            SetShow(item.LightImage, canTake);
        });
    }
    SetShow(m_get, !waits.empty());
    SetShow(m_grey, waits.empty());
    // The click holds its own copy of the ids found in this pass, so one request claims them
    // together.
    AddClick(m_get, [this, waits] { return Take(waits); });
    if (!isOver) return;
    // Dropped before the trigger and Close, so that a redraw from here on returns at the top.
    mRechrgeData = nullptr;
    AI::TriggerBus::PostTrigger(FirstPaymentsOver);
    Close();
}

Engine::Task<> RechargeUIForm::Take(std::vector<uint32_t> rows) {
    Msg::C2STakeFirstRechargeReward request;
    request.ConfigId() = rows;
    const auto taking = Claim(request);
    const auto reply = co_await taking;
    // The record may have been dropped while the claim was under way.
    if (!reply || !mRechrgeData) co_return;
    // Adds what the server confirms, not what was asked for, and skips ids that a Load has brought
    // meanwhile.
    for (const uint32_t id : reply->ConfigId())
        if (!std::ranges::count(mRechrgeData->TakeIds(), id)) mRechrgeData->TakeIds().push_back(id);
    if (IsAlive()) UpdateAll();
}

}  // namespace VK_UI
