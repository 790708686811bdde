/*
 * Simulates somebody who plays for days without paying, and reports how far he has come each
 * evening. FreePlayer sets the server's clock to the hour of a visit, then collects, grows, fights
 * and collects again, all by requests through a Client. He mostly asks for whatever might be due
 * and lets a refusal end the loop or pass the item by, so few rules of the server are repeated
 * here. Battles are not played but decided by a draw against a table of chances. PlayDays makes a
 * list of evenings from this, TableOf prints it, and EnterFreeAccount stops before a given level
 * and hands over the account.
 */
#include "tests/bot/Days.h"

#include "engine/Core/Date.h"
#include "engine/Core/Format.h"
#include "engine/Core/Random.h"
#include "engine/Core/Text.h"
#include "engine/Core/Time.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"
#include "game/Tables/Messages/AdoptBarrierNum.h"
#include "game/Tables/Messages/AreaPlayerInfo.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/BossBattleInfo.h"
#include "game/Tables/Messages/C2SApplyAreaInfo.h"
#include "game/Tables/Messages/C2SAreaBattleEnd.h"
#include "game/Tables/Messages/C2SAreaSetLineup.h"
#include "game/Tables/Messages/C2SAreaStartBattle.h"
#include "game/Tables/Messages/C2SAreaTakeDanReward.h"
#include "game/Tables/Messages/C2SAreaTakeOnHookReward.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBossBattleEnd.h"
#include "game/Tables/Messages/C2SBossBattleStart.h"
#include "game/Tables/Messages/C2SBuildFastTake.h"
#include "game/Tables/Messages/C2SBuildLevelUp.h"
#include "game/Tables/Messages/C2SBuildOneKeyTake.h"
#include "game/Tables/Messages/C2SDrawCards.h"
#include "game/Tables/Messages/C2SEightSignTake.h"
#include "game/Tables/Messages/C2SForgeNewEquip.h"
#include "game/Tables/Messages/C2SFourteenShopBuy.h"
#include "game/Tables/Messages/C2SGetBattleTicket.h"
#include "game/Tables/Messages/C2SGetBossBattleInfo.h"
#include "game/Tables/Messages/C2SLineupLvUp.h"
#include "game/Tables/Messages/C2SMopUP.h"
#include "game/Tables/Messages/C2SPassTakeReward.h"
#include "game/Tables/Messages/C2SPassTakeWeekReward.h"
#include "game/Tables/Messages/C2SReceiveMail.h"
#include "game/Tables/Messages/C2SResourceBarrierEnd.h"
#include "game/Tables/Messages/C2SResourceBarrierStart.h"
#include "game/Tables/Messages/C2SResourceBarrierTakePhaseReward.h"
#include "game/Tables/Messages/C2SSellEquip.h"
#include "game/Tables/Messages/C2SShopBuy.h"
#include "game/Tables/Messages/C2SSoulSealLvUp.h"
#include "game/Tables/Messages/C2STakeActivityWindReward.h"
#include "game/Tables/Messages/C2STakeAreaReward.h"
#include "game/Tables/Messages/C2STakeBarrierAdoptAward.h"
#include "game/Tables/Messages/C2STakeBarrierAdoptReward.h"
#include "game/Tables/Messages/C2STakeDrawCardsReward.h"
#include "game/Tables/Messages/C2STakeEverydayCoupons.h"
#include "game/Tables/Messages/C2STakeFourteenBarReward.h"
#include "game/Tables/Messages/C2STakeFourteenTask.h"
#include "game/Tables/Messages/C2STakeMonthTaskBarReward.h"
#include "game/Tables/Messages/C2STakeMonthTaskReward.h"
#include "game/Tables/Messages/C2STakeOrBuyCoupon.h"
#include "game/Tables/Messages/C2STakeRoleActPointAward.h"
#include "game/Tables/Messages/C2STakeRoleActSignAward.h"
#include "game/Tables/Messages/C2STakeSoldierTaskReward.h"
#include "game/Tables/Messages/C2STakeSprintPointAward.h"
#include "game/Tables/Messages/C2STakeTaskActivationReward.h"
#include "game/Tables/Messages/C2STakeTaskCountReward.h"
#include "game/Tables/Messages/C2STempleOneKeyActivation.h"
#include "game/Tables/Messages/C2STempleTakeDownReward.h"
#include "game/Tables/Messages/C2SUnlockPotential.h"
#include "game/Tables/Messages/C2SUseItem.h"
#include "game/Tables/Messages/C2SWearRelic.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/Hero.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/LineupInfo.h"
#include "game/Tables/Messages/LineupLvInfo.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/PassInfo.h"
#include "game/Tables/Messages/Relic.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetBossBattleInfo.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetPassInfo.h"
#include "game/Tables/Messages/S2CGetRelic.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/Soldier.h"
#include "server/Arena.h"
#include "server/Clock.h"
#include "server/Society.h"
#include "tests/bot/Battles.h"
#include "tests/bot/Client.h"

