/*
 * Follows the numbers that fly up from damaged units, from their creation to their reuse.
 * DoCreateWord makes a word at once, CreateWord leaves it to a timer, and frames then move, shrink
 * and fade it. Finished words are kept and taken again for the same kind of damage, which the
 * tests see by comparing entities and counting them.
 */
#include "game/Rules/Look/DamageWords.h"

#include "game/Framework/Timers/AITimer.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace VK_Battle;
using Engine::Vector3;

namespace {

class DamageWordTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        // Only two kinds of digits are in the table; the second test needs a damage type whose
        // digits are absent.
        Write("EffectsDataConfig", R"([
{"id": 90101, "effectStr": "digits", "width": 1, "hight": 1, "horizontal": 1, "vertical": 10, "colliderCenterPointX": 0.5},
{"id": 90103, "effectStr": "greens", "width": 1, "hight": 1, "horizontal": 1, "vertical": 10, "colliderCenterPointX": 0.5}
])");
        Write("ParamDataConfig", R"([
{"id": 221, "param": "0.5"},
{"id": 222, "param": "1"}
])");
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
    }
    // Runs whole frames, so the time passed is rounded up to the next 0.02 seconds.
    static void Pass(float seconds) {
        for (; seconds > 0; seconds -= 0.02f) Frame();
    }
    static int Words() { return World().Count(Engine::All<WordMoveComponent>()); }
    // The cells of the sheet that can be seen.
    static std::string Digits(Entity word) {
        std::string text;
        // Digits that a word doesn't need stay in place with an alpha of 0, so they must be
        // skipped here. The digit 0 is in row 10, which is why 1005 reads "1 10 10 5 ".
        for (const Engine::Child& digit : World().Buffer<Engine::Child>(word))
            if (Get<Varnok::AFPropertyColorComponent>(digit.Value).Value.w > 0)
                text += std::to_string(int(Get<Varnok::AFPropertyRowComponent>(digit.Value).Value)) + " ";
        return text;
    }
};

TEST_F(DamageWordTest, ANumberFliesUpFadesAndBecomesAnotherOfItsKind) {
    const Entity word = WordMoveSystem::DoCreateWord({3, 4, 0}, DamageType::Nomal, 1005);
    Frame();
    EXPECT_EQ(Digits(word), "1 10 10 5 ");
    Pass(0.35f);
    const auto& place = Get<Engine::LocalTransform>(word);
    // About halfway the word has risen 0.75 of its 1.5 units and shrunk to three quarters.
    EXPECT_NEAR(place.Position.y, 4 + 1.5f / 2, 0.1f);
    EXPECT_NEAR(place.Scale, 0.75f, 0.05f);
    Pass(0.4f);
    EXPECT_EQ(Digits(word), "");

    // The faded word isn't given to another kind, but the next Nomal one gets it. The one after
    // that finds it flying and has to be a new entity, which makes three.
    EXPECT_NE(WordMoveSystem::DoCreateWord({}, DamageType::Heal, 7), word);
    EXPECT_EQ(WordMoveSystem::DoCreateWord({1, 1, 0}, DamageType::Nomal, 42), word);
    EXPECT_NE(WordMoveSystem::DoCreateWord({}, DamageType::Nomal, 8), word) << "it is in the air";
    Pass(0.5f);
    EXPECT_EQ(Digits(word), "4 2 ");
    Pass(0.3f);
    const Entity longer = WordMoveSystem::DoCreateWord({}, DamageType::Nomal, 123456);
    Frame();
    // A reused word last showed two digits at the most, so it has to make room for six.
    EXPECT_EQ(Digits(longer), "1 2 3 4 5 6 ");
    EXPECT_EQ(Words(), 3) << "in all";

    // Of the player's hero, and then of somebody else again.
    const auto blue = [this](bool isOwnLoss) {
        const Entity loss = WordMoveSystem::DoCreateWord({}, DamageType::Nomal, 5, isOwnLoss);
        // Taken before the wait, but read after it: fading lowers the alpha and leaves the blue
        // part to be compared.
        const Entity digit = World().Buffer<Engine::Child>(loss)[0].Value;
        Pass(0.8f);
        return Get<Varnok::AFPropertyColorComponent>(digit).Value.z;
    };
    Pass(0.8f);
    EXPECT_LT(blue(true), 0.5f);
    EXPECT_EQ(blue(false), 1);
}

TEST_F(DamageWordTest, NumbersAppearWhenThePlayerWantsThem) {
    const auto ask = [](DamageType type) {
        WordMoveSystem::CreateWord({}, type, 5, false);
        // CreateWord only schedules the word; without this run of the timers the count wouldn't
        // change.
        AITIME::AITimeManager::Instance->Process();
        return Words();
    };
    VK_Base::InGamingData::CloseDamageWord = true;
    EXPECT_EQ(ask(DamageType::Nomal), 0);
    VK_Base::InGamingData::CloseDamageWord = false;
    EXPECT_EQ(ask(DamageType::Nomal), 1);
    EXPECT_EQ(ask(DamageType::Strike), 1) << "its digits aren't in the table";
}

}  // namespace
