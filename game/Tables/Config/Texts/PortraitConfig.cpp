/*
 * Lists the fields of the head, frame and title rows and ties each table class to its table; only
 * titles add itemIcon.
 */
#include "game/Tables/Config/Texts/PortraitConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(HeadConfig, SerializationConfigBase, rank, des, icon, block, bNew)
CONFIG_FIELDS(FrameConfig, SerializationConfigBase, rank, des, icon, block, bNew)
CONFIG_FIELDS(TitleConfig, SerializationConfigBase, rank, des, icon, itemIcon, block, bNew)

CONFIG_TABLE(HeadDataConfig, "头像信息")
CONFIG_TABLE(FrameDataConfig, "头像框")
CONFIG_TABLE(TitleDataConfig, "称号")
