/*
 * Makes panels by number, keeps them for reuse and runs the stack on which they cover one another.
 * Initialize reads the table into s_parameters and has to run first, since a number without a row
 * opens nothing. ShowElement and HideElement choose by that row between the stack and a direct
 * UIEnter or UIExit. GetUIElement makes a panel on first use and enters it in ms_Elements, where
 * it stays after it is hidden, until it is destroyed.
 */
#include "game/World/LegacyUI/UIManager.h"

#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Text/JsonParsers.h"
#include "game/Basics/Utilities/NodeUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UILayerManager.h"

namespace Varnok {

using Engine::Ref;

namespace {

struct UIParameter {
    int32_t id = 0;
    bool clearStack = false;  // showing it ends what is on the stack
    bool manual = false;      // it doesn't go on the stack
    int32_t layer = 0;
    std::string notes, resource;
    ENGINE_RECORD(UIParameter, id, clearStack, manual, layer, notes, resource)
};
std::map<int32_t, UIParameter> s_parameters;

// The pointer leads into s_parameters and holds until Initialize clears the map. A negative number
// gives null without a log entry.
const UIParameter* FindParameter(int32_t uiID) {
    const auto found = s_parameters.find(uiID);
    if (found != s_parameters.end()) return &found->second;
    if (uiID >= 0) LogManager::FormatError("UIManager find a nonexistent ui parameter: {0}", uiID);
    return nullptr;
}

void AddParameter(int32_t id, const Engine::Json& row) {
    const std::string what = "the config ui( " + Engine::ToText(id) + " ) ";
    // Of two rows with the same id the first one stands; the later one is only logged.
    if (id < 0 || s_parameters.contains(id))
        return LogManager::Error("UIManager repeat to add " + what + "or null data!");
    try {
        UIParameter parameter;
        JsonExtension::ReadRow(id, row, UIParameter::Fields(), &parameter);
        if (parameter.resource.empty()) return LogManager::Error("UIManager add " + what + "resource is null!");
        // The table gives a bare name; from here on the row holds the full address of the
        // template, ready for loading.
        parameter.resource = UIManager::Address(parameter.resource) + SystemConfig::TEMPLATE_EXTENSION;
        s_parameters.emplace(id, std::move(parameter));
    } catch (const std::exception& e) {
        LogManager::Error("UIManager add " + what + "exception: " + e.what());
    }
}

}  // namespace

void UIManager::Initialize() {
    // Cleared before the table is sought, so if it is missing no panel is known, rather than those
    // of the last run.
    s_parameters.clear();
    const std::string name = Address("UIElement");
    const JsonTableRef table = JsonAddressParser::GetSync(name);
    if (!table) return LogManager::Error("UIManager can't find the json file: UIElement.json");
    table->ForEach(&AddParameter);
    // The rows have been copied into s_parameters, so the parser needn't keep the table.
    JsonAddressParser::Remove(name);
}

Ref<UIElement> UIManager::GetUIElement(int32_t uiID) {
    if (const auto made = ms_Elements.find(uiID); made != ms_Elements.end()) return made->second;
    const UIParameter* parameter = FindParameter(uiID);
    if (!parameter) return {};
    Engine::AssetHandle<Engine::SceneObject> handle;
    const auto object = AddressManager::InstantiateSync(parameter->resource, handle);
    if (!object) {
        LogManager::FormatError("UIManager load ui element( {0} -> {1} ) failure!", uiID, parameter->resource);
        return {};
    }
    const Ref<UIElement> element = object->GetComponent<UIElement>();
    if (!element) {
        LogManager::FormatError("UI element {0}: lack of components<UIElement>!", parameter->resource);
        object->Destroy();
        return {};
    }
    GameObjectExtension::TrimCloneNameSuffix(*object);  // guides look for it by name
    UILayerManager::AttachUI(*object, parameter->layer);
    // Until here UIID() answers -1, also to whatever runs while the template is instantiated. It
    // is the number from 0 up that makes the panel remove itself from the manager in OnDestroy.
    element->Signature(uiID, parameter->layer);
    return ms_Elements[uiID] = element;
}

void UIManager::ShowElement(int32_t uiID) {
    const UIParameter* parameter = FindParameter(uiID);
    if (!parameter) return;
    // This comes before the choice below, so a manual panel with clearStack empties the stack too,
    // though it doesn't go on it.
    if (parameter->clearStack) ClearStack();
    if (!parameter->manual) return PushElement(uiID);
    // A manual panel is entered without pausing what is on the stack.
    if (const auto element = GetUIElement(uiID)) element->UIEnter();
}

void UIManager::HideElement(int32_t uiID) {
    const UIParameter* parameter = FindParameter(uiID);
    if (!parameter) return;
    if (!parameter->manual) return PopElement(uiID);
    if (const auto element = GetUIElement(uiID)) element->UIExit();
}

// --- The stack

void UIManager::PushElement(int32_t uiID) {
    // The panel is fetched before anything is paused, so one that can't be loaded leaves the stack
    // as it was.
    const Ref<UIElement> element = GetUIElement(uiID);
    if (!element) return;
    // This has to come before push_back, while the top is still the panel about to be covered.
    // With A on the stack, pushing B pauses A, makes the stack A, B and enters B.
    TopPause();
    ms_Stack.push_back(element);
    element->UIEnter();
}

void UIManager::PopElement(int32_t uiID) {
    // Only the top can be taken off by number: with 3 below 5, asking for 3 does nothing and
    // asking for 5 leaves 3.
    if (!ms_Stack.empty() && ms_Stack.back()->UIID() == uiID) PopElement();
}

void UIManager::PopElement() {
    if (ms_Stack.empty()) return;
    const Ref<UIElement> top = ms_Stack.back();
    // The panel leaves the stack before UIExit, so code in there that shows or hides panels
    // already finds the stack without it.
    ms_Stack.pop_back();
    top->UIExit();
    TopResume();
}

void UIManager::ClearStack() {
    // The stack is emptied first and the loop runs over its own copy, so a UIExit that opens or
    // closes panels can't disturb it. For A, B, C the exits come as C, B, A.
    const auto stack = std::exchange(ms_Stack, {});
    for (auto element = stack.rbegin(); element != stack.rend(); ++element) {
        if (!*element) continue;
        (*element)->UIExit();
        (*element)->UIResume();  // for the next time, if another one lay above
    }
}

void UIManager::ClearElements() {
    ms_Stack.clear();
    // Both containers are emptied before the panels are destroyed. Their OnDestroy calls
    // RemoveUIElement, which then finds nothing to erase from a map being walked and no top to
    // replace, so no panel is resumed on the way out. UIExit isn't called here.
    for (const auto& [uiID, element] : std::exchange(ms_Elements, {}))
        if (element) element->Object().Destroy();
}

void UIManager::RemoveUIElement(UIElement& element) {
    // It is sought by identity and not by number, so another panel kept under the same number
    // would stay.
    std::erase_if(ms_Elements, [&](const auto& made) { return made.second.Get() == &element; });
    // This has to be asked before the erasing below changes the top. With A, B on the stack,
    // losing B calls for A to be resumed; losing A changes nothing for B.
    const bool wasOnTop = !ms_Stack.empty() && ms_Stack.back().Get() == &element;
    std::erase_if(ms_Stack, [&](const Ref<UIElement>& stacked) { return stacked.Get() == &element; });
    if (wasOnTop) TopResume();
}

}  // namespace Varnok
