/*
 * Describes the items of the battle map and draws what a chest gives. Both draws read
 * chestItemDrop, but one tests each entry for itself while the other picks a single entry, taking
 * the numbers as weights.
 */
#include "game/Tables/Config/Battle/ItemInGameConfig.h"

#include "engine/Core/Weights.h"
#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(ItemInGameConfig, SerializationConfigBase, icon, des, effectId, itemInGameType, shadowSignDisX,
              shadowSignDisY, shadowScale, healthPots, expNum, unLockTime, unLockRadius, unLockedEffect,
              unLockedEffectLifeTime, unLockedLight, lightLifeTime, lightOffsetX, lightOffsetY, chestItemDrop,
              unlockRadiusEffectID, unlockRadiusEffectOffset, unlockRadiusEffectScale, subtitlesWhenCreate,
              subtitlesWhenCollect, subtitlesPosX, subtitlesPosY, subtitlesText, subtitlesTime, needArrow,
              arrowIconImage, arrowImage, addRefreshNum, skillId, skillKeepTime, param1, param2, param3, param4,
              soundDelay, sound, getSkill, levelUpSkill, randomItemDrop, randomNumDrop, activeRadius, npcInfo,
              npcInfoOffset, challengeInfos)
CONFIG_RECORD(ItemInGameDataConfig, layerFix)

CONFIG_TABLE(ItemInGameDataConfig, "局内道具")

std::vector<int32_t> ItemInGameConfig::GetTreasureResult() const {
    Engine::Random random(Engine::RandomSeed());
    std::vector<int32_t> items;
    // Keys 2210 and 2211 both give item 221, so the result can hold an item twice, or be empty.
    for (const auto& [key, percent] : chestItemDrop)
        if (random.Int(0, 101) <= percent) items.push_back(key / 10);
    return items;
}

int32_t ItemInGameConfig::GetSingleItemTreasureResult() const {
    // With fewer than two entries there is nothing to draw. This also makes size() - 1 below a
    // valid place.
    if (chestItemDrop.size() < 2) return FirstKey(chestItemDrop);
    Engine::Random random(Engine::RandomSeed());
    const auto place = Engine::DrawByWeight(random, chestItemDrop, [](const auto& drop) { return drop.second; });
    // If the draw finds no place, the last entry is taken. The key is returned as it stands, not
    // divided by ten as in GetTreasureResult.
    return chestItemDrop.EntryAt(place.value_or(chestItemDrop.size() - 1)).first;
}
