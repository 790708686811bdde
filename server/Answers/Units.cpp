// The player's heroes and soldiers.
#include "server/Units.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SSelectHero.h"
#include "game/Tables/Messages/C2SSoldierAddWeight.h"
#include "game/Tables/Messages/C2STriggerRedByHeroOrSoldier.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLineupUpdate.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "game/Tables/Messages/S2CSelectHero.h"
#include "game/Tables/Messages/S2CSoldierAddWeight.h"
#include "game/Tables/Messages/S2CTriggerRedByHeroOrSoldier.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/InventedPlayers.h"
#include "server/Payments.h"
#include "server/Portraits.h"

namespace Server {
namespace {

// Both lists get their full length at once, eight and six value-initialised entries, so that a
// slot can be reached by its index before anything is worn in it.
std::shared_ptr<Msg::Hero> NewHero(uint32_t id) {
    constexpr size_t equipmentParts = 8, relicParts = 6;
    auto hero = std::make_shared<Msg::Hero>();
    hero->SetId(id);
    hero->EquipOnlyIds().resize(equipmentParts);
    hero->RelicOnlyIds().resize(relicParts);
    return hero;
}

// One star is the least a soldier starts with here; FirstSoldiers passes other stars for invented
// players.
std::shared_ptr<Msg::Soldier> NewSoldier(uint32_t id, uint32_t star = 1) {
    auto soldier = std::make_shared<Msg::Soldier>();
    soldier->SetId(id);
    soldier->SetStar(star);
    soldier->SetBuildId(0);
    return soldier;
}

// The one whom he has chosen, and two kinds of soldiers: the levels bring the others.
void FirstHeroes(Player& player, Msg::S2CGetHeroes& heroes) {
    // Reads the hero from the role, so the role's HeroId must be set before this runs. Without
    // plenty the list gets this single entry.
    if (!Beginning::WithPlenty) return heroes.Heroes().push_back(NewHero(player.Role().HeroId()));
    for (const auto& row : DataConfig::Get<HeroDataConfig>().values) {
        // With plenty, the chosen hero is not added separately: he is in the list if his row is
        // not locked.
        if (!row->bLock) heroes.Heroes().push_back(NewHero(static_cast<uint32_t>(row->id)));
    }
}

// Three sources, and the first that fits ends the search: an invented player's own list with its
// stars, the fixed first ones, or a few of each rank from the table. Invented players come first
// so that WithPlenty does not change them.
void FirstSoldiers(Player& player, Msg::S2CGetSoldiers& soldiers) {
    if (const auto* invented = player.Invented()) {
        for (const auto& [id, star] : invented->soldiers)
            soldiers.Soldiers().push_back(NewSoldier(static_cast<uint32_t>(id), static_cast<uint32_t>(star)));
        return;
    }
    if (!Beginning::WithPlenty) {
        for (const int32_t id : SoldierId::FirstOnes)
            soldiers.Soldiers().push_back(NewSoldier(static_cast<uint32_t>(id)));
        return;
    }
    std::map<Rank, int> more = {{Rank::Rare, 4}, {Rank::Epic, 2}, {Rank::Legend, 1}};
    for (const auto& row : DataConfig::Get<SoldierDataConfig>().values) {
        // Takes the first rows of each rank in table order. For Epic the counter reads 2, then 1,
        // and both rows are taken; the third reads 0 and is skipped. A rank that is not in the map
        // is created with 0, so none of its rows are taken.
        if (more[row->rank]-- <= 0) continue;
        soldiers.Soldiers().push_back(NewSoldier(static_cast<uint32_t>(row->id)));
    }
}

// Who leads is the hero of the line-up that fights, too.
void LeadLineup(Player& player, uint32_t hero) {
    auto& info = player.State<Msg::S2CLoginInfo>();
    Msg::S2CLineupUpdate told;
    // Copies the list, but its entries are pointers to the player's own line-ups. Setting the hero
    // through the copy therefore changes the stored line-up as well as the message.
    told.Info() = info.LineupInfo()->LineupInfos();
    const auto lineup =
        std::ranges::find(told.Info(), info.CurLineupId(), [](const auto& one) { return one->LineupId(); });
    // The test for the end must come first, as the second half dereferences the result. If the
    // hero leads already, nothing is pushed.
    if (lineup == told.Info().end() || (*lineup)->HeroId() == hero) return;
    (*lineup)->SetHeroId(hero);
    player.Push(told);
}

// Looks through both lists, for requests in which a hero and a soldier are equally welcome.
bool OwnsUnit(Player& player, uint32_t id) {
    return Owns(player.State<Msg::S2CGetHeroes>().Heroes(), id)
           || Owns(player.State<Msg::S2CGetSoldiers>().Soldiers(), id);
}

// Leads him into battles, or stands on the hub.
void SelectHero(Player& player, const Msg::C2SSelectHero& request, Msg::S2CSelectHero& reply) {
    // Type 0 chooses the leader and has to be an owned hero. Every other type sets BgId, for which
    // an owned soldier will do, too. Ownership is tested before anything is written, so a refused
    // request leaves the role as it was.
    const bool leads = request.Type() == 0;
    if (leads ? !Owns(player.State<Msg::S2CGetHeroes>().Heroes(), request.Id()) : !OwnsUnit(player, request.Id()))
        throw Refusal{InvalidRequest};
    leads ? player.Role().SetHeroId(request.Id()) : player.Role().SetBgId(request.Id());
    if (leads) LeadLineup(player, request.Id());
    reply.SetId(request.Id());
    reply.SetType(request.Type());
}

// Those that he has looked at.
void TriggerRedByHeroOrSoldier(Player& player, const Msg::C2STriggerRedByHeroOrSoldier& request,
                               Msg::S2CTriggerRedByHeroOrSoldier& reply) {
    // A reference into the login state, so that what is appended here stays with the player.
    auto& seen = player.State<Msg::S2CLoginInfo>().HeroSoldierRedIds();
    for (const uint32_t id : request.Ids()) {
        if (!OwnsUnit(player, id)) throw Refusal{InvalidRequest};
        // Keeps the list free of duplicates, also when one request names the same id twice.
        if (std::find(seen.begin(), seen.end(), id) == seen.end()) seen.push_back(id);
    }
    // The reply repeats all requested ids, including those that were in the list before.
    reply.Ids() = request.Ids();
}

// New soldiers are drawn more often in their first battles.
void SoldierAddWeight(Player& player, const Msg::C2SSoldierAddWeight& request, Msg::S2CSoldierAddWeight&) {
    // Goes through the owned soldiers rather than the request, so unknown ids have no effect and
    // an id that is sent twice still raises EffectNum by one.
    for (const auto& soldier : player.State<Msg::S2CGetSoldiers>().Soldiers())
        if (std::ranges::count(request.SoldierConfigId(), soldier->Id()) > 0)
            soldier->SetEffectNum(soldier->EffectNum() + 1);
}

// The functions above can't be reached by name from other files and have no callers here. These
// objects are what hands them on, so a new one needs an entry in its array.
const Beginning s_firstUnits[] = {Beginning(FirstHeroes), Beginning(FirstSoldiers)};
const Answer s_unitsAnswers[] = {Answer(SelectHero), Answer(TriggerRedByHeroOrSoldier), Answer(SoldierAddWeight)};

}  // namespace

// What else a skill is, the server needn't know.
bool IsPassive(int32_t skill) {
    // Finds the table and its field by name at run time, so this file needs no header for skills.
    // A missing table or row counts as not passive, and Arena's HelpOf then keeps the skill.
    constexpr int64_t passive = 2;
    const DataConfigInterface* skills = DataConfig::Find("SkillDataConfig");
    if (!skills) return false;
    const auto rows = skills->GetValue();
    const auto row = std::ranges::find(rows, skill, &SerializationConfigBase::id);
    const Engine::Field* type = skills->RowFields().Find("skillType");
    // The row is tested before it is dereferenced. The cast to const void* gives the address of
    // the whole row object rather than of its base part, and the field is located from there.
    return row != rows.end() && type->ValueType().GetInteger(type->In(dynamic_cast<const void*>(*row))) == passive;
}

// What a player gets in place of something he has already; an empty result means that it is no
// double. An owned hero gives 100 diamonds, an owned soldier the fragments of his row, an owned
// portrait 50 diamonds.
Amounts DoubleOf(Player& player, int32_t id) {
    constexpr int32_t diamonds = 100, forPortrait = 50;
    const auto owns = [id](const auto& units) {
        return std::ranges::any_of(units, [id](const auto& unit) { return unit->Id() == static_cast<uint32_t>(id); });
    };
    if (IdRanges::Heroes.Has(id) && owns(player.State<Msg::S2CGetHeroes>().Heroes()))
        return {{ItemId::Diamonds, diamonds}};
    if (IdRanges::Soldiers.Has(id) && owns(player.State<Msg::S2CGetSoldiers>().Soldiers()))
        if (const SoldierConfig* row = SoldierConfig::Get(id)) return row->fragment;
    if (OwnsPortrait(player, static_cast<uint32_t>(id))) return {{ItemId::Diamonds, forPortrait}};
    return {};
}

// Returns true if the id was dealt with, as a new unit or as its replacement. An id outside both
// ranges that isn't an owned portrait returns false with nothing changed, and the caller has to
// handle it.
bool Player::GiveUnit(uint32_t id) {
    Msg::S2COpObject told;
    const auto unit = static_cast<int32_t>(id);
    // Must run before the unit is added, or each new one would be found in the list and taken for
    // a double.
    if (const auto instead = DoubleOf(*this, unit); !instead.empty()) {
        for (const auto& [item, count] : instead) ChangeItem(static_cast<uint32_t>(item), count);
        return true;
    }
    if (IdRanges::Heroes.Has(unit)) {
        auto& heroes = State<Msg::S2CGetHeroes>().Heroes();
        heroes.push_back(NewHero(id));
        told.SetHero(std::make_shared<Msg::OpHero>());
        // The message shares the stored object, so the client is told exactly what the state
        // holds.
        told.Hero()->Insert().push_back(heroes.back());
    } else if (IdRanges::Soldiers.Has(unit)) {
        auto& soldiers = State<Msg::S2CGetSoldiers>().Soldiers();
        soldiers.push_back(NewSoldier(id));
        told.SetSoldier(std::make_shared<Msg::OpSoldier>());
        told.Soldier()->Insert().push_back(soldiers.back());
    } else {
        return false;
    }
    Push(told);
    // Comes after the soldier has been stored and told. Doubles have returned above and bring no
    // offers.
    OfferPacks(*this);  // some are for a certain soldier
    return true;
}

}  // namespace Server
