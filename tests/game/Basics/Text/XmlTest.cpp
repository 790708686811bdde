/*
 * Checks how XML becomes records, keyed tables of text, behaviour trees and the game's data
 * classes, and how sound and damaged parts are told apart. Small documents are parsed from strings
 * or written into the fixture's content folder; the results are flattened to text by Rows and
 * Shape and compared in one go. The data classes keep their tables in static state shared by the
 * whole process, so the last test clears the ones it uses before and after.
 */
#include "game/Basics/Containers/GameDataController.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Text/XmlAddressParser.h"
#include "game/Basics/Text/XmlParser.h"
#include "tests/game/Basics/Text/Everything.h"
#include "tests/game/Basics/Text/TextFixture.h"

using namespace Varnok;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using XmlTest = TextTest;

// Makes one line for each row, as "key: name=value name=value", in the order of the map. Comparing
// this text also checks the order of rows and fields.
template <class K>
std::string Rows(const XmlMap<K>& map) {
    std::string text;
    for (const auto& [key, row] : map) {
        text += Engine::ToText(key) + ":";
        for (const auto& [name, value] : row) text += " " + name + "=" + value;
        text += "\n";
    }
    return text;
}

// A table whose rows are found by name.
struct Officer : Data::LuaData<Officer> {
    static constexpr const char* filename = "Officer";
    int32_t rank = 0;
    ENGINE_RECORD_OF(Officer, LuaDataBase, rank)
};

// Writes a node as its tag, its data and its parameters, followed by the children in brackets. The
// children are written by recursion, so the text shows the whole tree below the node.
std::string Shape(const BehaviorParseNode& node) {
    std::string text = Engine::ToText(node.Tag) + node.ActionData;
    for (const auto& [name, value] : node.Parameters) text += " " + name + "=" + value;
    if (node.Children.empty()) return text;
    text += "(";
    for (const auto& child : node.Children) text += Shape(*child) + ",";
    // Turns the comma after the last child into the closing bracket.
    text.back() = ')';
    return text;
}

}  // namespace

TEST_F(XmlTest, RecordsAndListsOfThemReadBack) {
    XmlAddressParser::SaveXml(Path("one.xml"), Everything::Sample(), "root");
    Everything::ExpectSample(XmlAddressParser::LoadFileXml<Everything>(Path("one.xml")).value());

    std::vector<Everything> list{Everything::Sample(), Everything()};
    // A different Id in the second record shows that the rows keep their order and aren't mixed
    // up.
    list[1].Id = 8;
    XmlAddressParser::SaveXmlList(Path("many.xml"), list, "root", "item");
    const auto read = XmlAddressParser::LoadFileXmlList<Everything>(Path("many.xml")).value();
    ASSERT_EQ(read.size(), 2u);
    Everything::ExpectSample(read[0]);
    EXPECT_EQ(read[1].Id, 8);
    EXPECT_THAT(m_log.Take(), IsEmpty());
}

TEST_F(XmlTest, DamagedRecordsKeepWhatIsSound) {
    Everything all = Everything::Sample();
    // Names are matched by case, so name leaves Name alone. Real can't be read and falls to 0,
    // which gives the single log line. The empty Ids clears the list, and the empty Small is
    // accepted silently.
    XmlAddressParser::LoadXml("<r><Id>12</Id><name>x</name><Real>fast</Real><Time>8</Time><Ids/><Small/></r>", all);
    EXPECT_EQ(all.Id, 12);
    EXPECT_EQ(all.Name, Everything::Sample().Name);
    EXPECT_EQ(all.Real, 0);
    EXPECT_EQ(all.Time, Season::Autumn);
    EXPECT_THAT(all.Ids, IsEmpty());
    EXPECT_EQ(m_log.Take().size(), 1u);
    XmlAddressParser::LoadXml("<r><Id>13</Id>", all);
    // The document isn't closed, so it is refused as a whole and 13 never reaches the record.
    EXPECT_EQ(all.Id, 12);
    EXPECT_EQ(m_log.Take().size(), 1u);
    EXPECT_FALSE(XmlAddressParser::LoadFileXml<Everything>(Path("none.xml")));
    // The three old entries must go even though the new list is damaged, and its sound first row
    // isn't kept either.
    std::vector<Everything> list(3);
    XmlAddressParser::LoadXmlList("<t><r><Id>1</Id></r><r><Id>one</Id></r></t>", list);
    EXPECT_THAT(list, IsEmpty());
}

