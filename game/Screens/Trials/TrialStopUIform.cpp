// In reserve: for battles of the trial island, which open BattleStopUIform so far.

#include "game/Account/State/TrialRun.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Battle/BattleStopUIform.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/TrialCampSoldier.h"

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
        if (!InGamingData::InDuel()) return BattleKind::GiveUp();
        InGamingData::msBattleState = EBattleState::eFail;
        BattleReport::GoToLobby();
    }
};
ENGINE_REGISTER(TrialStopUIform, UIFormBase);

}  // namespace VK_UI
