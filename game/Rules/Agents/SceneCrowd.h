#pragma once
// In reserve: for scenes with a crowd beside the battle's (StateControllers.h, TargetCrowds.h).

#include "engine/Core/Time.h"
#include "game/Basics/Containers/SingletonBehaviour.h"
#include "game/World/Avoidance/OrcaCrowd.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/GamePause.h"

namespace Varnok {

// A crowd of its own that a scene holds, or that comes when somebody asks for it: T is the deriving class, Chain does
// the passes, and A is what its agents are. None of its obstacles concerns the battle.
template <class T, class Chain, class A>
class SceneCrowd : public SingletonBehaviour<T>, public OrcaCrowd {
public:
    // False for an id that is taken.
    bool RegisterAgent(const AgentParameter& parameter) {
        if (!Accepts() || Holds(parameter.uniqueID)) {
            LogManager::FormatError("{0} repeat to register agent: {1}", Engine::ShortName(typeid(T)),
                                    parameter.uniqueID);
            return false;
        }
        const auto agent = std::make_shared<A>();
        agent->arriveDist = parameter.arriveDist;
        Join(agent, parameter);
        Joined(*agent, parameter);
        return true;
    }
    std::shared_ptr<A> FindAgent(int32_t uniqueID) const {
        return std::static_pointer_cast<A>(OrcaCrowd::FindAgent(uniqueID));
    }

    void Awake() override {
        SetAxis(m_Axis);
        SingletonBehaviour<T>::Awake();
    }
    void Update() override {
        if (GetCount() == 0 || Rests()) return;
        CastRays();
        m_simulation.Schedule(Engine::Time::Delta());
        ForEach([this](EntityAgent& agent) { Tick(static_cast<A&>(agent)); });
    }
    void LateUpdate() override {
        if (GetCount() > 0) m_simulation.TryComplete();
    }
    void OnDestroy() override {
        Clear();
        SingletonBehaviour<T>::OnDestroy();
    }

    AxisPair m_Axis = AxisPair::XY;

protected:
    SceneCrowd() : OrcaCrowd(m_simulation) {}

    virtual bool Accepts() const { return true; }
    virtual void Joined(A& /*agent*/, const AgentParameter& /*parameter*/) {}
    virtual void Tick(A& agent) = 0;
    virtual bool Rests() const { return !EntityWorldManager::Initialized() || GamePause::Pause(); }

private:
    Chain m_simulation;
};

}  // namespace Varnok
