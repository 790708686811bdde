/*
 * Carries a screen through opening, filling and closing, and ends what it started on the way.
 * OpenEffect lowers a curtain until the form is initialised and no request is pending, then lets
 * it appear. Close stops the timers, tells OnClosing, plays a fade if the config asks for one, and
 * only then calls OnClose and CloseUI, which drops the triggers and hands the form back to
 * VKUIManager. Timers go through Keep, so that one list is enough to stop them; m_closing guards
 * the whole path against repeated calls.
 */
#include "game/Screens/UIFormBase.h"

#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "engine/Tween/Tween.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Curtain.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Screens/FormAnimations.h"
#include "game/Screens/UIRoot.h"
#include "game/Screens/Widgets/ButtonDataComponent.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"

namespace VK_UI {
namespace {

// The row is found by class name, so renaming a form's class detaches it from its config. Callers
// have to expect null.
const UiConfig* ConfigOf(const UIFormBase& form) {
    return DataConfig::Get<UIDataConfig>().Find(form.ClassName());
}

// Fades one form out, then another one in.
void CrossFade(const Engine::Ref<UIFormBase>& from, const Engine::Ref<UIFormBase>& to, float seconds,
               const UIFormBase::Call& finish) {
    const FormAnimations::Data data{.mTime = seconds};
    // Handed over as the end of the first fade, so the two run one after the other, and finish is
    // called after the second. Both take the full time: with 0.5 the change lasts about a second.
    const auto show = [to = Engine::Ref(&to->Object()), data, finish] {
        to->GetOrAddComponent<Engine::CanvasGroup>()->SetAlpha(0);
        FormAnimations::FadeShow(to, false, data, finish);
    };
    FormAnimations::FadeShow(&from->Object(), true, data, show);
}

}  // namespace

ENGINE_REGISTER(UIFormBase, Engine::View);

// There before the file that sets it.
[[gnu::init_priority(
    1000)]] std::function<Engine::Ref<Engine::Counted>(const std::string& name, const Engine::Ref<UIFormBase>& form)>
    UIFormBase::PlayGuide;

const std::string& UIFormBase::ClassName() const {
    // Returned by reference, so the empty name has to outlive the call.
    static const std::string unknown;
    const Engine::ClassInfo* type = Engine::Classes::Of(*this);
    return type ? type->Name() : unknown;
}

void UIFormBase::Show() {
    ShowPart(&Object());
}

void UIFormBase::Hide() {
    Object().SetActive(false);
}

// m_closing goes from No to Plays to Ends, and back to No once the form has been handed back.
// Without a fade it takes all these steps within the call.
void UIFormBase::Close(const Value& userdata, bool bUseAnimation) {
    // A second click while the animation plays changes nothing; a call without animation ends it.
    if (m_closing == Closing::Ends || (m_closing == Closing::Plays && bUseAnimation)) return;
    // A call without animation gets here while a fade still plays; OnClosing has run by then and
    // must not run twice.
    const bool closesAlready = std::exchange(m_closing, Closing::Plays) == Closing::Plays;
    StopTimers();
    if (!closesAlready) OnClosing();
    if (m_closing != Closing::Plays) return;  // that has closed all forms at once
    // Can be reached twice, by the fade and by a later call without animation; whoever comes
    // second finds another state than Plays and does nothing. Ends is set before OnClose, so a
    // Close from within OnClose returns at once.
    const auto end = [self = Ref<UIFormBase>(this), userdata] {
        if (!self || self->m_closing != Closing::Plays) return;
        self->m_closing = Closing::Ends;
        Engine::Tweens::Kill(&self->Object());
        self->OnClose(userdata);
        // Undoes the block that was set for the fade, or a cached form would open again deaf to
        // taps.
        if (const auto group = self->Object().GetComponent<Engine::CanvasGroup>()) group->SetTakesHits(true);
        self->CloseUI();
        self->m_closing = Closing::No;  // a cached form opens again
    };
    const UiConfig* config = ConfigOf(*this);
    // 0 stands for no animation, also when the form has no config row.
    const auto type = static_cast<AnitmationType>(config && bUseAnimation ? config->closeAnimationType : 0);
    const auto beneath = config ? VKUIManager::GetByName(config->lastUI) : Ref<UIFormBase>();
    const bool fades = type == AnitmationType::FadeShow || type == AnitmationType::FadeHide;
    const bool givesWay = type == AnitmationType::ToBackAndWhiteBack && beneath;
    if (!fades && !givesWay) return end();  // the other animations don't say when they end
    // It opens and takes nothing more, and taps are meant for what lies below.
    for (const auto& button : Object().GetComponentsInChildren<Button>(true)) button->Clicked.Clear();
    Object().GetOrAddComponent<Engine::CanvasGroup>()->SetTakesHits(false);
    if (fades)
        FormAnimations::Play(&Object(), type, {}, end);
    else
        CrossFade(this, beneath, config->time, end);
}

bool UIFormBase::CloseUI() {
    ClearTrigger();
    CloseGuideAI();
    // Asked before the release, after which the form may be gone; CleanMemory is static and
    // doesn't need it.
    const bool clear = NeedClearMemory();
    VKUIManager::FreeReleaseUI(*this);
    if (clear) CleanMemory();
    return true;
}

void UIFormBase::Refill(const Value& userdata) {
    ClearTrigger();
    OnInit(userdata);
}

void UIFormBase::CloseGuideAI() {
    mGuideActor = {};
}

void UIFormBase::StartPanel(View& owner) {
    LoadData();
    // Null when the owner is a view but not a form.
    m_Parent = dynamic_cast<UIFormBase*>(&owner);
    OnInit({});
}

void UIFormBase::OnDestroy() {
    ClearTrigger();
}

// The end of panels, too, that have never been shown.
void UIFormBase::ReleaseReferences() {
    ClearTrigger();
    CloseGuideAI();
    m_Parent = {};
    View::ReleaseReferences();
}

void UIFormBase::ClearTrigger() {
    StopTimers();
    // The list is emptied before the first trigger is removed, so nothing that happens during the
    // removal can disturb the loop.
    for (const auto& trigger : std::exchange(mTriggerList, {})) AI::TriggerBus::RemoveTrigger(trigger);
    m_taken.clear();
}

// --- Time

Engine::Ref<AI::Timer> UIFormBase::Keep(Ref<AI::Timer> timer, const Ref<Text>& countDown) {
    // Each new timer also sweeps out those that have stopped, so the list doesn't grow with a long
    // open form. A second countdown on the same text stops the first, or both would write to it in
    // turn.
    std::erase_if(m_timers, [&](const Running& other) {
        if (countDown && other.CountDown == countDown) other.Timer->Stop();
        return other.Timer->IsStop();
    });
    m_timers.push_back({timer, countDown});
    if (!IsAlive()) StopTimers();  // asked for by something that came back too late
    return timer;
}

void UIFormBase::StopTimers() {
    for (const auto& running : std::exchange(m_timers, {})) running.Timer->Stop();
}

Engine::Ref<AI::Timer> UIFormBase::After(double seconds, Clock clock, Call call) {
    // The timer counts whole milliseconds: 1.5 seconds become 1500, and fractions of a millisecond
    // are cut off.
    return Keep(AI::Timer::WaitSecond(Engine::Truncate(seconds * 1000), std::move(call), clock == Clock::Real));
}

Engine::Ref<AI::Timer> UIFormBase::Every(double seconds, Clock clock, Call call) {
    return Keep(AI::Timer::StartUpdate(
        Engine::Truncate(seconds * 1000), [call = std::move(call)](const Ref<AI::Timer>&) { call(); }, false,
        clock == Clock::Real));
}

void UIFormBase::CountDown(const Ref<Text>& text, uint64_t end, Call after) {
    // Written at once, so the text doesn't show its old content until the first tick.
    SetText(text, ServerTime::TimeLeft(end));
    // The rest is worked out from the server time at each tick instead of being counted down, so
    // late ticks add no error. An end that has already passed still leads to `after`, with the
    // first tick and not within the call. The timer stops first, so `after` runs once and may
    // start a new countdown on the same text.
    const auto tick = [text, end, after = std::move(after)](const Ref<AI::Timer>& timer) {
        SetText(text, ServerTime::TimeLeft(end));
        if (ServerTime::SecondsUntil(end) > 0) return;
        timer->Stop();
        if (after) after();
    };
    Keep(AI::Timer::StartUpdate(200, tick, true, true), text);
}

// --- Nodes

void UIFormBase::AddClick(const Ref<Button>& button, ClickAction action) {
    // 500 is the pause in milliseconds in which further clicks are ignored; AddStep passes 0
    // instead.
    ButtonDataComponent::Listen(button, std::move(action), 500, false);
}

void UIFormBase::AddStep(const Ref<Button>& button, ClickAction action) {
    ButtonDataComponent::Listen(button, std::move(action), 0, false);
}

void UIFormBase::SetText(const Ref<Text>& target, std::string_view text) {
    if (target) target->SetText(text);
}

Engine::Ref<Engine::SceneObject> UIFormBase::FindObject(const Ref<SceneObject>& root, std::string_view targetName) {
    return root ? root->FindAnywhere(targetName) : Ref<SceneObject>();
}

void UIFormBase::ClearChilden(const Ref<SceneObject>& transform) {
    if (!transform) return;
    // A copy, because destroying a child changes the list that is being walked.
    const std::vector<Ref<SceneObject>> children(transform->Children().begin(), transform->Children().end());
    for (const auto& child : children) child->DestroyNow();
}

void UIFormBase::SetShow(const Ref<Engine::Component>& component, bool bShow) {
    if (component) component->Object().SetActive(bShow);
}

void UIFormBase::SetShow(const Ref<SceneObject>& object, bool bShow) {
    if (object) object->SetActive(bShow);
}

void UIFormBase::ShowPart(const Ref<SceneObject>& part) {
    // A part that is already visible is left alone, so the curtain doesn't fall over it again.
    if (!part || part->IsActiveSelf()) return;
    part->SetActive(true);
    Engine::Curtain::Lower(*part, {.Waits = &Varnok::NetworkBytesMessageManager::IsAsking, .IsPart = true});
}

void UIFormBase::CleanMemory() {
    // Skipped during a battle, so the cleanup can't cost time there.
    if (!VK_Base::InGamingData::mbBatting) Varnok::ResourceManager::ReleaseUnusedAssets();
}

// --- Animations

void UIFormBase::OpenEffect() {
    // Being initialised isn't enough: the curtain also waits for pending requests, whose answers
    // may still fill the form.
    const auto isFilling = [this] { return !InitFinish() || Varnok::NetworkBytesMessageManager::IsAsking(); };
    const auto appear = [this] {
        // The form may have begun to close while the curtain was down, and an opening animation
        // would then work against the closing one.
        if (m_closing != Closing::No) return;
        const UiConfig* config = ConfigOf(*this);
        // When the root is covered the animation is left out, and the form goes straight to full
        // alpha.
        if (config && config->openAnimationType && !UIRoot::IsCovered())
            PlayUiAnimation(config->openAnimationType, *config, {});
        else if (const auto group = Object().GetComponent<Engine::CanvasGroup>())
            group->SetAlpha(1);  // templates begin unseen, for those that fade in
    };
    Engine::Curtain::Lower(Object(), {.Waits = isFilling, .Raised = appear});
    CloseGuideAI();
    if (PlayGuide) mGuideActor = PlayGuide(GetGuideAIName(), this);
}

// finish is called only by ToBackAndWhiteBack with an open form beneath and by the kinds 1 to 3.
// Nothing that has to happen may depend on it with DownToTop or ToBackAndWhite.
void UIFormBase::PlayUiAnimation(int32_t type, const UiConfig& config, Call finish) {
    const auto kind = static_cast<AnitmationType>(type);
    if (kind == AnitmationType::ToBackAndWhite || kind == AnitmationType::ToBackAndWhiteBack) {
        // lastUI names the partner of the fade. On the way in the partner fades out first and this
        // form follows; on the way back it is the other way round.
        const auto beneath = VKUIManager::GetByName(config.lastUI);
        if (!beneath)
            LOG::logError("ui exp : no open form " + config.lastUI);
        else if (kind == AnitmationType::ToBackAndWhite)
            CrossFade(beneath, this, config.time, {});
        else
            CrossFade(this, beneath, config.time, finish);
    } else if (kind == AnitmationType::DownToTop) {
        FormAnimations::DownToTop(&Object());
    } else if (type >= 1 && type <= 3) {
        FormAnimations::Play(&Object(), kind, {}, finish);
    }
}

}  // namespace VK_UI
