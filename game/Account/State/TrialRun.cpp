/*
 * Keeps the client's copy of a trial run in step with the server. Replies and pushed news are
 * written into the soldiers, the luck and the map cells; then Derive rebuilds the two lists that
 * follow from the camp and posts TrialCampChanged. GetTrialAllSoldiers has to be answered first:
 * before that, Camps is empty and Begin does nothing. newStar links Move, which sets it when two
 * units join, with Learn, which gives the chosen enhancement to that unit. GetFight relies on the
 * skills that the last Derive has found.
 */
#include "game/Account/State/TrialRun.h"

#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/CombatPower.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Account/Tools/ServerTimer.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SApplyTrialCampInfo.h"
#include "game/Tables/Messages/C2SGetTrialStrength.h"
#include "game/Tables/Messages/C2SSelectTrialInnerShopItem.h"
#include "game/Tables/Messages/C2STrialCampLineupChange.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTrialCampItemUpdate.h"
#include "game/Tables/Messages/SoldierStrengthenInfo.h"
#include "game/Tables/Messages/TrialCampInitInfo.h"
#include "game/Tables/Messages/TrialCampLoginInfo.h"
#include "game/Tables/Messages/TrialCampSoldier.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI {

using AI::TriggerBus;

constexpr const char* NewSoldierKey = "Trial_NewSoldier";  // in the settings

int32_t TrialRun::Difficulty() {
    return msTrialCampLoginInfo ? static_cast<int32_t>(msTrialCampLoginInfo->Diff()) : 0;
}
// Code that reaches through CampInfo() asks this first, as it is null while there is only an
// offer.
bool TrialRun::HasRun() {
    return msApplyTrialCampInfo && msApplyTrialCampInfo->CampInfo();
}
const std::vector<std::shared_ptr<Msg::CampInfo>>& TrialRun::Camps() {
    // Static, because the function returns a reference. The other lists belong to the message, so
    // a reference to them shouldn't be held over a wait in which a new answer may replace it.
    static const std::vector<std::shared_ptr<Msg::CampInfo>> none;
    if (HasRun()) return msApplyTrialCampInfo->CampInfo()->CampInfos();
    const bool hasOffer = msApplyTrialCampInfo && msApplyTrialCampInfo->InitInfo();
    return hasOffer ? msApplyTrialCampInfo->InitInfo()->CampInfos() : none;
}

// --- The server's word

Engine::Task<bool> TrialRun::GetTrialAllSoldiers() {
    const auto reply = co_await Msg::Ask<Msg::C2SApplyTrialCampInfo>(Patience);
    if (!reply) co_return false;
    msApplyTrialCampInfo = reply;
    // Without a run an empty message is taken, so that soldiers and luck of an earlier run don't
    // stay behind.
    Take(reply->CampInfo() ? *reply->CampInfo() : Msg::S2CEnterTrialCampInfo());
    co_return true;
}

// `run` must not be null. newStar is reset before Take, which sets it again only when the run
// brings an open offer.
void TrialRun::Begin(const std::shared_ptr<Msg::S2CEnterTrialCampInfo>& run) {
    if (!msApplyTrialCampInfo) return;
    msApplyTrialCampInfo->SetCampInfo(run);
    knowsDifficulty = false;
    newStar = 0;  // each run numbers its soldiers from the beginning
    Take(*run);
}

void TrialRun::Take(const Msg::S2CEnterTrialCampInfo& run) {
    // This copies the list but not the units: they are shared with the message, so a unit changed
    // in place is changed in both.
    allTrialSoldiers = run.AllSoldiers();
    allLucks = run.FateIds();
    if (!run.StrengthenInfos().empty()) newStar = run.StrengthenSoldierOnlyId();  // also in another session
    Derive();
}

// Replaces the units that the reply describes and passes over those that aren't known here. A
// DeleteOnlyId other than 0 means that two have joined: if unit 7 is moved onto unit 4 and the
// reply deletes 4, then 4 leaves the list and newStar becomes 7, ready for Learn.
Engine::Task<std::shared_ptr<Msg::S2CTrialCampLineupChange>> TrialRun::Move(uint64_t onlyId, uint32_t place) {
    Msg::C2STrialCampLineupChange request;
    request.SetOnlyId(onlyId);
    request.SetPosId(place);
    const auto reply = co_await Ask(request);
    if (!reply) co_return nullptr;
    for (const Unit& changed : reply->SoldierInfo()) {
        const auto known = std::ranges::find(allTrialSoldiers, changed->OnlyId(), &Msg::TrialCampSoldier::OnlyId);
        if (known != allTrialSoldiers.end()) *known = changed;
    }
    std::erase_if(allTrialSoldiers, [&](const Unit& one) { return one->OnlyId() == reply->DeleteOnlyId(); });
    if (reply->DeleteOnlyId()) newStar = onlyId;
    Derive();
    co_return reply;
}

