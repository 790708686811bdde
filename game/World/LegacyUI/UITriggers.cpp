/*
 * Puts an object into a named state, through its animator and through the rules of its template.
 */
#include "game/World/LegacyUI/UITriggers.h"

#include "engine/Animation/Animator.h"

namespace Varnok {

ENGINE_REGISTER(UITriggers, Engine::Component);

void UITriggers::Set(const Engine::Ref<Engine::SceneObject>& object, std::string_view state) {
    if (!object) return;
    if (const auto animator = object->GetComponent<Engine::Animator>()) animator->Player.SetTrigger(state);
    const auto triggers = object->GetComponent<UITriggers>();
    if (!triggers) return;
    // Rules run in order, so the last match for a node decides. Nodes without a match stay as they
    // are.
    for (const Rule& rule : triggers->m_Rules)
        if (rule.On == state && rule.Node) rule.Node->SetActive(rule.Shown);
}

}  // namespace Varnok
