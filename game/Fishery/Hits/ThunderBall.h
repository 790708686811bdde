#pragma once

#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Fishery/Hits/AttackElement.h"
#include "game/World/Effects/EntityTrackers.h"

namespace Varnok {

// A ball that after a while begins to strike what is around it, again and again: one fish with each of its lines.
class ThunderBall {
public:
    float m_AttackDelay = 0.5f;  // seconds before the first strike
    float m_BeamPeriod = 0.1f;   // between strikes
    uint32_t m_SendDelay = 200;  // milliseconds from a strike to its report
    std::string m_HitEffect;     // on each fish
    std::vector<Engine::Ref<EntityLineTracker>> m_Thunders;

protected:
    void ResetParameters();
    bool IsStriking();  // asked in each frame
    // The lines reach for the first fish of these; the others rest.
    template <class Owner>
    void BeamThunders(AttackElement<Owner>& ball, const std::vector<Engine::Entity>& entities) const {
        const Struck struck = Strike(entities, ball.NeedSend());
        ball.AttackElement<Owner>::HandleHitEntity(struck.Fish);
        if (ball.NeedSend() && !struck.Ids.empty()) ball.SendHitAfter(m_SendDelay, struck.Ids);
    }

private:
    struct Struck {
        std::vector<Engine::Entity> Fish;
        std::vector<int32_t> Ids;
    };
    Struck Strike(std::vector<Engine::Entity> entities, bool withIds) const;

    float m_AttackTime = 0;
    TimeRegulator m_BeamRegulator;
};

}  // namespace Varnok
