/*
 * Plays battles with a bot, whole or cut short, and compares what is noted of them. Play runs
 * inside EXPECT_EXIT, in a child process that must end with code 0, so nothing it changes in
 * memory reaches the test. What a test wants to know therefore goes into the notes stream, and
 * Read with the number given to Play brings it back as text. A callback handed to game.Play hears
 * the seconds of the battle again and again, may look into the world or change it, and ends the
 * battle by returning false.
 */
#include "tests/bot/BotTest.h"

#include "engine/App/Application.h"
#include "engine/Audio/AudioSource.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Input/Input.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/TrialRun.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Minds/Skills/SkillEvents.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Screens/Battle/BattleSteps.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Messages/LineupBaseInfo.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace {

TEST_F(BotTest, ANewPlayerWinsTheFirstLevelAndTheBattleRepeatsWithAnyNumberOfWorkers) {
    const auto battle = [](Bot::Game& game, std::ostream& notes) {
        const Bot::Outcome outcome = game.Play({.Level = 1, .Who = Bot::Manner::New});
        // The story stands beside the result and the kills, so that comparing two texts compares
        // the course of two battles and not just their ends.
        notes << (outcome.Won ? "won" : "lost") << ", " << outcome.Kills << " kills, " << outcome.Story;
    };
    EXPECT_EXIT(Play(1, battle), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(Play(8, battle), testing::ExitedWithCode(0), "");
    EXPECT_THAT(Read(1), testing::StartsWith("won"));
    // Victory is asked of one run alone; this equality carries it over to the other.
    EXPECT_EQ(Read(8), Read(1));
}

TEST_F(BotTest, ASlowMachineMakesNoBattleHarder) {
    const auto battles = [](Bot::Game& game, std::ostream& notes) {
        // Six battles: seeds 1 to 3 at 5 pictures, then the same seeds at 60. Each adds one digit,
        // so a 0 in the second place is seed 2 at 5 pictures, and a 0 in the fifth is seed 2 at
        // 60.
        for (const double pictures : {5, 60})
            for (const uint32_t seed : {1, 2, 3})
                notes << game.Play({.Seed = seed, .Who = Bot::Manner::Still, .Pictures = pictures}).Won;
    };
    EXPECT_EXIT(Play(1, battles), testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "111111");
}

// The battle's time, and where everybody is.
std::vector<float> Moment() {
    static const Engine::Query units = Engine::All<Varnok::HealthComponent, Engine::LocalTransform>();
    std::vector<float> moment = {Varnok::MonsterManager::GetTime()};
    Varnok::EntityWorldManager::World().Each(
        units, [&](const Varnok::HealthComponent& health, const Engine::LocalTransform& place) {
            // Three numbers for a unit, after the time: two units make seven. A unit that comes or
            // goes changes the length, and vectors are compared exactly, so the smallest step or
            // wound counts as a difference.
            moment.insert(moment.end(), {float(health.current), place.Position.x, place.Position.y});
        });
    return moment;
}

TEST_F(BotTest, ABattleRestsWhileTheWindowIsHidden) {
    const auto battle = [](Bot::Game& game, std::ostream& notes) {
        game.Play({.Level = 1}, [&](float seconds) {
            // The battle gets ten seconds to be in full swing. Then both states of the window are
            // tried within this one call, and its false ends the battle.
            if (seconds < 10) return true;
            const auto music = Engine::SceneObject::FindActive("Driver")->Find("MusicSource");
            for (const bool isHidden : {true, false}) {
                // Taken before the switch, so that a change in the very first frame counts too.
                // Hidden is tried first and shown second: this proves that the rest ends again,
                // and leaves the window shown.
                const std::vector<float> before = Moment();
                Engine::Application::Player().Hidden = isHidden;
                for (int frame = 0; frame < 100; ++frame) game.Frame();
                notes << (Moment() == before ? "rests, " : "goes on, ")
                      << (music->GetComponent<Engine::AudioSource>()->Player.IsPlaying() ? "music; " : "silence; ");
            }
            return false;
        });
    };
    EXPECT_EXIT(Play(1, battle), testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "rests, silence; goes on, music; ");
}

// ./test --levels --again 50 1 plays whole ones.
TEST_F(BotTest, BattlesLeaveNothingBehind) {
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         // The first three battles may set up what stays for good, so counting
                         // begins after the third. The difference is then what battles 4 to 8 have
                         // added.
                         constexpr int First = 3, Last = 8;
                         Bot::Remains before;
                         for (int battle = 1; battle <= Last; ++battle) {
                             game.Play({.Level = 1}, [](float seconds) { return seconds < 12; });
                             if (battle == First) before = Bot::LeftBehind();
                         }
                         const Bot::Remains after = Bot::LeftBehind();
                         // Five battles may add 40'000 bytes together, 8'000 each. The sum is on
                         // the right side of the comparison, and the subtraction comes after it,
                         // so that memory that has shrunk gives no wrapped number.
                         if (after.Bytes > before.Bytes + 40'000) notes << after.Bytes - before.Bytes << " bytes ";
                         // Tasks and components must be equal, so fewer of them is noted as well
                         // as more. Entities are held against zero, not against the third battle.
                         if (after.Tasks != before.Tasks) notes << "tasks ";
                         if (after.Components != before.Components) notes << "components ";
                         if (after.Entities != 0) notes << "entities ";
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "");
}

// Counts the player's soldiers whom a battle tells of.
class Recruiter final : public Engine::Counted, public AI::ITrigger {
public:
    // A running sum. The test takes it and sets it back to 0 after a battle, or the next one would
    // be credited with these soldiers.
    int32_t Soldiers = 0;

private:
    std::string GetTriggerName() const override { return BattleNews::SoldiersSummoned; }
    // News without a count or an id adds nothing, because the sum is reached only after both were
    // read. The id must be above 20000: a count of 4 with id 20001 adds 4, with id 20000 nothing.
    Engine::Task<bool> Trigger(std::shared_ptr<NiceData> news) override {
        int32_t count = 0, id = 0;
        if (news->get("COUNT", count) && news->get("ID", id) && id > 20000) Soldiers += count;
        return Engine::Task<bool>::From(true);
    }
};

TEST_F(BotTest, BattlesTellWhatHappens) {
    EXPECT_EXIT(
        Play(1,
             [](Bot::Game& game, std::ostream& notes) {
                 // A set, so that cards offered five times are told once, and the words come out
                 // in alphabetical order whatever happened first.
                 std::set<std::string> news;
                 const auto level = AI::TriggerBus::AddTrigger(
                     BattleNews::LevelBegins, [&](int32_t map) { news.insert("level " + std::to_string(map)); });
                 const auto cards = AI::TriggerBus::AddTrigger(BattleNews::CardsOffered, [&] { news.insert("cards"); });
                 const auto recruiter = Engine::Make<Recruiter>();
                 AI::TriggerBus::AppendTrigger(recruiter);
                 for (const Bot::Battle& battle : {Bot::Battle{.Level = 2}, {.Is = Bot::Kind::Royale}}) {
                     const Bot::Outcome outcome = game.Play(battle, [](float seconds) { return seconds < 40; });
                     // At least as many as the outcome tells of, since the news may count more.
                     // The exchange reads the sum and empties it in one step.
                     if (std::exchange(recruiter->Soldiers, 0) >= outcome.Soldiers) news.insert("soldiers");
                     for (const std::string& what : std::exchange(news, {})) notes << what << ", ";
                 }
             }),
        testing::ExitedWithCode(0), "");
    // The first two words belong to level 2, the others to the royale, which announces no level.
    // Within its 40 seconds level 2 offers no cards.
    EXPECT_EQ(Read(1), "level 2, soldiers, cards, soldiers, ");
}

// Those whose bodies are on the field in the first seconds.
std::set<int32_t> SkillsSeen(Bot::Game& game, const Bot::Battle& battle, float until,
                             const std::function<void()>& eachFrame = {}) {
    // SkillsSeen looks at the bodies at each call of the battle's callback and keeps their skills
    // in a set, so one that was there for a single look still counts. It doesn't ask whose body it
    // is. The battle is cut at the given second, or ends earlier by itself.
    static const Engine::Query bodies = Engine::All<VK_Battle::SkillDamageDataComponent>();
    std::set<int32_t> seen;
    game.Play(battle, [&](float seconds) {
        // Before the look, so that what eachFrame changes can already be seen in the same call.
        // The default is an empty function, which must not be called.
        if (eachFrame) eachFrame();
        Varnok::EntityWorldManager::World().Each(
            bodies, [&](const VK_Battle::SkillDamageDataComponent& body) { seen.insert(body.skill); });
        return seconds < until;
    });
    return seen;
}

// The hero has a ring of lanterns and heals; three legends give him further rings, and the fourth a weaker light.
TEST_F(BotTest, AidsWorkBesideEachOtherAndLeaveTheHeroHisOwnSkills) {
    // Puts in a line-up of four rows with one legend each, all owned with 5 stars, and two skills
    // for the hero. ReadyLevel comes last, so that the level is made ready with all of this in
    // place.
    const auto begin = [] {
        const auto lineup = std::make_shared<Msg::LineupBaseInfo>();
        for (const uint32_t legend : {23006, 23017, 23023, 23027}) {
            lineup->SoldierIds().emplace_back(std::make_shared<Msg::LineupRowInfo>())->SoldierIds() = {legend};
            auto& owned = VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos.emplace_back();
            owned.id = static_cast<int32_t>(legend);
            owned.star = 5;
        }
        VK_UI::LineUpNewUIFormState::mLineupBaseInfo = {lineup};
        VK_UI::LineUpNewUIFormState::mCurrentID = 1;
        Varnok::PlayerSelfDatabase::skills = {1000210, 1000409};
        VK_UI::BattleSteps::ReadyLevel(*MapConfig::Get(1));
    };
    EXPECT_EXIT(Play(1,
                     [&](Bot::Game& game, std::ostream& notes) {
                         bool hasBegun = false;
                         const auto seen = SkillsSeen(game, {.Level = 1}, 10, [&] {
                             // The callback comes again and again, but the exchange gives false
                             // just once, so the level is made ready a single time. Doing it on
                             // each call would never let the battle get anywhere.
                             if (!std::exchange(hasBegun, true)) begin();
                         });
                         // This list sets the order of the notes, not the order of appearance. A
                         // legend's skill is its id with a 3 behind it, 23006 and 230063 for
                         // example. So 230233 belongs to 23023, and it must be missing, because
                         // the hero's own 1000409 takes its place.
                         for (const int32_t skill : {1000210, 230063, 230173, 230273, 1000409, 230233})
                             if (seen.contains(skill)) notes << skill << " ";
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "1000210 230063 230173 230273 1000409 ");
}

// Dunstan's candle heals more than the light of the Glass Oracles.
TEST_F(BotTest, AidsLeaveTheHeroHisOwnSkillsBetweenArmies) {
    static constexpr int32_t Candle = 1000409, Light = 230233;
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         // Runs when a field is ready, and fills the places of both kinds of
                         // battle at once, so the loop below needs no case for either. In the
                         // arena both armies get the light.
                         const auto arming = AI::TriggerBus::AddTrigger(BattleNews::FieldIsReady, [](bool) {
                             const std::vector aids{SkillConfig::Get(Light)};
                             VK_UI::TrialRun::allAidSkills = aids;
                             auto& fight = VK_Base::InGamingData::mArenaStarBattleData;
                             fight.myHelp = fight.enemyHelp = aids;
                             const auto& account = VK_Base::Data::AccountInfo::GetInstance();
                             account.FindHeroDetail(HeroId::Dunstan)->skill.push_back(Candle);
                         });
                         for (const Bot::Kind kind : {Bot::Kind::Camp, Bot::Kind::Arena}) {
                             const auto seen = SkillsSeen(game, {.Hero = HeroId::Dunstan, .Is = kind}, 3);
                             // Two digits for a battle: 10 means that the candle was seen and the
                             // light wasn't. Since SkillsSeen takes the bodies of all sides, the 0
                             // also speaks for the enemy.
                             notes << seen.contains(Candle) << seen.contains(Light) << " ";
                         }
                         AI::TriggerBus::RemoveTrigger(arming);
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "10 10 ");
}

TEST_F(BotTest, ABattleBringsACloverABetterSkillAndABossWhoSpeaks) {
    static constexpr int32_t Clover = 117, BetterCut = 1000102, CreepingMarsh = 401042;
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         static const Engine::Query things = Engine::All<VK_Battle::ItemComponent>();
                         std::set<std::string> seen;
                         // The words of a boss leave nothing in the world to look for, so they are
                         // caught as news, while the skill and the clover are looked up at each
                         // call.
                         const auto words = AI::TriggerBus::AddTrigger(AI::SkillTalk, [&](int32_t skill) {
                             if (skill == CreepingMarsh) seen.insert("words");
                         });
                         game.Play({.Level = 2, .Growth = 1}, [&](float) {
                             // Set at each call, so that the weight is there whenever cards are
                             // drawn.
                             VK_Base::InGamingData::mapWeightUpSkill[BetterCut] = 100'000;  // he takes what comes first
                             if (std::ranges::count(Varnok::PlayerSelfDatabase::skills, BetterCut))
                                 seen.insert("skill");
                             Varnok::EntityWorldManager::World().Each(things,
                                                                      [&](const VK_Battle::ItemComponent& thing) {
                                                                          if (thing.id == Clover) seen.insert("clover");
                                                                      });
                             // Ends as soon as all three were seen. If one never comes, the battle
                             // runs to its own end and its word is missing from the notes.
                             return seen.size() < 3;
                         });
                         AI::TriggerBus::RemoveTrigger(words);
                         for (const std::string& what : seen) notes << what << " ";
                     }),
                testing::ExitedWithCode(0), "");
    // Alphabetical, as the set gives them; it says nothing of what came first.
    EXPECT_EQ(Read(1), "clover skill words ");
}

