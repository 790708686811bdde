// Plays the levels of the story with a bot, each battle in a process of its own, and prints how it went.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <deque>
#include <numeric>
#include <thread>

#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"
#include "engine/Jobs/Jobs.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "tests/bot/Battles.h"
#include "tests/bot/Days.h"

namespace {

constexpr const char* Help = R"(./test --levels [SWITCH...] [LEVEL...]   all levels without a number
  --growth N    what the player has made of his account: 0 has just begun, and N has passed as many levels (--growth -1:
                as many as lead to each level)
  --free 1      instead, what somebody has made of it who plays each day and pays nothing, when he has passed as many
  --seeds N     so many battles of each, all different
  --new 1       by somebody who has never played, and walks away from monsters; with --still 1 by one who stands still
  --again N     so many in one process, and what is left behind after each
  --workers N   threads of a battle; it must make no difference
  --speed N     instead, the mean and the slowest frame of a crowded minute, in milliseconds of processor time, at best
                of N times; with --monsters N as many of them, and none of 500 shots without any
  --island N    instead, camps of the trial island of that difficulty, by their strength, 1 to 9
  --bosses 1    instead, the bosses of the challenge, 1 to 3, or 4: that is the endless one, and the end is what he has
                lost; with --royale N a match of the battle royale in that tier, 1 to 4, and with --arena 1 a fight of
                his army against its mirror image, which should win half of them, and with --free 1 against one of those
                whom he is offered; --again 30 lets him fight so many of them, one after the other
  --table N     who wins what, of N battles each; with levels of the story only these
  --heroes N    how many of N battles somebody wins with each of the heroes whom one can begin with; --hero 10002
                plays any of these battles with that one
  --days N      instead, how far somebody comes in so many days who pays nothing, and comes three times a day or
                as --visits N says
  --picture N   gives up after so many seconds, and leaves a picture of that moment, battle-LEVEL-N.png
)";

// The numbers of the command line. Zero mostly means that a switch wasn't given. Growth starts at
// -1 because 0 is a real growth, that of a new account; Wanted replaces a negative one by
// UsualGrowth.
struct Wishes {
    int32_t Growth = -1, Seeds = 1, New = 0, Still = 0, Again = 0, Workers = 1, Picture = 0, Speed = 0, Island = 0,
            Bosses = 0, Royale = 0, Arena = 0, Table = 0, Monsters = 1000, Days = 0, Visits = 3, Free = 0,
            Hero = HeroId::Maren, Heroes = 0;
    std::vector<int32_t> Levels;
};

// Switches and levels may come in any order. A known switch takes the argument after it as its
// number, and a bare number is a level: "--seeds 3 12" means level 12 with three seeds.
Wishes Read(int argc, char** argv) {
    Wishes wishes;
    const std::pair<std::string_view, int32_t*> switches[] = {
        {"--growth", &wishes.Growth}, {"--seeds", &wishes.Seeds},     {"--new", &wishes.New},
        {"--again", &wishes.Again},   {"--workers", &wishes.Workers}, {"--picture", &wishes.Picture},
        {"--island", &wishes.Island}, {"--speed", &wishes.Speed},     {"--monsters", &wishes.Monsters},
        {"--still", &wishes.Still},   {"--bosses", &wishes.Bosses},   {"--royale", &wishes.Royale},
        {"--table", &wishes.Table},   {"--arena", &wishes.Arena},     {"--days", &wishes.Days},
        {"--visits", &wishes.Visits}, {"--free", &wishes.Free},       {"--hero", &wishes.Hero},
        {"--heroes", &wishes.Heroes}};
    for (int i = 1; i < argc; ++i) {
        const auto known = std::ranges::find(switches, argv[i], &std::pair<std::string_view, int32_t*>::first);
        // Here i moves on to the number of the switch, so that the loop doesn't take it for a
        // level as well. An unknown switch is parsed as a number, fails and leads to the help; so
        // does --help, but with status 0 in place of 2.
        const auto number = Engine::Parse<int32_t>(known == std::end(switches) ? argv[i]
                                                   : i + 1 < argc              ? argv[++i]
                                                                               : "");
        if (!number) {
            std::fputs(Help, stderr);
            std::exit(std::string_view(argv[i]) == "--help" ? 0 : 2);
        }
        // Both branches must be void, as push_back returns nothing; hence the cast around the
        // assignment.
        known == std::end(switches) ? wishes.Levels.push_back(*number) : void(*known->second = *number);
    }
    return wishes;
}

