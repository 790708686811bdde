/*
 * Tests the store, web view, chat and voice services without the outside world. Calls to the
 * platform are recorded and, where a test needs it, answered by its own lambdas; network traffic
 * goes to a LoopbackServer in the same process, and sound comes from a scripted microphone. The
 * fixture holds the tips and a cursor into the recorded calls, and Add brings the component under
 * test to life. Answers that arrive later are awaited with Until, and what the server's handlers
 * write is guarded by a mutex, as they may run beside the test.
 */
#include "engine/Core/Codecs.h"
#include "engine/Net/LoopbackServer.h"
#include "engine/Platform/Services.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/Services/ChargeManager.h"
#include "game/Basics/Net/Services/ChatConnector.h"
#include "game/Basics/Net/Services/Microphone.h"
#include "game/Basics/Net/Services/SpeechConnector.h"
#include "game/Basics/Net/Services/VoiceAlwaysManager.h"
#include "game/Basics/Net/Services/VoiceInputManager.h"
#include "game/Basics/Net/Services/VoiceUtils.h"
#include "game/Basics/Net/Services/WebViewManager.h"
#include "tests/game/Basics/Net/NetFixture.h"

using namespace Varnok;
using Engine::LoopbackServer;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// ShowText is global and captures this fixture, so the destructor has to replace it before Tips
// goes away. The recorded calls and the listeners are dropped there as well, so that the next test
// starts with none.
class ServicesTest : public NetTest {
protected:
    ServicesTest() {
        EventDispatcher::Initialize();
        RequestNotices::ShowText = [this](std::string_view text, float) { Tips.emplace_back(text); };
    }
    ~ServicesTest() override {
        Engine::Services::Reset();
        EventDispatcher::Exit();
        RequestNotices::ShowText = [](auto, float) {};
    }
    // The calls of one service since the last time, without their first argument where it only names the caller.
    std::vector<std::string> Calls(Engine::Service service, size_t skip = 0) {
        std::vector<std::string> calls;
        const auto recorded = Engine::Services::Recorded();
        // The cursor also passes calls to other services, so asking for one service gives up the
        // unread calls of the others. Each argument is put after a space, which is why an empty
        // one still shows as a space at the end.
        for (; m_seen < recorded.size(); ++m_seen) {
            const auto& call = recorded[m_seen];
            if (call.To != service) continue;
            calls.push_back(call.Method);
            for (size_t i = skip; i < call.Arguments.size(); ++i) calls.back() += " " + call.Arguments[i];
        }
        return calls;
    }
    // Creates the object parked, so that configure can set addresses, IDs and limits before the
    // component takes part in the scene. Only then is the object released and one frame run, which
    // gives the component its first chance to start with these values.
    template <class T>
    Engine::Ref<T> Add(std::function<void(T&)> configure = {}) {
        const auto object = Engine::SceneObject::CreateParked("Service");
        const auto component = object->AddComponent<T>();
        if (configure) configure(*component);
        object->SetParent(nullptr);
        Engine::Frame::Run();
        return component;
    }

private:
    size_t m_seen = 0;
};

// Records what the test says: one value for each block of time.
class ScriptedMicrophone : public Microphone {
public:
    std::vector<std::string> Devices() override { return {"Test"}; }
    VoiceClipRef Start(const std::string&, bool, int32_t seconds, int32_t frequency) override {
        Recording = true;
        Position = 0;
        Clip = std::make_shared<VoiceClip>();
        // The clip serves as a ring. The listener's test below asks for one second and gets 16000
        // samples, enough for 80 calls of Hear with 200 samples each.
        Clip->Length = seconds * frequency;
        Clip->Samples.resize(static_cast<size_t>(Clip->Length));
        return Clip;
    }
    void End(const std::string&) override { Recording = false; }
    bool IsRecording(const std::string&) override { return Recording; }
    int32_t GetPosition(const std::string&) override { return Position; }
    // Writes at Position and wraps at the end of the ring: from 15900, 200 samples fill 15900 to
    // 15999 and then 0 to 99. Start must have run before, since it creates the Clip.
    void Hear(float value, int32_t samples = 200) {
        for (; samples > 0; --samples, Position = (Position + 1) % Clip->Length) Clip->Samples[Position] = value;
    }

