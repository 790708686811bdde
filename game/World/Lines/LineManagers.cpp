/*
 * Turns a line's name into a key, looks the key up in a map, and on a miss reads and parses JSON
 * text. The two group managers share this path and differ in where LoadText looks, and each has a
 * map of its own. Screen lines have a third map and are turned into world lines anew at each
 * request, as the camera may have moved. Failed reads are not stored, so the next request tries
 * again. The maps have no lock.
 */
#include "game/World/Lines/LineManagers.h"

#include "game/Basics/Assets/AssetTexts.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Text/JsonTable.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Simulation/ToolManager.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(LineAreaOffset, Engine::Component);

namespace {

// "A3" becomes "LineA3". An empty name stays empty, so RemoveLine and the error messages don't
// take it for a file called "Line".
std::string KeyOf(const std::string& lineName) {
    return lineName.empty() ? lineName : LineManager::ConvertLineName(lineName);
}

}  // namespace

std::string LineAddressManager::LoadText(const std::string& key) {
    return FileUtils::LoadAddressText("Line/" + key + ".json");
}
std::string LineManager::LoadText(const std::string& key) {
    const std::string downloaded = SystemConfig::CacheFolder() + "Line/" + key;  // without an extension
    const std::string text = FileUtils::FileExists(downloaded) ? FileUtils::LoadFileText(downloaded) : std::string();
    // A downloaded file that is empty counts as missing, and the bundle is asked instead.
    return text.empty() ? FileUtils::LoadBundleText(key + ".json") : text;
}

// --- Groups

template <class M>
std::shared_ptr<const LineGroup> LineGroups<M>::GetLineGroup(const std::string& key) {
    if (const auto found = ms_Lines.find(key); found != ms_Lines.end()) return found->second;
    auto group = ReadGroup(key);
    // In a tool nothing is stored, so each call reads the group again, and two calls give two
    // different objects.
    if (group && !ToolManager::IsTool()) ms_Lines[key] = group;
    return group;
}

template <class M>
std::shared_ptr<const LineGroup> LineGroups<M>::ReadGroup(const std::string& key) {
    // This holds for both managers: a key without the prefix gives null before any text is loaded,
    // and without an error in the log.
    if (!LineAddressManager::IsLineFile(key)) return nullptr;
    const std::string text = M::LoadText(key);
    if (text.empty()) return nullptr;
    // Two levels of failure: what throws out here loses the whole group, while a bad row is caught
    // inside and costs just that line its points.
    try {
        const LineTable table(key, text);
        const auto group = std::make_shared<LineGroup>(key);
        table.ForEach([&](int32_t index, const Engine::Json& row) {
            float length = 1;
            std::vector<Vector3> points;
            try {
                // If this throws, the line gets length 1 and no points; if the points fail after
                // it, the line keeps the length that was read.
                length = JsonExtension::Get<float>(row, "totalLength");
                const auto read = JsonExtension::Get<std::vector<LinePoint>>(row, "points");
                points.assign(read.begin(), read.end());
            } catch (const std::exception& error) {
                // Its place stays, so that the lines behind it keep their numbers.
                LogManager::FormatError("{0} fill line {1} data( {2} ) exception: {3}", M::Name, key, index,
                                        error.what());
            }
            group->AddLine(index, length, std::move(points));
        });
        LogManager::FormatDebug("{0} fill line( {1} ) finish.", M::Name, key);
        return group;
    } catch (const std::exception& error) {
        LogManager::FormatError("{0} fill line {1} exception: {2}", M::Name, key, error.what());
        return nullptr;
    }
}

// This is no cheap look: the first call for a name reads and parses the whole file, which Preload
// makes use of.
template <class M>
bool LineGroups<M>::ExistLineGroup(const std::string& lineName) {
    return !lineName.empty() && GetLineGroup(KeyOf(lineName));
}
template <class M>
bool LineGroups<M>::ExistLine(const std::string& lineName, int32_t lineIndex) {
    return lineIndex >= 0 && ExistLineGroup(lineName) && GetLineGroup(KeyOf(lineName))->ExistLine(lineIndex);
}

template <class M>
int32_t LineGroups<M>::LoadLineCount(const std::string& lineName) {
    if (ExistLineGroup(lineName)) return GetLineGroup(KeyOf(lineName))->Count();
    LogManager::FormatError("{0} load line count failed: {1}", M::Name, KeyOf(lineName));
    return 0;
}

