/*
 * Plays animations from a table on one track of an entity's skeleton. Row finds the table's entry
 * for an animID, and Start notes the numbers in the entity and plays it; ChangeAnim and InformAnim
 * both take this way. InformAnim also works out from the table's times and the skeleton's speed
 * when the entity has to call back. Colours go through the entity's property block to its
 * renderer.
 */
#include "game/World/Animation/SpineAnimManager.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Utilities/Utils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

constexpr int ms_MainIndex = 0;

// What the main track plays, or null.
Engine::SkeletonEntry* Current(ISpineAnimEntity* entity) {
    // An entry that tests false counts as none, so callers need a single check for null.
    Engine::SkeletonPlayer* animation = entity ? entity->GetAnimation() : nullptr;
    Engine::SkeletonEntry* entry = animation ? animation->Current(ms_MainIndex) : nullptr;
    return entry && *entry ? entry : nullptr;
}

const Data::SpineElementData* Row(ISpineAnimEntity* entity, int32_t animID) {
    // The number -1 stands for no animation. A row comes back only if there is a skeleton too,
    // which is why Start may use GetAnimation() unchecked.
    if (!entity || animID == -1) return nullptr;
    const auto* row = Data::SpineAnimData::GetSpineElementData(entity->SpineAnimDataID(), animID);
    return entity->GetAnimation() ? row : nullptr;
}

void Start(ISpineAnimEntity& entity, int32_t animID, const Data::SpineElementData& row) {
    // Starting the current animation again leaves the previous number alone. With current 3 and
    // previous 1, another start of 3 keeps the 1, and RevertAnim still has somewhere to go.
    if (animID != entity.GetCurrentAnimID()) {
        entity.SetPreviousAnimID(entity.GetCurrentAnimID());
        entity.SetCurrentAnimID(animID);
    }
    entity.GetAnimation()->Play(ms_MainIndex, row.name, row.loop);
}

}  // namespace

void SpineAnimManager::PauseAnim(ISpineAnimEntity* entity) {
    if (!entity || !entity->GetAnimation()) return;
    entity->PauseAnim(entity->GetAnimation()->Speed);
    ChangeSpeed(entity, 0);
}
void SpineAnimManager::ResumeAnim(ISpineAnimEntity* entity) {
    if (auto* entry = Current(entity)) entry->Speed = entity->ResumeAnim();
}
void SpineAnimManager::ChangeSpeed(ISpineAnimEntity* entity, float speed) {
    if (auto* entry = Current(entity)) entry->Speed = speed;
}

void SpineAnimManager::ChangeAnim(ISpineAnimEntity* entity, int32_t animID) {
    if (!entity || animID == entity->GetCurrentAnimID()) return;
    if (const auto* row = Row(entity, animID)) Start(*entity, animID, *row);
}
void SpineAnimManager::RevertAnim(ISpineAnimEntity* entity) {
    // Start swaps the two numbers: from current 5 and previous 2 this leads to current 2 and
    // previous 5, so a second call goes back to 5.
    if (entity) ChangeAnim(entity, entity->GetPreviousAnimID());
}

void SpineAnimManager::InformAnim(ISpineAnimEntity* entity, int32_t animID, const ISpineAnimEntity::Callback& callEvent,
                                  const ISpineAnimEntity::Callback& ended) {
    const auto* row = Row(entity, animID);
    if (!row) return;
    const auto refuse = [&](const char* time, const char* function) {
        LogManager::FormatError("{0} inform anim {1} -> {2} {3} time is invalid, but try to call {4} function!",
                                entity->SpineEntityName(), entity->SpineAnimDataID(), animID, time, function);
    };
    // A time of 0 in the table means that there is no such moment. The callback is then refused
    // with an error, but the animation plays all the same.
    if (callEvent) row->eventTime ? entity->AddAnimEventCallback(callEvent) : refuse("event", "event");
    if (ended) row->endTime ? entity->AddAnimEndedCallback(ended) : refuse("end", "ended");
    Start(*entity, animID, *row);
    if (!row->eventTime && !row->endTime) return;

    float speed = entity->GetAnimation()->Speed;
    // The times below are divided by the speed, so a speed of 0 is reckoned as 1.
    if (Utils::IsEqual(speed, 0)) {
        LogManager::FormatWarning("{0} inform anim {1} -> {2} speed is zero ...", entity->SpineEntityName(),
                                  entity->SpineAnimDataID(), animID);
        speed = 1;
    }
    // Twice the speed halves the wait: 600 at speed 2 is due after 300. Fractions are cut off, so
    // 1000 at speed 3 gives 333.
    const auto due = [speed](uint32_t time) { return Engine::Truncate<uint32_t>(static_cast<float>(time) / speed); };
    if (row->eventTime) entity->InformAnimEventTime(due(row->eventTime));
    if (row->endTime) entity->InformAnimEndTime(due(row->endTime));
}

void SpineAnimManager::ChangeColor(ISpineAnimEntity* entity, Engine::Colour color, Engine::Colour black) {
    const auto renderer = entity ? entity->GetRenderer() : Engine::Ref<Engine::MeshRenderer>();
    if (!renderer) return;
    const auto block = entity->GetPropertyBlock();
    block->Set(Engine::Property::Color, color);
    block->Set(Engine::PropertyOf("_Black"), black);
    renderer->Material = block;
}
void SpineAnimManager::ResetColor(ISpineAnimEntity* entity) {
    ChangeColor(entity, {1, 1, 1, 1}, {0, 0, 0, 1});
}
void SpineAnimManager::DefaultColor(ISpineAnimEntity* entity) {
    if (entity) ChangeColor(entity, entity->DefaultColor(), entity->DefaultBlack());
}

}  // namespace Varnok
