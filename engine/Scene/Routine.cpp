/*
 * Steps coroutines over many frames and files each waiting one by what it waits for. Start takes
 * the first step at once; after each step the routine is either put into the list of its next wait
 * or ended. The frame loop calls the three Run functions at their places in the frame. The lists
 * own the routines, while a handle only watches.
 */
#include "engine/Scene/Routine.h"

#include <array>

#include "engine/Core/Time.h"
#include "engine/Scene/Scene.h"

namespace Engine {

struct RunningRoutine {
    RunningRoutine(Component& host, Routine steps, std::string name)
        : Host(&host), Steps(std::move(steps)), Name(std::move(name)) {}
    Ref<Component> Host;
    std::optional<Routine> Steps;  // none once it has ended
    std::string Name;
    bool Stepping = false;
    // A stopped routine stays in its list until its turn comes, and is dropped there.
    bool Stopped = false;
    int64_t LastFrame = 0;  // it takes one step a frame
};

namespace {

// The hidden object that runs routines of code without an object.
class RoutineHost : public Component {};

}  // namespace

using Run = RunningRoutine;

// Routines that wait for a time lie sorted, so that they cost nothing until it comes; the others are looked at in turn.
struct RoutineLists {
    std::vector<std::shared_ptr<Run>> EachFrame, FixedStep, EndOfFrame;
    std::multimap<double, std::shared_ptr<Run>> GameTime, RealTime;

