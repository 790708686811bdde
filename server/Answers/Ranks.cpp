// The rankings of all players, and who was the first to win a resource level.
#include "server/Ranks.h"

#include "engine/Core/Random.h"
#include "engine/Core/Weeks.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/TrialConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Messages/BossBattleInfo.h"
#include "game/Tables/Messages/C2SGetRank.h"
#include "game/Tables/Messages/C2SGetResourceRank.h"
#include "game/Tables/Messages/C2STakeResourceRankReward.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/KeptBossWeek.h"
#include "game/Tables/Messages/KeptDamage.h"
#include "game/Tables/Messages/KeptIslandPoints.h"
#include "game/Tables/Messages/RankBaseData.h"
#include "game/Tables/Messages/RankItem.h"
#include "game/Tables/Messages/ResourceRankPlayer.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CApplySprintInfo.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetBossBattleInfo.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/SprintPlaces.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "server/Island.h"
#include "server/Mail.h"
#include "server/NewDay.h"
#include "server/Periods.h"
#include "server/Royale.h"
#include "server/Society.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Items = std::vector<std::shared_ptr<Msg::RankItem>>;

// What a player is ranked by; 0 for nothing yet.
struct Score {
    // OrderOf leaves out whoever has a Value of 0. ExtraId is filled by DamageOf alone, with the
    // row id of the boss.
    uint64_t Value = 0, ExtraId = 0;
};

// A week or a sprint, after which all begin anew.
struct Course {
    // Both in seconds. Length must not be 0, because Gained divides by it.
    uint64_t End, Length;

    static Course WeekOf(uint64_t time) { return {MidnightBefore(Engine::NextMonday(DayOf(time))), 7 * ADay}; }
    // Invented players, who don't play, gain steadily what they have in the end. To the nearest whole: so nobody
    // overtakes others at the last moment, and a place that is seen then is paid.
    uint64_t Gained(uint64_t inTheEnd, uint64_t now) const {
        // Kept between 0 and Length: before the course begins nothing has been gained, and from
        // End on everything.
        const uint64_t left = now < End ? std::min(End - now, Length) : 0;
        // Adding half of Length before dividing rounds to the nearest. With 10 in the end and 3 of
        // 7 days left, 10 * 4 / 7 is 5.7 and gives 6, where plain division would give 5.
        return (inTheEnd * (Length - left) + Length / 2) / Length;
    }
    // For each of them another number below `limit`, and each time anew.
    uint64_t Luck(const Player& player, uint64_t limit) const {
        // The seed is made of the day on which the course ends and the role id, so the number
        // needn't be kept: it comes out the same at each request until the course is over. Another
        // seed in mid-course would move the invented players' scores.
        Engine::Random random(static_cast<uint32_t>(DayOf(End) * 7919 + player.RoleId()));
        return static_cast<uint64_t>(random.Int(static_cast<int32_t>(limit)));
    }
};

// The time up to which they have gained. A clock that is set back a little takes nothing away.
uint64_t Reached(Society& all) {
    // Kept in common for all players, and written even when somebody merely looks at a ranking.
    // GetRank, PlaceOf and SprintRanking take their time from here, so they agree on how far the
    // invented players have come.
    auto& kept = all.Common<Msg::SprintPlaces>();
    kept.SetReached(std::max(TimeStamp(), Believed(kept.Reached(), ADay)));
    return kept.Reached();
}

// Searches by bossid, which is what a request carries. The kept damage and the battle records go
// by the row's id instead, so the two mustn't be mixed up. Null when no row fits, which DamageOf
// turns into an empty score.
const BossChallengeConfig* BossOf(uint32_t monster) {
    return DataConfig::Get<BossChallengeDataConfig>().First(
        [monster](const auto& row) { return row.bossid == static_cast<int32_t>(monster); });
}

// He can't be fought any more then, so it counts for the week in which he was. His life may have grown since.
bool HasBeaten(Player& player, const BossChallengeConfig& boss) {
    // Beaten means that the reward phase has reached the number of the boss's steps. An endless
    // boss can't be beaten.
    return !boss.IsEndless()
           && std::ranges::any_of(player.State<Msg::S2CGetBossBattleInfo>().BossInfos(), [&](const auto& record) {
                  return record->BossConfigId() == static_cast<uint32_t>(boss.id)
                         && record->PhaseRewardId() >= boss.Steps().size();
              });
}

