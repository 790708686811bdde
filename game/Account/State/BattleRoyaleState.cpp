/*
 * Follows the player's battle royale room, the search for a match and his standing from the
 * server's messages, also while the screens are closed. Changes of the room pass through SetRoom,
 * which ends any search, and the start or end of a search through SetMatching; both post
 * RoyaleRoomChanged. Several messages have both a Push, which updates this state, and an OwnReply,
 * which decides whether the message answers the player's own request. Results of matches go into
 * the log-in record and, if it has been loaded, the chicken info.
 */
#include "game/Account/State/BattleRoyaleState.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/FormHooks.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Messages/C2SChickenStartMatch.h"
#include "game/Tables/Messages/C2SChickenStartMatchOK.h"
#include "game/Tables/Messages/ChickenLoginInfo.h"
#include "game/Tables/Messages/S2CChickenAcceptInvite.h"
#include "game/Tables/Messages/S2CChickenEndMatch.h"
#include "game/Tables/Messages/S2CChickenKickPlayer.h"
#include "game/Tables/Messages/S2CChickenQuitTeam.h"
#include "game/Tables/Messages/S2CChickenStartMatchBefore.h"
#include "game/Tables/Messages/S2CGetChickenInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"

namespace VK_UI {
namespace {

using Varnok::OwnReply, Varnok::Push, Varnok::PushPart;
using Team = VarnokTeamUIFormState;

constexpr const char* Room = "VarnokTeamUIForm";

const PushPart s_atLogin([](const std::shared_ptr<Msg::S2CLoginInfo>& login) {
    VarnokGameUIFormState::mLoginInfo = login;
    // A room told at log-in comes without a running search, so an older one is forgotten.
    if (login->ChickenLoginInfo() && login->ChickenLoginInfo()->RoomInfo()) Team::mMatching = nullptr;
});

// --- Who is in the room. Each message also answers the player who has asked for the change.

// It comes when somebody joins the player, and after each log-in.
const Push s_joined([](const Msg::S2CChickenAcceptInvite& message) {
    const auto hasCompany = [](const auto& room) { return room && room->PlayerInfos().size() > 1; };
    // This has to be computed before SetRoom replaces the old room. Only the step from alone to at
    // least two counts: a third member, or a repeated message about the same pair, opens nothing.
    const bool isNews = !hasCompany(Team::mRoomData) && hasCompany(message.RoomInfo());
    Team::SetRoom(message.RoomInfo());
    if (!isNews || FormHooks::IsOpen(Room) || RoyaleMatch::Now != RoyaleMatch::Step::None) return;
    // Outside the hub the wish is only noted in mNeedOpenUI, for the room to be opened later.
    if (FormHooks::IsOpen("MainUIForm"))
        FormHooks::Open(Room, message.RoomInfo()->MatchType());
    else
        VK_Base::RookieGuideData::mNeedOpenUI = VK_Base::RookieGuideData::eRoom;
});
const OwnReply s_hasJoined([](const Msg::S2CChickenAcceptInvite& message) {
    // The newest member stands last in the list, so the message answers the player only when that
    // is he.
    return message.RoomInfo() && !message.RoomInfo()->PlayerInfos().empty()
           && message.RoomInfo()->PlayerInfos().back()->PlayerInfo()->RoleId() == OwnRole();
});
const Push s_kicked([](const Msg::S2CChickenKickPlayer& message) {
    if (message.TargetRoleId() != OwnRole()) return;
    int32_t& waiting = VK_Base::RookieGuideData::mNeedOpenUI;
    // A room that still waits to be opened is called off, but only that: another screen noted
    // there stays.
    if (waiting == VK_Base::RookieGuideData::eRoom) waiting = 0;
    Team::SetRoom(nullptr);
});
// A kick of somebody else answers the player who asked for it; the one kicked gets it as mere
// news.
const OwnReply s_hasKicked([](const Msg::S2CChickenKickPlayer& message) {
    return message.TargetRoleId() != OwnRole();
});
const Push s_left([](const Msg::S2CChickenQuitTeam& message) { Team::Remove(message.RoleId()); });
const OwnReply s_hasLeft([](const Msg::S2CChickenQuitTeam& message) { return message.RoleId() == OwnRole(); });

// --- They look for a match

const Push s_matching([](const std::shared_ptr<Msg::S2CChickenStartMatch>& message) {
    // Assigned directly, since SetRoom would clear mMatching, and the next line needs it to tell a
    // search that ends from one that never began.
    if (!message->IsMatch()) Team::mRoomData = message->RoomInfo();
    if (message->IsMatch() || Team::mMatching) return Team::SetMatching(message);
    FormHooks::ShowTips(Language("Error_1013"));  // nothing has begun: the partner is elsewhere
});
// Cleared directly, not through SetMatching, which would show the tip for an ended search.
const PushPart s_found([](const Msg::S2CChickenEndMatch&) { Team::mMatching = nullptr; });
const Push s_asksWhetherReady([](const Msg::S2CChickenStartMatchBefore& message) {
    Msg::C2SChickenStartMatchOK answer;
    answer.SetSourceRoleId(message.SourceRoleId());
    answer.SetTargetRoleId(message.TargetRoleId());
    // The player counts as ready only while the room's screen is open: 0 then, otherwise 1.
    answer.SetErrorId(FormHooks::IsOpen(Room) ? 0 : 1);
    Send(answer);
});

Engine::FreeTask<> StartMatching() {
    Msg::C2SChickenStartMatch request;
    request.SetIsMatch(true);
    const auto reply = co_await Ask(request);
    if (reply) Team::SetMatching(reply);
}
// Only the message that bears the player's own role starts the search, so that not every member
// sends the request.
const Push s_allReady([](const Msg::S2CChickenStartMatchOK& message) {
    if (message.RoleId() == OwnRole()) StartMatching();
});

}  // namespace

// Any change of the members ends the search, since it was begun with another team.
void VarnokTeamUIFormState::SetRoom(std::shared_ptr<Msg::ChickenRoomInfo> room) {
    mRoomData = std::move(room);
    mMatching = nullptr;
    AI::TriggerBus::PostTrigger(RoyaleRoomChanged, true);
}
void VarnokTeamUIFormState::Remove(uint64_t roleId) {
    if (!mRoomData) return;
    const auto gone = std::ranges::find(mRoomData->PlayerInfos(), roleId,
                                        [](const auto& member) { return member->PlayerInfo()->RoleId(); });
    if (gone != mRoomData->PlayerInfos().end()) mRoomData->PlayerInfos().erase(gone);
    // The list has been edited in place; passing the same room again still ends the search and
    // tells the screens, even when nobody matched roleId.
    SetRoom(mRoomData);
}
void VarnokTeamUIFormState::SetMatching(const std::shared_ptr<Msg::S2CChickenStartMatch>& message) {
    // Null is what marks that no search runs, so a message without IsMatch isn't kept.
    mMatching = message->IsMatch() ? message : nullptr;
    if (!mMatching) FormHooks::ShowTips(Language("383"));
    AI::TriggerBus::PostTrigger(RoyaleRoomChanged, true);
}

// --- The player's standing

std::shared_ptr<Msg::ChickenDBInfo> VarnokGameUIFormState::Record() {
    if (!mLoginInfo) mLoginInfo = std::make_shared<Msg::S2CLoginInfo>();
    if (!mLoginInfo->ChickenInfo()) mLoginInfo->SetChickenInfo(std::make_shared<Msg::ChickenDBInfo>());
    return mLoginInfo->ChickenInfo();
}
uint32_t VarnokGameUIFormState::Rank() {
    return mChickenInfo ? mChickenInfo->Rank() : 0;
}
void VarnokGameUIFormState::TakeResult(const Msg::ChickenSettlement& result) {
    // The best tier only rises, and mUpSection stays true after later losses until it is cleared
    // elsewhere.
    Record()->SetMaxDan(std::max(Record()->MaxDan(), result.CurDan()));
    mUpSection = mUpSection || result.CurDan() > result.OldDan();
    if (!mChickenInfo) return;
    mChickenInfo->SetRank(result.CurDan());
    // Points below 0 are raised to 0 first; -5 cast to unsigned would become 4294967291.
    mChickenInfo->SetPoint(static_cast<uint32_t>(std::max(result.Point(), 0)));
}

}  // namespace VK_UI
