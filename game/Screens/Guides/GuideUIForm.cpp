/*
 * Lights up a button, keeps a frame around it and a bubble of words beside it, and reports once
 * how that ended. PointAt starts it, and OnUpdate follows the button until a press, a skip,
 * something in the way or a close from outside ends it. While m_End is set the form is pointing;
 * the first ending takes it. The static functions need no open form: they test whether a button
 * can be pressed, and keep in the preferences which steps are over.
 */
#include "game/Screens/Guides/GuideUIForm.h"

#include "engine/Files/Preferences.h"
#include "engine/UI/Pointer.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/Common/TipsUIForm.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using Engine::Rectangle, Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(GuideUIForm, UIFormBase);

Engine::Ref<Engine::Button> GuideUIForm::ButtonOf(const Ref<SceneObject>& target) {
    if (!target) return {};
    const auto own = target->GetComponent<Button>();
    return own ? own : target->GetComponentInChildren<Button>(true);
}

// What a press on the button would meet.
static Engine::Ref<Engine::SceneObject> TopOf(const Engine::Ref<Engine::Button>& button) {
    if (!button || !button->IsRunning() || !button->IsInteractable()) return {};
    const auto place = button->Object().GetComponent<Rectangle>();
    // Only the middle is tested, so a button that is covered just at its edge still counts as
    // free.
    const Vector2 middle(button->Object().ToWorld(Vector3(place->Area().Centre(), 0)));
    const auto under = Engine::Pointers::Under(middle);
    return under.empty() ? Engine::Ref<Engine::SceneObject>() : under.front();
}

bool GuideUIForm::IsInReach(const Ref<SceneObject>& target) {
    const auto button = target && target->IsActive() ? ButtonOf(target) : Ref<Button>();
    // On top may be a label or an icon inside the button, so the nearest button above it in the
    // tree is compared.
    const auto top = TopOf(button);
    // A lock on it is a button of its own.
    return top && top->GetComponentInParent<Button>() == button;
}

bool GuideUIForm::IsBehind(const Ref<SceneObject>& target) {
    // A hidden or disabled button has no top, and so is not behind anything.
    const auto top = target && target->IsActive() ? TopOf(ButtonOf(target)) : Ref<SceneObject>();
    return top
           && (top->GetComponentInParent<Engine::HollowOutMask>()
               || top->GetComponentInParent<UIFormBase>() != target->GetComponentInParent<UIFormBase>());
}

bool GuideUIForm::IsQuiet(const UIFormBase& screen) {
    const auto front = VKUIManager::GetLastFrom();
    // Asking also forgets: with a form in front that is neither the quiet one nor a tip, the quiet
    // ends, whichever screen asks.
    if (front != s_quiet.Lock() && !Engine::Cast<TipsUIForm>(front)) s_quiet = {};  // he is elsewhere
    return s_quiet.Lock() == &screen;
}

// The preference that remembers a step.
static std::string KeyOf(std::string_view step) {
    // The step "pool" of user 42 gives "GUIDE_pool_42".
    return Engine::Format("GUIDE_{0}_{1}", step, Varnok::PlayerSelfDatabase::GetUserID());
}

bool GuideUIForm::IsOver(std::string_view step) {
    return Engine::Preferences::Current().GetInt(KeyOf(step)) > 0;
}

void GuideUIForm::SetOver(std::string_view step) {
    Engine::Preferences::Current().SetInt(KeyOf(step), 1);
    Engine::Preferences::Current().Flush();
}

std::string GuideUIForm::AtLevel(std::string_view step) {
    return Engine::Format("{0}_{1}", step, VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId);
}

void GuideUIForm::PointAt(const Ref<SceneObject>& target, const Ref<SceneObject>& lit, const std::string& words,
                          End end) {
    m_Target = target;
    m_Beside = {};
    m_End = std::move(end);
    SetText(m_Words, words);
    m_Veil->PointAt((lit ? lit : target)->GetComponent<Rectangle>());
    m_Button = ButtonOf(target);
    // OnClose has to remove this again, or the button would go on calling a closed form.
    if (m_Button) m_Button->Clicked.Add(Pressed());
    ClickOnceSeen(*this, {m_Skip}, [this] { Finish(Ending::Skipped); });
    Place();
}

void GuideUIForm::OnUpdate() {
    // An empty m_End means there is nothing to point at, so PointAt needs one that isn't empty.
    // The reach is tested before Place, which uses the target unchecked.
    if (!m_End) return;
    // Another screen may have opened over it meanwhile.
    if (!IsInReach(m_Target)) return Finish(Ending::Gone);
    Place();
}

void GuideUIForm::Place() {
    const auto corners = m_Target->GetComponent<Rectangle>()->WorldCorners();
    // Corners 0 and 2 lie opposite each other. With low (100, 50) and high (300, 110) the middle
    // is (200, 80) and the frame 220 by 80, 10 more on each side.
    const Vector2 low(Object().ToLocal(corners[0])), high(Object().ToLocal(corners[2])), middle = (low + high) / 2.f;
    const auto frame = mask_image->GetComponent<Rectangle>();
    frame->SetSize(high - low + Vector2(20, 20));
    frame->SetAnchoredPosition(middle);

    m_Beside.Place(*m_Bubble->GetComponent<Rectangle>(), *m_Target->GetComponent<Rectangle>());
}

void GuideUIForm::Finish(Ending ending) {
    // Taken out before Close, or OnClose would find it and report Gone as well. It is called last,
    // when the form has let go of the button.
    const End end = std::exchange(m_End, {});
    Close({}, false);
    if (end) end(ending);
}

void GuideUIForm::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    if (const auto button = std::exchange(m_Button, {})) button->Clicked.Remove(Pressed());
    // Still set only if something other than Finish has closed the form.
    if (const End end = std::exchange(m_End, {})) end(Ending::Gone);
}

}  // namespace VK_UI
