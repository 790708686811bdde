// The way over the trial island: a run begins, goes from cell to cell and from battle to battle, and ends with the
// great camp or with the week.
#include "engine/Core/Random.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SApplyCampInfo.h"
#include "game/Tables/Messages/C2SApplyTrialCampInfo.h"
#include "game/Tables/Messages/C2SEnterTrialCampInfo.h"
#include "game/Tables/Messages/C2SGetTrialStrength.h"
#include "game/Tables/Messages/C2SRefreshTrialCampInfo.h"
#include "game/Tables/Messages/C2STrialCampInfoBattleEnd.h"
#include "game/Tables/Messages/C2STrialCampInfoGo.h"
#include "game/Tables/Messages/C2STrialTakeProgressAward.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptEvent.h"
#include "game/Tables/Messages/PosXY.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CApplyCampInfo.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/S2CGetTrialStrength.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CRefreshTrialCampInfo.h"
#include "game/Tables/Messages/S2CTrialCampInfoBattleEnd.h"
#include "game/Tables/Messages/S2CTrialCampInfoGo.h"
#include "game/Tables/Messages/S2CTrialTakeProgressAward.h"
#include "game/Tables/Messages/TrialBossAttribute.h"
#include "game/Tables/Messages/TrialCampInitInfo.h"
#include "game/Tables/Messages/TrialCampLoginInfo.h"
#include "game/Tables/Messages/TrialCampSoldier.h"
#include "game/Tables/Messages/TrialInfoDB.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Event.h"
#include "server/Gear.h"
#include "server/Island.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using namespace Island;

using Told = Msg::S2CApplyTrialCampInfo;
using Own = Msg::TrialInfoDB;  // what only the server needs to know

void FirstDifficulty(Player&, Msg::TrialCampLoginInfo& info) {
    info.SetDiff(1);
}
const Beginning s_difficulty(&Msg::S2CLoginInfo::TrialInfo, &Msg::S2CLoginInfo::SetTrialInfo, FirstDifficulty);

// --- Stamina comes back with time

// Gives what has come since the last time, and tells when there will be more.
uint64_t Recover(Player& player) {
    // The rule's second number is the most stamina that comes by itself, the third the minutes for
    // one point. The result is the time of the next point, or 0 when the bar is full or the rule
    // can't be used.
    const auto rule = ParamConfig::NewGetInt(ParamId::IslandStamina, ',').value_or(std::vector<int32_t>());
    if (rule.size() < 3 || rule[2] <= 0) return 0;
    const auto most = static_cast<uint32_t>(rule[1]);
    const uint64_t wait = uint64_t(rule[2]) * 60, now = TimeStamp();
    auto& own = player.State<Own>();
    const uint32_t has = player.ItemCount(ItemId::IslandStamina);
    const bool isNew = !own.HasRefreshItemTime();
    const uint64_t start = std::min(own.RefreshItemTime(), now);  // it lies ahead where a clock has been set back
    // With 10 minutes a point and 25 gone by, 1500 / 600 gives 2 points. A player without a noted
    // time is due a full bar.
    const uint64_t due = isNew ? most : (now - start) / wait;
    // Whoever has more than the most keeps it and gets nothing; the check also keeps most - has
    // from wrapping below zero.
    if (has < most && due > 0)
        player.ChangeItem(ItemId::IslandStamina, static_cast<int64_t>(std::min<uint64_t>(due, most - has)));
    const bool isFull = has + due >= most;
    // A part of a point isn't lost: in that example the time moves on by 20 minutes, and the 5
    // left over count towards the next one. A full bar sets the time to now, so that time spent
    // full doesn't pile up. `has` is still the number from before the gift.
    own.SetRefreshItemTime(isFull ? now : start + due * wait);
    return isFull ? 0 : own.RefreshItemTime() + wait;
}

void TellStamina(Player& player) {
    Msg::S2CGetTrialStrength told;
    told.SetSendTime(Recover(player));
    player.Push(told);
}

void GetTrialStrength(Player& player, const Msg::C2SGetTrialStrength&, Msg::S2CGetTrialStrength& reply) {
    reply.SetSendTime(Recover(player));
}

// --- Rewards for progress

int32_t PointsOf(const std::string& text) {  // "item:count"
    const auto parts = DataConfig::ParseInt(text);
    return parts.size() < 2 ? 0 : parts[1];
}

