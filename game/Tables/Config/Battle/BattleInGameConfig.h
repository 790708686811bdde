#pragma once

#include "engine/Core/Math.h"
#include "game/Tables/Config/DataConfig.h"

// Parameters of all battles: two rows, each of its own class.
class BattleInGameConfigBase : public SerializationConfigBase {
public:
    using Table = class BattleInGameDataConfig;

    static const Engine::FieldTable& Fields();
};
class BattleInGameDataConfig : public DataConfigSerializationBase<BattleInGameConfigBase> {};

// Row 0.
class DamageRateConfig : public BattleInGameConfigBase {
public:
    float strikesOverflowIncreased = 0, antiStrikeOverflowIncreased = 0;
    float jobDamageIncreased = 0, jobDamagereduce = 0;  // against occupations that one counters, or is countered by
    float summonDisFromHero = 0;
    float guardRadius = 0, followTime = 0, attackRadius = 0;
    float cameraFinalSize = 0, cameraChangeSpeed = 0;
    Engine::Colour invincibleColor{0, 0, 0, 0};
    int32_t playerBarWidth = 0, playerBarHeight = 0, generalBarWidth = 0, generalBarHeight = 0, eliteBarWidth = 0,
            eliteBarHeight = 0;
    float underAttackFadeTime = 0;

    // Null when row 0 is missing or of the other class.
    static const DamageRateConfig* Get();
    static const Engine::FieldTable& Fields();
};

// Row 1.
class ItemDataInGameConfig : public BattleInGameConfigBase {
public:
    // How items fly to the hero.
    float itemOffsetDis = 0, itemSpeed = 0, itemMoveAccelerationSpeed = 0, itemMoveSpeedUpTime = 0;
    // How monsters flash when hit.
    Engine::Colour monsterUnderAttackColor{0, 0, 0, 0};
    float monsterUnderAttackTime = 0, monsterUnderAttackWaitTime = 0;
    uint32_t gameEndAfterBossDead = 0;  // milliseconds

    static const ItemDataInGameConfig* Get();
    static const Engine::FieldTable& Fields();
};
