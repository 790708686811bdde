/*
 * Keeps the kinds of artifact, the one that the player holds, and the light around its target.
 * Acquire looks up the kind and hands over to ArtifactUIManager; the flight then calls Hold and
 * ChooseTarget or ChoosePosition, and the Usage event leads to UsageAcquire, which sends the
 * behaviour, triggers it here and resets. The state is static, so there is one held artifact and
 * one light at a time. The light is not part of Reset and can fade out after the artifact is used.
 */
#include "game/Fishery/Behaviours/Artifacts.h"

#include "engine/App/SpriteRenderer.h"
#include "engine/Core/Time.h"
#include "game/Fishery/Behaviours/ArtifactUI.h"
#include "game/World/Effects/EffectSync.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(ArtifactDataManager, Engine::Component);

// --- The kinds

void ArtifactDataManager::Awake() {
    // The first component to bring a type keeps it. Each entry stores its component, so OnDestroy
    // takes away only what that component really added and not the entry that a duplicate ran
    // into.
    for (const ArtifactData& data : m_Artifacts)
        if (!ms_Datas.emplace(data.type, std::pair(this, data)).second)
            LogManager::FormatError("Duplicate artifact type: {0}", data.type);
}
void ArtifactDataManager::OnDestroy() {
    std::erase_if(ms_Datas, [this](const auto& entry) { return entry.second.first == this; });
}
// The pointer leads into the map and is good until the component that brought the kind is
// destroyed. A flight keeps its own copy of the data.
const ArtifactData* ArtifactDataManager::GetArtifactData(ArtifactType type) {
    const auto found = ms_Datas.find(type);
    if (found != ms_Datas.end()) return &found->second.second;
    LogManager::FormatError("ArtifactDataManager get a nonexistent artifact data! type={0}", type);
    return nullptr;
}

// --- The light

namespace {

struct {
    const ArtifactData* Kind = nullptr;
    double FadesFrom = 0;  // real time; 0 while it stays
    Vector3 Centre;
} s_light;

}  // namespace

// Works out the light for this moment. With fadeTime 2 and a fade from 10, the alpha at 10.5 is
// multiplied by 0.75, and at 12 the light is dropped. A fadeTime of 0 drops it at once, before the
// division below could be reached.
ArtifactManager::Light ArtifactManager::Highlight() {
    const ArtifactData* kind = s_light.Kind;
    if (!kind) return {};
    const double faded = s_light.FadesFrom > 0 ? Engine::Time::Real() - s_light.FadesFrom : 0;
    if (s_light.FadesFrom > 0 && faded >= kind->fadeTime) {
        s_light.Kind = nullptr;
        return {};
    }
    // Size is a full extent, so a sphere gets its diameter: chooseRadius 3 gives 6 on each axis. A
    // cube takes chooseRange as it is.
    Light light{kind->rangeMode, s_light.Centre,
                kind->rangeMode == ArtifactRangeMode::Cube ? kind->chooseRange : Vector3(2 * kind->chooseRadius),
                kind->chooseColor};
    if (faded > 0) light.Colour.a *= 1 - static_cast<float>(faded) / kind->fadeTime;
    return light;
}

// Writing 0 to FadesFrom also cancels a fade that is still running from the artifact before. An
// unknown type leaves Kind null, which means no light.
void ArtifactManager::HighlightBegin() {
    if (IsHeld()) s_light = {ArtifactDataManager::GetArtifactData(ms_MainParameter.type), 0, ms_Target.position};
}
void ArtifactManager::HighlightEnd() {
    s_light.FadesFrom = Engine::Time::Real();
}

// Lies where the light is.
class ArtifactHighlight final : public Engine::Component {
public:
    // Without a light the default has alpha 0, which switches the sprite off.
    void LateUpdate() override {
        const auto light = ArtifactManager::Highlight();
        const auto sprite = Object().GetComponent<Engine::SpriteRenderer>();
        if (!sprite) return;
        sprite->SetEnabled(light.Colour.a > 0);
        sprite->Colour = light.Colour;
        Object().SetPosition(light.Centre);
        Object().SetLocalScale(light.Size);
    }
};
ENGINE_REGISTER(ArtifactHighlight, Engine::Component);

