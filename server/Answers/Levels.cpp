// The levels of the story, and what a battle brings.
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/AdoptBarrierBoxInfo.h"
#include "game/Tables/Messages/AdoptBarrierNum.h"
#include "game/Tables/Messages/AdoptBarrierTakeNum.h"
#include "game/Tables/Messages/BarrierDropItem.h"
#include "game/Tables/Messages/BarrierHideInfo.h"
#include "game/Tables/Messages/BarrierSaveInfo.h"
#include "game/Tables/Messages/C2SActivationFate.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBarrierTriggerOpenHide.h"
#include "game/Tables/Messages/C2SGetBarrierInfo.h"
#include "game/Tables/Messages/C2SMopUP.h"
#include "game/Tables/Messages/C2STakeBarrierAdoptAward.h"
#include "game/Tables/Messages/C2STakeBarrierAdoptReward.h"
#include "game/Tables/Messages/MopUPAward.h"
#include "game/Tables/Messages/MopUPBaseInfo.h"
#include "game/Tables/Messages/MopUPInfo.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetAllFate.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Payments.h"
#include "server/Periods.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Road = Msg::S2CGetBarrierInfo;
// Carries a battle from its start, where the price is paid and the boss's pieces are drawn, to its
// end, where a victory is counted and rewarded. BarrierSaveInfo holds the one battle under way,
// and BarrierBattleEnd accepts only the level that BarrierBattleStart noted there. The counted
// victories lie in the Road and decide about chapter boxes, bonuses and sweeps, whose own records
// lie there too. Ids below FirstHidden are levels of the story and open one after another; the
// others open when they have been found, which the login info remembers.
constexpr uint32_t FirstHidden = MapIds::Hidden.First;

// Refuses an id without a level, so some callers use it for that check alone. The id is compared
// while still unsigned: a huge one would turn negative in the cast, and it never gets that far.
const MapDesConfig& LevelOf(uint32_t id) {
    const auto* level = id <= uint32_t(MapIds::Hidden.Last)
                            ? DataConfig::Get<MapDesDataConfig>().FindOwn(static_cast<int32_t>(id))
                            : nullptr;
    if (!level) throw Refusal{InvalidRequest};
    return *level;
}

// The record of a level or chapter in a list; it begins with the first question.
template <class Record>
Record& RecordOf(std::vector<std::shared_ptr<Record>>& records, uint32_t id, uint32_t (Record::*get)() const,
                 void (Record::*set)(uint32_t)) {
    // The getter and setter are parameters because the records name their id differently, such as
    // ConfigId, BigBarrierId and MapDesConfigId.
    for (const auto& record : records)
        if ((record.get()->*get)() == id) return *record;
    // The reference points to the record and not into the list, so it stays valid when the list
    // grows.
    Record& added = *records.emplace_back(std::make_shared<Record>());
    (added.*set)(id);
    return added;
}

// Unlike RecordOf this adds nothing to the list, so asking about a level that was never won leaves
// no empty record behind.
uint32_t Victories(Player& player, uint32_t level) {
    for (const auto& record : player.State<Road>().AdoptNums())
        if (record->ConfigId() == level) return record->AdoptNum();
    return 0;
}

// Empty if the level hasn't been found. Otherwise it shares the stored record, so that
// BarrierBattleEnd can mark it as passed through the pointer.
std::shared_ptr<Msg::BarrierHideInfo> FoundLevel(Player& player, uint32_t level) {
    for (const auto& found : player.State<Msg::S2CLoginInfo>().UnlockBarrierHideInfos())
        if (found->ConfigId() == level) return found;
    return {};
}

// --- Battles

void GetBarrierInfo(Player& player, const Msg::C2SGetBarrierInfo&, Road& reply) {
    reply.MergeFrom(player.State<Road>());
}

// Percentage points that the card of myth adds to rarer pieces. The most common ones lose them.
Amounts ChancesOf(Player& player, const BigmapConfig& chapter) {
    // A copy, because the weights are changed below and the chapter's row has to stay as it is.
    Amounts chances = chapter.equip;
    if (chances.empty() || !HoldsCard(player, ERechargeCardType::eMythCard)) return chances;
    // The sum is taken before the weights grow a hundredfold, which makes it worth exactly one
    // percentage point afterwards. Weights 15 and 5 have the sum 20 and become 1500 and 500; 3
    // points are then 60, which is 3 percent of 2000.
    int32_t sum = 0;
    for (auto&& [rank, weight] : chances) {
        sum += weight;
        weight *= 100;
    }
    const int32_t common = SerializationConfigBase::FirstKey(chances);
    for (const auto& [rank, points] : RechargeCardConfig::BonusForFinds()) {
        // What one rank gains the common one loses, so the total stays the same. The minimum keeps
        // the common weight from falling below zero.
        const int32_t more = std::min(points * sum, chances[common]);
        // A rank that the chapter doesn't drop gets no bonus. Without this check the next line
        // would add it to the chances.
        if (rank == common || !chances.Find(rank)) continue;
        chances[rank] += more;
        chances[common] -= more;
    }
    return chances;
}

