/*
 * Gets the account's hero and soldiers ready for a battle and puts them back afterwards. The
 * methods change the lists in AccountInfo and the hero's ID in PlayerSelfDatabase, and where
 * heroes or soldiers were changed they refresh the details that other code reads. LendSoldier and
 * ReturnSoldier belong together: the first sets the player's own soldier aside, the second brings
 * him back. At start-up the file also gives ThePlayer the functions that answer questions about
 * the running battle.
 */
#include "game/Battle/BattleAccount.h"

#include <ranges>

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Messages/PotentialInfo.h"
#include "game/Tables/Messages/Soldier.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Base {
namespace {

using Data::AccountInfo, Data::SoldierInfo;
using Varnok::PlayerSelfDatabase;

// The player's own soldier, while a better one of the same kind that he has borrowed takes its place.
std::optional<SoldierInfo> s_setAside;

// Without a role, the hero chosen before stays.
void TakeAccountHero() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    if (role) PlayerSelfDatabase::heroID = role->heroId;
}

// What the tables ask about the battle.
[[maybe_unused]] const bool s_told = [] {
    // Setting this constant runs the lambda once, while the program's static data is set up. The
    // functions it stores capture nothing and look at the battle's state when they are called, so
    // the answers follow later changes.
    ThePlayer->HeroId = [] { return PlayerSelfDatabase::heroID; };
    ThePlayer->FieldedSoldiers = [] {
        const auto ids = std::views::keys(PlayerSelfDatabase::soldiers);
        return std::vector<int32_t>(ids.begin(), ids.end());
    };
    ThePlayer->BorrowedSoldier = [] {
        const auto known = PlayerSelfDatabase::soldiers.find(InGamingData::mHelperSoldierID);
        // The helper's ID is reported unless the same soldier is already in the field with isOnly
        // set; then the answer is 0.
        const bool hasOwn = known != PlayerSelfDatabase::soldiers.end() && known->second->isOnly;
        return hasOwn ? 0 : InGamingData::mHelperSoldierID;
    };
    return true;
}();

}  // namespace

void BattleAccount::EnterAsGuest() {
    AccountInfo& account = AccountInfo::GetInstance();
    const HeroConfig* hero = DataConfig::Get<HeroDataConfig>().First([](const HeroConfig& row) { return !row.bLock; });
    // An account that has a role is left alone, so calling this again changes nothing. Without an
    // unlocked hero nothing is filled in at all.
    if (account.accountRoleInfo || !hero) return;
    account.accountRoleInfo.emplace().heroId = hero->id;
    account.accountHeroInfos.emplace_back().id = hero->id;
    const auto lineup = std::make_shared<Msg::LineupBaseInfo>();
    for (const SoldierConfig* soldier : DataConfig::Get<SoldierDataConfig>().All(
             [](const SoldierConfig& row) { return !row.bLock && row.rank == Rank::Rare; })) {
        SoldierInfo& info = account.accountSoldierInfos.emplace_back();
        info.id = soldier->id;
        info.star = 1;
        // Each soldier gets a row of his own: three unlocked rare ones make three rows with one ID
        // each.
        lineup->SoldierIds().push_back(std::make_shared<Msg::LineupRowInfo>());
        lineup->SoldierIds().back()->SoldierIds() = {static_cast<uint32_t>(soldier->id)};
    }
    VK_UI::LineUpNewUIFormState::mLineupBaseInfo = {lineup};
    VK_UI::LineUpNewUIFormState::mCurrentID = 1;
    account.accountCurrentMapId = InGamingData::currentMapId = 1;
    // Has to come after the role is filled in, since it reads the hero from there. The refreshes
    // follow once both lists are complete.
    TakeAccountHero();
    account.RefreshHeroDetails(true);
    account.RefreshSoldierDetails(true);
}

// Sets the hero's ID first and then looks up his row by it, so the row matches the ID in both
// branches. When the room has no entry for the player, the error is logged and the former ID is
// used.
void BattleAccount::ChooseHero() {
    if (!InGamingData::InVarnok()) {
        TakeAccountHero();
    } else {
        // There, the hero was picked in the room.
        if (const auto self = VK_UI::RoyaleMatch::Self())
            PlayerSelfDatabase::heroID = static_cast<int32_t>(self->HeroId());
        else
            LOG::logError("挑战前未初始自己英雄数据 VarnokBattleUIform.msSelfPlayerInfo==null");
        AccountInfo::GetInstance().RefreshHeroDetails(true);
    }
    PlayerSelfDatabase::msHeroConfig = HeroConfig::Get(PlayerSelfDatabase::heroID);
}

// After a battle royale heroID may still be the hero picked in the room, so it is read from the
// account again.
void BattleAccount::ReturnToAccountHero() {
    PlayerSelfDatabase::dirSignal = 1;
    TakeAccountHero();
}

