/*
 * Writes small JSON files of lines and checks how the line managers read, keep, place and preload
 * them. LineAddressManager reads Line/LineA.json for the name A and serves its rows by index;
 * LineUtils finds places on them and fits them to the camera, while LineManager and
 * ScreenLineManager read downloaded files from the cache folder. The managers keep what they have
 * read between tests, so the fixture removes the names it used.
 */
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Text/JsonExtension.h"
#include "game/World/Lines/LineAtlas.h"
#include "game/World/Lines/LineManagers.h"
#include "game/World/Scenes/Progress/ProgressController.h"
#include "game/World/Simulation/ToolManager.h"
#include "tests/game/Basics/Text/TextFixture.h"

using namespace Varnok;
using Engine::SceneObject, Engine::Vector3;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class LineTest : public TextTest {
protected:
    LineTest() { std::filesystem::create_directory(m_folder / "Line"); }
    ~LineTest() override {
        for (const char* name : {"A", "B"}) LineAddressManager::RemoveLine(name);
        LineManager::RemoveLine("A");
        ScreenLineManager::RemoveLine("A");
    }
    // Keeps only the lines that tell of a failure, so other log output can't upset the exact lists
    // below.
    std::vector<std::string> Errors() {
        auto lines = m_log.Take();
        std::erase_if(lines, [](const std::string& line) {
            return line.find("failed") == std::string::npos && line.find("exception") == std::string::npos;
        });
        return lines;
    }
};

// A way of 2 to the right, a row that can't be read, and a way of 3 and 4 back.
constexpr const char* Lines = R"~({"lines": [
    {"totalLength": 1, "points": [{"x": 1}, {"x": 3, "note": "unknown members pass"}]},
    {"totalLength": 1},
    {"totalLength": 7, "points": [{}, {"z": -3}, {"y": 4, "z": -3}]}]})~";

}  // namespace

TEST_F(LineTest, AFileIsReadOnceAndABadRowKeepsItsPlace) {
    Write("Line/LineA.json", Lines);
    // Row 1 has no points and can't be read, yet it counts: the way after it must still be found
    // at index 2.
    ASSERT_EQ(LineAddressManager::LoadLineCount("A"), 3);
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("LineAddressManager fill line LineA data( 1 ) exception: ")));
    const LineRef line = LineAddressManager::LoadLinePoints("A", 2);
    // Coordinates that the file leaves out are zero, so {"y": 4, "z": -3} becomes (0, 4, -3).
    EXPECT_THAT(line->GetPoints(), ElementsAre(Vector3(), Vector3(0, 0, -3), Vector3(0, 4, -3)));
    // A point's rotation looks along the way that leads to it: point 1 is reached towards -z,
    // although the line goes on upwards from there.
    EXPECT_EQ(line->GetRotates()[1] * Vector3(0, 0, 1), Vector3(0, 0, -1));
    // The file claims a length of 1, but from x = 1 to x = 3 it is 2.
    EXPECT_EQ(LineAddressManager::LoadLinePoints("A", 0)->GetLength(), 2) << "whatever the file says of two points";

    // The file is now empty, but row 2 is still found, because the group is kept after the first
    // reading.
    Write("Line/LineA.json", "");
    EXPECT_TRUE(LineAddressManager::ExistLine("A", 2));
    ToolManager::On();
    LineAddressManager::RemoveLine("A");
    Write("Line/LineA.json", R"~({"lines": []})~");
    EXPECT_FALSE(LineAddressManager::ExistLine("A", 0));
    // This time there is no RemoveLine: while the tool mode is on, the file is read again on its
    // own.
    Write("Line/LineA.json", Lines);
    EXPECT_TRUE(LineAddressManager::ExistLine("A", 0)) << "whoever edits lines sees them at once";
    ToolManager::Off();

    ASSERT_TRUE(LineAddressManager::ExistLineGroup("A"));
    m_log.Take();
    // A negative index and an empty name are answered quietly; neither adds a line to the errors
    // checked below.
    EXPECT_FALSE(LineAddressManager::ExistLine("A", -1) || LineAddressManager::ExistLine("", 0));
    Write("Line/LineB.json", "no lines");
    // Each call has to fail for the next one to run, so the errors come in this order. The
    // unreadable LineB gives two of them, one for its reading and one for the points asked for.
    EXPECT_FALSE(LineAddressManager::LoadLinePoints("A", 3) || LineAddressManager::LoadLinePoints("B", 0)
                 || LineClipManager::GetLineClip("A1"));
    EXPECT_THAT(Errors(), ElementsAre(HasSubstr("LineGroup( LineA ) load line points failed: index=3"),
                                      HasSubstr("LineAddressManager fill line LineB exception: "),
                                      HasSubstr("LineAddressManager load line points failed: LineB index=0"),
                                      HasSubstr("LineAddressManager load line points failed: LineA1 index=0")));
}

