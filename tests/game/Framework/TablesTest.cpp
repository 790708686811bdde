/*
 * Tests tables and resource packs in the forms in which they are stored. NiceTable is written as
 * bytes and as separated text, read back, and fed with input that is cut off or damaged.
 * ResourcesPack is built from named contents, loaded from disk and exported again. Refused input
 * shows up as a null or false result, and for text the records read before the error stay in the
 * table.
 */
#include <fstream>
#include <sstream>

#include "engine/Core/Codecs.h"
#include "engine/Files/Files.h"
#include "game/Framework/Tables/ResourcesPack.h"
#include "tests/engine/Core/Damage.h"

using Logic::NiceTable;

namespace {

// Two records with an awkward text each, the larger key first.
std::unique_ptr<NiceTable> Heroes() {
    auto table = std::make_unique<NiceTable>();
    table->mTableIndex = "T";
    EXPECT_TRUE(table->SetField("NAME", FIELD_TYPE::FIELD_STRING, 1));
    // The fields may be given in any order, but as long as position 0 is missing the description
    // is not complete.
    EXPECT_FALSE(table->GetField()->Ready());
    EXPECT_TRUE(table->SetField("ID", "INT", 0));
    EXPECT_TRUE(table->SetField("POWER", "DOUBLE", 2));
    // The key given here is also the value of the ID column, so it need not be set.
    table->CreateRecord(8)->set("NAME", "a,\"b\"\r\nc");
    table->CreateRecord(7)->set("NAME", "\"");
    table->GetRecord(8)->set("POWER", 0.1);
    return table;
}

class PackTest : public testing::Test {
protected:
    PackTest() { std::filesystem::create_directories(m_folder); }
    ~PackTest() override { std::filesystem::remove_all(m_folder); }
    // The empty last part leaves a separator at the end, so the tests can append a file name
    // directly.
    std::string m_folder = std::filesystem::temp_directory_path() / ("pack" + std::to_string(getpid())) / "";
};

}  // namespace

TEST(NiceTable, ByteFormMatchesFixedBytesAndDamageIsRefused) {
    const auto table = Heroes();
    const std::string schema =
        "0300"
        "01"
        "02004944"
        "0000"
        "04"
        "04004e414d45"
        "0000"
        "20000000"
        "03"
        "0500504f574552"
        "0000";
    const std::string seven =
        "07000000"
        "010022"
        "0000000000000000";
    const std::string eight =
        "08000000"
        "0800612c2262220d0a63"
        "9a9999999999b93f";
    DataBuffer plain, sorted;
    EXPECT_TRUE(plain.saveTable(*table));
    // saveTable keeps the order in which the records were made, 8 before 7. SortSaveData below
    // writes the same records by key, 7 before 8.
    EXPECT_EQ(Engine::Hex(plain.content()),
              "00"
              "010054"
                  + schema + "02000000" + eight + seven);
    EXPECT_TRUE(table->SortSaveData(sorted, false));
    EXPECT_EQ(Engine::Hex(sorted.content()),
              "00"
              "0000"
                  + schema + "02000000" + seven + eight);

    const std::string bytes(plain.content());
    DataBuffer whole(bytes);
    const auto back = whole.restoreTable();
    ASSERT_TRUE(back);
    DataBuffer again;
    EXPECT_TRUE(again.saveTable(*back));
    EXPECT_EQ(again.content(), bytes);
    EXPECT_EQ(back->GetField()->GetCheckCode(), table->GetField()->GetCheckCode());
    // Tries each shorter beginning of the bytes, from none at all to all but the last one. No such
    // beginning may pass for a whole table.
    for (size_t length = 0; length < bytes.size(); ++length) {
        DataBuffer cut(bytes.substr(0, length));
        EXPECT_FALSE(cut.restoreTable()) << length;
    }
    ReadDamaged<std::exception>(bytes, [](const std::string& damaged) { DataBuffer(damaged).restoreTable(); });
}

TEST(NiceTable, RecordsMoveWithTheirKeys) {
    const auto table = Heroes();
    const auto record = table->GetRecord(7);
    // ID is the key column, so setting it moves the record. The text "9" is converted to a number,
    // and the same object is then found under 9 and no longer under 7.
    EXPECT_TRUE(record->set("ID", "9"));
    EXPECT_EQ(table->GetRecord(9), record);
    EXPECT_FALSE(table->GetRecord(7));
    // What the column refuses changes nothing, and what it converts counts.
    EXPECT_FALSE(record->set("ID", true));
    // The fraction is cut off, not rounded: 10.7 gives the key 10.
    EXPECT_TRUE(record->set("ID", 10.7f));
    EXPECT_EQ(table->GetRecord(10), record);
    EXPECT_EQ(table->GetRecordCount(), 2);
}

