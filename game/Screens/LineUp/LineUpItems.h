#pragma once

#include "game/Account/State/HeroState.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Messages/LineupRowInfo.h"

class SoldierConfig;

namespace VK_UI {

// A page of the line-up, opened with its number.
class LineupPageUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowRed(bool show) { SetShow(m_Red, show); }

    int32_t mId = 0;  // from 1

    Bound<Button> mButton{this, "m_button"};
    Bound<SceneObject> mChoose{this, "m_button/m_Choose"};

private:
    Bound<Text> m_num{this, "m_button/m_num"};
    Bound<SceneObject> m_Red{this, "m_Red"};
};

struct LineUpNewSoldierData {
    std::shared_ptr<Msg::LineupRowInfo> soldier;
    int32_t SoldierGroupID = 0;  // from 0
};

// A group of soldiers, opened with a LineUpNewSoldierData: a legend, an epic and a rare one. A tap on a place chooses
// who stands there.
class LineUpNewSoldierUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // Alone, a group without a legend can't rise.
    void SetRed(bool bRed) { SetShow(m_Red, bRed && m_hasLegend); }
    Ref<Button> EmptyPlace(::Rank rank) const { return std::ranges::find(m_places, rank, &Place::Of)->Empty; }

    int32_t GroupID = 0;
    Bound<Button> upbtn{this, "m_Button_level_up"};

private:
    struct Place {
        // In nodes, the rank has a name and a letter.
        Place(LineUpNewSoldierUIItem* item, ::Rank rank, const std::string& name, const std::string& letter);
        ::Rank Of;
        Bound<Button> Filled, Empty;
        Bound<Image> Figure, Occupation;
        Bound<Text> Name, Stars, LineLevel;
        Bound<SceneObject> Lock;
    };
    void Show(const Place& place, int32_t soldier);
    void ShowSkill(int32_t legend);

    bool m_hasLegend = false;
    Bound<Button> m_btntip{this, "m_btntip"};  // the level, with what it is for
    Bound<Text> m_level_have{this, "m_btntip/m_level_have"};
    Place m_places[3] = {{this, ::Rank::Legend, "chuanqi", "L"},
                         {this, ::Rank::Epic, "shishi", "E"},
                         {this, ::Rank::Rare, "xiyou", "R"}};
    Bound<Image> m_Scenery{this, "m_soldier_chuanqi/m_SceneryL"};
    Bound<SceneObject> m_skill_icon{this, "m_skill_icon"};
    Bound<Button> m_SkillIcon{this, "m_skill_icon/m_SkillIcon"};
    Bound<Image> m_SkillPicture{this, "m_skill_icon/m_SkillIcon"};
    Bound<Text> m_skill_name{this, "m_skill_icon/m_skill_name"};
    Bound<Text> m_skill_type{this, "m_skill_icon/m_skill_type"};
    Bound<SceneObject> m_Grey{this, "m_Button_level_up/m_Grey"};
    Bound<SceneObject> m_Red{this, "m_Button_level_up/m_Red"};
};

}  // namespace VK_UI
