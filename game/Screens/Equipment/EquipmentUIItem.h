#pragma once

#include "game/Screens/Equipment/GearColumn.h"
#include "game/Screens/Equipment/MythPanel.h"

namespace VK_UI {

// A piece of equipment or a relic in detail. Opened with a piece alone it only shows that; with a hero, as
// pair(piece, heroId), the player compares it with what the hero wears, puts it on, takes it off or sells it.
class EquipmentUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // The one in which he has asked for a change, or that of the same piece if he has closed that since. Another one
    // only compares anew.
    static Ref<EquipmentUIItem> After(const UIFormBase& asked, uint64_t onlyId);

private:
    // The right column shows the piece, the left one what the hero wears in its place.
    struct Column {
        Column(EquipmentUIItem* form, const std::string& node, const std::string& l);
        GearColumn* operator->() const { return m_Piece.operator->(); }
        Panel<GearColumn> m_Piece;
        Bound<Button> m_Close, m_MythBtn, m_RelicWashBtn;
        Bound<Text> m_RelicWashCoinNumber;
    };

    template <class Piece>
    bool Show(const Value& userdata);
    template <class Piece>
    void ShowWith(const std::shared_ptr<Piece>& piece, int32_t heroId);
    template <class Piece>
    void Fill(Column& column, const std::shared_ptr<Piece>& piece, bool isMine);
    void OfferRefining(Column& column, const std::shared_ptr<VK_Base::Data::RelicEquipmentInfo>& relic);
    template <class Piece>
    void OfferWearing(const std::shared_ptr<Piece>& piece, int32_t heroId);
    void OfferSale(const VK_Base::Data::EquipmentInfo& piece);
    Task<> SellItem(uint64_t onlyId);
    Task<> CloseAfter(Task<bool> change, uint64_t onlyId);
    void ShowGuide(const VK_Base::Data::EquipmentInfo& piece);

    Value m_shown;
    uint64_t m_onlyId = 0;  // of that piece; beside it stands what he wears
    Column m_right{this, "m_Choose", ""}, m_left{this, "m_Equip", "L"};
    Panel<MythPanel> m_MythPanel{this, "m_MythPanel"};
    Bound<Button> m_db{this, "m_db"};
    Bound<SceneObject> m_BigPanel{this, "m_BigPanel"};
    Bound<Image> m_change{this, "m_change"};  // between both columns
    Bound<Button> m_onBtn{this, "m_onBtn"};
    Bound<Button> m_offBtn{this, "m_offBtn"};
    Bound<Text> m_wrongOcp{this, "m_wrongOcp"};
    Bound<SceneObject> m_SellArea{this, "m_SellArea"};
    Bound<Button> m_sellBtn{this, "m_sellBtn"};
    Bound<Image> m_priceItemIcon{this, "m_priceItemIcon"};
    Bound<Text> m_price{this, "m_price"};
    Bound<Text> m_other{this, "m_other"};  // somebody wears it
    // Before something mythic is sold.
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Button> m_shuttip{this, "m_Tip/m_shuttip"};
    Bound<Button> m_CloseTips{this, "m_Tip/m_CloseTips"};
    Bound<Button> m_LButtonsell{this, "m_Tip/m_LButtonsell"};
    Bound<Button> m_RButtonlsell{this, "m_Tip/m_RButtonlsell"};
    Bound<SceneObject> m_EquipmentUIItemGuide{this, "m_EquipmentUIItemGuide"};
    Bound<Button> m_equipEnd{this, "m_EquipmentUIItemGuide/m_equipEnd"};
};

}  // namespace VK_UI
