/*
 * Lays out the temple form as data: wings, pages and tabs that the code looks up instead of
 * branching on each type. A Wing is a panel with its progress text and activation button; a Page
 * says which wing it stands in, how many rows it shows at once and which Fill makes its items. The
 * chosen tab in m_tabs selects the Page, and that leads to everything else. The page number and
 * the three equipment filters are the only state kept for the list.
 */
#pragma once

#include "engine/UI/Dropdown.h"
#include "engine/UI/Slider.h"
#include "game/Screens/Temple/TempleItems.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"

namespace VK_UI {

// The temple, page by page, with the bar of rewards for all that has been put there. Heroes and soldiers have pages of
// their own, the others stand in the handbook. Opened with "OpenAll" it begins with that.
class TempleUIForm final : public UIFormBase, public TempleUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void ShowLeftRed(PageType type, bool show);

private:
    // What holds one page or several.
    struct Wing {
        // Paths are built from the names: "m_HeroPanel" and "m_GetAllHero" give
        // "m_HeroPanel/m_GetAllHero" for the button and the same with "_Grey" for its grey twin.
        Wing(TempleUIForm* form, const std::string& panel, const std::string& all)
            : Panel(form, panel),
              Progress(form, panel + "/m_Progress"),
              All(form, panel + "/" + all),
              AllGrey(form, panel + "/" + all + "_Grey") {}
        Bound<SceneObject> Panel;
        Bound<Text> Progress;
        Bound<Button> All;
        Bound<SceneObject> AllGrey;
    };
    struct Page {
        using Filling = void (TempleUIForm::*)(const Page& page, const std::vector<Row>& rows);
        // The name "Luck" gives the list "m_LuckScroll/List", inside the scroll that m_tabs names
        // for the same type, so both must agree.
        Page(TempleUIForm* form, PageType type, const std::string& name, Wing& wing, size_t size, Filling fill)
            : Type(type), In(wing), Size(size), Fill(fill), List(form, "m_" + name + "Scroll/List") {}
        PageType Type;
        // A reference to a member of the same form, shared by the six handbook pages.
        // LoadIllustrated compares its address to tell whether the handbook is open.
        Wing& In;
        size_t Size;  // how many things it shows at once
        Filling Fill;
        Bound<SceneObject> List;
    };
    // Item is what gets created for a row, Record what it is opened with.
    template <class Item, class Record>
    void Fill(const Page& page, const std::vector<Row>& rows);

    FreeTask<> Load(bool wholeBook);
    // Takes a page number from 1 up; one out of range is moved to the nearest page.
    void LoadIllustrated(size_t number);
    void UpdateAll();
    Task<> ActivateAll();
    static void TipUpText();
    void UpdataBar();
    // Takes the step counted from 1.
    Task<> TackBar(int32_t step);
    void ChooseType(const Ref<Engine::Dropdown>& choice, const std::vector<std::string>& options, int32_t& chosen);
    bool IsWanted(Row row) const;
    const Page& Current() const;

    // Both count from 1. LoadIllustrated sets them together and keeps the current page within the
    // last.
    size_t mCurrentPage = 1, mMaxPage = 1;
    // The choice of equipment, as the lists number it.
    int32_t mCurrentEquipType = static_cast<int32_t>(EquipmentPart::All), mCurrentEquipPro = 0, mCurrentRank = 0;

