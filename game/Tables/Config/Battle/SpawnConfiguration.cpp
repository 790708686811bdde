/*
 * Lists the fields of the records that place monsters, bosses, items, level nodes, static elements
 * and cameras in a level, and adds the little behaviour they have. Monsters and bosses share one
 * way of drawing drops. An item record keeps its group within its position, and a camera record is
 * copied by way of its field table.
 */
#include "game/Tables/Config/Battle/SpawnConfiguration.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Weights.h"
#include "game/Tables/Config/TableClass.h"

CONFIG_RECORD(LevelMonsterConfiguration, startTime, durationTime, intervalTime, conditionParam, condition, stateMode,
              matrixParam, bornMode, relativeDirection, absolutePosition, countRange, radiusRange, monsterId,
              monsterRangeEnable, rangeEffectID, monsterRangeType, monsterCircleRadius, monsterRectangleSize,
              bornParameter, monsterDrop)
CONFIG_RECORD(LevelBossConfiguration, startTime, warnTime, bossRangeType, bossCircleRadius, bossRectangleSize,
              conditionParam, condition, bornMode, relativeDirection, relativeOffset, countRange, monsterId,
              enchantmentEffectId, showUIHpInVarnok, bornParameter, monsterDrop)
CONFIG_RECORD(LevelItemConfiguration, startTime, durationTime, intervalTime, bornMode, relativeDirection,
              absolutePosition, countRange, radiusRange, ItemInGameId)
CONFIG_RECORD(LevelNodeConfiguration, levelNodeType, bossIcon, time)
CONFIG_RECORD(LevelStaticElementConfiguration, effectID, position, scale, euler)
CONFIG_RECORD(CameraConfiguration, cameraMoveType, cameraChangeSpeed, cameraFinalSize, time, soundDelay, sound,
              showUIType, comingSoundBGM, comingSoundDelayTime, bossId, isUsed)

CONFIG_RECORD(Spawn::BornParameter, id, level, isFinalBoss, stopMonsterBorn, positionType, atkRate, hpRate, spRate,
              icdRate, rddRate, crtRate, atcrtRate, crtdRate)

namespace {
// Draws once for each list of weights, so a list gives one item at most and the result is never
// longer than drops.
std::vector<int32_t> DrawDrops(const MonsterDrops& drops) {
    Engine::Random random(Engine::RandomSeed());
    std::vector<int32_t> items;
    for (const auto& weights : drops) {
        // What is left of the 100 beyond the weights gives nothing.
        const int32_t drawn = random.Int(0, 101) - 1;
        // With weights 30 and 50, a drawn 10 falls to the first item and 60 to the second, while
        // 90 lies beyond their sum of 80 and adds nothing.
        if (const auto place = Engine::PlaceByWeight(
                weights, [](const auto& drop) { return drop.second; }, drawn))
            items.push_back(weights.EntryAt(*place).first);
    }
    return items;
}
}  // namespace

std::vector<int32_t> LevelMonsterConfiguration::GetMonsterDrop() const {
    return DrawDrops(monsterDrop);
}
std::vector<int32_t> LevelBossConfiguration::GetMonsterDrop() const {
    return DrawDrops(monsterDrop);
}

// The group has no field of its own: it is the whole part of absolutePosition.x, so an x of 12
// means group 12. Changing x therefore changes the group.
int32_t LevelItemConfiguration::groupID() const {
    return Engine::Truncate(absolutePosition.x);
}
void LevelItemConfiguration::SetGroupID(int32_t group) {
    // Zero leaves x as it was and so does not clear an earlier group. A float holds whole numbers
    // exactly only up to 16777216, which bounds the ids that read back unchanged.
    if (group != 0) absolutePosition.x = static_cast<float>(group);
}

CameraConfiguration& CameraConfiguration::operator=(const CameraConfiguration& other) {
    // Copies just the fields named in CONFIG_RECORD, so a member left out there would keep its old
    // value.
    for (const Engine::Field& field : Fields().All()) field.ValueType().Assign(field.In(this), field.In(&other));
    // isUsed is among the listed fields, so the loop has just copied it; clearing it must come
    // afterwards for the copy to start unused. Assigning a record to itself clears it too.
    isUsed = false;
    return *this;
}
