#pragma once

#include "engine/UI/ScrollView.h"
#include "game/DuveDez/Config/SerializationConfigBase.h"
#include "game/DuveDez/VK_Base/Data/AccountRecords.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"

namespace VK_UI {

// One special effect of a piece. Opened with the entry.
class EquipmentEntryText final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // Another entry of the same kind: the line shows the sum of both.
    void AddValue(const VK_Base::Data::EquipmentEntry& entry);

private:
    Bound<Text> m_Text{this, "m_Text"};
    int32_t mValue = 0;
};

// A piece of equipment or a relic in detail. Opened with a piece alone it only shows that; with a hero, as
// pair(piece, heroId), the player compares it with what the hero wears, puts it on, takes it off or sells it. The
// answers of the server reach the hero's page, which closes this by the message "CloseEquipmentUIItem".
class EquipmentUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    // The right column shows the piece, the left one (whose nodes end with an L) what the hero wears in its place.
    struct Column {
        Column(EquipmentUIItem* form, const std::string& l, const std::string& scroll);
        double Score = 0;
        uint64_t OnlyId = 0;
        Bound<SceneObject> m_Panel;
        Bound<Text> m_ItemName, m_equipment, m_rank, m_Ocp, m_leveltext, m_level, m_score, m_des;
        Bound<Image> m_Ocpimg, m_Rare, m_Icon, m_greydb, m_spOcc, m_spOccPhoto, m_Imagezx;
        Bound<Engine::ScrollView> m_entryScroll;
        Bound<Button> m_Close, m_RelicWashBtn;
        Bound<Text> m_RelicWashCoinNumber;
        Engine::BoundList<Text> m_attributeText;
    };

    template <class Piece>
    bool Show(const Value& userdata);
    template <class Piece>
    void ShowWith(const std::shared_ptr<Piece>& piece, int32_t heroId);
    template <class Piece>
    void Fill(Column& column, const std::shared_ptr<Piece>& piece);
    void FillAttributes(Column& column, const VK_Base::Data::WornPiece& piece, int32_t baseValues);
    void ShowRelicWash(Column& column, const std::shared_ptr<VK_Base::Data::RelicEquipmentInfo>& relic, ::Rank rank);
    template <class Piece>
    void OfferWearing(const std::shared_ptr<Piece>& piece, int32_t heroId);
    void OfferSale(const VK_Base::Data::EquipmentInfo& piece);
    void SellItem(uint64_t onlyId);
    void Compare();
    void ShowGuide();

    Column mRight{this, "", "m_entryScroll"}, mLeft{this, "L", "m_EntryScrollL"};
    Bound<Button> m_db{this, "m_db"};
    Bound<Image> m_change{this, "m_change"};  // between both columns
    Bound<Image> m_up{this, "m_up"};          // the piece is better than what is worn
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
