/*
 * Answers a player's requests by calling the server's code directly on an account that the client
 * holds. Requests go through Ask, which either keeps what the server did or takes it back. LineUp
 * is the exception and writes into the account's state itself.
 */
#include "tests/bot/Client.h"

#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SNewTalentActivation.h"
#include "game/Tables/Messages/C2SSoldierStarUp.h"
#include "game/Tables/Messages/C2SWearEquip.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Society.h"

namespace Bot {

// m_account refers into m_accounts, which therefore has to be declared, and so constructed, before
// it.
Client::Client(int32_t hero) : m_account(m_accounts.Add("bot")) {
    m_account.Id = 500'000;  // robots are below
    Msg::C2SCreateRole role;
    role.SetHeroId(static_cast<uint32_t>(hero));
    role.SetName("bot");
    if (!Ask(role)) throw std::runtime_error("nobody begins with hero " + std::to_string(hero));
}

// A refusal undoes what the request had changed so far; other exceptions pass through. Pushes are
// replaced only on success, so after a refusal those of the last granted request remain.
bool Client::Ask(const Msg::Message& request) {
    Server::Society all(m_accounts);
    Server::Player& player = all.Of(m_account);
    try {
        Server::Answer::To(player, request);
    } catch (const Server::Refusal&) {
        all.Undo();
        return false;
    }
    m_pushes = player.TakePushes();
    return true;
}

uint32_t Client::City() {
    return Server::Player(m_account).Role().MainLevel();
}

uint32_t Client::Hero() {
    return Server::Player(m_account).Role().HeroId();
}

// Sorts a copy from worst to best, by rank and then by level, and puts the pieces on in that
// order. Of two for the same place with levels 3 and 5, the 5 goes on last and stays.
void Client::WearTheBest() {
    auto pieces = State<Msg::S2CGetEquipments>().Equips();
    std::ranges::sort(pieces, {}, [](const auto& piece) {
        const auto* row = DataConfig::GetConfig<EquipmentConfig>(static_cast<int32_t>(piece->Id()));
        return std::pair(row->rank, piece->Level());
    });
    for (const auto& piece : pieces) {
        Msg::C2SWearEquip wear;
        wear.SetHeroId(Hero());
        wear.EquipId() = {piece->OnlyId()};
        Ask(wear);  // in the place of the last one
    }
}

void Client::LineUp() {
    const auto placeOf = [](Rank rank) { return rank > Rank::Epic ? 0u : rank == Rank::Epic ? 1u : 2u; };
    const auto soldiers = State<Msg::S2CGetSoldiers>().Soldiers();
    for (const auto& lineup : State<Msg::S2CLoginInfo>().LineupInfo()->LineupInfos()) {
        // Counts, for each place, the groups that have it filled: the second legend goes to place
        // 0 of the second group. Soldiers beyond the last group are left out.
        size_t groups[3] = {};
        for (const auto& soldier : soldiers) {
            const uint32_t place = placeOf(SoldierConfig::Get(static_cast<int32_t>(soldier->Id()))->rank);
            if (groups[place] < lineup->SoldierIds().size())
                lineup->SoldierIds()[groups[place]++]->SoldierIds().at(place) = soldier->Id();
        }
    }
}

void Client::Spend() {
    for (const auto& row : DataConfig::Get<TalentNewDataConfig>().values)
        Ask(&Msg::C2SNewTalentActivation::SetTalentId, static_cast<uint32_t>(row->id));
    const auto soldiers = State<Msg::S2CGetSoldiers>().Soldiers();
    // Goes on until the server refuses the next star, so each soldier takes what he can before the
    // next one has his turn.
    for (const auto& soldier : soldiers)
        while (Ask(&Msg::C2SSoldierStarUp::SetSoldierId, soldier->Id())) {
        }
    WearTheBest();
    LineUp();
}

}  // namespace Bot
