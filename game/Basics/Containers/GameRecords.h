/*
 * Ties each XML table to a record class. The class hands itself to DataTable as T, which gives it
 * a map of its own, and DataTable takes the file from its filename and the fields to fill from its
 * Fields. A question goes through Row, which reads the whole table if it isn't there yet and then
 * looks up the id. A new table works without being listed in GameDataController, but is then read
 * in the middle of the frame that first asks for it.
 */
#pragma once

#include "game/Basics/Containers/GameData.h"

// The tables of the framework's parameters. GetData gives the one row of a table of settings; the others are asked by
// id. What isn't there is null, and a line in the log says so.
namespace Varnok::Data {

// For tables whose settings sit in the row with id 0. Other rows of the file are loaded too, but
// GetData doesn't reach them. T is still incomplete when this base is named, so it may be used
// inside function bodies but not for constants or members here.
template <class T>
class CommonData : public GameData<T> {
public:
    // The table owns the row. Check for null, and ask again after ClearData or a new load instead
    // of keeping the pointer.
    static const T* GetData() { return GameData<T>::Row(0); }
};

// The sole table of the first stage, so it is in place before LoadSecond is called for the rest.
struct AuthorData : CommonData<AuthorData> {
    static constexpr const char* filename = "AuthorData";

    std::string dorvikImage, briskoImage, corvantImage;
    // These are the fields that Load passes on for filling. A member that is left out of the list
    // keeps its initializer whatever the file says, so extend the list along with the members.
    ENGINE_RECORD_OF(AuthorData, GameDataBase, dorvikImage, briskoImage, corvantImage)
};

struct AreaData : CommonData<AreaData> {
    static constexpr const char* filename = "AreaData";

    int32_t areaMinID = 0, areaMaxID = 0, areaWidthCount = 0, areaLengthCount = 0;
    float posRadius = 0, randomFactor = 0;
    // Empty until filled, and not tied to the counts above by this record, so check the size
    // before indexing.
    std::vector<float> areaCenterW, areaCenterL;
    ENGINE_RECORD_OF(AreaData, GameDataBase, areaMinID, areaMaxID, areaWidthCount, areaLengthCount, posRadius,
                     randomFactor, areaCenterW, areaCenterL)
};

struct CalculatorData : CommonData<CalculatorData> {
    static constexpr const char* filename = "CalculatorData";

    // equalMoveSqr is a value of its own in the data. Nothing here computes it from equalMove, so
    // a change to one doesn't carry over to the other.
    float equalMove = 0, equalMoveSqr = 0, randomFactor = 0, attackFactor = 0, defenceFactor = 0, attackSpeedFactor = 0,
          hitFactor = 0, evasionFactor = 0, critFactor = 0, critDamageFactor = 0, critDefFactor = 0,
          resistanceFactor = 0, luckFactor = 0, luckLimit = 0, basicHitRate = 0, minHitRate = 0;
    ENGINE_RECORD_OF(CalculatorData, GameDataBase, equalMove, equalMoveSqr, randomFactor, attackFactor, defenceFactor,
                     attackSpeedFactor, hitFactor, evasionFactor, critFactor, critDamageFactor, critDefFactor,
                     resistanceFactor, luckFactor, luckLimit, basicHitRate, minHitRate)
};

struct CameraCommonData : CommonData<CameraCommonData> {
    static constexpr const char* filename = "CameraCommonData";

    float defaultSizeX = 0, defaultSizeZ = 0, orthographicViewMin = 0, perspectiveViewMin = 0, perspectiveViewMax = 0,
          viewFactor = 0, inertiaPower = 0, touchInterval = 0;
    ENGINE_RECORD_OF(CameraCommonData, GameDataBase, defaultSizeX, defaultSizeZ, orthographicViewMin,
                     perspectiveViewMin, perspectiveViewMax, viewFactor, inertiaPower, touchInterval)
};

struct CameraElementData : GameData<CameraElementData> {
    static constexpr const char* filename = "CameraElementData";
    // Looks up the id of the row, not the field cameraID below: a row with id 3 and cameraID 5 is
    // found by 3.
    static const CameraElementData* GetCameraElementData(int32_t cameraID) { return Row(cameraID); }

