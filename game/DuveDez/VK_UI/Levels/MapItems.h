#pragma once

#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"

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
