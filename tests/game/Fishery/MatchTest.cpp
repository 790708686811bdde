/*
 * Plays whole matches in the fishery scene, frame by frame, with a simulated player who shoots at
 * the most valuable fish. The first test follows one match from the guide through the boss to the
 * clearing, and then into a second match with another weapon. The other gathers what can be seen
 * in the water until nothing is missing or three matches are over. Both seed the random numbers
 * before they load the scene and use frames of equal length, so that runs differ little. Events
 * tell of the boss, while Chronicle has to look at the world again and again.
 */
#include "engine/Audio/SoundPlayer.h"
#include "engine/Core/Random.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Fishery/Behaviours/PopupPinball.h"
#include "game/Fishery/Fish/Bosses.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Fish/FishStates.h"
#include "game/Fishery/Items/ItemElement.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/Fishery/Match/HostedMatch.h"
#include "game/Fishery/Swarms/Blackhole.h"
#include "game/Fishery/Swarms/BoidAttack.h"
#include "game/Fishery/Swarms/Boids.h"
#include "game/Fishery/Swarms/Swarms.h"
#include "game/Fishery/Weapons/WeaponController.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Effects/EffectSync.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "tests/game/Screens/Playthrough.h"

using namespace Varnok;
using Engine::Vector3;

namespace {

class MatchTest : public PlaythroughTest {};

constexpr int32_t Shark = 104;  // who comes by itself

// Holds the pointer on the fish that is worth most, and lifts it now and then: who was stopped begins anew.
class Angler {
public:
    // Aim runs in the input phase of the frames for as long as this object lives.
    Angler() : m_id(Engine::Frame::Join(Engine::FramePhase::Input, &Aim)) {}
    // Aim may have left the button pressed, so it is released here. Otherwise the weapon would go
    // on shooting with nobody to aim it.
    ~Angler() {
        Engine::Frame::Leave(m_id);
        Engine::Application::Player().Release(Engine::PointerButton::Left);
    }

private:
    // Keeps nothing between frames: whether the button is down is asked of the input itself. With
    // no fish of value in view, pointer and button stay as they are.
    static void Aim() {
        const Engine::World& world = EntityWorldManager::World();
        int32_t best = 0;
        Vector3 at{};
        for (const Engine::Entity fish : world.Entities(FishManager::FishDesc())) {
            const Vector3 place = world.Get<Engine::LocalTransform>(fish).Position;
            const int32_t value = world.Get<FishComponent>(fish).value;
            // Of fish with equal value the first one found stays, and a fish worth 0 is not aimed
            // at.
            if (value > best && CameraManager::WithinViewport(place)) best = value, at = place;
        }
        if (best == 0) return;
        Engine::Input& player = Engine::Application::Player();
        player.MovePointer(Engine::Vector2(Engine::CameraView::Main()->Current().WorldToScreen(at)));
        if (!player[Engine::PointerButton::Left].Held)
            player.Press(Engine::PointerButton::Left);
        else if (Engine::Time::FrameCount() % 60 == 0)
            player.Release(Engine::PointerButton::Left);
    }

