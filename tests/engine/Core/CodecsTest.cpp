/*
 * Checks hashes and Base64 against known values, compression by going there and back, and the zip
 * reader on archives built in memory. Damaged input is tried as well: it has to end in the
 * expected exception or an empty result.
 */
#include "engine/Core/Codecs.h"

#include <sstream>

#include "engine/Core/Zip.h"
#include "tests/engine/Core/Damage.h"
#include "tests/engine/Core/MakeZip.h"

using namespace Engine;

TEST(Codecs, AgreeWithPublishedValues) {
    EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Md5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(Hex(HmacSha256("Jefe", "what do ya want for nothing?")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    // Covers each length of padding. The bytes FB FF split into the six-bit values 62, 63 and 60,
    // which brings in both special characters: "+/8=".
    const std::pair<const char*, const char*> cases[] = {{"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
                                                         {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFB\xFF", "+/8="}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    // Wrong lengths, padding in the wrong place and foreign characters are refused as a whole,
    // without a partial result.
    for (const char* bad : {"Zg=", "Zg", "Z===", "Zg=a", "=Zg=", "Z!==", "Zm=9"})
        EXPECT_EQ(FromBase64(bad), std::nullopt) << bad;
}

TEST(Codecs, CompressionComesBackWithinItsLimit) {
    std::string text;
    for (int i = 0; i < 20000; ++i) text += std::to_string(i * i);
    for (const std::string& bytes : {std::string(), std::string("a"), text, std::string(16384, 'x')}) {
        EXPECT_EQ(ZlibDecompress(ZlibCompress(bytes)), bytes);
        EXPECT_EQ(GzipDecompress(GzipCompress(bytes)), bytes);
    }
    EXPECT_TRUE(GzipCompress("a").starts_with("\x1F\x8B\x08"));
    // The limit is one byte below the real size, so this must throw rather than return a shortened
    // text.
    EXPECT_THROW(ZlibDecompress(ZlibCompress(std::string(1000000, 'x')), 999999), std::runtime_error);
    const std::string good = GzipCompress("some text, some text, some text");
    // Every cut has to be noticed, even one that takes only the last byte of the closing checksum
    // and length.
    for (size_t length = 0; length < good.size(); ++length)
        EXPECT_THROW(GzipDecompress(good.substr(0, length)), std::runtime_error) << length;
    ReadDamaged<std::runtime_error>(good, [](const std::string& bytes) { GzipDecompress(bytes); });
}

TEST(Zip, StoredFilesAreReadInPlace) {
    const std::string bytes =
        MakeZip({{"assets/a.txt", "first"}, {"assets/中.bin", std::string(3000, '\0')}, {"empty", ""}});
    std::istringstream archive(bytes);
    const std::vector<ZipEntry> entries = ReadZipDirectory(archive);
    ASSERT_EQ(entries.size(), 3u);
    EXPECT_EQ(entries[1].Name, "assets/中.bin");
    // Works because the file is stored uncompressed: its bytes stand in the archive as they are,
    // from the located offset on.
    EXPECT_EQ(bytes.substr(LocateZipData(archive, entries[0]), entries[0].Size), "first");
    EXPECT_EQ(ReadZipEntry(archive, entries[1]), std::string(3000, '\0'));
    EXPECT_EQ(ReadZipEntry(archive, entries[2]), "");

    ReadDamaged<ZipError>(MakeZip({{"a", "first"}, {"bb", "second"}}), [](const std::string& damaged) {
        std::istringstream stream(damaged);
        // The contents are dropped; what counts is how reading each entry ends.
        for (const ZipEntry& entry : ReadZipDirectory(stream)) ReadZipEntry(stream, entry);
    });
}
