/*
 * Binds the rows of pass, seasons and sign-in to their tables, and picks one reward from an
 * eight-day sign-in row.
 */
#include "game/DuveDez/Config/Economy/PassConfig.h"

#include "game/DuveDez/Config/TableClass.h"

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
    // The last entry with blast, otherwise the first; with a single entry both are the same. An
    // empty map has no entry to ask for and gives 0.
    return item.empty() ? 0 : item.EntryAt(blast ? item.size() - 1 : 0).first;
}
int32_t EightSignConfig::GetItemCount(bool blast) const {
    // Has to choose its entry just as GetItemId does, or the count would belong to another item.
    return item.empty() ? 0 : item.EntryAt(blast ? item.size() - 1 : 0).second;
}
