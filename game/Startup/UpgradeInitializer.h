#pragma once

#include "engine/Scene/Component.h"

namespace Varnok {

// On the driver of the first scene, it updates the game before that starts: docs/updates.md. It shows the progress, and
// gives way to the GameInitializer.
class UpgradeInitializer : public Engine::Component {
public:
    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    void FirstFinished();
    void UpgradeFinished();
    static void PackFinished(const std::string& packPath);
};

}  // namespace Varnok
