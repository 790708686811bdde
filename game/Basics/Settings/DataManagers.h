#pragma once

#include "game/Basics/Containers/JsonManagers.h"
#include "game/Basics/Settings/SceneStateID.h"

// The small tables behind the scenes and the framework.
namespace Varnok {

struct GlobalData {
    int32_t id = 0;
    std::string objectCacheFolder, objectCachePrefix, addressCachePrefix, addressCachePostfix;
    ENGINE_RECORD(GlobalData, id, objectCacheFolder, objectCachePrefix, addressCachePrefix, addressCachePostfix)
};
class GlobalDataManager : public JsonAddressManager<GlobalDataManager, GlobalData> {
public:
    using Data = GlobalData;

protected:
    std::string DataFilename() const override { return "Global"; }
};

// Row 0 holds the switches in use.
struct SwitchData {
    int32_t id = 0;
    bool alwaysTest = false, alwaysFirst = false, alwaysBattle = false, showEventDebug = false, showStateDebug = false,
         showGridDebug = false, showSupportSpot = false, showSkillInfo = false;
    bool showGM = false;  // the hub takes commands for the server
    ENGINE_RECORD(SwitchData, id, alwaysTest, alwaysFirst, alwaysBattle, showEventDebug, showStateDebug, showGridDebug,
                  showSupportSpot, showSkillInfo, showGM)
};
class SwitchDataManager : public JsonAddressManager<SwitchDataManager, SwitchData> {
public:
    using Data = SwitchData;

protected:
    std::string DataFilename() const override { return "SwitchData"; }
};

// Unit words and other short texts of the framework.
struct LanguageData {
    int32_t id = 0;
    std::string content;
    ENGINE_RECORD(LanguageData, id, content)
};
class LanguageDataManager : public JsonAddressManager<LanguageDataManager, LanguageData> {
public:
    using Data = LanguageData;
    // Empty when there is no such row.
    static std::string Word(int32_t id) {
        const Data* row = Instance().GetData(id);
        return row ? row->content : std::string();
    }

protected:
    std::string DataFilename() const override { return "Language"; }
};

struct CoreResData {
    ENGINE_NESTED_ENUM(Classify, int32_t, None = -1, Basic = 0, Assist = 1)
    ENGINE_NESTED_ENUM(NumType, int32_t, Unlimited = 0, Limited = 1)
};
struct CoreResourceData {
    int32_t resID = 0, baseLimit = 0;
    CoreResData::Classify classify = CoreResData::Classify::None;
    CoreResData::NumType numType = CoreResData::NumType::Unlimited;
    std::string name, description, detail;
    ENGINE_RECORD(CoreResourceData, resID, baseLimit, classify, numType, name, description, detail)
};
class CoreResDataManager : public JsonAddressManager<CoreResDataManager, CoreResourceData> {
public:
    using Data = CoreResourceData;
    // -1 without a limit, 0 without such a resource.
    int32_t GetBaseLimit(int32_t resID) const {
        const Data* row = GetData(resID);
        return !row ? 0 : row->numType == CoreResData::NumType::Unlimited ? -1 : row->baseLimit;
    }

protected:
    std::string DataFilename() const override { return "CoreResources"; }
};
struct CoreResManager {
    static std::string ConvertImageName(int32_t resID) { return "CoreRes_" + Engine::ToText(resID) + ".png"; }
};

// Texts of which one is drawn by weight. Its owner names the file, makes it and calls InitInstance.
struct WeightedContent {
    int32_t id = 0, weight = 0;
    std::string content;
    ENGINE_RECORD(WeightedContent, id, weight, content)
};
class DataContentBase : public JsonAddressManager<DataContentBase, WeightedContent> {
public:
    using Data = WeightedContent;
    std::string GetContent(int32_t id) const;
    std::string GetContent() const;

protected:
    void AddData(int32_t id, const Engine::Json& row) override;
    void InitializeImpl() override;
    void ExitImpl() override { m_Weights.clear(); }

    Engine::OrderedMap<int32_t, int32_t> m_Weights;  // the heaviest first
};

// The names of the scenes, and where the game starts. Row 0 is the one in use.
struct SceneCommonData {
    int32_t id = 0;
    bool useBundle = false;
    uint32_t logoTime = 0;
    SceneStateID targetFirst = SceneStateID::Logo, targetGeneral = SceneStateID::Logo;
    Engine::OrderedMap<int32_t, std::string> scenes;
    Engine::OrderedMap<int32_t, int32_t> musics;
    ENGINE_RECORD(SceneCommonData, id, useBundle, logoTime, targetFirst, targetGeneral, scenes, musics)
};
class SceneCommonDataManager : public JsonAddressManager<SceneCommonDataManager, SceneCommonData> {
public:
    using Data = SceneCommonData;
    static constexpr const char* mc_Filename = "Scenes";

protected:
    std::string DataFilename() const override { return mc_Filename; }
};

// One row for each scene state.
struct SceneElementData {
    SceneStateID stateID = SceneStateID::Logo;
    int32_t backID = 0, terrainWidth = 0, terrainLength = 0;
    uint32_t triggerDelay = 0;  // milliseconds
    float asymptoticTime = 0;   // seconds; none from 0 down
    std::string name;
    std::vector<int32_t> uiElements;
    Engine::OrderedMap<int32_t, int32_t> musicWeight;
    ENGINE_RECORD(SceneElementData, stateID, backID, terrainWidth, terrainLength, triggerDelay, asymptoticTime, name,
                  uiElements, musicWeight)
};
class SceneDataManager : public JsonAddressManager<SceneDataManager, SceneElementData> {
public:
    using Data = SceneElementData;
    static constexpr const char* mc_Filename = "SceneElement";

protected:
    std::string DataFilename() const override { return mc_Filename; }
};

}  // namespace Varnok
