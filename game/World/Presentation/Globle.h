#pragma once

#include "engine/Ecs/World.h"

// What all systems of a battle read: world.Single<DotsGlobleParam>().
struct DotsGlobleParam {
    Engine::Entity playerEntity;
    bool mbExcludeStaticMonster = false;  // a search for the nearest enemy passes by monsters that stand
};

// The same for code outside of the systems. Between two battles it reads defaults, and what is written goes nowhere.
class Globle {
public:
    // With each new world.
    static void Init();
    static DotsGlobleParam GetGolbleParam();
    static void SaveGlobleParam(const DotsGlobleParam& param);

    static Engine::Entity GetPlayerEntity() { return GetGolbleParam().playerEntity; }
    static void SetPlayerEntity(Engine::Entity entity);
    static void SetFindEntityExcludeStaticMonster(bool exclude);

private:
    static Engine::Entity msDotsGlobleEntity;
};
