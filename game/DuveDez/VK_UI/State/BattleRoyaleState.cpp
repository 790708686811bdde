/*
 * Keeps the battle royale's state up to date from server pushes, from the team through matching,
 * hero choice and loading to the battle. Handlers store what came and then tell the form by name
 * through FormHooks, so this code needs no form class. Storing comes first, because a form that is
 * told to update must find the new data. State changes arrive as room states, which decide the
 * form that is addressed.
 */
#include "game/DuveDez/VK_UI/State/BattleRoyaleState.h"

#include "game/DuveDez/Msg/C2SChickenStartMatch.h"
#include "game/DuveDez/Msg/C2SChickenStartMatchOK.h"
#include "game/DuveDez/Msg/S2CChickenAcceptInvite.h"
#include "game/DuveDez/Msg/S2CChickenBattleBoss.h"
#include "game/DuveDez/Msg/S2CChickenBattleEnd.h"
#include "game/DuveDez/Msg/S2CChickenEndMatch.h"
#include "game/DuveDez/Msg/S2CChickenHpChange.h"
#include "game/DuveDez/Msg/S2CChickenKickPlayer.h"
#include "game/DuveDez/Msg/S2CChickenLoading.h"
#include "game/DuveDez/Msg/S2CChickenPrepare.h"
#include "game/DuveDez/Msg/S2CChickenQuitTeam.h"
#include "game/DuveDez/Msg/S2CChickenSelectEvent.h"
#include "game/DuveDez/Msg/S2CChickenSelectHero.h"
#include "game/DuveDez/Msg/S2CChickenSendBox.h"
#include "game/DuveDez/Msg/S2CChickenStartMatchBefore.h"
#include "game/DuveDez/Msg/S2CChickenState.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/Varnok/Net/Push.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_UI/State/FormHooks.h"
#include "game/DuveDez/VK_UI/State/LoginState.h"

