/*
 * Runs the config table reader against small JSON files that each test writes for itself. Write
 * puts a file into the test's own folder and drops what was loaded, so the next lookup reads it
 * afresh. The tests then compare both the rows and the log, since damaged input shows up only
 * there. Log empties what it returns, so each check covers just the calls since the previous one.
 */
#include "game/Tables/Config/DataConfig.h"

#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "tests/game/Tables/Config/TableFixture.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

TEST_F(TableTest, DamagedRowsAreReportedAndLeftOut) {
    Write("ParamDataConfig", R"([
{"id": 1, "param": "one"},
{"id": 2, "param": [2]},
{"id": 3, "param": "three",},
{"id": 4,
  "title": "goes on",
  "param": "four"},
{"id": 5, "parm": "five"},
null,
{"param": "no id"},
{"id": 1, "param": "one again"},
{"id": 6, "param": "cut off)");
    const auto& table = DataConfig::Get<ParamDataConfig>();
    EXPECT_THAT(Log(),
                ElementsAre(HasSubstr("ParamDataConfig.json:3: param: "), HasSubstr("ParamDataConfig.json:4: "),
                            HasSubstr("ParamDataConfig.json:8: parm: "), HasSubstr("参数 移除掉一条空的不合法的配置"),
                            HasSubstr("ParamDataConfig.json:10: id: "), HasSubstr("ParamDataConfig.json:12: ")));
    ASSERT_EQ(table.values.size(), 3u);
    EXPECT_EQ(table.Find(4)->param, "four");
    EXPECT_EQ(table.Find(1)->param, "one again");
    // A second Get gives the table already loaded, not a new one.
    EXPECT_EQ(&DataConfig::Get<ParamDataConfig>(), &table);
    EXPECT_EQ(DataConfig::GetConfig<ParamConfig>(4), table.Find(4));
}

TEST_F(TableTest, RowsMayShareDefaultsAndLieInSeveralFiles) {
    Write("ParamDataConfig/More", R"({"id": 3})");
    Write("ParamDataConfig", R"([
{"defaults": {"param": "shared", "title": "a", "id": "none"}},
{"id": 1},
{"id": 2, "param": "own"}
])");
    EXPECT_EQ(ParamConfig::Get(1), "shared");
    EXPECT_EQ(ParamConfig::Get(2), "own");
    // Defaults reach only the rows of their own file, so row 3 from the subfolder has an empty
    // param.
    EXPECT_EQ(ParamConfig::Get(3), "");
    // The unusable default id is reported once, while the default param beside it still applies.
    EXPECT_THAT(Log(), ElementsAre(HasSubstr("ParamDataConfig.json:2: id: ")));
}

TEST_F(TableTest, MissesAndMissingFilesAreLoggedAndGiveNoRow) {
    EXPECT_EQ(DataConfig::GetConfig<ParamConfig>(7), nullptr);
    EXPECT_THAT(Log(), ElementsAre(HasSubstr("加载配置失败: DataConfig/ParamDataConfig.asset"),
                                   HasSubstr("配置错误: Config table ParamConfig no exist [7]")));
    // Passing false silences the miss. The failed load isn't logged again either, and id 0 is a
    // silent miss even without the flag.
    EXPECT_EQ(DataConfig::GetConfig<ParamConfig>(7, false), nullptr);
    EXPECT_EQ(DataConfig::GetConfig<ParamConfig>(0), nullptr);
    EXPECT_THAT(Log(), ElementsAre());
}

TEST_F(TableTest, ParametersAreReadInManyForms) {
    Write("ParamDataConfig", R"([
{"id": 1, "param": "12a"},
{"id": 2, "param": "3:5::x"},
{"id": 3, "param": "3:2,4:1,x:5"},
{"id": 4, "param": "1.5, 2"},
{"id": 5, "param": ""}
])");
    EXPECT_EQ(ParamConfig::GetInt(1), 0);
    EXPECT_EQ(ParamConfig::Get(1), "12a");
    // Four parts give three numbers here, whereas ParseInt below yields one for each part.
    EXPECT_THAT(*ParamConfig::NewGetInt(2, ':'), ElementsAre(3, 5, 0));
    EXPECT_EQ(ParamConfig::NewGetMap(3), (SerializationConfigBase::IntMap{{3, 2}, {4, 1}}));
    EXPECT_THAT(Log(), ElementsAre("Parse failure: x, 5"));
    EXPECT_THAT(*ParamConfig::GetFloatList(4, ','), ElementsAre(1.5f, 2.0f));
    // An empty param gives an empty list, but a missing row gives nullopt.
    EXPECT_THAT(*ParamConfig::NewGetInt(5, ':'), ElementsAre());
    EXPECT_EQ(ParamConfig::NewGetInt(9, ':'), std::nullopt);
    EXPECT_EQ(ParamConfig::Get(9), "");
    EXPECT_THROW(ParamConfig::GetLimitlessBossMaxHp(), std::runtime_error);

    EXPECT_THAT(DataConfig::ParseInt("1:x::3"), ElementsAre(1, 0, 0, 3));
    EXPECT_THAT(DataConfig::ParseIntList("", ','), ElementsAre(0));
    EXPECT_THAT(DataConfig::ParseStringList("a,,b"), ElementsAre("a", "", "b"));
}

TEST_F(TableTest, TextsFollowTheLanguage) {
    Write("TextDataConfig", R"([
{"id": 1, "Name": "Hello", "chinese": "你好", "english": "Hello!"},
{"id": 2, "Name": "Hello", "chinese": "later", "english": "later"},
{"id": 3, "Name": "Silent", "chinese": "静"}
])");
    EXPECT_EQ(TextDataConfig::Language("Hello"), "你好");
    ThePlayer->Language = 1;
    EXPECT_EQ(TextDataConfig::Language("Hello"), "Hello!");
    // A row without the English text gives an empty string; only an unknown name or an unsupported
    // language falls back to the name.
    EXPECT_EQ(TextDataConfig::Language("Silent"), "");
    EXPECT_EQ(TextDataConfig::Language("Unknown"), "Unknown");
    ThePlayer->Language = 2;
    EXPECT_EQ(TextDataConfig::Language("Hello"), "Hello");
}
