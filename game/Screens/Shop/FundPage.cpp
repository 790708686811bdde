/*
 * Shows the funds, one phase at a time, and lets the player buy a phase and take the rewards of
 * its steps. Choosing a fund rebuilds the phases, and choosing a phase rebuilds the steps through
 * LoadCurrentPhaseData. The items don't talk to the server: a step hands its id to FundPage::Take.
 * What is bought and taken lives in ShopUIFormState::mS2CApplyFundInfo, which AskForFunds replaces
 * and Take and BuyFund amend, so the page is redrawn after each of them.
 */
#include "game/Screens/Shop/FundPage.h"

#include <numeric>

#include "game/Account/State/ShopState.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Shop/ShopReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/C2SApplyFundInfo.h"
#include "game/Tables/Messages/C2STakeFundAward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CApplyFundInfo.h"
#include "game/Tables/Messages/S2CTakeFundAward.h"

namespace VK_UI {

using namespace RedDots;
using Type = Funds::Type;

ENGINE_REGISTER(FundSelectUIItem, UIFormBase);
ENGINE_REGISTER(FundRewardUIItem, UIFormBase);
ENGINE_REGISTER(FundPage, UIFormBase);

namespace {

// The two funds count maps in different tables. An empty text comes back if no row is found.
std::string NameOfMap(Type type, int32_t map) {
    const SerializationConfigBase* row = nullptr;
    if (type == Type::EMain)
        row = DataConfig::GetConfig<MapDesConfig>(map, false);
    else
        row = DataConfig::GetConfig<MapCollectConfig>(map, false);
    // Who has passed them all stands behind the last one.
    if (!row && type == Type::ECollect) row = DataConfig::GetConfig<MapCollectConfig>(map - 1, false);
    return row ? row->Names() : std::string();
}

}  // namespace

void FundSelectUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mCurrentPhase = userdata.AsOr<int32_t>(0);
    SetText(m_huitext, Engine::Replace(Language("第X期"), "X", std::to_string(mCurrentPhase)));
}

// --- A step

void FundRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mConfig = RowIn<FundConfig>(userdata);
    if (!mConfig) return;
    SetText(m_reward_title, NameOfMap(mConfig->Type, mConfig->Condition));
    SetShow(m_reward_title_light, Funds::IsReached(*mConfig));
}

// Must come after OnInit, because ShowReward reads mConfig without a test. The rewards are drawn
// here and not in OnInit, so that m_take is set before a press can need it.
void FundRewardUIItem::Listen(Taking take) {
    m_take = std::move(take);
    ShowReward(m_free, false);
    ShowReward(m_paid, true);
}

void FundRewardUIItem::ShowReward(const Ref<SceneObject>& place, bool isPaid) {
    const bool canTake = Funds::CanTake(*mConfig, isPaid);
    ShowGoods(place, isPaid ? mConfig->itempay : mConfig->itemfree, [this, isPaid, canTake](RewardItem& item) {
        SetShow(item.m_desText, false);
        SetShow(item.AlreadyGetImage, Funds::IsTaken(*mConfig, isPaid));
        // Covers paid rewards of a phase not yet bought: with one phase bought, those of phase 2
        // are masked and those of phase 1 aren't.
        SetShow(item.m_Fund_mask, isPaid && Funds::Bought(mConfig->Type) < mConfig->Phase);
        item.SetRed(canTake);
        // A reward that can't be taken gets no click of its own here.
        if (!canTake) return;
        AddClick(item.RareButton, [this, isPaid] {
            Funds::Steps steps;
            (isPaid ? steps.Paid : steps.Free) = {static_cast<uint32_t>(mConfig->id)};
            return m_take(steps);
        });
    });
}

// --- The page

void FundPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_phase.Choose(1);
    // The phase goes back to 1, as the other fund may have fewer phases than the one chosen
    // before.
    m_fund.Listen([this](Type) {
        m_phase.Choose(1);
        LoadFundPanel();
    });
    // The choice is read at the time of the press, so the button follows the fund and phase on
    // show.
    AddClick(m_Button_get_all, [this] { return Take(Funds::WhatWaits(m_fund.Chosen(), m_phase.Chosen())); });
    AddClick(m_Button_buy, [this] { return BuyFund(); });
}

void FundPage::Fill() {
    m_fund.Show(Type::ECollect, VKTools::IsLockPanel(FunctionId::ResourceLevels));
    m_fund.Mark(m_fund.Chosen());
    LoadFundPanel();
    // The page is drawn first with what is known already, and again when the answer arrives.
    AskForFunds();
}

Engine::FreeTask<> FundPage::AskForFunds() {
    const auto funds = co_await Msg::Ask<Msg::C2SApplyFundInfo>();
    if (!funds) co_return;
    // Stored before the IsAlive test: the answer is shared state and is worth keeping even if the
    // page has been closed.
    ShopUIFormState::mS2CApplyFundInfo = funds;
    if (IsAlive()) LoadCurrentPhaseData();
}

