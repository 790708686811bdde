#pragma once

#include <atomic>
#include <mutex>
#include <type_traits>

#include "engine/Core/Ref.h"

namespace Varnok {

// Gives the deriving class its one instance, made by the first read of Instance, on any thread, and there for the rest
// of the run:
//     class MapManager : public Singleton<MapManager> { ... };
// A class that hides its constructor makes Singleton<MapManager> a friend.
template <class T>
class Singleton {
public:
    static T& Instance() {
        T* const ready = ms_Ready.load(std::memory_order_acquire);
        return ready ? *ready : Create();
    }
    // The place for the set-up: here the instance can be reached already.
    virtual void InitInstance() {}
    // For callers that only want the instance to exist from now on.
    void Perch() {}

protected:
    Singleton() = default;
    virtual ~Singleton() = default;

private:
    static T& Create() {
        static std::recursive_mutex lock;
        static T* instance = nullptr;
        std::lock_guard guard(lock);
        if (!instance) {
            instance = new T;
            // Delegates count their targets; the last one that goes must not take the instance along.
            if constexpr (std::is_base_of_v<Engine::Counted, T>) instance->AddReference();
            // Also when the set-up fails: the instance stays.
            struct Publish {
                ~Publish() { ms_Ready.store(instance, std::memory_order_release); }
            } publish;
            instance->InitInstance();
        }
        return *instance;
    }
    static inline std::atomic<T*> ms_Ready = nullptr;
};

}  // namespace Varnok
