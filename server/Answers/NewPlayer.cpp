// What a player has in the beginning, out of the tables.
#include "game/DuveDez/Config/Economy/ItemConfig.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/S2CGetAllDrawCards.h"
#include "game/DuveDez/Msg/S2CGetHeroes.h"
#include "game/DuveDez/Msg/S2CGetItems.h"
#include "game/DuveDez/Msg/S2CGetRole.h"
#include "game/DuveDez/Msg/S2CGetSoldiers.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "server/Answer.h"

namespace Server {
namespace {

void FirstItems(Player&, Msg::S2CGetItems& items) {
    for (const auto& row : DataConfig::Get<ItemDataConfig>().values) {
        if (row->type != ItemType::Resource) continue;
        auto item = std::make_shared<Msg::Item>();
        item->SetId(static_cast<uint32_t>(row->id));
        item->SetNum(1000);
        items.Items().push_back(item);
    }
}

void FirstHeroes(Player&, Msg::S2CGetHeroes& heroes) {
    constexpr size_t equipmentParts = 8, relicParts = 6;
    for (const auto& row : DataConfig::Get<HeroDataConfig>().values) {
        if (row->bLock) continue;
        auto hero = std::make_shared<Msg::Hero>();
        hero->SetId(static_cast<uint32_t>(row->id));
        hero->EquipOnlyIds().resize(equipmentParts);
        hero->RelicOnlyIds().resize(relicParts);
        heroes.Heroes().push_back(hero);
    }
}

void FirstSoldiers(Player&, Msg::S2CGetSoldiers& soldiers) {
    for (const auto& row : DataConfig::Get<SoldierDataConfig>().values) {
        if (row->bLock || row->rank != Rank::Rare) continue;
        auto soldier = std::make_shared<Msg::Soldier>();
        soldier->SetId(static_cast<uint32_t>(row->id));
        soldier->SetStar(1);
        soldier->SetBuildId(0);
        soldiers.Soldiers().push_back(soldier);
    }
}

// The same line-up on each page: the player's hero, and a soldier in each group.
std::shared_ptr<Msg::LineupInfo> FirstLineups(Player& player) {
    constexpr size_t groups = 5, places = 3, rarePlace = 2;
    const auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    auto lineups = std::make_shared<Msg::LineupInfo>();
    lineups->SetLv(std::make_shared<Msg::LineupLvInfo>());
    lineups->Lv()->Lv().assign(groups, 1);
    for (int32_t page = 1; page <= std::max(ParamConfig::GetInt(ParamId::LineUps), 1); ++page) {
        auto lineup = std::make_shared<Msg::LineupBaseInfo>();
        lineup->SetLineupId(static_cast<uint32_t>(page));
        lineup->SetHeroId(player.State<Msg::S2CGetRole>().RoleInfo()->HeroId());
        for (size_t group = 0; group < groups; ++group) {
            auto row = std::make_shared<Msg::LineupRowInfo>();
            row->SoldierIds().resize(places);
            if (group < soldiers.size()) row->SoldierIds()[rarePlace] = soldiers[group]->Id();
            lineup->SoldierIds().push_back(row);
        }
        lineups->LineupInfos().push_back(lineup);
    }
    return lineups;
}

// The client relies on the parts that every player has.
void FirstLoginInfo(Player& player, Msg::S2CLoginInfo& info) {
    info.SetChickenInfo(std::make_shared<Msg::ChickenDBInfo>());
    info.SetChickenLoginInfo(std::make_shared<Msg::ChickenLoginInfo>());
    info.SetChatInfo(std::make_shared<Msg::AllChatInfo>());
    info.SetLineupInfo(FirstLineups(player));
    info.SetCurLineupId(1);
    info.SetDisableSoldier(std::make_shared<Msg::DisableSoldierInfo>());
    info.SetRoleTeamInfo(std::make_shared<Msg::RoleTeamInfo>());
    info.SetBorrowSoldierInfo(std::make_shared<Msg::BorrowSoldier>());
    info.SetBattleTicketStartTime(static_cast<uint64_t>(std::time(nullptr)));
    for (const uint32_t type : {1, 2}) {
        auto places = std::make_shared<Msg::S2CUnlockDisablePos>();
        places->SetType(type);
        places->SetUnlockNum(0);
        info.UnlockDisables().push_back(places);
    }
}

void FirstDrawCards(Player&, Msg::S2CGetAllDrawCards& cards) {
    cards.SetNormDrawCard(std::make_shared<Msg::S2CGetNormDrawCards>());
}

const Beginning s_beginnings[] = {Beginning(FirstItems), Beginning(FirstHeroes), Beginning(FirstSoldiers),
                                  Beginning(FirstLoginInfo), Beginning(FirstDrawCards)};

}  // namespace
}  // namespace Server
