/*
 * Runs the summoning screen: it fetches the pools, keeps one of them chosen and turns presses into
 * draw requests. Begin asks for all pools, UpdateLeftOption builds the pages and picks one, and
 * OnSelectItem asks for that pool's data, which UpdatePoolData then shows. A summoning goes from
 * Summon through CheckCost either straight to DrawCards or by way of the diamond tip. The chosen
 * id and the last reply are static state that PoolShowcase reads too, so they are set before the
 * panels are refreshed. A wait can outlive the form, which is why IsAlive is asked before the
 * controls are touched again.
 */
#include "game/Screens/Pool/PoolUIForm.h"

#include "engine/UI/Curtain.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Common/DiamondTipUIForm.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Gifts/PackOffer.h"
#include "game/Screens/Pool/PoolItems.h"
#include "game/Screens/Pool/PoolReds.h"
#include "game/Screens/Pool/PoolResultUIForm.h"
#include "game/Screens/Pool/SummonMusic.h"
#include "game/Screens/SpinePoolsManager.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/UIRoot.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SDrawCards.h"
#include "game/Tables/Messages/C2SGetAllDrawCards.h"
#include "game/Tables/Messages/C2SGetNormDrawCards.h"
#include "game/Tables/Messages/CardPoolItem.h"
#include "game/Tables/Messages/S2CDrawCards.h"
#include "game/Tables/Messages/S2CGetAllDrawCards.h"