// What the boss of the level will drop, one piece or two, as rare as its chapter makes them.
std::vector<std::shared_ptr<Msg::BarrierDropItem>> Drops(Player& player, const MapDesConfig& level) {
    // Called when the battle starts. The result is both saved and shown, so the end hands out the
    // very pieces that the client has been told of.
    const auto* chapter = DataConfig::Get<BigmapDataConfig>().Find(level.big_id, false);
    if (!chapter || !level.bossId) return {};
    const auto drop = std::make_shared<Msg::BarrierDropItem>();
    drop->SetBossId(static_cast<uint32_t>(level.bossId));
    // The pieces of the story rise with it; a hidden level is as hard as the city that it asks for.
    const int32_t gear = level.id < MapIds::Hidden.First ? level.id : std::max(level.level, 1);
    const Amounts chances = ChancesOf(player, *chapter);
    // A draw may yield no piece; it is left out then, and the boss stays in the answer with fewer
    // pieces or none.
    for (int pieces = level.equipUp ? 2 : 1; pieces > 0; --pieces)
        if (auto piece = DrawEquipment(player, chances, static_cast<uint32_t>(gear)))
            drop->Equips().push_back(std::move(piece));
    return {drop};
}

// One battle at a time: a new one gives up the last.
void BarrierBattleStart(Player& player, const Msg::C2SBarrierBattleStart& request, Msg::S2CBarrierBattleStart& reply) {
    const uint32_t id = request.ConfigId();
    const MapDesConfig& level = LevelOf(id);
    // A level of the story is open up to one past the furthest victory: after level 6 the player
    // may enter 7 but not 8. A hidden level needs its record from BarrierTriggerOpenHide.
    const bool isOpen =
        id < FirstHidden ? id <= player.State<Road>().MaxAdoptBarrierId() + 1 : FoundLevel(player, id) != nullptr;
    if (!isOpen || static_cast<int32_t>(player.Role().MainLevel()) < level.level) throw Refusal{LevelTooLow};
    // Fighting for three is only for levels that have been won before.
    if (request.IsUseThree() && !Victories(player, id)) throw Refusal{InvalidRequest};
    // Paid after the checks, so that a battle that isn't open costs nothing. Without a configured
    // price it is free.
    Pay(player, ParamConfig::NewGetMap(request.IsUseThree() ? ParamId::TripleBattleCost : ParamId::BattleCost)
                    .value_or(Amounts()));
    auto& battle = player.State<Msg::BarrierSaveInfo>();
    battle.SetCurConfigId(id);
    battle.SetStartTime(TimeStamp());
    battle.SetCommonState(request.IsUseThree() ? 3 : 1);  // how often it counts
    battle.SetIsUserBorrowSoldier(request.IsUseBorrowSoldier());
    battle.DropItems() = Drops(player, level);
    reply.SetConfigId(id);
    reply.DropItems() = battle.DropItems();
}

// Who has Maren already gets Oskar.
Amounts FirstRewards(Player& player, const MapDesConfig& level) {
    // A copy again, since the exchange of heroes concerns this player and not the table. Only a
    // level that offers Maren is affected; its other goods stay.
    Amounts goods = level.reward;
    const bool hasMaren = std::ranges::any_of(player.State<Msg::S2CGetHeroes>().Heroes(),
                                              [](const auto& hero) { return hero->Id() == uint32_t(HeroId::Maren); });
    if (hasMaren && goods.Remove(HeroId::Maren)) goods[HeroId::Oskar] = 1;
    return goods;
}

