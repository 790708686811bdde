#pragma once

#include <functional>
#include <mutex>

#include "engine/Ecs/World.h"
#include "game/DuveDez/Varnok/Fishery/FisheryEvents.h"
#include "game/DuveDez/VK_Battle/Life/DieComponents.h"

namespace Varnok {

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

    // --- At once. Those of a show come also while fish are ignored.
    static void CreateFish(const FishElement& element);
    static void CreatePerformFish(const FishElement& element);
    static void AddToolFish(const FishData& fishData, const LineData& lineData);

    // --- Bosses, as scene objects
    using BossCreated = std::function<void(const Engine::Ref<Engine::SceneObject>& boss)>;
    static void CreateBossObj(int32_t uniqueID, const BossParameter& parameter, const BossCreated& created);
    static void CreateAwaitBoss(int32_t classifyID, Engine::Vector3 position);  // "BossEvent.BossAwait"

    static bool IsFish(Engine::Entity entity);
    static const Engine::Query& FishDesc();  // all that live
    static int32_t GetFishCount() { return ms_FishCount; }
    static void AccumulationFishCount(int32_t count) { ms_FishCount += count; }
    static void DecreaseFishCount(int32_t count) { ms_FishCount = std::max(ms_FishCount - count, 0); }

    // They die; the argument comes back with the event of their death.
    static void RemoveFish(int32_t uniqueID, const DieEventExtraArg& arg = {}) { RemoveFish(std::vector{uniqueID}, arg); }
    static void RemoveFish(const std::vector<int32_t>& uniqueIDs, const DieEventExtraArg& arg = {});
    // They are gone without dying.
    static void ClearAllFish();
    static void ClearFish();  // those that swim alone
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

}  // namespace Varnok
