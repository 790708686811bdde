/*
 * Batches outgoing key/value messages by id in three queues, which Update empties at most once in
 * a period. The static calls reach the component through ms_Instance, which Awake sets; a message
 * handed over before that is dropped with a logged error. Sending takes the messages out of an
 * entry but leaves the entry, so an id keeps its label until Clear.
 */
#include "game/Basics/Net/KeyValue/NetCacheSendManager.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(NetCacheSendManager, Engine::Component);

Engine::Ref<NetCacheSendManager> NetCacheSendManager::ms_Instance;

Engine::Ref<NetCacheSendManager> NetCacheSendManager::Checked() {
    if (ms_Instance) return ms_Instance;
    LogManager::Error("NetCacheSendManager instance is null!");
    return {};
}

void NetCacheSendManager::CacheSend(const std::string& label, int32_t netID, const std::shared_ptr<NetSendData>& data,
                                    bool inform, bool first) {
    const auto instance = Checked();
    if (!instance || !data) return;
    // The first message for an id makes the entry and gives the label. Later labels are ignored,
    // even after a send, unless the first was empty.
    Element& element = instance->QueueFor(inform, first)[netID];
    if (element.Label.empty()) element.Label = label;
    element.Datas.push_back(data);
}

void NetCacheSendManager::ImmediateSend(const std::string& label, int32_t netID,
                                        const std::shared_ptr<NetSendData>& data, bool inform, bool first) {
    const auto instance = Checked();
    if (!instance) return;
    // Joins the queue first, so that what already waits for this id leaves in the same batch,
    // ahead of it. Null data only flushes what waits.
    if (data) CacheSend(label, netID, data, inform, first);
    Queue& queue = instance->QueueFor(inform, first);
    // The check keeps operator[] from making an empty entry without a label.
    if (queue.contains(netID)) instance->Send(netID, queue[netID], inform);
}

float NetCacheSendManager::Period() {
    const auto instance = Checked();
    return instance ? instance->m_Period : 1;
}

void NetCacheSendManager::Pause(bool pause) {
    if (const auto instance = Checked()) instance->m_Pause = pause;
}

void NetCacheSendManager::Clear(bool send) {
    if (send) SendAll();
    m_SendFirst.clear();
    m_SendSecond.clear();
    m_SendInform.clear();
}

void NetCacheSendManager::Awake() {
    ms_Instance = this;
    m_next = Engine::Time::Real();
}

void NetCacheSendManager::Update() {
    const double now = Engine::Time::Real();
    if (m_Pause || m_Period < 0 || now < m_next) return;
    // Counts from now, not from the time that was due: with a period of 1, a frame at 10.4 for a
    // send due at 10.0 sets 11.4, so a long frame brings no burst afterwards.
    m_next = now + m_Period;
    SendAll();
}

void NetCacheSendManager::SendAll() {
    for (Queue* queue : {&m_SendFirst, &m_SendSecond, &m_SendInform})
        for (auto&& [netID, element] : *queue) Send(netID, element, queue == &m_SendInform);
}

void NetCacheSendManager::Send(int32_t netID, Element& element, bool inform) {
    if (element.Datas.empty()) return;
    std::vector<NetSendData> datas;
    // The messages are copied only here, so a change made to one after it was queued still goes
    // along. Taking the list out first keeps any of them from leaving twice.
    for (const auto& data : std::exchange(element.Datas, {})) datas.push_back(*data);
    NetSendData batch({Key, NetSendData::List(datas)});
    // The batch travels under the id of InformOthers, 2000, so the id it was queued for has to go
    // inside.
    if (inform) batch.AddReceiveID(netID);
    NetConnectorManager::Send(element.Label, inform ? static_cast<int32_t>(NetProtocol::InformOthers) : netID, batch);
}

}  // namespace Varnok
