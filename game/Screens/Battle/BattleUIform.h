#pragma once

#include "game/Account/State/GameEndMode.h"
#include "game/Screens/Battle/FieldForm.h"
#include "game/Screens/Guides/BattleLessons.h"

namespace VK_UI {

// The screen of a battle of the story, of a collect level, or against a boss.
class BattleUIform : public FieldForm {
public:
    void OnInit(const Value& userdata) override;

    void StartMap(const MapConfig& map, float seconds) override { StartField(map, seconds); }
    void OnHeroDie(Entity hero) override;

private:
    void EndBattle(GameEndMode mode);
    void TimeIsOver() override { EndBattle(GameEndMode::TimeOut); }

    // --- The hero's death
    void PlayerRebornOrNot();
    Task<> WatchAdvert();
    void Return();
    void GiveUp();

    Panel<m_BattleUIFormRookieUIGroup> m_Lessons{this, "m_BattleUIFormRookieUIGroup"};
    Bound<SceneObject> m_RebornTips{this, "m_RebornTips"};
    Bound<Button> m_CancelReborn{this, "m_RebornTips/m_CancelReborn"};
    Bound<Button> m_ReBorn{this, "m_RebornTips/m_ReBorn"};
    Bound<Text> m_ADCardNum{this, "m_RebornTips/m_ADCardNum"};
};

}  // namespace VK_UI