namespace Bot {
namespace {

using Amounts = Server::Amounts;

// The clock of the server, which goes back to where it was.
class Clock {
public:
    ~Clock() { Server::ClockAhead = m_before; }
    // Counts from the midnight before this clock was made, whatever the time was then. Made at
    // 10:00, m_now is 36000; Set(0, 8) gives 28800 - 36000, so the server goes two hours back, and
    // Set(1, 8) puts it 22 hours ahead. Each call starts from m_before, so the shifts don't add
    // up.
    void Set(int32_t day, int32_t hour) {
        constexpr int64_t hours = 3600;
        Server::ClockAhead = m_before + (day * 24 + hour) * hours - m_now;
    }

private:
    // Kept for the destructor, and read before anything here moves the clock.
    const int64_t m_before = Server::ClockAhead;
    const int64_t m_now = static_cast<int64_t>(Server::TimeStamp() - Server::MidnightBefore(Server::Today()));
};

// Each time he comes, he plays for about half an hour, and sweeps levels with the tickets that are left. He fights
// bosses and in the arena; the trial island, battle royales, teams and the auction are left out.
class FreePlayer {
public:
    // He begins this morning. With a goal, he stops before that level of the story.
    explicit FreePlayer(size_t visits, int32_t goal = 0, int32_t hero = HeroId::Maren)
        : m_visits(visits), m_goal(goal), m_client(hero) {
        m_clock.Set(0, 8);
    }

    // False when he has reached his goal.
    bool PlayDay(int32_t day) {
        constexpr int32_t hours[] = {19, 13, 8};  // the first is for those who come once
        // Counts down through the hours, so that the day runs forward: two visits are at 13 and
        // then 19, three at 8, 13 and 19. More than three are cut to three, and with none the day
        // passes without him.
        for (size_t visit = std::min(m_visits, std::size(hours)); visit > 0; --visit) {
            m_clock.Set(day, hours[visit - 1]);
            Visit();
            if (m_isThere) return false;
        }
        return true;
    }

    Client& Who() { return m_client; }

    // Reads the state as it stands after the last visit and asks the server for nothing, so it can
    // be called without changing how the next day goes.
    Day Evening(int32_t number) {
        Day day;
        day.Number = number;
        day.Story = Passed();
        // NextResource is at least the first id, so this is the number of levels passed when the
        // ids follow one another: with the third as the last one passed, the next is First + 3,
        // which gives 3.
        day.Resources = std::max(NextResource() - MapIds::Collect.First, 0);
        // A boss counts once the Hp in his record reaches his full hp. FightBosses reports that
        // much for a win and half of it for a defeat, so a defeat doesn't count. Endless bosses
        // are left out.
        for (const auto& boss : DataConfig::Get<BossChallengeDataConfig>().values)
            for (const auto& record : State<Msg::S2CGetBossBattleInfo>().BossInfos())
                day.Bosses +=
                    !boss->IsEndless() && record->BossConfigId() == uint32_t(boss->id) && record->Hp() >= boss->hp;
        day.City = City();
        for (const uint32_t level : LineUpLevels()) day.LineUp += static_cast<int32_t>(level);
        day.Talents = static_cast<int32_t>(State<Msg::S2CLoginInfo>().ActTalentIds().size());
        const auto& soldiers = State<Msg::S2CGetSoldiers>().Soldiers();
        day.Soldiers = static_cast<int32_t>(soldiers.size());
        for (const auto& soldier : soldiers) day.Stars += static_cast<int32_t>(soldier->Star());
        day.Heroes = static_cast<int32_t>(State<Msg::S2CGetHeroes>().Heroes().size());
        // Counts only pieces that some hero wears, of legendary rank or above.
        for (const auto& piece : State<Msg::S2CGetEquipments>().Equips())
            day.Gear += !piece->HeroIds().empty() && RankOf(*piece) >= Rank::Legend;
        day.Next = Next();
        return day;
    }

private:
    static constexpr int FightsAVisit = 6;

