/*
 * Holds what battle screens on a field have in common and binds the panels and nodes by their
 * paths. A derived form calls StartField with its row, which spreads the camera events, the time
 * and the level nodes over this form, the clock and the stage. From then on OnUpdate works through
 * them and reports the end of the time through TimeIsOver. Calls that concern a single panel are
 * passed straight on to it.
 */
#pragma once

#include "game/Screens/Battle/BattleForm.h"
#include "game/Screens/Battle/BuffUIGroup.h"
#include "game/Screens/Battle/DebugWindow.h"
#include "game/Screens/Battle/KillAreaUIGroup.h"
#include "game/Screens/Battle/PlayerMessAreaUIGroup.h"
#include "game/Screens/Battle/SkillAreaUIGroup.h"
#include "game/Screens/Battle/SkillTalkUIGroup.h"
#include "game/Screens/Battle/StageAreaUIGroup.h"
#include "game/Screens/Battle/TimeUIGroup.h"
#include "game/Screens/Battle/TintUIGroup.h"
#include "game/Screens/Battle/UIVarnokRevive.h"

namespace VK_UI {

// The screen of the hero and his soldiers against all that comes: their commands and skills, the time and the stages,
// and the camera with its banners. Whoever derives from it says how it ends.
class FieldForm : public BattleForm {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    void OnClose(const Value& userdata) override;

    void HeroUnderAttack() override;
    void ShowBossHp(Entity boss, int32_t id) override;
    void ResetBossHp() override { m_Stage->Reset(); }
    void SSRShow(const SoldierConfig& soldier) override;
    void ShowLotOfMonsterComing(const CameraConfiguration& event) override;
    void FadeTint(ScreenTint tint, float alpha, float seconds) override;
    void UpdateEnhancementAfterKillSkillData() override { m_Buffs->UpdateEnhancementAfterKillSkillData(); }
    void StartChallenge(float seconds, Call end) override { m_Clock->StartChallenge(seconds, std::move(end)); }

protected:
    // What comes, from now on; a MapConfig, or a row with the same lists.
    template <class Row>
    void StartField(const Row& row, float seconds) {
        // A copy, because OnUpdate marks events as used: the row stays untouched, and starting
        // again from it brings fresh events.
        m_CameraConfiguration = row.cameraConfigurations;
        m_Clock->Start(seconds);
        m_Stage->LevelNodeInit(row.LevelNodeConfigurations);
    }
    // Called in each update in which the clock is over and the battle still undecided. Whoever
    // implements it must decide the battle or bear being called again.
    virtual void TimeIsOver() = 0;

private:
    // --- Camera and banners
    void MoveCamera();
    void ShowBoss(const CameraConfiguration& event);
    void ShowAttackTip(float seconds);

    void Command(int32_t mode);

    // The size at OnInit; 0 if there was no main camera then, which switches off the follow rate
    // of the soldiers.
    float m_CameraFirstSize = 0;
    float m_CameraChangeSpeed = 0, m_CameraFinalSize = 0;  // of the zoom under way; a speed of 0 for none
    std::vector<CameraConfiguration> m_CameraConfiguration;
    // StartField does not reset it, so the tip comes once in the life of the form, however many
    // fields it starts.
    bool m_IsAttackTold = false;

    Panel<PlayerMessAreaUIGroup> m_Player{this, "PlayerMessAreaUIGroup"};
    Panel<TimeUIGroup> m_Clock{this, "TimeDb"};
    Panel<StageAreaUIGroup> m_Stage{this, "StageAreaUIGroup"};
    Panel<BuffUIGroup> m_Buffs{this, "BuffContent"};
    Panel<KillAreaUIGroup> m_Kills{this, "m_killArea"};
    Panel<SkillAreaUIGroup> m_Skills{this, "SkillArea"};
    Panel<SkillTalkUIGroup> m_Talk{this, "SkillTalkUIGroup"};
    Panel<Varnok::UIVarnokRevive> m_Revive{this, "UIVarnokRevive"};
    Panel<Varnok::UIVarnokSoldierNumber> m_Soldiers{this, "UIVarnokSoldierNumber"};
    Panel<TintUIGroup> m_Tint{this, "mask"};
    Panel<DebugWindow> m_Debug{this, "m_DebugWindow"};
    Bound<Image> m_HeroUnderAttack{this, "m_HeroUnderAttack"};
    Bound<Button> m_Setting{this, "m_Setting"};

    Bound<Button> m_GeneralModel{this, "PlayerModelArea/m_GeneralModel"};
    Bound<Button> m_AttackModel{this, "PlayerModelArea/m_AttackModel"};
    Bound<Button> m_GuardModel{this, "PlayerModelArea/m_GuardModel"};
    // The numbers 0 to 2 in the names are the values of CommandMode. Command relies on that when
    // it lights one, so a new mode needs a node with its number.
    Engine::BoundList<SceneObject> m_Chosen{this, "PlayerModelArea/m_Chosen{0}", 0, 2};
    Bound<SceneObject> m_attackModtip{this, "PlayerModelArea/m_AttackModel/m_attackModtip"};

    // The wait before the portrait fades, kept so that the next SSRShow can stop it. Empty until
    // the first portrait.
    Ref<AI::Timer> m_Portrait;
    // Its alpha is what SSRShow fades; the image below lies inside this node and fades with it.
    Bound<Engine::CanvasGroup> m_SSRShowPage{this, "m_SSRShowPage"};
    Bound<Image> m_SSRimage{this, "m_SSRShowPage/m_SSRimage"};
    Bound<SceneObject> m_LotsofMonsterComing{this, "monstercoming/m_LotsofMonsterComing"};
    Bound<SceneObject> m_RewardWave{this, "monstercoming/m_RewardWave"};
    Bound<SceneObject> m_BossComingUI{this, "monstercoming/m_BossComingUI"};
    Bound<Image> m_BOSSImage{this, "monstercoming/m_BossComingUI/m_BOSSImage"};
    Bound<Image> m_Occupation{this, "monstercoming/m_BossComingUI/m_Occupation"};
    Bound<Text> m_OccupationName{this, "monstercoming/m_BossComingUI/m_OccupationName"};
    Bound<Text> m_BossDes{this, "monstercoming/m_BossComingUI/m_BossDes"};
    Bound<Text> m_BossTextInBossUI{this, "monstercoming/m_BossComingUI/m_BossTextInBossUI"};
};

}  // namespace VK_UI
