#pragma once

#include <cstdint>
#include <unordered_map>

#include "engine/Ecs/Systems.h"

// Units that charge up until they burst. Nothing in a battle uses it so far.
namespace Varnok {

struct EnergyTag {};
struct EnergyComponent {
    float radius = 0;
};

class ElementEnergyManager {
public:
    class EnergyElement {
    public:
        explicit EnergyElement(int32_t uniqueID) : m_UniqueID(uniqueID) {}
        // Tells of the charge, or of each burst when the limit is reached.
        void Charge(int32_t verifyID, int32_t currentEnergy, int32_t limitEnergy);

        int32_t m_UniqueID = -1, m_VerifyID = -1, m_Current = -1, m_Limit = -1;
    };

    // Listens to EnergyEvent.Charge.
    static void Initialize();
    static void Exit();
    static void Register(int32_t uniqueID) {
        if (uniqueID > 0) GetElement(uniqueID);
    }
    static void Unregister(int32_t uniqueID) { ms_Elements.erase(uniqueID); }
    static EnergyElement& GetElement(int32_t uniqueID) {  // made when it is missing
        return ms_Elements.try_emplace(uniqueID, uniqueID).first->second;
    }
    static void Charge(int32_t uniqueID, int32_t verifyID, int32_t currentEnergy, int32_t limitEnergy);

private:
    static inline std::unordered_map<int32_t, EnergyElement> ms_Elements;
};

// In no list; changes nothing.
class EnergySystem final : public Engine::System {};

}  // namespace Varnok
