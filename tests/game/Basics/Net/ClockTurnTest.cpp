#include "engine/Assets/Content.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/TrialConfig.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Messages/C2SApplyAreaInfo.h"
#include "game/Tables/Messages/C2SApplyTrialCampInfo.h"
#include "game/Tables/Messages/C2SAreaTakeOnHookReward.h"
#include "game/Tables/Messages/C2SBossBattleBuyNum.h"
#include "game/Tables/Messages/C2SBossBattleStart.h"
#include "game/Tables/Messages/C2SBuildOneKeyTake.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SEightSignTake.h"
#include "game/Tables/Messages/C2SEnterTrialCampInfo.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGetAllGiftInfo.h"
#include "game/Tables/Messages/C2SGetBattleTicket.h"
#include "game/Tables/Messages/C2SGetTaskInfo.h"
#include "game/Tables/Messages/C2SGetTrialStrength.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2SLookAdBefore.h"
#include "game/Tables/Messages/C2SRecharge.h"
#include "game/Tables/Messages/C2SShopBuy.h"
#include "game/Tables/Messages/C2STakeFourteenTask.h"
#include "game/Tables/Messages/C2STakeMonthTaskBarReward.h"
#include "game/Tables/Messages/C2STrialCampInfoBattleEnd.h"
#include "game/Tables/Messages/ChickenDBInfo.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptIslandPoints.h"
#include "game/Tables/Messages/Mail.h"
#include "game/Tables/Messages/PassInfo.h"
#include "game/Tables/Messages/PosXY.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/S2CEnterTrialCampInfo.h"
#include "game/Tables/Messages/S2CGetAllGiftInfo.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CGetPassInfo.h"
#include "game/Tables/Messages/S2CGetTaskInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CLookAdBefore.h"
#include "game/Tables/Messages/S2CRecharge.h"
#include "game/Tables/Messages/S2CTakeFourteenTask.h"
#include "game/Tables/Messages/S2CTakeMonthTaskBarReward.h"
#include "game/Tables/Messages/S2CTrialCampInfoBattleEnd.h"
#include "game/Tables/Messages/TaskInfo.h"
#include "game/Tables/Messages/TrialInfoDB.h"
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
            Server::Due::Run(m_accounts, [](Server::Society&) {});
            if (!Do([](Server::Player& player) { player.Role(); })) Create();
            Msg::C2SFlush all;
            all.SetIsLogin(true);
            return Ask(all) != nullptr;
        }
        if (step == "signs in") return Ask(Msg::C2SEightSignTake()) != nullptr;
        if (step == "fights a boss") return Ask(Msg::C2SBossBattleStart()) != nullptr;
        if (step == "buys a battle") return Ask(Msg::C2SBossBattleBuyNum()) != nullptr;
        if (step == "empties the city") return Ask(Msg::C2SBuildOneKeyTake()) != nullptr;
        if (step == "sees the arena") return Ask(Msg::C2SApplyAreaInfo()) != nullptr;
        if (step == "takes its hours") return Ask(Msg::C2SAreaTakeOnHookReward()) != nullptr;
        if (step == "waits for a ticket") return Ask(Msg::C2SGetBattleTicket()) != nullptr;
        if (step == "rests") return Ask(Msg::C2SGetTrialStrength()) != nullptr;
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
        if (step == "takes the first goal") {
            Msg::C2STakeFourteenTask request;
            request.SetConfigId(500);
            return Ask(request) != nullptr;
        }
        if (step == "beats a boss")
            return Do([](Server::Player& player) { Server::Reach(player, Server::Deed::BossLevel, 1); });
        if (step == "has a task of bosses done") {
            const auto told = std::static_pointer_cast<Msg::S2CGetTaskInfo>(Ask(Msg::C2SGetTaskInfo()));
            return std::ranges::any_of(told->TaskInfos(), [](const auto& task) {
                const auto* row =
                    DataConfig::Get<ActivityLimitTimeDataConfig>().Find(static_cast<int32_t>(task->Id()), false);
                return row && row->GetTaskID() == static_cast<int32_t>(Server::Deed::BossLevel) && task->Count() == 1;
            });
        }
        if (step == "is an old account") return m_accounts.Find("anna")->State.erase("KeptEvents") == 1;
        if (step == "sees the island") return Ask(Msg::C2SApplyTrialCampInfo()) != nullptr;
        if (step == "lands there") return Ask(Msg::C2SEnterTrialCampInfo()) != nullptr;
        if (step == "sets out") return Step("sees the island") && Step("lands there");
        if (step == "conquers the island") {
            Do([](Server::Player& player) {
                const auto* camp =
                    DataConfig::Get<TrialMapDataConfig>().First([](const auto& tile) { return tile.isBossCamp != 0; });
                const auto& run = player.State<Msg::S2CApplyTrialCampInfo>().CampInfo();
                player.State<Msg::TrialInfoDB>().SetSetPos(run->PlayerPos());
                run->SetPlayerPos(std::make_shared<Msg::PosXY>());
                run->PlayerPos()->SetX(static_cast<uint32_t>(camp->tilePosX));
                run->PlayerPos()->SetY(static_cast<uint32_t>(camp->tilePosY));
            });
            Msg::C2STrialCampInfoBattleEnd end;
            end.SetIsVictory(true);
            const auto reply = std::static_pointer_cast<Msg::S2CTrialCampInfoBattleEnd>(Ask(end));
            if (reply) m_got += Text(reply->Items()) + ";";
            return reply != nullptr;
        }
        if (step.starts_with("buys ")) {
            Msg::C2SShopBuy request;
            request.SetId(static_cast<uint32_t>(std::stoul(step.substr(5))));
            request.SetNum(1);
            return Ask(request) != nullptr;
        }
        if (step == "has a run")
            return Do([](Server::Player& player) {
                if (!player.State<Msg::S2CApplyTrialCampInfo>().CampInfo()) throw Server::Refusal{1};
            });
        if (step == "has a card")
            return Do([](Server::Player& player) {
                if (player.State<Msg::S2CGetPassInfo>().Info()->BuyCarId().empty()) throw Server::Refusal{1};
            });
        if (step.starts_with("orders ")) {
            Msg::C2SRecharge request;
            request.SetConfigId(static_cast<uint32_t>(std::stoul(step.substr(7))));
            const auto reply = std::static_pointer_cast<Msg::S2CRecharge>(Ask(request));
            if (reply) m_order = reply->OrderStr();
            return reply != nullptr;
        }
        if (step == "accepts the city's advert") {
            Msg::C2SLookAdBefore request;
            request.SetAdvertisementConfigId(19);
            const auto reply = std::static_pointer_cast<Msg::S2CLookAdBefore>(Ask(request));
            if (reply) m_order = reply->OnlyId();
            return reply != nullptr;
        }
        if (step == "pays" || step == "has seen it") return Step("settle " + m_order);
        if (step.starts_with("owns ")) {
            const auto words = Engine::Split(step, " ");
            return Do([&](Server::Player& player) {
                if (std::to_string(player.ItemCount(Engine::Parse<uint32_t>(words[1]).value())) != words[2])
                    throw Server::Refusal{1};
            });
        }
        if (step == "has won a royale")
            return Do([](Server::Player& player) { player.State<Msg::S2CLoginInfo>().ChickenInfo()->SetWinNum(1); });
        if (step == "is the best")
            return Do([](Server::Player& player) {
                player.State<Msg::S2CApplyAreaInfo>().SetPoint(100'000);
                player.State<Msg::S2CLoginInfo>().ChickenInfo()->SetWinNum(1);
            });
        if (step == "leads on the island")
            return Do([](Server::Player& player) { player.State<Msg::KeptIslandPoints>().Points() = {0, 1000}; });
        if (step == "summons ten")
            return Do([](Server::Player& player) { Server::Count(player, Server::Deed::Summoning, 10); });
        const std::string_view commands[] = {"item", "story", "city", "settle"};
        if (!std::ranges::count(commands, Engine::Split(step, " ")[0]))
            throw std::invalid_argument("nobody knows the step \"" + step + "\"");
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

    // What the ends of events have sent him, by goods.
    std::map<uint32_t, uint32_t> Earned() {
        std::map<uint32_t, uint32_t> sum;
        Do([&sum](Server::Player& player) {
            constexpr uint32_t ofRoyale = 2, ofAllOthers = 5;
            for (const auto& mail : player.State<Msg::S2CGetAllMail>().MailList())
                for (const auto& item : mail->AwardList())
                    if (mail->ConfigId() == ofRoyale || mail->ConfigId() == ofAllOthers) sum[item->Id()] += item->Num();
        });
        return sum;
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
        std::shared_ptr<Msg::Message> reply;
        Do([&](Server::Player& player) { reply = Server::Answer::To(player, request); });
        return reply;
    }

    Server::Accounts m_accounts{{}};
    std::string m_got, m_order;
};

