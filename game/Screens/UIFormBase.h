#pragma once

#include <list>

#include "engine/Tween/Tween.h"
#include "engine/UI/Control.h"
#include "engine/UI/ListFill.h"
#include "engine/UI/Text.h"
#include "engine/UI/View.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Net/Push.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Screens/VKUIManager.h"
#include "game/Screens/Widgets/ButtonDataComponent.h"

class UiConfig;

namespace Msg {
class Item;
}

namespace VK_UI {

class RewardItem;

// Base of the game's screens, their panels and their list items:
//
//     class ShopUIForm final : public UIFormBase {
//         Bound<Button> m_return{this, "m_return"};
//         Bound<SceneObject> m_List{this, "m_List"};
//
//         void OnInit(const Value& userdata) override {
//             AddClick(m_return, [this] { Close(); });
//             Hear(ItemsChanged, [this] { Refresh(); });
//             UIFormBase::OnInit(userdata);  // from here on OnUpdate runs; a form that still loads calls it later
//         }
//     };
//     ENGINE_REGISTER(VK_UI::ShopUIForm, VK_UI::UIFormBase);
//
// Whoever wants to fill it anew while it is open calls Refill, never OnInit.
//
// What a form starts ends with it: what it hears and its timers at its close, pictures and other assets with its
// destruction.
class UIFormBase : public Engine::View {
public:
    template <class T>
    using Ref = Engine::Ref<T>;
    template <class T>
    using Bound = Engine::Bound<T>;
    template <class T>
    using Panel = Engine::Panel<T>;
    template <class T = void>
    using Task = Engine::Task<T>;
    template <class T = void>
    using FreeTask = Engine::FreeTask<T>;
    using SceneObject = Engine::SceneObject;
    using Button = Engine::Button;
    using Image = Engine::Image;
    using Text = Engine::Text;
    using Value = Engine::Value;
    using Call = Engine::Action<>;

    // --- What a form does at the turns of its life
    virtual void LoadData() { Bind(); }
    // Once at the beginning, and with each Refill.
    virtual void OnInit(const Value& /*userdata*/) { LoadCompelte = true; }
    virtual void OnUpdate() {}   // each frame, once it is initialised
    virtual void OnClosing() {}  // at once, so that whoever waits for its answer goes on while it fades
    virtual void OnClose(const Value& /*userdata*/) {}  // once it has gone
    bool IsClosing() const { return m_closing != Closing::No; }
    virtual bool NeedCache() const { return false; }  // kept after its close, and shown again as it is
    virtual bool NeedClearMemory() const { return false; }
    // For popups that tell what the player has got: they stay until he closes them, and the next one waits for that.
    virtual bool WaitsItsTurn() const { return false; }
    // Shows only a part of itself by now: whoever wants the screen gets it anew.
    virtual bool IsGreeting() const { return false; }
    virtual std::string GetGuideAIName() const { return {}; }  // the tutorial that runs while it is open
    virtual Ref<Button> GetGuideButton(const std::string& /*memberName*/) { return {}; }
    virtual bool TakesGuide() const { return true; }  // now; a screen may have more urgent hints of its own

    virtual void Show();
    virtual void Hide();
    virtual void Close(const Value& userdata = {}, bool bUseAnimation = true);  // only the first call counts
    bool CloseUI();                                                             // the end of a Close
    // Lets an open one begin anew, with other data. What it heard and had started in time ends before, or it would go
    // on twice.
    void Refill(const Value& userdata);
    void CloseGuideAI();
    // Plays the tutorial of that name in a form; set by whoever knows how. What it answers ends with its last
    // reference.
    static std::function<Ref<Engine::Counted>(const std::string& name, const Ref<UIFormBase>& form)> PlayGuide;
    bool InitFinish() const { return LoadCompelte; }
    const std::string& ClassName() const;

    Ref<UIFormBase> m_Parent;  // of a panel or list item