    bool tween = false, teleport = false;
    int32_t cameraID = 0, cameraTrack = 0;
    uint32_t changeDelay = 0;
    float tweenTime = 0;
    ENGINE_RECORD_OF(CameraElementData, GameDataBase, tween, teleport, cameraID, cameraTrack, changeDelay, tweenTime)
};

struct FieldData : CommonData<FieldData> {
    static constexpr const char* filename = "FieldData";

    float width = 0, length = 0, spotWidthFactor = 0, spotLengthFactor = 0;
    ENGINE_RECORD_OF(FieldData, GameDataBase, width, length, spotWidthFactor, spotLengthFactor)
};

struct QuadTreeData : CommonData<QuadTreeData> {
    static constexpr const char* filename = "QuadTreeData";

    int32_t layer = 0, special = 0;
    float rootX = 0, rootY = 0, rootWidth = 0, rootHeight = 0;
    ENGINE_RECORD_OF(QuadTreeData, GameDataBase, layer, special, rootX, rootY, rootWidth, rootHeight)
};

struct SpeedData : CommonData<SpeedData> {
    static constexpr const char* filename = "SpeedData";

    float autoSpeedFactor = 0, maxForce = 0, maxTurnRate = 0, maxSpeed = 0, walk = 0, jogging = 0, sprint = 0, back = 0,
          horizontal = 0, defence = 0;
    std::vector<float> battleSpeed;
    ENGINE_RECORD_OF(SpeedData, GameDataBase, autoSpeedFactor, maxForce, maxTurnRate, maxSpeed, walk, jogging, sprint,
                     back, horizontal, defence, battleSpeed)
};

struct SteeringData : CommonData<SteeringData> {
    static constexpr const char* filename = "SteeringData";

    // As with equalMoveSqr, the Sqr values are read and not derived; change them in the data
    // together with their plain partners.
    float dragFactor = 0, decelerationFactor = 0, separationFactor = 0, threatRangeFactor = 0, threatRangeSqrFactor = 0,
          viewDistance = 0, viewDistanceSqr = 0, turnForceMax = 0;
    ENGINE_RECORD_OF(SteeringData, GameDataBase, dragFactor, decelerationFactor, separationFactor, threatRangeFactor,
                     threatRangeSqrFactor, viewDistance, viewDistanceSqr, turnForceMax)
};

struct SupportSpotData : CommonData<SupportSpotData> {
    static constexpr const char* filename = "SupportSpotData";

    float updateTime = 0;
    int32_t spotNumX = 0, spotNumZ = 0;
    float optimalSupportDistance = 0;
    ENGINE_RECORD_OF(SupportSpotData, GameDataBase, updateTime, spotNumX, spotNumZ, optimalSupportDistance)
};

struct TimeData : CommonData<TimeData> {
    static constexpr const char* filename = "TimeData";

    float pauseFactor = 0, reduction = 0, accumulation = 0;
    int32_t accelerationDefault = 0, accelerationEnd = 0;
    // Unsigned: taking a larger value from a smaller one wraps round instead of going below zero,
    // so 5 - 10 gives 4294967295 - 4. Compare before subtracting.
    uint32_t logoShowTime = 0, colliderRadiusDelay = 0, battleMaxTime = 0, battleBeginDelay = 0, battleEndDelay = 0;
    ENGINE_RECORD_OF(TimeData, GameDataBase, pauseFactor, reduction, accumulation, accelerationDefault, accelerationEnd,
                     logoShowTime, colliderRadiusDelay, battleMaxTime, battleBeginDelay, battleEndDelay)
};

struct BattleCommonData : CommonData<BattleCommonData> {
    static constexpr const char* filename = "BattleCommonData";

    float battleGridCellSize = 0;
    Engine::Vector2 battleFriendPreparePos, battleOpponentPreparePos;
    ENGINE_RECORD_OF(BattleCommonData, GameDataBase, battleGridCellSize, battleFriendPreparePos,
                     battleOpponentPreparePos)
};

struct StrongholdElementData : GameData<StrongholdElementData> {
    static constexpr const char* filename = "StrongholdElementData";
    // The argument is the row's id; the record keeps no second number for the stronghold.
    static const StrongholdElementData* GetStrongholdElementData(int32_t strongholdID) { return Row(strongholdID); }