namespace VK_UI {

using RedDots::RedTree;
using VK_Base::RookieGuideData;

// These methods can be reached by their string names, so whoever renames one has to keep the
// string and its users in step.
ENGINE_REGISTER(PoolUIForm, UIFormBase)
    .Method("ShowTenRed", &PoolUIForm::ShowTenRed)
    .Method("ShowSelectPoolRed", &PoolUIForm::ShowSelectPoolRed)
    .Method("ShowSelectShenHuaRed", &PoolUIForm::ShowSelectShenHuaRed)
    .Method("ShowRewardRed", &PoolUIForm::ShowRewardRed);

void PoolUIForm::OnInit(const Value& userdata) {
    mbOpen = true;
    SetShow(m_Tip, false);
    SetShow(m_GachaUIFormGuide, false);
    // Items can change while the screen is open, and with them both the amounts and whether a dot
    // is due.
    Hear(ItemsChanged, [this] {
        ShowCosts();
        UpdateRed();
    });
    m_Extras->Changed = [this] { UpdatePoolData(); };

    AddClick(m_return, [this] { Close(); });
    AddClick(m_Shop, [this] { OpenShop(); });
    AddClick(m_detail_button, [this] { return ShowRates(); });
    for (const Bound<Button>* button : {&m_close, &m_shutTip}) AddClick(*button, [this] { SetShow(m_Tip, false); });
    UIFormBase::OnInit(userdata);
    // A new day runs Begin again on the open form, so Begin must also work with pages and a choice
    // already there.
    Hear(NewDayBegins, [this] { Begin(); });
    Begin();
}

Engine::FreeTask<> PoolUIForm::Begin() {
    const auto reply = co_await Msg::Ask<Msg::C2SGetAllDrawCards>();
    if (!IsAlive()) co_return;
    // Without the reply there is nothing to choose from, so the form closes itself.
    if (!reply) {
        Close();
        co_return;
    }
    mAllCardsData = reply;
    mBiaoZunCardsData = msNormDrawCardsData = reply->NormDrawCard();
    const Task<> filling = UpdateLeftOption(true);
    co_await filling;
    if (!IsAlive()) co_return;
    // Set only after the filling, because UpdateLeftOption reads it to tell the first run from a
    // new day.
    m_hasPools = true;
    // Only now there is a pool to draw from.
    AddClick(m_oneSummon, [this] { return Summon(1); });
    AddClick(m_tenSummon, [this] { return Summon(10); });
    StartGuide();
}

// Whoever asks before the pools have come sees them as soon as they do.
Engine::Task<> PoolUIForm::ShowRates() {
    // The second condition ends the waiting when the form is closed before the pools have come.
    const auto pools = Engine::Tasks::Until([this] { return m_hasPools || !IsAlive(); });
    co_await pools;
    if (IsAlive()) m_Detail->ShowDetails(mNowChoosedPoolID);
}

// --- The pools

Engine::FreeTask<> PoolUIForm::UpdateLeftOption(bool choose) {
    if (!mAllCardsData) co_return;
    // A copy, so that taking out pools leaves mAllCardsData whole for the next call.
    auto pools = mAllCardsData->CardPoolItems();
    std::erase_if(pools, [](const auto& pool) { return !IsThere(*pool); });
    const PoolConfig* standard = GetNormPoolConfig();
    // He begins with the standard one. At a new day, the one that he has chosen stays for as long as it is there.
    const bool stays = !choose || (m_hasPools && std::ranges::any_of(pools, [](const auto& pool) {
                                       return static_cast<int32_t>(pool->PoolId()) == mNowChoosedPoolID;
                                   }));
    if (!stays) SetShow(m_Tip, false);  // it offers slips for another one
    // With pool 7 chosen, a new day keeps 7 if the list still has it and otherwise takes
    // standard->id. At the first run m_hasPools is false, so an id left from an earlier visit does
    // not count. Without a standard row the present id stays.
    const int32_t chosen = !stays && standard ? standard->id : mNowChoosedPoolID;
    const auto filling =
        FillItems<PoolPageUIItem>(m_poolList, pools, [this, choose, chosen](PoolPageUIItem& item, const auto&) {
            item.Object().SetName("Pool" + std::to_string(item.PoolID));
            AddClick(item.m_Button, [this, one = Ref<PoolPageUIItem>(&item)] {
                // The lock is read at the press, not when the page is filled.
                if (!one->mbLock) OnSelectItem(one);
            });
            if (item.PoolID != chosen) return;
            item.SetChoose(true);
            // With choose false the page is only marked, and no request goes out: after a
            // summoning its reply has already brought the data.
            if (choose) OnSelectItem(&item);
        });
    // The dots wait for the pages, since ShowSelectPoolRed looks for its page among them.
    if (co_await filling) UpdateRed();
}

// Marks the page and sets the id at once; title, prices, figure and greeting follow when the
// server has answered. If the request fails, they stay as they are.
Engine::FreeTask<> PoolUIForm::OnSelectItem(Ref<PoolPageUIItem> item) {
    for (const auto& other : m_poolList->GetComponentsInChildren<PoolPageUIItem>(true)) other->SetChoose(other == item);
    // The copy remembers which pool this call has asked for. If he presses 2 and then 3, the
    // answer for 2 finds 3 chosen and draws nothing.
    const int32_t pool = mNowChoosedPoolID = item->PoolID;
    Msg::C2SGetNormDrawCards request;
    request.SetPoolId(static_cast<uint32_t>(pool));
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    Remember(reply);
    if (!IsAlive() || pool != mNowChoosedPoolID) co_return;  // he has gone on to another one
    UpdatePoolData();
    m_Extras->UpdateReward();
    m_PoolPanel->Greet();
}

// Asks the server nothing: it draws from the pool's row and the last reply, and can be repeated
// whenever one of them has changed. If either is missing, the screen stays as it is.
void PoolUIForm::UpdatePoolData() {
    const PoolConfig* row = PoolConfig::Get(mNowChoosedPoolID);
    if (!row || !msNormDrawCardsData) return;
    const auto icon = [](const Bound<Image>& image, int32_t item) {
        if (const auto* one = ItemConfig::Get(item)) image->SetSprite(VKTools::GetItemIconByStr(one->icon));
    };
    m_PoolTitle->SetSprite(VKTools::GetItemIconByStr(row->poolTitle));
    SetText(m_PoolName, row->Names());
    const auto type = static_cast<PoolType>(row->type);
    // Exactly one of the three captions shows; a pool neither for new players nor for relics
    // counts as one of soldiers.
    SetShow(m_text_hero, type == PoolType::eNewPlayer);
    SetShow(m_text_relic, type == PoolType::eRelic);
    SetShow(m_text_soldier, type != PoolType::eNewPlayer && type != PoolType::eRelic);

    icon(m_SummonImage, row->GetCostItemID().first);
    // If a price lists several items, each overwrites the one before and the last stays visible.
    // CheckCost takes the last entry of price10 to match.
    for (const auto& [item, count] : row->price1) icon(m_oneMaterial, item), SetText(m_oneNum, std::to_string(count));
    for (const auto& [item, count] : row->price10) icon(m_tenMaterial, item), SetText(m_tenNum, std::to_string(count));
    const auto describe = [](const Ref<Button>& button, int32_t item) {
        AddClick(button, [item] { VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, Boxed(ItemConfig::Get(item))); });
    };
    describe(m_DiamondIcon, ItemId::Diamonds);
    describe(m_SummonIcon, row->GetCostItemID().first);
    ShowCosts();

