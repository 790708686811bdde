/*
 * Lets the player choose one card from a list and acts on it when he confirms. What OnInit gets
 * decides between two ways: without a place, ShowAll lists heroes and soldiers and Confirm sends
 * the choice to the server; with one, ShowSoldiersFor lists the soldiers of its rank and the other
 * Confirm changes the line-up. Both ways share Choose, which keeps the chosen card in
 * ChoosenHeroIconUIitem and lets the button be pressed.
 */
#include "game/Screens/Hub/ChangeCharacterUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Screens/Hub/MainUIForm.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SSelectHero.h"
#include "game/Tables/Messages/C2STriggerRedByHeroOrSoldier.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTriggerRedByHeroOrSoldier.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::Data::SoldierInfo;

namespace {

// The place of a rank in a row of the line-up.
size_t PlaceOf(Rank rank) {
    // Legend has slot 0, Epic slot 1 and any other rank slot 2. Confirm uses the number as an
    // index into a row.
    return rank == Rank::Legend ? 0 : rank == Rank::Epic ? 1 : 2;
}

bool IsInLineup(int32_t soldier) {
    return std::ranges::any_of(LineUpNewUIFormState::CurrentData().SoldierIds(), [&](const auto& row) {
        return std::ranges::count(row->SoldierIds(), static_cast<uint32_t>(soldier)) > 0;
    });
}

bool HasSkill(const SoldierInfo& soldier) {
    // Takes the first row for this soldier that names a skill. If its level is 3, he has the skill
    // from three stars on; with no such row he has none.
    const StarConfig* row = DataConfig::Get<StarDataConfig>().First(
        [&](const auto& star) { return star.soldier == soldier.id && !star.AssistanceSkill.empty(); });
    return row && soldier.star >= row->level;
}

void Greet(int32_t id) {
    const auto speak = [](const auto* unit) {
        if (unit && !unit->standbyVoice.empty())
            Varnok::AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(unit->standbyVoice));
    };
    // The kind of id decides which table holds the voices; an id of neither kind stays silent.
    if (VK_Base::IsHeroId(id)) speak(HeroConfig::Get(id));
    if (VK_Base::IsSoldierId(id)) speak(SoldierConfig::Get(id));
}

}  // namespace

ENGINE_REGISTER(ChangeCharacterUIForm, UIFormBase);

void ChangeCharacterUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    VKTools::AddListener(m_CloseButton, [this] { Close(); });
    // Null unless the screen was opened for a place in the line-up.
    const auto* place = userdata.TryGet<ChooseSoldierData>();
    SetShow(m_Title, !place);
    SetShow(m_TitleLine, place != nullptr);
    // The place is copied into the listener, since the pointer leads into userdata, which needn't
    // live longer than OnInit.
    VKTools::AddListener(m_SelectHeroButton, [this, place = place ? std::optional(*place) : std::nullopt] {
        if (ChoosenHeroIconUIitem) place ? Confirm(*place) : Confirm();
        Close();
    });
    m_SelectHeroButton->SetInteractable(false);  // until somebody is chosen
    // Has to follow the line that switches the button off, because ShowAll may choose a card at
    // once and so switch it on.
    place ? ShowSoldiersFor(*place) : ShowAll();
}

void ChangeCharacterUIForm::Choose(const Ref<HeroIconUIitem>& card) {
    // The old mark goes before the new one is set, so a second press on the same card leaves it
    // marked.
    if (ChoosenHeroIconUIitem) SetShow(ChoosenHeroIconUIitem->mSelectImage, false);
    ChoosenHeroIconUIitem = card;
    SetShow(card->mSelectImage, true);
    m_SelectHeroButton->SetInteractable(true);
}

// --- Who stands on the hub

void ChangeCharacterUIForm::ShowAll() {
    const AccountInfo& account = AccountInfo::GetInstance();
    std::vector<int32_t> heroes, soldiers;
    for (const auto& hero : account.accountHeroInfos) heroes.push_back(hero.id);
    for (const auto& soldier : account.accountSoldierInfos) soldiers.push_back(soldier.id);
    // Heroes come first in the account's order, then the soldiers by id.
    std::ranges::sort(soldiers);
    heroes.insert(heroes.end(), soldiers.begin(), soldiers.end());
    const int32_t now = account.accountRoleInfo ? account.accountRoleInfo->bgId : 0;
    FillItems<HeroIconUIitem>(m_HeroList, heroes, [this, now](HeroIconUIitem& item, int32_t id) {
        const Ref<HeroIconUIitem> card(&item);
        // Whoever stands on the hub now is chosen from the start, so the player can confirm at
        // once.
        if (id == now) Choose(card);
        card->ShowRed(MainUIForm::IsUnseen(id));
        VKTools::AddListener(card->SelectButton, [this, card] {
            Choose(card);
            MarkSeen(card);
        });
    });
}

