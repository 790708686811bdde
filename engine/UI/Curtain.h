#pragma once

#include "engine/Core/Task.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

// Hides a node until all that it shows is there: what is loaded below it, and its pictures. So nobody sees a screen
// without its figures, or a list that is still empty.
//
//     Curtain::Lower(form, {.Waits = [] { return IsAsking(); }, .Raised = [] { FadeIn(); }});
class Curtain final : public Component {
public:
    struct Play {
        // What else the node waits for, but no longer than half a second: an answer may never come.
        std::function<bool()> Waits{};
        // Called once, within a frame, when the node shows. Never when it ends before.
        Action<> Raised{};
        // For a part of a screen that comes and goes: when all is there already, it shows in the same frame.
        bool IsPart = false;
    };
    // Of a node that is hidden already, the newer play counts.
    static void Lower(SceneObject& node, Play play);
    static void Lower(SceneObject& node) { Lower(node, Play()); }
    static bool IsDown(const SceneObject& node);
    static bool IsAnyDown();

    void LateUpdate() override;
    void OnEnable() override;
    void OnDisable() override;
    void ReleaseReferences() override;
    bool IsSingle() const override { return true; }

private:
    bool IsComplete() const;
    void Raise();

    Play m_play;
    double m_lowered = 0;  // real time
    int m_completeFrames = 0;
    bool m_isDown = false;
};

}  // namespace Engine
