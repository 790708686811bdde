/*
 * Runs WebSocket clients against a LoopbackServer in the same process and compares what their
 * callbacks report with what should have happened. The tests pump frames until the expected
 * reports are in, and in places a little longer to catch one too many. The server's handlers don't
 * run in step with the test, so their results are read through an atomic or from within
 * server.Run.
 */
#include "engine/Net/WebSocket.h"

#include <future>

#include "engine/Net/LoopbackServer.h"
#include "tests/engine/Net/Frames.h"
#include "tests/engine/Net/RawPeer.h"

using namespace Engine;
using namespace std::chrono_literals;

namespace {

std::string AddressOf(const LoopbackServer& server, const std::string& target = "/") {
    return "ws://127.0.0.1:" + std::to_string(server.Port()) + target;
}

// Writes down what a socket tells.
struct Notes {
    // The callbacks keep a pointer to these notes, so the notes must stay where they are and
    // outlive the socket.
    WebSocketEvents Events() {
        return {
            .Opened = [this] { Lines.push_back("opened"); },
            .Text = [this](const std::string& message) { Lines.push_back("text " + message); },
            .Binary = [this](const std::string& message) { Lines.push_back("binary " + message); },
            .Closed =
                [this](int code, const std::string& reason) {
                    // The reason that comes with 1006, a connection lost without a closing frame,
                    // is left out, so the tests don't depend on its words.
                    Lines.push_back("closed " + std::to_string(code) + (code == 1006 ? "" : " " + reason));
                },
            .Failed = [this](const std::string& reason) { Lines.push_back(reason.empty() ? "refused" : "failed"); }};
    }
    std::vector<std::string> Lines;
};

}  // namespace

TEST(WebSocket, MessagesOfAllSizesArriveWholeAndInOrder) {
    LoopbackServer server({.Received = [&](LoopbackServer::Peer peer, std::string message, bool isText) {
        isText ? server.SendText(peer, std::move(message)) : server.SendBytes(peer, std::move(message));
    }});
    std::vector<std::string> sent;
    // Both sides of the steps in a frame's length field: up to 125 fits the first byte, up to
    // 65535 takes two more, and beyond that eight.
    for (const size_t size : {0, 1, 125, 126, 127, 65535, 65536, 65537, 20'000'000}) {
        std::string message(size, 'x');
        for (size_t i = 0; i < size; i += 97) message[i] = static_cast<char>('a' + i % 23);
        sent.push_back("text " + message);
        // 0xFF occurs in no valid UTF-8, so this message can't pass as text.
        if (size) message[size / 2] = '\xFF';
        sent.push_back("binary " + message);
    }
    Notes notes;
    WebSocket socket(AddressOf(server), notes.Events());
    ASSERT_TRUE(FramesUntil([&] { return socket.IsOpen(); }));
    for (const std::string& line : sent) {
        if (line.starts_with("text "))
            socket.SendText(line.substr(5));
        else
            socket.SendBytes(line.substr(7));
    }
    // Nine sizes, each as text and as binary, make 18 messages; "opened" brings the lines to 19.
    ASSERT_TRUE(FramesUntil([&] { return notes.Lines.size() > sent.size(); }));
    notes.Lines.erase(notes.Lines.begin());
    // EXPECT_EQ would print messages of 20 million bytes when they differ.
    EXPECT_TRUE(notes.Lines == sent);
}

TEST(WebSocket, EachEndIsReportedOnce) {
    const LocalPort nobody;
    const RawPeer babble("hello?\r\n\r\n");
    auto dying = std::make_unique<LoopbackServer>(LoopbackServer::Handlers{});
    // An empty optional lets the connection open; a response turns it away.
    LoopbackServer server({.Opening = [](const auto& request) -> std::optional<HttpResponse> {
                               if (request.Target == "/closes") return {};
                               return HttpResponse{.Status = 403, .StatusText = "Not today"};
                           },
                           .Opened =
                               [&](int peer, const auto&) {
                                   server.SendText(peer, "welcome");
                                   server.Close(peer, 4001, "bye");
                               }});

    const std::tuple<std::string, std::vector<std::string>> cases[] = {
        {nobody.Url("ws"), {"failed"}},
        {babble.Url("ws"), {"failed"}},
        {AddressOf(server, "/refused"), {"refused"}},
        {AddressOf(server, "/closes"), {"opened", "text welcome", "closed 4001 bye"}},
        {AddressOf(*dying), {"opened", "closed 1006"}},
    };
    // Declared before the sockets and so destroyed after them, because their callbacks write here.
    Notes notes[std::size(cases)];
    std::vector<std::unique_ptr<WebSocket>> sockets;
    for (size_t i = 0; i < std::size(cases); ++i)
        sockets.push_back(std::make_unique<WebSocket>(std::get<0>(cases[i]), notes[i].Events()));
    // The last socket must be open before its server dies, or it would report "failed" instead of
    // "opened" and "closed 1006".
    EXPECT_TRUE(FramesUntil([&] { return sockets.back()->IsOpen(); }));
    dying = nullptr;
    for (size_t i = 0; i < std::size(cases); ++i) {
        const auto& [url, lines] = cases[i];
        EXPECT_TRUE(FramesUntil([&] { return notes[i].Lines.size() >= lines.size(); })) << url;
    }
    // Time for a second report, which the comparison of whole lists below would show.
    FramesFor(50ms);
    for (size_t i = 0; i < std::size(cases); ++i) {
        EXPECT_EQ(notes[i].Lines, std::get<1>(cases[i])) << std::get<0>(cases[i]);
        EXPECT_FALSE(sockets[i]->IsOpen());
        EXPECT_EQ(sockets[i]->RefusedStatus(), i == 2 ? 403 : 0);
        EXPECT_EQ(sockets[i]->RefusedStatusText(), i == 2 ? "Not today" : "");
    }
    EXPECT_THROW(WebSocket("http://127.0.0.1/", {}), std::invalid_argument);
}