    VoiceClipRef Clip;
    bool Recording = false;
    int32_t Position = 0;
};

// Understands one word.
class Ear : public VoiceConnector {
public:
    using VoiceConnector::SendVoice;
    // Answers before it returns and with the same words whatever the voice holds, so the caller's
    // callback runs inside this call. Without the using above, this override would hide the other
    // overloads of the base.
    void SendVoice(const NetBytes& voice, TextAnswer callback) override {
        Heard.push_back(voice);
        callback("Hello Helper!");
    }
    std::vector<NetBytes> Heard;
};

}  // namespace

TEST_F(ServicesTest, PurchasesStayOpenUntilTheServerAcceptsThem) {
    std::function<void(std::vector<std::string>)> store;
    Engine::Services::Provide(Engine::Service::Store, "Initialize", [&](const Engine::ServiceCall& call) {
        // Kept so that the test can play the store later and report purchases through the same
        // callback that took the initialization.
        store = call.Answer;
        store({"Initialized"});
    });
    std::mutex lock;
    std::string reported;
    LoopbackServer server({.Received = [&](LoopbackServer::Peer, std::string text, bool) {
        std::lock_guard guard(lock);
        reported = text;
    }});
    NetConnectorManager::RegisterConnectorElement("Text", NetConnectType::WebSocket, {1000, 1000});
    NetConnectorManager::Connect("Text", {"127.0.0.1:" + std::to_string(server.Port()), false});
    EXPECT_TRUE(Until([] { return NetConnectorManager::IsConnected("Text"); }));

    const auto manager = Add<ChargeManager>();
    manager->AddProduct({"gems", 0});
    manager->InitProducts();
    EXPECT_TRUE(Until([&] { return manager->IsInitialized(); }));
    // Starts collecting before the purchases, because the check below is that no line logged from
    // here on contains the encoded receipt.
    LoggedLines lines;
    // The same transaction comes twice on purpose: each report counts as an open order of its own,
    // as the confirmations at the end show.
    for (const char* transaction : {"t1", "t1", "t2"}) store({"Purchased", transaction, "receipt"});
    store({"PurchaseFailed", "t3", "4"});
    // Waits for both results, as the report travels through the socket while the tip comes from
    // the failed purchase.
    EXPECT_TRUE(Until([&] {
        std::lock_guard guard(lock);
        return !reported.empty() && !Tips.empty();
    }));
    EXPECT_THAT(reported, HasSubstr("\"Receipt\":\"" + Engine::ToBase64("receipt") + "\",\"ID\":1000"));
    for (const auto& line : lines.Take()) EXPECT_THAT(line, testing::Not(HasSubstr(Engine::ToBase64("receipt"))));
    EXPECT_THAT(Tips, ElementsAre("用户取消购买"));
    // Two orders are open for t1, so the first two mentions each confirm one and the third finds
    // nothing left. An unknown transaction is passed over, and t2 stays unconfirmed because the
    // server never names it. The failed t3 was confirmed earlier, without waiting for the server.
    manager->ReceiveOrders({"t1", "unknown", "t1", "t1"});
    EXPECT_THAT(Calls(Engine::Service::Store),
                ElementsAre("Initialize gems 0", "Confirm t3", "Confirm t1", "Confirm t1"));
}

TEST_F(ServicesTest, WebPagesShowWhenTheyHaveLoaded) {
    std::vector<std::function<void(std::vector<std::string>)>> views;
    Engine::Services::Provide(Engine::Service::WebView, "Create",
                              [&](const Engine::ServiceCall& call) { views.push_back(call.Answer); });
    const auto withId = [](WebViewAssistor& assistor) { assistor.m_ID = 7; };
    const auto first = Add<WebViewAssistor>(withId);
    // Both ask for ID 7, and the first one keeps it. Removing the second must therefore leave the
    // first reachable under that ID.
    const auto second = Add<WebViewAssistor>(withId);
    EXPECT_TRUE(Until([&] { return views.size() == 2; }));
    EXPECT_FALSE(first->m_WebViewRect->IsActive());
    // Discards the calls made while the views were set up, so that the next check begins with
    // Destroy.
    Calls(Engine::Service::WebView);

    second->Object().DestroyNow();  // takes its own registration along, which it never had
    WebViewManager::LoadPage(7, "https://example.org/");
    WebViewManager::LoadPage(7, "file:///help.html");
    // Nobody is registered under 8, so this adds no call to the list below.
    WebViewManager::LoadPage(8, "https://example.org/");
    EXPECT_THAT(Calls(Engine::Service::WebView, 1),
                ElementsAre("Destroy", "Load https://example.org/ ", "Load file:///help.html FileAccess"));
    // Loading alone shows nothing: the rect becomes active only once the view reports the finished
    // page, and closing hides it again and cleans the cache.
    views[0]({"PageFinished", "200", "https://example.org/"});
    EXPECT_TRUE(Until([&] { return first->m_WebViewRect->IsActive(); }));
    EventDispatcher::TriggerEvent(Events::WebEvent::WebViewClose);
    EXPECT_FALSE(first->m_WebViewRect->IsActive());
    EXPECT_THAT(Calls(Engine::Service::WebView, 1), ElementsAre("Show", "CleanCache"));
}

