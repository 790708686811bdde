#pragma once

#include "engine/Scene/Component.h"

namespace Varnok {

// For a first scene that updates the game before it starts: shows the progress, and gives way to the GameInitializer.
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
