#pragma once

#include "engine/Core/Math.h"
#include "game/Tables/Config/DataConfig.h"

ENGINE_ENUM(ItemInGameType, int32_t, ExpStone = 1, HealthPots = 2, Magnet = 3, Chest = 4, DemonEye = 5, CardCoin = 6,
            RefreshNum = 7, SkillToPlayer = 8, Luck = 9, SkillToSoldier = 10, SingleItemChest = 11, Equipment = 12,
            RevivePoint = 13, SkillChest = 14, RandomChest = 15, ChallengeChest = 16, Npc = 17, ItemWithLuck = 18,
            ItemSummonSoldier = 19, ItemSample = 20, OutSideItem = 21)

// An item that lies on the battle map.
class ItemInGameConfig : public SerializationConfigBase {
public:
    using Table = class ItemInGameDataConfig;

    std::string icon, des;
    int32_t effectId = 0;
    ItemInGameType itemInGameType = {};
    float shadowSignDisX = 0, shadowSignDisY = 0, shadowScale = 0;
    int32_t healthPots = 0;  // what a potion heals
    int32_t expNum = 0;

    // A locked item opens for whoever stays within the radius for that many seconds.
    float unLockTime = 0, unLockRadius = 0;
    int32_t unLockedEffect = 0;
    float unLockedEffectLifeTime = 0;
    int32_t unLockedLight = 0;
    float lightLifeTime = 0, lightOffsetX = 0, lightOffsetY = 0;
    IntMap chestItemDrop;  // ten times the item, so that an item can be there twice -> percent
    int32_t unlockRadiusEffectID = 0;
    Engine::Vector3 unlockRadiusEffectOffset;
    float unlockRadiusEffectScale = 1;

    bool subtitlesWhenCreate = false, subtitlesWhenCollect = false;
    float subtitlesPosX = 0, subtitlesPosY = 0;
    std::string subtitlesText;  // key
    float subtitlesTime = 0;

    bool needArrow = false;
    int32_t arrowIconImage = 0, arrowImage = 0;
    int32_t addRefreshNum = 0;
    int32_t skillId = 0;
    float skillKeepTime = 0;
    int32_t param1 = 0, param2 = 0, param3 = 0, param4 = 0;
    float soundDelay = 0;
    int32_t sound = 0;
    Engine::OrderedMap<int32_t, std::string> getSkill, levelUpSkill;
    std::string randomItemDrop, randomNumDrop;
    float activeRadius = 0;
    int32_t npcInfo = 0;
    Engine::Vector3 npcInfoOffset;
    std::string challengeInfos;

    bool IsExpStone() const { return Is({ItemInGameType::ExpStone}); }
    bool IsHealthPots() const { return Is({ItemInGameType::HealthPots}); }
    bool IsMagnet() const { return Is({ItemInGameType::Magnet}); }
    bool IsChest() const {
        return Is({ItemInGameType::Chest, ItemInGameType::SkillChest, ItemInGameType::RandomChest,
                   ItemInGameType::ChallengeChest, ItemInGameType::ItemSummonSoldier});
    }
    bool IsAddRefreshNum() const { return Is({ItemInGameType::RefreshNum}); }
    bool Isluck() const { return Is({ItemInGameType::Luck}); }
    bool IsSkillChest() const { return Is({ItemInGameType::SkillChest}); }
    bool IsRandomChest() const { return Is({ItemInGameType::RandomChest}); }
    bool IsChallengeChest() const { return Is({ItemInGameType::ChallengeChest}); }
    bool IsNpc() const {
        return Is({ItemInGameType::Npc, ItemInGameType::ItemWithLuck, ItemInGameType::ItemSummonSoldier});
    }
    // Opens after a while only.
    bool NeedHoldOn() const {
        return Is({ItemInGameType::Chest, ItemInGameType::SkillChest, ItemInGameType::RandomChest});
    }

    // The items in the chest; each is drawn for itself.
    std::vector<int32_t> GetTreasureResult() const;
    // One key of chestItemDrop by weight.
    int32_t GetSingleItemTreasureResult() const;

    static const Engine::FieldTable& Fields();

private:
    bool Is(std::initializer_list<ItemInGameType> types) const {
        for (const ItemInGameType type : types)
            if (type == itemInGameType) return true;
        return false;
    }
};

class ItemInGameDataConfig : public DataConfigSerializationBase<ItemInGameConfig> {
public:
    float layerFix = 0;  // moves items up or down among the layers

    static const Engine::FieldTable& Fields();
};
