/*
 * Sets up a boss battle from a row of the boss table by filling in BossBattleState itself, then
 * has the form enter the battle. A level without a row throws before any of that state is touched.
 */
#include "game/Account/State/BossState.h"
#include "game/Screens/Bosses/BossChallengeUIForm.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Messages/BossBattleBuffInfo.h"
#include "game/Tables/Messages/S2CGetBossBattleInfo.h"
#include "tests/bot/Battles.h"

namespace Bot {

void AttackBoss(const Battle& battle) {
    const auto* boss = BossChallengeConfig::Get(battle.Level);
    if (!boss) throw std::runtime_error("there is no such boss");
    const auto info = std::make_shared<Msg::S2CGetBossBattleInfo>();
    info->SetBuffInfo(std::make_shared<Msg::BossBattleBuffInfo>());
    // Only the first id of each of the three lists goes in, so none of them may be empty.
    for (const auto* help : {&boss->buff1id, &boss->buff2id, &boss->buff3id})
        info->BuffInfo()->BuffConfigIds().push_back(static_cast<uint32_t>(help->front()));
    VK_UI::BossBattleState::mBossBattleInfo = info;
    VK_UI::BossBattleState::mBossData = boss;
    VK_UI::BossChallengeUIForm::EnterBossBattle(boss->id);
}

}  // namespace Bot