// Takes the rewards of the difficulty that the player has reached; of these, or all that are left.
void CollectAwards(Player& player, const Ids& wanted, Amounts& earned) {
    // An empty `wanted` means everything that is due, and the rest is passed over silently. With
    // ids given, one that isn't due refuses the request. The loop goes over the table, so an id
    // named twice still pays once.
    auto& info = *player.State<Msg::S2CLoginInfo>().TrialInfo();
    const auto points = static_cast<int32_t>(player.ItemCount(ItemId::IslandProgress));
    for (const auto& row : DataConfig::Get<TrialProgressAwardDataConfig>().values) {
        const auto id = static_cast<uint32_t>(row->id);
        if (!wanted.empty() && !std::ranges::count(wanted, id)) continue;
        // The reward must belong to the current difficulty, its points must be reached, and it
        // must not have been taken. Hence rewards have to be collected before the difficulty
        // changes.
        const bool isDue = row->rank == static_cast<int32_t>(info.Diff()) && points >= PointsOf(row->taskid)
                           && !std::ranges::count(info.TakeProgressIds(), id);
        if (isDue) {
            info.TakeProgressIds().push_back(id);
            AddGoods(earned, row->award);
        } else if (!wanted.empty()) {
            throw Refusal{InvalidRequest};
        }
    }
}

void TakeAwards(Player& player, const Ids& wanted, Goods& told) {
    Amounts earned;
    CollectAwards(player, wanted, earned);
    Give(player, earned, told);
}

void TrialTakeProgressAward(Player& player, const Msg::C2STrialTakeProgressAward& request,
                            Msg::S2CTrialTakeProgressAward& reply) {
    // An empty list would mean all rewards to CollectAwards, so it is refused here.
    if (request.ConfigId().empty()) throw Refusal{InvalidRequest};
    TakeAwards(player, request.ConfigId(), reply.Items());
    if (reply.Items().empty()) throw Refusal{InvalidRequest};
    reply.ConfigId() = request.ConfigId();
}

// --- A run ends

// Who has come far goes on to a harder island, who hasn't to an easier one.
uint32_t NextDifficulty(uint32_t now, int32_t points) {
    // `all` is what the tiles of the map give together, so share is the percentage reached. With
    // 60 in all, 45 points make 75: at a keepPer of 70 he goes up, unless no harder segment
    // exists. 15 points make 25: with a DownPer of 30 he goes down, but not below 1.
    int32_t all = 0;
    for (const auto& tile : DataConfig::Get<TrialMapDataConfig>().values) all += PointsOf(tile->progressPoint);
    const auto& segments = DataConfig::Get<TrialSegmentDataConfig>();
    const auto* segment = segments.Find(static_cast<int32_t>(now), false);
    // An unknown difficulty or a map without points changes nothing; the latter would divide by
    // zero below.
    if (!segment || !all) return now;
    const int32_t share = points * 100 / all;
    if (share >= segment->keepPer) return segments.Find(static_cast<int32_t>(now) + 1, false) ? now + 1 : now;
    return share < segment->DownPer && now > 1 ? now - 1 : now;
}

// The old difficulty is noted before the new one replaces it. The points must still be there,
// since they decide the new one; they aren't taken away here.
void BeginAnew(Player& player, Told& told) {
    auto& info = *player.State<Msg::S2CLoginInfo>().TrialInfo();
    told.SetBeforeDiff(info.Diff());
    info.SetDiff(NextDifficulty(info.Diff(), static_cast<int32_t>(player.ItemCount(ItemId::IslandProgress))));
    told.SetCampInfo(nullptr);
    told.SetInitInfo(nullptr);
}

void EndRun(Player& player, Told& told) {
    // BeginAnew reads the points, so they are taken away after it.
    BeginAnew(player, told);
    if (const uint32_t points = player.ItemCount(ItemId::IslandProgress))
        player.ChangeItem(ItemId::IslandProgress, -int64_t(points));
}

