/*
 * Keeps waiting timers in heaps ordered by due time and calls those that are due. A clock has one
 * heap for Process and one for LateUpdate, and a queue through which other threads hand timers
 * over. Process first moves those into its heap, then fires. Fire takes the due timers out before
 * it calls the first of them, so a timer that waits anew from its callback comes no sooner than
 * the next pass. The numbers for timers are kept apart from the heaps.
 */
#include "game/Framework/Timers/TimeManager.h"

#include "engine/Core/Time.h"
#include "engine/Jobs/Jobs.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"

namespace AI {

TimeManager* const TimeManager::Instance = new TimeManager;
RealityTimeManager* const RealityTimeManager::Instance = new RealityTimeManager;

// ---- A heap in which each timer knows its place, so that it can leave at once

void TimerQueue::Put(size_t place, Entry entry) {
    // Every move within the heap goes through here, as RemoveAt relies on m_place being right.
    entry.Waiting->m_place = place;
    m_heap[place] = std::move(entry);
}

void TimerQueue::SiftUp(size_t place, Entry entry) {
    // The slot at place counts as a hole: parents move down into it, and the entry is written
    // once, at the end. From place 7 the way up is 3, 1, 0.
    while (place > 0 && entry < m_heap[(place - 1) / 2]) {
        Put(place, std::move(m_heap[(place - 1) / 2]));
        place = (place - 1) / 2;
    }
    Put(place, std::move(entry));
}

void TimerQueue::SiftDown(size_t place, Entry entry) {
    while (true) {
        size_t child = 2 * place + 1;
        // Takes the smaller of the two children, so that the one moving up may stand above the
        // other.
        if (child + 1 < m_heap.size() && m_heap[child + 1] < m_heap[child]) ++child;
        if (child >= m_heap.size() || !(m_heap[child] < entry)) break;
        Put(place, std::move(m_heap[child]));
        place = child;
    }
    Put(place, std::move(entry));
}

TimerQueue::Entry TimerQueue::RemoveAt(size_t place) {
    Entry removed = std::move(m_heap[place]);
    removed.Waiting->m_queue = nullptr;
    Entry last = std::move(m_heap.back());
    m_heap.pop_back();
    // The removed entry was itself the last, so there is no hole to fill.
    if (place == m_heap.size()) return removed;
    // The last entry may come from another branch and belong higher up. With dues 1, 10, 2, 11,
    // 12, 3, 4, removing the 11 puts 4 below 10, so it has to rise.
    if (place > 0 && last < m_heap[(place - 1) / 2])
        SiftUp(place, std::move(last));
    else
        SiftDown(place, std::move(last));
    return removed;
}

void TimerQueue::Add(const Engine::Ref<Timer>& timer) {
    const Engine::Ref<Timer> keep = timer;
    // Leaves whatever queue it waits in, also that of another clock; the copy above keeps it alive
    // meanwhile.
    Remove(*keep);
    keep->m_queue = this;
    m_heap.emplace_back();
    // The due time is copied, so a later SetOverTime does not move a waiting timer. The new order
    // number puts it behind others due at the same time.
    SiftUp(m_heap.size() - 1, {keep->mOverTime, ++m_lastOrder, keep});
}

void TimerQueue::Remove(Timer& timer) {
    if (timer.m_queue) timer.m_queue->RemoveAt(timer.m_place);
}

Engine::Ref<Timer> TimerQueue::TakeDue(uint64_t now) {
    if (m_heap.empty() || m_heap.front().Due > now) return {};
    return RemoveAt(0).Waiting;
}

void TimerQueue::Clear() {
    // What timers hold may stop others while it goes.
    for (const Entry& entry : m_heap) entry.Waiting->m_queue = nullptr;
    const auto gone = std::exchange(m_heap, {});
    // Somebody may still hold a timer that holds him.
    for (const Entry& entry : gone) entry.Waiting->Stop();
}

// ---- Clocks

uint64_t TimeManager::NowTime() const {
    // The small allowance keeps sums of frame times from losing a millisecond to rounding.
    return static_cast<uint64_t>(Engine::Time::Game() * 1000 + 1e-6);
}
uint64_t TimeManager::RealTime() {
    return static_cast<uint64_t>(Engine::Time::Real() * 1000 + 1e-6);
}

void TimeManager::WaitFromThread(const Engine::Ref<Timer>& timer) {
    Engine::Jobs::InOrder([this, timer] { mThreadWaitTime.Add(timer); });
}

void TimeManager::Process() {
    // The delay counts from the pass that takes the timer: 500 taken at 12000 is due at 12500. A
    // delay of 0 fires in this same pass.
    while (const auto timer = mThreadWaitTime.Take()) {
        (*timer)->mOverTime += NowTime();
        WaitTime(*timer);
    }
    Fire(mWaitList, SIZE_MAX);
}

void TimeManager::LateUpdate() {
    // What exceeds the limit stays queued: with a limit of 100, 250 due timers take three passes.
    Fire(mLateWaitList, MostLateTimers());
}

void TimeManager::Fire(TimerQueue& waiting, size_t most) {
    if (waiting.IsEmpty()) return;
    const uint64_t now = NowTime();
    // Borrows the member's memory for the pass; a nested call would find an empty list and not
    // disturb this one.
    auto due = std::exchange(mRunList, {});
    while (due.size() < most) {
        Engine::Ref<Timer> timer = waiting.TakeDue(now);
        if (!timer) break;
        due.push_back(std::move(timer));
    }
    for (auto& timer : due) {
        try {
            // A timer stopped by an earlier callback of this pass is still in the list; its own
            // stop flag makes onTimer return at once.
            timer->onTimer();
        } catch (...) {
            LOG::logError("AI.Timer onTime exp : " + LOG::ErrorText());
        }
        // Lets go of each timer before the next one is called.
        timer = nullptr;
    }
    due.clear();
    mRunList = std::move(due);
}

void TimeManager::Clear() {
    mWaitList.Clear();
    mLateWaitList.Clear();
    mThreadWaitTime.Clear();
}

int32_t TimeManager::IndexTimer(Timer& timer) {
    int32_t id = 0;
    if (mFreeIDList.empty()) {
        id = ++mMaxID;
    } else {
        id = mFreeIDList.front();
        mFreeIDList.erase(mFreeIDList.begin());
    }
    // A bare pointer that does not keep the timer alive; the destructor of Timer takes it out
    // again.
    mTimerMap[id] = &timer;
    return id;
}

void TimeManager::FreeIndex(int32_t id, const Timer& timer) {
    const auto found = mTimerMap.find(id);
    // Only the present owner can give a number back, so none enters the free list twice.
    if (found == mTimerMap.end() || found->second != &timer) return;
    mTimerMap.erase(found);
    mFreeIDList.push_back(id);
}

Engine::Ref<Timer> TimeManager::FindTimer(int32_t id) const {
    const auto found = mTimerMap.find(id);
    return found == mTimerMap.end() ? nullptr : found->second;
}

}  // namespace AI
