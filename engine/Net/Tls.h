// For the .cpp files of this folder: includes Boost.
#pragma once

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <string>

namespace Engine {

// Encrypted connections of clients. The server must have a certificate that this machine trusts.
boost::asio::ssl::context& TlsContext();

// The certificate must name this host, too.
template <class Socket>
void ExpectHost(boost::asio::ssl::stream<Socket>& stream, const std::string& host) {
    stream.set_verify_callback(boost::asio::ssl::host_name_verification(host));
    boost::system::error_code notAnAddress;
    boost::asio::ip::make_address(host, notAnAddress);
    if (notAnAddress) SSL_set_tlsext_host_name(stream.native_handle(), host.c_str());
}

}  // namespace Engine