// A "!" stands before what is refused.
void Live(Life& life, const std::string& steps) {
    for (const std::string_view step : Engine::Split(steps, ", ")) {
        const bool isRefused = step.starts_with("!");
        EXPECT_EQ(life.Step(std::string(step.substr(isRefused ? 1 : 0))), !isRefused) << steps << ": " << step;
    }
}

}  // namespace

TEST(ClockTurnTest, NothingIsLostAndNothingComesTwice) {
    const std::pair<const char*, const char*> cases[] = {
        // The goals of a month stay for one more, with less at the end; those of December come by letter.
        {"2026-11-20 12:00, item 26 120, 2026-12-01 00:10, takes step 132", " 5x504"},
        {"2026-12-20 12:00, item 24 80, takes step 133, 2027-01-01 00:10, !takes step 134", " 30x2, 5: 3x504"},
        // So does what the pass and events have brought.
        {"2026-12-20 12:00, item 20 1000, 2027-01-02 12:00", ", 5: 400x1 30x5"},
        {"2026-11-11 12:00, summons ten, 2026-12-11 12:00", ", 10: 60x2, 5: 2x209 500x1 15x2, 5: 1200x1 20x2 1x533"},
        // Each week has its letter, though he was away.
        {"2026-11-04 12:00, is the best, 2026-11-17 12:00",
         ", 4: 300x28 150x2 12x17, 14: 30x28 15x2, 4: 300x28 150x2 12x17, 14: 30x28 15x2"},
        // The island's ranking begins anew: there is only one.
        {"2026-11-04 12:00, leads on the island, 2026-11-17 12:00", ", 15: 100x223"},
        // An account from before events were kept loses nothing either.
        {"2026-12-20 12:00, item 10 3, item 20 1000, is an old account, 2027-01-04 12:00", ", 5: 900x1 30x5"},
        // Each difficulty of the island pays its rewards once a week, whatever the clock has shown meanwhile.
        {"2026-11-11 12:00, sets out, item 230 30, conquers the island, sets out, item 230 30, conquers the island, "
         "sees the island, 2026-11-18 12:00, sees the island, 2026-11-12 12:00, sets out, item 230 30, conquers the "
         "island, 2026-11-18 12:00, sets out, item 230 30, conquers the island",
         " 60x223 40x230 30x224 500x1 15x223 20x2; 60x223 40x230; 60x223 40x230; 60x223 40x230 30x224 500x1 15x223 "
         "20x2;, 15: 20x223, 5: 900x1, 5: 900x1"},
        // Whoever lands there when the week has just begun has all of it.
        {"2026-11-15 23:59, sees the island, 2026-11-16 00:01, lands there, sees the island, has a run", ""},
        // A portrait that he has isn't sold again with the next month.
        {"2026-11-11 12:00, item 1 9000, buys 403, !buys 403, 2026-12-11 12:00, !buys 403, buys 404", ""},
        // Battles that he has bought wait until he fights them.
        {"2026-11-11 12:00, item 2 900, buys a battle, buys a battle, fights a boss, fights a boss, fights a boss, "
         "fights a boss, 2026-11-12 12:00, fights a boss, fights a boss, fights a boss, fights a boss, !fights a boss, "
         "2026-11-13 12:00, fights a boss, fights a boss, fights a boss, !fights a boss",
         ""},
        // Limits begin anew before he sees them.
        {"2026-11-11 12:00, takes the free pack, !is offered the free pack, 2026-11-12 12:00, is offered the free "
         "pack, "
         "takes the free pack",
         ""},
        // The clock is set back over midnight, or was wrong by a month.
        {"2026-11-12 00:30, signs in, 2026-11-11 23:30, !signs in, 2026-11-12 00:40, !signs in, 2026-11-13 00:10, "
         "signs in",
         ""},
        // Whoever has beaten a boss before is told so by the next new soldier's tasks.
        {"2026-11-11 12:00, beats a boss, 2026-11-20 12:00, has a task of bosses done", ""},
        // What was paid is delivered, also when the offer has ended meanwhile: a pack of three days, and a card of the
        // season, with ten levels and the rewards of those that he had reached.
        {"2026-11-11 12:00, city 2, orders 25, 2026-11-20 12:00, !orders 25, owns 5 0, pays, owns 5 200, !pays", ""},
        {"2026-12-31 12:00, item 20 1000, orders 53, 2027-01-02 12:00, !orders 53, pays, !has a card",
         ", 5: 400x1 30x5, 5: 14x504 390x2 76x201 10x3 20x217 1600x1 1x209 60x5"},
        // Levels that no longer fit bring their price, and nobody can buy them any more.
        {"2026-11-11 12:00, item 20 10500, !orders 53, !orders 54, orders 52, pays, has a card, item 20 -500, orders "
         "54, item 20 500, !orders 54, owns 2 400, pays, owns 2 480, !pays",
         ""},
        {"2026-12-28 12:00, item 20 10000, orders 53, item 20 4500, 2027-01-02 12:00, pays",
         ", 5: 4800x1 180x5 48x201 30x3 4x504, 5: 23x504 1620x2 120x201 60x217 3x209 1x110003 1x120003"},
        // One advert of the city a day, however often he asks for it; and none is in vain.
        {"2026-11-11 12:00, item 533 -2, accepts the city's advert, accepts the city's advert, has seen it, !has seen "
         "it, !accepts the city's advert, owns 53 1, 2026-11-12 23:50, accepts the city's advert, 2026-11-13 00:10, "
         "has "
         "seen it, !accepts the city's advert, owns 53 1, 2026-11-14 12:00, accepts the city's advert",
         ""},
        // The clock was ahead before he earned anything: for a while, or from his first day on.
        {"2026-12-28 12:00, 2027-04-20 12:00, 2026-12-28 12:00, item 32 500, has won a royale, 2027-01-02 "
         "12:00, 2027-01-03 12:00",
         ", 10: 60x2, 2: 1x504 20x2, 5: 1500x1 100x2 30x201 1x209 3x504 40x35"},
        {"2026-12-28 12:00, item 32 500, 2027-04-20 12:00, 2026-12-28 12:00, 2027-01-02 12:00, 2027-01-03 12:00",
         ", 10: 60x2, 5: 1500x1 100x2 30x201 1x209 3x504 40x35"},
        {"2031-01-05 12:00, orders 43, pays, 2026-12-28 12:00, has a card, item 20 1000, has won a royale, 2027-01-02 "
         "12:00, !has a card, 2027-01-03 12:00",
         ", 2: 1x504 20x2, 5: 400x1 30x2 30x5 20x201"},
        // It shows a season again that was over before he played at all.
        {"2026-12-28 12:00, 2027-01-03 12:00, has won a royale, 2026-12-28 12:00, 2027-01-03 12:00", ""},
        {"2026-12-25 12:00, story 6, fights a boss, fights a boss, fights a boss, !fights a boss, 2026-11-25 12:00, "
         "fights a boss, !empties the city",
         ""},
        // What grows with time begins anew where the clock is set back: it neither comes at once nor stops for a month.
        {"2026-12-25 12:00, is the best, sees the arena, rests, item 225 -20, item 3 -2, 2026-11-25 12:00, sees the "
         "arena, !takes its hours, rests, owns 225 80, waits for a ticket, owns 3 28, 2026-11-25 12:05, waits for a "
         "ticket, owns 3 29, 2026-11-25 15:00, takes its hours, rests, !owns 225 80",
         ""},
    };
    for (const auto& [steps, got] : cases) {
        Life anna;
        Live(anna, steps);
        EXPECT_EQ(anna.Got(), got) << steps;
    }
}

