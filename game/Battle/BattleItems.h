/*
 * Keeps the pick-up and refresh numbers of the running battle in static members that any part can
 * read or write, and declares two triggers for cards of luck. Both triggers name the event that
 * they wait for, count as used up after one success, and do their work in a coroutine that
 * receives the event's payload.
 */
#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Framework/Triggers/TriggerBus.h"

class ItemDataInGameConfig;
class LuckConfig;

namespace VK_Base {

// How the hero picks things up, and the draws that a battle grants him.
class BattleItemData {
public:
    // Written by BindPlayer in Heroes.cpp from the hero's details. The fixed part is kept apart,
    // so binding a hero leaves it as it was.
    static inline float& itemPickDisalue = PerBattle();
    static inline float& itemPickDisFixValue = PerBattle();
    // Added up at each call, so a change to either part counts at once: 3 and 0.5 give 3.5.
    static float itemPickDis() { return itemPickDisalue + itemPickDisFixValue; }
    // Plain statics and not PerBattle() like their neighbours: they keep their values until
    // something writes them again.
    static inline float itemOffsetDis = 0, itemMoveSpeed = 0, itemMoveAccelerationSpeed = 0, itemMoveSpeedUpTime = 0;
    static inline int32_t& refreshTime = PerBattle();
    static inline int32_t& refreshTimeAddWhenLevelUp = PerBattle();
    static inline int32_t& refreshLevelStep = PerBattle();
    static inline int32_t& lastRefreshLevel = PerBattle();
    static inline int32_t& eliteLuckNum = PerBattle();
    static inline float& treasureOpenEfficiency = PerBattle();

    static void Load(const ItemDataInGameConfig& items);
};

// Cards of luck. One gives something when the hero reaches a level:
class AddItemByGetLevelTrigger final : public Engine::Counted, public AI::ITrigger {
public:
    AddItemByGetLevelTrigger(int32_t level, int32_t itemId, int32_t itemCount)
        : m_level(level), m_itemId(itemId), m_itemCount(itemCount) {}
    std::string GetTriggerName() const override { return "ON_HERO_LEVELUP_InThread"; }
    bool IsTriggerOnce() const override { return true; }
    Engine::Task<bool> Trigger(std::shared_ptr<NiceData> payload) override;

private:
    int32_t m_level, m_itemId, m_itemCount;
};

// the other ends when he is hurt.
class RemoveFateByHeroHurtTrigger final : public Engine::Counted, public AI::ITrigger {
public:
    // The row is borrowed and not owned, so it must outlive the trigger.
    explicit RemoveFateByHeroHurtTrigger(const LuckConfig* luckConfig) : mLuckConfig(luckConfig) {}
    std::string GetTriggerName() const override { return "ON_HURT"; }
    bool IsTriggerOnce() const override { return true; }
    // A wait that still runs ends together with the trigger.
    void OnRemove() override { AITIME::AITimer::Stop(mWaitTimer); }
    Engine::Task<bool> Trigger(std::shared_ptr<NiceData> payload) override;

private:
    const LuckConfig* mLuckConfig;
    Engine::Ref<AITIME::AITimer> mWaitTimer;
};

}  // namespace VK_Base
