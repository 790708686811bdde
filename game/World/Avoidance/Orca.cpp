/*
 * Writes a pass's results straight back to its agents. Results and locked agents share their
 * order, and the old values go into Unproject with the flat ones.
 */
#include "game/World/Avoidance/Orca.h"

namespace Varnok {

void OrcaApply::Apply(Unemployed&) {
    const auto& agents = TryGetFirstInCompound<EntityAgentProvider>(true)->GetLockedAgents();
    const auto& results = TryGetFirstInCompound<EntityOrcaLines>(true)->GetResults();
    for (size_t i = 0; i < agents.size(); ++i) {
        agents[i]->position = Unproject(m_Plane, results[i].position, agents[i]->position);
        agents[i]->velocity = Unproject(m_Plane, results[i].velocity, agents[i]->velocity);
    }
}

}  // namespace Varnok
