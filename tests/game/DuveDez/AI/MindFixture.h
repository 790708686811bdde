/*
 * Extends the skill fixture with behaviour trees and crowd avoidance, so that units decide and
 * walk by themselves in a test. The text of the trees is read once per suite and parsed anew for
 * each test. Jobs run synchronously and the random numbers start from a fixed seed, so a run can
 * be repeated. Time should go through this class's Pass, which moves the crowd along with the
 * skills.
 */
#pragma once

#include "game/DuveDez/AI/Minds/MonsterAIManager.h"
#include "game/DuveDez/Varnok/Avoidance/OrcaUtils.h"
#include "game/DuveDez/Varnok/Presentation/Globle.h"
#include "game/DuveDez/VK_Battle/Managers/PlayerMaker.h"
#include "tests/game/DuveDez/Skill/SkillFixture.h"

// Units that think by the trees of the game, and walk through the crowd.
class MindTest : public SkillTest {
protected:
    static void SetUpTestSuite() {
        SkillTest::SetUpTestSuite();
        for (const char* name : {"monster_ai", "monster_strike_ai", "monster_matrix_ai", "hero_ai", "arena_hero_ai"})
            s_minds[name] = Engine::Content::Read("Trees/" + std::string(name) + ".xml").value();
    }
    void SetUp() override {
        SkillTest::SetUp();
        std::vector<std::string> problems;
        for (const auto& [name, text] : s_minds)
            Trellisk::ReadTree(Engine::Xml::Parse(text), name, name, AI::ActorAIComponent::msAIResourceRoot.Get(),
                               problems);
        // A tree that didn't parse would show up later only as a unit acting oddly, so problems
        // are reported here.
        EXPECT_THAT(problems, testing::IsEmpty());
        Engine::Jobs::SetSynchronous(true);
        Engine::SharedRandom() = Engine::Random(7);
        Varnok::EntityOrcaApply::Enable(true);
        Varnok::OrcaOpponentController::Initialize();
        Varnok::OrcaFriendController::Initialize();
        m_maker = Engine::SceneObject::Create("Maker")->AddComponent<Varnok::PlayerMaker>();
    }
    // The base class comes last, as it came first in SetUp: triggers and crowd controllers end
    // while its world still stands.
    void TearDown() override {
        AI::TriggerBus::Clear();
        Varnok::OrcaOpponentController::Exit();
        Varnok::OrcaFriendController::Exit();
        Engine::Jobs::SetSynchronous(false);
        SkillTest::TearDown();
    }

    // Goes in steps of 20 ms and rounds up: 50 takes three steps and lasts 60. In each step the
    // crowd is scheduled first and completed after the skills and frames have run. This hides the
    // base's Pass, which would leave the crowd standing.
    void Pass(int milliseconds) {
        for (; milliseconds > 0; milliseconds -= 20) {
            Varnok::OrcaOpponentController::Instance().Schedule(0.02f);
            Varnok::OrcaFriendController::Instance().Schedule(0.02f);
            SkillTest::Pass(20);
            Varnok::OrcaOpponentController::Instance().TryComplete();
            Varnok::OrcaFriendController::Instance().TryComplete();
        }
    }
    // The one that the player steers.
    static Entity Player() {
        auto& heroes = VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails;
        // Replaces the whole list, so the account owns hero 10001 alone, whatever was there
        // before.
        heroes = {HeroConfig::Get(10001)->GetHeroAttributeDetail()};
        Varnok::PlayerSelfDatabase::heroID = 10001;
        EXPECT_TRUE(Varnok::PlayerMaker::CreatePlayer());
        return Varnok::PlayerMaker::PlayerEntity();
    }
    static std::vector<Entity> Monsters(const Varnok::MonsterCreateElement& order) {
        std::vector<Entity> monsters;
        VK_Base::SummonManager::CreateMonster(order, &monsters);
        return monsters;
    }
    static Engine::Vector2 PlaceOf(Entity unit) { return Engine::Vector2(Get<Engine::LocalTransform>(unit).Position); }
    static int32_t Life(Entity unit) { return Get<Varnok::HealthComponent>(unit).current; }

private:
    // Static, so the files read in SetUpTestSuite serve all tests of the suite.
    static inline std::map<std::string, std::string> s_minds;
    Engine::Ref<Varnok::PlayerMaker> m_maker;
};
