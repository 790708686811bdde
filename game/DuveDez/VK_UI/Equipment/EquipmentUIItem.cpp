/*
 * Shows a piece of equipment or a relic, if need be beside the one worn in its place, and offers
 * to wear, take off, sell or wash it. OnInit tries the data as equipment and then as a relic,
 * ShowWith decides what stands in the right and the left column, and Fill writes a column. Compare
 * comes last because it reads the panels and the scores that these steps leave behind. What
 * differs between the two kinds comes from Gear<Piece> at compile time.
 */
#include "game/DuveDez/VK_UI/Equipment/EquipmentUIItem.h"

#include "engine/Core/Numbers.h"
#include "game/DuveDez/Config/Battle/LuckConfig.h"
#include "game/DuveDez/Config/Economy/ItemConfig.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Msg/C2SLookEquip.h"
#include "game/DuveDez/Msg/C2SSellEquip.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_UI/Equipment/Gear.h"
#include "game/DuveDez/VK_UI/Rules/EquipmentTools.h"
#include "game/DuveDez/VK_UI/Tools/MessageTools.h"
#include "game/DuveDez/VK_UI/Tools/PictureTools.h"
#include "game/DuveDez/VK_UI/Tools/RewardTools.h"
#include "game/DuveDez/VK_UI/Tools/TextTools.h"

namespace VK_UI {
namespace {

using namespace VK_Base::Data;
using VK_Base::RookieGuideData;
template <class Piece>
using PieceRef = std::shared_ptr<Piece>;
using RelicRef = PieceRef<RelicEquipmentInfo>;

// Cuts the fraction off and does not round: 12.9 becomes "12".
std::string Whole(double value) {
    return std::to_string(static_cast<int64_t>(value));
}

// "{0}", "{1}" ... by values, as tables write it.
void PutValue(std::string& text, size_t index, const std::string& value) {
    const std::string place = "{" + std::to_string(index) + "}";
    // The search goes on behind the value just put in, so a value that itself contains the
    // placeholder cannot keep the loop running. Index 0 with "15" turns "+{0}, then {0}" into
    // "+15, then 15".
    for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += value.size())
        text.replace(at, place.size(), value);
}

// The names of its special effects, then its own: "Keen·Light·Miller's Ring".
std::string NameOf(const WornPiece& piece, const SerializationConfigBase& row) {
    std::vector<std::string> names;
    for (const EquipmentEntry& entry : piece.equipmentEntrys) {
        // An entry with id 0 has no effect and gives no name.
        const auto* effect = entry.entryId ? DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId) : nullptr;
        if (!effect || effect->name.empty()) continue;
        const std::string name = Language(effect->name);
        // Two effects with the same translated name are named once.
        if (!std::ranges::count(names, name)) names.push_back(name);
    }
    names.push_back(row.Names());
    return Engine::Join(names, "·");
}

}  // namespace

ENGINE_REGISTER(EquipmentEntryText, UIFormBase);
ENGINE_REGISTER(EquipmentUIItem, UIFormBase);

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
        // The text shows the value as it is, while mValue keeps it without its fraction as the
        // start of the sum in AddValue.
        mValue = Engine::Truncate(value);
    }
    SetText(m_Text, text);
    m_Text->SetColour(VKTools::GetRankColorByRank(effect->rank));
    // Only an effect that gives a card, and names which, can be tapped; the first parameter is the
    // card's id.
    if (effect->type != EquipmentEffectType::eGetLuck || effect->param1.empty()) return;
    const Ref<Button> line = Object().GetComponent<Button>();
    if (!line) return;
    line->Clicked.Add([card = effect->param1.front()] {
        if (const auto* row = DataConfig::GetConfig<LuckConfig>(card))
            VKUIManager::Open("LuckdbNewUIItem", UIScene::UIItem, Boxed(row));
    });
}

