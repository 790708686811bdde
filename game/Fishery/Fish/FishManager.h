#pragma once

#include <functional>
#include <mutex>

#include "engine/Ecs/World.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Rules/Life/DieComponents.h"

namespace Varnok {

class SyncObjAuthoring;

// All fish come through here, and whoever has to do with fish asks here:
//     FishManager::AddFish({.uniqueID = 7, .fishValue = 5, .fishData = {.classifyID = 102, .liveTime = 30, ...},
//                           .lineData = {.lineSpeed = 2, .lineName = "Reef"}});
//     if (FishManager::IsFish(entity)) ...
// Those that are announced wait in a queue: one fish and one swarm come in a frame, as soon as they are due. Everything
// but the queue is for the main thread.
class FishManager {
public:
    struct FishData {
        FishType fishType = FishType::Boid;
        FishBehaviorType behaviorType = FishBehaviorType::Default;
        int32_t classifyID = 0;  // its kind, and its prototype
        int32_t verifyID = 0;
        // In seconds: how long it is on its way, and how long it stays, both at the server's time `serverTime`.
        float currentTime = 0, liveTime = 0, serverTime = 0;

        bool IsValid() const { return classifyID > 0 && currentTime >= 0 && liveTime > 0; }
        std::string Text() const;
    };
    struct LineData {
        float lineSpeed = 0;
        std::string lineName;   // of the group; empty for none
        int32_t lineIndex = 0;  // in the group
        std::string Text() const;
    };
    struct FishElement {
        int32_t uniqueID = -1, fishValue = -1;
        FishData fishData;
        LineData lineData;

        bool IsValid() const { return uniqueID > 0 && fishData.IsValid(); }
        std::string Text() const;
    };
    // A swarm; each of its fish has an id and a value.
    struct BoidElement {
        float radius = 1;
        FishData fishData;
        LineData lineData;
        std::vector<int32_t> uniqueIDs, fishValues;

        int32_t Count() const { return static_cast<int32_t>(uniqueIDs.size()); }
        bool IsValid() const {
            return !uniqueIDs.empty() && uniqueIDs.size() == fishValues.size() && radius > 0 && fishData.IsValid();
        }
        std::string Text() const;
    };

    static void Initialize();
    static void Exit();
    static void Clear();
    static void ClearQueue();
    static void Tick();  // once in each frame of a match

    // --- From any thread
    static void AddFish(const FishElement& element);
    static void AddBoid(const BoidElement& element);

    // --- At once. Those of a show come also while fish are ignored.
    static void CreateFish(const FishElement& element);
    static void CreateBoid(const BoidElement& element);
    static void CreatePerformFish(const FishElement& element);
    static void CreatePerformBoid(const BoidElement& element);
    static void AddToolFish(const FishData& fishData, const LineData& lineData);
    static void AddToolBoid(int32_t count, float radius, const FishData& fishData, const LineData& lineData);
    // To look at: it follows a leader, and stays.
    static void CreateExhibitionBoid(int32_t classifyID, const LineData& line, int32_t count, float radius, bool loop);

    // --- Bosses, as scene objects
    using BossCreated = std::function<void(const Engine::Ref<Engine::SceneObject>& boss)>;
    static void CreateBossObj(int32_t uniqueID, const BossParameter& parameter, const BossCreated& created);
    static void CreateAwaitBoss(int32_t classifyID, Engine::Vector3 position);  // "BossEvent.BossAwait"

    // Makes an object ready to be converted into a fish. Its SyncObjAuthoring, or null when it has none.
    static Engine::Ref<SyncObjAuthoring> PreFishConvert(const Engine::Ref<Engine::SceneObject>& object,
                                                        int32_t uniqueID, const FishData& fish);

    // Fish that help a boss. He calls a part of them each time, in their order.
    struct TargetData {
        int32_t ClassifyID = 0;
        std::string LineName;
        float LineSpeed = 0;
        std::vector<int32_t> UniqueIDs;
    };
    struct TargetElement {
        int32_t OwnerID = 0;
        float ServerTime = 0;
        std::vector<TargetData> Targets;
        size_t Released = 0;  // of all their fish
    };
    static void AddTargetElement(const TargetElement& element);
    // "BehaviorEvent.BossBehaviorCooperate": one part of so many.
    static void CooperateBossBehavior(int32_t ownerID, int32_t divisor, float radius, float liveTime);
    static void CreateTargetBoid(const BoidElement& element);

    // A swarm that somebody sends at a target.
    struct EffectData {
        SeatTag tag;
        int32_t classifyID = 0, uniqueID = 0, verifyID = 0, count = 0;
        float radius = 0, liveTime = 0;
        Engine::Vector3 initialPos{}, targetPos{};
    };
    static void CreateEffectBoid(const EffectData& effect);

    static bool IsFish(Engine::Entity entity);
    static const Engine::Query& FishDesc();  // all that live
    static int32_t GetFishCount() { return ms_FishCount; }
    static void AccumulationFishCount(int32_t count) { ms_FishCount += count; }
    static void DecreaseFishCount(int32_t count) { ms_FishCount = std::max(ms_FishCount - count, 0); }

    // They die; the argument comes back with the event of their death.
    static void RemoveFish(int32_t uniqueID, const DieEventExtraArg& arg = {}) {
        RemoveFish(std::vector{uniqueID}, arg);
    }
    static void RemoveFish(const std::vector<int32_t>& uniqueIDs, const DieEventExtraArg& arg = {});
    // They are gone without dying.
    static void ClearAllFish();
    static void ClearFish();  // those that swim alone
    static void ClearBoid();  // swarms, with their leaders
    static void OutsideClearAllFish() { ClearAllFish(); }
    static void OutsideClearNoPerformFish();  // but for those of a show

    // While fish are ignored, no new ones come.
    static void IgnoreOn() { Ignore(true, "on"); }
    static void IgnoreOff() { Ignore(false, "off"); }
    static bool IsIgnoring() { return ms_Ignore; }

private:
    static void Ignore(bool ignore, const char* state);
    static inline bool ms_Ignore = false;
    static inline int32_t ms_FishCount = 0;
};

// Lets a swarm come to look at, for as long as its object exists.
class ExhibitionFishBoid final : public Engine::Component {
public:
    void Start() override;
    void OnDestroy() override;

    bool m_Loop = true;
    uint32_t m_ShowDelay = 1000;  // milliseconds
    int32_t m_ClassifyID = 0, m_Count = 10;
    float m_LineSpeed = 1, m_InitialRadius = 10;
    std::string m_LineName;
    ENGINE_RECORD(ExhibitionFishBoid, m_Loop, m_ShowDelay, m_ClassifyID, m_Count, m_LineSpeed, m_InitialRadius,
                  m_LineName)

private:
    void Show();
    uint32_t m_TimerID = 0;
};

}  // namespace Varnok