// One row of the table whose headings main prints, so the widths here and the words there have to
// be changed together.
std::string Line(const Bot::Battle& battle, const Bot::Outcome& o) {
    char line[200];
    // A place goes before damage, and damage before the plain result: whoever has a place is shown
    // with it even if he has won.
    const std::string end = o.Place    ? "place " + std::to_string(o.Place)
                            : o.Damage ? std::to_string(o.Damage)
                            : o.Won    ? "won"
                                       : "lost";
    // Life is a fraction and is shown in percent, 0.5 as 50%. Whatever goes beyond 199 characters
    // is cut off, and the line break would go with it.
    std::snprintf(
        line, sizeof(line), "%5d %6d %4u  %-7s %4.0f %4.0f%% %5.0f%% %5d %6d %8d %5d %3.0f%% %3.0f   %5.1f  %016lx\n",
        battle.Level, battle.Growth, battle.Seed, end.c_str(), o.Seconds, o.Life * 100, o.LeastLife * 100, o.HeroLevel,
        o.Kills, o.Soldiers, o.SoldiersLost, o.BossLife * 100, o.BossSeconds, o.RealSeconds, o.Story);
    return line;
}

// A process that plays, and the end of a pipe that tells of it.
struct Child {
    pid_t Process;
    // Show closes this and waits for the process, so a Child has to be given to Show exactly once.
    FILE* Result;
};

// Forks, and runs play in the child with a function that sends a line to the parent. The parent
// returns at once with the reading end; the child never returns from here, or it would go on with
// the parent's work.
template <class F>
Child Start(F&& play) {
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("no pipe");
    std::fflush(stdout);  // or the child would write it again
    const pid_t process = fork();
    if (process != 0) {
        // Each side closes the end it doesn't use. If the parent kept the writing end open, Show
        // would never see the end of the lines and would wait forever.
        close(ends[1]);
        return {process, fdopen(ends[0], "r")};
    }
    close(ends[0]);
    FILE* const result = fdopen(ends[1], "w");
    // The log stays in the game's folder.
    if (!std::freopen("/dev/null", "w", stdout) || !std::freopen("/dev/null", "w", stderr)) std::_Exit(1);
    try {
        play([&](const std::string& line) {
            std::fputs(line.c_str(), result);
            // Flushed line by line, so that the parent can show a row while later battles still
            // run, and rows already told survive a crash.
            std::fflush(result);
        });
    } catch (const std::exception& error) {
        std::fprintf(result, "%s\n", error.what());
    }
    std::fclose(result);
    // _Exit skips the exit handlers and static destructors that the child has inherited from the
    // parent. It need not write out buffers either, so the pipe has to be closed before.
    std::_Exit(0);
}

// Reads to the end of the pipe first and waits for the process after that. The other way round, a
// child with more to tell than the pipe holds would block in writing, while the parent waited for
// its end.
bool Show(const Child& child) {
    char line[300];
    while (std::fgets(line, sizeof(line), child.Result)) std::fputs(line, stdout), std::fflush(stdout);
    std::fclose(child.Result);
    int status = 0;
    waitpid(child.Process, &status, 0);
    // This is the raw status of waitpid, not the exit code: on Linux an exit with 1 shows as 256,
    // and a kill by signal 9 as 9.
    if (status != 0) std::printf("ended with status %d\n", status);
    return status == 0;
}

// The battle repeats, so that whatever a frame took longer than at its best was the rest of the machine.
int ShowSpeed(int32_t times, int32_t workers, int32_t monsters) {
    Engine::Jobs::SetWorkers(workers);
    // The least time of each frame over all runs, by its index. Runs of 5, 9 and 7, 6 milliseconds
    // leave 5, 6, which is printed as a mean of 5.5 and a slowest frame of 6.
    std::vector<double> best;
    for (; times > 0; --times) {
        const Child child = Start([monsters](const auto& tell) {
            Bot::Run([&](Bot::Game& game) {
                for (const double seconds : Bot::MeasureFullBattle(game, monsters))
                    tell(Engine::Format("{0}\n", seconds * 1000));
            });
        });
        double milliseconds = 0;
        // Stops at the end of the pipe or at the first text that is no number. Show gets what is
        // left, and has to be called in any case to end the child properly.
        for (size_t frame = 0; std::fscanf(child.Result, "%lf", &milliseconds) == 1; ++frame)
            if (frame < best.size())
                best[frame] = std::min(best[frame], milliseconds);
            else
                best.push_back(milliseconds);
        if (!Show(child)) return 1;
    }
    // Without a single frame the mean would divide by zero, and the maximum of an empty range is
    // undefined.
    if (best.empty()) return 1;
    std::printf("%.3f %.3f\n", std::accumulate(best.begin(), best.end(), 0.0) / static_cast<double>(best.size()),
                std::ranges::max(best));
    return 0;
}