// Adds the value of another entry to this line, so that equal effects can share it. Each value
// loses its fraction before it is added: 3.7 and then 2.5 show 5, not 6.
void EquipmentEntryText::AddValue(const EquipmentEntry& entry) {
    const auto* effect = DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId);
    if (!effect) return;
    // Starts again from the table's text, because the shown one no longer has its placeholder.
    std::string text = Language(effect->des);
    if (!entry.equipAttributes.empty()) mValue += Engine::Truncate(entry.equipAttributes.front().value);
    PutValue(text, 0, std::to_string(mValue));
    SetText(m_Text, text);
}

// --- A column

EquipmentUIItem::Column::Column(EquipmentUIItem* form, const std::string& l, const std::string& scroll)
    : m_Panel(form, l.empty() ? "m_Choose" : "m_Equip"),
      m_ItemName(form, "m_ItemName" + l),
      m_equipment(form, "m_equipment" + l),
      m_rank(form, "m_rank" + l),
      m_Ocp(form, "m_Ocp" + l),
      m_leveltext(form, "m_leveltext" + l),
      m_level(form, "m_level" + l),
      m_score(form, "m_score" + l),
      m_des(form, "m_des" + l),
      m_Ocpimg(form, "m_Ocpimg" + l),
      m_Rare(form, "m_Rare" + l),
      m_Icon(form, "m_Icon" + l),
      m_greydb(form, "m_greydb" + l),
      m_spOcc(form, "m_spOcc" + l),
      m_spOccPhoto(form, "m_spOccPhoto" + l),
      m_Imagezx(form, "m_Imagezx" + l),
      m_entryScroll(form, scroll),
      m_Close(form, "m_Close" + l),
      m_RelicWashBtn(form, "m_RelicWashBtn" + l),
      m_RelicWashCoinNumber(form, "m_RelicWashCoinNumber" + l),
      m_attributeText(form, "m_attributeText" + l + "{0}", 0, 3) {}

// Writes one piece into one column. OnlyId is set even if the table has no row for the piece, but
// Score then stays at the 0 that ShowWith has put there, and Compare shows no arrow for it.
template <class Piece>
void EquipmentUIItem::Fill(Column& column, const PieceRef<Piece>& piece) {
    using Kind = Gear<Piece>;
    column.OnlyId = piece->onlyId;
    const auto* row = DataConfig::GetConfig<typename Kind::Row>(piece->id, true);
    if (!row) return;
    column.Score = Kind::Score(*piece);

    SetText(column.m_ItemName, NameOf(*piece, *row));
    column.m_ItemName->SetColour(VKTools::GetRankColorByRank(row->rank));
    SetText(column.m_equipment, Kind::PartName(row->equipment));
    SetText(column.m_rank, VKTools::GetRankNameByRank(row->rank));
    column.m_rank->SetColour(VKTools::GetRankColorByRank(row->rank));
    column.m_Rare->SetSprite(VKTools::GetRankByItemRank(row->rank));
    column.m_Icon->SetSprite(VKTools::GetItemIconByStr(row->icon));
    SetText(column.m_score, Whole(column.Score));
    SetShow(column.m_leveltext, !Kind::IsRelic);
    SetShow(column.m_Ocpimg, !Kind::IsRelic);
    SetShow(column.m_des, !Kind::IsRelic);
    // The branch that does not fit the kind is not compiled for it, so each may use fields that
    // the other kind lacks.
    if constexpr (Kind::IsRelic) {
        const auto sign = VKTools::SignOf(*piece);
        SetShow(column.m_spOcc, !sign.Face.empty());
        if (!sign.Face.empty()) SetSprite(column.m_spOccPhoto, sign.Face);
        SetShow(column.m_Imagezx, sign.IsCommon);
        ShowRelicWash(column, piece, row->rank);
    } else {
        // The column has controls for both kinds, so those of a relic are hidden for equipment.
        SetShow(column.m_spOcc, false);
        SetShow(column.m_Imagezx, false);
        SetShow(column.m_RelicWashBtn, false);
        column.m_Ocpimg->SetSprite(VKTools::GetOcpImg(row->profession));
        SetText(column.m_Ocp, VKTools::GetJobName(row->profession));
        SetText(column.m_level, std::to_string(piece->level));
        SetLanguage(column.m_des, row->des);
    }
    FillAttributes(column, *piece, row->param);

    std::vector<EquipmentEntry> entries = piece->equipmentEntrys;
    // The first entry carries the basic values, so fewer than two means no special effects. This
    // has to be counted before the entries with id 0 go: the ids 0 and 512 make two, which hides
    // m_greydb, and leave one line below.
    SetShow(column.m_greydb, entries.size() < 2);
    std::erase_if(entries, [](const EquipmentEntry& entry) { return entry.entryId == 0; });
    FillItems<EquipmentEntryText>(&column.m_entryScroll->Content()->Object(), std::move(entries));
}

