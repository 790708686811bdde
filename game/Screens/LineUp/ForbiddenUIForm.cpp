/*
 * Lets the player keep soldiers out by putting them in places, which are held apart for Legend and
 * Epic. The lists of places and of banned soldiers are state shared by both forms. ForbiddenUIForm
 * draws them and buys further places, while ChooseForbiddenUIForm picks the soldier for one place
 * or lets him go again. After either change succeeds, UpdatePanel has to run, because the rows are
 * built from copies and don't follow the state by themselves.
 */
#include "game/Screens/LineUp/ForbiddenUIForm.h"

#include "game/Account/State/TempleState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SUnlockDisablePos.h"

namespace VK_UI {
namespace {

using BanData = ForbiddenUIFormState::BanData;

// Here and in PlacesOf, a rank other than Legend is treated as Epic.
int32_t PriceOf(::Rank rank) {
    return rank == ::Rank::Legend ? ItemId::LegendBan : ItemId::EpicBan;
}
// Returns the shared list itself, not a copy, so a caller sees its present contents.
std::vector<BanData>& PlacesOf(::Rank rank) {
    return rank == ::Rank::Legend ? ForbiddenUIFormState::mLegendBanIDs : ForbiddenUIFormState::mEpicBanIDs;
}

}  // namespace

ENGINE_REGISTER(ForbiddenUIForm, UIFormBase);
ENGINE_REGISTER(ForbiddenSlotUIItem, UIFormBase);
ENGINE_REGISTER(ForbiddenSoldierUIItem, UIFormBase);
ENGINE_REGISTER(ChooseForbiddenUIForm, UIFormBase);

// --- The places

void ForbiddenUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    VKTools::AddListener(m_return, [this] { Close(); });
    VKTools::AddListener(m_close, [this] { SetShow(m_UnlockPanel, false); });
    UpdatePanel();
}

// The first free place that he has somebody for, unless he has kept one out already.
Engine::Ref<Engine::Button> ForbiddenUIForm::GetGuideButton(const std::string& memberName) {
    if (memberName != "free" || !mBanIDs.empty()) return {};
    // Epic places are tried before Legend ones.
    for (const auto& [rank, list] :
         {std::pair(::Rank::Epic, m_EpicScroll.Get()), {::Rank::Legend, m_LegendScroll.Get()}}) {
        const auto isHis = [&](const SoldierConfig& one) {
            return one.rank == rank && TempleUIFormState::IsOwned(one);
        };
        // A free place is no help if he owns nobody of that rank, as the choice behind it would be
        // empty.
        if (!DataConfig::Get<SoldierDataConfig>().First(isHis)) continue;
        // Finds the rows that UpdatePanel has filled in, so it has to have run before.
        for (const auto& place : list->GetComponentsInChildren<ForbiddenSlotUIItem>())
            if (place->IsFree()) return place->TheButton();
    }
    return {};
}

// Draws the whole screen from the shared state. It runs on opening, after a purchase and after a
// ban has changed.
void ForbiddenUIForm::UpdatePanel() {
    const auto show = [this](::Rank rank, const Ref<SceneObject>& list, const Ref<Text>& count) {
        const std::vector<BanData>& places = PlacesOf(rank);
        FillItems<ForbiddenSlotUIItem>(list, places);
        // Filled places against unlocked ones. A soldier id of 0 counts as empty, so four places
        // with one locked and two filled give 2/3.
        SetText(count, Engine::Format("{0}/{1}", std::ranges::count_if(places, &BanData::mSoliderID),
                                      std::ranges::count(places, false, &BanData::mLock)));
    };
    show(::Rank::Legend, m_LegendScroll, m_LegendNum);
    show(::Rank::Epic, m_EpicScroll, m_EpicNum);
    std::vector<int32_t> banned;
    // Goes through the bans once for each rank, so that Legend soldiers come before Epic ones and
    // each group keeps its order.
    for (const ::Rank rank : {::Rank::Legend, ::Rank::Epic})
        for (const auto& [soldier, itsRank] : mBanIDs)
            if (itsRank == rank) banned.push_back(soldier);
    FillItems<ForbiddenSoldierUIItem>(m_ForbiddenScroll, banned);
    SetShow(m_Nobody, banned.empty());
    m_LegendSeats->Show(ItemId::LegendBan);
    m_EpicSeats->Show(ItemId::EpicBan);
}

void ForbiddenUIForm::BuyLock(::Rank rank) {
    // Remembers which rank the panel is asking about, so that Buy can tell later whether it still
    // does.
    m_asked = rank;
    SetSprite(m_icon, VKTools::FactsOf(PriceOf(rank)).Picture);
    SetShow(m_UnlockPanel, true);
    VKTools::AddListener(m_confirm, [this, rank] { return Buy(rank); });
}

Engine::Task<> ForbiddenUIForm::Buy(::Rank rank) {
    Msg::C2SUnlockDisablePos request;
    // 1 stands for Legend and 2 for Epic. The reply uses the same 1 to tell which count it
    // carries.
    request.SetType(rank == ::Rank::Legend ? 1 : 2);
    const auto reply = co_await Spend(request);
    if (reply) {
        (reply->Type() == 1 ? mLegendLockCount : mEpicLockCount) = static_cast<int32_t>(reply->UnlockNum());
        // Comes after the new count is stored and before the screen is drawn again, so that the
        // places match what was bought.
        InitData();
    }
    // He may have closed this screen meanwhile, opened it again, and been asked for others.
    const auto form = VKUIManager::Get<ForbiddenUIForm>();
    if (!form) co_return;
    // If he asked for Epic and the panel now asks for Legend, the Epic reply leaves it open. When
    // the rank still fits, it closes even if the purchase failed.
    if (form->m_asked == rank) SetShow(form->m_UnlockPanel, false);
    if (reply) form->UpdatePanel();
}

void ForbiddenSlotUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* place = userdata.TryGet<BanData>();
    if (!place) return;
    // A locked place isn't free, even though nobody is in it.
    m_isFree = !place->mLock && !place->mSoliderID;
    const SoldierConfig* soldier = place->mSoliderID ? SoldierConfig::Get(place->mSoliderID) : nullptr;
    SetShow(m_lock, place->mLock);
    SetShow(m_soldier, soldier);
    SetText(m_name, soldier ? soldier->Names() : "");
    if (soldier) SetSprite(m_soldier, "CharacterPic/" + soldier->headIconStr);
    // Copies the place, because the opening value may be gone by the time of the tap.
    VKTools::AddListener(m_add,
                         [place = *place] { VKUIManager::Open<ChooseForbiddenUIForm>(UIScene::OutSide, place); });
    // Looks the form up at the time of the tap, and does nothing if it isn't open.
    VKTools::AddListener(m_lock, [rank = place->mRank] {
        if (const auto form = VKUIManager::Get<ForbiddenUIForm>()) form->BuyLock(rank);
    });
}

void ForbiddenSoldierUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const SoldierConfig* soldier = userdata.Is<int32_t>() ? SoldierConfig::Get(userdata.As<int32_t>()) : nullptr;
    if (!soldier) return;
    m_db->SetStyle(soldier->rank == ::Rank::Legend ? "CardLegend" : "CardEpic");
    SetSprite(m_soldier, "CharacterPic/" + soldier->spriteQShow);
    VKTools::SetOffset(&m_soldier->Object(), soldier->banOffsetX, soldier->banOffsetY, soldier->banScale);
    SetText(m_name, soldier->Names());
}

// --- The choice

void ChooseForbiddenUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    VKTools::AddListener(m_CloseButton, [this] { Close(); });
    const auto* place = userdata.TryGet<BanData>();
    if (!place) return;
    // Confirming bans the soldier in the place this form was opened for.
    VKTools::AddListener(m_ConfirmButton, [this, number = place->mBanID] { return Change(true, number); });
    // Releasing goes by the place the selected soldier is in, which may be another one: opened for
    // place 2 with a soldier from place 5 selected, it sends 5. If he is in none, it sends 0.
    VKTools::AddListener(m_CancelButton, [this, rank = place->mRank] {
        const auto& places = PlacesOf(rank);
        const auto his = std::ranges::find(places, mSelect, &BanData::mSoliderID);
        return Change(false, his == places.end() ? 0 : his->mBanID);
    });
    // Nobody is selected yet, so there is nothing to release.
    SetShow(m_CancelButton, false);

    auto soldiers = DataConfig::Get<SoldierDataConfig>().All(
        [&](const auto& soldier) { return soldier.rank == place->mRank && TempleUIFormState::IsOwned(soldier); });
    const auto isBanned = [](const SoldierConfig* soldier) {
        return ForbiddenUIFormState::mBanIDs.Find(soldier->id) != nullptr;
    };
    // Puts the banned soldiers first and keeps the order within both groups: 11, 12, 13, 14 with
    // 13 banned become 13, 11, 12, 14.
    std::ranges::stable_partition(soldiers, isBanned);
    SetShow(m_Nobody, soldiers.empty());
    FillItems<CitySoldierUIItem>(
        m_HeroListScrollView, soldiers, [=, this](CitySoldierUIItem& card, const SoldierConfig* soldier) {
            SetShow(card.mBan, isBanned(soldier));
            VKTools::AddListener(card.ActiveButton, [isBanned, this, chosen = Ref<CitySoldierUIItem>(&card)] {
                mSelect = chosen->SoldierConfig->id;
                // Goes over all the cards, so the mark of an earlier selection is cleared as the
                // new one is set.
                for (const auto& other : m_HeroListScrollView->GetComponentsInChildren<CitySoldierUIItem>(true))
                    SetShow(other->img, other == chosen);
                // Looked up at the tap. Just one of the two buttons is shown: release for a banned
                // soldier, confirm for any other.
                const bool banned = isBanned(chosen->SoldierConfig);
                SetShow(m_CancelButton, banned);
                SetShow(m_ConfirmButton, !banned);
            });
        });
}

Engine::Task<> ChooseForbiddenUIForm::Change(bool ban, int32_t place) {
    // 0 means that no card has been tapped.
    if (!mSelect) {
        ShowTips(Language("185"));
        co_return;
    }
    const auto changing = ForbiddenUIFormState::SendData(mSelect, ban, place);
    const bool done = co_await changing;
    // The two forms are checked apart, since either may have closed during the wait. If this one
    // is gone, the places are still drawn again. After a failure it stays open, so he can try once
    // more.
    if (const auto form = VKUIManager::Get<ForbiddenUIForm>(); form && done) form->UpdatePanel();
    if (IsAlive() && done) Close();
}

}  // namespace VK_UI
