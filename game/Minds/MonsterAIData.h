#pragma once

#include "game/Minds/Skills/BaseAIData.h"
#include "game/Tables/Config/Units/MonsterConfig.h"

namespace MonsterAI {

class MatrixData;
using StateMode = Spawn::StateMode;

// What a monster knows.
class MonsterAIData final : public Skill::BaseAIData {
public:
    const MonsterConfig* mMonsterConfig = nullptr;
    std::shared_ptr<MatrixData> mMatrixData;  // of those with whom it marches
    StateMode mStateMode = StateMode::Normal;
    std::string Tree;  // by which it thinks

    void OnDie() override;
    float GetMoveTargetRange() const override { return mMonsterConfig ? mMonsterConfig->attackRange : 1; }
};

}  // namespace MonsterAI
