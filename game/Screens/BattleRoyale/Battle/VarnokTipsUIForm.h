#pragma once

#include <deque>

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Tells everybody who has thrown what at whom, and what else is news. Up to three lines show at a time; the others wait.
class VarnokTipsUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    void Show(std::string info);

private:
    void CheckShow();

    std::deque<std::string> mWaitShowList;
    Bound<SceneObject> m_above{this, "m_above"}, m_below{this, "m_below"}, m_lines{this, "m_lines"};
    Engine::BoundList<SceneObject> m_show{this, "m_show{0}", 1, 3};
    Engine::BoundList<Text> m_text{this, "m_show{0}/m_text", 1, 3};
};

}  // namespace VK_UI