void BarrierBattleEnd(Player& player, const Msg::C2SBarrierBattleEnd& request, Msg::S2CBarrierBattleEnd& reply) {
    const uint32_t id = request.ConfigId();
    const MapDesConfig& level = LevelOf(id);
    auto& battle = player.State<Msg::BarrierSaveInfo>();
    // A battle has to have been started on this very level. A later start overwrites the id, so
    // the end of an earlier battle on another level is refused.
    if (battle.CurConfigId() != id) throw Refusal{InvalidRequest};
    // Cleared before anything is given, for defeats too: a second report of the same battle finds
    // no match and brings nothing.
    battle.SetCurConfigId(0);
    reply.SetConfigId(id);
    reply.SetIsVictory(request.IsVictory());
    // A defeat counts no victory and brings no goods, and the price paid at the start isn't
    // returned.
    if (!request.IsVictory()) return;
    if (battle.IsUserBorrowSoldier())
        player.State<Msg::S2CLoginInfo>().SetBorrowSoldierInfo(std::make_shared<Msg::BorrowSoldier>());

    auto& road = player.State<Road>();
    auto& record = RecordOf(road.AdoptNums(), id, &Msg::AdoptBarrierNum::ConfigId, &Msg::AdoptBarrierNum::SetConfigId);
    // A battle for three still counts as one victory here; only the goods of the round are
    // multiplied.
    record.SetAdoptNum(record.AdoptNum() + 1);
    // The record has just been raised, so 1 means the first victory on this level. These goods
    // come once and aren't tripled.
    if (record.AdoptNum() == 1) Give(player, FirstRewards(player, level), reply.FirstItems());
    Amounts goods = level.rewardRound;
    // With CommonState 3, a reward of 30 becomes 90. The goods are a copy, so the row keeps its
    // 30.
    for (auto&& [item, count] : goods) count *= static_cast<int32_t>(battle.CommonState());
    Give(player, goods, reply.Items());
    CountVictory(player, request.CallSoliderIds());
    // The pieces drawn at the start are handed over only for a boss that the request lists as
    // killed, and just once even in a battle for three.
    for (const auto& drop : battle.DropItems())
        if (std::ranges::count(request.KillBossIds(), drop->BossId()))
            Receive<Equipments>(player, drop->Equips(), reply.Items());
    // The maximum matters when an old level is fought again: winning level 3 after level 6 must
    // leave the progress at 6.
    if (id < FirstHidden)
        road.SetMaxAdoptBarrierId(std::max(road.MaxAdoptBarrierId(), id));
    else if (const auto found = FoundLevel(player, id))
        found->SetIsPass(true);
    Reach(player, Deed::StoryLevel, road.MaxAdoptBarrierId());
    player.PushState<Road>();
}

// What the player has done in a battle reveals a level.
void BarrierTriggerOpenHide(Player& player, const Msg::C2SBarrierTriggerOpenHide& request,
                            Msg::S2CBarrierTriggerOpenHide& reply) {
    for (const uint32_t id : request.ConfigIds()) {
        if (id < FirstHidden) throw Refusal{InvalidRequest};
        // Only for its refusal; the row isn't needed here.
        LevelOf(id);
        // A second record would be a duplicate, and its IsPass would start again as false.
        if (FoundLevel(player, id)) continue;
        const auto& found = player.State<Msg::S2CLoginInfo>().UnlockBarrierHideInfos().emplace_back(
            std::make_shared<Msg::BarrierHideInfo>());
        found->SetConfigId(id);
        found->SetIsPass(false);
    }
    // The answer repeats the ids as they were asked, including those found earlier.
    reply.ConfigIds() = request.ConfigIds();
}

void ActivationFate(Player& player, const Msg::C2SActivationFate& request, Msg::S2CActivationFate&) {
    auto& known = player.State<Msg::S2CGetAllFate>().Fates();
    // An id enters the list once, however often it is sent.
    for (const uint32_t id : request.FateId()) {
        RowOf<LuckConfig>(id);
        if (!std::ranges::count(known, id)) known.push_back(id);
    }
}

// --- What waits on the map

void TakeBarrierAdoptReward(Player& player, const Msg::C2STakeBarrierAdoptReward& request,
                            Msg::S2CTakeBarrierAdoptReward& reply) {
    const auto id = static_cast<int32_t>(request.BigMapConfigId());
    const auto* chapter = DataConfig::Get<BigmapDataConfig>().Find(id, false);
    if (!chapter) throw Refusal{InvalidRequest};
    // Only boxes with content count, and the index in the request refers to this shortened list.
    // If box1 and box3 are filled, index 1 is box3.
    std::vector<const Amounts*> boxes;
    for (const auto* box : {&chapter->box1, &chapter->box2, &chapter->box3, &chapter->box4})
        if (!box->empty()) boxes.push_back(box);
    size_t levels = 0, passed = 0;
    for (const auto& map : DataConfig::Get<MapDataConfig>().values) {
        // Hidden levels don't count towards the boxes, neither as a demand nor as a success.
        if (map->chapter_id != id || map->id >= static_cast<int32_t>(FirstHidden)) continue;
        ++levels;
        passed += Victories(player, static_cast<uint32_t>(map->id)) > 0;
    }
    const size_t box = request.BoxIndex();
    // The boxes divide the chapter evenly, and multiplying crosswise avoids rounding. With 3 boxes
    // and 10 levels the first needs 4 levels passed (10 against 12), the second 7 (20 against 21)
    // and the last all 10.
    if (box >= boxes.size() || (box + 1) * levels > passed * boxes.size()) throw Refusal{InvalidRequest};
    using Info = Msg::AdoptBarrierBoxInfo;
    auto& taken =
        RecordOf(player.State<Road>().TakeBox(), request.BigMapConfigId(), &Info::BigBarrierId, &Info::SetBigBarrierId)
            .TakeIndex();
    if (std::ranges::count(taken, request.BoxIndex())) throw Refusal{TakenAlready};
    // Noted by index, which is what the check above looks for when the same box is asked for
    // again.
    taken.push_back(request.BoxIndex());
    Give(player, *boxes[box], reply.Items());
    reply.SetBigMapConfigId(request.BigMapConfigId());
    reply.SetBoxIndex(request.BoxIndex());
}

