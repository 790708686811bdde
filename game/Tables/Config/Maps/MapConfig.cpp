/*
 * Ties the maps to their tables, decides which of these answers for an id, and keeps the ground
 * pictures loaded. The kind of battle under way picks the table, so the same id can give another
 * map once ThePlayer->BattleMap changes. Ground pictures gather in one list shared by the whole
 * process until ClearAllMapTexture empties it.
 */
#include "game/Tables/Config/Maps/MapConfig.h"

#include "engine/Render/Picture.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(MapConfig, SerializationConfigBase, chapter_id, battleType, stage_id, time, icon, resource, level, music,
              mapMode, mapCenter, mapSize, mapCameraOffset, mapPic, iconPos, rewardIcon, rewardText, bossId, keyWord,
              expectedTime, recommendLevel, guideAIResource, needDebugGuide, reward, staticElementConfigurations,
              monsterLimit, arenaEnemyColor, arenaReadyCameraSize, arenaBattleCameraSize, arenaArraySpaceHeight,
              arenaArraySpaceWidth, heroStartPos, enemyStartPos, enchantmentSize, cameraMinSize, cameraMaxSize,
              obstacles, obstaclesByFriend, levelMonsterConfigurations, levelBossConfigurations,
              levelItemConfigurations, cameraConfigurations, LevelNodeConfigurations)
CONFIG_RECORD(MapDataConfig, mapDic, QuestUrl)
CONFIG_RECORD(OtherMapDataConfig, maxMapId)

CONFIG_TABLE(MapDataConfig, "")
CONFIG_TABLE(CollectMapDataConfig, "收集关卡地图")
CONFIG_TABLE(ArenaMapDataConfig, "")
CONFIG_TABLE(VarnokMapDataConfig, "")
CONFIG_TABLE(TrialBattleMapDataConfig, "")

std::vector<std::pair<const ItemConfig*, int32_t>> MapConfig::mapReward() const {
    std::vector<std::pair<const ItemConfig*, int32_t>> items;
    // The result can be shorter than `reward`, so its positions don't match those of the map.
    for (const auto& [item, count] : reward)
        if (const ItemConfig* row = ItemConfig::Get(item)) items.emplace_back(row, count);
    return items;
}

const MapConfig* MapDataConfig::Find(int32_t id, bool bLogError) const {
    // BattleMap has to be set before a map is looked up. The tables asked here don't override Find
    // themselves, so the search ends there and can't come back to this switch.
    switch (ThePlayer->BattleMap) {
        case MapType::Collect:
        case MapType::Boss: return DataConfig::Get<CollectMapDataConfig>().Find(id, bLogError);
        case MapType::Varnok: return DataConfig::Get<VarnokMapDataConfig>().Find(id, bLogError);
        case MapType::Arena: return DataConfig::Get<ArenaMapDataConfig>().Find(id, bLogError);
        case MapType::Trial: return DataConfig::Get<TrialBattleMapDataConfig>().Find(id, bLogError);
        // The base class is named on purpose: a plain Find would be the virtual call, enter this
        // override again and never end.
        default: return DataConfigSerializationBase::Find(id, bLogError);
    }
}

namespace {
// The list is created on first use and is no member, which lets the const CreateMapTexture add to
// it.
std::vector<Engine::Ref<const Engine::Picture>>& LoadedTextures() {
    static std::vector<Engine::Ref<const Engine::Picture>> textures;
    return textures;
}
}  // namespace

Engine::Ref<const Engine::Picture> MapDataConfig::CreateMapTexture(MapPic mapPic) const {
    const std::string* name = mapDic.Find(mapPic);
    if (!name) return {};
    auto picture = Engine::Picture::Load("MapTexture/" + *name + ".png");
    auto& textures = LoadedTextures();
    // A picture asked for repeatedly is listed once. A failed load is handed back as it is and not
    // listed.
    if (picture && std::find(textures.begin(), textures.end(), picture) == textures.end()) textures.push_back(picture);
    return picture;
}

// Only the list's own references go; a Ref that a caller still holds is left alone.
void MapDataConfig::ClearAllMapTexture() {
    LoadedTextures().clear();
}
