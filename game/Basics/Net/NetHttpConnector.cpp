/*
 * Sends messages as HTTP posts and feeds the answers to the managers of received messages. Connect
 * only stores two base addresses and reports success; no request goes out before Send. Send picks
 * the address with UrlFor and hands over to Post, whose callback ends in OnRequestFinished. From
 * there a good answer goes to HandleResponse, which queues it as bytes or as text depending on the
 * connector, and a failure raises the connect error event. Initialize has to run before text is
 * sent by name, because it fills the headers for that.
 */
#include "game/Basics/Net/NetHttpConnector.h"

#include "engine/Net/Http.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Net/KeyValue/NetDataReceiveManager.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/SimpleHttpSender.h"
#include "game/Basics/Settings/ChannelConfig.h"
#include "game/Basics/Settings/SystemConfig.h"

namespace Varnok {
namespace {
constexpr const char* mc_Cook = "Cookies";
constexpr const char* mc_VS = "vs=";
}  // namespace

void NetHttpBaseConnector::Initialize() {
    m_Headers = {{"Osversion", "10"},
                 {"Appversion", SystemConfig::GetClientVersion()},
                 {"Channeltag", ChannelConfig::GetCurrentChannel()},
                 {"Deviceid", Engine::Platform::DeviceId()},
                 {"Apppackage", Engine::Platform::Program().Identifier},
                 {"Devicemodel", "Android"}};
}

void NetHttpBaseConnector::Connect(const NetArgs& args) {
    if (args.size() < 2) return LogManager::Error("NetHttp the number of connect parameters need to two or more!");
    m_UrlInt = args[0].AsOr(std::string());
    m_UrlStr = args[1].AsOr(std::string());
    // Raised after both addresses are stored, so that a handler which sends at once already finds
    // them.
    TriggerConnectedEvent();
    LogManager::FormatInfo("NetHttp Connect: UrlInt( {0} ), UrlStr( {1} )", m_UrlInt, m_UrlStr);
}

// Nothing is put between the two parts, so the base address must bring its own separator: "msg="
// and the id 12 give "msg=12".
std::string NetHttpBaseConnector::UrlFor(const Engine::Value& address) const {
    return address.Is<int32_t>() ? m_UrlInt + address.Text() : m_UrlStr + address.As<std::string>();
}

void NetHttpBaseConnector::Post(std::string url, Engine::HttpHeaders headers, std::string body) {
    Engine::Http::Send({.Method = "POST",
                        .Url = std::move(url),
                        .Headers = std::move(headers),
                        .Body = std::move(body),
                        .Timeout = std::chrono::seconds(20),
                        .OnFinished = [self = Engine::Ref(this)](const auto& call) { self->OnRequestFinished(call); }});
}

void NetHttpBaseConnector::OnRequestFinished(const Engine::HttpCall& call) {
    const Engine::HttpResponse& response = call.Response();
    const std::string& url = call.Request().Url;
    // Only 200 counts as success; a 204 would end as a failure. A 200 without a body is just a
    // warning and raises no error event.
    if (response.Status == 200) {
        if (!response.Body.empty()) return HandleResponse(response.Body);
        return LogManager::FormatWarning("NetHttp send( {0} ) response empty data...", url);
    }
    const std::string data = SimpleHttpSender::FailureText(call);
    LogManager::FormatError("NetHttp send( {0} ) failure: code( {1} ), data( {2} )", url, response.Status, data);
    TriggerConnectErrorEvent(data);
}

void HttpBytesConnector::Send(const NetArgs& args) {
    if (args.size() < 2) return LogManager::Error("NetHttpBytes the number of send parameters need to two or more!");
    const auto body = args[0].AsOr(NetBytes());
    const std::string url = UrlFor(args[1]);
    LogManager::FormatDebug("NetHttpBytes {0} send: {1}", args[1].Is<int32_t>() ? "int" : "string", url);
    // The body is copied by its iterators, so zero bytes in a frame don't cut it short. The
    // headers stay empty here, unlike those of the text connector.
    Post(url, {}, std::string(body.begin(), body.end()));
}

void HttpBytesConnector::HandleResponse(const std::string& body) {
    NetBytesReceiveManager::AddNetBytes(NetBytes(body.begin(), body.end()));
}

void HttpTextConnector::Send(const NetArgs& args) {
    if (args.size() < 2) return LogManager::Error("NetHttp the number of send parameters need to two or more!");
    const bool byId = args[1].Is<int32_t>();
    const std::string url = UrlFor(args[1]);
    LogManager::FormatDebug("NetHttp {0} send: {1}", byId ? "int" : "string", url);
    // This is a copy: adding the cookie below leaves m_Headers as it was, so cookies don't pile up
    // from one message to the next.
    Engine::HttpHeaders headers = byId ? Engine::HttpHeaders() : m_Headers;
    // Fetched anew for each message, so a changed value goes out with the next one.
    headers.Add(mc_Cook, mc_VS + NetConnectorManager::GetSpecial());
    Post(url, std::move(headers), args[0].AsOr(std::string()));
}

void HttpTextConnector::HandleResponse(const std::string& body) {
    NetDataReceiveManager::AddNetData(body);
}

}  // namespace Varnok
