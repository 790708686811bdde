/*
 * Lists the fields of the rows for form animations, masked words, notices, mails and locks, and
 * tests a lock against the player's levels.
 */
#include "game/Tables/Config/Texts/ScreenConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(UiConfig, SerializationConfigBase, openAnimationType, closeAnimationType, lastUI, time)
CONFIG_FIELDS(MaskWordConfig, SerializationConfigBase, text, AllMaskWord)
CONFIG_FIELDS(NoticeConfig, SerializationConfigBase, content, start, ending)
CONFIG_FIELDS(EmailConfig, SerializationConfigBase, content, addresser, type)
CONFIG_FIELDS(LockConfig, SerializationConfigBase, func, unlock, icon, lockText)

CONFIG_TABLE(UIDataConfig, "UI动画")
CONFIG_TABLE(MaskWordDataConfig, "禁词")
CONFIG_TABLE(NoticeDataConfig, "公告")
CONFIG_TABLE(EmailDataConfig, "邮件信息")
CONFIG_TABLE(LockDataConfig, "建筑解锁")

bool LockConfig::IsOpen(int32_t cityLevel, int32_t storyLevel) const {
    // Every condition must hold, and an empty map is open. With {1:10, 2:5}, city level 10 and
    // story level 4 stay locked because 5 > 4. A key other than CityLevel is compared with the
    // story level.
    for (const auto& [condition, level] : unlock)
        if (level > (condition == CityLevel ? cityLevel : storyLevel)) return false;
    return true;
}
