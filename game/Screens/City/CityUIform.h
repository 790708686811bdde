/*
 * Declares the city's screen and ties its controls to their nodes in the template by path. The
 * members are grouped by the part of the screen they lie in, and two of these parts, m_DesPanel
 * and m_CityLvUpPanel, hold controls of their own. Methods that return a task can wait in the
 * middle, the others run through at once. GetValueByMainCityUpGrade is static because LvupUIItem
 * calls it without a city, and that caller picks the numbers by position, so their order must
 * match its Bonus enum.
 */
#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/City/CollectUIGroup.h"
#include "game/Tables/Config/Attribute.h"

namespace VK_UI {

// The main city: it produces while the player is away, its level opens levels of the story and strengthens everybody,
// and the forge stands in it.
class CityUIform final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    // Its tutorial leads to the next level while the player can pay for it.
    Ref<Button> GetGuideButton(const std::string& memberName) override;

    // This and RefreshForgingData are public, unlike the other steps of the screen, so code
    // outside can call them on an open city.
    void LoadLevelUpPanel();
    void RefreshForgingData();
    // The plain numbers of a level's bonuses, in their order.
    static std::vector<float> GetValueByMainCityUpGrade(const std::vector<AttributeBonus>& bonuses);
    // Hours don't become days.
    static std::string Duration(uint64_t seconds);

private:
    void ShowStore();
    void ShowOffer();
    void SetFuncActive();
    void OpenBuildDes();
    // A task can be suspended, so the form may have been closed by the time it goes on.
    Task<> TakeAll();
    void ShowCosts();  // of the next level
    Task<> LevelUp();
    Engine::FreeTask<> ShowRise();
    void Leave();
    // Belongs to this object, so a city that is created anew starts with false.
    bool m_hasOpenedShop = false;  // at this visit

    // A form inside this form. It hides itself in its OnInit and appears through its Open, which
    // is told whether a fast take or an advert is meant.
    Panel<CollectUIGroup> CollectUIGroup_CollectUIGroup{this, "CollectUIGroup"};
    // The first argument is the owner, the second the path in the template. A longer path names
    // the parents too, so m_LvText has to stay below m_MainCity there, and a node that is moved or
    // renamed needs a new string here.
    Bound<Button> m_MainCity{this, "m_MainCity"};
    Bound<Text> m_LvText{this, "m_MainCity/m_LvText"};
    Bound<SceneObject> m_MainCityRed{this, "m_MainCity/m_MainCityRed"};

    // The panel is a button itself and has a second one, m_LfgfBub, inside it.
    Bound<Button> m_LjgfPanel{this, "m_LjgfPanel"};
    Bound<Button> m_LfgfBub{this, "m_LjgfPanel/m_LfgfBub"};
    Bound<Image> m_LjgfCircle{this, "m_LjgfPanel/m_LjgfCircle"};
    Bound<SceneObject> m_LjgfRed{this, "m_LjgfPanel/m_LjgfRed"};
    Bound<Engine::Slider> m_Slider{this, "m_LjgfPanel/m_Slider"};
    Bound<Text> m_Time{this, "m_LjgfPanel/m_Time"};
    Bound<SceneObject> m_LjgfLock{this, "m_LjgfPanel/m_LjgfLock"};

    // A plain object here, unlike m_LjgfPanel: the clickable part is the child m_Forgingbtn.
    Bound<SceneObject> m_Forging{this, "m_Forging"};
    Bound<Button> m_Forgingbtn{this, "m_Forging/m_Forgingbtn"};
    Bound<SceneObject> m_ForgingBub{this, "m_Forging/m_ForgingBub"};
    Bound<SceneObject> m_ForgingTip{this, "m_Forging/m_ForgingTip"};
    Bound<Engine::Slider> m_forgingSlider{this, "m_Forging/m_forgingSlider"};
    Bound<Text> m_mlCount{this, "m_Forging/m_mlCount"};
    Bound<SceneObject> m_ForgingRed{this, "m_Forging/m_ForgingRed"};

