/*
 * Shows one piece of equipment or one relic, beside what the hero wears in the same place, and
 * lets the player wear, take off, sell or refine it. OnInit tries both kinds, and Show unpacks the
 * argument for ShowWith, which picks the columns, sets the clicks and then fills. Requests run as
 * tasks, during which the window may have been closed or opened for another piece, so After
 * decides at their end what happens to the window now open. What the window was opened with stays
 * in m_shown for refilling.
 */
#include "game/Screens/Equipment/EquipmentUIItem.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Messages/C2SLookEquip.h"
#include "game/Tables/Messages/C2SSellEquip.h"

namespace VK_UI {
namespace {

using namespace VK_Base::Data;
using VK_Base::RookieGuideData;
template <class Piece>
using PieceRef = std::shared_ptr<Piece>;
using RelicRef = PieceRef<RelicEquipmentInfo>;

}  // namespace

ENGINE_REGISTER(EquipmentUIItem, UIFormBase);

// Both columns are built alike; the suffix l is added to the names of the buttons and the price to
// find those of one side.
EquipmentUIItem::Column::Column(EquipmentUIItem* form, const std::string& node, const std::string& l)
    : m_Piece(form, node),
      m_Close(form, "m_Close" + l),
      m_MythBtn(form, "m_MythBtn" + l),
      m_RelicWashBtn(form, "m_RelicWashBtn" + l),
      m_RelicWashCoinNumber(form, "m_RelicWashCoinNumber" + l) {}

template <class Piece>
void EquipmentUIItem::Fill(Column& column, const PieceRef<Piece>& piece, bool isMine) {
    // Both buttons go first, since a refill may bring a piece of another rank; only the branch
    // that fits turns one on again.
    SetShow(column.m_MythBtn, false);
    SetShow(column.m_RelicWashBtn, false);
    if constexpr (Gear<Piece>::IsRelic) {
        if (isMine) OfferRefining(column, piece);
    } else if (isMine && VKTools::GetEquipRank(*piece) == ::Rank::Myth) {
        SetShow(column.m_MythBtn, true);
        AddClick(column.m_MythBtn, [this, piece] {
            // The big panel makes room for the other one, which gets a callback to bring it back.
            SetShow(m_BigPanel, false);
            m_MythPanel->Open(*piece, [this] { SetShow(m_BigPanel, true); });
        });
    }
    column->Fill(*piece);
}

void EquipmentUIItem::OfferRefining(Column& column, const RelicRef& relic) {
    const auto* row = DataConfig::GetConfig<RelicConfig>(relic->id, true);
    if (!row || row->rank < ::Rank::Epic) return;
    const auto price = row->RefiningPrice();
    SetShow(column.m_RelicWashBtn, !price.empty());
    if (price.empty()) return;
    // The label tells only the first entry of the price, whereas CanAfford below is asked about
    // the whole of it.
    SetText(column.m_RelicWashCoinNumber, "x" + std::to_string(price.EntryAt(0).second));
    column.m_RelicWashBtn->SetInteractable(AccountInfo::GetInstance().CanAfford(price));
    AddClick(column.m_RelicWashBtn, [relic] { VKUIManager::Open("RelicWashUIForm", UIScene::OutSide, relic); });
}

// --- The whole

void EquipmentUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_shown = userdata;
    SetShow(m_Tip, false);
    SetShow(m_EquipmentUIItemGuide, false);
    SetShow(m_BigPanel, true);
    SetShow(m_MythPanel.Get(), false);
    for (const Ref<Button>& close : {m_right.m_Close.Get(), m_left.m_Close.Get(), m_db.Get()})
        AddClick(close, [this] { Close(); });
    for (const Bound<Button>* close : {&m_shuttip, &m_CloseTips, &m_LButtonsell})
        AddClick(*close, [this] { SetShow(m_Tip, false); });
    // The second kind is tried only if the first doesn't match; the results serve no other
    // purpose.
    Show<EquipmentInfo>(userdata) || Show<RelicEquipmentInfo>(userdata);
}

