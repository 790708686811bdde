#pragma once

#include <map>
#include <unordered_map>

#include "game/Framework/Actors/ActorFactory.h"
#include "game/Framework/Packets/Packet.h"

namespace Logic {

// All actors, by identity. Main thread only.
class ActorManager {
public:
    static std::unique_ptr<ActorManager> Instance;  // MainRoot makes it and ends it
    ActorManager();
    ~ActorManager();
    void Clear();  // ends every actor

    // A plain actor. One that has this identity already makes room, and is destroyed.
    Engine::Ref<Actor> CreateCommonActor(UnitID id);
    Engine::Ref<Actor> CreateCommonActor(int32_t type, uint64_t id) { return CreateCommonActor(UnitID(type, id)); }
    // Through the factory of its type; null when there is none.
    void RegisterActor(const Engine::Ref<ActorFactory>& factory);
    Engine::Ref<Actor> CreateActor(int32_t type, uint64_t id);
    Engine::Ref<Actor> CreateActor(uint64_t unitID) { return CreateActor(UnitID(unitID).type, unitID); }

    // Under an identity that a server gives out; null when it gives none. With and without a factory for the type.
    Engine::Task<Engine::Ref<Actor>> CreateNewIDActor(int32_t type);
    Engine::Task<Engine::Ref<Actor>> CreateNewIDCommonActor(int32_t type);
    NetRef Net;  // to that server; the game has none

    std::vector<Engine::Ref<Actor>> ActorList() const;
    Engine::Ref<Actor> FindActor(uint64_t unitID) const;
    Engine::Ref<Actor> FindActor(int32_t type, uint64_t id) const { return FindActor(UnitID(type, id).value()); }

    // In the next frame, or now: OnDestroy of the actor and of its components, in this order.
    void DestoryActor(const Engine::Ref<Actor>& actor);
    void ImmediatelyDestoryActor(const Engine::Ref<Actor>& actor);

    // For those who keep actors to use them again under another identity: nothing is called on the actor.
    bool RemoveActor(const Engine::Ref<Actor>& actor);
    bool AppendActor(const Engine::Ref<Actor>& actor);  // false when the identity is taken

private:
    void Enter(const Engine::Ref<Actor>& actor);
    Engine::Task<UnitID> RequestNewActorID(int32_t actorType);
    Engine::Task<Engine::Ref<Actor>> EnterWithNewID(Engine::Ref<Actor> actor, int32_t type);

    std::unordered_map<uint64_t, Engine::Ref<Actor>> mActorList;
    std::map<int32_t, Engine::Ref<ActorFactory>> mActorFactoryList;
    const Engine::Ref<ActorFactory> mCommonFactory;
};

}  // namespace Logic
