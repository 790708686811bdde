#pragma once

#include <vector>

#include "engine/Jobs/Jobs.h"

// Background work that comes again in every frame, as objects that live long: each fills its job on the main thread,
// the workers run it, and the main thread takes the results. The owner calls Schedule in each frame, and TryComplete
// later in the same one: work that takes longer goes on, and the next run covers the time that has passed.
namespace Varnok {

class AbstractProcessorCompound;

// Main thread only.
class AbstractProcessor {
public:
    using Job = Engine::Jobs::Job;

    AbstractProcessor() = default;
    AbstractProcessor(const AbstractProcessor&) = delete;
    AbstractProcessor& operator=(const AbstractProcessor&) = delete;
    virtual ~AbstractProcessor() = default;

    // What a job waits for: another processor, which then completes first, or any job.
    struct Dependency {
        Dependency(AbstractProcessor* processor = nullptr) : Processor(processor) {
            if (processor) Handle = processor->m_CurrentHandle;
        }
        Dependency(Job handle) : Processor(nullptr), Handle(std::move(handle)) {}
        AbstractProcessor* Processor;
        Job Handle;
    };
    // While a run is under way this only adds to the time of the next one.
    const Job& Schedule(float delta, const Dependency& after = {});
    // Waits for the job, takes its results and unlocks.
    void Complete();
    bool TryComplete();  // only if the job has ended
    void Run(float delta) {
        Schedule(delta);
        Complete();
    }
    // Waits for the job and drops its results.
    void Dispose();

    bool IsScheduled() const { return m_Scheduled; }
    bool IsCompleted() const { return m_Scheduled && m_CurrentHandle.IsDone(); }
    const Job& GetCurrentHandle() const { return m_CurrentHandle; }
    AbstractProcessor* GetCurrentDependency() const { return m_Dependency.Processor; }

    // From the start of a run to its end.
    bool IsLocked() const { return m_Locked; }
    virtual void Lock();
    virtual void Unlock();

    // Compounds pass over a disabled one. Throws while it is locked.
    void SetEnable(bool enable);
    bool IsEnabled() const { return m_Enabled; }
    void SetDeltaMultiplier(float multiplier) { m_DeltaMultiplier = multiplier; }
    float GetDeltaMultiplier() const { return m_DeltaMultiplier; }

    AbstractProcessorCompound* GetCompound() const { return m_Compound; }
    int GetCompoundIndex() const { return m_CompoundIndex; }
    // The nearest T before this one, in its compound or in those around it. `deep` looks into earlier compounds, too.
    template <class T>
    T* TryGetFirstInCompound(bool deep) const;

protected:
    virtual void InternalLock() {}
    virtual void InternalUnlock() {}
    virtual void InternalDispose() {}
    virtual void OnPrepare() = 0;
    virtual Job OnScheduled(const Dependency& after) = 0;
    virtual void OnCompleteBegin() { m_CurrentHandle.Wait(); }
    virtual void OnCompleteEnd() = 0;

    // The time that this run covers. A compound locks its children before it hands them the new time, so they work with
    // that of the run before.
    float LockedDelta() const { return m_ScaledLockedDelta; }

private:
    friend class AbstractProcessorCompound;
    bool m_Locked = false, m_Enabled = true, m_Scheduled = false;
    int m_CompoundIndex = -1;
    float m_DeltaMultiplier = 1, m_ScaledLockedDelta = 0;
    float m_DeltaSum = 0;  // since the last lock
    AbstractProcessorCompound* m_Compound = nullptr;
    Dependency m_Dependency;
    Job m_CurrentHandle;
};

// Processors that run as one. It doesn't own them.
class AbstractProcessorCompound : public AbstractProcessor {
public:
    // One that is there already stays where it is.
    AbstractProcessor& Add(AbstractProcessor& child) { return Insert(GetCount(), child); }
    AbstractProcessor& Insert(int index, AbstractProcessor& child);  // at the end, if there is no such place
    AbstractProcessor& InsertBefore(const AbstractProcessor& before, AbstractProcessor& child);
    AbstractProcessor* Remove(const AbstractProcessor& child);  // null for a stranger
    AbstractProcessor* RemoveAt(int index);
    int GetCount() const { return static_cast<int>(m_Children.size()); }
    AbstractProcessor& GetProcessor(int index) const { return *m_Children.at(static_cast<size_t>(index)); }

