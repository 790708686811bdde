// What players have reached in the battle royale, and what that brings.
#include "engine/Core/Numbers.h"
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SChickenQuitBattleEnd.h"
#include "game/Tables/Messages/C2SChickenTakeDanReward.h"
#include "game/Tables/Messages/C2SGetChickenInfo.h"
#include "game/Tables/Messages/KeptEvent.h"
#include "game/Tables/Messages/KeptRoyaleRoom.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CChickenQuitBattleEnd.h"
#include "game/Tables/Messages/S2CChickenTakeDanReward.h"
#include "game/Tables/Messages/S2CGetChickenInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Event.h"
#include "server/Gear.h"
#include "server/Mail.h"
#include "server/RoyaleMatch.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Standing = Msg::S2CGetChickenInfo;  // with the result of a match that the player hasn't seen

// Points for which no tier is found count as the last row of the table. That row has to be the
// highest tier, and the table must not be empty.
const RankVarnokConfig& TierOf(uint32_t points) {
    const auto* tier = RankVarnokConfig::GetRankByCount(static_cast<int32_t>(points));
    return tier ? *tier : *DataConfig::Get<RankVarnokDataConfig>().values.back();
}

// Takes the last row that has started, so the table has to be sorted by start. With starts at 100,
// 200 and 300, the time 250 gives the second. Before the first start the first row is taken all
// the same, and 0 comes back only for an empty table.
uint64_t RoyaleSeason(Player&, uint64_t time) {
    const SeasonConfig* now = nullptr;
    for (const auto& season : DataConfig::Get<SeasonDataConfig>().values)
        if (!now || Engine::ParseOr0<uint64_t>(season->start) <= time) now = season.get();
    return now ? static_cast<uint64_t>(now->id) : 0;
}

void FirstStanding(Player& player, Standing& standing) {
    standing.SetPoint(0);
    standing.SetRank(static_cast<uint32_t>(TierOf(0).id));
    standing.SetSeasonId(static_cast<uint32_t>(RoyaleSeason(player, TimeStamp())));
}
// MaxDan begins with the tier the player has now, which RoyaleTierId works out from the standing.
// The reward for that tier can therefore be taken without a match.
void FirstRecord(Player& player, Msg::ChickenDBInfo& record) {
    record.SetMaxDan(RoyaleTierId(player));
    record.SetWinNum(0);
    record.SetFailNum(0);
}
// The record is a part of the log-in state and is used without a test, so it relies on FirstRecord
// having filled it.
Msg::ChickenDBInfo& RecordOf(Player& player) {
    return *player.State<Msg::S2CLoginInfo>().ChickenInfo();
}

// --- Seasons and weeks

uint32_t MatchesOf(Player& player) {
    // Counts all matches ever finished. KeepRoyaleResult adds one each time and no season resets
    // it, so the matches of a season are found as the difference between two readings.
    return RecordOf(player).WinNum() + RecordOf(player).FailNum();
}

const WeekEnd s_week([](Society& all, uint64_t) {
    for (Player* player : all.Everybody()) {
        // Invented players get no letters, nor does anybody who has never finished a match. One
        // match at any time is enough, as MatchesOf isn't counted by the week.
        if (player->IsInvented() || !MatchesOf(*player)) continue;
        const RankVarnokConfig& tier = RoyaleTier(*player);
        SendMail(*player, LetterId::WeekOfRoyale, tier.rewardWeek, {std::to_string(tier.id)});
    }
});

// What the tier brings at the end of a season; the next one begins a bit lower. When a wrong clock shows one again that
// has ended without a letter, only matches since then bring one.
//
// Records of older versions have these numbers in `Taken`.
std::optional<uint32_t> Kept(const Msg::KeptEvent& event, bool has, uint32_t number, size_t place) {
    // The field of its own goes first, and the old list is asked only when that is missing. With
    // {7, 3} in it, place 1 gives 3 and place 2 gives nothing.
    const auto& old = event.Taken();
    return has ? std::optional(number) : place < old.size() ? std::optional(old[place]) : std::nullopt;
}
std::optional<uint32_t> SettledMatches(const Msg::KeptEvent& running) {
    return Kept(running, running.HasSettledMatches(), running.SettledMatches(), 0);
}

