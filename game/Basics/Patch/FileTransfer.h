#pragma once

#include <functional>
#include <string>

#include "engine/Core/Task.h"

namespace Varnok {

// A file on its way from a web server. What has arrived stays, and the next try goes on behind it, also after a restart
// of the game. What can't be reached is tried a few times. Main thread only.
//
//     const auto receiving = Receive({.Url = url, .File = file, .MD5 = digest});
//     if (co_await receiving != TransferEnd::Arrived) ...
struct FileTransfer {
    std::string Url;
    std::string File;
    // What has to arrive; empty and -1 when nobody has said it.
    std::string MD5 = {};
    int64_t Size = -1;
    std::function<void(int64_t received, int64_t total)> Progress = {};

    bool IsComplete() const;  // the file is there, and is the right one
    int64_t Missing() const;  // bytes; 0 when nobody has said the size
};

// From the best to the worst.
enum class TransferEnd { Arrived, NotFound, Damaged, Unreachable, Unwritten };

// A file that turned out to be the wrong one is deleted, and so is one that the disk has no room for.
Engine::Task<TransferEnd> Receive(FileTransfer transfer);

struct ReceivedText {
    TransferEnd End = TransferEnd::NotFound;
    std::string Content = {};  // never empty when it has arrived
    explicit operator bool() const { return End == TransferEnd::Arrived; }
};
Engine::Task<ReceivedText> ReceiveText(std::string url);

}  // namespace Varnok
