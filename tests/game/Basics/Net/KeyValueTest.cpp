/*
 * Tests messages made of keys and values, from single values up to real sockets. Two tests work on
 * data alone: they turn values into JSON or bytes and back. Those with KeyValueTest run a loopback
 * server whose callbacks fill m_texts under m_lock, while the test drives frames and compares the
 * texts that were sent or the callbacks that ran. TcpWorkerTest plays the peer of a NetTCPWorker
 * by hand, so that it can cut the byte stream at awkward places.
 */
#include "engine/Net/LoopbackServer.h"
#include "game/Basics/Net/KeyValue/NetCacheSendManager.h"
#include "game/Basics/Net/KeyValue/NetDataReceiveManager.h"
#include "game/Basics/Net/KeyValue/NetObject.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Basics/Net/NetTCPWorker.h"
#include "tests/engine/Net/RawPeer.h"
#include "tests/game/Basics/Net/NetFixture.h"

using namespace Varnok;
using testing::ElementsAre;

namespace {

// A server that keeps the texts which it gets, and a client connected to it.
class KeyValueTest : public NetTest {
protected:
    KeyValueTest() {
        NetConnectorManager::RegisterConnectorElement("Text", NetConnectType::WebSocket, {0, 50000});
        NetConnectorManager::Connect("Text", {"127.0.0.1:" + std::to_string(m_server.Port()), false});
        EXPECT_TRUE(Until([] { return NetConnectorManager::IsConnected("Text"); }));
        // The client may see the connection before the Opened callback has stored the peer, and
        // SendText needs that number, so both sides are awaited.
        EXPECT_TRUE(Until([&] { return m_peer != 0; }));
    }
    // Waits for at least count texts and then takes all that are there, so that a surplus one
    // shows up in the comparison too. The clock moves 1 ms per frame here, ten times the default,
    // because cached and delayed messages wait for their time. After a timeout the result is
    // empty.
    std::vector<std::string> Arrived(size_t count) {
        std::vector<std::string> texts;
        EXPECT_TRUE(Until(
            [&] {
                std::lock_guard guard(m_lock);
                if (m_texts.size() < count) return false;
                texts.swap(m_texts);
                return true;
            },
            0.001));
        return texts;
    }

    std::mutex m_lock;
    std::vector<std::string> m_texts;
    // Declared after the lock and the texts, so it is destroyed before them and its callbacks find
    // them alive. A message that isn't text is kept as the word "bytes", which equals none of the
    // expected texts.
    Engine::LoopbackServer m_server{{.Opened = [this](int peer, auto&) { m_peer = peer; },
                                     .Received =
                                         [this](int, std::string text, bool isText) {
                                             std::lock_guard guard(m_lock);
                                             m_texts.push_back(isText ? text : "bytes");
                                         }}};
    std::atomic<int> m_peer = 0;
};

class StoryReceiver : public NetDataBaseReceiver {
public:
    // Static because AddReceiver is given just the type, which leaves the test no instance to ask.
    // The test empties it with std::exchange at each check.
    static inline std::vector<std::string> Story;

private:
    void RegisterCallback() override {
        AddJsonCallback("hit", 9001, [](const NetReceiveData& data) {
            Story.push_back(data.Json());
            return true;
        });
        // Get throws if the key is missing, so a message without "None" plays the callback that
        // fails.
        AddJsonCallback("broken", 9002, [](const NetReceiveData& data) { return data.Get<int32_t>("None") > 0; });
        AddByteCallback("bytes", 7, [](NetBytesView bytes) {
            Story.push_back(std::to_string(bytes.size()) + " bytes");
            return true;
        });
    }
};

}  // namespace

