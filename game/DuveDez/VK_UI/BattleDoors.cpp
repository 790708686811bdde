// The battle screens, as the steps of a battle open them and wait for them.
#include "game/DuveDez/Varnok/Scenes/BattleSteps.h"
#include "game/DuveDez/Varnok/Scenes/SceneHooks.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_UI/State/BattleFormData.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"
#include "game/DuveDez/VK_UI/VKUIManager.h"

namespace VK_UI {
namespace {

using Varnok::BattleSteps;
using VK_Base::InGamingData;

// Binds the scene, so that the steps below name only the form and, where it needs some, its data.
Engine::Task<> Open(const char* form, Engine::Value data = {}) {
    return Varnok::SceneHooks::OpenForm(form, UIScene::Battle, std::move(data));
}

// Ends when the form shows all that it has to load, or is closed.
Engine::Task<> Loaded(const char* name) {
    // The form is looked up again after each pause, so closing it meanwhile ends the wait too. A
    // form that is not open at the start ends it at once.
    for (auto form = VKUIManager::GetByName(name); form && !form->InitFinish(); form = VKUIManager::GetByName(name)) {
        const Engine::Task<> pause = Engine::Tasks::Delay(100);
        co_await pause;
    }
}

// Registered during static initialisation under names that the steps of a battle look up, so the
// spelling LoadCompelte has to stay the same on both sides. The lambdas put the work off:
// mapConfig is dereferenced when the arena or trial step runs, and must be set by then.
[[maybe_unused]] const bool s_brought[] = {
    BattleSteps::Bring("BattleUIform.Open", [] { return Open("BattleUIform"); }),
    BattleSteps::Bring("BattleUIform.LoadCompelte", [] { return Loaded("BattleUIform"); }),
    BattleSteps::Bring("MiniBattleUIform.Open", [] { return Open("MiniBattleUIform"); }),
    BattleSteps::Bring("MiniBattleUIform.LoadCompelte", [] { return Loaded("MiniBattleUIform"); }),
    BattleSteps::Bring("VarnokBattleUIform.Open", [] { return Open("VarnokBattleUIform"); }),
    BattleSteps::Bring("VarnokBattleUIform.LoadCompelte", [] { return Loaded("VarnokBattleUIform"); }),
    BattleSteps::Bring("ArenaBattleUIform.Open",
                       [] { return Open("ArenaBattleUIform", ArenaBattleData(*InGamingData::mapConfig)); }),
    BattleSteps::Bring("TrialBattleUIform.Open",
                       [] { return Open("TrialBattleUIform", TrialBattleData(*InGamingData::mapConfig)); }),
};

}  // namespace
}  // namespace VK_UI
