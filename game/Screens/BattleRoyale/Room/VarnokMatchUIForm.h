/*
 * Declares the screen for picking heroes. UpdateHeads redraws the players and starts the countdown
 * when the deadline changes; AllHero fills the cards and leads to Choose, which passes the pick on
 * to ShowHeroHead.
 */
#pragma once

#include "game/Account/State/RoyaleMatch.h"
#include "game/Screens/Pool/UnitFigure.h"
#include "game/Screens/Widgets/Choice.h"

class MonsterConfig;

namespace VK_UI {

// All players of a match pick their heroes, and see those of the others. Whoever has confirmed his hero keeps him.
class VarnokMatchUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    void Countdown();
    void UpdateHeads();
    FreeTask<> AllHero();
    void Choose(int32_t hero);
    // Sends the pick to the server; the heads themselves are drawn in UpdateHeads.
    FreeTask<> ShowHeroHead(int32_t hero);
    // Confirms the hero, together with the soldiers that come along.
    Task<> AlreadyHero();
    void LeftPanel();
    void ShowBoss(const MonsterConfig& boss);

    // Knows the mark of each hero's card. It has to be filled before a hero is chosen.
    Choice<int32_t> mChooseHeroId;
    Ref<AI::Timer> mTimer;
    uint64_t m_deadline = 0;  // that the countdown shows
    // The size of the countdown's text before it grows.
    float m_fontSize = 0;

    Bound<Image> m_Background{this, "m_Background"};
    Panel<UnitFigure> m_Portrait{this, "m_Portrait"};
    // Eight places, for four teams of two. The lists below use the same numbers, so one place
    // means the same player in all five.
    Engine::BoundList<SceneObject> m_head{this, "m_head{0}", 1, 8};
    Engine::BoundList<SceneObject> m_unready{this, "m_unready{0}", 1, 8};
    Engine::BoundList<Image> m_heroHead{this, "m_head{0}/m_heroHead", 1, 8};
    Engine::BoundList<Image> m_side{this, "m_head{0}/m_side", 1, 8};
    Engine::BoundList<Text> m_userName{this, "m_head{0}/m_userName", 1, 8};
    Bound<Text> m_time{this, "m_time"};
    Bound<Button> m_MatchMode{this, "m_MatchMode"};
    // Takes the place of m_MatchMode once the player is ready.
    Bound<SceneObject> m_Waiting{this, "m_Waiting"};
    Bound<Image> m_BossQ{this, "m_BossQ"};
    Bound<Text> m_Bosstext{this, "m_Bosstext"};
    Bound<Image> m_Ocpimg{this, "m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "m_Ocptext"};
    Bound<Button> m_Ocpdes{this, "m_Ocpdes"};
    Bound<SceneObject> m_OcpRestrain{this, "m_OcpRestrain"};
    Bound<Button> m_OcpCloseBtn{this, "m_OcpRestrain/m_OcpCloseBtn"};
    Bound<Text> m_Rlevel{this, "m_Rlevel"};
    Bound<SceneObject> m_BuffPanel{this, "m_BuffPanel"};
    Bound<Text> m_Mapdes{this, "m_Mapdes"};
    Bound<Text> m_mapRule{this, "m_mapRule"};
    Bound<SceneObject> m_AllHeroContent{this, "m_AllHeroContent"};
    Bound<SceneObject> m_Guide{this, "m_Guide"};
};

}  // namespace VK_UI