    // --- News that whoever posts it declares, with or without what it carries. The form hears it until it closes.
    //     Hear(ItemsChanged, [this] { ShowCounts(); });
    template <class T, class F>
    void Hear(const AI::Event<T>& event, F heard) {
        if constexpr (!std::is_void_v<T> && std::is_invocable_v<F&>)
            Hear(event, [heard = std::move(heard)](const T&) { heard(); });
        else
            mTriggerList.push_back(AI::TriggerBus::AddTrigger(event, std::move(heard)));
    }
    template <class T>
    void StopHearing(const AI::Event<T>& event) {
        std::erase_if(mTriggerList, [&](const AI::TriggerRef& trigger) {
            return trigger->GetTriggerName() == event.Name && AI::TriggerBus::RemoveTrigger(trigger);
        });
    }
    void ClearTrigger();  // all of it, with what was started in time

    // --- Messages that no request waits for, while the form is open. What the account and the state of screens keep of
    // them is there already.
    //     Take([this](const Msg::S2CBarrierBattleStart& reply) { Start(reply.ConfigId()); });
    template <class F>
    void Take(F handle) {
        m_taken.emplace_back(std::move(handle));
    }

    // --- Time. What is started here ends when the form begins to close. Clock::Game stands still in a pause and runs
    // faster in a fast battle; Clock::Real does neither.
    using Clock = Engine::TweenClock;
    Ref<AI::Timer> After(double seconds, Clock clock, Call call);
    Ref<AI::Timer> Every(double seconds, Clock clock, Call call);  // 0 for every frame
    // Shows how long it is until a time, as messages give it, and calls `after` then. A text has one countdown.
    void CountDown(const Ref<Text>& text, uint64_t end, Call after = {});

    // --- Nodes
    // The button's only action from now on. After a click the next half second counts as the same one, and all the time
    // that the action takes, when it is a task: what asks, pays or takes happens once.
    //     AddClick(m_Buy, [this] { return Buy(); });
    static void AddClick(const Ref<Button>& button, ClickAction action);
    // The same without that half second, for what goes on by one with each tap: +, −, arrows, pages.
    static void AddStep(const Ref<Button>& button, ClickAction action);
    static void SetText(const Ref<Text>& target, std::string_view text);
    static void SetLanguage(const Ref<Text>& target, const std::string& configText) {
        SetText(target, Language(configText));
    }
    static std::string Language(const std::string& configText) { return VK_UI::Language(configText); }
    static std::string Language(int32_t textKey) { return VK_UI::Language(textKey); }
    static Ref<SceneObject> FindObject(const Ref<SceneObject>& root, std::string_view targetName);
    template <class T>
    static Ref<T> FindComponent(const Ref<SceneObject>& root, std::string_view targetName) {
        const auto node = FindObject(root, targetName);
        return node ? node->GetComponent<T>() : Ref<T>();
    }
    static void ClearChilden(const Ref<SceneObject>& transform);
    static void SetShow(const Ref<Engine::Component>& component, bool bShow);
    static void SetShow(const Ref<SceneObject>& object, bool bShow);
    template <class T>
    static void SetShow(const Bound<T>& node, bool bShow) {
        SetShow(node.Get(), bShow);
    }
    // A window within a form: it shows once its lists are filled.
    static void ShowPart(const Ref<SceneObject>& part);
    static void CleanMemory();

