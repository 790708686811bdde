#pragma once

#include <vector>

#include "engine/Ecs/Entity.h"
#include "game/Tables/Config/Attribute.h"

class BattleEffectConfig;
class VarnokBatchConfig;

namespace VK_UI {

// The events that others have thrown at the player, or his mate for his good. Each changes his next waves: who comes,
// how many and how strong, and who helps him.
class ThrownEvents {
public:
    // One that comes while a wave is under way begins with that.
    void Add(const BattleEffectConfig& event);

    // Lets a wave come, with all that was thrown at it.
    void BeginWave(const VarnokBatchConfig& wave);
    // Its monsters are as ever again; the events whose waves are over go, and the soldiers whom they brought.
    void EndWave();

private:
    struct SelfBattleEffectData {
        const BattleEffectConfig* Event = nullptr;
        int32_t mApplyCount = 0;  // waves that are left
        int32_t Soldier = 0;      // the kind that it has brought
        std::vector<Engine::Entity> mSummonSoldierList = {};
    };
    void Apply(SelfBattleEffectData& data);
    static void CallSoldiers(SelfBattleEffectData& data);

    std::vector<SelfBattleEffectData> mBattleEffectList;
    std::vector<std::pair<EAttributeIDType, float>> m_Attributes;  // that monsters have got for this wave
    const VarnokBatchConfig* m_Wave = nullptr;                     // under way
};

}  // namespace VK_UI
