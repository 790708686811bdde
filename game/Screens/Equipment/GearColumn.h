#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Account/Data/AccountRecords.h"
#include "game/Screens/UIFormBase.h"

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

// A piece of equipment or a relic with all that is to be known of it: the part "GearColumn" of templates. Screens put
// their buttons below it.
class GearColumn final : public UIFormBase {
public:
    template <class Piece>
    void Fill(const Piece& piece);
    // How it does against another piece, by points; nothing for a piece without any.
    void Compare(double score, bool showWorse = false);

    // The base values of a piece as lines, with the values it has or others.
    static std::vector<std::string> BaseLines(int32_t baseValues, const std::vector<double>& values);

    double Score = 0;
    uint64_t OnlyId = 0;

private:
    Bound<Text> m_ItemName{this, "m_ItemName"};
    Bound<Text> m_equipment{this, "m_equipment"};  // the part
    Bound<Text> m_rank{this, "m_rank"};
    Bound<Image> m_Ocpimg{this, "m_Ocpimg"};
    Bound<Text> m_Ocp{this, "m_Ocp"};
    Bound<Text> m_leveltext{this, "m_leveltext"};
    Bound<Text> m_level{this, "m_level"};
    Bound<Text> m_score{this, "m_score"};
    Bound<Image> m_up{this, "m_up"};
    Bound<Image> m_down{this, "m_down"};
    Bound<Image> m_Rare{this, "m_Rare"};
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Image> m_spOcc{this, "m_spOcc"};  // a relic for one unit: its face
    Bound<Image> m_spOccPhoto{this, "m_spOccPhoto"};
    Bound<Image> m_Imagezx{this, "m_Imagezx"};
    Engine::BoundList<Text> m_attributeText{this, "m_attributeText{0}", 0, 3};
    Bound<Engine::ScrollView> m_EntryScroll{this, "m_EntryScroll"};
    Bound<Image> m_greydb{this, "m_greydb"};  // it has no special effects
    Bound<Text> m_des{this, "m_des"};
};

}  // namespace VK_UI
