#pragma once

#include "engine/Core/Task.h"
#include "engine/Scene/Component.h"
#include "game/DuveDez/Msg/MsgFwd.h"

namespace VK_UI {

// The server lets the player into a level of the story: prepares the battle and goes there.
void StartLevel(const Msg::S2CBarrierBattleStart& reply);

// A button that leads to the level which the player has reached.
class LevelEntry final : public Engine::Component {
public:
    void Start() override;

private:
    Engine::Task<> Enter();
    bool m_isAsking = false;
};

}  // namespace VK_UI
