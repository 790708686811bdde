/*
 * Runs the sign-in calendar of the privilege cards: days to sign, time left on the cards and a bar
 * of rewards for many days. Load asks the server and stores the answer in the shared
 * mRechargeSignData; LoadRechargeSign draws everything from there. Signing a day or taking a bar
 * reward claims it from the server, updates the same data and draws again. Since the data outlives
 * the window, it is updated even if the window has closed meanwhile, while drawing needs IsAlive.
 */
#include "game/Screens/Recharge/RechargeSignUIForm.h"

#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Messages/C2SApplyRechargeSign.h"
#include "game/Tables/Messages/C2SRechargeSignSign.h"
#include "game/Tables/Messages/C2STakeRechargeSignNumReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/RechargeCardInfoBySign.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CRechargeSignSign.h"
#include "game/Tables/Messages/S2CTakeRechargeSignNumReward.h"

namespace VK_UI {

ENGINE_REGISTER(RechargeSignUIForm, UIFormBase);
ENGINE_REGISTER(RechargeSignUIItem, UIFormBase);

void RechargeSignUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* row = RowIn<RechargeSignConfig>(userdata);
    const auto& data = RechargeSignUIFormState::mRechargeSignData;
    if (!row || !data) return;
    SetText(m_day, Engine::Replace(Language(37), "x", std::to_string(row->num)));
    // Ids count upwards through the days. With signedTo 5 and two signs left, day 5 is signed, 6
    // and 7 are lit, and just 6 has the dot and the click.
    const auto id = static_cast<uint32_t>(row->id), signedTo = data->SignConfigId();
    const bool isSigned = id <= signedTo, isReachable = !isSigned && id <= signedTo + data->CanSignNum();
    const bool isNext = isReachable && id == signedTo + 1;  // one after the other
    ShowGoods(m_reward, row->reward, [this, isSigned, isReachable, isNext](RewardItem& item) {
        SetShow(item.m_desText, false);
        SetShow(item.AlreadyGetImage, isSigned);
        SetShow(item.LightImage, isReachable);
        item.SetRed(isNext);
        // mSign is looked up at the click, not now, so the form may set it after this item has
        // been initialized.
        if (isNext) AddClick(item.RareButton, [this] { return mSign(); });
    });
}

void RechargeSignUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SetShow(m_RulePanel, false);
    AddClick(m_close, [this] { Close(); });
    AddClick(m_detail, [this] { SetShow(m_RulePanel, true); });
    AddClick(m_CloseRulePanel, [this] { SetShow(m_RulePanel, false); });
    // Changed data just needs drawing again, but a new day changes what may be signed, so that one
    // asks the server.
    Hear(RechargeDaysChanged, [this] { LoadRechargeSign(); });
    Hear(NewDayBegins, [this] { Load(); });
    Load();
}

void RechargeSignUIForm::OnClose(const Value&) {
    AI::TriggerBus::PostTrigger(ShopDuesChanged);
}

Engine::FreeTask<> RechargeSignUIForm::Load() {
    const auto known = co_await Msg::Ask<Msg::C2SApplyRechargeSign>();
    // A failed request keeps the data from before, so the window can still show what was last
    // known.
    if (known) mRechargeSignData = known;
    if (IsAlive()) LoadRechargeSign();
}

Engine::FreeTask<> RechargeSignUIForm::LoadRechargeSign() {
    if (!mRechargeSignData) co_return;
    SetText(m_daygetcount, Language(7) + std::to_string(mRechargeSignData->CanSignNum()) + Language(8));
    ShowCards();
    ShowBar();
    const auto days = RechargeSignConfig::GetSeason(GetSeason());
    const auto filling = FillItems<RechargeSignUIItem>(&m_monthContent->Content()->Object(), days,
                                                       [this](RechargeSignUIItem& item, const RechargeSignConfig* day) {
                                                           item.mSign = [this, day] { return GetSign(day->id); };
                                                       });
    const bool isWhole = co_await filling;
    // Stops if the filling was cut short. With fewer than two days there is nothing to scroll, and
    // a single one would divide by zero below.
    if (!isWhole || days.size() < 2) co_return;
    // The next day comes in sight.
    m_monthContent->Node().LayOut();
    // The position runs from 1 at no signed days towards 0: with 31 days and 15 signed it is 1 -
    // 15/30 = 0.5.
    m_monthContent->SetPosition({0, 1 - static_cast<float>(GetCurrentSign()) / static_cast<float>(days.size() - 1)});
}

