/*
 * Declares the screen where the player browses soldiers and raises them, together with its
 * attribute page. The screen owns four tabbed pages, a star list and a task list, and finds their
 * objects by path through Bound and Panel members. StarPage and SoulSealPage are handed a
 * soldier's id through Show, while the attribute page takes his config row.
 */
#pragma once

#include "engine/UI/Dropdown.h"
#include "game/Account/Data/AttributeDetail.h"
#include "game/Screens/Heroes/UnitScreen.h"
#include "game/Screens/Potentials/PotentialPage.h"
#include "game/Screens/Soldiers/SoulSeals.h"
#include "game/Screens/Soldiers/StarPage.h"
#include "game/Screens/Widgets/AttributePage.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Ids.h"

class SoldierConfig;

namespace VK_UI {

class CitySoldierUIItem;
class ItemPurse;

class SoldierAttributePage final : public AttributePage<VK_Base::SoldierAttributeDetail> {
public:
    SoldierAttributePage();
    void ShowSoldier(const SoldierConfig& soldier);

private:
    // The size is left open and comes from the definition outside the class, so rows can be added
    // there without touching this header.
    static const Shown Values[];
    Bound<Text> m_SummonWay{this, "m_SummonWay"};
};

// The player looks through his soldiers and makes them stronger.
class SoldierUIform final : public UnitScreen {
public:
    void OnInit(const Value& userdata) override;

private:
    // The order matches the entries of m_tabs: Star is 0 and stands for the first tab, SoulSeal is
    // 3 and stands for the fourth. Change both lists together.
    enum Page { Star, Attribute, Potential, SoulSeal };
    void WireButtons();
    // Those of a class, or all. The first one shows.
    void LoadChoosePage(VK_Base::Occupation occupation);
    void Select(int32_t soldier);
    void Step(int32_t by);
    void Reload();
    void ReloadSoon();
    void ShowSkills(int32_t soldier);
    void ShowWeight(int32_t soldier);
    Task<> SwitchWeight();
    void ShowCounts();
    void ShowReds();
    void StarWasRaised(int32_t soldier);
    void StartGuide();

    int32_t mCurrent = 0;
    std::vector<int32_t> m_listed;
    Ref<AI::Timer> m_reload;

    // --- Soldiers
    Bound<Engine::ScrollView> m_Soldiers{this, "Soldiers"};
    Bound<Engine::Dropdown> m_Dropdown{this, "m_Dropdown"};
    Bound<Button> m_Ban{this, "m_Ban"};
    Bound<Button> m_LeftArrow{this, "m_LeftArrow"};
    Bound<Button> m_RightArrow{this, "m_RightArrow"};

    // --- The one who shows
    Bound<Text> m_Ocptext{this, "m_Ocptext"};  // his class
    Bound<Image> m_Rankimg{this, "m_Rankimg"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<SceneObject> m_AidSkill{this, "m_AidSkill"};
    Bound<Image> m_AidSkillIcon{this, "m_AidSkill/m_AidSkillIcon"};
    // Shares its path with m_AidSkillIcon: one object carries both the Image and the Button, so
    // renaming it means changing both lines.
    Bound<Button> m_AidSkillButton{this, "m_AidSkill/m_AidSkillIcon"};
    Bound<SceneObject> m_Aidlock{this, "m_AidSkill/m_Aidlock"};
    // Whether his cards come more often in battle
    Bound<SceneObject> m_BattleUP{this, "m_BattleUP"};
    Bound<Button> m_StarUp{this, "m_BattleUP/m_StarUp"};
    Bound<SceneObject> m_On{this, "m_BattleUP/m_StarUp/m_On"};
    Bound<Button> m_lock{this, "m_BattleUP/m_lock"};

    // --- Above
    struct Purse {
        int32_t Item;
        // Purse has no constructor, so m_purses fills it by position: the item id first, then the
        // owner and path for this panel.
        Panel<ItemPurse> Count;
    };
    Purse m_purses[4] = {{ItemId::RareReforging, {this, "m_RareStone"}},
                         {ItemId::EpicReforging, {this, "m_EpicStone"}},
                         {ItemId::LegendReforging, {this, "m_LegendStone"}},
                         {ItemId::SoulInk, {this, "m_HunYin"}}};

    // --- Pages
    Tabs m_tabs{this,
                {{"m_StarToggle", "m_StarChosen", "m_StarPage", "m_StarRed"},
                 {"m_AttributeToggle", "m_AttributeChosen", "m_AttributePage", "m_AttributeRed"},
                 {"m_PotentialToggle", "m_PotentialChosen", "m_PotentialPage", "m_PotentialRed"},
                 {"m_HunYinToggle", "m_HunYinChosen", "m_HunYinPanel", "m_HunYinRed"}}};
    Bound<Button> m_HunYinLock{this, "m_HunYinLock"};
    // This panel and the three after it bind the objects that m_tabs names as its pages, so a
    // renamed page has to change in both places.
    Panel<StarPage> m_StarPage{this, "m_StarPage"};
    Panel<SoldierAttributePage> m_AttributePage{this, "m_AttributePage"};
    Panel<PotentialPage> m_PotentialPage{this, "m_PotentialPage"};
    Panel<SoulSealPage> m_HunYinPanel{this, "m_HunYinPanel"};
    Bound<Button> m_StarAttribute{this, "m_StarAttribute"};
    Bound<Button> m_openStarUp{this, "m_openStarUp"};
    // Hides itself in OnInit. Open with a soldier's id shows it at the page that fits his stars.
    Panel<StarListUIGroup> m_StarUIGroup{this, "m_StarUIGroup"};
    Bound<Button> m_StarTaskDetail{this, "m_StarTaskDetail"};
    Panel<StarTaskUIGroup> m_Tasks{this, "StarTaskUIGroup"};
    Bound<Button> m_lineup{this, "m_lineup"};

    Bound<Button> m_StarUpGuide{this, "m_StarUpGuide"};

    // --- A new place for a potential: does he go there?
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Button> m_CancelBtn{this, "m_Tip/m_CancelBtn"};
    Bound<Button> m_OK{this, "m_Tip/m_OK"};
};

}  // namespace VK_UI