    Bound<Button> m_Door{this, "m_Door"};
    Bound<Text> m_LevelText{this, "m_Door/m_LevelText"};
    Bound<Image> m_Gkimage{this, "m_Door/m_Gkimage"};
    Bound<Button> m_DoorLock{this, "m_Door/m_DoorLock"};
    // Lies beside m_LjgfPanel, not below it, so hiding that panel leaves this button where it is.
    Bound<Button> m_CollectAd{this, "m_CollectAd"};

    // The paths of this group all start here, so hiding this one object takes both collect buttons
    // and the lists away with it.
    Bound<SceneObject> m_DesPanel{this, "m_DesPanel"};
    Bound<Button> m_CloseDetail{this, "m_DesPanel/m_CloseDetail"};
    Bound<SceneObject> m_RewardDesContent{this, "m_DesPanel/m_RewardDesContent"};
    Bound<SceneObject> m_RewardContent{this, "m_DesPanel/m_RewardContent"};
    Bound<SceneObject> m_RewardNull{this, "m_DesPanel/m_RewardNull"};
    Bound<Text> m_upmaxtime{this, "m_DesPanel/m_upmaxtime"};
    Bound<Button> m_Collect{this, "m_DesPanel/m_Collect"};
    Bound<SceneObject> m_CollectButtonGrey{this, "m_DesPanel/m_Collect/m_CollectButtonGrey"};
    Bound<SceneObject> m_CollectRed{this, "m_DesPanel/m_Collect/m_CollectRed"};
    Bound<Button> m_CollectQk{this, "m_DesPanel/m_CollectQk"};
    Bound<SceneObject> m_CollectQkRed{this, "m_DesPanel/m_CollectQk/m_CollectQkRed"};

    Bound<SceneObject> m_CityLvUpPanel{this, "m_CityLvUpPanel"};
    Bound<Button> m_CloseLvUp{this, "m_CityLvUpPanel/m_CloseLvUp"};
    Bound<Text> m_MainDesLv{this, "m_CityLvUpPanel/m_MainDesLv"};
    Bound<Text> m_EffectText{this, "m_CityLvUpPanel/m_EffectText"};
    Bound<Text> m_AllEffectText{this, "m_CityLvUpPanel/m_AllEffectText"};
    Bound<Text> m_AllEffectText2{this, "m_CityLvUpPanel/m_AllEffectText2"};
    // The string counts and not the member's name: this node has no m_ in the template.
    Bound<SceneObject> m_Costs{this, "m_CityLvUpPanel/Costs"};
    Bound<SceneObject> m_Panel{this, "m_CityLvUpPanel/m_Panel"};
    Bound<Button> m_Lvup{this, "m_CityLvUpPanel/m_Lvup"};
    Bound<SceneObject> m_LvupButtonGrey{this, "m_CityLvUpPanel/m_Lvup/m_LvupButtonGrey"};
    Bound<Text> m_Text{this, "m_CityLvUpPanel/m_Lvup/m_Text"};
    Bound<SceneObject> m_LvupRed{this, "m_CityLvUpPanel/m_Lvup/m_LvupRed"};

    // UpPanel has no member of its own; its children are reached by their full paths.
    Bound<Text> m_DiamondNum{this, "UpPanel/m_DiamondNum"};
    Bound<Button> m_DiamondIcon{this, "UpPanel/m_DiamondIcon"};
    Bound<Text> m_CoinNum{this, "UpPanel/m_CoinNum"};
    Bound<Button> m_CoinIcon{this, "UpPanel/m_CoinIcon"};
    Bound<Text> m_201Num{this, "UpPanel/m_201Num"};
    Bound<Button> m_StoneIcon{this, "UpPanel/m_StoneIcon"};
    Bound<Text> m_WoodNum{this, "UpPanel/m_WoodNum"};
    Bound<Button> m_return{this, "UpPanel/m_return"};
};

}  // namespace VK_UI
