/*
 * Registers the fields of a story row by name and ties the table of these rows to the name "剧情".
 */
#include "game/DuveDez/Config/Texts/StoryConfig.h"

#include "game/DuveDez/Config/TableClass.h"

CONFIG_FIELDS(StoryConfig, SerializationConfigBase, storyId, character, characterName, nameType, text, background,
              backmove, soundid, time, spineName, spineAnim1, spineAnim2, isLoop2, spineOffsetX, spineOffsetY,
              spineScale, option)

CONFIG_TABLE(StoryDataConfig, "剧情")
