#include "engine/Core/Random.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/Fishery/Match/HostedMatch.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Effects/EffectSync.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "tests/game/Screens/Playthrough.h"

using namespace Varnok;
using Engine::Vector3;

namespace {

class MatchTest : public PlaythroughTest {};

// Holds the pointer on the fish that is worth most, and lifts it now and then: who was stopped begins anew.
class Angler {
public:
    Angler() : m_id(Engine::Frame::Join(Engine::FramePhase::Input, &Aim)) {}
    ~Angler() {
        Engine::Frame::Leave(m_id);
        Engine::Application::Player().Release(Engine::PointerButton::Left);
    }

private:
    static void Aim() {
        const Engine::World& world = EntityWorldManager::World();
        int32_t best = 0;
        Vector3 at{};
        for (const Engine::Entity fish : world.Entities(FishManager::FishDesc())) {
            const Vector3 place = world.Get<Engine::LocalTransform>(fish).Position;
            const int32_t value = world.Get<FishComponent>(fish).value;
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
    for (int frame = 0; frame < seconds * 30; ++frame) game.Frame(1.0 / 30);
}
void Until(Playthrough& game, ArenaStateID state) {
    for (int second = 0; ArenaManager::CurrentState() != state; Pass(game, 1)) ASSERT_LT(++second, 90);
}

// Marks a fish as artifacts do: it has the mark for a while.
void ExpectMark(Playthrough& game, Engine::Entity fish) {
    const Engine::World& world = EntityWorldManager::World();
    EffectSyncManager::ShowEffect("Fishery/Artifacts/Target", fish, Engine::Time::Real() + 2);
    game.Until("the mark", [&] { return world.Has<EffectSyncTag>(fish); });
    game.Frame(1.0 / 30);
    const int32_t id = world.Buffer<EffectSyncBufElement>(fish)[0].effectUniqueID;
    ASSERT_TRUE(EffectFindManager::GetSync(id));
    EXPECT_EQ(EffectFindManager::GetSync(id)->Object().Position(), world.Get<Engine::LocalTransform>(fish).Position);
    Pass(game, 3);
    EXPECT_FALSE(EffectFindManager::GetSync(id));
}

void ExpectSeenDeath(Playthrough& game, Engine::Entity fish) {
    ElementDieManager::Die(fish);
    for (int frame = 0; frame < 12; ++frame) game.Frame(1.0 / 30);
    EXPECT_TRUE(EntityWorldManager::World().Exists(fish)) << "it goes too soon";
    Pass(game, 1);
    EXPECT_FALSE(EntityWorldManager::World().Exists(fish));
}

int64_t Gold(SeatTag who) {
    return GlobalPlayerData::GetPlayer(who)->currentGold;
}

}  // namespace

TEST_F(MatchTest, ThreeFishInOneWaterUntilTheBossHasComeAndGone) {
    Play([](Playthrough& game) {
        for (Engine::Random* random : {&Engine::SharedRandom(), &Engine::SharedSphereRandom()}) random->Seed(1);
        Engine::Assets::LoadSceneNow("Fishery");
        // The match waits for the guide.
        Pass(game, 40);
        EXPECT_EQ(ArenaManager::CurrentState(), ArenaStateID::Prepare);
        for (const char* step : {"GuideStep/Background", "GuideStep/Foreground", "GuideStep/Background"}) {
            game.Press(step);
            Pass(game, 1);
        }
        EXPECT_TRUE(GlobalPlayerData::GetSelf()->IsUIState(PlayerPersonalData::UIState::AutoAttack));
        game.Press("UIArenaRoot/Auto");
        Until(game, ArenaStateID::Match);
        EXPECT_EQ(Gold(HostedMatch::Player), 500) << "whoever presses a button doesn't shoot";
        std::string boss;
        EventDispatcher::AddEventListener(FisheryEvents::BossInvade, [&](int32_t) { boss += "comes "; });
        EventDispatcher::AddEventListener(FisheryEvents::BossBegin, [&](int32_t, BossParameter) { boss += "hunts "; });
        EventDispatcher::AddEventListener(FisheryEvents::BossEnd, [&](int32_t, BossParameter) { boss += "goes "; });

        std::set<int32_t> players;  // who have shot, or caught something
        EventDispatcher::AddEventListener(FisheryEvents::PlayerDataChanged, [&](int32_t id) { players.insert(id); });

        std::optional<Angler> angler(std::in_place);
        for (int second = 0; boss.empty(); Pass(game, 1)) ASSERT_LT(++second, 50);
        Pass(game, 6);
        game.Picture("fishery");
        EXPECT_GT(ArenaManager::GetData().GetScore(), 0);
        EXPECT_EQ(players.size(), 3u);
        for (int second = 0; !boss.ends_with("goes "); Pass(game, 1)) ASSERT_LT(++second, 50);
        EXPECT_EQ(boss, "comes hunts goes ");

        game.Until("the end", [] { return ArenaManager::CurrentState() == ArenaStateID::Clearing; });
        EXPECT_EQ(FishManager::GetFishCount(), 0);
        EXPECT_EQ(EntityWorldManager::World().Count(FishManager::FishDesc()), 0);

        game.See("UIArenaPrepare");
        angler.reset();
        Pass(game, 1);
        game.Node("Weapons/Viewport/Content")->Children().back()->SetName("Second");
        game.Press("Weapons/Viewport/Content/Second");
        game.Press("UIArenaPrepare/Start");
        Until(game, ArenaStateID::Match);
        EXPECT_EQ(GlobalPlayerData::GetSelf()->currentWeapon.weaponID, 102);
        EXPECT_EQ(ArenaManager::GetData().GetScore(), 0);
        game.Until("a fish", [] { return FishManager::GetFishCount() > 0; });
        ExpectMark(game, EntityWorldManager::World().First(FishManager::FishDesc()));
        ExpectSeenDeath(game, EntityWorldManager::World().First(FishManager::FishDesc()));
    });
}
