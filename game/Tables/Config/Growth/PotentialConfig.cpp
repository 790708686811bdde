/*
 * Binds the tables of potentials, their places and their sets to the row types, and finds a unit's
 * place by searching the rows.
 */
#include "game/Tables/Config/Growth/PotentialConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(PotentialConfig, SerializationConfigBase, soldierid, potentialnum, hero_type, soldier_type, potentialid)
CONFIG_FIELDS(PotentialGroupConfig, SerializationConfigBase, icon, des, rank, weight, group, attribute, skillid, bLock)
CONFIG_FIELDS(PotentialSetConfig, SerializationConfigBase, group)

CONFIG_TABLE(PotentialDataConfig, "潜能解锁条件")
CONFIG_TABLE(PotentialGroupDataConfig, "潜能")
CONFIG_TABLE(PotentialSetDataConfig, "潜能组")

const PotentialConfig* PotentialConfig::PlaceOf(int32_t unit, size_t index) {
    return DataConfig::Get<PotentialDataConfig>().First([&](const PotentialConfig& place) {
        // Units count places from 0 and the table from 1, so index 0 looks for potentialnum 1.
        return place.soldierid == unit && place.potentialnum == static_cast<int32_t>(index) + 1;
    });
}