    // Rewards are taken and spent before the fights, so that he fights with what they give, and
    // once more at the end for what the fights have earned. Reaching the goal returns before the
    // sweeps, bosses and arena, which would make the account stronger than that of somebody who
    // has just come to the level.
    void Visit() {
        TakeTime();
        TakeRewards();
        Grow();
        // Building after each fight matters because the level of the city decides in Fight which
        // maps are open. A lost battle uses up one of the six as well; only a false from Fight
        // ends them early.
        for (int fights = 0; fights < FightsAVisit && Fight(); ++fights) Build();
        if (m_isThere) return;
        Sweep();
        FightBosses();
        FightInArena();
        TakeRewards();
        Grow();
    }

    // Goes to the account at each call, so what it gives is the state after the latest request.
    template <class T>
    T& State() {
        return m_client.State<T>();
    }
    // Asks for something by its id. False when the server refuses.
    template <class Request>
    bool Take(void (Request::*set)(uint32_t), int64_t id) {
        return m_client.Ask(set, static_cast<uint32_t>(id));
    }
    // For requests that take a list of ids: the accessor gives the list itself, and a single id is
    // put into it. One refused id thus can't hold back others.
    template <class Request>
    bool TakeOf(std::vector<uint32_t>& (Request::*list)(), int32_t id) {
        Request request;
        (request.*list)() = {static_cast<uint32_t>(id)};
        return m_client.Ask(request);
    }
    template <class Table, class F>
    static void Each(F&& call) {
        for (const auto& row : DataConfig::Get<Table>().values) call(*row);
    }

    int32_t City() { return static_cast<int32_t>(m_client.City()); }
    int32_t Passed() { return static_cast<int32_t>(State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId()); }
    // The first id is the lower bound for somebody who has passed none yet, when the last one is
    // still below it.
    int32_t NextResource() {
        const auto last = static_cast<int32_t>(State<Msg::S2CGetResourceBarrierInfo>().MaxConfigId());
        return std::max(last + 1, MapIds::Collect.First);
    }
    const std::vector<uint32_t>& LineUpLevels() { return State<Msg::S2CLoginInfo>().LineupInfo()->Lv()->Lv(); }
    // A function can depend on both the city and the story, so what is closed at the start of a
    // visit may be open later in it.
    bool IsOpen(int32_t function) { return DataConfig::GetConfig<LockConfig>(function)->IsOpen(City(), Passed()); }
    static Rank RankOf(const Msg::Equipment& piece) {
        return DataConfig::GetConfig<EquipmentConfig>(static_cast<int32_t>(piece.Id()))->rank;
    }

    // --- Battles

    // How many of 20 battles somebody wins who comes to that level, as docs/battle.md has it.
    static constexpr int32_t WonOf20[] = {20, 20, 20, 20, 20, 20, 20, 20, 20, 20, 19, 20}, WonBosses[] = {20, 19, 20},
                             WonResources = 18, WonInArena = 10;
    // Wins when the draw is below the chance: with 18, the draws 0 to 17 win and 18 and 19 lose.
    // Each call uses up one number of m_luck, so another call or another order changes the results
    // that follow.
    bool Wins(int32_t of20) { return m_luck.Int(20) < of20; }

    // Starts and ends a battle with nothing in between. The result is drawn only after the server
    // has let him start, so a refusal uses up no luck. True means that the server took the result,
    // not that he won.
    template <class Start, class End>
    bool Play(const MapDesConfig& level, int32_t chance) {
        Start start;
        start.SetConfigId(static_cast<uint32_t>(level.id));
        if (!m_client.Ask(start)) return false;
        End end;
        end.SetConfigId(start.ConfigId());
        end.SetIsVictory(Wins(chance));
        // The boss of the map is reported as killed only with a victory.
        if (end.IsVictory()) end.KillBossIds() = {static_cast<uint32_t>(level.bossId)};
        // Reports all soldiers that he owns as having come into the battle.
        for (const auto& soldier : State<Msg::S2CGetSoldiers>().Soldiers())
            end.CallSoliderIds().push_back(soldier->Id());
        return m_client.Ask(end);
    }
    // Levels count from 1, and the last chance stands for all levels beyond the table: level 11
    // takes the 19, level 12 and level 30 both take the 20 at the end. An id of 0 would reach
    // outside it.
    bool PlayStory(int32_t id) {
        return Play<Msg::C2SBarrierBattleStart, Msg::C2SBarrierBattleEnd>(
            *DataConfig::GetConfig<MapDesConfig>(id), WonOf20[std::min<size_t>(size_t(id), std::size(WonOf20)) - 1]);
    }
    bool PlayResource(int32_t id) {
        return Play<Msg::C2SResourceBarrierStart, Msg::C2SResourceBarrierEnd>(*MapCollectConfig::Get(id), WonResources);
    }

