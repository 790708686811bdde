#include "game/DuveDez/VK_Battle/Managers/ManagerParts.h"
#include "game/DuveDez/VK_Battle/Managers/MonsterBossManager.h"
#include "game/DuveDez/VK_Battle/Managers/SoldierManager.h"
#include "game/DuveDez/VK_Battle/Managers/WarningManager.h"

// The managers meet the deaths of units and the avoidance.

#if __has_include("game/DuveDez/VK_Battle/Life/LifeParts.h")
#include "game/DuveDez/VK_Battle/Life/LifeParts.h"

namespace VK_Battle {
namespace {

using namespace Varnok;

const bool s_life = [] {
    LifeParts::RemoveMonster = [](const LifeParts::Fallen& monster) {
        MonsterManager::RemoveMonster(monster.classifyID);
        ElementDieManager::Die(monster.entity);
    };
    LifeParts::BossDie = [](const LifeParts::DeadElement& boss) {
        MonsterBossManager::BossDie();
        ElementDieManager::Die(boss);
    };
    LifeParts::RemoveSoldier = [](const LifeParts::Fallen& soldier) {
        SoldierManager::RemoveSoldier(soldier.classifyID, {soldier.uniqueID, soldier.entity});
    };
    return LifeParts::WarningEnd.Fill(&WarningManager::WarningEnd);
}();

}  // namespace
}  // namespace VK_Battle
#endif

#if __has_include("game/DuveDez/Varnok/Avoidance/EntityOrcaController.h")
#include "game/DuveDez/Varnok/Avoidance/OrcaUtils.h"

namespace Varnok {
namespace {

template <class Controller>
void Switch(bool on) {
    on ? Controller::Initialize() : Controller::Exit();
}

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
