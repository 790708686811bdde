/*
 * Checks the program's own protobuf messages against Google's runtime, which serves as the
 * reference. Random content is encoded by the reference, decoded by the messages here and compared
 * as bytes, as JSON and after merging. Further tests fix what comparing valid content can't show:
 * presence, deep copies, omitted secrets, unknown fields and the refusal of damaged or excessive
 * input. The small helpers bring both sides into the same form, so that results can be compared
 * directly.
 */
#include <google/protobuf/text_format.h>
#include <google/protobuf/util/json_util.h>

#include <boost/json/parse.hpp>

#include "engine/Core/Codecs.h"
#include "game/Tables/Messages/ID.h"
#include "game/Tables/Messages/KeptReflection.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CLogin.h"
#include "game/Tables/Messages/TestM.h"
#include "game/Tables/Messages/TestMsgReflection.h"
#include "tests/game/Tables/Messages/StandardRuntime.h"

namespace {

using Bytes = std::vector<uint8_t>;

// Expects two digits and one separator per byte, hence the step of 3: "0A 05" becomes 10 and 5. An
// empty text gives no bytes.
Bytes FromHex(std::string_view text) {
    Bytes bytes;
    for (size_t i = 0; i + 1 < text.size(); i += 3)
        bytes.push_back(static_cast<uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    return bytes;
}

Bytes Encode(const Msg::Message& message) {
    Bytes bytes;
    message.WriteTo(bytes);
    return bytes;
}

Bytes Encode(const google::protobuf::Message& message) {
    const std::string text = message.SerializeAsString();
    return Bytes(text.begin(), text.end());
}

// Damaged bytes give false here, whereas MergeFrom on the other side throws.
bool Decode(google::protobuf::Message& message, const Bytes& bytes) {
    return message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size()));
}

// The name must be that of a known type, as the result of Find is used unchecked. Damaged bytes
// end in a DecodeError.
std::shared_ptr<Msg::Message> Decoded(std::string_view name, const Bytes& bytes) {
    auto message = Msg::MsgReflection::Descriptor().Find(name)->Create();
    message->MergeFrom(bytes);
    return message;
}

boost::json::value Json(const google::protobuf::Message& message) {
    google::protobuf::util::JsonPrintOptions options;
    // Without this the printer turns field names into lowerCamelCase, and they would no longer
    // match those of ToString.
    options.preserve_proto_field_names = true;
    std::string text;
    EXPECT_TRUE(google::protobuf::util::MessageToJsonString(message, &text, options).ok());
    // Parsed values are compared rather than text, so spacing and the order of keys make no
    // difference.
    return boost::json::parse(text);
}

}  // namespace

TEST(Message, SchemasAreThoseOfThePeers) {
    // They change with any name, number or type. Saved accounts are read by both.
    EXPECT_EQ(Engine::Md5(Msg::MsgReflection::Descriptor().Serialized), "0cfc492c53b73dae0d52605ee7298740");
    EXPECT_EQ(Engine::Md5(Msg::KeptReflection::Descriptor().Serialized), "1eed43c2a8cc13967dbb38cfa2ff6cc0");
    EXPECT_EQ(Engine::Md5(TestMsgReflection::Descriptor().Serialized), "950fb673365d78cc5915f2a2f1fbbf89");
}

TEST(Message, EveryTypeTravelsToTheStandardRuntimeAndBack) {
    StandardRuntime standard;
    // The fixed seed makes a failure repeatable.
    std::mt19937 random(1);
    const auto& types = Msg::MsgReflection::Descriptor().Messages();
    ASSERT_FALSE(types.empty());
    for (const Msg::MessageDescriptor* type : types) {
        SCOPED_TRACE(type->Name);
        for (int round = 0; round < 4; ++round) {
            const auto theirs = standard.Create(type->Name);
            standard.Fill(*theirs, random);
            const Bytes bytes = Encode(*theirs);
            const auto ours = Decoded(type->Name, bytes);
            ASSERT_EQ(Encode(*ours), bytes);
            ASSERT_EQ(boost::json::parse(ours->ToString()), Json(*theirs));

            const auto copy = ours->Clone();
            ASSERT_TRUE(copy->Equals(*ours));
            ASSERT_EQ(copy->GetHashCode(), ours->GetHashCode());

            // Merging means the same as reading one encoding after the other.
            const auto more = standard.Create(type->Name);
            standard.Fill(*more, random);
            // Changes theirs in place, so the comparisons with the first content have to come
            // before. The same addition then reaches copy as a message and ours as bytes, and both
            // must end up like the reference.
            theirs->MergeFrom(*more);
            copy->MergeFrom(*Decoded(type->Name, Encode(*more)));
            ours->MergeFrom(Encode(*more));
            ASSERT_EQ(Encode(*copy), Encode(*theirs));
            ASSERT_EQ(Encode(*ours), Encode(*theirs));
            ASSERT_TRUE(copy->Equals(*ours));
        }
    }
}

