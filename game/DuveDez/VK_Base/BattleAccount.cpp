// What the player's account has to do with a battle: the map, his hero, his soldiers, and the one that a friend lends
// him.
#include "game/BaseHot/LOG.h"
#include "game/DuveDez/Msg/ChickenPlayerInfo.h"
#include "game/DuveDez/Msg/PotentialInfo.h"
#include "game/DuveDez/Msg/Soldier.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"
#include "game/DuveDez/Varnok/Scenes/BattleSteps.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_UI/State/BattleRoyaleState.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"

namespace VK_Base {
namespace {

using Data::AccountInfo, Data::SoldierInfo;
using Varnok::BattleSteps, Varnok::PlayerSelfDatabase;

// The player's own soldier, while a borrowed one of the same kind takes its place.
std::optional<SoldierInfo> s_setAside;

// Without a role the hero chosen before stays.
void TakeAccountHero() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    if (role) PlayerSelfDatabase::heroID = role->heroId;
}

void ChooseHero() {
    if (!InGamingData::InVarnok()) return TakeAccountHero();
    // There, the hero was picked in the room.
    if (const auto& self = VK_UI::VarnokBattleUIformState::msSelfPlayerInfo)
        PlayerSelfDatabase::heroID = static_cast<int32_t>(self->HeroId());
    else
        LOG::logError("挑战前未初始自己英雄数据 VarnokBattleUIform.msSelfPlayerInfo==null");
    // Runs even when the room's data is missing; the details are then refreshed with the hero id
    // left as it was.
    AccountInfo::GetInstance().RefreshHeroDetails(true);
}

void ReturnToAccountHero() {
    PlayerSelfDatabase::dirSignal = 1;
    TakeAccountHero();
}

// Puts the friend's soldier into the account's own list for the battle, marked isBorrow so that
// ReturnSoldier can find it. Without UseSoldier or a lent soldier nothing changes.
void LendSoldier() {
    const auto lent = VK_UI::HelpBattleUIFormState::mBorrowSoldier;
    if (!RookieGuideData::UseSoldier || !lent) return;
    SoldierInfo borrowed;
    borrowed.id = static_cast<int32_t>(lent->Id());
    borrowed.star = static_cast<int32_t>(lent->Star());
    borrowed.isBorrow = true;
    for (const auto& potential : lent->Potentials())
        borrowed.potentialInfos[static_cast<int32_t>(potential->CurConfigId())] =
            static_cast<int32_t>(potential->RefreshId());

    auto& soldiers = AccountInfo::GetInstance().accountSoldierInfos;
    // Drops a copy left from an earlier loan, which ReturnSoldier would otherwise add to the list.
    s_setAside.reset();
    // The list must not hold two soldiers of one id, so the player's own steps aside. The borrowed
    // one keeps the friend's star and potentials but takes the hunYinLevel of the player's. Both
    // copies are made before the erase, which makes the pointer invalid.
    if (const SoldierInfo* own = FindId(soldiers, borrowed.id)) {
        s_setAside = *own;
        borrowed.hunYinLevel = own->hunYinLevel;
        std::erase_if(soldiers, [&](const SoldierInfo& soldier) { return soldier.id == borrowed.id; });
    }
    soldiers.push_back(std::move(borrowed));
    // Comes after the list is complete, so that the details are worked out with the borrowed
    // soldier.
    AccountInfo::GetInstance().RefreshSoldierDetails(true);
}

// Can run without a loan: nothing is then erased, added or refreshed. The player's own soldier
// comes back at the end of the list, so its place can change. The exchange empties s_setAside, and
// a second call can't add it twice.
void ReturnSoldier() {
    auto& soldiers = AccountInfo::GetInstance().accountSoldierInfos;
    const auto borrowed = std::erase_if(soldiers, [](const SoldierInfo& soldier) { return soldier.isBorrow; });
    if (s_setAside) soldiers.push_back(*std::exchange(s_setAside, std::nullopt));
    // The player's own one fights in the next battle, so it needs its numbers again.
    if (borrowed > 0) AccountInfo::GetInstance().RefreshSoldierDetails(true);
}

void ForgetOfferedCards() {
    for (SoldierInfo& soldier : AccountInfo::GetInstance().accountSoldierInfos) soldier.firstCardFinish = false;
}

// Some bonuses make the hero larger.
void ScaleBody() {
    const auto hero = AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID);
    const float percent = hero ? hero->realPercentBodyScale() : 0;
    Engine::LocalTransform place;
    // Leaves the body alone when the change is next to nothing or the entity has no transform to
    // read.
    if (std::abs(percent) <= 0.001f || !Varnok::EntityCommonManager::QueryComponent(PlayerSelfDatabase::entity, place))
        return;
    // The percentage counts in hundredths: 10 gives a factor of 1.1. It multiplies the present
    // scale, so a second run on the same body would give 1.21.
    place.Scale *= 1 + percent * 0.01f;
    Varnok::EntityCommonManager::SetComponentImmediate(PlayerSelfDatabase::entity, place);
}

// The array exists only so that these calls run while the program's static objects are set up. The
// names are plain strings, so the compiler won't notice when one no longer matches its use
// elsewhere.
[[maybe_unused]] const bool s_brought[] = {
    BattleSteps::Bring("PlayerSelfDatabase.ChooseHero", &ChooseHero),
    BattleSteps::Bring("PlayerSelfDatabase.ReturnToAccountHero", &ReturnToAccountHero),
    BattleSteps::Bring("PlayerMaker.ScaleBody", &ScaleBody),
    BattleSteps::Bring("AccountInfo.LendSoldier", &LendSoldier),
    BattleSteps::Bring("AccountInfo.ReturnSoldier", &ReturnSoldier),
    BattleSteps::Bring("AccountInfo.ForgetOfferedCards", &ForgetOfferedCards),
};

}  // namespace
}  // namespace VK_Base
