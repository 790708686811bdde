/*
 * Gives tests a loopback port and a server on it that sends the same bytes to whoever connects.
 * RawPeer listens on the socket that LocalPort has bound and serves from a thread of its own, one
 * connection after the other. Its destructor runs before that of LocalPort, so the thread has
 * ended when the socket is closed.
 */
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>
#include <thread>

// A port of this machine. Nobody answers there until somebody listens on its socket.
class LocalPort {
public:
    LocalPort() : Socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        m_address.sin_family = AF_INET;
        m_address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof m_address;
        // The port is still 0 here, which lets the kernel choose a free one; getsockname then
        // reads it back for Number and Url.
        bind(Socket, reinterpret_cast<sockaddr*>(&m_address), size);
        getsockname(Socket, reinterpret_cast<sockaddr*>(&m_address), &size);
    }
    ~LocalPort() { close(Socket); }
    LocalPort(const LocalPort&) = delete;
    LocalPort& operator=(const LocalPort&) = delete;

    uint16_t Number() const { return ntohs(m_address.sin_port); }
    std::string Url(const std::string& scheme = "http") const {
        return scheme + "://127.0.0.1:" + std::to_string(Number()) + "/";
    }
    const sockaddr* Address() const { return reinterpret_cast<const sockaddr*>(&m_address); }

    const int Socket;

private:
    sockaddr_in m_address{};
};

// Reads one request from each connection, answers with fixed bytes, right or wrong, and hangs up.
class RawPeer : public LocalPort {
public:
    explicit RawPeer(std::string answer) {
        listen(Socket, 16);
        m_thread = std::thread([this, answer = std::move(answer)] {
            for (int peer; (peer = accept(Socket, nullptr, nullptr)) >= 0; close(peer), ++Served) {
                std::string request;
                char buffer[4096];
                while (request.find("\r\n\r\n") == std::string::npos) {
                    const ssize_t count = recv(peer, buffer, sizeof buffer, 0);
                    if (count <= 0) break;
                    request.append(buffer, static_cast<size_t>(count));
                }
                // The peer may be gone already; without MSG_NOSIGNAL that could raise SIGPIPE and
                // end the whole test program.
                send(peer, answer.data(), answer.size(), MSG_NOSIGNAL);
            }
        });
    }
    ~RawPeer() {
        // Wakes the thread from accept, which then fails and ends the loop; join would wait for
        // ever otherwise.
        shutdown(Socket, SHUT_RDWR);
        m_thread.join();
    }

    std::atomic<int> Served = 0;

private:
    std::thread m_thread;
};
