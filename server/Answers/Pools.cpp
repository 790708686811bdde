// Summonings: what comes out of the pools, whom the player wishes for, and what many of them bring besides.
#include "server/Pools.h"

#include "engine/Core/Text.h"
#include "engine/Core/Weights.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Messages/C2SDrawCards.h"
#include "game/Tables/Messages/C2SGetAllDrawCards.h"
#include "game/Tables/Messages/C2SGetNormDrawCards.h"
#include "game/Tables/Messages/C2SSetWishDrawCard.h"
#include "game/Tables/Messages/C2STakeDrawCardsReward.h"
#include "game/Tables/Messages/CardPoolItem.h"
#include "game/Tables/Messages/S2CDrawCards.h"
#include "game/Tables/Messages/S2CGetAllDrawCards.h"
#include "game/Tables/Messages/S2CGetNormDrawCards.h"
#include "game/Tables/Messages/S2CSetWishDrawCard.h"
#include "game/Tables/Messages/S2CTakeDrawCardsReward.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Tasks.h"
#include "server/Teams.h"
#include "server/Units.h"

namespace Server {
namespace {

using Pool = Msg::S2CGetNormDrawCards;
using Pools = Msg::S2CGetAllDrawCards;

constexpr uint32_t Standard = 3;  // its summonings open others

// In how many summonings each of the rare tiers comes at the latest.
void Promise(const PoolConfig& row, Pool& pool) {
    // The numbers stand in the order of `row.guaranteed`, without their tiers. Draw matches them
    // by position, so both lists must keep the same length and order.
    pool.MustNum().clear();
    for (const auto& [tier, draws] : row.guaranteed) pool.MustNum().push_back(static_cast<uint32_t>(draws));
}

std::shared_ptr<Pool> NewPool(const PoolConfig& row) {
    auto pool = std::make_shared<Pool>();
    pool->SetPoolId(static_cast<uint32_t>(row.id));
    pool->SetDayDrawNum(0);
    pool->SetTotalDrawNum(0);
    pool->SetWishSoldierId(0);
    pool->SetOtherRewardDrawNum(0);
    Promise(row, *pool);
    return pool;
}

// Makes the record when the player has none for this pool yet. The reference points into the list,
// so it holds only until another pool is added there.
const std::shared_ptr<Pool>& PoolIn(Pools& pools, const PoolConfig& row) {
    const auto found = std::ranges::find(pools.Cards(), static_cast<uint32_t>(row.id), &Pool::PoolId);
    return found != pools.Cards().end() ? *found : pools.Cards().emplace_back(NewPool(row));
}

// A pool that comes and goes has rounds of so many days, "1:14".
std::shared_ptr<Msg::CardPoolItem> WindowOf(const PoolConfig& row) {
    auto window = std::make_shared<Msg::CardPoolItem>();
    window->SetPoolId(static_cast<uint32_t>(row.id));
    const auto time = row.TimeParam();
    // Just a first number of 1 with a second beside it makes rounds. Other pools get 0 for both
    // times. At least one day is taken, because the next line divides by it.
    const uint64_t days = time.size() > 1 && time[0] == 1 ? static_cast<uint64_t>(std::max(time[1], 1)) : 0;
    // Rounds down to a multiple of the length, so the rounds are the same for all players. On day
    // 100 with 14 days, 100 / 14 is 7, the round began on day 98, and the next begins on day 112.
    const uint64_t first = days ? Today() / days * days : 0;
    window->SetStartTime(days ? first * ADay - WallAhead : 0);
    // One less than the start of the next round, so that two rounds don't overlap.
    window->SetEndTime(days ? (first + days) * ADay - WallAhead - 1 : 0);
    return window;
}

// Brings the record up to date before it is used or sent: the windows are made anew for today, and
// pools that are missing get their records. `NormDrawCard` is set here as well, and Enter reads it
// without a test, so this has to run first.
Pools& Current(Player& player) {
    auto& pools = player.State<Pools>();
    pools.CardPoolItems().clear();
    for (const auto& row : DataConfig::Get<PoolDataConfig>().values) {
        pools.CardPoolItems().push_back(WindowOf(*row));
        const auto& pool = PoolIn(pools, *row);
        if (pool->PoolId() == Standard) pools.SetNormDrawCard(pool);
    }
    return pools;
}

// Both are references, into the tables and into the player's list. They stay good because Current
// has already made the records, so the list doesn't grow while a request is being answered.
struct OpenPool {
    const PoolConfig& Row;
    const std::shared_ptr<Pool>& Record;
};
OpenPool Enter(Player& player, uint32_t id) {
    const auto& row = RowOf<PoolConfig>(id);
    Pools& pools = Current(player);
    // A pool opens by the number of summonings in the standard one: with a `lockCount` of 30, a
    // player with 29 is refused.
    if (pools.NormDrawCard()->TotalDrawNum() < static_cast<uint32_t>(row.lockCount)) throw Refusal{LevelTooLow};
    return {row, PoolIn(pools, row)};
}

std::vector<const PoolGroupConfig*> MembersOf(const PoolConfig& row, int32_t tier) {
    auto members = PoolGroupConfig::GetPoolReward(row.id);
    std::erase_if(members, [tier](const auto* member) { return member->group != tier; });
    return members;
}

const PoolGroupConfig& DrawMember(const PoolConfig& row, int32_t tier, Engine::Random& random) {
    // The faces of a pool come twice as often as the others of their tier.
    std::vector<const PoolGroupConfig*> lots = MembersOf(row, tier);
    // A face gets a second lot: among three members with one face there are four lots, and the
    // face has two of them. The members are fetched again for this, since adding to `lots` while
    // walking through it would break the loop.
    for (const auto* member : MembersOf(row, tier))
        if (std::ranges::count(row.showSR, member->GetItemID())) lots.push_back(member);
    // A tier without members can't be drawn from, and the random number needs at least one lot.
    if (lots.empty()) throw Refusal{InvalidRequest};
    return *lots[static_cast<size_t>(random.Int(static_cast<int32_t>(lots.size())))];
}

// Each entry holds a tier and its weight. With weights of 70, 25 and 5, the last tier comes in 5
// of 100 draws. If nothing can be drawn, the request is refused.
int32_t DrawTier(const PoolConfig& row, Engine::Random& random) {
    const auto drawn = Engine::DrawByWeight(random, row.weight, [](const auto& tier) { return tier.second; });
    if (!drawn) throw Refusal{InvalidRequest};
    return row.weight.EntryAt(*drawn).first;
}

// Diamonds stand in for what is missing, if the pool has a rate for it. At a price of 10 with 7 in
// the bag, 3 are paid in diamonds at that rate and the 7 are used up.
void Pay(Player& player, const PoolConfig& row, const Amounts& price) {
    for (const auto& [item, count] : price) {
        const auto id = static_cast<uint32_t>(item);
        const int32_t missing = std::max(count - static_cast<int32_t>(player.ItemCount(id)), 0);
        if (missing && !row.DiamondsForMissing()) throw Refusal{NotEnough};
        if (missing) player.ChangeItem(ItemId::Diamonds, -int64_t(missing) * row.DiamondsForMissing());
        // When the player has none of the item, all of it was paid in diamonds and there is
        // nothing to use up.
        if (missing < count) UseUp(player, {{item, count - missing}});
    }
}

// A player's first summoning brings an epic soldier whom he lacks, or what was drawn when that is better: the next
// levels bring the rare ones.
const PoolGroupConfig& First(Player& player, const PoolConfig& row, const PoolGroupConfig& drawn,
                             Engine::Random& random) {
    constexpr int32_t epics = 2;
    const auto isDouble = [&](const auto* member) { return !DoubleOf(player, member->GetItemID()).empty(); };
    // What was drawn stays if it is epic or better and new to the player. Otherwise an epic one
    // that he lacks takes its place, and if he lacks none, the drawn one stays after all.
    if (drawn.group >= epics && !isDouble(&drawn)) return drawn;
    auto lots = MembersOf(row, epics);
    std::erase_if(lots, isDouble);
    return lots.empty() ? drawn : *lots[static_cast<size_t>(random.Int(static_cast<int32_t>(lots.size())))];
}

void DrawCards(Player& player, const Msg::C2SDrawCards& request, Msg::S2CDrawCards& reply) {
    const uint32_t draws = request.DrawNum();
    const auto& [row, pool] = Enter(player, request.PoolId());
    // The number and the daily limit are checked before Pay, so a refusal for either costs
    // nothing. With a limit of 100 and 95 drawn today, ten are refused as a whole.
    if (draws != 1 && draws != 10) throw Refusal{InvalidRequest};
    if (pool->DayDrawNum() + draws > static_cast<uint32_t>(row.limit)) throw Refusal{NotEnough};
    Pay(player, row, draws == 10 ? row.price10 : row.price1);

    Engine::Random random(Engine::RandomSeed());
    // This must be asked before the totals are raised below, and it looks at all pools, not just
    // this one. It stays true for the whole request, so the loop also asks for the first draw of
    // the ten.
    const bool isFirst =
        std::ranges::all_of(player.State<Pools>().Cards(), [](const auto& one) { return one->TotalDrawNum() == 0; });
    std::vector<std::string> legends;
    for (uint32_t i = 0; i < draws; ++i) {
        // The draw is made even if First replaces its result, so the promised numbers count down
        // as usual.
        const PoolGroupConfig& any = Draw(row, *pool, random);
        const PoolGroupConfig& member = isFirst && i == 0 ? First(player, row, any, random) : any;
        const auto drawn = DataConfig::ParseInt(member.item);
        // Relics of this tier aren't told to the team. The others are gathered, so that ten draws
        // make one notice.
        if (member.group == PoolConfig::Legends && !IdRanges::Relics.Has(drawn[0]))
            legends.push_back(std::to_string(drawn[0]));
        // An item is written as its id, with or without a number after it. Without one it is a
        // single piece.
        Give(player, {{drawn[0], drawn.size() > 1 ? drawn[1] : 1}}, reply.DrawItems());
    }
    pool->SetDayDrawNum(pool->DayDrawNum() + draws);
    pool->SetTotalDrawNum(pool->TotalDrawNum() + draws);
    // Counted apart from the total, because TakeReward lowers it when the extra rewards begin
    // anew.
    pool->SetOtherRewardDrawNum(pool->OtherRewardDrawNum() + draws);
    // The award is meant for one draw: 2 of an item become 20 with ten draws.
    for (const auto& [item, count] : row.award)
        Give(player, {{item, count * static_cast<int32_t>(draws)}}, reply.OtherItems());
    Count(player, Deed::Summoning, draws);
    if (!legends.empty()) TellTeam(player, ChatNotice::Summoned, {std::to_string(row.id), Engine::Join(legends, ":")});
    reply.SetS2CMsg(pool);
}

// "slot:kind:draws:tier"
struct ExtraReward {
    enum Kind : int32_t { Chosen = 2 };
    uint32_t Slot = 0, Draws = 0;
    int32_t Is = 0, Tier = 0;
};
// "1:2:50:4" is slot 1, chosen by the player, after 50 draws, from tier 4. The draws are third in
// the text but second in the struct, hence the order below. Texts with fewer than four parts are
// left out.
std::vector<ExtraReward> ExtrasOf(const PoolConfig& row) {
    std::vector<ExtraReward> extras;
    for (const auto& text : row.extra)
        if (const auto parts = PoolConfig::ParseInt(text); parts.size() >= 4)
            extras.push_back({static_cast<uint32_t>(parts[0]), static_cast<uint32_t>(parts[2]), parts[1], parts[3]});
    return extras;
}

// The id comes from the request, so the row must belong to this very pool and tier. Otherwise a
// player could name a member of another pool or a better tier.
const PoolGroupConfig& Chosen(const PoolConfig& pool, int32_t tier, uint32_t id) {
    const auto& row = RowOf<PoolGroupConfig>(id);
    if (row.poolid != pool.id || row.group != tier) throw Refusal{InvalidRequest};
    return row;
}

void TakeReward(Player& player, const Msg::C2STakeDrawCardsReward& request, Msg::S2CTakeDrawCardsReward& reply) {
    const auto& [row, pool] = Enter(player, request.PoolId());
    const auto extras = ExtrasOf(row);
    const auto extra = std::ranges::find(extras, request.TakeId(), &ExtraReward::Slot);
    if (extra == extras.end()) throw Refusal{InvalidRequest};
    auto& taken = pool->OtherRewardTakeMaxIds();
    // Slots can be taken in any order, as each is checked by itself against the draws.
    if (std::ranges::count(taken, extra->Slot)) throw Refusal{TakenAlready};
    if (pool->OtherRewardDrawNum() < extra->Draws) throw Refusal{NotEnough};

    Engine::Random random(Engine::RandomSeed());
    const auto& reward = extra->Is == ExtraReward::Chosen ? Chosen(row, extra->Tier, request.SelectSSRId())
                                                          : DrawMember(row, extra->Tier, random);
    std::vector<std::shared_ptr<Msg::Item>> told;
    Give(player, {{reward.GetItemID(), 1}}, told);
    // Counts on Give having told at least one item.
    reply.SetSoldierItem(told.front());

    taken.push_back(extra->Slot);
    if (taken.size() == extras.size()) {  // it begins anew
        taken.clear();
        // Draws beyond the last reward are kept for the next round: with rewards at 50, 100 and
        // 150 and 163 draws, 13 remain. It can't fall below zero, since the highest one could only
        // be taken with that many draws.
        pool->SetOtherRewardDrawNum(pool->OtherRewardDrawNum()
                                    - std::ranges::max(extras, {}, &ExtraReward::Draws).Draws);
    }
    reply.SetS2CMsg(pool);
}

void SetWish(Player& player, const Msg::C2SSetWishDrawCard& request, Msg::S2CSetWishDrawCard& reply) {
    const auto& [row, pool] = Enter(player, request.PoolId());
    if (!row.GrantsWish()) throw Refusal{InvalidRequest};
    // The wish is kept as the id of the group row and not as that of the soldier, because Draw
    // looks it up in the same table.
    pool->SetWishSoldierId(static_cast<uint32_t>(Chosen(row, PoolConfig::Legends, request.TargetId()).id));
    reply.SetPoolId(request.PoolId());
    reply.SetTargetId(request.TargetId());
}

void GetAll(Player& player, const Msg::C2SGetAllDrawCards&, Pools& reply) {
    reply.MergeFrom(Current(player));
}
void GetOne(Player& player, const Msg::C2SGetNormDrawCards& request, Pool& reply) {
    reply.MergeFrom(*PoolIn(Current(player), RowOf<PoolConfig>(request.PoolId())));
}

// Only the daily number begins anew. Totals, promises, wishes and the draws for extra rewards last
// beyond the day.
const NewDay s_limits([](Player& player, uint64_t) {
    for (const auto& pool : player.State<Pools>().Cards()) pool->SetDayDrawNum(0);
});
const Answer s_poolsAnswers[] = {Answer(DrawCards), Answer(TakeReward), Answer(SetWish), Answer(GetAll, Look),
                                 Answer(GetOne, Look)};

}  // namespace

// Makes one draw and moves the promises of the pool on. It leaves the numbers of draws alone:
// DrawCards raises them for the whole request.
const PoolGroupConfig& Draw(const PoolConfig& row, Pool& pool, Engine::Random& random) {
    auto& due = pool.MustNum();
    // If the table now has more or fewer promises than the record, the positions no longer match,
    // and the counting starts afresh.
    if (due.size() != row.guaranteed.size()) Promise(row, pool);
    int32_t tier = DrawTier(row, random);
    // A 1 means that this is the last draw in which the tier may come. The maximum lifts a worse
    // draw to it and leaves a better one as it is.
    for (size_t i = 0; i < due.size(); ++i)
        if (due[i] <= 1) tier = std::max(tier, row.guaranteed.EntryAt(i).first);
    // A loop of its own, since the tier must be final first. With a promise of 10, nine misses
    // take the number from 10 to 1 and the tenth draw is lifted. A better tier fulfils the lower
    // promises, too. Numbers of 1 or less are reset here and not lowered, so they can't wrap
    // round.
    for (size_t i = 0; i < due.size(); ++i) {
        const auto [promised, draws] = row.guaranteed.EntryAt(i);
        due[i] = tier >= promised ? static_cast<uint32_t>(draws) : due[i] - 1;
    }
    // A wish decides who comes, not how often: it applies once the legendary tier has been drawn
    // or promised. 0 means that none was made.
    if (tier == PoolConfig::Legends && row.GrantsWish() && pool.WishSoldierId())
        return RowOf<PoolGroupConfig>(pool.WishSoldierId());
    return DrawMember(row, tier, random);
}

// Goes through Current, so the windows pushed are those of today and no pool is missing.
void PushPools(Player& player) {
    player.Push(Current(player));
}

}  // namespace Server