TEST_F(XmlTest, TablesKeepTheFirstOfEachKeyAndField) {
    // The first element of a row is its key, whatever it is called. The rows hold, in turn: a
    // value with spaces and a bare suffix, nothing, a repeated field, a repeated key, and the key
    // 0.
    const char* table = R"~(<t><r><id>7</id><Cost_i> 5 </Cost_i><_i/></r><r/><r><k>1</k><A>x</A><A>y</A><A_s>z</A_s></r>
                            <r><id>7</id></r><r><id>0</id><B>b</B></r></t>)~";
    const Engine::Xml xml = Engine::Xml::Parse(table);
    XmlMap<int32_t> map;
    XmlAddressParser::FillMap(xml, map);
    EXPECT_EQ(Rows(map), "7: Cost_i=5 _i=\n1: A=x A_s=z\n0: B=b\n");
    EXPECT_THAT(m_log.Take(),
                ElementsAre(HasSubstr("Empty row in row NO.2 of "), HasSubstr("Key A already exist, index 2 of "),
                            HasSubstr("Key 7 already exist, in ")));
    // XmlParser cuts the two-character suffix from names: Cost_i becomes Cost, but _i alone stays.
    // A_s becomes A, which the row already has, so it is dropped and logged.
    EXPECT_EQ(Rows(XmlParser::LoadIntMap(xml, "table")), "7: Cost=5 _i=\n1: A=x\n0: B=b\n");
    EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("Key A_s already exist, index 3 of ")));
    // With string keys the suffixes stay, so A and A_s don't collide. The row with the key 0 is
    // left out.
    EXPECT_EQ(Rows(XmlParser::LoadStringMap(xml)), "7: Cost_i=5 _i=\n1: A=x A_s=z\n");
    m_log.Take();

    Write("Bad.xml", "<t><r><id>1</id></r><r><id>x</id></r><r><id>2</id></r></t>");
    EXPECT_FALSE(XmlAddressParser::FillAddressMap("Bad.xml", map));
    // Reading stops at the key x. Row 1 from before it stays in the map, row 2 is not reached, and
    // the rows of the earlier fill are gone.
    EXPECT_EQ(Rows(map), "1:\n");
    EXPECT_FALSE(XmlAddressParser::FillAddressMap("Missing.xml", map));
    EXPECT_THAT(m_log.Take(), testing::Contains(HasSubstr("Missing.xml")));
}

TEST_F(XmlTest, BehaviourTreesAreReadNodeByNode) {
    // The first row is sound but for its root node; the others are wrong in one way each: empty,
    // three children instead of two, Tree with a capital, and the key 3 again.
    const Engine::Xml xml = Engine::Xml::Parse(
        R"~(<trees><row><id>3</id><tree><Selector>text<condition key=" near "/><action> Attack </action>
            <root><wait>2</wait></root></Selector><action>unread</action></tree></row>
            <row/><row><id>4</id><tree/><tree/></row><row><id>5</id><Tree><wait/></Tree></row>
            <row><id>3</id><tree><wait/></tree></row></trees>)~");
    const auto trees = XmlParser::LoadBehaviorMap(xml, "trees");
    ASSERT_EQ(trees.size(), 1u);
    // Under tree the first node is taken, so the second action is missing. The text inside
    // Selector is ignored, and the unknown tag root is logged but still read as a Root with its
    // child.
    EXPECT_EQ(Shape(*trees.at(3)), "Root(Selector(Condition key=near,ActionAttack,Root(Wait2)))");
    EXPECT_THAT(m_log.Take(),
                ElementsAre(HasSubstr("The Unknown Node <root>"), HasSubstr("Behavior empty row in row NO.2 of trees"),
                            HasSubstr("Behavior row is not equal 2 in row NO.3 of trees"),
                            HasSubstr("Behavior Key 5 Tag Tree is not tree, in trees."),
                            HasSubstr("Behavior Key 3 already exist, in trees.")));
}