namespace VK_UI {
namespace {

using Varnok::Push, Varnok::PushPart;

constexpr uint32_t HeroPick = 3, Loading = 4, Battle = 5;  // states of a room
constexpr const char *Team = "VarnokTeamUIForm", *Match = "VarnokMatchUIForm";

// Only notes where to return: mNeedOpenUI names the screen and no form is opened yet. A room in
// state 4 goes to mLoadChicken with eLoad, while a room in state 5 is left to later messages.
const PushPart s_atLogin([](const std::shared_ptr<Msg::S2CLoginInfo>& login) {
    VarnokGameUIFormState::mLoginInfo = login;
    // A player who left in the middle of a battle royale goes back there.
    const auto& royale = login->ChickenLoginInfo();
    const auto room = royale ? royale->RoomInfo() : nullptr;
    if (room && room->State() == HeroPick) {
        VarnokMatchUIFormState::mChickenEndMatch = room;
        VK_Base::RookieGuideData::mNeedOpenUI = VK_Base::RookieGuideData::ePickHero;
    } else if (room && room->State() == Loading) {
        VarnokVSUIFormState::mLoadChicken = room;
        VK_Base::RookieGuideData::mNeedOpenUI = VK_Base::RookieGuideData::eLoad;
    }
});

// --- The team before the match

const Push s_accepted([](const Msg::S2CChickenAcceptInvite& message) {
    // The new room replaces the old one even when it is null. In that case an open team window is
    // still updated, but a closed one isn't opened.
    VarnokTeamUIFormState::mRoomData = message.RoomInfo();
    if (FormHooks::IsOpen(Team))
        FormHooks::Call(Team, "UpdatePanel", {});
    else if (message.RoomInfo())
        FormHooks::Open(Team, message.RoomInfo()->MatchType());
});
const Push s_kicked([](const Msg::S2CChickenKickPlayer& message) {
    // Other members being removed changes nothing here; only the player's own role id closes the
    // window.
    if (message.TargetRoleId() == OwnRole()) FormHooks::Call(Team, "Close", {});
});
const Push s_left([](const Msg::S2CChickenQuitTeam& message) {
    if (const auto& room = VarnokTeamUIFormState::mRoomData) {
        // Removes the member from the stored room in place, so all who share that room see the
        // change. Members without player info are kept, as they can't be matched to a role.
        std::erase_if(room->PlayerInfos(), [&](const auto& member) {
            return member->PlayerInfo() && member->PlayerInfo()->RoleId() == message.RoleId();
        });
    }
    FormHooks::Call(Team, "UpdatePanel", {});
});

// Shared by the push and by the reply to the player's own request, so both start the display in
// the same way.
void ShowMatching(const Msg::S2CChickenStartMatch& message) {
    FormHooks::Call(Team, "ShoeStartMatching", static_cast<int32_t>(message.NeedTime()));
}
const Push s_matching([](const Msg::S2CChickenStartMatch& message) {
    // The result window goes even when the team window is closed, so this must stay above the
    // early return.
    FormHooks::Call("VarnokResultUIForm", "ClosePanel", {});
    if (!FormHooks::IsOpen(Team)) return;
    // A started match leaves the stored room alone and returns. Only a stopped one hides the
    // display, takes the new room and redraws the team.
    if (message.IsMatch()) return ShowMatching(message);
    FormHooks::Call(Team, "HideEndMatching", {});
    VarnokTeamUIFormState::mRoomData = message.RoomInfo();
    FormHooks::Call(Team, "UpdatePanel", {});
});
const Push s_asksWhetherReady([](const Msg::S2CChickenStartMatchBefore& message) {
    // The answer is sent at once without asking the player: 0 if the team window is open,
    // otherwise 1. Both role ids go back unchanged, so the server can tell whose question it
    // answers.
    Msg::C2SChickenStartMatchOK answer;
    answer.SetSourceRoleId(message.SourceRoleId());
    answer.SetTargetRoleId(message.TargetRoleId());
    answer.SetErrorId(FormHooks::IsOpen(Team) ? 0 : 1);
    FormHooks::SendWithReconnect(answer);
});

// The request lives in the coroutine while it waits. An empty reply leaves the window as it is.
Engine::Task<> StartMatching() {
    Msg::C2SChickenStartMatch request;
    request.SetIsMatch(true);
    const auto reply = co_await Ask(request);
    if (reply) ShowMatching(*reply);
}
const Push s_allReady([](const Msg::S2CChickenStartMatchOK& message) {
    // Everyone else ignores this message, so the request comes only from the player it names.
    if (message.RoleId() == OwnRole()) StartMatching();
});

// --- Heroes, loading, battle

const Push s_matched([](const Msg::S2CChickenEndMatch& message) {
    // A missing room or one in another state is dropped before anything is stored, so the match
    // window opens only for picking heroes.
    if (!message.Room() || message.Room()->State() != HeroPick) return;
    VarnokMatchUIFormState::mChickenEndMatch = message.Room();
    FormHooks::Open(Match, {});
});
const Push s_heroPicked([](const Msg::S2CChickenSelectHero& message) {
    // Writing by role replaces an earlier choice, so the last hero sent for a player counts.
    VarnokMatchUIFormState::mOtherHeroId[message.RoleId()] = message.HeroId();
    FormHooks::Call(Match, "UpdateHead", {});
});
const Push s_prepared([](const Msg::S2CChickenPrepare& message) {
    // Nothing here sets this back to false.
    VarnokMatchUIFormState::mAlready[message.RoleId()] = true;
    FormHooks::Call(Match, "UpdateAlready", {});
});
const Push s_loading([](const Msg::S2CChickenLoading& message) {
    VarnokVSUIFormState::mPlayerLoadings[message.RoleId()] = static_cast<int32_t>(message.Rate());
    FormHooks::Call("VarnokVSUIForm", "UpdateLoading", {});
});
// Takes the message as a shared pointer because the battle screen is handed the whole message, not
// just the room.
const Push s_state([](const std::shared_ptr<Msg::S2CChickenState>& message) {
    const auto& room = message->BattleRoomInfo();
    if (!room) return;
    if (room->State() == HeroPick) {
        VarnokMatchUIFormState::mChickenEndMatch = room;
        // Only refreshes the countdown of an open match window; opening it is left to the end of
        // matching.
        FormHooks::Call(Match, "Countdown", {});
    } else if (room->State() == Loading) {
        VarnokVSUIFormState::mLoadChicken = room;
        FormHooks::Open("VarnokVSUIForm", {});
    } else if (room->State() == Battle) {
        // The same message goes out under one of two keys, so the screen can tell a new wave from
        // a change within the current one.
        FormHooks::SendUIMessage(room->IsNewWave() ? "VarnokStartWaveBattle" : "VarnokUpdateBattle", message);
    }
});

// Only the open battle screen wants these.
const Push s_health([](const Msg::S2CChickenHpChange&) {});
// These handlers keep nothing, so no state here changes when such a message comes.
const Push s_boss([](const Msg::S2CChickenBattleBoss&) {});
const Push s_event([](const Msg::S2CChickenSelectEvent&) {});
const Push s_end([](const Msg::S2CChickenBattleEnd&) {});
const Push s_box([](const Msg::S2CChickenSendBox&) {});

}  // namespace
}  // namespace VK_UI