// The best of this week. Invented players have challenged the bosses whom their city could stand up to.
Score DamageOf(Player& player, uint32_t monster, uint64_t now) {
    const BossChallengeConfig* boss = BossOf(monster);
    if (!boss) return {};
    const auto id = static_cast<uint32_t>(boss->id);
    if (player.IsInvented()) {
        const uint64_t city = player.Role().MainLevel(), needed = uint64_t(boss->level) * 3;
        const uint64_t life = boss->IsEndless() ? 1'000'000 : boss->hp;
        if (city < needed) return {};
        const Course week = Course::WeekOf(now);
        // For a boss of level 5 the city must be 15. A city of 20 gives 25 + 5 * 4 = 45, and luck
        // adds 0 to 22, so 45 to 67 percent by the end of the week. From a city of 34 on it is 100
        // whatever the luck.
        const uint64_t percent = std::min<uint64_t>(25 + (city - needed) * 4 + week.Luck(player, 23), 100);
        // Dividing first gives the damage of one whole percent: with a life of 5050 that is 50,
        // and 60 percent make 3000. Early in the week the gained percent may still be 0, and then
        // he isn't ranked.
        return {life / 100 * week.Gained(percent, now), id};
    }
    // There must be an entry from this week; without one HasBeaten isn't even asked, so a boss
    // beaten in an earlier week doesn't count again. With one, a beaten boss counts for at least
    // his present hp.
    for (const auto& best : player.State<Msg::KeptBossWeek>().Bosses())
        if (best->Boss() == id) return {std::max(best->Damage(), HasBeaten(player, *boss) ? boss->hp : 0), id};
    return {};
}

// What summoning or forging has brought in the sprint that runs. Points come in tens.
Score SprintOf(Player& player, uint64_t now) {
    using Sprint = Msg::S2CApplySprintInfo;
    // The sprint that runs is the common one. Each player's own copy carries an end too, and
    // comparing the two shows below whether his belongs to it.
    const uint64_t end = player.Others().Common<Sprint>().EndTime();
    if (player.IsInvented()) {
        const uint32_t city = player.Role().MainLevel();
        // The numbers are unsigned, so city * 4 - 6 would wrap round to a huge score for a city of
        // 1. A city of 2 gives 2.
        if (city < 2 || !end) return {};  // there may be no sprint yet
        const Course sprint{end, EventDays * ADay};
        // Multiplied after the rounding, so that the points stay whole tens. A city of 5 with a
        // luck of 3 ends at 17; halfway through, 8.5 is rounded to 9 and makes 90 points.
        return {sprint.Gained(city * 4 - 6 + sprint.Luck(player, 8), now) * 10};
    }
    const auto& own = player.State<Sprint>();
    if (own.EndTime() != end) return {};  // he hasn't been here since the last
    const auto type = own.SprintType() == 1 ? ETaskType::eCardSummon : ETaskType::eRefresh;
    // The score is how many he holds of the item that the first task step of this type needs.
    // There must be such a step in the table, since front() is taken without a check.
    return {player.ItemCount(static_cast<uint32_t>(TaskAwardConfig::Find(type).front()->GetNeedItemID()))};
}

// What a week on the island has brought. Invented players go where their city is large enough for it.
Score ProgressOf(Player& player, uint32_t difficulty, uint64_t now) {
    if (!player.IsInvented()) return {Island::ProgressOf(player, difficulty)};
    const uint32_t city = player.Role().MainLevel(), needed = difficulty * 4;
    if (city < needed) return {};
    const Course week = Course::WeekOf(now);
    // At difficulty 2 the city must be 8. A city of 10 then gets 3 * 8 = 24 and 0 to 7 by luck, so
    // at most 31 by the end of the week.
    return {week.Gained((city - needed + 1) * 8 + week.Luck(player, 8), now)};
}

