/*
 * Sweeps a level for its rewards, once or five times at a click, and lists what came of it. OnInit
 * takes the level's row, shows prices, possible rewards and the sweeps left, and wires the buttons
 * to Sweep. Sweep asks the server, writes the day's count into mMopUPInfo, and then has the form
 * draw the count through UpdateSweep and the rewards through AddSweepReward. The counts hold for
 * one day, judged by server time against the record's stamp.
 */
#include "game/Screens/Levels/LevelSweepUIForm.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Levels/MapItems.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PriceColour.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SMopUP.h"
#include "game/Tables/Messages/MopUPAward.h"
#include "game/Tables/Messages/MopUPBaseInfo.h"
#include "game/Tables/Messages/MopUPInfo.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/ShopOtherInfo.h"

namespace VK_UI {

ENGINE_REGISTER(LevelSweepUIForm, UIFormBase);

namespace {

// With it, sweeps aren't counted.
bool HasCard() {
    // Other cards don't matter, and this one must have at least a second left to run. Before the
    // shop's data has arrived, the player counts as having no card.
    constexpr uint32_t card = 2;
    const auto& shop = ShopUIFormState::mShopData;
    if (!shop || !shop->OtherInfo()) return false;
    return std::ranges::any_of(shop->OtherInfo()->RechargeCardInfo(), [](const auto& one) {
        return one->ConfigId() == card && ServerTime::SecondsUntil(one->EndTime()) >= 1;
    });
}

}  // namespace

void LevelSweepUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_close, [this] { Close(); });
    AddClick(m_add_times, [this] { SetShow(m_Tip, true); });
    for (const auto* button : {&m_shutTip, &m_NChangeTip, &m_closeTip})
        AddClick(*button, [this] { SetShow(m_Tip, false); });
    AddClick(m_YChangeTip, [this] {
        SetShow(m_Tip, false);
        VKUIManager::Open("ShopUIForm", UIScene::OutSide);
    });
    SetShow(m_add_times, VKTools::IsLockPanel(FunctionId::Shop));
    // Everything after this needs the row. Without one the form keeps only the buttons wired
    // above, and no news reaches UpdateSweep, which reads the row's id.
    mapDesConfig = RowIn<MapDesConfig>(userdata);
    if (!mapDesConfig) return;
    SetText(m_guanqia, mapDesConfig->Names());
    SetText(m_total_times, "/" + std::to_string(ParamConfig::GetInt(ParamId::SweepsADay)));
    SetShow(m_no_Privilege_Card, !HasCard());
    SetShow(m_have_Privilege_Card, HasCard());
    UpdateSweep();
    // The record isn't touched: its stamp is now of an earlier day, so UpdateSweep shows the full
    // number again.
    Hear(NewDayBegins, [this] { UpdateSweep(); });
    ClickOnceSeen(*this, {m_Button_1}, [this] { return Sweep(1); });
    ClickOnceSeen(*this, {m_Button_5}, [this] { return Sweep(5); });
    if (const auto price = VKTools::GetParamConfig(ParamId::BattleCost); price && !price->empty()) {
        // The item and its count are copied into the lambda, because the price is gone when later
        // item news calls it. With 6 for each battle the buttons show 6 and 30, each coloured by
        // whether the player owns that many.
        const auto show = [this, ticket = price->EntryAt(0).first, each = price->EntryAt(0).second] {
            for (const auto& [text, sweeps] : {std::pair(&m_PriceOf1, 1), {&m_PriceOf5, 5}}) {
                const int32_t tickets = sweeps * each;
                SetText(*text, std::to_string(tickets));
                (*text)->SetColour(VKTools::PriceColour(VKTools::GetItemNum(ticket) >= tickets));
            }
        };
        show();
        Hear(ItemsChanged, show);
    }
    // A copy, so that adding the items of rewardfakeRound leaves the config row unchanged.
    auto brings = mapDesConfig->rewardRound;
    for (const auto& [item, count] : mapDesConfig->rewardfakeRound)
        if (!brings.contains(item)) brings[item] = count;
    FillItems<RewardItem>(m_cangetreward, VKTools::ChangeDicRewardToList(brings));
}

void LevelSweepUIForm::UpdateSweep() {
    // With 10 sweeps a day and 3 recorded for this level today, 7 are left. Other levels have
    // their own counts, and a record from an earlier day takes nothing off.
    int64_t left = ParamConfig::GetInt(ParamId::SweepsADay);
    if (mMopUPInfo && ServerTime::CheckServerTimeInToday(static_cast<int64_t>(mMopUPInfo->MopUpTime())))
        for (const auto& level : mMopUPInfo->MopUPBaseInfos())
            if (static_cast<int32_t>(level->MapDesConfigId()) == mapDesConfig->id) left -= level->Num();
    SetText(m_rest_times_have, std::to_string(left));
}

Engine::Task<> LevelSweepUIForm::Sweep(int32_t num) {
    Msg::C2SMopUP request;
    request.SetMapDesConfigId(static_cast<uint32_t>(mapDesConfig->id));
    request.SetNum(static_cast<uint32_t>(num));
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    // Those of earlier days don't count any more.
    if (!mMopUPInfo || !ServerTime::CheckServerTimeInToday(static_cast<int64_t>(mMopUPInfo->MopUpTime())))
        mMopUPInfo = std::make_shared<Msg::MopUPInfo>();
    // Stamped only after the check above; a new stamp on an old record would make its counts pass
    // for today's.
    mMopUPInfo->SetMopUpTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)));
    auto& levels = mMopUPInfo->MopUPBaseInfos();
    auto today = std::ranges::find_if(
        levels, [&](const auto& one) { return one->MapDesConfigId() == request.MapDesConfigId(); });
    if (today == levels.end()) {
        // Inserting may make the old iterator invalid, so the one for the new entry takes its
        // place.
        today = levels.insert(today, std::make_shared<Msg::MopUPBaseInfo>());
        (*today)->SetMapDesConfigId(request.MapDesConfigId());
    }
    (*today)->SetNum(reply->Num());  // all of today
    // He may have closed this screen meanwhile, and opened it again.
    const auto form = VKUIManager::Get<LevelSweepUIForm>();
    // The rewards go to the form that is open now, and only if it shows the same level.
    if (!form || form->mapDesConfig != mapDesConfig) co_return;
    form->UpdateSweep();
    form->AddSweepReward(reply->Awards());
}

// The awards come by value, since this goes on after the caller and its reply may be gone.
Engine::FreeTask<> LevelSweepUIForm::AddSweepReward(std::vector<std::shared_ptr<Msg::MopUPAward>> awards) {
    m_awards.insert(m_awards.end(), awards.begin(), awards.end());
    // The list is filled anew from all awards, so numbering starts over: one old award and five
    // new ones are numbered 1 to 6. The counter is shared with the fill, which may call back
    // later.
    const auto number = std::make_shared<size_t>(0);
    const auto fill = FillItems<SweepRewardUIItem>(&m_sweeplist->Content()->Object(), m_awards,
                                                   [number](auto& run, const auto&) { run.SetNumber(++*number); });
    // Waits for the rows, as the end of the list isn't known before they are there.
    if (co_await fill) m_sweeplist->ScrollToEnd();
}

}  // namespace VK_UI
