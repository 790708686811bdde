// The main city: its level, and what it has produced while the player was away.
#include "server/City.h"

#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/BuildInfoProto.h"
#include "game/Tables/Messages/C2SBuildFastTake.h"
#include "game/Tables/Messages/C2SBuildLevelUp.h"
#include "game/Tables/Messages/C2SBuildOneKeyTake.h"
#include "game/Tables/Messages/C2SGetBuilds.h"
#include "game/Tables/Messages/CityRest.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/RoleBuildInfo.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Periods.h"
#include "server/Tasks.h"

namespace Server {
namespace {

constexpr uint64_t Store = 24 * 3600;  // seconds of production that the city can keep
constexpr uint32_t FastTakesADay = 2;
constexpr uint32_t City = 0, Mill = 1, Hub = 2;  // buildings

// StartTime is since when it has produced, TotalTime how many fast takes this day has seen, HourTotalTime how many by
// an advert.
using Production = Msg::RoleBuildInfo;

// A start left at 0 would lie so far back that a new player would find a full store.
void FirstProduction(Player&, Production& production) {
    production.SetStartTime(TimeStamp());
}

// Gives the seconds since the last take, at most a day: after 30 hours it is still 86400. The
// clock is mended first, since the unsigned difference would otherwise wrap and look like a full
// store.
uint64_t Seconds(Player& player) {
    auto& production = player.State<Production>();
    const uint64_t now = TimeStamp();
    if (production.StartTime() > now) production.SetStartTime(now);  // a clock has been set back
    return std::min(now - production.StartTime(), Store);
}

// What the city makes in some minutes depends on the last level that was passed. `rest` is what was begun before, and
// then what still is: part of the next one, in minutes x rate.
std::vector<std::shared_ptr<Msg::Item>> Output(Player& player, uint64_t minutes, std::vector<uint64_t> rest = {},
                                               std::vector<uint64_t>* left = nullptr) {
    std::vector<std::shared_ptr<Msg::Item>> items;
    const auto passed = static_cast<int32_t>(player.State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId());
    const auto* level = DataConfig::Get<MapDesDataConfig>().FindOwn(passed);
    // Before any level with a row has been passed there is no output, and `left` stays as it was.
    if (!level) return items;
    constexpr int64_t minutesADay = 1440;
    const std::pair<int32_t, int32_t> rates[] = {{ItemId::Copper, level->coin_num},
                                                 {ItemId::Breakstone, level->stone_num},
                                                 {ItemId::RedCrystal, level->magic_num},
                                                 {ItemId::RareBreakstone, level->exp_num}};
    // On the first call `rest` is empty and is filled with zeros. Its places follow the order of
    // the rates above, so changing that order would add what is left of one good to another.
    rest.resize(std::size(rates));
    for (size_t i = 0; i < std::size(rates); ++i) {
        const auto [id, aDay] = rates[i];
        // At 1000 a day, 10 minutes make 10000, which is 6 pieces and 1360 left. The next 10
        // minutes make 11360, which is 7 pieces and 1280 left. That is 13 in all, as 20 minutes at
        // once would give.
        const int64_t made = static_cast<int64_t>(minutes) * aDay + static_cast<int64_t>(rest[i]);
        const int64_t count = made / minutesADay;
        rest[i] = static_cast<uint64_t>(made % minutesADay);
        // Goods that don't reach a whole piece aren't listed, but their rest has been stored just
        // above.
        if (count <= 0) continue;
        const auto& item = items.emplace_back(std::make_shared<Msg::Item>());
        item->SetId(static_cast<uint32_t>(id));
        item->SetNum(static_cast<uint32_t>(count));
    }
    // `rest` is a copy of its own, so a caller may pass the same list for both, as BuildOneKeyTake
    // does.
    if (left) *left = std::move(rest);
    return items;
}

void Tell(Player& player, Msg::S2CGetBuilds& told) {
    const auto& production = player.State<Production>();
    for (const uint32_t id : {Mill, Hub}) {
        const auto& building = told.Builds().emplace_back(std::make_shared<Msg::BuildInfoProto>());
        building->SetBuildId(id);
        building->SetLevel(1);
        // Shows what a take would bring now. `left` isn't passed, so looking doesn't use up or
        // change what was begun.
        if (id == Mill) building->Items() = Output(player, Seconds(player) / 60, player.State<Msg::CityRest>().Begun());
    }
    told.SetTotalSettlementTime(Seconds(player));
    told.SetSettlementTimeMax(Store);
    told.SetFastNum(static_cast<uint32_t>(production.TotalTime()));
    told.SetFastMaxNum(FastTakesADay);
    told.SetLookAdNum(static_cast<uint32_t>(production.HourTotalTime()));
}

void Receive(Player& player, const std::vector<std::shared_ptr<Msg::Item>>& items) {
    for (const auto& item : items) player.ChangeItem(item->Id(), item->Num());
}

// The common end of both takes. The callers change the start or the count of takes beforehand,
// because Tell comes last and must show the city as it is after the take. The goods are received
// before the list is moved into the reply.
template <class Reply>
void Finish(Player& player, std::vector<std::shared_ptr<Msg::Item>> items, Reply& reply) {
    Receive(player, items);
    Count(player, Deed::CityIncome);
    reply.Items() = std::move(items);
    reply.SetBuildInfo(std::make_shared<Msg::S2CGetBuilds>());
    Tell(player, *reply.BuildInfo());
}

void GetBuilds(Player& player, const Msg::C2SGetBuilds&, Msg::S2CGetBuilds& reply) {
    Tell(player, reply);
}

void BuildOneKeyTake(Player& player, const Msg::C2SBuildOneKeyTake&, Msg::S2CBuildOneKeyTake& reply) {
    const uint64_t seconds = Seconds(player);
    // A refused take changes neither the start nor what was begun, so production simply goes on.
    if (seconds < Limits::LeastOutput) throw Refusal{NotEnough};
    // Who comes often gets as much as who comes once.
    auto& begun = player.State<Msg::CityRest>().Begun();
    auto items = Output(player, seconds / 60, begun, &begun);
    // Seconds short of a minute stay in the city: after 3725 seconds, 62 minutes are paid out and
    // the new start lies 5 seconds back. With a full store nothing is left over, and time beyond
    // the day is lost.
    player.State<Production>().SetStartTime(TimeStamp() - seconds % 60);
    Finish(player, std::move(items), reply);
}

void BuildFastTake(Player& player, const Msg::C2SBuildFastTake&, Msg::S2CBuildFastTake& reply) {
    auto& production = player.State<Production>();
    if (production.TotalTime() >= FastTakesADay) throw Refusal{NotEnough};
    production.SetTotalTime(production.TotalTime() + 1);
    // The minutes come from a parameter and not from the clock. Neither the start nor what was
    // begun is touched, so a fast take doesn't delay the normal one, and its own fractions are
    // dropped.
    Finish(player, Output(player, static_cast<uint64_t>(ParamConfig::GetInt(ParamId::FastTakeMinutes))), reply);
}

void BuildLevelUp(Player& player, const Msg::C2SBuildLevelUp& request, Msg::S2CBuildLevelUp& reply) {
    const uint32_t next = player.Role().MainLevel() + 1;
    // No row for the next level means that the city has reached the last one.
    const auto* level = DataConfig::Get<MainLevelDataConfig>().Find(static_cast<int32_t>(next), false);
    if (request.BuildId() != City || !level) throw Refusal{InvalidRequest};
    Pay(player, level->item);
    player.Role().SetMainLevel(next);
    // Comes after the new level is set, so that functions are opened by that level and not by the
    // old one.
    player.OpenFunctions();
    reply.SetBuildId(City);
    reply.SetLv(next);
}

const Beginning s_production(FirstProduction);
// The counts are for one day; the start and what was begun carry on over midnight.
const NewDay s_takes([](Player& player, uint64_t) {
    player.State<Production>().SetTotalTime(0);
    player.State<Production>().SetHourTotalTime(0);
});
const Answer s_cityAnswers[] = {Answer(GetBuilds, Look), Answer(BuildOneKeyTake), Answer(BuildFastTake),
                                Answer(BuildLevelUp)};

}  // namespace

// TakeByAdvert sets the mark and the new day clears it, which makes one such take a day.
// TakeByAdvert doesn't test it, so its caller has to ask here first.
bool HasTakenByAdvert(Player& player) {
    return player.State<Production>().HourTotalTime() > 0;
}

std::vector<std::shared_ptr<Msg::Item>> TakeByAdvert(Player& player) {
    auto items = Output(player, static_cast<uint64_t>(ParamConfig::GetInt(ParamId::AdvertTakeMinutes)));
    Receive(player, items);
    player.State<Production>().SetHourTotalTime(1);
    // The mark is set before this, so that the client is told of it. Unlike Finish, this way
    // doesn't count towards the deed of city income.
    PushCity(player);
    return items;
}

void PushCity(Player& player) {
    Msg::S2CGetBuilds told;
    Tell(player, told);
    player.Push(told);
}

}  // namespace Server