    // What is new comes first. He goes on in the story when he has won the last level twice. Then he fights for what he
    // lacks. False without tickets.
    bool Fight() {
        const int32_t passed = Passed(), resource = NextResource();
        // A map that isn't in the table, such as the one after the last, counts as closed.
        const auto isOpen = [this](const MapDesConfig* level) { return level && level->level <= City(); };
        for (const auto& record : State<Msg::S2CGetBarrierInfo>().AdoptNums())
            if (static_cast<int32_t>(record->ConfigId()) == passed && record->AdoptNum() < 2) return PlayStory(passed);
        if (isOpen(DataConfig::Get<MapDesDataConfig>().Find(passed + 1, false))) {
            // Stops before the goal is played. The false ends the fights of this visit, and the
            // flag ends the visit and the day. Without a goal m_goal is 0, which passed + 1 can't
            // equal.
            m_isThere = passed + 1 == m_goal;
            return !m_isThere && PlayStory(passed + 1);
        }
        if (isOpen(DataConfig::Get<MapCollectDataConfig>().Find(resource, false))) return PlayResource(resource);
        constexpr int32_t stones = 10001;
        // Repeats the resource level only once it is passed, and only if the stones are what the
        // line-up's price is shortest of. If the price can be paid already, or something else is
        // scarcer, he repeats the last level of the story.
        return resource > stones && Share(LineUpPrice()) < 1 && Lacks(LineUpPrice()) == ItemId::Breakstone
                   ? PlayResource(stones)
                   : PlayStory(passed);
    }
    void Sweep() {
        const int32_t most = ParamConfig::GetInt(ParamId::SweepsADay);
        // Starts with the highest level. A refusal ends only the inner loop, so the next lower
        // level is still tried, and the server decides when nothing more can be swept.
        for (int32_t level = Passed(); level > 0; --level)
            for (int32_t i = 0; i < most; ++i) {
                Msg::C2SMopUP sweep;
                sweep.SetMapDesConfigId(static_cast<uint32_t>(level));
                sweep.SetNum(1);
                if (!m_client.Ask(sweep)) break;
            }
    }
    void FightBosses() {
        // Who has passed so many levels of the story for each of them is as strong as in the table of chances.
        constexpr int32_t first = 5, more = 3;
        // Asks for the current boss anew each time round, so after a win he can go on to the next
        // one. The loop ends at an endless boss, at one for whom he is too weak, or when the
        // server refuses.
        while (IsOpen(FunctionId::BossChallenge) && m_client.Ask(Msg::C2SGetBossBattleInfo())) {
            const auto id = static_cast<int32_t>(State<Msg::S2CGetBossBattleInfo>().BossConfigId());
            const auto& boss = *BossChallengeConfig::Get(id);
            // Boss 1 needs 5 levels passed, boss 2 needs 8 and boss 3 needs 11. The endless check
            // comes first and keeps such a boss away from WonBosses, which has chances for the ids
            // 1 to 3 only.
            if (boss.IsEndless() || Passed() < first + more * (id - 1) || !m_client.Ask(Msg::C2SBossBattleStart()))
                return;
            Msg::C2SBossBattleEnd end;
            end.SetMaxHp(Wins(WonBosses[id - 1]) ? boss.hp : boss.hp / 2);
            m_client.Ask(end);
        }
    }
    void FightInArena() {
        if (!IsOpen(FunctionId::Arena)) return;
        // The line-up has to be set before he looks for opponents; it is the one that the server's
        // own code would put together for this account.
        Server::Player player(m_client.Account());
        Msg::C2SAreaSetLineup army;
        army.SetIsAttack(true);
        army.Lineups() = {Server::Arena::FirstLineup(player)};
        m_client.Ask(army);
        Take(&Msg::C2STakeOrBuyCoupon::SetLogicType, 1);
        // Gets a new list of opponents for each fight and takes the first. It ends with an empty
        // list or when the server refuses the list or the start.
        while (m_client.Ask(Msg::C2SApplyAreaInfo())) {
            const auto& offered = State<Msg::S2CApplyAreaInfo>().PlayerInfos();
            Msg::C2SAreaStartBattle start;
            if (offered.empty()) return;
            start.SetTargetRoleId(offered.front()->RoleId());
            if (!m_client.Ask(start)) return;
            Msg::C2SAreaBattleEnd end;
            end.IsVictory().push_back(Wins(WonInArena));
            m_client.Ask(end);
        }
    }