// The run notes it by itself: the camp may be closed by now, and asking anew would give up a battle.
Engine::Task<bool> TrialRun::Learn(uint32_t enhancement) {
    constexpr uint32_t Enhancement = 3, Merge = 3;  // what is chosen, and who offered it
    Msg::C2SSelectTrialInnerShopItem request;
    request.SetSelectSoldierOrFate(Enhancement);
    request.SetSelectId(enhancement);
    request.SetSelectType(Merge);
    const auto reply = co_await Ask(request);
    // The run is checked after the wait, not before, since it may have ended in the meantime.
    if (!reply || !HasRun()) co_return false;
    auto& offer = msApplyTrialCampInfo->CampInfo()->StrengthenInfos();
    const auto chosen = std::ranges::find(offer, enhancement, &Msg::SoldierStrengthenInfo::ConfigId);
    const auto learner = std::ranges::find(allTrialSoldiers, newStar, &Msg::TrialCampSoldier::OnlyId);
    // The unit is changed through its shared pointer. This has to come before the offer is
    // cleared, because `chosen` points into it.
    if (chosen != offer.end() && learner != allTrialSoldiers.end()) (*learner)->StrengthenInfos().push_back(*chosen);
    offer.clear();
    // What was learned reaches allSelectedDataWights only here, and only if the learner isn't in
    // the bag.
    Derive();
    co_return true;
}

// Applies news that the server sends unasked. Units are added or updated before the deleted ones
// are removed, so one that is named in both lists ends up gone. Derive comes last and sees the
// finished camp.
struct TrialPush {
    static void Take(const std::shared_ptr<Msg::S2CTrialCampItemUpdate>& news) {
        auto& camp = TrialRun::allTrialSoldiers;
        for (const TrialRun::Unit& unit : news->UpdateSoldiers()) {
            // A known unit takes over only its place and star. Replacing it whole would also
            // replace the enhancements that Learn has noted in it.
            const auto known = std::ranges::find(camp, unit->OnlyId(), &Msg::TrialCampSoldier::OnlyId);
            if (known == camp.end()) {
                camp.push_back(unit);
                TrialRun::SetGetNewSoldier(true);
            } else {
                (*known)->SetPosId(unit->PosId());
                (*known)->SetStarLv(unit->StarLv());
            }
        }
        // A card that he has already acts once more.
        TrialRun::allLucks.insert(TrialRun::allLucks.end(), news->FateIds().begin(), news->FateIds().end());
        for (const uint64_t gone : news->DeleteOnlyId())
            std::erase_if(camp, [gone](const TrialRun::Unit& one) { return one->OnlyId() == gone; });
        if (TrialRun::HasRun())
            for (const auto& changed : news->ChangeCampInfos()) {
                auto& cells = TrialRun::msApplyTrialCampInfo->CampInfo()->CampInfos();
                const auto cell = std::ranges::find(cells, changed->ConfigId(), &Msg::CampInfo::ConfigId);
                // Both branches of the operator must have the same type. push_back returns void,
                // hence the cast of the assignment.
                cell == cells.end() ? cells.push_back(changed) : void(*cell = changed);
            }
        TrialRun::Derive();
    }
};

namespace {

const Varnok::Push s_news([](const std::shared_ptr<Msg::S2CTrialCampItemUpdate>& news) { TrialPush::Take(news); });
const Varnok::PushPart s_atLogin([](const Msg::S2CLoginInfo& login) {
    TrialRun::msTrialCampLoginInfo = login.TrialInfo();
});

// Belongs to the session, while the timer below is static and may outlive it. A timer that fires
// after a logout finds false here and asks nothing.
bool& s_awaitsStamina = PerSession();

// The server says when it wants to be asked again. That lies ahead of its clock: where it has passed by this one, this
// one is ahead, and whoever asked at once would hear the same in each frame until then.
const Varnok::Push s_stamina([](const Msg::S2CGetTrialStrength& message) {
    // One timer for all messages: each new message stops the one before, so that requests don't
    // pile up.
    static Engine::Ref<AI::Timer> s_next;
    if (s_next) s_next->Stop();
    s_awaitsStamina = message.SendTime() > 0;
    if (!s_awaitsStamina) return;
    const auto ask = [] {
        if (s_awaitsStamina) Msg::Post<Msg::C2SGetTrialStrength>();  // or else he has logged out
    };
    // With 10 seconds left the timer waits for the server's time; with 0 or -3 it takes the fixed
    // wait instead.
    const bool isPast = ServerTime::SecondsUntil(message.SendTime()) <= 0;
    s_next = isPast ? AI::Timer::WaitSecond(1000, ask, true) : WaitUntil(message.SendTime(), ask);
});

}  // namespace

