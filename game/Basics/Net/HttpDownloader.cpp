/*
 * Starts web requests at once or from a queue, and passes each result to the callbacks given with
 * it. The static functions work on the one instance that Awake sets. Queued downloads wait under a
 * lock until Update starts them through Begin, the same way a direct download takes. From then on
 * an HttpElement stands for the download, and its Request is null once it has ended or been
 * cleared.
 */
#include "game/Basics/Net/HttpDownloader.h"

#include "engine/Core/Class.h"
#include "engine/Core/Numbers.h"
#include "engine/Net/Http.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(HttpDownloader, Engine::Component);

Engine::Ref<HttpDownloader> HttpDownloader::ms_Instance;

// Logs an error and returns an empty Ref when there is no instance; the callers then do nothing,
// and no callback is called.
Engine::Ref<HttpDownloader> HttpDownloader::Checked() {
    if (ms_Instance) return ms_Instance;
    LogManager::Error("HttpDownloader instance is null!!!");
    return {};
}

// Works on m_Elements without a lock, so it belongs on the main thread. Other threads use
// QueueDownload.
void HttpDownloader::Download(const std::string& url, DownloadFinished finished, DownloadFailure failure,
                              bool keepAlive) {
    const auto instance = Checked();
    if (!instance) return;
    if (url.empty() || !finished)
        return LogManager::Error("HttpDownloader download parameter is invalid! url or finished callback is null!!!");
    instance->Begin({url, std::move(finished), std::move(failure), keepAlive});
}

void HttpDownloader::QueueDownload(const std::string& url, DownloadFinished finished, DownloadFailure failure,
                                   bool keepAlive) {
    const auto instance = Checked();
    if (!instance) return;
    if (url.empty() || !finished)
        return LogManager::Error(
            "HttpDownloader queue download parameter is invalid! url or finished callback is null!!!");
    std::lock_guard guard(instance->m_DownloadLocker);
    // Only the address, the callbacks and keepAlive are fixed here. Timeouts and the cache setting
    // are read when Update starts the download.
    instance->m_DownloadQueue.push_back({url, std::move(finished), std::move(failure), keepAlive});
}

void HttpDownloader::RegisterDownloadProgress(DownloadProgress progress) {
    // Replaces the earlier handler, for running downloads too, since they look it up at each
    // report. An empty one ends the reports.
    if (const auto instance = Checked()) instance->m_Progress = std::move(progress);
}

void HttpDownloader::SetCacheDisabled(bool disabled) {
    if (const auto instance = Checked()) instance->m_DisableCache = disabled;
}

void HttpDownloader::SetDownloadStep(int32_t step) {
    const auto instance = Checked();
    if (!instance) return;
    instance->m_DownloadStep = step;
    LogManager::FormatInfo("HttpDownloader set download step: {0}", step);
}

void HttpDownloader::SetDownloadTimeout(float connectSeconds, float waitSeconds) {
    const auto instance = Checked();
    if (!instance) return;
    instance->m_ConnectTimeout = connectSeconds;
    instance->m_WaitTimeout = waitSeconds;
    LogManager::FormatInfo("HttpDownloader set download timeout: connect={0} wait={1}", connectSeconds, waitSeconds);
}

// The limit belongs to Engine::Http and not to the instance, so it can be set before there is one.
void HttpDownloader::SetDownloadMaxConnection(int32_t count) {
    if (count < 1) return;
    Engine::Http::SetMaxConnectionsPerServer(count);
    LogManager::FormatInfo("HttpDownloader set download max connection: {0}", Engine::Http::MaxConnectionsPerServer());
}

void HttpDownloader::Clear() {
    if (const auto instance = Checked()) instance->ClearElements();
}

void HttpDownloader::Begin(UrlElement download) {
    const auto milliseconds = [](float seconds) {
        // 0.5 seconds become 500 milliseconds; what is left below a millisecond is cut off.
        return std::chrono::milliseconds(Engine::Truncate<int64_t>(double(seconds) * 1000));
    };
    // Shared with the OnFinished closure below, so the element can outlast its place in
    // m_Elements.
    const auto element = std::make_shared<HttpElement>();
    element->Finished = std::move(download.Finished);
    element->Failure = std::move(download.Failure);
    element->Request = Engine::Http::Send(
        {.Url = std::move(download.Url),
         .KeepAlive = download.KeepAlive,
         .NoCache = m_DisableCache,
         .ConnectTimeout = milliseconds(m_ConnectTimeout),
         .Timeout = milliseconds(m_WaitTimeout),
         .OnProgress =
             [self = Engine::Ref(this)](int64_t current, int64_t total) {
                 if (self && self->m_Progress) self->m_Progress(current, total);
             },
         .OnFinished = [element](const Engine::HttpCall& call) { element->OnRequestFinished(call); }});
    m_Elements.push_back(element);
}

void HttpDownloader::HttpElement::OnRequestFinished(const Engine::HttpCall& call) {
    // Emptied before any callback runs: a callback that calls Clear then doesn't abort its own
    // request, and the next Update drops the element.
    if (!std::exchange(Request, nullptr)) return;  // cleared meanwhile
    std::string failure;
    switch (call.State()) {
        case Engine::HttpState::Finished: {
            const Engine::HttpResponse& response = call.Response();
            // Finished means only that the server has answered. An answer that isn't a success
            // goes on to Failure, with its status and body in the text.
            if (response.IsSuccess()) return Finished(call);
            failure = Engine::Format(
                "HttpElement request finished, but the server sent error.\nStatus Code( {0}-{1} ) Message:\n{2}",
                response.Status, response.StatusText, response.Body);
            break;
        }
        case Engine::HttpState::ConnectTimedOut: failure = "HttpElement request connection timed out!"; break;
        case Engine::HttpState::TimedOut: failure = "HttpElement request timed out!"; break;
        case Engine::HttpState::Error:
            failure = "HttpElement request error! " + (call.Error().empty() ? "No Exception" : call.Error());
            break;
        default: return;
    }
    // Failure may be left out, and the error is then dropped silently. Finished needs no such
    // check, as a download without it is refused at the start.
    if (Failure) Failure(failure);
}

void HttpDownloader::Update() {
    // Ended elements are removed here and not in their callbacks, so m_Elements doesn't change
    // under a request that is just finishing.
    std::erase_if(m_Elements, [](const auto& element) { return !element->Request; });
    // With a step of 3 and 5 waiting, 3 start in this frame and 2 in the next. A step of 0 or less
    // starts none.
    for (int32_t started = 0; started < m_DownloadStep; ++started) {
        std::unique_lock guard(m_DownloadLocker);
        if (m_DownloadQueue.empty()) break;
        UrlElement next = std::move(m_DownloadQueue.front());
        m_DownloadQueue.pop_front();
        // Other threads can queue again while the request is being started.
        guard.unlock();
        Begin(std::move(next));
    }
}

void HttpDownloader::ClearElements() {
    {
        // The lock ends with this block, so no request is aborted while it is held.
        std::lock_guard guard(m_DownloadLocker);
        m_DownloadQueue.clear();
    }
    // Both exchanges come before Abort. If it reports back at once, OnRequestFinished finds no
    // Request and calls nobody, and the loop walks a list that nothing else can change.
    for (const auto& element : std::exchange(m_Elements, {}))
        if (const auto request = std::exchange(element->Request, nullptr)) request->Abort();
}

}  // namespace Varnok
