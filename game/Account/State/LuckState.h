#pragma once

#include "engine/Core/OrderedMap.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace VK_UI {

struct LevelLuckNewUIFormState {
    // How often the player has chosen each occupation in this battle. Luck follows the first of them.
    static inline Engine::OrderedMap<VK_Base::Occupation, int32_t>& msLuckSelectTotalList = PerBattle();
    static void AddLuckOccupationTotal(VK_Base::Occupation occupation) {
        if (occupation != VK_Base::Occupation::Null) ++msLuckSelectTotalList[occupation];
    }
};

}  // namespace VK_UI
