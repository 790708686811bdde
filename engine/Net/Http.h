#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "engine/Core/Enum.h"
#include "engine/Net/HttpMessage.h"

namespace Engine {

class HttpCall;
class HttpExchange;

// What to ask of a server.
struct HttpRequest {
    std::string Method = "GET";
    std::string Url;
    HttpHeaders Headers = {};
    std::string Body = {};
    bool KeepAlive = true;  // leaves the connection open for the next request to this server
    bool NoCache = false;   // asks for a fresh answer from caches on the way
    // Counted from the moment when the request's turn has come, see Http::SetMaxConnectionsPerServer.
    std::chrono::milliseconds ConnectTimeout = std::chrono::seconds(20);
    std::chrono::milliseconds Timeout = std::chrono::seconds(60);

    // Both arrive on the main thread. The total is 0 as long as the server doesn't tell it.
    std::function<void(int64_t received, int64_t total)> OnProgress = {};
    // Called exactly once, however the call ends.
    std::function<void(const HttpCall& call)> OnFinished = {};
};

ENGINE_ENUM(HttpState, int32_t, Queued, Processing, Finished, Error, Aborted, ConnectTimedOut, TimedOut)

// One request on its way, and then its outcome. It goes on when nobody holds it.
class HttpCall {
public:
    // Changes at any moment, not only when callbacks arrive.
    HttpState State() const { return m_state; }
    bool IsDone() const { return State() >= HttpState::Finished; }
    // Blocks until the call is done. OnFinished still comes with the next frame.
    void Wait() const;
    // The call ends as Aborted, unless it has ended already.
    void Abort();

    const HttpRequest& Request() const { return m_request; }
    // These two belong to the network until the call is done. The response is empty unless the state is Finished, which
    // says that the server has answered, with whatever status.
    const HttpResponse& Response() const { return m_response; }
    const std::string& Error() const { return m_error; }

private:
    friend class HttpExchange;
    HttpRequest m_request;
    HttpResponse m_response;
    std::string m_error;
    std::atomic<HttpState> m_state = HttpState::Queued;
    std::atomic<int64_t> m_received = 0, m_total = 0;
    std::atomic<bool> m_progressPosted = false;
    std::weak_ptr<HttpExchange> m_exchange;
};

namespace Http {

// Follows redirections and checks the certificates of https servers. An address that can't be used ends the call as
// Error, like any other failure.
std::shared_ptr<HttpCall> Send(HttpRequest request);

// Requests beyond this number wait for their turn. 3 at first; less than 1 changes nothing.
void SetMaxConnectionsPerServer(int count);
int MaxConnectionsPerServer();

}  // namespace Http
}  // namespace Engine
