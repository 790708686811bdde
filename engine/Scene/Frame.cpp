/*
 * Runs the frame as a fixed series of steps and keeps the lists of those who take part in it. A
 * component that becomes active waits in s_starting until RunStarts calls its Start, and from then
 * on it stands in the hook lists. Other layers join a phase with a call of their own. RunPicture
 * divides the time since the last frame into several frames when pictures come slowly, and draws
 * only the last.
 */
#include "engine/Scene/Frame.h"

#include "engine/Core/FrameClock.h"
#include "engine/Core/MainThread.h"
#include "engine/Core/Task.h"
#include "engine/Core/Time.h"
#include "engine/Core/Timing.h"
#include "engine/Core/Type.h"
#include "engine/Scene/DelayedCalls.h"
#include "engine/Scene/Pictures.h"
#include "engine/Scene/Scene.h"

namespace Engine {
namespace {

// ---- Calls that other layers have joined

struct Joined {
    int Id;
    int Rank;
    // Shared, so that the copy which RunPhase walks keeps the action alive even if it leaves
    // during the phase.
    std::shared_ptr<const Action<>> Call;
};
std::array<std::vector<Joined>, static_cast<size_t>(FramePhase::Count)> s_joined;
int s_lastJoined = 0;

void RunPhase(FramePhase phase) {
    // Indexed by FramePhase, so the order must match the enum; the assert below notices only a
    // different count.
    static constexpr std::string_view Names[] = {"all input",      "all fixed steps", "all of the pointer",
                                                 "all animations", "all worlds",      "all skeletons",
                                                 "all layout",     "all drawing"};
    static_assert(std::size(Names) == static_cast<size_t>(FramePhase::Count));
    const Timing::Span span(Names[static_cast<size_t>(phase)]);
    // A call that leaves during the phase still runs this time, and one that joins waits for the
    // next run of the phase.
    const auto calls = s_joined[static_cast<size_t>(phase)];  // a call may join or leave
    for (const Joined& joined : calls) Guarded("frame", *joined.Call);
}

// ---- Hooks of components

// The components that have one kind of hook, sorted by rank and creation. While the list is walked, leaving makes a
// hole and joining waits, so that nothing is skipped or called twice.
class HookList {
public:
    void Add(Component& component) {
        if (m_walking) {
            m_joining.push_back(&component);
            return;
        }
        const Key key = KeyOf(component);
        // Ids grow with each component created, so a new one of the highest rank goes to the end
        // without a search.
        if (m_entries.empty() || m_entries.back().first < key) {
            m_entries.emplace_back(key, &component);
            return;
        }
        const auto place = Find(key);
        // Ids tell components apart, so an equal key is this component's own entry, which is used
        // again instead of making a second one.
        if (place != m_entries.end() && place->first == key)
            place->second = &component;
        else
            m_entries.emplace(place, key, &component);
    }

    void Remove(Component& component) {
        // The lists hold plain pointers, so a component has to leave both of them before it is
        // freed.
        std::erase(m_joining, &component);
        const Key key = KeyOf(component);
        const auto place = Find(key);
        if (place == m_entries.end() || place->first != key || !place->second) return;
        place->second = nullptr;
        ++m_holes;
        if (!m_walking) Compact();
    }

    template <class F>
    void Walk(F&& call) {
        m_walking = true;
        // The Ref holds the component while its own hook runs, which may destroy it. Nothing is
        // inserted during the walk, so the index stays right.
        for (size_t i = 0; i < m_entries.size(); ++i)
            if (const Ref<Component> component = m_entries[i].second) call(*component);
        m_walking = false;
        Compact();
        // The walk is over by now, so Add inserts directly. Those that joined during it get their
        // first call in the next walk.
        for (Component* component : std::exchange(m_joining, {})) Add(*component);
    }

private:
    using Key = std::pair<int, int32_t>;
    // Rank must not change while a component is listed: Remove works out the key anew, and with
    // another rank it would miss the entry and leave its pointer behind.
    static Key KeyOf(const Component& component) { return {component.Rank(), component.InstanceId()}; }
    std::vector<std::pair<Key, Component*>>::iterator Find(const Key& key) {
        return std::lower_bound(m_entries.begin(), m_entries.end(), key,
                                [](const auto& entry, const Key& wanted) { return entry.first < wanted; });
    }
    void Compact() {
        // Closing holes moves entries, so it waits until more than half are counted as holes: of
        // 10 entries, 5 holes stay and the sixth clears them.
        if (m_holes * 2 <= m_entries.size()) return;
        std::erase_if(m_entries, [](const auto& entry) { return !entry.second; });
        m_holes = 0;
    }

