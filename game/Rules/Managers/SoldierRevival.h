#pragma once

#include "game/Rules/Managers/SoldierManager.h"

namespace Varnok {

inline constexpr AI::Event<> FirstRevivePointZero{"FRIST_REVIVE_POINT_ZERO"};  // once in a battle

// Brings fallen soldiers back: for points, which grow with time; free of charge, those who are marked so; and when
// there are no points left, all of them, for some of the hero's blood. The panel of the battle makes one, moves it in
// each frame, and shows what it says. Main thread only.
class SoldierRevival : public Engine::Counted {
public:
    // With what the hero's row and the account give him.
    void Start();
    void Stop();  // before it goes
    void Tick(float delta);

    // The button. False while the hero has to recover from the last sacrifice.
    bool Revive();
    void ForceReviveAllSoldiers();
    void ForceReviveFreeSoldiers();

    ENGINE_NESTED_ENUM(Offer, int32_t, Points, Sacrifice, Wait)
    Offer Offers() const;
    int32_t Current() const { return m_Current; }
    int32_t Limit() const { return m_Limit; }
    float Growth() const;    // towards the next point, from 0 to 1
    float Recovery() const;  // what is left of it, from 1 to 0
    // Percent of the hero's health for all who are dead now.
    static int32_t XianJiHeroHpRate();

    bool AutoRevive = false;

private:
    struct Interval {
        float Period = 0, Time = 0;
        bool Passes(float delta);
    };
    void AddGrowthStep(int32_t count) { m_GrowthStep += count; }
    void SetCurrent(int32_t count);
    void RestoreLimit(int32_t count);
    void AddCurrent(int32_t count) { SetCurrent(m_Current + count); }
    void AddCurrentByRate(int32_t rate) { SetCurrent(m_Current * rate); }
    void FixCurrent();
    void ReviveByPoint();
    void ReviveBySacrifice();
    static void Restore(const SoldierManager::Agents& soldiers);
    template <class F>
    void EachEvent(F&& call);

    int32_t m_Current = 0, m_Limit = 5, m_GrowthStep = 1;
    Interval m_Growth{5}, m_AutoRevive{2}, m_FreeRevive{2};
    float m_Recovery = 0;  // seconds
    bool mbPointIsZero = false;
};

}  // namespace Varnok
