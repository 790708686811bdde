/*
 * Carries processors through a run: Schedule gathers time, locks, prepares and starts the job;
 * Complete waits, hands over the results and unlocks. A compound does the same for its children,
 * and a chain also makes each child depend on the one that ran before it. The flags for scheduled
 * and locked let Complete and Unlock call each other without doing the work twice.
 */
#include "game/World/Avoidance/Processors.h"

#include <stdexcept>

namespace Varnok {

const AbstractProcessor::Job& AbstractProcessor::Schedule(float delta, const Dependency& after) {
    // Added before the check, so time counts during a run, too. Two calls with 0.016 while one is
    // under way and a third after it give the next run 0.048, times the multiplier.
    m_DeltaSum += delta;
    if (m_Scheduled) return m_CurrentHandle;
    m_Dependency = after;
    m_Scheduled = true;
    Lock();
    OnPrepare();
    return m_CurrentHandle = OnScheduled(m_Dependency);
}

void AbstractProcessor::Complete() {
    if (!m_Scheduled) return;
    // What this run depends on hands over its results first, so a chain completes from front to
    // back.
    if (m_Dependency.Processor)
        m_Dependency.Processor->Complete();
    else
        m_Dependency.Handle.Wait();
    OnCompleteBegin();
    // Cleared before Unlock, which calls Complete again; that call must find nothing left to do,
    // or the results would be taken twice.
    m_Scheduled = false;
    OnCompleteEnd();
    Unlock();
}

bool AbstractProcessor::TryComplete() {
    // False both while the job is running and when nothing is scheduled.
    if (!IsCompleted()) return false;
    Complete();
    return true;
}

void AbstractProcessor::Dispose() {
    if (m_Scheduled) m_CurrentHandle.Wait();
    InternalDispose();
    m_Dependency = {};
    m_Scheduled = false;
}

void AbstractProcessor::Lock() {
    if (m_Locked) return;
    m_ScaledLockedDelta = std::exchange(m_DeltaSum, 0.0f) * m_DeltaMultiplier;
    InternalLock();
    m_Locked = true;
}

void AbstractProcessor::Unlock() {
    if (!m_Locked) return;
    // Cleared first: if a run is still under way, Complete below calls Unlock itself, which must
    // return at once so that InternalUnlock happens only once.
    m_Locked = false;
    Complete();
    InternalUnlock();
}

void AbstractProcessor::SetEnable(bool enable) {
    if (m_Locked) throw std::logic_error("You cannot change a processor status while it is locked.");
    m_Enabled = enable;
}

bool AbstractProcessorCompound::WillRun(const AbstractProcessor& child) {
    const auto* compound = dynamic_cast<const AbstractProcessorCompound*>(&child);
    return child.IsEnabled() && !(compound && compound->IsCompoundEmpty());
}

void AbstractProcessorCompound::Lock() {
    if (IsLocked()) return;
    AbstractProcessor::Lock();
    for (AbstractProcessor* child : m_Children) child->Lock();
    // Comes after the children's Lock, because a nested compound only knows then whether it is
    // empty itself.
    m_IsEmpty = std::none_of(m_Children.begin(), m_Children.end(), [](const auto* child) { return WillRun(*child); });
}

void AbstractProcessorCompound::Unlock() {
    if (!IsLocked()) return;
    AbstractProcessor::Unlock();
    // Children that ran have unlocked in their own Complete. This releases those that were passed
    // over, which SetEnable would otherwise keep refusing.
    for (AbstractProcessor* child : m_Children) child->Unlock();
}

void AbstractProcessorCompound::OnCompleteBegin() {
    AbstractProcessor::OnCompleteBegin();
    for (AbstractProcessor* child : m_Children) child->Complete();
    Apply();
}

void AbstractProcessorCompound::DisposeAll() {
    if (IsScheduled()) GetCurrentHandle().Wait();
    for (AbstractProcessor* child : m_Children)
        if (auto* compound = dynamic_cast<AbstractProcessorCompound*>(child))
            compound->DisposeAll();
        else
            child->Dispose();
    Dispose();
}

AbstractProcessor& AbstractProcessorCompound::Insert(int index, AbstractProcessor& child) {
    if (std::find(m_Children.begin(), m_Children.end(), &child) != m_Children.end()) return child;
    index = std::clamp(index, 0, GetCount());
    m_Children.insert(m_Children.begin() + index, &child);
    child.m_Compound = this;
    Renumber(index);
    return child;
}

AbstractProcessor& AbstractProcessorCompound::InsertBefore(const AbstractProcessor& before, AbstractProcessor& child) {
    // If `before` isn't a child, the search ends at end(), and Insert appends.
    const auto place = std::find(m_Children.begin(), m_Children.end(), &before);
    return Insert(static_cast<int>(place - m_Children.begin()), child);
}

AbstractProcessor* AbstractProcessorCompound::Remove(const AbstractProcessor& child) {
    const auto place = std::find(m_Children.begin(), m_Children.end(), &child);
    return place == m_Children.end() ? nullptr : RemoveAt(static_cast<int>(place - m_Children.begin()));
}

AbstractProcessor* AbstractProcessorCompound::RemoveAt(int index) {
    // Throws for a bad index before anything has changed.
    AbstractProcessor& child = GetProcessor(index);
    m_Children.erase(m_Children.begin() + index);
    child.m_Compound = nullptr;
    Renumber(index);
    return &child;
}

void AbstractProcessorCompound::Renumber(int from) {
    for (int i = from; i < GetCount(); ++i) GetProcessor(i).m_CompoundIndex = i;
}

AbstractProcessor::Job ProcessorChain::OnScheduled(const Dependency& after) {
    Dependency last = after;
    for (int i = 0; i < GetCount(); ++i) {
        AbstractProcessor& child = GetProcessor(i);
        if (!WillRun(child)) continue;
        child.Schedule(LockedDelta(), last);
        // Must follow Schedule, as the conversion to Dependency copies the child's current handle.
        last = &child;
    }
    // If no child ran, this is still the handle of `after`, so whoever follows waits for that.
    return last.Handle;
}

}  // namespace Varnok