// Does nothing when UseSoldier is off or nobody was lent. Otherwise the lent soldier enters the
// account's list under the same ID, so code that searches there finds him like the player's own.
void BattleAccount::LendSoldier() {
    const auto lent = VK_UI::HelpBattleUIFormState::mBorrowSoldier;
    if (!RookieGuideData::UseSoldier || !lent) return;
    const auto id = static_cast<int32_t>(lent->Id()), star = static_cast<int32_t>(lent->Star());
    auto& soldiers = AccountInfo::GetInstance().accountSoldierInfos;
    SoldierInfo borrowed;
    // An entry left from an earlier loan would otherwise be handed back by ReturnSoldier, even if
    // this call returns early.
    s_setAside.reset();
    if (const SoldierInfo* own = FindId(soldiers, id)) {
        // Equal stars count as good enough: own 5 against lent 5 changes nothing, own 3 against
        // lent 5 goes on.
        if (own->star >= star) return;  // he fights like the player's own ones
        // The copies must be made before the erase, because own points into the list that is about
        // to shift.
        s_setAside = borrowed = *own;
        std::erase_if(soldiers, [id](const SoldierInfo& soldier) { return soldier.id == id; });
    }
    // For a kind that the player doesn't own, the record is still blank here. For one he owns it
    // is a copy of his, with only the stars raised and the mark set by which ReturnSoldier finds
    // it.
    borrowed.id = id;
    borrowed.star = star;
    borrowed.isBorrow = true;
    // What the player's own ones have learned isn't lost.
    if (borrowed.potentialInfos.empty())
        for (const auto& potential : lent->Potentials())
            borrowed.potentialInfos[static_cast<int32_t>(potential->CurConfigId())] =
                static_cast<int32_t>(potential->RefreshId());
    soldiers.push_back(std::move(borrowed));
    AccountInfo::GetInstance().RefreshSoldierDetails(true);
}

void BattleAccount::ReturnSoldier() {
    RookieGuideData::UseSoldier = false;
    auto& soldiers = AccountInfo::GetInstance().accountSoldierInfos;
    // Taking the value out empties the store, so a second call finds nothing to give back.
    const auto own = std::exchange(s_setAside, std::nullopt);
    // The borrowed one has to go before the search below: he has the same ID, and would be taken
    // for the player's own, who then wouldn't return.
    const auto borrowed = std::erase_if(soldiers, [](const SoldierInfo& soldier) { return soldier.isBorrow; });
    // After a victory the server has told of him already.
    if (own && !FindId(soldiers, own->id)) soldiers.push_back(*own);
    // The player's own one fights in the next battle, so it needs its numbers again.
    if (own || borrowed > 0) AccountInfo::GetInstance().RefreshSoldierDetails(true);
}

void BattleAccount::ForgetOfferedCards() {
    // The mark sits in the account's entries, which outlast a single battle, so it has to be taken
    // off again.
    for (SoldierInfo& soldier : AccountInfo::GetInstance().accountSoldierInfos) soldier.firstCardFinish = false;
}

void BattleAccount::ScaleBody() {
    const auto hero = AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID);
    // A hero without details counts as 0 percent and keeps his size, as does one whose bonus is
    // within 0.001 of 0.
    const float percent = hero ? hero->realPercentBodyScale() : 0;
    Engine::LocalTransform place;
    if (std::abs(percent) <= 0.001f || !Varnok::EntityCommonManager::QueryComponent(PlayerSelfDatabase::entity, place))
        return;
    // Multiplies the present scale, so 20 percent turns 1 into 1.2, and a second call would make
    // it 1.44. Call it once for each new entity.
    place.Scale *= 1 + percent * 0.01f;
    Varnok::EntityCommonManager::SetComponentImmediate(PlayerSelfDatabase::entity, place);
}

void BattleAccount::FindMapSoldiers() {
    const AccountInfo& account = AccountInfo::GetInstance();
    // Goes by the details, not by the list of soldiers, so the result shows what the account had
    // details for at the time of this call.
    InGamingData::currenMapSoldiers = DataConfig::Get<SoldierDataConfig>().All(
        [&account](const SoldierConfig& soldier) { return account.FindSoldierDetail(soldier.id) != nullptr; });
}

void BattleAccount::ForgetBonuses() {
    const AccountInfo& account = AccountInfo::GetInstance();
    // The units are reached through pointers, so they change although the account itself is const
    // here.
    const auto forget = [](AttributeDetailClass& unit) {
        unit.mBattleExtraAttributeList->clear();
        unit.InitClear();
    };
    for (const auto& hero : account.accountHeroAttributeDetails) forget(*hero);
    for (const auto& soldier : account.accountSoldierAttributeDetails) forget(*soldier);
}

// Collects the skills in the order of the line-up, without removing duplicates: {11} and {11, 12}
// give 11, 11, 12. A member whom the account doesn't have, or whose stars have no row, adds
// nothing. A lent soldier counts with his own stars if LendSoldier has run before.
std::vector<int32_t> BattleAccount::AssistanceSkills() {
    std::vector<int32_t> skills;
    for (const auto& row : VK_UI::LineUpNewUIFormState::CurrentData().SoldierIds())
        for (const uint32_t id : row->SoldierIds()) {
            const SoldierInfo* own = FindId(AccountInfo::GetInstance().accountSoldierInfos, static_cast<int32_t>(id));
            const StarConfig* star =
                own ? DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(own->id, own->star) : nullptr;
            if (star) skills.insert(skills.end(), star->AssistanceSkill.begin(), star->AssistanceSkill.end());
        }
    return skills;
}

}  // namespace VK_Base