TEST_F(XmlTest, EngineDataIsReadOnceWhenItIsAskedFor) {
    Write(
        "SpineAnimData.xml",
        "<t><r><id>2</id><scale>1.5</scale><offset>1,2,3</offset><elements>0:7,1:8</elements><Scale>9</Scale></r></t>");
    Write("SpineElementData.xml", "<t><r><id>7</id><loop>yes</loop><endTime>x</endTime><name>run</name></r></t>");
    // Tables that another test has read would otherwise be used in place of the files just
    // written.
    Data::SpineAnimData::ClearData();
    Data::SpineElementData::ClearData();
    Data::TimeData::ClearData();
    const Data::SpineAnimData* animation = Data::SpineAnimData::GetSpineAnimData(2);
    ASSERT_TRUE(animation);
    EXPECT_EQ(animation->id, 2);
    // Scale with a capital is another name and doesn't replace the 1.5.
    EXPECT_EQ(animation->scale, 1.5f);
    EXPECT_EQ(animation->offset, Engine::Vector3(1, 2, 3));
    // Animation 2 maps key 0 to element 7, which is looked up in the second table. That row
    // survives its unreadable endTime.
    EXPECT_EQ(Data::SpineAnimData::GetSpineElementData(2, 0)->name, "run");
    m_log.Take();
    EXPECT_FALSE(Data::SpineAnimData::GetSpineElementData(5, 1));
    EXPECT_THAT(m_log.Take(), ElementsAre(HasSubstr("SpineAnim Data id 5 is not exist."),
                                          HasSubstr("SpineAnim Data id 5 is not contains key 1.")));
    EXPECT_FALSE(Data::TimeData::GetData());
    m_log.Take();
    // The file is missing, and the first call has already noted that. This one logs just the
    // missing id, so the file isn't tried again.
    EXPECT_FALSE(Data::TimeData::GetData());
    EXPECT_THAT(m_log.Take(), ElementsAre(HasSubstr("Time Data id 0 is not exist.")));

    std::filesystem::create_directories(m_folder / "Data");
    Write("Data/Officer.xml", "<t><r><k>Ann</k><rank>3</rank></r><r><k/><rank>4</rank></r></t>");
    // The row without a key is skipped.
    EXPECT_EQ(Officer::DataMap().size(), 1u);
    EXPECT_EQ(Officer::DataMap().at("Ann").name + Engine::ToText(Officer::DataMap().at("Ann").rank), "Ann3");

    // A bulk load reads again, one table in each frame.
    Write("AuthorData.xml", "<t><r><id>0</id><dorvikImage>a.png</dorvikImage></r></t>");
    std::vector<std::string> story;
    Data::GameDataController::Initialize(
        &Engine::Routines::Host(),
        [&](int done, int all) { story.push_back(std::to_string(done) + "/" + std::to_string(all)); },
        [&] { story.push_back("finished"); });
    // The first table is read within Initialize itself, while the final callback waits for the
    // next frame.
    EXPECT_THAT(story, ElementsAre("1/1"));
    Frames(1);
    EXPECT_THAT(story, ElementsAre("1/1", "finished"));
    EXPECT_EQ(Data::AuthorData::GetData()->dorvikImage, "a.png");
    for (auto clear : {Data::SpineAnimData::ClearData, Data::SpineElementData::ClearData, Data::TimeData::ClearData,
                       Data::AuthorData::ClearData})
        clear();
}
