#pragma once

#include "game/Screens/Hub/HubEntries.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace VK_UI {

// The battles beside the story: a card for each kind.
class PlayModeLevelUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    EntryButtons m_modes{this, PlayModes()};
    Panel<ItemPurse> m_Coin{this, "m_Coin"};
    Panel<ItemPurse> m_Diamond{this, "m_Diamond"};
    Bound<Button> m_return{this, "m_return"};
    Bound<Engine::HollowOutMask> m_PlayModGuide{this, "m_PlayModGuide"};
};

}  // namespace VK_UI
