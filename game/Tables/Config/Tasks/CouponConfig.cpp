/*
 * Reads the daily presents from one parameter, which holds a block of numbers for each.
 */
#include "game/Tables/Config/Tasks/CouponConfig.h"

#include "engine/Core/Log.h"
#include "game/Tables/Config/DataConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

namespace VK_UI {

EveryDayCouponsConfig::EveryDayCouponsConfig(const std::string& text) {
    const std::vector<int32_t> numbers = DataConfig::ParseInt(text);
    // Checked before anything is assigned, so a short text leaves every field 0. IsTime is then
    // false for every hour, as start and end coincide.
    if (numbers.size() < 5) {
        Engine::Log::Error(" 每日领券配置错误");
        return;
    }
    mId = static_cast<uint32_t>(numbers[0]);
    mStartTime = numbers[1];
    mEndTime = numbers[2];
    mItemId = numbers[3];
    mItemCount = numbers[4];
}

std::vector<EveryDayCouponsConfig> EveryDayCouponsConfig::All() {
    constexpr size_t Blocks = 5;
    const std::vector<std::string> texts = DataConfig::ParseStringList(ParamConfig::Get(ParamId::DailyCoupons));
    // Blocks after the fifth are ignored. A faulty block still takes its position as an empty
    // entry, so the others keep their meaning by order.
    if (texts.size() >= Blocks) return {texts.begin(), texts.begin() + Blocks};
    Engine::Log::Error("每日领券配置错误");
    return {};
}

}  // namespace VK_UI
