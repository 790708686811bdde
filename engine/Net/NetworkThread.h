#pragma once

#include <memory>
#include <thread>

namespace boost::asio {
class io_context;
}

namespace Engine {

// A thread on which connections advance, whatever the main thread does. All clients share one; each server that runs
// in this process has its own, so that the two sides never wait for each other.
class NetworkThread {
public:
    NetworkThread();
    ~NetworkThread();
    boost::asio::io_context& Context() { return *m_context; }
    // Waits for the thread's end. Nothing advances any more.
    void Stop();

    static boost::asio::io_context& OfClients();

private:
    std::unique_ptr<boost::asio::io_context> m_context;
    std::thread m_thread;
};

}  // namespace Engine
