/*
 * Measures the way from the call that opens a form to the first frame in which it is ready, and
 * closing it again. Screen supplies a root with a canvas, and a template maker builds the form's
 * nodes in memory. The same loop runs for two form types that differ just in whether they ask to
 * be cached, so the figures show what keeping a form saves.
 */
#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"

using namespace Engine;
using namespace VK_UI;

namespace {

// 300 nodes that the form works with.
class BenchUIForm : public UIFormBase {
public:
    // The paths must match the names that MakeTemplate writes, from m_Slot1 to m_Slot100. Three
    // lists of 100 give the 300 nodes.
    BoundList<Text> m_Counts{this, "m_Slot{0}/m_Count", 1, 100};
    BoundList<Image> m_Slots{this, "m_Slot{0}", 1, 100};
    BoundList<Image> m_Icons{this, "m_Slot{0}/m_Icon", 1, 100};
};
class KeptBenchUIForm final : public BenchUIForm {
public:
    bool NeedCache() const override { return true; }
};

Ref<Template> MakeTemplate(const std::string& address) {
    // KeptBenchUIForm contains this name too, so both forms get the same template. Other addresses
    // get an empty reference.
    if (address.find("BenchUIForm") == address.npos) return {};
    std::string xml = "<Image name='BenchUIForm' at='fill' Style='Screen'><GridLayout/>";
    for (int i = 1; i <= 100; ++i)
        xml += "<Image name='m_Slot" + std::to_string(i) + "' Style='Slot'><Image name='m_Icon' at='fill'/><Text name='m_Count' at='bottom' size='90,30'>7</Text></Image>";
    return Template::Read(Xml::Parse(xml + "</Image>"), "bench");
}

struct Screen {
    Screen() {
        // A static initialiser runs once per process, so a second Screen doesn't add the maker
        // again.
        static const bool once = (Assets::AddTemplateMaker(MakeTemplate), true);
        (void)once;
        Root->AddComponent<Canvas>();
    }
    ~Screen() {
        // A kept form would otherwise stay in the cache beyond its benchmark.
        VKUIManager::ClearCache();
        Scenes::Reset();
    }
    // From the call to the first picture, and closed again.
    template <class T>
    void Show(benchmark::State& state) {
        for (auto _ : state) {
            const auto opening = VKUIManager::Open<T>(UIScene::OutSide);
            while (!opening.IsDone()) Frame::Run();
            const Ref<T> form = VKUIManager::Get<T>();
            // 100 slots with an icon and a count each make at least 300 items. A failure leaves
            // the function at once.
            if (!form || Canvas::OnScreen()->Items().size() < 300) return state.SkipWithError("nodes are missing");
            form->Close({}, false);
        }
    }
    // Members are initialised before the constructor's body runs, so the root is there when the
    // canvas is added.
    Ref<SceneObject> Root = SceneObject::Create("UIRoot");
};

void OpeningAGameForm(benchmark::State& state) {
    // The temporary lives until the end of this statement, so cleaning up follows the last
    // iteration.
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
