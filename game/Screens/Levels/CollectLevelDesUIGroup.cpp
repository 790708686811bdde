/*
 * Shows one resource level and leads into its battle. Open fills the panel through LevelPanel.
 * Fight first asks whether to use a borrowed soldier, if there is one and helpers are open, and
 * either answer ends in Enter, which checks the price before it starts the level.
 */
#include "game/Screens/Levels/CollectLevelDesUIGroup.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/LevelState.h"
#include "game/Screens/Levels/LevelStart.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/Soldier.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

ENGINE_REGISTER(CollectLevelDesUIGroup, UIFormBase);

void CollectLevelDesUIGroup::OnInit(const Value& userdata) {
    LevelPanel::OnInit(userdata);
    AddClick(m_change, [] { VKUIManager::Open("ChangeHeroUIForm", UIScene::OutSide, true); });
}

void CollectLevelDesUIGroup::Open(const MapDesConfig& level) {
    ShowLevel(level);
    // True for levels below the player's next one: if that is 12, then 11 counts as passed and 12
    // doesn't.
    ShowRewards(level, level.id < AccountInfo::GetInstance().accountCurrentResourceMapId);
}

void CollectLevelDesUIGroup::Fight(const MapDesConfig& level) {
    // Makes the function for each answer. It holds the level by reference until the player has
    // answered, so the level must outlive the question.
    const auto enter = [this, &level](bool useHelp) { return [this, &level, useHelp] { Enter(level, useHelp); }; };
    if (HelpBattleUIFormState::mBorrowSoldier && VKTools::IsLockPanel(FunctionId::Helpers))
        Ask(m_useHelp, "Level_TakeSoldier", enter(true), enter(false));
    else
        Enter(level, false);
}

void CollectLevelDesUIGroup::Enter(const MapDesConfig& level, bool useHelp) {
    const auto price = VKTools::GetParamConfig(ParamId::BattleCost);
    // Without a configured price the battle is entered unchecked.
    if (price && !AccountInfo::GetInstance().CanAfford(*price)) return VKTools::ShowMaterialNotEnoughUI();
    EnterCollectLevel(level.id, useHelp);
}

}  // namespace VK_UI
