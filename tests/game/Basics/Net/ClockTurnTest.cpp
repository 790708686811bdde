#include "engine/Assets/Content.h"
#include "engine/Core/Text.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SBossBattleStart.h"
#include "game/Tables/Messages/C2SBuildOneKeyTake.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SEightSignTake.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGetAllGiftInfo.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2SRecharge.h"
#include "game/Tables/Messages/C2STakeMonthTaskBarReward.h"
#include "game/Tables/Messages/ChickenDBInfo.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptIslandPoints.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Messages/S2CGetAllGiftInfo.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTakeMonthTaskBarReward.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Society.h"
#include "server/Tasks.h"
#include "tests/ProjectRoot.h"

namespace {

std::string Text(const std::vector<std::shared_ptr<Msg::Item>>& goods) {
    std::string text;
    for (const auto& item : goods) text += " " + std::to_string(item->Num()) + "x" + std::to_string(item->Id());
    return text;
}

// One player, and the clock on the server's wall.
class Life {
public:
    Life() {
        Server::Beginning::WithPlenty = false;
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        m_accounts.Add("anna");
    }
    ~Life() { Server::ClockAhead = 0; }

    // A time, at which he logs in; a deed; or a command of the developers. False when the server refuses.
    bool Step(const std::string& step) {
        if (const auto time = Engine::DateTime::Parse(step, "yyyy-MM-dd HH:mm")) {
            Server::ClockAhead += time->UnixSeconds() - static_cast<int64_t>(Server::WallClock());
            if (!Do([](Server::Player& player) { player.Role(); })) Create();
            Msg::C2SFlush all;
            all.SetIsLogin(true);
            return Ask(all) != nullptr;
        }
        if (step == "signs in") return Ask(Msg::C2SEightSignTake()) != nullptr;
        if (step == "fights a boss") return Ask(Msg::C2SBossBattleStart()) != nullptr;
        if (step == "empties the city") return Ask(Msg::C2SBuildOneKeyTake()) != nullptr;
        if (step == "takes the free pack") {
            Msg::C2SRecharge request;
            request.SetConfigId(22);
            return Ask(request) != nullptr;
        }
        if (step == "is offered the free pack")
            return Do([](Server::Player& player) {
                for (const auto& bag : player.State<Msg::S2CGetAllGiftInfo>().Bags())
                    if (bag->ConfigId() == 107 && bag->BuyNum()) throw Server::Refusal{1};
            });
        if (step.starts_with("takes step ")) {
            Msg::C2STakeMonthTaskBarReward request;
            request.SetConfigId(static_cast<uint32_t>(std::stoul(step.substr(11))));
            const auto reply = std::static_pointer_cast<Msg::S2CTakeMonthTaskBarReward>(Ask(request));
            if (reply) m_got += Text(reply->Items());
            return reply != nullptr;
        }
        if (step == "is the best")
            return Do([](Server::Player& player) {
                player.State<Msg::S2CApplyAreaInfo>().SetPoint(100'000);
                player.State<Msg::S2CLoginInfo>().ChickenInfo()->SetWinNum(1);
            });
        if (step == "leads on the island")
            return Do([](Server::Player& player) { player.State<Msg::KeptIslandPoints>().Points() = {0, 1000}; });
        if (step == "summons ten")
            return Do([](Server::Player& player) { Server::Count(player, Server::Deed::Summoning, 10); });
        Msg::C2SGMRequest command;
        command.SetContent(step);
        return Ask(command) != nullptr;
    }

    // What he has got, and his letters, each with its kind: " 5x504, 4: 300x28".
    std::string Got() {
        Do([this](Server::Player& player) {
            constexpr uint32_t welcome = 1;
            for (const auto& mail : player.State<Msg::S2CGetAllMail>().MailList())
                if (mail->ConfigId() != welcome)
                    m_got += ", " + std::to_string(mail->ConfigId()) + ":" + Text(mail->AwardList());
        });
        return m_got;
    }

private:
    void Create() {
        Msg::C2SCreateRole role;
        role.SetName("anna");
        role.SetHeroId(HeroId::Maren);
        Ask(role);
    }
    bool Do(const std::function<void(Server::Player&)>& action) {
        Server::Society all(m_accounts);
        try {
            action(all.Of(*m_accounts.Find("anna")));
            return true;
        } catch (const Server::Refusal&) {
            all.Undo();
            return false;
        }
    }
    std::shared_ptr<Msg::Message> Ask(const Msg::Message& request) {
        std::vector<uint8_t> payload;
        request.WriteTo(payload);
        std::shared_ptr<Msg::Message> reply;
        Do([&](Server::Player& player) {
            reply = (*Server::Answer::Find(Server::IdOf(request.Descriptor())))(player, payload);
        });
        return reply;
    }

    Server::Accounts m_accounts{{}};
    std::string m_got;
};

}  // namespace

// A "!" stands before what is refused.
TEST(ClockTurnTest, NothingIsLostAndNothingComesTwice) {
    const std::pair<const char*, const char*> cases[] = {
        // The goals of a month stay for one more, with less at the end; those of December come by letter.
        {"2026-11-20 12:00, item 26 120, 2026-12-01 00:10, takes step 132", " 5x504"},
        {"2026-12-20 12:00, item 24 80, takes step 133, 2027-01-01 00:10, !takes step 134", " 30x2, 5: 3x504"},
        // So does what the pass and events have brought.
        {"2026-12-20 12:00, item 20 1000, 2027-01-02 12:00", ", 5: 400x1 30x5"},
        {"2026-11-11 12:00, summons ten, 2026-12-11 12:00", ", 5: 2x209, 5: 500x1"},
        // Each week has its letter, though he was away.
        {"2026-11-04 12:00, is the best, 2026-11-17 12:00",
         ", 4: 300x28 150x2, 14: 30x28 15x2, 4: 300x28 150x2, 14: 30x28 15x2"},
        // The island's ranking begins anew: there is only one.
        {"2026-11-04 12:00, leads on the island, 2026-11-17 12:00", ", 15: 100x223"},
        // Limits begin anew before he sees them.
        {"2026-11-11 12:00, takes the free pack, !is offered the free pack, 2026-11-12 12:00, is offered the free "
         "pack, "
         "takes the free pack",
         ""},
        // The clock is set back over midnight, or was wrong by a month.
        {"2026-11-12 00:30, signs in, 2026-11-11 23:30, !signs in, 2026-11-12 00:40, !signs in, 2026-11-13 00:10, "
         "signs in",
         ""},
        {"2026-12-25 12:00, story 6, fights a boss, fights a boss, fights a boss, !fights a boss, 2026-11-25 12:00, "
         "fights a boss, empties the city",
         ""},
    };
    for (const auto& [steps, got] : cases) {
        Life anna;
        for (const std::string_view step : Engine::Split(steps, ", ")) {
            const bool isRefused = step.starts_with("!");
            EXPECT_EQ(anna.Step(std::string(step.substr(isRefused ? 1 : 0))), !isRefused) << steps << ": " << step;
        }
        EXPECT_EQ(anna.Got(), got) << steps;
    }
}
