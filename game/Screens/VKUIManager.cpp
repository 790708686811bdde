/*
 * Keeps the list of open forms and carries each request to open one through to its end. A name is
 * resolved to a class; a class that is free goes straight to OpenNow, otherwise the request joins
 * a queue in s_waiting that one OpenWaiting coroutine works off. OpenNow takes the form from the
 * cache, makes it anew or hands it to OpenBehindBlack. Started forms stand in openingUIFormBases,
 * which the find methods search, until FreeReleaseUI takes them out. CloseAllUI raises s_closings,
 * and loads under way compare that number after their waits to learn that they come too late.
 */
#include "game/Screens/VKUIManager.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Tween/Tween.h"
#include "engine/UI/Curtain.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/States/MemoryClearing.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Common/TipsUIForm.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/UIRoot.h"
#include "game/Screens/Widgets/SoundComponent.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"
#include "game/Tables/Messages/C2SOpenWindow.h"
#include "game/World/Scenes/GameManager.h"

namespace VK_UI {
namespace {

using namespace Engine;

constexpr int32_t BehindBlack =
    7;  // an opening animation: the screen turns black, and the form stands there afterwards
constexpr std::string_view RoyaleNews = "VarnokTipsUIForm", LuckForm = "LevelLuckNewUIForm";
// They come by themselves and cover nothing, so a tap is meant for what lies below. GuideUIForm also asks whether one
// would meet what it points at.
constexpr std::string_view Passing[] = {"TipsUIForm", RoyaleNews, "GuideUIForm", "HeroTalkGuideUIForm",
                                        "ArenaBattleStartUIForm"};

void ReportWindow(const std::string& name) {
    Msg::C2SOpenWindow report;
    report.SetName(name);
    Send(report);
}

// Between two scenes.
[[maybe_unused]] const bool s_dropped = [] {
    Varnok::MemoryClearing::DropCaches().Add(&VKUIManager::ClearCache);
    return true;
}();

Ref<SceneObject> Layer(std::string_view name) {
    // Without an active root this throws, and the exception passes through MakeInstance to whoever
    // awaits it.
    const Ref<SceneObject> root = SceneObject::FindActive("UIRoot");
    if (!root) throw std::runtime_error("the scene has no UIRoot");
    const Ref<SceneObject> layer = root->Find(name);
    // An unknown layer name isn't an error: the form then hangs directly below the root.
    return layer ? layer : root;
}

// How often all forms have been closed at once. What began to load before that comes too late.
int s_closings = 0;

// A tap that comes before the form shows was meant for it, or for what it covers.
bool KeepsStill(const ClassInfo& uiType) {
    return !std::ranges::count(Passing, uiType.Name());
}
FreeTask<> KeepStill(Ref<UIFormBase> form) {
    // Lives in the coroutine, so input stays held until the curtain is up or the form is gone.
    const StillScreen still;
    const auto shown = Tasks::Until([form] { return !form || !Curtain::IsDown(form->Object()); });
    co_await shown;
}

// At once, if it still fades.
void FinishClosing(const ClassInfo& uiType) {
    const Ref<UIFormBase> form = VKUIManager::Get(uiType);
    if (form && form->IsClosing()) Tweens::Finish(&form->Object());
}

}  // namespace

std::vector<Ref<UIFormBase>> VKUIManager::openingUIFormBases;
std::unordered_set<const ClassInfo*> VKUIManager::msNowLoadingUIList;
std::unordered_map<const ClassInfo*, std::shared_ptr<VKUIManager::Queue>> VKUIManager::s_waiting;
std::unordered_map<std::string, Ref<UIFormBase>> VKUIManager::msCacheUIList;

// LoadData runs before OnInit. An exception passes through to the caller; StartForm is the one
// that catches it.
void VKUIManager::Begin(UIFormBase& form, const Value& obj) {
    form.LoadData();
    form.OnInit(obj);
}

bool VKUIManager::StartForm(const Ref<UIFormBase>& form, const Value& obj, const std::string& whenItFails) {
    // Listed before it starts, so Get and CloseAllUI find it even if OnInit throws. On false it is
    // still listed, and the caller decides what becomes of it.
    openingUIFormBases.push_back(form);
    try {
        Begin(*form, obj);
        form->OpenEffect();
        return true;
    } catch (const std::exception& error) {
        Log::Error(whenItFails + error.what());
        return false;
    }
}

// None, too, when all forms have been closed meanwhile.
Task<Ref<SceneObject>> VKUIManager::MakeInstance(const ClassInfo& uiType, UIScene uiScene, std::string_view layer) {
    // Remembered before the wait. If it was 2 and CloseAllUI has made it 3 by the time the
    // instance is there, that instance is given back instead of shown.
    const int closings = s_closings;
    const std::string address = std::string(EnumNamesOf(uiScene).Name(static_cast<int64_t>(uiScene))) + "/"
                                + uiType.Name() + std::string(Assets::TemplateExtension);
    const auto making = Assets::Instantiate(address, Layer(layer));
    const Ref<SceneObject> instance = co_await making;
    if (!instance) Log::Error("加载资源失败: " + address);
    // A failed load passes through as null, so callers treat failure and a late arrival alike.
    if (!instance || closings == s_closings) co_return instance;
    instance->SetActive(false);  // as in FreeReleaseUI
    Assets::ReleaseInstance(*instance);
    co_return Ref<SceneObject>();
}

// Keeps its class in msNowLoadingUIList for as long as someone holds the mark. It is shared,
// because OpenBehindBlack goes on after OpenNow has returned.
struct VKUIManager::LoadingMark {
    explicit LoadingMark(const ClassInfo& type) : Type(type) { msNowLoadingUIList.insert(&Type); }
    LoadingMark(const LoadingMark&) = delete;
    ~LoadingMark() {
        // CloseAllUI has already emptied the set; a newer load of the same class may have entered
        // itself since, and that entry must stay.
        if (Closings == s_closings) msNowLoadingUIList.erase(&Type);
    }
    const ClassInfo& Type;
    const int Closings = s_closings;
};

FreeTask<bool> VKUIManager::Open(const std::string& typeName, UIScene uiScene, Value obj, Finished action) {
    const ClassInfo* uiType = Classes::Find("VK_UI::" + typeName);
    // Only a request for OutSide without data can be met by the form that is already open;
    // otherwise `open` stays null and the request goes on below.
    const Ref<UIFormBase> open = uiType && uiScene == UIScene::OutSide && obj.IsNone() ? Get(*uiType) : nullptr;
    if (open && open->IsGreeting()) {
        // Closed at once, without its animation; the request then goes on and opens the form anew.
        open->Close({}, false);
    } else if (open && !open->IsClosing() && !open->WaitsItsTurn()) {
        open->Object().SetAsLastSibling();
        for (const auto& form : openingUIFormBases) {  // with the window that belongs on it
            const UiConfig* config = form ? DataConfig::Get<UIDataConfig>().Find(form->ClassName()) : nullptr;
            if (config && config->lastUI == typeName) form->Object().SetAsLastSibling();
        }
        // The caller gets the same answer as if the form had just opened.
        if (action) action();
        return Task<bool>::From(true);
    }
    // Forms that close or wait their turn come here too; the overload for classes decides whether
    // they open now or queue.
    if (uiType) return Open(*uiType, uiScene, std::move(obj), std::move(action));
    // OpenNow reports the forms that exist; a name without a class never gets there.
    ReportWindow(typeName);
    Log::Error("不存在UI: " + typeName);
    // No other tip gives way to this one.
    if (!IsOpenOrOpening<TipsUIForm>()) UIFormBase::ShowTips(Language("功能尚未开放"));
    return Task<bool>::From(false);
}

FreeTask<bool> VKUIManager::Open(const ClassInfo& uiType, UIScene uiScene, Value obj, Finished action) {
    Request request{uiScene, std::move(obj), std::move(action)};
    // Whoever opens it again doesn't wait for its end.
    FinishClosing(uiType);
    const auto waiting = s_waiting.find(&uiType);
    const bool waits = waiting != s_waiting.end();
    // Opens directly only if nothing of this class is queued, loading or open. An existing queue
    // is enough to wait, so that a new request doesn't overtake older ones.
    if (!waits && !msNowLoadingUIList.contains(&uiType) && !Has(uiType)) return OpenNow(uiType, std::move(request));
    if (uiType.Name() == LuckForm) {
        ++VKTools::LuckOpenCount;  // the open one goes on with the next selection
        return Task<bool>::From(true);
    }
    const auto queue = waits ? waiting->second : std::make_shared<Queue>();
    const auto next = std::make_shared<Request>(std::move(request));
    queue->push_back(next);
    // The first request makes the queue and starts its coroutine; later ones just join, so there
    // is one OpenWaiting per queue.
    if (!waits) {
        s_waiting[&uiType] = queue;
        OpenWaiting(uiType, queue);
    }
    // Settled by OpenWaiting when the form's turn has come or it was passed over, or by
    // CloseAllUI.
    return next->Opened.Wait();
}

// Ends with an empty queue, which CloseAllUI makes as well.
FreeTask<> VKUIManager::OpenWaiting(const ClassInfo& uiType, std::shared_ptr<Queue> queue) {
    while (!queue->empty()) {
        // The first one has to be there before it can go.
        const auto loaded = Tasks::Until([type = &uiType] { return !msNowLoadingUIList.contains(type); });
        co_await loaded;
        // CloseAllUI can empty this same queue during any of the waits, so it is tested again
        // after them.
        if (queue->empty()) co_return;
        const Ref<UIFormBase> open = Get(uiType);  // unless it has gone meanwhile
        if (open && (open->WaitsItsTurn() || open->IsClosing())) {
            // Once the player has closed it, taps would meet what lies below.
            const auto closed = Tasks::Until([type = &uiType] {
                // Called at each check, so a closing animation is cut short as soon as it begins.
                FinishClosing(*type);
                return !Has(*type);
            });
            co_await closed;
        } else if (open) {
            LOG::log("警告: 不允许同时弹出多个相同的窗口: " + uiType.Name());
            CloseUI(uiType);
            const auto wait = Tasks::Delay(3000);
            co_await wait;
            // Only the newest survives: if A, B and C have gathered during the 3 seconds, A and B
            // are answered with false and C opens.
            while (queue->size() > 1) {
                queue->front()->Opened.Settle(false);
                queue->erase(queue->begin());
            }
        }
        if (queue->empty()) co_return;
        const std::shared_ptr<Request> next = queue->front();
        queue->erase(queue->begin());
        // With the entry gone, a request that comes during the opening below finds the class
        // loading and starts a queue of its own; this loop then ends.
        if (queue->empty()) s_waiting.erase(&uiType);
        const auto opening = OpenNow(uiType, *next);
        bool opened = false;
        try {
            opened = co_await opening;
        } catch (const std::exception& error) {
            // One form that fails mustn't stop those behind it; its request is answered with
            // false.
            Log::Error("加载界面 [" + uiType.Name() + "] 出错 : " + error.what());
        }
        next->Opened.Settle(opened);
    }
}

Task<bool> VKUIManager::OpenNow(const ClassInfo& uiType, Request request) {
    const auto& [uiScene, obj, action, opened] = request;
    ReportWindow(uiType.Name());

    // Set before the first wait, so a second request in the meantime sees the class as loading and
    // queues.
    const auto mark = std::make_shared<LoadingMark>(uiType);
    const auto& forms = DataConfig::Get<UIDataConfig>();
    const UiConfig* config = forms.Find(uiType.Name());
    if (config && config->openAnimationType == BehindBlack) {
        // Runs on by itself with the shared mark; the answer here doesn't wait for the form.
        OpenBehindBlack(uiType, uiScene, obj, mark);
        co_return true;
    }
    // A cached form keeps its entry while it is open, and FreeReleaseUI finds the same one there
    // when it closes.
    if (const auto cached = msCacheUIList.find(uiType.Name()); cached != msCacheUIList.end() && cached->second) {
        const Ref<UIFormBase> form = cached->second;
        form->Object().SetActive(true);
        if (StartForm(form, obj, "加载界面 [" + uiType.Name() + "] 出错 : ") && action) action();
        co_return true;
    }

    const auto still = KeepsStill(uiType) ? std::make_unique<const StillScreen>() : nullptr;
    const auto making = MakeInstance(uiType, uiScene, uiType.Name() == RoyaleNews ? "Popup" : "Main");
    const Ref<SceneObject> instance = co_await making;
    // Either the template didn't load or all forms were closed meanwhile.
    if (!instance) co_return false;
    const Ref<UIFormBase> form = Cast<UIFormBase>(instance->AddComponent(uiType));
    if (form
        && !StartForm(form, obj,
                      "加载界面 " + uiType.Name() + " 异常, 稍后关闭, 可能需要重新生成 " + uiType.Name() + " : ")) {
        // A form that failed to start is closed through the timer, not in the midst of its
        // opening. By then it may be gone, hence the second test.
        AI::Timer::WaitMainThread(0, [form] {
            if (form) form->Close();
        });
    }
    // Takes over from `still`, which ends with this method, until the form shows.
    if (still) KeepStill(form);
    if (action) action();
    // Tested again, since `action` may have closed the form and released its instance.
    if (instance) SoundComponent::PlayPanel(*instance, obj);
    co_return true;
}

// The class counts as loading until the form is there.
FreeTask<> VKUIManager::OpenBehindBlack(const ClassInfo& uiType, UIScene uiScene, Value obj,
                                        std::shared_ptr<LoadingMark> mark) {
    // Loading starts only at full black, so the player doesn't see the form arrive.
    const auto black = UIRoot::BlackOcclusion(0.5f, 500);
    co_await black;
    if (mark->Closings != s_closings) co_return;  // as in MakeInstance
    const auto making = MakeInstance(uiType, uiScene, "Main");
    const Ref<SceneObject> instance = co_await making;
    if (!instance) co_return;
    if (const Ref<UIFormBase> form = Cast<UIFormBase>(instance->AddComponent(uiType))) {
        openingUIFormBases.push_back(form);
        // Calls Begin instead of StartForm, which would also play OpenEffect; here the black
        // screen is the animation.
        Begin(*form, obj);
        Curtain::Lower(*instance);
    }
}

// Uses neither a LoadingMark nor the queue, which is why several of one class can stand side by
// side.
FreeTask<bool> VKUIManager::Add(const ClassInfo& uiType, UIScene uiScene, Value obj, Finished action) {
    const auto making = MakeInstance(uiType, uiScene, "Default");
    const Ref<SceneObject> instance = co_await making;
    if (!instance) co_return false;
    if (const Ref<UIFormBase> form = Cast<UIFormBase>(instance->AddComponent(uiType))) {
        openingUIFormBases.push_back(form);
        Begin(*form, obj);
    }
    const auto appear = [instance = instance.Get()] {
        // Fades from the present alpha to 1 in 0.2 seconds once the curtain is raised; without a
        // CanvasGroup the object simply appears.
        if (const Ref<CanvasGroup> group = instance->GetComponent<CanvasGroup>())
            Tweens::Start(instance, group->Alpha(), 1.0f, 0.2f, TweenClock::Real,
                          [group](float alpha) { group->SetAlpha(alpha); });
    };
    // OnInit may already have closed the form again.
    if (instance) Curtain::Lower(*instance, {.Raised = appear});
    if (action) action();
    co_return true;
}

// --- Close

bool VKUIManager::CloseUI(const ClassInfo& uiType) {
    const Ref<UIFormBase> form = Get(uiType);
    if (!form) return false;
    // The form stays listed until its Close reaches FreeReleaseUI. During the animation Has is
    // therefore still true, while IsOpen is already false.
    form->Close();
    return true;
}

bool VKUIManager::CloseAllUI() {
    // Raised before anything else, so that loads under way and their marks see a different number
    // from here on.
    ++s_closings;
    msNowLoadingUIList.clear();
    // The map is taken out first: an answer may lead its caller to open something new, which must
    // not land in the map being walked through.
    for (const auto& [type, queue] : std::exchange(s_waiting, {})) {
        // The coroutine of OpenWaiting holds the same queue object; finding it empty, it ends.
        for (const auto& request : std::exchange(*queue, {})) request->Opened.Settle(false);
    }
    // Each Close leads to FreeReleaseUI, which erases from this list; walking through the list
    // itself would break the loop.
    for (const auto& form : std::exchange(openingUIFormBases, {})) {
        if (!form) continue;
        form->CloseGuideAI();
        form->Close({}, false);
    }
    Varnok::GameManager::ResetPauseTimeScale();
    return true;
}

void VKUIManager::FreeReleaseUI(UIFormBase& form) {
    std::erase_if(openingUIFormBases, [&](const Ref<UIFormBase>& open) { return open.Get() == &form; });
    SceneObject& object = form.Object();
    object.SetActive(false);  // it would be drawn once more, over what comes next
    // A cached form is only deactivated and kept under its class name, for OpenNow to wake up
    // again.
    if (form.NeedCache()) {
        Ref<UIFormBase>& cached = msCacheUIList[form.ClassName()];
        // There is one place per class. A different form in it is destroyed, or nothing would
        // refer to its inactive object any more.
        if (cached && cached.Get() != &form) cached->Object().Destroy();
        cached = &form;
    } else if (Assets::IsInstance(object)) {
        Assets::ReleaseInstance(object);
    } else {
        object.Destroy();
    }
}

void VKUIManager::ClearCache() {
    // The map is emptied before the objects go, so no entry is left that names a destroyed form.
    for (const auto& [name, form] : std::exchange(msCacheUIList, {})) {
        if (form) form->Object().Destroy();
    }
}

// --- Find

bool VKUIManager::Has(const ClassInfo& uiType) {
    return static_cast<bool>(Get(uiType));
}

bool VKUIManager::IsOpenOrOpening(const ClassInfo& uiType) {
    // Covers the time before the form is listed too, when only its mark tells of it.
    return msNowLoadingUIList.contains(&uiType) || IsOpen(uiType.Name());
}

bool VKUIManager::IsOpen(const std::string& uiName) {
    const Ref<UIFormBase> open = GetByName(uiName);
    return open && !open->IsClosing();
}

Ref<UIFormBase> VKUIManager::Get(const ClassInfo& uiType) {
    for (const auto& form : openingUIFormBases) {
        // Compares the exact class, so a derived form isn't found, unlike with the template Get,
        // which casts. Of several, the one opened first is returned.
        if (form && Classes::Of(*form) == &uiType) return form;
    }
    return {};
}

Ref<UIFormBase> VKUIManager::GetByName(const std::string& uiName) {
    for (const auto& form : openingUIFormBases) {
        if (form && form->ClassName() == uiName) return form;
    }
    return {};
}

Ref<UIFormBase> VKUIManager::GetLastFrom() {
    // Runs from the back, where new forms are added, and passes over those that are gone or
    // switched off.
    for (auto form = openingUIFormBases.rbegin(); form != openingUIFormBases.rend(); ++form) {
        if (*form && (*form)->Object().IsActiveSelf()) return *form;
    }
    return {};
}

}  // namespace VK_UI