TEST_F(ServicesTest, ConversationKeepsItsPersonaAndItsLength) {
    std::mutex lock;
    std::vector<std::string> requests;
    LoopbackServer server({.Requested = [&](const LoopbackServer::Request& request, auto answer) {
        std::lock_guard guard(lock);
        requests.push_back(request.Body);
        answer(
            {.Status = 200, .Body = R"({"created":1,"choices":[{"message":{"role":"assistant","content":"yes"}}]})"});
    }});
    const auto chat = Add<ChatGptTurboConnector>([&](ChatGptTurboConnector& connector) {
        connector.m_SendURL = "http://127.0.0.1:" + std::to_string(server.Port()) + "/v1/chat/completions";
        connector.m_AISetting = "You are a knight.";
        connector.m_Prompt = "brave";
        connector.m_HistoryLimit = 4;
    });
    for (int i = 0; i < 6; ++i) {
        std::string answer;
        chat->SendMessage("Ready?", [&](const std::string& text) { answer = text; });
        // Each round waits for its answer, as the callback writes to a local of this pass and the
        // next question should find the finished history.
        EXPECT_TRUE(Until([&] { return !answer.empty(); }));
        EXPECT_EQ(answer, "yes");
    }
    // The setting travels as the system message, while the prompt is woven into the text of the
    // question itself. The comparison is exact, so the order of the JSON fields counts too.
    EXPECT_EQ(requests.front(),
              R"({"temperature":0.7,"model":"gpt-3.5-turbo","messages":[)"
              R"({"role":"system","content":"You are a knight."},)"
              R"({"role":"user","content":"当前为角色的人物设定：brave 回答的语言：中文 接下来是我的提问：Ready?"}]})");
    // Untrimmed, six rounds would leave 1 + 6 * 2 = 13 entries. The expected 7 are the system
    // message, the four the limit allows, and the latest question with its answer; trimming must
    // never take the system message.
    EXPECT_EQ(chat->History().size(), 1 + 4 + 2);
    EXPECT_EQ(chat->History().front().role, "system");
}

