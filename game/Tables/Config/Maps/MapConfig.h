#pragma once

#include "game/Tables/Config/Battle/SpawnConfiguration.h"

class ItemConfig;
namespace Engine {
class Picture;
}

ENGINE_ENUM(EMapBattleType, int32_t, eMain = 0, eCollect = 1, eBoss = 2, eMiniGame = 3, eArena = 4, eTrial = 5)
ENGINE_ENUM(MapPic, int32_t, GrassLand = 0, IceSheet = 1, Volcano = 2, GrassLand1 = 3, IceSheet1 = 4, Volcano1 = 5,
            GrassLand2 = 6, Rainbow1 = 7, Rainbow2 = 8, HallofValor1 = 9, Rainbow3 = 10, Volcano2 = 11,
            HallofValor2 = 12, Rainbow4 = 13, Huangtu1 = 14, Huangtu2 = 15, Huangquanlu1 = 16, Huangquanlu2 = 17,
            Naiheqiao1 = 18, Naiheqiao2 = 19, GrassLand3 = 20, XuanZhou = 21, HuaGuoShan = 22, HuoYanShan = 23,
            TianTing = 24, GrassLand4 = 25)

namespace Varnok {
// How the ground goes on: without end, to the left and right, or not at all.
ENGINE_ENUM(MapMode, int32_t, Infinite = 0, Horizontal = 1, Closed = 3)
}  // namespace Varnok

// The ground of a battle and what comes on it.
class MapConfig : public SerializationConfigBase {
public:
    using Table = class MapDataConfig;

    int32_t chapter_id = 0;
    EMapBattleType battleType = EMapBattleType::eMain;
    int32_t stage_id = 0;
    int32_t time = 0;  // seconds that the battle lasts
    std::string icon, resource;
    int32_t level = 0;
    int32_t music = 0;
    Varnok::MapMode mapMode = Varnok::MapMode::Infinite;
    Engine::Vector3 mapCenter, mapSize{100, 100, 0}, mapCameraOffset;
    MapPic mapPic = MapPic::GrassLand;
    Engine::Vector2 iconPos;  // on the map of the chapter
    std::string rewardIcon, rewardText;
    int32_t bossId = 0;
    std::string keyWord;
    int32_t expectedTime = 0, recommendLevel = 0;
    std::string guideAIResource;  // behaviour tree of the tutorial
    bool needDebugGuide = false;
    IntMap reward;
    std::vector<LevelStaticElementConfiguration> staticElementConfigurations;
    int32_t monsterLimit = 300;  // alive at a time

    // Arena
    Engine::Colour arenaEnemyColor{1, 1, 1, 1};
    float arenaReadyCameraSize = 25, arenaBattleCameraSize = 20;
    float arenaArraySpaceHeight = 10, arenaArraySpaceWidth = 10;
    Engine::Vector3 heroStartPos{-50, 0, 0}, enemyStartPos{50, 0, 0};
    Engine::Vector3 enchantmentSize{100, 60, 0};

    int32_t cameraMinSize = 15, cameraMaxSize = 25;
    std::vector<Engine::Vector4> obstacles, obstaclesByFriend;
    std::vector<LevelMonsterConfiguration> levelMonsterConfigurations;
    std::vector<LevelBossConfiguration> levelBossConfigurations;
    std::vector<LevelItemConfiguration> levelItemConfigurations;
    std::vector<CameraConfiguration> cameraConfigurations;
    std::vector<LevelNodeConfiguration> LevelNodeConfigurations;

    static const MapConfig* Get(int32_t id) { return DataConfig::GetConfig<MapConfig>(id); }
    // `reward`, with the rows of the items; what has no row is left out.
    std::vector<std::pair<const ItemConfig*, int32_t>> mapReward() const;

    static const Engine::FieldTable& Fields();
};

// The maps of the story. Find answers from the table of the kind of battle that is under way (ThePlayer->BattleMap);
// FindOwn answers from this one.
class MapDataConfig : public DataConfigSerializationBase<MapConfig> {
public:
    Engine::OrderedMap<MapPic, std::string> mapDic;  // names of the ground pictures
    std::string QuestUrl;

    const MapConfig* Find(int32_t id, bool bLogError = true) const override;
    // The picture of a ground, or none. It stays loaded until the battle ends and clears them all.
    Engine::Ref<const Engine::Picture> CreateMapTexture(MapPic mapPic) const;
    static void ClearAllMapTexture();

    static const Engine::FieldTable& Fields();
};

// The maps of other kinds of battle.
class OtherMapDataConfig : public DataConfigSerializationBase<MapConfig> {
public:
    int32_t maxMapId = 0;

    static const Engine::FieldTable& Fields();
};
class CollectMapDataConfig : public OtherMapDataConfig {};  // collect levels and bosses
class ArenaMapDataConfig : public OtherMapDataConfig {};
class VarnokMapDataConfig : public OtherMapDataConfig {};
class TrialBattleMapDataConfig : public OtherMapDataConfig {};
