/*
 * Binds the fields of the sound rows to their table.
 */
#include "game/DuveDez/Config/Battle/AudioConfig.h"

#include "game/DuveDez/Config/TableClass.h"

CONFIG_FIELDS(AudioConfig, SerializationConfigBase, audioID, assetKey, maxCount, volume)

CONFIG_TABLE(AudioDataConfig, "声音")