TEST_F(LineTest, ATravelBeginsAgainAtTheEndOfItsLine) {
    Write("Line/LineA.json", Lines);
    const struct {
        int32_t Line;
        float Speed, Time;
        int32_t Index;
        Vector3 Place;
    } cases[] = {{0, 2, 0, 0, {1, 0, 0}},
                 {0, 1, 1.5f, 0, {2.5f, 0, 0}},
                 {0, 1, 2.5f, 0, {1.5f, 0, 0}},
                 {2, 2, 2, 1, {0, 1, -3}},
                 {2, 2, 4, 0, {0, 0, -1}}};
    for (const auto& each : cases) {
        const auto start = LineUtils::FindLinePoints("A", each.Line, each.Speed, each.Time, false);
        ASSERT_TRUE(start);
        EXPECT_EQ(start->Place.Index, each.Index) << each.Line << " " << each.Time;
        EXPECT_EQ(start->Place.Position, each.Place) << each.Line << " " << each.Time;
    }
    // Row 1 couldn't be read and row 3 lies past the end, so neither gives a start.
    for (const int32_t line : {1, 3}) EXPECT_FALSE(LineUtils::FindLinePoints("A", line, 1, 1, false)) << line;
}

TEST_F(LineTest, LinesFollowTheCamera) {
    Write("Line/LineA.json", Lines);
    EXPECT_EQ(LineUtils::FindLinePoints(true, "A", 0)->GetPoints()[0], Vector3(1, 0, 0)) << "without an area";
    const auto camera = SceneObject::Create("Camera");
    camera->AddComponent<Engine::CameraView>();
    camera->SetPosition({0, 10, 0});
    camera->SetAngles({20, 90, 5});
    const auto area = SceneObject::Create("Area");
    area->AddComponent<LineAreaOffset>();
    Frames(2);
    // Only the camera's yaw of 90 counts, not its pitch or roll. It turns the first point (1, 0,
    // 0) to (0, 0, -1), and the camera's height lifts that to (0, 10, -1). The second point keeps
    // its distance of (2, 0, 0) from the first: the line is moved, not turned.
    EXPECT_THAT(LineUtils::FindLinePoints(true, "A", 0)->GetPoints(),
                ElementsAre(Vector3(0, 10, -1), Vector3(2, 10, -1)));
}

TEST_F(LineTest, DownloadedLinesLieOnTheScreen) {
    const auto camera = SceneObject::Create("Camera")->AddComponent<Engine::CameraView>();
    const std::string folder = SystemConfig::CacheFolder() + "Line/";
    FileUtils::SaveText(folder + "ScreenLineA", R"~({"points": [{"z": 10}, {"z": 12}]})~");
    FileUtils::SaveText(folder + "LineA", Lines);
    const LineRef line = ScreenLineManager::LoadLineWorldPoints(camera, "A", 3);
    EXPECT_EQ(LineManager::LoadLineCount("A"), 3);
    // The files go before the checks, because a failing ASSERT leaves the test at once and would
    // let them stay in the cache.
    FileUtils::DeleteDirectory(folder);
    ASSERT_TRUE(line);
    // The file's point is in screen coordinates with z as the depth; the 3 is added to z only
    // after the change to world space.
    EXPECT_EQ(line->GetPoints()[1], camera->Current().ScreenToWorld({0, 0, 12}) + Vector3(0, 0, 3));
    EXPECT_EQ(line->GetLength(), 2);
    EXPECT_FALSE(ScreenLineManager::LoadLineWorldPoints({}, "A", 3));
}

