/*
 * Attaches ToolSystemGroup by name, since switching by class doesn't reach it.
 */
#include "game/World/Simulation/ToolManager.h"

#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

ENGINE_REGISTER(ToolInitializer, Engine::Component);

void ToolInitializer::Start() {
    SystemGroups::Attach("ToolSystemGroup");
}

}  // namespace Varnok
