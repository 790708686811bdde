/*
 * Checks that encrypted connections, for Http and WebSocket alike, work only with a trusted
 * certificate that names the server. The test makes its certificates itself and has the client
 * trust one of them through SSL_CERT_FILE. A TlsPeer then presents a certificate on a local port
 * and answers whoever completes the handshake, either with a short HTTP answer or with a WebSocket
 * greeting.
 */
#include <openssl/pem.h>
#include <openssl/sha.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

#include "engine/Core/Codecs.h"
#include "engine/Files/Files.h"
#include "engine/Net/Http.h"
#include "engine/Net/WebSocket.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/Net/Frames.h"
#include "tests/engine/Net/RawPeer.h"

using namespace Engine;

namespace {

// A certificate for "localhost" that vouches for itself, with its key.
struct Certificate {
    Certificate() {
        // Versions count from zero, so 2 means X.509 version 3, which the extension below needs.
        X509_set_version(Cert, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(Cert), 1);
        // Valid from an hour ago until an hour from now.
        X509_gmtime_adj(X509_getm_notBefore(Cert), -3600);
        X509_gmtime_adj(X509_getm_notAfter(Cert), 3600);
        X509_set_pubkey(Cert, Key);
        X509_NAME_add_entry_by_txt(X509_get_subject_name(Cert), "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
        // Issuer and subject are the same, and the certificate is signed with its own key, so it
        // can be its own root.
        X509_set_issuer_name(Cert, X509_get_subject_name(Cert));
        X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
        X509_add_ext(Cert, names, -1);
        // X509_add_ext has added a copy, so this one still has to be freed.
        X509_EXTENSION_free(names);
        // Comes last, because the signature covers all fields set before.
        X509_sign(Cert, Key, EVP_sha256());
    }
    ~Certificate() {
        X509_free(Cert);
        EVP_PKEY_free(Key);
    }
    std::string Text() const {
        BIO* memory = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(memory, Cert);
        char* data;
        const std::string text(data, static_cast<size_t>(BIO_get_mem_data(memory, &data)));
        BIO_free(memory);
        return text;
    }
    EVP_PKEY* const Key = EVP_EC_gen("P-256");
    X509* const Cert = X509_new();
};

// Answers "ok" to whoever accepts its certificate, and greets those who want a WebSocket.
class TlsPeer : public LocalPort {
public:
    explicit TlsPeer(const Certificate& certificate) {
        SSL_CTX_use_certificate(m_context, certificate.Cert);
        SSL_CTX_use_PrivateKey(m_context, certificate.Key);
        listen(Socket, 4);
        // Starts only when the context has its certificate and the socket listens, since the
        // thread uses both at once.
        m_thread = std::thread([this] {
            for (int peer; (peer = accept(Socket, nullptr, nullptr)) >= 0; close(peer)) {
                SSL* stream = SSL_new(m_context);
                SSL_set_fd(stream, peer);
                char request[4096];
                int count = 0;
                // A client that refuses the certificate breaks off the handshake, so SSL_accept
                // fails and no answer is sent. The request has to arrive in a single read.
                if (SSL_accept(stream) == 1 && (count = SSL_read(stream, request, sizeof request)) > 0) {
                    const std::string answer = AnswerTo({request, static_cast<size_t>(count)});
                    SSL_write(stream, answer.data(), static_cast<int>(answer.size()));
                }
                SSL_free(stream);
            }
        });
    }
    ~TlsPeer() {
        // Wakes the thread from accept, which then fails and ends the loop. The context may be
        // freed only after the join, as the thread still uses it until then.
        shutdown(Socket, SHUT_RDWR);
        m_thread.join();
        SSL_CTX_free(m_context);
    }

private:
    static std::string AnswerTo(const std::string& request) {
        const std::string name = "Sec-WebSocket-Key: ";
        // The header is searched in exactly this spelling; a request without it counts as plain
        // HTTP.
        const size_t at = request.find(name);
        if (at == std::string::npos) return "HTTP/1.1 200 OK\r\nContent-Length: 2\r\nConnection: close\r\n\r\nok";
        const size_t start = at + name.size();
        // The WebSocket standard asks for the client's key with this fixed text appended, hashed
        // with SHA-1 and sent back in Base64.
        const std::string key =
            request.substr(start, request.find('\r', start) - start) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
        unsigned char hash[20];
        SHA1(reinterpret_cast<const unsigned char*>(key.data()), key.size(), hash);
        // A first message follows the headers in the same write: 0x81 marks a complete text frame
        // and 0x05 its length. The client must not lose bytes that come along with the handshake.
        return "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
               "Sec-WebSocket-Accept: "
               + ToBase64({reinterpret_cast<const char*>(hash), sizeof hash}) + "\r\n\r\n\x81\x05hello";
    }
    SSL_CTX* const m_context = SSL_CTX_new(TLS_server_method());
    std::thread m_thread;
};

}  // namespace

TEST(Https, OnlyACertificateThatIsTrustedAndNamesTheServerWillDo) {
    // The client reads the trusted certificates once, at its first encrypted connection.
    static const Certificate trusted;
    // Static, so that the file stays there until the process ends.
    static const TestFolder folder;
    Files::Save(folder / "trusted.pem", trusted.Text());
    // Has to be set before the first encrypted connection of the whole process, or it has no
    // effect.
    setenv("SSL_CERT_FILE", (folder / "trusted.pem").c_str(), true);

    const Certificate unknown;
    const TlsPeer good(trusted), bad(unknown);
    // Both certificates carry the same names and differ in their keys, so the last case fails for
    // lack of trust alone, and the second for the host name alone.
    const std::tuple<const TlsPeer&, std::string, HttpState> cases[] = {{good, "localhost", HttpState::Finished},
                                                                        {good, "127.0.0.1", HttpState::Error},
                                                                        {bad, "localhost", HttpState::Error}};
    for (const auto& [peer, host, end] : cases) {
        const auto call = Http::Send({.Url = "https://" + host + ":" + std::to_string(peer.Number()) + "/"});
        call->Wait();
        EXPECT_EQ(call->State(), end) << host << ": " << call->Error();
        EXPECT_EQ(call->Response().Body, end == HttpState::Finished ? "ok" : "");

        // Declared before the socket, whose callbacks write to it, so that it outlives them.
        std::string heard;
        const WebSocket socket("wss://" + host + ":" + std::to_string(peer.Number()) + "/",
                               {.Text = [&](const std::string& text) { heard = text; },
                                .Failed = [&](const std::string&) { heard = "failed"; }});
        EXPECT_TRUE(FramesUntil([&] { return !heard.empty(); }));
        EXPECT_EQ(heard, end == HttpState::Finished ? "hello" : "failed") << host;
    }
}
