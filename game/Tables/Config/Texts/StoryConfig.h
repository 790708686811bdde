#pragma once

#include "game/Tables/Config/DataConfig.h"

// A line of a story. A story is all lines with its storyId, in the order of the table.
class StoryConfig : public SerializationConfigBase {
public:
    using Table = class StoryDataConfig;

    int32_t storyId = 0;
    std::vector<std::string> character;
    std::string characterName;
    bool nameType = false;
    std::string text;  // key
    std::string background;
    std::vector<std::string> backmove;
    int32_t soundid = 0;
    float time = 0;
    std::string spineName, spineAnim1, spineAnim2;
    bool isLoop2 = false;
    float spineOffsetX = 0, spineOffsetY = 0, spineScale = 0;
    std::vector<std::string> option;  // choices, which lead to further stories

    static const StoryConfig* Get(int32_t id) { return DataConfig::GetConfig<StoryConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class StoryDataConfig : public DataConfigSerializationBase<StoryConfig> {};