// --- What follows from the camp

void TrialRun::Derive() {
    // Both lists are built anew each time, so nothing remains of units that have left or gone to
    // the bag.
    allSelectedDataWights.clear();
    allAidSkills.clear();
    for (const Unit& unit : allTrialSoldiers) {
        if (unit->PosId() == TrialCamp::Bag) continue;
        for (const auto& learned : unit->StrengthenInfos())
            if (const auto* row =
                    DataConfig::GetConfig<SoldierEnhancementConfig>(static_cast<int32_t>(learned->ConfigId())))
                allSelectedDataWights.push_back(row);
        const auto id = static_cast<int32_t>(unit->SoldierId());
        // Looks up the soldier among those the player owns. One whom he doesn't own brings no aid
        // skill, though his enhancements are already in the list above.
        const auto* own = VK_Base::Data::FindId(VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos, id);
        // The star that he has outside counts.
        const StarConfig* star = own ? DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(id, own->star) : nullptr;
        if (!star) continue;
        for (const int32_t help : star->AssistanceSkill) {
            const SkillConfig* skill = SkillConfig::Get(help);
            // Passive skills don't help the hero, and a skill that two soldiers bring is listed
            // once, so GetFight counts its level once.
            if (!skill || skill->skillType == SkillConfig::SkillType::passive
                || std::ranges::count(allAidSkills, skill))
                continue;
            allAidSkills.push_back(skill);
        }
    }
    TriggerBus::PostTrigger(TrialCampChanged);
}

// Gives the first unit with this place, or null when nobody stands there. For the bag, which can
// hold several, that is just one of them.
TrialRun::Unit TrialRun::UnitAt(uint32_t place) {
    const auto found = std::ranges::find(allTrialSoldiers, place, &Msg::TrialCampSoldier::PosId);
    return found == allTrialSoldiers.end() ? nullptr : *found;
}

float TrialRun::GetFight() {
    float sum = 0;
    for (const Unit& unit : allTrialSoldiers) {
        if (unit->PosId() == TrialCamp::Bag) continue;
        const auto id = static_cast<int32_t>(unit->SoldierId());
        const SoldierConfig* soldier = IdRanges::Soldiers.Has(id) ? SoldierConfig::Get(id) : nullptr;
        // A group has three soldiers for each star; legends and heroes stand alone.
        const bool isGroup = soldier && soldier->rank != Rank::Legend;
        // A group with 2 stars counts 6 times its points, a legend once. The lower bound of 1
        // keeps a group with 0 stars from counting nothing.
        sum += VKTools::GetOnePoint(id) * static_cast<float>(isGroup ? std::max(unit->StarLv() * 3, 1u) : 1);
    }
    std::vector<int32_t> skills;
    for (const SkillConfig* skill : allAidSkills) skills.push_back(skill->id);
    return VKTools::WithSkills(sum, skills);
}

bool TrialRun::CheckBattleTip() {
    // The subtraction can't fall below 0, since those waiting are part of the same list. With 7
    // units and 2 of them in the bag, 5 stand in the camp, and the tip shows if there are more
    // than 5 places.
    const auto waiting = std::ranges::count(allTrialSoldiers, TrialCamp::Bag, &Msg::TrialCampSoldier::PosId);
    return waiting > 0 && allTrialSoldiers.size() - static_cast<size_t>(waiting) < TrialCamp::Places;
}

bool TrialRun::IsGetNewSoldier() {
    return Engine::Preferences::Current().GetInt(NewSoldierKey) == 1;
}
// Posts the event even when the value stays the same, so listeners must bear being called without
// a change.
void TrialRun::SetGetNewSoldier(bool isNew) {
    Engine::Preferences::Current().SetInt(NewSoldierKey, isNew ? 1 : 0);
    TriggerBus::PostTrigger(TrialCampChanged);
}

}  // namespace VK_UI
