#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/Scene/Component.h"

namespace Engine {
class HttpCall;
}

namespace Varnok {

// Fetches files from web servers, for the main thread. It keeps nothing itself: whoever asked gets the call with its
// response, or a text that says why there is none; one of the two, once. Cleared downloads call nobody.
class HttpDownloader : public Engine::Component {
public:
    using DownloadFinished = std::function<void(const Engine::HttpCall& request)>;
    using DownloadFailure = std::function<void(const std::string& info)>;
    // Of any running download, in bytes; the total is 0 as long as it isn't known.
    using DownloadProgress = std::function<void(int64_t current, int64_t total)>;

    // Starts at once.
    static void Download(const std::string& url, DownloadFinished finished, DownloadFailure failure = {},
                         bool keepAlive = false);
    // Starts when its turn comes: a few in each frame. From any thread.
    static void QueueDownload(const std::string& url, DownloadFinished finished, DownloadFailure failure = {},
                              bool keepAlive = false);
    // One handler for all.
    static void RegisterDownloadProgress(DownloadProgress progress);

    // These count for downloads that start afterwards.
    static void EnableCache() { SetCacheDisabled(false); }
    static void DisableCache() { SetCacheDisabled(true); }
    static void SetDownloadStep(int32_t step);  // how many of the queue start in a frame
    static void SetDownloadTimeout(float connectSeconds, float waitSeconds);
    static void SetDownloadMaxConnection(int32_t count);  // to one server; less than 1 changes nothing

    static void Clear();

    void Initialize() { SetDownloadMaxConnection(m_DownloadStep); }
    void Awake() override { ms_Instance = this; }
    void Start() override { m_DisableCache = true; }
    void Update() override;
    void OnDestroy() override { ClearElements(); }

private:
    struct UrlElement {
        std::string Url;
        DownloadFinished Finished;
        DownloadFailure Failure;
        bool KeepAlive;
    };
    struct HttpElement {
        std::shared_ptr<Engine::HttpCall> Request;  // none once it has ended
        DownloadFinished Finished;
        DownloadFailure Failure;
        void OnRequestFinished(const Engine::HttpCall& call);
    };

    static Engine::Ref<HttpDownloader> Checked();
    static void SetCacheDisabled(bool disabled);
    void Begin(UrlElement download);
    void ClearElements();

    static Engine::Ref<HttpDownloader> ms_Instance;

    bool m_DisableCache = false;
    int32_t m_DownloadStep = 3;
    float m_ConnectTimeout = 30;
    float m_WaitTimeout = 900;
    DownloadProgress m_Progress;
    std::mutex m_DownloadLocker;
    std::deque<UrlElement> m_DownloadQueue;
    std::vector<std::shared_ptr<HttpElement>> m_Elements;
};

}  // namespace Varnok
