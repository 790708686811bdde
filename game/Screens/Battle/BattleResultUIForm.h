#pragma once

#include "engine/UI/HollowOutMask.h"
#include "game/Screens/Battle/BattleEnd.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Battle/WaysUp.h"

namespace VK_UI {

// The end of a battle: who decided it, and what it has brought; after a defeat also where the player can become
// stronger. A tap leads back to the lobby. Opened with a GameEndMode.
class BattleResultUIForm final : public BattleEnd {
public:
    void OnInit(const Value& userdata) override;

private:
    FreeTask<> AwaitRewards(std::shared_ptr<const BattleVerdict> verdict);
    Task<> ShowRewards(const BattleRewards& given);
    void ShowIncome(int32_t map);
    void End();
    void Leave() override;
    FreeTask<> TellNews();
    void ShowLentSoldier();
    void ShowWaysUp();
    void loseGuide(const Ref<Button>& target);

    bool m_hasEnded = false;  // all that it brings stands there, or none will come
    // Forms that tell what the victory has changed, one after the other.
    struct News {
        const char* Form;
        UIScene Scene;
        Value Data;
    };
    std::deque<News> m_news;
    bool m_isTelling = false;
    Bound<Button> m_SoldierButton{this, "m_SoldierUI"};
    Bound<Button> m_InfoMask{this, "m_InfoMask"};
    Bound<SceneObject> m_Leave{this, "m_InfoMask/m_Leave"};
    Bound<SceneObject> m_Victory{this, "m_InfoMask/m_Victory"};
    Bound<SceneObject> m_Fail{this, "m_InfoMask/m_Fail"};
    Engine::BoundEnum<SceneObject, GameEndMode> m_Reason{this, "m_InfoMask/m_{0}Text"};
    Bound<SceneObject> m_RewardImage{this, "m_InfoMask/m_RewardImage"};
    Bound<SceneObject> m_Reward{this, "m_InfoMask/m_RewardImage/m_Reward"};
    Bound<SceneObject> m_CollectImage{this, "m_InfoMask/m_CollectImage"};
    Bound<SceneObject> m_CollectReward{this, "m_InfoMask/m_CollectImage/m_CollectReward"};
    Panel<WaysUp> m_UptoPanel{this, "m_InfoMask/m_UptoPanel"};
    Bound<Engine::HollowOutMask> m_GuideUI{this, "m_GuideUI"};
    Bound<Button> m_NextGuideButton{this, "m_GuideUI"};
    Bound<Button> m_Detail{this, "m_Detail"};
    Bound<SceneObject> m_HelpIconUIItem{this, "m_HelpIconUIItem"};
    Bound<Image> m_helpHeroIcon{this, "m_HelpIconUIItem/m_helpHeroIcon"};
    Bound<Text> m_HeroName{this, "m_HelpIconUIItem/m_HeroName"};
    Bound<Text> m_Starnum{this, "m_HelpIconUIItem/m_Starnum"};
};

}  // namespace VK_UI