// It ends with the week, but not during a battle: the player comes back to the map first.
const Event s_runEvent({
    .Name = "Island",
    .Points = [] { return std::vector<uint32_t>{ItemId::IslandProgress}; },
    .Number = [](Player&, uint64_t time) { return WeekAt(time); },
    .Collect = [](Player& player, const Msg::KeptEvent&, Amounts& earned) { CollectAwards(player, {}, earned); },
    .Exchange =
        [](Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next) {
            // A run that is still going moves into the old record with its start, hero and
            // difficulty, and a run kept in the next one is put back. The difficulty has to be
            // saved before BeginAnew alters it.
            auto& told = player.State<Told>();
            auto& own = player.State<Own>();
            auto& info = *player.State<Msg::S2CLoginInfo>().TrialInfo();
            if (told.CampInfo()) {
                old.SetCamps(told.CampInfo());
                old.SetRun(std::make_shared<Own>());
                old.Run()->SetStartTime(own.StartTime());
                old.Run()->SetHeroId(told.HeroId());
                old.Run()->SetDiff(info.Diff());
                BeginAnew(player, told);
            }
            // The rewards of a difficulty come once a week, however often he conquers it.
            old.Taken() = std::exchange(info.TakeProgressIds(), std::exchange(next.Taken(), {}));
            if (!next.Camps()) return;
            told.SetCampInfo(next.Camps());
            told.SetInitInfo(nullptr);
            told.SetHeroId(next.Run()->HeroId());
            own.SetStartTime(next.Run()->StartTime());
            info.SetDiff(next.Run()->Diff());
            next.SetCamps(nullptr);
            next.SetRun(nullptr);
        },
    .GoesOn = [](Player& player) { return player.State<Told>().CampInfo() != nullptr; },
    .EndsAtMidnight = false,
});

// --- And the next one begins

void DrawBeginning(Player& player, Told& told) {
    // Draws the cells that the player sees before he sets out; EnterTrialCampInfo takes them over
    // into the run and adds a second draw.
    told.SetInitInfo(std::make_shared<Msg::TrialCampInitInfo>());
    told.InitInfo()->CampInfos() = Draw(Engine::RandomSeed(), true, SoldiersOf(player));
}

// A battle that was never reported is lost: the player is back where he came from.
void LeaveBattle(Player& player, Msg::S2CEnterTrialCampInfo& run) {
    // SetPos is where the player stood before he stepped on a held cell; null means that no battle
    // is open. It is cleared last, since it holds the position being handed back.
    const auto& from = player.State<Own>().SetPos();
    if (!from) return;
    run.SetPlayerPos(from);
    player.State<Own>().SetSetPos(nullptr);
}

// Ends what is over: the week, or the run whose great camp has fallen.
void Turn(Player& player, Told& told) {
    const auto run = told.CampInfo();
    auto& info = *player.State<Msg::S2CLoginInfo>().TrialInfo();
    const Ids taken = info.TakeProgressIds();
    s_runEvent.Turn(player, player.State<Own>().StartTime());
    // A start time of 0 beside a run is the mark that TrialCampInfoBattleEnd leaves when the great
    // camp falls.
    if (told.CampInfo() && !player.State<Own>().StartTime()) EndRun(player, told);
    if (told.CampInfo() != run || info.TakeProgressIds() != taken) player.PushState<Msg::S2CLoginInfo>();
}

void ApplyTrialCampInfo(Player& player, const Msg::C2SApplyTrialCampInfo&, Told& reply) {
    auto& told = player.State<Told>();
    TellStamina(player);
    // The battle has to be left before Turn: a run that is put away for the old week takes its
    // start, hero and difficulty along, but not SetPos.
    if (told.CampInfo()) LeaveBattle(player, *told.CampInfo());
    Turn(player, told);
    if (!told.CampInfo()) {
        told.SetHeroId(player.Role().HeroId());
        // A beginning already drawn stays, so asking again doesn't change the cells;
        // RefreshTrialCampInfo is the way to others.
        if (!told.InitInfo()) DrawBeginning(player, told);
    }
    reply.MergeFrom(told);
}

void RefreshTrialCampInfo(Player& player, const Msg::C2SRefreshTrialCampInfo&, Msg::S2CRefreshTrialCampInfo& reply) {
    auto& told = player.State<Told>();
    if (told.CampInfo()) throw Refusal{InvalidRequest};
    DrawBeginning(player, told);
    reply.SetInitInfo(told.InitInfo());
}

