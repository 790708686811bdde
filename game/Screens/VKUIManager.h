#pragma once

#include <functional>

#include "engine/Core/Class.h"
#include "engine/Core/Value.h"
#include "engine/Scene/SceneObject.h"
#include "game/Account/State/UIScene.h"

namespace VK_UI {

class UIFormBase;
class UIRoot;

// Opens, finds and closes the game's screens. A form is a class derived from UIFormBase; its template is
// "OutSide/ShopUIForm.xml" for a ShopUIForm in the scene OutSide, and without such a file it is made from the form's
// own declarations.
//
//     VKUIManager::Open<ShopUIForm>(UIScene::OutSide, shopId);
//     VKUIManager::CloseUI<ShopUIForm>();
//
// Whoever must not know a screen opens it by name, and tells it news that it hears (UIFormBase::Hear). Main thread
// only.
class VKUIManager {
public:
    using Finished = Engine::Action<>;

    // --- Open. The answer comes when the form shows; false when it never does.
    // A second one of the same class replaces the first, 3 seconds later, or at once when that closes already; of
    // several that wait, the newest opens. Those that wait their turn (UIFormBase::WaitsItsTurn) open one after the
    // other, each when the player has closed the last.
    template <class T>
    static Engine::FreeTask<bool> Open(UIScene uiScene, Engine::Value obj = {}, Finished action = {}) {
        return Open(ClassOf<T>(), uiScene, std::move(obj), std::move(action));
    }
    static Engine::FreeTask<bool> Open(const Engine::ClassInfo& uiType, UIScene uiScene, Engine::Value obj = {},
                                       Finished action = {});
    // The same for a form that the caller can't include, or that doesn't exist yet: the player is told so, and a
    // tutorial passes over the step when the answer is false. Ways between screens lead in circles: one that is open
    // below others comes forward as it is, unless it's given something to show.
    static Engine::FreeTask<bool> Open(const std::string& typeName, UIScene uiScene, Engine::Value obj = {},
                                       Finished action = {});
    // Small things above the forms, of which several may show.
    template <class T>
    static Engine::FreeTask<bool> Add(UIScene uiScene, Engine::Value obj = {}, Finished action = {}) {
        return Add(ClassOf<T>(), uiScene, std::move(obj), std::move(action));
    }
    static Engine::FreeTask<bool> Add(const Engine::ClassInfo& uiType, UIScene uiScene, Engine::Value obj = {},
                                      Finished action = {});

    // Gives an object a form or list item of class T, bound and initialised. Null for a missing object.
    template <class T>
    static Engine::Ref<T> AddUIComponment(const Engine::Ref<Engine::SceneObject>& gameObject,
                                          const Engine::Value& obj = {}) {
        if (!gameObject) return {};
        const Engine::Ref<T> form = gameObject->AddComponent<T>();
        Begin(*form, obj);
        return form;
    }

    // --- Close
    template <class T>
    static bool CloseUI() {
        return CloseUI(ClassOf<T>());
    }
    static bool CloseUI(const Engine::ClassInfo& uiType);  // with its animation; false when none is open
    static bool CloseAllUI();                              // at once, with all that wait; also ends all pauses
    static void FreeReleaseUI(UIFormBase& form);           // called by a form at the end of its Close
    static void ClearCache();

    // --- Find
    template <class T>
    static bool Has() {
        return Has(ClassOf<T>());
    }
    static bool Has(const Engine::ClassInfo& uiType);
    // The first open form that is a T, or none.
    template <class T>
    static Engine::Ref<T> Get() {
        for (const auto& form : openingUIFormBases) {
            if (auto found = Engine::Cast<T>(form)) return found;
        }
        return {};
    }
    static Engine::Ref<UIFormBase> Get(const Engine::ClassInfo& uiType);
    static Engine::Ref<UIFormBase> GetByName(const std::string& uiName);
    // One that closes isn't open any more.
    static bool IsOpen(const std::string& uiName);
    template <class T>
    static bool IsOpenOrOpening() {
        return IsOpenOrOpening(ClassOf<T>());
    }
    static bool IsOpenOrOpening(const Engine::ClassInfo& uiType);
    static Engine::Ref<UIFormBase> GetLastFrom();  // the newest that shows

    static inline UIRoot* UIRootUI = nullptr;  // null before the log-in screen

private:
    template <class T>
    static const Engine::ClassInfo& ClassOf() {
        const Engine::ClassInfo* type = Engine::Classes::Find(typeid(T));
        if (!type) throw std::logic_error("a form without ENGINE_REGISTER: " + Engine::ShortName(typeid(T)));
        return *type;
    }
    static void Begin(UIFormBase& form, const Engine::Value& obj);
    static Engine::Task<Engine::Ref<Engine::SceneObject>> MakeInstance(const Engine::ClassInfo& uiType, UIScene uiScene,
                                                                       std::string_view layer);
    struct Request {
        UIScene Scene;
        Engine::Value Data;
        Finished Action;
        Engine::Completion<bool> Opened = {};
    };
    using Queue = std::vector<std::shared_ptr<Request>>;
    static Engine::FreeTask<> OpenWaiting(const Engine::ClassInfo& uiType, std::shared_ptr<Queue> queue);
    static Engine::Task<bool> OpenNow(const Engine::ClassInfo& uiType, Request request);
    struct LoadingMark;
    static Engine::FreeTask<> OpenBehindBlack(const Engine::ClassInfo& uiType, UIScene uiScene, Engine::Value obj,
                                              std::shared_ptr<LoadingMark> mark);
    static bool StartForm(const Engine::Ref<UIFormBase>& form, const Engine::Value& obj,
                          const std::string& whenItFails);

    static std::vector<Engine::Ref<UIFormBase>> openingUIFormBases;
    static std::unordered_set<const Engine::ClassInfo*> msNowLoadingUIList;
    // What opens once the open form of that class has gone.
    static std::unordered_map<const Engine::ClassInfo*, std::shared_ptr<Queue>> s_waiting;
    static std::unordered_map<std::string, Engine::Ref<UIFormBase>> msCacheUIList;
};

}  // namespace VK_UI
