#pragma once

#include <memory>
#include <vector>

namespace Msg {
class NoticeInfo;
}  // namespace Msg

namespace Server {

// What there is to tell everybody now, also before the log-in.
std::vector<std::shared_ptr<Msg::NoticeInfo>> CurrentNotices();

}  // namespace Server
