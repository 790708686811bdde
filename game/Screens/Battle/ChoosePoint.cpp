#include "engine/Assets/Assets.h"
#include "engine/Scene/SceneObject.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/Screens/Battle/BattleForm.h"
#include "game/Screens/Battle/SkillAreaUIGroup.h"
#include "game/Screens/VKUIManager.h"
#include "game/World/LegacyUI/UIClicks.h"

// Some skills work where the player taps.
namespace Varnok {
namespace {

using Answer = std::function<void(Engine::Vector3 point)>;

// Covers the battle, and answers with the first place that is tapped.
void OpenChooseClickPoint(const Answer& answer) {
    const auto battle = VK_UI::VKUIManager::Get<VK_UI::BattleForm>();
    if (!battle) return;
    const auto cover = Engine::Assets::InstantiateNow("Battle/ChooseClickPoint.xml", &battle->Object());
    if (!cover) return;
    const auto place = cover->AddComponent<UIClickAssistor>();
    place->onClick.Add([cover, place, answer](Engine::Vector3 point) {
        place->SetEnabled(false);  // another tap may come before it has gone
        cover->Destroy();
        answer({Engine::Vector2(point), 0});
    });
    VK_UI::UIFormBase::AddClick(VK_UI::UIFormBase::FindComponent<Engine::Button>(cover, "m_CancelButton"), [cover] {
        AI::TriggerBus::PostTrigger(AI::SkillButtons::Ready, VK_UI::BattleUIformSkillItem::Pressed);
        cover->Destroy();
    });
}

[[maybe_unused]] const bool s_filled = AI::SkillButtons::ChoosePoint.Fill(&OpenChooseClickPoint);

}  // namespace
}  // namespace Varnok
