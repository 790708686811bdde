/*
 * Turns the server's hero and soldier messages into the account's own lists, and builds from those
 * lists the attribute details that carry the units' bonuses. A full reply replaces a list, while a
 * delta inserts, updates and deletes within it; both then call the matching refresh. A refresh
 * makes new details from the config tables and runs the bonus passes over them again. While
 * ThePlayer->Map is set, an unforced refresh leaves the details alone, so the lists can be ahead
 * of them.
 */
#include "engine/Core/Log.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/OpHero.h"
#include "game/Tables/Messages/OpSoldier.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Base::Data {
namespace {

constexpr size_t RelicSlots = 6;

// Removes the first entry with this id and hands it back, or returns nothing and leaves the list
// alone when the id is absent.
template <class T>
std::optional<T> Take(std::vector<T>& list, uint32_t id) {
    const auto found = std::ranges::find(list, static_cast<int32_t>(id), &T::id);
    if (found == list.end()) return std::nullopt;
    // The entry must be moved out before the erase, which shifts later entries over it and
    // invalidates the iterator.
    T taken = std::move(*found);
    list.erase(found);
    return taken;
}

PotentialMap PotentialsOf(const std::vector<std::shared_ptr<Msg::PotentialInfo>>& potentials) {
    PotentialMap map;
    for (const auto& potential : potentials) {
        // If the same CurConfigId comes twice, the later RefreshId wins.
        map[static_cast<int32_t>(potential->CurConfigId())] = static_cast<int32_t>(potential->RefreshId());
    }
    return map;
}

HeroInfo MakeHero(const Msg::Hero& hero) {
    HeroInfo info;
    info.id = static_cast<int32_t>(hero.Id());
    info.equips = hero.EquipOnlyIds();
    info.relicEquips = hero.RelicOnlyIds();
    // Pads a short list with zeros, which WornKind::Each skips as empty slots: two ids become two
    // ids and four zeros. A longer list keeps its length.
    if (info.relicEquips.size() < RelicSlots) info.relicEquips.resize(RelicSlots);
    for (const auto& potential : hero.Potentials()) {
        info.allPotentials.emplace_back(static_cast<int32_t>(potential->CurConfigId()),
                                        static_cast<int32_t>(potential->RefreshId()));
    }
    // Reads the id and the full potential list, so it must come after both are filled.
    info.CountPotentials();
    return info;
}

SoldierInfo MakeSoldier(const Msg::Soldier& soldier) {
    SoldierInfo info;
    info.id = static_cast<int32_t>(soldier.Id());
    info.star = static_cast<int32_t>(soldier.Star());
    info.buildId = static_cast<int32_t>(soldier.BuildId());
    info.potentialInfos = PotentialsOf(soldier.Potentials());
    // Without a task, the two task fields keep the defaults of SoldierInfo.
    if (soldier.Task()) {
        info.soldierTaskCount = static_cast<int32_t>(soldier.Task()->TaskCount());
        info.soldierTaskTakeId = static_cast<int32_t>(soldier.Task()->TakeId());
    }
    info.affectSoldierWeightCount = static_cast<int32_t>(soldier.EffectNum());
    info.isNotAddSoldierWeight = soldier.IsNotAddWeight();
    info.hunYinLevel = static_cast<int32_t>(soldier.SoulLv());
    return info;
}

template <class T>
std::shared_ptr<T> FindDetail(const std::vector<std::shared_ptr<T>>& details, int32_t id) {
    const auto found = std::ranges::find(details, id, [](const auto& detail) { return detail->id; });
    return found == details.end() ? nullptr : *found;
}

}  // namespace

// Filters allPotentials down to those whose slot has an active hero_type. The index in
// allPotentials is the slot handed to PlaceOf, so that list must keep the order of the message.
// With three different potentials and slots 0 and 2 active, two entries remain; if potentialInfos
// was empty before, the sizes 2 and 0 differ and the result is true.
bool HeroInfo::CountPotentials() {
    PotentialMap counting;
    for (size_t i = 0; i < allPotentials.size(); ++i) {
        const PotentialConfig* slot = PotentialConfig::PlaceOf(id, i);
        if (slot && VK_UI::TalentNewUIFormState::IsActive(static_cast<uint32_t>(slot->hero_type))) {
            counting[allPotentials[i].first] = allPotentials[i].second;
        }
    }
    const bool changed = counting.size() != potentialInfos.size();
    potentialInfos = std::move(counting);
    return changed;
}

void AccountInfo::InitHeroInfos(const Msg::S2CGetHeroes& reply) {
    accountHeroInfos.clear();
    for (const auto& hero : reply.Heroes()) accountHeroInfos.push_back(MakeHero(*hero));
    RefreshHeroDetails(false);
}

// An updated hero is rebuilt from the message and moves to the end of the list; one that was not
// there is simply added. Deletes run last, so a new id that is both inserted and deleted in one
// delta ends up absent.
void AccountInfo::HeroInfoChange(const Msg::OpHero& delta) {
    for (const auto& hero : delta.Insert()) accountHeroInfos.push_back(MakeHero(*hero));
    for (const auto& hero : delta.Update()) {
        Take(accountHeroInfos, hero->Id());
        accountHeroInfos.push_back(MakeHero(*hero));
    }
    for (const uint32_t id : delta.Delete()) Take(accountHeroInfos, id);
    RefreshHeroDetails(false);
}

