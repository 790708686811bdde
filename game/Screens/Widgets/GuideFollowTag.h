#pragma once

#include "engine/UI/Control.h"

namespace VK_UI {

// A step of a tutorial on a screen: a frame and a finger at something, and a button that leads to the next step. They
// are its first child, which holds frame and finger, and its last one.
class GuideFollowTag final : public Engine::Component {
public:
    using Tags = std::vector<Engine::Ref<GuideFollowTag>>;

    std::string mName, mNextName;
    std::string mNextActionName;                 // a method of the form
    Engine::Ref<Engine::SceneObject> mTagImage;  // what it points at
    Engine::Vector2 mOffVector2{0, 0};
    bool mButton = false;  // the button lies there, too
    bool mSize = false;    // the frame is as large, times mOffSize
    float mOffSize = 1;
    int32_t mTime = 200;  // milliseconds until it has found its place
    bool bClosePanel = false;
    Engine::Ref<Engine::Button> mNextButton;  // that of its last child, unless told otherwise
    ENGINE_RECORD(GuideFollowTag, mName, mNextName, mNextActionName, mTagImage, mOffVector2, mButton, mSize, mOffSize,
                  mTime, bClosePanel, mNextButton)

    void OnInit();
    void SetPosition();
    void Finger();
    // Shows the step of that name and hides the others.
    static void Guide(const Tags& guideFollowTags, const std::string& tagName);

    void OnDisable() override;
    void ReleaseReferences() override;

private:
    void Place(size_t child, Engine::Vector2 offset);
};

}  // namespace VK_UI
