/*
 * Takes Json through parsing, changing and dumping, and checks that order and numbers come out as
 * they went in. Error cases compare line and column, both counted from 1. The last test feeds in
 * damaged text, where a ParseError is a fair answer but whatever is accepted must survive another
 * trip through text.
 */
#include "engine/Core/Json.h"

#include "tests/engine/Core/Damage.h"

using namespace Engine;

TEST(Json, KeepsOrderAndExactNumbersThroughTextAndBack) {
    const std::string text =
        R"({"z":1,"a":[true,null,-9223372036854775808,18446744073709551615,0.1,1.0,1.5E+300],"t":"\"中\\\n","e":{},"l":[]})";
    const Json json = Json::Parse(text);
    EXPECT_EQ(json.Dump(), text);
    EXPECT_EQ(Json::Parse(json.Dump(true)), json);
    const Json::Array& list = json.Find("a")->Elements();
    EXPECT_EQ(list[3].As<uint64_t>(), UINT64_MAX);
    // UINT64_MAX does not fit into int64_t, and As gives nothing rather than a wrapped number. In
    // the same way 1.0 passes as the integer 1, while 0.1 and true do not.
    EXPECT_EQ(list[3].As<int64_t>(), std::nullopt);
    EXPECT_EQ(list[5].As<int32_t>(), 1);
    EXPECT_EQ(list[4].As<int32_t>(), std::nullopt);
    EXPECT_EQ(list[0].As<int32_t>(), std::nullopt);
    EXPECT_EQ(json.Find("t")->As<std::string>(), "\"中\\\n");
    // The parser's own arithmetic would be off in the last digit here.
    EXPECT_EQ(Json::Parse("1.7976931348623157e308").As<double>(), 1.7976931348623157e308);
    // Widened to double first, the float would print as 0.10000000149011612.
    EXPECT_EQ(Json(0.1f).Dump(), "0.1");
}

TEST(Json, ObjectsStayOrderedWhileTheyChange) {
    Json json;
    for (int i = 0; i < 40; ++i) json[std::to_string(i)] = i;
    for (int i = 0; i < 40; i += 2) EXPECT_TRUE(json.Members().Erase(std::to_string(i)));
    EXPECT_FALSE(json.Members().Erase("0"));
    // Key 5 still exists and keeps its place with a new value; key 0 was erased and so goes to the
    // end.
    json["5"] = "new";
    json["0"] = "last";
    // The copy must share nothing with its source: the change to key 1 on the next line may not
    // show in it.
    const Json copy = json;
    json["1"] = 0;
    std::string keys;
    for (const auto& [key, value] : copy.Members()) keys += key + " ";
    EXPECT_EQ(keys, "1 3 5 7 9 11 13 15 17 19 21 23 25 27 29 31 33 35 37 39 0 ");
    EXPECT_EQ(copy.Find("39")->As<int>(), 39);
    EXPECT_EQ(copy.Find("1")->As<int>(), 1);
}

TEST(Json, ErrorsNameTheirPlace) {
    const std::tuple<std::string, int, int> cases[] = {
        {"{\"a\": 1,\n \"a\": 2}", 2, 4},
        {"[1,\n2,\n x]", 3, 2},
        {"", 1, 1},
        {"1 2", 1, 3},
        {std::string(200, '['), 1, Json::MaxDepth + 1},
        {"{\"a\" 1}", 1, 6},
        {"\"\xFF\"", 1, 2},
        {"[1", 1, 3},
    };
    for (const auto& [text, line, column] : cases) {
        try {
            Json::Parse(text);
            // Reached only when Parse accepts the text, which fails the case.
            ADD_FAILURE() << text;
        } catch (const ParseError& error) {
            EXPECT_EQ(error.Line, line) << text << "\n" << error.what();
            EXPECT_NEAR(error.Column, column, 1) << text << "\n" << error.what();
        }
    }
}

TEST(Json, DamagedTextIsRefusedOrRead) {
    ReadDamaged<ParseError>(R"({"name":"a\u4e2d\n","list":[1,-2.5e3,true,null,{"deep":[[[]]]}],"z":{"a":"b"}})",
                            [](const std::string& text) {
                                const Json json = Json::Parse(text);
                                // The inner check catches a ParseError from the second Parse.
                                // Without it ReadDamaged would swallow the error as a normal
                                // refusal and hide that Dump wrote unreadable text.
                                EXPECT_NO_THROW(EXPECT_EQ(Json::Parse(json.Dump()), json)) << text;
                            });
}
