/*
 * Checks the text form of Lua tables in both directions: built tables are written and parsed
 * again, damaged texts are parsed, and other C++ values become tables through the converter. A
 * string is written as s, three digits for its length in bytes and then the raw text, so braces
 * and commas inside it need no escaping. Numbers stand bare.
 */
#include "game/Basics/Text/LuaTable.h"

#include "engine/Core/Random.h"
#include "game/Basics/Text/StringConverter.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Person {
    int32_t id = 7;
    std::string name = "abc";
    bool on = true;
    Engine::Vector2 place;
    std::vector<int32_t> items{4, 5};
    ENGINE_RECORD(Person, id, name, on, place, items)
};

template <class T>
std::string Converted(const T& value) {
    LuaTableRef table;
    return StringConverter::ParseLuaTable(value, table) ? table->ToString() : "none";
}

}  // namespace

TEST(LuaTableTest, TablesReadBackWhateverTheirTextsHold) {
    LoggedLines log{LoggedLines::All};
    const auto inner = std::make_shared<LuaTable>();
    inner->Add("", "x,y}={");
    LuaTable table;
    table.Add("名字", "两字");
    table.Add(2.5f, 5);
    table.Add("sub", inner);
    table.Set("on", true);
    const std::string text = table.ToString();
    // 名字 takes six bytes in UTF-8, hence s006. The key 2.5 is written as 2, and the empty key as
    // s000.
    EXPECT_EQ(text, "{s006名字=s006两字,2=5,s003sub={s000=s006x,y}={},s002on=True}");

    LuaTableRef read;
    ASSERT_TRUE(StringConverter::ParseLuaTable("  " + text + "\n", read));
    // Plain values come back as strings, so 5 is now s0015: length 1, then the 5. The key 2 is
    // still a number.
    EXPECT_EQ(read->ToString(), "{s006名字=s006两字,2=s0015,s003sub={s000=s006x,y}={},s002on=s004True}");
    EXPECT_FALSE(read->IsKeyString("2"));
    EXPECT_EQ(read->GetLuaTable("sub")->Get("").As<std::string>(), "x,y}={");
    EXPECT_THAT(log.Take(), testing::IsEmpty());

    // Too long for its three digits: cut before the character that doesn't fit.
    LuaTable large;
    // 998 bytes and the three of 字 make 1001, while three digits reach 999. A cut at 999 would
    // split the character.
    std::string most(998, 'a');
    large.Add(1, most.append("字"));
    ASSERT_TRUE(StringConverter::ParseLuaTable(large.ToString(), read));
    EXPECT_EQ(read->Get("1").As<std::string>(), std::string(998, 'a'));
    EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("LuaTable encode overflow: ")));
}

TEST(LuaTableTest, DamagedTextsDoNoHarm) {
    LoggedLines log{LoggedLines::All};
    LuaTableRef read;
    // After a refusal read must be null as well, whatever the parser had built by then.
    for (const char* text : {"", "{a=1", "{s00x=1}", "{s-01=1}", "{1=2,1=3}", "{s999a=1}"})
        EXPECT_FALSE(StringConverter::ParseLuaTable(text, read) || read) << text;
    std::string deep;
    // Nesting this deep has to be refused before a recursive reader runs out of stack.
    for (int i = 0; i < 100000; ++i) deep += "{1=";
    EXPECT_FALSE(StringConverter::ParseLuaTable(deep += "}", read));
    ASSERT_TRUE(StringConverter::ParseLuaTable("{1=2,oops}", read));
    EXPECT_EQ(read->Count(), 1);

    const std::string sound = "{s004name=s003abc,1=5,s003sub={s001x=s001y,2={3=4}}}";
    Engine::Random random(1);
    for (int i = 0; i < 2000; ++i) {
        std::string damaged = sound;
        // Position 0 is spared, so the text still opens with a brace and the parser gets past its
        // first character. The result isn't checked, because a damaged text may still be valid.
        for (int hits = random.Int(1, 4); hits > 0; --hits)
            damaged[static_cast<size_t>(random.Int(1, static_cast<int>(sound.size()) - 1))] =
                "{}=,s019x"[random.Int(9)];
        StringConverter::ParseLuaTable(damaged, read);
    }
}

TEST(LuaTableTest, OtherValuesBecomeTables) {
    // Fields are keyed by their position from 1. The vector place is left out, and its number 4
    // stays unused.
    EXPECT_EQ(Converted(Person()), "{1=7,2=s003abc,3=True,5={1=4,2=5}}");
    EXPECT_EQ(Converted(std::vector<uint8_t>{1, 0}), "{1=1,2=0}");
    EXPECT_EQ(Converted(Engine::OrderedMap<int32_t, std::string>{{5, "a"}}), "{5=s001a}");
    // A bool in a map becomes 1, but True in a record.
    EXPECT_EQ(Converted(Engine::OrderedMap<std::string, bool>{{"5", true}}), "{s0015=1}");
    EXPECT_EQ(Converted(5), "none");
}