// What every such piece has, with this one's values.
void EquipmentUIItem::FillAttributes(Column& column, const WornPiece& piece, int32_t baseValues) {
    // The row gives the text and the first entry gives the numbers. "Attack +{0},Life +{1}" with
    // 12 and 30 becomes the two lines "Attack +12" and "Life +30".
    const auto* base = DataConfig::GetConfig<EquipmentEntryConfig>(baseValues, true);
    std::string text = base ? Language(base->des) : std::string();
    if (!piece.equipmentEntrys.empty()) {
        const auto& values = piece.equipmentEntrys.front().equipAttributes;
        for (size_t i = 0; i < values.size(); ++i) PutValue(text, i, Engine::ToText(values[i].value));
    }
    const auto lines = Engine::Split(text, ",");
    // Runs over the controls, not over the text: controls without a line are hidden, and lines
    // beyond the last control are not shown.
    for (int line = 0; line <= column.m_attributeText.Last(); ++line) {
        const auto at = static_cast<size_t>(line);
        SetText(column.m_attributeText[line], at < lines.size() ? lines[at] : std::string_view());
        SetShow(column.m_attributeText[line], at < lines.size());
    }
}

void EquipmentUIItem::ShowRelicWash(Column& column, const RelicRef& relic, ::Rank rank) {
    // Offered from Epic upwards, and only while the hero panel is open.
    const bool offered = rank >= ::Rank::Epic && VKUIManager::GetByName("HeroUIform");
    SetShow(column.m_RelicWashBtn, offered);
    if (!offered) return;
    // Legend and Myth have prices of their own; the other ranks that get this far share the
    // general one.
    const int32_t param = rank == ::Rank::Legend ? ParamId::LegendRefining
                          : rank == ::Rank::Myth ? ParamId::MythRefining
                                               : ParamId::Refining;
    const auto price = DataConfig::ParseIntList(ParamConfig::Get(param), ':');
    if (price.size() < 2) return;
    SetText(column.m_RelicWashCoinNumber, "x" + std::to_string(price[1]));
    // With a price of "7:20" the button shows "x20" and works from 20 of item 7 upwards.
    column.m_RelicWashBtn->SetInteractable(AccountInfo::GetItemCount(price[0]) >= price[1]);
    AddClick(column.m_RelicWashBtn, [relic] { VKUIManager::Open("RelicWashUIForm", UIScene::OutSide, relic); });
}

// --- The whole

void EquipmentUIItem::OnInit(const Value& userdata) {
    // Also runs again on an open form, when a relic in it has been washed. The tip and the guide
    // are therefore hidden here each time.
    UIFormBase::OnInit(userdata);
    SetShow(m_Tip, false);
    SetShow(m_EquipmentUIItemGuide, false);
    for (const Ref<Button>& close : {mRight.m_Close.Get(), mLeft.m_Close.Get(), m_db.Get()})
        AddClick(close, [this] { Close(); });
    for (const Bound<Button>* close : {&m_shuttip, &m_CloseTips, &m_LButtonsell})
        AddClick(*close, [this] { SetShow(m_Tip, false); });
    // The second call is made only if the first one has not recognised the data. If neither does,
    // the panel stays unfilled but can be closed.
    Show<EquipmentInfo>(userdata) || Show<RelicEquipmentInfo>(userdata);
}

