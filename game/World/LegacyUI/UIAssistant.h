#pragma once

#include <functional>

#include "game/World/LegacyUI/UIElement.h"

namespace Varnok {

// Opens what may show at any time, beside the stack of panels: messages with buttons, and tips. Each is asked for by
// name; its template stands in a canvas of its own, so it needs no other screen.
//
//     UIAssistant::Load<UIMessageTips>(UIAssistant::UIType::Cache, [](UIMessageTips& tips) { tips.Show(text, 2); });
class UIAssistant {
    using Object = Engine::Ref<Engine::SceneObject>;

public:
    ENGINE_NESTED_ENUM(UIType, int32_t,
                       None = 0,   // another one for each load, and its own master
                       Cache = 1,  // one in a scene, destroyed with it or when it is unloaded
                       Node = 2)   // one for good, hidden when it is unloaded

    using Loaded = std::function<void(const Object& ui)>;

    static void Exit();

    // From "UIMessageTips.xml" of the panels, or from what is there before any content has been loaded. None, and an
    // error in the log, when there is no such template.
    static Object Load(const std::string& name, UIType type) { return Present(name, type, false); }
    static Object ResourcesLoad(const std::string& name, UIType type) { return Present(name, type, true); }
    static void AsyncLoad(const std::string& name, UIType type, const Loaded& loaded);
    // T::UIName, as a T.
    template <class T>
    static bool Load(UIType type, const std::function<void(T& ui)>& loaded) {
        return As(Load(T::UIName, type), type, loaded);
    }
    template <class T>
    static bool ResourcesLoad(UIType type, const std::function<void(T& ui)>& loaded) {
        return As(ResourcesLoad(T::UIName, type), type, loaded);
    }
    static void Unload(const std::string& name, UIType type);

private:
    using Remembered = std::map<std::string, Engine::Weak<Engine::SceneObject>>;

    static Object Present(const std::string& name, UIType type, bool builtIn);
    static void Enter(const Object& ui, UIType type);
    static void Remember(const Object& ui, const std::string& name, UIType type);
    static Object FindUI(const std::string& name, UIType type);
    static void Refuse(const Object& ui, UIType type, const std::string& wanted);
    template <class T>
    static bool As(const Object& ui, UIType type, const std::function<void(T& ui)>& loaded) {
        if (!ui) return false;
        const auto element = ui->GetComponent<T>();
        if (element)
            loaded(*element);
        else
            Refuse(ui, type, Engine::ShortName(typeid(T)));
        return static_cast<bool>(element);
    }

    static inline Remembered ms_CacheUI, ms_NodeUI;
};

// A panel of the assistant, which can ask to be unloaded.
class UIAssistantElement : public UIElement {
public:
    void SetUIType(UIAssistant::UIType type) { m_Type = type; }
    void InformAssistantUnload(const std::string& name);

protected:
    virtual void Unloaded() {}

private:
    UIAssistant::UIType m_Type = UIAssistant::UIType::None;
};

}  // namespace Varnok
