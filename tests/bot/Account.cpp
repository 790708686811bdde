#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SBuildLevelUp.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SDrawCards.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SNewTalentActivation.h"
#include "game/Tables/Messages/C2SSoldierStarUp.h"
#include "game/Tables/Messages/C2SWearEquip.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "tests/bot/Battles.h"

// Somebody who has passed so many levels, has won each of them once more, and has spent what that brought. The server
// gives and takes, as it does with players.
namespace Bot {
namespace {

constexpr uint32_t Hero = 10001;

class Client {
public:
    Client() { m_account.Id = 500'000; }  // robots are below

    // False when the server refuses.
    bool Ask(const Msg::Message& request) {
        Server::Player player(m_account);
        std::vector<uint8_t> bytes;
        request.WriteTo(bytes);
        try {
            (*Server::Answer::Find(Server::IdOf(request.Descriptor())))(player, bytes);
        } catch (const Server::Refusal&) {
            player.Undo();
            return false;
        }
        m_pushes = player.TakePushes();
        return true;
    }
    // Tells this game what the account has in the end.
    void Enter() {
        Msg::C2SFlush all;
        all.SetIsLogin(true);
        all.SetBarrier(true);
        Ask(all);
        for (const std::string& frame : m_pushes)
            Varnok::Push::Deliver({reinterpret_cast<const uint8_t*>(frame.data()), frame.size()});
    }
    const Server::Account& Account() const { return m_account; }
    template <class T>
    T& State() {
        return Server::Player(m_account).State<T>();
    }

    void Tell(const std::function<void(Server::Player&)>& who) {
        Server::Player player(m_account);
        who(player);
    }

    void Win(const MapDesConfig& level) {
        constexpr int32_t enough = 100;
        Server::Player(m_account).ChangeItem(ItemId::BattleTicket, enough);  // he waits for them
        Msg::C2SBarrierBattleStart start;
        start.SetConfigId(static_cast<uint32_t>(level.id));
        Msg::C2SBarrierBattleEnd end;
        end.SetConfigId(start.ConfigId());
        end.SetIsVictory(true);
        end.KillBossIds() = {static_cast<uint32_t>(level.bossId)};
        for (const auto& soldier : State<Msg::S2CGetSoldiers>().Soldiers())
            end.CallSoliderIds().push_back(soldier->Id());
        if (!Ask(start) || !Ask(end)) throw std::runtime_error("the server refuses level " + std::to_string(level.id));
    }

    // A level of the city costs what levels bring.
    void OpenLevel(const MapDesConfig& level, const MapDesConfig* last) {
        Msg::C2SBuildLevelUp rise;
        rise.SetBuildId(0);
        while (static_cast<int32_t>(Server::Player(m_account).Role().MainLevel()) < level.level)
            if (!Ask(rise)) Win(*last);
    }

    void Summon() {
        Msg::C2SDrawCards summoning;
        summoning.SetPoolId(3);
        summoning.SetDrawNum(1);
        while (Server::Player(m_account).ItemCount(ItemId::Summonings[0]) && Ask(summoning)) {
        }
    }

    void Spend() {
        for (const auto& row : DataConfig::Get<TalentNewDataConfig>().values) {
            Msg::C2SNewTalentActivation talent;
            talent.SetTalentId(static_cast<uint32_t>(row->id));
            Ask(talent);
        }
        const auto soldiers = State<Msg::S2CGetSoldiers>().Soldiers();
        for (const auto& soldier : soldiers) {
            Msg::C2SSoldierStarUp star;
            star.SetSoldierId(soldier->Id());
            while (Ask(star)) {
            }
        }
        WearTheBest();
        LineUp();
    }

private:
    void WearTheBest() {
        auto pieces = State<Msg::S2CGetEquipments>().Equips();
        std::ranges::sort(pieces, {}, [](const auto& piece) {
            const auto* row = DataConfig::GetConfig<EquipmentConfig>(static_cast<int32_t>(piece->Id()));
            return std::pair(row->rank, piece->Level());
        });
        for (const auto& piece : pieces) {
            Msg::C2SWearEquip wear;
            wear.SetHeroId(Hero);
            wear.EquipId() = {piece->OnlyId()};
            Ask(wear);  // in the place of the last one
        }
    }

    // Legends, epics and others have places of their own in each group.
    void LineUp() {
        const auto placeOf = [](Rank rank) { return rank > Rank::Epic ? 0u : rank == Rank::Epic ? 1u : 2u; };
        const auto soldiers = State<Msg::S2CGetSoldiers>().Soldiers();
        for (const auto& lineup : State<Msg::S2CLoginInfo>().LineupInfo()->LineupInfos()) {
            size_t groups[3] = {};
            for (const auto& soldier : soldiers) {
                const uint32_t place = placeOf(SoldierConfig::Get(static_cast<int32_t>(soldier->Id()))->rank);
                if (groups[place] < lineup->SoldierIds().size())
                    lineup->SoldierIds()[groups[place]++]->SoldierIds().at(place) = soldier->Id();
            }
        }
    }

    Server::Account m_account;
    std::vector<std::string> m_pushes;  // of the last request
};

}  // namespace

Server::Account EnterAccount(int32_t growth, int32_t level, bool summons,
                             const std::function<void(Server::Player&)>& more) {
    VK_Base::Data::AccountInfo::RecreateInstance();
    Client client;
    Msg::C2SCreateRole role;
    role.SetHeroId(Hero);
    role.SetName("bot");
    client.Ask(role);

    const MapDesConfig* last = nullptr;
    for (int32_t id = 1; id <= growth; ++id) {
        const MapDesConfig* next = DataConfig::Get<MapDesDataConfig>().Find(id, false);
        if (!next) break;  // that was the whole story
        client.OpenLevel(*next, last);
        for (int victories = 0; victories < 2; ++victories) client.Win(*next);
        if (summons) client.Summon();
        client.Spend();
        last = next;
    }
    if (const auto* next = DataConfig::Get<MapDesDataConfig>().Find(growth + 1, false)) client.OpenLevel(*next, last);
    client.State<Msg::S2CGetBarrierInfo>().SetMaxAdoptBarrierId(static_cast<uint32_t>(level - 1));
    if (more) client.Tell(more);
    client.Enter();
    return client.Account();
}

}  // namespace Bot
