/*
 * Lists the fields of a story line and ties its table class to the table; it holds no logic.
 */
#include "game/Tables/Config/Texts/StoryConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(StoryConfig, SerializationConfigBase, storyId, character, characterName, nameType, text, background,
              backmove, soundid, time, spineName, spineAnim1, spineAnim2, isLoop2, spineOffsetX, spineOffsetY,
              spineScale, option)

CONFIG_TABLE(StoryDataConfig, "剧情")
