/*
 * Sends requests with Http to servers on the local machine and checks answers, failures,
 * connection limits and redirections. LoopbackServer gives proper answers through a callback,
 * which may also answer later; RawPeer sends fixed bytes, so that answers can be broken on
 * purpose. Callbacks of a call run only when the main thread runs its posted calls, which
 * FramesUntil does in a loop. Wait blocks until the call has ended but leaves its callback to the
 * next frame.
 */
#include "engine/Net/Http.h"

#include "engine/Net/LoopbackServer.h"
#include "tests/engine/Net/Frames.h"
#include "tests/engine/Net/RawPeer.h"

using namespace Engine;
using namespace std::chrono_literals;

namespace {

std::string UrlOf(const LoopbackServer& server, const std::string& target = "/") {
    return "http://127.0.0.1:" + std::to_string(server.Port()) + target;
}

}  // namespace

TEST(Http, RequestAndAnswerArriveWholeWithProgressOnTheMainThread) {
    LoopbackServer server({.Requested = [](const LoopbackServer::Request& request, auto answer) {
        HttpResponse response{.Status = request.Method == "POST" ? 200 : 404, .StatusText = "As asked"};
        for (const auto& [name, value] : request.Headers) {
            if (name == "X-Mark") response.Headers.Add("X-Seen", value);
        }
        response.Headers.Add("X-Target", request.Target);
        response.Body = request.Body;
        answer(response);
    }});

    std::string body;
    // The low byte of i * 7 repeats every 256 bytes; mixing in i >> 8 makes neighbouring blocks
    // differ, so that a lost or swapped block shows. Byte 0 is 0, for example, and byte 256 is 1.
    for (int i = 0; i < 3'000'000; ++i) body += static_cast<char>(i * 7 ^ i >> 8);
    // The server must see the space and the three UTF-8 bytes of the character percent-encoded,
    // and nothing of the part after the hash sign.
    HttpRequest request{.Method = "POST", .Url = UrlOf(server, "/msg/0?a=\xE4\xBD\xA0 b#part"), .Body = body};
    request.Headers.Add("X-Mark", "dropped");
    // Set ignores case and replaces all earlier values, while Add keeps them. So only "one" and
    // "two" are sent, in this order.
    request.Headers.Set("x-mark", "dropped too");
    request.Headers.Set("X-Mark", "one");
    request.Headers.Add("X-Mark", "two");
    std::vector<std::pair<int64_t, int64_t>> progress;
    const auto caller = std::this_thread::get_id();
    int finished = 0;
    request.OnProgress = [&](int64_t received, int64_t total) {
        EXPECT_EQ(finished, 0);
        progress.emplace_back(received, total);
    };
    request.OnFinished = [&](const HttpCall& call) {
        ++finished;
        EXPECT_EQ(std::this_thread::get_id(), caller);
        EXPECT_EQ(call.State(), HttpState::Finished);
        EXPECT_TRUE(call.Response().IsSuccess());
        EXPECT_EQ(call.Response().StatusText, "As asked");
        EXPECT_EQ(*call.Response().Headers.Find("x-target"), "/msg/0?a=%E4%BD%A0%20b");
        std::vector<std::string> seen;
        for (const auto& [name, value] : call.Response().Headers) {
            if (name == "X-Seen") seen.push_back(value);
        }
        EXPECT_THAT(seen, testing::ElementsAre("one", "two"));
        EXPECT_TRUE(call.Response().Body == body);
    };
    Http::Send(std::move(request));
    ASSERT_TRUE(FramesUntil([&] { return finished > 0; }));
    ASSERT_FALSE(progress.empty());
    // The received count may never go back, and the last report must show all 3,000,000 bytes as
    // both received and total.
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_EQ(progress.back(), std::pair(int64_t(body.size()), int64_t(body.size())));

    // The main thread may block for an answer; the callback still waits for the next frame.
    const auto missing = Http::Send({.Url = UrlOf(server), .OnFinished = [&](const HttpCall&) { ++finished; }});
    missing->Wait();
    // A 404 is an answer like any other: the call has finished, though without success.
    EXPECT_EQ(missing->State(), HttpState::Finished);
    EXPECT_EQ(missing->Response().Status, 404);
    EXPECT_EQ(finished, 1);
    MainThread::RunPosted();
    EXPECT_EQ(finished, 2);
}

