#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Varnok {

// What the panels of the citadel show. Whoever keeps the player's city sets it; without one they stay empty.
class ICitadelData {
public:
    struct Player {
        int32_t uniqueID = -1, exp = 0, level = 0;
        std::string name;
    };
    struct Resource {
        int32_t id = -1, number = 0, limit = 0;
    };
    virtual ~ICitadelData() = default;
    virtual std::optional<Player> GetSelf() const = 0;
    virtual std::optional<Resource> GetResource(int32_t id) const = 0;
    virtual std::vector<Resource> LimitedResources() const = 0;

    static inline const ICitadelData* Current = nullptr;
};

}  // namespace Varnok
