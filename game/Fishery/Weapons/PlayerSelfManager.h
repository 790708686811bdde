#pragma once

#include "game/Fishery/FisheryTables.h"

namespace Varnok {

class PlayerSelfManager {
public:
    ENGINE_NESTED_ENUM(JudgeResult, int32_t, Unknown = 0, Succeed = 1, UnitInvalid = 2, ExpendLack = 3)

    // Whether the player can attack with these units, of which there has to be one. So far each that exists will do.
    static JudgeResult IsExpendEnough(const std::vector<int32_t>& unitIDs) {
        const auto& known = AttackUnitParameterManager::Instance();
        const bool isValid =
            !unitIDs.empty() && std::ranges::all_of(unitIDs, [&](int32_t id) { return known.ExistData(id); });
        return isValid ? JudgeResult::Succeed : JudgeResult::UnitInvalid;
    }
};

}  // namespace Varnok