TEST_F(ServicesTest, SpeechTurnsIntoTextAndBack) {
    LoopbackServer* self = nullptr;
    std::mutex lock;
    std::vector<std::string> seen;
    // One sample in little-endian 16 bits: bytes 00 40 are 0x4000 = 16384, and 16384 / 32768 =
    // 0.5. The explicit length is needed because the text begins with a zero byte.
    const std::string half = Engine::ToBase64(std::string("\0\x40", 2));
    LoopbackServer server(
        {.Opened =
             [&](LoopbackServer::Peer, const LoopbackServer::Request& request) {
                 std::lock_guard guard(lock);
                 // Cuts the target at the first equals sign, so that only the path and the
                 // parameter's name are compared, not its value.
                 seen.push_back(request.Target.substr(0, request.Target.find('=')));
             },
         .Received =
             [&](LoopbackServer::Peer peer, const std::string& text, bool) {
                 std::lock_guard guard(lock);
                 // One server plays both services: a request that names the speaker's voice gets
                 // audio, anything else gets recognized words. Both answers come in two parts, and
                 // status 2 marks the last.
                 if (text.find("\"vcn\":\"aisxping\"") != std::string::npos) {
                     for (const char* status : {"1", "2"})
                         self->SendText(peer, R"({"code":0,"data":{"status":)" + std::string(status) + R"(,"audio":")"
                                                  + half + "\"}}");
                 } else {
                     self->SendText(peer, R"({"data":{"status":1,"result":{"ws":[{"cw":[{"w":"你"}]}]}}})");
                     self->SendText(peer, R"({"data":{"status":2,"result":{"ws":[{"cw":[{"w":"好"}]}]}}})");
                 }
             }});
    // The handlers need the server to reply, but are written before it exists. The pointer is set
    // before the first client connects.
    self = &server;
    const std::string url = "ws://127.0.0.1:" + std::to_string(server.Port());

    const auto speaker = Add<IFlytekMessageConnector>([&](IFlytekMessageConnector& connector) {
        connector.m_SendURL = url + "/v2/tts";
        connector.m_Speaker = IFlytekMessageConnector::Speaker::Aisxping;
    });
    VoiceClipRef clip;
    speaker->SendMessage("你好", [&](const VoiceClipRef& voice, const std::string&) { clip = voice; });
    // The clip is handed over within SendMessage, before any audio has arrived; the samples are
    // then pulled through its Reader.
    ASSERT_TRUE(clip);
    std::vector<float> heard;
    EXPECT_TRUE(Until([&] {
        std::vector<float> block(1);
        clip->Reader(block);
        // Until audio arrives the Reader yields zeros, which are skipped. One sample is read per
        // try, so two parts give two values.
        if (block[0] != 0) heard.push_back(block[0]);
        return heard.size() == 2;
    }));
    EXPECT_THAT(heard, ElementsAre(0.5f, 0.5f));

    const auto listener = Add<IFlytekVoiceConnector>([&](auto& connector) { connector.m_SendURL = url + "/v2/iat"; });
    std::vector<std::string> words;
    const auto understood = [&](const std::string& text) { words.push_back(text); };
    listener->SendVoice(NetBytes{1, 2}, understood);
    EXPECT_TRUE(Until([&] { return !words.empty(); }));
    EXPECT_THAT(words, ElementsAre("你好"));
    EXPECT_THAT(seen, ElementsAre("/v2/tts?authorization", "/v2/iat?authorization"));
    // Points at a port where no server of this test listens. A failed connection must still call
    // back, with an empty text, or the caller would wait forever.
    listener->m_SendURL = "ws://127.0.0.1:1/v2/iat";
    listener->SendVoice(NetBytes{1, 2}, understood);
    EXPECT_TRUE(Until([&] { return words.size() == 2; }));
    EXPECT_EQ(words.back(), "");
}

