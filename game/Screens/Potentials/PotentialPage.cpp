/*
 * Draws a unit's potentials on five places, opens closed places, and trades a filled one for an
 * offered potential. Show asks PotentialOwner::Find for a fresh picture of the unit, and the
 * drawing methods then read mOwner, so a change in the account appears only after another Show.
 * Refresh and OpenPlaces wait for the server and go on only with a reply. An offer stays in the
 * account until it is answered, and PotentialChangeUIForm sends the player's choice between old
 * and new.
 */
#include "game/Screens/Potentials/PotentialPage.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/HeroState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SRefreshPotential.h"
#include "game/Tables/Messages/C2SSelectPotential.h"
#include "game/Tables/Messages/C2SUnlockPotential.h"

namespace VK_UI {
namespace {

using VK_Base::Data::AccountInfo, VK_Base::Data::FindId;

// What a level in the line-up gives to the army.
std::string LineBonus(Rank rank, int32_t level) {
    // A level gives up to two bonuses, one to a line. The attribute's id is read from entry[2] and
    // the amount from entry[4], so a shorter entry, or an id without a row, is left out.
    std::string text;
    for (int32_t i = 0; i < 2; ++i) {
        const auto entry = LineUpNewUIFormState::AddLineupData(rank, level, i);
        const auto* attribute =
            entry.size() > 4 ? DataConfig::GetConfig<AttributeConfig>(static_cast<int32_t>(entry[2])) : nullptr;
        if (!attribute) continue;
        if (!text.empty()) text += "\n";
        text += Language("403") + attribute->Names() + " +" + Engine::ToText(entry[4]) + "%";
    }
    return text;
}

}  // namespace

ENGINE_REGISTER(PotentialPage, UIFormBase);
ENGINE_REGISTER(PotentialSmallUIItem, UIFormBase);
ENGINE_REGISTER(PotentialChangeUIForm, UIFormBase);

// Soldiers are searched first, then heroes. For a unit in neither list Id stays 0 and both
// functions stay empty; calling an empty std::function throws, so check Id before using them.
PotentialOwner PotentialOwner::Find(int32_t unit) {
    const auto& account = AccountInfo::GetInstance();
    const auto& lineUp = LineUpNewUIFormState::CurrentData();
    PotentialOwner owner;
    if (const auto* soldier = FindId(account.accountSoldierInfos, unit)) {
        const SoldierConfig* row = SoldierConfig::Get(unit);
        owner.Id = unit;
        owner.Potentials = soldier->potentialInfos;
        // A soldier's own rank decides both his bonus and his price, while a hero has a different
        // rank for each.
        owner.LineUp = owner.Price = row ? row->rank : Rank::Default;
        owner.IsInLineUp = std::ranges::any_of(lineUp.SoldierIds(), [&](const auto& group) {
            return std::ranges::count(group->SoldierIds(), static_cast<uint32_t>(unit)) > 0;
        });
        // The star is copied into the function, so the answer belongs to the moment of Find. A
        // place with soldier_type 3 is open from star 3 upwards; after a promotion the owner has
        // to be found again.
        owner.IsOpen = [star = soldier->star](const PotentialConfig& place) { return star >= place.soldier_type; };
        owner.OpensWith = [](const PotentialConfig& place) {
            return Engine::Replace(Language("390"), "x", std::to_string(place.soldier_type));
        };
    } else if (const auto* hero = FindId(account.accountHeroInfos, unit)) {
        owner.Id = unit;
        owner.Potentials = hero->potentialInfos;
        owner.LineUp = Rank::Legend;
        owner.Price = Rank::Champion;
        owner.IsInLineUp = lineUp.HeroId() == static_cast<uint32_t>(unit);
        // Unlike the soldier's star, the talent is looked up at each call.
        owner.IsOpen = [](const PotentialConfig& place) {
            return TalentNewUIFormState::IsActive(static_cast<uint32_t>(place.hero_type));
        };
        owner.OpensWith = [](const PotentialConfig& place) {
            const auto* talent = DataConfig::GetConfig<TalentNewConfig>(place.hero_type);
            return Engine::Format(Language("Potential_NeedsTalent"), talent ? talent->Names() : std::string());
        };
    }
    return owner;
}

void PotentialPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SetShow(m_PotentialDetail, false);
    // The lists are filled before the panel appears. ShowAll returns early when they already
    // belong to this unit.
    VKTools::AddListener(m_Odd, [this] {
        ShowAll();
        SetShow(m_PotentialDetail, true);
    });
    VKTools::AddListener(m_ClosePotential, [this] { SetShow(m_PotentialDetail, false); });
    VKTools::AddListener(m_lineupRule, [] { VKUIManager::Open("LineupDesUIForm", UIScene::OutSide); });
    for (size_t i = 0; i < std::size(m_places); ++i) {
        SetShow(m_places[i].Unlock, false);
        VKTools::AddListener(m_places[i].Button, [this, i] { Choose(i); });
        VKTools::AddListener(m_places[i].Open, [this, i] { return OpenPlaces(i); });
    }
    // New items touch only the price. Before the first Show there is no owner and so no price to
    // draw.
    Hear(ItemsChanged, [this] {
        if (mOwner.Id) ShowPrice(m_itemIcon, VKTools::GetPriceByRank(mOwner.Price));
    });
}

