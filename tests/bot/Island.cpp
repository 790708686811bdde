/*
 * Sets up an attack on one camp of the island as if the run had already come that far. From the
 * battle's seed it draws an army and lucks to match the level, begins a run with them, then looks
 * for a held camp of that level and enters the battle there. The run lives in the static fields of
 * TrialRun, so each call replaces what the last one left.
 */
#include "server/Island.h"
#include "engine/Core/Random.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/TrialRun.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Maps/TrialConfig.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"
#include "game/Tables/Messages/TrialBossAttribute.h"
#include "game/Tables/Messages/TrialCampLoginInfo.h"
#include "game/Tables/Messages/TrialCampSoldier.h"
#include "tests/bot/Battles.h"

namespace Bot {
namespace {

using Msg::TrialCampSoldier;
using VK_UI::TrialRun;

std::shared_ptr<TrialCampSoldier> Unit(uint32_t id, uint32_t place) {
    auto unit = std::make_shared<TrialCampSoldier>();
    unit->SetOnlyId(place);
    unit->SetSoldierId(id);
    unit->SetStarLv(1);
    unit->SetPosId(place);
    return unit;
}

// He takes whom friends offer, somebody whom he has already if he can, and lets twins join.
std::vector<std::shared_ptr<TrialCampSoldier>> Army(uint32_t hero, int32_t recruits, uint32_t seed) {
    // The hero stands on 11 and recruits fill the other places in this order, so the army holds at
    // most 14 units.
    constexpr uint32_t HeroPlace = 11, Places[] = {15, 10, 20, 14, 5, 25, 9, 19, 13, 4, 24, 8, 18};
    std::vector<uint32_t> known;
    for (const auto& soldier : VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos)
        known.push_back(static_cast<uint32_t>(soldier.id));
    std::vector army{Unit(hero, HeroPlace)};
    for (int32_t i = 0; i < recruits; ++i) {
        std::vector<uint32_t> camp;
        for (const auto& unit : army) camp.push_back(unit->SoldierId());
        // Each recruit has a seed of its own, so the same battle seed asks for the same offers.
        // The camp list is rebuilt each time because the last recruit may have joined it.
        const auto offer = Server::Island::DrawSoldiers(seed * 31 + static_cast<uint32_t>(i), known, camp);
        // The first unit in the army that is on offer and still below the most stars gains a star
        // instead of taking a place. This can be the hero too.
        const auto twin = std::ranges::find_if(army, [&](const auto& unit) {
            return std::ranges::count(offer, unit->SoldierId()) && unit->StarLv() < TrialCamp::MostStars;
        });
        if (twin != army.end())
            (*twin)->SetStarLv((*twin)->StarLv() + 1);
        else if (army.size() <= std::size(Places))
            army.push_back(Unit(offer.front(), Places[army.size() - 1]));
    }
    return army;
}

}  // namespace

void AttackCamp(const Battle& battle) {
    TrialRun::msTrialCampLoginInfo = std::make_shared<Msg::TrialCampLoginInfo>();
    TrialRun::msTrialCampLoginInfo->SetDiff(static_cast<uint32_t>(battle.Difficulty));
    TrialRun::msApplyTrialCampInfo = std::make_shared<Msg::S2CApplyTrialCampInfo>();
    const auto run = std::make_shared<Msg::S2CEnterTrialCampInfo>();
    constexpr int32_t first = 3;  // soldiers with whom a run begins; each camp lies behind another recruit or two
    // Level 1 gives 3 + 1 + 0 = 4 recruits, level 2 gives 6 and level 3 gives 7.
    run->AllSoldiers() = Army(static_cast<uint32_t>(battle.Hero), first + battle.Level + battle.Level / 2, battle.Seed);
    // One luck for every two levels. Each draw is told which lucks the run has already, so they
    // must be added one by one.
    for (int32_t lucks = battle.Level / 2; lucks > 0; --lucks)
        run->FateIds().push_back(
            Server::Island::DrawLuck(battle.Seed + static_cast<uint32_t>(lucks), run->FateIds()).front());
    TrialRun::Begin(run);

    // Takes the first held camp whose type equals the level. The fields of TrialRun are filled
    // before Enter is called.
    for (const auto& camp : Server::Island::Draw(battle.Seed, false, {})) {
        const auto* tile = TrialMapConfig::Get(static_cast<int32_t>(camp->ConfigId()));
        if (!Server::Island::IsHeld(*camp) || tile->campType != battle.Level) continue;
        TrialRun::mAttacked = tile;
        TrialRun::TrialCampInfo = camp;
        TrialRun::TrialBossAttribute = Server::Island::StrengthOf(*camp, static_cast<uint32_t>(battle.Difficulty));
        return VK_UI::BattleKind::Enter(MapType::Trial, MapIds::Island);
    }
    throw std::runtime_error("there is no camp of this strength");
}

}  // namespace Bot
