#pragma once

#include <array>
#include <string>
#include <unordered_map>

#include "engine/Core/Enum.h"
#include "engine/Core/OrderedMap.h"
#include "game/Framework/Data/Lifetime.h"

namespace Varnok {

// What the last six attacks of the player have hit, what of it was reported, and what the server has made of that. For
// those who test the game: nothing is recorded before On.
class FisheryAttackInfoManager {
public:
    // What can attack, by the table that it comes from.
    ENGINE_NESTED_ENUM(InfoType, int32_t, Unkown = 0, AttackUnit, Item, Special, Boss, Buff)
    struct Element {
        int32_t id = -1;
        InfoType type = InfoType::Unkown;
        std::string name;
    };
    struct ServerInfo {
        int32_t count = 0, gold = 0;
    };
    // One attack. The number to verify it by tells it from others of its kind.
    struct ShowElement {
        InfoType type = InfoType::Unkown;
        int32_t id = -1, verifyID = -1, hitCount = 0, sendCount = 0;
        ServerInfo serverInfo;
        bool operator==(const ShowElement& other) const { return Suited(other.type, other.id, other.verifyID); }
        bool Suited(InfoType ofType, int32_t ofID, int32_t ofVerifyID) const {
            return type == ofType && id == ofID && verifyID == ofVerifyID;
        }
    };
    static constexpr int32_t showCount = 6;
    using Board = std::array<ShowElement, showCount>;

    static void Initialize();
    static void Exit();
    static void Reset();
    static void On();
    static void Off();

    // The first element of an id stays.
    static void AddElement(InfoType type, Element element);
    static const Element* FindElement(InfoType type, int32_t id) { return ms_Elements[type].Find(id); }

    // So many hits, or so many that were reported.
    static void ShowInfo(InfoType type, int32_t id, int32_t verifyID, int32_t count, bool hit);
    static void RefreshServerInfo(InfoType type, int32_t id, int32_t verifyID, ServerInfo serverInfo);

private:
    using Elements = std::unordered_map<InfoType, Engine::OrderedMap<int32_t, Element>>;
    static inline Elements& ms_Elements = PerSession();  // like the tables that fill it
};

}  // namespace Varnok