    int32_t languageID = 0, gridWidth = 0, gridHeight = 0;
    std::vector<int32_t> frontGrid, backGrid;
    std::vector<Engine::Vector2Int> heroes, heroGridPos;
    ENGINE_RECORD_OF(StrongholdElementData, GameDataBase, languageID, gridWidth, gridHeight, frontGrid, backGrid,
                     heroes, heroGridPos)
};

struct SpineElementData : GameData<SpineElementData> {
    static constexpr const char* filename = "SpineElementData";
    // Takes the id of an element row. The function of the same name in SpineAnimData takes an
    // animation and a place, and ends up here.
    static const SpineElementData* GetSpineElementData(int32_t elementID) { return Row(elementID); }

    bool loop = false;
    uint32_t eventTime = 0, endTime = 0;
    std::string name;
    ENGINE_RECORD_OF(SpineElementData, GameDataBase, loop, eventTime, endTime, name)
};

struct SpineAnimData : GameData<SpineAnimData> {
    static constexpr const char* filename = "SpineAnimData";
    static const SpineAnimData* GetSpineAnimData(int32_t animID) { return Row(animID); }
    // By its place in the animation.
    static const SpineElementData* GetSpineElementData(int32_t animID, int32_t index);

    float scale = 0;
    Engine::Vector3 offset;
    std::string skeleton;
    // Two steps lead to an element: with the pair 0 to 12, place 0 gives the number 12, and row 12
    // of SpineElementData is the answer. Places may have gaps, as they are keys and not indices.
    Engine::OrderedMap<int32_t, int32_t> elements;  // rows of SpineElementData by their place
    ENGINE_RECORD_OF(SpineAnimData, GameDataBase, scale, offset, skeleton, elements)
};

// In spite of its name this belongs to the second stage, with the tables of LoadSecond, and not to
// the one that Initialize loads.
struct FirstData : CommonData<FirstData> {
    static constexpr const char* filename = "FirstData";

    std::string name;
    int32_t level = 0, diamond = 0, popularity = 0, gold = 0, wood = 0, stone = 0, steel = 0, food = 0, weapon = 0,
            horse = 0, charm = 0;
    // The lists are filled independently of each other, so whether their lengths agree depends on
    // the data alone.
    std::vector<Engine::Vector2Int> buildingIDAndLevel;
    std::vector<Engine::Vector2> buildingPosition;
    std::vector<Engine::Vector2Int> heroIDAndLevel;
    ENGINE_RECORD_OF(FirstData, GameDataBase, name, level, diamond, popularity, gold, wood, stone, steel, food, weapon,
                     horse, charm, buildingIDAndLevel, buildingPosition, heroIDAndLevel)
};

struct MeshCommonData : CommonData<MeshCommonData> {
    static constexpr const char* filename = "MeshCommonData";

    // Plain text: loading this table loads none of the things that the strings name.
    std::string skeletonBones, skeletonHeadHigh, skeletonHeadLow, skeletonBodyHigh, skeletonBodyLow, skeletonBodyFar,
        skeletonEffectTop, skeletonEffectMiddle, skeletonEffectBottom, headHigh, headLow, bodyHigh, bodyLow, bodyFar,
        singleMaterialNear, singleMaterialFar, multiMaterialNear, multiMaterialFar, matParameterSkin, matParameterCloth;
    ENGINE_RECORD_OF(MeshCommonData, GameDataBase, skeletonBones, skeletonHeadHigh, skeletonHeadLow, skeletonBodyHigh,
                     skeletonBodyLow, skeletonBodyFar, skeletonEffectTop, skeletonEffectMiddle, skeletonEffectBottom,
                     headHigh, headLow, bodyHigh, bodyLow, bodyFar, singleMaterialNear, singleMaterialFar,
                     multiMaterialNear, multiMaterialFar, matParameterSkin, matParameterCloth)
};

// Last in the list of the second stage, so its loading is reported as step 17 of 17. A table added
// there changes that total by itself, as it is taken from the size of the list.
struct MeshElementData : GameData<MeshElementData> {
    static constexpr const char* filename = "MeshElementData";
    static const MeshElementData* GetMeshElementData(int32_t meshID) { return Row(meshID); }

    bool singleMaterial = false;
    std::string cacheName, prefab, skeleton;
    ENGINE_RECORD_OF(MeshElementData, GameDataBase, singleMaterial, cacheName, prefab, skeleton)
};

}  // namespace Varnok::Data