// They begin far outside of the picture, and end as far from it, or a hero who walks their way would see them all die.
TEST_F(BotTest, MonstersThatStormAcrossTheFieldMeetTheHeroAndAreGone) {
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         static const Engine::Query storm =
                             Engine::All<Varnok::RushDirectionComponent, Engine::LocalTransform>();
                         for (const int32_t level : {4, 7, 10}) {
                             constexpr float Beside = 5, Far = 60;
                             bool haveMet = false;
                             float last = 0;
                             game.Play({.Level = level, .Growth = level - 1, .IsFree = true}, [&](float seconds) {
                                 auto& world = Varnok::EntityWorldManager::World();
                                 // No storm can mean two things. Before the meeting it is still
                                 // awaited, for 60 seconds at most; after it, the storm is over
                                 // and the battle may end.
                                 if (world.IsEmpty(storm)) return !haveMet && seconds < 60;
                                 const auto hero = Varnok::PlayerSelfDatabase::Position();
                                 // Begun anew at each call, so that it holds the nearest distance
                                 // of this moment and not of the whole battle. When the last of
                                 // them is gone it keeps the value from the last time one was
                                 // there.
                                 last = 1000;
                                 world.Each(storm, [&](const Varnok::RushDirectionComponent&,
                                                       const Engine::LocalTransform& place) {
                                     last = std::min(last, distance(place.Position, hero));
                                 });
                                 // Once true it stays true, though the distance grows again.
                                 haveMet |= last < Beside;
                                 return true;
                             });
                             // Never nearer than 5 is away. Nearest at 3 and last seen at 62 is
                             // crosses; nearest at 3 and last seen at 20, killed or taken away
                             // beside the hero, is stays.
                             notes << (!haveMet ? "away " : last < Far ? "stays " : "crosses ");
                         }
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "crosses crosses crosses ");
}

