// For the .cpp files of this folder: includes Boost.
#pragma once

#include <boost/beast/http/basic_parser.hpp>

#include "engine/Net/HttpMessage.h"
#include "engine/Net/Limits.h"

namespace Engine {

// Collects one message from the bytes of a connection. The body grows with what has really arrived, whatever length
// the header claims.
template <bool IsRequest>
class HttpParser : public boost::beast::http::basic_parser<IsRequest> {
public:
    using Error = boost::beast::error_code;
    using Text = boost::beast::string_view;

    HttpParser() {
        this->eager(true);
        this->header_limit(NetLimits::Header);
        this->body_limit(IsRequest ? NetLimits::Message : NetLimits::Answer);
    }

    // Takes the bytes that belong to the message off the front of `data`.
    void Feed(std::string& data, Error& error) {
        size_t used = 0;
        while (used < data.size() && !this->is_done()) {
            const size_t taken = this->put(boost::asio::buffer(data.data() + used, data.size() - used), error);
            used += taken;
            if (error == boost::beast::http::error::need_more) {
                // The line before a piece of the body has no limit of its own.
                error = {};
                if (data.size() - used > NetLimits::Header) error = boost::beast::http::error::header_limit;
                break;
            }
            if (error || taken == 0) break;
        }
        data.erase(0, used);
    }

    std::string Method, Target;  // of a request
    HttpResponse Message;        // a request leaves its status at 0

private:
    void on_request_impl(boost::beast::http::verb, Text method, Text target, int, Error&) override {
        Method = std::string(method);
        Target = std::string(target);
    }
    void on_response_impl(int code, Text reason, int, Error&) override {
        Message.Status = code;
        Message.StatusText = std::string(reason);
    }
    void on_field_impl(boost::beast::http::field, Text name, Text value, Error&) override {
        Message.Headers.Add(std::string(name), std::string(value));
    }
    void on_header_impl(Error&) override {}
    void on_body_init_impl(const boost::optional<uint64_t>&, Error&) override {}
    size_t on_body_impl(Text body, Error&) override {
        Message.Body.append(body.data(), body.size());
        return body.size();
    }
    void on_chunk_header_impl(uint64_t, Text, Error&) override {}
    size_t on_chunk_body_impl(uint64_t, Text body, Error& error) override { return on_body_impl(body, error); }
    void on_finish_impl(Error&) override {}
};

}  // namespace Engine
