/*
 * Keeps the handle of the one entity that carries DotsGlobleParam, and reads and writes that
 * record through the simulation's world; the handle is of use only in the world for which Init
 * made it.
 */
#include "game/World/Presentation/Globle.h"

#include "game/World/Simulation/EntityWorldManager.h"

using Varnok::EntityWorldManager;

Engine::Entity Globle::msDotsGlobleEntity;

void Globle::Init() {
    msDotsGlobleEntity = EntityWorldManager::World().Create(Engine::TypesOf<DotsGlobleParam>());
}

DotsGlobleParam Globle::GetGolbleParam() {
    DotsGlobleParam param;
    EntityWorldManager::TryGetComponent(msDotsGlobleEntity, param);
    return param;
}

void Globle::SaveGlobleParam(const DotsGlobleParam& param) {
    if (EntityWorldManager::Exists()) EntityWorldManager::World().Set(msDotsGlobleEntity, param);
}

void Globle::SetPlayerEntity(Engine::Entity entity) {
    // The other field is read first, because the whole record is written back.
    SaveGlobleParam({entity, GetGolbleParam().mbExcludeStaticMonster});
}

void Globle::SetFindEntityExcludeStaticMonster(bool exclude) {
    SaveGlobleParam({GetGolbleParam().playerEntity, exclude});
}
