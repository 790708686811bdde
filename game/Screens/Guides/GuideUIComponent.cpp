/*
 * Shows pictures over the battle, points at buttons and opens windows, as nodes of a behaviour
 * tree ask for it with the data on their blackboards. A picture stays in m_pictures under its
 * node's name until a trigger, a timer or OnDestroy removes it; its destructor hides it and stops
 * its timers. GuideUI and GuideStep both lead to PointAt, which waits for GuideUIForm to open and
 * gives it a callback that lets the game and the tree go on. UIGuideAI searches its own form
 * instead of the battle's, and remembers which steps are over.
 */
#include "game/Screens/Guides/GuideUIComponent.h"

#include "engine/Core/Time.h"
#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/LevelState.h"
#include "game/Framework/BehaviourTree/TriggerNodes.h"
#include "game/Screens/Battle/BattleForm.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace AI {

using Trellisk::BehaviourTree::ActionAndWaitTrggerNode;
using VK_UI::GuideUIForm, VK_UI::UIFormBase, VK_UI::VKUIManager;

ENGINE_REGISTER(GuideUIComponent, Logic::tComponent)
    .Method("Open_GuidUI", &GuideUIComponent::Open_GuidUI)
    .Method("WaitClick", &GuideUIComponent::WaitClick)
    .Method("WaitHeroMove", &GuideUIComponent::WaitHeroMove)
    .Method("GuideUI", &GuideUIComponent::GuideUI)
    .Method("ShowWindow", &GuideUIComponent::ShowWindow)
    .Method("GuideFinish", &GuideUIComponent::GuideFinish);
ENGINE_REGISTER(UIGuideAI, GuideUIComponent)
    .Method("KeepLesson", &UIGuideAI::KeepLesson)
    .Method("GuideStep", &UIGuideAI::GuideStep);

namespace {

// Both texts are used twice: compared with the trigger name of a node, and posted as the event
// when the player acts.
constexpr const char *Click = "UI_CLICK", *Move = "HERO_MOVE";

// The node must have a blackboard; Open_GuidUI, GuideUI and ShowWindow test that before they come
// here.
std::string TextOf(const GuideActions::Node& node, const char* key) {
    return node->GetNodeBlackboard()->GetDataValue<std::string>(key);
}

// Of the screen itself. It may light the same button.
bool HasLesson(const UIFormBase& form) {
    // A mask whose hole has no width lights nothing and doesn't count.
    return std::ranges::any_of(form.Object().GetComponentsInChildren<Engine::HollowOutMask>(),
                               [](const auto& mask) { return mask->Hole().width > 0; });
}

// The tree goes on at once.
bool PassOver(const GuideActions::Node& node) {
    // PointAt sets this flag to true for a node that has to wait. A node of another type has no
    // such flag and just gets the false.
    if (const auto waiting = Engine::Cast<ActionAndWaitTrggerNode>(node)) waiting->mNoTrigger = false;
    return false;
}

}  // namespace

GuideUIComponent::Form GuideUIComponent::GetUI() const {
    return VKUIManager::Get<VK_UI::BattleForm>();
}
GuideUIComponent::SceneObject GuideUIComponent::FindUI(UIFormBase& form, const std::string& name) const {
    return name.empty() ? SceneObject() : form.Object().FindAnywhere(name);
}

void GuideUIComponent::OnDestroy() {
    // Destroying the pictures ends their timers and pauses. A window that still points at
    // something reports Gone as it closes, and the callback from PointAt then releases its pause
    // and finishes its node.
    m_pictures.clear();
    if (m_window) m_window->Close({}, false);
}

// --- Pictures

GuideUIComponent::Picture::~Picture() {
    // The members are destroyed after this body, so the picture is hidden and its timers are
    // stopped before Pause goes.
    if (Shown) Shown->SetActive(false);
    for (const auto& timer : {Watch, Close})
        if (timer) timer->Stop();
}

