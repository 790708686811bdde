// Who the player is, and the account as a whole.
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SClientLoginAfter.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SKeepAlive.h"
#include "game/Tables/Messages/C2SLogMsg.h"
#include "game/Tables/Messages/C2SOpenWindow.h"
#include "game/Tables/Messages/C2SSaveClientInfo.h"
#include "game/Tables/Messages/C2SSoldierFirstCall.h"
#include "game/Tables/Messages/S2CClientLoginAfter.h"
#include "game/Tables/Messages/S2CCreateRole.h"
#include "game/Tables/Messages/S2CFlush.h"
#include "game/Tables/Messages/S2CGetAllFate.h"
#include "game/Tables/Messages/S2CGetAllFrame.h"
#include "game/Tables/Messages/S2CGetAllHeadIcon.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CGetAllRedInfo.h"
#include "game/Tables/Messages/S2CGetAllTitle.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetClientSaveInfo.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetFriendApplyInfo.h"
#include "game/Tables/Messages/S2CGetFriendsInfo.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetRedInfo.h"
#include "game/Tables/Messages/S2CGetRelic.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CGetTempleInfo.h"
#include "game/Tables/Messages/S2CGetUnlockInfo.h"
#include "game/Tables/Messages/S2CKeepAlive.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CLogMsg.h"
#include "game/Tables/Messages/S2COpenWindow.h"
#include "game/Tables/Messages/S2CSaveClientInfo.h"
#include "game/Tables/Messages/S2CSoldierFirstCall.h"
#include "game/Tables/Messages/S2CStaticInfo.h"
#include "server/Answer.h"
#include "server/Auction.h"
#include "server/Chat.h"
#include "server/City.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Payments.h"
#include "server/Pools.h"
#include "server/Ranks.h"
#include "server/Royale.h"
#include "server/Society.h"
#include "server/Tasks.h"