void AccountInfo::InitSoldierInfos(const Msg::S2CGetSoldiers& reply) {
    accountSoldierInfos.clear();
    std::string summary;
    for (const auto& soldier : reply.Soldiers()) {
        accountSoldierInfos.push_back(MakeSoldier(*soldier));
        mSoldierDatas.push_back({accountSoldierInfos.back().id, false});
        if (!summary.empty()) summary += ", ";
        summary += std::to_string(soldier->Id()) + " : " + std::to_string(soldier->Star());
    }
    Engine::Log::Info("当前所有英灵: <color=#00FF00>" + summary + "</color>");
    RefreshSoldierDetails(false);
}

void AccountInfo::ChangeSoldierInfos(const Msg::OpSoldier& delta) {
    for (const auto& soldier : delta.Insert()) accountSoldierInfos.push_back(MakeSoldier(*soldier));
    RookieGuideData::mGetNewSoldierConfig = VK_UI::DeployNewSoldierUIFormState::HasNewSoldier(delta.Insert());
    for (const auto& soldier : delta.Update()) {
        const auto old = Take(accountSoldierInfos, soldier->Id());
        accountSoldierInfos.push_back(MakeSoldier(*soldier));
        // MakeSoldier does not fill firstCardFinish, so the old value is carried over; a soldier
        // not held before gets false.
        accountSoldierInfos.back().firstCardFinish = old && old->firstCardFinish;
    }
    for (const uint32_t id : delta.Delete()) Take(accountSoldierInfos, id);
    RefreshSoldierDetails(false);
}

// Pass true to rebuild even while Map is set. The bonus passes at the end write to the soldier
// details too.
void AccountInfo::RefreshHeroDetails(bool bMustRefresh) {
    if (ThePlayer->Map && !bMustRefresh) return;
    accountHeroAttributeDetails.clear();
    for (const HeroInfo& hero : accountHeroInfos) {
        // A hero without a config row gets no detail, and FindHeroDetail then returns null for it.
        if (const auto* config = DataConfig::GetConfig<HeroConfig>(hero.id, true)) {
            accountHeroAttributeDetails.push_back(config->GetHeroAttributeDetail());
        }
    }
    RunBonusPasses();
    RefreshHeroHunYinAttribute();
}

void AccountInfo::RefreshSoldierDetails(bool bMustRefresh) {
    if (ThePlayer->Map && !bMustRefresh) return;
    // Keeps the old details alive until the function ends, because the map below holds raw
    // pointers to them.
    const Soldiers before = std::move(accountSoldierAttributeDetails);
    accountSoldierAttributeDetails.clear();
    std::unordered_map<int32_t, const SoldierAttributeDetail*> old;
    for (const auto& detail : before) old.emplace(detail->id, detail.get());
    for (const SoldierInfo& soldier : accountSoldierInfos) {
        const auto* config = DataConfig::GetConfig<SoldierConfig>(soldier.id, true);
        if (!config) continue;
        auto detail = config->GetSoldierAttributeDetail();
        if (const auto found = old.find(soldier.id); found != old.end()) {
            // The new detail takes over the old one's battle records, so a record added by
            // OnInitBossMap survives the rebuild.
            detail->mBattleExtraAttributeList = found->second->mBattleExtraAttributeList;
        }
        accountSoldierAttributeDetails.push_back(std::move(detail));
    }
    RunBonusPasses();
    RefreshHunYinAttribute();
}

// Must run after the details are rebuilt: the equipment and relic passes look up the current
// hero's detail and stop early without one.
void AccountInfo::RunBonusPasses() {
    TalentNewActivation();
    ActiveMainCityAttribute();
    ActiveEquipmentAttribute();
    ActiveRelicAttribute();
    ActiveStarAttribute();
    ActivePotentialAttribute();
    LoadGlobalProperties();
    LoadLineupLv();
}

void AccountInfo::InitSoldierData() {
    mSoldierDatas.clear();
    for (const auto& row : DataConfig::Get<SoldierConfig::Table>().values) mSoldierDatas.push_back({row->id, false});
}

SoldierData* AccountInfo::TryFindSoldier(int32_t id) {
    return FindId(mSoldierDatas, id);
}

// On the Arena and Varnok maps the hero id comes from PlayerSelfDatabase, elsewhere from
// CurrentHero. The result is null when that hero has no detail.
std::shared_ptr<HeroAttributeDetail> AccountInfo::GetCurrentHeroAttributeDetail() const {
    if (ThePlayer->BattleMap == MapType::Arena || ThePlayer->BattleMap == MapType::Varnok) {
        return FindHeroDetail(Varnok::PlayerSelfDatabase::heroID);
    }
    return FindHeroDetail(VK_UI::CurrentHero());
}

std::shared_ptr<HeroAttributeDetail> AccountInfo::FindHeroDetail(int32_t id) const {
    return FindDetail(accountHeroAttributeDetails, id);
}

std::shared_ptr<SoldierAttributeDetail> AccountInfo::FindSoldierDetail(int32_t id) const {
    return FindDetail(accountSoldierAttributeDetails, id);
}

// Adds a skill once, so repeated calls from GrantWornEffects do not pile up copies. A hero without
// a detail is ignored.
void AccountInfo::UnLockHeroSkill(int32_t hero, int32_t skill) {
    const auto detail = FindHeroDetail(hero);
    if (detail && std::ranges::find(detail->skill, skill) == detail->skill.end()) detail->skill.push_back(skill);
}

}  // namespace VK_Base::Data