    // A limit of 100 with 30 draws today leaves 70.
    const int32_t left = row->limit - static_cast<int32_t>(msNormDrawCardsData->DayDrawNum());
    SetText(m_restNum, Engine::Replace(Language("155"), "x", std::to_string(left)));
    // The list can be empty, and back() needs an entry; in that case the former text stays.
    if (const auto& due = msNormDrawCardsData->MustNum(); !due.empty())
        SetText(m_summonNum, Engine::Replace(Language("Pool_Promise"), "x", std::to_string(due.back())));
    m_PoolPanel->ShowZanShiSoldier();
    UpdateRed();
}

// Needs no reply from the server, so it can follow every change of items. The diamonds are shown
// even without a pool row.
void PoolUIForm::ShowCosts() {
    const PoolConfig* row = PoolConfig::Get(mNowChoosedPoolID);
    SetText(m_DiamondNum, std::to_string(VKTools::GetDiamondNum()));
    if (row) SetText(m_SummonNum, std::to_string(VKTools::GetItemNum(row->GetCostItemID().first)));
}

void PoolUIForm::OpenShop() {
    static const std::map<PoolType, EOpenShopAction> pages = {{PoolType::eNorm, EOpenShopAction::eOpenSoliderShop},
                                                              {PoolType::eSelect, EOpenShopAction::eOpenSoliderShop},
                                                              {PoolType::eLimitTime, EOpenShopAction::eOpenActiveShop},
                                                              {PoolType::eNewPlayer, EOpenShopAction::eOpenmNormal},
                                                              {PoolType::eRelic, EOpenShopAction::eOpenJingJi}};
    const auto page = pages.find(static_cast<PoolType>(mNowChoosedPoolID));
    // A kind of pool without an entry opens nothing.
    if (page != pages.end()) VKUIManager::Open("ShopUIForm", UIScene::OutSide, page->second);
}

// --- Summoning

PoolUIForm::Cost PoolUIForm::CheckCost(int32_t count) const {
    const PoolConfig* row = PoolConfig::Get(mNowChoosedPoolID);
    if (!row) return {};
    auto [item, need] = row->GetCostItemID();
    // Ten at once have their own price, if the row gives one; otherwise the pair from
    // GetCostItemID stands. The check for emptiness also keeps size() - 1 from wrapping around.
    if (count == 10 && !row->price10.empty()) {
        const auto last = row->price10.EntryAt(row->price10.size() - 1);
        item = last.first;
        need = last.second;
    }
    const int32_t owned = VKTools::GetItemNum(item);
    // Owning 7 where 10 are needed gives Missing 3. Owning 12 gives 0 and not -2, so that Missing
    // alone tells whether he can pay.
    return {item, std::max(need - owned, 0), owned};
}

// Goes one of three ways: with enough items it draws, with too few it offers diamonds for the
// rest, and where the pool has no diamond price, a DiamondsForMissing of 0, it only says what is
// lacking.
Engine::Task<> PoolUIForm::Summon(int32_t count) {
    const Cost cost = CheckCost(count);
    const PoolConfig* row = PoolConfig::Get(mNowChoosedPoolID);
    if (!cost.Missing) {
        const Task<> drawing = DrawCards(count);
        co_await drawing;
    } else if (row && row->DiamondsForMissing()) {
        ShowTip(cost, count);
    } else {
        const auto pool = static_cast<PoolType>(mNowChoosedPoolID);
        ShowTips(Language(pool == PoolType::eSelect ? "158" : pool == PoolType::eNewPlayer ? "159" : "圣物券数量不足"));
    }
}

// Relies on the chosen pool having a row, which Summon has checked. For example, 3 missing slips
// at 200 diamonds each come to 600.
void PoolUIForm::ShowTip(const Cost& cost, int32_t count) {
    const auto text = [](int32_t item, int32_t number) {
        return Engine::Format("<size=36><sprite={0}></size>{1}", item, number);
    };
    const int32_t diamonds = cost.Missing * PoolConfig::Get(mNowChoosedPoolID)->DiamondsForMissing();
    SetText(m_Info_diamond_text, text(ItemId::Diamonds, diamonds));
    SetText(m_Info_card_text, text(cost.Item, cost.Missing));
    SetText(m_Info_cardNum, text(cost.Item, cost.Owned));
    SetShow(m_Tip, true);
    // The press gets the sum and the count of this call, so a tip for other numbers has to go
    // through ShowTip again.
    AddClick(m_Button, [this, diamonds, count] { return PayWithDiamonds(diamonds, count); });
}

Engine::Task<> PoolUIForm::PayWithDiamonds(int32_t diamonds, int32_t count) {
    // The tip stays open under this form, so he can press its button again afterwards.
    if (VKTools::GetDiamondNum() < diamonds && VKTools::CanPayJinZuan(diamonds)) {
        VKUIManager::Open<DiamondTipUIForm>(UIScene::OutSide, diamonds);  // gives gold diamonds for them
        co_return;
    }
    SetShow(m_Tip, false);
    const Task<> drawing = DrawCards(count);
    co_await drawing;
}

