/*
 * Runs a loan through its whole life for several states of the account: the player's soldiers are
 * loaded, one is lent for a battle, the battle picks its soldiers, and the loan is given back.
 * During the battle the better of the two must fight, and afterwards the account must be as the
 * server knows it. AccountInfo, RookieGuideData, HelpBattleUIFormState and InGamingData are shared
 * static state, so the order of these calls matters.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/LevelState.h"
#include "game/Battle/BattleAccount.h"
#include "game/Battle/InGamingData.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/OpSoldier.h"
#include "game/Tables/Messages/PotentialInfo.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/Soldier.h"

using VK_Base::Data::AccountInfo, VK_Base::Data::SoldierInfo;

TEST(BattleAccount, ABorrowedSoldierStandsInForAWorseOneAndGoesAgain) {
    const int32_t id = DataConfig::Get<SoldierDataConfig>().values.front()->id;
    const auto learns = [](Msg::Soldier& soldier, uint32_t what) {
        soldier.Potentials().push_back(std::make_shared<Msg::PotentialInfo>());
        soldier.Potentials().back()->SetCurConfigId(what);
    };
    const auto lent = std::make_shared<Msg::Soldier>();
    lent->SetId(static_cast<uint32_t>(id));
    lent->SetStar(5);
    learns(*lent, 7);
    // The lent soldier has 5 stars and knows 7. He replaces a worse one's stars, but what the
    // player's own soldier has learned goes first: with 2 stars and potential 6 the battle sees 5
    // stars and potential 6. From an equal upwards the own soldier fights unchanged.
    const struct {
        const char* Name;
        uint32_t Own, Learned;  // 0 for none
        int32_t Star, Knows;    // in the battle
        bool IsToldOf = false;  // by the server, before he is given back
    } cases[] = {{"nobody", 0, 0, 5, 7},
                 {"a worse one", 2, 0, 5, 7},
                 {"a worse one who has learned something", 2, 6, 5, 6},
                 {"one who has won meanwhile", 2, 6, 5, 6, true},
                 {"an equal", 5, 6, 5, 6},
                 {"a better one", 9, 0, 9, 0}};
    for (const auto& [name, star, learned, fights, knows, isToldOf] : cases) {
        SCOPED_TRACE(name);
        AccountInfo::RecreateInstance();
        AccountInfo& account = AccountInfo::GetInstance();
        // Copying gives both the same id, which makes them rivals for one place. The potentials
        // are cleared and added anew, because the copied pointers still lead to those of the lent
        // soldier.
        const auto own = std::make_shared<Msg::Soldier>(*lent);
        own->SetStar(star);
        own->SetSoulLv(3);
        own->Potentials().clear();
        if (learned) learns(*own, learned);
        Msg::S2CGetSoldiers all;
        if (star) all.Soldiers() = {own};
        account.InitSoldierInfos(all);

        VK_Base::RookieGuideData::UseSoldier = true;
        VK_UI::HelpBattleUIFormState::mBorrowSoldier = lent;
        VK_Base::BattleAccount::LendSoldier();
        VK_Base::BattleAccount::FindMapSoldiers();
        ASSERT_EQ(account.accountSoldierInfos.size(), 1u);
        const SoldierInfo soldier = account.accountSoldierInfos.front();
        EXPECT_EQ(soldier.star, fights);
        // The soul level stays the player's own even when the stars are borrowed; with no own
        // soldier it is 0.
        EXPECT_EQ(soldier.hunYinLevel, star ? 3 : 0);
        EXPECT_EQ(soldier.potentialInfos.empty() ? 0 : soldier.potentialInfos.EntryAt(0).first, knows);
        EXPECT_EQ(VK_Base::InGamingData::currenMapSoldiers.size(), 1u);

        // Other screens may have forgotten the loan by the end of the battle.
        VK_Base::RookieGuideData::UseSoldier = false;
        VK_UI::HelpBattleUIFormState::mBorrowSoldier = nullptr;
        // An update that arrives during the loan already holds the soldier's true state, and
        // giving back must leave that in place.
        if (isToldOf) {
            Msg::OpSoldier told;
            told.Update() = {own};
            account.ChangeSoldierInfos(told);
        }
        VK_Base::BattleAccount::ReturnSoldier();
        // A soldier who was only lent leaves the account altogether, while an own one stays with
        // his own stars.
        ASSERT_EQ(account.accountSoldierInfos.size(), star ? 1u : 0u);
        EXPECT_EQ(account.FindSoldierDetail(id) != nullptr, star > 0);
        for (const SoldierInfo& one : account.accountSoldierInfos) EXPECT_EQ(one.star, star);
    }
    AccountInfo::RecreateInstance();
}
