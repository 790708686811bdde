#pragma once

#include "engine/Core/InterfaceRef.h"
#include "engine/Core/Task.h"
#include "game/Framework/Data/NiceData.h"
#include "game/Framework/LOG.h"

namespace AI {

// Waits on the bus for events of one name.
class ITrigger {
public:
    virtual std::string GetTriggerName() const = 0;
    // Answers whether it took the event. The bus asks the next trigger only after that.
    virtual Engine::Task<bool> Trigger(std::shared_ptr<NiceData> d) = 0;
    virtual void OnRemove() {}
    virtual bool IsTriggerOnce() const { return false; }  // leaves after the first event that it took

protected:
    ~ITrigger() = default;
};
using TriggerRef = Engine::InterfaceRef<ITrigger>;

// The payload of an event that carries one value.
class CommonTriggerData : public NiceData {
public:
    virtual Engine::Value GetValue() const = 0;
};
template <class T>
class TriggerEventData final : public CommonTriggerData {
public:
    explicit TriggerEventData(T data) : mData(std::move(data)) {}
    Engine::Value GetValue() const override { return mData; }
    T mData;
};

// The name of an event with the type of what it carries, declared once, where it is posted.
template <class T = void>
struct Event {
    const char* Name;
};

// Events of the whole game.
//
//     inline constexpr AI::Event<int32_t> WaveEnd{"WAVE_END"};
//     const auto trigger = TriggerBus::AddTrigger(WaveEnd, [](int32_t wave) { ... });
//     TriggerBus::PostTrigger(WaveEnd, 3);        from any thread; arrives at the end of the frame, after the timers
//     TriggerBus::PostTrigger(WaveEnd, 3, true);  at once
//     TriggerBus::RemoveTrigger(trigger);
//
// Where the name comes from data, it stands as a text, and nobody checks what it carries until it arrives. The names
// that behaviour trees may wait for are listed in content/Trees.
//
// Everything else is for the main thread. The class AIRootNode has the same operations, under its own name.
class TriggerBus {
public:
    static inline uint64_t mProcessCount = 0;

    static void AppendTrigger(const TriggerRef& trigger);
    static bool RemoveTrigger(const TriggerRef& trigger);  // false when it wasn't there
    static void ClearTrigger(const std::string& triggerName);

    // Asks every trigger of that name, one after the other; true when one took the event.
    static Engine::FreeTask<bool> PostEvent(const std::string& evtName, std::shared_ptr<NiceData> data);
    // From any thread.
    static void PostInThread(std::string evtName, std::shared_ptr<NiceData> data);

    // The callback gets values of exactly this type; others are logged.
    template <class T>
    static TriggerRef AddTrigger(std::string eventName, Engine::Action<T> fun, bool bTriggerOnce = false);
    // Texts travel as std::string.
    template <class T>
    static void PostTrigger(const std::string& eventName, T&& data, bool bSync = false);

    // The same for events that are declared.
    template <class T>
    requires(!std::is_void_v<T>) static TriggerRef
        AddTrigger(const Event<T>& event, std::type_identity_t<Engine::Action<T>> fun, bool bTriggerOnce = false) {
        return AddTrigger<T>(std::string(event.Name), std::move(fun), bTriggerOnce);
    }
    static TriggerRef AddTrigger(const Event<>& event, Engine::Action<> fun, bool bTriggerOnce = false) {
        return AddTrigger<Engine::Value>(
            std::string(event.Name), [fun = std::move(fun)](const Engine::Value&) { fun(); }, bTriggerOnce);
    }
    template <class T>
    requires(!std::is_void_v<T>) static void PostTrigger(const Event<T>& event, const std::type_identity_t<T>& data,
                                                         bool bSync = false) {
        PostTrigger(std::string(event.Name), T(data), bSync);
    }
    static void PostTrigger(const Event<>& event, bool bSync = false) {
        PostTrigger(std::string(event.Name), Engine::Value(), bSync);
    }

    // Delivers what has been posted, also what comes meanwhile.
    static void Process();
    static void Clear();
};

template <class T>
class DefineTrigger final : public Engine::Counted, public ITrigger {
public:
    DefineTrigger(std::string name, Engine::Action<T> fun, bool bTriggerOnce = false)
        : mName(std::move(name)), mTiggerFunction(std::move(fun)), mbOnce(bTriggerOnce) {}

    std::string GetTriggerName() const override { return mName; }
    bool IsTriggerOnce() const override { return mbOnce; }
    Engine::Task<bool> Trigger(std::shared_ptr<NiceData> d) override {
        if (!d) throw Engine::NullReferenceError("the event has no payload");
        if (const auto exact = std::dynamic_pointer_cast<TriggerEventData<T>>(d)) {
            if (mTiggerFunction) mTiggerFunction(exact->mData);
        } else if (const auto any = std::dynamic_pointer_cast<TriggerEventData<Engine::Value>>(d);
                   any && IsExact(any->mData)) {
            if (mTiggerFunction) mTiggerFunction(any->mData.template As<T>());
        } else {
            LOG::logError(mName + " event param type is not same : post param " + Engine::ShortName(typeid(*d))
                          + " != " + Engine::TypeOf<T>().Name());
        }
        return Engine::Task<bool>::From(true);
    }

private:
    static bool IsExact(const Engine::Value& value) {
        if constexpr (requires { typename T::element_type; })
            if (value.IsExactly<std::remove_const_t<typename T::element_type>>()) return true;
        return value.IsExactly<T>();
    }
    const std::string mName;
    const Engine::Action<T> mTiggerFunction;
    const bool mbOnce;
};

template <class T>
TriggerRef TriggerBus::AddTrigger(std::string eventName, Engine::Action<T> fun, bool bTriggerOnce) {
    const TriggerRef trigger = Engine::Make<DefineTrigger<T>>(std::move(eventName), std::move(fun), bTriggerOnce);
    AppendTrigger(trigger);
    return trigger;
}

template <class T>
void TriggerBus::PostTrigger(const std::string& eventName, T&& data, bool bSync) {
    using Plain = std::remove_cvref_t<T>;
    using Sent = std::conditional_t<std::is_convertible_v<T&&, std::string_view>, std::string, Plain>;
    auto payload = std::make_shared<TriggerEventData<Sent>>(Sent(std::forward<T>(data)));
    if (bSync)
        PostEvent(eventName, std::move(payload));
    else
        PostInThread(eventName, std::move(payload));
}

}  // namespace AI
