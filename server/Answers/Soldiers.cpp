// What makes soldiers stronger, and the potentials of heroes, too.
#include "server/Soldiers.h"

#include "engine/Core/Weights.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SRefreshPotential.h"
#include "game/Tables/Messages/C2SSelectPotential.h"
#include "game/Tables/Messages/C2SSolderSelectAddWeight.h"
#include "game/Tables/Messages/C2SSoldierStarUp.h"
#include "game/Tables/Messages/C2SSoulSealLvUp.h"
#include "game/Tables/Messages/C2STakeSoldierTaskReward.h"
#include "game/Tables/Messages/C2SUnlockPotential.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Tasks.h"
#include "server/Temple.h"

namespace Server {
namespace {

using IntMap = Amounts;

// For the first steps of those that a player begins with.
void FirstMaterials(Player& player, Msg::S2CGetItems& items) {
    const auto add = [&](int32_t id, uint32_t count) {
        const auto& item = items.Items().emplace_back(std::make_shared<Msg::Item>());
        item->SetId(static_cast<uint32_t>(id));
        item->SetNum(count);
    };
    // Reads the soldiers from the player's state, so they must be there before this runs. A
    // soldier without a row in the table adds nothing.
    for (const auto& soldier : player.State<Msg::S2CGetSoldiers>().Soldiers())
        if (const auto* row = SoldierConfig::Get(static_cast<int32_t>(soldier->Id())))
            for (const auto& [piece, count] : row->fragment) add(piece, static_cast<uint32_t>(count));
    for (const int32_t stone :
         {ItemId::RareReforging, ItemId::EpicReforging, ItemId::LegendReforging, ItemId::ChampionReforging})
        add(stone, 10);
}

// Serves soldiers and heroes alike. An unknown id ends the request with a refusal, so callers need
// no check of their own. The result refers to an element of the list and holds only as long as the
// list does not change.
template <class List>
auto& Find(const List& list, uint32_t id) {
    const auto found = std::ranges::find_if(list, [id](const auto& one) { return one->Id() == id; });
    if (found == list.end()) throw Refusal{InvalidRequest};
    return *found;
}
const std::shared_ptr<Msg::Soldier>& FindSoldier(Player& player, uint32_t id) {
    return Find(player.State<Msg::S2CGetSoldiers>().Soldiers(), id);
}

// Sends the whole record, so call it after the last change to the soldier. The overload for heroes
// lets the potentials below call Tell without knowing which kind of unit they hold.
void Tell(Player& player, const std::shared_ptr<Msg::Soldier>& soldier) {
    Msg::S2COpObject change;
    change.SetSoldier(std::make_shared<Msg::OpSoldier>());
    change.Soldier()->Update().push_back(soldier);
    player.Push(change);
}
void Tell(Player& player, const std::shared_ptr<Msg::Hero>& hero) {
    Msg::S2COpObject change;
    change.SetHero(std::make_shared<Msg::OpHero>());
    change.Hero()->Update().push_back(hero);
    player.Push(change);
}

// --- Stars and soul seals

void SoldierStarUp(Player& player, const Msg::C2SSoldierStarUp& request, Msg::S2CSoldierStarUp& reply) {
    const auto& soldier = FindSoldier(player, request.SoldierId());
    // Looks up the row of the star to be reached: a soldier with 3 stars needs the row for 4. No
    // row means that he can rise no further.
    const auto* next = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(static_cast<int32_t>(soldier->Id()),
                                                                           static_cast<int32_t>(soldier->Star()) + 1);
    if (!next) throw Refusal{InvalidRequest};
    // The price comes off before the star is raised, so a refusal thrown here leaves the star as
    // it was.
    UseUp(player, next->item);
    soldier->SetStar(soldier->Star() + 1);
    Tell(player, soldier);
    reply.SetSoldierId(soldier->Id());
}

void SoulSealLvUp(Player& player, const Msg::C2SSoulSealLvUp& request, Msg::S2CSoulSealLvUp& reply) {
    const auto& soldier = FindSoldier(player, request.SoldierId());
    const auto* next =
        SoulSealConfig::Find(static_cast<int32_t>(soldier->Id()), static_cast<int32_t>(soldier->SoulLv()) + 1);
    if (!next) throw Refusal{InvalidRequest};
    // The seal cannot run ahead of the stars: if the next level asks for 5 stars, a soldier with 4
    // is refused before anything is used up.
    if (soldier->Star() < static_cast<uint32_t>(next->star)) throw Refusal{LevelTooLow};
    UseUp(player, next->item);
    soldier->SetSoulLv(soldier->SoulLv() + 1);
    Tell(player, soldier);
    reply.SetSoldierId(soldier->Id());
    // Read after the raise, so the client is told the new level.
    reply.SetLv(soldier->SoulLv());
}

void TakeSoldierTaskReward(Player& player, const Msg::C2STakeSoldierTaskReward& request,
                           Msg::S2CTakeSoldierTaskReward& reply) {
    const auto& soldier = FindSoldier(player, request.SoldierId());
    // Null until SoldiersHaveWon has counted a first win for this soldier.
    const auto& progress = soldier->Task();
    // TakeId is the last task whose reward was taken, so the next one is TakeId + 1: after task 2
    // comes task 3.
    const auto* task = progress ? DataConfig::Get<StarTaskDataConfig>().GetTaskByIdAndNum(
                           static_cast<int32_t>(soldier->Id()), static_cast<int32_t>(progress->TakeId()) + 1)
                                : nullptr;
    // The number of wins that the task asks for. Zero stands for no progress, no further task or a
    // task without an entry, and all three are refused below.
    const auto target = static_cast<uint32_t>(task && !task->taskid.empty() ? task->taskid.EntryAt(0).second : 0);
    // The test for zero must come first, as it also keeps a null progress from being read. The
    // second test keeps the unsigned subtraction below from wrapping: 12 wins for a target of 10
    // leave 2.
    if (!target || progress->TaskCount() < target) throw Refusal{InvalidRequest};
    progress->SetTaskCount(progress->TaskCount() - target);  // the others count for the next task
    progress->SetTakeId(progress->TakeId() + 1);
    Tell(player, soldier);
    reply.SetSoldierId(soldier->Id());
    reply.SetTakeId(progress->TakeId());
    Give(player, task->itemid, reply.Items());
}

// Whether his cards come more often in battle.
void SolderSelectAddWeight(Player& player, const Msg::C2SSolderSelectAddWeight& request,
                           Msg::S2CSolderSelectAddWeight&) {
    const auto& soldier = FindSoldier(player, request.SoldierConfigId());
    // A switch: each request turns the flag over, so sending it twice restores the old state.
    soldier->SetIsNotAddWeight(!soldier->IsNotAddWeight());
    Tell(player, soldier);
}

// --- Potentials

// Calls with the record of a hero or a soldier, his rank, and what tells whether one of his places is open.
template <class F>
void WithUnit(Player& player, uint32_t id, F call) {
    // The id alone decides: one with a row in the soldier table is a soldier, any other is looked
    // for among the heroes. The callback must be generic, because it gets either kind of record.
    if (const auto* row = DataConfig::Get<SoldierDataConfig>().Find(static_cast<int32_t>(id), false)) {
        const auto& soldier = FindSoldier(player, id);
        // A place with soldier_type 3 is closed at 2 stars and open from 3 on. The test holds
        // references to locals, so it must not be kept after the call.
        call(soldier, row->rank,
             [&](const PotentialConfig& place) { return uint32_t(place.soldier_type) <= soldier->Star(); });
    } else {
        const auto& talents = player.State<Msg::S2CLoginInfo>().ActTalentIds();
        // Heroes have no rank of their own here and count as champions, which sets the price that
        // RefreshPotential takes. Their places open by active talents instead of stars.
        call(Find(player.State<Msg::S2CGetHeroes>().Heroes(), id), Rank::Champion, [&](const PotentialConfig& place) {
            return std::ranges::count(talents, static_cast<uint32_t>(place.hero_type)) > 0;
        });
    }
}

using Potentials = std::vector<std::shared_ptr<Msg::PotentialInfo>>;

// By weight, one that the unit neither has nor is offered. The rarer half stays for refreshes.
uint32_t Draw(const PotentialConfig& place, const Potentials& known, bool isFirst) {
    // All sets of the place are flattened into one list of id and weight. An id that stands in two
    // sets is entered twice, each time with its own weight.
    std::vector<std::pair<uint32_t, int32_t>> choices;
    for (const auto& [set, setWeight] : place.potentialid) {
        const auto* potentials = DataConfig::GetConfig<PotentialSetConfig>(set);
        if (!potentials) continue;
        for (const auto& [id, weight] : potentials->group) {
            const auto* row = DataConfig::GetConfig<PotentialGroupConfig>(id);
            const auto candidate = static_cast<uint32_t>(id);
            // Known holds all places of the unit, not just the one drawn for, so no potential
            // comes twice in one unit. The offer that a refresh is about to replace is excluded
            // too, so it cannot come straight back.
            if (!row || (isFirst && row->rank > Rank::Rare) || std::ranges::any_of(known, [&](const auto& one) {
                    return one->CurConfigId() == candidate || one->RefreshId() == candidate;
                }))
                continue;
            choices.emplace_back(candidate, weight);
        }
    }
    Engine::Random random(Engine::RandomSeed());
    const auto drawn = Engine::DrawByWeight(random, choices, [](const auto& choice) { return choice.second; });
    // Nothing can be drawn, for instance when the unit already has every candidate.
    if (!drawn) throw Refusal{InvalidRequest};
    return choices[*drawn].first;
}

const PotentialConfig& PlaceOf(uint32_t unit, size_t index) {
    // The index is also the position in the unit's list of potentials, so that list must keep the
    // order of the places.
    const auto* place = PotentialConfig::PlaceOf(static_cast<int32_t>(unit), index);
    if (!place) throw Refusal{InvalidRequest};
    return *place;
}

// All places that are open get one.
void UnlockPotential(Player& player, const Msg::C2SUnlockPotential& request, Msg::S2CUnlockPotential& reply) {
    WithUnit(player, request.Id(), [&](const auto& unit, Rank, const auto& isOpen) {
        auto& potentials = unit->Potentials();
        // Only the number of open places is used, not which ones they are. With 3 open and 1
        // filled, the loop below fills indexes 1 and 2.
        const auto open = static_cast<size_t>(std::ranges::count_if(
            DataConfig::Get<PotentialDataConfig>().values,
            [&](const auto& row) { return row->soldierid == static_cast<int32_t>(request.Id()) && isOpen(*row); }));
        if (open <= potentials.size()) throw Refusal{InvalidRequest};
        while (potentials.size() < open) {
            const size_t index = potentials.size();
            // Drawn before the new entry is added, so a refusal leaves no empty entry behind. Each
            // pass sees what earlier passes drew, so two places opened together cannot get the
            // same potential.
            const uint32_t drawn = Draw(PlaceOf(request.Id(), index), potentials, true);
            const auto& potential = potentials.emplace_back(std::make_shared<Msg::PotentialInfo>());
            potential->SetCurConfigId(drawn);
            RememberPotential(player, drawn);
            // Zero means that no offer is waiting.
            potential->SetRefreshId(0);
            reply.IndexList().push_back(static_cast<uint32_t>(index));
        }
        // One message covers all the new places, as the whole unit is sent.
        Tell(player, unit);
    });
    reply.SetId(request.Id());
}

void RefreshPotential(Player& player, const Msg::C2SRefreshPotential& request, Msg::S2CRefreshPotential& reply) {
    WithUnit(player, request.Id(), [&](const auto& unit, Rank rank, const auto&) {
        // One counter for the player, shared by all his heroes and soldiers.
        auto& today = player.State<Msg::S2CGetEverydayCouponsInfo>();
        if (today.PotentialRefreshNum() >= Limits::PotentialsADay) throw Refusal{NotEnough};
        today.SetPotentialRefreshNum(today.PotentialRefreshNum() + 1);
        auto& potentials = unit->Potentials();
        if (request.Index() >= potentials.size()) throw Refusal{InvalidRequest};
        // Each text holds three numbers: rank, item and amount. For a unit of rank 2, an entry of
        // 2, 50, 3 uses up 3 of item 50. Entries of another length or rank are passed over.
        for (const auto& text : DataConfig::ParseStringList(ParamConfig::Get(ParamId::PriceByRank))) {
            const auto price = DataConfig::ParseInt(text);
            if (price.size() == 3 && price[0] == static_cast<int32_t>(rank)) UseUp(player, {{price[1], price[2]}});
        }
        const auto& potential = potentials[request.Index()];
        // Only an offer: the current potential stays in force until SelectPotential is called. A
        // further refresh overwrites an offer that was not chosen.
        potential->SetRefreshId(Draw(PlaceOf(request.Id(), request.Index()), potentials, false));
        Tell(player, unit);
        reply.SetId(request.Id());
        reply.SetOldPotentialId(potential->CurConfigId());
    });
}

void SelectPotential(Player& player, const Msg::C2SSelectPotential& request, Msg::S2CSelectPotential& reply) {
    WithUnit(player, request.Id(), [&](const auto& unit, Rank, const auto&) {
        auto& potentials = unit->Potentials();
        if (request.Index() >= potentials.size()) throw Refusal{InvalidRequest};
        const auto& potential = potentials[request.Index()];
        const uint32_t chosen = request.PotentialId();
        // Only the current potential or the waiting offer can be chosen. Zero is refused by
        // itself, since it would otherwise match the empty RefreshId and wipe the place.
        if (!chosen || (chosen != potential->CurConfigId() && chosen != potential->RefreshId()))
            throw Refusal{InvalidRequest};
        potential->SetCurConfigId(chosen);
        RememberPotential(player, chosen);
        // The offer is gone whichever was chosen, so choosing the current potential is how a
        // player turns the offer down. The one not kept can then be drawn again.
        potential->SetRefreshId(0);
        Tell(player, unit);
    });
    reply.SetId(request.Id());
    reply.SetIndex(request.Index());
    reply.SetPotentialId(request.PotentialId());
}

const Beginning s_materials(FirstMaterials);
const Answer s_soldiersAnswers[] = {
    Answer(SoldierStarUp),   Answer(SoulSealLvUp),     Answer(TakeSoldierTaskReward), Answer(SolderSelectAddWeight),
    Answer(UnlockPotential), Answer(RefreshPotential), Answer(SelectPotential),
};

}  // namespace

void SoldiersHaveWon(Player& player, const std::vector<uint32_t>& soldiers) {
    for (const auto& soldier : player.State<Msg::S2CGetSoldiers>().Soldiers()) {
        // Works as a yes or no: a soldier named twice still gets one win. Ids that the player does
        // not have are passed over without a refusal.
        if (!std::ranges::count(soldiers, soldier->Id())) continue;
        // The record of progress is made at the first win, and TakeSoldierTaskReward relies on its
        // absence before that.
        if (!soldier->Task()) soldier->SetTask(std::make_shared<Msg::SoldierTask>());
        // Wins keep adding up while a reward waits, and the surplus stays for the task after it.
        soldier->Task()->SetTaskCount(soldier->Task()->TaskCount() + 1);
        Tell(player, soldier);
    }
}

}  // namespace Server
