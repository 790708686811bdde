/*
 * Times a user interface of 301 pictures and texts, from opening it to frames in which nothing
 * changes. Each benchmark makes a Screen, which holds the root, the canvas and the template, and
 * opens copies of the form in it. Rounds ask the canvas for its Items, so that the picture is part
 * of what is measured.
 */
#include "bench/Bench.h"
#include "bench/engine/CrowdedForm.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"

using namespace Engine;

namespace {

struct Screen {
    Ref<SceneObject> Root = SceneObject::Create("UIRoot");
    Ref<Canvas> Shown = Root->AddComponent<Canvas>();
    Ref<Template> Source = CrowdedTemplate();
    ~Screen() { Scenes::Reset(); }

    auto Open() {
        const auto form = Clone(*Source->Roots().front(), Root.Get())->AddComponent<CrowdedForm<View>>();
        form->Bind();
        return form;
    }
};

// To the first picture, and closed again.
void OpeningAForm(benchmark::State& state) {
    Screen screen;
    for (auto _ : state) {
        const auto form = screen.Open();
        // The background and 100 slots of a picture, an icon and a text: 1 + 100 * 3 = 301.
        if (screen.Shown->Items().size() != 301) state.SkipWithError("nodes are missing");
        // Without this the next round would find the items of two forms.
        form->Object().DestroyNow();
    }
}
BENCHMARK(OpeningAForm);
BENCH_BUDGET(5, OpeningAForm);

void ShowingAFormAgain(benchmark::State& state) {
    Screen screen;
    const auto form = screen.Open();
    for (auto _ : state) {
        form->Object().SetActive(false);
        form->Object().SetActive(true);
        benchmark::DoNotOptimize(screen.Shown->Items().data());
    }
}
BENCHMARK(ShowingAFormAgain);
BENCH_BUDGET(1, ShowingAFormAgain);

// Forms write their labels in every frame.
void FramesWithoutAChange(benchmark::State& state) {
    Screen screen;
    const auto form = screen.Open();
    for (auto _ : state) {
        // The template already says 7, so no label changes and the round shows what needless
        // writes cost.
        for (int i = 1; i <= 100; ++i) form->m_Counts[i]->SetText("7");
        Canvas::LayOutAll();
        benchmark::DoNotOptimize(screen.Shown->Items().data());
    }
}
BENCHMARK(FramesWithoutAChange);
BENCH_BUDGET(0.01, FramesWithoutAChange);

void FramesWithOneNewText(benchmark::State& state) {
    Screen screen;
    const auto form = screen.Open();
    int count = 0;
    for (auto _ : state) {
        form->m_Counts[50]->SetText(std::to_string(++count % 100));
        Canvas::LayOutAll();
        benchmark::DoNotOptimize(screen.Shown->Items().data());
    }
}
BENCHMARK(FramesWithOneNewText);
BENCH_BUDGET(0.2, FramesWithOneNewText);

}  // namespace
