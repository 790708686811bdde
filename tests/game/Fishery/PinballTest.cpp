/*
 * Triggers one special behaviour over a grid of thirty marked targets and steps through its whole
 * life. The balls must stay in view, vanish after their hits and report them under the ID given
 * with the trigger, and at last the component itself must be gone.
 */
#include "game/Fishery/Behaviours/PopupPinball.h"
#include "game/World/Entities/FishMarkers.h"
#include "tests/game/Fishery/WeaponFixture.h"

using namespace Varnok;
using Engine::Vector3;

using PinballTest = ArmedFishery;

TEST_F(PinballTest, BallsFlyAboutInViewHitWhomTheyMeetAndVanish) {
    Kind(5, 1);
    SpecialBehaviorSet::Initialize();
    // Six columns from x -15 to 15 and rows from y -12 to 13. Target 8, for example, stands at -3,
    // -7.
    for (int32_t id = 1; id <= 30; ++id)
        World().Add<SpecialTargetTag>(
            Target(id, {static_cast<float>(id % 6 * 6 - 15), static_cast<float>(id / 6 * 5 - 12), 0}));
    Pass(0.1);
    EventDispatcher::TriggerEvent(FisheryEvents::TriggerSpecial, 33,
                                  SpecialParameter{.tag = 0, .uniqueID = 77, .serverTime = 1000});
    Pass(0.1);
    const auto pinball = Engine::SceneObject::FindComponent<PopupPinball>();
    ASSERT_TRUE(pinball);
    const auto shown = [&] {
        return std::ranges::count_if(pinball->m_Elements, [](const auto& ball) { return ball->Object().IsActive(); });
    };
    EXPECT_EQ(shown(), 3);
    for (int i = 0; i < 50; ++i) {
        Pass(0.1);
        // Goes through hidden balls too, so they must also stay within the bounds.
        for (const auto& ball : pinball->m_Elements) {
            const Vector3 place = ball->Object().Position();
            EXPECT_TRUE(std::abs(place.x) < 25 && std::abs(place.y) < 14 && place.z == 0);
        }
    }
    EXPECT_LT(shown(), 3) << "three hits, and a ball is gone";
    EXPECT_THAT(Reports(NetProtocol::SpecialMultiHit), testing::HasSubstr("\"BehaviorID\":33,\"VerifyID\":77"));
    Pass(2);
    EXPECT_FALSE(pinball) << "its time is over";
    SpecialBehaviorSet::Exit();
}
