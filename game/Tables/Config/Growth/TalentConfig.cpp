/*
 * Binds the older talents, the talents of the tree and the lines between them to their fields and
 * to one table each.
 */
#include "game/Tables/Config/Growth/TalentConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(TalentConfig, SerializationConfigBase, icon, des, type, item, reward, attribute, attribute_all)
CONFIG_FIELDS(TalentNewConfig, SerializationConfigBase, icon, des, type, item, talent, frontId, isActive, isCanActive,
              recommend)
CONFIG_FIELDS(TalentLineConfig, SerializationConfigBase, frontId, type)

CONFIG_TABLE(TalentDataConfig, "天赋")
CONFIG_TABLE(TalentNewDataConfig, "新天赋")
CONFIG_TABLE(TalentLineDataConfig, "新天赋线段")
