#pragma once

#include "engine/Net/HttpMessage.h"
#include "game/Basics/Net/NetBaseConnector.h"

namespace Engine {
class HttpCall;
}

namespace Varnok {

// Posts each message to a server; what it answers arrives like any received message. There is no connection to lose:
// after Connect it counts as connected.
//
// Connect takes two addresses, one for messages with an id and one for messages with a name. Send takes the message and
// that id (int32_t) or name, which is appended to its address.
class NetHttpBaseConnector : public NetBaseConnector {
public:
    void Initialize() override;
    void Exit() override { m_Headers = {}; }
    void Connect(const NetArgs& args) override;

protected:
    virtual void HandleResponse(const std::string& body) = 0;
    // The address for the second value of Send; throws Engine::ValueTypeError when it is neither id nor name.
    std::string UrlFor(const Engine::Value& address) const;
    void Post(std::string url, Engine::HttpHeaders headers, std::string body);

    Engine::HttpHeaders m_Headers;

private:
    void OnRequestFinished(const Engine::HttpCall& call);
    std::string m_UrlInt, m_UrlStr;
};

class HttpBytesConnector : public NetHttpBaseConnector {
public:
    void Send(const NetArgs& args) override;

protected:
    void HandleResponse(const std::string& body) override;
};

class HttpTextConnector : public NetHttpBaseConnector {
public:
    void Send(const NetArgs& args) override;

protected:
    void HandleResponse(const std::string& body) override;
};

}  // namespace Varnok