TEST(NiceTable, TextFormKeepsSeparatorsQuotesAndLineEnds) {
    const auto table = Heroes();
    std::stringstream text;
    EXPECT_TRUE(table->SaveTable(text, TextEncoding::Utf8));
    // A text with a comma, a quote or a line end is put in quotes, and each quote in it is
    // doubled, so a single quote becomes four. POWER was not set for record 7 and stays empty
    // after the last comma.
    EXPECT_EQ(text.str(), "INT,STRING,DOUBLE\r\nID,NAME,POWER\r\n8,\"a,\"\"b\"\"\r\nc\",0.1\r\n7,\"\"\"\",\r\n");
    for (const TextEncoding* encoding : {&TextEncoding::Utf8, &TextEncoding::Unicode, TextEncoding::Find(936)}) {
        std::stringstream file;
        EXPECT_TRUE(table->SaveTable(file, *encoding));
        NiceTable back;
        EXPECT_TRUE(back.LoadTable(file, *encoding));
        EXPECT_EQ(back.GetRecord(8)->getString("NAME"), "a,\"b\"\r\nc");
        EXPECT_EQ(back.GetRecord(8)->getObject("POWER"), Engine::Value(0.1));
    }
    const struct {
        const char* Lines;
        bool Loaded;
        // Counted even when loading fails: in "1,a" followed by a broken line the record with key
        // 1 is kept.
        int Records;
    } cases[] = {
        {"", true, 0},
        {"INT,STRING\nID", false, 0},
        {"INT,NICEDATA\nID,X\n", false, 0},
        {"INT,STRING\nID,X\n1,a\n2", false, 1},             // cut short
        {"INT,STRING\nID,X\n1,a\n2,\"b", false, 1},         // cut within quotes
        {"INT,INT64\nID,X\n1,2\n2,b\n", false, 2},          // no number
        {"INT,BOOL\r1,2\r1,yes,more\r\r,x\r2,0", true, 2},  // too many values, an empty line, a missing key
    };
    for (const auto& [lines, loaded, records] : cases) {
        NiceTable back;
        // The zero bytes at the end stand for unused space in a buffer and must not be read as
        // another line.
        DataBuffer buffer(std::string(lines) + std::string(9, '\0'));
        EXPECT_EQ(back.LoadTable(buffer, TextEncoding::Utf8), loaded) << lines;
        EXPECT_EQ(back.GetRecordCount(), records) << lines;
    }
}

TEST_F(PackTest, ResourcesComeBackAndStayInTheirFolder) {
    EasyGenerateResourcesPack generator(true, false);
    for (const auto& [path, content] :
         {std::pair("b/x.bin", "xyz"), std::pair("A\\Y.txt", "ab"), std::pair("..\\out", "!")}) {
        const auto buffer = std::make_shared<DataBuffer>(64);
        buffer->write(content);
        generator.AppendResourceData(path, buffer);
    }
    std::string error;
    DataBuffer bytes;
    EXPECT_TRUE(generator.GeneratePack(m_folder + "pack", error, bytes));
    // The contents are stored in the order of their paths, not in the order of adding: "..\out",
    // then "a\y.txt", then "b\x.bin".
    EXPECT_EQ(bytes.content().substr(8, 8), std::string_view("\1\0!abxyz", 8));

    ResourcesPack pack;
    ASSERT_TRUE(pack.load(m_folder + "pack"));
    // The generator has stored the path in small letters and with backslashes. loadResource wants
    // exactly this form, while loadResourceEx also accepts "A/Y.txt" and returns the size, 2
    // bytes.
    EXPECT_EQ(pack.loadResource("a\\y.txt")->content(), "ab");
    EXPECT_FALSE(pack.loadResource("A/Y.txt"));
    DataBuffer resource;
    EXPECT_EQ(pack.loadResourceEx("A/Y.txt", resource), 2);
    // Two of three are exported. "..\out" would land beside the target folder and is left out.
    EXPECT_EQ(pack.Export(m_folder + "in/"), 2);
    EXPECT_EQ(Engine::Files::Read(m_folder + "in/b/x.bin"), "xyz");
    EXPECT_FALSE(std::filesystem::exists(m_folder + "out"));

    ReadDamaged<std::exception>(std::string(bytes.content()), [](const std::string& damaged) {
        ResourcesPack damagedPack;
        // Damage may go unnoticed while loading. In that case each path still in the index is read
        // too, so that wrong positions or sizes show up there.
        if (!damagedPack.load("damaged", DataBuffer(damaged))) return;
        for (const auto& path : damagedPack.mResourceIndex.GetAllRecord().Keys()) damagedPack.loadResource(path);
    });
}
