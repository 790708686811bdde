#pragma once

#include "game/Screens/UIFormBase.h"

class AttributeFormationConfig;

namespace VK_UI {

// Raises a group of the line-up, opened with its number from 0: what its level gives to its soldiers now, what the next
// one would, and its price.
class LineUpNewLevelUpUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    int32_t mCurrentGroup = 0;

private:
    // Attack and health of the three ranks, on two texts each.
    struct Bonuses {
        Bonuses(LineUpNewLevelUpUIForm* form, const std::string& block, const std::string& end);
        void Show(const AttributeFormationConfig* level) const;
        Bound<Text> Texts[3][2];
    };
    struct Head {
        Bound<Image> Picture;
        Bound<SceneObject> Nobody;
    };
    struct Cost {
        Bound<SceneObject> Node;
        Bound<Image> Item;
        Bound<Text> Number;
    };
    void Turn(int32_t step);
    void ShowCost(const AttributeFormationConfig* next);
    void ShowGuide();

    bool isGuideLv = false;  // the tutorial has raised the group

    Bound<Text> m_level_value{this, "m_level_value"};
    Head m_heads[3] = {{{this, "m_chuanqi"}, {this, "m_Text_noL"}},
                       {{this, "m_shishi"}, {this, "m_Text_noE"}},
                       {{this, "m_xiyou"}, {this, "m_Text_noR"}}};
    Bonuses m_attribut_now{this, "m_attribut_now", ""};
    Bonuses m_attribut_after{this, "m_level_after", "A"};
    Bound<SceneObject> m_jiantou_kong{this, "m_jiantou_kong"};
    Bound<SceneObject> m_level_after{this, "m_level_after"};
    Bound<Text> m_level_valueAfter{this, "m_level_after/m_level_valueAfter"};
    Cost m_costs[2] = {{{this, "m_spenditem1"}, {this, "m_spenditem1/m_item"}, {this, "m_spenditem1/m_number"}},
                       {{this, "m_spenditem2"}, {this, "m_spenditem2/m_item"}, {this, "m_spenditem2/m_number"}}};
    Bound<Text> m_city{this, "m_city"};
    Bound<Text> m_Top{this, "m_Top"};  // in its place, once there is no next level
    Bound<Button> m_Button_level_up{this, "m_Button_level_up"};
    Bound<Button> m_close{this, "m_close"};
    Bound<Button> m_right_next{this, "m_right_next"};
    Bound<Button> m_left_next{this, "m_left_next"};
    Bound<SceneObject> m_Guide{this, "m_Guide"};
    Bound<SceneObject> m_Guide01{this, "m_Guide/m_Guide01"};
    Bound<Button> m_Next01{this, "m_Guide/m_Guide01/m_Next01"};
    Bound<SceneObject> m_Guide02{this, "m_Guide/m_Guide02"};
    Bound<Button> m_Next02{this, "m_Guide/m_Guide02/m_Next02"};
};

// How line-ups work.
class LineupDesUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_text{this, "m_text"};
    Bound<Button> m_shutPay{this, "m_shutPay"};
    Bound<Button> m_Shut{this, "m_Shut"};
};

}  // namespace VK_UI
