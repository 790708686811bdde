#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/LevelState.h"
#include "game/Battle/BattleAccount.h"
#include "game/Battle/InGamingData.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/PotentialInfo.h"
#include "game/Tables/Messages/Soldier.h"

using VK_Base::Data::AccountInfo, VK_Base::Data::SoldierInfo;

TEST(BattleAccount, ABorrowedSoldierStandsInForTheOwnOneAndGoesAgain) {
    const int32_t id = DataConfig::Get<SoldierDataConfig>().values.front()->id;
    const auto lent = std::make_shared<Msg::Soldier>();
    lent->SetId(static_cast<uint32_t>(id));
    lent->SetStar(5);
    const auto potential = std::make_shared<Msg::PotentialInfo>();
    potential->SetCurConfigId(7);
    potential->SetRefreshId(9);
    lent->Potentials().push_back(potential);
    for (const bool owned : {true, false}) {
        AccountInfo::RecreateInstance();
        AccountInfo& account = AccountInfo::GetInstance();
        if (owned) {
            SoldierInfo own;
            own.id = id;
            own.star = 2;
            own.hunYinLevel = 3;
            account.accountSoldierInfos.push_back(own);
        }
        account.RefreshSoldierDetails(true);

        VK_Base::RookieGuideData::UseSoldier = true;
        VK_UI::HelpBattleUIFormState::mBorrowSoldier = lent;
        VK_Base::BattleAccount::LendSoldier();
        VK_Base::BattleAccount::FindMapSoldiers();
        ASSERT_EQ(account.accountSoldierInfos.size(), 1u);
        const SoldierInfo borrowed = account.accountSoldierInfos.front();
        EXPECT_TRUE(borrowed.isBorrow);
        EXPECT_EQ(borrowed.star, 5);
        EXPECT_EQ(borrowed.hunYinLevel, owned ? 3 : 0);
        EXPECT_EQ(borrowed.potentialInfos.at(7), 9);
        EXPECT_EQ(VK_Base::InGamingData::currenMapSoldiers.size(), 1u);

        // Other screens may have forgotten the loan by the end of the battle.
        VK_Base::RookieGuideData::UseSoldier = false;
        VK_UI::HelpBattleUIFormState::mBorrowSoldier = nullptr;
        VK_Base::BattleAccount::ReturnSoldier();
        ASSERT_EQ(account.accountSoldierInfos.size(), owned ? 1u : 0u);
        EXPECT_EQ(account.FindSoldierDetail(id) != nullptr, owned);
        for (const SoldierInfo& soldier : account.accountSoldierInfos) EXPECT_EQ(soldier.star, 2);
    }
    AccountInfo::RecreateInstance();
}
