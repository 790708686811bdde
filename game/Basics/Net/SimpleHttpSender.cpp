#include "game/Basics/Net/SimpleHttpSender.h"

#include "engine/Net/Http.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

void Start(const char* kind, Engine::HttpRequest request, const std::string& verify,
           SimpleHttpSender::Finished finished, SimpleHttpSender::Failure failure) {
    if (request.Url.empty() || !finished)
        return LogManager::FormatError("SimpleHttp {0} send url or finished func is null!", kind);
    LogManager::FormatDebug("SimpleHttp {0} send: {1}", kind, request.Url);
    if (!verify.empty()) request.Headers.Set("Authorization", verify);
    request.OnFinished = [=](const Engine::HttpCall& call) {
        const Engine::HttpResponse& response = call.Response();
        if (response.Status == 200) return finished(response.Body);
        const std::string info = SimpleHttpSender::FailureText(call);
        LogManager::FormatError("SimpleHttp {0} send( {1} ) failure: code( {2} ), data( {3} )", kind,
                                call.Request().Url, response.Status, info);
        if (failure) failure(response.Status, info);
    };
    Engine::Http::Send(std::move(request));
}

}  // namespace

std::string SimpleHttpSender::ms_Verify;

void SimpleHttpSender::Send(const std::string& url, Finished finished, Failure failure) {
    Start("get", {.Url = url}, ms_Verify, std::move(finished), std::move(failure));
}

void SimpleHttpSender::Send(const std::string& url, const std::string& data, Finished finished, Failure failure) {
    Engine::HttpRequest request{.Method = "POST", .Url = url, .Body = data};
    if (!data.empty()) request.Headers.Set("Content-Type", "application/json");
    Start("post", std::move(request), ms_Verify, std::move(finished), std::move(failure));
}

std::string SimpleHttpSender::FailureText(const Engine::HttpCall& call) {
    if (call.State() == Engine::HttpState::Finished) return call.Response().Body;
    return call.Error().empty() ? Engine::ToText(call.State()) : call.Error();
}

}  // namespace Varnok
