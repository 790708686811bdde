#include "game/Basics/Assets/ImageCacheManager.h"

#include "engine/Assets/Content.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "engine/Net/Http.h"
#include "game/Basics/Net/HttpDownloader.h"
#include "game/Framework/GameCommon.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

std::map<std::string, Engine::Ref<const Engine::Picture>> s_pictures;
std::map<std::string, Engine::Listeners<void(const Engine::Ref<const Engine::Picture>&)>> s_waiting;

// The picture gets a file of its own, which its address leads to.
void Keep(const std::string& url, const std::string& image) {
    const auto file = Engine::Files::CacheFolder() / "Images" / GameCommon::MakeMD5(url);
    Engine::Files::Save(file, image);
    Engine::Content::AddAlias(url, file.string());
    const auto picture = Engine::Picture::Load(url);
    s_pictures[url] = picture;
    const auto waiting = std::exchange(s_waiting[url], {});
    s_waiting.erase(url);
    waiting.Fire(picture);
    LogManager::Debug("ImageCacheManager load image file( " + url + " ) finished.");
}

void Finished(const std::string& url, const std::string& image) {
    if (image.empty()) return LogManager::Error("ImageCacheManager download image file( " + url + " ) is empty!");
    LogManager::FormatDebug("ImageCacheManager download image file( {0} ) finished length={1}", url, image.size());
    // Another download of the same may have been faster.
    if (!s_pictures.contains(url)) Engine::Guarded("ImageCacheManager", [&] { Keep(url, image); });
}

}  // namespace

void ImageCacheManager::LoadTexture(const std::string& url, Loaded callback) {
    if (url.empty() || !callback) return;
    const auto known = s_pictures.find(url);
    if (known != s_pictures.end()) return callback(known->second);
    s_waiting[url].Add(std::move(callback));
    HttpDownloader::QueueDownload(
        url, [url](const Engine::HttpCall& call) { Finished(url, call.Response().Body); },
        [url](const std::string& reason) {
            LogManager::Error("ImageCacheManager download image file( " + url + " ) failure: " + reason);
        });
}

void ImageCacheManager::Exit() {
    s_waiting.clear();
    s_pictures.clear();
}

}  // namespace Varnok