Engine::Task<> PoolUIForm::DrawCards(int32_t count) {
    // The order matters: without a chosen pool the flag is not touched. exchange sets it and
    // returns what it was, so a second press during the wait ends here.
    if (mNowChoosedPoolID < 0 || std::exchange(m_isDrawing, true)) co_return;
    SummonMusic::Begin();
    UIRoot::ShowBlackMask(true, 0.5f);
    // The request names the pool and the number only, not what pays for them.
    Msg::C2SDrawCards request;
    request.SetPoolId(static_cast<uint32_t>(mNowChoosedPoolID));
    request.SetDrawNum(static_cast<uint32_t>(count));
    const auto reply = co_await Ask(request);
    // Released before the answer is looked at, so that he can try again after a failure.
    m_isDrawing = false;
    if (!reply) {
        LOG::logError(Engine::Format("请求{0}次召唤失败", count));
        // No result form follows a failure, so the mask and the music are undone here.
        UIRoot::ShowBlackMask(false, 1.5f);
        SummonMusic::End();
        co_return;
    }
    Remember(reply->S2CMsg());
    const auto opening =
        VKUIManager::Open<PoolResultUIForm>(UIScene::OutSide, std::shared_ptr<Msg::S2CDrawCards>(reply));
    co_await opening;
    // Read before EndLesson moves the guide on.
    if (RookieGuideData::GachaGuide) RookieGuideData::mJoinGuide = true;  // these can join his army
    EndLesson();
    const Task<> shown = Engine::Tasks::Until([] { return !Engine::Curtain::IsAnyDown(); });
    co_await shown;  // nobody sees the rest
    if (!IsAlive()) co_return;
    // The present pool stays chosen, as Remember already has its new data.
    UpdateLeftOption(false);
    UpdatePoolData();
    m_Extras->UpdateReward();
    if (!m_isTaught) co_return;
    // Both lie in m_GachaUIFormGuide, so they stay unseen if he has pressed the guide away.
    SetShow(m_GachaGuide, false);
    SetShow(m_CloseGuide, true);
}

void PoolUIForm::StartGuide() {
    // The lesson starts only if the guide has come to it and he has the means for ten summonings.
    if (!RookieGuideData::GachaGuide || !CanSummonTen()) return;
    m_isTaught = true;
    SetShow(m_GachaUIFormGuide, true);
    SetShow(m_CloseGuide, false);
    // A press beside the way means that he has other plans.
    for (const auto& lesson : {m_GachaGuide.Get(), m_CloseGuide.Get()})
        AddClick(lesson->GetComponent<Button>(), [this] { SetShow(m_GachaUIFormGuide, false); });
}

// Now he has whom he can make stronger.
void PoolUIForm::EndLesson() {
    // Noted before GoOnWith changes the guide. It adds to the flag and never clears it, so a
    // second call forgets nothing.
    m_isTaught |= RookieGuideData::GachaGuide;
    RookieGuideData::GachaGuide.GoOnWith(RookieGuideData::StarGuide);
}

// --- Red dots

void PoolUIForm::UpdateRed() {
    RedTree(RedDots::PoolAllRed).Init(this);
}

// All pools share one button for ten, so a dot meant for another pool is dropped. UpdatePoolData
// asks for the dots anew after a change of pool.
void PoolUIForm::ShowTenRed(int32_t pool, bool show) {
    if (pool == mNowChoosedPoolID) SetShow(m_tenRed, show);
}

void PoolUIForm::ShowSelectPoolRed(int32_t poolId, bool show) {
    for (const auto& item : m_poolList->GetComponentsInChildren<PoolPageUIItem>(true))
        if (item->PoolID == poolId) item->ShowRed(show);
}

// --- The end

void PoolUIForm::OnClosing() {
    SpinePoolsManager::ResetAllSpine();
    AI::TriggerBus::PostTrigger(PortraitChanged, false);
    mbOpen = false;
    // Leaving without a summoning ends a lesson that has begun as well.
    if (m_isTaught) EndLesson();
    WelcomeNewSoldiers(!m_isTaught);  // what he is offered waits until the lesson is over
}

void PoolUIForm::OnClose(const Value& userdata) {
    // Does nothing if no former music is kept, as after a visit without a summoning.
    SummonMusic::End();
    UIFormBase::OnClose(userdata);
}

}  // namespace VK_UI
