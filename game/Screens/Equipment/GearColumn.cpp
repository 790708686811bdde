/*
 * Shows one piece of equipment or one relic in a column: name, rank, points, base values as lines
 * and special effects as a list. Fill looks up the table row for the piece, writes the texts and
 * opens an EquipmentEntryText for each effect. It also sets Score and OnlyId, which screens read
 * later, and Compare measures another score against that Score, so Fill has to come before a
 * comparison that counts.
 */
#include "game/Screens/Equipment/GearColumn.h"

#include "engine/Core/Numbers.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Battle/LuckConfig.h"

namespace VK_UI {
namespace {

using namespace VK_Base::Data;

// "{0}", "{1}" ... by values, as tables write it.
void PutValue(std::string& text, size_t index, const std::string& value) {
    const std::string place = "{" + std::to_string(index) + "}";
    // The search goes on behind the inserted value, so a value that itself contains the
    // placeholder can't be replaced again and again.
    for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += value.size())
        text.replace(at, place.size(), value);
}

}  // namespace

ENGINE_REGISTER(EquipmentEntryText, UIFormBase);
ENGINE_REGISTER(GearColumn, UIFormBase);

// --- A special effect

void EquipmentEntryText::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* entry = userdata.TryGet<EquipmentEntry>();
    const auto* effect = entry ? DataConfig::GetConfig<EquipmentEffectConfig>(entry->entryId) : nullptr;
    if (!effect) return;
    std::string text = Language(effect->des);
    if (!entry->equipAttributes.empty()) {
        const double value = entry->equipAttributes.front().value;
        PutValue(text, 0, Engine::ToText(value));
        // The line itself shows the value as it is; only the sum for AddValue starts from the
        // truncated one.
        mValue = Engine::Truncate(value);
    }
    SetText(m_Text, text);
    m_Text->SetColour(VKTools::GetRankColorByRank(effect->rank));
    if (effect->type != EquipmentEffectType::eGetLuck || effect->param1.empty()) return;
    AddClick(Object().GetComponent<Button>(), [card = effect->param1.front()] {
        if (const auto* row = DataConfig::GetConfig<LuckConfig>(card))
            VKUIManager::Open("LuckdbNewUIItem", UIScene::UIItem, Boxed(row));
    });
}

void EquipmentEntryText::AddValue(const EquipmentEntry& entry) {
    const auto* effect = DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId);
    if (!effect) return;
    // Starts from the table's text again, because the placeholder is gone from the line on screen.
    // Each value is truncated before it is added, so 2.7 and 3.6 make 5, not 6.
    std::string text = Language(effect->des);
    if (!entry.equipAttributes.empty()) mValue += Engine::Truncate(entry.equipAttributes.front().value);
    PutValue(text, 0, std::to_string(mValue));
    SetText(m_Text, text);
}

// --- A piece

std::vector<std::string> GearColumn::BaseLines(int32_t baseValues, const std::vector<double>& values) {
    const auto* base = DataConfig::GetConfig<EquipmentEntryConfig>(baseValues, true);
    if (!base) return {};
    std::string text = Language(base->des);
    // The first value goes to "{0}", the second to "{1}" and so on; a placeholder without a value
    // stays in the text.
    for (size_t i = 0; i < values.size(); ++i) PutValue(text, i, Engine::ToText(values[i]));
    return DataConfig::ParseStringList(text);
}

template <class Piece>
void GearColumn::Fill(const Piece& piece) {
    using Kind = Gear<Piece>;
    OnlyId = piece.onlyId;
    const auto* row = DataConfig::GetConfig<typename Kind::Row>(piece.id, true);
    if (!row) return;
    Score = Kind::Score(piece);

    SetText(m_ItemName, FullName(piece, *row));
    m_ItemName->SetColour(VKTools::GetRankColorByRank(row->rank));
    SetText(m_equipment, Kind::PartName(row->equipment));
    SetText(m_rank, VKTools::GetRankNameByRank(row->rank));
    m_rank->SetColour(VKTools::GetRankColorByRank(row->rank));
    m_Rare->SetSprite(VKTools::GetRankByItemRank(row->rank));
    m_Icon->SetSprite(VKTools::GetItemIconByStr(row->icon));
    // The points are cut, not rounded, but Compare uses the full number: 100.2 and 100.8 both read
    // 100, and still one counts as better.
    SetText(m_score, std::to_string(static_cast<int64_t>(Score)));
    SetShow(m_leveltext, !Kind::IsRelic);
    SetShow(m_Ocpimg, !Kind::IsRelic);
    SetShow(m_des, !Kind::IsRelic);
    // Decided at compile time, so the relic version never touches fields that only equipment
    // needs, such as the profession.
    if constexpr (Kind::IsRelic) {
        const auto sign = VKTools::SignOf(piece);
        SetShow(m_spOcc, !sign.Face.empty());
        if (!sign.Face.empty()) SetSprite(m_spOccPhoto, sign.Face);
        SetShow(m_Imagezx, sign.IsCommon);
    } else {
        SetShow(m_spOcc, false);
        SetShow(m_Imagezx, false);
        m_Ocpimg->SetSprite(VKTools::GetOcpImg(row->profession));
        SetText(m_Ocp, VKTools::GetJobName(row->profession));
        SetText(m_level, std::to_string(piece.level));
        SetLanguage(m_des, row->des);
    }

    std::vector<double> values;
    // The first entry holds the base values, which fill the lines; without entries the
    // placeholders stay unfilled.
    if (!piece.equipmentEntrys.empty())
        for (const auto& attribute : piece.equipmentEntrys.front().equipAttributes) values.push_back(attribute.value);
    const auto lines = BaseLines(row->param, values);
    // Unused texts are emptied and hidden, so a column that is filled again keeps nothing of the
    // piece before.
    for (int line = 0; line <= m_attributeText.Last(); ++line) {
        const auto at = static_cast<size_t>(line);
        SetText(m_attributeText[line], at < lines.size() ? lines[at] : std::string_view());
        SetShow(m_attributeText[line], at < lines.size());
    }

    std::vector<EquipmentEntry> entries = piece.equipmentEntrys;
    // Counted before the erasure, while the base entry is still among them: fewer than two means
    // that no special effect follows it.
    SetShow(m_greydb, entries.size() < 2);
    std::erase_if(entries, [](const EquipmentEntry& entry) { return entry.entryId == 0; });
    FillItems<EquipmentEntryText>(&m_EntryScroll->Content()->Object(), std::move(entries));
}

// The template's body is only in this source file, so other files can link Fill just for the kinds
// named here.
template void GearColumn::Fill(const EquipmentInfo&);
template void GearColumn::Fill(const RelicEquipmentInfo&);

void GearColumn::Compare(double score, bool showWorse) {
    // For a Score of 120, 100 shows up, 150 shows down only with showWorse, and 120 shows neither.
    // A score of 0 never shows up, which lets callers clear the arrow.
    SetShow(m_up, score > 0 && score < Score);
    SetShow(m_down, showWorse && score > Score);
}

}  // namespace VK_UI