// Showing the same unit again keeps the chosen place and leaves the detail panel as it is; another
// unit starts from the first place with the panel closed.
void PotentialPage::Show(int32_t unit) {
    // Has to be compared before mOwner is replaced below.
    const bool isOther = unit != mOwner.Id;
    if (isOther) {
        m_chosen = 0;
        SetShow(m_PotentialDetail, false);
    }
    mOwner = PotentialOwner::Find(unit);
    if (!mOwner.Id) return;
    for (size_t i = 0; i < std::size(m_places); ++i) ShowPlace(i);
    ShowLine();
    Choose(m_chosen);
    // Only for another unit: Refresh calls Show for the same one and then opens the offer itself,
    // which would otherwise come up twice.
    if (isOther && Object().IsActive()) OfferWaiting();  // else when the player turns to this page
}

// A place is filled, open or locked. Potentials fill the places from the front: with two of them,
// indexes 0 and 1 are filled, and the rest are open or locked as their rows say. A place without a
// row is locked.
void PotentialPage::ShowPlace(size_t index) {
    Place& place = m_places[index];
    const bool isFilled = index < mOwner.Potentials.size();
    const PotentialConfig* row = PotentialConfig::PlaceOf(mOwner.Id, index);
    const bool isOpen = !isFilled && row && mOwner.IsOpen(*row);
    SetShow(place.Open, isOpen);
    SetShow(place.Lock, !isFilled && !isOpen);
    // An empty place has a transparent icon, not a hidden one, because the button sits on the same
    // node and must still take the press that shows the place's condition.
    place.Icon->SetColour(isFilled ? Engine::Colour{1, 1, 1, 1} : Engine::Colour{0, 0, 0, 0});
    const auto* potential =
        isFilled ? DataConfig::GetConfig<PotentialGroupConfig>(mOwner.Potentials.EntryAt(index).first) : nullptr;
    if (potential) {
        place.Icon->SetSprite(VKTools::GetItemIconByStr(potential->icon));
        place.Name->SetColour(VKTools::GetEquipmentRankColorByRank(potential->rank));
    }
    SetText(place.Name, potential ? potential->Names() : std::string());
    // Marks are numbered from 1 and places from 0, so index 0 lights mark 1.
    SetShow(m_Mark[static_cast<int>(index) + 1], potential && potential->rank > Rank::Limit);
}

// The bonus is green only when it really counts, that is, with a level above 0 and the unit in the
// line-up. A unit outside sees the same text in white, and level 0 shows the help text.
void PotentialPage::ShowLine() {
    const int32_t level = HeroUIformState::GetLineLevel(mOwner.Potentials);
    SetText(m_Level, std::to_string(level));
    SetText(m_effect, level > 0 ? LineBonus(mOwner.LineUp, level) : Language("Potential_LineHelp"));
    m_effect->SetColour(level > 0 && mOwner.IsInLineUp ? Engine::Colour{0, 1, 0, 1} : Engine::Colour{1, 1, 1, 1});
}

void PotentialPage::Choose(size_t index) {
    // A closed place shows what opens it, but isn't chosen again after a change.
    if (index < mOwner.Potentials.size()) m_chosen = index;
    for (size_t i = 0; i < std::size(m_places); ++i) SetShow(m_places[i].Choose, i == index);
    ShowDetail(index);
}