void EnterTrialCampInfo(Player& player, const Msg::C2SEnterTrialCampInfo&, Msg::S2CEnterTrialCampInfo& reply) {
    auto& told = player.State<Told>();
    Turn(player, told);  // or else a run that begins at midnight would end with the last week
    if (told.CampInfo() || !told.InitInfo()) throw Refusal{InvalidRequest};
    told.ClearBeforeDiff();  // the answer that told it may have been lost, but now he knows
    const auto run = std::make_shared<Msg::S2CEnterTrialCampInfo>();
    const auto* landing =
        DataConfig::Get<TrialMapDataConfig>().First([](const auto& tile) { return tile.cellID == Landing; });
    run->SetPlayerPos(std::make_shared<Msg::PosXY>());
    run->PlayerPos()->SetX(landing ? static_cast<uint32_t>(landing->tilePosX) : 0);
    run->PlayerPos()->SetY(landing ? static_cast<uint32_t>(landing->tilePosY) : 0);

    const Ids soldiers = SoldiersOf(player);
    run->CampInfos() = told.InitInfo()->CampInfos();
    for (auto& camp : Draw(Engine::RandomSeed(), false, soldiers)) run->CampInfos().push_back(std::move(camp));
    told.SetInitInfo(nullptr);
    told.SetCampInfo(run);
    auto& own = player.State<Own>();
    // With 0 here, the next Turn would end the run.
    own.SetStartTime(TimeStamp());
    own.SetSetPos(nullptr);

    // The hero, and the first two of his soldiers: one stands before him, the other waits in the bag.
    constexpr uint32_t Middle = 13, Front = 14;
    // News gets the player and not the run, so the run must lie in his state by now. There is no
    // Tell, since the reply carries the whole run. With a single soldier nobody goes into the bag.
    News news(player);
    news.Join(told.HeroId(), Middle);
    for (size_t i = 0; i < std::min<size_t>(soldiers.size(), 2); ++i)
        news.Join(soldiers[i], i == 0 ? Front : TrialCamp::Bag);
    reply.MergeFrom(*run);
}

// --- The way

bool AreNeighbours(const Msg::PosXY& a, const Msg::PosXY& b) {
    // The larger minus the smaller, as unsigned numbers would wrap. From (3,4) to (3,5) gives 1; a
    // diagonal step gives 2 and standing still 0, and neither counts as a neighbour.
    const auto apart = [](uint32_t x, uint32_t y) { return x > y ? x - y : y - x; };
    return apart(a.X(), b.X()) + apart(a.Y(), b.Y()) == 1;
}

// Whoever may choose here finds the same offer when he comes again.
void Offer(Player& player, Msg::S2CEnterTrialCampInfo& run, Msg::CampInfo& camp, Msg::S2CTrialCampInfoGo& reply) {
    // The draw is stored in the cell, where SelectTrialInnerShopItem checks the choice against it
    // and RefreshTrialInnerShop replaces it. Cells of another type offer nothing.
    if (camp.TypeId() == Friends) {
        if (camp.Soldier().empty())
            camp.Soldier() = DrawSoldiers(Engine::RandomSeed(), SoldiersOf(player), CampOf(run));
        reply.SelectSoldierIds() = camp.Soldier();
    } else if (camp.TypeId() == Shrine) {
        if (camp.Fates().empty()) camp.Fates() = DrawLuck(Engine::RandomSeed(), run.FateIds());
        reply.SelectFates() = camp.Fates();
    }
}

// What lies there is the player's, whether he stops or goes on.
void PickUp(Player& player, Msg::CampInfo& camp, News& news, Goods& told) {
    // A held cell has to be won first, and at the other two the player chooses one instead of
    // getting all.
    if (IsHeld(camp) || (camp.TypeId() == Friends || camp.TypeId() == Shrine)) return;
    if (camp.Items().empty() && camp.Soldier().empty() && camp.Fates().empty()) return;
    Amounts goods;
    for (const auto& item : camp.Items()) goods[static_cast<int32_t>(item->Id())] += static_cast<int32_t>(item->Num());
    Give(player, goods, told);
    for (const uint32_t soldier : camp.Soldier()) news.Join(soldier);
    for (const uint32_t luck : camp.Fates()) news.AddLuck(luck);
    news.Clear(camp);
}

