/*
 * Plays whole battles in the real game without a window, and measures how they went. Run starts
 * the application and hands a Game to the caller. Play seeds the dice, fixes the date, makes an
 * account, enters the battle and runs it frame by frame until it is decided, the watcher stops it
 * or it takes too long. Arena battles take a path of their own through PlayArena and Fight, where
 * the armies pass through the shared InGamingData::mArenaStarBattleData, which must be filled
 * before Fight. Both paths end in Leave, so that the next battle begins from the first scene.
 */
#include "tests/bot/Battles.h"

#include <malloc.h>

#include <chrono>

#include "engine/App/Application.h"
#include "engine/App/Loop.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Date.h"
#include "engine/Core/Format.h"
#include "engine/Core/Random.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Files/Folders.h"
#include "engine/Jobs/Jobs.h"
#include "engine/Render/Window.h"
#include "engine/Scene/Frame.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Screens/Arena/ArenaTools.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Battle/EnterBattle.h"
#include "game/Screens/BattleRoyale/Room/VarnokMatchUIForm.h"
#include "game/Screens/BattleRoyale/Room/VarnokVSUIForm.h"
#include "game/Screens/FormTemplates.h"
#include "game/Screens/Levels/LevelStart.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Startup/PictureStyles.h"
#include "game/Startup/Scenes/SceneState.h"
#include "game/Startup/StartupSteps.h"
#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Messages/AreaPlayerInfo.h"
#include "game/Tables/Messages/ArenaEquals.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/AttributeInfo.h"
#include "game/Tables/Messages/C2SApplyAreaInfo.h"
#include "game/Tables/Messages/C2SAreaBattleEnd.h"
#include "game/Tables/Messages/C2SAreaSetLineup.h"
#include "game/Tables/Messages/C2SAreaStartBattle.h"
#include "game/Tables/Messages/ChickenSettlement.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Messages/S2CApplyAreaRecordInfo.h"
#include "game/Tables/Messages/S2CAreaStartBattle.h"
#include "game/Tables/Messages/S2CBarrierBattleStart.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"
#include "server/Accounts.h"
#include "server/Answer.h"
#include "server/Arena.h"
#include "server/Society.h"
#include "tests/bot/Player.h"

namespace Bot {
namespace {

using namespace Varnok;
using VK_Base::InGamingData;

// Between 0 and 1. Damage can push the health below 0, which counts as 0, and a missing limit
// gives 0 instead of a division by zero.
float Life() {
    const auto health = PlayerSelfDatabase::GetPlayerComponentData<HealthComponent>();
    return health.limit() > 0 ? float(std::max(health.current, 0)) / float(health.limit()) : 0;
}

void LookAtBoss(Outcome& outcome) {
    static const Engine::Query bosses = Engine::All<VK_Base::FinalBossComponent, HealthComponent>();
    EntityWorldManager::World().Each(bosses, [&](const HealthComponent& health) {
        outcome.BossLife = float(std::max(health.current, 0)) / float(health.limit());
        // Time counts from the first damage: a boss with full health adds nothing, so the way to
        // him is left out.
        if (outcome.BossLife < 1) outcome.BossSeconds += static_cast<float>(Game::FrameTime);
    });
}

// Where everybody is, and how he does.
void Tell(uint64_t& story) {
    static const Engine::Query units = Engine::All<HealthComponent, Engine::LocalTransform>();
    // A running hash, XOR and then multiply, over the bits of each value. The smallest change of a
    // place or of health, and also another order of the units, gives another story, so two runs
    // can be compared by one number.
    const auto add = [&](auto value) { story = (story ^ std::bit_cast<uint32_t>(value)) * 0x100000001b3; };
    EntityWorldManager::World().Each(units, [&](const HealthComponent& health, const Engine::LocalTransform& place) {
        add(health.current);
        add(place.Position.x);
        add(place.Position.y);
    });
}

// An attacker's army looks to the right.
std::shared_ptr<Msg::ArenaLineupInfo> Mirrored(const Msg::ArenaLineupInfo& defence) {
    const auto units = ArenaLineup::From(defence.HeroAndSoldierIds());
    auto army = std::make_shared<Msg::ArenaLineupInfo>(defence);
    // Turns each row around and leaves it in its row. With three columns, place 3 would take from
    // 3 + 2 - 0 = 5, place 4 from 4 + 2 - 2 = 4, and place 5 from 5 + 2 - 4 = 3.
    for (size_t i = 0; i < units.size(); ++i)
        army->HeroAndSoldierIds()[i] = uint32_t(units[i + ArenaLineup::Columns - 1 - 2 * (i % ArenaLineup::Columns)]);
    return army;
}

}  // namespace

// Somebody who fights those whom the arena offers him, one after the other. As most people do, he has never thought
// about his defence.
class Challenger {
public:
    // He stands before the level after his growth, but not beyond the last one: with a growth of
    // 10 that is level 11.
    explicit Challenger(const Battle& first)
        : First(first),
          m_account(m_accounts.Add("bot") = EnterFreeAccount(std::min(first.Growth + 1, Levels().back()), first.Hero)) {
        m_account.State.erase(std::string(Msg::ArenaEquals::Descriptor().Name));  // dice have decided his fights
    }
    const Battle First;
    uint32_t Fights = 0;

