#pragma once

#include "game/Framework/Flows/FlowNodes.h"

namespace AI {

// The root of a flow: runs its start node, and lives, until somebody posts the stop event, which stops every flow that
// listens to it. A flow that has been stopped doesn't start again. The operations of the trigger bus are known by this
// name too.
class AIRootNode : public ConcurrentNode, public TriggerBus {
public:
    explicit AIRootNode(std::string info, const std::string& stopEventName = "STOP_ALL");
    void SetStartNode(const Node& node) { SetRightNode(node); }
    Node GetNextNode() const override { return mRightNode; }
    void Reset() override;  // the start node only

protected:
    void OnNodeReturn(const Node& node) override;
};

}  // namespace AI
