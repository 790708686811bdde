// The events of the activity hub: signing in during the first days, the presents of a day, the pact of the wind, the
// spring.
#include "engine/Core/Random.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Config/Tasks/CouponConfig.h"
#include "game/Tables/Messages/C2SApplyWaterTreasure.h"
#include "game/Tables/Messages/C2SEightSignTake.h"
#include "game/Tables/Messages/C2SGetActivityWind.h"
#include "game/Tables/Messages/C2SGetEightSignInfo.h"
#include "game/Tables/Messages/C2SGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/C2STakeActivityWindReward.h"
#include "game/Tables/Messages/C2STakeEverydayCoupons.h"
#include "game/Tables/Messages/C2SWaterTreasureRefresh.h"
#include "game/Tables/Messages/C2SWaterTreasureWish.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptEvent.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"
#include "game/Tables/Messages/S2CEightSignTake.h"
#include "game/Tables/Messages/S2CGetActivityWind.h"
#include "game/Tables/Messages/S2CGetEightSignInfo.h"
#include "game/Tables/Messages/S2CGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/S2CTakeActivityWindReward.h"
#include "game/Tables/Messages/S2CTakeEverydayCoupons.h"
#include "game/Tables/Messages/S2CWaterTreasureRefresh.h"
#include "game/Tables/Messages/S2CWaterTreasureWish.h"
#include "game/Tables/Messages/TaskInfo.h"
#include "game/Tables/Messages/WaterTreasureItemInfo.h"
#include "game/Tables/Messages/WishEffectInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Event.h"
#include "server/Gear.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Sign = Msg::S2CGetEightSignInfo;
using Coupons = Msg::S2CGetEverydayCouponsInfo;
using Wind = Msg::S2CGetActivityWind;
using Spring = Msg::S2CApplyWaterTreasure;

// Whoever has done all its tasks gets a hero, too.
bool IsPactDone(Player& player) {
    // True for an empty list as well. Counts may go beyond the target.
    return std::ranges::all_of(TasksOf(player, TaskList::Wind), [](const auto& task) {
        return static_cast<int32_t>(task->Count()) >= RowOf<ActivityWindConfig>(task->Id()).GetTargetCount();
    });
}

void CollectPact(Player& player, const Msg::KeptEvent&, Amounts& earned) {
    auto& wind = player.State<Wind>();
    // The hero is decided before CollectTasks goes through the same list. The flag below then
    // stays true if he was taken earlier, or becomes true if he is earned now, so he can't be had
    // a second time.
    if (!wind.IsTakeOtherReward() && IsPactDone(player)) earned[HeroId::Dunstan] = 1;
    CollectTasks(player, TaskList::Wind, earned);
    wind.SetIsTakeOtherReward(wind.IsTakeOtherReward() || earned.contains(HeroId::Dunstan));
}

const Event s_pact({
    .Name = "Pact",
    .Tasks = TaskList::Wind,
    .Number = RoundOfEvents,
    .Collect = CollectPact,
    .Exchange =
        [](Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next) {
            // Whether the hero was taken is a flag of the player's state, while an event keeps it
            // as the hero's id in Taken. This moves it from one form to the other: a round in
            // which he was taken is stored with {Dunstan}, and a next round with an empty Taken
            // starts with false. The old round must be written first, because the flag is
            // overwritten after that.
            auto& wind = player.State<Wind>();
            if (wind.IsTakeOtherReward()) old.Taken() = {HeroId::Dunstan};
            wind.SetIsTakeOtherReward(!std::exchange(next.Taken(), {}).empty());
        },
});

void RenewActivities(Player& player, uint64_t) {
    // SignMaxDay stays, so a day without signing in delays the next present but doesn't lose it.
    player.State<Sign>().SetIsSign(false);
    player.State<Coupons>().TakeIds().clear();
    player.State<Spring>().SetEffectInfo(nullptr);
}

// --- Signing in

void GetEightSignInfo(Player& player, const Msg::C2SGetEightSignInfo&, Sign& reply) {
    // The state is kept as the very message that the client gets, so the reply is a plain copy.
    reply.MergeFrom(player.State<Sign>());
}

void EightSignTake(Player& player, const Msg::C2SEightSignTake&, Msg::S2CEightSignTake& reply) {
    auto& sign = player.State<Sign>();
    if (sign.IsSign()) throw Refusal{TakenAlready};
    // Days count from 1: after two presents SignMaxDay is 2 and row 3 is next. The row is looked
    // up before anything changes, so a failure there leaves the day open.
    const EightSignConfig& day = RowOf<EightSignConfig>(sign.SignMaxDay() + 1);
    sign.SetSignMaxDay(sign.SignMaxDay() + 1);
    sign.SetIsSign(true);
    Give(player, day.item, reply.Items());
    reply.SetSignMaxDay(sign.SignMaxDay());
}

