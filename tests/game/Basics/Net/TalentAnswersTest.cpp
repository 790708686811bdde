#include "engine/Assets/Content.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SNewTalentActivation.h"
#include "game/Tables/Messages/C2SResetTalent.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Society.h"
#include "tests/ProjectRoot.h"

// An account of the time when all talents cost points: the fourth of these has another price now.
TEST(TalentAnswers, AResetGivesBackWhatWasPaidAlsoWhenPricesHaveChanged) {
    Engine::Content::SetFolder(ProjectRoot() + "/content");
    Server::Accounts accounts({});
    accounts.Add("anna");
    Server::Society all(accounts);
    Server::Player& anna = all.Of(*accounts.Find("anna"));
    anna.State<Msg::S2CGetRole>().SetRoleInfo(std::make_shared<Msg::Role>());
    anna.State<Msg::S2CLoginInfo>().ActTalentIds() = {1, 3, 7, 8};
    const auto ask = [&](const auto& request) {
        std::vector<uint8_t> payload;
        request.WriteTo(payload);
        (*Server::Answer::Find(Server::IdOf(request.Descriptor())))(anna, payload);
    };
    const auto owned = [&] {
        return std::pair(anna.ItemCount(ItemId::TalentPoint), anna.ItemCount(ItemId::StoneOfPromise));
    };

    anna.ChangeItem(ItemId::StoneOfPromise, 10);
    const auto [points, stones] = owned();
    Msg::C2SNewTalentActivation next;
    next.SetTalentId(9);
    const int32_t price = *DataConfig::GetConfig<TalentNewConfig>(9)->item.Find(ItemId::StoneOfPromise);
    ask(next);
    EXPECT_EQ(owned(), std::pair(points, stones - static_cast<uint32_t>(price)));
    for (int i = 0; i < 2; ++i) {
        ask(Msg::C2SResetTalent());
        EXPECT_EQ(owned(), std::pair(points + 1 + 1 + 4 + 3, stones));
    }
}