    // --- Pictures and items, by address
    Task<Ref<const Engine::Picture>> LoadSprite(std::string path);
    Task<Ref<const Engine::Picture>> LoadItemIcon(int32_t itemID);
    Task<Ref<const Engine::Picture>> GetCharacterPicByStr(std::string str);
    // Within the call, so that the last one counts. Without a picture the image hides.
    FreeTask<bool> SetSprite(Ref<Image> target, std::string resPath);
    void SetHeroHead(const Ref<Image>& target, int32_t heroID);
    void SetHeadIcon(const Ref<Image>& targetIamge);
    void SetHeadFrame(const Ref<Image>& targetIamge);
    void SetOtherHead(const Ref<Image>& target, int32_t otherHeadIcon);
    // The player's own title, in place of what the node holds.
    void SetTitle(const Ref<Image>& targetIamge);
    // What id names and how many: an item, a hero, a soldier ...
    FreeTask<Ref<RewardItem>> ShowItemIcon(Ref<SceneObject> parent, int32_t id, int32_t num);
    FreeTask<Ref<SceneObject>> LoadGameObject(std::string path, Ref<SceneObject> parent);
    // A moving figure; `completeAction` runs when it first ends a movement.
    FreeTask<Ref<SceneObject>> LoadSpine(std::string spineName, Ref<SceneObject> parent, Call completeAction = {});
    // A list item of class T below a node; "UIItem/RewardItem" for a RewardItem. None when there is no such template.
    template <class T>
    FreeTask<Ref<T>> AddItem(Ref<SceneObject> parent, std::string itemRes, Value itemData = {}) {
        const auto making = LoadGameObject(std::move(itemRes), std::move(parent));
        const Ref<SceneObject> instance = co_await making;
        const Ref<T> item = VKUIManager::AddUIComponment<T>(instance, itemData);
        if (item) item->m_Parent = this;
        co_return item;
    }

    // Shows records as list items of class T, which open with them; rows of tables come boxed. `each` gets every item
    // with its record. Of a long list in a scroll view, items are made when they come near what is in sight, so
    // whatever the form does with an item belongs there. False when a newer fill, or the end of the form, stopped it.
    //     FillItems<FriendUIItem>(m_List, friends, [this](FriendUIItem& item, const FriendRef& one) {
    //         AddClick(item.m_Visit, [this, one] { Visit(*one); });
    //     });
    template <class T, class Records, class Each = Engine::Detail::Nothing>
    FreeTask<bool> FillItems(const Ref<SceneObject>& container, Records records, Each each = {}) {
        const auto make = [this, container](const auto& record) {
            const std::string address = "UIItem/" + Engine::ShortName(typeid(T));
            if constexpr (std::is_pointer_v<std::remove_cvref_t<decltype(record)>>)
                return AddItem<T>(container, address, Boxed(record));
            else
                return AddItem<T>(container, address, record);
        };
        return Engine::FillList(this, container, std::move(records), make, std::move(each));
    }

    // --- Goods
    using Goods = Engine::OrderedMap<int32_t, int32_t>;  // of a table: item -> count
    using EachReward = Engine::Action<RewardItem&>;
    // As squares that a tap describes.
    FreeTask<bool> ShowGoods(const Ref<SceneObject>& list, const Goods& goods, EachReward each = {});
    FreeTask<bool> ShowGoods(const Ref<SceneObject>& list, const std::vector<std::shared_ptr<Msg::Item>>& goods,
                             EachReward each = {});
    // What something costs, with what the player has of it.
    FreeTask<bool> ShowPrice(const Ref<SceneObject>& list, const Goods& price);
    // How many the player has of an item, from now on.
    void ShowOwned(const Ref<Text>& text, int32_t item);

    // --- Open and close animations (FormAnimations.h has those for single elements)
    void OpenEffect();
    void PlayUiAnimation(int32_t type, const UiConfig& config, Call finish);

    // --- Tips
    static void ShowTips(const std::string& info, float showSecond = 2, bool bLogError = false);

    void Update() final {
        if (LoadCompelte) OnUpdate();
    }
    void OnDestroy() override;
    void ReleaseReferences() override;

protected:
    void StartPanel(Engine::View& owner) override;
    bool LoadCompelte = false;

private:
    struct Running {
        Ref<AI::Timer> Timer;
        Ref<Text> CountDown;  // that it shows
    };
    Ref<AI::Timer> Keep(Ref<AI::Timer> timer, const Ref<Text>& countDown = {});
    void StopTimers();

    enum class Closing : uint8_t { No, Plays, Ends } m_closing = Closing::No;
    std::vector<AI::TriggerRef> mTriggerList;
    std::list<Varnok::PushPart> m_taken;
    std::vector<Running> m_timers;
    Ref<Engine::Counted> mGuideActor;
};

}  // namespace VK_UI