// The bonuses for further victories. The first two are skills in battles, which the player has without taking them.
void TakeBarrierAdoptAward(Player& player, const Msg::C2STakeBarrierAdoptAward& request,
                           Msg::S2CTakeBarrierAdoptAward& reply) {
    const MapDesConfig& level = LevelOf(request.ConfigId());
    const auto victories = static_cast<int32_t>(Victories(player, request.ConfigId()));
    uint32_t reached = 0;
    // The first key of a bonus is the number of victories that it needs; an empty bonus has no
    // entry and is skipped. With needs of 3, 5 and 10, six victories give 2.
    for (const auto* bonus : {&level.reward1, &level.reward2, &level.reward3})
        reached += !bonus->empty() && victories >= bonus->EntryAt(0).first;
    using Info = Msg::AdoptBarrierTakeNum;
    auto& record =
        RecordOf(player.State<Road>().AdoptTakeNums(), request.ConfigId(), &Info::ConfigId, &Info::SetConfigId);
    // This also refuses a player who has reached nothing yet, since 0 isn't more than 0.
    if (reached <= record.TakeNum()) throw Refusal{TakenAlready};
    record.SetTakeNum(reached);
    // Reached can leap from 0 to 3 in one request. As TakeNum is 3 from then on, these goods are
    // given once.
    if (reached == 3) Give(player, level.rewardParam3, reply.Items());
    reply.SetConfigId(request.ConfigId());
    reply.SetTakeNum(reached);
}

// The rewards of battles that aren't fought.
void MopUP(Player& player, const Msg::C2SMopUP& request, Msg::S2CMopUP& reply) {
    const MapDesConfig& level = LevelOf(request.MapDesConfigId());
    if (!Victories(player, request.MapDesConfigId()) || !request.Num()) throw Refusal{InvalidRequest};
    auto& road = player.State<Road>();
    // A new day replaces the whole record, so the counts of the other levels begin anew too. This
    // has to come before the time is set, or the day would never seem over.
    if (!road.MopUPInfo() || IsOver(Period::Day, road.MopUPInfo()->MopUpTime()))
        road.SetMopUPInfo(std::make_shared<Msg::MopUPInfo>());
    road.MopUPInfo()->SetMopUpTime(TimeStamp());
    using Info = Msg::MopUPBaseInfo;
    auto& today = RecordOf(road.MopUPInfo()->MopUPBaseInfos(), request.MapDesConfigId(), &Info::MapDesConfigId,
                           &Info::SetMapDesConfigId);
    const auto most = static_cast<uint32_t>(ParamConfig::GetInt(ParamId::SweepsADay));
    const bool isUnlimited = HoldsCard(player, ERechargeCardType::eKingCard);
    // Each level has its own count for the day. With a limit of 10 and 7 done, 4 more are refused
    // unless the player holds the card; 11 in one request are refused even then. The first
    // comparison also keeps the sum from overflowing.
    if (request.Num() > most || (!isUnlimited && today.Num() + request.Num() > most)) throw Refusal{NotEnough};
    today.SetNum(today.Num() + request.Num());
    const Amounts price = ParamConfig::NewGetMap(ParamId::BattleCost).value_or(Amounts());
    // Each sweep is paid and rewarded by itself, so the answer holds one award for each. The goods
    // are those of a round, without first rewards or a boss's pieces.
    for (uint32_t i = 0; i < request.Num(); ++i) {
        Pay(player, price);
        Give(player, level.rewardRound, reply.Awards().emplace_back(std::make_shared<Msg::MopUPAward>())->Items());
    }
    reply.SetMapDesConfigId(request.MapDesConfigId());
    // The total of the day for this level, not the number just asked for.
    reply.SetNum(today.Num());
}

// GetBarrierInfo only copies the road into its answer and is the one marked with Look; the others
// change what the player has.
const Answer s_levelsAnswers[] = {Answer(GetBarrierInfo, Look),  Answer(BarrierBattleStart),
                                  Answer(BarrierBattleEnd),      Answer(BarrierTriggerOpenHide),
                                  Answer(ActivationFate),        Answer(TakeBarrierAdoptReward),
                                  Answer(TakeBarrierAdoptAward), Answer(MopUP)};

}  // namespace
}  // namespace Server
