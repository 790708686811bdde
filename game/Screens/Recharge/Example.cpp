/*
 * Lets the player watch an advert, or pay with a ticket instead, and shows the reward that the
 * server grants. SeeAdvertising announces the advert to the server first and gets an order id,
 * which LookAD hands to the advert service for loading and showing. The service reports by events,
 * which Call brings to the main thread, where they settle the completions that LookAD waits for.
 * Having watched it only yields true; the goods come separately in S2CLookAdEnd, through the push
 * handler at the end.
 */
#include "game/Screens/Recharge/Example.h"

#include "engine/Platform/Services.h"
#include "game/Account/State/TrialRun.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/Push.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Screens/Recharge/PaySettings.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/C2SClientLoginAfter.h"
#include "game/Tables/Messages/C2SLookAdBefore.h"
#include "game/Tables/Messages/S2CLookAdEnd.h"

using namespace VK_UI;

namespace {

using Heard = std::function<void(const std::string& event)>;

// The service answers with events, on a thread of its own. False when there is no service.
bool Call(const char* method, std::vector<std::string> arguments, const Heard& heard) {
    // The name is copied out of the event, since the work runs later on the main thread, when the
    // service's list may be gone. Events without a name are dropped.
    const auto answer = [heard](const std::vector<std::string>& event) {
        if (!event.empty()) AI::Timer::WaitMainThread(0, [heard, name = event.front()] { heard(name); });
    };
    return Engine::Services::Call({Engine::Service::Advert, method, std::move(arguments), answer});
}

void TellServer() {
    constexpr uint32_t advertEnded = 0;
    Msg::C2SClientLoginAfter after;
    after.SetPopType(advertEnded);
    Msg::Send(after);
}

}  // namespace

Engine::Task<bool> Example::LookAD(const AdvertisementConfig& adConfig, std::string serverOrder) {
    const Engine::Completion<bool> loaded, watched;
    std::vector<std::string> slot = {PaySettings::Get().AdvertPlacement, std::to_string(ThePlayer->RoleId), serverOrder,
                                     std::to_string(adConfig.id)};
    // False here means that the service didn't take the call, so no event would come and waiting
    // would never end. Once it has, an event other than "loaded" counts as a failure.
    if (!Call("Load", std::move(slot), [loaded](const std::string& event) { loaded.Settle(event == "loaded"); })) {
        UIFormBase::ShowTips(Language("Advert_None"));
        co_return false;
    }
    const auto loading = loaded.Wait();
    const bool isLoaded = co_await loading;
    if (!isLoaded) {
        LOG::logError("加载广告失败");
        UIFormBase::ShowTips(Language("加载广告失败"), 3);
        co_return false;
    }
    // Several events may end it; the first one counts.
    const auto show = [watched](const std::string& event) {
        const bool isSeen = event == "complete" || event == "reward";
        // Other events don't end the advert, and the wait goes on. "close" or "error" as the first
        // end gives false.
        if (!isSeen && event != "close" && event != "error") return;
        TellServer();
        watched.Settle(isSeen);
    };
    if (!Call("Show", {serverOrder}, show)) co_return false;
    const auto watching = watched.Wait();
    co_return co_await watching;
}

namespace VK_UI::VKTools {

Engine::Task<bool> SeeAdvertising(const AdvertisementConfig& adConfig) {
    const int32_t id = adConfig.id;
    Msg::C2SLookAdBefore request;
    request.SetAdvertisementConfigId(static_cast<uint32_t>(id));
    const auto reply = co_await Spend(request);
    // Without the server's consent no advert is loaded.
    if (!reply) co_return false;
    // The ticket replaces the advert: it counts as seen at once, and the reward, if there is one,
    // is already in this reply.
    if (reply->IsCostTicket()) {
        UIFormBase::ShowTips(Language("304"));
        if (reply->LookAdEnd()) ShowADEnd(*reply->LookAdEnd());
        AI::TriggerBus::PostTrigger(AdvertSeen, id);
        co_return true;
    }
    // adConfig is a reference used again after the wait above, so the caller's row has to live
    // until then.
    const auto watching = Example::LookAD(adConfig, reply->OnlyId());
    co_return co_await watching;
}

void ShowADEnd(const Msg::S2CLookAdEnd& msg) {
    // The server may end an advert without goods; the trigger below is posted all the same, so
    // listeners still learn of it.
    if (!msg.Items().empty()) {
        ShowRewardItems(msg.Items());
        UIFormBase::ShowTips(Language("广告奖励"));
    }
    LOG::log(Engine::Format("服务器完成广告: {0}, Soldier count : {1}", msg.AdvertisementConfigId(),
                            msg.SelectSoldier().size()));
    AI::TriggerBus::PostTrigger(AdvertSeen, static_cast<int32_t>(msg.AdvertisementConfigId()));
    if (!msg.SelectSoldier().empty()) AI::TriggerBus::PostTrigger(IslandChoiceBought, {msg.SelectSoldier(), {}});
}

static const Varnok::Push s_watched([](const Msg::S2CLookAdEnd& message) { ShowADEnd(message); });

}  // namespace VK_UI::VKTools