void PotentialPage::ShowDetail(size_t index) {
    const bool isFilled = index < mOwner.Potentials.size();
    SetShow(m_PotentialPanel, isFilled);
    SetShow(m_LockPanel, !isFilled);
    if (!isFilled) {
        const PotentialConfig* place = PotentialConfig::PlaceOf(mOwner.Id, index);
        // Without a row there is nothing to say; an open place is announced as ready, and a closed
        // one names what it needs.
        SetText(m_Condition, !place                  ? std::string()
                             : mOwner.IsOpen(*place) ? Language("Potential_Ready")
                                                     : mOwner.OpensWith(*place));
        return;
    }
    const auto* potential = DataConfig::GetConfig<PotentialGroupConfig>(mOwner.Potentials.EntryAt(index).first);
    if (!potential) return;
    m_Icon->SetSprite(VKTools::GetItemIconByStr(potential->icon));
    SetText(m_Name, potential->Names());
    m_Name->SetColour(VKTools::GetEquipmentRankColorByRank(potential->rank));
    SetLanguage(m_Des, potential->des);
    // mPotentialCount counts what is used up, and the text shows what is left: with a limit of 10
    // and 3 used it reads 7/10.
    SetText(m_updatenum, Engine::Format("{0}/{1}", Limits::PotentialsADay - HeroUIformState::mPotentialCount,
                                        Limits::PotentialsADay));
    ShowPrice(m_itemIcon, VKTools::GetPriceByRank(mOwner.Price));
    // Bound here and not in OnInit, because the request needs the index of the place on show.
    VKTools::AddListener(m_Refresh, [this, index] { return Refresh(index); });
}

// The unit is offered another potential: the player chooses.
Engine::Task<> PotentialPage::Refresh(size_t index) {
    // An offer that still waits is shown instead of asking for a new one, so nothing is spent
    // twice on it.
    if (OfferWaiting()) co_return;
    if (!AccountInfo::GetInstance().CanAfford(VKTools::GetPriceByRank(mOwner.Price)))
        co_return VKTools::ShowMaterialNotEnoughUI();
    Msg::C2SRefreshPotential request;
    request.SetId(static_cast<uint32_t>(mOwner.Id));
    request.SetIndex(static_cast<uint32_t>(index));
    // Kept from before the wait, since the count can change during it. If it was 3 and the server
    // has set it to 4 meanwhile, adding one to the current value would give 5, while before + 1
    // gives 4.
    const int32_t before = HeroUIformState::mPotentialCount;
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    // After an outage the server has told the new count already.
    HeroUIformState::mPotentialCount = before + 1;
    // The ids come from the reply, as the page may show another unit by now.
    const auto unit = static_cast<int32_t>(reply->Id()), old = static_cast<int32_t>(reply->OldPotentialId());
    // The reply names only the old potential; what is offered for it is read from the account,
    // where 0 means nothing.
    const auto owner = PotentialOwner::Find(unit);
    const int32_t* offered = owner.Potentials.Find(old);
    if (!offered || !*offered || !IsAlive()) co_return;
    // The page is redrawn only if it still shows this unit, but the offer opens in either case.
    if (unit == mOwner.Id) Show(unit);
    VKUIManager::Open<PotentialChangeUIForm>(UIScene::OutSide, PotentialChangeUIForm::Offered{unit, old, *offered});
}

// The request names the unit and no place. The pressed index only decides which place is chosen
// and lights up afterwards.
Engine::Task<> PotentialPage::OpenPlaces(size_t pressed) {
    Msg::C2SUnlockPotential request;
    // Remembered before the wait, to tell afterwards whether the page still shows the same unit.
    const int32_t unit = mOwner.Id;
    request.SetId(static_cast<uint32_t>(unit));
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    const bool shows = IsAlive() && unit == mOwner.Id;
    // Set directly, because Choose keeps only filled places, and before the trigger, so that a
    // redraw through Show in answer to it already picks this place.
    if (shows) m_chosen = pressed;
    AI::TriggerBus::PostTrigger(VK_Base::IsHeroId(unit) ? HeroesChanged : SoldiersChanged);
    if (!shows) co_return;
    // The timer holds the light itself and not the page, and puts it out after half a second.
    const Ref<SceneObject> light = m_places[pressed].Unlock;
    SetShow(light, true);
    After(0.5, Clock::Real, [light] { SetShow(light, false); });
}