    Wing m_HeroPanel{this, "m_HeroPanel", "m_GetAllHero"};
    Wing m_SoldierPanel{this, "m_SoldierPanel", "m_GetAllSoldier"};
    Wing m_AllPanel{this, "m_AllPanel", "m_ActiveAll"};
    // Puts all rows on one page, for the wings without page buttons. It is below the limit of
    // size_t, so adding a row count when the pages are worked out can't wrap around.
    static constexpr size_t Endless = std::numeric_limits<int32_t>::max();
    // Each type has to go with the record of its own config class: a wrong pair still compiles, as
    // Fill casts from the common base, but its items would read a row as something else. A new
    // type needs an entry both here and in m_tabs.
    Page m_Pages[8] = {
        {this, PageType::eHero, "Hero", m_HeroPanel, Endless,
         &TempleUIForm::Fill<TempleHeroItem, TempleHeroItem::HeroData>},
        {this, PageType::eSoldier, "Soldier", m_SoldierPanel, Endless,
         &TempleUIForm::Fill<CitySoldierUIItem, CitySoldierUIItem::TempleSoldierData>},
        {this, PageType::eLuck, "Luck", m_AllPanel, 12,
         &TempleUIForm::Fill<TemplePotentialUIItem, TemplePotentialUIItem::LuckData>},
        {this, PageType::eEquip, "Equipment", m_AllPanel, 10,
         &TempleUIForm::Fill<TempleEquipUIItem, TempleEquipUIItem::EquipData>},
        {this, PageType::eQianNeng, "Potential", m_AllPanel, 10,
         &TempleUIForm::Fill<TempleEquipUIItem, TempleEquipUIItem::QianNengConfig>},
        {this, PageType::eHead, "Head", m_AllPanel, 10,
         &TempleUIForm::Fill<TempleEquipUIItem, TempleEquipUIItem::HeadData>},
        {this, PageType::eFrame, "Frame", m_AllPanel, 10,
         &TempleUIForm::Fill<TempleEquipUIItem, TempleEquipUIItem::FrameData>},
        {this, PageType::eTitle, "Title", m_AllPanel, 12,
         &TempleUIForm::Fill<TemplePotentialUIItem, TemplePotentialUIItem::TitleData>},
    };
    // For each type its button, the mark of the chosen one, its scroll and its red dot.
    PageTabs<PageType> m_tabs{
        this,
        {{PageType::eHero, {"m_Hero", "m_HeroChoose", "m_HeroScroll", "m_HeroRed"}},
         {PageType::eSoldier, {"m_Soldier", "m_SoldierChoose", "m_SoldierScroll", "m_SoldierRed"}},
         {PageType::eLuck, {"m_Luck", "m_chooseLuck", "m_LuckScroll", "m_LuckRed"}},
         {PageType::eEquip, {"m_Equipment", "m_chooseEquipment", "m_EquipmentScroll", "m_EquipmentRed"}},
         {PageType::eQianNeng, {"m_Potential", "m_choosePotential", "m_PotentialScroll", "m_PotentialRed"}},
         {PageType::eHead, {"m_Head", "m_chooseHead", "m_HeadScroll", "m_HeadRed"}},
         {PageType::eFrame, {"m_Frame", "m_chooseFrame", "m_FrameScroll", "m_FrameRed"}},
         {PageType::eTitle, {"m_Title", "m_chooseTitle", "m_TitleScroll", "m_TitleRed"}}}};
    // The handbook has six of them.
    Bound<Button> m_All{this, "m_All"};
    Bound<SceneObject> m_AllChoose{this, "m_AllChoose"};
    // The dot for eMap, which has no tab of its own; ShowLeftRed switches it directly.
    Bound<SceneObject> m_AllRed{this, "m_AllRed"};

    Bound<Button> m_return{this, "m_return"};
    Bound<Button> m_Attribute{this, "m_Attribute"};
    Panel<ItemPurse> m_Coins{this, "m_Coins"};
    Panel<ItemPurse> m_Diamonds{this, "m_Diamonds"};
    // Steps back one page, while m_NextPage steps forward. Both lie in m_AllPanel, so heroes and
    // soldiers have none.
    Bound<Button> m_LastPage{this, "m_AllPanel/m_LastPage"};
    Bound<Button> m_NextPage{this, "m_AllPanel/m_NextPage"};
    Bound<Text> m_CurrentPage{this, "m_AllPanel/m_CurrentPage"};
    Bound<Text> m_allPage{this, "m_AllPanel/m_allPage"};
    // Holds the three dropdowns and is shown for equipment alone. Their choices stay in the form
    // while other tabs are open.
    Bound<SceneObject> m_Choices{this, "m_AllPanel/m_Choices"};
    Bound<Engine::Dropdown> m_PosDropdown{this, "m_AllPanel/m_Choices/m_PosDropdown"};
    Bound<Engine::Dropdown> m_OcpDropdown{this, "m_AllPanel/m_Choices/m_OcpDropdown"};
    Bound<Engine::Dropdown> m_RankDropdown{this, "m_AllPanel/m_Choices/m_RankDropdown"};
    Bound<Text> m_AllProgress{this, "m_AllProgress"};
    Bound<Engine::Slider> m_Slider{this, "m_Slider"};
    Bound<SceneObject> m_Reward{this, "m_Reward"};
};

}  // namespace VK_UI