namespace Server {
namespace {

// Gives 0 for an empty table, so a new role can be made even when one of these tables has no rows.
template <class Table>
uint32_t FirstId() {
    const auto& rows = DataConfig::Get<Table>().values;
    return rows.empty() ? 0 : static_cast<uint32_t>(rows.front()->id);
}

// Makes the one role of an account. All checks come before the role is stored, so a refused
// request leaves the account without one and the player can try again with another name or hero.
void CreateRole(Player& player, const Msg::C2SCreateRole& request, Msg::S2CCreateRole& reply) {
    if (player.HasRole()) throw Refusal{TakenAlready};
    // The id comes from the client, so the hero has to be in the table and must not be locked
    // there.
    const HeroConfig* hero = DataConfig::Get<HeroDataConfig>().Find(static_cast<int32_t>(request.HeroId()), false);
    if (!hero || hero->bLock) throw Refusal{InvalidRequest};
    player.Others().CheckNewName(request.Name(), player);
    auto role = std::make_shared<Msg::Role>();
    role->SetId(player.RoleId());
    role->SetHeroId(request.HeroId());
    role->SetName(request.Name());
    role->SetMainLevel(1);
    // The talent has to be there before the next two lines, which write through it.
    role->SetTalent(std::make_shared<Msg::TalentInfo>());
    role->Talent()->SetMaxPoint(0);
    role->Talent()->SetMaxBranchPoint(0);
    role->SetCreateTime(TimeStamp());
    role->SetHeadIcon(FirstId<HeadDataConfig>());
    role->SetFrame(FirstId<FrameDataConfig>());
    role->SetTitle(FirstId<TitleDataConfig>());
    role->SetEquipBagLv(FirstId<BagDataConfig>());
    role->SetBgId(request.HeroId());
    // From here on HasRole is true, so a second CreateRole is refused and Player::Role no longer
    // throws.
    player.State<Msg::S2CGetRole>().SetRoleInfo(role);
    reply.SetRoleInfo(role);
}

// The whole account goes out at a log-in, also after a lost connection: what was pushed meanwhile may be lost.
void Flush(Player& player, const Msg::C2SFlush& request, Msg::S2CFlush& reply) {
    // A log-in overrides the single flags. Otherwise only the parts that were asked for are
    // pushed, and those inside the blocks for a log-in have no flag of their own.
    const bool all = request.IsLogin();
    if (all || request.Role()) player.PushState<Msg::S2CGetRole>();
    if (all || request.Item()) player.PushState<Msg::S2CGetItems>();
    if (all || request.Soldier()) player.PushState<Msg::S2CGetSoldiers>();
    if (all || request.Equipment()) player.PushState<Msg::S2CGetEquipments>();
    if (all) {
        // The relics are mended before the push below, so that the client is sent the mended ones.
        for (const auto& relic : Relics::Owned(player)) MendBase(*relic);
        player.PushState<Msg::S2CGetRelic>();
    }
    if (all || request.Hero()) player.PushState<Msg::S2CGetHeroes>();
    if (all) {
        player.PushState<Msg::S2CGetAllHeadIcon>();
        player.PushState<Msg::S2CGetAllFrame>();
        player.PushState<Msg::S2CGetAllTitle>();
        player.PushState<Msg::S2CGetUnlockInfo>();
        player.PushState<Msg::S2CGetTempleInfo>();
        PushAuction(player);
        PushFirstWinners(player);
        TellTime(player);
        // Works on a copy, as the chat and the royale's part are put together for this one message
        // and must not end up in the kept log-in state.
        Msg::S2CLoginInfo login(player.State<Msg::S2CLoginInfo>());
        login.SetChatInfo(RecentChat(player));
        // Besides filling the copy, this may push the result of a finished match at once, so that
        // result goes ahead of the log-in message, which is pushed only on the next line.
        TellRoyale(player, login);
        player.Push(login);
        // Comes after the log-in message and does nothing for somebody in a match, whose room
        // TellRoyale has already put into that message.
        TellRoyaleRoom(player);
        player.Push(FriendsOf(player));
        player.Push(ApplicantsOf(player));
        player.PushState<Msg::S2CGetAllRedInfo>();
        player.PushState<Msg::S2CGetClientSaveInfo>();
        player.PushState<Msg::S2CGetRedInfo>();
        PushShop(player);
    }
    if (all || request.Build()) PushCity(player);
    if (all || request.Mail()) player.PushState<Msg::S2CGetAllMail>();
    if (all || request.Fate()) player.PushState<Msg::S2CGetAllFate>();
    if (all || request.Barrier()) player.PushState<Msg::S2CGetBarrierInfo>();
    if (all || request.DrawCard()) PushPools(player);
    if (all || request.ResourceBarrier()) player.PushState<Msg::S2CGetResourceBarrierInfo>();
    if (all || request.Task()) PushTasks(player);
    // The answer itself says only whether this was a log-in. The content has gone out in the
    // pushes above, one message for each part.
    reply.SetIsLogin(request.IsLogin());
}

// The list that comes in replaces the kept one as a whole. Entries which the client leaves out are
// gone, so it has to send all of them each time.
void SaveClientInfo(Player& player, const Msg::C2SSaveClientInfo& request, Msg::S2CSaveClientInfo& reply) {
    player.State<Msg::S2CGetClientSaveInfo>().Infos() = request.Infos();
    reply.Infos() = request.Infos();
}

// An answer without content.
template <class Request, class Reply>
void Acknowledge(Player&, const Request&, Reply&) {}

constexpr auto Newcomers = Answer::For::Newcomers;
// CreateRole has to be open to newcomers, since it refuses anybody who has a role. Whatever else
// is opened to them must not call Player::Role, which throws without one. SaveClientInfo touches
// only its own list, and Acknowledge doesn't touch the player at all. Flush isn't opened to them.
const Answer s_roleAnswers[] = {
    Answer(CreateRole, Answer::Kind::Change, Newcomers),
    Answer(SaveClientInfo, Answer::Kind::Change, Newcomers),
    Answer(Flush, Look),
    Answer(Acknowledge<Msg::C2SKeepAlive, Msg::S2CKeepAlive>, Look, Newcomers),
    Answer(Acknowledge<Msg::C2SLogMsg, Msg::S2CLogMsg>, Look, Newcomers),
    Answer(Acknowledge<Msg::C2SOpenWindow, Msg::S2COpenWindow>, Look, Newcomers),
    Answer(Acknowledge<Msg::C2SClientLoginAfter, Msg::S2CClientLoginAfter>, Look, Newcomers),
    Answer(Acknowledge<Msg::C2SSoldierFirstCall, Msg::S2CSoldierFirstCall>, Look),
};

}  // namespace

// The message is built anew for each call and nothing of it is kept, so the time is that of the
// push.
void TellTime(Player& player) {
    Msg::S2CStaticInfo info;
    info.SetIsGM(true);
    info.SetTime(WallClock());
    player.Push(info);
}

// Searches the stored states by the name of the message, so that asking doesn't create an entry.
// An entry alone isn't enough: as long as its RoleInfo is empty, the player counts as having no
// role.
bool Player::HasRole() const {
    const auto found = m_account.State.find(Msg::S2CGetRole::Descriptor().Name);
    return found != m_account.State.end() && static_cast<const Msg::S2CGetRole&>(*found->second).RoleInfo();
}

// Never returns an empty role: without one it throws, so callers such as ResourceBarrierStart and
// Invite can use the result directly. Code that may meet a player without a role has to ask
// HasRole first.
Msg::Role& Player::Role() {
    if (!HasRole()) throw Refusal{NoSuchPlayer};
    return *State<Msg::S2CGetRole>().RoleInfo();
}

}  // namespace Server
