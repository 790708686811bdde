/*
 * Pins down how values become text and how text written by people or by the game is read back:
 * single values, vectors, maps, lists, clocks and types found by name. The tests hold a
 * LoggedLines while they parse, because what is logged belongs to the contract as much as the
 * result does. Take hands over the lines so far and empties the log, so the order of parsing and
 * taking matters. The parsing functions differ in what they trim, drop, replace or refuse, and the
 * expectations record those differences.
 */
#include "game/Basics/Text/StringConverter.h"

#include "game/Basics/Text/TypeUtils.h"
#include "tests/game/Basics/Text/Everything.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Writes the pairs in the order in which the map yields them, so that one comparison covers keys,
// values and order. The brackets make stray spaces visible.
template <class K, class V>
std::string Entries(const OrderedMap<K, V>& map) {
    std::string text;
    for (const auto& [key, value] : map) text += "[" + ToText(key) + "=" + ToText(value) + "]";
    return text;
}

}  // namespace

TEST(StringConverterTest, EveryKindOfValueReadsBack) {
    LoggedLines log{LoggedLines::All};
    const Everything written = Everything::Sample();
    Everything read;
    // Goes through the fields by reflection, so a field added to Everything is covered here
    // without a change to the loop.
    for (const Field& field : Everything::Fields().All())
        StringConverter::ParseValue(StringConverter::PackValue(field.ValueType(), field.In(&written)),
                                    field.ValueType(), field.In(&read));
    Everything::ExpectSample(read);
    EXPECT_EQ(StringConverter::PackValue(written.Points), "(1,2,3);(4,5,6)");
    // Channels from 0 to 1 are written as 0 to 255.
    EXPECT_EQ(StringConverter::PackValue(Colour{1, 0, 0, 1}), "(255,0,0,255)");
    EXPECT_THAT(log.Take(), IsEmpty());
}

TEST(StringConverterTest, ReadsWhatPeopleWrite) {
    LoggedLines log{LoggedLines::All};
    // The second argument only picks T; its value is ignored.
    const auto value = []<class T>(const char* text, T) { return StringConverter::ParseValue<T>(text); };
    // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
    EXPECT_EQ(value("2.5", 0), 2);
    EXPECT_EQ(value("3.5", 0), 4);
    EXPECT_EQ(value(" +1e3 ", 0), 1000);
    // Commas are accepted here as they part groups of three digits. 1,2,3 is refused as a number
    // further down.
    EXPECT_EQ(value("1,234,567", 0), 1234567);
    EXPECT_EQ(value(" TRUE ", false), true);
    EXPECT_EQ(value("no", true), false);
    EXPECT_EQ(value("2", Season()), Season::Summer);
    EXPECT_EQ(value("Autumn", Season()), Season::Autumn);
    EXPECT_EQ(StringConverter::ParseEnum<Season>("Autumn"), Season::Autumn);
    // ParseEnum goes by names alone and answers a number with the default, whereas ParseValue
    // takes both.
    EXPECT_EQ(StringConverter::ParseEnum<Season>("2"), Season());
    EXPECT_EQ(value("2024/1/2 3:04", DateTime()), DateTime(2024, 1, 2, 3, 4));
    EXPECT_EQ(value("((1,2))", Vector2()), Vector2(1, 2));
    EXPECT_EQ(value("1,2", Vector2Int()), Vector2Int(1, 2));
    EXPECT_THAT(*value(" 1, 2 ,3 ", std::vector<int>()), ElementsAre(1, 2, 3));
    EXPECT_EQ(value("(1,2);(3,4)", std::vector<Vector2>())->size(), 2u);
    EXPECT_THAT(log.Take(), IsEmpty());
}

