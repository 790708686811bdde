#include "game/DuveDez/Config/Growth/EquipmentConfig.h"
#include "game/DuveDez/Config/Growth/TalentConfig.h"
#include "game/DuveDez/Config/IdRanges.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/C2SCreateRole.h"
#include "game/DuveDez/Msg/C2SFlush.h"
#include "game/DuveDez/Msg/C2SWearEquip.h"
#include "game/DuveDez/Msg/Item.h"
#include "game/DuveDez/Msg/LineupRowInfo.h"
#include "game/DuveDez/Msg/S2CGetBarrierInfo.h"
#include "game/DuveDez/Msg/S2CGetEquipments.h"
#include "game/DuveDez/Msg/S2CGetRole.h"
#include "game/DuveDez/Msg/S2CGetSoldiers.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Varnok/Net/Push.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "tests/bot/Battles.h"

// What somebody has made of his account who has passed so many levels and used what they gave. The server makes it, as
// it does for players; where a screen can't spend the rewards yet, the account has what they would buy.
namespace Bot {
namespace {

constexpr uint32_t Hero = 10001;

// Asks as a client does, and tells this one what the server pushes.
void Ask(Server::Player& player, const Msg::Message& request) {
    std::vector<uint8_t> bytes;
    request.WriteTo(bytes);
    (*Server::Answer::Find(Server::IdOf(request.Descriptor())))(player, bytes);
    for (const std::string& frame : player.TakePushes())
        Varnok::Push::Deliver({reinterpret_cast<const uint8_t*>(frame.data()), frame.size()});
}

// Those with whom he began, and those whom the levels gave him.
void GatherSoldiers(Server::Player& player, int32_t passed) {
    std::vector<uint32_t> ids = {20001, 20002};
    for (const auto& level : DataConfig::Get<MapDesDataConfig>().values)
        if (level->id <= passed)
            for (const auto& [item, count] : level->reward)
                if (IdRanges::Soldiers.Has(item)) ids.push_back(static_cast<uint32_t>(item));
    auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    soldiers.clear();
    for (const uint32_t id : ids) {
        const auto& soldier = soldiers.emplace_back(std::make_shared<Msg::Soldier>());
        soldier->SetId(id);
        soldier->SetStar(static_cast<uint32_t>(1 + passed / 2));
    }
    // Legends, epics and others have places of their own in each group.
    for (const auto& lineup : player.State<Msg::S2CLoginInfo>().LineupInfo()->LineupInfos())
        for (size_t place = 0; place < 3; ++place) {
            size_t group = 0;
            for (const auto& row : lineup->SoldierIds()) row->SoldierIds().at(place) = 0;
            for (const uint32_t id : ids) {
                const Rank rank = SoldierConfig::Get(static_cast<int32_t>(id))->rank;
                if (place
                        == (rank > Rank::Epic    ? 0u
                            : rank == Rank::Epic ? 1u
                                                 : 2u)
                    && group < lineup->SoldierIds().size())
                    lineup->SoldierIds()[group++]->SoldierIds()[place] = id;
            }
        }
}

void WearEquipment(Server::Player& player, int32_t passed) {
    const Rank best = passed >= 9 ? Rank::Legend : passed >= 5 ? Rank::Epic : Rank::Rare;
    const auto profession = HeroConfig::Get(Hero)->profession;
    std::vector<std::shared_ptr<Msg::Item>> told;
    for (const auto& row : DataConfig::Get<EquipmentDataConfig>().values)
        if (row->rank == best && (row->profession == profession || row->profession == VK_Base::Occupation::Null))
            Server::Give(player, {{row->id, 1}}, told, static_cast<uint32_t>(1 + passed));
    Msg::C2SWearEquip wear;
    wear.SetHeroId(Hero);
    for (const auto& item : told) wear.EquipId().push_back(item->Equip()->OnlyId());
    Ask(player, wear);
}

}  // namespace

void EnterAccount(int32_t growth, int32_t level) {
    VK_Base::Data::AccountInfo::RecreateInstance();
    Server::Account account;
    account.Id = 1;
    Server::Player player(account);
    Msg::C2SCreateRole role;
    role.SetHeroId(Hero);
    role.SetName("bot");
    Ask(player, role);

    player.State<Msg::S2CGetBarrierInfo>().SetMaxAdoptBarrierId(static_cast<uint32_t>(level - 1));
    player.Role().SetMainLevel(static_cast<uint32_t>(1 + growth));
    GatherSoldiers(player, growth);
    if (growth > 0) WearEquipment(player, growth);
    for (const auto& talent : DataConfig::Get<TalentNewDataConfig>().values)
        if (talent->id <= growth)
            player.State<Msg::S2CLoginInfo>().ActTalentIds().push_back(static_cast<uint32_t>(talent->id));

    Msg::C2SFlush all;
    all.SetIsLogin(true);
    all.SetBarrier(true);
    Ask(player, all);
}

}  // namespace Bot
