/*
 * Lets the player pick one soldier, card of luck or occupation, and sends the pick to the server.
 * TrialOfferForm keeps its own copy of the offer, drops ids without a row and leaves the cards to
 * the derived form; a click on a card leads to Choose, which closes the form. Refresh puts new ids
 * into the same offer and goes through Load again. While its answer is awaited, m_isRefreshing
 * blocks both picks and further refreshes.
 */
#include "game/Screens/Trials/TrialOffers.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Battle/LevelUpUIForm.h"
#include "game/Screens/Battle/Luck/LuckdbNewUIItem.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SRefreshTrialInnerShop.h"
#include "game/Tables/Messages/C2SSelectTrialInnerShopItem.h"

namespace VK_UI {

// TrialOfferForm is left out because it is abstract.
ENGINE_REGISTER(TrialRecruitUIForm, UIFormBase);
ENGINE_REGISTER(TrialLuckUIForm, UIFormBase);
ENGINE_REGISTER(TrialMapSelectOccUIForm, UIFormBase);

// Goes into the same field as m_kind, which is 1 for soldiers and 2 for luck, so it must differ
// from both.
constexpr uint32_t OccupationChoice = 4;

void OfferOnIsland(const TrialOffer& soldiers, const TrialOffer& luck) {
    // Luck is opened before the soldiers, so that the soldier form comes to lie on top and is
    // dealt with first.
    if (!luck.ids.empty()) VKUIManager::Open<TrialLuckUIForm>(UIScene::OutSide, luck);
    if (!soldiers.ids.empty()) VKUIManager::Open<TrialRecruitUIForm>(UIScene::OutSide, soldiers);
}

void TrialOfferForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Without an offer in userdata the ids stay empty, and Load closes the form at once.
    if (const auto* offer = userdata.TryGet<TrialOffer>()) m_offer = *offer;
    AddClick(m_currentTeam, [] { VKUIManager::Open("TrialIslandReadyUIForm", UIScene::OutSide); });
    AddClick(m_Refresh_Coin, [this] { return Refresh(false); });
    AddClick(m_Refresh_Diamond, [this] { return Refresh(true); });
    Load();
}

void TrialOfferForm::Load() {
    UpdateCoin();
    // There has to be something to choose, or nobody would get out.
    std::erase_if(m_offer.ids, [this](uint32_t id) {
        // The luck form reads its rows without a null check, so ids that have no row must be gone
        // before ShowCards runs.
        const auto row = static_cast<int32_t>(id);
        return m_kind == 1 ? !DataConfig::Get<SoldierDataConfig>().Find(row)
                           : !DataConfig::Get<LuckDataConfig>().Find(row);
    });
    // The cast gives both branches the type void; nothing here waits for the cards to be filled.
    m_offer.ids.empty() ? Close() : void(ShowCards(m_offer.ids));
}

// The last price holds for all later times.
void TrialOfferForm::UpdateCoin() {
    // Picks the price by the number of refreshes already made. With three prices, 0 gives the
    // first, while 2 and 5 both give the third. The amount is the second number of an entry; an
    // empty list or a shorter entry gives 0.
    const auto priceOf = [](int32_t parameter, uint32_t before) {
        const auto prices = DataConfig::ParseStringList(ParamConfig::Get(parameter));
        // Emptiness is tested first because size() - 1 of an empty list would wrap to a huge
        // index.
        const auto price = prices.empty() ? std::vector<int32_t>()
                                          : DataConfig::ParseInt(prices[std::min<size_t>(before, prices.size() - 1)]);
        return price.size() < 2 ? 0 : price[1];
    };
    // Index 0 is enough, since honour pays for one refresh of an offer at most.
    const int32_t honour = priceOf(ParamId::HonourRefresh, 0);
    const bool isLeft = m_offer.refreshCoin < 1;
    SetText(m_spendCoinCount, "x" + std::to_string(honour));
    SetText(m_spendDiamondCount, "x" + std::to_string(priceOf(ParamId::DiamondRefresh, m_offer.refreshDiamond)));
    SetLanguage(m_coinLeftCount, isLeft ? "Trial_OneRefresh" : "剩余0次");
    // Having exactly the price is enough. The diamond button gets no such check here.
    m_Refresh_Coin->SetInteractable(isLeft && VKTools::GetItemNum(ItemId::IslandHonour) >= honour);
}