TEST(NetSendData, KeepsTheKindsOfItsValues) {
    // Keys and values alternate. A null value and a value under an empty key are left out, and so
    // is a null inside a list: {1, nullptr, "x"} becomes [1,"x"]. An empty list stays, as [].
    NetSendData data({"Int",   7,
                      "Large", ~uint64_t(0),
                      "Yes",   true,
                      "Float", 0.1f,
                      "Text",  "a\"b",
                      "None",  nullptr,
                      "",      1,
                      "Place", Engine::Vector3(1, 2.5f, -3),
                      "Inner", NetSendData({"A", int8_t(-1)}),
                      "List",  NetSendData::List(std::vector<Engine::Value>{1, nullptr, "x"}),
                      "Empty", NetSendData::List(std::vector<int>())});
    data.AddNetID(1000);
    EXPECT_EQ(data.Json(), R"json({"Int":7,"Large":18446744073709551615,"Yes":true,"Float":0.1,"Text":"a\"b",)json"
                           R"json("Place":"(1.00, 2.50, -3.00)","Inner":{"A":-1},"List":[1,"x"],"Empty":[],)json"
                           R"json("ID":1000})json");
    EXPECT_THROW(data.AddNetID(1000), std::invalid_argument);  // it can be sent once
    // Three items leave a key without its value.
    EXPECT_THROW(NetSendData({"A", 1, "lonely"}), std::invalid_argument);

    const NetReceiveData received(data.Json());
    EXPECT_EQ(received.NetID(), 1000);
    EXPECT_EQ(received.Get<Engine::Vector3>("Place"), Engine::Vector3(1, 2.5f, -3));
    EXPECT_EQ(received.Get<std::string>("Text"), "a\"b");
    int32_t none = 5;
    // A failed TryGet still writes to its target: none goes from 5 to 0.
    EXPECT_FALSE(received.TryGet("None", none));
    EXPECT_EQ(none, 0);
    EXPECT_THROW(received.Get<int32_t>("None"), std::out_of_range);
    // GetFloat reads a whole number as thousandths: 1500 / 1000 = 1.5.
    EXPECT_FLOAT_EQ(NetReceiveData(R"({"ID":1,"F":1500})").GetFloat("F"), 1.5f);
}