// --- Presents of the day

void GetCoupons(Player& player, const Msg::C2SGetEverydayCouponsInfo&, Coupons& reply) {
    reply.MergeFrom(player.State<Coupons>());
}

void TakeCoupons(Player& player, const Msg::C2STakeEverydayCoupons& request, Msg::S2CTakeEverydayCoupons& reply) {
    // The whole hour of the day: 13:30 is 48,600 seconds after midnight and gives 13.
    const auto hour = static_cast<int32_t>(WallClock() % ADay / 3600);
    // Talents add to the one of all day, and to the second of each of the other two.
    const std::pair<size_t, float> bonuses[] = {{0, 3}, {2, 2}, {4, 4}};
    const auto coupons = VK_UI::EveryDayCouponsConfig::All();
    // A reference to the player's own list, so an id that comes twice in one request is found the
    // second time and given once.
    auto& taken = player.State<Coupons>().TakeIds();
    for (const uint32_t id : request.TakeIds()) {
        const auto found = std::ranges::find(coupons, id, &VK_UI::EveryDayCouponsConfig::mId);
        if (found == coupons.end() || !found->IsTime(hour)) throw Refusal{InvalidRequest};
        // Two are asked for together, and one of them may be here already.
        if (std::ranges::count(taken, id)) continue;
        taken.push_back(id);
        reply.TakeIds().push_back(id);
        int32_t count = found->mItemCount;
        // The index is the place in the table, from 0, and not the id of the present. The one at
        // place 2 gets the number of talent 2 on top of its count, and the one at place 1 gets
        // nothing extra. Moving rows in the table would move the bonuses.
        for (const auto& [index, talent] : bonuses)
            if (found - coupons.begin() == static_cast<ptrdiff_t>(index)) count += TalentNumber(player, talent, 1);
        Give(player, {{found->mItemId, count}}, reply.Items());
    }
    // Refused only if nothing new was among them: with one taken and one open, the open one is
    // given and the request succeeds.
    if (reply.TakeIds().empty()) throw Refusal{TakenAlready};
}

// --- The pact of the wind

void Tell(Player& player, Wind& told) {
    // The message is put together from three sources: the list of tasks, the flag in the player's
    // state, and the end of the round that is running now. The stored message alone wouldn't do as
    // a reply.
    told.TaskInfos() = TasksOf(player, TaskList::Wind);
    told.SetIsTakeOtherReward(player.State<Wind>().IsTakeOtherReward());
    told.SetEndTime(RoundAt(TimeStamp(), EventDays).End);
}

void GetActivityWind(Player& player, const Msg::C2SGetActivityWind&, Wind& reply) {
    Tell(player, reply);
}

// 0 stands for the hero.
void TakeActivityWindReward(Player& player, const Msg::C2STakeActivityWindReward& request,
                            Msg::S2CTakeActivityWindReward& reply) {
    for (const uint32_t id : request.ConfigIds()) {
        if (id) {
            TakeTask(player, id, {TaskList::Wind}, reply.Items());
            continue;
        }
        auto& wind = player.State<Wind>();
        // Asked before the tasks are checked, so whoever has the hero already hears that, and not
        // that something is missing.
        if (wind.IsTakeOtherReward()) throw Refusal{TakenAlready};
        if (!IsPactDone(player)) throw Refusal{NotEnough};
        // The same flag that CollectPact looks at, so the hero isn't given again when the event is
        // collected.
        wind.SetIsTakeOtherReward(true);
        Give(player, {{HeroId::Dunstan, 1}}, reply.Items());
    }
    reply.ConfigIds() = request.ConfigIds();
}

// --- The spring. What it holds are the rows that belong to no pool.

constexpr int32_t SpringPool = 0;

void Fill(Spring& spring) {
    // Prizes that were drawn go as well, and the ids start anew.
    spring.Items().clear();
    for (const auto* row : PoolGroupConfig::GetPoolReward(SpringPool)) {
        const auto& prize = spring.Items().emplace_back(std::make_shared<Msg::WaterTreasureItemInfo>());
        const std::vector<int32_t> goods = DataConfig::ParseInt(row->item);
        // The size after adding, so ids run from 1 in the order of the rows. ConfigId tells which
        // row it is.
        prize->SetId(static_cast<uint32_t>(spring.Items().size()));
        prize->SetConfigId(static_cast<uint32_t>(row->id));
        prize->SetIsDraw(false);
        prize->SetItem(std::make_shared<Msg::Item>());
        prize->Item()->SetId(static_cast<uint32_t>(goods.front()));
        // An entry has an id and may have a number: 501 and 20 are twenty of item 501, and 501
        // alone is one. It needs at least the id.
        prize->Item()->SetNum(goods.size() > 1 ? static_cast<uint32_t>(goods[1]) : 1);
    }
}

