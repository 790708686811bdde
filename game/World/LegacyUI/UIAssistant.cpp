/*
 * Opens panels by name, and hides or destroys them again. Loading looks for a remembered instance
 * first, otherwise makes one from its template and remembers it, and in both cases enters it. The
 * maps hold weak references, so a panel destroyed elsewhere is simply made anew the next time.
 */
#include "game/World/LegacyUI/UIAssistant.h"

#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UIManager.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject;

ENGINE_REGISTER(UIAssistantElement, UIElement);

namespace {

std::string AddressOf(const std::string& name, bool builtIn) {
    return (builtIn ? "UI/" + name : UIManager::Address(name)) + SystemConfig::TEMPLATE_EXTENSION;
}

}  // namespace

void UIAssistant::Exit() {
    ms_CacheUI.clear();
    // The map is emptied before the loop, so nothing that runs during Destroy can change what is
    // being walked.
    for (const auto& [name, ui] : std::exchange(ms_NodeUI, {}))
        if (const auto object = ui.Lock()) object->Destroy();
}

Ref<SceneObject> UIAssistant::FindUI(const std::string& name, UIType type) {
    const Remembered& remembered = type == UIType::Node ? ms_NodeUI : ms_CacheUI;
    const auto found = remembered.find(name);
    // None is never found, which is why each load of that type makes a new instance.
    return type == UIType::None || found == remembered.end() ? Ref<SceneObject>() : found->second.Lock();
}

void UIAssistant::Remember(const Object& ui, const std::string& name, UIType type) {
    // Refuse later erases by the object's name, so it must equal the key in the map.
    ui->SetName(name);
    if (type == UIType::Node) ui->SurviveSceneLoads();
    if (type != UIType::None) (type == UIType::Node ? ms_NodeUI : ms_CacheUI)[name] = ui;
}

void UIAssistant::Enter(const Object& ui, UIType type) {
    ui->SetActive(true);
    // The element keeps its type, so that InformAssistantUnload later looks in the right map.
    if (const auto element = ui->GetComponent<UIAssistantElement>()) element->SetUIType(type);
    // Comes last, when the panel is active and knows its type. A remembered panel gets it again at
    // each load.
    if (const auto element = ui->GetComponent<UIElement>()) element->UIEnter();
}

Ref<SceneObject> UIAssistant::Present(const std::string& name, UIType type, bool builtIn) {
    if (name.empty()) return {};
    Ref<SceneObject> ui = FindUI(name, type);
    if (!ui) {
        const std::string address = AddressOf(name, builtIn);
        Engine::AssetHandle<SceneObject> handle;
        ui = AddressManager::InstantiateSync(address, handle);
        if (!ui) {
            LogManager::Error("UIAssistant load ui( " + address + " ) failure!");
            return {};
        }
        Remember(ui, name, type);
    }
    Enter(ui, type);
    return ui;
}

void UIAssistant::AsyncLoad(const std::string& name, UIType type, const Loaded& loaded) {
    if (name.empty() || !loaded) return;
    // Already there: loaded runs before this method returns, and Load enters the panel again.
    if (FindUI(name, type)) return loaded(Load(name, type));
    AddressManager::InstantiateAsync(AddressOf(name, false), [=](const Object& ui) {
        // On failure loaded is not called.
        if (!ui) return LogManager::Error("UIAssistant async load ui( " + AddressOf(name, false) + " ) failure!");
        // Several requests for one name can be under way together. The first to arrive is
        // remembered, and a later one destroys its own copy and hands out the remembered one.
        if (FindUI(name, type)) {  // somebody else was faster
            ui->Destroy();
            return loaded(Load(name, type));
        }
        Remember(ui, name, type);
        Enter(ui, type);
        loaded(ui);
    });
}

void UIAssistant::Refuse(const Object& ui, UIType type, const std::string& wanted) {
    LogManager::Error("UI " + ui->Name() + ": lack of components<" + wanted + ">!");
    // Forgotten before it is destroyed, so the next load starts from the template and does not
    // find the refused object.
    if (type != UIType::None) (type == UIType::Node ? ms_NodeUI : ms_CacheUI).erase(ui->Name());
    ui->Destroy();
}

void UIAssistant::Unload(const std::string& name, UIType type) {
    const Ref<SceneObject> ui = FindUI(name, type);
    // Panels of type None end here too, as they are not remembered.
    if (!ui) return;
    // Erased before UIExit, so a load of the same name from there makes a new panel and does not
    // get the one about to be destroyed.
    if (type == UIType::Cache) ms_CacheUI.erase(name);
    if (const auto element = ui->GetComponent<UIElement>()) element->UIExit();
    if (type == UIType::Cache)
        ui->Destroy();
    else
        ui->SetActive(false);
}

void UIAssistantElement::InformAssistantUnload(const std::string& name) {
    if (!name.empty()) UIAssistant::Unload(name, m_Type);
    // Called even for an empty name or type None, where nothing has been unloaded.
    Unloaded();
}

}  // namespace Varnok
