/*
 * Checks how collision assistors turn contacts into hits and reports. Arm() puts a storer and an
 * assistor on the object of a Bomb, which is their owner; the test sets the parameters through the
 * Bomb, begins the attack, and the assistor calls the Bomb back. The Bomb writes each call into a
 * shared log, which Take() returns and empties, so a test reads the log after each step to see
 * what that step caused.
 */
#include "game/World/Collision/CollisionAssistors.h"

#include "engine/Core/Class.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Entities/FishMarkers.h"
#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;
using Engine::SceneObject, Engine::Vector3;
using Ids = std::vector<int32_t>;

namespace {

std::string s_log;
void Log(const std::string& what, const Ids& numbers) {
    // The separator comes before each entry but the first, so tests can compare the log as one
    // text.
    s_log += (s_log.empty() ? "" : ", ") + what;
    for (const int32_t number : numbers) s_log += " " + std::to_string(number);
}

class Bomb : public CollisionAssistorElementBase {
public:
    bool NeedSend() const override { return IsMine; }
    void HandleHitEntity(const Entities& entities) override {
        Ids ids;
        EntityCommonManager::QueryUniqueID(entities, ids);
        // The order in which targets are found isn't fixed, so the ids are sorted to make the log
        // comparable.
        std::ranges::sort(ids);
        Log("hit", ids);
    }
    void SendHit(const Ids& ids) override {
        Log("send", ids);
        // Tests that can't foretell which ids are sent compare their number instead.
        Sent = ids.size();
    }
    void SendHit(const Ids& ids, const Ids& values) override {
        Log("send", ids);
        Log("worth", values);
    }
    using CollisionAssistorElementBase::AddCallback, CollisionAssistorElementBase::BeginAssistors,
        CollisionAssistorElementBase::ChangeAssistorsExtraParameter,
        CollisionAssistorElementBase::ChangeAssistorsImpactParameter,
        CollisionAssistorElementBase::ChangeAssistorsQueryDesc, CollisionAssistorElementBase::EndAssistors,
        CollisionAssistorElementBase::PriorityAssistors;
    // Stands for whose attack it is: if false, hits are still handled but nothing is sent.
    bool IsMine = true;
    size_t Sent = 0;
};

class CollisionAssistorTest : public EffectTest {
protected:
    CollisionAssistorTest() {
        EventDispatcher::Initialize();
        s_log.clear();
    }
    ~CollisionAssistorTest() override { EventDispatcher::Exit(); }

    // Everybody's target, worth its id.
    static Entity Target(int32_t id, Vector3 position) {
        const Entity entity = Unit(position);
        World().Add(entity, Engine::LocalToWorld{World().Get<Engine::LocalTransform>(entity).ToMatrix()});
        World().Add(entity, UniqueIDComponent{id});
        World().Add(entity, FishComponent{id});
        // Carries the tags of the different assistors at once, so one kind of target serves every
        // test. FishTag is left to Fish(), because some results differ for targets that are no
        // fish.
        World().Add<ClickTag>(entity);
        World().Add<SpecialTargetTag>(entity);
        World().Add<BossTargetTag>(entity);
        World().Add<BiteTargetTag>(entity);
        StatefulUtils::CollisionDest(World(), entity, {CollisionMode::Sphere, 1, 0.5f, {}, {}});
        return entity;
    }
    static Entity Fish(int32_t id, Vector3 position = {}) {
        const Entity fish = Target(id, position);
        World().Add<FishTag>(fish);
        return fish;
    }
    template <class Assistor>
    Engine::Ref<Assistor> Arm(CollisionMode mode = CollisionMode::Sphere) {
        // The object stays inactive until mode and owner are set, so the assistor doesn't start
        // without them.
        m_object->SetActive(false);
        Storer = m_object->AddComponent<CommonCollisionStorer>();
        Storer->m_Mode = mode;
        const auto assistor = m_object->AddComponent<Assistor>();
        assistor->m_Owner = Owner;
        m_object->SetActive(true);
        return assistor;
    }
    static std::string Take() { return std::exchange(s_log, {}); }

    Engine::Ref<SceneObject> m_object = SceneObject::Create("Bomb");
    // Created after m_object, on which it is put; the order of these members matters.
    Engine::Ref<Bomb> Owner = m_object->AddComponent<Bomb>();
    Engine::Ref<CommonCollisionStorer> Storer;
};

}  // namespace

