/*
 * Declares the story map screen, which brings together the row of chapters, the scrolling path of
 * levels, the chests with their progress slider and the panels opened over the map. It takes in
 * MainLevelUIFormState, whose members the row items and the reward panel also use, so a change to
 * that state reaches beyond this form. Each control is bound by a path below the form, so those
 * strings have to match the layout exactly. Work that may wait is declared as a task, and the rest
 * is plain calls.
 */
#pragma once

#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "game/Account/State/LevelState.h"
#include "game/Screens/Levels/LevelDesUIGroup.h"
#include "game/Screens/Levels/LevelItems.h"
#include "game/Screens/Levels/MapItems.h"
#include "game/Screens/Levels/MapRewardUIGroup.h"
#include "game/Screens/Tools/ChapterChests.h"
#include "game/Screens/Widgets/ItemWidgets.h"

class BigmapConfig;

namespace VK_UI {

// The story: its chapters, each with a path of levels, and the chests along the way. The lobby opens it again after a
// battle.
class MainLevelUIForm final : public UIFormBase, public MainLevelUIFormState {
public:
    void OnInit(const Value& userdata) override;
    Ref<Button> GetGuideButton(const std::string& memberName) override;

    // Takes a chapter id, whereas GoToChapter takes a step. Both are int32_t, so the compiler
    // won't notice when they are mixed up.
    void LoadByChapter(int32_t chapterId);
    void ShowMapDetail(const Ref<LevelIconUIItem>& icon);

    // Stays 0 until a chapter has been set.
    int32_t m_CurrentChatperId = 0;
    std::vector<Ref<LevelIconUIItem>> LevelIconUIItems;

private:
    void FirstLoad();
    void ShowChapters();
    // A coroutine that takes its list by value: the vector lives in the coroutine's frame, so it
    // stays valid after a suspension, when the caller's own may be gone.
    FreeTask<> ShowLevels(std::vector<const MapConfig*> levels);
    void ShowBoxes(const BigmapConfig& chapter);
    // The chest is passed by value for the same reason as the levels above.
    Task<> TakeBox(LevelChestBox box);
    void ShowHideLevel();
    void ShowShouYi();
    void GoToPanel();
    void SumEquipRates();
    bool LiesOnHub() const;
    void GoToChapter(int32_t step);
    void Unpick();
    void ReleaseReferences() override;

    int32_t m_next = 0;  // the player's next level when the screen chose a chapter for him
    // These rows add no listener to their m_Map and choose nothing by themselves. Whoever holds
    // them has to wire the taps and call ShowChosen and ShowRed.
    std::vector<Ref<MapIconUIItem>> m_chapters;
    Ref<SceneObject> _mHideLevelChoose;  // the frame of the hidden level that is picked

    TicketPurses m_purses{this, "UpPanel/zyt"};
    Bound<Text> m_threeCardNum{this, "UpPanel/zyt/m_threeCardNum"};
    Bound<Button> m_threeCardIcon{this, "UpPanel/zyt/m_threeCardIcon"};
    Bound<Button> m_return{this, "UpPanel/m_return"};
    Bound<Image> m_cg{this, "m_cg"};
    Bound<Engine::ScrollView> m_LevelScrollView{this, "Image/m_LevelScrollView"};
    Bound<SceneObject> m_LevelPanel{this, "Image/m_LevelScrollView/Viewport/m_LevelPanel"};
    Bound<SceneObject> m_SelectChapterShadow{this, "DownPanel/m_ScrollShadow/Viewport/m_SelectChapterShadow"};
    Bound<SceneObject> m_AllCompleteText{this, "DownPanel/m_AllCompleteText"};
    Bound<Button> m_Mapright{this, "m_Mapright"};
    Bound<SceneObject> m_MaprightRed{this, "m_Mapright/m_MaprightRed"};
    Bound<Button> m_Mapleft{this, "m_Mapleft"};
    Bound<SceneObject> m_MapleftRed{this, "m_Mapleft/m_MapleftRed"};
    Bound<Engine::Slider> m_ChapterProgress{this, "DownPanel/BoxPanel/m_ChapterProgress"};
    Bound<SceneObject> m_Box{this, "DownPanel/BoxPanel/m_Box"};
    Bound<Text> m_progress{this, "DownPanel/BoxPanel/m_progress"};
    Bound<SceneObject> m_HideLevel{this, "m_HideLevel"};
    Bound<SceneObject> m_reward{this, "reward"};
    Bound<SceneObject> m_CollectContent{this, "reward/Image/m_CollectContent"};
    Bound<Text> m_Chapter{this, "db/m_Chapter"};
    Bound<Text> m_ChapterName{this, "db/m_ChapterName"};
    Bound<Button> m_EquipBtn{this, "m_EquipBtn"};
    Bound<Button> m_Rank{this, "m_Rank"};
    Bound<SceneObject> m_EquipRed{this, "m_UptoPanel/m_gotoEquip/red"};
    Bound<SceneObject> m_SoldierRed{this, "m_UptoPanel/m_gotoSoldier/red"};
    Bound<SceneObject> m_CityRed{this, "m_UptoPanel/m_gotoCity/red"};
    Bound<Button> m_gotoEquip{this, "m_UptoPanel/m_gotoEquip"};
    Bound<Button> m_gotoSoldier{this, "m_UptoPanel/m_gotoSoldier"};
    Bound<Button> m_gotoCity{this, "m_UptoPanel/m_gotoCity"};
    Panel<m_LevelDesUIGroup> m_LevelDesUIGroup_m_LevelDesUIGroup{this, "m_LevelDesUIGroup"};
    // Hides itself in its own OnInit and fills its rows in OpenPanel, so it needs that call to
    // appear.
    Panel<MapRewardUIGroup> MapRewardUIGroup_MapRewardUIGroup{this, "MapRewardUIGroup"};
};

}  // namespace VK_UI
