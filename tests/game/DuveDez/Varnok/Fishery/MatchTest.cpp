#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/Varnok/Cameras/CameraManager.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Fishery/Fish/FishManager.h"
#include "game/DuveDez/Varnok/Fishery/Match/ArenaManager.h"
#include "game/DuveDez/Varnok/Fishery/Match/HostedMatch.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "tests/game/DuveDez/VK_UI/Playthrough.h"

using namespace Varnok;
using Engine::Vector3;

namespace {

class MatchTest : public PlaythroughTest {};

// Holds the pointer on the fish that is nearest to the middle.
class Angler {
public:
    explicit Angler(Playthrough& game) : m_game(game) {}

    void Play(double seconds) {
        for (const double end = Engine::Time::Real() + seconds; Engine::Time::Real() < end; m_game.Frame(1.0 / 30)) {
            const Engine::World& world = EntityWorldManager::World();
            float nearest = 1e9f;
            Vector3 at{};
            for (const Engine::Entity fish : world.Entities(FishManager::FishDesc())) {
                const Vector3 place = world.Get<Engine::LocalTransform>(fish).Position;
                const float distance = glm::dot(place, place);
                if (CameraManager::WithinViewport(place) && distance < nearest) nearest = distance, at = place;
            }
            if (nearest > 1e8f) continue;
            Engine::Input& player = Engine::Application::Player();
            player.MovePointer(Engine::Vector2(Engine::CameraView::Main()->Current().WorldToScreen(at)));
            if (!player[Engine::PointerButton::Left].Held) player.Press(Engine::PointerButton::Left);
        }
    }

private:
    Playthrough& m_game;
};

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

        Angler angler(game);
        angler.Play(18);
        game.Picture("fishery");
        EXPECT_GT(ArenaManager::GetData().GetScore(), 0);
        for (const int32_t guest : HostedMatch::Guests) EXPECT_NE(Gold(guest), 500);
        angler.Play(68);
        EXPECT_EQ(boss, "comes hunts goes ");

        game.Until("the end", [] { return ArenaManager::CurrentState() == ArenaStateID::Clearing; });
        game.Pass(1);
        EXPECT_EQ(FishManager::GetFishCount(), 0);
        EXPECT_EQ(EntityWorldManager::World().Count(FishManager::FishDesc()), 0);
        game.Until("the next one", [] { return ArenaManager::CurrentState() == ArenaStateID::Match; });
        EXPECT_EQ(ArenaManager::GetData().GetScore(), 0);
    });
}