TEST(Message, KnownEncodings) {
    struct Example {
        // Other is a second encoding of the same content, which must decode to an equal message.
        // Where it is null, Hex is simply decoded again.
        const char *Type, *Content, *Hex, *Other = nullptr;
    };
    const Example examples[] = {
#include "tests/game/Tables/Messages/ByteExamples.inc"
    };
    StandardRuntime standard;
    for (const Example& example : examples) {
        SCOPED_TRACE(std::string(example.Type) + " " + example.Hex);
        const auto content = standard.Create(example.Type);
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(example.Content, content.get()));
        const Bytes bytes = FromHex(example.Hex);
        EXPECT_EQ(Encode(*content), bytes);
        const auto message = Decoded(example.Type, bytes);
        EXPECT_EQ(Encode(*message), bytes);
        EXPECT_EQ(boost::json::parse(message->ToString()), Json(*content));
        EXPECT_TRUE(Decoded(example.Type, FromHex(example.Other ? example.Other : example.Hex))->Equals(*message));
    }
}

TEST(Message, FieldsKeepTheirPresence) {
    Msg::S2CLogin login;
    EXPECT_EQ(login.CalculateSize(), 0);
    EXPECT_EQ(login.LastServerId(), nullptr);
    login.SetSid(0);
    login.SetUserName("");
    // Fields that were set are written even with the values 0 and "": 0A 00 is field 1 with length
    // 0, 10 00 is field 2 with value 0.
    EXPECT_EQ(Encode(login), FromHex("0A 00 10 00"));
    // Equals and the hash look at the values of such fields, not at their presence, though the
    // encodings differ.
    EXPECT_TRUE(login.Equals(Msg::S2CLogin()));
    EXPECT_EQ(login.GetHashCode(), Msg::S2CLogin().GetHashCode());

    login.SetSid(7);
    login.ClearUserName();
    EXPECT_FALSE(login.HasUserName());
    EXPECT_TRUE(login.HasSid());
    login.ClearSid();
    EXPECT_EQ(login.Sid(), 0);

    login.SetInfo(std::make_shared<Msg::IdentityInfo>());
    EXPECT_EQ(Encode(login), FromHex("2A 00"));
    // For a nested message presence does count: an empty one differs from none. Setting null
    // removes it again.
    EXPECT_FALSE(login.Equals(Msg::S2CLogin()));
    login.SetInfo(nullptr);
    EXPECT_EQ(login.CalculateSize(), 0);
}

TEST(Message, CopiesShareNothingWithTheOriginal) {
    Msg::S2CLogin login;
    login.RoleList().push_back(std::make_shared<Msg::RoleServer>());
    login.SetInfo(std::make_shared<Msg::IdentityInfo>());
    // Lists and nested messages are held by shared_ptr, so a plain member-wise copy would let the
    // changes below show up in both.
    const Msg::S2CLogin copy = login;
    login.RoleList()[0]->SetName("anna");
    login.Info()->SetNumber("1");
    EXPECT_FALSE(copy.RoleList()[0]->HasName());
    EXPECT_FALSE(copy.Info()->HasNumber());
}

TEST(Message, ANullInAListIsReported) {
    Msg::S2CLogin login;
    login.RoleList().push_back(nullptr);
    // The list itself accepts the null; it is reported only when the message is written or
    // printed.
    EXPECT_THROW(Encode(login), std::logic_error);
    EXPECT_THROW(login.ToString(), std::logic_error);
}

TEST(Message, LogsLeaveOutSecretsAtEveryLevel) {
    Msg::S2CLogin login;
    login.SetUserName("anna");
    login.SetSid(5);
    login.SetServerTime(1ull << 60);
    login.SetLastServerId(std::make_shared<Msg::ServerInfoProto>());
    login.LastServerId()->SetHost("h");
    // The names apply to nested messages too, so the server appears as {} with its host left out.
    // The 64-bit time is in quotes, as JSON readers that use doubles would lose digits.
    EXPECT_EQ(login.ToString({"Sid", "Host"}),
              R"({"UserName":"anna","LastServerId":{},"ServerTime":"1152921504606846976"})");
}

TEST(Message, UnknownFieldsAreKeptAndDamagedBytesRefusedWhole) {
    // A field 13, a known field of another kind, a field 1 that is known, and an old-style group.
    const Bytes strange = FromHex("68 05 10 07 0A 01 61 12 01 62 73 08 01 74");
    Msg::S2CLogin login;
    login.MergeFrom(strange);
    // Known fields come first in the order of their numbers, then the unknown ones as they
    // arrived. 12 01 62 is among these, because field 2 is a number and here comes with a length.
    EXPECT_EQ(Encode(login), FromHex("0A 01 61 10 07 68 05 12 01 62 73 08 01 74"));
    Msg::S2CLogin known = login;
    EXPECT_TRUE(known.Equals(login));
    known.MergeFrom(FromHex("68 06"));
    EXPECT_FALSE(known.Equals(login));

    const Bytes before = Encode(login);
    // Each case begins with a valid 10 08, which would set Sid to 8 if bytes were applied as they
    // are read. Behind it come, for instance, a length past the end, field number 0, an undefined
    // wire type, a group left open and a number longer than ten bytes.
    for (const char* damaged : {"10 08 0A 05 61", "10 08 00 01", "10 08 0E", "10 08 2A 02 0A 05", "10 08 73 08 01",
                                "10 08 10 FF FF FF FF FF FF FF FF FF FF 01", "10 08 69 01 02", "10 08 74"}) {
        EXPECT_THROW(login.MergeFrom(FromHex(damaged)), Msg::DecodeError) << damaged;
        EXPECT_EQ(Encode(login), before);
    }
}