// One life with something earned in each event that has an end. Whatever the clock has shown in between, each of them
// goes on when it is right, and sends the same at its end, once. Afterwards nothing counts for it.
TEST(ClockTurnTest, EachEventSendsOnceWhatWasEarned) {
    const std::string earned =
        "2027-01-05 12:00, story 6, summons ten, item 10 3, item 26 40, item 34 50, item 31 50, item 20 1000, "
        "has won a royale, orders 43, pays, sets out, item 230 30, has a card, has a run, ";
    const std::string later =
        "2027-01-06 12:00, sees the island, has a card, has a run, 2027-04-21 12:00, sees the island, !has a card, "
        "!has a run, !takes the first goal, item 10 30, 2027-04-21 23:00, 2027-04-22 12:00";
    const char* const clocks[] = {"",
                                  "1970-01-01 08:10, has a card, sees the island, has a run, 2022-12-31 12:00, "
                                  "2023-01-04 12:00, has a card, sees the island, has a run, ",
                                  "2026-12-31 12:00, has a card, sees the island, has a run, ",
                                  "2027-04-20 12:00, !has a card, sees the island, !has a run, "};
    const std::map<uint32_t, uint32_t> sent{{1, 3100}, {2, 175}, {5, 30},  {201, 20},   {209, 2},
                                            {224, 30}, {504, 1}, {533, 1}, {1010, 140}, {1012, 140}};
    for (const std::string clock : clocks) {
        Life anna;
        Live(anna, earned + clock + later);
        EXPECT_EQ(anna.Earned(), sent) << clock;
    }
}
