#pragma once

#include "game/Account/State/HeroState.h"
#include "game/Screens/Widgets/ItemWidgets.h"

class TalentLineConfig;

namespace VK_UI {

// A talent on the tree. Its node is called m_talent, and the talent's id.
class TalentNode final : public Engine::View {
public:
    Engine::Bound<Engine::Button> Tap{this, "."};
    Engine::Bound<Engine::Image> Icon{this, "icon"};
    Engine::Bound<Engine::SceneObject> Light{this, "light"}, Active{this, "active"}, Recommend{this, "recommend"},
        Choose{this, "choose"}, Red{this, "red"};
};

// The tree of talents: those of heroes, of the army, and of the guilds. Lines lead from one to the next; what is
// learned counts from the next battle on.
class TalentNewUIForm final : public UIFormBase, public TalentNewUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

    void ShowTalentRed(int32_t place, bool show);  // in the table

private:
    void LoadPanel();
    void ShowAnew();  // with what he has chosen
    Ref<Image> MakeLine(const TalentLineConfig& line);
    void ShowReds();
    void ShowDesPanel(const TalentNewConfig& talent);
    void ShowCost(const TalentNewConfig& talent);  // whether he can pay it
    Task<> ActiveTalent(int32_t id);
    Task<> ResetTalent();
    void TalentGuide();
    void ShowWhatNext(int32_t spent);  // points that the server hasn't taken yet

    std::map<int32_t, Ref<TalentNode>> m_nodes;  // by talent
    std::vector<std::pair<const TalentLineConfig*, Ref<Image>>> m_lines;
    Ref<SceneObject> mLastChoose;
    const TalentNewConfig* m_shown = nullptr;

    Bound<Button> m_return{this, "UpPanel/m_return"};
    Panel<ItemPurse> m_TalentPoints{this, "UpPanel/m_TalentPoints"};
    Panel<ItemPurse> m_Stones{this, "UpPanel/m_Stones"};
    Bound<Button> m_reset{this, "m_reset"};
    Bound<SceneObject> m_Background{this, "m_Background"};
    Bound<SceneObject> m_Hint{this, "m_Hint"};
    Bound<SceneObject> m_DesPanel{this, "m_DesPanel"};
    Bound<Text> m_TalentName{this, "m_DesPanel/m_TalentName"};
    Bound<Text> m_TalentDes{this, "m_DesPanel/m_TalentDes"};
    Bound<Image> m_ImageDb{this, "m_DesPanel/m_ImageDb"};
    Bound<SceneObject> m_LighDes{this, "m_DesPanel/m_LighDes"};
    Bound<SceneObject> m_After{this, "m_DesPanel/m_After"};
    Bound<Button> m_ActiveBtn{this, "m_DesPanel/m_ActiveBtn"};
    Bound<Button> m_ActiveGrayBtn{this, "m_DesPanel/m_ActiveGrayBtn"};
    Bound<Image> m_Material{this, "m_DesPanel/m_Price/m_Material"};
    Bound<SceneObject> m_Price{this, "m_DesPanel/m_Price"};
    Bound<Text> m_MaterialNum{this, "m_DesPanel/m_Price/m_MaterialNum"};
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Button> m_NChangeTip{this, "m_Tip/m_NChangeTip"};
    Bound<Button> m_YChangeTip{this, "m_Tip/m_YChangeTip"};
    Bound<Button> m_closeTip{this, "m_Tip/m_closeTip"};
    Bound<SceneObject> m_TalentUIFormGuide{this, "m_TalentUIFormGuide"};
    Bound<SceneObject> m_SelectTalentGuide{this, "m_TalentUIFormGuide/m_SelectTalentGuide"};
    Bound<Button> m_SelectTalent{this, "m_TalentUIFormGuide/m_SelectTalent"};
    Bound<SceneObject> m_FirstUpGradeTalentUIForm{this, "m_TalentUIFormGuide/m_FirstUpGradeTalentUIForm"};
    Bound<Button> m_FirstUpGradeGuideButton{this, "m_TalentUIFormGuide/m_FirstUpGradeGuideButton"};
    Bound<SceneObject> m_CloseHeroUiFormGuide{this, "m_TalentUIFormGuide/m_CloseHeroUiFormGuide"};
    Bound<Text> m_WhatNext{this, "m_TalentUIFormGuide/m_CloseHeroUiFormGuide/Words"};
};

}  // namespace VK_UI
