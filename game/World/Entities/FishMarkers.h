#pragma once

#include "game/World/Simulation/Bakers.h"

// What the templates of the fishery mode say of their entities.
namespace Varnok {

struct BiteTargetTag {};     // biters hunt it
struct ChaseBiteTag {};      // chases one fish after the other
struct DevourBiteTag {};     // devours what is near
struct BoidTargetTag {};     // swarms swim to it
struct BossTargetTag {};     // bosses hunt it
struct CounterTargetTag {};  // strikes back
struct OtherCellTag {};      // swims with a swarm that isn't its own
struct PerformFishTag {};    // belongs to a show
struct SpecialTargetTag {};  // special attacks mean it
struct StateChangeTag {};    // is to change its state

class BiteTargetAuthoring : public Authoring {};
class BoidTargetAuthoring : public Authoring {};
class BossTargetAuthoring : public Authoring {};
class CounterTargetAuthoring : public Authoring {};
class OtherCellAuthoring : public Authoring {};
class PerformFishAuthoring : public Authoring {};
class SpecialTargetAuthoring : public Authoring {};
class StateChangeAuthoring : public Authoring {};

}  // namespace Varnok