// The time matters to types 1, 5 and 6, where invented players gain as it passes; the others read
// what is stored now. An unknown type scores 0 for everybody, so its order is empty and GetRank
// refuses it at its end.
Score ScoreOf(Player& player, const Msg::C2SGetRank& request, uint64_t now) {
    switch (request.RankType()) {
        case 1: return DamageOf(player, request.BossId(), now);
        case 2: return {player.State<Msg::S2CGetResourceBarrierInfo>().MaxConfigId()};
        case 3: return {player.State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId()};
        case 4: return {RoyalePoints(player)};
        case 5: return ProgressOf(player, request.Difficulty(), now);
        case 6: return SprintOf(player, now);
        default: return {};
    }
}

std::shared_ptr<Msg::RankItem> Place(Player& player, const Score& score, uint32_t rank) {
    auto item = std::make_shared<Msg::RankItem>();
    item->SetPlayerInfo(player.Card());
    item->SetRankInfo(std::make_shared<Msg::RankBaseData>());
    item->RankInfo()->SetRoleId(player.RoleId());
    item->RankInfo()->SetRank(rank);
    item->RankInfo()->SetValue(score.Value);
    item->RankInfo()->SetExtraId(score.ExtraId);
    return item;
}

// Serves each ranking's own message, as long as it has RankItems and MyRankItem. Both arguments
// are taken by value, so callers can move them in.
template <class T>
std::shared_ptr<T> Part(Items items, std::shared_ptr<Msg::RankItem> own) {
    auto part = std::make_shared<T>();
    part->RankItems() = std::move(items);
    part->SetMyRankItem(std::move(own));
    return part;
}

using Order = std::vector<std::pair<Score, Player*>>;
uint64_t ValueOf(const Order::value_type& one) {
    return one.first.Value;
}
// Scores everybody at the same moment and sorts from the highest down. In the sorted pair true is
// greater than false, so of two with 300 points the real player comes before the invented one.
// Real players with equal values keep the order of Everybody.
Order OrderOf(Society& all, const Msg::C2SGetRank& request, uint64_t now) {
    Order order;
    for (Player* one : all.Everybody())
        if (const Score score = ScoreOf(*one, request, now); score.Value) order.emplace_back(score, one);
    // Invented players stand behind their equals: so the place that somebody sees is the one for which he is paid.
    std::ranges::stable_sort(order, std::greater(),
                             [](const auto& one) { return std::pair(one.first.Value, !one.second->IsInvented()); });
    return order;
}

void GetRank(Player& player, const Msg::C2SGetRank& request, Msg::S2CGetRank& reply) {
    constexpr uint32_t shown = 50;
    Items items;
    const uint64_t now = Reached(player.Others());
    // Made before the search with a rank of 0, which remains if he has no score and so isn't in
    // the order.
    auto own = Place(player, ScoreOf(player, request, now), 0);
    // Goes on beyond the places shown, because his own may lie behind them: at place 73 he gets 50
    // items and his own with rank 73.
    for (uint32_t rank = 1; const auto& [score, one] : OrderOf(player.Others(), request, now)) {
        if (one == &player) own->RankInfo()->SetRank(rank);
        if (rank <= shown) items.push_back(Place(*one, score, rank));
        ++rank;
    }
    std::ranges::reverse(items);  // the client reads it from its end
    reply.SetRankType(request.RankType());
    switch (request.RankType()) {
        case 1:
            reply.SetRankBossInfo(Part<Msg::RankBossItem>(std::move(items), std::move(own)));
            return reply.RankBossInfo()->SetBossId(request.BossId());
        case 2: return reply.SetRankResourceInfo(Part<Msg::RankResourceItem>(std::move(items), std::move(own)));
        case 3: return reply.SetRankBarrierInfo(Part<Msg::RankBarrierItem>(std::move(items), std::move(own)));
        case 4: return reply.SetRankChickenInfo(Part<Msg::RankChickenItem>(std::move(items), std::move(own)));
        case 5:
            reply.SetRankTrialCampInfo(Part<Msg::RankTrialCampItem>(std::move(items), std::move(own)));
            return reply.RankTrialCampInfo()->SetDifficulty(request.Difficulty());
        case 6: return reply.SetRankSprintInfo(Part<Msg::RankSprintItem>(std::move(items), std::move(own)));
        default: throw Refusal{InvalidRequest};
    }
}

// Counts from 1, as GetRank does; 0 means that he isn't ranked.
uint32_t PlaceOf(Player& player, const Msg::C2SGetRank& request) {
    const Order order = OrderOf(player.Others(), request, Reached(player.Others()));
    const auto found = std::ranges::find(order, &player, [](const auto& one) { return one.second; });
    return found == order.end() ? 0 : static_cast<uint32_t>(found - order.begin()) + 1;
}

