#pragma once

#include "engine/UI/Control.h"
#include "game/Account/Data/AccountRecords.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace VK_UI {

// Sells many pieces of equipment at once: the player says which ranks, levels and numbers of effects. What somebody
// wears is never among them.
class EquipSaleUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    using Toggle = Engine::Toggle;
    using Piece = VK_Base::Data::EquipmentInfo;
    std::vector<const Piece*> GetAllNeedSell() const;
    void ShowPrice();
    Task<> Sell();
    std::vector<uint64_t> m_counted;  // those that the price is for, by their onlyId

    // A choice, and what it says; ranks and levels have their words from the text table.
    struct Rarity {
        ::Rank Of;
        Bound<Toggle> Choice;
    };
    Rarity m_Rarities[5] = {{::Rank::Common, {this, "m_NormalToggle"}},
                            {::Rank::Fine, {this, "m_FineToggle"}},
                            {::Rank::Rare, {this, "m_RareToggle"}},
                            {::Rank::Epic, {this, "m_EpicToggle"}},
                            {::Rank::Legend, {this, "m_LegendToggle"}}};
    struct Level {
        int32_t Below;  // the level of the main city
        Bound<Toggle> Choice;
    };
    Level m_Levels[5] = {{0, {this, "m_Toggle"}},
                         {5, {this, "m_Toggle5"}},
                         {10, {this, "m_Toggle10"}},
                         {15, {this, "m_Toggle15"}},
                         {20, {this, "m_Toggle20"}}};
    Bound<Toggle> m_Entry0Toggle{this, "m_Entry0Toggle"};
    Bound<Toggle> m_EntrySkillToggle{this, "m_EntrySkillToggle"};  // none that is more than an attribute
    Bound<Toggle> m_Entry1Toggle{this, "m_Entry1Toggle"};
    Bound<Toggle> m_Entry2Toggle{this, "m_Entry2Toggle"};
    Bound<Toggle> m_Entry3Toggle{this, "m_Entry3Toggle"};
    Bound<Button> m_close{this, "m_close"};
    Bound<Button> m_CloseBtn{this, "m_CloseBtn"};
    Bound<Button> m_SaleBtn{this, "m_SaleBtn"};
    Bound<Text> m_count{this, "m_count"};
    Bound<Text> m_price{this, "m_price"};
};

}  // namespace VK_UI
