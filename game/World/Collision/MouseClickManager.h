#pragma once

#include "game/World/Collision/CollisionQueries.h"

namespace Varnok {

// What lies under the player's finger, or under the on-screen rocker that aims in its place. Every call looks anew.
// Only the nearest thing counts, and only if it has a ClickTag.
class MouseClickManager {
public:
    struct ClickData {
        int32_t uniqueID = -1;
        Engine::Entity entity;             // null when nothing was picked
        Engine::Vector3 position, normal;  // of the hit, or the end of the ray

        static const ClickData Null;
        bool ExistTarget() const { return !entity.IsNull(); }
        bool operator==(const ClickData& other) const {
            return uniqueID == other.uniqueID && entity == other.entity && IsSamePlace(position, other.position)
                   && IsSamePlace(normal, other.normal);
        }
        int32_t GetHashCode() const;
    };

    static void Initialize() { RockerOff(); }
    static void Exit() {}

    static bool IsRocker() { return ms_Rocker; }
    static void RockerOn() { ms_Rocker = true; }
    static void RockerOff() { ms_Rocker = false; }
    static void UpdateRockerScreenPosition(Engine::Vector3 screenPos) { ms_ScreenPos = screenPos; }

    static void QueryData(ClickData& data);
    // False, without a pick, while nobody points: no finger is down or has just left, and the rocker rests.
    static bool GetClickData(ClickData& data);
    static bool GetClickScreenPosition(Engine::Vector3& screenPos);  // of the finger only

    // Keeps a pick for the one who asks next. It may have picked nothing and still be a click.
    static bool RecordClickData(Engine::Vector3& position);
    static bool LastClickData(ClickData& data);

private:
    static bool ms_Rocker;
    static Engine::Vector3 ms_ScreenPos;
    static ClickData ms_LastData;
};
inline const MouseClickManager::ClickData MouseClickManager::ClickData::Null;

}  // namespace Varnok