    // Goes through the server's steps in their order: see who is offered, set the attacking army,
    // start the fight. Then both armies and the enemy's attributes go into the battle's data,
    // where Fight reads them. Report has to follow once the fight is over.
    void Meet(uint32_t opponent) {
        const auto arena =
            std::static_pointer_cast<Msg::S2CApplyAreaInfo>(Server::Answer::To(m_player, Msg::C2SApplyAreaInfo()));
        const auto& offered = arena->PlayerInfos();
        Msg::C2SAreaSetLineup army;
        army.Lineups() = {Mirrored(*Server::Arena::FirstLineup(m_player))};
        const auto units = ArenaLineup::From(army.Lineups().front()->HeroAndSoldierIds());
        army.Lineups().front()->SetFight(VK_UI::ArenaTools::PowerOf(units));
        army.SetIsAttack(true);
        Server::Answer::To(m_player, army);
        // Each fight brings its own ticket, so a long row of them doesn't end for want of tickets.
        m_player.ChangeItem(ItemId::ArenaTicket, 1);

        Msg::C2SAreaStartBattle start;
        // Wraps around the list: with five offered, number 7 is the one at index 2.
        start.SetTargetRoleId(offered.at(opponent % offered.size())->RoleId());
        const auto reply = std::static_pointer_cast<Msg::S2CAreaStartBattle>(Server::Answer::To(m_player, start));
        auto& fight = InGamingData::mArenaStarBattleData;
        fight.selfTeamInfo = army.Lineups();
        fight.arenaRobotLineupInfo = reply->TargetLineups();
        fight.enemyAtts = reply->Attributes();
    }
    void Report(bool hasWon) {
        Msg::C2SAreaBattleEnd end;
        end.IsVictory() = {hasWon};
        Server::Answer::To(m_player, end);
        // Moves the seed and the choice of opponent in PlayArena, so the next fight is a different
        // one.
        ++Fights;
    }

private:
    Server::Accounts m_accounts{{}};
    // Members are made in this order: the accounts, then the bot's account, filled by the
    // constructor's list, and only then the society and the player who refers to it. Another order
    // would use what doesn't exist yet.
    Server::Account& m_account;
    Server::Society m_all{m_accounts};
    Server::Player& m_player = m_all.Of(m_account);
};

Game::Game() {
    StartupSteps::FirstState = SceneStateID::First;
    Engine::Assets::LoadSceneNow("Start");
    Until("the game", [] { return GameManager::IsCurrentScene(SceneStateID::First); });
}

void Game::Frame() {
    // Time is moved by hand, by one picture's worth, so a battle runs as fast as the computer can,
    // and a slow computer doesn't change it.
    m_clock.Advance(m_pictureTime);
    m_now += m_pictureTime;
    Engine::RunPicture();
    VK_UI::VKUIManager::CloseUI<VK_UI::StoryUIForm>();  // it has read them all
}

void Game::Until(const char* what, const std::function<bool()>& condition, double seconds) {
    // The limit is in the game's time, not in real time: at 50 pictures a second, ten seconds are
    // 500 frames. The condition is tested before each frame, so none runs when it holds already.
    for (const double end = m_now + seconds; !condition(); Frame())
        if (m_now > end) throw std::runtime_error(std::string("waits in vain for ") + what);
}

void Game::SavePicture(const std::string& file) {
    Engine::Application::Window()->SetSize({1280, 720});
    NetworkBytesMessageManager::GiveUp();  // or the picture would show that it waits for a server
    for (int i = 0; i < 2; ++i) Engine::Frame::Run();
    Engine::Application::Window()->SavePng(file);
}

Outcome Game::Play(const Battle& battle, const std::function<bool(float)>& watch) {
    // Stands before the arena branches off, since Frame uses it there too.
    m_pictureTime = 1 / battle.Pictures;
    if (battle.Is == Kind::Arena) return PlayArena(battle, watch);
    const auto began = std::chrono::steady_clock::now();
    // The dice are seeded before the account is made, because its summoning already rolls them.
    // The same battle should then give the same account and the same story.
    Engine::SharedRandom().Seed(battle.Seed);
    Engine::SharedSphereRandom().Seed(battle.Seed);
    constexpr uint32_t apart = 10'007;  // they count up: neighbours would find nearly the same equipment
    const Engine::FixedRandomSeeds seeds(battle.Seed * apart);
    // Held until the function returns, so that what depends on the date is the same whenever this
    // runs.
    const Engine::FixedDate today(Engine::DateTime(2026, 5, 5, 12, 0, 0));
    Server::Account account =
        EnterAccount(battle.Growth, battle.Is == Kind::Story && MapIds::Story.Has(battle.Level) ? battle.Level : 1,
                     true, {}, battle.Hero);
    const bool isStory = battle.Is == Kind::Story && MapIds::Story.Has(battle.Level);
    // Replaces the account made above. Outside the story the level follows from the growth, again
    // no further than the last one.
    if (battle.IsFree)
        account = EnterFreeAccount(isStory ? battle.Level : std::min(battle.Growth + 1, Levels().back()), battle.Hero);
    // Keeps whatever JoinRoyale answers alive until the battle has been left; it stays null for
    // the other kinds.
    std::shared_ptr<void> server;
    switch (battle.Is) {
        case Kind::Camp: AttackCamp(battle); break;
        case Kind::Boss: AttackBoss(battle); break;
        case Kind::Royale: server = JoinRoyale(account, battle.Difficulty); break;
        default:  // the story
            if (MapIds::Collect.Has(battle.Level)) {
                VK_UI::EnterBattle(*MapCollectConfig::Get(battle.Level), MapType::Collect, {});
                break;
            }
            // No server is asked for a story level: this is the answer it would have given, handed
            // to the game directly.
            Msg::S2CBarrierBattleStart start;
            start.SetConfigId(static_cast<uint32_t>(battle.Level));
            VK_UI::StartLevel(start);
    }

    Outcome outcome;
    {
        Player player(battle.Who);
        // The condition is called once per frame, so the player already acts while the battle is
        // being set up.
        Until("the battle", [&player] {
            player.Think();
            return InGamingData::msBattleState == EBattleState::eStarted;
        });
        VK_UI::VKUIManager::CloseUI<VK_UI::VarnokMatchUIForm>();  // as the lobby does when it ends
        VK_UI::VKUIManager::CloseUI<VK_UI::VarnokVSUIForm>();
        constexpr int Second = 50;
        for (int frame = 0; !InGamingData::IsDecided(); ++frame) {
            player.Think();
            Frame();
            // Each wave of a battle royale has a clock of its own.
            const float time =
                battle.Is == Kind::Royale ? static_cast<float>(frame * FrameTime) : MonsterManager::GetTime();
            // The frame that decides the battle isn't measured: the values of the frame before it
            // stand.
            if (InGamingData::IsDecided()) break;
            outcome.Seconds = time;
            outcome.Life = Life();
            outcome.LeastLife = std::min(outcome.LeastLife, outcome.Life);
            LookAtBoss(outcome);
            outcome.HeroLevel = PlayerSelfDatabase::level;
            const auto soldiers = SoldierManager::FindSoldierNumber();
            outcome.Soldiers = soldiers.Sum;
            outcome.SoldiersLost = soldiers.Sum - soldiers.Alive;
            // Frames 0, 50, 100 and so on go into the story, which is enough to notice when two
            // runs part.
            if (frame % Second == 0) Tell(outcome.Story);
            if (watch && !watch(time)) break;
            // 1000 * 50 = 50,000 frames, then a battle that nobody wins counts as an error instead
            // of running for ever.
            if (frame > 1000 * Second) throw std::runtime_error("a battle without an end");
        }
    }
    outcome.Ended = InGamingData::IsDecided();
    // Against a boss, the game's victory isn't enough: the life last measured for him must be 0 as
    // well.
    outcome.Won = InGamingData::msBattleState == EBattleState::eWin && (battle.Is != Kind::Boss || !outcome.BossLife);
    // A battle that the watcher stopped isn't lost: it keeps the life last measured.
    if (outcome.Ended && !outcome.Won) outcome.Life = 0;
    if (battle.Is == Kind::Boss && BossChallengeConfig::Get(battle.Level)->IsEndless())
        outcome.Damage = VK_UI::BattleReport::BossDamage().value_or(0);
    if (const auto& result = VK_UI::RoyaleMatch::Settlement; result && battle.Is == Kind::Royale)
        outcome.Place = static_cast<int32_t>(result->Rank());
    for (const auto& [soldier, kills] : VK_Base::Data::StatisticalData::soldierKillStatistics) outcome.Kills += kills;
    for (int i = 0; i < 200 && outcome.Ended; ++i) Frame();  // the result shows
    Leave();
    outcome.RealSeconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    return outcome;
}

void Game::Leave() {
    SceneStateBase::ChangeTo(SceneStateID::First);
    Until("the end of the battle", [] { return GameManager::IsCurrentScene(SceneStateID::First); });
    // Requests still waiting would otherwise go on into the next battle.
    NetworkBytesMessageManager::GiveUp();  // there is no server that would answer
}

Outcome Game::PlayArena(const Battle& battle, const std::function<bool(float)>& watch) {
    const auto began = std::chrono::steady_clock::now();
    const Engine::FixedDate today(Engine::DateTime(2026, 5, 5, 12, 0, 0));
    // The challenger is kept while the same battle is asked for again, so his fights form a
    // series. Another battle drops him, and the seed starts over.
    if (m_challenger && m_challenger->First != battle) m_challenger.reset();
    constexpr uint32_t Apart = 10'007;
    // With seed 3 and two fights behind him: 3 + 2 * 10,007 = 20,017. The wide step keeps the
    // seeds of neighbouring battles apart.
    const uint32_t seed = battle.Seed + (m_challenger ? m_challenger->Fights * Apart : 0);
    Engine::SharedRandom().Seed(seed);
    Engine::SharedSphereRandom().Seed(seed);
    const Engine::FixedRandomSeeds seeds(seed);
    // Nothing of the last fight may remain, as the two branches below fill in only the armies and
    // the enemy's attributes.
    InGamingData::mArenaStarBattleData = {};
    if (battle.IsFree) {
        if (!m_challenger) m_challenger = std::make_shared<Challenger>(battle);
        m_challenger->Meet(battle.Seed + m_challenger->Fights);
    } else {
        // EnterAccount calls this when the account is complete. The player's own first lineup
        // becomes the enemy, and its mirror image attacks it: he fights himself.
        const auto arm = [](Server::Player& player) {
            auto& fight = InGamingData::mArenaStarBattleData;
            const auto enemy = Server::Arena::FirstLineup(player);
            fight.selfTeamInfo = {Mirrored(*enemy)};
            fight.arenaRobotLineupInfo = {enemy};
            fight.enemyAtts = Server::Arena::WorthOf(player, ArenaLineup::From(enemy->HeroAndSoldierIds()));
        };
        EnterAccount(battle.Growth, battle.Growth + 1, true, arm, battle.Hero);
    }
    Outcome outcome = Fight(watch);
    if (m_challenger) m_challenger->Report(outcome.Won);
    outcome.RealSeconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    return outcome;
}

// Between the armies that stand in the battle's data.
Outcome Game::Fight(const std::function<bool(float)>& watch) {
    // Completes the data before the battle is entered: the week's buff, the bonds of the attacking
    // army and the skills of both sides. Each side needs at least one lineup, since the first is
    // read without a check.
    auto& fight = InGamingData::mArenaStarBattleData;
    fight.mMapBuff = Server::Arena::BuffOfWeek();
    fight.myAdd = ArenaLineup::BondsOf(ArenaLineup::From(fight.selfTeamInfo.front()->HeroAndSoldierIds()));
    fight.myHelp = VK_UI::ArenaTools::SkillsOf(fight.selfTeamInfo.front()->SkillIds());
    fight.enemyHelp = VK_UI::ArenaTools::SkillsOf(fight.arenaRobotLineupInfo.front()->SkillIds());
    InGamingData::mBossBuffConfigList = {fight.mMapBuff};
    VK_UI::BattleKind::Enter(MapType::Arena, MapIds::Arena);
    Until("the fight", [] { return InGamingData::msBattleState == EBattleState::eStarted; });

    Outcome outcome;
    for (int frame = 0; !InGamingData::IsDecided(); ++frame) {
        constexpr int Second = 50, Longest = 200;
        // 200 * 50 = 10,000 frames.
        if (frame > Longest * Second) throw std::runtime_error("a fight without an end");
        outcome.Seconds = MonsterManager::GetTime();
        if (frame % Second == 0) Tell(outcome.Story);
        // Leaves the loop with the battle undecided, so Ended and Won stay false.
        if (watch && !watch(outcome.Seconds)) break;
        Frame();
    }
    outcome.Ended = InGamingData::IsDecided();
    outcome.Won = InGamingData::msBattleState == EBattleState::eWin;
    Leave();
    return outcome;
}

std::vector<int32_t> Levels() {
    constexpr int32_t FirstHidden = 9000;
    std::vector<int32_t> levels;
    // Keeps the order of the table. Callers take back() as the last level, so the rows have to
    // ascend.
    for (const auto& row : DataConfig::Get<MapDataConfig>().values)
        if (row->id < FirstHidden) levels.push_back(row->id);
    return levels;
}

std::string LevelName(int32_t level) {
    constexpr int32_t chapter = 6;
    // Counting from 0 puts the sixth level into its own chapter: 6 gives 5 / 6 + 1 = 1 and 5 % 6 +
    // 1 = 6, so "1-6", and 7 gives "2-1".
    return Engine::Format("{0}-{1}", (level - 1) / chapter + 1, (level - 1) % chapter + 1);
}

Remains LeftBehind() {
    // The bytes that malloc has handed out and not got back. Taken before and after a battle,
    // these numbers show what it didn't clean up.
    return {.Bytes = mallinfo2().uordblks,
            .Tasks = Engine::Tasks::WaitingCount(),
            .Components = Engine::SceneObject::FindComponents<Engine::Component>().size(),
            .Entities = EntityWorldManager::Exists() ? EntityWorldManager::World().Entities().size() : 0};
}

void Run(const std::function<void(Game&)>& story, bool draws) {
    Bootstrap::SetPictureStyles();
    VK_UI::UseFormTemplates();
    const std::string last = draws ? (Engine::Files::PersistentFolder() / "last.png").string() : "";
    Engine::Application::Run({.Headless = true, .Silent = true, .Frames = 1, .Screenshot = last, .Size = {192, 108}},
                             [&] {
                                 // Made inside the callback, since its constructor loads a scene
                                 // and runs frames, which needs the running application. It is
                                 // gone again before the application ends.
                                 Game game;
                                 story(game);
                             });
}

}  // namespace Bot
