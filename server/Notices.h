#pragma once

#include <memory>
#include <vector>

#include "game/Tables/Messages/MsgFwd.h"

namespace Server {

// What there is to tell everybody now, also before the log-in.
std::vector<std::shared_ptr<Msg::NoticeInfo>> CurrentNotices();

}  // namespace Server
