/*
 * Follows JSON from text to use: records packed and parsed, tables that look up rows by id,
 * managers that turn rows into records, and parsers that find tables by name and keep them. The
 * tests write small files, load them by name and check values, order and log lines, since most
 * failures are logged and answered with an empty result instead of an exception. Loaded tables
 * stay in the parsers until removed, so tests clear what they loaded. The last tests cover
 * weighted texts and the short forms of times and numbers.
 */
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Text/JsonParsers.h"
#include "game/Basics/Text/StringConverter.h"
#include "tests/game/Basics/Text/Everything.h"
#include "tests/game/Basics/Text/TextFixture.h"

using namespace Varnok;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class JsonTest : public TextTest {
protected:
    // The parser is shared by the tests, and names such as Torn and Missing occur in more than one
    // of them.
    ~JsonTest() override { JsonAddressParser::Exit(); }
};

struct Line {
    int32_t id = 0;
    Engine::Vector2 start;
    std::vector<int32_t> stops;
    ENGINE_RECORD(Line, id, start, stops)
};
class LineManager : public JsonAddressManager<LineManager, Line> {
public:
    // The name must be set before InitInstance, which loads the table by DataFilename. The virtual
    // call works here because the base is complete and the object already counts as a LineManager.
    explicit LineManager(std::string name) : m_name(std::move(name)) { InitInstance(); }
    std::string DataFilename() const override { return m_name; }
    std::string Ids() const {
        std::string ids;
        // ForEach gives the rows in the order they are kept, so one string checks order, ids and
        // start points together.
        ForEach([&](int32_t id, const Line& line) { ids += Engine::ToText(id) + Engine::ToText(line.start) + " "; });
        return ids;
    }

private:
    std::string m_name;
};

}  // namespace

TEST_F(JsonTest, RecordsReadBackFromTheirText) {
    const auto read = JsonUtils::ParseJson<Everything>(JsonUtils::PackJson(Everything::Sample()));
    ASSERT_TRUE(read);
    Everything::ExpectSample(*read);

    JsonUtils::SaveJson(Path("all.json"), Everything::Sample());
    Everything::ExpectSample(JsonUtils::LoadJson<Everything>(Path("all.json")).value());
    EXPECT_THAT(m_log.Take(), IsEmpty());

    // Each bad input gives an empty result and one log line, as does saving into a folder that
    // does not exist. Nothing is thrown to the caller.
    EXPECT_FALSE(JsonUtils::ParseJson<Everything>(""));
    EXPECT_FALSE(JsonUtils::ParseJson<Everything>("{"));
    EXPECT_FALSE(JsonUtils::ParseJson<Everything>("[1]"));
    JsonUtils::SaveJson(Path("none/all.json"), Everything());
    EXPECT_THAT(m_log.Take(),
                ElementsAre(HasSubstr("parse json parameter is invalid!"), HasSubstr("parse json exception: "),
                            HasSubstr("parse json exception: "), HasSubstr("save json exception: ")));
}

TEST_F(JsonTest, TheFirstMemberOfARowIsItsIdAndTheFirstRowOfAnIdCounts) {
    const JsonTable table("Heroes",
                          R"~([{"any": 5, "pos": "(1.5,2)"}, {"c": 2, "list": [1, 2]}, {"any": 5, "pos": 1}])~");
    std::string order;
    // The id is the first member whatever its name, "any" in one row and "c" in another. Rows keep
    // their file order, so 5 comes before 2, and the second row with 5 is dropped.
    table.ForEach([&](int32_t id, const Engine::Json& row) { order += Engine::ToText(id) + row.Dump(); });
    EXPECT_EQ(order, R"~(5{"any":5,"pos":"(1.5,2)"}2{"c":2,"list":[1,2]})~");
    EXPECT_THAT(m_log.Take(), ElementsAre(HasSubstr("JsonTable[ Heroes ] already had key[ 5 ]...")));
    EXPECT_EQ(table.MinKey(), 2);
    EXPECT_EQ(table.MaxKey(), 5);
    EXPECT_EQ(table.GetValue<Engine::Vector2>(5, "pos"), Engine::Vector2(1.5f, 2));
    EXPECT_THAT(table.GetValue<std::vector<int>>(2, "list"), ElementsAre(1, 2));
    // Starts at 1 so that the final 0 shows that a failed TryGetValue resets its output. Row 2 has
    // no pos, and its list is not an int.
    int value = 1;
    EXPECT_FALSE(table.TryGetValue(2, "pos", value) || table.TryGetValue(2, "list", value) || value != 0);

    // Here the rows have no ids and are found by their position from 0: row 1 is the second one,
    // and row 2 does not exist.
    const LineTable lines("Lines", R"~({"x": [{"p": 1}, {"p": 2}]})~");
    EXPECT_EQ(lines.GetValue<int>(1, "p"), 2);
    EXPECT_FALSE(lines.Exist(2));

    // Unlike the parsing of records, building a table throws when the text has no usable rows or
    // ids.
    for (const char* text : {"", "{}", "[1]", "[{}]", R"~([{"id": {}}])~", R"~([{"id": "x"}])~"})
        EXPECT_THROW(JsonTable("Bad", text), std::runtime_error) << text;
}