TEST_F(LineTest, LinesAreReadAheadOneAFrame) {
    Write("Line/LineA.json", Lines);
    std::string told;
    const auto finished = [&] { told += "."; };
    const auto progress = [&](int32_t current, int32_t total) { told += Engine::Format("{0}/{1} ", current, total); };
    const auto owner = SceneObject::Create("Owner")->AddComponent<LineComponent>();
    LineAddressManager::Preload(owner, {"A", "", "Missing"}, finished, progress);
    // One name is read in a frame, and the end is told in the frame after the last. The empty and
    // the missing name count as steps too, so the total of 3 is always reached. The fifth frame
    // shows that the end is told once.
    for (const char* expected : {"1/3 ", "1/3 2/3 ", "1/3 2/3 3/3 ", "1/3 2/3 3/3 .", "1/3 2/3 3/3 ."}) {
        Frames(1);
        EXPECT_EQ(told, expected);
    }
    // Without an owner there is nothing to spread the work over frames, so all is told before the
    // call returns.
    LineAddressManager::Preload({}, {"A"}, finished, progress);
    EXPECT_EQ(told, "1/3 2/3 3/3 .1/1 .");
}

TEST_F(LineTest, TheLinesOfASceneAreAStepOfItsLoading) {
    Write("Line/LineA.json", Lines);
    auto& scenes = LineAtlasNetManager::Instance();
    for (const char* name : {"A", "A", ""}) scenes.AddLine(3, name);
    // A name added twice is kept twice, while the empty name is dropped.
    EXPECT_THAT(scenes.GetData(3)->GetLines(), ElementsAre("A", "A"));
    const auto controller = SceneObject::Create("Progress")->AddComponent<ProgressController>();
    int32_t finished = 0;
    const ProgressController::ProgressFinish finish = [&](int32_t steps) { finished += steps; };
    controller->RegisterFinish(finish);
    // Scene 3 has lines and scene 4 has none. The loading must get its step finished in both
    // cases, or it would wait forever for a scene without lines.
    for (const int32_t scene : {3, 4}) {
        LineCacheManager::RegisterScene(scene);
        LineCacheManager::Initialize(controller);
        Frames(5);
        controller->Clear();
    }
    EXPECT_EQ(finished, 2);
    scenes.ClearLines();
    EXPECT_FALSE(scenes.ExistLines(3));
}

TEST_F(LineTest, EditedLinesAreAFileOfLines) {
    LineData lines;
    lines.SetPoints({{0, 0, 0}, {3, 4, 0}, {3, 4, 12}}, 1);
    // Empty points and a negative index change nothing. The first call has filled index 1 of an
    // empty list, so there are two rows, and row 1 is 5 + 12 = 17 long.
    lines.SetPoints({}, 1);
    lines.SetPoints({{1, 1, 1}}, -1);
    Write("Line/LineB.json", JsonUtils::PackJson(lines));
    EXPECT_EQ(LineAddressManager::LoadLineCount("B"), 2);
    EXPECT_EQ(LineAddressManager::LoadLinePoints("B", 1)->GetLength(), 17);
    // Two entries have to be numbered 0 and 1; the index 2 leaves a gap and is refused.
    EXPECT_THROW(lines.ResetPoints({{0, {{1, 0, 0}}}, {2, {{1, 0, 0}}}}), std::out_of_range);
}
