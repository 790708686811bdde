#pragma once

#include "engine/Scene/Component.h"

// Drives the actor framework: nothing of it runs before this component exists. It sits on the root object "MainRoot",
// whose child "AI" holds the behaviour-tree templates and whose child "RunAI" those that run, and survives scene loads.
class MainRoot : public Engine::Component {
public:
    void Awake() override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;
    void OnApplicationQuit() override;
    void OnDestroy() override;

private:
    bool mbUpdate = false;  // the first frame has been driven
};
