/*
 * Loads the parameter tables in two stages: AuthorData first, the other seventeen later. Calling a
 * Prepare reads the file and gives back an action; running that action puts the map in place.
 * LoadDataSync does both for one table after another without a pause, LoadAsync does both for one
 * table and then waits a frame, and InitThread reads in the background and leaves the second half
 * to the main thread.
 */
#include "game/Basics/Containers/GameDataController.h"

#include "engine/Core/MainThread.h"
#include "engine/Jobs/Jobs.h"
#include "engine/Scene/Routine.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Text/XmlAddressParser.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok::Data {
namespace {

template <class... T>
std::vector<DataController::Table> TablesOf() {
    return {&T::Prepare...};
}

std::vector<DataController::Table> FirstTables() {
    return TablesOf<AuthorData>();
}
std::vector<DataController::Table> OtherTables() {
    return TablesOf<AreaData, CalculatorData, CameraCommonData, CameraElementData, FieldData, QuadTreeData, SpeedData,
                    SteeringData, SupportSpotData, TimeData, BattleCommonData, StrongholdElementData, SpineAnimData,
                    SpineElementData, FirstData, MeshCommonData, MeshElementData>();
}

// The arguments are taken by value because the routine outlives the call that starts it;
// references to the caller's list would dangle after the first wait.
Engine::Routine LoadAsync(std::vector<DataController::Table> types, DataController::Progress progress,
                          DataController::Finished finished) {
    const auto count = static_cast<int32_t>(types.size());
    for (int32_t i = 0; i < count; ++i) {
        types[i]()();
        if (progress) progress(i + 1, count);
        // Also waits after the last table, so finished comes a frame after progress has reported
        // 17 of 17.
        co_yield Engine::Wait::Frame();
    }
    if (finished) finished();
}

}  // namespace

bool GameDataBase::Fill(const std::string& filename, XmlMap<int32_t>& rows) {
    return XmlAddressParser::FillAddressMap(filename + SystemConfig::DATA_XML_EXTENSION, rows);
}
bool LuaDataBase::Fill(const std::string& filename, XmlMap<std::string>& rows) {
    return XmlAddressParser::FillModeMap(
        SystemConfig::RESOURCES_DATA_FOLDER + filename + SystemConfig::DATA_XML_EXTENSION, rows);
}

void ReportMissing(std::string_view filename, const std::string& key) {
    // AreaData without row 0 is logged as "Area Data id 0 is not exist."
    if (filename.ends_with("Data")) filename.remove_suffix(4);
    LogManager::FormatError("{0} Data id {1} is not exist.", filename, key);
}

void DataController::LoadDataSync(std::span<const Table> types) {
    for (const Table prepare : types) prepare()();
}

void DataController::LoadDataAsync(const Engine::Ref<Engine::Component>& host, std::vector<Table> types,
                                   Progress progress, Finished finished) {
    if (!host) return;
    if (!types.empty()) {
        host->StartRoutine(LoadAsync(std::move(types), std::move(progress), std::move(finished)));
        return;
    }
    // With nothing to load both calls come at once, before LoadDataAsync returns, and the progress
    // is complete.
    if (progress) progress(1, 1);
    if (finished) finished();
}

void GameDataController::Initialize(const Engine::Ref<Engine::Component>& host, DataController::Progress progress,
                                    DataController::Finished finished) {
    DataController::LoadDataAsync(host, FirstTables(), std::move(progress), std::move(finished));
}
void GameDataController::LoadSecond(const Engine::Ref<Engine::Component>& host, DataController::Progress progress,
                                    DataController::Finished finished) {
    DataController::LoadDataAsync(host, OtherTables(), std::move(progress), std::move(finished));
}
void GameDataController::LoadThread() {
    DataController::LoadDataSync(OtherTables());
}
void GameDataController::InitThread() {
    Engine::Jobs::Schedule([] {
        // Tables are swapped in one by one as their posts run. A table that was asked for earlier
        // has loaded itself by then and is replaced, so don't hold on to its rows across this.
        for (const DataController::Table prepare : OtherTables()) Engine::MainThread::Post(prepare());
    });
}

const SpineElementData* SpineAnimData::GetSpineElementData(int32_t animID, int32_t index) {
    const SpineAnimData* animation = GetSpineAnimData(animID);
    const int32_t* element = animation ? animation->elements.Find(index) : nullptr;
    // An unknown animation is logged twice, by Row and again below; a known place whose element
    // row is missing is logged once, by Row.
    if (element) return SpineElementData::GetSpineElementData(*element);
    LogManager::FormatError("SpineAnim Data id {0} is not contains key {1}.", animID, index);
    return nullptr;
}

}  // namespace Varnok::Data
