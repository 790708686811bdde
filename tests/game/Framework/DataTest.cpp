/*
 * Tests how values convert, how containers are written to bytes and read back, how records are
 * filled from them, and how names are hashed. A container is first built from plain values, then
 * turned into a byte string by a helper, and that string is either compared as hex text or read
 * into a fresh container. Containers read back are compared by writing them a second time, so no
 * comparison operator is needed. The expected bytes and hashes are literals, so a change of format
 * shows up even if writing and reading still agree with each other.
 */
#include "game/Framework/Data/Data.h"

#include "engine/Core/Codecs.h"
#include "engine/Core/Log.h"
#include "game/Framework/Data/FieldInfo.h"
#include "game/Framework/Data/NiceData.h"
#include "game/Framework/Data/StaticDefine.h"
#include "tests/engine/Core/Damage.h"

namespace {

// A failed write is reported with EXPECT_TRUE, which doesn't stop the test, so the content is
// returned even then.
template <class T>
std::string Written(const T& data) {
    DataBuffer buffer;
    EXPECT_TRUE(data.serialize(buffer));
    return std::string(buffer.content());
}

// Every kind of value, in a map and in an array that lies within it.
std::shared_ptr<NiceData> Everything() {
    auto data = std::make_shared<NiceData>();
    auto list = std::make_shared<ArrayNiceData>();
    // The buffer's text starts with a zero byte, so its length is given as 2; without it the
    // string would end before its first character.
    const Engine::Value values[] = {
        -5,           1.5f,        0.1,       "中文",     true,
        uint8_t(200), int16_t(-2), INT64_MIN, UINT64_MAX, std::make_shared<DataBuffer>(std::string("\0a", 2))};
    // The map gets key0 to key9, the array the indexes 0, 2, up to 18. The odd indexes stay unset,
    // so gaps in an array take part in the round trip too.
    for (int i = 0; i < int(std::size(values)); ++i) {
        data->set("key" + std::to_string(i), values[i]);
        list->set(i * 2, values[i]);
    }
    data->set("list", list);
    auto inner = std::make_shared<NiceData>();
    inner->set("inner", "text");
    data->set("map", inner);
    data->SetIntArray("numbers", {1, 2});
    return data;
}

}  // namespace

TEST(Data, ConvertsEveryKindByValue) {
    // Each row holds one value and what the five conversions make of it. Integers wrap to the
    // narrower type: 4294967295 becomes -1, and 1 << 40 becomes 0 because its low 32 bits are
    // zero. Text that doesn't fit gives 0: "-9000000000" is 0 as int32_t but exact as int64_t.
    // Truth has its own rules: 0.000005f is false although it isn't zero, and "Yes" is true
    // although its number is 0.
    const struct {
        Engine::Value Held;
        int32_t Int;
        float Float;
        bool Bool;
        int64_t Int64;
        const char* Text;
    } cases[] = {
        {{}, 0, 0, false, 0, ""},
        {7, 7, 7, true, 7, "7"},
        {-1, -1, -1, true, -1, "-1"},
        {uint32_t(4294967295), -1, 4294967295.f, true, 4294967295, "4294967295"},
        {int16_t(5), 5, 5, true, 5, "5"},
        {int64_t(1) << 40, 0, 1099511627776.f, true, int64_t(1) << 40, "1099511627776"},
        {UINT64_MAX, -1, 18446744073709551615.f, true, -1, "18446744073709551615"},
        {-2.9f, -2, -2.9f, true, -2, "-2.9"},
        {0.000005f, 0, 0.000005f, false, 0, "5E-06"},
        {-0.5, 0, -0.5f, true, 0, "-0.5"},
        {true, 1, 1, true, 1, "True"},
        {"12", 12, 12, true, 12, "12"},
        {"-9000000000", 0, -9e9f, false, -9000000000, "-9000000000"},
        {"Yes", 0, 0, true, 0, "Yes"},
        {"abc", 0, 0, false, 0, "abc"},
    };
    // The names bind by position, so their order must follow the fields of the struct above.
    for (const auto& [held, number, real, truth, wide, text] : cases) {
        const Data data(held);
        EXPECT_EQ(int32_t(data), number) << text;
        EXPECT_EQ(float(data), real) << text;
        EXPECT_EQ(bool(data), truth) << text;
        EXPECT_EQ(int64_t(data), wide) << text;
        EXPECT_EQ(std::string(data), text);
    }
    // 300 keeps only its low eight bits: 300 - 256 = 44.
    EXPECT_EQ(uint8_t(Data(300)), 44);
    // This number is beyond int64_t, so the text must not be limited to the signed range on its
    // way.
    EXPECT_EQ(uint64_t(Data("18446744073709551615")), UINT64_MAX);
}