    const int m_id;
};

// Alike in every run, unlike those of Playthrough.
void Pass(Playthrough& game, int seconds) {
    // Whole seconds in steps of a thirtieth: 40 seconds are 1200 frames.
    for (int frame = 0; frame < seconds * 30; ++frame) game.Frame(1.0 / 30);
}
// Looks once per second of the game and fails when the state hasn't come after 179. A failed
// ASSERT leaves this function alone, and the calling test goes on.
void Until(Playthrough& game, ArenaStateID state) {
    for (int second = 0; ArenaManager::CurrentState() != state; Pass(game, 1)) ASSERT_LT(++second, 180);
}

// Marks a fish as artifacts do: it has the mark for a while.
void ExpectMark(Playthrough& game, Engine::Entity fish) {
    const Engine::World& world = EntityWorldManager::World();
    // The mark is to last 2 seconds of real time, so it must be gone after the 3 that pass below.
    EffectSyncManager::ShowEffect("Fishery/Artifacts/Target", fish, Engine::Time::Real() + 2);
    game.Until("the mark", [&] { return world.Has<EffectSyncTag>(fish); });
    // One more frame, in which the object of the mark can follow to the place of the fish.
    game.Frame(1.0 / 30);
    const int32_t id = world.Buffer<EffectSyncBufElement>(fish)[0].effectUniqueID;
    // The next line uses the object, so the test can't go on without it.
    ASSERT_TRUE(EffectFindManager::GetSync(id));
    EXPECT_EQ(EffectFindManager::GetSync(id)->Object().Position(), world.Get<Engine::LocalTransform>(fish).Position);
    Pass(game, 3);
    EXPECT_FALSE(EffectFindManager::GetSync(id));
}

void ExpectSeenDeath(Playthrough& game, Engine::Entity fish) {
    ElementDieManager::Die(fish);
    // 0.4 seconds, in which the death has to stay visible. One second later the fish must be gone.
    for (int frame = 0; frame < 12; ++frame) game.Frame(1.0 / 30);
    EXPECT_TRUE(EntityWorldManager::World().Exists(fish)) << "it goes too soon";
    Pass(game, 1);
    EXPECT_FALSE(EntityWorldManager::World().Exists(fish));
}

int64_t Gold(SeatTag who) {
    return GlobalPlayerData::GetPlayer(who)->currentGold;
}

// Whether there is an entity that has all of these components at once: with BoidTag and DieTag, a
// dying fish of a swarm.
template <class... T>
bool Swims() {
    return !EntityWorldManager::World().IsEmpty(Engine::All<T...>());
}
// Asks the materials that are drawn, not the state of the fish, so it tells whether the ice can
// really be seen.
bool IsIceSeen() {
    const Engine::World& world = EntityWorldManager::World();
    return std::ranges::any_of(world.Entities(Engine::All<Engine::EntitySprite>()), [&](Engine::Entity part) {
        const auto& sprite = world.Get<Engine::EntitySprite>(part);
        return sprite.Arrays->Materials[size_t(sprite.Material)]->Float(Engine::PropertyOf("USE_STATE_FROZEN")) > 0;
    });
}
// The names of all objects with this component. Several of one name count once.
template <class T>
std::set<std::string> Names() {
    std::set<std::string> names;
    for (const auto& one : Engine::SceneObject::FindComponents<T>()) names.insert(one->Object().Name());
    return names;
}

// Notes what happens in the water, each thing once.
class Chronicle {
public:
    // Sees the moment of the call, so it has to be called often: what comes and goes between two
    // calls isn't noted.
    void Look() {
        for (const auto& [what, isSeen] : Sights)
            if (isSeen()) m_seen.insert(what);
        for (const auto& boss : Engine::SceneObject::FindComponents<BossAwaitElement>())
            if (boss->IsWaiting()) m_seen.insert(boss->Object().Name() + " waits");
        // The name is cut at its first bracket, so that numbered or marked copies count as one
        // kind: "Dart(2)" gives "Dart flies". Without a bracket the whole name stays. The test
        // counts kinds by these endings.
        for (const auto& [who, verb] :
             {std::pair(Names<WeaponBulletElement>(), " flies"), {Names<ItemElement>(), " is used"}})
            for (const std::string& name : who) m_seen.insert(name.substr(0, name.find('(')) + verb);
        const auto host = NetConnectorManager::GetNetConnector("Fishery");
        // The cast isn't checked. It holds because a match in this scene is run by a FisheryHost
        // under that name.
        for (const std::string& report : static_cast<FisheryHost&>(*host).TakeReports())
            for (const auto& [part, what] : Reports)
                if (report.find(part) != report.npos) m_seen.insert(what);
    }
    void Note(const std::string& what) { m_seen.insert(what); }
    const std::set<std::string>& Seen() const { return m_seen; }

private:
    // The test looks for these texts word for word, so a change here has to be made in its list as
    // well.
    static constexpr struct {
        const char* What;
        bool (*IsSeen)();
    } Sights[] = {
        {"a fish is poisoned", &Swims<PoisoningTag>},
        {"a fish is frozen", &IsIceSeen},
        {"a fish of a swarm is caught", &Swims<BoidTag, DieTag>},
        {"fish flee from the boss", &Swims<BoidTag, BossTargetTag, BoidFollowComponent>},
        {"a fish falls into the black hole", &Swims<BlackholeTag>},
        {"a swarm fights", &Swims<SwarmBattleTag>},
        {"jellyfish attack", &Swims<BoidAttackTag>},
        {"a weapon is cloned",
         [] {
             return std::ranges::any_of(Engine::SceneObject::FindComponents<WeaponController>(),
                                        [](const auto& weapon) { return weapon->IsClone(); });
         }},
        {"the pinball rolls", [] { return !Engine::SceneObject::FindComponents<PopupPinball>().empty(); }},
    };
    // The left part is searched for in the report as plain text, so it has to be written exactly
    // as the host writes it, without spaces.
    static constexpr std::pair<const char*, const char*> Reports[] = {
        {R"("ClassifyID":107)", "the barracuda bites"},
        {R"("ClassifyID":108)", "the grouper devours"},
        {R"("BehaviorID":39)", "the eel strikes back"},
        {R"("BehaviorID":40)", "the lava fish strikes back"},
    };
    std::set<std::string> m_seen;
};

}  // namespace

