/*
 * Lets the player choose the place where a skill works. Open lays a cover over the battle form,
 * and OnClick turns the first tap into a point in the world, hands it to the waiting function and
 * removes the cover. Skill code reaches Open through the ChoosePoint slot, which is filled during
 * static initialisation.
 */
#include "engine/Assets/Assets.h"
#include "engine/Scene/SceneObject.h"
#include "engine/UI/Pointer.h"
#include "game/DuveDez/Varnok/Cameras/CameraManager.h"
#include "game/DuveDez/VK_Battle/Support/SkillButtons.h"
#include "game/DuveDez/VK_UI/Battle/BattleForm.h"
#include "game/DuveDez/VK_UI/Battle/SkillAreaUIGroup.h"
#include "game/DuveDez/VK_UI/VKUIManager.h"

// Some skills work where the player taps.
namespace Varnok {
namespace {

// Covers the battle, and answers with the first place that is tapped.
class UIChooseClickPoint final : public Engine::Component, public Engine::ClickHandler {
public:
    using Answer = std::function<void(Engine::Vector3 point)>;

    static void Open(const Answer& answer) {
        const auto battle = VK_UI::VKUIManager::Get<VK_UI::BattleForm>();
        // Without a battle form or the template there is no cover, and the function is not called.
        if (!battle) return;
        const auto cover = Engine::Assets::InstantiateNow("Battle/ChooseClickPoint.xml", &battle->Object());
        if (!cover) return;
        cover->AddComponent<UIChooseClickPoint>()->m_Func = answer;
        VK_UI::UIFormBase::AddClick(VK_UI::UIFormBase::FindComponent<Engine::Button>(cover, "m_CancelButton"), [cover] {
            AI::TriggerBus::PostTrigger(AI::SkillButtons::Ready, VK_UI::BattleUIformSkillItem::Pressed);
            cover->Destroy();
        });
    }

private:
    void OnClick(const Engine::PointerEvent& event) override {
        const auto camera = CameraManager::MainCamera();
        if (!camera || !m_Func) return;
        const Engine::Vector2 point(camera->Current().ScreenToWorld({event.Position, 0}));
        // m_Func is emptied before the call, so a second tap finds nothing to answer. The depth
        // from the camera is dropped: the point lies at z 0.
        std::exchange(m_Func, nullptr)({point, 0});
        Object().Destroy();
    }

    Answer m_Func;
};
ENGINE_REGISTER(UIChooseClickPoint, Engine::Component);

[[maybe_unused]] const bool s_filled = AI::SkillButtons::ChoosePoint.Fill(&UIChooseClickPoint::Open);

}  // namespace
}  // namespace Varnok
