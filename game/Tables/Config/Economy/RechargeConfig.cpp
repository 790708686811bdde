/*
 * Reads the tables of what is sold for real money, with the cards and sign-in rewards that go with
 * it. RechargeAllConfig joins the kinds of goods to the payment by kind and number, and the
 * amounts of diamond offers come from MoneyConfig. The lists and the bonus are handed out as
 * references, so callers must not change or outlive what they refer to.
 */
#include "game/Tables/Config/Economy/RechargeConfig.h"

#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"

CONFIG_FIELDS(RechargeConfig, SerializationConfigBase, money, picture, reward, first, rechargeallID)
CONFIG_FIELDS(RechargeAllConfig, SerializationConfigBase, money, moneydiscount, show, type, searchId, showItem, reward,
              icon, param)
CONFIG_FIELDS(RechargeCardConfig, SerializationConfigBase, money, orignMoney, type, discountText, effectText, day,
              giftItem, lastItem, other, equipUp, free)
CONFIG_FIELDS(RechargeFirstConfig, SerializationConfigBase, item, money, day, reward)
CONFIG_FIELDS(RechargeSignConfig, SerializationConfigBase, season, num, reward)

CONFIG_TABLE(RechargeDataConfig, "充值配置")
CONFIG_TABLE(RechargeAllDataConfig, "礼包和充值物品")
CONFIG_TABLE(RechargeCardDataConfig, "特权卡")
CONFIG_TABLE(RechargeFirstDataConfig, "首充奖励")
CONFIG_TABLE(RechargeSignDataConfig, "特权签到")

const std::vector<std::shared_ptr<const RechargeConfig>>& RechargeConfig::GetAll() {
    return DataConfig::Get<RechargeDataConfig>().values;
}
int32_t RechargeConfig::GetCostRmb() const {
    // money is the id of a row in the money table, not an amount.
    return MoneyConfig::GetCNY(money);
}
float RechargeConfig::GetCostUSD() const {
    return MoneyConfig::GetUSD(money);
}

std::string RechargeAllConfig::Names() const {
    return TextDataConfig::Language(title);
}
const RechargeAllConfig* RechargeAllConfig::Find(coinType type, int32_t searchId) {
    // Both must match, as a number alone could find a good of another kind.
    return DataConfig::Get<RechargeAllDataConfig>().First(
        [=](const auto& row) { return row.type == type && row.searchId == searchId; });
}

int32_t RechargeCardConfig::AllGetDiamond() const {
    if (giftItem.empty()) return 0;
    const int32_t* daily = lastItem.Find(ItemId::Diamonds);
    // Counts the first entry of giftItem as the diamonds given at once, whatever its key. With 300
    // at once and 100 a day for 30 days this is 300 + 30 * 100 = 3300.
    return FirstValue(giftItem) + (daily ? day * *daily : 0);
}

const RechargeCardConfig::IntMap& RechargeCardConfig::BonusForFinds() {
    // Static because a reference is returned: an empty map local to the call would be gone by the
    // time the caller reads it.
    static const IntMap none;
    // The card is known by its filled equipUp, not by its type, so the first row with such a bonus
    // is the one that counts.
    const auto* card =
        DataConfig::Get<RechargeCardDataConfig>().First([](const auto& row) { return !row.equipUp.empty(); });
    return card ? card->equipUp : none;
}

const std::vector<std::shared_ptr<const RechargeFirstConfig>>& RechargeFirstConfig::GetAll() {
    return DataConfig::Get<RechargeFirstDataConfig>().values;
}

std::vector<const RechargeSignConfig*> RechargeSignConfig::GetSeason(int32_t season) {
    return DataConfig::Get<RechargeSignDataConfig>().All([season](const auto& row) { return row.season == season; });
}
