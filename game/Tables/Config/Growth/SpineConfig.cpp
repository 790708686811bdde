/*
 * Names the fields that a portrait row fills and the table it comes from. The fields stand here
 * under their member names, so renaming a member in the class means changing this list as well.
 */
#include "game/Tables/Config/Growth/SpineConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(SpineConfig, SerializationConfigBase, spineName, masterId, skinName, offsetXInDetailPage,
              offsetYInDetailPage, offsetXInMainPage, offsetYInMainPage, backgroundPic, picNameQ, backScaleInMain,
              BackoffsetX, BackoffsetY, backScaleInSoldier, soldierBackoffsetX, soldierBackoffsetY, spineAniType,
              senceAniType, scaleInDetail, scaleInMain, picName, offsetXInEndPage, offsetYInEndPage, scaleInEndPage,
              offsetXInTemple, offsetYInTemple, scaleInTemple, picSamllName, offsetXNewsoldier, offsetYNewsoldier,
              scaleNewsoldier)

CONFIG_TABLE(SpineDataConfig, "立绘动画")
