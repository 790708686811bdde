/*
 * Plays a show of fish from a JSON file and records which fish are created, when and with which
 * ids. Initialize reads the files, PerformBegin starts a show, and Tick has to be called in each
 * frame to move it on.
 */
#include "game/World/Effects/TimePerformManager.h"

#include "tests/game/Basics/Text/TextFixture.h"

using namespace Varnok;

using TimePerformTest = TextTest;

TEST_F(TimePerformTest, TheFishOfAShowComeInTheirOrder) {
    Write("TimePerform1.json", R"([
{"id": 1, "type": "Fish", "time": 0.3, "fishID": 7, "count": 1, "radius": 0, "life": 5, "speed": 1, "spline": "bay"},
{"id": 2, "type": "Fish", "time": 0.1, "fishID": 8, "count": 3, "radius": 2, "life": 5, "speed": 1, "spline": "bay"},
{"id": 3, "type": "fish"},
{"id": 4, "type": "Fish", "time": 9.5, "fishID": 9, "count": 1, "radius": 0, "life": 5, "speed": 1, "spline": "bay"},
{"id": 5, "type": "Fish", "time": 0.5, "fishID": 9, "count": 1, "radius": 0, "life": 5, "speed": 1, "spline": ""},
{"id": 6, "type": "Fish", "time": 0.6, "fishID": 9}
])");
    std::string came;
    TimePerformManager::CreateFish.Fill([&](const TimePerformManager::Element& fish, const std::vector<int32_t>& ids) {
        came += Engine::Format("{0}:{1}+{2} ", fish.classifyID, ids.front(), ids.size());
    });
    TimePerformManager::Initialize(100, 9, {1, 2});
    EXPECT_THAT(m_log.Take(), testing::Contains(testing::HasSubstr("can't find the json file: TimePerform2.json")));
    const auto watch = [&](double seconds) {
        // Whole frames are counted, so 0.15 makes two and 0.3 three. Nothing has come after 0.2
        // seconds, and both groups are there after 0.5. Fish 8 follows fish 7 in spite of its
        // smaller time, and a second round repeats the same ids.
        for (; seconds > 0; seconds -= 0.1) {
            Frames(1, 0.1);
            TimePerformManager::Tick();
        }
        return std::exchange(came, {});
    };
    for (int i = 0; i < 2; ++i) {
        TimePerformManager::PerformBegin(1);
        EXPECT_EQ(watch(0.15), "");
        EXPECT_EQ(watch(0.3), "7:101+1 8:102+3 ");
    }
    TimePerformManager::PerformBegin(1);
    TimePerformManager::PerformEnd();
    // Ending a pause must not bring back a show that has ended.
    TimePerformManager::PauseOff();
    EXPECT_EQ(watch(1), "");
    TimePerformManager::PerformBegin(2);
    EXPECT_THAT(m_log.Take(), testing::Contains(testing::HasSubstr("TimePerformManager perform failure: 2")));
    TimePerformManager::Exit();
}
