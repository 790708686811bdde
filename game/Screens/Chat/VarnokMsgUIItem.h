#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Takes the player to the room of a battle royale to which somebody has invited him. False when it is gone.
Engine::Task<bool> AcceptInvitation(uint64_t host);

// Such an invitation. It shows for a while above whatever is open.
class VarnokMsgUIItem final : public UIFormBase {
public:
    static constexpr double Seconds = 5;  // that it shows

    void OnInit(const Value& userdata) override;  // with the S2CChickenInvite

private:
    Bound<Text> m_name{this, "m_name"};
    Bound<Button> m_accept{this, "m_accept"};
    Bound<Button> m_refuse{this, "m_refuse"};
};

}  // namespace VK_UI
