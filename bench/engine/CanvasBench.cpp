#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"
#include "engine/UI/View.h"

using namespace Engine;

namespace {

// A form of 300 nodes.
class CrowdedForm : public View {
public:
    BoundList<Text> m_Counts{this, "m_Slot{0}/m_Count", 1, 100};
    BoundList<Image> m_Slots{this, "m_Slot{0}", 1, 100};
    BoundList<Image> m_Icons{this, "m_Slot{0}/m_Icon", 1, 100};
};

Ref<Template> CrowdedTemplate() {
    std::string xml = "<Image name='CrowdedForm' at='fill' Style='Screen'><GridLayout/>";
    for (int i = 1; i <= 100; ++i)
        xml += "<Image name='m_Slot" + std::to_string(i)
               + "' Style='Slot'><Image name='m_Icon' at='fill'/><Text name='m_Count' at='bottom' size='90,30'>7</Text></Image>";
    return Template::Read(Xml::Parse(xml + "</Image>"), "bench");
}

struct Screen {
    Ref<SceneObject> Root = SceneObject::Create("UIRoot");
    Ref<Canvas> Shown = Root->AddComponent<Canvas>();
    Ref<Template> Source = CrowdedTemplate();
    ~Screen() { Scenes::Reset(); }

    Ref<CrowdedForm> Open() {
        const auto form = Clone(*Source->Roots().front(), Root.Get())->AddComponent<CrowdedForm>();
        form->Bind();
        return form;
    }
};

// To the first picture, and closed again.
void OpeningAForm(benchmark::State& state) {
    Screen screen;
    for (auto _ : state) {
        const Ref<CrowdedForm> form = screen.Open();
        if (screen.Shown->Items().size() != 301) state.SkipWithError("nodes are missing");
        form->Object().DestroyNow();
    }
}
BENCHMARK(OpeningAForm);
BENCH_BUDGET(5, OpeningAForm);

void ShowingAFormAgain(benchmark::State& state) {
    Screen screen;
    const Ref<CrowdedForm> form = screen.Open();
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
    const Ref<CrowdedForm> form = screen.Open();
    for (auto _ : state) {
        for (int i = 1; i <= 100; ++i) form->m_Counts[i]->SetText("7");
        Canvas::LayOutAll();
        benchmark::DoNotOptimize(screen.Shown->Items().data());
    }
}
BENCHMARK(FramesWithoutAChange);
BENCH_BUDGET(0.01, FramesWithoutAChange);

void FramesWithOneNewText(benchmark::State& state) {
    Screen screen;
    const Ref<CrowdedForm> form = screen.Open();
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