// Numbers are written with the low byte first. A map is a two-byte count, then for each entry a
// two-byte key length, the key, a tag byte and the value. For a = 5 that gives 0100, 0100 61, 01,
// 05000000. Text has a two-byte length, a buffer a four-byte one. A container has the tag 0e and a
// second byte, 01 for a map and 02 for an array.
TEST(NiceData, ByteFormsMatchFixedBytes) {
    const auto one = [](const Engine::Value& value) {
        NiceData data;
        data.set("a", value);
        return data;
    };
    auto nested = std::make_shared<NiceData>(one(5));
    auto array = std::make_shared<ArrayNiceData>();
    // Setting index 9 makes ten elements: the count is 0a00, the nine unset ones are a single zero
    // byte each, and the last is 05 01. Array elements carry no keys.
    array->set(9, true);
    const std::pair<NiceData, const char*> cases[] = {
        {{}, "0000"},
        {one(5),
         "0100"
         "010061"
         "01"
         "05000000"},
        {one(uint32_t(4294967295)),
         "0100"
         "010061"
         "01"
         "ffffffff"},
        {one(1.0f),
         "0100"
         "010061"
         "02"
         "0000803f"},
        {one(1.0),
         "0100"
         "010061"
         "03"
         "000000000000f03f"},
        {one("中"),
         "0100"
         "010061"
         "04"
         "0300e4b8ad"},
        {one(true),
         "0100"
         "010061"
         "05"
         "01"},
        {one(uint8_t(200)),
         "0100"
         "010061"
         "06"
         "c8"},
        {one(int16_t(-2)),
         "0100"
         "010061"
         "07"
         "feff"},
        {one(int64_t(-2)),
         "0100"
         "010061"
         "08"
         "feffffffffffffff"},
        {one(std::make_shared<DataBuffer>(std::string("xy"))),
         "0100"
         "010061"
         "0b"
         "020000007879"},
        {one(nested),
         "0100"
         "010061"
         "0e"
         "01"
         "0100"
         "010061"
         "01"
         "05000000"},
        {one(array),
         "0100"
         "010061"
         "0e"
         "02"
         "0a00"
         "000000000000000000"
         "05"
         "01"},
        {one(uint64_t(258)),
         "0100"
         "010061"
         "12"
         "0201000000000000"},
    };
    // int32_t and uint32_t share the tag 01, so the bytes don't tell which one was held. Comparing
    // bytes again after reading still works for both.
    for (const auto& [data, bytes] : cases) {
        EXPECT_EQ(Engine::Hex(Written(data)), bytes);
        DataBuffer buffer(Written(data));
        NiceData back;
        EXPECT_TRUE(back.restore(buffer)) << bytes;
        // Reading must use up exactly what was written; a leftover byte would shift whatever
        // follows in the same buffer.
        EXPECT_TRUE(buffer.end());
        EXPECT_EQ(Engine::Hex(Written(back)), bytes);
    }
    // A uint16_t can't be written. This shows as an exception, not as a false result.
    EXPECT_THROW(Written(one(uint16_t(1))), std::invalid_argument);
}