void FirstSpring(Player&, Spring& spring) {
    // Runs only for a player whose spring is new; later the prizes come back through
    // WaterTreasureRefresh.
    Fill(spring);
}

void ApplyWaterTreasure(Player& player, const Msg::C2SApplyWaterTreasure&, Spring& reply) {
    reply.MergeFrom(player.State<Spring>());
}

// Under a blessing the next wish is free; it ends with that wish, or with the day.
void WaterTreasureWish(Player& player, const Msg::C2SWaterTreasureWish&, Msg::S2CWaterTreasureWish& reply) {
    auto& spring = player.State<Spring>();
    std::vector<std::shared_ptr<Msg::WaterTreasureItemInfo>> left;
    // The pointers are copied, not the prizes, so marking the drawn one below marks it in the
    // spring, too.
    for (const auto& prize : spring.Items())
        if (!prize->IsDraw()) left.push_back(prize);
    // Comes before the coin is taken, so an empty spring costs nothing.
    if (left.empty()) throw Refusal{NotEnough};
    // An effect with id 0 is a wish that brought no blessing, so the next one is paid for like the
    // first. Paying comes before drawing, so that an exception here leaves the prizes untouched.
    if (!spring.EffectInfo() || !spring.EffectInfo()->WishEffectConfigId()) player.ChangeItem(ItemId::WishingCoin, -1);

    const auto& drawn = left[Engine::RandomSeed() % left.size()];
    drawn->SetIsDraw(true);
    // Give wants a list to fill, but the reply carries the drawn prize itself.
    Goods told;
    Give(player, {{static_cast<int32_t>(drawn->Item()->Id()), static_cast<int32_t>(drawn->Item()->Num())}}, told);

    constexpr uint32_t oneIn = 4;
    const auto& blessings = DataConfig::Get<WishEffectDataConfig>().values;
    const auto effect = std::make_shared<Msg::WishEffectInfo>();
    const uint32_t luck = Engine::RandomSeed();
    const bool isBlessed = luck % oneIn == 0 && !blessings.empty();
    // One random number serves twice. Its remainder by 4 decides whether there is a blessing, and
    // the quotient which one: with three blessings, 44 gives remainder 0, then 11 % 3 = 2, the
    // third; 45 gives none. Taking luck % size instead would favour some, since a blessed luck is
    // a multiple of 4. An empty table is ruled out before the division.
    effect->SetWishEffectConfigId(isBlessed ? static_cast<uint32_t>(blessings[luck / oneIn % blessings.size()]->id)
                                            : 0);
    effect->SetWishEffectTime(TimeStamp());
    // Set after each wish, also without a blessing, which uses up the one that made this wish
    // free.
    spring.SetEffectInfo(effect);
    reply.SetItem(drawn);
    reply.SetEffectInfo(effect);
}

void WaterTreasureRefresh(Player& player, const Msg::C2SWaterTreasureRefresh&, Msg::S2CWaterTreasureRefresh& reply) {
    // Only the items are renewed, so a blessing lasts beyond it.
    Fill(player.State<Spring>());
    reply.Items() = player.State<Spring>().Items();
}

const Beginning s_spring(FirstSpring);
const NewDay s_activitiesDay(RenewActivities);
// Those that give or change something keep the default kind, so a client that lost the reply gets
// the same one again instead of a second present. The elements are built in place, which matters
// because each registers its own address.
const Answer s_activitiesAnswers[] = {Answer(GetEightSignInfo, Look),   Answer(EightSignTake),
                                      Answer(GetCoupons, Look),         Answer(TakeCoupons),
                                      Answer(GetActivityWind, Look),    Answer(TakeActivityWindReward),
                                      Answer(ApplyWaterTreasure, Look), Answer(WaterTreasureWish),
                                      Answer(WaterTreasureRefresh)};

}  // namespace

void PushActivities(Player& player) {
    player.PushState<Sign>();
    player.PushState<Coupons>();  // also how many potentials he has refreshed since midnight
    player.PushState<Spring>();
    // Made for this push alone, since the stored Wind is kept for its flag and Tell adds the tasks
    // and the end of the round.
    Wind wind;
    Tell(player, wind);
    player.Push(wind);
}

}  // namespace Server
