/*
 * Shows how likely each rarity of equipment is in a chapter and how that changes in the next one.
 * Both panels build a list of EquipRate values and hand it to the same kind of row, which shows
 * the present rate, the next one if there is one, and what the player gets on top.
 * MapRewardUIGroup compares the player's own chapter with its successor whenever it is opened,
 * while EquipRewardUIForm starts from a level and lists just the rarities whose weight changes.
 */
#include "game/Screens/Levels/MapRewardUIGroup.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/ShopState.h"
#include "game/Screens/Equipment/EquipRates.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/Presentation.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/ShopOtherInfo.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

ENGINE_REGISTER(EquipRewardUIItem, UIFormBase);
ENGINE_REGISTER(MapRewardUIGroup, UIFormBase);
ENGINE_REGISTER(EquipRewardUIForm, UIFormBase);

namespace {

// Percentage points that the player has on top.
struct Bonus {
    double Equipment = 0;
    int32_t Talents = 0, Card = 0;
    // Equipment may have a fraction, and the others are whole points: 1.5, 2 and 3 make 6.5.
    double Sum() const { return Equipment + Talents + Card; }
};
// Gathers the three sources for one rarity. Ranks other than Rare, Epic and Legend get zeros.
Bonus BonusOf(int32_t rank) {
    // Without talent data a default object stands in, so the switch needs no check of its own.
    const auto talents = AccountInfo::GetInstance().mTalentArcanaData.value_or(VK_Base::Data::TalentArcanaData());
    Bonus bonus;
    switch (static_cast<::Rank>(rank)) {
        // These lists set Equipment and Talents. Card keeps its 0 until the shop data has been
        // looked at.
        case ::Rank::Rare: bonus = {MainLevelUIFormState::mZbRare, talents.mRareEquipment}; break;
        case ::Rank::Epic: bonus = {MainLevelUIFormState::mZbEpic, talents.mEpicEquipment}; break;
        case ::Rank::Legend: bonus = {MainLevelUIFormState::mZbLegend, talents.mLegendEquipment}; break;
        default: return bonus;
    }
    constexpr uint32_t cardThatHelps = 3;
    const auto& shop = ShopUIFormState::mShopData;
    // The card adds nothing to Rare, and nothing as long as the shop's data hasn't arrived.
    if (rank == static_cast<int32_t>(::Rank::Rare) || !shop || !shop->OtherInfo()) return bonus;
    const bool hasCard = std::ranges::any_of(shop->OtherInfo()->RechargeCardInfo(),
                                             [](const auto& card) { return card->ConfigId() == cardThatHelps; });
    // Both are needed: the player holds the card, and the table has an entry for this rank.
    // Otherwise Card stays 0.
    if (const int32_t* more = RechargeCardConfig::BonusForFinds().Find(rank); hasCard && more) bonus.Card = *more;
    return bonus;
}

}  // namespace

// --- Rows

void EquipRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* rate = userdata.TryGet<EquipRate>();
    if (!rate) return;
    AddClick(m_close, [this] { SetShow(m_DesPanel, false); });
    AddClick(m_upButton, [this] { SetShow(m_DesPanel, true); });
    ShowRarity(m_beforeDb, rate->Rank, 0);
    ShowRarity(m_nextDb, rate->Rank, 1);
    SetText(m_RareName, VKTools::GetRankNameByRank(static_cast<::Rank>(rate->Rank)));
    SetText(m_beforeNum, Percent(rate->Now));
    // Without a next rate the arrow, the picture and the number all go, and just the present rate
    // remains.
    SetShow(m_arrow, rate->Next.has_value());
    SetShow(m_nextDb, rate->Next.has_value());
    SetShow(m_nextNum, rate->Next.has_value());
    if (rate->Next) SetText(m_nextNum, Percent(*rate->Next));
    // Kept for ShowUper. An equal or lower next rate doesn't count as a rise, and neither does a
    // missing one.
    isUper = rate->Next && rate->Now < *rate->Next;
    ShowBonus(rate->Rank);
}

