// In reserve: for scenes with systems of their own; OtherSystemGroup has none yet.

#include "engine/Scene/SceneObject.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

// Brings the systems of a group along, as long as its scene is there; nothing else switches them on.
class SystemGroupController : public Engine::Component {
public:
    void Start() override {
        if (EntityWorldManager::Exists()) SystemGroups::Attach(m_Group);
    }
    void OnDestroy() override {
        if (EntityWorldManager::Exists()) SystemGroups::Detach(m_Group);
    }

protected:
    explicit SystemGroupController(std::string_view group) : m_Group(group) {}

private:
    const std::string_view m_Group;
};

class OtherGroupController final : public SystemGroupController {
public:
    OtherGroupController() : SystemGroupController("OtherSystemGroup") {}
};
ENGINE_REGISTER(OtherGroupController, Engine::Component);

}  // namespace Varnok
