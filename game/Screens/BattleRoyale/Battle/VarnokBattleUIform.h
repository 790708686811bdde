#pragma once

#include <set>

#include "game/Screens/Battle/FieldForm.h"
#include "game/Screens/BattleRoyale/Battle/TeamPlayers.h"
#include "game/Screens/BattleRoyale/Battle/ThrownEvents.h"

namespace VK_UI {

// The battle of a match: all teams fight the same waves at the same time, each player on his own machine. The server
// says when a wave begins and how the match ends; in between this screen leads the player's own battle, and tells the
// server what he has lost and what his team's boss has.
class VarnokBattleUIform final : public FieldForm {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    void OnClose(const Value& userdata) override;

    void OnHeroDie(Entity hero) override;
    void UpdateBossHp(Entity boss, int32_t lost) override;
    void ShowBossDrops(Entity boss) override { AskForDrops(boss); }

private:
    // Where the player is. Who has fallen only watches, and nothing follows the end.
    enum class Step : uint8_t {
        Waiting,   // for the next wave
        Choosing,  // the event that he throws
        Fighting,
        Watching,
        Over,
    };
    void Go(Step next);
    void Choose();
    void EndChoice();
    void Fight();
    void EndFight();
    void Watch();
    void ShowResult();
    void TimeIsOver() override;

    // --- The server hears of it every two seconds
    void Report();
    void ReportLife();
    void ReportBoss();
    void TellAgain();  // after an outage

    void FindBoss();
    void MirrorHit(int32_t damage);
    FreeTask<> AskForDrops(Entity boss);

    Step m_Step = Step::Waiting;
    ThrownEvents m_Events;
    Ref<AI::Timer> m_ChoiceTime;
    Entity m_Boss;                 // of the wave and the player's team; none until it has come
    int32_t mTotalReduction = 0;   // that the boss has lost here since the last report
    int32_t m_Unanswered = 0;      // what the last report said; 0 once the server has it
    double m_BossAnswerDue = 0;    // until then the server may still answer the last one
    int32_t m_MostHp = 0;          // of the hero
    int32_t mLastSyncHp = 0;       // what the server knows of his life
    std::set<uint32_t> m_Dropped;  // waves whose boss has got his equipment

    Panel<TeamBossBars> m_Bosses{this, "m_Bosses"};
    Bound<SceneObject> m_HeadPanel{this, "m_HeadPanel"};
    Bound<Text> m_wave_tips{this, "m_wave_tips"};
};

}  // namespace VK_UI