// Looks into the account afresh and not into mOwner, which may be older than the offer. It opens
// the first offer found and stops, so a second one comes up with a later call. Without an owner
// the map is empty and the answer is false.
bool PotentialPage::OfferWaiting() {
    for (const auto owner = PotentialOwner::Find(mOwner.Id); const auto& [old, offered] : owner.Potentials) {
        if (!offered) continue;
        VKUIManager::Open<PotentialChangeUIForm>(UIScene::OutSide,
                                                 PotentialChangeUIForm::Offered{owner.Id, old, offered});
        return true;
    }
    return false;
}

void PotentialPage::ShowAll() {
    // Notes the new unit and compares with the former one in a single step, so the lists are built
    // once for each change of unit.
    if (std::exchange(m_listed, mOwner.Id) == mOwner.Id) return;
    std::vector<const PotentialGroupConfig*> all;
    const PotentialConfig* first = PotentialConfig::PlaceOf(mOwner.Id, 0);
    // The first place's row stands for the whole unit. Its keys are sets, and the keys of a set's
    // group are potentials; a missing row gives an empty map and so adds nothing.
    for (const auto& [set, weight] : first ? first->potentialid : SerializationConfigBase::IntMap()) {
        const auto* potentials = DataConfig::GetConfig<PotentialSetConfig>(set);
        for (const auto& [id, chance] : potentials ? potentials->group : SerializationConfigBase::IntMap())
            if (const auto* row = DataConfig::GetConfig<PotentialGroupConfig>(id)) all.push_back(row);
    }
    // Each section takes its own copy of the full list and keeps the rows of its rank, in their
    // order.
    for (const Section& section : m_sections) {
        auto those = all;
        std::erase_if(those, [&](const auto* row) { return row->rank != section.Of; });
        FillItems<PotentialSmallUIItem>(section.List, those);
    }
}

void PotentialSmallUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* potential = RowIn<PotentialGroupConfig>(userdata);
    if (!potential) return;
    m_Icon->SetSprite(VKTools::GetItemIconByStr(potential->icon));
    SetText(m_Name, potential->Names());
    m_Name->SetColour(VKTools::GetEquipmentRankColorByRank(potential->rank));
    // The row is handed on as it came, so the description opens on the same potential.
    AddClick(m_Button, [userdata] { VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, userdata); });
}

void PotentialChangeUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* given = userdata.TryGet<Offered>();
    if (!given) return;
    const auto owner = PotentialOwner::Find(given->Unit);
    // The server wants the place, but the offer carries only the old id, so its position is
    // searched: with potentials 11, 12 and 13 and Old 12, the index is 1.
    uint32_t index = 0;
    while (index < owner.Potentials.size() && owner.Potentials.EntryAt(index).first != given->Old) ++index;
    // Both sides work alike. Keeping the old potential is an answer too, and goes to the server
    // with the old id.
    for (const auto& [side, id] : {std::pair(&m_old, given->Old), {&m_new, given->New}}) {
        const auto* potential = DataConfig::GetConfig<PotentialGroupConfig>(id);
        if (!potential) continue;
        side->Icon->SetSprite(VKTools::GetItemIconByStr(potential->icon));
        SetText(side->Name, potential->Names());
        SetText(side->Quality, VKTools::GetRankNameByRank(potential->rank));
        SetLanguage(side->Des, potential->des);
        for (const auto& text : {side->Name.Get(), side->Quality.Get()})
            text->SetColour(VKTools::GetEquipmentRankColorByRank(potential->rank));
        Msg::C2SSelectPotential request;
        request.SetId(static_cast<uint32_t>(given->Unit));
        request.SetIndex(index);
        request.SetPotentialId(static_cast<uint32_t>(id));
        // Each button holds its own copy of the request; the two differ only in the potential's
        // id.
        ClickOnceSeen(*this, {side->Take}, [this, request] { return Choose(request); });
    }
}

// Without an answer the page offers it again.
Engine::Task<> PotentialChangeUIForm::Choose(Msg::C2SSelectPotential request) {
    const auto reply = co_await Ask(request);
    if (reply)
        AI::TriggerBus::PostTrigger(VK_Base::IsHeroId(static_cast<int32_t>(reply->Id())) ? HeroesChanged
                                                                                         : SoldiersChanged);
    // The form may have been closed during the wait, while the trigger above concerns the account
    // and goes out regardless.
    if (IsAlive()) Close();
}

}  // namespace VK_UI
