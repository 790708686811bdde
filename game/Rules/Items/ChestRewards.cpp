/*
 * Pays out what opened chests and challenges offer by creating items in the world. Chest rewards
 * fall around the chest through TreasureData::Drop, challenge rewards around the hero. Accepting a
 * challenge sets up its monsters first and then hands its reward and duration to ItemParts.
 */
#include "game/Rules/Items/ChestRewards.h"

#include "engine/Core/Random.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Tables/Config/Battle/WaveConfig.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {

using VK_Base::SummonManager;

const ItemInGameConfig* TreasureData::Row() const {
    return DataConfig::GetConfig<ItemInGameConfig>(itemComponent.id);
}

void TreasureData::Drop(int32_t item, int32_t count, float radius) const {
    const float reach = lock.unLockRadius;
    Engine::Random& random = Engine::SharedRandom();
    // Both offsets are drawn separately, so items fall in a square: with a reach of 3 a corner is
    // about 4.2 away.
    const float x = random.Float(-reach, reach), y = random.Float(-reach, reach);
    SummonManager::CreateItem(
        {.itemID = item, .itemCount = count, .bornRadius = radius, .bornPos = treasurePos + Engine::Vector3(x, y, 0)},
        true, lock.unLockedEffectLifeTime);
}

void ChestRandomUIData::Take() const {
    // Pays out target, not the longer rewardList; weight and mark play no part.
    for (const auto& [item, count, weight, mark] : target) treasure.Drop(item, count, 5);
}

void ChallengeRewardData::Take() const {
    // x is the item's row and y the count; a pair with either at 0 or below gives nothing.
    for (const auto& reward : {reward1, reward2})
        if (reward.x > 0 && reward.y > 0)
            SummonManager::CreateItem({.itemID = reward.x,
                                       .itemCount = reward.y,
                                       .bornRadius = 2,
                                       .bornPos = Varnok::PlayerSelfDatabase::Position()},
                                      true, 1);
}
void ChallengeRewardData::TakeAfter(float seconds) const {
    // Captures a copy, so the screen's data may be gone by then. The hero's position is read when
    // the wait ends, so the items appear where the hero is at that time.
    AITIME::AITimer::ExWaitSecond(seconds, [reward = *this] { reward.Take(); });
}

void ChallengeUIData::Accept() const {
    const ChallengeBatchConfig* row = ChallengeBatchConfig::Get(challengeID);
    // An unknown challenge changes nothing: no monsters are set up and no reward is started.
    if (!row) return;
    Varnok::MonsterManager::Initialize({Engine::Format("{0} {1}", row->id, row->title), row->monsterLimit,
                                        row->levelBossConfigurations, row->levelMonsterConfigurations},
                                       true, true);
    ItemParts::StartChallenge(reward, row->duringTime);
}

}  // namespace VK_Battle
