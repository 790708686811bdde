/*
 * Works out what a gift pack shows about its limit and price, and which phase of a fund the player
 * is in. The pack's row holds only the limit; its price is found in the payment table, and from
 * there in the money table or as a number of diamonds. Counts of purchases, diamonds and progress
 * are read from ThePlayer at the time of the call, so results go stale when these change.
 */
#include "game/Tables/Config/Economy/PackageConfig.h"

#include "engine/Core/Format.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"

CONFIG_FIELDS(PackageConfig, SerializationConfigBase, level, icon, IconMain, type, soldier, show, itemId, limit, time,
              activityTime, inMain, offsetX, offsetY, scale, dbnumber, discount)
CONFIG_FIELDS(FundConfig, SerializationConfigBase, Type, Condition, itemfree, itempay, Phase)

CONFIG_TABLE(PackageDataConfig, "礼包信息")
CONFIG_TABLE(FundDataConfig, "基金")

PackageConfig::LimitText PackageConfig::GetLimitText(int32_t nowBuyCount) const {
    // Picks the key of the label by the first entry of the limit; further entries aren't looked
    // at.
    const auto key = [this] {
        switch (FirstKey(limit)) {
            case ELimitBuy::eDay: return "122";
            case ELimitBuy::eWeek: return "124";
            case ELimitBuy::eMonth: return "129";
            case ELimitBuy::eAlway: return "177";
            case ELimitBuy::eActivity: return "活动限购";
            default: return "";
        }
    }();
    // *key tests the first character, so a kind of limit without a key is never looked up. No
    // label means no limit text, and IsReached stays false.
    const std::string label = *key ? TextDataConfig::Language(key) : std::string();
    if (label.empty()) return {};
    // The player's own record goes before nowBuyCount, which is used only where there is no
    // record. With 2 bought of 2 the text ends in "(2/2)" and the limit is reached; with 1 of 2 it
    // isn't.
    const int32_t bought = ThePlayer->PackagesBought(id).value_or(nowBuyCount), most = FirstValue(limit);
    return {label + Engine::Format("({0}/{1})", bought, most), bought >= most};
}

PackageConfig::Price PackageConfig::PriceText(bool bRMB) const {
    const RechargeAllConfig* good = RechargeAllConfig::Find(RechargeAllConfig::coinType::ePackage, id);
    if (!good) return {.Text = "无价格配置"};
    // Real money goes before a price in items: param is read only when money is 0 or less. For
    // real money CanBuy keeps its default, true.
    if (good->money > 0) {
        const MoneyConfig* money = MoneyConfig::Get(good->money);
        if (!money) return {.Text = "无Money配置" + std::to_string(good->money)};
        return {.Text = bRMB ? "￥" + std::to_string(money->CNY) : "$" + Engine::ToText(money->USD)};
    }
    // Only the count is taken from param, and it is compared with the player's diamonds. Below 1
    // the text stays empty and the pack can be bought.
    const int32_t count = FirstValue(good->param);
    if (count < 1) return {};
    return {std::to_string(count), true, ThePlayer->ItemCount(ItemId::Diamonds) >= count};
}

std::vector<const FundConfig*> FundConfig::GetTypeConfig(FundType type, int32_t phase) {
    return DataConfig::Get<FundDataConfig>().All(
        [&](const auto& row) { return row.Type == type && row.Phase == phase; });
}

namespace {
// Of the first step that is still to come, or of the last step of the fund.
int32_t Phase(FundConfig::FundType type, int32_t map, int32_t mapEnd) {
    const auto& table = DataConfig::Get<FundDataConfig>();
    if (const FundConfig* next =
            table.First([&](const auto& row) { return row.Condition >= map && row.Condition < mapEnd; }))
        return next->Phase;
    // No step is left ahead, so the last row of this fund in table order decides; a fund without
    // rows gives 0.
    const auto steps = table.All([type](const auto& row) { return row.Type == type; });
    return steps.empty() ? 0 : steps.back()->Phase;
}
}  // namespace

int32_t FundConfig::GetMainMaxPhase() {
    // The leading :: is needed, since inside the class Phase names the field. Rows with a
    // Condition of 10000 or more don't count as the next step here.
    return ::Phase(FundType::EMain, ThePlayer->MainMap(), 10000);
}
int32_t FundConfig::GetCollectMaxPhase() {
    return ::Phase(FundType::ECollect, ThePlayer->CollectMap(), std::numeric_limits<int32_t>::max());
}