// What is played when no level is named. For the kinds without a table lookup in CheckLevel it is
// also the list of what may be named.
std::vector<int32_t> LevelsOf(Bot::Kind kind) {
    switch (kind) {
        case Bot::Kind::Camp: return {1, 2, 3, 4, 5, 6, 7, 8, 9};
        case Bot::Kind::Boss: return {1, 2, 3};
        case Bot::Kind::Royale:
        case Bot::Kind::Arena: return {1};
        default: return Bot::Levels();
    }
}

// Ends the program where there is no such level.
void CheckLevel(Bot::Kind kind, int32_t level) {
    const std::vector<int32_t> levels = LevelsOf(kind);
    // Bosses and resource levels are looked up in their config tables, so that one can name some
    // which LevelsOf doesn't list. A resource level counts only as part of the story. All callers
    // check before they start a child, so the exit ends the whole program.
    const bool isResource = kind == Bot::Kind::Story && MapIds::Collect.Has(level);
    const bool isBoss = kind == Bot::Kind::Boss;
    if (isResource ? DataConfig::GetConfig<MapCollectConfig>(level, false) != nullptr
        : isBoss   ? DataConfig::GetConfig<BossChallengeConfig>(level, false) != nullptr
                   : std::ranges::find(levels, level) != levels.end())
        return;
    std::fprintf(stderr, "There is no level %d.\n", level);
    std::exit(2);
}

std::string NameOf(Bot::Kind kind, int32_t level) {
    if (kind == Bot::Kind::Royale) return "battle royale";
    if (kind == Bot::Kind::Boss) return Engine::Format("boss {0}", level);
    return Bot::LevelName(level);
}

// Who plays it has passed the levels before. Others open with levels, and get harder with more of them.
int32_t UsualGrowth(const Bot::Battle& battle) {
    switch (battle.Is) {
        // Whole numbers, multiplied before they are divided: difficulties 1 to 5 give 6, 7, 9, 10
        // and 12. With 3 / 2 worked out first, the last would be 10.
        case Bot::Kind::Camp: return 6 + (battle.Difficulty - 1) * 3 / 2;
        // Bosses 1, 2 and 3 are met with 5, 8 and 11 levels passed.
        case Bot::Kind::Boss: return 2 + 3 * battle.Level;
        case Bot::Kind::Royale: return battle.Difficulty == 1 ? 6 : Bot::Levels().back();
        case Bot::Kind::Arena: return 6;
        default:
            // A resource level names the story level that it goes with. For the others it is the
            // one before, so level 1 is played with growth 0.
            return MapIds::Collect.Has(battle.Level) ? MapCollectConfig::Get(battle.Level)->level : battle.Level - 1;
    }
}

// Each in a process of its own, and so many at once that the machine stays usable.
template <class F, class G>
void PlayAll(const std::vector<Bot::Battle>& battles, const F& play, const G& take) {
    // Half of the hardware threads, 4 of 8. The count may be 0 where it isn't known, and half of 1
    // is 0 too; without the lower bound no child would start, and front() would be called on an
    // empty queue.
    const size_t most = std::max(std::thread::hardware_concurrency() / 2, 1u);
    std::deque<Child> children;
    size_t taken = 0;
    // Results are taken in the order of the battles, not in the order in which they end. The
    // oldest child is waited for, and one that ends early keeps its slot until its turn, so the
    // rows always come out in the same order.
    for (size_t begun = 0; taken < battles.size();) {
        // The lambda runs in the child, which has its own copy of memory since the fork. So it may
        // hold begun by reference, although the parent counts on.
        for (; begun < battles.size() && children.size() < most; ++begun)
            children.push_back(Start([&](const auto& tell) { play(battles[begun], tell); }));
        take(battles[taken++], children.front());
        children.pop_front();
    }
}

