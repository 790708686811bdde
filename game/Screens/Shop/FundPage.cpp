#include "game/Screens/Shop/FundPage.h"

#include <numeric>

#include "game/Account/State/ShopState.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Shop/ShopReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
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

std::string NameOfMap(Type type, int32_t map) {
    const SerializationConfigBase* row = nullptr;
    if (type == Type::EMain)
        row = DataConfig::GetConfig<MapDesConfig>(map, false);
    else
        row = DataConfig::GetConfig<MapCollectConfig>(map, false);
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

void FundRewardUIItem::Listen(Taking take) {
    mTake = std::move(take);
    ShowReward(m_free, false);
    ShowReward(m_paid, true);
}

void FundRewardUIItem::ShowReward(const Ref<SceneObject>& place, bool isPaid) {
    const bool canTake = Funds::CanTake(*mConfig, isPaid);
    ShowGoods(place, isPaid ? mConfig->itempay : mConfig->itemfree, [this, isPaid, canTake](RewardItem& item) {
        SetShow(item.m_desText, false);
        SetShow(item.AlreadyGetImage, Funds::IsTaken(*mConfig, isPaid));
        SetShow(item.m_Fund_mask, isPaid && Funds::Bought(mConfig->Type) < mConfig->Phase);
        item.SetRed(canTake);
        if (!canTake) return;
        AddClick(item.RareButton, [this, isPaid] {
            Funds::Steps steps;
            (isPaid ? steps.Paid : steps.Free) = {static_cast<uint32_t>(mConfig->id)};
            mTake(steps);
        });
    });
}

// --- The page

void FundPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_text_main_line, [this] { LoadFundPanel(Type::EMain); });
    AddClick(m_text_Expedition, [this] { LoadFundPanel(Type::ECollect); });
    AddClick(m_Button_get_all, [this] { return Take(Funds::WhatWaits(mCurrentFundType, mCurrentPhase)); });
    AddClick(m_Button_buy, [this] { return BuyFund(); });
}

void FundPage::Fill() {
    SetShow(m_text_Expedition, VKTools::IsLockPanel(FunctionId::ResourceLevels));
    LoadFundPanel(mCurrentFundType);
    AskForFunds();
}

Engine::Task<> FundPage::AskForFunds() {
    const auto funds = co_await Msg::Ask<Msg::C2SApplyFundInfo>();
    if (!funds) co_return;
    ShopUIFormState::mS2CApplyFundInfo = funds;
    if (IsAlive()) LoadCurrentPhaseData(mCurrentPhase);
}

void FundPage::LoadFundPanel(Type type) {
    if (std::exchange(mCurrentFundType, type) != type) mCurrentPhase = 1;
    SetShow(m_mainline_light, type == Type::EMain);
    SetShow(m_Expedition_light, type == Type::ECollect);
    std::vector<int32_t> phases(static_cast<size_t>(std::max(Funds::Phases(type), 1)));
    std::iota(phases.begin(), phases.end(), 1);
    FillItems<FundSelectUIItem>(m_qishu_panel, phases, [this](FundSelectUIItem& item, int32_t phase) {
        SetShow(item.liang, phase == mCurrentPhase);
        SetShow(item.red, RedTree(FundTake, mCurrentFundType, phase).NeedRed());
        AddClick(item.Click, [this, phase] { LoadCurrentPhaseData(phase); });
    });
    LoadCurrentPhaseData(mCurrentPhase);
}

void FundPage::LoadCurrentPhaseData(int32_t phase) {
    mCurrentPhase = phase;
    const bool isMain = mCurrentFundType == Type::EMain, isBought = Funds::Bought(mCurrentFundType) >= phase;
    SetText(m_guanqia,
            Engine::Format(Language("Fund_Here"),
                           NameOfMap(mCurrentFundType, isMain ? ThePlayer.MainMap() : ThePlayer.CollectMap())));
    SetShow(m_bought, isBought);
    SetShow(m_Button_buy, !isBought);
    SetText(m_money, PayTool::PriceText(RechargeAllConfig::Find(RechargeAllConfig::coinType::eItemPack,
                                                                static_cast<int32_t>(mCurrentFundType))));
    ShowGoods(m_buyafter, Funds::PaidRewards(mCurrentFundType, phase, false));
    FillItems<FundRewardUIItem>(&m_Rewards->Content()->Object(), FundConfig::GetTypeConfig(mCurrentFundType, phase),
                                [this](FundRewardUIItem& item, const FundConfig*) {
                                    item.Listen([this](const Funds::Steps& steps) { Take(steps); });
                                });
    ShowDots();
}

void FundPage::ShowDots() {
    SetShow(m_MainLeveFundRed, RedTree(FundTypeRed, Type::EMain).NeedRed());
    SetShow(m_CollectLeveFundRed, RedTree(FundTypeRed, Type::ECollect).NeedRed());
    SetShow(m_FundOneTakered, RedTree(FundTake, mCurrentFundType, mCurrentPhase).NeedRed());
    for (const auto& item : m_qishu_panel->GetComponentsInChildren<FundSelectUIItem>()) {
        SetShow(item->liang, item->mCurrentPhase == mCurrentPhase);
        SetShow(item->red, RedTree(FundTake, mCurrentFundType, item->mCurrentPhase).NeedRed());
    }
}

Engine::Task<> FundPage::Take(Funds::Steps steps) {
    if (steps.IsEmpty()) co_return;
    Msg::C2STakeFundAward request;
    request.TakeFreeFundConfigIds() = steps.Free;
    request.TakeFundConfigIds() = steps.Paid;
    const auto taking = Claim(request);
    const auto reply = co_await taking;
    const auto& known = ShopUIFormState::mS2CApplyFundInfo;
    if (!reply || !known) co_return;
    const auto add = [](auto& list, const auto& more) { list.insert(list.end(), more.begin(), more.end()); };
    add(known->TakeFreeFundConfigIds(), reply->TakeFreeFundConfigIds());
    add(known->TakeFundConfigIds(), reply->TakeFundConfigIds());
    if (!IsAlive()) co_return;
    LoadCurrentPhaseData(mCurrentPhase);
    PostTrigger("RechargeSignRed");
}

// The phases are sold one after the other. He may look at another one while he pays.
Engine::Task<> FundPage::BuyFund() {
    const Type type = mCurrentFundType;
    const int32_t phase = mCurrentPhase;
    if (Funds::Bought(type) + 1 < phase) {
        ShowTips(Language("购买上一期后开放"));
        co_return;
    }
    GiftDiscountData offer;
    offer.mName = Language(type == Type::EMain ? "主线基金" : "远征基金");
    offer.mReward = Funds::PaidRewards(type, phase, true);
    offer.mRechargeAllConfig =
        RechargeAllConfig::Find(RechargeAllConfig::coinType::eItemPack, static_cast<int32_t>(type));
    const auto buying = PayTool::Offer(offer);
    const bool isBought = co_await buying;
    if (!isBought) co_return;
    Funds::SetBought(type, phase);
    if (!IsAlive()) co_return;
    LoadCurrentPhaseData(mCurrentPhase);
    PostTrigger("RechargeSignRed");
}

}  // namespace VK_UI