TEST_F(CollisionAssistorTest, AnAttackShowsAllHitsAndReportsAsManyAsCount) {
    Fish(1);
    Fish(2);
    Fish(3);
    Target(4, {0, 1, 0});  // is no fish
    Fish(5, {30, 0, 0});
    Arm<SpecialCollisionAssistor>();
    // Here maxValid bounds what is reported during the whole attack and validLimit what one look
    // reports: 2, then the remaining 1, then nothing. EndAssistors makes the full number available
    // again.
    Owner->ChangeAssistorsImpactParameter({.maxValid = 3, .validLimit = 2, .hitLimit = 9});
    std::vector<size_t> told;
    const auto tell = [&](HitSourceMode source, const std::vector<Vector3>& places) {
        if (source == HitSourceMode::Special) told.push_back(places.size());
    };
    EventDispatcher::AddEventListener(Events::UIEvent::HitMultiElements, tell);
    // Both events share one listener. The first tells of 4 hits, the second of the 3 fish among
    // them; number 5 is out of reach.
    EventDispatcher::AddEventListener(Events::UIEvent::HitMultiFishes, tell);
    Pass(3);
    // Which of them are sent depends on the order in which they are found.
    const auto attack = [&] {
        Owner->Sent = 0;
        Owner->BeginAssistors();
        EXPECT_TRUE(Take().starts_with("hit 1 2 3 4"));
        return Owner->Sent;
    };
    EXPECT_EQ(attack(), 2);
    EXPECT_THAT(told, testing::ElementsAre(4, 3));
    EXPECT_EQ(attack(), 1);
    EXPECT_EQ(attack(), 0) << "until the attack ends";
    Owner->EndAssistors();
    Owner->IsMine = false;
    EXPECT_EQ(attack(), 0) << "others report theirs";
    Owner->IsMine = true;
    // Had the look that wasn't ours used up part of the 3, fewer than 2 would be left to send.
    EXPECT_EQ(attack(), 2);
}

TEST_F(CollisionAssistorTest, AnAttackLooksSeveralTimesAndLateTimersFindNobody) {
    Fish(1);
    const auto assistor = Arm<SpecialCollisionAssistor>();
    Pass(3);
    const auto looks = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            Pass();
            TimerManager::Tick();
        }
        // This works because nothing is sent here; the word "worth" has an h too.
        return std::ranges::count(Take(), 'h');  // of "hit"
    };
    Owner->ChangeAssistorsImpactParameter({.maxValid = 0, .impactCount = 3, .impactInterval = 100});
    Owner->BeginAssistors();
    EXPECT_EQ(Take(), "") << "the first look comes with the next frame";
    EXPECT_EQ(looks(20), 2);

    Owner->BeginAssistors();
    Owner->BeginAssistors();
    EXPECT_EQ(looks(20), 2) << "the second beginning replaces the first";
    Owner->BeginAssistors();
    Owner->EndAssistors();
    EXPECT_EQ(looks(20), 0);
    Owner->BeginAssistors();
    // The assistor and its owner go with the object while looks are still due, and those must not
    // reach them. The log outlives both.
    assistor->Object().DestroyNow();
    EXPECT_EQ(looks(20), 0);
}

TEST_F(CollisionAssistorTest, AHitThatIsKnownBeforehandComesFirst) {
    // The far fish is out of reach, so it can be hit only by being named beforehand.
    const Entity near = Fish(1), far = Fish(2, {30, 0, 0});
    Arm<SpecialCollisionAssistor>();
    Owner->ChangeAssistorsImpactParameter({.maxValid = 0, .hitLimit = 5});
    Ids first;
    // The log is sorted and hides the order, so the callback notes who comes first in each of the
    // four strikes.
    Owner->AddCallback([&](const CollisionStorerBase::Hits& hits) {
        first.push_back(World().Get<UniqueIDComponent>(hits.front().entity).identify);
    });
    Pass(3);
    const auto strike = [&](Entity known) {
        Owner->PriorityAssistors({known, {}, {}, {}});
        Owner->BeginAssistors();
        return Take();
    };
    EXPECT_EQ(strike(far), "hit 1 2");
    EXPECT_EQ(strike(near), "hit 1") << "met again, it counts once";
    Owner->ChangeAssistorsImpactParameter({.maxValid = 0, .hitLimit = 1});
    EXPECT_EQ(strike(far), "hit 2") << "one hit: nobody looks";
    // An empty entity counts as no known hit, so the one place goes to the fish that is found.
    EXPECT_EQ(strike({}), "hit 1");
    EXPECT_THAT(first, testing::ElementsAre(2, 1, 2, 1));
}