void TrialCampInfoGo(Player& player, const Msg::C2STrialCampInfoGo& request, Msg::S2CTrialCampInfoGo& reply) {
    auto& run = RunOf(player);
    LeaveBattle(player, run);
    if (request.Pos().empty()) throw Refusal{InvalidRequest};
    Recover(player);  // what has come until now counts before he pays
    // 4 steps at a cost of 2 take 8. A negative cost counts as 0, or walking would give stamina.
    player.ChangeItem(ItemId::IslandStamina,
                      -int64_t(request.Pos().size()) * std::max(ParamConfig::GetInt(ParamId::StepCost), 0));
    // The payment may have brought a full bar below its most, so the time of the next point is
    // found anew and told.
    TellStamina(player);
    News news(player);
    for (const auto& step : request.Pos()) {
        // Kept from before the move: it is needed to check the step and, at a held cell, as the
        // way back.
        const auto from = run.PlayerPos();
        const auto* tile = TileAt(step->X(), step->Y());
        if (!tile || !AreNeighbours(*from, *step)) throw Refusal{InvalidRequest};
        // Compares pointers, not coordinates, so a way that crosses its final cell earlier isn't
        // taken for finished there.
        const bool isLast = step == request.Pos().back();
        run.SetPlayerPos(step);
        const auto here = std::ranges::find(run.CampInfos(), static_cast<uint32_t>(tile->id), &Msg::CampInfo::ConfigId);
        if (here == run.CampInfos().end()) {
            if (DataConfig::Get<TrailCellDataConfig>().Find(tile->cellID)->tileType == ETileType::eStoneOrSea)
                throw Refusal{InvalidRequest};
            continue;
        }
        Msg::CampInfo& camp = **here;
        // Nobody walks through a held cell: it has to be the last step, and the battle opens
        // there. PickUp then leaves its goods alone.
        if (IsHeld(camp)) {
            if (!isLast) throw Refusal{InvalidRequest};
            player.State<Own>().SetSetPos(from);
            reply.SetBossAtt(StrengthOf(camp, DifficultyOf(player), HelpersOf(player)));
        }
        PickUp(player, camp, news, reply.Items());
        if (isLast) Offer(player, run, camp, reply);
    }
    news.Tell();
    reply.Pos() = request.Pos();
    reply.SetIsSelectOccupation(false);
}

// --- Battles

void ApplyCampInfo(Player& player, const Msg::C2SApplyCampInfo& request, Msg::S2CApplyCampInfo& reply) {
    for (const auto& camp : RunOf(player).CampInfos()) {
        if (camp->ConfigId() != request.ConfigId()) continue;
        reply.SetCamp(camp);
        if (IsHeld(*camp)) reply.SetBossAtt(StrengthOf(*camp, DifficultyOf(player), HelpersOf(player)));
        return;
    }
    throw Refusal{InvalidRequest};
}

void TrialCampInfoBattleEnd(Player& player, const Msg::C2STrialCampInfoBattleEnd& request,
                            Msg::S2CTrialCampInfoBattleEnd& reply) {
    auto& run = RunOf(player);
    auto& own = player.State<Own>();
    Msg::CampInfo& camp = Here(run);
    // A battle is open once a step onto a held cell has noted SetPos. Both outcomes below clear
    // it, so a second report of the same battle is refused.
    if (!own.SetPos() || !IsHeld(camp)) throw Refusal{InvalidRequest};
    reply.SetIsVictory(request.IsVictory());
    if (request.IsVictory()) {
        const auto& tile = RowOf<TrialMapConfig>(camp.ConfigId());
        // A victor stays on the cell he has won, so the way back is dropped rather than used.
        own.SetSetPos(nullptr);
        Amounts goods;
        for (const std::string* text : {&tile.enemyAward, &tile.progressPoint})
            if (const auto parts = DataConfig::ParseInt(*text); parts.size() > 1) goods[parts[0]] += parts[1];
        Give(player, goods, reply.Items());
        // A victory after the end of the week in which the run began isn't noted as progress.
        if (WeekAt(own.StartTime()) >= WeekAt(TimeStamp())) NoteProgress(player);
        Ids fighters;
        for (const auto& one : run.AllSoldiers())
            if (one->PosId() && !TrialCamp::IsHero(one->SoldierId())) fighters.push_back(one->SoldierId());
        CountVictory(player, fighters);
        if (tile.isBossCamp) {  // the end of the run: nothing that he has earned is lost
            // This must follow Give, which has just added the progress points of this battle: they
            // may be what reaches another reward.
            TakeAwards(player, {}, reply.Items());
            // The run itself stays in the state until the next Turn sees the 0 and ends it.
            own.SetStartTime(0);
        }
        News news(player);
        news.Clear(camp);
        news.Tell();
    } else {
        LeaveBattle(player, run);
    }
    // Read at the end: the won cell after a victory, the cell he came from after a defeat.
    reply.SetPos(run.PlayerPos());
}

const Answer s_trialIslandAnswers[] = {Answer(GetTrialStrength),         Answer(TrialTakeProgressAward),
                                       Answer(ApplyTrialCampInfo, Look), Answer(RefreshTrialCampInfo),
                                       Answer(EnterTrialCampInfo),       Answer(TrialCampInfoGo),
                                       Answer(ApplyCampInfo, Look),      Answer(TrialCampInfoBattleEnd)};

}  // namespace
}  // namespace Server
