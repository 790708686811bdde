#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Account/State/LevelState.h"
#include "game/Screens/Levels/CollectLevelDesUIGroup.h"
#include "game/Screens/Levels/LevelItems.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace Msg {
class S2CResourceBarrierEnd;
}  // namespace Msg

namespace VK_UI {

// The levels that bring materials: those around the player's next one, and what he gets for passing further ones. The
// lobby opens it again after a battle.
class CollectLevelUIForm final : public UIFormBase, public CollectLevelUIFormState {
public:
    void OnInit(const Value& userdata) override;

    void ShowMapDetail(const Ref<LevelIconUIItem>& icon);
    // The first and the last of the six levels that show, when the player's next one is `next`.
    static std::pair<int32_t, int32_t> Window(int32_t next, int32_t last);

    std::vector<Ref<LevelIconUIItem>> LevelIconUIItems;
    // What the last battle has brought, until the map has told whom the player has overtaken.
    static inline std::shared_ptr<Msg::S2CResourceBarrierEnd>& mBarrierEndToUI = PerSession();

private:
    FreeTask<> LoadLevelIcon();
    void ShowMilestone();
    void ShowTakeReward();
    Task<> TakeReward();
    void ShowOverReward();
    void Unpick();
    void ReleaseReferences() override;

    TicketPurses m_purses{this, "UpPanel"};
    Bound<Button> m_return{this, "m_return"};
    Bound<Engine::ScrollView> m_LevelScrollView{this, "m_LevelScrollView"};
    Bound<SceneObject> m_LevelPanel{this, "m_LevelScrollView/Viewport/m_LevelPanel"};
    Bound<SceneObject> m_Milestone{this, "Milestone"};
    Bound<Text> m_RewardProText{this, "Milestone/m_RewardProText"};
    Bound<SceneObject> m_RewardScroll{this, "Milestone/m_RewardScroll"};
    Bound<SceneObject> m_RewardDownPanel{this, "m_RewardDownPanel"};
    Bound<SceneObject> m_PassReward{this, "m_RewardDownPanel/m_PassReward"};
    Bound<Text> m_PassRewardText{this, "m_RewardDownPanel/m_PassRewardText"};
    Bound<Button> m_TakeReward{this, "m_RewardDownPanel/m_TakeReward"};
    Bound<Button> m_Rank{this, "m_Rank"};
    Bound<SceneObject> m_rankRed{this, "m_Rank/m_rankRed"};
    Bound<SceneObject> m_TurnToMapDetailGuide{this, "m_TurnToMapDetailGuide"};
    Panel<CollectLevelDesUIGroup> CollectLevelDesUIGroup_CollectLevelDesUIGroup{this, "CollectLevelDesUIGroup"};
};

}  // namespace VK_UI
