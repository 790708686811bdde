/*
 * Posts a trigger when a drop-down option is pressed. The option's index and text are read from
 * the name of the button's parent node, at the click.
 */
#include "game/Screens/Widgets/DropdownButtonEvent.h"

#include "engine/Core/Numbers.h"
#include "engine/UI/Control.h"

namespace VK_UI {

ENGINE_REGISTER(DropdownButtonEvent, Engine::Component);

void DropdownButtonEvent::Awake() {
    const auto button = Object().GetOrAddComponent<Engine::Button>();
    // The options get their names after they are made.
    button->Clicked.Add([this] { AI::TriggerBus::PostTrigger(OptionButtonPressed, Read(Object().Parent()->Name())); });
}

// "Item 2: text" is cut at the colon, and "Item 2" at the space, which gives the index 2. "Item"
// alone or "Item x" gives -1.
DropdownButtonData DropdownButtonEvent::Read(std::string_view option) {
    const auto parts = Engine::Split(option, ":");
    const auto words = Engine::Split(parts[0], " ");
    DropdownButtonData data;
    if (words.size() > 1) data.mIndex = Engine::Parse<int32_t>(words[1]).value_or(-1);
    if (parts.size() > 1) data.mText = parts[1];
    return data;
}

}  // namespace VK_UI
