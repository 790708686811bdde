#pragma once

#include "engine/Core/OrderedMap.h"
#include "engine/Scene/Component.h"
#include "game/Basics/Net/KeyValue/NetSendData.h"

namespace Varnok {

// Gathers key/value messages and sends those of one id together, once in a period: as one message that lists them under
// "Cache". Main thread only. The start-up makes none.
class NetCacheSendManager : public Engine::Component {
public:
    static constexpr const char* Key = "Cache";

    static Engine::Ref<NetCacheSendManager> Instance() { return ms_Instance; }

    // The first queue leaves before the second one. What is queued to inform others leaves last, for the server to pass
    // on.
    static void CacheSend(const std::string& label, int32_t netID, const std::shared_ptr<NetSendData>& data,
                          bool inform = false, bool first = true);
    // And sends what is queued for that id at once.
    static void ImmediateSend(const std::string& label, int32_t netID, const std::shared_ptr<NetSendData>& data,
                              bool inform = false, bool first = true);
    static float Period();  // seconds
    static void PauseOn() { Pause(true); }
    static void PauseOff() { Pause(false); }

    void Initialize() {}
    void Exit() { Clear(false); }
    void Clear(bool send);  // whether to send what is queued before

    void Awake() override;
    void Update() override;
    void OnDestroy() override { Exit(); }

    // A stored setting. 0 sends in every frame, a negative period never.
    float m_Period = 1;
    ENGINE_RECORD(NetCacheSendManager, m_Period)

private:
    struct Element {
        std::string Label;  // of the first message
        std::vector<std::shared_ptr<NetSendData>> Datas;
    };
    using Queue = Engine::OrderedMap<int32_t, Element>;

    static Engine::Ref<NetCacheSendManager> Checked();
    static void Pause(bool pause);
    Queue& QueueFor(bool inform, bool first) { return inform ? m_SendInform : first ? m_SendFirst : m_SendSecond; }
    void SendAll();
    void Send(int32_t netID, Element& element, bool inform);

    static Engine::Ref<NetCacheSendManager> ms_Instance;
    bool m_Pause = false;
    double m_next = 0;
    Queue m_SendFirst, m_SendSecond, m_SendInform;
};

}  // namespace Varnok