// SettledMatches is the count of matches at the last settlement of a running season. When a season
// is put away, OpenMatches keeps how many came after that, and RoyalePoints keeps the points, so
// that both can be restored if the season comes back.
const Event s_season({
    .Name = "Royale",
    .Number = RoyaleSeason,
    .Collect =
        [](Player& player, const Msg::KeptEvent& season, Amounts&) {
            // Read before the mark is moved below: should both be the same record, the old count
            // would be lost. With 12 settled and 15 played there is something to reward, with 12
            // and 12 there isn't.
            const uint32_t settled = SettledMatches(season).value_or(0);
            Msg::KeptEvent& own = *Event::Running(player, "Royale");
            own.SetSettledMatches(MatchesOf(player));
            if (MatchesOf(player) <= settled || season.HasEnded()) return;
            SendMail(player, LetterId::SeasonOfRoyale, RoyaleTier(player).rewardFinal);
            own.SetHasEnded(true);
        },
    .Exchange =
        [](Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next) {
            auto& standing = player.State<Standing>();
            // Kept as a difference, because matches of other seasons will raise the total before
            // this one can return: 20 played and 12 settled leave 8 open.
            if (const auto settled = SettledMatches(old)) old.SetOpenMatches(MatchesOf(player) - *settled);
            old.SetRoyalePoints(standing.Point());
            old.ClearSettledMatches();
            // The old list means different things in a running season, with the settled count
            // first, and in one put away, with points and then open matches. It is emptied so that
            // Kept can't take one for the other.
            old.Taken().clear();
            // Has to be found before SetPoint below, since RoyaleTier goes by the points of the
            // season that ends.
            const auto* lower = DataConfig::Get<RankVarnokDataConfig>().Find(RoyaleTier(player).inherit, false);
            // Both are read before the lines below clear them. A season that runs for the first
            // time has neither.
            const auto points = Kept(next, next.HasRoyalePoints(), next.RoyalePoints(), 0);
            const auto open = Kept(next, next.HasOpenMatches(), next.OpenMatches(), 1);
            next.ClearRoyalePoints();
            next.ClearOpenMatches();
            next.Taken().clear();
            standing.SetSeasonId(static_cast<uint32_t>(next.Number()));
            // A season that returns gets its own points back. A new one begins at the lowest
            // points of the tier named by inherit, or at 0 if there is no such tier.
            standing.SetPoint(points ? *points : lower ? static_cast<uint32_t>(lower->rankStart) : 0);
            standing.SetRank(static_cast<uint32_t>(TierOf(standing.Point()).id));
            // Turns the difference back into a mark: with 30 matches by now and 8 open, 22 count
            // as settled, so those 8 can still bring the letter.
            if (open) next.SetSettledMatches(MatchesOf(player) - *open);
        },
    .GoesOn = [](Player&) { return true; },
});

// --- What the player sees of it

// His client asks from outside of battles. One that still runs goes on without him.
void GetChickenInfo(Player& player, const Msg::C2SGetChickenInfo&, Standing& reply) {
    if (RoyaleMatch::Has(player)) {
        // Only a battle is left this way. During the steps before it, asking for the standing
        // changes nothing in the match.
        if (RoyaleMatch match = RoyaleMatch::Of(player); match.Now() == RoyaleMatch::Step::Battle) {
            match.Leave(player.RoleId());
            RoyaleMatch::Run(player.Others());
        }
    }
    reply.MergeFrom(player.State<Standing>());
}

// Closes the result: from now on RoyaleResultOf gives null, and neither BattleEnd nor a log-in
// shows it again. The room is added only if there is one and the player doesn't stay to look on.
void QuitBattleEnd(Player& player, const Msg::C2SChickenQuitBattleEnd& request, Msg::S2CChickenQuitBattleEnd& reply) {
    player.State<Standing>().SetSettlement(nullptr);
    reply.SetIsLook(request.IsLook());
    if (const auto room = RoyaleRoomOf(player); room && !request.IsLook())
        reply.SetRoomInfo(ShownRoom(player.Others(), *room));
}

void TakeDanReward(Player& player, const Msg::C2SChickenTakeDanReward& request, Msg::S2CChickenTakeDanReward& reply) {
    auto& record = RecordOf(player);
    for (const uint32_t tier : request.Dan()) {
        // Each tier is noted right after its reward, so a tier named twice in one request is
        // refused the second time.
        if (std::ranges::count(record.TakeDan(), tier)) throw Refusal{TakenAlready};
        // Goes by the highest tier ever reached, so a drop at the start of a season takes no
        // reward away. The ids of the tiers have to rise with their height.
        if (tier > record.MaxDan()) throw Refusal{LevelTooLow};
        Give(player, RowOf<RankVarnokConfig>(tier).rewardFirst, reply.Items());
        record.TakeDan().push_back(tier);
    }
    reply.Dan() = request.Dan();
}

