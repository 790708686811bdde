/*
 * Connects the battle managers with the avoidance while static objects are initialized: the hooks
 * for registering soldiers, for switching friends' and opponents' avoidance and for placing a
 * soldier are filled with calls to SoldierManager and the Orca controllers. Where the avoidance
 * header isn't there, nothing of this is compiled.
 */
#include "game/DuveDez/VK_Battle/Managers/ManagerParts.h"
#include "game/DuveDez/VK_Battle/Managers/MonsterBossManager.h"
#include "game/DuveDez/VK_Battle/Managers/SoldierManager.h"
#include "game/DuveDez/VK_Battle/Managers/WarningManager.h"

// The managers meet the deaths of units and the avoidance.

#if __has_include("game/DuveDez/Varnok/Avoidance/EntityOrcaController.h")
#include "game/DuveDez/Varnok/Avoidance/OrcaUtils.h"

namespace Varnok {
namespace {

template <class Controller>
void Switch(bool on) {
    on ? Controller::Initialize() : Controller::Exit();
}

// Exists for what its initializer does; its value is merely what the last Fill returns.
const bool s_crowds = [] {
    OrcaUtils::RegisterSoldier.Fill([](const OrcaUtils::Agent& agent, int32_t soldierID) {
        SoldierManager::RegisterSoldier(soldierID, {agent->uniqueID, agent->entity});
    });
    ManagerParts::SwitchFriends.Fill(&Switch<OrcaFriendController>);
    ManagerParts::SwitchOpponents.Fill(&Switch<OrcaOpponentController>);
    return ManagerParts::PlaceSoldier.Fill([](int32_t uniqueID, Engine::Vector3 place) {
        OrcaFriendController::Instance().ChangePosition(uniqueID, place);
    });
}();

}  // namespace
}  // namespace Varnok
#endif