    // --- What he is given

    void TakeTime() {
        // Runs what has fallen due for all accounts since the clock moved, before he asks for
        // anything himself. The callback has nothing to add.
        Server::Due::Run(m_client.All(), [](Server::Society&) {});
        m_client.Ask(Msg::C2SGetBattleTicket());
        m_client.Ask(Msg::C2SEightSignTake());
        for (int32_t present = 1; present <= 5; ++present) TakeOf(&Msg::C2STakeEverydayCoupons::TakeIds, present);
        m_client.Ask(Msg::C2SPassTakeWeekReward());
        m_client.Ask(Msg::C2SAreaTakeOnHookReward());
        if (!IsOpen(FunctionId::MainCity)) return;
        m_client.Ask(Msg::C2SBuildOneKeyTake());
        // Asks again until the server refuses.
        while (m_client.Ask(Msg::C2SBuildFastTake())) {
        }
    }

    // Goes through whole tables and asks for every row, whether it is earned or not; the server
    // refuses the rest. The steps come after the tasks, because the points that TakeStep counts
    // may come from tasks just taken.
    void TakeRewards() {
        const auto taskOfAll = [this](const auto& task) { TakeOf(&Msg::C2STakeTaskCountReward::Id, task.id); };
        Each<DailyTaskDataConfig>(taskOfAll);
        Each<AchieveDataConfig>(taskOfAll);
        Each<ActivityLimitTimeDataConfig>(taskOfAll);
        Each<FourteenTaskDataConfig>(
            [this](const auto& task) { Take(&Msg::C2STakeFourteenTask::SetConfigId, task.id); });
        Each<MonthTaskDataConfig>(
            [this](const auto& task) { TakeOf(&Msg::C2STakeMonthTaskReward::ConfigId, task.id); });
        Each<ActivityWindDataConfig>(
            [this](const auto& task) { TakeOf(&Msg::C2STakeActivityWindReward::ConfigIds, task.id); });
        TakeOf(&Msg::C2STakeActivityWindReward::ConfigIds, 0);
        Each<TaskAwardDataConfig>([this](const auto& step) { TakeStep(step); });

        // The level is read anew each time: with 3 as the highest taken he asks for 4, and after
        // that for 5. The first refusal ends it.
        while (Take(&Msg::C2SPassTakeReward::SetLv, State<Msg::S2CGetPassInfo>().Info()->TakeLowMaxLv() + 1)) {
        }
        while (m_client.Ask(Msg::C2SResourceBarrierTakePhaseReward())) {
        }
        // Tries the latest day first and stops at the first one granted, so a call takes one day
        // at most.
        for (int32_t day = 7; day > 0 && !Take(&Msg::C2STakeRoleActSignAward::SetDay, day); --day) {
        }
        for (int32_t level = 1; level <= Passed(); ++level) Take(&Msg::C2STakeBarrierAdoptAward::SetConfigId, level);
        Each<BigmapDataConfig>([this](const auto& chapter) {
            for (uint32_t box = 0; box < 4; ++box) {
                Msg::C2STakeBarrierAdoptReward request;
                request.SetBigMapConfigId(static_cast<uint32_t>(chapter.id));
                request.SetBoxIndex(box);
                m_client.Ask(request);
            }
        });
        for (const int32_t wins : {3, 8, 15, 25}) Take(&Msg::C2STakeAreaReward::SetId, wins);
        // Asks for the tiers 1 to 10 even if some are refused, since a lower one may have been
        // taken before. Beyond 10 he goes on only as long as the server grants them.
        for (int32_t tier = 1; TakeOf(&Msg::C2SAreaTakeDanReward::TakeIds, tier) || tier < 10; ++tier) {
        }
        // Goes through a list of its own, so that the mailbox may change while letters are
        // received.
        const auto letters = State<Msg::S2CGetAllMail>().MailList();
        for (const auto& letter : letters) {
            Msg::C2SReceiveMail request;
            request.Ids() = {letter->Id()};
            if (!letter->IsReceive()) m_client.Ask(request);
        }
        FillTemple();
    }