    void Put(std::shared_ptr<Run> run) {
        // Refers into the coroutine's own frame, which doesn't move when the pointer to the run is
        // handed on.
        const Wait& wait = run->Steps->Next();
        switch (wait.What) {
            // Counted from now, not from the time that was due: a routine that waits one second
            // again and is stepped at 5.02 goes on at 6.02 or later. It doesn't catch up as
            // InvokeRepeating does.
            case Wait::Kind::GameSeconds: GameTime.emplace(Time::Game() + wait.Seconds, std::move(run)); break;
            case Wait::Kind::RealSeconds: RealTime.emplace(Time::Real() + wait.Seconds, std::move(run)); break;
            case Wait::Kind::FixedStep: FixedStep.push_back(std::move(run)); break;
            case Wait::Kind::EndOfFrame: EndOfFrame.push_back(std::move(run)); break;
            case Wait::Kind::Frame:
            case Wait::Kind::Until: EachFrame.push_back(std::move(run)); break;
        }
    }
    template <class F>
    void ForEach(F&& visit) {
        // By index, because ending a routine destroys its locals, and their destructors might
        // start another one, which can move the list.
        for (auto* list : {&EachFrame, &FixedStep, &EndOfFrame})
            for (size_t i = 0; i < list->size(); ++i) visit(*(*list)[i]);
        for (auto* list : {&GameTime, &RealTime})
            for (auto& [time, run] : *list) visit(*run);
    }
};

namespace {

RoutineLists& Lists() {
    static RoutineLists lists;
    return lists;
}

void End(Run& run) {
    run.Stopped = true;
    // A routine that stops itself is freed when its step returns.
    if (!run.Stepping) run.Steps.reset();
}

void Step(const std::shared_ptr<Run>& run) {
    if (run->Stopped) return;
    // Stays false if the step throws, so an error ends the routine.
    bool more = false;
    run->Stepping = true;
    run->LastFrame = Time::FrameCount();
    Guarded("routine " + run->Name, [&] { more = run->Steps->Step(); });
    run->Stepping = false;
    if (more && !run->Stopped)
        Lists().Put(run);
    else
        End(*run);
}

// Those that were started by an update of this frame.
bool SteppedAlready(const Run& run) {
    // Reads the steps, so it must not be called for an ended routine. Fixed steps can come several
    // times a frame, and the end of the frame comes after its other steps, so those two waits
    // aren't held back.
    const Wait::Kind wait = run.Steps->Next().What;
    return run.LastFrame == Time::FrameCount() && wait != Wait::Kind::FixedStep && wait != Wait::Kind::EndOfFrame;
}

void StepAll(std::vector<std::shared_ptr<Run>>& list) {
    // The list is emptied first. Routines that wait again go into the new one and aren't stepped
    // twice in this pass.
    for (const auto& run : std::exchange(list, {})) {
        if (run->Stopped) continue;
        const Wait& wait = run->Steps->Next();
        bool ready = !SteppedAlready(*run);
        if (ready && wait.What == Wait::Kind::Until)
            // A condition that fails ends its routine.
            if (!Guarded("routine " + run->Name, [&] { ready = wait.Condition(); })) End(*run);
        if (run->Stopped) continue;
        if (ready)
            Step(run);
        else
            list.push_back(run);
    }
}

void StepDue(std::multimap<double, std::shared_ptr<Run>>& list, double now) {
    // All due ones are taken out before any runs; otherwise a routine that keeps waiting for 0
    // seconds would hold the loop forever.
    std::vector<std::shared_ptr<Run>> due;
    while (!list.empty() && list.begin()->first <= now) {
        due.push_back(std::move(list.begin()->second));
        list.erase(list.begin());
    }
    for (const auto& run : due) {
        // One stepped before it in this loop may have stopped it through its handle.
        if (run->Stopped) continue;
        if (SteppedAlready(*run))
            list.emplace(now, run);
        else
            Step(run);
    }
}

}  // namespace

// The pointer can't be locked once the routine is freed; until then the flag tells whether it was
// stopped or has ended.
bool RoutineHandle::IsRunning() const {
    const auto running = m_running.lock();
    return running && !running->Stopped;
}

void RoutineHandle::Stop() {
    if (const auto running = m_running.lock()) End(*running);
}

RoutineHandle Routines::Start(Component& host, Routine routine, std::string name) {
    // Object() throws if the host is destroyed. On an inactive object the routine is discarded
    // without a single step.
    if (!host.Object().IsActive()) {
        Log::Error("a routine can't start on the inactive object " + host.Object().Path());
        return {};
    }
    ++host.m_routines;
    // The count goes down with the last trace of the routine.
    auto run = std::shared_ptr<Run>(new Run(host, std::move(routine), std::move(name)), [](Run* ended) {
        --ended->Host->m_routines;
        delete ended;
    });
    Step(run);
    // If the first step was also the last, nothing owns the run after this return, and the handle
    // reports that it isn't running.
    return RoutineHandle(run);
}

void Routines::Stop(const Component& host, std::string_view name) {
    if (host.m_routines == 0) return;
    Lists().ForEach([&](Run& run) {
        if (run.Host == &host && run.Name == name) End(run);
    });
}

void Routines::StopAll(const Component& host) {
    // Spares a host without routines the walk through all lists. Stopped routines count too until
    // their entries are dropped.
    if (host.m_routines == 0) return;
    Lists().ForEach([&](Run& run) {
        if (run.Host == &host) End(run);
    });
}

Component& Routines::Host() {
    static Ref<RoutineHost> host;
    if (!host) {
        Ref<SceneObject> object = SceneObject::Create("Routines");
        // Without this the object would end at the next scene change, and its routines with it.
        object->SurviveSceneLoads();
        host = object->AddComponent<RoutineHost>();
    }
    return *host;
}

void Routines::RunFrame() {
    // The timed ones come first. One that then waits for a frame lands in EachFrame before that
    // list is stepped, and SteppedAlready holds it back until the next frame.
    StepDue(Lists().GameTime, Time::Game());
    StepDue(Lists().RealTime, Time::Real());
    StepAll(Lists().EachFrame);
}
void Routines::RunFixedStep() {
    StepAll(Lists().FixedStep);
}
void Routines::RunEndOfFrame() {
    StepAll(Lists().EndOfFrame);
}

}  // namespace Engine
