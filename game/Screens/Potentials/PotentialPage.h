#pragma once

#include "game/Account/Data/AccountRecords.h"
#include "game/Screens/UIFormBase.h"

class PotentialConfig;
class PotentialGroupConfig;
namespace Msg {
class C2SSelectPotential;
}

namespace VK_UI {

// A hero or a soldier with his potentials, and what sets the two apart here.
struct PotentialOwner {
    // Nobody for those that the player doesn't have.
    static PotentialOwner Find(int32_t unit);

    int32_t Id = 0;
    VK_Base::Data::PotentialMap Potentials;  // by place: what he has -> what he is offered for it, or 0
    Rank LineUp = Rank::Default;             // whose bonus his level gives
    Rank Price = Rank::Default;              // of a refreshment
    bool IsInLineUp = false;
    std::function<bool(const PotentialConfig& place)> IsOpen;
    std::function<std::string(const PotentialConfig& place)> OpensWith;  // in words
};

// A page of the hero's screen and of the soldier's. It shows the places for potentials, opens new ones, and draws
// another potential for one of them.
class PotentialPage final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // Of another unit, the first place is chosen.
    void Show(int32_t unit);
    // One that was offered earlier, and waits. He has paid for it, so it comes before all else. False for none.
    bool OfferWaiting();

private:
    struct Place {
        Place(PotentialPage* page, const std::string& node)
            : Choose(page, node + "/choose"),
              Icon(page, node + "/icon"),
              Button(page, node + "/icon"),
              Lock(page, node + "/lock"),
              Open(page, node + "/lockopen"),
              Name(page, node + "/name"),
              Unlock(page, node + "/Unlock") {}
        Bound<SceneObject> Choose;
        Bound<Image> Icon;
        Bound<Engine::Button> Button;
        Bound<SceneObject> Lock;
        Bound<Engine::Button> Open;
        Bound<Text> Name;
        Bound<SceneObject> Unlock;  // lights up
    };
    void ShowPlace(size_t index);
    void ShowLine();
    void ShowAll();
    void Choose(size_t index);
    void ShowDetail(size_t index);
    Task<> OpenPlaces(size_t pressed);
    Task<> Refresh(size_t index);

    PotentialOwner mOwner;
    size_t m_chosen = 0;
    int32_t m_listed = 0;  // whose possible potentials are listed

    Place m_places[5] = {{this, "m_allPotent/m_potential1"},
                         {this, "m_allPotent/m_potential2"},
                         {this, "m_allPotent/m_potential3"},
                         {this, "m_allPotent/m_potential4"},
                         {this, "m_allPotent/m_potential5"}};
    // His level in the line-up.
    Engine::BoundList<SceneObject> m_Mark{this, "m_Line/m_Mark{0}", 1, 5};
    Bound<Text> m_Level{this, "m_Line/m_Level"};
    Bound<Text> m_effect{this, "m_Line/m_effect"};
    Bound<Button> m_lineupRule{this, "m_Line/m_lineupRule"};
    // The chosen place
    Bound<SceneObject> m_PotentialPanel{this, "m_PotentialPanel"};
    Bound<Image> m_Icon{this, "m_PotentialPanel/m_Icon"};
    Bound<Text> m_Name{this, "m_PotentialPanel/m_Name"};
    Bound<Text> m_Des{this, "m_PotentialPanel/m_Des"};
    Bound<SceneObject> m_itemIcon{this, "m_PotentialPanel/m_itemIcon"};
    Bound<Button> m_Refresh{this, "m_PotentialPanel/m_Refresh"};
    Bound<Text> m_updatenum{this, "m_PotentialPanel/m_updatenum"};
    Bound<SceneObject> m_LockPanel{this, "m_LockPanel"};
    Bound<Text> m_Condition{this, "m_LockPanel/m_Condition"};
    // All that he can get
    Bound<Button> m_Odd{this, "m_Odd"};
    Bound<SceneObject> m_PotentialDetail{this, "m_PotentialDetail"};
    Bound<Button> m_ClosePotential{this, "m_PotentialDetail/m_ClosePotential"};
    struct Section {
        ::Rank Of;
        Bound<SceneObject> List;
    };
    Section m_sections[6] = {{Rank::Myth, {this, "m_PotentialDetail/m_PotentialMyth"}},
                             {Rank::Legend, {this, "m_PotentialDetail/m_PotentialLegend"}},
                             {Rank::Epic, {this, "m_PotentialDetail/m_PotentialEpic"}},
                             {Rank::Rare, {this, "m_PotentialDetail/m_PotentialRare"}},
                             {Rank::Fine, {this, "m_PotentialDetail/m_PotentialFine"}},
                             {Rank::Common, {this, "m_PotentialDetail/m_PotentialCommon"}}};
};

// One of those that a unit can get. Opened with the row.
class PotentialSmallUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Button> m_Button{this, "m_Icon"};
    Bound<Text> m_Name{this, "m_Name"};
};

// The old potential and the new one: the player has to choose.
class PotentialChangeUIForm final : public UIFormBase {
public:
    struct Offered {
        int32_t Unit = 0, Old = 0, New = 0;
    };
    void OnInit(const Value& userdata) override;

private:
    Task<> Choose(Msg::C2SSelectPotential request);

    struct Side {
        Side(PotentialChangeUIForm* form, const std::string& which)
            : Icon(form, "m_" + which + "Icon"),
              Name(form, "m_" + which + "Name"),
              Quality(form, "m_" + which + "Rank"),
              Des(form, "m_" + which + "Des"),
              Take(form, which == "New" ? "m_ChangeBtn" : "m_CancelBtn") {}
        Bound<Image> Icon;
        Bound<Text> Name, Quality, Des;
        Bound<Button> Take;
    };
    Side m_old{this, "Old"}, m_new{this, "New"};
};

}  // namespace VK_UI
