#pragma once

#include "engine/Core/Type.h"
#include "engine/Scene/Component.h"
#include "game/Basics/Net/PlaceMap.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/ThreadQueue.h"

namespace Varnok {

// What the managers of received messages have in common: messages may come on any thread and wait in a queue; once per
// frame of the game each is offered to the receivers, until one takes it. Everything but the queue belongs to the main
// thread.
template <class Manager, class Receiver>
class NetReceiveManager : public Engine::Component {
public:
    static Engine::Ref<Manager> Instance() { return ms_Instance; }

    // One receiver of each type; the order of adding decides who is asked first.
    template <class T>
    static void AddReceiver() {
        const auto instance = Checked();
        if (!instance) return;
        const std::string name = Engine::ShortName(typeid(T));
        const auto receiver = std::make_shared<T>();
        if (!instance->m_Receivers.Add(name, receiver))
            return LogManager::FormatWarning("{0} add receiver( {1} ) allready existed!", Name(), name);
        receiver->Initialize();
    }
    template <class T>
    static void RemoveReceiver() {
        const auto instance = Checked();
        if (!instance) return;
        const std::string name = Engine::ShortName(typeid(T));
        const auto* found = instance->m_Receivers.Find(name);
        if (!found) return LogManager::FormatError("{0} remove receiver( {1} ) not existed!", Name(), name);
        const auto receiver = *found;
        receiver->Exit();
        instance->m_Receivers.Remove(name);
    }

    // While it is paused, messages wait.
    static void PauseOn() { Pause(true, "on"); }
    static void PauseOff() { Pause(false, "off"); }

    void Awake() override { ms_Instance = static_cast<Manager*>(this); }
    void OnDestroy() override { static_cast<Manager*>(this)->Exit(); }
    void Initialize() {}

protected:
    // Logs when there is no instance.
    static Engine::Ref<Manager> Checked() {
        if (ms_Instance) return ms_Instance;
        LogManager::Error(Name() + " instance is null!");
        return {};
    }
    static std::string Name() { return Engine::ShortName(typeid(Manager)); }

    // A call may queue messages, which still take part, and may pause or destroy this manager. The messages behind one
    // that fails wait for the next pass.
    template <class Message, class F>
    void HandleAll(ThreadQueue<Message>& queue, F&& handle) {
        const Engine::Ref<NetReceiveManager> self = this;
        try {
            while (self && !m_Pause) {
                auto message = queue.Take();
                if (!message) break;
                handle(*message);
            }
        } catch (const std::exception& e) {
            LogManager::Except(e);
        }
    }
    template <class Message>
    bool Offer(const Message& message) const {
        for (const auto& receiver : m_Receivers.Values())
            if (receiver->TryResponse(message)) return true;
        return false;
    }
    void ClearReceivers() { m_Receivers.Clear(); }

private:
    static void Pause(bool pause, const char* state) {
        const auto instance = Checked();
        if (!instance) return;
        instance->m_Pause = pause;
        LogManager::FormatInfo("{0} pause {1}", Name(), state);
    }

    static inline Engine::Ref<Manager> ms_Instance;
    bool m_Pause = false;
    PlaceMap<std::shared_ptr<Receiver>> m_Receivers;
};

}  // namespace Varnok
