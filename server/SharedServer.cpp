/*
 * Decides which of several processes runs the server for one set of accounts. An exclusive lock on
 * a file beside them settles it, and the text of that file is the port that the others need. The
 * constructor tries for the lock: with it, it serves; without it, it reads the port and leaves a
 * thread that goes on trying, then serves at that same port. The port is written after the server
 * has been made, so an empty file means a start under way.
 */
#include "server/SharedServer.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <condition_variable>

#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"

namespace Server {

using namespace std::chrono_literals;

SharedServer::Lock::Lock(const std::string& path) : m_file(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    if (m_file < 0) throw std::system_error(errno, std::generic_category(), "can't open " + path);
}

SharedServer::Lock::~Lock() {
    // Closing gives up the lock too, so it comes free even when the process crashes.
    close(m_file);
}

bool SharedServer::Lock::TryTake() {
    if (flock(m_file, LOCK_EX | LOCK_NB) != 0) return false;
    // What the last holder wrote would send others to a server that has ended.
    SetPort(0);
    return true;
}

void SharedServer::Lock::Release() {
    flock(m_file, LOCK_UN);
}

uint16_t SharedServer::Lock::Port() const {
    char text[6];
    const ssize_t size = pread(m_file, text, sizeof text, 0);
    return size > 0 ? Engine::ParseOr0<uint16_t>({text, static_cast<size_t>(size)}) : uint16_t(0);
}

void SharedServer::Lock::SetPort(uint16_t port) {
    const std::string text = port ? std::to_string(port) : "";
    if (ftruncate(m_file, 0) != 0 || pwrite(m_file, text.data(), text.size(), 0) != static_cast<ssize_t>(text.size()))
        throw std::system_error(errno, std::generic_category(), "can't write down the server's port");
}

SharedServer::SharedServer(std::filesystem::path accounts)
    : m_accounts(std::move(accounts)), m_lock(m_accounts.string() + ".lock") {
    // Another server may be just starting, or just ending.
    for (const auto end = std::chrono::steady_clock::now() + 10s; std::chrono::steady_clock::now() < end;
         std::this_thread::sleep_for(10ms)) {
        m_server = TryToServe(0);
        m_port = m_server ? m_server->Port() : m_lock.Port();
        if (m_server) return;
        if (!m_port) continue;
        Engine::Log::Info("server: another game runs it already, at " + Address());
        // The thread sets m_server. As the last member it is destroyed first, which stops and
        // joins it while m_server and m_lock still exist.
        m_heir = std::jthread([this](const std::stop_token& stop) { WaitForTurn(stop); });
        return;
    }
    throw std::runtime_error("Another game uses " + m_accounts.string() + ", but lets nobody in.");
}

std::unique_ptr<GameServer> SharedServer::TryToServe(uint16_t port) {
    if (!m_lock.TryTake()) return nullptr;
    try {
        auto server = std::make_unique<GameServer>(GameServer::Options{.Accounts = m_accounts, .Port = port});
        m_lock.SetPort(server->Port());
        return server;
    } catch (...) {
        m_lock.Release();
        throw;
    }
}

void SharedServer::WaitForTurn(const std::stop_token& stop) {
    std::mutex lock;
    std::condition_variable_any wake;
    std::unique_lock guard(lock);
    auto pause = 200ms;
    while (!m_server) {
        // The condition never holds and nobody notifies: this is a pause that a stop request cuts
        // short.
        wake.wait_for(guard, stop, pause, [] { return false; });
        if (stop.stop_requested()) return;
        // Its port may be in use for a moment longer.
        if (!Engine::Guarded("server", [&] { m_server = TryToServe(m_port); })) pause = 2000ms;
    }
    Engine::Log::Info("server: the other game has ended, this one runs it now");
}

}  // namespace Server
