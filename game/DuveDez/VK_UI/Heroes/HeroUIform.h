/*
 * Declares the screen where the player goes through his heroes: a grid of them, the portrait and
 * skills of the one who shows, three purses above, five tabs with their pages, and the tutorial's
 * fingers. Each bound member ties itself to a node by the path given beside it, so a node renamed
 * in the layout has to be renamed here too. The selection runs through Select and the Show
 * methods, while the tabs go through ChooseToggle. State that outlives one form comes from
 * HeroUIformState.
 */
#pragma once

#include "engine/UI/Layout.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/VK_UI/Heroes/GearPage.h"
#include "game/DuveDez/VK_UI/Heroes/HeroPages.h"
#include "game/DuveDez/VK_UI/State/HeroState.h"

class SpineConfig;

namespace VK_UI {

// The player looks through his heroes, picks one and makes him stronger. The one who shows is the account's current
// hero meanwhile, so that all bonuses are his. Whoever changes him from outside sends "HeroUIformReload".
class HeroUIform final : public UIFormBase, public HeroUIformState {
public:
    bool NeedClearMemory() const override { return true; }
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

    // A talent waits for the player.
    static bool ShowTalentRed();

    // --- Steps of the tutorial; other screens call them by name.
    void CloseEquipmentGuide() { SetShow(m_EquipmentGuide, false); }
    void TalentGuide();
    void SkillGuide();
    void ToBattle3();

private:
    // Pages stands last, so it equals 5 and gives mTabs its length. A new page goes before it,
    // with a row in mTabs at the same position. Tab has no default constructor, so a missing row
    // doesn't compile, but two rows in the wrong order do.
    enum Page { Equipment, Attribute, Potential, Relic, ExcWeapon, Pages };
    void WireButtons();
    void TakeReplies();
    void StartGuides();
    void ChooseToggle(Page page);
    Task<> OpenPotentials();
    void Return();
    Task<> OpenTalentPanel();

    void PreloadFigures();
    void ListHeroes();
    void Select(int32_t heroId);
    void Reload();
    void ReloadSoon();
    void ShowPortrait(int32_t heroId);
    void ShowSkills(int32_t heroId);
    void ShowCounts();
    void ShowReds();
    void Speak() const;

    int32_t mTrueLineupHero = 0;  // he leads again when the player leaves
    std::vector<std::string> mToPreload;
    Ref<AI::Timer> mPreloading;

    // --- Heroes
    Bound<SceneObject> m_SmallView{this, "m_SmallView"};
    Bound<SceneObject> m_BigView{this, "m_BigView"};
    Bound<Button> m_OpenBigView{this, "m_OpenBigView"};
    Bound<Button> m_CloseBigView{this, "m_CloseBigView"};
    Bound<Engine::GridLayout> m_SoldierContent{this, "m_SoldierContent"};
    Bound<Button> m_Choose{this, "m_Choose"};
    Bound<SceneObject> m_HeroRed{this, "m_HeroRed"};

    // --- The one who shows
    Bound<Image> m_Background{this, "m_Background"};
    Bound<SceneObject> m_Character{this, "m_Character"};
    Bound<Image> m_CharacterImg{this, "m_Character/m_CharacterImg"};
    Bound<Image> m_Ocpimg{this, "m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "m_Ocptext"};
    Bound<Engine::ScrollView> m_SkillArea{this, "m_SkillArea"};

    // --- Above
    struct Purse {
        // The text's path comes before the button's. Both are strings, so the compiler won't
        // notice when they are swapped.
        Purse(HeroUIform* form, int32_t item, const std::string& count, const std::string& icon)
            : Item(item), Count(form, count), Icon(form, icon) {}
        int32_t Item;
        Bound<Text> Count;
        Bound<Button> Icon;
    };
    Purse mPurses[3] = {{this, ItemId::ChampionReforging, "m_HeroStoneNum", "m_HeroStoneIcon"},
                        {this, ItemId::MythStone, "m_UpStoneNum", "m_UpStoneIcon"},
                        {this, ItemId::Copper, "m_CoinNum", "m_CoinIcon"}};
    Bound<Button> m_return{this, "m_return"};
    Bound<Button> m_Talent{this, "m_Talent"};
    // Bound through m_Talent, so it has to stay a child of that button in the layout.
    Bound<SceneObject> m_TalentRed{this, "m_Talent/m_TalentRed"};

    // --- Pages
    struct Tab {
        // Four strings in a row: toggle, chosen mark, red dot, page. Only their order tells them
        // apart.
        Tab(HeroUIform* form, const std::string& toggle, const std::string& chosen, const std::string& red,
            const std::string& page)
            : Toggle(form, toggle), Chosen(form, chosen), Red(form, red), Node(form, page) {}
        Bound<Button> Toggle;
        Bound<SceneObject> Chosen, Red, Node;
    };
    // Rows follow the order of Page, so that mTabs[Relic] is the row of the relics. The last row
    // differs from the others: its chosen mark and its dot lie under the toggle itself, not beside
    // it.
    Tab mTabs[Pages] = {
        {this, "m_EquipmentToggle", "m_EquipmentChosen", "m_EquipmentRed", "m_EquipmentPage"},
        {this, "m_AttributeToggle", "m_AttributeChosen", "m_AttributeRed", "m_AttributePage"},
        {this, "m_PotentialToggle", "m_PotentialChosen", "m_PotentialRed", "m_PotentialPage"},
        {this, "m_RelicToggle", "m_RelicChosen", "m_RelicRed", "m_RelicPage"},
        {this, "m_ExcWeapon", "m_ExcWeapon/m_Chosen", "m_ExcWeapon/m_Red", "m_ExcWeaponPage"},
    };
    // The panels sit on the same nodes that mTabs names as pages, so both places have to change
    // together. Potential has a tab but no panel here; OpenPotentials is a task of its own.
    Panel<EquipmentPage> m_EquipmentPage{this, "m_EquipmentPage"};
    Panel<HeroAttributePage> m_AttributePage{this, "m_AttributePage"};
    Panel<RelicPage> m_RelicPage{this, "m_RelicPage"};
    Panel<ExcWeaponPage> m_ExcWeaponPage{this, "m_ExcWeaponPage"};
    Panel<BagUpUIGroup> m_BagUp{this, "BagUpUIGroup"};

    // --- The tutorial's fingers
    Bound<SceneObject> m_HeroUIFormGuide{this, "m_HeroUIFormGuide"};
    Bound<SceneObject> m_TurnToTalentUIForm{this, "m_TurnToTalentUIForm"};
    Bound<Button> m_TurnToTalentUIFormGuideButton{this, "m_TurnToTalentUIFormGuideButton"};
    Bound<SceneObject> m_TurnToSkillUIForm{this, "m_TurnToSkillUIForm"};
    Bound<Button> m_EndTalentGuide{this, "m_EndTalentGuide"};
    Bound<SceneObject> m_TurnToHeroChange{this, "m_TurnToHeroChange"};
    Bound<Button> m_TurnToHeroChangeGuideButton{this, "m_TurnToHeroChangeGuideButton"};
    Bound<SceneObject> m_EquipmentGuide{this, "m_EquipmentGuide"};
    Bound<SceneObject> m_CloseHeroUiFormGuide{this, "m_CloseHeroUiFormGuide"};
};

}  // namespace VK_UI
