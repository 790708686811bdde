/*
 * Holds the arena's server data outside its screens. The fields are references to per-session
 * storage, not pointers of their own.
 */
#pragma once

#include <memory>

#include "game/BaseHot/Data/Lifetime.h"
#include "game/DuveDez/Msg/MsgFwd.h"

namespace VK_UI {

struct ArenaMainUIFormState {
    static inline std::shared_ptr<Msg::ArenaLoginInfo>& mArenaLoginInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CApplyAreaInfo>& mS2CApplyAreaInfo = PerSession();  // null before a visit
};

}  // namespace VK_UI
