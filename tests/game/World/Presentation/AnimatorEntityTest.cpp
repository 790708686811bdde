/*
 * Plays animations on a small entity and checks when their callbacks are told. Callbacks are noted
 * as words in a list that Heard returns and empties, so each check sees only what is new. Two
 * entities are used: Actor has an animator with three clips, and Prop has none, to show that the
 * calls then do nothing.
 */
#include "game/World/Presentation/AnimatorEntity.h"

#include "game/Basics/Timers/TimerManager.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/LogLines.h"

using namespace Varnok;
using Engine::Vector3;
using testing::ElementsAre;

namespace {

class Actor final : public AnimatorEntity {
public:
    float Friction() const override { return 0; }
    float ColliderRadius() const override { return 1; }
    // Leaves a callback waiting on a timer. The test runs no more frames after this, so it can
    // only be heard through a reset.
    void TellLater(const Callback& what) { m_EndedTimerID = TimerManager::AddFrameTimer(500, what); }
};

class AnimatorEntityTest : public SceneTest {
protected:
    AnimatorEntityTest() {
        for (const auto* name : {"Actor", "Prop"}) {
            const auto object = Engine::SceneObject::Create(name);
            object->AddComponent<Rigidbody>();
            if (object->Name() == "Actor")
                object->AddComponent<Engine::Animator>()->Player = Engine::AnimatorPlayer(
                    {{.Name = "Stand", .Loop = true}, {.Name = "Reset"}, {.Name = "Wave", .Length = 0.5f}});
            (object->Name() == "Actor" ? m_actor : m_prop) = object->AddComponent<Actor>();
        }
    }
    std::vector<std::string> Heard() { return std::exchange(m_heard, {}); }
    AnimatorManager::Callback Note(const std::string& what) {
        return [this, what] { m_heard.push_back(what); };
    }
    LogLines Errors{Engine::LogKind::Error};
    Engine::Ref<Actor> m_actor, m_prop;
    std::vector<std::string> m_heard;
};

}  // namespace

TEST_F(AnimatorEntityTest, CallbacksOfAnAnimationRunOnceAndNoneIsLost) {
    AnimatorManager& manager = *m_actor->AnimatorMgr();
    manager.AddAnimation(5, Note("event"), Note("end"));
    m_actor->AnimatorEvent();
    m_actor->AnimatorEvent();
    // The event came twice but its callback is told once.
    EXPECT_THAT(Heard(), ElementsAre("event"));
    // A new animation ends the one before, so the old end is told although AnimatorEnded was never
    // called.
    manager.AddAnimation(5, nullptr, Note("new end"));
    EXPECT_THAT(Heard(), ElementsAre("end"));
    // The end of one begins the next.
    manager.AddAnimation(6, Note("6"), {[&] { manager.AddAnimation(7, Note("7"), nullptr); }});
    EXPECT_THAT(Heard(), ElementsAre("new end"));
    m_actor->AnimatorEnded();
    // The event of 6 had not come yet, so it is told before the animation ends; the end itself
    // then starts 7 from within the callback.
    EXPECT_THAT(Heard(), ElementsAre("6"));
    manager.AddAnimation(8, nullptr, Engine::Delegate<void(int)>([&](int number) { Note(std::to_string(number))(); }),
                         88);
    m_actor->AnimatorReset();
    // Starting 8 made the waiting event of 7 heard, and the reset tells the end of 8, which gets
    // the number 88 given with it.
    EXPECT_THAT(Heard(), ElementsAre("7", "88"));

    manager.InformAnimation(9);
    manager.AddAnimation(9, Note("lost"), nullptr);
    m_actor->Object().DestroyNow();
    // When the entity is destroyed, what still waits is dropped and not told.
    EXPECT_THAT(Heard(), ElementsAre());
    EXPECT_THAT(Errors.Take(), ElementsAre("AnimatorEntity Prop Animator component is null!",
                                           "Actor AnimatorMgr update data is null!"));
}

TEST_F(AnimatorEntityTest, ItDrivesItsAnimator) {
    AnimatorManager& manager = *m_actor->AnimatorMgr();
    const struct {
        Vector3 Way;
        float Turn;
    } turns[] = {{{1, 7, 0}, 1}, {{-1, 0, 0}, -1}, {{0, 0, 3}, 0}, {{0, 0, -1}, 0}, {{-1, 0, -1}, -1.5f}};
    for (const auto& [way, turn] : turns) EXPECT_NEAR(manager.CalculateTurnByDir(way), turn, 1e-5f) << turn;

    m_actor->Initialize();
    m_actor->Freeze();
    EXPECT_EQ(manager.Speed(), 0);
    m_actor->Unfreeze();
    EXPECT_EQ(manager.Speed(), 1);
    manager.SetTrigger("Wave");
    EXPECT_FALSE(m_actor->AnimatorNoTriggering());

    const auto watcher = Engine::Make<MecanimEvent>(manager.Animator());
    m_actor->StartRoutine(watcher->CheckAnimationChange(
        Engine::Delegate<void(std::string, bool)>([this](const std::string& clip, bool) { m_heard.push_back(clip); })));
    // The same clip plays through all eight frames and is heard once, since only a change is told.
    Frames(8);
    EXPECT_THAT(Heard(), ElementsAre("Stand"));

    // What was still to be told is told at a reset, and dropped when the entity goes.
    m_actor->TellLater(Note("told"));
    m_actor->AnimatorReset();
    m_actor->TellLater(Note("dropped"));
    m_actor->Object().DestroyNow();
    EXPECT_THAT(Heard(), ElementsAre("told"));

    // Without an animator, nothing happens.
    m_prop->AnimatorReset();
    m_prop->PauseAnimatorSpeed();
    EXPECT_FALSE(m_prop->AnimatorNoTriggering());
}
