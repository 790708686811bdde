/*
 * Checks how RoyaleMatch keeps its state when the server's news come twice, late or in the wrong
 * order. The fixture packs messages into frames and gives them straight to a MessageReceiver, so
 * neither a server nor a screen is needed. What the state announces over the trigger bus is
 * collected as text in Heard, and the test compares both the state and these texts. Its steps form
 * one match from the finding to the second wave, so they can't be reordered.
 */
#include "game/Account/State/RoyaleMatch.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/MessageReceiver.h"
#include "game/Tables/Messages/Descriptor.h"
#include "game/Tables/Messages/S2CChickenBattleBoss.h"
#include "game/Tables/Messages/S2CChickenEndMatch.h"
#include "game/Tables/Messages/S2CChickenSelectEvent.h"
#include "game/Tables/Messages/S2CChickenState.h"
#include "tests/game/Tables/Config/TableFixture.h"

using namespace VK_UI;

namespace {

// The two numbers must follow each other, because Room numbers the second player of a team first +
// 1.
constexpr uint64_t Own = 100'050, Mate = 100'051;

// The test takes state 3 for the choice of heroes, 4 for the loading and 5 for the battle.
std::shared_ptr<Msg::ChickBattleRoom> Room(uint32_t state, uint32_t wave = 0, bool isNew = true) {
    auto room = std::make_shared<Msg::ChickBattleRoom>();
    room->SetRoomId(7);
    room->SetState(state);
    room->SetWave(wave);
    room->SetIsNewWave(isNew);
    // The own team comes second, so that OwnTeamFirst has something to change.
    for (const uint64_t first : {uint64_t(1), Own}) {
        const auto& team = room->TeamInfos().emplace_back(std::make_shared<Msg::ChickTeam>());
        for (const uint64_t role : {first, first + 1}) {
            const auto& player = team->PlayerInfos().emplace_back(std::make_shared<Msg::ChickenPlayerInfo>());
            player->SetPlayerInfo(std::make_shared<Msg::CommonPlayerInfo>());
            player->PlayerInfo()->SetRoleId(role);
        }
        const auto& boss = team->BossHpInfos().emplace_back(std::make_shared<Msg::ChickenBoss>());
        boss->SetWave(wave);
        // The boss is at full life in whatever room this makes, so a room told after some hits is
        // an outdated one.
        boss->SetBossHp(1000);
        boss->SetBossMaxHp(1000);
    }
    return room;
}

class RoyaleStateTest : public TableTest {
protected:
    RoyaleStateTest() {
        m_receiver.Initialize();
        VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo.emplace().onlyId = Own;
        // The callbacks hold this, so the triggers are kept for TearDown, which removes them
        // before the fixture is gone.
        m_triggers = {AI::TriggerBus::AddTrigger(
                          RoyaleWaveBegan, [this](int32_t wave) { Heard.push_back("wave " + std::to_string(wave)); }),
                      AI::TriggerBus::AddTrigger(
                          RoyaleMateHitBoss, [this](int32_t life) { Heard.push_back("mate " + std::to_string(life)); }),
                      AI::TriggerBus::AddTrigger(RoyaleEventThrown, [this](auto event) {
                          Heard.push_back("event " + std::to_string(event->EventId()));
                      })};
    }
    void TearDown() override {
        for (const auto& trigger : m_triggers) AI::TriggerBus::RemoveTrigger(trigger);
        VK_Base::Data::AccountInfo::RecreateInstance();
        TableTest::TearDown();
    }

    // A frame has a head of ten bytes, with the message's number in the first two, and then the
    // message. The receiver must know the number, or the expectation fails.
    void Push(const Msg::Message& message) {
        Varnok::NetBytes frame(10);
        const auto id = static_cast<uint16_t>(message.Descriptor().Id);
        std::memcpy(frame.data(), &id, sizeof id);
        message.WriteTo(frame);
        EXPECT_TRUE(m_receiver.TryResponse(frame));
    }
    void Tell(const std::shared_ptr<Msg::ChickBattleRoom>& room) {
        Msg::S2CChickenState news;
        news.SetBattleRoomInfo(room);
        Push(news);
    }
    // The life is what the hit takes away, not what is left.
    void Hit(uint64_t role, uint32_t wave, uint32_t life) {
        Msg::S2CChickenBattleBoss news;
        news.SetRoleId(role);
        news.SetWave(wave);
        news.SetHP(life);
        Push(news);
    }
    void Throw(uint64_t role, uint64_t target, uint32_t event) {
        Msg::S2CChickenSelectEvent news;
        news.SetRoleId(role);
        news.SetTargetRoleId(target);
        news.SetEventId(event);
        Push(news);
    }