    void TakeStep(const TaskAwardConfig& step) {
        // Without enough of the item that the step counts, nothing is asked.
        if (m_client.Count(step.GetNeedItemID()) < static_cast<uint32_t>(step.GetTargetCount())) return;
        switch (step.type) {
            // Each kind of task has its own request for the rewards of its steps; kinds that
            // aren't named here are passed over.
            case ETaskType::eDailyTask:
            case ETaskType::eWeekTask: Take(&Msg::C2STakeTaskActivationReward::SetId, step.id); break;
            case ETaskType::eFourteenDay: Take(&Msg::C2STakeFourteenBarReward::SetConfigId, step.id); break;
            case ETaskType::eMontyTask: Take(&Msg::C2STakeMonthTaskBarReward::SetConfigId, step.id); break;
            case ETaskType::eNewSoldier: Take(&Msg::C2STakeRoleActPointAward::SetTakeAwardConfigId, step.id); break;
            case ETaskType::eCardSummon:
            case ETaskType::eRefresh: Take(&Msg::C2STakeSprintPointAward::SetTaskAwardConfigId, step.id); break;
            default: break;
        }
    }

    void FillTemple() {
        if (!IsOpen(FunctionId::Temple)) return;
        const auto fill = [this](uint32_t page, const auto& owned) {
            for (const auto& one : owned) {
                Msg::C2STempleOneKeyActivation request;
                request.SetTabType(page);
                request.ConfigIds() = {one->Id()};
                m_client.Ask(request);
            }
        };
        fill(2, State<Msg::S2CGetHeroes>().Heroes());
        fill(3, State<Msg::S2CGetSoldiers>().Soldiers());
        fill(4, State<Msg::S2CGetEquipments>().Equips());
        // Asked for last, so that what was just filled in counts for these steps.
        for (int32_t step = 1; step <= 4; ++step) Take(&Msg::C2STempleTakeDownReward::SetId, step);
    }

    // --- What he makes of it

    // New levels open with the city.
    void Build() {
        // The city rises first, because LineUpPrice holds the line-up to the level of the city. It
        // rises until the server refuses, then the line-up follows with a single request.
        if (IsOpen(FunctionId::MainCity))
            while (Take(&Msg::C2SBuildLevelUp::SetBuildId, 0)) {
            }
        Msg::C2SLineupLvUp rise;
        rise.SetIsOneKey(true);
        m_client.Ask(rise);
    }

    // The order matters. Boxes come first, since their contents pay for the rest, and buying and
    // summoning come before Spend, which uses what they bring. Gear is sold last: Spend puts on
    // the best pieces, and selling before it would lose new ones that nobody wears yet.
    void Grow() {
        OpenBoxes();
        Build();
        Buy();
        Summon();
        if (IsOpen(FunctionId::Forging)) Forge();
        m_client.Spend();
        // Read after Summon and Spend, so that new soldiers are among them.
        const auto soldiers = State<Msg::S2CGetSoldiers>().Soldiers();
        for (const auto& soldier : soldiers) {
            while (Take(&Msg::C2SSoulSealLvUp::SetSoldierId, soldier->Id())) {
            }
            while (Take(&Msg::C2STakeSoldierTaskReward::SetSoldierId, soldier->Id())) {
            }
            Take(&Msg::C2SUnlockPotential::SetId, soldier->Id());
        }
        SellGear();
    }

    void OpenBoxes() {
        // A copy, because using an item can change the list of items.
        const auto items = State<Msg::S2CGetItems>().Items();
        for (const auto& item : items) {
            const auto* row = ItemConfig::Get(static_cast<int32_t>(item->Id()));
            if (!row || row->type < ItemType::UseToGet || row->type > ItemType::UseToRandom) continue;
            Msg::C2SUseItem use;
            use.SetId(item->Id());
            use.SetNum(item->Num());
            // The part before the first colon is the first choice: "12:34" gives "12". Without a
            // colon, find gives npos and substr keeps the whole text.
            use.SetParam(row->param.substr(0, row->param.find(':')));
            m_client.Ask(use);
        }
        for (const auto& relic : std::vector(State<Msg::S2CGetRelic>().Relics())) {
            Msg::C2SWearRelic wear;
            wear.SetHeroId(m_client.Hero());
            wear.OnlyId() = {relic->OnlyId()};
            m_client.Ask(wear);
        }
    }

