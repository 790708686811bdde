/*
 * Logs a placeholder's first call; its local static keeps later calls silent.
 */
#include "game/DuveDez/Varnok/SceneStates/BattleToCome.h"

#include "game/DotsBase/LogManager.h"

void Varnok::BattleEquipmentText::ClearAll() {
    static const bool told = (LogManager::Debug("not built yet: BattleEquipmentText", false), true);
    (void)told;
}