// Takes either a piece with a hero or a piece alone, which counts as hero 0. The result says
// whether the data was of this kind, not whether something is shown: a null piece still gives
// true, and the other kind is not tried.
template <class Piece>
bool EquipmentUIItem::Show(const Value& userdata) {
    if (const auto* worn = userdata.TryGet<std::pair<PieceRef<Piece>, int32_t>>())
        ShowWith<Piece>(worn->first, worn->second);
    else if (const auto* alone = userdata.TryGet<PieceRef<Piece>>())
        ShowWith<Piece>(*alone, 0);
    else
        return false;
    return true;
}

// A hero of 0 stands for none.
template <class Piece>
void EquipmentUIItem::ShowWith(const PieceRef<Piece>& piece, int32_t heroId) {
    if (!piece) return;
    // Compare reads both scores, also that of a column which is not filled this time, so nothing
    // may remain from an earlier filling.
    mRight.Score = mLeft.Score = 0;
    mRight.OnlyId = mLeft.OnlyId = 0;
    // Makes a copy of the account's record, so the form and its buttons do not depend on that list
    // staying as it is. An id that the account does not own gives null.
    const auto owned = [](uint64_t onlyId) {
        const Piece* record = FindOwned<Piece>(onlyId);
        return record ? std::make_shared<Piece>(*record) : PieceRef<Piece>();
    };
    // What the account has of it may be newer. Of somebody else's piece there is nothing but the record.
    PieceRef<Piece> shown = heroId ? owned(piece->onlyId) : piece;
    if (!shown) shown = piece;

    const auto worn = WornBy<Piece>(CurrentHero());
    // Worn by the current hero, which decides the layout. Such a piece stands alone in the left
    // column, with the button to take it off; otherwise it goes to the right, and the left shows
    // what heroId wears in the same place.
    const bool isWorn = heroId && std::ranges::count(worn, piece->onlyId) > 0;
    PieceRef<Piece> other = isWorn ? shown : nullptr;
    if (heroId && !isWorn) {
        const auto* row = DataConfig::GetConfig<typename Gear<Piece>::Row>(piece->id);
        const auto places = WornBy<Piece>(heroId);
        // Without a row the place becomes the size of the list, which the next test refuses.
        const auto place = row ? static_cast<size_t>(row->equipment) : places.size();
        if (place < places.size()) other = owned(places[place]);
    }
    SetShow(mRight.m_Panel, !isWorn);
    SetShow(mLeft.m_Panel, other != nullptr);
    SetShow(mLeft.m_Close, isWorn);

    // Before the columns fill, so that no button keeps what it did before.
    if (!isWorn) OfferWearing(shown, heroId);
    if (other)
        AddClick(m_offBtn, [onlyId = other->onlyId] { Gear<Piece>::TakeOff(onlyId, CurrentHero()); });
    if (!isWorn) Fill(mRight, shown);
    if (other) Fill(mLeft, other);
    Compare();

    if (heroId) {
        // The message may come when the form is already gone, so it holds a Ref and tests it.
        VKUIManager::RegisterUIMessage("CloseEquipmentUIItem", [self = Ref<EquipmentUIItem>(this)](const Value&) {
            if (self) self->Close();
            return Value();
        });
    }
    if constexpr (Gear<Piece>::IsRelic) {
        RemoveTrigger("ON_RELICWASH");  // of an earlier filling
        AppendTrigger<RelicRef>("ON_RELICWASH", [this, piece](const RelicRef& washed) {
            if (!washed) return;
            // A washed relic on the right is shown anew in its new state. If the one on the left
            // was washed, the form is filled again with the piece it was opened for, and the left
            // column fetches the new record from the account.
            if (washed->onlyId == mRight.OnlyId)
                OnInit(std::pair(washed, CurrentHero()));
            else if (washed->onlyId == mLeft.OnlyId)
                OnInit(std::pair(piece, CurrentHero()));
        });
    } else if (heroId) {
        // The server is told once, as the flag is then cleared. Since shown may be a copy, it is
        // cleared both in the piece passed in and in the account's own record, or the piece would
        // count as new the next time.
        if (shown->isNewGet) {
            Msg::C2SLookEquip looked;
            looked.EquipIds() = {piece->onlyId};
            VKTools::SendNetWorkMessage(looked);
            piece->isNewGet = false;
            for (EquipmentInfo& record : Gear<Piece>::Owned())
                if (record.onlyId == piece->onlyId) record.isNewGet = false;
        }
        ShowGuide();
    }
}

