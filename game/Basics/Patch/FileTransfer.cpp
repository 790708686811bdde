#include "game/Basics/Patch/FileTransfer.h"

#include <filesystem>
#include <fstream>

#include "engine/Core/Codecs.h"
#include "engine/Core/Format.h"
#include "engine/Files/Files.h"
#include "engine/Net/Http.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

using Engine::HttpCall;
using Engine::Task;

constexpr int64_t Piece = 1 << 20;  // bytes that one request asks for: few enough for a slow network
constexpr int Tries = 4;
constexpr uint32_t Pause = 2000;  // milliseconds between them

Task<std::shared_ptr<HttpCall>> Ask(Engine::HttpRequest request) {
    const Engine::Completion<> ended;
    request.NoCache = true;
    request.OnFinished = [ended](const HttpCall&) { ended.Settle(); };
    const auto call = Engine::Http::Send(std::move(request));
    const Task<> waiting = ended.Wait();
    co_await waiting;
    co_return call;
}

Task<> BeforeNextTry() {
    const Engine::Completion<> over;
    TimerManager::AddTimer(Pause, [over] { over.Settle(); });
    const Task<> waiting = over.Wait();
    co_await waiting;
}

int64_t SizeOf(const std::string& file) {
    std::error_code missing;
    const auto size = std::filesystem::file_size(file, missing);
    return missing ? 0 : static_cast<int64_t>(size);
}

void Append(const std::string& file, std::string_view bytes) {
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    std::ofstream stream(file, std::ios::binary | std::ios::app);
    if (!stream.write(bytes.data(), std::ssize(bytes)).flush()) throw std::runtime_error("Is the disk full?");
}

// "bytes 400-999/1000"
struct Range {
    explicit Range(const std::string* header) {
        if (header) std::sscanf(header->c_str(), "bytes %ld-%*d/%ld", &Start, &Total);
    }
    int64_t Start = -1, Total = -1;
};

bool IsMissing(const Engine::HttpResponse& response) {
    return response.Status == 403 || response.Status == 404;
}

enum class Step { More, All, Failed, NotFound, Unwritten };

// Keeps what one answer brings. Throws when it can't be written.
Step Keep(const FileTransfer& transfer, const HttpCall& call) {
    if (call.State() != Engine::HttpState::Finished) return Step::Failed;
    const Engine::HttpResponse& response = call.Response();
    switch (response.Status) {
        case 200: Engine::Files::Save(transfer.File, response.Body); return Step::All;  // it knows no ranges
        case 206: {
            const Range range(response.Headers.Find("Content-Range"));
            const int64_t had = SizeOf(transfer.File);  // now: somebody else may have gone on with it
            if (range.Start != had || response.Body.empty()) return Step::Failed;
            Append(transfer.File, response.Body);
            const int64_t received = had + std::ssize(response.Body);
            if (transfer.Progress) transfer.Progress(received, range.Total);
            const bool isTooMuch = transfer.Size >= 0 && received > transfer.Size;
            return received < range.Total && !isTooMuch ? Step::More : Step::All;
        }
        case 416: return Step::All;  // there is nothing behind what has arrived
        default: return IsMissing(response) ? Step::NotFound : Step::Failed;
    }
}

Step Take(const FileTransfer& transfer, const HttpCall& call) {
    try {
        return Keep(transfer, call);
    } catch (const std::exception& error) {
        LogManager::Except(error, "Can't write " + transfer.File);
        std::error_code none;
        std::filesystem::remove(transfer.File, none);
        return Step::Unwritten;
    }
}

}  // namespace

bool FileTransfer::IsComplete() const {
    std::ifstream stream(File, std::ios::binary);
    return stream && (Size < 0 || SizeOf(File) == Size) && (MD5.empty() || Engine::Md5(stream) == MD5);
}

int64_t FileTransfer::Missing() const {
    return std::max<int64_t>(Size - SizeOf(File), 0);
}

Task<TransferEnd> Receive(FileTransfer transfer) {
    const bool isKnown = transfer.Size >= 0 || !transfer.MD5.empty();
    if (isKnown && transfer.IsComplete()) co_return TransferEnd::Arrived;
    // Each piece that comes shows that the server is there, but not that the whole will be the right one.
    for (int failures = 0, damaged = 0;;) {
        const int64_t had = SizeOf(transfer.File);
        Engine::HttpRequest request{.Url = transfer.Url};
        request.Headers.Set("Range", Engine::Format("bytes={0}-{1}", had, had + Piece - 1));
        // More than a piece: the server knows no ranges, and the whole file is on its way.
        request.OnProgress = [progress = transfer.Progress](int64_t received, int64_t total) {
            if (progress && total > Piece) progress(received, total);
        };
        const auto asking = Ask(std::move(request));
        const auto call = co_await asking;
        const Step step = Take(transfer, *call);
        if (step == Step::More) {
            failures = 0;
            continue;
        }
        if (step == Step::NotFound) co_return TransferEnd::NotFound;
        if (step == Step::Unwritten) co_return TransferEnd::Unwritten;
        if (step == Step::All) {
            if (transfer.IsComplete()) co_return TransferEnd::Arrived;
            LogManager::Error(transfer.Url + " isn't what was announced");
            FileUtils::DeleteFile(transfer.File);
            if (++damaged == Tries) co_return TransferEnd::Damaged;
        } else if (++failures == Tries) {
            co_return TransferEnd::Unreachable;
        }
        const Task<> pause = BeforeNextTry();
        co_await pause;
    }
}

Task<ReceivedText> ReceiveText(std::string url) {
    if (url.empty()) co_return ReceivedText();
    for (int failures = 0;;) {
        const auto asking = Ask({.Url = url, .KeepAlive = false});
        const auto call = co_await asking;
        const Engine::HttpResponse& response = call->Response();
        if (response.IsSuccess() && !response.Body.empty()) co_return ReceivedText{TransferEnd::Arrived, response.Body};
        LogManager::FormatError("Download failure: {0} {1} {2}", url, response.Status, call->Error());
        if (IsMissing(response)) co_return ReceivedText();
        if (++failures == Tries) co_return ReceivedText{TransferEnd::Unreachable};
        const Task<> pause = BeforeNextTry();
        co_await pause;
    }
}

}  // namespace Varnok