// Whatever makes the step be passed over is checked before the picture is shown and the battle
// paused, so such a step leaves neither behind. The tree's board names the root and the map, the
// node's own board the picture, and each is searched for below the one before.
bool GuideUIComponent::Open_GuidUI(Board board, Event, Node node) {
    const Board step = node->GetNodeBlackboard();
    const auto missing = [&](const std::string& what) {
        LOG::logError(what + " : " + node->DebugName());
        return PassOver(node);
    };
    if (!step) return missing("没有配置节点数据黑板");
    const Form form = GetUI();
    if (!form) return missing("战斗UI未打开: BattleUIform");
    const auto root = Engine::View::FindNode(form->Object(), board->GetDataValue<std::string>("GUIDE_ROOT"));
    if (!root) return missing("引导root节点未找到");
    const auto map = Engine::View::FindNode(*root, board->GetDataValue<std::string>("GUIDE_MAP"));
    if (!map) return missing("引导地图节点未找到");
    const std::string name = TextOf(node, "GUIDE_NAME");
    const auto shown = Engine::View::FindNode(*map, name);
    if (!shown) return missing("引导UI未找到 : " + name);

    const std::string key = node->DebugName();
    // The same node may run again while its picture shows. The old entry has to go first: its
    // destructor hides the object that is made active below, and emplace wouldn't replace an entry
    // with the same key.
    m_pictures.erase(key);
    Picture picture;
    // Only a node that waits for one of the two triggers gives the player a way to end the
    // picture. For others it is left to CLOSE_TIME.
    if (const auto waiting = Engine::Cast<ActionAndWaitTrggerNode>(node); waiting && waiting->mTriggerName == Click) {
        const auto button = GuideUIForm::ButtonOf(shown);
        if (!button) return missing("不存在 Button组件 : " + name);
        UIFormBase::AddClick(button, [shown] {
            shown->SetActive(false);
            TriggerBus::PostEvent(Click, std::make_shared<NiceData>());
        });
    } else if (waiting && waiting->mTriggerName == Move) {
        // A direction of zero means that he hasn't moved the joystick. The timer stops before the
        // event is posted, so one move posts it once. The entry in m_pictures stays until
        // WaitHeroMove erases it.
        const auto look = [shown](const Engine::Ref<Timer>& timer) {
            if (Varnok::PlayerSelfDatabase::joystickDir == Engine::Vector3()) return;
            timer->Stop();
            shown->SetActive(false);
            TriggerBus::PostEvent(Move, std::make_shared<NiceData>());
        };
        picture.Watch = Timer::StartUpdate(100, look, false, true);
    }
    // Used twice: as the last argument of the CLOSE_TIME timer, and to decide on the pause. A
    // CLOSE_TIME of 2.5 gives 2500 there; 0.001 or less gives no timer.
    const bool lock = step->GetDataValue<bool>("LOCK");
    // What the player can't see, because the battle stands still behind something else, stays as long as it should.
    if (const float seconds = step->GetDataValue<float>("CLOSE_TIME"); seconds > 0.001f)
        picture.Close = Timer::WaitSecond(
            static_cast<int32_t>(seconds * 1000),
            [self = Engine::Weak<GuideUIComponent>(this), key, node] {
                // The picture goes first, and its pause with it, so that the tree doesn't go on
                // while the battle is still held.
                if (const auto component = self.Lock()) component->m_pictures.erase(key);
                node->TryFinish(true);
            },
            lock);
    // Both keys are needed to set a text. A missing text component is logged, but the picture is
    // shown all the same.
    if (const auto text = TextOf(node, "TEXT"), target = TextOf(node, "TEXT_NAME"); !text.empty() && !target.empty()) {
        const auto words = UIFormBase::FindComponent<Engine::Text>(shown, target);
        if (words)
            UIFormBase::SetLanguage(words, text);
        else
            LOG::logError(name + " 中 未找到文本组件 " + target);
    }
    // Saved as the picture is about to show, not when it ends: if the player leaves halfway, the
    // value is there already.
    if (const auto save = TextOf(node, "SAVE_KEY"); !save.empty()) {
        Engine::Preferences::Current().SetText(save, TextOf(node, "SAVE_VALUE"));
        Engine::Preferences::Current().Flush();
    }
    // Root and map are made active along with the picture, but the destructor of Picture hides
    // only the picture.
    for (const auto& part : {root, map, shown}) part->SetActive(true);
    if (lock) picture.Pause = std::make_unique<GuidePause>(key);
    picture.Shown = shown;
    m_pictures.emplace(key, std::move(picture));
    return true;
}

// The click has hidden the picture already; erasing the entry stops its timers and lifts the
// pause. The entry is found by the node's name, so this must run for the same node as Open_GuidUI.
// Without an entry nothing happens.
bool GuideUIComponent::WaitClick(Board, Event, Node node) {
    m_pictures.erase(node->DebugName());
    node->Log("接收到点击, 完成");
    return true;
}
bool GuideUIComponent::WaitHeroMove(Board, Event, Node node) {
    m_pictures.erase(node->DebugName());
    return true;
}
bool GuideUIComponent::GuideFinish(Board, Event, Node node) {
    node->Log("引导全部完成");
    return true;
}

// --- A button

