// In reserve: for a short way into the arena; players come through ArenaKaiZhanUIForm.

#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/ArenaIds.h"

namespace VK_UI {

// Straight into the arena, against whomever InGamingData::mArenaStarBattleData names.
class ArenaLobbyUIForm final : public UIFormBase {
    Bound<Button> m_enter{this, "m_enter"};
    Bound<Button> m_BackButton{this, "m_BackButton"};

    void OnInit(const Value& userdata) override {
        AddClick(m_BackButton, [this] { Close(); });
        AddClick(m_enter, [] {
            if (VK_Base::InGamingData::mArenaStarBattleData.arenaRobotLineupInfo.empty())
                ShowTips(Language("Arena_Nobody"));
            else
                BattleKind::Enter(MapType::Arena, MapIds::Arena);
        });
        UIFormBase::OnInit(userdata);
    }
};
ENGINE_REGISTER(ArenaLobbyUIForm, UIFormBase);

}  // namespace VK_UI
