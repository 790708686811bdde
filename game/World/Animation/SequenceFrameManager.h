#pragma once
// In reserve: for scene objects that show a sheet of frames.

#include "engine/App/MeshRenderer.h"

namespace Varnok {

// An object that shows a sheet of frames: a row is an animation.
class ISequenceFrameEntity {
public:
    virtual ~ISequenceFrameEntity() = default;
    virtual std::string SequenceEntityName() const = 0;
    virtual Engine::Colour DefaultColor() const = 0;
    virtual Engine::Ref<Engine::Material> GetMaterial() const = 0;  // shared with others
    virtual Engine::Ref<Engine::MeshRenderer> GetRenderer() const = 0;
    // The renderer's own values, on top of the shared material: Material::Above.
    virtual Engine::Ref<Engine::Material> GetPropertyBlock() const = 0;
    virtual void PauseAnim(float speed) = 0;  // keeps the speed until ResumeAnim gives it back
    virtual float ResumeAnim() = 0;
};

// Row, speed and pauses hold for all that share the material; picture and colour for the one object. What an entity
// lacks isn't changed. Main thread only.
class SequenceFrameManager {
public:
    static void PauseAnim(ISequenceFrameEntity* entity);
    static void ResumeAnim(ISequenceFrameEntity* entity);
    static void ChangeAnim(ISequenceFrameEntity* entity, int32_t animID);  // from 1 to 50
    static void ChangeSpeed(ISequenceFrameEntity* entity, float speed);    // from 1 to 100
    static void ChangeImage(ISequenceFrameEntity* entity, const Engine::Ref<const Engine::Picture>& texture,
                            int32_t horizontalAmount, int32_t verticalAmount);
    static void ChangeColor(ISequenceFrameEntity* entity, Engine::Colour color);
    static void ResetColor(ISequenceFrameEntity* entity) { ChangeColor(entity, {1, 1, 1, 1}); }
    static void DefaultColor(ISequenceFrameEntity* entity);
};

}  // namespace Varnok