TEST(NiceData, NestedDataComesBackAndDamagedDataIsRefused) {
    const std::string bytes = Written(*Everything());
    DataBuffer buffer(bytes);
    NiceData back;
    ASSERT_TRUE(back.restore(buffer));
    EXPECT_EQ(Written(back), bytes);
    EXPECT_EQ(back.getNice("map")->getString("inner"), "text");
    std::vector<int32_t> numbers;
    EXPECT_TRUE(back.GetIntArray("numbers", numbers));
    EXPECT_EQ(numbers, (std::vector{1, 2}));

    // Each shorter beginning of the bytes must be refused, the empty one included, since even an
    // empty map needs its two count bytes.
    for (size_t length = 0; length < bytes.size(); ++length) {
        DataBuffer cut(bytes.substr(0, length));
        EXPECT_FALSE(NiceData().restore(cut)) << length;
    }
    // The result is dropped on purpose: changed bytes may still happen to form valid data.
    ReadDamaged<std::exception>(bytes, [](const std::string& damaged) {
        DataBuffer damagedBuffer(damaged);
        NiceData().restore(damagedBuffer);
    });
    // A container in a container, and so on.
    std::string deep = "\1";
    // Each round adds one level: the high byte of the count, an empty key (two zero bytes), 0e 01
    // for a map, and the low byte of the next count. The first low byte comes from the line above.
    // Reading must give up with false before the nesting exhausts the stack.
    for (int i = 0; i < 100000; ++i) deep += std::string("\0\0\0\x0E\1\1", 6);
    DataBuffer deepBuffer(deep);
    EXPECT_FALSE(NiceData().restore(deepBuffer));
    auto circle = std::make_shared<NiceData>();
    // The map holds itself, so writing it would never end without a limit.
    circle->set("self", circle);
    DataBuffer endless;
    EXPECT_FALSE(circle->serialize(endless));
    // Breaks the cycle of shared pointers, which would otherwise keep the map alive for good.
    circle->clear();
}

TEST(NiceData, ExactAndConvertingReads) {
    NiceData data;
    data.set("a", 5);
    // Setting an empty value changes nothing: the 5 is still there below.
    data.set("a", Engine::Value());
    float real = 1;
    int32_t number = 0;
    // An exact read fails on another type and sets the output to 0, overwriting the 1 it held.
    // getFloat converts instead.
    EXPECT_FALSE(data.get("a", real));
    EXPECT_EQ(real, 0);
    EXPECT_TRUE(data.get("a", number));
    EXPECT_EQ(number, 5);
    EXPECT_EQ(data.getFloat("a"), 5);
    // Unlike an empty Engine::Value, an empty Data is stored: the key stays, with nothing in it.
    data.set("a", Data());
    EXPECT_TRUE(data.Contains("a"));
    EXPECT_TRUE(data.getObject("a").IsNone());
    EXPECT_EQ(data.getInt("missing"), 0);

    ArrayNiceData array;
    // Index 10 gives a size of 11. The keys "x" and "-1" aren't indexes and leave that size alone,
    // while "10" as text reaches the same element as the number.
    array.set(10, 1);
    array.set("x", 1);
    array.set("-1", 1);
    EXPECT_EQ(array.size(), 11);
    EXPECT_EQ(array.getInt("10"), 1);
}

TEST(NiceData, TakesAndFillsTheFieldsOfARecord) {
    struct Reward {
        int32_t Id = 0;
        std::string Name;
        std::vector<int32_t> Others;
        ENGINE_RECORD(Reward, Id, Name, Others)
    };
    NiceData data;
    EXPECT_TRUE(data.FullData(Reward{5, "five", {1}}));
    // Only Id and Name are taken over; the vector isn't.
    EXPECT_EQ(data.Count(), 2);
    // The stored value no longer fits the int32_t field, so Id keeps its 1 while Name is still
    // replaced.
    data.set("Id", "not a number");
    // The record is filled in place inside the value, which is why the results are read through
    // TryGet.
    const Engine::Value target = Reward{1, "one", {}};
    EXPECT_TRUE(data.RestoreToTarget(target));
    EXPECT_EQ(target.TryGet<Reward>()->Id, 1);
    EXPECT_EQ(target.TryGet<Reward>()->Name, "five");
}

TEST(StaticDefine, HashesNamesAsPeersDo) {
    EXPECT_EQ(StaticDefine::StringID("abc"), 283535541);
    EXPECT_EQ(StaticDefine::StringID("RQ_RequestMeshInfo"), 715147274);
    EXPECT_EQ(StaticDefine::StringID("CSC_TransferActorPacket"), 1570172983);
    EXPECT_EQ(StaticDefine::StringID(""), 0);
    // A name this long gives 0, the same as an empty one.
    EXPECT_EQ(StaticDefine::StringID(std::string(1041, 'a')), 0);
}
