#pragma once

#include "engine/Scene/Component.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace VK_UI {

// Which option of a drop-down list a button belongs to: -1 when it belongs to none.
struct DropdownButtonData {
    int32_t mIndex = -1;
    std::string mText;
    bool operator==(const DropdownButtonData&) const = default;
};

inline constexpr AI::Event<DropdownButtonData> OptionButtonPressed{"DROPDOWN_BUTTON"};

// A button within an option of an open drop-down list.
class DropdownButtonEvent final : public Engine::Component {
public:
    void Awake() override;
    static DropdownButtonData Read(std::string_view option);  // "Item 2: text"
};

}  // namespace VK_UI
