/*
 * Carries the game from launch, through its updates, to the start proper. Awake prepares the local
 * cache, then Start hands UpgradeManager a set of callbacks and the work goes on from those. Its
 * Finished call leads to UpgradeJsonManager, whose end replaces this component with a
 * GameInitializer. Both stages report through UpgradeProgress.
 */
#include "game/Startup/UpgradeInitializer.h"

#include "engine/Core/Class.h"
#include "engine/Platform/Services.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Patch/ApplicationPack.h"
#include "game/Basics/Patch/UpgradeManager.h"
#include "game/Basics/Patch/UpgradeTexts.h"
#include "game/Basics/Settings/LocalCacheManager.h"
#include "game/Startup/Driver.h"
#include "game/Startup/GameInitializer.h"
#include "game/Startup/StartupSteps.h"
#include "game/World/Scenes/Progress/ProgressAssistant.h"

namespace Varnok {
namespace {

void UpgradeProgress(int64_t current, int64_t total) {
    // Without a positive total there is no share to show, and zero would be a divisor, so the
    // report is dropped.
    if (total < 1) return;
    // Both are cast before dividing, since 50 / 200 in integers would be 0 and not 0.25.
    const float share = static_cast<float>(current) / static_cast<float>(total);
    ProgressAssistant::ProgressUpdate(share);
    // The loading window, which the start of the game fills anew afterwards.
    AI::TriggerBus::PostTrigger(LoadingNews::Progress, share * StartupSteps::Total);
}

}  // namespace

ENGINE_REGISTER(UpgradeInitializer, Engine::Component);

void UpgradeInitializer::Awake() {
    LocalCacheManager::Initialize();
}

void UpgradeInitializer::Start() {
    Driver::FindProgressAssistant();
    ApplicationPackManager::Initialize(Name());
    const Engine::Ref<UpgradeInitializer> self = this;
    UpgradeCalls calls{.Finished = [self] { self->FirstFinished(); },
                       .Progress = UpgradeProgress,
                       .Unreachable = Driver::NotReachableNetwork};
    // Where nobody installs packages, the old application starts.
    if (Engine::Services::IsProvided(Engine::Service::Packaging, "InstallApplicationPack"))
        calls.PackFinished = PackFinished;
    // The callbacks are moved away here, so PackFinished has to be set before this.
    UpgradeManager::Initialize(std::move(calls));
}

// Also reached through UpgradeFinished, which destroys this component. The cache was set up first
// and goes last.
void UpgradeInitializer::OnDestroy() {
    UpgradeManager::Exit();
    UpgradeJsonManager::Exit();
    LocalCacheManager::Exit();
}

void UpgradeInitializer::FirstFinished() {
    ProgressAssistant::ProgressRollback();
    UpgradeJsonManager::Initialize([self = Engine::Ref(this)] { self->UpgradeFinished(); }, UpgradeProgress);
}

void UpgradeInitializer::UpgradeFinished() {
    // The successor is added while this component still exists to reach its object; nothing may
    // use the component after Destroy.
    Object().AddComponent<GameInitializer>();
    Object().Destroy(*this);
}

void UpgradeInitializer::PackFinished(const std::string& packPath) {
    UpgradeManager::DeleteOldVersionFiles();
    ApplicationPackManager::InstallApplicationPack(packPath);
}

}  // namespace Varnok
