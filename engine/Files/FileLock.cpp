/*
 * Wraps flock on an open descriptor: the constructor opens the file, Share, WaitAlone and
 * TakeAlone ask for the lock, and closing the descriptor gives it up.
 */
#include "engine/Files/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>
#include <utility>

namespace Engine {

FileLock::FileLock(const std::filesystem::path& path) {
    std::filesystem::create_directories(path.parent_path());
    m_file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (m_file < 0) throw std::system_error(errno, std::generic_category(), "can't open " + path.string());
}

FileLock::~FileLock() {
    if (m_file >= 0) close(m_file);
}

FileLock::FileLock(FileLock&& other) noexcept : m_file(std::exchange(other.m_file, -1)) {}

FileLock& FileLock::operator=(FileLock&& other) noexcept {
    // The old descriptor goes to the other object, whose destructor closes it, so a lock held here
    // lasts until then.
    std::swap(m_file, other.m_file);
    return *this;
}

void FileLock::Share() {
    while (flock(m_file, LOCK_SH) != 0 && errno == EINTR) {
    }
}

void FileLock::WaitAlone() {
    while (flock(m_file, LOCK_EX) != 0 && errno == EINTR) {
    }
}

bool FileLock::TakeAlone() {
    return flock(m_file, LOCK_EX | LOCK_NB) == 0;
}

}  // namespace Engine
