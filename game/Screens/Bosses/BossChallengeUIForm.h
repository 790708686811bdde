/*
 * Declares the screen of the current boss, with a main area, a list of all bosses, a page of
 * recommended units, a guide and an entrance scene. Each widget is a Bound member tied to a node
 * by its path from the form, so paths and layout have to change together. The two state classes
 * are bases as well, which puts their members within reach of the methods without a prefix. Load,
 * Fight and AddOnce are coroutines; the other methods are plain calls.
 */
#pragma once

#include "engine/UI/HollowOutMask.h"
#include "engine/UI/Slider.h"
#include "game/Account/State/BossState.h"
#include "game/Account/State/LevelState.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/ItemWidgets.h"

// The bare name is enough here, because ShowMonster takes the config by reference. Code that reads
// its fields has to include MonsterConfig.h.
class MonsterConfig;

namespace VK_UI {

// The boss of these days: who he is, what the player has done to him and gets for it, and the way into the battle. The
// lobby opens it again afterwards.
class BossChallengeUIForm final : public UIFormBase, public BossChallengeUIFormState, public BossBattleState {
public:
    void OnInit(const Value& userdata) override;

    void BossView();           // all bosses
    void RecommendedLineup();  // who does well against this one
    // Static, so a battle can be entered by id without an open form. For the same reason it can't
    // reach the nodes bound below.
    static void EnterBossBattle(int32_t id);

private:
    // A FreeTask can be started without co_await, which lets a plain method such as OnInit set it
    // going. The form may be closed before an answer comes, so code after an await has to ask
    // IsAlive() before it touches a node, as ChatLeftUIItem does.
    FreeTask<> Load();
    void LoadBossMain();
    void ShowRecord();
    void ShowMonster(const MonsterConfig& monster);
    void PlayAnimation();
    Task<> Fight();
    Task<> AddOnce();

    // Bases are built before members, so UIFormBase is complete when a Bound is handed this.
    Bound<Image> m_background{this, "m_background"};
    Bound<Button> m_return{this, "m_return"};
    Bound<SceneObject> m_Main{this, "Main"};  // there is nothing to show before the server has answered
    Bound<Button> m_rank{this, "Main/m_rank"};
    Bound<Button> m_AllBossBtn{this, "Main/m_AllBossBtn"};
    Bound<Button> m_ModeDes{this, "Main/m_ModeDes"};

    // Sits beside Main and not under it, so hiding Main doesn't hide the purses.
    TicketPurses m_purses{this, "Purses"};

    Bound<Image> m_bossImg{this, "Main/m_bossImg"};
    Bound<Text> m_BossName{this, "Main/m_BossName"};
    // ShowLevel picks among such children by position, counted from 0, so their order in the
    // layout is the order of the levels.
    Bound<SceneObject> m_BossType{this, "Main/m_BossType"};  // one child for each difficulty
    Bound<Image> m_Occupation{this, "Main/m_Occupation"};
    Bound<Text> m_OccupationName{this, "Main/m_OccupationName"};
    Bound<Text> m_BossDes{this, "Main/m_BossDes"};
    Bound<Button> m_BossdetailBtn{this, "Main/m_BossdetailBtn"};
    Bound<SceneObject> m_SkillPanel{this, "Main/m_SkillPanel"};
    Bound<SceneObject> m_EffectPanel{this, "Main/m_EffectPanel"};
    Bound<Text> m_recommendText{this, "Main/m_recommendText"};
    Bound<Text> m_recommendTime{this, "Main/m_recommendTime"};

    // Parent of the score, the slider and the box below: switching it off hides all three at once.
    Bound<SceneObject> m_endImage02{this, "Main/m_endImage02"};
    Bound<Text> m_HighScore{this, "Main/m_endImage02/m_HighScore"};
    Bound<Engine::Slider> m_BossProgress{this, "Main/m_endImage02/m_BossProgress"};
    Bound<SceneObject> m_Box{this, "Main/m_endImage02/m_Box"};

    Bound<Button> m_Recommended{this, "Main/m_Recommended"};
    Bound<Button> m_lineup{this, "Main/m_lineup"};
    Bound<Button> m_Change{this, "Main/m_Change"};
    Bound<Button> m_Start{this, "Main/m_Start"};
    Bound<Text> m_LastNum{this, "Main/m_LastNum"};
    Bound<Button> m_GoToShop{this, "Main/m_GoToShop"};

    Bound<SceneObject> m_AllBoss{this, "m_AllBoss"};
    Bound<Button> m_shutallboss{this, "m_AllBoss/m_shutallboss"};
    Bound<Button> m_shutDialog{this, "m_AllBoss/m_shutDialog"};
    Bound<SceneObject> m_bossviewContent{this, "m_AllBoss/m_BossScrollView/m_bossviewContent"};

    Bound<SceneObject> m_AllBossDetailArea{this, "m_AllBossDetailArea"};
    // The same node as m_AllBossDetailArea, bound a second time as a button, so the whole area can
    // take a click. A new path has to be entered in both.
    Bound<Button> m_ShutArea{this, "m_AllBossDetailArea"};
    Bound<Button> m_ShutAllBossDetailArea{this, "m_AllBossDetailArea/m_ShutAllBossDetailArea"};

    Bound<SceneObject> m_Recommend{this, "m_Recommend"};
    Bound<Button> m_shutrecommend{this, "m_Recommend/m_shutrecommend"};
    Bound<Button> m_shutcommendX{this, "m_Recommend/m_shutcommendX"};
    Bound<Image> m_Ocpimg{this, "m_Recommend/m_Ocpimg"};  // against whom
    Bound<Text> m_Bosstext{this, "m_Recommend/m_Bosstext"};
    Bound<SceneObject> m_heroContent{this, "m_Recommend/m_HeroScrollView/m_heroContent"};
    Bound<SceneObject> m_soldierContent{this, "m_Recommend/m_SoldierScrollView/m_soldierContent"};
    Bound<Text> m_RecommendText{this, "m_Recommend/m_RecommendText"};

    Bound<SceneObject> m_SkipTip{this, "m_SkipTip"};
    Bound<Button> m_shutSkip{this, "m_SkipTip/m_shutSkip"};
    Bound<Text> m_addspend{this, "m_SkipTip/m_addspend"};
    Bound<Button> m_Confirm{this, "m_SkipTip/m_Confirm"};
    Bound<Button> m_Cancel{this, "m_SkipTip/m_Cancel"};

    Bound<SceneObject> m_BossUIFormGuide{this, "m_BossUIFormGuide"};
    Bound<SceneObject> m_bossGuide01{this, "m_BossUIFormGuide/m_bossGuide01"};
    // Also a second view of one node: m_bossGuide01 is the object to show or hide, this is its
    // button.
    Bound<Button> m_bossguideButton{this, "m_BossUIFormGuide/m_bossGuide01"};
    Bound<SceneObject> m_bossGuide02{this, "m_BossUIFormGuide/m_bossGuide02"};

    Bound<SceneObject> m_Animation{this, "m_Animation"};  // a boss whom the player hasn't met
    // The button on m_Animation itself, so a click anywhere on the scene can reach it.
    Bound<Button> m_AnimationEnd{this, "m_Animation"};
    Bound<Text> m_BossNameInBossUI{this, "m_Animation/m_BossNameInBossUI"};
    Bound<Image> m_BOSSImage{this, "m_Animation/m_BOSSImage"};
    Bound<SceneObject> m_BossAniType{this, "m_Animation/m_BossAniType"};
};

}  // namespace VK_UI
