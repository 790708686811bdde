// The arena: players fight the armies that others have left there.
#include "server/Arena.h"

#include <ranges>

#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/AreaHistoryPlayerInfo.h"
#include "game/Tables/Messages/AreaHistoryPlayerItem.h"
#include "game/Tables/Messages/AreaPlayerInfo.h"
#include "game/Tables/Messages/AreaRankPlayerInfo.h"
#include "game/Tables/Messages/ArenaEquals.h"
#include "game/Tables/Messages/ArenaFight.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/ArenaLoginInfo.h"
#include "game/Tables/Messages/AttributeInfo.h"
#include "game/Tables/Messages/C2SApplyAreaInfo.h"
#include "game/Tables/Messages/C2SApplyAreaRankInfo.h"
#include "game/Tables/Messages/C2SApplyAreaRecordInfo.h"
#include "game/Tables/Messages/C2SApplyAreaTargetLineup.h"
#include "game/Tables/Messages/C2SApplyCouponInfo.h"
#include "game/Tables/Messages/C2SAreaBattleEnd.h"
#include "game/Tables/Messages/C2SAreaRefresh.h"
#include "game/Tables/Messages/C2SAreaSetLineup.h"
#include "game/Tables/Messages/C2SAreaStartBattle.h"
#include "game/Tables/Messages/C2SAreaTakeDanReward.h"
#include "game/Tables/Messages/C2SAreaTakeOnHookReward.h"
#include "game/Tables/Messages/C2STakeAreaReward.h"
#include "game/Tables/Messages/C2STakeOrBuyCoupon.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "server/Mail.h"
#include "server/Periods.h"
#include "server/Ranks.h"
#include "server/Society.h"
#include "server/Tasks.h"
#include "server/Units.h"

