#pragma once

#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"

namespace Msg {
class S2CApplySprintInfo;
}  // namespace Msg

namespace VK_UI {

ENGINE_ENUM(EActType, int32_t, eSummon = 1, eRefresh = 2)
ENGINE_ENUM(EActPage, int32_t, eSummon = 0, eGift = 1, eRank = 2, eTask = 3)

// What the server has told of the sprint.
struct SprintState {
    static inline std::shared_ptr<Msg::S2CApplySprintInfo>& msS2CApplySprintInfo = PerSession();

    static EActType msActType();  // the first one as long as nothing is known
    static bool IsSummonType() { return msActType() == EActType::eSummon; }
    static bool IsRefreshType() { return msActType() == EActType::eRefresh; }
    static int32_t GetNowRound();
    static Engine::Task<bool> Ask();
};

}  // namespace VK_UI
