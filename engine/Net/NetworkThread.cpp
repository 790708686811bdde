/*
 * Runs an io_context on its own thread until Stop ends and joins it.
 */
#include "engine/Net/NetworkThread.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>

#include "engine/Core/Log.h"

namespace Engine {

NetworkThread::NetworkThread() : m_context(std::make_unique<boost::asio::io_context>(1)) {
    m_thread = std::thread([&context = *m_context] {
        // Keeps run from returning when nothing is pending. The loop enters it again when an
        // exception has cut it short.
        const auto work = boost::asio::make_work_guard(context);
        while (!context.stopped()) Guarded("network", [&] { context.run(); });
    });
}

NetworkThread::~NetworkThread() {
    Stop();
}

void NetworkThread::Stop() {
    m_context->stop();
    // Stop may come twice, from an owner and then from the destructor.
    if (m_thread.joinable()) m_thread.join();
}

boost::asio::io_context& NetworkThread::OfClients() {
    // Stopped at exit but never destroyed: destruction would wait for name look-ups that nobody answers.
    static auto* thread = new NetworkThread;
    static const struct Stopper {
        ~Stopper() { thread->Stop(); }
    } stopper;
    return thread->Context();
}

}  // namespace Engine
