#pragma once

#include <filesystem>

namespace Engine {

// A file on which programs that run side by side agree: many hold it together, or one alone. It is let go with the
// object, or when the program ends in whatever way.
class FileLock {
public:
    FileLock() = default;
    explicit FileLock(const std::filesystem::path& path);  // makes the file, and holds nothing yet
    ~FileLock();
    FileLock(FileLock&& other) noexcept;
    FileLock& operator=(FileLock&& other) noexcept;

    void Share();      // waits while somebody holds it alone
    void WaitAlone();  // for as long as anybody holds it
    bool TakeAlone();  // at once, or not at all; whoever fails holds nothing any more

private:
    int m_file = -1;
};

}  // namespace Engine
