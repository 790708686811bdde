/*
 * Times the strikes of a ball and shares out its lines among the fish around it. ResetParameters
 * starts the delay anew, IsStriking counts it down frame by frame, and Strike gives BeamThunders
 * the fish and IDs to show and report.
 */
#include "game/Fishery/Hits/ThunderBall.h"

#include "engine/Core/Time.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

void ThunderBall::ResetParameters() {
    m_AttackTime = 0;
    m_BeamRegulator.SetPeriodPerSecond(m_BeamPeriod);
}

bool ThunderBall::IsStriking() {
    if (m_Thunders.empty()) return false;
    // Judged before the time is added: with a delay of 0.5 and frames of 0.25 s, the first two
    // calls only count and the third may strike.
    const bool isReady = m_AttackTime >= m_AttackDelay;
    if (!isReady) m_AttackTime += Engine::Time::Delta();
    return isReady && m_BeamRegulator.IsReady();
}

ThunderBall::Struck ThunderBall::Strike(std::vector<Engine::Entity> entities, bool withIds) const {
    EntityCommonManager::FilterEntities(entities, FishManager::FishDesc());
    Struck struck;
    for (size_t i = 0; i < m_Thunders.size(); ++i) {
        // Line and fish share an index, so an empty slot leaves its fish out.
        if (!m_Thunders[i]) continue;
        if (i >= entities.size()) {
            m_Thunders[i]->Hide();
            continue;
        }
        m_Thunders[i]->Track(entities[i]);
        Engine::Vector3 place;
        int32_t id = -1;
        // A fish that fails here is left out of both lists, which keeps them equally long. Without
        // withIds the ID stays -1.
        if (!EntityCommonManager::QueryPosition(entities[i], place)
            || (withIds && !EntityCommonManager::QueryUniqueID(entities[i], id)))
            continue;
        PoolEffects::Show(m_HitEffect, place);
        struck.Fish.push_back(entities[i]);
        struck.Ids.push_back(id);
    }
    return struck;
}

}  // namespace Varnok
