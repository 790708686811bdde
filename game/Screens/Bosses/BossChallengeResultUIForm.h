#pragma once

#include "game/Screens/Battle/BattleEnd.h"

namespace Msg {
class S2CBossBattleEnd;
}  // namespace Msg

namespace VK_UI {

// The end of a battle against the boss of these days: what the player has done to him, against his record and that of
// others, and what he gets for it. Opened with a GameEndMode.
class BossChallengeResultUIForm final : public BattleEnd {
public:
    void OnInit(const Value& userdata) override;

    // Tells the server what the boss has lost. False without an answer.
    static Task<bool> IsBossBattleEnd(int64_t hp);
    static inline std::shared_ptr<Msg::S2CBossBattleEnd>& mBossBattleEnd = PerSession();

private:
    void LoadChallengeResult();
    void ShowRank(uint32_t before, uint32_t now);

    Bound<SceneObject> m_HeroDie{this, "m_HeroDie"};
    Bound<SceneObject> m_TimeOut{this, "m_TimeOut"};
    Bound<SceneObject> m_Victory{this, "m_Victory"};
    Bound<Text> m_Record{this, "m_Record"};
    Bound<Text> m_MaxHP{this, "m_MaxHP"};
    Bound<Text> m_highRecord{this, "m_highRecord"};
    Bound<SceneObject> m_BestYet{this, "m_BestYet"};
    Bound<Text> m_Rank{this, "m_Rank"};
    Bound<SceneObject> m_NewRecord{this, "m_NewRecord"};
    Bound<Text> m_benum{this, "m_NewRecord/m_benum"};
    Bound<Text> m_nownum{this, "m_NewRecord/m_nownum"};
    Bound<Image> m_HeadUIItem{this, "m_HeadUIItem"};
    Bound<Image> m_PlayerFrame{this, "m_PlayerFrame"};
    Bound<Text> m_username{this, "m_username"};
    Bound<Image> m_TitleUIItem{this, "m_TitleUIItem"};
    Bound<SceneObject> m_rewordContent{this, "m_Reward/m_rewordContent"};
    Bound<Button> m_return{this, "m_return"};
    Bound<Button> m_Detail{this, "m_Detail"};
};

}  // namespace VK_UI