TEST_F(MatchTest, ThreeFishInOneWaterUntilTheBossHasComeAndGone) {
    Play([](Playthrough& game) {
        // Before the scene is loaded, so that loading draws from the seeded numbers too.
        for (Engine::Random* random : {&Engine::SharedRandom(), &Engine::SharedSphereRandom()}) random->Seed(1);
        Engine::Assets::LoadSceneNow("Fishery");
        // The match waits for the guide.
        Pass(game, 40);
        EXPECT_EQ(ArenaManager::CurrentState(), ArenaStateID::Prepare);
        // The second after each press gives the next step time to appear.
        for (const char* step : {"GuideStep/Background", "GuideStep/Foreground", "GuideStep/Background"}) {
            game.Press(step);
            Pass(game, 1);
        }
        EXPECT_TRUE(GlobalPlayerData::GetSelf()->IsUIState(PlayerPersonalData::UIState::AutoAttack));
        // Auto attack is on until this press. The gold has to be still 500 when the match begins,
        // so nothing may have been shot by then.
        game.Press("UIArenaRoot/Auto");
        Until(game, ArenaStateID::Match);
        EXPECT_EQ(Gold(HostedMatch::Player), 500) << "whoever presses a button doesn't shoot";
        // Collects what the boss does, in order. Each invasion adds "comes", whoever it is, so the
        // exact comparison below also shows that there was just one.
        std::string boss;
        EventDispatcher::AddEventListener(FisheryEvents::BossInvade, [&](int32_t) { boss += "comes "; });
        const auto note = [&](const char* what) {
            // The text is captured by value, since the parameter is gone when the event calls
            // this. The string is shared by all listeners.
            return [&boss, what](int32_t, const BossParameter& who) {
                if (who.classifyID == Shark) boss += what;
            };
        };
        EventDispatcher::AddEventListener(FisheryEvents::BossBegin, note("hunts "));
        EventDispatcher::AddEventListener(FisheryEvents::BossEnd, note("goes "));

        std::set<int32_t> players;  // who have shot, or caught something
        EventDispatcher::AddEventListener(FisheryEvents::PlayerDataChanged, [&](int32_t id) { players.insert(id); });

        const Engine::SoundRecorder heard;
        // Optional, so that it can stop before the test presses buttons again. It is built in
        // place, because a temporary would take Aim out of the frame when it is destroyed.
        std::optional<Angler> angler(std::in_place);
        // Any entry in the string ends this wait, which allows 94 seconds.
        for (int second = 0; boss.empty(); Pass(game, 1)) ASSERT_LT(++second, 95);
        Pass(game, 6);
        game.Picture("fishery");
        const int64_t score = ArenaManager::GetData().GetScore();
        EXPECT_GT(score, 0);
        EXPECT_EQ(players.size(), 3u);
        // The shark may slip through between all three; here it is hit until it hunts.
        auto& host = static_cast<FisheryHost&>(*NetConnectorManager::GetNetConnector("Fishery"));
        // One judgement per frame, ending as soon as "hunts" joins the string. 499 of them, almost
        // 17 seconds, have to be enough.
        for (int hits = 0; boss == "comes "; game.Frame(1.0 / 30)) {
            ASSERT_LT(++hits, 500);
            host.JudgeAround(SeatTag::Self(), {}, 1000);
        }
        for (int second = 0; !boss.ends_with("goes "); Pass(game, 1)) ASSERT_LT(++second, 50) << boss;
        EXPECT_EQ(boss, "comes hunts goes ");

        Until(game, ArenaStateID::Clearing);
        std::string music;
        // Sounds that aren't music are left out. The boss's tune has to come first, and that of
        // the island after it.
        for (const auto& sound : heard.Started)
            if (sound.Clip.starts_with("Music/")) music += sound.Clip + " ";
        EXPECT_EQ(music, "Music/Boss.wav Music/Island.wav ") << "his own until he has hunted";
        // The clearing must empty both the list of FishManager and the world itself.
        EXPECT_EQ(FishManager::GetFishCount(), 0);
        EXPECT_EQ(EntityWorldManager::World().Count(FishManager::FishDesc()), 0);

        game.See("UIArenaPrepare");
        // Lets go of the pointer, which the presses below need for themselves.
        angler.reset();
        Pass(game, 1);
        // The entries of the list are addressed by path, so the second one gets a name of its own
        // here. It is weapon 102, as the check in the match shows.
        game.Node("Weapons/Viewport/Content")->Children()[1]->SetName("Second");
        game.Press("Weapons/Viewport/Content/Second");
        game.Press("UIArenaPrepare/Start");
        Until(game, ArenaStateID::Ready);
        Pass(game, 1);
        EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfWeaponOn);  // as by an artifact that has flown off
        EXPECT_FALSE(WeaponManager::GetWeapon(SeatTag::Self())->IsOn()) << "the new weapon waits for the match, too";
        Until(game, ArenaStateID::Match);
        EXPECT_EQ(GlobalSeatData::EmptyCount(), 0) << "somebody has stayed away since the first match";
        EXPECT_EQ(GlobalPlayerData::GetSelf()->currentWeapon.weaponID, 102);
        EXPECT_LT(ArenaManager::GetData().GetScore(), score) << "a match begins anew";
        game.Until("a fish", [] { return FishManager::GetFishCount() > 0; });
        ExpectMark(game, EntityWorldManager::World().First(FishManager::FishDesc()));
        // Asked for anew, since the marked fish may have left the water in the seconds before.
        ExpectSeenDeath(game, EntityWorldManager::World().First(FishManager::FishDesc()));
        FisheryHost::GiveArtifact(SeatTag::Self(), ArtifactType::StormHammer, {});
        Pass(game, 1);
        EXPECT_EQ(game.Node("Fishery/Bottom")->LocalScale().x, 0) << "the turret makes room for an artifact";
    });
}

