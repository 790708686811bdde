/*
 * Delivers events to the triggers registered under their name. PostEvent asks them at once through
 * coroutines, while PostInThread hands the event to a queue that Process empties. Triggers leave
 * the registry before their OnRemove is called, so a callback that adds or removes others finds
 * the bus already up to date.
 */
#include "game/Framework/Triggers/TriggerBus.h"

#include "engine/Core/OrderedMap.h"
#include "engine/Jobs/Jobs.h"
#include "game/Framework/ThreadQueue.h"

namespace AI {
namespace {

using Triggers = Engine::OrderedMap<const ITrigger*, TriggerRef>;

// Never destroyed, so that what ends late can still leave it.
std::unordered_map<std::string, Triggers>& Registry() {
    static auto* registry = new std::unordered_map<std::string, Triggers>;
    return *registry;
}

struct PostTriggerData {
    std::string mEventName;
    std::shared_ptr<NiceData> mData;
};
ThreadQueue<PostTriggerData>& WaitPostList() {
    static auto* queue = new ThreadQueue<PostTriggerData>;
    return *queue;
}

// Takes both arguments by value, since the coroutine can outlive its caller's variables. An
// exception is logged and counts as not accepted, so a trigger for one event stays registered
// after it.
Engine::Task<bool> Deliver(TriggerRef trigger, std::shared_ptr<NiceData> data) {
    bool accepted = false;
    try {
        const Engine::Task<bool> answer = trigger->Trigger(std::move(data));
        accepted = co_await answer;
    } catch (...) {
        LOG::logError(trigger->GetTriggerName() + " trigger exception : " + LOG::ErrorText());
    }
    if (accepted && trigger->IsTriggerOnce()) TriggerBus::RemoveTrigger(trigger);
    co_return accepted;
}

Engine::Task<bool> DeliverToAll(std::vector<TriggerRef> triggers, std::shared_ptr<NiceData> data) {
    bool accepted = false;
    for (const TriggerRef& trigger : triggers) {
        if (!trigger) continue;  // destroyed meanwhile
        const Engine::Task<bool> answer = Deliver(trigger, data);
        const bool taken = co_await answer;
        // No early exit: answers of true, then false, still ask both triggers and give true.
        accepted |= taken;
    }
    co_return accepted;
}

}  // namespace

void TriggerBus::AppendTrigger(const TriggerRef& trigger) {
    // The name is read again on removal, so a trigger must keep answering the same one while it is
    // registered.
    Registry()[trigger->GetTriggerName()].Add(trigger.Get(), trigger);
}

bool TriggerBus::RemoveTrigger(const TriggerRef& trigger) {
    if (!trigger.Get()) return false;
    // The argument may refer to the very entry that Remove drops; the copy stays valid for
    // OnRemove.
    const TriggerRef keep = trigger;
    const auto found = Registry().find(keep->GetTriggerName());
    if (found == Registry().end() || !found->second.Remove(keep.Get())) return false;
    if (found->second.empty()) Registry().erase(found);
    keep->OnRemove();
    return true;
}

void TriggerBus::ClearTrigger(const std::string& triggerName) {
    const auto found = Registry().find(triggerName);
    if (found == Registry().end()) return;
    // The list is moved out first, so OnRemove can register under the same name without disturbing
    // this loop.
    const Triggers triggers = std::move(found->second);
    Registry().erase(found);
    for (const auto& [place, trigger] : triggers) trigger->OnRemove();
}

Engine::FreeTask<bool> TriggerBus::PostEvent(const std::string& evtName, std::shared_ptr<NiceData> data) {
    const auto found = Registry().find(evtName);
    if (found == Registry().end()) return Engine::Task<bool>::From(false);
    if (found->second.size() == 1) {
        const TriggerRef only = found->second.EntryAt(0).second;
        // A single trigger needs no list. One that is gone falls through to DeliverToAll, which
        // skips it and answers false.
        if (only) return Deliver(only, std::move(data));
    }
    std::vector<TriggerRef> triggers;
    triggers.reserve(found->second.size());
    // Works on a copy, as triggers may join or leave while a delivery is suspended.
    for (const auto& [place, trigger] : found->second) triggers.push_back(trigger);
    return DeliverToAll(std::move(triggers), std::move(data));
}

void TriggerBus::PostInThread(std::string evtName, std::shared_ptr<NiceData> data) {
    Engine::Jobs::InOrder([post = PostTriggerData{std::move(evtName), std::move(data)}]() mutable {
        WaitPostList().Add(std::move(post));
    });
}

void TriggerBus::Process() {
    // Counts calls, even those that find nothing posted. The loop doesn't await the answers, so a
    // suspended trigger doesn't hold up the next post.
    ++mProcessCount;
    while (auto post = WaitPostList().Take()) PostEvent(post->mEventName, std::move(post->mData));
}

void TriggerBus::Clear() {
    const auto registry = std::exchange(Registry(), {});
    for (const auto& [name, triggers] : registry)
        for (const auto& [place, trigger] : triggers) trigger->OnRemove();
    // Comes after the callbacks, so what they have put into the queue by now is dropped too.
    WaitPostList().Clear();
}

}  // namespace AI
