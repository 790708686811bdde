#pragma once

#include "engine/UI/HollowOutMask.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/LessonVeil.h"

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

    // He has other plans: this screen points at nothing more until he comes back to it.
    static void LetHimBe(UIFormBase& screen) { s_quiet = &screen; }
    static void ComesBack() { s_quiet = {}; }  // to a screen that was closed, and is the same
    static bool IsQuiet(const UIFormBase& screen);
    // What he has followed or doesn't want is over for good: the device remembers that for each player. Steps of
    // tutorials have their keys, and the hub's ways the names of the screens, or of the lessons there, to which they
    // lead.
    static bool IsOver(std::string_view step);
    static void SetOver(std::string_view step);
    static std::string AtLevel(std::string_view step);  // the name of one that comes again at each level

    static Ref<Button> ButtonOf(const Ref<SceneObject>& target);  // its own, or the first one below it
    // Whether the player could press it now.
    static bool IsInReach(const Ref<SceneObject>& target);
    // Whether he could but for another screen or a lesson, which will go.
    static bool IsBehind(const Ref<SceneObject>& target);

private:
    static inline Engine::Weak<UIFormBase> s_quiet;
    void Place();
    void Finish(Ending ending);
    void FinishPressed() { Finish(Ending::Pressed); }
    Engine::Delegate<void()> Pressed() { return {this, &GuideUIForm::FinishPressed}; }

    Ref<SceneObject> m_Target;
    Ref<Button> m_Button;  // of the target
    End m_End;
    WordsBeside m_Beside;
    Bound<Engine::HollowOutMask> m_Veil{this, "m_Veil"};
    Bound<SceneObject> mask_image{this, "mask_image"};
    Bound<SceneObject> m_Bubble{this, "m_Bubble"};
    Bound<Text> m_Words{this, "m_Bubble/m_Words"};
    Bound<Button> m_Skip{this, "m_Bubble/m_Skip"};
};

}  // namespace VK_UI