// The record needs a getter and a setter, since it is a part of the log-in state, while the
// standing is a state of its own.
const Beginning s_firstStanding[] = {
    Beginning(FirstStanding),
    Beginning(&Msg::S2CLoginInfo::ChickenInfo, &Msg::S2CLoginInfo::SetChickenInfo, FirstRecord)};
const Answer s_royaleRanksAnswers[] = {Answer(GetChickenInfo, Look), Answer(QuitBattleEnd), Answer(TakeDanReward)};

}  // namespace

// Invented players play no matches for their points, so these follow from their level and id and
// stay the same between calls. Level 8 and id 160 give (8 - 4 + 1) * 75 + 10 = 385. The remainder
// is below 75, so the levels don't overlap: level 4 has 75 to 149, level 5 begins at 150.
uint32_t RoyalePoints(Player& player) {
    if (!player.IsInvented()) return player.State<Standing>().Point();
    constexpr uint32_t first = 4, level = 75;
    const uint32_t city = player.Role().MainLevel();
    return city < first ? 0 : (city - first + 1) * level + static_cast<uint32_t>(player.RoleId() % level);
}
const RankVarnokConfig& RoyaleTier(Player& player) {
    return TierOf(RoyalePoints(player));
}
uint32_t RoyaleTierId(Player& player) {
    return static_cast<uint32_t>(RoyaleTier(player).id);
}
// Neighbouring big ranks may meet: 3 and 4 do, 3 and 5 don't. The order of the two players doesn't
// matter.
bool MayMeetRanked(Player& one, Player& other) {
    return std::abs(RoyaleTier(one).bigRank - RoyaleTier(other).bigRank) <= 1;
}

void KeepRoyaleResult(Player& player, const std::shared_ptr<Msg::ChickenSettlement>& result) {
    auto& standing = player.State<Standing>();
    auto& record = RecordOf(player);
    // Signed, because a bad rank can cost more points than the player has. 30 points and a change
    // of -50 must end at 0 and not wrap around.
    const auto before = static_cast<int32_t>(standing.Point());
    int32_t points = before;
    // The list has one change for each rank, with rank 1 at index 0. Unranked matches, a missing
    // list and ranks beyond its end leave the points as they are.
    if (const auto changes = ParamConfig::NewGetInt(ParamId::RoyalePoints, ',');
        result->MatchType() == Limits::RankedRoyale && changes && result->Rank() <= changes->size())
        points = std::max(points + (*changes)[result->Rank() - 1], 0);
    const auto tier = static_cast<uint32_t>(TierOf(static_cast<uint32_t>(points)).id);
    result->SetBeforePoint(before);
    result->SetPoint(points);
    // Needs the old tier, so it has to come before the standing gets the new one below.
    result->SetOldDan(standing.Rank());
    result->SetCurDan(tier);
    // The list is needed only for the call. The player sees the equipment in the result itself.
    std::vector<std::shared_ptr<Msg::Item>> told;
    Receive<Equipments>(player, result->Equips(), told);

    standing.SetPoint(static_cast<uint32_t>(points));
    standing.SetRank(tier);
    standing.SetSettlement(result);
    record.SetMaxDan(std::max(record.MaxDan(), tier));
    // Only the first rank is a victory, and any other counts as a defeat. One of the two numbers
    // rises by one each time, which MatchesOf relies on.
    const bool hasWon = result->Rank() == 1;
    record.SetWinNum(record.WinNum() + hasWon);
    record.SetFailNum(record.FailNum() + !hasWon);
    // Holds the people of the last match only, without robots and the player himself. GetFriend
    // marks them as recent.
    record.RecentlyRoleIds().clear();
    for (const auto& team : result->RankInfos())
        for (const auto& one : team->PlayerInfos())
            if (const uint64_t role = one->PlayerInfo()->RoleId(); role >= Robots && role != player.RoleId())
                record.RecentlyRoleIds().push_back(role);
    Reach(player, Deed::RoyaleRank, tier);
    if (hasWon) Count(player, Deed::Victory);
}
std::shared_ptr<Msg::ChickenSettlement> RoyaleResultOf(Player& player) {
    return player.State<Standing>().Settlement();
}

}  // namespace Server
