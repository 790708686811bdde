/*
 * Reads whole files into memory, and replaces them by way of a temporary file in the same folder.
 * Save holds a flock on that temporary while it writes; ClearUnfinished tries for the same lock
 * and passes over a file whose lock it can't get. Load builds on Read and turns a failed parse
 * into a warning and a renamed file, while read errors go on to the caller.
 */
#include "engine/Files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <fstream>
#include <system_error>

#include "engine/Core/Log.h"
#include "engine/Core/Unicode.h"

namespace Engine {
namespace {

namespace fs = std::filesystem;

// In the names of files that are being written, before six random characters.
constexpr std::string_view Unfinished = ".unfinished-";

[[noreturn]] void Fail(const std::string& what) {
    throw std::system_error(errno, std::generic_category(), what);
}

void WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        // One call may take only part: of 10 bytes with 4 taken, 6 remain for the next round. A
        // call interrupted by a signal is simply repeated.
        const ssize_t count = write(file, content.data(), content.size());
        if (count < 0 && errno != EINTR) Fail("writing");
        if (count > 0) content.remove_prefix(static_cast<size_t>(count));
    }
    // Without this, a loss of power can leave the new name with none of the content.
    if (fsync(file) != 0) Fail("writing");
}

}  // namespace

std::optional<std::string> Files::Read(const fs::path& path) {
    std::error_code problem;
    if (!fs::exists(path, problem)) {
        // exists is also false when the path can't be examined, and a forbidden file must not pass
        // for a missing one.
        if (problem == std::errc::permission_denied) throw std::system_error(problem, "can't read " + path.string());
        return {};
    }
    std::ifstream file(path, std::ios::binary);
    std::string content;
    char buffer[64 * 1024];
    // The last block is usually short: read fails there, but gcount still tells what came. 100 KiB
    // arrive as 64 and 36, then a read of 0 ends the loop.
    while (file.read(buffer, sizeof buffer) || file.gcount() > 0)
        content.append(buffer, static_cast<size_t>(file.gcount()));
    if (!file.eof()) Fail("can't read " + path.string());
    return content;
}

std::string Files::ReadText(const fs::path& path) {
    return DecodeText(Read(path).value_or(""));
}

void Files::Save(const fs::path& path, std::string_view content, Access access) {
    if (const fs::path folder = path.parent_path(); !folder.empty()) fs::create_directories(folder);
    // In the target's own folder, because rename can't cross file systems. mkostemp puts the
    // random characters into this string, so afterwards it holds the real name.
    std::string fresh = path.string() + std::string(Unfinished) + "XXXXXX";
    const int file = mkostemp(fresh.data(), O_CLOEXEC);
    if (file < 0) Fail("can't create " + fresh);
    flock(file, LOCK_EX | LOCK_NB);  // tells ClearUnfinished that somebody is at it
    try {
        // mkostemp gives the file to its owner alone, so Access::Owner needs no step here.
        if (access == Access::Everybody && fchmod(file, 0644) != 0) Fail("can't share " + path.string());
        WriteAll(file, content);
        if (rename(fresh.c_str(), path.c_str()) != 0) Fail("can't replace " + path.string());
    } catch (...) {
        close(file);
        unlink(fresh.c_str());
        throw;
    }
    close(file);
}

bool Files::Load(const fs::path& path, const std::function<void(const std::string& content)>& parse) {
    const auto content = Read(path);
    if (!content) return false;
    try {
        parse(*content);
        return true;
    } catch (const std::exception& error) {
        const std::string aside = path.string() + ".damaged";
        std::error_code failure;
        // Replaces an earlier damaged copy. The error code keeps a failed rename from throwing out
        // of this handler.
        fs::rename(path, aside, failure);
        Log::Warning(path.string() + " is damaged (" + error.what() + "). The game goes on without it; "
                     + (failure ? "it can't be kept: " + failure.message() : "it is kept as " + aside));
        return false;
    }
}

void Files::ClearUnfinished(const fs::path& folder) {
    for (const std::string& name : List(folder)) {
        if (name.find(Unfinished) == std::string::npos) continue;
        const std::string path = (folder / name).string();
        const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) continue;
        if (flock(file, LOCK_EX | LOCK_NB) == 0) unlink(path.c_str());
        close(file);
    }
}

std::vector<std::string> Files::List(const fs::path& folder, bool withSubfolders) {
    std::vector<std::string> paths;
    std::error_code none;
    // With the error code, a missing folder gives the end iterator and thus an empty list.
    for (fs::recursive_directory_iterator file(folder, none), end; file != end; ++file) {
        if (!withSubfolders) file.disable_recursion_pending();
        if (file->is_regular_file()) paths.push_back(file->path().lexically_relative(folder).generic_string());
    }
    std::ranges::sort(paths);
    return paths;
}

}  // namespace Engine