    // All that is free, what his city or his line-up lacks most, and what makes him stronger for money that they don't
    // need.
    void Buy() {
        if (!IsOpen(FunctionId::Shop)) return;
        constexpr int32_t wanted[] = {ItemId::Summonings[0], ItemId::StoneOfPromise, ItemId::TalentPoint};
        // What a price lacks most may be bought, but not with what the other or the same price
        // lacks most. With 20% of A and 60% of B for the city, and nothing short for the line-up,
        // he buys A for B but not B for A. Other wanted goods must cost something that neither
        // price contains.
        const auto isWorthIt = [&](int32_t good, int32_t money) {
            const Amounts city = CityPrice(), lineUp = LineUpPrice();
            const bool isLacking = good == Lacks(city) || good == Lacks(lineUp);
            return isLacking ? money != Lacks(city) && money != Lacks(lineUp)
                             : std::ranges::count(wanted, good) && !city.Find(money) && !lineUp.Find(money);
        };
        Each<ShopDataConfig>([&](const ShopConfig& ware) {
            Msg::C2SShopBuy buy;
            buy.SetId(static_cast<uint32_t>(ware.id));
            buy.SetNum(1);
            // Judged again before each piece, since the last one has changed what he has and so
            // what he lacks. Free wares skip the judgement and are taken until the server refuses;
            // those for an advertisement are left out.
            while (!ware.ifAd && (ware.price.empty() || isWorthIt(ware.GetShopItem().first, ware.GetCostItemID()))
                   && m_client.Ask(buy)) {
            }
        });
        Each<SpecialShopDataConfig>([this](const SpecialShopConfig& ware) {
            if (ware.price.empty()) Take(&Msg::C2SFourteenShopBuy::SetConfigId, ware.id);
        });
    }

    void Summon() {
        constexpr std::pair<uint32_t, int32_t> pools[] = {{3, 504}, {2, 507}, {11, 508}};
        // Each pool has its own slip. The count is checked before each request, so he draws only
        // while he has that slip, whatever else the server might accept as payment.
        for (const auto& [pool, slip] : pools) {
            Msg::C2SDrawCards summoning;
            summoning.SetPoolId(pool);
            summoning.SetDrawNum(1);
            while (m_client.Count(slip) && m_client.Ask(summoning)) {
            }
            // Asked for after the draws, so that those of this visit count towards the rewards.
            for (uint32_t reward = 1; reward <= 3; ++reward) {
                Msg::C2STakeDrawCardsReward request;
                request.SetPoolId(pool);
                request.SetTakeId(reward);
                request.SetSelectSSRId(0);
                m_client.Ask(request);
            }
        }
    }

    void Forge() {
        constexpr uint32_t any = 100;
        // Forges with each crystal until the server refuses, and at the end with none, for which 0
        // stands. Materials that all three need thus go first into pieces with a crystal.
        for (const int32_t crystal : {ItemId::GoldCrystal, ItemId::BlueCrystal, 0}) {
            Msg::C2SForgeNewEquip forge;
            forge.SetProfession(any);
            forge.SetPos(any);
            forge.SetItemId(static_cast<uint32_t>(crystal));
            forge.SetLv(m_client.City());
            while (m_client.Ask(forge)) {
            }
        }
    }

    // What nobody wears.
    void SellGear() {
        Msg::C2SSellEquip sell;
        // A piece is unworn when its list of heroes is empty. All of them go into a single
        // request, which is sent even when there are none.
        for (const auto& piece : State<Msg::S2CGetEquipments>().Equips())
            if (piece->HeroIds().empty()) sell.EquipId().push_back(piece->OnlyId());
        m_client.Ask(sell);
    }

    // --- What comes next