TEST_F(CollisionAssistorTest, ARayCoversTheWayOfOneFrame) {
    Fish(1, {0, 0, 1});
    Fish(2, {0, 0, 3});
    Arm<SpecialCollisionAssistor>(CollisionMode::Ray);
    Owner->ChangeAssistorsImpactParameter({.maxValid = 0, .hitLimit = 5});
    Pass(3);
    // The ray's length is velocity times frame time times advance. A frame is 1/64, so 64 with 1.5
    // reaches 1.5 and meets the fish at z = 1; 64 with 4 and 256 with 1 both reach 4 and also meet
    // the one at z = 3. Without velocity there is no ray.
    for (const auto& [velocity, advance, hits] :
         {std::tuple{64.0f, 1.5f, "hit 1"}, {64.0f, 4.0f, "hit 1 2"}, {256.0f, 1.0f, "hit 1 2"}, {0.0f, 1.0f, ""}}) {
        Storer->SetParameter({.rayVelocity = velocity, .rayAdvance = advance});
        Owner->BeginAssistors();
        EXPECT_EQ(Take(), hits) << velocity << " " << advance;
    }
}

TEST_F(CollisionAssistorTest, TargetsAreReportedTogetherEachAsOftenAsItCounts) {
    const Entity seven = Fish(7), nine = Fish(9), none = Fish(0);
    const auto assistor = Arm<CacheCollisionAssistor>();
    using Parameter = CollisionStorerBase::ImpactParameter;
    for (const auto& [parameter, sent] : {std::pair{Parameter{.maxValid = 5}, "send 7 9 7 9 7 9"},
                                          {Parameter{OnceMode::First, 2, 5}, "send 7 7 9 9"},
                                          {Parameter{OnceMode::First, 1, 1}, "send 7"}}) {
        Owner->ChangeAssistorsImpactParameter(parameter);
        // The fish with id 0 is hit but never reported, and seven's second hit gives it no more
        // entries than nine has.
        for (const Entity entity : {none, seven, seven, nine}) assistor->HittingEntity(entity);
        Owner->EndAssistors();
        // Hits are logged before the report and are cut off from the front, one entry at a time.
        // The search starts at 1 to pass over the comma an entry may begin with; if no further
        // comma follows, everything is erased and the loop ends.
        std::string log = Take();
        while (log.starts_with("hit") || log.starts_with(", hit")) log.erase(0, log.find(',', 1));
        EXPECT_NE(log.find(sent), std::string::npos) << sent << " in " << log;
        // First and last place of the word are the same if it occurs once. They would also agree
        // if it were missing, which the line above rules out.
        EXPECT_EQ(log.find("send"), log.rfind("send")) << "reported once";
    }
}

TEST_F(CollisionAssistorTest, FishAreReportedWhoseValuesFitIntoWhatIsExpected) {
    for (const int32_t value : {1, 3, 4, 6, 8, 12}) Fish(value);
    Pass(3);
    // The reference is empty and serves only to tell the template which assistor to arm. Each call
    // gets a new object and Bomb, so nothing is left from the attack before.
    const auto send = [&]<class Assistor>(Engine::Ref<Assistor>, CollisionStorerBase::ExtraParameter extra, int limit) {
        m_object = SceneObject::Create("Beast");
        Owner = m_object->AddComponent<Bomb>();
        Arm<Assistor>();
        Owner->ChangeAssistorsImpactParameter({.maxValid = limit});
        Owner->ChangeAssistorsExtraParameter(extra);
        Owner->BeginAssistors();
        const std::string log = Take();
        const size_t at = log.find("send");
        return at == std::string::npos ? "" : log.substr(at);
    };
    const Engine::Ref<BossCollisionAssistor> boss;
    const Engine::Ref<BiteCollisionAssistor> bite;
    // The values are taken from the largest down as long as they fit into 10. The boss takes none
    // above 5, which leaves 4 + 3 + 1 = 8. The bite may begin with 8; after that 6, 4 and 3 would
    // exceed 10, and 1 still fits.
    EXPECT_EQ(send(boss, {10, 5, 0.5f}, 9), "send 4 3 1, worth 4 3 1");
    EXPECT_EQ(send(bite, {10, 5, 0.5f}, 9), "send 8 1, worth 8 1");
    EXPECT_EQ(send(boss, {0, 5, 1}, 9), "");
}
