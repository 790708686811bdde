/*
 * Reads the tables of the battle pass, its seasons and the rewards for signing in. A season is
 * found by asking each row for its time window and testing the moment against it.
 */
#include "game/Tables/Config/Economy/PassConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(PassConfig, SerializationConfigBase, level, juniorItem, seniorItem, levelExp, season)
CONFIG_FIELDS(PassSeasonConfig, SerializationConfigBase, lastTime, level, showItem, showCharacter, showTitle, showFrame)
CONFIG_FIELDS(SeasonConfig, SerializationConfigBase, start, ending)
CONFIG_FIELDS(SignRewardConfig, SerializationConfigBase, type, days, reward)
CONFIG_FIELDS(EightSignConfig, SerializationConfigBase, day, item)

CONFIG_TABLE(PassDataConfig, "通行证")
CONFIG_TABLE(PassSeasonDataConfig, "通行证季度信息")
CONFIG_TABLE(SeasonDataConfig, "Varnok竞赛赛季时间")
CONFIG_TABLE(SignRewardDataConfig, "")
CONFIG_TABLE(EightSignDataConfig, "八日签到")

const std::vector<std::shared_ptr<const EightSignConfig>>& EightSignConfig::GetAll() {
    return DataConfig::Get<EightSignDataConfig>().values;
}
int32_t EightSignConfig::GetItemId(bool blast) const {
    // True takes the last entry, false the first; with a single entry both are the same. The id
    // and the count belong together only when both are asked with the same flag.
    return item.empty() ? 0 : item.EntryAt(blast ? item.size() - 1 : 0).first;
}
int32_t EightSignConfig::GetItemCount(bool blast) const {
    return item.empty() ? 0 : item.EntryAt(blast ? item.size() - 1 : 0).second;
}

std::vector<const PassConfig*> PassConfig::GetSeason(int32_t season) {
    return DataConfig::Get<PassDataConfig>().All([season](const auto& row) { return row.season == season; });
}

std::pair<uint64_t, uint64_t> PassSeasonConfig::TimesAt(uint64_t timeStamp) const {
    for (const auto& [start, end] : lastTime)
        if (start <= timeStamp && timeStamp < end) return {start, end};
    return {FirstKey(lastTime), FirstValue(lastTime)};
}

const PassSeasonConfig* PassSeasonConfig::At(uint64_t timeStamp) {
    return DataConfig::Get<PassSeasonDataConfig>().First([timeStamp](const auto& row) {
        const auto [start, end] = row.TimesAt(timeStamp);
        // TimesAt falls back to the first window when none fits, so the time must be tested again.
        // Without this the first row would match at any time.
        return start <= timeStamp && timeStamp < end;
    });
}