TEST_F(JsonTest, AManagerKeepsTheSoundRowsInTheirOrder) {
    Write("Line.json", R"~([{"id": 9, "start": "(1,2)", "stops": "3,4"}, {"id": 0, "start": "3,4", "stops": [5]},
                           {"id": -1, "start": "", "stops": ""}, {"id": 3, "start": "1,2"},
                           {"id": 4, "start": "1,2", "stops": {}}, {"id": 1, "start": "", "stops": ""}])~");
    LineManager lines("Line");
    // Vectors are read with or without brackets, lists from text or array, and empty text gives
    // zeros or an empty list. Row -1 is refused for its id, 3 lacks stops and 4 has an object
    // there, so 9, 0 and 1 remain.
    EXPECT_EQ(lines.Ids(), "9(1,2) 0(3,4) 1(0,0) ");
    EXPECT_THAT(lines.GetData(9)->stops, ElementsAre(3, 4));
    EXPECT_EQ(lines.GetCommonData(), lines.GetData(0));
    EXPECT_EQ(lines.GetData(3), nullptr);
    // The 7 shows that a failed lookup overwrites the caller's record with a default one.
    Line line{7, {}, {}};
    EXPECT_FALSE(lines.GetData(-1, line));
    EXPECT_EQ(line.id, 0);
    EXPECT_THAT(m_log.Take(), testing::IsSupersetOf({HasSubstr("repeat to add the data( -1 ) or null data!"),
                                                     HasSubstr("add the data( 3 ) exception: the row has no stops"),
                                                     HasSubstr("add the data( 4 ) exception: ")}));
    // ForEach catches what the callback throws. One log line for three rows means that it stops at
    // the first exception.
    lines.ForEach([](int32_t, const Line&) { throw std::runtime_error("enough"); });
    EXPECT_THAT(m_log.Take(), ElementsAre(HasSubstr("JsonAddressManager for each data exception: enough")));
    lines.Exit();
    EXPECT_EQ(lines.Ids(), "");

    // A damaged table is an empty one.
    Write("Torn.json", "[{");
    EXPECT_EQ(LineManager("Torn").Ids() + LineManager("Missing").Ids(), "");
    EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("JsonAddressManager can't find the json file: Missing")));
    // An empty name is taken as having no table, so nothing is looked for and nothing logged.
    EXPECT_EQ(LineManager("").Ids(), "");
    EXPECT_THAT(m_log.Take(), IsEmpty());
}

TEST_F(JsonTest, WhoWaitsForATableHearsOfItOnceAlsoWhenThereIsNone) {
    Write("Some.json", R"~([{"id": 1}])~");
    Write("Torn.json", "[{");
    std::vector<std::string> story;
    const auto tell = [&](const JsonTableRef& table) { story.push_back(table ? table->Name() : "none"); };
    JsonAddressParser::GetAsync("Some", tell);
    JsonAddressParser::GetAsync("Some", tell);
    JsonAddressParser::GetAsync("Torn", tell);
    JsonAddressParser::GetAsync("Missing", tell);
    JsonAddressParser::GetAsync("Gone", tell);
    // Removing a table that is still awaited also drops its waiting callback; Gone does not appear
    // in the story.
    JsonAddressParser::Remove("Gone");
    EXPECT_THAT(story, IsEmpty());
    // Callbacks come with later frames, not from within GetAsync. Both requests for Some are
    // answered, and a damaged or missing table arrives as null. Their order is left open.
    Frames(3);
    EXPECT_THAT(story, testing::UnorderedElementsAre("Some", "Some", "none", "none"));
    // The table is loaded by now, so the callback runs at once, without a frame.
    JsonAddressParser::GetAsync("Some", tell);
    EXPECT_EQ(story.size(), 5u);
}

