/*
 * Tests the way of a packet from its named entries to bytes on a socket and back. It starts with
 * the catalogue of packet types, goes on to requests between actors of one process, then to a real
 * TCP connection whose other end is played by Peer, and last to a worker that joins a cluster over
 * two such connections. Replies find their request by the mRequestID they carry. Frames have to
 * run for tasks to go on, so the tests alternate between running frames and blocking socket calls.
 * ActorManager and the message handlers are static and are set up and cleared by the fixture.
 */
#include "engine/Files/Files.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/Actors/EventCenter.h"
#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/Packets/DBUserActor.h"
#include "game/Framework/Packets/ServerExtend.h"
#include "game/Framework/Packets/TcpNet.h"
#include "tests/engine/Net/RawPeer.h"
#include "tests/game/Framework/FrameFixture.h"

using namespace Logic;

namespace {

class PacketTest : public FrameTest {
protected:
    PacketTest() { ActorManager::Instance = std::make_unique<ActorManager>(); }
    ~PacketTest() override {
        // Clear runs while Instance is still set, so actors that are being removed can still reach
        // the manager through it.
        ActorManager::Instance->Clear();
        ActorManager::Instance.reset();
        // The handlers are static as well and would answer the messages of the next test.
        MessageHandlers::Clear();
    }
    // Runs frames while other threads work.
    bool Until(const std::function<bool()>& condition) {
        // Gives up after 5000 rounds, which take at least five seconds. The condition is asked
        // once more at the end, so it must bear being asked again after it has held.
        for (int i = 0; i < 5000 && !condition(); ++i) {
            Frame(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
};

TEST_F(PacketTest, TheCatalogueKeepsItsForm) {
    EXPECT_EQ(PacketType::All().size(), 97u);
    const struct {
        const char* Name;
        int32_t Index;
        // The entries that a packet has right after it is made, before anything is set. The
        // comparison includes their order, in which capitals come before small letters:
        // mTargetPacketID stands before mbBroadcast.
        std::vector<std::string> NewEntries;
    } cases[] = {
        {"CSC_TransferActorPacket",
         1570172983,
         {"mMsgType", "mRequestID", "mSendCount", "mSenderID", "mTargetID", "mTargetPacketID", "mbBroadcast"}},
        {"NetAddressConfig", -1879651490, {"mCertFile", "mIP", "mKeyFile", "mPassword", "mPort", "mSafeCode", "mbWss"}},
        {"CS_RequestLogin", StaticDefine::StringID("CS_RequestLogin"), {"mDBID", "mRequestID", "mToken"}},
        {"MM_MsgDataPart", -1464149399, {"mPartIndex", "mReceiveIndex"}},
        {"GL_RequestPingClient", StaticDefine::StringID("GL_RequestPingClient"), {}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Name);
        const BasePacket packet(test.Name);
        EXPECT_EQ(packet.GetMsgNameIndex(), test.Index);
        EXPECT_EQ(packet.mMsgData->mDataMap.Keys(), test.NewEntries);
    }

    BasePacket list("RS_MeshNodeInfo");
    list.Set("mTargetNodeCode", 3);
    list.SetList("mNodeList", {uint64_t(5), uint64_t(9)});
    DataBuffer buffer;
    ASSERT_TRUE(list.Write(buffer));
    // Writing has moved the position to the end, and Read goes on from the position.
    buffer.seek(0);
    BasePacket copy("RS_MeshNodeInfo");
    ASSERT_TRUE(copy.Read(buffer));
    EXPECT_EQ(copy.GetList("mNodeList"), (std::vector<Engine::Value>{uint64_t(5), uint64_t(9)}));
    EXPECT_EQ(copy.Get<int32_t>("mTargetNodeCode"), 3);
    // An entry keeps its type: a float is refused for an int32_t instead of being converted.
    EXPECT_THROW(copy.Set("mTargetNodeCode", 3.f), std::logic_error);
    DataBuffer empty;
    ASSERT_TRUE(BasePacket("RS_MeshNodeInfo").Write(empty));
    empty.seek(0);
    // copy still has its list from the first Read, so this also covers reading an unset packet
    // over a filled one.
    ASSERT_TRUE(copy.Read(empty));
    EXPECT_TRUE(copy.mMsgData->Contains("mNodeList")) << "also a list that nobody has set";
    EXPECT_THROW(copy.Get<int32_t>("mWrong"), Engine::ValueTypeError);

    BasePacket login("C4_FunctionWorkerReqeustjoin");
    login.Set("mPassword", std::string("secret"));
    // A dump may end up in a log, so it has to leave the password out.
    EXPECT_THAT(login.dump("login"), testing::Not(testing::HasSubstr("secret")));
}

// Keeps records, and answers questions slowly.
class Store : public Actor {
public:
    Engine::Task<Reply> Save(std::shared_ptr<BasePacket> message, UnitID) {
        // Keeps the buffer of the message itself, not a copy of its bytes.
        Records[message->Get<std::string>("mKey")] = message->Get<std::shared_ptr<DataBuffer>>("mData");
        return Engine::Task<Reply>::From(nullptr);
    }
    // Answers only after a delay, so the caller sees a task that is not done yet. For an unknown
    // key Records.at throws after the delay, and the task fails instead of giving a reply.
    Engine::Task<Reply> Load(std::shared_ptr<BasePacket> message, UnitID) {
        const auto delay = Engine::Tasks::Delay(20);
        co_await delay;
        BasePacket answer("SQL_ResponseNoSQLData");
        answer.Set("mData", Records.at(message->Get<std::string>("mKey")));
        co_return answer.mMsgData;
    }
    std::map<std::string, std::shared_ptr<DataBuffer>> Records;
};

TEST_F(PacketTest, ActorsOfOneProcessExchangeRequests) {
    auto& manager = *ActorManager::Instance;
    manager.RegisterActor(Engine::Make<DefineActorFactory<Store>>(DataDBUserComponent::DATA_DB_ACTOR));
    manager.RegisterActor(Engine::Make<DefineActorFactory<DBUserActor>>(5));
    manager.CreateActor(DataDBUserComponent::DATA_DB_ACTOR, 0);
    const auto user = Engine::Cast<DBUserActor>(manager.CreateActor(5, 1));
    // Saving and loading go by message name: DBUserActor sends these two, and the handlers turn
    // them into calls of Store.
    MessageHandlers::Register("SQL_SaveNoSQLData", Answers(&Store::Save));
    MessageHandlers::Register("SQL_LoadNoSQLData", Answers(&Store::Load));

    auto record = std::make_shared<NiceData>();
    record->set("COUNT", 7);
    // The data is taken at the time of this call: the store gets COUNT 7, and the 8 set below does
    // not reach it.
    EXPECT_TRUE(user->SaveData("hero", record));
    record->set("COUNT", 8);
    record->set("OWN", 1);
    const auto loaded = user->LoadData("hero");
    EXPECT_FALSE(loaded.IsDone());
    Frames(3);
    ASSERT_TRUE(loaded.IsDone());
    // Loading writes over the record that the user already holds. COUNT goes from 8 back to the
    // stored 7, while OWN, which was set after saving and is not in the store, stays.
    EXPECT_EQ(loaded.Result()->getInt("COUNT"), 7);
    EXPECT_EQ(loaded.Result()->getInt("OWN"), 1);

    const auto missing = user->LoadData("nobody");  // the store fails, and says so
    Frames(3);
    EXPECT_FALSE(missing.Result());
    // The actor exists but has no handler for this message, so the reply comes with an ERROR
    // entry.
    const auto unknown =
        ActorMessage::Await(*user, {DataDBUserComponent::DATA_DB_ACTOR, 0}, BasePacket("MSG_Test"), 50);
    EXPECT_TRUE(unknown.Result()->Contains("ERROR"));
    // No actor has this address, so nobody replies and the request ends with a null result once
    // its time is up.
    const auto nobody = ActorMessage::Await(*user, {9, 9}, BasePacket("MSG_Test"), 50);
    Frames(6);
    EXPECT_FALSE(nobody.Result());
}

// The other end of one connection, which the test writes by hand.
class Peer : public LocalPort {
public:
    // From here on the system completes connections by itself, so a client can connect before
    // Accept is called.
    Peer() { listen(Socket, 1); }
    ~Peer() {
        if (m_socket >= 0) close(m_socket);
    }
    // Blocks until a client has connected, and no frame runs meanwhile. The connection has to be
    // under way before this is called.
    void Accept() { m_socket = accept(Socket, nullptr, nullptr); }
    // Looks at the next byte without waiting and without taking it. Tests run frames until this is
    // true, because a blocking Read would stop the frames that are needed to send the bytes.
    bool HasBytes() const {
        char byte = 0;
        return recv(m_socket, &byte, 1, MSG_PEEK | MSG_DONTWAIT) > 0;
    }
    std::string Read(size_t count) const {
        std::string bytes(count, '\0');
        // MSG_WAITALL makes the call wait for the full count even when the bytes arrive in parts.
        recv(m_socket, bytes.data(), count, MSG_WAITALL);
        return bytes;
    }
    // Sends pieces of the given size with a pause after each, so that the receiver is likely to
    // see them one by one. With the default size everything goes out in one call, and adding
    // SIZE_MAX to 0 ends the loop. MSG_NOSIGNAL turns a closed connection into an error instead of
    // a signal that ends the process.
    void Write(const std::string& bytes, size_t pieces = SIZE_MAX) const {
        for (size_t at = 0; at < bytes.size(); at += pieces) {
            send(m_socket, bytes.data() + at, std::min(pieces, bytes.size() - at), MSG_NOSIGNAL);
            if (pieces < bytes.size()) std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
    }
    // The next message, which has to be this one.
    BasePacket ReadMessage(const char* name, uint8_t id) const {
        // Reads the head first and then as many bytes as its third byte says. Only that byte of
        // the length is used, so the messages read here must have fewer than 256 bytes of content.
        std::string frame = Read(NetHelper::CONFIG_PACKHEAD_LENGTH);
        EXPECT_EQ(frame.substr(0, 2), std::string({static_cast<char>(id), '\0'}));
        frame += Read(static_cast<uint8_t>(frame[2]));
        DataBuffer payload(NetHelper::TakeFrame(frame)->Payload);
        BasePacket message(name);
        EXPECT_TRUE(message.Read(payload));
        return message;
    }
    static std::string AnswerTo(const BasePacket& request, const Reply& reply) {
        // The id of the request is copied into the response. It is what leads the reply to the
        // task that waits for it.
        const ResponsePacket response(static_cast<uint32_t>(request.Get<int32_t>("mRequestID")), reply);
        return *NetHelper::SaveSendPacket(response);
    }

private:
    int m_socket = -1;
};

TEST_F(PacketTest, AConnectionThatSplitsMergesAndDamages) {
    Peer peer;
    const auto net = Engine::Make<TcpNet>();
    const auto connected = net->Connect("127.0.0.1", peer.Number(), 0x04030201);
    peer.Accept();
    ASSERT_TRUE(Until([&] { return connected.IsDone(); }));
    EXPECT_TRUE(connected.Result());
    // The number given to Connect is the first thing sent, lowest byte first.
    EXPECT_EQ(peer.Read(4), "\x01\x02\x03\x04");

    std::vector<Engine::Task<Reply>> answers;
    std::string replies;
    // Three requests are sent and read, but their replies are only collected. After each good
    // reply come three frames that must not disturb the next one.
    for (int i = 0; i < 3; ++i) {
        const auto request = std::make_shared<BasePacket>("CS_RequestLoginAddress", uint8_t(67));
        request->Set("mAppID", i);
        answers.push_back(Requests::Send(request, net, 60000));
        const BasePacket received = peer.ReadMessage("CS_RequestLoginAddress", 67);
        auto reply = std::make_shared<NiceData>();
        reply->set("ECHO", received.Get<int32_t>("mAppID"));
        replies += Peer::AnswerTo(received, reply);
        replies += std::string("\x0A\0\0\0\0\0", 6);                   // a heart-beat
        replies += std::string("\x63\0\x02\0\0\0??", 8);               // an unknown packet
        replies += std::string("\x02\0\x05\0\0\0\x01\0\0\0\x7F", 11);  // a response that breaks off
    }
    const size_t first = replies.size() / 3;
    // The first part goes out byte by byte, so frames arrive split. The rest follows in one piece,
    // so several frames arrive together.
    peer.Write(replies.substr(0, first), 1);
    peer.Write(replies.substr(first));
    ASSERT_TRUE(Until([&] { return answers[2].IsDone(); }));
    // Each answer holds the mAppID of its own request, which shows that the replies were not mixed
    // up.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(answers[static_cast<size_t>(i)].Result()->getInt("ECHO"), i);
    EXPECT_GT(net->mLastActiveTime, 0u);

    // A length like this cannot be skipped as the frames above were: the connection is given up,
    // and sending on it fails from then on.
    peer.Write(std::string("\x0A\0\xFF\xFF\xFF\xFF", 6));  // no packet is as long
    EXPECT_TRUE(Until([&] { return !net->IsOk(); }));
    EXPECT_FALSE(net->SendPacket(std::make_shared<HeartBeatPacket>()));

    // Peer calls listen for its port, but nothing does so for this one, so connecting fails.
    const LocalPort nobody;
    const auto refused = net->Connect("127.0.0.1", nobody.Number(), 0);
    ASSERT_TRUE(Until([&] { return refused.IsDone(); }));
    EXPECT_FALSE(refused.Result());
}

TEST_F(PacketTest, AWorkerJoinsTheCluster) {
    Peer gate;
    Peer server;
    const auto worker = Engine::Make<Server::ServerExtend>();
    const auto started = worker->Start(7, "127.0.0.1", gate.Number(), 0, "account", "secret", 1);

    gate.Accept();
    ASSERT_TRUE(Until([&] { return gate.HasBytes(); }));
    // The worker first asks the gate where the server is. The answer is nested: an address lies in
    // a list, and the list is written to bytes that form one entry of the response.
    const BasePacket question = gate.ReadMessage("CS_RequestLoginAddress", 67);
    BasePacket address("LoginAddress");
    address.Set("mIP", std::string("127.0.0.1"));
    address.Set("mPort", int32_t(server.Number()));
    BasePacket list("LoginAddressList");
    list.SetList("mAddressList", {address.mMsgData});
    auto bytes = std::make_shared<DataBuffer>();
    list.Write(*bytes);
    BasePacket addresses("CS_ResponseLoginAddress");
    addresses.Set("mAddrestListData", bytes);
    gate.Write(Peer::AnswerTo(question, addresses.mMsgData));

    // Accept would block the frames that the worker needs to get from the gate's answer to the
    // server, so the test waits here first.
    ASSERT_TRUE(Until([&] { return static_cast<bool>(ActorManager::Instance->Net); }));
    server.Accept();
    ASSERT_TRUE(Until([&] { return server.HasBytes(); }));
    const BasePacket join = server.ReadMessage("C4_FunctionWorkerReqeustjoin", 71);
    EXPECT_EQ(join.Get<std::string>("mPassword"), "secret");
    BasePacket joined("C4_ResponseFunctionWorkerJoin");
    // The server chooses the identity of the worker. Type 104 and number 9 are packed into one
    // value, and the manager later finds the worker's actor under both.
    joined.Set("mWorkerID", int64_t(UnitID(104, 9).value()));
    server.Write(Peer::AnswerTo(join, joined.mMsgData));
    ASSERT_TRUE(Until([&] { return started.IsDone(); }));
    EXPECT_TRUE(started.Result());
    EXPECT_EQ(ActorManager::Instance->FindActor(104, 9), worker->mWorkerPlayer);

    // From now on the server gives out identities.
    const auto created = ActorManager::Instance->CreateNewIDCommonActor(5);
    // Reads without running a frame, so the request has to go out without waiting for one.
    const BasePacket request = server.ReadMessage("CS_RequestNewIDActor", 70);
    BasePacket identity("SC_ResponseNewIDActor");
    // The type comes from the request and the number from the server, so the new actor is found as
    // 5 and 33.
    identity.Set("mActorID", UnitID(request.Get<int32_t>("mActorType"), 33).value());
    server.Write(Peer::AnswerTo(request, identity.mMsgData));
    ASSERT_TRUE(Until([&] { return created.IsDone(); }));
    EXPECT_EQ(ActorManager::Instance->FindActor(5, 33), created.Result());
}

TEST_F(PacketTest, EventsWaitForTheirTime) {
    EventCenter::Instance = std::make_unique<EventCenter>();
    auto& center = *EventCenter::Instance;
    // Time moves only here, so an action is due exactly when the seconds passed in add up to its
    // wait.
    const auto pass = [&](double seconds) {
        Clock.Advance(seconds);
        center.Process();
    };
    EventCenter::WaitAction(Noting("a"), 1);
    EventCenter::WaitAction(Noting("b"), 1);
    const auto moved = EventCenter::WaitAction(Noting("moved"), 1);
    // No time has passed yet, so the action is now due at 2 seconds instead of 1. Finish, two
    // lines below, drops an action before its time.
    moved->WaitTime(2);
    EventCenter::WaitAction(Noting("never"), 1)->Finish();
    pass(0.5);
    pass(0.5);
    EXPECT_EQ(Notes(), "a b");
    pass(1);
    // Only "moved" is left, since reading the notes also empties them.
    EXPECT_EQ(Notes(), "moved");

    struct Door : tEvent {
        explicit Door(std::function<void(std::string)> note) : Note(std::move(note)) {}
        void Do() override { Note(getObject("WHO").Text()); }
        std::function<void(std::string)> Note;
    };
    center.RegisterEvent("Door",
                         [this] { return std::make_shared<Door>([this](const std::string& who) { Note(who); }); });
    // Starting the event makes the Door, and listening under its name makes it a target of
    // DispatchEvent. Do then reads WHO from the dispatched data. Nothing listens for "Window", so
    // that dispatch returns false.
    center.AppendListen(center.StartEvent("Door"));
    auto data = std::make_shared<NiceData>();
    data->set("WHO", "guest");
    EXPECT_TRUE(center.DispatchEvent("Door", data));
    EXPECT_FALSE(center.DispatchEvent("Window", data));
    EXPECT_EQ(Notes(), "guest");
    EventCenter::Instance.reset();
}

}  // namespace
