#pragma once

#include <string>
#include <vector>

namespace VK_UI {

// A present that waits every day, some of them only for some hours.
struct EveryDayCouponsConfig {
    uint32_t mId = 0;
    int32_t mStartTime = 0, mEndTime = 0;  // hours of the server's wall clock, the last one not included
    int32_t mItemId = 0, mItemCount = 0;

    EveryDayCouponsConfig() = default;
    // "id:start:end:item:count"; logs an error, and stays empty, when a number is missing.
    explicit EveryDayCouponsConfig(const std::string& text);
    bool IsTime(int32_t hour) const { return hour >= mStartTime && hour < mEndTime; }

    // In the order of their blocks: one for all day, two for noon, two for the evening. Empty when the parameter has
    // fewer.
    static std::vector<EveryDayCouponsConfig> All();
};

}  // namespace VK_UI
