/*
 * Gives each notice a callable default, because calling an empty std::function throws. The wait
 * icon's default does nothing; the others log a warning, and those with a duration ignore it.
 */
#include "game/Basics/Net/RequestNotices.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

std::function<void(bool)> RequestNotices::ShowWaitIcon = [](bool) {};
std::function<void(std::string_view, float)> RequestNotices::ShowTips = [](std::string_view key, float) {
    LogManager::FormatWarning("Tip {0}", key);
};
std::function<void(std::string_view, float)> RequestNotices::ShowText = [](std::string_view text, float) {
    LogManager::FormatWarning("Tip {0}", text);
};
std::function<void(uint32_t)> RequestNotices::ShowError = [](uint32_t errorID) {
    LogManager::FormatWarning("未找到错误码对应的提示，错误码：{0}", errorID);
};

}  // namespace Varnok
