#pragma once

#include "game/Screens/BattleRoyale/Battle/TeamPlayers.h"

namespace VK_UI {

// A player on the board: also how long he has lasted.
class VarnokOutUIItem final : public TeamPlayerItem {
private:
    void Refresh() override;
    Bound<Image> m_color{this, "m_color"};
    Bound<Text> m_liveInfo{this, "m_liveInfo"};
    Bound<Text> m_LiveTime{this, "m_LiveTime"};
};

// The player has fallen, and watches how the others do; or he leaves.
class VarnokGameOutUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void ShowClock();
    void UpdateTeamBossHp();
    void AskToLeave();

    Bound<Text> m_Round{this, "m_Round"};
    Bound<Text> m_LastTime{this, "m_LastTime"};
    Bound<SceneObject> m_Players{this, "m_Players"};
    Bound<Button> m_ExitButton{this, "m_ExitButton"};
    Bound<SceneObject> m_BOSS{this, "m_BOSS"};
    Bound<Text> m_BossName{this, "m_BOSS/m_BossName"};
    Bound<Image> m_BossImage{this, "m_BOSS/m_BossImage"};
    Bound<Engine::Slider> m_BOSSHPSilder{this, "m_BOSS/m_BOSSHPSilder"};
    Bound<Image> m_Fill{this, "m_BOSS/m_BOSSHPSilder/m_Fill"};
    Panel<TeamBossBars> m_Bosses{this, "m_Bosses"};
    int32_t m_Shown = 0;  // whose picture and name
};

}  // namespace VK_UI