// --- The one that is held

void ArtifactManager::Initialize() {
    ArtifactUIManager::Initialize();
    Reset();
    EventDispatcher::AddEventListener(Events::ArtifactEvent::Usage, &ArtifactManager::UsageAcquire);
}
void ArtifactManager::Exit() {
    EventDispatcher::RemoveEventListener(Events::ArtifactEvent::Usage, &ArtifactManager::UsageAcquire);
    s_light = {};
    ArtifactUIManager::Exit();
}

void ArtifactManager::Reset() {
    // Needs ms_MainChooseTarget, so it must run before that is cleared.
    HideCurrentTargetEffect();
    ms_MainAcquire = false;
    ms_MainChooseTarget = {};
    ms_Target = {-1, {}};
}

void ArtifactManager::Acquire(const ArtifactParameter& parameter) {
    if (const ArtifactData* data = ArtifactDataManager::GetArtifactData(parameter.type))
        ArtifactUIManager::ShowUI(parameter, *data);
}
void ArtifactManager::Hold(const ArtifactParameter& parameter) {
    ms_MainParameter = parameter;
    ms_MainAcquire = true;
}

void ArtifactManager::HideCurrentTargetEffect() {
    if (!ms_MainChooseTarget.IsNull()) EffectSyncManager::HideEffect(ms_MainChooseTarget);
}

// Choosing the same fish again moves the aim and the light to its new position but does not
// restart its effect. For another fish, the old effect is hidden before the target is replaced.
void ArtifactManager::ChooseTarget(Engine::Entity entity, Vector3 position) {
    if (!IsHeld() || entity.IsNull()) return;
    ms_Target.position = s_light.Centre = position;
    if (entity == ms_MainChooseTarget) return;
    HideCurrentTargetEffect();
    ms_MainChooseTarget = entity;
    EntityCommonManager::QueryUniqueID(entity, ms_Target.uniqueID);
    const ArtifactData* data = ArtifactDataManager::GetArtifactData(ms_MainParameter.type);
    if (data && !data->chooseEffect.empty())
        EffectSyncManager::ShowEffect(data->chooseEffect, entity, Engine::Time::Real() + data->goTime);
}

// For a place without a fish: the unique ID -1 stands for no entity.
void ArtifactManager::ChoosePosition(Vector3 position) {
    if (!IsHeld()) return;
    HideCurrentTargetEffect();
    ms_MainChooseTarget = {};
    ms_Target = {-1, position};
}

// Turns the choice into a special behaviour. With a duration of 8 at server time 120 it ends at
// 128; without a row for the behaviour, the artifact's own serverTime is used. The message and the
// local event carry the same ID, target and end. Reset runs even if the kind is unknown, so the
// artifact is never held on.
void ArtifactManager::UsageAcquire() {
    if (!IsHeld()) return;
    if (const ArtifactData* data = ArtifactDataManager::GetArtifactData(ms_MainParameter.type)) {
        float end = ms_MainParameter.serverTime;
        if (const SpecialBehavior* row = SpecialBehaviorManager::Instance().GetData(data->behaviorID))
            end = row->duration + SynchronizationTimeManager::GetServerTime();
        NetworkMessageManager::SendSpecialBehavior(data->behaviorID, ms_MainParameter.verifyID, ms_Target, end);
        EventDispatcher::TriggerEvent(FisheryEvents::TriggerSpecial, data->behaviorID,
                                      SpecialParameter{.tag = ms_MainParameter.tag,
                                                       .uniqueID = ms_MainParameter.verifyID,
                                                       .serverTime = end,
                                                       .targetData = ms_Target,
                                                       .summonData = {-1, -1, -1}});
    }
    Reset();
}

}  // namespace Varnok
