/*
 * Takes what the server tells at log-in and in later messages into the session state that the
 * screens read, and runs the countdown to the next battle ticket. The countdown is a loop:
 * OpenTicketTime sets the end and a timer, the timer asks the server for the ticket, and the
 * answer leads through AwaitTicket back to OpenTicketTime. It rests while the player has enough
 * tickets. The functions further down answer questions about city output, won levels, gifts,
 * rewards and things seen once, from that state and the account's data.
 */
#include "game/Account/State/LevelState.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/ArenaState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Account/Tools/ServerTimer.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SGetBattleTicket.h"
#include "game/Tables/Messages/C2STriggerRedInfo.h"
#include "game/Tables/Messages/RedInfo.h"
#include "game/Tables/Messages/S2CBorrowSoldier.h"
#include "game/Tables/Messages/S2CGetAllRedInfo.h"
#include "game/Tables/Messages/S2CGetBattleTicket.h"
#include "game/Tables/Messages/S2CGetBuilds.h"
#include "game/Tables/Messages/S2CLoginInfo.h"

namespace VK_UI {
namespace {

using Varnok::Push, Varnok::PushPart;

// The last countdown's start lies in the past, so its distance is negative and shortens the wait:
// with 600 seconds per ticket and a start 100 seconds ago, -100 + 600 leaves 500. A start 50
// seconds ahead counts as 0 and gives the full 600.
const Push s_login([](const std::shared_ptr<Msg::S2CLoginInfo>& login) {
    MainUIFormState::mSeeHeroIds = login;
    MainLevelUIFormState::mUnlockBarrierHideInfos = login->UnlockBarrierHideInfos();
    HelpBattleUIFormState::mBorrowSoldier =
        login->BorrowSoldierInfo() ? login->BorrowSoldierInfo()->Soldier() : nullptr;
    // It lies ahead where the server's clock has been set back.
    MainUIFormState::OpenTicketTime(std::min<int64_t>(ServerTime::SecondsUntil(login->BattleTicketStartTime()), 0)
                                    + MainUIFormState::SecondsPerTicket());
    // Must be set before TakeInit, which looks for the next reward from this level on.
    CollectLevelUIFormState::TakenMapId = static_cast<int32_t>(login->TakeMaxSourceBarrierConfigId());
    CollectLevelUIFormState::TakeInit();
    ArenaMainUIFormState::mArenaLoginInfo = login->ArenaInfo();
});

// The soldier is stored before the event goes out, so that listeners who read the state find the
// new one.
const Push s_borrowed([](const Msg::S2CBorrowSoldier& message) {
    HelpBattleUIFormState::mBorrowSoldier = message.Solider();
    AI::TriggerBus::PostTrigger(HelpBattleUIFormState::Changed);
});
const PushPart s_seenOnce([](const Msg::S2CGetAllRedInfo& message) {
    BossChallengeUIFormState::mShowAnimationFirst = message.Infos();
});

// The items have told of a ticket, and begun the next countdown. Without one it begins anew.
const Push s_ticket([](const Msg::S2CGetBattleTicket&) {
    // An end of 0 means that no countdown runs, and then the answer starts none.
    if (MainUIFormState::mTicketTimeEnd) MainUIFormState::AwaitTicket();
});

}  // namespace

int64_t MainUIFormState::SecondsPerTicket() {
    // At least one minute, since AwaitTicket divides by the result.
    return int64_t(std::max(ParamConfig::GetInt(ParamId::TicketMinutes, true), 1)) * 60;
}
void MainUIFormState::AwaitTicket() {
    const int64_t wait = SecondsPerTicket();
    // The server counts on, however late it is asked.
    const int64_t left = mTicketTimeEnd ? ServerTime::SecondsUntil(static_cast<uint64_t>(mTicketTimeEnd)) % wait : 0;
    // With a wait of 600, an end 250 seconds ahead keeps its 250. An end 650 seconds ago leaves
    // -50 after the division, which becomes 550, so the rhythm of the countdown holds. Exactly 0,
    // or no countdown at all, gives the full 600.
    OpenTicketTime(left > 0 ? left : left + wait);
}
void MainUIFormState::OpenTicketTime(int64_t seconds) {
    const int32_t tickets = VK_Base::Data::AccountInfo::GetItemCount(ItemId::BattleTicket);
    const bool full = tickets >= ParamConfig::GetInt(ParamId::MostTickets, true);
    // Outlives the call, so that the next one can stop the timer before it starts another.
    // Otherwise two timers could ask for the same ticket.
    static Engine::Ref<AI::Timer> s_next;
    if (s_next) s_next->Stop();
    // Not below 0, because the end is cast to an unsigned number for the timer.
    const int64_t end = std::max<int64_t>(ServerTime::GetNowServerSecondTime(false) + seconds, 0);
    mTicketTimeEnd = full ? 0 : static_cast<double>(end);
    if (full) return;
    // The ticket comes as a change of the items, which begins the next countdown.
    s_next = WaitUntil(static_cast<uint64_t>(end), [] {
        // Reads the state when the timer fires, not when it was set: if the end has become 0 by
        // then, no request goes out.
        if (mTicketTimeEnd) Send(Msg::C2SGetBattleTicket());
    });
}

namespace {

struct CityOutput {
    int64_t Start = 0;  // on the server's clock
    uint64_t Most = 0;
};
CityOutput& s_city = PerSession();

}  // namespace

// The time since Start, held between 0 and Most: with Start 700 and Most 500, it gives 400 at 1100
// and 500 from 1200 on.
uint64_t MainUIFormState::CityTime() {
    const int64_t time = ServerTime::GetNowServerSecondTime(false) - s_city.Start;
    return std::min(static_cast<uint64_t>(std::max<int64_t>(time, 0)), s_city.Most);
}
uint64_t MainUIFormState::MostCityTime() {
    return s_city.Most;
}
void MainUIFormState::SetCityTime(const Msg::S2CGetBuilds& city) {
    // So long ago, but never so long that it can't be counted.
    s_city = {-ServerTime::SecondsUntil(city.TotalSettlementTime()), city.SettlementTimeMax()};
}

// Levels before the current one count as won by their number alone. The current one needs a record
// with at least one win.
bool MainLevelUIFormState::HasWon(int32_t level) {
    const auto& account = VK_Base::Data::AccountInfo::GetInstance();
    const auto* record = VK_Base::Data::FindId(account.accountMapInfos, level);
    return level < account.accountCurrentMapId || (record && record->adoptNum > 0);
}

int32_t MainLevelUIFormState::GiftHero(bool isWon) {
    // Who has Maren already gets Oskar. So after the victory everybody has her, but not everybody has him.
    const int32_t tells = isWon ? HeroId::Oskar : HeroId::Maren;
    const auto& heroes = VK_Base::Data::AccountInfo::GetInstance().accountHeroInfos;
    return VK_Base::Data::FindId(heroes, tells) ? HeroId::Oskar : HeroId::Maren;
}

// Reads TakenMapId, so whoever changes that has to call this afterwards. Without a further reward
// the result is None, not 0.
void CollectLevelUIFormState::TakeInit() {
    const auto* next = MapCollectConfig::NextReward(TakenMapId);
    CanTakenMapId = next ? next->id : None;
}

bool BossChallengeUIFormState::HasSeen(uint32_t thing) {
    return std::ranges::any_of(mShowAnimationFirst, [thing](const auto& one) { return one->Id() == thing; });
}

// The mark is added only after the server has answered. Without an answer the list stays as it was
// and HasSeen still says no.
Engine::FreeTask<bool> BossChallengeUIFormState::See(uint32_t thing) {
    Msg::C2STriggerRedInfo request;
    request.Ids() = {thing};
    const auto reply = co_await Ask(request);
    if (!reply) co_return false;
    mShowAnimationFirst.emplace_back(std::make_shared<Msg::RedInfo>())->SetId(thing);
    co_return true;
}

}  // namespace VK_UI
