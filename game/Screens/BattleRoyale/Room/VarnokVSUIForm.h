#pragma once

#include "game/Account/State/RoyaleMatch.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The four teams stand against each other while the battle loads on eight machines. The server begins it for all.
class VarnokVSUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    // Into the battle, with what weighs on everybody in this match. Also for a player who comes back only then.
    static void LoadBattlePanel();

private:
    FreeTask<> ShowPlayers();
    void UpdateLoading();
    void GoOn(int32_t percent);
    FreeTask<> SendLoading(int32_t percent);

    int32_t m_ownShare = 0;  // percent

    Engine::BoundList<SceneObject> m_player{this, "m_player{0}", 1, 8};
    Engine::BoundList<Text> m_progress{this, "m_progress{0}", 1, 8};
    Engine::BoundList<Image> m_team{this, "m_team{0}", 1, 4};
    Engine::BoundList<SceneObject> m_own{this, "m_own{0}", 1, 4};
};

}  // namespace VK_UI
