// Teams of up to five players: who is in them, and what they earn together.
#include "server/Teams.h"

#include <set>

#include "engine/Core/Text.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SApplyJoinTeam.h"
#include "game/Tables/Messages/C2SApplyTeamBriefInfo.h"
#include "game/Tables/Messages/C2SApplyTeamInfo.h"
#include "game/Tables/Messages/C2SCreateTeam.h"
#include "game/Tables/Messages/C2STeamInvitePlayer.h"
#include "game/Tables/Messages/C2STeamLogic.h"
#include "game/Tables/Messages/C2STeamSearch.h"
#include "game/Tables/Messages/C2STeamTakeChatReward.h"
#include "game/Tables/Messages/C2STeamTakeCountReward.h"
#include "game/Tables/Messages/C2STeamTakePointReward.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/ChatTextInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptTeam.h"
#include "game/Tables/Messages/KeptTeams.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CApplyJoinTeam.h"
#include "game/Tables/Messages/S2CApplyTeamBriefInfo.h"
#include "game/Tables/Messages/S2CApplyTeamInfo.h"
#include "game/Tables/Messages/S2CCreateTeam.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CSendChatMessage.h"
#include "game/Tables/Messages/S2CTeamInvitePlayer.h"
#include "game/Tables/Messages/S2CTeamLogic.h"
#include "game/Tables/Messages/S2CTeamSearch.h"
#include "game/Tables/Messages/S2CTeamTakeChatReward.h"
#include "game/Tables/Messages/S2CTeamTakeCountReward.h"
#include "game/Tables/Messages/S2CTeamTakePointReward.h"
#include "game/Tables/Messages/S2CTeamUpdateCount.h"
#include "game/Tables/Messages/S2CUpdateRoleTeamInfo.h"
#include "game/Tables/Messages/TeamInfo.h"
#include "game/Tables/Messages/TeamSmallInfo.h"
#include "server/Answer.h"
#include "server/Chat.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Mail.h"
#include "server/Society.h"
#include "server/Tasks.h"

// Teams of invented players, so that somebody who plays alone finds one. They take whoever comes.
class InventedTeamConfig : public SerializationConfigBase {
public:
    using Table = class InventedTeamDataConfig;

    // A key for InventedText, as the row's Name is, and not the words themselves.
    std::string text;
    std::vector<int32_t> members;  // the captain first
    int32_t limit = 0;             // the level that they ask for
    int32_t points = 0;

    static const Engine::FieldTable& Fields();
};
class InventedTeamDataConfig : public DataConfigSerializationBase<InventedTeamConfig> {};
CONFIG_FIELDS(InventedTeamConfig, SerializationConfigBase, text, members, limit, points)
CONFIG_TABLE(InventedTeamDataConfig, "虚构小队")