void RechargeSignUIForm::ShowCards() {
    // The index of the text is also the id of the card, so the three texts stand for cards 1 to 3.
    for (int card = m_lastday.First(); card <= m_lastday.Last(); ++card) {
        const auto* row = RechargeCardConfig::Get(card);
        std::string left = Language(107);  // he has none
        for (const auto& held : mRechargeSignData->CardInfo()) {
            if (held->ConfigId() != static_cast<uint32_t>(card)) continue;
            // Whole days are rounded down but never below 1: 36 hours and 5 hours both show 1. An
            // expired card keeps the text for having none.
            const int64_t seconds = ServerTime::SecondsUntil(held->EndTime());
            if (held->EndTime() == Limits::ForEver)
                left = Language(105);
            else if (seconds > 0)
                left = Language(9) + std::to_string(std::max<int64_t>(seconds / ServerTime::Day, 1)) + Language(12);
        }
        SetText(m_lastday[card], (row ? row->Names() : std::string()) + "  " + left);
    }
}

void RechargeSignUIForm::ShowBar() {
    std::vector<PointsStep> steps;
    // A step counts as taken if its id isn't above the last one taken, so ids within a season must
    // rise with the days needed.
    for (const auto* row : TaskAwardConfig::FindMonth(ETaskType::eStarTask, GetSeason()))
        steps.push_back({.Id = row->id,
                         .Needs = TaskAwardConfig::FirstKey(row->num),
                         .Reward = row->award,
                         .IsTaken = mRechargeSignData->SignTakeNumConfigId() >= static_cast<uint32_t>(row->id)});
    m_Bar->Show(GetCurrentSign(), steps, [this](int32_t step) { return TakeTaskBar(step); });
}

Engine::Task<> RechargeSignUIForm::GetSign(int32_t id) {
    Msg::C2SRechargeSignSign request;
    request.SetSignConfigId(static_cast<uint32_t>(id));
    const auto signing = Claim(request);
    const auto reply = co_await signing;
    if (!reply || !mRechargeSignData) co_return;
    // After an outage the server has told of it already.
    if (mRechargeSignData->SignConfigId() < reply->SignConfigId()) {
        mRechargeSignData->SetSignConfigId(reply->SignConfigId());
        // The max keeps the unsigned count from wrapping: 3 becomes 2, and 0 stays 0.
        mRechargeSignData->SetCanSignNum(std::max(mRechargeSignData->CanSignNum(), 1u) - 1);
    }
    if (IsAlive()) LoadRechargeSign();
}

Engine::Task<> RechargeSignUIForm::TakeTaskBar(int32_t id) {
    Msg::C2STakeRechargeSignNumReward request;
    request.SetSignTakeNumConfigId(static_cast<uint32_t>(id));
    // Holds on to the current data object to notice whether it is replaced during the claim.
    // Writing the taken id into a fresh object would mark rewards of the new round as taken.
    const auto known = mRechargeSignData;
    const auto taking = Claim(request);
    const auto reply = co_await taking;
    if (!reply || !mRechargeSignData) co_return;
    // After the last one the days begin anew, which the server has told by now.
    if (known == mRechargeSignData) known->SetSignTakeNumConfigId(static_cast<uint32_t>(id));
    if (IsAlive()) LoadRechargeSign();
}

}  // namespace VK_UI