TEST(StringConverterTest, DamagedValuesAreLoggedAndAnsweredWithDefaults) {
    LoggedLines log{LoggedLines::All};
    // Tries both overloads, the one that returns an optional and the one that writes through a
    // pointer. Each has to fail and log one line, which makes two, and the target must hold the
    // default.
    const auto refused = [&]<class T>(const char* text, T) {
        T kept{};
        return !StringConverter::ParseValue<T>(text) && !StringConverter::ParseValue(text, TypeOf<T>(), &kept)
               && kept == T() && log.Take().size() == 2;
    };
    EXPECT_TRUE(refused("300", uint8_t()));
    EXPECT_TRUE(refused("-1", uint64_t()));
    // One more than the largest int64_t.
    EXPECT_TRUE(refused("9223372036854775808", int64_t()));
    EXPECT_TRUE(refused("1,2,3", 0));
    EXPECT_TRUE(refused("nan", 0));
    EXPECT_TRUE(refused("on", false));
    EXPECT_TRUE(refused("Winter", Season()));
    EXPECT_TRUE(refused("2024-02-30", DateTime()));
    // 01 and 1 are the same int key. Here a repeated key spoils the whole map, while
    // ParseMapIntInt leaves out just the repeated entry.
    EXPECT_TRUE(refused("1:2,01:3", OrderedMap<int, int>()));

    EXPECT_FALSE(StringConverter::ParseValue<float>(""));
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("解析数据失败: float > 空字符串")));
    EXPECT_FALSE(StringConverter::ParseValue<int>("七天"));
    // The length counts characters: 七天 has two, though it takes six bytes in UTF-8.
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("解析数据失败: int > 七天, string length : 2")));

    // The vector family tells what it could read.
    EXPECT_EQ(StringConverter::ParseValue<Vector2>("(1,a)"), Vector2(1, 0));
    // The outer brackets are already gone when the message is made.
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("Parse Vector2 error: 1,a ")));
    Colour colour;
    EXPECT_FALSE(StringConverter::ParseColor("255,0,0,x", colour));
    // A single bad channel clears the whole colour, even though the first three could be read.
    EXPECT_EQ(colour, (Colour{0, 0, 0, 0}));
    Vector2 flat;
    // ParseVector2 doesn't skip the leading space, and what it may log about that is dropped by
    // the next Take.
    EXPECT_FALSE(StringConverter::ParseVector2(" (1,2)", flat));
    log.Take();
    EXPECT_FALSE(StringConverter::ParseVector2("(1,2,3)", flat));
    EXPECT_THAT(log.Take(), IsEmpty());
}

TEST(StringConverterTest, MapsKeepTheirOrderAndLeaveOutWhatIsBroken) {
    LoggedLines log{LoggedLines::All};
    // ParseMap doesn't trim, so the first key is " a " with both spaces. The empty piece is
    // skipped without a log line but still counts, which puts b at index 2. Of the two sound
    // entries for c, the first stays.
    EXPECT_EQ(Entries(StringConverter::ParseMap(" a : 1,,b,c:1:2,c:3,c:4")), "[ a = 1][c=3]");
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("KeyValuePair are not match: b, index 2 of  a"),
                                        HasSubstr("match: c:1:2, index 3"), HasSubstr("Key c already exist, index 5")));
    // x and y aren't numbers, and 04 repeats the key 4: three entries dropped, three lines logged.
    EXPECT_EQ(Entries(StringConverter::ParseMapIntInt("4:2,x:3,1:y,04:5,3:1")), "[4=2][3=1]");
    EXPECT_EQ(log.Take().size(), 3u);
    EXPECT_EQ(Entries(StringConverter::ParseMapStringFloat("a|1.5;b|-", '|', ';')), "[a=1.5]");
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("Parse failure: -")));
    // The vectors contain commas themselves, so the entries have to be parted by something else.
    EXPECT_EQ(Entries(StringConverter::ParseMapAny<int, Vector2>("3:(1,2);1:(3,4)", ':', ';')), "[3=(1,2)][1=(3,4)]");
    EXPECT_EQ(StringConverter::PackMap(StringConverter::ParseMapIntString("1:a,0:b")), "1:a,0:b");
}