// One match shows it all, nearly always: whom the angler catches in time differs a little from run to run. What was
// missed comes in the next.
TEST_F(MatchTest, WhateverLivesInTheWaterComes) {
    Play([](Playthrough& game) {
        for (Engine::Random* random : {&Engine::SharedRandom(), &Engine::SharedSphereRandom()}) random->Seed(1);
        Chronicle chronicle;
        // Works out afresh what the chronicle lacks. It decides whether another match is played,
        // and at the end a failure lists the very things that didn't come.
        const auto missing = [&] {
            std::vector<std::string> all;
            for (const char* what : {"a fish is poisoned",
                                     "a fish is frozen",
                                     "a fish of a swarm is caught",
                                     "fish flee from the boss",
                                     "a fish falls into the black hole",
                                     "a swarm fights",
                                     "jellyfish attack",
                                     "a weapon is cloned",
                                     "the pinball rolls",
                                     "the barracuda bites",
                                     "the grouper devours",
                                     "the eel strikes back",
                                     "the lava fish strikes back",
                                     "the shark hunts",
                                     "a boss that waited hunts",
                                     "Batfish waits",
                                     "DjOctopus waits",
                                     "LavaBehemoth waits",
                                     "LobsterMan waits",
                                     "MachineSubmarine waits",
                                     "RiverMonster waits",
                                     "SquidShark waits",
                                     "BombWhale waits",
                                     "PolarMecha waits",
                                     "GhostShip waits"})
                if (!chronicle.Seen().contains(what)) all.emplace_back(what);
            const auto kinds = [&](std::string_view verb) {
                return std::ranges::count_if(chronicle.Seen(), [&](const auto& what) { return what.ends_with(verb); });
            };
            // Counts different names, not shots: 18 kinds of bullet and 10 kinds of item have to
            // turn up.
            if (kinds(" flies") < 18) all.emplace_back("a kind of bullet");
            if (kinds(" is used") < 10) all.emplace_back("a kind of item");
            return all;
        };
        // The chronicle is kept from match to match, so a further one has to bring just what is
        // still missing.
        for (int match = 0; match < 3 && !missing().empty(); ++match) {
            Engine::Assets::LoadSceneNow("Fishery");
            for (const char* step : {"GuideStep/Background", "GuideStep/Foreground", "GuideStep/Background"}) {
                if (match > 0) break;  // the guide comes once
                game.Press(step);
                Pass(game, 1);
            }
            Until(game, ArenaStateID::Match);
            EventDispatcher::AddEventListener(FisheryEvents::BossBegin, [&](int32_t boss, BossParameter) {
                // Bosses with ids above 200 are taken for those that waited. The chronicle is a
                // set, so hearing of the same thing twice does no harm.
                chronicle.Note(boss > 200 ? "a boss that waited hunts" : "the shark hunts");
            });
            // Belongs to one match: it lets go of the pointer before the next scene is loaded.
            const Angler angler;
            // 1780 moments of 3 frames are 5340 frames, or 178 seconds, with a look at the water
            // every tenth of a second.
            for (int moment = 0; moment < 1780; ++moment) {
                for (int frame = 0; frame < 3; ++frame) game.Frame(1.0 / 30);
                chronicle.Look();
            }
        }
        EXPECT_THAT(missing(), testing::IsEmpty());
    });
}
