/*
 * Checks how the animation managers and the animator's parameter storer turn numeric ids into
 * playing clips, material values and animator parameters. One fake entity stands behind both
 * static managers: they read names and ids from it, hand it the current and previous id, the
 * paused speed and the event times, and the tests read all this back. The animator test works on a
 * cloned object instead and advances its player by hand, because a trigger shows only once the
 * player has moved on.
 */
#include "game/World/Animation/AnimDataStorer.h"

#include "engine/Scene/Template.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/World/Animation/SequenceFrameManager.h"
#include "game/World/Animation/SpineAnimManager.h"
#include "tests/game/Basics/Text/TextFixture.h"

using namespace Varnok;
using Engine::Material, Engine::MeshRenderer, Engine::Ref, Engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The same renderer and speed behind both kinds of entities.
struct Figure final : ISpineAnimEntity, ISequenceFrameEntity {
    std::string SpineEntityName() const override { return "crab"; }
    int32_t SpineAnimDataID() const override { return 2; }
    void ChangeSpineAnimData(int32_t) override {}
    std::string SequenceEntityName() const override { return "crab"; }
    Engine::Colour DefaultColor() const override { return {1, 0, 0, 1}; }
    Engine::Colour DefaultBlack() const override { return {0, 0, 1, 1}; }
    // The entity itself holds the speed during a pause, so a manager that paused it can resume it
    // without any memory of its own.
    void PauseAnim(float speed) override { Kept = speed; }
    float ResumeAnim() override { return Kept; }
    void SetAnimFacing(bool) override {}
    void SetCurrentAnimID(int32_t animID) override { Current = animID; }
    int32_t GetCurrentAnimID() const override { return Current; }
    void SetPreviousAnimID(int32_t animID) override { Previous = animID; }
    int32_t GetPreviousAnimID() const override { return Previous; }
    // The callbacks are noted but not run. The order of the entries in Told is what the test
    // compares.
    void AddAnimEventCallback(Callback) override { Told.push_back("event call"); }
    void AddAnimEndedCallback(Callback) override { Told.push_back("end call"); }
    void RemoveAnimEventCallback() override {}
    void RemoveAnimEndedCallback() override {}
    void InformAnimEventTime(uint32_t time) override { Told.push_back("event " + std::to_string(time)); }
    void InformAnimEndTime(uint32_t time) override { Told.push_back("end " + std::to_string(time)); }
    Engine::SkeletonPlayer* GetAnimation() const override { return Skeleton.get(); }
    Ref<MeshRenderer> GetRenderer() const override { return Renderer; }
    Ref<Material> GetPropertyBlock() const override { return Own; }
    Ref<Material> GetMaterial() const override { return Shared; }

    std::unique_ptr<Engine::SkeletonPlayer> Skeleton = std::make_unique<Engine::SkeletonPlayer>("Hero/Crab");
    // Own is built from Shared, so Shared has to stay declared before it. Values written for one
    // figure belong in Own; Shared stands for the sheet that other figures would use too.
    Ref<Material> Shared = Engine::Make<Material>("sheet"), Own = Shared->Above();
    Ref<MeshRenderer> Renderer = SceneObject::Create("Crab")->AddComponent<MeshRenderer>();
    float Kept = 0;
    int32_t Current = -1, Previous = -1;
    std::vector<std::string> Told;
};

class AnimationManagerTest : public TextTest {};

}  // namespace

TEST_F(AnimationManagerTest, SkeletonsPlayTheirTable) {
    Write("SpineAnimData.xml", "<t><r><id>2</id><elements>0:7,1:8</elements></r></t>");
    Write("SpineElementData.xml",
          "<t><r><id>7</id><loop>true</loop><name>idel</name></r>"
          "<r><id>8</id><name>move</name><eventTime>600</eventTime></r></t>");
    // The tables are static and outlive a test. They are cleared here so that the rows just
    // written are the ones read, and again at the end so that later tests don't meet them.
    Data::SpineAnimData::ClearData();
    Data::SpineElementData::ClearData();
    Figure crab;
    const auto plays = [&] { return std::string(crab.Skeleton->Current(0)->Name); };
    SpineAnimManager::ChangeAnim(&crab, 0);
    SpineAnimManager::ChangeAnim(&crab, 1);
    EXPECT_EQ(plays(), "move");
    SpineAnimManager::RevertAnim(&crab);
    EXPECT_EQ(plays(), "idel");
    // Reverting swaps the current and the previous id rather than walking back through a history:
    // 0, 1, then 0, then 1 again.
    SpineAnimManager::RevertAnim(&crab);
    EXPECT_EQ(plays(), "move");

    // The current one starts again; times follow the speed.
    crab.Skeleton->Advance(0.2f);
    // At speed 2 the event time of 600 in the table is reported as 300. At speed 0, further down,
    // there is nothing to divide by, so 600 is passed on as it stands and an error is logged.
    crab.Skeleton->Speed = 2;
    m_log.Take();
    SpineAnimManager::InformAnim(
        &crab, 1, [] {}, [] {});
    EXPECT_EQ(crab.Skeleton->Current(0)->Time, 0);
    // Starting the current id again must not make it its own previous one, or a later revert would
    // have nowhere to go.
    EXPECT_EQ(crab.Previous, 0);
    crab.Skeleton->Speed = 0;
    SpineAnimManager::InformAnim(&crab, 1);
    // There is no "end call" and no "end" time, because the row of "move" has no end time; the log
    // gets a message instead.
    EXPECT_THAT(crab.Told, ElementsAre("event call", "event 300", "event 600"));
    EXPECT_THAT(m_log.Take(), ElementsAre(HasSubstr("crab inform anim 2 -> 1 end time is invalid"),
                                          HasSubstr("crab inform anim 2 -> 1 speed is zero")));

    crab.Skeleton->Speed = 1.5f;
    SpineAnimManager::PauseAnim(&crab);
    EXPECT_EQ(crab.Skeleton->Current(0)->Speed, 0);
    SpineAnimManager::ResumeAnim(&crab);
    EXPECT_EQ(crab.Skeleton->Current(0)->Speed, 1.5f);
    Data::SpineAnimData::ClearData();
    Data::SpineElementData::ClearData();
}

