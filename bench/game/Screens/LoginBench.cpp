/*
 * Times a frame of the login form at rest, after running frames until its window is active. The
 * game's persistent folder points to a temporary one meanwhile, so that neither saved data of the
 * machine nor its lack changes the result.
 */
#include "bench/Bench.h"
#include "engine/Files/Folders.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "game/Framework/MainRoot.h"
#include "game/Screens/Login/NewLoginUIForm.h"
#include "tests/engine/Files/TestFolder.h"

using namespace Engine;
using namespace VK_UI;

namespace {

// The form as it waits for the player, with its window open.
void AFrameOfTheLogin(benchmark::State& state) {
    const TestFolder device;
    Files::SetPersistentFolder(device.Path);
    const Ref<SceneObject> root = SceneObject::Create("UIRoot");
    root->AddComponent<Canvas>();
    SceneObject::Create("MainRoot")->AddComponent<MainRoot>();
    VKUIManager::Open<NewLoginUIForm>(UIScene::Login);
    const auto isReady = [&] {
        const auto form = VKUIManager::Get<NewLoginUIForm>();
        return form && form->Object().FindAnywhere("m_LoginWindow")->IsActive();
    };
    // Stops as soon as the window is active and gives up after 1,000 frames, so a form that fails
    // can't hang the benchmark.
    for (int frame = 0; frame < 1000 && !isReady(); ++frame) Frame::Run();
    if (!isReady()) state.SkipWithError("the form doesn't open");
    for (auto _ : state) {
        Frame::Run();
        benchmark::DoNotOptimize(Canvas::OnScreen()->Items().data());
    }
    VKUIManager::CloseAllUI();
    Scenes::Reset();
    // The setting is global and must not go on naming a folder whose owner ends with this
    // function.
    Files::SetPersistentFolder("");
}
BENCHMARK(AFrameOfTheLogin);
BENCH_BUDGET(2, AFrameOfTheLogin);

}  // namespace
