#pragma once

#include "game/Battle/BattleNews.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Battle/LuckConfig.h"

namespace VK_UI::VKTools {

// What a card of luck gives: its rule stands in the table of LuckCards.cpp. Everything comes at once, or when the card
// says so, and ends with the battle. Main thread only.
void InvokeLuck(const LuckConfig& luckConfig);

// Holds a card back until its soldier comes.
class WaitLuckRunTrigger final : public Engine::Counted, public AI::ITrigger {
public:
    explicit WaitLuckRunTrigger(const LuckConfig* luckConfig) : mLuckConfig(luckConfig) {}
    std::string GetTriggerName() const override { return BattleNews::SoldierComes.Name; }
    bool IsTriggerOnce() const override { return true; }
    Engine::Task<bool> Trigger(std::shared_ptr<NiceData> payload) override;

private:
    const LuckConfig* mLuckConfig;
};

}  // namespace VK_UI::VKTools
