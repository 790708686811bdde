#include "game/Rules/Managers/BattleTimerManger.h"

#include "engine/Core/Time.h"
#include "game/Battle/InGamingData.h"

namespace Varnok {

BattleTimerManger* const BattleTimerManger::Instance = [] {
    auto* clock = new BattleTimerManger;
    clock->AddReference();  // leaving the frame doesn't end it
    return clock;
}();

void BattleTimerManger::Join() {
    Leave();
    Logic::MainManager::Instance->Append(Instance);
}
void BattleTimerManger::Leave() {
    Logic::MainManager::Instance->Remove(Instance);
}

void BattleTimerManger::StopAll() {
    Clear();
    mbStartBattle = false;
}

Engine::Ref<AI::Timer> BattleTimerManger::Wait(float gameSecondTime, AI::Timer::WaitFunciton waitFunciton) {
    const auto timer = Engine::Make<AI::WaitTimer>(std::move(waitFunciton));
    timer->SetOverTime(static_cast<uint64_t>(std::max(gameSecondTime, 0.f) * 1000.0));
    Instance->WaitTime(timer);
    return timer;
}

uint64_t BattleTimerManger::NowTime() const {
    return static_cast<uint64_t>(mBattleTime * 1000 + 1e-6);  // sums of frame times may fall short by a hair
}

void BattleTimerManger::Process() {
    if (!mbStartBattle) return;
    // The others in a battle royale don't wait for this player.
    mBattleTime += VK_Base::InGamingData::InVarnok() ? Engine::Time::UnscaledDelta()
                                                     : Engine::Time::Delta() * VK_Base::InGamingData::MonsterBornSpeed;
    TimeManager::Process();
}

}  // namespace Varnok