// Must carry bossid and not the row's id, because BossOf searches by it.
Msg::C2SGetRank AtBoss(const BossChallengeConfig& boss) {
    Msg::C2SGetRank request;
    request.SetRankType(1);
    request.SetBossId(static_cast<uint32_t>(boss.bossid));
    return request;
}

// What a place at each boss brings.
const WeekEnd s_bosses([](Society& all, uint64_t end) {
    for (const auto& boss : DataConfig::Get<BossChallengeDataConfig>().values) {
        const auto rewards = RankBossRewardConfig::GetConfigByBossID(boss->bossid);
        // The last second of the week that ends, so that Course::WeekOf still reckons with that
        // week. With one second left, Gained already rounds to the full amount.
        const Order order = OrderOf(all, AtBoss(*boss), end - 1);
        for (const auto& [score, player] : order) {
            // The place is found from the value and not from the player, so equals get the same
            // place and the same reward. Invented players take up places here but get no letter.
            const int32_t place = SharedPlace(order, score.Value, &ValueOf);
            const auto reward = std::ranges::find_if(rewards, [place](const auto* row) { return row->Has(place); });
            if (reward != rewards.end() && !player->IsInvented())
                SendMail(*player, LetterId::WeekOfBoss, (**reward).Goods(),
                         {std::to_string(boss->id), std::to_string(place)});
        }
    }
    // Cleared after the loop over the bosses: any sooner, and the damage at the bosses still to
    // come would be lost before it was paid.
    for (Player* player : all.Everybody()) player->State<Msg::KeptBossWeek>().Bosses().clear();
});

// What a place on the trial island brings, at each difficulty. Everybody begins anew.
const WeekEnd s_island([](Society& all, uint64_t end) {
    Msg::C2SGetRank request;
    request.SetRankType(5);
    for (const auto& difficulty : DataConfig::Get<TrialSegmentDataConfig>().values) {
        request.SetDifficulty(static_cast<uint32_t>(difficulty->id));
        const Order order = OrderOf(all, request, end - 1);
        for (const auto& [score, player] : order) {
            const int32_t place = SharedPlace(order, score.Value, &ValueOf);
            // In this table rank holds the difficulty, and limit to limitDown the places, both
            // included: 4 and 10 cover the places from 4 to 10. A place in no row brings nothing.
            const auto* award = DataConfig::Get<TrialRankAwardDataConfig>().First([&](const auto& row) {
                return row.rank == difficulty->id && row.limit <= place && place <= row.limitDown;
            });
            if (award && !player->IsInvented())
                SendMail(*player, LetterId::WeekOfIsland, award->award,
                         {std::to_string(difficulty->id), std::to_string(place)});
        }
    }
    // Comes after the last difficulty, since each of them is reckoned from these points.
    for (Player* player : all.Everybody()) player->State<Msg::KeptIslandPoints>().Points().clear();
});

// --- The first to win a resource level

using Firsts = Msg::S2CGetResourceRank;  // kept with the role ids alone
using Taken = Msg::S2CTakeResourceRankReward;

bool Has(const Firsts& firsts, uint32_t level) {
    return std::ranges::any_of(firsts.PlayerInfos(), [level](const auto& one) { return one->ConfigId() == level; });
}
// Doesn't look for an older entry, so callers ask Has first. IsTake stays false in this common
// list, because it differs from player to player; GetResourceRank fills it in for whoever asks.
void Note(Firsts& firsts, uint32_t level, uint64_t role) {
    const auto& first = firsts.PlayerInfos().emplace_back(std::make_shared<Msg::ResourceRankPlayer>());
    first->SetConfigId(level);
    first->SetIsTake(false);
    first->SetPlayerInfo(std::make_shared<Msg::CommonPlayerInfo>());
    first->PlayerInfo()->SetRoleId(role);
}