    Amounts CityPrice() {
        // The price is empty at the last level of the city, as there is no next row.
        const auto* next = DataConfig::Get<MainLevelDataConfig>().Find(City() + 1, false);
        return next ? next->item : Amounts();
    }
    Amounts LineUpPrice() {
        // The place with the lowest level rises next, so its next row has the price. It is empty
        // once that place has reached the city's level or the table ends. There must be at least
        // one place.
        const auto lowest = static_cast<int32_t>(std::ranges::min(LineUpLevels()));
        const auto* next = DataConfig::GetConfig<AttributeFormationConfig>(lowest + 1, false);
        return next && lowest < City() ? next->item : Amounts();
    }
    // Cut off at 1, so that plenty of one item can't hide the want of another. The count must not
    // be 0.
    double ShareOf(int32_t item, int32_t count) { return std::min(double(m_client.Count(item)) / count, 1.0); }
    // The scarcest item decides: 30 of 40 and 5 of 50 give 0.75 and 0.1, so the share is 0.1. An
    // empty price gives 1, as if it could be paid.
    double Share(const Amounts& price) {
        double share = 1;
        for (const auto& [item, count] : price) share = std::min(share, ShareOf(item, count));
        return share;
    }
    // Gives the item with the smallest share, and the first of them if several are equal; with 30
    // of 40 and 5 of 50 it is the second. When everything is there, or the price is empty, it
    // gives 0.
    int32_t Lacks(const Amounts& price) {
        int32_t lacking = 0;
        double least = 1;
        for (const auto& [item, count] : price)
            if (const double share = ShareOf(item, count); share < least) least = share, lacking = item;
        return lacking;
    }
    // The one that he can have first.
    double ShareOfTalent() {
        const auto& active = State<Msg::S2CLoginInfo>().ActTalentIds();
        const auto isActive = [&](int32_t id) { return std::ranges::count(active, static_cast<uint32_t>(id)) > 0; };
        double most = -1;
        Each<TalentNewDataConfig>([&](const TalentNewConfig& talent) {
            // A talent is within reach if nothing comes before it, or if at least one of those
            // before it is active. With none left, the -1 remains, and Next leaves talents out.
            if (!isActive(talent.id) && (talent.frontId.empty() || std::ranges::any_of(talent.frontId, isActive)))
                most = std::max(most, Share(talent.item));
        });
        return most;
    }
    std::string Next() {
        std::vector<std::string> next;
        const auto add = [&](const char* what, double share) {
            // The percentage is cut off, not rounded: 0.999 becomes 99%, so 100% appears only when
            // the whole price is there.
            next.push_back(Engine::Format("{0} {1}%", what, static_cast<int32_t>(share * 100)));
        };
        if (const Amounts price = CityPrice(); !price.empty()) add("city", Share(price));
        if (const Amounts price = LineUpPrice(); !price.empty()) add("line-up", Share(price));
        if (const double share = ShareOfTalent(); share >= 0) add("talent", share);
        return Engine::Join(next, ", ");
    }

    // Declared first, so it is destroyed last: the server's clock goes back only when the client
    // is gone.
    Clock m_clock;
    const size_t m_visits;
    const int32_t m_goal;
    bool m_isThere = false;
    Client m_client;
    // The seed is drawn when the player is made, so fixed seeds have to be in place before that.
    Engine::Random m_luck{Engine::RandomSeed()};
};

}  // namespace

std::vector<Day> PlayDays(int32_t days, size_t visits) {
    // Time, date and seeds must be fixed before the player is made, because his clock reads the
    // server's time and his luck takes its seed at that moment. They are destroyed after him. With
    // all three fixed, each call begins from the same day and the same luck.
    Engine::Time::Manual stands;
    const Engine::FixedDate monday(Engine::DateTime(2026, 5, 4, 0, 0, 0));
    const Engine::FixedRandomSeeds seeds(1);
    FreePlayer player(visits);
    std::vector<Day> evenings;
    for (int32_t day = 0; day < days; ++day) {
        player.PlayDay(day);
        evenings.push_back(player.Evening(day + 1));
    }
    return evenings;
}

Server::Account EnterFreeAccount(int32_t level, int32_t hero) {
    FreePlayer player(3, level, hero);
    // Plays day after day until he stands before the level. After day 101 without reaching it he
    // gives up with an exception, which also catches a level of 0, since 0 means no goal.
    for (int32_t day = 0; player.PlayDay(day); ++day)
        if (day > 100) throw std::runtime_error("nobody reaches level " + std::to_string(level));
    Enter(player.Who());
    // Returned as a copy, since the account itself goes with the player at the end of this
    // function, when the server's clock is also set back.
    return player.Who().Account();
}

std::string TableOf(const std::vector<Day>& days) {
    std::string table =
        "| day | story | resource levels | bosses | city | line-up | talents | soldiers | their stars | heroes | "
        "legends "
        "worn | of the next price |\n| --- | --- | --- | --- | --- | --- | --- | --- | --- | --- | --- | --- |\n";
    for (const Day& day : days) {
        table += Engine::Format("| {0} | {1} |", day.Number, LevelName(day.Story));
        // The order has to match the heading: day and story come before these nine numbers, and
        // the next price after them, which makes the twelve columns.
        for (const int32_t number : {day.Resources, day.Bosses, day.City, day.LineUp, day.Talents, day.Soldiers,
                                     day.Stars, day.Heroes, day.Gear})
            table += Engine::Format(" {0} |", number);
        table += " " + day.Next + " |\n";
    }
    return table;
}

}  // namespace Bot
