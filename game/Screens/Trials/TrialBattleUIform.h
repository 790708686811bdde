#pragma once

#include "game/Account/State/GameEndMode.h"
#include "game/Screens/Battle/BattleForm.h"
#include "game/Screens/Battle/PlayerMessAreaUIGroup.h"
#include "game/Screens/Battle/SkillAreaUIGroup.h"
#include "game/Screens/Battle/StageAreaUIGroup.h"
#include "game/Screens/Battle/TimeUIGroup.h"
#include "game/Screens/Battle/TintUIGroup.h"
#include "game/Screens/Trials/TrialArmies.h"

namespace VK_UI {

// The screen of a battle on the trial island. Two armies stand opposite each other; the one that is left has won, and
// the player has lost when his hero falls or the time is over.
class TrialBattleUIform final : public BattleForm {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    void OnClose(const Value& userdata) override;

    void OnHeroDie(Entity hero) override;
    void ShowBossHp(Entity boss, int32_t id) override;
    void ResetBossHp() override { m_Stage->Reset(); }
    void CheckAliveCount(Entity dead) override;
    void FadeTint(ScreenTint tint, float alpha, float seconds) override { m_Tint->Fade(tint, alpha, seconds); }
    void StartChallenge(float seconds, Call end) override { m_Clock->StartChallenge(seconds, std::move(end)); }

    void AddExtraDelaySoldiers(const std::vector<Entity>& soldiers, bool isMonster) override {
        m_armies.Add(soldiers, isMonster);
    }

private:
    void Begin();
    void BattleEnd(GameEndMode state);

    TrialArmies m_armies;
    Panel<PlayerMessAreaUIGroup> m_Player{this, "PlayerMessAreaUIGroup"};
    Panel<TimeUIGroup> m_Clock{this, "TimeDb"};
    Panel<StageAreaUIGroup> m_Stage{this, "TrialStageAreaUIGroup"};
    Panel<SkillAreaUIGroup> m_Skills{this, "SkillArea"};
    Panel<TintUIGroup> m_Tint{this, "mask"};
    Bound<Button> m_Setting{this, "m_Setting"};
    Bound<Engine::Slider> m_fovSlider{this, "m_fovSlider"};
};

}  // namespace VK_UI
