#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Msg/C2SCreateRole.h"
#include "game/DuveDez/Msg/C2SFlush.h"
#include "game/DuveDez/Msg/S2CGetBarrierInfo.h"
#include "game/DuveDez/Msg/S2CGetHeroes.h"
#include "game/DuveDez/Msg/S2CGetRole.h"
#include "game/DuveDez/Msg/S2CGetSoldiers.h"
#include "game/DuveDez/Varnok/Net/Push.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "server/Answer.h"
#include "tests/bot/Battles.h"

namespace Bot {
namespace {

// Asks as a client does, and tells this one what the server pushes.
void Ask(Server::Player& player, const Msg::Message& request) {
    std::vector<uint8_t> bytes;
    request.WriteTo(bytes);
    const Server::Answer* answer = Server::Answer::Find(Server::IdOf(request.Descriptor()));
    (*answer)(player, bytes);
    for (const std::string& frame : player.TakePushes())
        Varnok::Push::Deliver({reinterpret_cast<const uint8_t*>(frame.data()), frame.size()});
}

}  // namespace

void EnterAccount(int32_t growth, int32_t level) {
    VK_Base::Data::AccountInfo::RecreateInstance();
    Server::Account account;
    account.Id = 1;
    Server::Player player(account);
    Msg::C2SCreateRole role;
    role.SetHeroId(10001);
    role.SetName("bot");
    Ask(player, role);

    player.State<Msg::S2CGetBarrierInfo>().SetMaxAdoptBarrierId(static_cast<uint32_t>(level - 1));
    player.Role().SetMainLevel(static_cast<uint32_t>(1 + growth));
    for (const auto& soldier : player.State<Msg::S2CGetSoldiers>().Soldiers())
        soldier->SetStar(static_cast<uint32_t>(1 + growth));

    Msg::C2SFlush all;
    all.SetIsLogin(true);
    all.SetBarrier(true);
    Ask(player, all);
}

}  // namespace Bot
