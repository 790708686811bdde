#pragma once

#include "game/World/Avoidance/EntityOrca.h"

namespace Varnok {

// Gives agents their new places, and touches nothing else.
class OrcaApply final : public Processor<Unemployed> {
public:
    explicit OrcaApply(const AxisPair& plane) : m_Plane(plane) {}

private:
    void Prepare(Unemployed&, float) override {}
    void Apply(Unemployed& job) override;

    const AxisPair& m_Plane;
};

// A crowd outside of the battle world: its agents have no units that they move.
class Orca final : public OrcaChain {
public:
    Orca() { Add(m_OrcaApply); }
    ~Orca() override { DisposeAll(); }

private:
    OrcaApply m_OrcaApply{Plane};
};

}  // namespace Varnok
