#pragma once

#include "engine/Scene/SceneObject.h"

namespace Varnok {

// How a part of a panel looks in its states. Its panel names a state, "cd" or "lack"; the template says which nodes
// show in it, and which don't:
//     <UITriggers><m_Rules>
//       <Item On="cd" Node="./Veil" Shown="true"/><Item On="reset" Node="./Veil"/>
//     </m_Rules></UITriggers>
class UITriggers final : public Engine::Component {
public:
    struct Rule {
        std::string On;
        Engine::Ref<Engine::SceneObject> Node;
        bool Shown = false;
        ENGINE_RECORD(Rule, On, Node, Shown)
    };
    // Also sets the trigger of that name on an animator of the object.
    static void Set(const Engine::Ref<Engine::SceneObject>& object, std::string_view state);

    std::vector<Rule> m_Rules;
    ENGINE_RECORD(UITriggers, m_Rules)
};

}  // namespace Varnok