// The battles of the plain run, level by level and seed by seed: levels 3 and 5 with two seeds
// make four battles, those of level 3 first.
std::vector<Bot::Battle> Wanted(const Wishes& wishes) {
    using Bot::Kind, Bot::Manner;
    // Where switches contradict each other the first in a chain wins: still before new, and island
    // before bosses, royale and arena. The numbers of --island and --royale choose the kind and
    // are its difficulty at the same time; other kinds get 1.
    Bot::Battle battle{.Who = wishes.Still ? Manner::Still
                              : wishes.New ? Manner::New
                                           : Manner::Good,
                       .Hero = wishes.Hero,
                       .Is = wishes.Island   ? Kind::Camp
                             : wishes.Bosses ? Kind::Boss
                             : wishes.Royale ? Kind::Royale
                             : wishes.Arena  ? Kind::Arena
                                             : Kind::Story,
                       .Difficulty = std::max({wishes.Island, wishes.Royale, 1}),
                       .IsFree = wishes.Free != 0};
    std::vector<int32_t> levels = wishes.Levels;
    if (levels.empty()) levels = LevelsOf(battle.Is);
    for (const int32_t level : levels) CheckLevel(battle.Is, level);
    std::vector<Bot::Battle> battles;
    for (const int32_t level : levels)
        for (int32_t seed = 1; seed <= wishes.Seeds; ++seed) {
            battle.Level = level;
            battle.Seed = static_cast<uint32_t>(seed);
            // Has to come after the level is set, because UsualGrowth reads it from the battle.
            battle.Growth = wishes.Growth < 0 ? UsualGrowth(battle) : wishes.Growth;
            battles.push_back(battle);
        }
    return battles;
}

struct Sum {
    int32_t Won = 0, Soldiers = 0;
};

// Of so many battles like this one.
Sum PlayOften(Bot::Battle battle, int32_t times) {
    // The caller's growth is overwritten. Seeds count from 1 in each call, so two cells of a table
    // with the same number of battles are fought with the same seeds.
    battle.Growth = UsualGrowth(battle);
    std::vector<Bot::Battle> battles(static_cast<size_t>(times), battle);
    for (size_t i = 0; i < battles.size(); ++i) battles[i].Seed = static_cast<uint32_t>(i + 1);
    Sum sum;
    PlayAll(
        battles,
        [](const Bot::Battle& one, const auto& tell) {
            Bot::Run([&](Bot::Game& game) {
                const Bot::Outcome outcome = game.Play(one);
                // The numbers are read back with fscanf below, so the two formats have to agree.
                tell(Engine::Format("{0} {1}\n", int32_t(outcome.Won), outcome.Soldiers));
            });
        },
        [&sum](const Bot::Battle&, const Child& child) {
            Sum one;
            // The blank at the end of the format swallows the line break, so that after a good
            // battle Show has nothing left to print.
            const bool good = std::fscanf(child.Result, "%d %d ", &one.Won, &one.Soldiers) == 2;
            // Show stands first, so that the rest of the child's output is seen even when the
            // numbers were missing. A single failed battle ends the program, since a sum without
            // it would mislead.
            if (!Show(child) || !good) std::exit(1);
            sum = {sum.Won + one.Won, sum.Soldiers + one.Soldiers};
        });
    return sum;
}

// The levels are checked before the heading is printed, so that a wrong one leaves no half table.
// The heroes in the loop must keep the order of the heading.
int ShowHeroes(const std::vector<int32_t>& levels, int32_t times) {
    for (const int32_t level : levels) CheckLevel(Bot::Kind::Story, level);
    std::puts("| | Maren | Oskar | Ilva | Dunstan |\n| --- | --- | --- | --- | --- |");
    for (const int32_t level : levels) {
        std::printf("| %s |", Bot::LevelName(level).c_str());
        for (const int32_t hero : {HeroId::Maren, HeroId::Oskar, HeroId::Ilva, HeroId::Dunstan})
            std::printf(" %d |", PlayOften({.Level = level, .Hero = hero}, times).Won);
        std::puts("");
    }
    return 0;
}

// The last story level that ShowTable plays without IsFree: 6 is played without it, 7 with it.
constexpr int32_t FirstChapter = 6;

