#pragma once

#include "engine/UI/HollowOutMask.h"
#include "game/Account/State/HeroState.h"
#include "game/Screens/Widgets/Choice.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace VK_UI {

// The player's line-ups, a page each: a hero, and groups of three soldiers, whose level counts on all pages. The page
// that shows is the one that fights.
class LineUpNewUIForm final : public UIFormBase, public LineUpNewUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

    void UpdatePanel(int32_t page);  // from 0
    // Raises a group by a level, or all as far as the player can pay. The screens that are open follow.
    static Task<> LvUp(int32_t group, bool all);

    // The tutorial, from the level-up of the first group on.
    void Guide02();

    // --- Red dots
    void ShowTitleRed(int32_t lineup, bool show);
    void ShowItemRed(int32_t group, bool show);

private:
    static void SetHero();
    void ShowHero(const Msg::LineupBaseInfo& lineup);
    void ShowTextData(const Msg::LineupBaseInfo& lineup);
    void UpdateCoin();
    void Guide();
    void GuideToBattle();
    void GuideTo(const Ref<Button>& place);
    void EndJoining();
    bool m_isIntroduced = false;  // he knows by now what the groups are for

    // What the units of a rank add to the army.
    struct Column {
        Column(LineUpNewUIForm* form, ::Rank rank, int number);
        ::Rank Of;
        Bound<Text> Level;
        Bound<SceneObject> Lock;
        Bound<Text> Attack, Health;
    };

    Choice<int32_t> m_page;
    Bound<Button> m_return{this, "UpPanel/m_return"};
    Panel<ItemPurse> m_RareStone{this, "UpPanel/m_RareStone"};
    Panel<ItemPurse> m_RareStone2{this, "UpPanel/m_RareStone2"};
    Bound<SceneObject> m_lineupPage{this, "m_lineupPage"};
    Bound<SceneObject> m_rule_ext{this, "m_rule_ext"};
    Bound<SceneObject> m_Idle{this, "m_Idle"};  // somebody waits at home who could come along
    Bound<Button> m_onelvup{this, "m_onelvup"};
    Bound<SceneObject> m_middle{this, "m_middle"};
    Bound<Button> m_character{this, "m_hero/m_character"};
    Bound<Image> m_scenery{this, "m_hero/m_character/Scenery"};
    Bound<Image> m_picture{this, "m_hero/m_character/Picture"};
    Bound<Text> m_name1{this, "m_hero/m_name1"};
    Bound<Image> m_Ocpimg{this, "m_hero/m_Ocpimg"};
    Bound<SceneObject> m_showTipChooseHero{this, "m_hero/m_showTipChooseHero"};
    Bound<Text> m_PotentialHero{this, "m_hero/m_PotentialHero/level"};
    Bound<SceneObject> m_PotentialHeroLock{this, "m_hero/m_PotentialHero/lock"};
    Bound<Button> m_effectClick{this, "under/m_effectClick"};
    Bound<Text> m_text_attack_all{this, "under/m_text_attack_all"};
    Bound<Text> m_text_health_all{this, "under/m_text_health_all"};
    Column m_columns[3] = {{this, ::Rank::Legend, 1}, {this, ::Rank::Epic, 2}, {this, ::Rank::Rare, 3}};
    Bound<SceneObject> m_LineupFormGuide{this, "m_LineupFormGuide"};
    Bound<SceneObject> m_stepGuide01{this, "m_LineupFormGuide/m_stepGuide01"};
    Bound<Button> m_NextGuideButton{this, "m_LineupFormGuide/m_NextGuideButton"};
    Bound<Engine::HollowOutMask> m_placeGuide{this, "m_placeGuide"};
    Bound<Button> m_SkipGuide{this, "m_LineupFormGuide/m_SkipGuide"};
    Bound<SceneObject> m_stepGuideSoldier01{this, "m_LineupFormGuide/m_stepGuideSoldier01"};
    Bound<Button> m_NextGuideSoldierbutton01{this, "m_LineupFormGuide/m_NextGuideSoldierbutton01"};
    Bound<SceneObject> m_stepGuideSoldier02{this, "m_LineupFormGuide/m_stepGuideSoldier02"};
    Bound<Button> m_NextGuideSoldierbutton02{this, "m_LineupFormGuide/m_NextGuideSoldierbutton02"};
};

}  // namespace VK_UI