void EquipmentUIItem::Compare() {
    SetShow(m_change, mRight.m_Panel->IsActiveSelf() && mLeft.m_Panel->IsActiveSelf());
    // Only against a piece with a score: 300 on the left and 320 on the right show the arrow,
    // while an empty left column with 0 does not.
    SetShow(m_up, mLeft.Score > 0 && mLeft.Score < mRight.Score);
}

// Sets the buttons for a piece that the current hero does not wear. Without a hero all of them are
// hidden, which leaves a panel only for looking.
template <class Piece>
void EquipmentUIItem::OfferWearing(const PieceRef<Piece>& piece, int32_t heroId) {
    const bool canWear = heroId && Gear<Piece>::CanWear(*piece, CurrentHero());
    SetShow(m_onBtn, canWear);
    SetShow(m_wrongOcp, heroId && !canWear);
    AddClick(m_onBtn, [onlyId = piece->onlyId] { Gear<Piece>::Wear({onlyId}, CurrentHero()); });

    // Here worn means by any hero, unlike in ShowWith, where only the current one counts.
    const bool isWorn = !piece->heroIds.empty();
    // The area holds either the note that another hero wears the piece or the button to sell it. A
    // relic cannot be sold here, so for one that nobody wears the area is hidden altogether.
    SetShow(m_SellArea, heroId && (isWorn || !Gear<Piece>::IsRelic));
    SetShow(m_other, heroId && isWorn);
    SetShow(m_sellBtn, heroId && !isWorn && !Gear<Piece>::IsRelic);
    if constexpr (!Gear<Piece>::IsRelic) OfferSale(*piece);
}

void EquipmentUIItem::OfferSale(const EquipmentInfo& piece) {
    const auto* row = DataConfig::GetConfig<EquipmentConfig>(piece.id);
    if (!row) return;
    const auto [item, count] = row->PriceAt(piece.level);
    if (const auto* coin = ItemConfig::Get(item)) m_priceItemIcon->SetSprite(VKTools::GetItemIconByStr(coin->icon));
    SetText(m_price, "x" + std::to_string(count));
    // A mythic piece is not sold at the first tap: it opens the tip, and the button bound below
    // sells it. Other ranks are sold at once.
    AddClick(m_sellBtn, [this, onlyId = piece.onlyId, isMythic = row->rank == ::Rank::Myth] {
        isMythic ? SetShow(m_Tip, true) : SellItem(onlyId);
    });
    AddClick(m_RButtonlsell, [this, onlyId = piece.onlyId] {
        SellItem(onlyId);
        SetShow(m_Tip, false);
    });
}

// Only sends the request; the panel and the account's list are not changed here.
void EquipmentUIItem::SellItem(uint64_t onlyId) {
    Msg::C2SSellEquip request;
    request.EquipId() = {onlyId};
    VKTools::SendNetWorkMessage(request);
}

void EquipmentUIItem::ShowGuide() {
    // The hero panel is asked only if the guide is armed, as the result form does after the first
    // victory on level 2. If the call gives false, the flag stays set and the guide can come with
    // a later piece.
    if (!RookieGuideData::EquipmentGuide || !VKUIManager::Call("HeroUIform", "CloseEquipmentGuide")) return;
    SetShow(m_EquipmentUIItemGuide, true);
    RookieGuideData::EquipmentGuide = false;
    AddClick(m_equipEnd, [this] {
        // Does what a tap on the wear button does, with the click bound in OfferWearing, before
        // the talent guide takes over.
        m_onBtn->Invoke();
        VKUIManager::Call("HeroUIform", "TalentGuide");
        RookieGuideData::talentLevelUpGuide = true;
    });
}

}  // namespace VK_UI
