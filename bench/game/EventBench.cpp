/*
 * Compares an event sent to ten listeners through the dispatcher with ten direct virtual calls on
 * the same kinds of objects, which gives the dispatcher's overhead a baseline.
 */
#include "bench/Bench.h"
#include "game/Basics/Events/EventDispatcher.h"

using namespace Varnok;

namespace {

constexpr int Count = 10;

class Hearer : public Engine::Counted {
public:
    virtual void Hear(int number) { benchmark::DoNotOptimize(Sum += number); }
    int Sum = 0;
};
class KeenHearer : public Hearer {
    void Hear(int number) override { benchmark::DoNotOptimize(Sum += 2 * number); }
};

std::vector<Engine::Ref<Hearer>> MakeHearers() {
    std::vector<Engine::Ref<Hearer>> hearers;
    // Even indices make a KeenHearer and odd ones a Hearer, so the override changes from each call
    // to the next and no single target fits them all.
    for (int i = 0; i < Count; ++i) hearers.push_back(i % 2 ? Engine::Make<Hearer>() : Engine::Make<KeenHearer>());
    return hearers;
}

void TriggerTenListenersByName(benchmark::State& state) {
    EventDispatcher::Initialize();
    const auto hearers = MakeHearers();
    for (const auto& hearer : hearers)
        EventDispatcher::AddEventListener(Events::SoldierEvent::SetCurrent, {hearer, &Hearer::Hear});
    for (auto _ : state) EventDispatcher::TriggerEvent(Events::SoldierEvent::SetCurrent, 1);
    EventDispatcher::Exit();
    // The vector still holds the hearers after Exit, so the sum can be read. The first one adds 2
    // per event, and a zero means that none reached it.
    if (!hearers.front()->Sum) state.SkipWithError("nobody heard it");
}
BENCHMARK(TriggerTenListenersByName);

void CallTenVirtualMethods(benchmark::State& state) {
    const auto hearers = MakeHearers();
    for (auto _ : state)
        for (const auto& hearer : hearers) hearer->Hear(1);
}
BENCHMARK(CallTenVirtualMethods);
BENCH_AT_MOST(10, TriggerTenListenersByName, CallTenVirtualMethods);

}  // namespace
