#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Core/Time.h"
#include "game/Tables/Config/Ids.h"

namespace Server {
struct Account;
class Player;
}  // namespace Server

// Whole battles without a window, a server or a wall clock: as fast as the machine can, and the same each time.
namespace Bot {

class Challenger;
class Client;

enum class Kind { Story, Camp, Boss, Royale, Arena };

// How somebody plays: as it is meant; like a newcomer, who walks away from monsters; or not at all.
enum class Manner { Good, New, Still };

struct Battle {
    int32_t Level = 1;  // of the story; the strength of a camp of the trial island, 1 to 9; a row of the boss challenge
    int32_t Growth = 0;  // how many levels the player has passed and made use of: see Account.cpp
    uint32_t Seed = 1;
    Manner Who = Manner::Good;
    int32_t Hero = HeroId::Maren;  // with whom he has begun, and fights
    Kind Is = Kind::Story;
    int32_t Difficulty = 1;  // of the trial island; the tier of a battle royale
    bool IsFree = false;     // by somebody who plays each day, on the day when he has passed that many levels
    double Pictures = 50;    // that his machine draws in a second

    friend bool operator==(const Battle&, const Battle&) = default;
};

struct Outcome {
    bool Ended = false, Won = false;
    float Seconds = 0;    // of the battle
    float Life = 0;       // what is left of the hero's, up to 1
    float LeastLife = 1;  // at the worst moment
    int32_t HeroLevel = 0;
    int32_t Kills = 0;
    int32_t Soldiers = 0, SoldiersLost = 0;  // who came, and who was dead at the end
    float BossSeconds = 0, BossLife = 1;     // how long the last boss has fought, and what is left of his life
    int32_t Place = 0;                       // in a battle royale
    int64_t Damage = 0;                      // to the endless boss
    double RealSeconds = 0;                  // that the machine took
    uint64_t Story = 0;                      // the same for battles that went alike
};

// The running game, from its first scene on. One at a time, within Engine::Application::Run.
class Game {
public:
    static constexpr double FrameTime = 0.02;

    Game();

    void Frame();
    // Throws after so many seconds of the game in vain.
    void Until(const char* what, const std::function<bool()>& condition, double seconds = 60);

    // Begins a battle, plays it with the bot, and takes it down. `watch` sees each frame, and gives up with false.
    // The first battle of a process is the same each time; later ones depend on those before. In the arena his army
    // fights by itself: its mirror image, or with `IsFree` one of those whom the server offers, who knows of his fights
    // before, when the same battle is played again.
    Outcome Play(const Battle& battle, const std::function<bool(float seconds)>& watch = {});

    // Only in a run that draws; the battle goes on as before.
    static void SavePicture(const std::string& file);

private:
    Outcome PlayArena(const Battle& battle, const std::function<bool(float seconds)>& watch);
    Outcome Fight(const std::function<bool(float seconds)>& watch);
    void Leave();
    Engine::Time::Manual m_clock;
    double m_now = 0, m_pictureTime = FrameTime;
    std::shared_ptr<Challenger> m_challenger;  // in the arena
};

// Runs the game without a window, once in a process. With `draws` it can save pictures, and takes
// longer.
void Run(const std::function<void(Game&)>& story, bool draws = false);

// All levels of the story.
std::vector<int32_t> Levels();
// "2-3", as players call it.
std::string LevelName(int32_t level);

// What is there between two battles. It must not grow.
struct Remains {
    size_t Bytes = 0, Tasks = 0, Components = 0, Entities = 0;
};
Remains LeftBehind();

// Seconds of processor time for each frame of a minute with so many more monsters who think, and 500 shots among them.
std::vector<double> MeasureFullBattle(Game& game, int monsters);

// Makes the account of this client one that has grown so far, as the server would tell it, with
// whoever came with its summoning slips if it `summons`. `more` gets it before that.
Server::Account EnterAccount(int32_t growth, int32_t level, bool summons,
                             const std::function<void(Server::Player&)>& more = {}, int32_t hero = HeroId::Maren);
// Makes it that of somebody who plays each day and pays nothing, when he first comes to a level of the story.
Server::Account EnterFreeAccount(int32_t level, int32_t hero);
// Tells this game what the client has.
void Enter(Client& client);
// Attacks a camp of the trial island, with the army that a run has by then.
void AttackCamp(const Battle& battle);
void AttackBoss(const Battle& battle);
// Matches the player, who has come to that tier, with seven others, and plays the server while this lives.
std::shared_ptr<void> JoinRoyale(const Server::Account& account, int32_t tier);

}  // namespace Bot