TEST(Http, EachWayToEndIsReportedOnce) {
    const LocalPort nobody;
    // The first peer promises 100 bytes and sends 9, and the second ends after 3 bytes of a 5-byte
    // chunk; both must count as errors. An HTTP/1.0 answer without a length is whole when the
    // connection closes. The chunks of 4 and 5 bytes join to "all of it", after an interim answer
    // with status 100 that has to be skipped.
    const RawPeer cutShort("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this"),
        cutChunk("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n5\r\nhel"), silent(""),
        babble("220 mail.example ready\r\n\r\n"), untilClosed("HTTP/1.0 200 OK\r\n\r\nall of it"),
        chunked(
            "HTTP/1.1 100 Continue\r\n\r\nHTTP/1.1 200 OK\r\n"
            "Transfer-Encoding: chunked\r\n\r\n"
            "4\r\nall \r\n5\r\nof it\r\n0\r\n\r\n");
    // Its queue is full, so that the system leaves further callers without an answer.
    const LocalPort busy;
    listen(busy.Socket, 0);
    std::vector<int> callers;
    for (int i = 0; i < 4; ++i) {
        // Without blocking, connect returns at once even when the queue takes no more callers. The
        // sockets stay open until the end of the test to keep it full.
        callers.push_back(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0));
        connect(callers.back(), busy.Address(), sizeof(sockaddr_in));
    }
    LoopbackServer slow({.Requested = [](const auto&, auto answer) {
        // Keeps the answer functions without calling them, so these requests stay open until the
        // client gives up.
        static std::vector<decltype(answer)> unanswered;
        unanswered.push_back(answer);
    }});

    struct Case {
        const char* Name;
        HttpRequest Request;
        HttpState End;
        bool Abort = false;
    };
    // The smuggled header goes to a peer that would answer well, so its error can only come from
    // the client refusing the line break in the value.
    std::vector<Case> cases = {
        {"refused", {.Url = nobody.Url()}, HttpState::Error},
        {"cut short", {.Url = cutShort.Url()}, HttpState::Error},
        {"cut within a chunk", {.Url = cutChunk.Url()}, HttpState::Error},
        {"closed without a word", {.Url = silent.Url()}, HttpState::Error},
        {"not HTTP", {.Url = babble.Url()}, HttpState::Error},
        {"length unknown", {.Url = untilClosed.Url()}, HttpState::Finished},
        {"chunked", {.Url = chunked.Url()}, HttpState::Finished},
        {"no connection in time", {.Url = busy.Url(), .ConnectTimeout = 200ms}, HttpState::ConnectTimedOut},
        {"no answer in time", {.Url = UrlOf(slow), .Timeout = 200ms}, HttpState::TimedOut},
        {"aborted", {.Url = UrlOf(slow)}, HttpState::Aborted, true},
        {"not an address", {.Url = "no/address"}, HttpState::Error},
        {"other scheme", {.Url = "ws://127.0.0.1/"}, HttpState::Error},
        {"smuggled header", {.Url = untilClosed.Url(), .Headers = {{"A", "b\r\nC: d"}}}, HttpState::Error},
    };
    std::vector<int> reports(cases.size());
    for (size_t i = 0; i < cases.size(); ++i) {
        // The callback runs after the loop has ended, so it holds its own copy of i.
        cases[i].Request.OnFinished = [&, i](const HttpCall& call) {
            ++reports[i];
            EXPECT_EQ(call.State(), cases[i].End) << cases[i].Name << ": " << call.Error();
            // What had arrived before a failure is not handed out as a body.
            EXPECT_EQ(call.Response().Body, cases[i].End == HttpState::Finished ? "all of it" : "") << cases[i].Name;
        };
        const auto call = Http::Send(cases[i].Request);
        // Aborting doesn't silence the callback: it still comes, once, with the state Aborted.
        if (cases[i].Abort) call->Abort();
    }
    EXPECT_TRUE(FramesUntil([&] { return std::ranges::count(reports, 0) == 0; }));
    // Leaves time for a second report to show up, which the count would then reveal.
    FramesFor(50ms);
    EXPECT_THAT(reports, testing::Each(1));
    for (const int caller : callers) close(caller);
}