TEST(NetObject, CodesValuesAtACursor) {
    struct Case {
        const NetObject& Coder;
        Engine::Value Value;
        NetBytes Bytes;
    };
    // Numbers have their lowest byte first: -2 in 16 bits is 0xFFFE and gives FE FF, 1.0f is
    // 0x3F800000 and gives 00 00 80 3F. Text has a 16-bit length in front, so "abc" gives 3, 0 and
    // its letters. A none takes no bytes at all.
    const Case cases[] = {
        {NetBool::Instance, true, {1}},
        {NetInt8::Instance, int8_t(-1), {255}},
        {NetInt16::Instance, int16_t(-2), {0xFE, 0xFF}},
        {NetUInt32::Instance, uint32_t(1), {1, 0, 0, 0}},
        {NetInt64::Instance, int64_t(-1), {255, 255, 255, 255, 255, 255, 255, 255}},
        {NetFloat::Instance, 1.0f, {0, 0, 0x80, 0x3F}},
        {NetString::Instance, "abc", {3, 0, 'a', 'b', 'c'}},
        {NetString::Instance, "", {0, 0}},
        {NetNone::Instance, {}, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(Engine::ToText(c.Coder.NetType()));
        EXPECT_EQ(c.Coder.Encode(c.Value), c.Bytes);
        // The byte in front shows that decoding starts at index and not at 0, and that it leaves
        // index just behind the value.
        NetBytes padded = {9};
        padded.insert(padded.end(), c.Bytes.begin(), c.Bytes.end());
        int32_t index = 1;
        EXPECT_EQ(c.Coder.Decode(padded, index), c.Value);
        EXPECT_EQ(index, static_cast<int32_t>(padded.size()));
        // With its last byte gone a value must make Decode throw and leave index where it was. A
        // none has no byte to lose, so it is skipped.
        if (c.Bytes.empty()) continue;
        padded.pop_back();
        index = 1;
        EXPECT_THROW(c.Coder.Decode(padded, index), std::out_of_range);
        EXPECT_EQ(index, 1);
    }
    // Tables and JSON travel as text, so NetString can make their bytes. Decoding and encoding
    // again must give the same bytes, and a text of length 0 decodes to none.
    for (const NetObject* coder : std::initializer_list<const NetObject*>{&NetLuaTable::Instance, &NetJson::Instance}) {
        const std::string text = coder == &NetJson::Instance ? R"([{"Id":1,"N":2}])" : "{1=s0012}";
        const NetBytes bytes = NetString::Instance.Encode(text);
        int32_t index = 0;
        EXPECT_EQ(coder->Encode(coder->Decode(bytes, index)), bytes);
        EXPECT_EQ(index, static_cast<int32_t>(bytes.size()));
        index = 0;
        EXPECT_TRUE(coder->Decode(NetBytes{0, 0}, index).IsNone());
    }
    EXPECT_EQ(NetInt16::Instance.Encode(7), (NetBytes{7, 0}));
    // A plain int is accepted as long as it fits: 7 does, but 70000 is above 32767, the largest
    // signed 16-bit number.
    EXPECT_THROW(NetInt16::Instance.Encode(70000), Engine::ValueTypeError);
}

TEST_F(KeyValueTest, MessagesOfOnePeriodLeaveTogether) {
    const auto object = Engine::SceneObject::Create("Sender");
    object->AddComponent<NetCacheSendManager>();
    Pass(0.5);  // the first period begins with an empty queue
    const auto message = [](int number) {
        return std::make_shared<NetSendData>(std::vector<Engine::Value>{"N", number});
    };
    // The calls come as 3002, 3001, 3000, 3000 but the texts leave as 3000, 3001, 3002, with both
    // messages for 3000 in one Cache. The one queued with true is wrapped differently: its own
    // number becomes ReceiveID and the outer ID is 2000.
    NetCacheSendManager::CacheSend("inform", 3002, message(1), true);
    NetCacheSendManager::CacheSend("second", 3001, message(2), false, false);
    NetCacheSendManager::CacheSend("first", 3000, message(3));
    NetCacheSendManager::CacheSend("first", 3000, message(4));
    EXPECT_THAT(Arrived(3), ElementsAre(R"({"Cache":[{"N":3},{"N":4}],"ID":3000})", R"({"Cache":[{"N":2}],"ID":3001})",
                                        R"({"Cache":[{"N":1}],"ReceiveID":3002,"ID":2000})"));
    // The pause doesn't hold back ImmediateSend.
    NetCacheSendManager::PauseOn();
    NetCacheSendManager::ImmediateSend("first", 3000, message(5));
    EXPECT_THAT(Arrived(1), ElementsAre(R"({"Cache":[{"N":5}],"ID":3000})"));

    // The same 1, 2, 3 land in different fields. SendDevourHit begins with UniqueID; DelaySendHit
    // has its delay first, then ClassifyID and VerifyID, and its 3 ends up in the list
    // HitUniqueIDs.
    NetworkMessageManager::SendDevourHit(1, 2, 3, {3, 5, 8});
    NetworkMessageManager::DelaySendHit(0.01f, 1, 2, 3, {1, 2, 3});
    EXPECT_THAT(Arrived(2), ElementsAre(R"({"UniqueID":1,"ClassifyID":2,"VerifyID":3,"TargetIDs":"3,5,8","ID":9002})",
                                        R"json({"ClassifyID":1,"VerifyID":2,"HitUniqueIDs":[3],)json"
                                        R"json("HitPositions":["(1.00, 2.00, 3.00)"],"ID":9001})json"));
}

TEST_F(KeyValueTest, WhatCantBeReadIsDroppedAlone) {
    const auto manager = Engine::SceneObject::Create("Data")->AddComponent<NetDataReceiveManager>();
    NetDataReceiveManager::AddReceiver<StoryReceiver>();
    // In the list just the entries with N 1 and 3 have an ID with a callback: the second has no
    // ID, and StoryReceiver registers nothing for 10000. 9002 makes its callback throw. The last
    // text shows that none of this stops what comes later, so three entries reach Story.
    for (const char* text : {R"([{"ID":9001,"N":1},{"N":2},{"ID":10000},{"ID":9001,"N":3}])", "nonsense", "{}",
                             R"({"ID":9002})", R"({"ID":9001,"N":4})"})
        m_server.SendText(m_peer, text);
    EXPECT_TRUE(Until([] { return StoryReceiver::Story.size() == 3; }));
    EXPECT_THAT(std::exchange(StoryReceiver::Story, {}),
                ElementsAre(R"({"ID":9001,"N":1})", R"({"ID":9001,"N":3})", R"({"ID":9001,"N":4})"));
    // Three bytes are too few for a message and are dropped. The five are taken as number 7, and
    // the callback gets them all, the number included.
    NetDataReceiveManager::AddNetBytes({7, 0, 0});
    NetDataReceiveManager::AddNetBytes({7, 0, 0, 0, 1});
    manager->HandleNetBytes();
    EXPECT_THAT(std::exchange(StoryReceiver::Story, {}), ElementsAre("5 bytes"));
}

// A peer that does what the test writes, with plain sockets.
class TcpWorkerTest : public NetTest {
protected:
    TcpWorkerTest() { listen(m_port.Socket, 1); }
    ~TcpWorkerTest() override { close(m_peer); }
    // accept blocks until the worker's connection has come in, and the old socket is closed after
    // that. On the first call the old value is -1, for which close merely reports an error.
    void Accept() {
        m_worker.Connect("127.0.0.1", m_port.Number());
        close(std::exchange(m_peer, accept(m_port.Socket, nullptr, nullptr)));
    }
    // MSG_NOSIGNAL keeps a write to a connection that the worker has already closed from ending
    // the test program with SIGPIPE.
    void Write(const NetBytes& bytes) { send(m_peer, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    // Blocks until count bytes are there. If the connection ends earlier, the rest of the result
    // stays zero.
    NetBytes Read(size_t count) {
        NetBytes bytes(count);
        recv(m_peer, bytes.data(), count, MSG_WAITALL);
        return bytes;
    }
    NetBytes NextMessage() {
        std::optional<NetBytes> message;
        EXPECT_TRUE(Until([&] { return (message = m_worker.Receive()).has_value(); }));
        return message.value_or(NetBytes());
    }

    LocalPort m_port;
    int m_peer = -1;
    NetTCPWorker m_worker;
};

TEST_F(TcpWorkerTest, CutsTheStreamIntoMessagesAndReportsALossOnce) {
    int losses = 0;
    m_worker.RegisterNetworkDisconnected([&] { ++losses; });
    // Sent before there is a connection, these wait in the worker until Accept() makes one. A
    // message of exactly LongestMessage bytes is still taken, one byte more is refused.
    m_worker.Send({1, 2});
    m_worker.Send(NetBytes(NetTCPWorker::LongestMessage, 7));
    EXPECT_FALSE(m_worker.Send(NetBytes(NetTCPWorker::LongestMessage + 1)));
    Accept();
    EXPECT_THROW(m_worker.Connect("127.0.0.1", 1), std::logic_error);
    // The head takes 6 bytes: a 4-byte length that counts the head too, and 2 more. Here that is 6
    // + 2 = 8.
    EXPECT_EQ(Read(8), (NetBytes{8, 0, 0, 0, 0, 0, 1, 2}));
    EXPECT_EQ(Read(NetTCPWorker::LongestMessage + 6).back(), 7);

    // The first message is whole: length 7 = 6 + 1, content 5. Behind it come just five head bytes
    // of the next one, whose length is 9 = 6 + 3, so Receive() has nothing to give until the sixth
    // and the content 1, 2, 3 follow.
    Write({7, 0, 0, 0, 0, 0, 5, 9, 0, 0, 0, 0});
    EXPECT_EQ(NextMessage(), NetBytes{5});
    EXPECT_FALSE(m_worker.Receive());
    Write({0, 1, 2, 3});
    EXPECT_EQ(NextMessage(), (NetBytes{1, 2, 3}));

    // A length that can't be right ends the connection.
    Write({5, 0, 0, 0, 0});
    // The length 5 is less than the head's own 6 bytes, so the worker hangs up without waiting for
    // more.
    EXPECT_TRUE(Until([&] { return !m_worker.Connected(); }));
    EXPECT_TRUE(Until([&] { return losses == 1; }, 0.05));

    // After a loss the same worker can connect again. Closing it on purpose is no loss, so the
    // count is still 1 two seconds later.
    Accept();
    EXPECT_TRUE(m_worker.Connected());
    m_worker.Close();
    Pass(2);
    EXPECT_EQ(losses, 1);
}
