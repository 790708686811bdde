/*
 * Plays the "Fishery" scene from its loading through a whole match to the start of the next one.
 * While an Angler lives, its hook in the input phase moves the pointer and works the button, so
 * running frames is all that a test has to do. The boss's events are gathered in a string, which
 * shows their order as well as their number.
 */
#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/Varnok/Cameras/CameraManager.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Fishery/Fish/FishManager.h"
#include "game/DuveDez/Varnok/Fishery/FishComponent.h"
#include "game/DuveDez/Varnok/Fishery/Match/ArenaManager.h"
#include "game/DuveDez/Varnok/Fishery/Match/HostedMatch.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "tests/game/DuveDez/VK_UI/Playthrough.h"

using namespace Varnok;
using Engine::Vector3;

namespace {

class MatchTest : public PlaythroughTest {};

// Holds the pointer on the fish that is worth most, and lifts it now and then: who was stopped begins anew.
class Angler {
public:
    // The hook lasts as long as the object, and the id from Join is what Leave needs. Aim is
    // static, so the hook holds no pointer to the Angler.
    Angler() : m_id(Engine::Frame::Join(Engine::FramePhase::Input, &Aim)) {}
    ~Angler() { Engine::Frame::Leave(m_id); }

private:
    static void Aim() {
        const Engine::World& world = EntityWorldManager::World();
        // Starting at 0 with a strict comparison means that a fish worth nothing is never aimed
        // at, and that of equals the first one met is kept.
        int32_t best = 0;
        Vector3 at{};
        for (const Engine::Entity fish : world.Entities(FishManager::FishDesc())) {
            const Vector3 place = world.Get<Engine::LocalTransform>(fish).Position;
            const int32_t value = world.Get<FishComponent>(fish).value;
            if (value > best && CameraManager::WithinViewport(place)) best = value, at = place;
        }
        // Without a fish in view the pointer and the button stay as the last frame left them.
        if (best == 0) return;
        Engine::Input& player = Engine::Application::Player();
        player.MovePointer(Engine::Vector2(Engine::CameraView::Main()->Current().WorldToScreen(at)));
        // The button goes down whenever it isn't held and comes up on frames whose count is a
        // multiple of 60, so the next frame with a target presses it anew.
        if (!player[Engine::PointerButton::Left].Held)
            player.Press(Engine::PointerButton::Left);
        else if (Engine::Time::FrameCount() % 60 == 0)
            player.Release(Engine::PointerButton::Left);
    }

    const int m_id;
};

// Alike in every run.
void Pass(Playthrough& game, int seconds) {
    // The step is fixed and doesn't depend on the real clock: 18 seconds are 540 frames.
    for (int frame = 0; frame < seconds * 30; ++frame) game.Frame(1.0 / 30);
}

int64_t Gold(SeatTag who) {
    return GlobalPlayerData::GetPlayer(who)->currentGold;
}

}  // namespace

TEST_F(MatchTest, ThreeFishInOneWaterUntilTheBossHasComeAndGone) {
    Play([](Playthrough& game) {
        Engine::Assets::LoadSceneNow("Fishery");
        game.Until("the match", [] { return ArenaManager::CurrentState() == ArenaStateID::Match; });
        std::string boss;
        EventDispatcher::AddEventListener(FisheryEvents::BossInvade, [&](int32_t) { boss += "comes "; });
        EventDispatcher::AddEventListener(FisheryEvents::BossBegin, [&](int32_t, BossParameter) { boss += "hunts "; });
        EventDispatcher::AddEventListener(FisheryEvents::BossEnd, [&](int32_t, BossParameter) { boss += "goes "; });

        const Angler angler;
        Pass(game, 18);
        game.Picture("fishery");
        EXPECT_GT(ArenaManager::GetData().GetScore(), 0);
        // A guest may have won or lost by now; only gold that is still exactly 500 fails.
        for (const int32_t guest : HostedMatch::Guests) EXPECT_NE(Gold(guest), 500);
        // With the 18 seconds above this makes 86, within which the boss has to come, hunt and go,
        // once each.
        Pass(game, 68);
        EXPECT_EQ(boss, "comes hunts goes ");

        game.Until("the end", [] { return ArenaManager::CurrentState() == ArenaStateID::Clearing; });
        game.Pass(1);
        // The manager's count and the entities in the world are checked apart, since either could
        // keep a fish that the other has dropped.
        EXPECT_EQ(FishManager::GetFishCount(), 0);
        EXPECT_EQ(EntityWorldManager::World().Count(FishManager::FishDesc()), 0);
        game.Until("the next one", [] { return ArenaManager::CurrentState() == ArenaStateID::Match; });
        EXPECT_EQ(ArenaManager::GetData().GetScore(), 0);
    });
}
