#pragma once

#include "engine/Scene/Component.h"

namespace Varnok {

// The tool mode: lines are read anew whenever they are asked for, so that edits show.
class ToolManager {
public:
    static void On() { ms_Enabled = true; }
    static void Off() { ms_Enabled = false; }
    static void Reset() { Off(); }
    static bool IsTool() { return ms_Enabled; }

private:
    static inline bool ms_Enabled = false;
};

// Switches it on in a tool scene.
class ToolInitializer : public Engine::Component {
public:
    void Awake() override { ToolManager::On(); }
    void Start() override;
};

}  // namespace Varnok
