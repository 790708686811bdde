/*
 * Writes shader values into materials; no frame is counted here. SetShared puts a value straight
 * into the entity's material, while Change lets its caller fill the property block and then hands
 * that block to the renderer. A pause is a speed of 0 with the earlier speed left in the entity's
 * care, so PauseAnim has to come before ResumeAnim.
 */
#include "game/World/Animation/SequenceFrameManager.h"

namespace Varnok {
namespace {

namespace Property = Engine::Property;

// The name is looked up at the first call and its number kept for later ones.
Engine::PropertyId Speed() {
    static const Engine::PropertyId id = Engine::PropertyOf("_Speed");
    return id;
}

template <class T>
void SetShared(ISequenceFrameEntity* entity, Engine::PropertyId id, T value) {
    if (const auto material = entity ? entity->GetMaterial() : Engine::Ref<Engine::Material>())
        material->Set(id, value);
}

// Changes the values of the one renderer.
template <class F>
void Change(ISequenceFrameEntity* entity, F&& change) {
    const auto renderer = entity ? entity->GetRenderer() : Engine::Ref<Engine::MeshRenderer>();
    if (!renderer) return;
    const auto block = entity->GetPropertyBlock();
    change(*block);
    renderer->Material = block;
}

}  // namespace

void SequenceFrameManager::PauseAnim(ISequenceFrameEntity* entity) {
    const auto material = entity ? entity->GetMaterial() : Engine::Ref<Engine::Material>();
    if (!material) return;
    // The speed is read before the next line overwrites it: at 12 the entity is given 12 and the
    // material then gets 0.
    entity->PauseAnim(material->Float(Speed()));
    material->Set(Speed(), 0.0f);
}
void SequenceFrameManager::ResumeAnim(ISequenceFrameEntity* entity) {
    if (entity && entity->GetMaterial()) SetShared(entity, Speed(), entity->ResumeAnim());
}
void SequenceFrameManager::ChangeAnim(ISequenceFrameEntity* entity, int32_t animID) {
    SetShared(entity, Property::Row, static_cast<float>(std::clamp(animID, 1, 50)));
}
void SequenceFrameManager::ChangeSpeed(ISequenceFrameEntity* entity, float speed) {
    // A speed of 0 becomes 1 here, so this can't stop an animation; PauseAnim writes its 0 past
    // this limit.
    SetShared(entity, Speed(), std::clamp(speed, 1.0f, 100.0f));
}
void SequenceFrameManager::ChangeImage(ISequenceFrameEntity* entity, const Engine::Ref<const Engine::Picture>& texture,
                                       int32_t horizontalAmount, int32_t verticalAmount) {
    if (!texture) return;
    Change(entity, [&](Engine::Material& block) {
        block.Set(Property::MainTex, texture);
        // An amount of 0 or less counts as one column, and below as one row.
        block.Set(Property::Horizontal, static_cast<float>(std::max(horizontalAmount, 1)));
        block.Set(Property::Vertical, static_cast<float>(std::max(verticalAmount, 1)));
    });
}
void SequenceFrameManager::ChangeColor(ISequenceFrameEntity* entity, Engine::Colour color) {
    Change(entity, [&](Engine::Material& block) { block.Set(Property::Color, color); });
}
void SequenceFrameManager::DefaultColor(ISequenceFrameEntity* entity) {
    if (entity) ChangeColor(entity, entity->DefaultColor());
}

}  // namespace Varnok