template <class M>
LineRef LineGroups<M>::LoadLinePoints(const std::string& lineName, int32_t lineIndex) {
    // An index past the end is logged by the group itself; the error below is for a negative index
    // or a group that can't be had.
    if (lineIndex >= 0 && ExistLineGroup(lineName)) return GetLineGroup(KeyOf(lineName))->GetLinePoints(lineIndex);
    LogManager::FormatError("{0} load line points failed: {1} index={2}", M::Name,
                            lineIndex < 0 ? lineName : KeyOf(lineName), lineIndex);
    return nullptr;
}

// The stored line stays as it is; the moved points go into a new one, which works out its own
// rotations. The old length still fits, because OffsetPoints shifts all points by the same amount.
template <class M>
LineRef LineGroups<M>::LoadLineAreaOffsetPoints(const std::string& lineName, int32_t lineIndex) {
    if (const LineRef line = LoadLinePoints(lineName, lineIndex))
        return std::make_shared<LineSingle>(lineIndex, line->GetLength(),
                                            LineAreaOffset::OffsetPoints(line->GetPoints()));
    LogManager::FormatError("{0} load line area offset points failed: {1} index={2}", M::Name, lineName, lineIndex);
    return nullptr;
}

// Drops just the map's hold on the group. Whoever still has a LineRef keeps a valid line, and the
// next request reads the file again.
template <class M>
void LineGroups<M>::RemoveLine(const std::string& lineName) {
    ms_Lines.erase(KeyOf(lineName));
}

// The member templates are defined in this file, so other files can link to them just for the
// managers instantiated here.
template class LineGroups<LineAddressManager>;
template class LineGroups<LineManager>;

namespace {

// The parameters are taken by value because the routine outlives the call that starts it;
// references could dangle after the first wait.
Engine::Routine ReadOneAFrame(std::vector<std::string> lines, Engine::Action<> finished,
                              std::function<void(int32_t, int32_t)> progress) {
    const auto count = static_cast<int32_t>(lines.size());
    for (int32_t i = 0; i < count; ++i) {
        // Waiting before each read spreads the work: three groups take three waits, with progress
        // 1, 2 and 3 of 3, and a fourth wait comes before `finished`.
        co_yield Engine::Wait::Frame();
        // The result is ignored, as the call is made to fill the map. A group that can't be read
        // still counts as progress.
        LineAddressManager::ExistLineGroup(lines[static_cast<size_t>(i)]);
        if (progress) progress(i + 1, count);
    }
    co_yield Engine::Wait::Frame();
    if (finished) finished();
}

}  // namespace

void LineAddressManager::Preload(const Engine::Ref<Engine::Component>& owner, const std::vector<std::string>& lines,
                                 Engine::Action<> finished, std::function<void(int32_t, int32_t)> progress) {
    if (owner && !lines.empty()) {
        owner->StartRoutine(ReadOneAFrame(lines, std::move(finished), std::move(progress)));
        return;
    }
    // Without an owner or without lines nothing is read, and both callbacks run before Preload
    // returns. Groups not read here are read when first asked for.
    if (progress) progress(1, 1);
    if (finished) finished();
}

// --- Lines on the screen

std::shared_ptr<const ScreenLineManager::Points> ScreenLineManager::GetLineData(const std::string& key) {
    if (const auto found = ms_Lines.find(key); found != ms_Lines.end()) return found->second;
    const std::string text = LineManager::LoadText(key);
    if (text.empty()) return nullptr;
    try {
        const LineTable table(key, text);
        // Here the first entry is itself the list of points, without the "totalLength" that rows
        // of a group have.
        const auto points = JsonExtension::To<std::vector<LinePoint>>(table.GetFirst());
        return ms_Lines[key] = std::make_shared<Points>(points.begin(), points.end());
    } catch (const std::exception& error) {
        LogManager::FormatError("ScreenLineManager fill line {0} data exception: {1}", key, error.what());
        return nullptr;
    }
}

bool ScreenLineManager::ExistLine(const std::string& lineName) {
    return !lineName.empty() && GetLineData(ConvertLineName(lineName));
}