TEST_F(JsonTest, ADownloadedTableCountsBeforeThePackagedOne) {
    std::filesystem::create_directories(m_folder / "Data");
    Write("Data/Hero.json", R"~([{"id": 1}])~");
    EXPECT_EQ(JsonConfigParser::Get("Hero")->MaxKey(), 1);
    EXPECT_EQ(JsonConfigParser::Get("Far/Hero"), nullptr);
    JsonConfigParser::Remove("Hero");

    // A failed lookup is not remembered: the same name is found as soon as the cached file exists.
    EXPECT_EQ(JsonParser::Get("Hero"), nullptr);
    const std::string cached = SystemConfig::CacheFolder() + "Json/Hero";
    FileUtils::SaveText(cached, R"~([{"id": 2}])~");
    EXPECT_EQ(JsonParser::Get("Hero")->MaxKey(), 2);
    // The table stays in memory, so deleting its file changes nothing until Remove.
    FileUtils::DeleteFile(cached);
    EXPECT_EQ(JsonParser::Get("Hero")->MaxKey(), 2);
    JsonParser::Remove("Hero");
}

TEST_F(JsonTest, WeightedTextsAreDrawnFromTheHeaviestOn) {
    struct Tips : DataContentBase {
        std::string DataFilename() const override { return "Tips"; }
        std::string Weights() const { return StringConverter::PackMap(m_Weights); }
    } tips;
    // Asking before InitInstance is allowed and gives an empty text.
    EXPECT_EQ(tips.GetContent(), "");
    Write("Tips.json", R"~([{"id": 4, "weight": 0, "content": "a"}, {"id": 2, "weight": 5, "content": "b"},
                           {"id": 3, "weight": 0, "content": "c"}])~");
    tips.InitInstance();
    // Sorted by falling weight, with ties in file order, so 4 stays before 3. Id 2 holds the whole
    // weight of 5, which makes the draw below certain.
    EXPECT_EQ(tips.Weights(), "2:5,4:0,3:0");
    EXPECT_EQ(tips.GetContent(), "b");
}

TEST(DisplayTextTest, UnitWordsComeFromTheLanguageTable) {
    // Units are listed from the largest and end at the first one that is zero: 3605 is 1 hour, 0
    // minutes and 5 seconds, and its seconds are dropped. 86700 is 1 day, 0 hours and 5 minutes,
    // so only the day remains. The flag limits the text to two units.
    const std::tuple<int, bool, const char*> times[] = {{0, false, ""},
                                                        {59, false, "59秒"},
                                                        {60, false, "1分"},
                                                        {61, true, "1分 1秒"},
                                                        {3600, false, "1时"},
                                                        {3725, false, "1时 2分 5秒"},
                                                        {3725, true, "1时 2分"},
                                                        {3605, false, "1时"},
                                                        {86700, true, "1天"},
                                                        {86700, false, "1天"},
                                                        {90061, false, "1天 1时 1分 1秒"}};
    for (const auto& [time, showTwo, text] : times) EXPECT_EQ(StringConverter::PackUITime(time, showTwo), text) << time;
    // From a million on, numbers are divided by 10,000, and from a hundred million by 100,000,000,
    // then cut to six digits without rounding: 1,234,567 gives 123.4567 and shows 123.456.
    // Negative numbers show as 0, and 50000 of the largest unit is capped at 9999.99.
    const std::pair<int64_t, const char*> numbers[] = {{-5, "0"},
                                                       {999'999, "999999"},
                                                       {1'000'000, "100万"},
                                                       {1'234'567, "123.456万"},
                                                       {12'000'000, "1200万"},
                                                       {99'999'999, "9999.99万"},
                                                       {100'500'000, "1.005亿"},
                                                       {5'000'000'000'000, "9999.99亿"}};
    for (const auto& [number, text] : numbers) EXPECT_EQ(StringConverter::PackUINumber(number), text);
}