template <class Piece>
bool EquipmentUIItem::Show(const Value& userdata) {
    // A pair brings the hero along; a piece by itself is shown with hero 0, which leaves out
    // wearing and selling.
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
    // A refill may leave a column unused. Its old score would spoil the comparison below, and its
    // old id could match a relic that was refined.
    m_right->Score = m_left->Score = 0;
    m_right->OnlyId = m_left->OnlyId = 0;
    m_onlyId = piece->onlyId;
    const auto owned = [](uint64_t onlyId) {
        // Returns a copy of the account's record, or null if the account has no such piece.
        const Piece* record = FindOwned<Piece>(onlyId);
        return record ? std::make_shared<Piece>(*record) : PieceRef<Piece>();
    };
    // What the account has of it may be newer. Of somebody else's piece there is nothing but the record.
    PieceRef<Piece> shown = heroId ? owned(piece->onlyId) : piece;
    if (!shown) shown = piece;

    const auto worn = WornBy<Piece>(CurrentHero());
    const bool isWorn = heroId && std::ranges::count(worn, piece->onlyId) > 0;
    // A worn piece goes to the left column alone, with the button to take it off. Otherwise the
    // left one gets what the hero has in the same place, and stays hidden if nothing is found
    // there.
    PieceRef<Piece> other = isWorn ? shown : nullptr;
    if (heroId && !isWorn) {
        const auto* row = DataConfig::GetConfig<typename Gear<Piece>::Row>(piece->id);
        const auto places = WornBy<Piece>(heroId);
        // Without a row the place is set one past the end, so the check below fails and nothing is
        // looked up.
        const auto place = row ? static_cast<size_t>(row->equipment) : places.size();
        if (place < places.size()) other = owned(places[place]);
    }
    SetShow(m_right.m_Piece.Get(), !isWorn);
    SetShow(m_left.m_Piece.Get(), other != nullptr);
    SetShow(m_left.m_Close, isWorn);

    // Before the columns fill, so that no button keeps what it did before.
    if (!isWorn) OfferWearing(shown, heroId);
    if (other) {
        AddClick(m_offBtn, [this, onlyId = other->onlyId] {
            return CloseAfter(Gear<Piece>::TakeOff(onlyId, CurrentHero()), onlyId);
        });
    }
    if (!isWorn) Fill(m_right, shown, heroId != 0);
    if (other) Fill(m_left, other, true);
    SetShow(m_change, !isWorn && other);
    // Has to follow both fills, which set the scores. With no left column its score is the 0 from
    // above.
    m_right->Compare(m_left->Score);

    if constexpr (Gear<Piece>::IsRelic) {
        Hear(RelicWashed, [this, piece](const RelicRef& washed) {
            if (!washed) return;
            // If the relic on the right was refined, the new record takes its place. If it was the
            // one on the left, the original piece is shown again, and the left column is looked up
            // afresh.
            if (washed->onlyId == m_right->OnlyId)
                Refill(std::pair(washed, CurrentHero()));
            else if (washed->onlyId == m_left->OnlyId)
                Refill(std::pair(piece, CurrentHero()));
        });
    } else if (heroId) {
        // The flag is cleared in the record that was passed in and in the account's own, since
        // shown may be a separate copy. Otherwise the next opening would post the message again.
        if (shown->isNewGet) {
            Msg::C2SLookEquip looked;
            looked.EquipIds() = {piece->onlyId};
            Post(looked);
            piece->isNewGet = false;
            for (EquipmentInfo& record : Gear<Piece>::Owned())
                if (record.onlyId == piece->onlyId) record.isNewGet = false;
        }
        ShowGuide(*shown);
    }
}

template <class Piece>
void EquipmentUIItem::OfferWearing(const PieceRef<Piece>& piece, int32_t heroId) {
    // Hero 0 hides both the button and the notice about the class; with a hero, exactly one of
    // them shows.
    const bool canWear = heroId && Gear<Piece>::CanWear(*piece, CurrentHero());
    SetShow(m_onBtn, canWear);
    SetShow(m_wrongOcp, heroId && !canWear);
    AddClick(m_onBtn,
             [this, onlyId = piece->onlyId] { return CloseAfter(Gear<Piece>::Wear({onlyId}, CurrentHero()), onlyId); });

    // Worn by anyone, not just the current hero. Such a piece shows m_other, unworn equipment
    // shows the sell button, and an unworn relic hides the whole area.
    const bool isWorn = !piece->heroIds.empty();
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
    // A piece of this rank opens the tip first, and its right button sells; other ranks are sold
    // straight from the button.
    if (row->rank == ::Rank::Myth)
        AddClick(m_sellBtn, [this] { SetShow(m_Tip, true); });
    else
        ClickOnceSeen(*this, {m_sellBtn}, [this, onlyId = piece.onlyId] { return SellItem(onlyId); });
    AddClick(m_RButtonlsell, [this, onlyId = piece.onlyId] {
        SetShow(m_Tip, false);
        return SellItem(onlyId);
    });
}

Engine::Task<> EquipmentUIItem::SellItem(uint64_t onlyId) {
    Msg::C2SSellEquip request;
    request.EquipId() = {onlyId};
    const auto reply = co_await Claim(request);
    // Without a reply the window stays as it is, and nobody is told of a change.
    if (!reply) co_return;
    AI::TriggerBus::PostTrigger(HeroesChanged);
    if (const auto window = After(*this, onlyId)) window->Close();
}

Engine::Task<> EquipmentUIItem::CloseAfter(Task<bool> change, uint64_t onlyId) {
    const bool changed = co_await change;
    if (!changed) co_return;
    if (const auto window = After(*this, onlyId)) window->Close();
}

Engine::Ref<EquipmentUIItem> EquipmentUIItem::After(const UIFormBase& asked, uint64_t onlyId) {
    // Asks the manager for the window open now, which need not be the form that made the request.
    const auto open = VKUIManager::Get<EquipmentUIItem>();
    if (!open || open->IsClosing()) return {};
    // The caller may close the window if the form that asked still lives or if the open one shows
    // the same piece. If piece 7 was sold and a new window shows 9, that one stays and is only
    // refilled below, as the change may concern it.
    if (asked.IsAlive() || open->m_onlyId == onlyId) return open;
    // Not while he decides something else in it.
    if (open->m_Tip->IsActiveSelf() || open->m_MythPanel->Object().IsActiveSelf()) return {};
    // Copied first, because OnInit writes m_shown and would otherwise read from the member it is
    // assigning.
    const Value shown = open->m_shown;
    open->Refill(shown);
    return {};
}

// The heroes' screen ends the lesson, once he wears all that he can.
void EquipmentUIItem::ShowGuide(const EquipmentInfo& piece) {
    // The lesson needs a piece that the current hero can wear in a place still empty, and the
    // heroes' screen has to be open.
    if (!RookieGuideData::EquipmentGuide || !VKUIManager::IsOpen("HeroUIform")
        || !VKTools::CanEquipmentAndEmpty(piece, CurrentHero()))
        return;
    SetShow(m_EquipmentUIItemGuide, true);
    AddClick(m_equipEnd, [this] {
        SetShow(m_EquipmentUIItemGuide, false);
        // Goes through the button itself, so the lesson wears the piece just as a tap would. This
        // relies on OfferWearing having set the click earlier.
        m_onBtn->Invoke();
    });
}

}  // namespace VK_UI
