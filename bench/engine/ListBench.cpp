/*
 * Times a scroll view with up to 1000 items, from its filling to frames in which it moves. A
 * Screen registers a maker for the item template, builds the scene and fills the list through
 * FillList, running frames until that is done. Opening a list is measured together with making and
 * clearing the scene; scrolling is measured on a list that has been filled and passed through
 * before.
 */
#include "bench/Bench.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/ListFill.h"
#include "engine/UI/ScrollView.h"

using namespace Engine;

namespace {

constexpr const char* Item = "Bench/Mail.xml";
constexpr int Many = 1000;

Ref<Template> MakeItem(const std::string& address) {
    // Leaves other addresses alone with an empty Ref.
    if (address != Item) return {};
    return Template::Read(Xml::Parse("<Image size='600,90' Style='Card'><Button/><Text name='Title' size='400,40'>"
                                     "News</Text><Text name='From' size='400,30'>A friend</Text></Image>"),
                          address);
}

// A view that shows six of its items.
struct Screen {
    Screen() {
        // OpenList makes a Screen in every round, but a static is set up once, so the maker isn't
        // added again and again.
        static const bool once = (Assets::AddTemplateMaker(MakeItem), true);
        (void)once;
        const auto source = Template::Read(
            Xml::Parse("<Object size='600,600'><ScrollView/><ClipArea name='Viewport' at='fill'><Object name='Content'"
                       " at='top fill' size='0,100'><VerticalLayout Spacing='10'/><ContentSize/></Object></ClipArea>"
                       "</Object>"),
            "bench");
        Scroll = Clone(*source->Roots().front(), Root.Get())->GetComponent<ScrollView>();
        List = &Scroll->Content()->Object();
    }
    ~Screen() { Scenes::Reset(); }
    void Fill(int count) {
        const auto fill = FillList(Shown, List, std::vector<int>(static_cast<size_t>(count)),
                                   [this](int) { return Assets::Instantiate(Item, List); });
        while (!fill.IsDone()) Frame::Run();
        benchmark::DoNotOptimize(Shown->Items().data());
    }
    // Made before the body of the constructor runs, which clones into Root.
    Ref<SceneObject> Root = SceneObject::Create("UIRoot");
    Ref<Canvas> Shown = Root->AddComponent<Canvas>();
    Ref<ScrollView> Scroll;
    Ref<SceneObject> List;
};

void OpenList(benchmark::State& state, int count) {
    for (auto _ : state) Screen().Fill(count);
}
void OpeningAListOf10(benchmark::State& state) {
    OpenList(state, 10);
}
void OpeningAListOf1000(benchmark::State& state) {
    OpenList(state, Many);
}
BENCHMARK(OpeningAListOf10);
BENCHMARK(OpeningAListOf1000);
BENCH_BUDGET(4, OpeningAListOf1000);

// Up and down, once the player has seen all of it.
void FramesThatScrollAListOf1000(benchmark::State& state) {
    Screen screen;
    screen.Fill(Many);
    // About 200 stops of four frames each, from position 1 down towards 0.
    for (float at = 1; at >= 0; at -= 0.005f) {
        screen.Scroll->SetPosition({0, at});
        for (int frame = 0; frame < 4; ++frame) Frame::Run();
    }
    float step = 30;
    for (auto _ : state) {
        const float before = screen.Scroll->Position().y;
        screen.Scroll->Shift({0, step});
        // A shift that moves nothing has hit an end, so the next one goes the other way.
        if (screen.Scroll->Position().y == before) step = -step;
        Frame::Run();
        benchmark::DoNotOptimize(screen.Shown->Items().data());
    }
}
BENCHMARK(FramesThatScrollAListOf1000);
BENCH_BUDGET(0.2, FramesThatScrollAListOf1000);

}  // namespace
