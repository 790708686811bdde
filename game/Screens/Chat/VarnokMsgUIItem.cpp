/*
 * Shows invitations to a room one at a time, and takes the player there when he accepts. A push
 * puts each into s_waiting and calls ShowInHub, of which a single loop runs: it waits for the hub,
 * takes the oldest entry, asks about its host if it is no longer fresh, and opens the window. When
 * a host quits his team, his entry leaves the queue, and a window already open closes by the same
 * message. Accepting goes through AcceptInvitation, which needs no window.
 */
#include "game/Screens/Chat/VarnokMsgUIItem.h"

#include "engine/Core/Time.h"
#include "game/Account/State/BattleRoyaleState.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/State/SocialState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Messages/C2SChickenAcceptInvite.h"
#include "game/Tables/Messages/C2SGetChickenFriend.h"
#include "game/Tables/Messages/ChickenFriendInfo.h"
#include "game/Tables/Messages/ChickenRoomInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/S2CChickenInvite.h"
#include "game/Tables/Messages/S2CChickenQuitTeam.h"
#include "game/Tables/Messages/S2CGetChickenFriend.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokMsgUIItem, UIFormBase);

namespace {

using Invitation = std::shared_ptr<Msg::S2CChickenInvite>;

// Since is on the real clock, like the time it is compared with in ShowInHub.
struct Waiting {
    Invitation What;
    double Since;
};
std::vector<Waiting>& s_waiting = PerSession();  // the newest of each host
bool& s_isShowing = PerSession();

// Who has begun a match or gone away meanwhile doesn't wait any more.
Engine::FreeTask<bool> StillWaits(uint64_t host) {
    constexpr uint32_t friends = 1, others = 2, free = 1;
    Msg::C2SGetChickenFriend request;
    // The host is looked for among the friends if he is one, else among the others. A failed
    // request, or a list without him, counts as not waiting.
    request.SetType(FriendUIFormState::Find(host) ? friends : others);
    const auto reply = co_await Ask(request);
    co_return (reply && std::ranges::any_of(reply->Players(), [host](const auto& one) {
                   return one->PlayerInfo()->RoleId() == host && one->State() == free;
               }));
}

// Nobody can follow one out of a battle: they wait until the player is back in the hub, and come one after the other.
Engine::FreeTask<> ShowInHub() {
    constexpr double fresh = 5;  // seconds
    // A loop that already runs will find the new entry itself; a second one would open windows
    // beside it.
    if (std::exchange(s_isShowing, true)) co_return;
    const uint64_t guest = OwnRole();
    // Checked after each wait below. Once another account is playing, the loop ends and touches
    // neither the queue nor the flag.
    const auto hasLeft = [guest] { return OwnRole() != guest; };
    for (;;) {
        // Three things must hold: no battle, the hub is there, and no earlier invitation is on
        // show. A change of account ends the wait, too.
        const Engine::Task<> back = Engine::Tasks::Until([hasLeft] {
            return hasLeft()
                   || (!VK_Base::InGamingData::mbBatting && VKUIManager::GetByName("MainUIForm")
                       && !VKUIManager::Get<VarnokMsgUIItem>());
        });
        co_await back;
        if (hasLeft()) co_return;
        if (s_waiting.empty()) break;  // all have taken theirs back, or they were shown
        // Copied and taken out before the next wait, because pushes may change the vector
        // meanwhile and no reference into it would hold.
        const Waiting next = s_waiting.front();
        s_waiting.erase(s_waiting.begin());
        // One that came at second 100 is shown unasked up to 105; at 105.1 the host is asked about
        // first.
        if (Engine::Time::Real() > next.Since + fresh) {
            const Engine::Task<bool> asking = StillWaits(next.What->SourceRoleId());
            const bool waits = co_await asking;
            if (hasLeft()) co_return;
            if (!waits) continue;
        }
        const Engine::Task<bool> opening = VKUIManager::Add<VarnokMsgUIItem>(UIScene::UIItem, next.What);
        // Awaited so that the next round sees this window and holds the next invitation back.
        co_await opening;
        if (hasLeft()) co_return;
    }
    // No wait lies between finding the queue empty and this line, so no invitation can come in
    // between and be left without a loop.
    s_isShowing = false;
}

const Varnok::Push s_invitation([](const Invitation& invitation) {
    // A newer invitation replaces the older one of the same host and goes to the end of the queue.
    std::erase_if(s_waiting,
                  [&](const Waiting& one) { return one.What->SourceRoleId() == invitation->SourceRoleId(); });
    // While the window was hidden the game has rested: it may have come at any time since the last frame.
    s_waiting.push_back({invitation, Engine::Time::Real() - Engine::Time::UnscaledDelta()});
    ShowInHub();
});

// Whoever has left his room can't be followed there.
const Varnok::PushPart s_hostLeft([](const Msg::S2CChickenQuitTeam& message) {
    // This reaches only those still in the queue. The one on show has been taken out already and
    // listens for itself in OnInit.
    std::erase_if(s_waiting, [&](const Waiting& one) { return one.What->SourceRoleId() == message.RoleId(); });
});

}  // namespace

// One with the player's own id as its source answers an invitation he has sent, and is told apart
// by that id.
static const Varnok::OwnReply s_invited([](const Msg::S2CChickenInvite& invitation) {
    return invitation.SourceRoleId() == OwnRole();
});

Engine::Task<bool> AcceptInvitation(uint64_t host) {
    Msg::C2SChickenAcceptInvite request;
    request.SetRoleId(host);
    const auto reply = co_await Ask(request);
    // A failed request and an answer without a room both give false, and nothing opens.
    if (!reply || !reply->RoomInfo()) co_return false;
    // Set before the form opens, so that it finds the room.
    VarnokTeamUIFormState::SetRoom(reply->RoomInfo());
    VKUIManager::Open("VarnokTeamUIForm", UIScene::OutSide, reply->RoomInfo()->MatchType());
    co_return true;
}

void VarnokMsgUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto invitation = userdata.As<std::shared_ptr<Msg::S2CChickenInvite>>();
    SetText(m_name, PlainText(invitation->Name()));
    // Refusing sends nothing to the host; it closes the window just as the timer below does.
    ClickOnceSeen(*this, {m_refuse}, [this] { Close(); });
    ClickOnceSeen(*this, {m_accept}, [this, host = invitation->SourceRoleId()] {
        // The host is passed by value and AcceptInvitation uses nothing of this window, so it can
        // go on after Close.
        const auto accepting = AcceptInvitation(host);
        Close();
        return accepting;
    });
    Take([this, host = invitation->SourceRoleId()](const Msg::S2CChickenQuitTeam& message) {
        if (message.RoleId() == host) Close();
    });
    After(Seconds, Clock::Real, [this] { Close(); });
}

}  // namespace VK_UI
