/*
 * Binds the attribute rows and the line-up rows to the fields they fill and to the names of their
 * tables.
 */
#include "game/Tables/Config/Growth/AttributeConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(AttributeConfig, SerializationConfigBase, type, pt)
CONFIG_FIELDS(AttributeFormationConfig, SerializationConfigBase, item, attributetext, attributeR, attributeR_all,
              attributeSR, attributeSR_all, attributeSSR, attributeSSR_all)

CONFIG_TABLE(AttributeDataConfig, "属性")
CONFIG_TABLE(AttributeFormationDataConfig, "布阵升级加成")
