#pragma once

#include "engine/Core/Task.h"
#include "engine/UI/Graphic.h"
#include "game/Framework/Actors/tComponent.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Startup/StartupSteps.h"

namespace Varnok {

// Starts the game: it runs the tree content/Trees/InitGameAI.xml, whose actions are those of AI::DriverAI.
class Initializer : public StartupDriver {
public:
    void Start() override;
};

// The health notice. Its words fade in while the game loads, on a ground that hides what comes until then, and it fades
// out when that is done.
class WaitJianKangZongGaoClose : public Engine::Component {
public:
    static Engine::Ref<WaitJianKangZongGaoClose> Instance() { return ms_Instance.Lock(); }
    void Awake() override;
    void Fade(float alpha, Engine::Action<> finished);

private:
    Engine::Ref<Engine::CanvasGroup> Words();

    static inline Engine::Weak<WaitJianKangZongGaoClose> ms_Instance;
};

}  // namespace Varnok

namespace AI {

// The steps of the start-up, as actions of a tree. Initialize and the two of the health notice go on until they finish
// their node themselves.
class DriverAI : public Logic::tComponent {
public:
    using Board = Engine::Ref<Trellisk::Blackboard>;
    using Event = std::shared_ptr<NiceData>;
    using Node = Engine::Ref<Trellisk::BehaviourTree::NewAINode>;

    void Initialize(Board, Event, Node node);
    void InitNet(Board, Event, Node);
    void InitGame(Board, Event, Node);
    void WaitShowJianKang(Board, Event, Node node);
    void JianKangShowFinish(Board, Event, Node node);
    void OnInitGameFinish(Board, Event, Node);
    void AllInitFinish(Board, Event, Node);

    Engine::Ref<Engine::Component> Host;  // what the services load on

private:
    static Engine::SceneObject& Driver();
};

}  // namespace AI
