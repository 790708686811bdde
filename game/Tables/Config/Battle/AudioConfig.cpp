/*
 * Ties the fields of a sound row to its table.
 */
#include "game/Tables/Config/Battle/AudioConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(AudioConfig, SerializationConfigBase, audioID, assetKey, maxCount, volume)

CONFIG_TABLE(AudioDataConfig, "声音")