Engine::FreeTask<> ChangeCharacterUIForm::MarkSeen(Ref<HeroIconUIitem> card) {
    if (!MainUIForm::IsUnseen(card->currentId)) co_return;
    // Copied before the wait, as the card may be gone when the answer comes; hence also the test
    // before ShowRed.
    const auto id = static_cast<uint32_t>(card->currentId);
    Msg::C2STriggerRedByHeroOrSoldier request;
    request.Ids() = {id};
    co_await Ask(request);
    // Noted only after the answer, so a request that is still under way doesn't count as seen.
    MainUIFormState::mSeeHeroIds->HeroSoldierRedIds().push_back(id);
    if (card) card->ShowRed(false);
}

void ChangeCharacterUIForm::Confirm() {
    Msg::C2SSelectHero request;
    request.SetId(static_cast<uint32_t>(ChoosenHeroIconUIitem->currentId));
    // Keeps this choice apart from that of the leading hero: HeroUIform acts on replies of type 0
    // only.
    request.SetType(1);
    Post(request);
    Greet(ChoosenHeroIconUIitem->currentId);
}

// --- A place in the line-up

void ChangeCharacterUIForm::ShowSoldiersFor(const ChooseSoldierData& place) {
    std::vector<SoldierInfo> soldiers;
    for (const SoldierInfo& soldier : AccountInfo::GetInstance().accountSoldierInfos) {
        const auto* row = DataConfig::GetConfig<SoldierConfig>(soldier.id, false);
        if (row && row->rank == place.mRank) soldiers.push_back(soldier);
    }
    // Those who have a place already come first; but last for whoever learns to bring the others along.
    const bool joins = VK_Base::RookieGuideData::mJoinGuide;
    // std::greater puts true first. Usually a soldier in the line-up with a skill gives (true,
    // true) and leads, while one outside without a skill gives (false, false) and comes last. With
    // mJoinGuide set the first value turns round, so those outside lead. Equal pairs keep the
    // account's order.
    std::ranges::stable_sort(soldiers, std::greater(), [joins](const SoldierInfo& soldier) {
        return std::pair(IsInLineup(soldier.id) != joins, HasSkill(soldier));
    });
    std::vector<int32_t> ids;
    for (const SoldierInfo& soldier : soldiers) ids.push_back(soldier.id);
    SetShow(m_Nobody, ids.empty());
    // With nobody to choose there is nothing to confirm, so the button gives way to m_Nobody.
    SetShow(m_SelectHeroButton, !ids.empty());
    FillItems<HeroIconUIitem>(m_HeroList, ids, [this](HeroIconUIitem& item, int32_t id) {
        SetShow(item.mLineUp, IsInLineup(id));
        SetShow(item.mCurrent, false);
        SetShow(item.mSelectImage, false);
        VKTools::AddListener(item.SelectButton, [this, card = Ref<HeroIconUIitem>(&item)] { Choose(card); });
    });
}

// A soldier who stands in another row changes places.
void ChangeCharacterUIForm::Confirm(const ChooseSoldierData& place) {
    const auto& rows = LineUpNewUIFormState::CurrentData().SoldierIds();
    const auto id = static_cast<uint32_t>(ChoosenHeroIconUIitem->currentId);
    const size_t slot = PlaceOf(place.mRank), group = static_cast<size_t>(place.SoldierGroupID);
    // A place that the line-up doesn't have changes nothing.
    if (group >= rows.size() || slot >= rows[group]->SoldierIds().size()) return;
    uint32_t& target = rows[group]->SoldierIds()[slot];
    // Swaps the two instead of listing one twice. If 7 holds the target and the chosen 9 stands in
    // another row, that row gets 7 and then the target gets 9, so the old soldier must be moved
    // before target is overwritten. A soldier from outside the line-up simply replaces him.
    for (const auto& row : rows)
        if (const auto found = std::ranges::find(row->SoldierIds(), id); found != row->SoldierIds().end()) {
            *found = target;
            break;
        }
    target = id;
    // Posted after the change, so whoever listens finds the new rows.
    AI::TriggerBus::PostTrigger(LineUpNewUIFormState::Changed);
    LineUpNewUIFormState::SetData();
}

}  // namespace VK_UI