Engine::Task<bool> GuideUIComponent::GuideUI(Board, Event, Node node) {
    const bool hasData = static_cast<bool>(node->GetNodeBlackboard());
    const Form form = GetUI();
    if (!hasData) LOG::logError("没有配置节点数据黑板 : " + node->DebugName());
    // A form that isn't open is passed over without a log; missing data and a missing button are
    // logged.
    if (!hasData || !form) return Task<bool>::From(PassOver(node));
    const std::string name = TextOf(node, "BUTTON");
    const SceneObject target = FindUI(*form, name);
    if (target && GuideUIForm::ButtonOf(target)) return PointAt(target, node);
    LOG::logError("引导目标UI未找到 : " + name);
    return Task<bool>::From(PassOver(node));
}

// Goes on after a wait, so it takes target, node and end by value: references could be dangling by
// then.
Engine::Task<bool> GuideUIComponent::PointAt(SceneObject target, Node node, GuideUIForm::End end) {
    const Task<bool> opening = VKUIManager::Open<GuideUIForm>(VK_UI::UIScene::OutSide);
    const bool opened = co_await opening;
    const auto window = opened ? VKUIManager::Get<GuideUIForm>() : Engine::Ref<GuideUIForm>();
    if (!window) {
        LOG::logError("未打开: GuideUIForm : " + node->DebugName());
        co_return PassOver(node);
    }
    // While the window was opening, the tutorial may have ended, its node stopped or the button
    // gone. The window has no callback yet, so closing it here reports nothing.
    if (!IsAlive() || !node->Runing() || !target) {
        window->Close({}, false);
        co_return PassOver(node);
    }
    m_window = window;
    // Shared, because the callback becomes a std::function, which has to be copyable; a unique_ptr
    // captured in it wouldn't compile. Only a node that waits stops the game.
    std::shared_ptr<GuidePause> pause;
    const auto waiting = Engine::Cast<ActionAndWaitTrggerNode>(node);
    if (waiting) {
        waiting->mNoTrigger = true;
        pause = std::make_shared<GuidePause>(target->Name());
    }
    // Without LIGHT, or when it isn't found, lit stays empty and the window brightens the button
    // itself.
    const std::string light = TextOf(node, "LIGHT");
    const Form form = GetUI();
    const SceneObject lit = form && !light.empty() ? FindUI(*form, light) : SceneObject();
    window->PointAt(target, lit, UIFormBase::Language(TextOf(node, "TEXT")),
                    [pause, waiting, end = std::move(end)](GuideUIForm::Ending ending) mutable {
                        // The order matters: the pause ends, then the step is recorded, and only
                        // then may the tree go on, which could ask at once whether the step is
                        // over. This runs for each Ending, Gone included; end is empty when
                        // GuideUI has called.
                        pause.reset();
                        if (end) end(ending);
                        if (waiting) waiting->TryFinish(true);
                    });
    co_return true;
}

// Returns once the window is open, not when it closes. Only missing data gives false: with no
// name, a time of 0 or a failed opening the tree still gets true.
Engine::Task<bool> GuideUIComponent::ShowWindow(Board, Event, Node node) {
    if (!node->GetNodeBlackboard()) {
        LOG::logError("没有配置节点数据: " + node->DebugName());
        co_return false;
    }
    const std::string name = TextOf(node, "WINDOW_NAME");
    const auto seconds = node->GetNodeBlackboard()->GetDataValue<float>("CLOSE_TIME");
    if (name.empty() || seconds <= 0) co_return true;
    const Task<bool> opening = VKUIManager::Open(name, VK_UI::UIScene::Battle);
    const bool opened = co_await opening;
    const Form window = opened ? VKUIManager::GetByName(name) : Form();
    if (!window) co_return true;
    // The timer holds the window and not the component, so it doesn't need the tutorial to be
    // there still. A CLOSE_TIME of 1.5 gives 1500.
    Timer::WaitSecond(
        static_cast<int32_t>(seconds * 1000),
        [window] {
            if (window) window->Close();
        },
        true);
    if (const SceneObject root = Engine::SceneObject::FindActive("UIRoot"))
        if (const SceneObject popup = root->Find("Popup")) window->Object().SetParent(popup.Get());
    co_return true;
}

// --- The tutorial of a form

GuideUIComponent::Form UIGuideAI::GetUI() const {
    // The form is held weakly: once it is gone this gives an empty reference, and GuideStep passes
    // its steps over.
    const auto data = Owner()->AIData().As<GuideAI::GuideAIData>();
    return data ? data->mUIFrom.Lock() : Form();
}
GuideUIComponent::SceneObject UIGuideAI::FindUI(UIFormBase& form, const std::string& name) const {
    // What the form itself offers under this name goes before the search by object name.
    if (const auto button = form.GetGuideButton(name)) return &button->Object();
    return GuideUIComponent::FindUI(form, name);
}