TEST(Message, GreedyBytesAreRefusedEarly) {
    Msg::S2CGetHeroes heroes;
    Bytes empties;
    // Two bytes are enough for an empty list entry that takes far more memory once decoded, so the
    // number of entries has to be bounded.
    for (int i = 0; i < 1'000'000; ++i) empties.insert(empties.end(), {0x0A, 0x00});
    EXPECT_THROW(heroes.MergeFrom(empties), Msg::DecodeError);
    // Each 0x73 opens another group, 100,000 deep. Nesting needs a limit, or reading it
    // recursively could exhaust the stack.
    EXPECT_THROW(heroes.MergeFrom(Bytes(100'000, 0x73)), Msg::DecodeError);  // groups within groups
}

TEST(Message, DamagedFramesAreJudgedLikeTheStandardRuntimeDoes) {
    StandardRuntime standard;
    std::mt19937 random(2);
    const auto& types = Msg::MsgReflection::Descriptor().Messages();
    int refused = 0;
    for (int i = 0; i < 100'000; ++i) {
        const std::string_view name = types[random() % types.size()]->Name;
        const auto message = standard.Create(name);
        standard.Fill(*message, random, 1);
        Bytes bytes = Encode(*message);
        for (size_t changes = 1 + random() % 3; changes > 0; --changes) {
            // The place may lie just behind the last byte. That also avoids a division by zero
            // when the bytes are empty.
            const size_t place = random() % (bytes.size() + 1);
            switch (random() % 4) {
                case 0: bytes.resize(place); break;
                case 1:
                    bytes.insert(bytes.begin() + static_cast<std::ptrdiff_t>(place), 1 + random() % 12, random());
                    break;
                case 2:
                    bytes.insert(bytes.end(), bytes.begin() + static_cast<std::ptrdiff_t>(place), bytes.end());
                    break;
                default:
                    if (place < bytes.size()) bytes[place] = static_cast<uint8_t>(random());
            }
        }
        SCOPED_TRACE(std::string(name) + " " + testing::PrintToString(bytes));
        message->Clear();
        // The verdict of the reference decides what is expected below: an accepted frame must be
        // good, a refused one must not.
        const bool good = Decode(*message, bytes);
        refused += !good;
        const auto ours = Msg::MsgReflection::Descriptor().Find(name)->Create();
        try {
            ours->MergeFrom(bytes);
            ASSERT_TRUE(good);
            const Bytes theirs = Encode(*message);
            // Our encoding is read back by the reference before comparing, so only a difference in
            // content counts, not one in how the bytes are arranged.
            ASSERT_TRUE(Decode(*message, Encode(*ours)));
            ASSERT_EQ(Encode(*message), theirs);
        } catch (const Msg::DecodeError&) {
            ASSERT_FALSE(good);
        }
    }
    // Both outcomes must be frequent, or the comparison would say little about one of them.
    EXPECT_GT(refused, 20'000);
    EXPECT_LT(refused, 80'000);
}

TEST(Message, IdsHaveAPrintedNameAndFindTheirMessage) {
    const Engine::EnumNames& names = EnumNamesOf(Msg::ID());
    const std::pair<Msg::ID, const char*> cases[] = {{Msg::ID::Msg_S2CLogin, "MsgS2Clogin"},
                                                     {Msg::ID::Msg_C2SGetAllServers, "MsgC2SgetAllServers"},
                                                     {Msg::ID::Msg_C2SGet3V3Info, "MsgC2Sget3V3Info"},
                                                     {Msg::ID(600), ""}};
    for (const auto& [id, name] : cases) EXPECT_EQ(names.Name(int64_t(id)), name);
    EXPECT_EQ(names.Value("Msg_S2CPickUpEquip"), 577);
}

TEST(Message, WithoutPresenceOnlyValuesTravel) {
    TestM message;
    message.SetName("First");
    message.SetAge(30);
    message.SetHeight(18);
    // 0A 05 introduces the five letters of the name, 10 1E is the age 30, and 18 12 the height 18.
    EXPECT_EQ(Encode(message), FromHex("0A 05 46 69 72 73 74 10 1E 18 12"));
    EXPECT_EQ(message.ToString(), R"({"name":"First","age":30,"height":18})");
    message.SetName("");
    message.SetHeight(0);
    message.SetAge(-1);
    // The empty name and the height 0 are not written at all. A negative age is extended to 64
    // bits, which takes ten bytes.
    EXPECT_EQ(Encode(message), FromHex("10 FF FF FF FF FF FF FF FF FF 01"));
}
