#pragma once

#include "engine/UI/Control.h"

namespace VK_UI {

// A step of a tutorial on a screen: a pointer with a button that leads to the next step.
class GuideFollowTag final : public Engine::Component {
public:
    using Tags = std::vector<Engine::Ref<GuideFollowTag>>;

    std::string mName, mNextName, mNextActionName;
    bool bClosePanel = false;
    Engine::Ref<Engine::Button> mNextButton;  // that of its last child, unless told otherwise
    ENGINE_RECORD(GuideFollowTag, mName, mNextName, mNextActionName, bClosePanel, mNextButton)

    void OnInit();
    // Shows the step of that name and hides the others.
    static void Guide(const Tags& guideFollowTags, const std::string& tagName);

private:
    bool mbLeadsOn = false;
};

}  // namespace VK_UI
