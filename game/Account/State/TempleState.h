#pragma once

#include <vector>

#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/SerializationConfigBase.h"
#include "game/Tables/Messages/S2CGetTempleInfo.h"

namespace VK_UI {

// What is in the temple has changed, or what could be put there.
inline constexpr AI::Event<> TempleChanged{"UpdateTempleRed"};

// A unit that the player can have, as the temple shows it: he can put it there.
struct TempleEntry {
    Engine::Value mConfig;  // the boxed row
    bool bActive = false;   // it is there already
    std::function<Engine::Task<>()> ActiveTemple;
};

// The temple collects what the player has had. Heroes and soldiers there make the whole army stronger.
struct TempleUIFormState {
    static inline std::shared_ptr<Msg::S2CGetTempleInfo>& mTempleInfo = PerSession();

    // The numbers are those of the server. eMap stands for all pages but the first two.
    ENGINE_NESTED_ENUM(PageType, int32_t, eHero = 2, eSoldier = 3, eEquip = 4, eLuck = 6, eHead = 8, eTitle = 9,
                       eFrame = 10, eQianNeng = 100, eMap = 101)
    using Row = const SerializationConfigBase*;

    // What belongs on a page: what waits to be put there comes first, then what is there, each with the rarest ahead.
    static std::vector<Row> RowsOf(PageType page);
    static std::vector<int32_t> PendingOf(PageType page);

    // For rows of everything that the temple collects; false for others.
    static bool IsOwned(const SerializationConfigBase& row);
    static bool IsActive(const SerializationConfigBase& row);
    static bool IsPending(const SerializationConfigBase& row);  // owned, but not in the temple yet
    // Whether a reward of the bar (from 0) waits.
    static bool CanTack(int32_t step);

    // Keeps what the server has told.
    static void Keep(const std::shared_ptr<Msg::S2CGetTempleInfo>& info);
    // Puts rows of one page into the temple; the army is stronger from then on. False when the server refuses.
    static Engine::Task<bool> OneKeyActivation(PageType page, std::vector<int32_t> ids);
};

}  // namespace VK_UI