    std::vector<std::pair<Key, Component*>> m_entries;
    std::vector<Component*> m_joining;
    size_t m_holes = 0;
    bool m_walking = false;
};

constexpr FrameHooks::Hook AllHooks[] = {FrameHooks::Fixed, FrameHooks::Each, FrameHooks::Late};
HookList s_hooks[3];
std::vector<Ref<Component>> s_starting;

// The hooks are bits, 1, 2 and 4, so that m_hooks can hold a set of them; the lists are numbered 0
// to 2.
HookList& ListOf(FrameHooks::Hook hook) {
    return s_hooks[hook == FrameHooks::Fixed ? 0 : hook == FrameHooks::Each ? 1 : 2];
}

void CallHook(Component& component, void (Component::*hook)()) {
    const std::string name = Timing::IsOn ? ShortName(typeid(component)) : std::string();
    const Timing::Span span(name);
    try {
        (component.*hook)();
    } catch (...) {
        // Object() throws for a destroyed component. Thrown from here, that would leave
        // HookList::Walk with m_walking still set, and later components would wait forever.
        const std::string path = component.IsAlive() ? component.Object().Path() : "a destroyed object";
        Log::Exception(path);
    }
}

}  // namespace

// The first time, a component only queues for its Start. Later, when it is enabled again, it goes
// straight into the lists of the hooks it still has.
void FrameHooks::Add(Component& component) {
    if (!component.m_started) {
        s_starting.push_back(&component);
        return;
    }
    for (const Hook hook : AllHooks)
        if (component.m_hooks & hook) ListOf(hook).Add(component);
}

void FrameHooks::Remove(Component& component) {
    if (!component.m_started) return;  // RunStarts looks whether it still runs
    for (const Hook hook : AllHooks)
        if (component.m_hooks & hook) ListOf(hook).Remove(component);
}

void FrameHooks::Unneeded(Component& component, Hook hook) {
    // The bit goes even if the component isn't listed now, so that a later Add leaves this list
    // out.
    if (component.m_running && component.m_started) ListOf(hook).Remove(component);
    component.m_hooks &= ~hook;
}

void FrameHooks::RunStarts() {
    // A start hook may make others active: they start in this frame too, before its first update.
    for (size_t i = 0; i < s_starting.size(); ++i) {
        const Ref<Component> component = s_starting[i];
        // Skips one that was put to sleep before its start, which queues again when it wakes, and
        // the second entry of one that was queued twice.
        if (!component || !component->m_running || component->m_started) continue;
        // Set before the hook, so that an Add during Start leads to the hook lists and not to a
        // second start.
        component->m_started = true;
        Guarded("Start", [&] { component->Start(); });
        if (component && component->m_running) Add(*component);
    }
    s_starting.clear();
}

void FrameHooks::Run(Hook hook) {
    // A pointer to a virtual method calls the override, so these three serve every class.
    const auto method = hook == Fixed  ? &Component::FixedUpdate
                        : hook == Each ? &Component::Update
                                       : &Component::LateUpdate;
    ListOf(hook).Walk([&](Component& component) { CallHook(component, method); });
}

int Frame::Join(FramePhase phase, Action<> call, int rank) {
    auto& calls = s_joined[static_cast<size_t>(phase)];
    // Goes behind all of equal rank: with ranks 0, 0 and 5 present, another 0 lands between the
    // second and the 5.
    const auto place =
        std::upper_bound(calls.begin(), calls.end(), rank, [](int r, const Joined& j) { return r < j.Rank; });
    calls.insert(place, {++s_lastJoined, rank, std::make_shared<const Action<>>(std::move(call))});
    return s_lastJoined;
}

void Frame::Leave(int id) {
    for (auto& calls : s_joined) std::erase_if(calls, [&](const Joined& joined) { return joined.Id == id; });
}

namespace {

void RunAt(double real, bool draws) {
    const Timing::Span span("frames");
    if (Timing::IsOn) Timing::CountFrame();
    Time::BeginFrameAt(real);
    MainThread::RunPosted();
    Tasks::RunDue();
    RunPhase(FramePhase::Input);

    // Whatever becomes active after this point has its Start in the next frame.
    FrameHooks::RunStarts();
    // Runs no time, once or several times a frame, depending on how much time has passed.
    while (Time::TakeFixedStep()) {
        FrameHooks::Run(FrameHooks::Fixed);
        Routines::RunFixedStep();
        RunPhase(FramePhase::FixedStep);
    }
    Time::EndFixedSteps();

    RunPhase(FramePhase::Pointer);
    FrameHooks::Run(FrameHooks::Each);
    // After the updates, so that a call which an update asks for with no delay still comes in this
    // frame.
    DelayedCalls::RunDue();
    Routines::RunFrame();
    RunPhase(FramePhase::Animate);
    RunPhase(FramePhase::World);
    RunPhase(FramePhase::Skeletons);
    FrameHooks::Run(FrameHooks::Late);

    RunPhase(FramePhase::Layout);
    if (draws) RunPhase(FramePhase::Draw);
    Routines::RunEndOfFrame();
    // Comes last, so that all the steps above can still work with objects marked during the frame.
    SceneObject::DestroyMarked();
}

}  // namespace

void Frame::Run() {
    RunAt(Time::Real(), true);
}

void Frame::RunPicture() {
    constexpr double FramesPerSecond = 30, Stop = 0.4;
    constexpr double Late = 0.1;    // of a frame: a picture that comes a little late isn't worth another one
    constexpr double Share = 0.25;  // of the time that they stand for; with more, a slow processor would never catch up
    const double last = Time::RealAtFrame(), now = Time::Real(), passed = now - last;
    // After 0.1 seconds this is ceil(3 - 0.1) = 3: two frames without drawing at one and two
    // thirds of the time, then the drawn one. After 0.035 seconds, ceil(1.05 - 0.1) gives 1.
    const double count = passed < Stop ? std::ceil(passed * FramesPerSecond - Late) : 1;
    // With 0.1 seconds passed, no further frame in between begins once these have taken 0.025
    // seconds; the last one then covers the rest.
    for (double frame = 1; frame < count && Time::Real() <= now + passed * Share; ++frame)
        RunAt(last + passed * frame / count, false);
    RunAt(now, true);
}

}  // namespace Engine
