#pragma once
// In reserve: for scene objects with a skeleton.

#include "engine/Animation/SkeletonPlayer.h"
#include "engine/App/MeshRenderer.h"
#include "engine/Core/Task.h"

namespace Varnok {

// An object with a skeleton whose animations stand in the table SpineAnimData. It keeps the numbers of its animations,
// its speed in a pause, and who waits for a moment of an animation; SpineAnimManager does the rest.
class ISpineAnimEntity {
public:
    using Callback = Engine::Action<>;

    virtual ~ISpineAnimEntity() = default;
    virtual std::string SpineEntityName() const = 0;
    virtual int32_t SpineAnimDataID() const = 0;
    virtual void ChangeSpineAnimData(int32_t dataID) = 0;
    virtual Engine::Colour DefaultColor() const = 0;
    virtual Engine::Colour DefaultBlack() const = 0;
    virtual void PauseAnim(float speed) = 0;  // keeps the speed until ResumeAnim gives it back
    virtual float ResumeAnim() = 0;
    virtual void SetAnimFacing(bool left) = 0;

    virtual void SetCurrentAnimID(int32_t animID) = 0;
    virtual int32_t GetCurrentAnimID() const = 0;
    virtual void SetPreviousAnimID(int32_t animID) = 0;
    virtual int32_t GetPreviousAnimID() const = 0;

    // Called when the times below have passed.
    virtual void AddAnimEventCallback(Callback callback) = 0;
    virtual void AddAnimEndedCallback(Callback callback) = 0;
    virtual void RemoveAnimEventCallback() = 0;
    virtual void RemoveAnimEndedCallback() = 0;
    virtual void InformAnimEventTime(uint32_t eventTime) = 0;  // ms from now
    virtual void InformAnimEndTime(uint32_t endTime) = 0;

    // Either may be missing.
    virtual Engine::SkeletonPlayer* GetAnimation() const = 0;
    virtual Engine::Ref<Engine::MeshRenderer> GetRenderer() const = 0;
    virtual Engine::Ref<Engine::Material> GetPropertyBlock() const = 0;  // the renderer's own values
};

// Without an entity, or without its skeleton, nothing happens. Main thread only.
class SpineAnimManager {
public:
    static void PauseAnim(ISpineAnimEntity* entity);
    static void ResumeAnim(ISpineAnimEntity* entity);
    static void ChangeAnim(ISpineAnimEntity* entity, int32_t animID);  // goes on with the current one
    // Starts the animation, also the current one, and calls back at its event and at its end.
    static void InformAnim(ISpineAnimEntity* entity, int32_t animID, const ISpineAnimEntity::Callback& callEvent = {},
                           const ISpineAnimEntity::Callback& ended = {});
    static void RevertAnim(ISpineAnimEntity* entity);  // back to the one before
    static void ChangeSpeed(ISpineAnimEntity* entity, float speed);
    static void ChangeColor(ISpineAnimEntity* entity, Engine::Colour color, Engine::Colour black);
    static void ResetColor(ISpineAnimEntity* entity);
    static void DefaultColor(ISpineAnimEntity* entity);
};

}  // namespace Varnok