TEST_F(AnimationManagerTest, SheetsShareTheirRowAndKeepTheirColour) {
    Figure crab;
    const auto value = [&](const char* name) { return crab.Renderer->Material->Float(Engine::PropertyOf(name)); };
    SequenceFrameManager::ChangeColor(&crab, {0.5f, 1, 1, 1});
    EXPECT_EQ(value("_Color"), 0.5f);
    EXPECT_FALSE(crab.Shared->Has(Engine::Property::Color));
    // Rows are kept between 1 and 50: 0 becomes 1, 75 becomes 50, and 7 passes unchanged.
    for (const auto& [asked, row] : {std::pair(0, 1.0f), {75, 50.0f}, {7, 7.0f}}) {
        SequenceFrameManager::ChangeAnim(&crab, asked);
        EXPECT_EQ(value("_Row"), row);
    }
    // A speed of 250 is cut to 100, which is why 100 and not 250 returns after the pause.
    SequenceFrameManager::ChangeSpeed(&crab, 250);
    SequenceFrameManager::PauseAnim(&crab);
    EXPECT_EQ(value("_Speed"), 0);
    SequenceFrameManager::ResumeAnim(&crab);
    EXPECT_EQ(value("_Speed"), 100);
}

TEST_F(AnimationManagerTest, NumbersBecomeParametersOfTheAnimator) {
    const auto object = SceneObject::CreateParked("Crab");
    object->AddComponent<Engine::Animator>();
    using Mode = AnimDataStorer::ParameterMode;
    object->AddComponent<AnimDataStorer>()->m_AnimDatas = {{true, false, Mode::Trigger, 3, 0, 0, "Bite"},
                                                           {false, false, Mode::Float, 3, 0, 0, "Twice"},
                                                           {false, false, Mode::Trigger, 0, 0, 0, "No"},
                                                           {false, false, Mode::Integer, 5, 8, 0, "Legs"},
                                                           {true, true, Mode::Bool, 6, 0, 0, "Angry"}};
    const auto crab = Engine::Clone(*object);
    EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("duplicate anim id: 3")));
    // This has to be a reference: the assignment below then replaces the animator's own player,
    // which the storer drives.
    auto& player = crab->GetComponent<Engine::Animator>()->Player;
    const auto storer = crab->GetComponent<AnimDataStorer>();
    player = Engine::AnimatorPlayer({{.Name = "Idle", .Length = 9}, {.Name = "Bite", .Length = 9}, {.Name = "Walk"}});
    // Tells whether Bite began within one short advance, then returns to Idle so that each
    // question starts from the same clip.
    const auto bites = [&] {
        player.Advance(0.1f);
        const bool started = player.Clip().Name == "Bite";
        player.Play("Idle");
        return started;
    };
    storer->AnimTrigger(3);
    EXPECT_TRUE(bites());
    // The same trigger twice in a row starts Bite only once. After other ids have been used,
    // further down, id 3 works again.
    storer->AnimTrigger(3);
    EXPECT_FALSE(bites());
    storer->AutoTrigger(6);
    EXPECT_EQ(player.Value("Angry"), 1);
    storer->AnimTrigger(5, 4);
    EXPECT_EQ(player.Value("Legs"), 4);
    storer->AnimTrigger(5, true);  // of another kind
    // AutoTrigger takes the value from the row, here 8 for id 5, where AnimTrigger took the
    // caller's 4.
    storer->AutoTrigger(5);
    EXPECT_EQ(player.Value("Legs"), 8);
    storer->AnimTrigger(3);
    EXPECT_TRUE(bites());

    const auto triggers = crab->AddComponent<AnimTriggerAssistor>();
    triggers->AnimTrigger(Engine::AnimatorId("Bite").Hash);
    // The trigger is withdrawn before the player advances, so it is never acted on.
    triggers->ResetLastTrigger();
    EXPECT_FALSE(bites());
}
