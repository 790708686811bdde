/*
 * Describes one portrait row: which skeleton, skin and pictures to use, and an offset and a scale
 * for several screens. The type holds only data and a lookup.
 */
#pragma once

#include "game/Tables/Config/DataConfig.h"

// The portrait of a unit, and where it stands on the screens.
class SpineConfig : public SerializationConfigBase {
public:
    using Table = class SpineDataConfig;

    // The values are numbers from the table, and 2 isn't among them. A row that is not yet filled
    // counts as Spine, since that is 0.
    ENGINE_NESTED_ENUM(SpineAniType, int32_t, Spine = 0, Img = 1, Video = 3)

    std::string spineName;  // skeleton
    int32_t masterId = 0;   // the unit
    std::string skinName;
    float offsetXInDetailPage = 0, offsetYInDetailPage = 0;
    float offsetXInMainPage = 0, offsetYInMainPage = 0;
    std::string backgroundPic, picNameQ;
    float backScaleInMain = 0, BackoffsetX = 0, BackoffsetY = 0;
    float backScaleInSoldier = 0, soldierBackoffsetX = 0, soldierBackoffsetY = 0;
    SpineAniType spineAniType = {}, senceAniType = {};
    // Scales start at 0, not 1, until a row is read into them.
    float scaleInDetail = 0, scaleInMain = 0;
    std::string picName;
    float offsetXInEndPage = 0, offsetYInEndPage = 0, scaleInEndPage = 0;
    float offsetXInTemple = 0, offsetYInTemple = 0, scaleInTemple = 0;
    std::string picSamllName;
    float offsetXNewsoldier = 0, offsetYNewsoldier = 0, scaleNewsoldier = 0;

    // Takes the id of the row; masterId isn't compared here.
    static const SpineConfig* Get(int32_t id) { return DataConfig::GetConfig<SpineConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class SpineDataConfig : public DataConfigSerializationBase<SpineConfig> {};
