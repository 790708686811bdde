#pragma once

#include "game/Screens/Tools/ChapterChests.h"
#include "game/Screens/UIFormBase.h"

class BigmapConfig;

namespace VK_UI {

// A chapter of the story, opened with its boxed row. The map around it decides what a tap does.
class MapIconUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowChosen(bool chosen) { SetShow(m_chosen, chosen); }
    void ShowRed();  // a chest can be opened

    const BigmapConfig* m_BigmapConfig = nullptr;
    Bound<Button> m_Map{this, "m_Map"};

private:
    Bound<Image> m_Imgmap{this, "m_Map/Imgmap/m_Imgmap"};
    Bound<Text> m_Cpt{this, "m_Map/m_Cpt"};
    Bound<Button> m_Gray{this, "m_Map/m_Gray"};  // the player hasn't come that far
    Bound<SceneObject> m_Complete{this, "m_Map/m_Complete"};
    Bound<SceneObject> m_chosen{this, "m_Map/m_chosen"};
    Bound<SceneObject> m_Red1{this, "m_Map/m_Red1"};
};

// A chest of a chapter, with what is in it. A tap takes that, or shows it. Opened with its LevelChestBox.
class LevelBoxUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void Show(const LevelChestBox& box);
    Task<> Take(LevelChestBox box);

    Bound<Button> m_Box{this, "m_Box"};
    Bound<Image> m_Picture{this, "m_Box"};
    Bound<SceneObject> m_Shine{this, "m_Shine"};
    Bound<SceneObject> m_Dg{this, "m_Box/m_Dg"};
    Bound<SceneObject> m_Red{this, "m_Box/m_Red"};
    Bound<SceneObject> m_Des{this, "m_Des"};
};

// What one run of a sweep has brought, opened with its Msg::MopUPAward.
class SweepRewardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void SetNumber(size_t run);

private:
    Bound<Text> m_text_times{this, "m_reward_times/m_text_times"};
    Bound<SceneObject> m_reward{this, "m_reward"};
};

}  // namespace VK_UI
