#pragma once
// In reserve: for screens that show a web page.

#include <map>

#include "engine/Scene/SceneObject.h"

namespace Varnok {

// Shows web pages in a part of the screen. The page itself is drawn by the platform's web view (Service::WebView); the
// object m_WebViewRect says where, and is active while there is something to see.
class WebViewAssistor : public Engine::Component {
public:
    void Awake() override;
    void Start() override { HideView(); }
    void OnDestroy() override;

    void LoadPage(const std::string& url);
    void ShowView() { SetShown(true); }
    void HideView() { SetShown(false); }
    void WebViewClose();

    int32_t ID() const { return m_ID; }

    // Stored settings. Pages are loaded by the id; without one, only by whoever holds the assistor.
    int32_t m_ID = -1;
    Engine::Ref<Engine::SceneObject> m_WebViewRect;  // its own object when empty
    ENGINE_RECORD(WebViewAssistor, m_ID, m_WebViewRect)

private:
    void Call(const std::string& method, std::vector<std::string> arguments = {}) const;
    // What the web view tells: the kind of notification and its values.
    void Notified(const std::vector<std::string>& values);
    void SetShown(bool shown);
    bool m_hasView = false;
};

class WebViewManager {
public:
    static void Initialize() {}
    static void Exit() { ms_Assistor.clear(); }
    // The first one keeps the id.
    static void RegisterAssistor(WebViewAssistor& assistor);
    static void UnregisterAssistor(const WebViewAssistor& assistor);
    static void LoadPage(int32_t assistorID, const std::string& url);

private:
    static std::map<int32_t, WebViewAssistor*> ms_Assistor;
};

}  // namespace Varnok