void FundPage::LoadFundPanel() {
    // At least one phase is listed, even if Phases gives 0; three phases give 1, 2, 3.
    std::vector<int32_t> phases(static_cast<size_t>(std::max(Funds::Phases(m_fund.Chosen()), 1)));
    std::iota(phases.begin(), phases.end(), 1);
    FillItems<FundSelectUIItem>(m_qishu_panel, phases, [this](FundSelectUIItem& item, int32_t phase) {
        SetShow(item.red, RedTree(FundTake, m_fund.Chosen(), phase).NeedRed());
        m_phase.Add(phase, item.liang, item.Click, [this] { LoadCurrentPhaseData(); });
    });
    LoadCurrentPhaseData();
}

void FundPage::LoadCurrentPhaseData() {
    const Type fund = m_fund.Chosen();
    const int32_t phase = m_phase.Chosen();
    // Bought is a count, and phases are sold in order, so a count of 2 means that phases 1 and 2
    // are owned.
    const bool isMain = fund == Type::EMain, isBought = Funds::Bought(fund) >= phase;
    SetText(m_guanqia, Engine::Format(Language("Fund_Here"),
                                      NameOfMap(fund, isMain ? ThePlayer->MainMap() : ThePlayer->CollectMap())));
    SetShow(m_bought, isBought);
    SetShow(m_Button_buy, !isBought);
    SetText(m_money, PayTool::PriceText(
                         RechargeAllConfig::Find(RechargeAllConfig::coinType::eItemPack, static_cast<int32_t>(fund))));
    // Passing false sums up the whole phase, including steps that the player hasn't reached.
    ShowGoods(m_buyafter, Funds::PaidRewards(fund, phase, false));
    FillItems<FundRewardUIItem>(&m_Rewards->Content()->Object(), FundConfig::GetTypeConfig(fund, phase),
                                [this](FundRewardUIItem& item, const FundConfig*) {
                                    item.Listen([this](const Funds::Steps& steps) { return Take(steps); });
                                });
    ShowDots();
}

// Refreshes the dots in place, without rebuilding items, which is why each phase item keeps its
// number.
void FundPage::ShowDots() {
    m_fund.ShowDots([](Type fund) { return RedTree(FundTypeRed, fund).NeedRed(); });
    SetShow(m_FundOneTakered, RedTree(FundTake, m_fund.Chosen(), m_phase.Chosen()).NeedRed());
    for (const auto& item : m_qishu_panel->GetComponentsInChildren<FundSelectUIItem>())
        SetShow(item->red, RedTree(FundTake, m_fund.Chosen(), item->mCurrentPhase).NeedRed());
}

Engine::Task<> FundPage::Take(Funds::Steps steps) {
    // Nothing waits, so the server isn't asked.
    if (steps.IsEmpty()) co_return;
    Msg::C2STakeFundAward request;
    request.TakeFreeFundConfigIds() = steps.Free;
    request.TakeFundConfigIds() = steps.Paid;
    const auto taking = Claim(request);
    const auto reply = co_await taking;
    // Looked up after the wait, so the ids go into the answer held now, not one that AskForFunds
    // may have replaced meanwhile.
    const auto& known = ShopUIFormState::mS2CApplyFundInfo;
    if (!reply || !known) co_return;
    const auto add = [](auto& list, const auto& more) { list.insert(list.end(), more.begin(), more.end()); };
    // The ids that the server confirms are added, not those that were requested. From then on
    // Funds::IsTaken finds them and the rewards can't be taken twice.
    add(known->TakeFreeFundConfigIds(), reply->TakeFreeFundConfigIds());
    add(known->TakeFundConfigIds(), reply->TakeFundConfigIds());
    if (!IsAlive()) co_return;
    LoadCurrentPhaseData();
    AI::TriggerBus::PostTrigger(ShopDuesChanged);
}

// The phases are sold one after the other. He may look at another one while he pays.
Engine::Task<> FundPage::BuyFund() {
    // Fund and phase are copied before the wait, so that SetBought records what was paid for,
    // whatever is chosen by then.
    const Type type = m_fund.Chosen();
    const int32_t phase = m_phase.Chosen();
    // With one phase bought, phase 2 passes (2 < 2 is false) and phase 3 is refused (2 < 3).
    if (Funds::Bought(type) + 1 < phase) {
        ShowTips(Language("购买上一期后开放"));
        co_return;
    }
    GiftDiscountData offer;
    offer.mName = Language(type == Type::EMain ? "主线基金" : "远征基金");
    // Only the steps already reached are offered as the immediate reward.
    offer.mReward = Funds::PaidRewards(type, phase, true);
    offer.mRechargeAllConfig =
        RechargeAllConfig::Find(RechargeAllConfig::coinType::eItemPack, static_cast<int32_t>(type));
    const auto buying = PayTool::Offer(offer);
    const bool isBought = co_await buying;
    if (!isBought) co_return;
    // Comes before the IsAlive test, so that the purchase is recorded even if the page was closed
    // during the payment.
    Funds::SetBought(type, phase);
    if (!IsAlive()) co_return;
    LoadCurrentPhaseData();
    AI::TriggerBus::PostTrigger(ShopDuesChanged);
}

}  // namespace VK_UI