    std::vector<std::string> Heard;

private:
    Varnok::MessageReceiver m_receiver;
    std::vector<AI::TriggerRef> m_triggers;
};

}  // namespace

TEST_F(RoyaleStateTest, NewsThatComeTwiceOrLateChangeNothing) {
    Tell(Room(5, 3));  // of a match that the player isn't in any more
    EXPECT_FALSE(RoyaleMatch::Room);
    Msg::S2CChickenEndMatch found;
    found.SetRoom(Room(3));
    Push(found);
    EXPECT_EQ(RoyaleMatch::Now, RoyaleMatch::Step::Heroes);
    // The loading has begun, so the older news about the heroes must not lead back to their
    // choice.
    Tell(Room(4));
    Tell(Room(3));
    EXPECT_EQ(RoyaleMatch::Now, RoyaleMatch::Step::Loading);
    Tell(Room(5, 1));
    Tell(Room(5, 1));
    Tell(Room(4));
    EXPECT_EQ(RoyaleMatch::Now, RoyaleMatch::Step::Battle);
    EXPECT_TRUE(Heard.empty()) << "the first wave comes with the battle";

    const auto teams = RoyaleMatch::OwnTeamFirst();
    ASSERT_EQ(teams.size(), 2);
    EXPECT_TRUE(teams[0].IsOwn);
    EXPECT_EQ(teams[0].Place, 1);
    EXPECT_EQ(RoyaleMatch::Mate()->PlayerInfo()->RoleId(), Mate);

    // In wave 1 the own team takes 300 + 100 of 1000, so 600 are left. The rival's 5000 are more
    // than his boss has, which must end at 0 and not wrap around. The hit for wave 2 doesn't count
    // yet.
    Hit(Mate, 1, 300);
    Hit(Own, 1, 100);
    Hit(1, 1, 5000);
    Hit(Mate, 2, 300);
    Tell(Room(5, 1, false));  // from before the hits
    EXPECT_EQ(RoyaleMatch::OwnTeamFirst()[0].Boss()->BossHp(), 600);
    EXPECT_EQ(RoyaleMatch::OwnTeamFirst()[1].Boss()->BossHp(), 0);
    // Just the mate's hit is announced, not the player's own or a rival's. The exchange empties
    // the list for the next part.
    EXPECT_EQ(std::exchange(Heard, {}), std::vector<std::string>{"mate 300"});

    Tell(Room(5, 2));
    Tell(Room(5, 2));
    Throw(1, Own, 4);
    Throw(1, Own, 4);
    // The room knows of another one already, which comes by itself later.
    const auto room = Room(5, 2, false);
    // This is player 1 of the other team, whom the mate's throw below names as its target.
    room->TeamInfos()[0]->PlayerInfos()[0]->Events().push_back(std::make_shared<Msg::ChickenEvent>());
    room->TeamInfos()[0]->PlayerInfos()[0]->Events()[0]->SetEventId(5);
    room->TeamInfos()[0]->PlayerInfos()[0]->Events()[0]->SetSourceRoleId(Mate);
    room->TeamInfos()[0]->PlayerInfos()[0]->Events()[0]->SetWave(2);
    Tell(room);
    Throw(Mate, 1, 5);
    // Event 4 was told twice and is missing in the last room, yet the player has it exactly once.
    EXPECT_EQ(RoyaleMatch::Self()->Events().size(), 1);
    EXPECT_EQ(Heard, (std::vector<std::string>{"wave 2", "event 4", "event 5"}));
}
