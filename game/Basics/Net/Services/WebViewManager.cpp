#include "game/Basics/Net/Services/WebViewManager.h"

#include "engine/Core/MainThread.h"
#include "engine/Platform/Services.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(WebViewAssistor, Engine::Component);

std::map<int32_t, WebViewAssistor*> WebViewManager::ms_Assistor;

void WebViewManager::RegisterAssistor(WebViewAssistor& assistor) {
    if (!ms_Assistor.try_emplace(assistor.ID(), &assistor).second)
        LogManager::FormatError("WebViewManager repeat register assistor: {0}", assistor.ID());
}

void WebViewManager::UnregisterAssistor(const WebViewAssistor& assistor) {
    const auto found = ms_Assistor.find(assistor.ID());
    if (found != ms_Assistor.end() && found->second == &assistor) ms_Assistor.erase(found);
}

void WebViewManager::LoadPage(int32_t assistorID, const std::string& url) {
    if (url.empty()) return;
    const auto found = ms_Assistor.find(assistorID);
    if (found == ms_Assistor.end())
        return LogManager::FormatError("WebViewManager can't find the assistor: {0}", assistorID);
    found->second->LoadPage(url);
}

// ---------------------------------------------------------------------------------------------------------------------

void WebViewAssistor::Call(const std::string& method, std::vector<std::string> arguments) const {
    if (!m_hasView) return;
    arguments.insert(arguments.begin(), std::to_string(InstanceId()));
    Engine::Services::Call({Engine::Service::WebView, method, std::move(arguments)});
}

void WebViewAssistor::Awake() {
    if (m_ID >= 0) WebViewManager::RegisterAssistor(*this);
    if (!m_WebViewRect) m_WebViewRect = &Object();
    m_hasView = true;
    const Engine::Ref<WebViewAssistor> self = this;
    Engine::Services::Call({Engine::Service::WebView,
                            "Create",
                            {std::to_string(InstanceId()), m_WebViewRect->Path()},
                            [self](const std::vector<std::string>& values) {
                                Engine::MainThread::Post([self, values] {
                                    if (self) self->Notified(values);
                                });
                            }});
    EventDispatcher::AddEventListener(Events::WebEvent::WebViewClose, {this, &WebViewAssistor::WebViewClose});
}

void WebViewAssistor::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::WebEvent::WebViewClose, {this, &WebViewAssistor::WebViewClose});
    WebViewManager::UnregisterAssistor(*this);
    Call("Destroy");
    m_hasView = false;
}

void WebViewAssistor::LoadPage(const std::string& url) {
    // Only a page of this machine may read its files.
    if (!url.empty()) Call("Load", {url, url.starts_with("file:") ? "FileAccess" : ""});
}

void WebViewAssistor::WebViewClose() {
    Call("CleanCache");
    HideView();
}

void WebViewAssistor::SetShown(bool shown) {
    if (m_WebViewRect && m_WebViewRect->IsActiveSelf() != shown) m_WebViewRect->SetActive(shown);
}

void WebViewAssistor::Notified(const std::vector<std::string>& values) {
    const auto value = [&](size_t index) { return index < values.size() ? values[index] : std::string(); };
    const std::string kind = value(0);
    if (kind == "PageStarted") {
        LogManager::FormatDebug("WebViewAssistor load page start: {0}", value(1));
    } else if (kind == "PageFinished") {
        Call("Show");
        ShowView();
        LogManager::FormatDebug("WebViewAssistor load page finished: code={0} url={1}", value(1), value(2));
    } else if (kind == "LoadingError") {
        Call("Hide");
        LogManager::FormatError("WebViewAssistor load page error: code={0} msg={1}", value(1), value(2));
    } else if (kind == "Message") {
        LogManager::FormatDebug("WebViewAssistor received message: {0}", value(1));
    } else if (kind == "ShouldClose") {
        WebViewClose();
    }
}

}  // namespace Varnok
