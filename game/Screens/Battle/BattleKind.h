#pragma once

#include <optional>

#include "engine/Core/Task.h"
#include "engine/Core/Value.h"
#include "game/Account/State/GameEndMode.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace Msg {
class Item;
}  // namespace Msg

class MapConfig;

namespace VK_UI {

struct BattleEnding {
    GameEndMode Mode = GameEndMode::HeroDead;
    std::optional<int64_t> Damage = {};  // that the boss has taken, where that counts

    bool IsVictory() const { return Mode == GameEndMode::Victory; }
};

// What the server gives for a battle.
struct BattleRewards {
    std::vector<std::shared_ptr<Msg::Item>> First, Others;  // for a first victory; each time
    const char* News = nullptr;                             // a form that tells what else it has changed
};

// What has become of a battle, from the moment when it is decided. The answer may come long before the player sees the
// result, and changes the account: what the result asks of that as it was before stands here.
struct BattleVerdict {
    bool IsFirstVictory = false;  // on this level
    double PatienceEnds = 0;      // in real time: from then on the player waits for the answer no more
    Engine::Task<std::shared_ptr<BattleRewards>> Answer;  // null without one
};

// A kind of battle, from its beginning to the way back. Each is a row in the folder of its feature:
//
//     [[maybe_unused]] const bool s_known = BattleKind::Add(
//         {.Type = MapType::Trial, .Screen = "TrialBattleUIform", .MakesUnits = true, .Back = "TrialMapUIForm"});
//
// A step that a row leaves out doesn't happen, or happens as in the levels of the story.
struct BattleKind {
    using Step = void (*)(const MapConfig& map);

    MapType Type = MapType::MainLevel;

    // --- It begins. Enter leads there.
    Engine::Task<> (*Story)() = nullptr;  // before all else
    Step Prepare = nullptr;               // when the ground is there; the music plays
    const char* Screen = "BattleUIform";  // a BattleForm
    Engine::Value (*ScreenData)(const MapConfig& map) = nullptr;
    Step Fill = nullptr;      // the screen is open
    Step Ready = nullptr;     // it has all that it shows
    bool HasPause = false;    // a second passes
    Step Begin = nullptr;     // the player sees the field, and the clock runs
    bool MakesUnits = false;  // the screen makes both sides, and starts the clock itself
    bool HasBonuses = false;  // units have the bonuses that were chosen for this battle

    // --- It ends. Its screen calls End, and so does the death of its last boss; the pause calls GiveUp.
    void (*BossFell)(int64_t damage) = nullptr;  // the last one; in place of a victory
    bool CountsDamage = false;                   // to a boss, so that even the end of the time is a victory
    // Tells the server, as soon as the battle is decided or given up: the player may close the game in the next moment.
    // Null without an answer. Only with a report do the cards of luck that he has taken count for the temple.
    Engine::FreeTask<std::shared_ptr<BattleRewards>> (*Report)(const BattleEnding& ending) = nullptr;
    Engine::FreeTask<> (*Epilogue)() = nullptr;  // between a first victory and its result
    // A result of its own, opened with the GameEndMode. It shows what the server has answered: without that, the plain
    // one opens.
    const char* Result = nullptr;
    const char* LeaveQuestion = "42";         // a key of the text table
    Engine::FreeTask<> (*Leave)() = nullptr;  // the player has given up, in place of the way to the lobby
    const char* Back = "";                    // the screen that opens again in the lobby

    static bool Add(const BattleKind& kind);
    static const BattleKind& Of(MapType type);
    static const BattleKind& Current();  // of the battle under way, or to come

    // Into a battle; what only this kind knows of it stands in InGamingData by now.
    static void Enter(MapType type, int32_t map);
    // The server hears of the end, once: all later calls get the same verdict. Whoever lets the player see the last
    // blow before the result calls this first, and End then.
    static std::shared_ptr<const BattleVerdict> Decide(const BattleEnding& ending);
    // Decides it and shows the result, unless the player has left meanwhile. Whoever calls has set the state of the
    // battle.
    static Engine::FreeTask<> End(BattleEnding ending);
    static void GiveUp();
    // Its scene is left, or the program ends: the log tells of a battle that nothing has decided.
    static void BreakOff();
    // Whether the server has answered, once it has or the player has waited long enough. The report goes on without
    // him.
    static Engine::Task<bool> IsAnswered(std::shared_ptr<const BattleVerdict> verdict);
};

}  // namespace VK_UI