// In the words of docs/battle.md. With `levels` only these, of the story.
int ShowTable(int32_t times, int32_t hero, const std::vector<int32_t>& levels) {
    using Bot::Kind, Bot::Manner;
    const auto play = [times, hero](Bot::Battle battle) {
        battle.Hero = hero;
        return PlayOften(battle, times);
    };
    std::puts("| | as meant | his soldiers | walks away | stands still |\n| --- | --- | --- | --- | --- |");
    for (const int32_t level : levels) CheckLevel(Kind::Story, level);
    for (const Kind kind : {Kind::Story, Kind::Boss, Kind::Royale}) {
        // With levels named, this returns when the turn of the bosses comes, so the table of
        // islands below is left out too.
        if (kind != Kind::Story && !levels.empty()) return 0;
        for (const int32_t level : levels.empty() ? LevelsOf(kind) : levels) {
            // Chapter one comes in an evening; whatever opens later, people come to with the account of days.
            const bool isFree = kind != Kind::Story || level > FirstChapter;
            const Sum good = play({.Level = level, .Is = kind, .IsFree = isFree});
            // The mean number of soldiers is rounded down: 25 in 10 battles are shown as 2. The
            // wins stay a sum, so they are to be read against the number of battles.
            std::printf("| %s | %d | %d |", NameOf(kind, level).c_str(), good.Won, good.Soldiers / times);
            for (const Manner who : {Manner::New, Manner::Still})
                std::printf(" %d |", play({.Level = level, .Who = who, .Is = kind, .IsFree = isFree}).Won);
            std::puts("");
        }
    }
    std::puts(
        "\n| island | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 |\n"
        "| --- | --- | --- | --- | --- | --- | --- | --- | --- | --- |");
    constexpr int32_t hardest = 5;
    for (int32_t difficulty = 1; difficulty <= hardest; ++difficulty) {
        std::printf("| difficulty %d |", difficulty);
        for (const int32_t camp : LevelsOf(Kind::Camp))
            std::printf(" %d |", play({.Level = camp, .Is = Kind::Camp, .Difficulty = difficulty, .IsFree = true}).Won);
        std::puts("");
    }
    return 0;
}

}  // namespace

int main(int argc, char** argv) {
    const Wishes wishes = Read(argc, argv);
    for (const std::string& table : DataConfig::Names()) DataConfig::Find(table);  // here one sees which rows are wrong
    // Days, speed, table and heroes each replace the plain run, and the first one set in this
    // order wins. fputs returns a negative number when it fails, so the comparison makes an exit
    // status of it: 1 for failure, otherwise 0.
    if (wishes.Days)
        return std::fputs(Bot::TableOf(Bot::PlayDays(wishes.Days, static_cast<size_t>(wishes.Visits))).c_str(), stdout)
               < 0;
    if (wishes.Speed) return ShowSpeed(wishes.Speed, wishes.Workers, wishes.Monsters);
    if (wishes.Table) return ShowTable(wishes.Table, wishes.Hero, wishes.Levels);
    if (wishes.Heroes)
        return ShowHeroes(wishes.Levels.empty() ? LevelsOf(Bot::Kind::Story) : wishes.Levels, wishes.Heroes);
    const auto play = [&](const Bot::Battle& battle, const auto& tell) {
        // PlayAll calls this in the child, so the workers are set there, after the fork.
        Engine::Jobs::SetWorkers(wishes.Workers);
        if (wishes.Workers > 1) Engine::Jobs::SetLeastShared({});
        Bot::Run(
            [&](Bot::Game& game) {
                // Returns true until the time of the picture is reached. With --picture 30, the
                // first call at 30 seconds or later in level 7 saves battle-7-30.png and returns
                // false.
                const auto watch = [&](float seconds) {
                    if (!wishes.Picture || seconds < static_cast<float>(wishes.Picture)) return true;
                    Bot::Game::SavePicture(Engine::Format("battle-{0}-{1}.png", battle.Level, wishes.Picture));
                    return false;
                };
                if (!wishes.Again) tell(Line(battle, game.Play(battle, watch)));
                // These battles share one process and one game, so that a number which grows from
                // row to row shows what a battle leaves behind.
                for (int i = 0; i < wishes.Again; ++i) {
                    const Bot::Outcome outcome = game.Play(battle);
                    const auto [bytes, tasks, components, entities] = Bot::LeftBehind();
                    tell(Line(battle, outcome)
                         + Engine::Format("      {0} kB, {1} tasks, {2} components, {3} entities\n", bytes / 1024,
                                          tasks, components, entities));
                }
            },
            wishes.Picture > 0);
    };
    std::puts("level growth seed  end     time  life least level  kills soldiers  lost boss for  seconds  story");
    std::fflush(stdout);
    bool good = true;
    // Show has to stand before good: the other way round, one failed battle would keep the later
    // children from being read and waited for.
    PlayAll(Wanted(wishes), play, [&](const Bot::Battle&, const Child& child) { good = Show(child) && good; });
    return good ? 0 : 1;
}
