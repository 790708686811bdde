#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/Core/InterfaceRef.h"
#include "engine/Core/Log.h"

namespace Logic {

// Called once in every frame, before the timers of that frame.
class IProcess {
public:
    virtual void Process() = 0;

protected:
    ~IProcess() = default;
};

// Called in the late pass of every frame, after the updates of all components.
class ILateUpdate {
public:
    virtual void LateUpdate() = 0;

protected:
    ~ILateUpdate() = default;
};

// Objects that are called in turn. They may join and leave at any time: who joins during a pass is called in it, and
// nobody is missed because another one left.
template <class I>
class ProcessList {
public:
    void Append(const Engine::InterfaceRef<I>& entry) {
        if (entry && std::find(m_entries.begin(), m_entries.end(), entry) == m_entries.end())
            m_entries.push_back(entry);
    }
    void Remove(const Engine::InterfaceRef<I>& entry) {
        const auto place = std::find(m_entries.begin(), m_entries.end(), entry);
        if (place == m_entries.end()) return;
        if (static_cast<size_t>(place - m_entries.begin()) < m_next) --m_next;
        m_entries.erase(place);
    }
    void Clear() {
        m_entries.clear();
        m_next = 0;
    }
    size_t size() const { return m_entries.size(); }

    void Run(void (I::*call)()) {
        for (m_next = 0; m_next < m_entries.size();) {
            const auto entry = m_entries[m_next++];
            if (entry)
                Engine::Guarded("main loop", [&] { ((*entry).*call)(); });
            else
                Remove(entry);  // destroyed without leaving
        }
        m_next = 0;
    }

private:
    std::vector<Engine::InterfaceRef<I>> m_entries;
    size_t m_next = 0;  // of the pass under way
};

// The heartbeat of actors, behaviour trees, timers and triggers; MainRoot drives it. Main thread only.
class MainManager {
public:
    static const std::unique_ptr<MainManager> Instance;
    // Starts anew, with nothing to process.
    static void Init();
    // Forgets every process, timer and trigger too: at the end of the game, and between tests.
    static void Reset();

    void Append(const Engine::InterfaceRef<IProcess>& process) { mProcessList.Append(process); }
    void Remove(const Engine::InterfaceRef<IProcess>& process) { mProcessList.Remove(process); }
    void AppendLateUpdate(const Engine::InterfaceRef<ILateUpdate>& process) { mLateUpdateList.Append(process); }
    void RemoveLateUpdate(const Engine::InterfaceRef<ILateUpdate>& process) { mLateUpdateList.Remove(process); }

    // One frame: the processes, the timers of game and real time, those of the behaviour trees, last the triggers that
    // wait on the bus. Whatever fails is logged and stops nothing else.
    void Process();
    void LateUpdate();
    uint64_t ProcessCount() const { return mProcessCount; }

    int32_t mTotalCount = 0;  // of frames, from 0 to 1000 again and again

private:
    ProcessList<IProcess> mProcessList;
    ProcessList<ILateUpdate> mLateUpdateList;
    uint64_t mProcessCount = 0;
};

}  // namespace Logic