// Some levels were won before the player came.
Firsts& Winners(Player& player) {
    // Fills the gaps in the common list: for a level with a reward but no winner it takes the
    // first of Everybody whose MaxConfigId has reached it. This counts on ids rising with
    // progress. An entry once made stays, and a level that nobody has won is looked for again at
    // the next call.
    auto& firsts = player.Others().Common<Firsts>();
    for (const MapCollectConfig* level : MapCollectConfig::GetRewards()) {
        const auto id = static_cast<uint32_t>(level->id);
        if (Has(firsts, id)) continue;
        for (Player* one : player.Others().Everybody()) {
            if (one->State<Msg::S2CGetResourceBarrierInfo>().MaxConfigId() < id) continue;
            Note(firsts, id, one->RoleId());
            break;
        }
    }
    return firsts;
}

void GetResourceRank(Player& player, const Msg::C2SGetResourceRank&, Firsts& reply) {
    const auto& taken = player.State<Taken>().ConfigIds();
    for (const auto& first : Winners(player).PlayerInfos()) {
        const auto& shown = reply.PlayerInfos().emplace_back(std::make_shared<Msg::ResourceRankPlayer>());
        shown->SetConfigId(first->ConfigId());
        // The card is made from the role id at each request, so it shows the winner as he is now.
        shown->SetPlayerInfo(player.Others().Find(first->PlayerInfo()->RoleId()).Card());
        shown->SetIsTake(std::ranges::count(taken, first->ConfigId()) > 0);
    }
}

void TakeResourceRankReward(Player& player, const Msg::C2STakeResourceRankReward& request, Taken& reply) {
    auto& taken = player.State<Taken>().ConfigIds();
    for (const uint32_t id : request.ConfigIds()) {
        // The reward is open to every player once somebody has won the level, and each can take it
        // once. A level without a winner is refused in the same way. Since taken grows within the
        // loop, an id that comes twice in one request is refused the second time.
        if (std::ranges::count(taken, id) || !Has(Winners(player), id)) throw Refusal{TakenAlready};
        Give(player, RowOf<MapCollectConfig>(id).rankReward, reply.Items());
        taken.push_back(id);
    }
    reply.ConfigIds() = request.ConfigIds();
}

const Answer s_ranksAnswers[] = {Answer(GetRank, Look), Answer(GetResourceRank, Look), Answer(TakeResourceRankReward)};

}  // namespace

uint32_t PlaceAtBoss(Player& player, const BossChallengeConfig& boss) {
    return PlaceOf(player, AtBoss(boss));
}

void NoteDamage(Player& player, const BossChallengeConfig& boss, uint64_t damage) {
    auto& bosses = player.State<Msg::KeptBossWeek>().Bosses();
    const auto id = static_cast<uint32_t>(boss.id);
    auto best = std::ranges::find(bosses, id, [](const auto& one) { return one->Boss(); });
    // Inserting may move the vector's contents, so best is set again from what insert returns. The
    // new entry starts below and takes the greater of the two damages, so a weaker fight later in
    // the week changes nothing.
    if (best == bosses.end()) {
        best = bosses.insert(best, std::make_shared<Msg::KeptDamage>());
        (*best)->SetBoss(id);
    }
    (*best)->SetDamage(std::max((*best)->Damage(), damage));
}

// Best first, with equals sharing a place. Invented players are in it too, so callers must tell
// them apart; players without points are missing.
std::vector<std::pair<Player*, int32_t>> SprintRanking(Society& all) {
    Msg::C2SGetRank request;
    request.SetRankType(6);
    const Order order = OrderOf(all, request, Reached(all));
    std::vector<std::pair<Player*, int32_t>> places;
    for (const auto& [score, player] : order) places.emplace_back(player, SharedPlace(order, score.Value, &ValueOf));
    return places;
}

// Built for each player separately, since it says what he himself has taken.
void PushFirstWinners(Player& player) {
    Firsts news;
    GetResourceRank(player, {}, news);
    player.Push(news);
}

void NoteFirstWinner(Player& player, uint32_t level) {
    // Winners may note the level by itself, from MaxConfigId. Then Has is true and nobody is told,
    // so this must be called before MaxConfigId is raised to the new level.
    auto& firsts = Winners(player);
    if (Has(firsts, level) || RowOf<MapCollectConfig>(level).rankReward.empty()) return;
    Note(firsts, level, player.RoleId());
    for (Player* one : player.Others().Everybody())
        if (one->IsHere()) PushFirstWinners(*one);
}

}  // namespace Server