// Works both ways. If the lesson counts as seen, each step in KEYS is marked as over here; if all
// of them are over here and it isn't seen yet, it is reported. With KEYS "a,b" and only a over,
// isOver ends as false and nothing is sent.
void UIGuideAI::KeepLesson(Board, Event, Node node) {
    using Once = VK_UI::BossChallengeUIFormState;
    const auto lesson = static_cast<uint32_t>(node->GetNodeBlackboard()->GetDataValue<int32_t>("LESSON"));
    bool isOver = true;
    // Kept in a variable, since the string views of the loop point into it.
    const std::string keys = TextOf(node, "KEYS");
    for (const std::string_view step : Engine::Split(keys, ",")) {
        if (Once::HasSeen(lesson)) GuideUIForm::SetOver(step);
        isOver &= GuideUIForm::IsOver(step);
    }
    // The exchange stands last, so m_isTold is set only when the lesson is sent, and a later run
    // doesn't send it again.
    if (isOver && !Once::HasSeen(lesson) && !std::exchange(m_isTold, true)) Once::See(lesson);
}

// Can run many times for one step. It passes the step over until everything holds at once: the
// level, a screen that takes a guide, a button in reach and no other lesson on the form.
Engine::Task<bool> UIGuideAI::GuideStep(Board, Event, Node node) {
    const Form form = GetUI();
    const Board step = node->GetNodeBlackboard();
    const int32_t level = VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId;
    // FROM is included, TO is not: 3 and 6 mean the levels 3, 4 and 5. A TO of 0 sets no upper
    // end.
    const int32_t from = step->GetDataValue<int32_t>("FROM"), past = step->GetDataValue<int32_t>("TO");
    const std::string target = TextOf(node, "FORM");
    // With EACH, the KEY "join" becomes "join_4" at level 4, and is a new step again at level 5.
    const std::string words = TextOf(node, "TEXT"), name = TextOf(node, "KEY"),
                      key = step->GetDataValue<bool>("EACH") ? GuideUIForm::AtLevel(name) : name;
    // The key of the words counts as a step, too: skipping marks it as over, which ends other
    // steps with the same text.
    if (!form || GuideUIForm::IsOver(key) || GuideUIForm::IsOver(words)) return Task<bool>::From(PassOver(node));
    const SceneObject button = FindUI(*form, TextOf(node, "BUTTON"));
    // Holds just a copy of the key, as the button may call it long after this run. m_watched has
    // it added once for each key, however often the step runs.
    const auto isDone = [key] { GuideUIForm::SetOver(key); };
    // Who finds the way to a screen before he is shown it, however early, doesn't need the hint any more. Who looks
    // there while there is nothing to do does.
    if (const auto way = GuideUIForm::ButtonOf(button);
        way && (level >= from || !target.empty()) && m_watched.insert(key).second)
        way->Clicked.Add(isDone);
    if (button && !target.empty() && VKUIManager::GetByName(target)) isDone();  // also another way
    if (GuideUIForm::IsQuiet(*form) || Engine::Time::Real() < m_looksUntil || level < from
        || (past > 0 && level >= past) || (!target.empty() && !Engine::Classes::Find("VK_UI::" + target)))
        return Task<bool>::From(PassOver(node));
    const bool waits = !form->TakesGuide();
    // A hidden or disabled button isn't behind anything, so the next step may come at once. One
    // that is covered holds back all steps of this tutorial for half a second.
    if (waits || !GuideUIForm::IsInReach(button)) {
        // The next steps don't overtake it when what keeps them all back goes in this very moment.
        if (waits || GuideUIForm::IsBehind(button)) m_looksUntil = Engine::Time::Real() + 0.5;
        return Task<bool>::From(PassOver(node));
    }
    if (HasLesson(*form)) return Task<bool>::From(PassOver(node));
    // The tutorial may be gone when the form ends, hence the weak reference; a press or a skip is
    // recorded even then. Gone records nothing, so a later run can point again.
    return PointAt(button, node, [=, self = Engine::Weak<UIGuideAI>(this)](GuideUIForm::Ending ending) {
        if (ending == GuideUIForm::Ending::Gone) return;  // it comes again
        const auto guide = self.Lock();
        if (guide) guide->m_looksUntil = Engine::Time::Real() + 0.5;
        // FORM and TEXT may be empty. Marking an empty name as over would make the test at the
        // start pass over other steps without words.
        if (ending == GuideUIForm::Ending::Skipped) {
            // He doesn't want to be led there in other ways either, nor to be told the same elsewhere.
            for (const std::string& other : {target, words})
                if (!other.empty()) GuideUIForm::SetOver(other);
            if (const Form form = guide ? guide->GetUI() : Form()) GuideUIForm::LetHimBe(*form);
        }
        isDone();
    });
}

}  // namespace AI