TEST_F(ServicesTest, ListenerWakesUpAndDeliversWhatIsSaid) {
    std::vector<std::string> events;
    for (const auto name : {Events::VoiceEvent::AwakenOn, Events::VoiceEvent::AwakenOff, Events::VoiceEvent::RecordOn,
                            Events::VoiceEvent::RecordOff})
        EventDispatcher::AddEventListener(name, [&events, name] { events.emplace_back(name.Name.substr(11)); });
    EventDispatcher::AddEventListener(Events::VoiceEvent::AwakenOn, VoiceAlwaysManager::Awakening);
    VoiceAlwaysManager::Initialize();  // without a device nothing happens
    VoiceAlwaysManager::Tick();

    const auto microphone = std::make_shared<ScriptedMicrophone>();
    Microphone::Use(microphone);
    VoiceAlwaysManager::SetLength(1);
    VoiceAlwaysManager::Initialize();
    const auto ear = Engine::Make<Ear>();
    VoiceAlwaysManager::RegisterConnector(ear);
    std::vector<size_t> delivered;
    const VoiceAlwaysManager::Ended deliver = [&](const NetBytes& voice) { delivered.push_back(voice.size()); };
    VoiceAlwaysManager::RegisterEndFunc(deliver);
    const auto hear = [&](float value, int frames) {
        for (int i = 0; i < frames; ++i) {
            microphone->Hear(value);
            Clock.Advance(0.05);
            Engine::Frame::Run();
            VoiceAlwaysManager::Tick();
        }
    };
    // A value of 0.05 is too quiet to start a recording, while 0.5 starts one. It goes on through
    // 21 silent frames, 1.05 seconds, and ends with the 22nd.
    hear(0.05f, 5);
    hear(0.5f, 3);
    hear(0, 21);
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("RecordOn"));
    hear(0, 1);
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("RecordOff", "AwakenOn"));
    ASSERT_EQ(ear->Heard.size(), 1u);
    // From the first loud frame to the end 3 + 22 = 25 frames pass, and one fewer is handed on: 24
    // * 200 samples of two bytes make 9600 bytes. While asleep, the voice goes to the connector,
    // whose words wake the listener, and not to the end function.
    EXPECT_EQ(ear->Heard[0].size(), 2u * 24 * 200);

    // Across the end of the ring, which holds 80 frames.
    hear(0, 40);
    hear(0.5f, 1);
    hear(0, 22);
    EXPECT_THAT(delivered, ElementsAre(2u * 22 * 200));
    // Five seconds without speech are enough to put it back to sleep.
    hear(0, 100);
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("RecordOn", "RecordOff", "AwakenOff"));
    VoiceAlwaysManager::Exit();

    // Push to talk ends by itself, too.
    VoiceInputManager::Initialize();
    std::vector<VoiceClipRef> clips;
    const VoiceInputManager::Ended keep = [&](const VoiceClipRef& clip) { clips.push_back(clip); };
    VoiceInputManager::RegisterEndFunc(keep);
    VoiceInputManager::RecordBegin();
    for (int i = 0; i < 122; ++i) {
        // Checked before each pass, so the clip may come only in the last of the 122 ticks,
        // without any call to end the recording.
        EXPECT_TRUE(clips.empty());
        microphone->Hear(0);
        VoiceInputManager::Tick();
    }
    EXPECT_EQ(clips.size(), 1u);
    VoiceInputManager::Exit();
    // The managers are static and the callbacks refer to locals of this test, so they have to be
    // taken out before it returns. They are named constants so that the same object can be given
    // to both calls.
    VoiceInputManager::UnregisterEndFunc(keep);
    VoiceAlwaysManager::UnregisterEndFunc(deliver);
    VoiceAlwaysManager::UnregisterConnector(ear);
    Microphone::Use({});
}

TEST(VoiceUtils, PacksSamplesInSixteenBits) {
    const auto clip = std::make_shared<VoiceClip>();
    clip->Samples = {0, 1, -1, 2};
    clip->Length = 4;
    // Full scale is 32767: 1 becomes 0x7FFF, stored as FF 7F, and -1 becomes 0x8001, stored as 01
    // 80. The 2 is out of range and is clamped to 1, which is also what ParseRaw gives back.
    const NetBytes raw = {0, 0, 0xFF, 0x7F, 0x01, 0x80, 0xFF, 0x7F};
    EXPECT_EQ(VoiceUtils::PackRaw(clip), raw);
    // The end lies before the start, so the range wraps: sample 3, then sample 0, with the end
    // itself left out.
    EXPECT_EQ(VoiceUtils::SubVoiceBytes(clip, 3, 1), (NetBytes{0xFF, 0x7F, 0, 0}));
    EXPECT_THAT(VoiceUtils::ParseRaw(raw)->Samples, ElementsAre(0, 1, -1, 1));
    // Here 0x8000, the lowest value, is exactly -1, and the odd byte at the end is dropped.
    EXPECT_THAT(VoiceUtils::BytesToFloat(NetBytes{0, 0x80, 1}), ElementsAre(-1));
    const NetBytes wav = VoiceUtils::PackWav(clip);
    ASSERT_EQ(wav.size(), 52u);
    EXPECT_EQ(std::string(wav.begin(), wav.begin() + 4) + std::string(wav.begin() + 8, wav.begin() + 16),
              "RIFFWAVEfmt ");
    // Low bytes of the header fields: 44 is the size after the first 8 bytes (52 - 8), then one
    // channel, the rate (16000 is 0x3E80), bytes per second (32000 is 0x7D00), 2 bytes per frame,
    // 16 bits, and 8 bytes of data.
    EXPECT_EQ((std::array{wav[4], wav[22], wav[24], wav[28], wav[32], wav[34], wav[40]}),
              (std::array<uint8_t, 7>{44, 1, 0x80, 0, 2, 16, 8}));
}
