#pragma once

#include "engine/UI/HollowOutMask.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Points at a button, with some words. Nothing else can be pressed until the player has pressed it. He can also ask to
// be left alone, and when the button goes, so does this.
class GuideUIForm final : public UIFormBase {
public:
    // The player has pressed the button; he wants no help; something else has come in between.
    enum class Ending : uint8_t { Pressed, Skipped, Gone };
    using End = std::function<void(Ending)>;
    // `end` comes once, in whatever way the form ends. What the words speak of may be more than the button: `lit` stays
    // bright then, and can be used.
    void PointAt(const Ref<SceneObject>& target, const Ref<SceneObject>& lit, const std::string& words, End end);

    void OnUpdate() override;
    void OnClose(const Value& userdata) override;

    static Ref<Button> ButtonOf(const Ref<SceneObject>& target);  // its own, or the first one below it
    // Whether the player could press it now.
    static bool IsInReach(const Ref<SceneObject>& target);
    // Whether he could but for another screen or a lesson, which will go.
    static bool IsBehind(const Ref<SceneObject>& target);

private:
    void Place();
    std::vector<Engine::Rect> WordsAround() const;  // of the target's screen, where they lie in this one
    void Finish(Ending ending);
    void FinishPressed() { Finish(Ending::Pressed); }
    Engine::Delegate<void()> Pressed() { return {this, &GuideUIForm::FinishPressed}; }

    Ref<SceneObject> m_Target;
    Ref<Button> m_Button;  // of the target
    End m_End;
    std::vector<Engine::Rect> m_Around;  // of the words that the bubble keeps clear of; looked for now and then
    double m_LookAgain = 0;
    Bound<Engine::HollowOutMask> m_Veil{this, "m_Veil"};
    Bound<SceneObject> mask_image{this, "mask_image"};
    Bound<SceneObject> m_Bubble{this, "m_Bubble"};
    Bound<Text> m_Words{this, "m_Bubble/m_Words"};
    Bound<Button> m_Skip{this, "m_Bubble/m_Skip"};
};

}  // namespace VK_UI