namespace Server {
namespace {

using Members = std::vector<std::shared_ptr<Msg::TeamPlayer>>;

// The pointer belongs to the list and is good while the member is in it; null if he isn't.
Msg::TeamPlayer* Find(const Members& members, uint64_t roleId) {
    const auto found = std::ranges::find(members, roleId, &Msg::TeamPlayer::RoleId);
    return found == members.end() ? nullptr : found->get();
}
void Remove(Members& members, uint64_t roleId) {
    std::erase_if(members, [roleId](const auto& one) { return one->RoleId() == roleId; });
}

// Keeps the number of people in step with the list, for which ShowInfo must be there already.
// Whether there is room is for the caller to check.
void Add(Msg::TeamInfo& team, uint64_t roleId) {
    const auto& member = team.Roles().emplace_back(std::make_shared<Msg::TeamPlayer>());
    member->SetRoleId(roleId);
    member->SetPoint(0);
    team.ShowInfo()->SetPeopleNum(static_cast<uint32_t>(team.Roles().size()));
}

// Makes a team with its captain as the first member. It checks neither the name nor whether he is
// free, which CreateTeam does before.
Msg::TeamInfo& Found(Msg::KeptTeams& all, uint64_t captain, std::string name) {
    const auto& kept = all.Teams().emplace_back(std::make_shared<Msg::KeptTeam>());
    const auto team = std::make_shared<Msg::TeamInfo>();
    kept->SetInfo(team);
    team->SetShowInfo(std::make_shared<Msg::TeamShowInfo>());
    constexpr uint64_t before = 1000;  // the first number, less one
    // The first team gets 1001, the next 1002. The last number is kept apart from the teams, so
    // that of a dissolved team isn't given out again.
    all.SetLastId(std::max(all.LastId(), before) + 1);
    team->ShowInfo()->SetOnlyId(all.LastId());
    team->ShowInfo()->SetName(std::move(name));
    team->ShowInfo()->SetActivePoint(0);
    team->ShowInfo()->SetCreateTime(TimeStamp());
    team->SetCaptainRoleId(captain);
    // The captain is an ordinary member too. This needs the ShowInfo set above.
    Add(*team, captain);
    return *team;
}

void FirstTeams(Player& common, Msg::KeptTeams& all) {
    const auto text = [&](const std::string& key) { return common.Others().InventedText(key); };
    for (const auto& row : DataConfig::Get<InventedTeamDataConfig>().values) {
        // The first member is needed as captain, so a row without members makes no team.
        if (row->members.empty()) continue;
        Msg::TeamInfo& team = Found(all, static_cast<uint64_t>(row->members[0]), text(row->Name));
        // Starts at 1, since Found has added the captain.
        for (size_t i = 1; i < row->members.size(); ++i) Add(team, static_cast<uint64_t>(row->members[i]));
        team.SetText(text(row->text));
        team.SetIsAuto(true);
        team.ShowInfo()->SetLimitLv(static_cast<uint32_t>(row->limit));
        team.ShowInfo()->SetActivePoint(static_cast<uint32_t>(row->points));
    }
}

// --- Who is in which team

std::vector<std::shared_ptr<Msg::KeptTeam>>& Teams(Player& player) {
    return player.Others().Common<Msg::KeptTeams>().Teams();
}

// Null for an unknown id, for those who can do without the team. TeamWith refuses the request
// instead.
Msg::KeptTeam* FindTeam(Player& player, uint64_t id) {
    for (const auto& team : Teams(player))
        if (team->Info()->ShowInfo()->OnlyId() == id) return team.get();
    return nullptr;
}
Msg::KeptTeam& TeamWith(Player& player, uint64_t id) {
    if (Msg::KeptTeam* team = FindTeam(player, id)) return *team;
    throw Refusal{NoSuchTeam};
}
// Refuses whoever is in no team, so some answers call it just for that check.
Msg::KeptTeam& OwnTeam(Player& player) {
    if (Msg::KeptTeam* team = TeamOf(player)) return *team;
    throw Refusal{NoSuchTeam};
}
Msg::TeamInfo& OwnTeamAsCaptain(Player& player) {
    Msg::TeamInfo& team = *OwnTeam(player).Info();
    if (team.CaptainRoleId() != player.RoleId()) throw Refusal{NotCaptain};
    return team;
}

// As clients see it: with everybody's face and absence.
std::shared_ptr<Msg::TeamInfo> Described(Player& player, const Msg::KeptTeam& kept) {
    auto team = std::make_shared<Msg::TeamInfo>(*kept.Info());
    // Those who have applied are described like members, so that the captain sees whom he lets in.
    for (Members* members : {&team->Roles(), &team->ApplyRoles()}) {
        for (const auto& one : *members) {
            Player& other = player.Others().Find(one->RoleId());
            one->SetPlayerInfo(other.Card());
            // 0 means that he is here. Somebody who left within this very second therefore gets 1.
            one->SetOffLineTime(other.IsHere() ? 0 : std::max<uint64_t>(TimeStamp() - other.SeenAt(), 1));
        }
    }
    return team;
}

// What a player may do about teams.
Msg::RoleTeamInfo& Standing(Player& player) {
    return *player.State<Msg::S2CLoginInfo>().RoleTeamInfo();
}
void TellStanding(Player& player) {
    Msg::S2CUpdateRoleTeamInfo news;
    news.SetInfo(player.State<Msg::S2CLoginInfo>().RoleTeamInfo());
    player.Push(news);
}

// Free is who has no team and whose waiting time after leaving one is over.
void CheckFree(Player& player) {
    if (TeamOf(player) || Standing(player).CanJoinTime() > TimeStamp()) throw Refusal{InvalidRequest};
}

// Leaves out the player himself, who gets his own reply. The team is passed separately, so that a
// copy from before a change can be used.
void TellMembers(Player& player, const Msg::TeamInfo& team, const Msg::Message& news) {
    for (const auto& member : team.Roles())
        if (member->RoleId() != player.RoleId()) player.Others().Find(member->RoleId()).Push(news);
}

// Both ways into a team end here, at once or by the captain's consent, which is why the places are
// checked here as well.
void Join(Player& player, Msg::KeptTeam& kept) {
    Msg::TeamInfo& team = *kept.Info();
    if (team.Roles().size() >= Limits::TeamPlaces) throw Refusal{TeamFull};
    // Whoever has found a team withdraws his applications to all others, so that no second captain
    // can let him in.
    for (const auto& other : Teams(player)) Remove(other->Info()->ApplyRoles(), player.RoleId());
    Add(team, player.RoleId());
    Standing(player).SetOnlyId(team.ShowInfo()->OnlyId());
    TellStanding(player);
    // Only now, as TellTeam looks for the team by its members and wouldn't find one before he is
    // added.
    TellTeam(player, ChatNotice::Joined, {player.Role().Name()});
}

// Somebody else becomes captain when it is he who leaves. The last one takes the team along.
void Leave(Player& player) {
    // Said while he is still a member; afterwards TellTeam would find no team for him.
    TellTeam(player, ChatNotice::Left, {player.Role().Name()});
    Msg::KeptTeam& kept = OwnTeam(player);
    Msg::TeamInfo& team = *kept.Info();
    Remove(team.Roles(), player.RoleId());
    team.ShowInfo()->SetPeopleNum(static_cast<uint32_t>(team.Roles().size()));
    // Once an empty team is erased, `kept` and `team` refer to nothing, so only his standing is
    // touched after this. Members are added at the end, so the front one, who has been there
    // longest, follows as captain.
    if (team.Roles().empty())
        std::erase_if(Teams(player), [&](const auto& one) { return one.get() == &kept; });
    else if (team.CaptainRoleId() == player.RoleId())
        team.SetCaptainRoleId(team.Roles().front()->RoleId());
    // The client isn't told here: Kick and Quit do so when they are through with their own
    // changes.
    Standing(player).SetOnlyId(0);
}

// --- Answers about teams

void ApplyTeamInfo(Player& player, const Msg::C2SApplyTeamInfo&, Msg::S2CApplyTeamInfo& reply) {
    for (const auto& team : Teams(player)) reply.Teams().push_back(team->Info()->ShowInfo());
}
void ApplyTeamBriefInfo(Player& player, const Msg::C2SApplyTeamBriefInfo& request, Msg::S2CApplyTeamBriefInfo& reply) {
    // An unknown team leaves the reply without one, whereas TeamSearch refuses.
    if (const auto* team = FindTeam(player, request.OnlyId())) reply.SetTeamInfo(Described(player, *team));
}
void TeamSearch(Player& player, const Msg::C2STeamSearch& request, Msg::S2CTeamSearch& reply) {
    reply.SetTeamInfo(Described(player, TeamWith(player, request.OnlyId())));
}

// Serves for founding a team and for changing one. The checks of the name come first for both,
// then a founder gets his team, and the rest is the same.
void CreateTeam(Player& player, const Msg::C2SCreateTeam& request, Msg::S2CCreateTeam& reply) {
    constexpr size_t longestName = 60, longestText = 400;  // bytes
    const std::string seen = WhatIsSeenOf(request.Name());
    if (seen.empty() || request.Name().size() > longestName || request.Text().size() > longestText)
        throw Refusal{InvalidRequest};
    // A team that has a name already keeps it, even if another one from older days is called the same.
    const bool isNew = request.IsCreate() || WhatIsSeenOf(OwnTeamAsCaptain(player).ShowInfo()->Name()) != seen;
    // Names are compared by what is seen of them. The player's own team can't get in the way,
    // because a name that looks as before isn't new.
    for (const auto& other : Teams(player))
        if (isNew && WhatIsSeenOf(other->Info()->ShowInfo()->Name()) == seen) throw Refusal{NameTaken};
    if (request.IsCreate()) {
        CheckFree(player);
        for (const auto& other : Teams(player)) Remove(other->Info()->ApplyRoles(), player.RoleId());
        Found(player.Others().Common<Msg::KeptTeams>(), player.RoleId(), request.Name());
        // Found has made him a member, so TeamOf finds the new team.
        Standing(player).SetOnlyId(TeamOf(player)->Info()->ShowInfo()->OnlyId());
        TellStanding(player);
    }
    // Refuses members who aren't captain; a founder passes, as he has just become one.
    Msg::TeamInfo& team = OwnTeamAsCaptain(player);
    team.ShowInfo()->SetName(request.Name());
    team.ShowInfo()->SetLimitLv(request.LimitLv());
    team.SetText(request.Text());
    team.SetIsAuto(request.IsAuto());
    reply.SetTeamInfo(Described(player, *TeamOf(player)));
    Msg::S2CTeamLogic news;  // whatever it says, they look at their team anew
    news.SetLogicType(0);
    news.SetTargetRoleId(0);
    news.SetSourceRoleId(player.RoleId());
    // Right after founding there is nobody else to tell.
    TellMembers(player, team, news);
}

void ApplyJoinTeam(Player& player, const Msg::C2SApplyJoinTeam& request, Msg::S2CApplyJoinTeam& reply) {
    CheckFree(player);
    Msg::KeptTeam& kept = TeamWith(player, request.OnlyId());
    Msg::TeamInfo& team = *kept.Info();
    // The checks apply to open teams too: they skip only the captain's consent, not the level, the
    // places or an earlier removal.
    if (team.ShowInfo()->LimitLv() > player.Role().MainLevel()) throw Refusal{LevelTooLow};
    if (team.Roles().size() >= Limits::TeamPlaces) throw Refusal{TeamFull};
    if (std::ranges::count(Standing(player).BlackIds(), request.OnlyId())) throw Refusal{InvalidRequest};
    reply.SetOnlyId(request.OnlyId());
    reply.SetApplyRoleId(player.RoleId());
    // An open team takes him at once. Elsewhere he is put on the list of applicants, and only
    // once, however often he asks.
    if (team.IsAuto()) {
        Join(player, kept);
    } else if (!Find(team.ApplyRoles(), player.RoleId())) {
        team.ApplyRoles().push_back(std::make_shared<Msg::TeamPlayer>());
        team.ApplyRoles().back()->SetRoleId(player.RoleId());
    }
    TellMembers(player, team, reply);
    // Added after the others have been told, so that the whole team goes only to the one who
    // joined.
    if (team.IsAuto()) reply.SetTeamInfo(Described(player, kept));
}

// He reads of it when he is back. Only an invitation lets him in again.
void Kick(Player& player, Player& other) {
    constexpr uint64_t day = 24 * 3600;
    const Msg::KeptTeam* team = &OwnTeam(player);
    const auto limit = static_cast<uint64_t>(std::max(ParamConfig::GetInt(ParamId::DaysOfAbsence), 0)) * day;
    // Only a member of the same team who is away, and has been long enough, can be removed. If the
    // parameter is 3, that is 259200 seconds; a negative one counts as 0.
    if (&other == &player || TeamOf(other) != team || other.IsHere() || TimeStamp() - other.SeenAt() < limit)
        throw Refusal{InvalidRequest};
    // ApplyJoinTeam looks at this list, and an invitation takes the team off it again.
    Standing(other).BlackIds().push_back(team->Info()->ShowInfo()->OnlyId());
    SendMail(other, LetterId::RemovedFromTeam, Amounts(), {team->Info()->ShowInfo()->Name()});
    // The one who removes him stays, so the team can't become empty and vanish here. No waiting
    // time is set, unlike in Quit.
    Leave(other);
    TellStanding(other);
}

// Each time, he waits longer before he can join another one.
void Quit(Player& player) {
    Leave(player);
    const auto minutes = ParamConfig::NewGetInt(ParamId::PriceOfLeaving, ',').value_or(std::vector<int32_t>());
    Msg::RoleTeamInfo& standing = Standing(player);
    if (!minutes.empty()) {
        // The last wait holds for all further times: with 10, 60 and 1440 minutes, the first
        // leaving costs 10, the third and all later ones 1440. Without a list there is no wait.
        const int32_t wait = minutes[std::min<size_t>(standing.QuitNum(), minutes.size() - 1)];
        standing.SetCanJoinTime(TimeStamp() + static_cast<uint64_t>(std::max(wait, 0)) * 60);
    }
    // Raised only after the wait was chosen, so that the first leaving uses the first entry.
    standing.SetQuitNum(standing.QuitNum() + 1);
    // Leave has cleared the team's number by now, so the client gets that together with the
    // waiting time.
    TellStanding(player);
}

void TeamLogic(Player& player, const Msg::C2STeamLogic& request, Msg::S2CTeamLogic& reply) {
    enum : uint32_t { Agree, Refuse, KickMember, KickCaptain, QuitTeam };
    reply.SetLogicType(request.LogicType());
    reply.SetTargetRoleId(request.TargetRoleId());
    reply.SetSourceRoleId(player.RoleId());
    // Copied, because the list of members changes below and the team itself may be gone when the
    // last one quits.
    const auto before = std::make_shared<Msg::TeamInfo>(*OwnTeam(player).Info());  // those who hear of it
    // Whoever quits acts on himself, whatever target was sent.
    Player& other = request.LogicType() == QuitTeam ? player : player.Others().Find(request.TargetRoleId());
    switch (request.LogicType()) {
        case Agree:
        case Refuse: {
            Msg::TeamInfo& team = OwnTeamAsCaptain(player);
            // Only somebody who has applied can be accepted or refused, so nobody is drawn into a
            // team against his will.
            if (!Find(team.ApplyRoles(), other.RoleId())) throw Refusal{InvalidRequest};
            if (request.LogicType() == Agree)
                Join(other, OwnTeam(player));
            else
                other.Push(reply);
            // This matters after a refusal. Join has already withdrawn the application of somebody
            // accepted.
            Remove(team.ApplyRoles(), other.RoleId());
            break;
        }
        case KickMember:
        case KickCaptain: Kick(player, other); break;
        case QuitTeam: Quit(player); break;
        default: throw Refusal{InvalidRequest};
    }
    // Goes to those who were members before, so someone removed hears of it as well. Somebody just
    // accepted isn't among them and learns of it through Join.
    TellMembers(player, *before, reply);
}

// A friend reads of it in their talk, where he can join, even if the team has removed him before.
void TeamInvitePlayer(Player& player, const Msg::C2STeamInvitePlayer& request, Msg::S2CTeamInvitePlayer& reply) {
    const Msg::KeptTeam& team = OwnTeam(player);
    if (!IsFriend(player, request.TargetRoleId())) throw Refusal{InvalidRequest};
    Player& other = player.Others().Find(request.TargetRoleId());
    // Lifts an earlier removal, without which ApplyJoinTeam would turn him away. He is told only
    // if there was one.
    if (std::erase(Standing(other).BlackIds(), team.Info()->ShowInfo()->OnlyId())) TellStanding(other);
    const auto message = Said(player, Channel::Friend);
    const auto notice = std::make_shared<Msg::TeamSmallInfo>();
    notice->SetOnlyId(NextNotice(player));
    notice->SetTextConfigId(ChatNotice::TeamInvites);
    notice->Params() = {team.Info()->ShowInfo()->Name(), std::to_string(team.Info()->ShowInfo()->OnlyId())};
    message->SetTeamSmallInfo(notice);
    Notify(player, other, message);
    reply.SetSourceRoleId(player.RoleId());
    reply.SetTargetRoleId(request.TargetRoleId());
}

// --- What they earn. What one of them does counts for the tasks of all; each takes the rewards for himself.

using Progress = std::vector<std::shared_ptr<Msg::TeamTaskInfo>>;
Progress& TasksOf(Player& player) {
    return player.State<Msg::S2CLoginInfo>().TeamTasks();
}
// Makes the record at the first question. The reference stays good when the list grows, as the
// list holds pointers.
Msg::TeamTaskInfo& ProgressOf(Player& player, int32_t task) {
    for (const auto& one : TasksOf(player))
        if (one->ConfigId() == static_cast<uint32_t>(task)) return *one;
    const auto& added = TasksOf(player).emplace_back(std::make_shared<Msg::TeamTaskInfo>());
    added->SetConfigId(static_cast<uint32_t>(task));
    added->SetCount(0);
    return *added;
}

// Runs for the deeds that Count and Reach report through TellWatches. First it picks the fitting
// tasks, then it adds to the progress of each member who isn't invented.
void CountForTeam(Player& player, Deed deed, uint32_t times, uint32_t about) {
    const Msg::KeptTeam* team = TeamOf(player);
    if (!team) return;
    std::vector<int32_t> counted;
    for (const auto& row : DataConfig::Get<TaskTeamDataConfig>().values) {
        constexpr int32_t isAboutOne = 1;  // "deed:about:target"
        const auto numbers = DataConfig::ParseInt(row->taskid);
        // A task of type 1 with 7 as its second number counts only deeds about 7, and without a
        // second number it counts none. Other types don't look at `about`.
        const bool fits = row->type != isAboutOne || (numbers.size() > 1 && numbers[1] == static_cast<int32_t>(about));
        if (row->GetTaskID() == static_cast<int32_t>(deed) && fits) counted.push_back(row->id);
    }
    // Most deeds may concern no team task, so nobody is sent anything then.
    if (counted.empty()) return;
    for (const auto& member : team->Info()->Roles()) {
        Player& other = player.Others().Find(member->RoleId());
        if (other.IsInvented()) continue;
        for (const int32_t task : counted) {
            Msg::TeamTaskInfo& progress = ProgressOf(other, task);
            progress.SetCount(progress.Count() + times);
        }
        // The player himself is among the members, so this reaches him as well, unlike
        // TellMembers.
        Msg::S2CTeamUpdateCount news;
        news.TeamTaskInfo() = TasksOf(other);
        other.Push(news);
    }
}
const DeedWatch s_deeds(CountForTeam);

void TakeTask(Player& player, const TaskTeamConfig& row, Msg::S2CTeamTakeCountReward& reply) {
    Msg::TeamTaskInfo& progress = ProgressOf(player, row.id);
    // At least 1, since a target of 0 would be reached at any time and use up nothing.
    const auto target = static_cast<uint32_t>(std::max(row.GetTargetCount(), 1));
    if (progress.Count() < target) throw Refusal{NotEnough};
    // Only the target is used up, so what was done beyond it counts for the next time: 25 with a
    // target of 10 leaves 15.
    progress.SetCount(progress.Count() - target);
    // A copy, so that the reply keeps the count of this moment while the record goes on changing.
    reply.TakeConfigInfos().push_back(std::make_shared<Msg::TeamTaskInfo>(progress));
    Give(player, row.award, reply.Items());

    // Team points in the reward count three times over: as the player's own goods, for his share
    // as a member, and for the team's activity. A reward without them adds 0.
    const int32_t* points = row.award.Find(ItemId::TeamPoints);
    const auto earned = static_cast<uint32_t>(points ? *points : 0);
    Msg::TeamInfo& team = *OwnTeam(player).Info();
    // He is found for certain, because OwnTeam picks the team by its list of members.
    Msg::TeamPlayer& member = *Find(team.Roles(), player.RoleId());
    member.SetPoint(member.Point() + earned);
    team.ShowInfo()->SetActivePoint(team.ShowInfo()->ActivePoint() + earned);
}

void TeamTakeCountReward(Player& player, const Msg::C2STeamTakeCountReward& request,
                         Msg::S2CTeamTakeCountReward& reply) {
    // Called for its refusal, before any progress is used up.
    OwnTeam(player);
    // An id takes one task; 0 takes all that are done, each once for a request, even if its count
    // would do for more.
    if (request.ConfigId()) return TakeTask(player, RowOf<TaskTeamConfig>(request.ConfigId()), reply);
    for (const auto& row : DataConfig::Get<TaskTeamDataConfig>().values)
        if (ProgressOf(player, row->id).Count() >= static_cast<uint32_t>(std::max(row->GetTargetCount(), 1)))
            TakeTask(player, *row, reply);
}

// One after the other, since only the last one is kept.
void TeamTakePointReward(Player& player, const Msg::C2STeamTakePointReward& request,
                         Msg::S2CTeamTakePointReward& reply) {
    OwnTeam(player);
    Msg::RoleTeamInfo& standing = Standing(player);
    const auto steps = TaskAwardConfig::Find(ETaskType::eTeamTask);
    // Relies on steps in ascending order of their ids. If 3 was the last one taken, only a request
    // for 4 passes, and one for 5 is refused like one for 3.
    const auto next = std::ranges::find_if(
        steps, [&](const auto* step) { return static_cast<uint32_t>(step->id) > standing.TakeMaxPointId(); });
    if (next == steps.end() || static_cast<uint32_t>((*next)->id) != request.ConfigId()) throw Refusal{TakenAlready};
    const auto have = player.ItemCount(static_cast<uint32_t>((*next)->GetNeedItemID()));
    // As with other steps, the points are only compared and stay with the player.
    if (have < static_cast<uint32_t>((*next)->GetTargetCount())) throw Refusal{NotEnough};
    standing.SetTakeMaxPointId(request.ConfigId());
    Give(player, (*next)->award, reply.Items());
    reply.SetConfigId(request.ConfigId());
}

// When a member has been lucky, the others share in it.
bool IsLuckFor(const Player& player, const Msg::ChatInfo& message) {
    // Most talk has no notice, so that is checked before anything is read from it. A player's own
    // luck earns him nothing.
    const auto& notice = message.TeamSmallInfo();
    return notice && notice->TextConfigId() == ChatNotice::Summoned
           && message.TextInfo()->PlayerInfo()->RoleId() != player.RoleId();
}

void TeamTakeChatReward(Player& player, const Msg::C2STeamTakeChatReward& request, Msg::S2CTeamTakeChatReward& reply) {
    auto& taken = Standing(player).TakeChatOnlyIds();
    if (std::ranges::count(taken, request.OnlyId())) throw Refusal{TakenAlready};
    const auto isMeant = [&](const ChatRef& message) {
        return IsLuckFor(player, *message) && message->TeamSmallInfo()->OnlyId() == request.OnlyId();
    };
    // Looks only in the talk of his present team, so a notice that is no longer kept there can't
    // be taken.
    if (std::ranges::none_of(OwnTeam(player).Chat(), isMeant)) throw Refusal{InvalidRequest};
    taken.push_back(request.OnlyId());
    // Those whose notice is gone needn't be known any more. He may come back to another team.
    std::set<uint32_t> notices;
    for (const auto& team : Teams(player))
        for (const auto& one : team->Chat())
            if (one->TeamSmallInfo()) notices.insert(one->TeamSmallInfo()->OnlyId());
    // The id just added survives this, as its notice was found in his team's talk above.
    std::erase_if(taken, [&](uint32_t id) { return !notices.contains(id); });
    Give(player, {{ItemId::Copper, 200}}, reply.Items());
    reply.SetOnlyId(request.OnlyId());
}

const Beginning s_teams(FirstTeams);
const Answer s_teamsAnswers[] = {Answer(ApplyTeamInfo, Look), Answer(ApplyTeamBriefInfo, Look),
                                 Answer(TeamSearch, Look),    Answer(CreateTeam),
                                 Answer(ApplyJoinTeam),       Answer(TeamLogic),
                                 Answer(TeamInvitePlayer),    Answer(TeamTakeCountReward),
                                 Answer(TeamTakePointReward), Answer(TeamTakeChatReward)};

}  // namespace

// Goes by the lists of members and not by the number in the player's standing, so the two have to
// be changed together. Null if he is in no team.
Msg::KeptTeam* TeamOf(Player& player) {
    for (const auto& team : Teams(player))
        if (Find(team->Info()->Roles(), player.RoleId())) return team.get();
    return nullptr;
}

void SayInTeam(Player& player, const ChatRef& message) {
    Msg::KeptTeam& team = OwnTeam(player);
    Keep(team.Chat(), message, [&](const Msg::ChatInfo& one) {
        // True for a notice of luck that some member could still take. Invented ones are left out,
        // as they never take anything and would hold it forever.
        return std::ranges::any_of(team.Info()->Roles(), [&](const auto& member) {
            // IsLuckFor comes before the look at the notice's id, because it makes sure that there
            // is a notice at all.
            Player& other = player.Others().Find(member->RoleId());
            return !other.IsInvented() && IsLuckFor(other, one)
                   && !std::ranges::count(Standing(other).TakeChatOnlyIds(), one.TeamSmallInfo()->OnlyId());
        });
    });
    Msg::S2CSendChatMessage news;
    news.SetInfo(message);
    TellMembers(player, *team.Info(), news);
}

void TellTeam(Player& player, uint32_t text, std::vector<std::string> values) {
    // Callers needn't check for a team: without one nothing is said, where SayInTeam would refuse
    // the whole request.
    if (!TeamOf(player)) return;
    const auto message = Said(player, Channel::Team);
    const auto notice = std::make_shared<Msg::TeamSmallInfo>();
    notice->SetOnlyId(NextNotice(player));
    notice->SetTextConfigId(text);
    notice->Params() = std::move(values);
    message->SetTeamSmallInfo(notice);
    SayInTeam(player, message);
    Msg::S2CSendChatMessage news;  // his own client shows it, too
    news.SetInfo(message);
    player.Push(news);
}

}  // namespace Server
