/*
 * Builds up an account by asking the server for the same things a player's game would ask for,
 * then hands the result to the game. EnterAccount goes level by level: the city is raised until
 * the level opens, the level is won, and the gains are spent. What would take days or luck is
 * given directly through Server::Player. At the end the caller may change the player, and Enter
 * delivers the server's pushes to the game.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBuildLevelUp.h"
#include "game/Tables/Messages/C2SDrawCards.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "tests/bot/Battles.h"
#include "tests/bot/Client.h"

// Somebody who has passed so many levels, has won each of them once more, and has spent what that brought. The server
// gives and takes, as it does with players.
namespace Bot {
namespace {

// Nothing is fought here: a start and a victorious end are sent one after the other, with all
// soldiers the player owns named as called.
void Win(Client& client, const MapDesConfig& level) {
    constexpr int32_t enough = 100;
    Server::Player(client.Account()).ChangeItem(ItemId::BattleTicket, enough);  // he waits for them
    Msg::C2SBarrierBattleStart start;
    start.SetConfigId(static_cast<uint32_t>(level.id));
    Msg::C2SBarrierBattleEnd end;
    end.SetConfigId(start.ConfigId());
    end.SetIsVictory(true);
    end.KillBossIds() = {static_cast<uint32_t>(level.bossId)};
    for (const auto& soldier : client.State<Msg::S2CGetSoldiers>().Soldiers())
        end.CallSoliderIds().push_back(soldier->Id());
    if (!client.Ask(start) || !client.Ask(end))
        throw std::runtime_error("the server refuses level " + std::to_string(level.id));
}

// The city's price comes with the days, from its income, presents and tasks: it takes no further victories.
void OpenLevel(Client& client, const MapDesConfig& level) {
    while (static_cast<int32_t>(client.City()) < level.level) {
        const auto* next = DataConfig::GetConfig<MainLevelConfig>(static_cast<int32_t>(client.City()) + 1);
        // Only the shortfall is given: with a price of 500 and 320 at hand, he gets 180.
        for (const auto& [item, count] : next->item)
            if (const auto has = static_cast<int32_t>(client.Count(item)); has < count)
                Server::Player(client.Account()).ChangeItem(static_cast<uint32_t>(item), count - has);
        if (!client.Ask(&Msg::C2SBuildLevelUp::SetBuildId, 0)) throw std::runtime_error("the city doesn't grow");
    }
}

void Summon(Client& client) {
    Msg::C2SDrawCards summoning;
    summoning.SetPoolId(3);
    summoning.SetDrawNum(1);
    // Ends when the tickets are used up, or at the first refusal, which would otherwise repeat for
    // ever.
    while (client.Count(ItemId::Summonings[0]) && client.Ask(summoning)) {
    }
}

}  // namespace

void Enter(Client& client) {
    Msg::C2SFlush all;
    all.SetIsLogin(true);
    all.SetBarrier(true);
    client.Ask(all);
    for (const std::string& frame : client.Pushes())
        Varnok::Push::Deliver({reinterpret_cast<const uint8_t*>(frame.data()), frame.size()});
}

Server::Account EnterAccount(int32_t growth, int32_t level, bool summons,
                             const std::function<void(Server::Player&)>& more, int32_t hero) {
    // The game's own account data starts afresh, or what an earlier account left there would mix
    // with this one.
    VK_Base::Data::AccountInfo::RecreateInstance();
    Client client(hero);

    for (int32_t id = 1; id <= growth; ++id) {
        const MapDesConfig* next = DataConfig::Get<MapDesDataConfig>().Find(id, false);
        if (!next) break;  // that was the whole story
        OpenLevel(client, *next);
        for (int victories = 0; victories < 2; ++victories) Win(client, *next);
        if (summons) Summon(client);
        client.Spend();
    }
    // One level beyond the last victory is opened as well, so that it can be played next. With a
    // growth of 0 that is the first.
    if (const auto* next = DataConfig::Get<MapDesDataConfig>().Find(growth + 1, false)) OpenLevel(client, *next);
    // Set after the victories, whatever they led to: for level 12, the highest one passed becomes
    // 11.
    client.State<Msg::S2CGetBarrierInfo>().SetMaxAdoptBarrierId(static_cast<uint32_t>(level - 1));
    if (more) {
        Server::Player player(client.Account());
        more(player);
    }
    // Comes last, so that the game also hears of what `more` has changed.
    Enter(client);
    return client.Account();
}

}  // namespace Bot