std::shared_ptr<const ScreenLineManager::Points> ScreenLineManager::LoadLineScreenPoints(const std::string& lineName) {
    if (ExistLine(lineName)) return GetLineData(ConvertLineName(lineName));
    LogManager::Error("ScreenLineManager load line screen points failed: "
                      + (lineName.empty() ? lineName : ConvertLineName(lineName)));
    return nullptr;
}

LineRef ScreenLineManager::LoadLineWorldPoints(const Engine::Ref<Engine::CameraView>& camera,
                                               const std::string& lineName, float offsetZ) {
    // Without a camera the points are not even loaded, and the error below is the one that is
    // logged.
    const auto screen = camera ? LoadLineScreenPoints(lineName) : nullptr;
    if (!screen) {
        LogManager::Error("ScreenLineManager load line world points failed: " + lineName);
        return nullptr;
    }
    Points world;
    const Engine::Camera view = camera->Current();
    // The offset is added along the world's z axis, whichever way the camera looks.
    for (const Vector3& point : *screen) world.push_back(view.ScreenToWorld(point) + Vector3(0, 0, offsetZ));
    // Measured before the points are moved into the line, since `world` must not be read after
    // that.
    const float length = TrajectoryUtils::CalculateLineLength(world);
    return std::make_shared<LineSingle>(0, length, std::move(world));
}

void ScreenLineManager::RemoveLine(const std::string& lineName) {
    ms_Lines.erase(ConvertLineName(lineName));
}

// --- Lines that follow the camera

void LineAreaOffset::Awake() {
    // With several areas, the one that woke last is used by the static methods. The hold is weak
    // and doesn't keep it alive.
    ms_Instance = this;
    m_Camera = CameraManager::MainCamera();
}

void LineAreaOffset::Update() {
    const auto camera = m_Camera.Lock();
    if (!camera) return;
    Object().SetPosition(camera->Object().Position());
    // Just the turn about y is taken over, so a camera that looks down doesn't tilt the area.
    Object().SetAngles({0, camera->Object().Angles().y, 0});
}

// The subtraction happens in the area's own space, the addition in the world. With an unturned,
// unscaled area at (10,0,0), subtracting (1,0,0) and adding (0,2,0), the point (3,0,0) lands on
// (12,2,0), and OffsetPosition gives (9,2,0).
Vector3 LineAreaOffset::Formula(Vector3 position) const {
    return Object().ToWorld(position - subtractionOffset) + additionOffset;
}

Vector3 LineAreaOffset::OffsetPosition(Vector3 position) {
    const auto area = ms_Instance.Lock();
    return area ? area->Formula(position) - position : Vector3();
}

std::vector<Vector3> LineAreaOffset::OffsetPoints(std::vector<Vector3> points) {
    if (points.empty()) return points;
    // The area's turn affects where the first point lands, but the line keeps its shape and
    // heading, as the rest is shifted along with it.
    const Vector3 offset = OffsetPosition(points.front());
    for (Vector3& point : points) point += offset;
    return points;
}

// --- Places on lines

LineRef LineUtils::FindLinePoints(bool areaOffset, const std::string& lineName, int32_t lineIndex) {
    return areaOffset ? LineAddressManager::LoadLineAreaOffsetPoints(lineName, lineIndex)
                      : LineAddressManager::LoadLinePoints(lineName, lineIndex);
}

std::optional<LineUtils::Start> LineUtils::FindLinePoints(const std::string& lineName, int32_t lineIndex,
                                                          float lineSpeed, float lineTime, bool areaOffset) {
    // Asked first because loading a missing line would log an error and give null, which is
    // dereferenced below.
    if (!LineAddressManager::ExistLine(lineName, lineIndex)) return std::nullopt;
    const LineRef line = FindLinePoints(areaOffset, lineName, lineIndex);
    // A line this short has no rotations, and PlaceAfter needs at least one.
    if (line->GetPoints().size() < 2) return std::nullopt;
    return Start{line, line->PlaceAfter(lineSpeed * lineTime)};
}

LineRef LineClipManager::GetLineClip(const std::string& lineName) {
    const LineRef line = LineAddressManager::LoadLinePoints(lineName, 0);
    // Followers can therefore count on two points and a rotation for each.
    return line && line->GetPoints().size() > 1 ? line : nullptr;
}

}  // namespace Varnok
