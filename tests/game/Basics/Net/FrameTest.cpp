/*
 * Pins the bytes of outgoing and incoming frames, whose headers differ, and then checks that
 * logging outgoing ones gives away no secrets. The special value is set beforehand and goes into
 * the frames encoded after it.
 */
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SKeepAlive.h"
#include "game/Tables/Messages/C2SLogin.h"
#include "game/Tables/Messages/S2CFlush.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using testing::HasSubstr;
using testing::Not;

TEST(NetFrame, HasItsBytesInBothDirections) {
    NetDataWrapper::SetSpecial(5);
    const Msg::C2SKeepAlive nothing;
    // Low bytes come first: length, id (2 bytes), number (8), special value (4), then the message.
    // The length leaves out its own 4 bytes, so an empty message gives 2 + 8 + 4 = 14.
    EXPECT_EQ(NetDataWrapper::Encode(26, 258, &nothing),
              (NetBytes{14, 0, 0, 0, 26, 0, 2, 1, 0, 0, 0, 0, 0, 0, 5, 0, 0, 0}));
    Msg::C2SFlush flush;
    flush.SetIsLogin(true);
    EXPECT_EQ(NetDataWrapper::Encode(300, ~uint64_t(0), &flush),
              (NetBytes{16, 0, 0, 0, 0x2C, 1, 255, 255, 255, 255, 255, 255, 255, 255, 5, 0, 0, 0, 8, 1}));
    EXPECT_TRUE(NetDataWrapper::Encode(26, 1, nullptr).empty());

    uint16_t id = 7;
    uint32_t error = 7;
    const auto empty = NetDataWrapper::Decode<Msg::S2CFlush>(NetBytes{27, 0, 0, 0, 0, 0, 0, 0, 0, 0}, id, error);
    ASSERT_TRUE(empty);
    EXPECT_EQ(std::tuple(id, error, empty->HasIsLogin()), std::tuple(27, 0u, false));
    // An error doesn't keep the message from being read.
    const auto refused =
        NetDataWrapper::Decode<Msg::S2CFlush>(NetBytes{0x2C, 1, 9, 9, 9, 9, 0xED, 3, 0, 0, 8, 1}, id, error);
    // Incoming frames have no length: id, 4 bytes that aren't reported, then the error, here 0xED
    // + 3 * 256 = 1005.
    ASSERT_TRUE(refused);
    EXPECT_EQ(std::tuple(id, error, refused->IsLogin()), std::tuple(300, 1005u, true));
    // The lone 8 is a field tag without its value.
    EXPECT_THROW(NetDataWrapper::Decode<Msg::S2CFlush>(NetBytes{25, 0, 0, 0, 0, 0, 0, 0, 0, 0, 8}, id, error),
                 Msg::DecodeError);

    int16_t signedId = 7;
    int32_t signedError = 7;
    // One byte short of the header: no exception, just no message, with 0 in unsigned outputs and
    // -1 in signed ones.
    const NetBytes half(9);
    EXPECT_FALSE(NetDataWrapper::Decode<Msg::S2CFlush>(half, id, error));
    EXPECT_FALSE(NetDataWrapper::Decode<Msg::S2CFlush>(half, signedId, signedError));
    EXPECT_EQ(std::tuple(id, error, signedId, signedError), std::tuple(0, 0u, -1, -1));
    EXPECT_FALSE(NetDataWrapper::DecodeNetID(NetBytes{1, 0}, id));
    EXPECT_TRUE(NetDataWrapper::DecodeNetID(NetBytes{0x2C, 1, 0}, id));
    EXPECT_EQ(id, 300);
}

TEST(NetFrame, LogShowsNeitherPasswordsNorTheSession) {
    LoggedLines lines;
    LogManager::currentLogLevels = LogManager::LogLevel(63);
    NetDataWrapper::SetSpecial(0xDD'DD'DD'DD);  // 221 in each byte
    Msg::C2SLogin login;
    login.SetPassWord("\xDE\xDE");  // 222
    NetDataWrapper::Encode(0, 0, &login);
    const Msg::C2SKeepAlive nothing;
    NetDataWrapper::Encode(26, 258, &nothing);
    std::string log;
    for (const auto& line : lines.Take()) log += line + "\n";
    // Shows that a frame really was dumped; otherwise the checks for absence would pass on an
    // empty log.
    EXPECT_THAT(log, HasSubstr("Bytes[  0( 14 ), 1( 0 ),"));
    for (const char* secret : {"221", "222", "3722304989"}) EXPECT_THAT(log, Not(HasSubstr(secret)));
}