void EquipRewardUIItem::ShowBonus(int32_t rank) {
    const Bonus bonus = BonusOf(rank);
    SetText(m_upNum, "+" + Percent(static_cast<float>(bonus.Sum())));
    // m_upNum and m_upButton are bound to the same object, so hiding the number also takes away
    // the button that opens the details.
    SetShow(m_upNum, bonus.Sum() != 0);
    // Puts the value in place of the x in the translated text, and hides a source that adds
    // nothing.
    const auto show = [](const Bound<Text>& line, const char* words, double value) {
        SetText(line, Engine::Replace(Language(words), "x", Engine::Format("{0}", static_cast<float>(value))));
        SetShow(line, value != 0);
    };
    show(m_zbup, "Rates_Equipment", bonus.Equipment);
    show(m_tfup, "Rates_Talents", bonus.Talents);
    show(m_tqkup, "Rates_Card", bonus.Card);
}

// Needs isUper, which OnInit sets, so it has to be called after that. The colour changes even if
// the object has no animation.
void EquipRewardUIItem::ShowUper() {
    if (!isUper) return;
    m_nextNum->SetColour({1, 0.86f, 0, 1});
    if (const auto rise = m_nextNum->Object().GetComponent<AnimationComponent>()) rise->StartAnimation();
}

// --- Panels

void MapRewardUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    Hide();
    AddClick(m_shadow, [this] { Hide(); });
    AddClick(m_Shut, [this] { Hide(); });
}
// Works out the rates anew on each opening, so they follow the player's progress.
void MapRewardUIGroup::OpenPanel() {
    Show();
    const int32_t chapter = CurrentChapter();
    const auto caption = [](int32_t number) {
        return Engine::Replace(Language(TextId::ChapterCaption), "0", std::to_string(number));
    };
    // An empty table means that no chapter follows. The second caption is then hidden, and the
    // rows keep their Next unset.
    const EquipWeights& next = EquipWeightsOf(chapter + 1);
    SetText(m_Cpt, caption(chapter));
    SetText(m_NextCpt, caption(chapter + 1));
    SetShow(m_NextCpt, !next.empty());
    auto rates = EquipRatesNow();
    if (!next.empty()) {
        // Rarities that the next chapter doesn't have are dropped first, so each row left has a
        // share to compare with.
        std::erase_if(rates, [&](const EquipRate& rate) { return !next.contains(rate.Rank); });
        for (EquipRate& rate : rates) rate.Next = EquipShare(next, rate.Rank);
    }
    FillItems<EquipRewardUIItem>(m_EquipmentRate, rates);
}

void EquipRewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ClickOnceSeen(*this, {m_shadow}, [this] { Close(); });
    const auto* level = userdata.TryGet<int32_t>();
    const MapConfig* map = level ? DataConfig::Get<MapDataConfig>().Find(*level, false) : nullptr;
    // Without a level, or with one that isn't in the table, the list stays empty, but the shadow
    // still closes the form.
    if (!map) return;
    const EquipWeights &now = EquipWeightsOf(map->chapter_id), &next = EquipWeightsOf(map->chapter_id + 1);
    std::vector<EquipRate> rates;
    for (const auto& [rank, weight] : now) {
        const int32_t* later = next.Find(rank);
        // Compares the weights themselves: 20 against 30 gives a row, 50 against 50 gives none. A
        // rarity that is missing from the next chapter is left out too.
        if (!later || *later == weight) continue;
        // The talents' points go on both sides, so the difference stays the same: shares of 10 and
        // 12 with 3 points become 13 and 15.
        const auto more = static_cast<float>(BonusOf(rank).Talents);
        rates.push_back({rank, EquipShare(now, rank) + more, EquipShare(next, rank) + more});
    }
    // A weight that falls makes a row as well, but ShowUper then leaves it plain.
    FillItems<EquipRewardUIItem>(m_ScrollView, rates, [](EquipRewardUIItem& row, const auto&) { row.ShowUper(); });
}

}  // namespace VK_UI