Engine::Task<> TrialOfferForm::Choose(uint32_t id) {
    // The cards on show are about to be replaced, so a click on them no longer counts.
    if (m_isRefreshing) co_return;
    Msg::C2SSelectTrialInnerShopItem request;
    request.SetSelectSoldierOrFate(m_kind);
    request.SetSelectId(id);
    request.SetSelectType(m_offer.type);
    // What the server refuses waits where it was offered.
    const auto reply = co_await Ask(request, 30);
    // The player may have closed the form during the wait.
    if (IsAlive()) Close();
}

Engine::Task<> TrialOfferForm::Refresh(bool diamonds) {
    if (m_isRefreshing) co_return;
    Msg::C2SRefreshTrialInnerShop request;
    request.SetRefreshType(m_offer.type);
    request.SetDiamondType(diamonds ? 2 : 1);
    m_isRefreshing = true;
    const auto reply = co_await Ask(request);
    // Cleared before the reply is checked, so that picking and refreshing work again after a
    // refusal.
    m_isRefreshing = false;
    if (!reply || !IsAlive()) co_return;
    // Counted only after a success, and before Load, whose UpdateCoin reads it: refreshCoin going
    // from 0 to 1 disables the honour button, refreshDiamond going from 0 to 1 shows the second
    // price.
    ++(diamonds ? m_offer.refreshDiamond : m_offer.refreshCoin);
    m_offer.ids = reply->SelectId();
    Load();
}

Engine::Task<bool> TrialRecruitUIForm::ShowCards(const std::vector<uint32_t>& ids) {
    LevelCards cards;
    for (const uint32_t id : ids)
        cards.push_back(std::make_shared<LevelCard>(CardType::Soldier, static_cast<int32_t>(id), 1));
    return FillItems<LevelUpCardUIItem>(m_CardSelet, cards, [this](LevelUpCardUIItem& item, const auto& card) {
        SetShow(FindObject(&item.Object(), "m_Amount"), false);
        SetShow(FindObject(&item.Object(), "m_skillpage"), false);  // it is passive, and those rest on the island
        // The id is copied into the handler, as the local list of cards does not last until the
        // click.
        ClickOnceSeen(*this, {item.invokeButton}, [this, id = static_cast<uint32_t>(card->id)] { return Choose(id); });
    });
}

Engine::Task<bool> TrialLuckUIForm::ShowCards(const std::vector<uint32_t>& ids) {
    std::vector<const LuckConfig*> cards;
    for (const uint32_t id : ids) cards.push_back(LuckConfig::Get(static_cast<int32_t>(id)));
    return FillItems<LuckdbNewUIItem>(m_LuckSelect, cards, [this](LuckdbNewUIItem& item, const LuckConfig* card) {
        ClickOnceSeen(*this, {item.selectButton}, [this, id = static_cast<uint32_t>(card->id)] { return Choose(id); });
    });
}

// --- An occupation

void TrialMapSelectOccUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    using enum VK_Base::Occupation;
    AddClick(m_close, [this] { Close(); });
    // The pointers to the member buttons are used within this function only; the handlers below
    // capture the occupation instead.
    const std::pair<const Bound<Button>*, VK_Base::Occupation> choices[] = {
        {&m_qishi, Knight}, {&m_zs, Warrior},   {&m_ss, Archer},   {&m_qiangshi, Spearman},
        {&m_js, Swordsman}, {&m_qxz, Assassin}, {&m_qss, Magician}};
    for (const auto& [button, occupation] : choices) {
        // An occupation can be chosen when the player owns at least one soldier of it; owned ids
        // without a row do not count.
        const bool hasOne = std::ranges::any_of(VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos,
                                                [occupation = occupation](const auto& own) {
                                                    const SoldierConfig* soldier = SoldierConfig::Get(own.id);
                                                    return soldier && soldier->profession == occupation;
                                                });
        (*button)->SetInteractable(hasOne);
        AddClick(*button, [this, occupation = occupation] { return Selected(occupation); });
    }
}

// Uses the message of Choose, with the number of the occupation as the id and the map as the
// source. The form closes whatever the answer is.
Engine::Task<> TrialMapSelectOccUIForm::Selected(VK_Base::Occupation occ) {
    Msg::C2SSelectTrialInnerShopItem request;
    request.SetSelectSoldierOrFate(OccupationChoice);
    request.SetSelectId(static_cast<uint32_t>(occ));
    request.SetSelectType(TrialOffer::Map);
    const auto reply = co_await Ask(request);
    if (IsAlive()) Close();
}

}  // namespace VK_UI