TEST(WebSocket, PingsKeepAQuietConnectionAndFindADeadOne) {
    LoopbackServer server({});
    Notes notes;
    WebSocket socket(AddressOf(server), notes.Events(), 400ms);
    ASSERT_TRUE(FramesUntil([&] { return socket.IsOpen(); }));
    // More than three intervals of 400 ms without a message.
    FramesFor(1500ms);
    EXPECT_TRUE(socket.IsOpen());

    std::promise<void> wake;
    // Holds the server up until wake is set, so it answers no ping although the connection is
    // still there.
    server.Run([&] { wake.get_future().wait(); });
    EXPECT_TRUE(FramesUntil([&] { return !socket.IsOpen(); }));
    wake.set_value();
    EXPECT_EQ(notes.Lines.back(), "closed 1006");
}

TEST(WebSocket, AClosedOrReplacedSocketCallsNobodyButStillSendsItsMessages) {
    std::vector<std::string> received;
    std::atomic<int> farewells = 0;
    LoopbackServer server({.Opened =
                               [&](int peer, const auto&) {
                                   // Far more than the one message that ends the socket, so others
                                   // are still on their way and would raise calls if they were
                                   // reported.
                                   for (int i = 0; i < 200; ++i) server.SendText(peer, std::string(10'000, 'x'));
                               },
                           .Received = [&](int, std::string message, bool) { received.push_back(std::move(message)); },
                           .Closed = [&](int, int code) { farewells += code == 1000; }});
    std::unique_ptr<WebSocket> socket;
    int calls = 0;
    // Its use count shows whether callbacks are still kept somewhere, since each copy of count
    // holds one reference.
    const auto held = std::make_shared<int>();
    const auto count = [&calls, held](auto&&...) { ++calls; };
    // The first message ends the socket from within its own callback.
    const auto open = [&](std::function<void()> end) {
        socket = std::make_unique<WebSocket>(AddressOf(server), WebSocketEvents{.Text =
                                                                                    [=, &socket](const std::string&) {
                                                                                        count();
                                                                                        socket->SendText("last words");
                                                                                        // Comes last, since afterwards socket may be null or
                                                                                        // another connection, and the last words would go
                                                                                        // astray.
                                                                                        end();
                                                                                    },
                                                                                .Closed = count,
                                                                                .Failed = count});
    };
    open([&] { socket->Close(); });
    EXPECT_TRUE(FramesUntil([&] { return farewells == 1; }));
    // The Text call alone: closing a socket oneself brings no Closed.
    EXPECT_EQ(calls, 1);
    open([&] { socket = nullptr; });
    EXPECT_TRUE(FramesUntil([&] { return farewells == 2; }));
    EXPECT_EQ(calls, 2);

    Notes notes;
    open([&] { socket = std::make_unique<WebSocket>(AddressOf(server), notes.Events()); });
    // The new socket's own reports: "opened" and the 200 messages.
    EXPECT_TRUE(FramesUntil([&] { return notes.Lines.size() == 201; }));
    EXPECT_EQ(calls, 3);
    // Given up before it has opened.
    open([] {});
    open([] {});
    socket = nullptr;
    FramesFor(50ms);
    EXPECT_EQ(calls, 3);
    // The two are held itself and the copy within count.
    EXPECT_EQ(held.use_count(), 2) << "a socket that has gone keeps nothing";

    std::promise<void> checked;
    // received has no lock, so it is read from within server.Run, and the test waits until that is
    // done.
    server.Run([&] {
        EXPECT_THAT(received, testing::ElementsAre("last words", "last words", "last words"));
        checked.set_value();
    });
    checked.get_future().wait();
}
