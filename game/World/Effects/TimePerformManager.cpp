/*
 * Loads timed fish shows from tables at the start and plays one at a time. Initialize copies the
 * usable rows of each show into ms_Elements; PerformBegin queues one show's rows, and Tick moves
 * the clock on and hands each due row to CreateFish with fresh ids. PerformBegin finds only shows
 * that were named to Initialize.
 */
#include "game/World/Effects/TimePerformManager.h"

#include "engine/Core/Time.h"
#include "game/Basics/Text/JsonParsers.h"

namespace Varnok {

void TimePerformManager::Initialize(int32_t initialID, float timeLimit, const std::vector<int32_t>& shows) {
    ms_InitialID = initialID;
    ms_Generator.SetNext(initialID);
    ms_TimeLimit = timeLimit;
    ms_Time = 0;
    // The limit is set by now, because AddElement compares each row with it: with 600, a row at
    // 600 stays and one at 601 is left out.
    for (const int32_t id : shows) FillPerformElement(id);
}

void TimePerformManager::Exit() {
    ms_Queue.clear();
    ms_Elements.clear();
    ms_Time = 0;
}

void TimePerformManager::FillPerformElement(int32_t id) {
    if (!ms_Elements[id].empty())
        return LogManager::Error("TimePerformManager repeat fill perform element: " + std::to_string(id));
    const std::string name = "TimePerform" + std::to_string(id);
    const JsonTableRef table = JsonAddressParser::GetSync(name);
    if (!table) return LogManager::Error("TimePerformManager can't find the json file: " + name + ".json");
    table->ForEach([id](int32_t row, const Engine::Json& data) {
        // Caught row by row, so a bad row is logged and the rest of the show still loads.
        try {
            AddElement(id, row, data);
        } catch (const std::exception& e) {
            LogManager::FormatError("TimePerformManager perform( {0} ) add element {1} exception: {2}", id, row,
                                    std::string(e.what()));
        }
    });
    JsonAddressParser::Remove(name);
}

void TimePerformManager::AddElement(int32_t id, int32_t row, const Engine::Json& data) {
    using Json = JsonExtension;
    // Other types leave before their further fields are read, so they need not have them.
    if (Json::Get<std::string>(data, "type") != "Fish") return;
    const float time = Json::Get<float>(data, "time");
    if (time > ms_TimeLimit) return;
    const Element element{Json::Get<int32_t>(data, "fishID"),    Json::Get<int32_t>(data, "count"),
                          Json::Get<float>(data, "radius"),      time,
                          Json::Get<float>(data, "life"),        Json::Get<float>(data, "speed"),
                          Json::Get<std::string>(data, "spline")};
    if (element.classifyID <= 0 || element.count <= 0 || element.liveTime <= 0 || element.lineName.empty()) return;
    ms_Elements[id].push_back(element);
    LogManager::FormatDebug("TimePerformManager perform( {0} ) add element( {1}-{2}-{3} ) finish", id, row, time,
                            element.classifyID);
}

void TimePerformManager::PerformBegin(int32_t id) {
    ms_Time = 0;
    // Each run starts again from the same number, so a repeated show gives out the same ids.
    ms_Generator.SetNext(ms_InitialID);
    const std::vector<Element>& elements = ms_Elements[id];
    if (elements.empty()) return LogManager::Error("TimePerformManager perform failure: " + std::to_string(id));
    ms_Queue.assign(elements.begin(), elements.end());
    ms_Pause = false;
}

void TimePerformManager::PerformEnd() {
    ms_Pause = true;
    ms_Queue.clear();
}

void TimePerformManager::Tick() {
    // A PauseOff after the last fish is undone here on the next tick.
    if (ms_Queue.empty()) ms_Pause = true;
    if (ms_Pause) return;
    ms_Time += Engine::Time::Delta();
    // Only the front is looked at, so rows must stand in order of time: with 2, 5, 3 the last
    // waits until 5. A long frame can release several rows at once.
    while (!ms_Queue.empty() && ms_Queue.front().ariseTime <= ms_Time) {
        // Copied, as pop_front destroys the original before the hook gets it.
        const Element element = ms_Queue.front();
        ms_Queue.pop_front();
        CreateFish(element, ms_Generator.GenerateIDs(element.count));
    }
}

}  // namespace Varnok
