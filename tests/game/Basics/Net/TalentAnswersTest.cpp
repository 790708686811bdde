/*
 * Gives a player four learned talents and one of several notes of what they cost, lets her learn a
 * fifth, and then resets her talents twice. Requests go straight to the server's answers, without
 * a connection. Each case has accounts of its own, so no balance carries over.
 */
#include "engine/Assets/Content.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SNewTalentActivation.h"
#include "game/Tables/Messages/C2SResetTalent.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptTalents.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Society.h"
#include "tests/ProjectRoot.h"

// Prices change. An account from before may have noted what it paid, or not: while all talents cost points, or when
// they cost more. Whoever starts over can learn the same again, and loses nothing; and it comes back once.
TEST(TalentAnswers, WhoStartsOverCanLearnTheSameAgain) {
    struct Case {
        std::map<int32_t, uint32_t> Noted;
        uint32_t Points, Stones;  // that come back
    };
    // Without a note, 6 points and 3 stones come back. A note of 9 points still gives 6, and the 3
    // stones that it doesn't mention; a note of 5 stones gives all 5.
    const Case cases[] = {{{}, 6, 3},
                          {{{ItemId::TalentPoint, 9}}, 6, 3},
                          {{{ItemId::TalentPoint, 6}, {ItemId::StoneOfPromise, 5}}, 6, 5}};
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    for (const Case& one : cases) {
        Server::Accounts accounts({});
        accounts.Add("anna");
        Server::Society all(accounts);
        Server::Player& anna = all.Of(*accounts.Find("anna"));
        anna.State<Msg::S2CGetRole>().SetRoleInfo(std::make_shared<Msg::Role>());
        anna.State<Msg::S2CLoginInfo>().ActTalentIds() = {1, 3, 7, 8};
        for (const auto& [item, count] : one.Noted) {
            const auto& noted = anna.State<Msg::KeptTalents>().Paid().emplace_back(std::make_shared<Msg::Item>());
            noted->SetId(static_cast<uint32_t>(item));
            noted->SetNum(count);
        }
        const auto ask = [&](const auto& request) { Server::Answer::To(anna, request); };
        const auto owned = [&] {
            return std::pair(anna.ItemCount(ItemId::TalentPoint), anna.ItemCount(ItemId::StoneOfPromise));
        };

        anna.ChangeItem(ItemId::StoneOfPromise, 10);
        // Read after the gift of ten stones, so that they don't look like a part of what comes
        // back.
        const auto [points, stones] = owned();
        Msg::C2SNewTalentActivation next;
        next.SetTalentId(9);
        const int32_t price = *DataConfig::GetConfig<TalentNewConfig>(9)->item.Find(ItemId::StoneOfPromise);
        ask(next);
        EXPECT_EQ(owned(), std::pair(points, stones - static_cast<uint32_t>(price)));
        // Both rounds expect the same sum, so the second reset must add nothing. It counts from
        // before the purchase, so the price of talent 9 has to come back too.
        for (int i = 0; i < 2; ++i) {
            ask(Msg::C2SResetTalent());
            EXPECT_EQ(owned(), std::pair(points + one.Points, stones + one.Stones));
        }
    }
}