TEST(StringConverterTest, ListsDifferInWhatTheyDrop) {
    LoggedLines log{LoggedLines::All};
    const auto number = [](std::string_view text) { return *StringConverter::ParseValue<int>(text); };
    // The piece with a space is trimmed to an empty entry and kept, while the piece without a
    // character is dropped.
    EXPECT_THAT(StringConverter::ParseList(" a , ,,b "), ElementsAre("a", "", "b"));
    EXPECT_THAT(StringConverter::ParseList("  "), IsEmpty());
    EXPECT_THAT(StringConverter::ParseList<int>("1, ,2,", number, ','), ElementsAre(1, 2));
    // With a string as separator, what follows the last one is not read, so 3 is lost. This suits
    // PackList, which puts a separator after each item, the last included.
    EXPECT_THAT(StringConverter::ParseList<int>("1|2|3", number, "|"), ElementsAre(1, 2));
    EXPECT_THAT(log.Take(), IsEmpty());
    // The blank piece and x keep their places as 0, each with a line in the log.
    EXPECT_THAT(StringConverter::ParseListAny<int>(" 1, ,x,2"), ElementsAre(1, 0, 0, 2));
    EXPECT_EQ(log.Take().size(), 2u);
    EXPECT_THAT((StringConverter::ParseListContainer<int, std::vector<int>>("1,2;;3", number, ',', ';')),
                ElementsAre(ElementsAre(1, 2), ElementsAre(3)));

    const std::vector<std::string> words{"a", "b"};
    const auto same = [](std::string_view text) { return std::string(text); };
    EXPECT_EQ(StringConverter::PackList(words, same, "##"), "a##b##");
    EXPECT_EQ(StringConverter::ParseList<std::string>("a##b##", same, "##"), words);
    // Unlike ParseList, Split returns the empty piece after the last separator.
    EXPECT_THAT(StringConverter::Split("a##b##", "##"), ElementsAre("a", "b", ""));
}

TEST(StringConverterTest, ClocksCountWholeSecondsWithinTheirRange) {
    // Seconds are cut, not rounded: 5.7 shows 00:05. The clock stops at 99:00, which is 5940
    // seconds, so 5941 shows the same. Infinity counts as zero.
    const std::pair<float, const char*> minutes[] = {
        {0.9f, "00:00"}, {5.7f, "00:05"}, {60, "01:00"},    {599, "09:59"},
        {5940, "99:00"}, {5941, "99:00"}, {1e20f, "99:00"}, {std::numeric_limits<float>::infinity(), "00:00"}};
    for (const auto& [seconds, text] : minutes) EXPECT_EQ(StringConverter::PackTimeByMinute(seconds), text) << seconds;
    EXPECT_EQ(StringConverter::PackTimeBySecond(9), "09");
    EXPECT_EQ(StringConverter::PackTimeBySecond(150), "99");
    EXPECT_EQ(StringConverter::PackTimeByUnit(-3), "0");
    EXPECT_EQ(StringConverter::Format(Vector2(1, 2.5f)), "(1.0000,2.5000)");
}

TEST(TypeUtilsTest, ValuesBecomeTheTypeThatANameStandsFor) {
    LoggedLines log{LoggedLines::All};
    EXPECT_EQ(TypeUtils::ConvertType("5", TypeUtils::ParseType("Int")), Value(5));
    EXPECT_EQ(TypeUtils::ConvertType(2.5f, TypeUtils::ParseType("long")), Value(int64_t(2)));
    EXPECT_EQ(TypeUtils::ConvertType("(1,2)", TypeUtils::ParseType("vector2")), Value(Vector2(1, 2)));
    // An enum comes back as its number in a plain int, here 8 for Autumn.
    EXPECT_EQ(TypeUtils::ConvertType("Autumn", &TypeOf<Season>()), Value(8));
    // Unlike ParseValue, which answers with nothing, ConvertType throws when the text doesn't fit
    // the type.
    EXPECT_THROW(TypeUtils::ConvertType("five", TypeUtils::ParseType("int")), std::runtime_error);
    log.Take();
    EXPECT_EQ(TypeUtils::ParseType("decimals"), nullptr);
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("TypeUtils parse type exception: decimals")));
}
