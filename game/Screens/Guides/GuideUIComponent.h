#pragma once

#include <set>

#include "game/Framework/Timers/Timer.h"
#include "game/Screens/Guides/GuideAI.h"
#include "game/Screens/Guides/GuideUIForm.h"

namespace AI {

// The steps of a tutorial that the player sees. A step whose picture or button isn't there is passed over. Whatever a
// step has opened or stopped ends with it, with the tutorial, or with the screen.
class GuideUIComponent : public GuideActions {
public:
    // --- A picture of the battle's screen: GUIDE_ROOT and GUIDE_MAP of the tree lead to all of them, GUIDE_NAME to
    // this one. The trigger of the node, UI_CLICK or HERO_MOVE, says what ends it; CLOSE_TIME ends it, too. With LOCK
    // the battle waits meanwhile. TEXT is a key, TEXT_NAME the node that shows it.
    bool Open_GuidUI(Board board, Event, Node node);
    bool WaitClick(Board, Event, Node node);
    bool WaitHeroMove(Board, Event, Node node);
    // --- Points at the button BUTTON of the screen with the words of the key TEXT, and stops the game. The press does
    // what the button does. All else grows dark, but for the node LIGHT around it, if the words speak of that.
    Task<bool> GuideUI(Board, Event, Node node);
    // --- Opens the form WINDOW_NAME for CLOSE_TIME seconds.
    Task<bool> ShowWindow(Board, Event, Node node);
    bool GuideFinish(Board, Event, Node node);

    void OnDestroy() override;

protected:
    using Form = Engine::Ref<VK_UI::UIFormBase>;
    using SceneObject = Engine::Ref<Engine::SceneObject>;
    virtual Form GetUI() const;
    virtual SceneObject FindUI(VK_UI::UIFormBase& form, const std::string& name) const;
    // The second half of GuideUI.
    Task<bool> PointAt(SceneObject target, Node node, VK_UI::GuideUIForm::End end = {});

private:
    struct Picture {
        SceneObject Shown;
        std::unique_ptr<GuidePause> Pause;
        Engine::Ref<Timer> Watch, Close;  // for a move of the hero, and for the end of its time
        Picture() = default;
        Picture(Picture&&) = default;
        ~Picture();
    };
    std::map<std::string, Picture> m_pictures;  // that show, by the names of their nodes
    Form m_window;                              // that points at something
};

// The tutorial of a form, below which it finds its buttons.
class UIGuideAI final : public GuideUIComponent {
public:
    // GuideUI for who needs it: once for each player, who has reached the level FROM and not yet TO, and not before he
    // could press the button and it would lead to the form FORM. KEY is the name under which it is remembered; with
    // EACH it comes once at each level.
    Task<bool> GuideStep(Board, Event, Node node);
    // The steps KEYS are over on each device of the player once they are on one: the server keeps the number LESSON.
    void KeepLesson(Board, Event, Node node);

private:
    bool m_isTold = false;            // the server has heard that the lesson is over
    double m_looksUntil = 0;          // at what he has opened, before there is another hint
    std::set<std::string> m_watched;  // steps whose button tells when it is pressed
    Form GetUI() const override;
    SceneObject FindUI(VK_UI::UIFormBase& form, const std::string& name) const override;
};

}  // namespace AI
