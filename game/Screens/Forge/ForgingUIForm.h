/*
 * Holds the state of the forge screen and binds it to the nodes of its template. The level and the
 * extra crystal are kept as plain numbers, while class and part stay in their two button lists;
 * Chosen joins all four into a Choice. A Choice can price itself and is what Forge works from,
 * both for a new piece and for a repeat through ForgeAgain.
 */
#pragma once

#include "engine/UI/Dropdown.h"
#include "game/Screens/Forge/EquipProbabilityUIGroup.h"
#include "game/Screens/Forge/ForgingChoices.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI {

// The forge of the city makes equipment of crystals: of a class, a part and a level that the player chooses. Blue or
// gold crystals make it rarer.
class ForgingUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    Task<> ForgeAgain() { return Forge(m_last); }  // with the same choices
    // Its tutorial waits until there are enough crystals.
    Ref<Button> GetGuideButton(const std::string& memberName) override;

private:
    using Crystals = EquipmentMythConfig::Crystals;

    // A snapshot of the four picks, free of any control. Crystal doesn't enter the price: Price
    // gives the amounts of all the crystals, and the caller decides which of them apply.
    struct Choice {
        int32_t Level = 1;
        VK_Base::Occupation For = VK_Base::Occupation::Null;
        EquipmentPart Part = EquipmentPart::All;
        int32_t Crystal = 0;
        Crystals Price() const { return EquipmentMythConfig::ForgingPrice(Level, For, Part); }
    };
    // A crystal that may be added.
    struct Extra {
        // Builds the node names from two suffixes, as the template numbers some nodes and tags
        // others. "1" and "Xc" give m_materialIcon1, m_materialSelect1, m_materialXcSpend and
        // m_materialXcCurrent.
        Extra(ForgingUIForm* form, int32_t item, int32_t Crystals::*price, const std::string& number,
              const std::string& tag)
            : Item(item),
              Price(price),
              Icon(form, "m_materialIcon" + number),
              IconButton(form, "m_materialIcon" + number),
              Name(form, "m_materialName" + number),
              Spend(form, "m_material" + tag + "Spend"),
              Current(form, "m_material" + tag + "Current"),
              Select(form, "m_materialSelect" + number) {}
        int32_t Item;
        // Says which field of a price belongs to this crystal; read as price.*extra.Price.
        int32_t Crystals::*Price;
        Bound<Image> Icon;
        // The same node as Icon, bound a second time for its button.
        Bound<Button> IconButton;
        Bound<Text> Name, Spend, Current;
        Bound<Engine::Toggle> Select;
    };

    void ChangeLevel(int index);
    void ChangeMaterial();
    void RefreshData();
    void ShowPreview();
    Choice Chosen() const;
    Task<> Forge(Choice choice);

    // currentMaterial is the item id of the added crystal, or 0 for none.
    int32_t currentLevel = 1, currentMaterial = 0;
    // Default until a first piece has been made, so ForgeAgain has a meaning only after that.
    Choice m_last;  // for the last piece

    Panel<EquipProbabilityUIGroup> m_Probability{this, "probabilityArea/EquipProbabilityUIGroup"};
    Bound<Button> m_back{this, "m_back"};
    Panel<ItemPurse> m_Magic{this, "m_Magic"};
    // Written once, when the form opens: a slash and the limit from the row of the city's level.
    Bound<Text> m_MagicLimit{this, "m_Magic/m_MagicLimit"};
    Panel<ItemPurse> m_Stars{this, "m_Stars"}, m_Sun{this, "m_Sun"};
    Bound<ForgingOccController> m_occList{this, "m_occList"};
    Bound<ForgingItemController> m_itemPartList{this, "m_itemPartList"};
    Bound<Engine::Dropdown> m_Dropdown{this, "m_Dropdown"};
    Bound<Text> m_des{this, "m_des"};

    Bound<Button> m_materialSelect{this, "m_materialSelect"};
    Bound<SceneObject> m_addIcon{this, "m_materialSelect/m_addIcon"};
    Bound<SceneObject> m_addIcongreen{this, "m_materialSelect/m_addIcongreen"};  // the player has both
    Bound<Image> m_selectdMaterialIcon{this, "m_materialSelect/m_selectdMaterialIcon"};
    // Opened and closed by m_materialSelect, which flips its present state.
    Bound<SceneObject> m_materialList{this, "m_materialList"};
    // The order matters to ChangeMaterial: of two toggles that are on, the later entry counts.
    Extra m_extras[2] = {{this, ItemId::BlueCrystal, &Crystals::Blue, "1", "Xc"},
                         {this, ItemId::GoldCrystal, &Crystals::Gold, "2", "Yy"}};

    Bound<Image> m_Preview{this, "m_Preview"};  // what it may become
    Bound<Image> m_LVlIcon{this, "m_Preview/m_LVlIcon"};
    Bound<Text> m_materialMlSpend{this, "m_materialMlSpend"};
    Bound<Text> m_materialMlCurrent{this, "m_materialMlCurrent"};
    Bound<Button> m_forging{this, "m_forging"};
    Bound<Button> m_showProbability{this, "m_showProbability"};
    Bound<Button> m_rule{this, "m_rule"};
    Bound<SceneObject> m_RulePanel{this, "m_RulePanel"};
    Bound<Button> m_CloseRulePanel{this, "m_RulePanel/m_CloseRulePanel"};
};

}  // namespace VK_UI
