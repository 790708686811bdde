#pragma once

#include "engine/Scene/Template.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UIElement.h"
#include "game/World/LegacyUI/UIManager.h"

namespace Varnok {

// The numbers of the fishery's panels in the table of panels.
struct FisheryPanel {
    static constexpr int32_t Weapon = 11, Items = 12, Targets = 13, Ratios = 14, Arena = 200, Prepare = 201,
                             ArenaTargets = 202, Seats = 203, AttackInfo = 204;
};

// One that covers the others. The player's weapon rests meanwhile, unless the panel is about the weapon itself.
class FisheryCover : public UIElement {
public:
    void UIEnter() override;
    void UIExit() override;

protected:
    explicit FisheryCover(bool pausesWeapon = true) : m_PausesWeapon(pausesWeapon) {}
    // Only this panel goes, and only when nothing covers it.
    void Close() { UIManager::PopElement(UIID()); }

private:
    const bool m_PausesWeapon;
};

// Fills a list once with copies of a template, which a T on each of them shows. None, and an error in the log, when the
// template has no T.
template <class T>
Engine::Ref<T> AddEntry(const Engine::Ref<Engine::SceneObject>& original,
                        const Engine::Ref<Engine::SceneObject>& list) {
    if (!original || !list) return {};
    const auto copy = Engine::Clone(*original, list.Get());
    copy->SetLocalPosition({0, 0, 0});
    copy->SetLocalScale({1, 1, 1});
    copy->SetActive(true);
    auto entry = copy->GetComponent<T>();
    if (!entry) LogManager::Error("UI " + copy->Name() + ": lack of components<" + Engine::ShortName(typeid(T)) + ">!");
    return entry;
}

}  // namespace Varnok
