/*
 * Attaches ToolSystemGroup when its component starts, which ToolDriver arranges after its services
 * are initialized.
 */
#include "game/DuveDez/Varnok/World/ToolManager.h"

#include "game/DuveDez/Varnok/World/SystemGroups.h"

namespace Varnok {

ENGINE_REGISTER(ToolInitializer, Engine::Component);

void ToolInitializer::Start() {
    SystemGroups::Attach("ToolSystemGroup");
}

}  // namespace Varnok
