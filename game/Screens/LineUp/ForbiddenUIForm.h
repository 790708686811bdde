#pragma once

#include "game/Account/State/HeroState.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace VK_UI {

// Soldiers whom the player keeps out of his battles: places for legends and for epics, of which some are bought.
class ForbiddenUIForm final : public UIFormBase, public ForbiddenUIFormState {
public:
    void OnInit(const Value& userdata) override;

    void UpdatePanel();
    void BuyLock(::Rank rank);  // asks whether to open the next place
    Ref<Button> GetGuideButton(const std::string& memberName) override;

private:
    Task<> Buy(::Rank rank);

    ::Rank m_asked{};  // for whom he is offered a place
    Bound<Button> m_return{this, "UpPanel/m_return"};
    Panel<ItemPurse> m_LegendSeats{this, "UpPanel/m_LegendSeats"};
    Panel<ItemPurse> m_EpicSeats{this, "UpPanel/m_EpicSeats"};
    Bound<SceneObject> m_LegendScroll{this, "m_LegendScroll"};
    Bound<Text> m_LegendNum{this, "m_LegendNum"};
    Bound<SceneObject> m_EpicScroll{this, "m_EpicScroll"};
    Bound<Text> m_EpicNum{this, "m_EpicNum"};
    Bound<SceneObject> m_ForbiddenScroll{this, "m_ForbiddenScroll"};
    Bound<SceneObject> m_Nobody{this, "m_Nobody"};
    Bound<SceneObject> m_UnlockPanel{this, "m_UnlockPanel"};
    Bound<Image> m_icon{this, "m_UnlockPanel/m_icon"};
    Bound<Button> m_confirm{this, "m_UnlockPanel/m_confirm"};
    Bound<Button> m_close{this, "m_UnlockPanel/m_close"};
};

// A place, opened with its BanData. A tap chooses who stands there, or opens the next one.
class ForbiddenSlotUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    bool IsFree() const { return m_isFree; }
    Ref<Button> TheButton() const { return m_add; }

private:
    bool m_isFree = false;
    Bound<Button> m_add{this, "m_add"};
    Bound<Image> m_soldier{this, "m_add/m_soldier"};
    Bound<Button> m_lock{this, "m_lock"};
    Bound<Text> m_name{this, "m_name"};
};

// One who stays at home, opened with his id.
class ForbiddenSoldierUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_db{this, "m_db"};
    Bound<Image> m_soldier{this, "Image/m_soldier"};
    Bound<Text> m_name{this, "m_name"};
};

// Chooses who stands in a place, or lets somebody fight again. Opened with the BanData of the place.
class ChooseForbiddenUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> Change(bool ban, int32_t place);

    int32_t mSelect = 0;  // a soldier
    Bound<Button> m_ConfirmButton{this, "m_ConfirmButton"};
    Bound<Button> m_CancelButton{this, "m_CancelButton"};
    Bound<SceneObject> m_HeroListScrollView{this, "m_HeroListScrollView"};
    Bound<SceneObject> m_Nobody{this, "m_Nobody"};
    Bound<Button> m_CloseButton{this, "m_CloseButton"};
};

}  // namespace VK_UI