// Levels bring what makes stronger, and that wins levels which were too hard. Each is a test of its own, since they
// take long under the sanitizers.
constexpr int32_t HardLevel = 5;
void PlayTheHardLevel(int32_t growth, Bot::Game& game, std::ostream& notes) {
    int victories = 0;  // some are a matter of luck
    // Fixed seeds, so a run can be repeated. Three victories of five are needed: two still count
    // as lost.
    for (const uint32_t seed : {1, 2, 3, 4, 5})
        victories += game.Play({.Level = HardLevel, .Growth = growth, .Seed = seed}).Won;
    notes << (victories >= 3 ? "won" : "lost");
}
TEST_F(BotTest, WithoutWhatLevelsBringALaterOneIsLost) {
    EXPECT_EXIT(Play(1, [](auto& game, auto& notes) { PlayTheHardLevel(0, game, notes); }), testing::ExitedWithCode(0),
                "");
    EXPECT_EQ(Read(1), "lost");
}
TEST_F(BotTest, WhatLevelsBringWinsTheNextOnes) {
    // Growth 4 for level 5, what the four levels before it bring. The test above plays the same
    // level and seeds with 0, so growth alone makes the difference.
    EXPECT_EXIT(Play(1, [](auto& game, auto& notes) { PlayTheHardLevel(HardLevel - 1, game, notes); }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "won");
}

}  // namespace
