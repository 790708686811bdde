#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Maps/TrialCamp.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/TrialCampSoldier.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_UI/Battle/BattleKind.h"
#include "game/DuveDez/VK_UI/Battle/BattleReport.h"
#include "game/DuveDez/VK_UI/Battle/BattleStopUIform.h"
#include "game/DuveDez/VK_UI/State/TrialRun.h"
#include "game/DuveDez/VK_UI/Tools/TextTools.h"

namespace VK_UI {

using VK_Base::InGamingData;

// A pause that shows who stands in the camp of the trial island, whatever has become of them on the field.
class TrialStopUIform final : public BattleStopUIform {
    std::vector<const SoldierConfig*> Army() const override {
        std::vector<const SoldierConfig*> army;
        for (const TrialRun::Unit& unit : TrialRun::allTrialSoldiers)
            if (unit->PosId() != TrialCamp::Bag && !TrialCamp::IsHero(unit->SoldierId()))
                if (const auto* soldier = SoldierConfig::Get(static_cast<int32_t>(unit->SoldierId())))
                    army.push_back(soldier);
        return army;
    }

    std::string LeaveQuestion() const override { return Language(TextId::GiveUpQuestion); }

    // A duel is left without a word to the server.
    void GiveUp() const override {
        if (!InGamingData::InTrialGame() && !InGamingData::InArenaGame()) return BattleKind::GiveUp();
        InGamingData::msBattleState = EBattleState::eFail;
        BattleReport::GoToLobby();
    }
};
ENGINE_REGISTER(TrialStopUIform, UIFormBase);

}  // namespace VK_UI
