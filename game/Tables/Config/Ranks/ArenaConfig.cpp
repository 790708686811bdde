/*
 * Answers which arena tier, band of places or bond applies, by walking the loaded tables. The
 * results point to rows that the tables own. Bands are found by place, bonds by kind and number of
 * units; the latter two read their needs from the text in activation, parsed again on every call.
 */
#include "game/Tables/Config/Ranks/ArenaConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(RankArenaConfig, SerializationConfigBase, icon, teamnum, ranknum, ranknummin, awardup, firstaward,
              ranktype)
CONFIG_FIELDS(AwardArenaConfig, SerializationConfigBase, rank, time, afkrewards, weekaward, sameaward)
CONFIG_FIELDS(BondArenaConfig, SerializationConfigBase, activation, des, attribute, icon)

CONFIG_TABLE(RankArenaDataConfig, "竞技场段位")
CONFIG_TABLE(AwardArenaDataConfig, "竞技场段位奖励")
CONFIG_TABLE(BondArenaDataConfig, "竞技场羁绊")

Engine::OrderedMap<RankArenaConfig::RankType, std::vector<const RankArenaConfig*>> RankArenaConfig::GetRank() {
    Engine::OrderedMap<RankType, std::vector<const RankArenaConfig*>> groups;
    for (const auto& row : DataConfig::Get<RankArenaDataConfig>().values) groups[row->ranktype].push_back(row.get());
    return groups;
}

// The key is the last place and the value the first, so the comparison looks turned round: a band
// stored as 10 -> 4 takes places 4 to 10, both included.
const AwardArenaConfig* AwardArenaConfig::GetConfigByRank(int32_t rank) {
    return DataConfig::Get<AwardArenaDataConfig>().First([place = rank](const auto& row) {
        return !row.rank.empty() && FirstValue(row.rank) <= place && place <= FirstKey(row.rank);
    });
}

std::vector<const AwardArenaConfig*> AwardArenaConfig::GetAwardArenaConfigs() {
    std::vector<const AwardArenaConfig*> lines;
    for (const auto& row : DataConfig::Get<AwardArenaDataConfig>().values) {
        const auto isSameLine = [&](const auto* taken) {
            return !taken->sameaward.empty() && FirstKey(taken->sameaward) == FirstKey(row->sameaward);
        };
        // The first row is taken even without sameaward; later rows without it are left out. Of
        // rows that share a first key, the earliest stands for the line.
        if (lines.empty() || (!row->sameaward.empty() && std::none_of(lines.begin(), lines.end(), isSameLine)))
            lines.push_back(row.get());
    }
    return lines;
}

std::optional<SerializationConfigBase::IntMap> BondArenaConfig::GetBondActivation(int32_t id) {
    const BondArenaConfig* bond = id == 27 ? nullptr : DataConfig::GetConfig<BondArenaConfig>(id);
    return bond ? std::optional(DataConfig::ParseMap(bond->activation)) : std::nullopt;
}

const BondArenaConfig* BondArenaConfig::GetBondByNum(int32_t id, int32_t num) {
    const auto& rows = DataConfig::Get<BondArenaDataConfig>().values;
    // Walked from the end because tiers rise with the table, so the first fit is the highest. With
    // tiers for 2 and 4 units, 3 units fail the second and get the first.
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
        // These two are given for other reasons.
        if ((*row)->id == 22 || (*row)->id == 23) continue;
        const IntMap needs = DataConfig::ParseMap((*row)->activation);
        if (!needs.empty() && FirstKey(needs) == id && num >= FirstValue(needs)) return row->get();
    }
    return nullptr;
}
