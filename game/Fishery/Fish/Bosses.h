#pragma once

#include "engine/Animation/Animator.h"
#include "engine/Animation/TimelinePlayer.h"
#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/World/Animation/AnimDataStorer.h"
#include "game/World/Collision/AssistorOwners.h"
#include "game/World/Simulation/SyncObjects.h"

// Bosses. "BossEvent.BossBehavior" says that one belongs to a player now: it comes as a scene object, plays its film,
// and hunts for him as often as the film says. What it is to win is divided among these hunts.
namespace Varnok {

struct BossManager {
    static void Initialize();
    static void Exit();
    static void Awakening(const BossParameter& parameter);
};

// What the screens show of the living bosses.
class BossUIManager {
public:
    struct UIData {
        SeatTag tag;
        int32_t uniqueID = 0, classifyID = 0, verifyID = 0;
        int32_t expectAward = 0, averageAward = 0, awardCount = 0;
    };

    static void Exit();
    static void RegisterData(const UIData& data);
    static void UnregisterData(int32_t uniqueID);  // it can be found while this is told
    static bool ExistData(int32_t uniqueID);
    static bool FindData(int32_t uniqueID, UIData& data);
};
namespace FisheryEvents {
inline constexpr Event<BossUIManager::UIData> BossData{Events::BossEvent::RegisterData};
inline constexpr Event<BossUIManager::UIData> BossDataGone{Events::BossEvent::UnregisterData};
}  // namespace FisheryEvents

class BossElement : public CollisionAssistorIndexElementBase {
public:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    void RefreshParameter(const BossParameter& parameter);
    void BehaviorBegin();
    void BehaviorEnd();

    // For its film and its animations.
    void TriggerImpact(int32_t assistorID);
    void On() { m_Enabled = true; }
    void Off() { m_Enabled = false; }
    void AnimPlay(int32_t animID);
    void AnimReset();

    bool IsSelf() const { return m_Parameter.tag.IsSelf(); }
    const BossParameter& Parameter() const { return m_Parameter; }
    const BossBehaviorParameter& BehaviorParameter() const { return m_BParameter; }
    // The hunts that are still to come at that time of the film.
    int32_t CalculateAwardCount(float time) const;

    bool NeedSend() const override { return IsSelf() && m_Parameter.verifyID > 0; }
    void HandleHitEntity(const Entities& entities) override;
    void SendHit(const std::vector<int32_t>& uniqueIDs, const std::vector<int32_t>& expects) override;

    int32_t m_BossID = -1;
    int32_t m_VariantID = -1, m_VariantedID = -1;  // animations: while it changes, and when it has changed before
    Engine::Ref<AnimDataStorer> m_AnimStorer;
    Engine::Ref<Engine::TimelinePlayer> m_Director;
    std::string m_TimelineTrack = "SubTrack";  // whose signals are the hunts
    ENGINE_RECORD(BossElement, m_BossID, m_VariantID, m_VariantedID, m_AnimStorer, m_Director, m_TimelineTrack)

private:
    void Run();
    void VariantedBehavior();
    void AttackInfo(int32_t count, bool hit) const;

    bool m_Enabled = false;
    double m_EndTime = 0;
    BossBehaviorParameter m_BParameter;
    BossParameter m_Parameter;
};
class BossCommon final : public BossElement {};

// A boss that shows itself in its place before it comes.
class BossAwaitElement : public Engine::Component, public IBossAwait {
public:
    void AwaitEnter() override;
    void AwaitExit() override;
    Engine::Ref<Engine::SceneObject> GetGameObject() override { return &Object(); }
    void TriggerVariant(float currentTime, float totalTime) override;
    bool IsWaiting() const { return m_Waiting; }

    void Awake() override;
    void Update() override;
    void OnDestroy() override {
        if (m_Waiting) AwaitExit();
    }

    bool m_TLRealTime = true;
    Engine::Ref<Engine::TimelinePlayer> m_Director;
    Engine::Ref<Engine::Animator> m_Animator;
    std::string m_WaitAnim;
    std::string m_SyncName = "LinkBoss";
    ENGINE_RECORD(BossAwaitElement, m_TLRealTime, m_Director, m_Animator, m_WaitAnim, m_SyncName)

protected:
    void TriggerAnim(const std::string& name) const;
    virtual void EnterImpl() {}
    virtual void UpdateImpl() {}

private:
    bool m_Waiting = false;
};

// Most have nothing of their own. The others go to a place, and may turn or flicker there.
#define VARNOK_AWAITING(Base, Kind) \
    class Kind final : public Base {};
ENGINE_FOR_EACH(VARNOK_AWAITING, BossAwaitElement, BatfishAwait, BossCommonAwait, DjOctopusAwait, LavaBehemothAwait,
                LobsterManAwait, MachineSubmarineAwait, RiverMonsterAwait, SquidSharkAwait)
#undef VARNOK_AWAITING

class BombWhaleAwait final : public BossAwaitElement {
public:
    Engine::Vector3 m_RotSpeed, m_Location;  // degrees in a second
    ENGINE_RECORD_OF(BombWhaleAwait, BossAwaitElement, m_RotSpeed, m_Location)

protected:
    void EnterImpl() override { Object().SetPosition(m_Location); }
    void UpdateImpl() override;
};
class PolarMechaAwait : public BossAwaitElement {
public:
    Engine::Vector3 m_EulerAngles, m_Location;
    ENGINE_RECORD_OF(PolarMechaAwait, BossAwaitElement, m_EulerAngles, m_Location)

protected:
    void EnterImpl() override;
};
class GhostShipAwait final : public PolarMechaAwait {
public:
    float m_FlickerInterval = 5;
    std::string m_FlickerAnim;
    ENGINE_RECORD_OF(GhostShipAwait, PolarMechaAwait, m_FlickerInterval, m_FlickerAnim)

protected:
    void EnterImpl() override;
    void UpdateImpl() override;

private:
    TimeRegulator m_Regulator{-1.0f};
};

// Leaves a waiting boss in its place, and goes.
class AwaitBossSyncObj final : public Engine::Component {
public:
    void Awake() override;
    void Start() override;
};

}  // namespace Varnok