    // Nothing in it will run; known once it is locked.
    bool IsCompoundEmpty() const { return m_IsEmpty; }
    void DisposeAll();

    void Lock() override;
    void Unlock() override;

    // The last T, however deep.
    template <class T>
    T* Find() const;
    // The nearest T from this child back to the first, then before the compound itself. Below 0 stands for the last.
    template <class T>
    T* TryGetFirst(int startIndex, bool deep) const;

protected:
    virtual void Prepare(float /*delta*/) {}  // before the children are scheduled
    virtual void Apply() {}                   // after they have completed

    void OnPrepare() override { Prepare(LockedDelta()); }
    void OnCompleteBegin() override;
    void OnCompleteEnd() override {}
    static bool WillRun(const AbstractProcessor& child);

private:
    void Renumber(int from);
    bool m_IsEmpty = false;
    std::vector<AbstractProcessor*> m_Children;
};

// Runs its children one after the other.
class ProcessorChain : public AbstractProcessorCompound {
protected:
    Job OnScheduled(const Dependency& after) override;
};

// For processors whose whole work is done on the main thread: they only keep their place in the order.
struct Unemployed {};

// T is the job: its Execute() runs on a worker. Prepare gets it with its defaults each time.
template <class T>
class Processor : public AbstractProcessor {
public:
    void Lock() override {
        if (!IsLocked()) m_CurrentJob = T();
        AbstractProcessor::Lock();
    }

protected:
    virtual void Prepare(T& job, float delta) = 0;
    virtual void Apply(T& /*job*/) {}

    void OnPrepare() override { Prepare(m_CurrentJob, LockedDelta()); }
    Job OnScheduled(const Dependency& after) override {
        if constexpr (std::is_empty_v<T>)
            return after.Handle;
        else
            return Engine::Jobs::Schedule([this] { std::as_const(m_CurrentJob).Execute(); });
    }
    void OnCompleteEnd() override { Apply(m_CurrentJob); }

private:
    T m_CurrentJob;
};

// The job's Execute(index) runs for each index below what Prepare returns, a chunk of them at a time.
template <class T>
class ParallelProcessor : public AbstractProcessor {
public:
    explicit ParallelProcessor(int chunkSize = 64) : m_ChunkSize(chunkSize) {}
    int GetChunkSize() const { return m_ChunkSize; }
    void SetChunkSize(int size) { m_ChunkSize = size; }

    void Lock() override {
        if (!IsLocked()) m_CurrentJob = T();
        AbstractProcessor::Lock();
    }

protected:
    virtual int Prepare(T& job, float delta) = 0;
    virtual void Apply(T& /*job*/) {}

    void OnPrepare() override { m_JobLength = Prepare(m_CurrentJob, LockedDelta()); }
    Job OnScheduled(const Dependency&) override {
        return Engine::Jobs::Schedule([this] {
            const T& job = m_CurrentJob;
            Engine::Jobs::For(m_JobLength, m_ChunkSize, [&job](int index) { job.Execute(index); });
        });
    }
    void OnCompleteEnd() override { Apply(m_CurrentJob); }

private:
    int m_ChunkSize;
    int m_JobLength = 0;
    T m_CurrentJob;
};

template <class T>
T* AbstractProcessor::TryGetFirstInCompound(bool deep) const {
    return m_Compound && m_CompoundIndex >= 0 ? m_Compound->TryGetFirst<T>(m_CompoundIndex - 1, deep) : nullptr;
}

template <class T>
T* AbstractProcessorCompound::Find() const {
    for (auto child = m_Children.rbegin(); child != m_Children.rend(); ++child) {
        if (T* found = dynamic_cast<T*>(*child)) return found;
        if (const auto* compound = dynamic_cast<AbstractProcessorCompound*>(*child))
            if (T* found = compound->Find<T>()) return found;
    }
    return nullptr;
}

template <class T>
T* AbstractProcessorCompound::TryGetFirst(int startIndex, bool deep) const {
    for (int i = startIndex < 0 ? GetCount() - 1 : startIndex; i >= 0; --i) {
        if (T* found = dynamic_cast<T*>(&GetProcessor(i))) return found;
        if (const auto* compound = deep ? dynamic_cast<AbstractProcessorCompound*>(&GetProcessor(i)) : nullptr)
            if (T* found = compound->Find<T>()) return found;
    }
    return TryGetFirstInCompound<T>(deep);
}

}  // namespace Varnok
