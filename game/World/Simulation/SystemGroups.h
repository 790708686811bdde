#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Class.h"
#include "engine/Core/Enum.h"
#include "engine/Ecs/Systems.h"

// Which systems a battle has, when they are created and when they run: SystemGroups.cpp holds the one table. A system
// joins by its name there, in its own .cpp file:
//     VARNOK_SYSTEM(DamageSystem);
// An instance of a template has no such name of its own and is given one:
//     VARNOK_SYSTEM_AS("FireBallEffectSystem", HitEffectSystem<FireBallHits>);
namespace Varnok {

// Switches whole lists of systems on and off.
class SystemGroupManager {
public:
    ENGINE_NESTED_ENUM(Classify, int32_t, Unknown = 0, Core = 1, Lobby = 2, Battle = 3)

    static void Initialize() {}
    static void Exit();
    static void AddSystem(Classify classify);
    static void RemoveSystem(Classify classify);

    // The groups of a new world enter, those of an ending one leave.
    static void RegisterGroups();
    static void UnregisterGroups();
};

namespace SystemGroups {

// All groups, with the stages of the world between them, in the order of the frame.
std::vector<std::string> InFrameOrder();

// The systems that every world has, whatever is attached.
std::vector<Engine::SystemRow> Always();
// Those of a group that exist by now, in the order of their creation.
std::vector<Engine::SystemRow> RowsOf(std::string_view group);
// For groups that nothing switches on by itself, such as OtherSystemGroup.
void Attach(std::string_view group);
void Detach(std::string_view group);

void Register(Engine::SystemRow system, std::string name = {});
// Systems that registered but aren't in the table; there should be none.
std::vector<std::string> Unlisted();

}  // namespace SystemGroups
}  // namespace Varnok

#define VARNOK_SYSTEM(Type) VARNOK_SYSTEM_AS("", Type)
#define VARNOK_SYSTEM_AS(name, ...)                                         \
    [[maybe_unused]] static const bool ENGINE_JOIN(s_system, __COUNTER__) = \
        (::Varnok::SystemGroups::Register(::Engine::SystemRow::Of<__VA_ARGS__>(""), name), true)
