#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace Engine {
class HttpCall;
}

namespace Varnok {

// Single requests that answer with a text. The callbacks come on the main thread, one of them, once.
class SimpleHttpSender {
public:
    using Finished = std::function<void(const std::string& data)>;
    // The code is 0 when there was no answer at all; the info says why then.
    using Failure = std::function<void(int32_t code, const std::string& info)>;

    static void Initialize() {}
    static void Exit() {}
    // Goes along with each request from now on, as "Authorization". Empty for none.
    static void SetVerify(std::string verify) { ms_Verify = std::move(verify); }

    static void Send(const std::string& url, Finished finished, Failure failure = {});
    // Posts JSON.
    static void Send(const std::string& url, const std::string& data, Finished finished, Failure failure = {});

    // What a call that didn't succeed has to say: the server's text, or why there is none.
    static std::string FailureText(const Engine::HttpCall& call);

private:
    static std::string ms_Verify;
};

}  // namespace Varnok
