/*
 * Declares the screen of the player's heroes, which adds tabs with pages, purses and the
 * tutorial's fingers to the frame that UnitScreen gives. Its controls are bound to nodes of the
 * form by their paths, so a path here and the node in the form have to agree. The private methods
 * fall into three groups: those that list and show heroes, those that refresh counts and dots, and
 * those that lead through the tutorial.
 */
#pragma once

#include "game/Account/State/HeroState.h"
#include "game/Screens/Heroes/GearPage.h"
#include "game/Screens/Heroes/HeroPages.h"
#include "game/Screens/Heroes/UnitScreen.h"
#include "game/Screens/Potentials/PotentialPage.h"
#include "game/Screens/Widgets/Choice.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI {

// The player looks through his heroes, picks one and makes him stronger. Bonuses are those of the one who shows
// meanwhile; who leads stays the same until the player chooses another one.
class HeroUIform final : public UnitScreen, public HeroUIformState {
public:
    // Also reports new equipment as looked at, so opening the screen changes more than the view.
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

    // A talent waits for the player.
    static bool ShowTalentRed();
    static bool HasTalentsToShow();  // he can learn one, and has never seen them

private:
    // The values are indexes into m_tabs, so their order must be that of its rows: Relic is 3 and
    // stands for the fourth row. A page added in one place only would put dots and guides on the
    // wrong tabs.
    enum Page { Equipment, Attribute, Potential, Relic, ExcWeapon };
    void WireButtons();
    void StartGuides();
    void TalentGuide();
    void SkillGuide();
    void ToBattle3();
    Task<> OpenTalentPanel();

    void ListHeroes();
    void Select(int32_t heroId);
    void ShowHero(int32_t heroId);
    void Reload();
    void ShowSkills(int32_t heroId);
    void ShowCounts();
    void ShowReds();
    void Speak() const;

    // Holds the select image of each card under the id of its hero.
    Choice<int32_t> m_choice;

    // --- Heroes
    Bound<Button> m_Choose{this, "m_Choose"};
    // Lit when any hero of the player, not just the one who shows, has equipment to put on or free
    // potential.
    Bound<SceneObject> m_HeroRed{this, "m_HeroRed"};

    // Shows the hero's names; his profession is told by the picture m_Ocpimg.
    Bound<Text> m_Ocptext{this, "m_Ocptext"};

    // --- Above
    struct Purse {
        // Takes the form because both controls have to be bound to it, just like its direct
        // members.
        Purse(HeroUIform* form, int32_t item, const std::string& count, const std::string& icon)
            : Item(item), Count(form, count), Icon(form, icon) {}
        // The item whose number Count shows and whose description a press on Icon opens.
        int32_t Item;
        Bound<Text> Count;
        Bound<Button> Icon;
    };
    Purse m_purses[3] = {{this, ItemId::ChampionReforging, "m_HeroStoneNum", "m_HeroStoneIcon"},
                         {this, ItemId::MythStone, "m_UpStoneNum", "m_UpStoneIcon"},
                         {this, ItemId::Copper, "m_CoinNum", "m_CoinIcon"}};
    // Shows only when the talents are open.
    Bound<Button> m_Talent{this, "m_Talent"};
    Bound<SceneObject> m_TalentRed{this, "m_Talent/m_TalentRed"};

    // --- Pages
    Tabs m_tabs{this,
                {{"m_EquipmentToggle", "m_EquipmentChosen", "m_EquipmentPage", "m_EquipmentRed"},
                 {"m_AttributeToggle", "m_AttributeChosen", "m_AttributePage", "m_AttributeRed"},
                 {"m_PotentialToggle", "m_PotentialChosen", "m_PotentialPage", "m_PotentialRed"},
                 {"m_RelicToggle", "m_RelicChosen", "m_RelicPage", "m_RelicRed"},
                 {"m_ExcWeapon", "m_ExcWeapon/m_Chosen", "m_ExcWeaponPage", "m_ExcWeapon/m_Red"}}};
    // The panels name the same nodes as the third string of their rows in m_tabs, so both have to
    // be renamed together.
    Panel<EquipmentPage> m_EquipmentPage{this, "m_EquipmentPage"};
    Panel<HeroAttributePage> m_AttributePage{this, "m_AttributePage"};
    Panel<PotentialPage> m_PotentialPage{this, "m_PotentialPage"};
    Panel<RelicPage> m_RelicPage{this, "m_RelicPage"};
    Panel<ExcWeaponPage> m_ExcWeaponPage{this, "m_ExcWeaponPage"};
    Panel<BagUpUIGroup> m_BagUp{this, "BagUpUIGroup"};

    // --- The tutorial's fingers
    Bound<SceneObject> m_HeroUIFormGuide{this, "m_HeroUIFormGuide"};
    // StartGuides hides the fingers by a list of its own; a new one has to be added there, or it
    // could stay lit.
    Bound<SceneObject> m_TurnToTalentUIForm{this, "m_TurnToTalentUIForm"};
    Bound<Button> m_TurnToTalentUIFormGuideButton{this, "m_TurnToTalentUIFormGuideButton"};
    Bound<SceneObject> m_TurnToSkillUIForm{this, "m_TurnToSkillUIForm"};
    // Belongs to SkillGuide: its press hides the finger and presses a skill's icon.
    Bound<Button> m_EndTalentGuide{this, "m_EndTalentGuide"};
    Bound<SceneObject> m_TurnToHeroChange{this, "m_TurnToHeroChange"};
    Bound<Button> m_TurnToHeroChangeGuideButton{this, "m_TurnToHeroChangeGuideButton"};
    Bound<SceneObject> m_EquipmentGuide{this, "m_EquipmentGuide"};
    // This frame and m_RelicFrame lie under m_EquipmentGuide, so they can be seen only while that
    // one shows.
    Bound<SceneObject> m_EquipmentFrame{this, "m_EquipmentGuide/m_EquipmentFrame"};
    Bound<SceneObject> m_RelicFrame{this, "m_EquipmentGuide/m_RelicFrame"};
    Bound<SceneObject> m_CloseHeroUiFormGuide{this, "m_CloseHeroUiFormGuide"};
};

}  // namespace VK_UI
