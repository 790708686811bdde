#pragma once

#include <functional>
#include <map>
#include <optional>

#include "engine/App/WorldView.h"
#include "engine/Core/Task.h"
#include "game/Basics/Utilities/TrajectoryUtils.h"
#include "game/World/Lines/LineData.h"

// Finds lines by the name of their group and their number in it. A file is read when one of its lines is first asked
// for. What can't be had is null, after an error in the log. Main thread only.
namespace Varnok {

// What both managers below offer.
template <class M>
class LineGroups {
public:
    static std::shared_ptr<const LineGroup> GetLineGroup(const std::string& key);  // by its file: "LineA3"
    static bool ExistLineGroup(const std::string& lineName);                       // "A3"
    static bool ExistLine(const std::string& lineName, int32_t lineIndex);
    static int32_t LoadLineCount(const std::string& lineName);
    static LineRef LoadLinePoints(const std::string& lineName, int32_t lineIndex);
    // A copy, moved with LineAreaOffset.
    static LineRef LoadLineAreaOffsetPoints(const std::string& lineName, int32_t lineIndex);
    static void RemoveLine(const std::string& lineName);

private:
    static std::shared_ptr<const LineGroup> ReadGroup(const std::string& key);
    static inline std::map<std::string, std::shared_ptr<const LineGroup>> ms_Lines;
};

// The lines of the game: LineAddressManager::LoadLinePoints("A3", 0) is the first one in "Line/LineA3.json".
class LineAddressManager : public LineGroups<LineAddressManager> {
public:
    static constexpr const char* Name = "LineAddressManager";
    static std::string LoadText(const std::string& key);

    static bool IsLineFile(std::string_view name) { return name.starts_with("Line"); }
    // Reads these groups, one a frame. An owner that ends before that is told nothing more.
    static void Preload(const Engine::Ref<Engine::Component>& owner, const std::vector<std::string>& lines,
                        Engine::Action<> finished, std::function<void(int32_t current, int32_t total)> progress = {});
};

// Lines that were downloaded, or else lie in the older bundles.
class LineManager : public LineGroups<LineManager> {
public:
    static constexpr const char* Name = "LineManager";
    static std::string LoadText(const std::string& key);

    static std::string ConvertLineName(const std::string& lineName) { return "Line" + lineName; }
};

// Lines on the screen, in pixels, with the distance to the camera as their z; from the same places.
class ScreenLineManager {
public:
    using Points = std::vector<Engine::Vector3>;
    static std::string ConvertLineName(const std::string& lineName) { return "ScreenLine" + lineName; }
    static bool IsScreenLineFile(std::string_view name) { return name.starts_with("ScreenLine"); }
    static bool ExistLine(const std::string& lineName);
    static std::shared_ptr<const Points> LoadLineScreenPoints(const std::string& lineName);
    // Where they are in the world now, and `offsetZ` further back.
    static LineRef LoadLineWorldPoints(const Engine::Ref<Engine::CameraView>& camera, const std::string& lineName,
                                       float offsetZ);
    static void RemoveLine(const std::string& lineName);

private:
    static std::shared_ptr<const Points> GetLineData(const std::string& key);
    static inline std::map<std::string, std::shared_ptr<const Points>> ms_Lines;
};

// Lets lines follow the camera: its object goes where the main camera goes, and turns sideways with it.
class LineAreaOffset : public Engine::Component {
    using Vector3 = Engine::Vector3;

public:
    void Awake() override;
    void Update() override;
    Vector3 Formula(Vector3 position) const;
    // How far the nearest line area moves that point; not at all without one.
    static Vector3 OffsetPosition(Vector3 position);
    // The whole line by what its first point moves.
    static std::vector<Vector3> OffsetPoints(std::vector<Vector3> points);

    Vector3 additionOffset, subtractionOffset;  // after and before it is placed in the area
    ENGINE_RECORD(LineAreaOffset, additionOffset, subtractionOffset)

private:
    static inline Engine::Weak<LineAreaOffset> ms_Instance;
    Engine::Weak<Engine::CameraView> m_Camera;
};

struct LineUtils {
    static LineRef FindLinePoints(bool areaOffset, const std::string& lineName, int32_t lineIndex);

    // Where somebody is who has followed the line for some time, from its first point on and again and again.
    struct Start {
        LineRef Line;
        TrajectoryUtils::LinePlace Place;
    };
    static std::optional<Start> FindLinePoints(const std::string& lineName, int32_t lineIndex, float lineSpeed,
                                               float lineTime, bool areaOffset);
};

// What entities follow is the first line of a group. They keep it as long as they like, and jobs may read it.
struct LineClipManager {
    static LineRef GetLineClip(const std::string& lineName);  // null when it has less than two points, too
};

}  // namespace Varnok
