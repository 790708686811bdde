#pragma once

#include "game/Fishery/FisheryTables.h"
#include "game/Fishery/Players.h"

namespace Varnok {

class PlayerSelfManager {
public:
    ENGINE_NESTED_ENUM(JudgeResult, int32_t, Unknown = 0, Succeed = 1, UnitInvalid = 2, ExpendLack = 3)

    // Whether the player can attack with these units, of which there has to be one, and pay for them.
    static JudgeResult IsExpendEnough(const std::vector<int32_t>& unitIDs) {
        const auto& known = AttackUnitParameterManager::Instance();
        const bool isValid =
            !unitIDs.empty() && std::ranges::all_of(unitIDs, [&](int32_t id) { return known.ExistData(id); });
        if (!isValid) return JudgeResult::UnitInvalid;
        const auto self = GlobalPlayerData::GetSelf();
        if (!self || self->currentGold < 0) return JudgeResult::Succeed;  // nobody has told what he has
        int64_t price = 0;
        for (const int32_t id : unitIDs) price += known.GetData(id)->expend;
        return price * std::max(self->currentMultiple, 1) > self->currentGold ? JudgeResult::ExpendLack
                                                                              : JudgeResult::Succeed;
    }
};

}  // namespace Varnok