namespace Server {
namespace {

using Record = Msg::S2CApplyAreaInfo;  // what a player has there; of others, it keeps what DrawOpponents says
using History = Msg::S2CApplyAreaRecordInfo;
using Tickets = Msg::S2CApplyCouponInfo;
using Lineup = std::shared_ptr<Msg::ArenaLineupInfo>;

// Offered is both how many opponents are shown and how many of the last ones survive a new draw.
// Leaders go into the overview, Ranked into the full ranking, and Remembered is how many fights a
// player's history holds.
constexpr size_t Offered = 5, Leaders = 7, Ranked = 50, Remembered = 30;

Record& RecordOf(Player& player) {
    return player.State<Record>();
}
// Dereferenced without a check, so the login info must have its arena part before anything here
// asks for it.
Msg::ArenaLoginInfo& LoginOf(Player& player) {
    return *player.State<Msg::S2CLoginInfo>().ArenaInfo();
}

// A new player has no points, and no place, before his first victory. Invented ones have been here for long.
void FirstRecord(Player& player, Record& record) {
    // From here on the list has at least one line-up: DefenceOf takes the first without asking,
    // and AreaSetLineup refuses an empty list.
    record.DefendLineups() = {Arena::FirstLineup(player)};
    record.SetOnHookStartTime(TimeStamp());
    if (!player.IsInvented()) return;
    constexpr uint64_t PerLevel = 70, Spread = 60;
    // At level 10 with role id 7 it is 700 + 259 % 60 = 719. As 37 and 60 have no common divisor,
    // sixty ids in a row get sixty different remainders, so those of one level don't stand on the
    // same points.
    record.SetPoint(static_cast<uint32_t>(player.Role().MainLevel() * PerLevel + player.RoleId() * 37 % Spread));
}
const Beginning s_record(FirstRecord);
const Beginning s_login(&Msg::S2CLoginInfo::ArenaInfo, &Msg::S2CLoginInfo::SetArenaInfo);

// The first of his plans is the one that defends; the others just wait in the list.
const Lineup& DefenceOf(Player& player) {
    return RecordOf(player).DefendLineups().front();
}

// --- Tiers and places

uint32_t TierOf(uint32_t points) {
    // The lower bound belongs to a tier and the upper one to the next, so points on a border fit
    // one row. Points that fit none, such as those above the highest bound, count as the last
    // tier.
    const auto* tier = DataConfig::Get<RankArenaDataConfig>().First(
        [at = static_cast<int32_t>(points)](const auto& row) { return row.ranknummin <= at && at < row.ranknum; });
    return static_cast<uint32_t>(tier ? tier->id : DataConfig::Get<RankArenaDataConfig>().values.back()->id);
}
uint32_t TierOf(Player& player) {
    return TierOf(RecordOf(player).Point());
}

// Takes a pointer so that the sorting of rankings can use it directly as a projection over lists
// of players.
uint32_t ArenaPoints(Player* player) {
    return RecordOf(*player).Point();
}

// All who have points, the best first.
std::vector<Player*> Ranking(Society& all) {
    auto ranked = all.Everybody();
    // Zero points mean no place at all, not the last one. PlaceOf then finds nobody and says 0.
    std::erase_if(ranked, [](Player* one) { return !ArenaPoints(one); });
    // Being stable, it leaves those with equal points in the order in which Everybody gives them,
    // so places don't jump between two calls while that order stays.
    std::ranges::stable_sort(ranked, std::greater(), &ArenaPoints);
    return ranked;
}
// Counts from 1, with 0 for no place. The ranking is built anew at each call, so the result
// follows a change of points at once, but calling it in a loop over players is costly.
uint32_t PlaceOf(Player& player) {
    const auto all = Ranking(player.Others());
    const auto found = std::ranges::find(all, &player);
    return found == all.end() ? 0 : static_cast<uint32_t>(found - all.begin()) + 1;
}
// Place 0 is looked up as well. The result may be null, which TakeHours checks.
const AwardArenaConfig* AwardOf(Player& player) {
    return AwardArenaConfig::GetConfigByRank(static_cast<int32_t>(PlaceOf(player)));
}

// --- Opponents

// What a victory brings: more against those who stand higher.
uint32_t GainFrom(Player& player, Player& other) {
    // Both are made signed before the subtraction; unsigned points would wrap around where the
    // other one has fewer.
    const auto lead = static_cast<int32_t>(RecordOf(other).Point()) - static_cast<int32_t>(RecordOf(player).Point());
    // Lies between 15 and 40. Equal points bring 25, a lead of 150 brings 35, one of 225 or more
    // 40; who stands 150 or more below brings 15. Division cuts towards zero, so less than 15
    // points either way change nothing.
    return static_cast<uint32_t>(25 + std::clamp(lead / 15, -10, 15));
}

// As his army would defend itself now: what was noted with it is as old as his last visit.
uint32_t PowerOf(Player& player) {
    return Arena::PowerOf(player, *DefenceOf(player));
}

Lineup ShownDefenceOf(Player& player) {
    // A copy, so that the strength of this moment isn't written into the line-up that he has
    // stored.
    auto defence = std::make_shared<Msg::ArenaLineupInfo>(*DefenceOf(player));
    defence->SetFight(PowerOf(player));
    return defence;
}

// Made afresh from the other's present state, as the stored entries hold little more than his id.
// The gain depends on who looks, so the same opponent can be worth more to one than to another.
std::shared_ptr<Msg::AreaPlayerInfo> Show(Player& player, Player& other) {
    auto shown = std::make_shared<Msg::AreaPlayerInfo>();
    shown->SetRoleId(other.RoleId());
    shown->SetFight(PowerOf(other));
    shown->SetDan(TierOf(other));
    shown->SetName(other.Role().Name());
    shown->SetHeroId(other.Role().HeroId());
    shown->SetPoint(RecordOf(other).Point());
    shown->SetAddPoint(GainFrom(player, other));
    return shown;
}

// Looks through the whole stored list, including those whom DrawOpponents has kept behind the
// shown ones; thus MayAttack still accepts them.
bool IsOffered(Player& player, uint64_t role) {
    return std::ranges::count(RecordOf(player).PlayerInfos(), role, [](const auto& one) { return one->RoleId(); }) > 0;
}

// How strong somebody is whom he can just beat. No number tells all that an army can do, so his attacks correct it.
// That is kept beside his records, which are soon full of what others do to him.
uint32_t StrengthOfEquals(Player& player) {
    // If his first line-up has a strength of 10000 and the share is 0.35, he is looked for at
    // about 3500. It moves with his army as well as with his results.
    return static_cast<uint32_t>(static_cast<float>(Arena::FirstLineup(player)->Fight())
                                 * player.State<Msg::ArenaEquals>().Share());
}
void FirstEquals(Player&, Msg::ArenaEquals& equals) {
    equals.SetShare(0.35f);  // he should win most of his first fights
}
const Beginning s_equals(FirstEquals);
void Correct(Msg::ArenaEquals& equals, bool isVictory) {
    // A victory takes a share of 0.35 to 0.42, a defeat to about 0.29. As both use the same
    // factor, one of each cancel out, unless a bound was hit. The bounds keep a long series from
    // leading to opponents far out of reach or far too weak.
    constexpr float Step = 1.2f, Least = 0.2f, Most = 3;
    equals.SetShare(std::clamp(isVictory ? equals.Share() * Step : equals.Share() / Step, Least, Most));
}

// Those who are nearest to such a strength; who asks for others doesn't get the ones again whom he sees. Their role ids
// are kept, and that strength.
void DrawOpponents(Player& player, bool wantsOthers) {
    auto& offered = RecordOf(player).PlayerInfos();
    // Has to come before the search: IsOffered reads the whole list, and those who stayed hidden
    // from an earlier draw shouldn't be shut out of a new one. It also keeps the list from growing
    // with each draw.
    if (offered.size() > Offered) offered.resize(Offered);
    auto all = player.Others().Everybody();
    std::erase_if(all,
                  [&](Player* one) { return one == &player || (wantsOthers && IsOffered(player, one->RoleId())); });
    const uint32_t wanted = StrengthOfEquals(player);
    // Worked out once for each, as the sorting below would otherwise ask for it again and again.
    // Signed, because the distance to the wanted strength can be negative before its sign is
    // dropped.
    std::map<const Player*, int64_t> powers;
    for (Player* one : all) powers[one] = PowerOf(*one);
    // First by distance, to choose the five, then by strength, to show the weakest of them first.
    // With 3500 wanted, 3600 is chosen before 3000, but 3000 stands before it in the list.
    std::ranges::stable_sort(all, {}, [&](const Player* one) { return std::abs(powers[one] - wanted); });
    if (all.size() > Offered) all.resize(Offered);
    std::ranges::stable_sort(all, {}, [&](const Player* one) { return powers[one]; });
    // Emptied here, so that IsOffered at the end sees just the new ones and nobody is listed
    // twice.
    const auto before = std::exchange(offered, {});
    for (const Player* one : all) {
        offered.push_back(std::make_shared<Msg::AreaPlayerInfo>());
        offered.back()->SetRoleId(one->RoleId());
        // The strength that was looked for, not the opponent's own: AreEquals compares it later
        // with what would be looked for then.
        offered.back()->SetFight(wanted);
    }
    // Who asks for others gives up the last ones. Otherwise up to five of them follow the new
    // ones, so the list holds ten at most.
    if (wantsOthers) return;
    // He may be preparing a fight with one of the last ones, who stay behind those that are shown.
    for (const auto& one : before)
        if (!IsOffered(player, one->RoleId())) offered.push_back(one);
}
// Who has grown or fought meets others. Who only looks in again meets the same: others may cost him something.
bool AreEquals(Player& player) {
    // Drawn at 3500, they stay while he is looked for between 3220 and 3780. An empty list, as
    // after a fight, always leads to a new draw.
    constexpr double Tolerance = 0.08;
    const auto& offered = RecordOf(player).PlayerInfos();
    return !offered.empty()
           && std::abs(StrengthOfEquals(player) - double(offered.front()->Fight()))
                  <= offered.front()->Fight() * Tolerance;
}
auto ShowOpponents(Player& player) {
    std::vector<std::shared_ptr<Msg::AreaPlayerInfo>> shown;
    // Stops at the first five; those behind them may still be attacked but aren't shown.
    for (const auto& one : RecordOf(player).PlayerInfos() | std::views::take(Offered))
        shown.push_back(Show(player, player.Others().Find(one->RoleId())));
    return shown;
}

void AreaRefresh(Player& player, const Msg::C2SAreaRefresh&, Msg::S2CAreaRefresh& reply) {
    constexpr uint64_t Wait = 180, Tolerance = 2;  // the client's clock may be a little ahead
    // The time kept is the one from which a refresh is free again. If it is 1180 and is believed,
    // he pays at 1177 and no longer at 1178. Paying comes before the draw, so if Pay throws, his
    // opponents and the time stay as they were.
    if (Believed(RecordOf(player).RefreshTime(), Wait) > TimeStamp() + Tolerance)
        Pay(player, ParamConfig::NewGetMap(ParamId::ArenaRefresh).value_or(Amounts()));
    DrawOpponents(player, true);
    // The wait begins anew after a paid refresh too, not just after a free one.
    RecordOf(player).SetRefreshTime(TimeStamp() + Wait);
    reply.PlayerInfos() = ShowOpponents(player);
    reply.SetRefreshTime(RecordOf(player).RefreshTime());
}

// --- The overview, the ranking and the records

// When his place began to bring what it does each hour: now, where a clock has been set back.
uint64_t HeldSince(Player& player) {
    Record& record = RecordOf(player);
    // TakeHours subtracts this from the present time in unsigned numbers; a start in the future
    // would turn into an enormous number of hours. The corrected time is stored, so it counts from
    // there.
    record.SetOnHookStartTime(std::min(record.OnHookStartTime(), TimeStamp()));
    return record.OnHookStartTime();
}

void ApplyAreaInfo(Player& player, const Msg::C2SApplyAreaInfo&, Msg::S2CApplyAreaInfo& reply) {
    // Before the record goes into the reply, so that the client gets the corrected time. The draw
    // also comes first, since the opponents are shown from what it stores.
    HeldSince(player);
    if (!AreEquals(player)) DrawOpponents(player, false);
    reply.MergeFrom(RecordOf(player));
    // Replaces what came with the record: its entries have just an id and the strength that was
    // looked for, which isn't the opponent's own.
    reply.PlayerInfos() = ShowOpponents(player);
    if (const auto* buff = Arena::BuffOfWeek()) reply.SetMapId(static_cast<uint32_t>(buff->id));
    reply.SetDan(TierOf(player));
    reply.SetRank(PlaceOf(player));
    // The ranking is in order already, so counting along gives the place. What a leader would
    // bring is reckoned for the player who asks, though he may not be able to attack him.
    for (uint32_t rank = 1; Player * leader : Ranking(player.Others())) {
        if (rank > Leaders) break;
        reply.RankPlayerInfos().push_back(Show(player, *leader));
        reply.RankPlayerInfos().back()->SetRank(rank++);
    }
}

// The place is handed in because callers that walk the ranking know it; asking PlaceOf for each
// row would sort everybody anew each time.
std::shared_ptr<Msg::AreaRankPlayerInfo> Place(Player& player, uint32_t rank) {
    auto place = std::make_shared<Msg::AreaRankPlayerInfo>();
    place->SetPlayerInfo(player.Card());
    place->SetDan(TierOf(player));
    place->SetPoint(RecordOf(player).Point());
    place->SetRank(rank);
    return place;
}
void ApplyAreaRankInfo(Player& player, const Msg::C2SApplyAreaRankInfo&, Msg::S2CApplyAreaRankInfo& reply) {
    for (uint32_t rank = 1; Player * one : Ranking(player.Others())) {
        if (rank > Ranked) break;
        reply.PlayerInfos().push_back(Place(*one, rank++));
    }
    // Sent even if he is among those listed or far below them; without points his place is 0.
    reply.SetMyPlayer(Place(player, PlaceOf(player)));
}

void ApplyAreaRecordInfo(Player& player, const Msg::C2SApplyAreaRecordInfo&, Msg::S2CApplyAreaRecordInfo& reply) {
    // Opening the records puts out the mark that AreaBattleEnd sets for whoever was attacked.
    LoginOf(player).SetIsNewBattle(false);
    reply.MergeFrom(player.State<History>());
    // A remembered side has nothing but a role id in its player info. The card is looked up at
    // each request, so it shows the player as he is now and not as he was at the fight.
    for (const auto& fight : reply.AreaHistoryPlayerItems())
        for (const auto& side : {fight->MyPlayer(), fight->TargetPlayer()})
            side->SetPlayerInfo(player.Others().Find(side->PlayerInfo()->RoleId()).Card());
}

// --- Line-ups

// How strong it is, the client says: he knows all that counts for it.
Lineup Checked(Player& player, const Msg::ArenaLineupInfo& wanted) {
    constexpr size_t LongestName = 32;
    const auto units = ArenaLineup::From(wanted.HeroAndSoldierIds());
    // Exactly as many entries as there are places, with empty ones as zeros. The length of the
    // name is counted in bytes, so letters outside ASCII use up more of it.
    const bool isWhole = wanted.HeroAndSoldierIds().size() == ArenaLineup::Places && !wanted.Name().empty()
                         && wanted.Name().size() <= LongestName;
    // Zero is an empty place and passes. Anything else must be among his own heroes or soldiers.
    const bool isHis = std::ranges::all_of(wanted.HeroAndSoldierIds(), [&](uint32_t unit) {
        return !unit || Owns(player.State<Msg::S2CGetHeroes>().Heroes(), unit)
               || Owns(player.State<Msg::S2CGetSoldiers>().Soldiers(), unit);
    });
    if (!isWhole || !isHis || !ArenaLineup::IsAllowed(units)) throw Refusal{InvalidRequest};
    auto lineup = std::make_shared<Msg::ArenaLineupInfo>(wanted);
    // The strength stays as the client sent it, but the skills are worked out here and replace
    // those of the request.
    lineup->SkillIds() = Arena::HelpOf(player, units);
    return lineup;
}

void AreaSetLineup(Player& player, const Msg::C2SAreaSetLineup& request, Msg::S2CAreaSetLineup& reply) {
    if (request.Lineups().empty() || request.Lineups().size() > Limits::ArenaPlans) throw Refusal{InvalidRequest};
    // The record is changed after the last check, so one bad line-up refuses the whole request and
    // leaves his old plans as they were.
    for (const auto& wanted : request.Lineups()) {
        const auto isSame = [&](const Lineup& other) { return other->Name() == wanted->Name(); };
        // Compared with those already accepted from the same request, so no two plans in a list
        // share a name.
        if (std::ranges::any_of(reply.Lineups(), isSame)) throw Refusal{InvalidRequest};
        reply.Lineups().push_back(Checked(player, *wanted));
    }
    (request.IsAttack() ? RecordOf(player).AttackLineups() : RecordOf(player).DefendLineups()) = reply.Lineups();
    reply.SetIsAttack(request.IsAttack());
}

void ApplyAreaTargetLineup(Player& player, const Msg::C2SApplyAreaTargetLineup& request,
                           Msg::S2CApplyAreaTargetLineup& reply) {
    Player& other = player.Others().Find(request.TargetRoleId());
    // The same reckoning as at the start of a battle, so the strength he sees beforehand agrees
    // with the later one as long as the other doesn't change.
    reply.TargetLineups().push_back(ShownDefenceOf(other));
    reply.SetPlayerInfo(other.Card());
}

// --- A fight

std::shared_ptr<Msg::AreaHistoryPlayerInfo> SideOf(Player& player, uint32_t fight) {
    // Notes the tier at the moment of the call. For the history, that is after the points have
    // changed, so the entry shows the tiers that the fight led to.
    auto side = std::make_shared<Msg::AreaHistoryPlayerInfo>();
    side->SetPlayerInfo(std::make_shared<Msg::CommonPlayerInfo>());
    side->PlayerInfo()->SetRoleId(player.RoleId());
    side->SetFight(fight);
    side->SetDan(TierOf(player));
    return side;
}

// Those whom he is offered, and whoever has beaten him.
bool MayAttack(Player& player, uint64_t role) {
    return IsOffered(player, role)
           || std::ranges::any_of(player.State<History>().AreaHistoryPlayerItems(), [role](const auto& fight) {
                  // Both flags are seen from the owner of the history: he was attacked and didn't
                  // win. The right to strike back ends when the entry drops out of the history.
                  return !fight->IsAttack() && !fight->IsVictory()
                         && fight->TargetPlayer()->PlayerInfo()->RoleId() == role;
              });
}

void AreaStartBattle(Player& player, const Msg::C2SAreaStartBattle& request, Msg::S2CAreaStartBattle& reply) {
    Player& other = player.Others().Find(request.TargetRoleId());
    const auto& own = RecordOf(player).AttackLineups();
    const bool hasArmy =
        !own.empty() && std::ranges::any_of(own.front()->HeroAndSoldierIds(), [](uint32_t unit) { return unit != 0; });
    // These checks stand before the ticket is taken and counted. An army whose places are all zero
    // counts as none.
    if (&other == &player || !hasArmy || !MayAttack(player, request.TargetRoleId())) throw Refusal{InvalidRequest};
    player.ChangeItem(ItemId::ArenaTicket, -1);
    auto& tickets = player.State<Tickets>();
    tickets.SetCostNum(tickets.CostNum() + 1);
    // AreaBattleEnd accepts a result only while this is set. Another start before the end replaces
    // it, and then the earlier fight can't be settled any more.
    player.State<Msg::ArenaFight>().SetTargetRoleId(other.RoleId());

    // Made once and used three times, so the strength, the line-up and the attributes in the reply
    // belong to the same army.
    const Lineup defence = ShownDefenceOf(other);
    reply.SetTargetPlayer(SideOf(other, defence->Fight()));
    reply.TargetPlayer()->SetPlayerInfo(other.Card());
    reply.TargetLineups().push_back(defence);
    reply.Attributes() = Arena::WorthOf(other, ArenaLineup::From(defence->HeroAndSoldierIds()));
}

// Takes what each hour has brought that he has held his place. Nothing before the first one is over.
Amounts TakeHours(Player& player) {
    constexpr uint64_t Hour = 3600, Tolerance = 2;  // the client's clock may be a little ahead
    Record& record = RecordOf(player);
    const AwardArenaConfig* award = AwardOf(player);
    // HeldSince makes sure that the start isn't ahead of the clock, so the difference can't wrap.
    // With a start at 0, two hours count from 7198 on, thanks to the tolerance.
    const uint64_t start = HeldSince(player), hours = (TimeStamp() + Tolerance - start) / Hour;
    Amounts goods;
    // The start isn't moved here, so a first hour that has begun goes on growing.
    if (!award || !hours) return goods;
    const auto most = static_cast<uint64_t>(award->time);
    const RankArenaConfig* tier = RankArenaConfig::Get(static_cast<int32_t>(TierOf(player)));
    // Three hours of 10 each with a bonus of 20 make 3 * 10 * 120 / 100 = 36. Multiplying first
    // keeps the fraction until the end. Hours beyond the most that his award allows bring nothing,
    // and a missing tier just means no bonus.
    for (const auto& [item, count] : award->afkrewards)
        goods[item] = static_cast<int32_t>(std::min(hours, most)) * count * (100 + (tier ? tier->awardup : 0)) / 100;
    // After 1 hour 40 minutes one hour is paid and the 40 minutes remain. Once the most is reached
    // it begins anew from now, and the time beyond it is gone.
    record.SetOnHookStartTime(hours < most ? start + hours * Hour : TimeStamp());
    return goods;
}

// Who loses keeps what he hasn't got to lose.
uint32_t ChangePoints(Player& player, bool isVictory, uint32_t points) {
    Record& record = RecordOf(player);
    // With 5 points and a loss of 12 he loses 5. Without this the unsigned subtraction below would
    // wrap to a huge number of points.
    if (!isVictory) points = std::min(points, record.Point());
    // True just when he had points and they all go. Who had none before has no place to lose.
    const bool losesPlace = !isVictory && points && points == record.Point();
    // Must happen before the points change: with zero he has no place, and what its hours had
    // brought would be lost.
    if (losesPlace && !player.IsInvented()) SendEarned(player, TakeHours(player));
    // Without this, the time he spent without a place would be paid as soon as he wins his first
    // points.
    if (!record.Point()) record.SetOnHookStartTime(TimeStamp());  // his place begins to bring something
    record.SetPoint(isVictory ? record.Point() + points : record.Point() - points);
    // The login info has its own copy of the tier, which must follow each change of points.
    LoginOf(player).SetDan(TierOf(player));
    Reach(player, Deed::ArenaRank, TierOf(player));
    // What has really changed, which can be less than was asked for; the history shows this
    // number.
    return points;
}

void Remember(Player& player, Player& other, bool isAttack, bool isVictory, uint32_t points, uint32_t own,
              uint32_t theirs) {
    auto& fights = player.State<History>().AreaHistoryPlayerItems();
    const auto& fight = fights.emplace_back(std::make_shared<Msg::AreaHistoryPlayerItem>());
    fight->SetMyPlayer(SideOf(player, own));
    fight->SetTargetPlayer(SideOf(other, theirs));
    fight->SetIsAttack(isAttack);
    fight->SetIsVictory(isVictory);
    fight->SetPoint(points);
    // New fights go to the end, so the first is the oldest. One is added at a time, so dropping
    // one is enough.
    if (fights.size() > Remembered) fights.erase(fights.begin());
}

void AreaBattleEnd(Player& player, const Msg::C2SAreaBattleEnd& request, Msg::S2CAreaBattleEnd& reply) {
    auto& fight = player.State<Msg::ArenaFight>();
    // There must be a fight that AreaStartBattle has opened, and exactly one result for it.
    if (!fight.TargetRoleId() || request.IsVictory().size() != 1) throw Refusal{InvalidRequest};
    Player& other = player.Others().Find(fight.TargetRoleId());
    fight.SetTargetRoleId(0);  // it counts once, however late he hears of its end
    const bool isVictory = request.IsVictory().front();
    // His own strength is the one stored with his line-up, the other's is worked out now. Taking
    // the first plan needs no check: the start demanded one, and an empty list can't be stored
    // afterwards.
    const uint32_t own = RecordOf(player).AttackLineups().front()->Fight(), theirs = PowerOf(other);
    constexpr uint32_t Lost = 12, Defended = 8;

    Msg::S2CAreaBattleEnd news;  // for whom he has attacked
    // Both sides go through the same steps; the attacker's results land in the reply, the other's
    // in the news.
    const std::pair<Player*, Msg::S2CAreaBattleEnd*> sides[] = {{&player, &reply}, {&other, &news}};
    // Read for both before either changes, because the points of one can move the place of the
    // other.
    for (const auto& [side, end] : sides) {
        end->SetBeforePoint(RecordOf(*side).Point());
        end->SetBeforeRank(PlaceOf(*side));
        end->SetBeforeDan(TierOf(*side));
    }
    // The gain is reckoned while both still have their old points. A victory brings 15 to 40 and
    // costs the other up to 12; a defeat costs up to 12 and brings the other 8, so the sums
    // needn't match.
    const uint32_t changed = ChangePoints(player, isVictory, isVictory ? GainFrom(player, other) : Lost);
    const uint32_t theirChange = ChangePoints(other, !isVictory, isVictory ? Lost : Defended);
    for (const auto& [side, end] : sides) {
        const bool isAttacker = side == &player;
        // For the attacker this is the result itself, for the other its opposite: after a defeat,
        // false == false tells the defender that he has won.
        end->IsVictory() = {isVictory == isAttacker};
        end->SetCurPoint(RecordOf(*side).Point());
        end->SetCurRank(PlaceOf(*side));
        end->SetCurDan(TierOf(*side));
        end->SetMyFight(isAttacker ? own : theirs);
        end->SetTFight(isAttacker ? theirs : own);
        end->SetTRoleId(other.RoleId());
    }
    other.Push(news);
    Give(player, {{ItemId::Honour, isVictory ? 20 : 5}}, reply.Items());

    Correct(player.State<Msg::ArenaEquals>(), isVictory);
    // One fight goes into both histories, each with its owner first and his own change of points.
    // The second entry is what later gives a beaten defender the right to attack back.
    Remember(player, other, true, isVictory, changed, own, theirs);
    Remember(other, player, false, !isVictory, theirChange, theirs, own);
    LoginOf(other).SetIsNewBattle(true);
    // An empty list makes AreEquals fail, so the next overview draws anew with the corrected
    // share.
    RecordOf(player).PlayerInfos().clear();  // others wait for him next time
    if (!isVictory) return;
    RecordOf(player).SetVictoryNum(RecordOf(player).VictoryNum() + 1);
    // A soldier who stands in several places is counted once. The heroes of the line-up are left
    // out by the range of ids.
    std::vector<uint32_t> soldiers;
    for (const uint32_t unit : RecordOf(player).AttackLineups().front()->HeroAndSoldierIds())
        if (IdRanges::Soldiers.Has(static_cast<int32_t>(unit)) && !std::ranges::count(soldiers, unit))
            soldiers.push_back(unit);
    CountVictory(player, soldiers);
}

// --- Rewards

std::vector<std::vector<int32_t>> Entries(int32_t parameter) {  // "3:28:60,8:28:120"
    // The example becomes {3, 28, 60} and {8, 28, 120}. A missing parameter gives no entries, so
    // the loops over them simply do nothing.
    std::vector<std::vector<int32_t>> entries;
    for (const std::string& entry : ParamConfig::NewGetList(parameter).value_or(std::vector<std::string>()))
        entries.push_back(DataConfig::ParseIntList(entry, ':'));
    return entries;
}

// For wins of the week, up to so many: those that wait.
std::vector<std::vector<int32_t>> WinsUpTo(Player& player, uint32_t most) {
    const Record& record = RecordOf(player);
    auto steps = Entries(ParamId::ArenaWins);
    // The record remembers just the highest step taken. With 3 taken, 10 victories and 8 asked
    // for, the step of 3 is dropped as taken and the one of 8 stays.
    std::erase_if(steps, [&](const auto& step) {
        const auto wins = static_cast<uint32_t>(step.at(0));
        return wins <= record.TakeId() || wins > most || wins > record.VictoryNum();
    });
    return steps;
}

// Those below come along: the client shows them as taken from now on.
void TakeAreaReward(Player& player, const Msg::C2STakeAreaReward& request, Msg::S2CTakeAreaReward& reply) {
    Record& record = RecordOf(player);
    for (const auto& step : WinsUpTo(player, request.Id())) {
        Give(player, {{step.at(1), step.at(2)}}, reply.Items());
        reply.Id().push_back(static_cast<uint32_t>(step.at(0)));
    }
    // The last step found has to be the one asked for; this relies on the table listing them in
    // rising order. A number that is no step, is taken already or isn't reached yet is refused.
    if (reply.Id().empty() || reply.Id().back() != request.Id()) throw Refusal{InvalidRequest};
    // One number is enough, as it bars the lower steps along with this one.
    record.SetTakeId(request.Id());
}

void AreaTakeOnHookReward(Player& player, const Msg::C2SAreaTakeOnHookReward&, Msg::S2CAreaTakeOnHookReward& reply) {
    const Amounts goods = TakeHours(player);
    // Empty if he has no award for his place or the first hour isn't over.
    if (goods.empty()) throw Refusal{InvalidRequest};
    Give(player, goods, reply.Items());
    // Read after TakeHours has moved it, so the client counts on from the right moment.
    reply.SetOnHookStartTime(RecordOf(player).OnHookStartTime());
}

// For a tier that he has reached for the first time.
void AreaTakeDanReward(Player& player, const Msg::C2SAreaTakeDanReward& request, Msg::S2CAreaTakeDanReward& reply) {
    auto& taken = LoginOf(player).TakeDanConfigIds();
    for (const uint32_t id : request.TakeIds()) {
        // Ids are added to the list within the loop, so one that stands twice in the same request
        // is refused as well.
        if (std::ranges::count(taken, id)) throw Refusal{TakenAlready};
        // Compared as numbers, so higher tiers need higher ids. It is his present tier that
        // counts, not the best he has had.
        if (id > TierOf(player)) throw Refusal{InvalidRequest};
        Give(player, RowOf<RankArenaConfig>(id).firstaward, reply.Items());
        taken.push_back(id);
    }
    reply.TakeIds() = request.TakeIds();
}

// --- Tickets, of which each fight takes one

void ApplyCouponInfo(Player& player, const Msg::C2SApplyCouponInfo&, Msg::S2CApplyCouponInfo& reply) {
    reply.MergeFrom(player.State<Tickets>());
}

void TakeOrBuyCoupon(Player& player, const Msg::C2STakeOrBuyCoupon& request, Msg::S2CTakeOrBuyCoupon& reply) {
    enum Way : uint32_t { Daily = 1, ForSpent = 2, Bought = 3 };
    Tickets& tickets = player.State<Tickets>();
    // Looks for the entry whose given column has this value and returns a copy, since the list is
    // gone after the loop. Entries too short to have that column are passed over.
    const auto find = [](int32_t parameter, size_t place, uint32_t value) {
        for (const auto& entry : Entries(parameter))
            if (entry.size() > place && entry[place] == static_cast<int32_t>(value)) return entry;
        throw Refusal{InvalidRequest};
    };
    switch (request.LogicType()) {
        case Daily:
            if (tickets.IsTakeEveryday()) throw Refusal{TakenAlready};
            tickets.SetIsTakeEveryday(true);
            Give(player, {{ItemId::ArenaTicket, 1}}, reply.Items());
            break;
        case ForSpent: {
            // Column 1 is the number of tickets spent, 2 and 3 are the item and its count. The
            // number spent also serves as the mark for what is taken.
            const auto reward = find(ParamId::SpentTickets, 1, request.CostNum());
            auto& taken = tickets.TakeCostNumId();
            if (std::ranges::count(taken, request.CostNum())) throw Refusal{TakenAlready};
            if (tickets.CostNum() < request.CostNum()) throw Refusal{InvalidRequest};
            taken.push_back(request.CostNum());
            Give(player, {{reward.at(2), reward.at(3)}}, reply.Items());
            break;
        }
        case Bought: {
            // The next purchase needs its own entry: after two, the one that begins with 3. When
            // the table has no further entry he is refused, so its length limits what he can buy
            // until the counter is set back.
            const auto offer = find(ParamId::TicketPrices, 0, tickets.BuyNum() + 1);
            // Columns 1 and 2 are the price, 3 and 4 the goods. The counter rises after the
            // payment, so if Pay throws, the purchase doesn't count.
            Pay(player, {{offer.at(1), offer.at(2)}});
            tickets.SetBuyNum(tickets.BuyNum() + 1);
            Give(player, {{offer.at(3), offer.at(4)}}, reply.Items());
            break;
        }
        default: throw Refusal{InvalidRequest};
    }
    reply.SetLogicType(request.LogicType());
    reply.SetCostNum(request.CostNum());
}

const NewDay s_tickets([](Player& player, uint64_t) {
    constexpr uint32_t EachDay = 5;
    Tickets& tickets = player.State<Tickets>();
    Amounts earned;  // with those that he has spent
    // What he has reached but not taken is gathered before the counters are cleared, since
    // afterwards nobody could tell. Steps with the same item are added up into one entry.
    for (const auto& step : Entries(ParamId::SpentTickets)) {
        const auto spent = static_cast<uint32_t>(step.at(1));
        if (spent <= tickets.CostNum() && !std::ranges::count(tickets.TakeCostNumId(), spent))
            earned[step.at(2)] += step.at(3);
    }
    SendEarned(player, earned);
    // Those of the day go first: all others he keeps, as he has bought them.
    const uint32_t spent = std::min(tickets.CostNum(), EachDay), has = player.ItemCount(ItemId::ArenaTicket);
    tickets.SetIsTakeEveryday(false);
    tickets.SetCostNum(0);
    tickets.SetBuyNum(0);
    tickets.TakeCostNumId().clear();
    // Who spent 3 and has 10 gets 3; who spent none and has 2 gets 3, which makes 5; who spent
    // none and has 8 gets nothing. Limiting what he has to 5 keeps the unsigned subtraction from
    // wrapping.
    if (const uint32_t due = std::max(spent, EachDay - std::min(has, EachDay)))
        player.ChangeItem(ItemId::ArenaTicket, due);
});

// What his place brings, and victories are counted anew.
const WeekEnd s_week([](Society& all, uint64_t) {
    // Built once for the whole round; nothing below changes points, so it stays true for each
    // player.
    const auto ranking = Ranking(all);
    for (Player* player : all.Everybody()) {
        // Invented players get no mail, but they stay in the ranking and take up places there.
        if (player->IsInvented()) continue;
        // Asked for by points and not by player, so those with equal points are given the same
        // place.
        const int32_t place = SharedPlace(ranking, ArenaPoints(player), &ArenaPoints);
        const auto* award = ArenaPoints(player) ? AwardArenaConfig::GetConfigByRank(place) : nullptr;
        if (award) SendMail(*player, LetterId::WeekOfArena, award->weekaward, {std::to_string(place)});
        Amounts earned;
        // His own victories as the limit mean each step that he has reached and not taken.
        for (const auto& step : WinsUpTo(*player, RecordOf(*player).VictoryNum())) earned[step.at(1)] += step.at(2);
        SendEarned(*player, earned);
        // Both go back together, after the rewards are gathered. If the step taken stayed at 8,
        // the first steps of the new week would count as taken.
        RecordOf(*player).SetVictoryNum(0);
        RecordOf(*player).SetTakeId(0);
    }
});

const Answer s_arenaAnswers[] = {Answer(ApplyAreaInfo, Look),
                                 Answer(ApplyAreaRankInfo, Look),
                                 Answer(ApplyAreaRecordInfo, Look),
                                 Answer(ApplyAreaTargetLineup, Look),
                                 Answer(AreaRefresh),
                                 Answer(AreaSetLineup),
                                 Answer(AreaStartBattle),
                                 Answer(AreaBattleEnd),
                                 Answer(TakeAreaReward),
                                 Answer(AreaTakeOnHookReward),
                                 Answer(AreaTakeDanReward),
                                 Answer(ApplyCouponInfo, Look),
                                 Answer(TakeOrBuyCoupon)};

}  // namespace
}  // namespace Server
