#pragma once

#include "game/Tables/Config/DataConfig.h"

class AudioConfig : public SerializationConfigBase {
public:
    using Table = class AudioDataConfig;

    int32_t audioID = 0;
    std::string assetKey;  // address of the sound
    int32_t maxCount = 0;  // how many of it play at a time
    float volume = 1;

    static const AudioConfig* Get(int32_t id) { return DataConfig::GetConfig<AudioConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class AudioDataConfig : public DataConfigSerializationBase<AudioConfig> {};
