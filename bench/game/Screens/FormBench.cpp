/*
 * Times how long a form with many nodes takes from the call to its first picture, once built anew
 * and once kept in the cache. Both benchmarks run the same loop in Screen::Show and differ in the
 * form's type alone.
 */
#include "bench/Bench.h"
#include "bench/engine/CrowdedForm.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Curtain.h"
#include "game/Screens/UIFormBase.h"

using namespace Engine;
using namespace VK_UI;

namespace {

class BenchUIForm : public CrowdedForm<UIFormBase> {};
class KeptBenchUIForm final : public BenchUIForm {
public:
    // This is the whole difference between the two forms: closing one of this type keeps it for
    // the next opening.
    bool NeedCache() const override { return true; }
};

Ref<Template> MakeTemplate(const std::string& address) {
    // The search for a part of the address matches KeptBenchUIForm too, so both forms get the same
    // template.
    return address.find("BenchUIForm") == address.npos ? Ref<Template>() : CrowdedTemplate();
}

struct Screen {
    Screen() {
        // A Screen is made for each run, but the static variable adds the maker once per process.
        static const bool once = (Assets::AddTemplateMaker(MakeTemplate), true);
        (void)once;
        Root->AddComponent<Canvas>();
    }
    ~Screen() {
        VKUIManager::ClearCache();
        Scenes::Reset();
    }
    // From the call to the first picture, and closed again.
    template <class T>
    void Show(benchmark::State& state) {
        for (auto _ : state) {
            const auto opening = VKUIManager::Open<T>(UIScene::OutSide);
            while (!opening.IsDone() || Curtain::IsAnyDown()) Frame::Run();
            const Ref<T> form = VKUIManager::Get<T>();
            // A form with fewer than 300 items on screen hasn't been built in full, and its time
            // would mean nothing.
            if (!form || Canvas::OnScreen()->Items().size() < 300) return state.SkipWithError("nodes are missing");
            form->Close({}, false);
        }
    }
    // Members are initialized before the constructor's body, which already adds a component to it.
    Ref<SceneObject> Root = SceneObject::Create("UIRoot");
};

void OpeningAGameForm(benchmark::State& state) {
    Screen().Show<BenchUIForm>(state);
}
BENCHMARK(OpeningAGameForm);
BENCH_BUDGET(5, OpeningAGameForm);

void ShowingACachedGameForm(benchmark::State& state) {
    Screen().Show<KeptBenchUIForm>(state);
}
BENCHMARK(ShowingACachedGameForm);
BENCH_BUDGET(1, ShowingACachedGameForm);

}  // namespace

ENGINE_REGISTER(BenchUIForm, UIFormBase);
ENGINE_REGISTER(KeptBenchUIForm, BenchUIForm);