TEST(Http, AServerGetsNoMoreConnectionsThanAllowed) {
    // Only the server's callbacks touch this list. The two counters are also used by the test's
    // thread and are therefore atomic.
    std::vector<std::function<void(HttpResponse)>> waiting;
    std::atomic<size_t> most = 0, allowed = 3;
    LoopbackServer server({.Requested = [&](const auto&, auto answer) {
        waiting.push_back(answer);
        most = std::max(most.load(), waiting.size());
        // Answers are held back until as many requests wait as are allowed, so the client has to
        // open that many connections. The request counts below must be multiples of the limit: 9
        // makes three groups of 3, but a tenth request would wait forever.
        if (waiting.size() != allowed) return;
        // Time enough for one too many to show up.
        server.Run(
            [&] {
                // The list is emptied before the first answer goes out, since each answer can
                // bring in the next request.
                for (const auto& each : std::exchange(waiting, {})) each({.Status = 200});
            },
            30ms);
    }});
    const auto check = [&](int requests) {
        int finished = 0;
        for (int i = 0; i < requests; ++i) {
            // Connections that are kept and ones that are closed count towards the same limit.
            Http::Send({.Url = UrlOf(server), .KeepAlive = i % 2 == 0, .OnFinished = [&](const HttpCall& call) {
                            finished += call.State() == HttpState::Finished;
                        }});
        }
        EXPECT_TRUE(FramesUntil([&] { return finished == requests; }));
        EXPECT_EQ(most, allowed);
    };
    check(9);
    Http::SetMaxConnectionsPerServer(0);
    // Zero is ignored, so the limit stays at 3.
    EXPECT_EQ(Http::MaxConnectionsPerServer(), 3);
    Http::SetMaxConnectionsPerServer(5);
    allowed = 5;
    check(10);
    // The limit holds for the whole process, so later tests need the usual value back.
    Http::SetMaxConnectionsPerServer(3);
}

TEST(Http, AConnectionThatTheServerHasClosedIsNotUsedAgain) {
    // Nothing in the answer announces that the connection will close, so the client has reason to
    // keep it.
    const RawPeer peer("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
    for (int i = 1; i <= 3; ++i) {
        const auto call = Http::Send({.Url = peer.Url()});
        call->Wait();
        EXPECT_EQ(call->State(), HttpState::Finished) << call->Error();
        // Each call must reach the peer over a connection of its own, and the next one starts only
        // when this one has been counted.
        EXPECT_TRUE(FramesUntil([&] { return peer.Served == i; }));
    }
}

TEST(Http, RedirectionsAreFollowedWithoutCarryingSecretsToOtherServers) {
    const auto describe = [](const LoopbackServer::Request& request, const auto& answer) {
        const std::string* secret = request.Headers.Find("Authorization");
        // Puts method, target, body and secret into the answer, so that one text shows all that
        // arrived.
        answer({.Status = 200,
                .Body = request.Method + " " + request.Target + " " + request.Body + (secret ? " " + *secret : "")});
    };
    // Declared first, so that it outlives the server whose callback refers to it.
    LoopbackServer other({.Requested = describe});
    LoopbackServer server({.Requested = [&](const LoopbackServer::Request& request, auto answer) {
        static const std::map<std::string, std::pair<int, std::string>> links = {
            {"/a/moved?x=1", {302, "here"}}, {"/a/same", {307, "/here?y"}}, {"/round", {301, "/round"}}};
        if (request.Target == "/away")
            return answer({.Status = 303, .Headers = {{"Location", UrlOf(other, "/there")}}});
        const auto link = links.find(request.Target);
        if (link == links.end()) return describe(request, answer);
        answer({.Status = link->second.first, .Headers = {{"Location", link->second.second}}});
    }});
    // After 302 and 303 the POST becomes a GET without a body, while 307 keeps both. "here" is
    // resolved against /a/moved and gives /a/here. Another port counts as another server and
    // doesn't get the key. A circle ends with the last redirection as the answer.
    const std::tuple<const char*, int, const char*> cases[] = {{"/a/moved?x=1", 200, "GET /a/here  key"},
                                                               {"/a/same", 200, "POST /here?y body key"},
                                                               {"/away", 200, "GET /there "},
                                                               {"/round", 301, ""}};
    for (const auto& [target, status, body] : cases) {
        const auto call = Http::Send(
            {.Method = "POST", .Url = UrlOf(server, target), .Headers = {{"authorization", "key"}}, .Body = "body"});
        call->Wait();
        EXPECT_EQ(call->Response().Status, status) << target << ": " << call->Error();
        EXPECT_EQ(call->Response().Body, body);
    }
}
