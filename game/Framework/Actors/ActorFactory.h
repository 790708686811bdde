#pragma once

#include "game/Framework/Actors/Actor.h"

namespace Logic {

// Makes the actors of one type.
class ActorFactory : public Engine::Counted {
public:
    explicit ActorFactory(int32_t type) : mType(type) {}
    int32_t GetActorType() const { return mType; }
    // With this type, and not registered yet.
    Engine::Ref<Actor> CreateActor();

    ActorManager* mManager = nullptr;

protected:
    virtual Engine::Ref<Actor> NewActor() const = 0;

private:
    const int32_t mType;
};

template <class T>
class DefineActorFactory final : public ActorFactory {
public:
    using ActorFactory::ActorFactory;

protected:
    Engine::Ref<Actor> NewActor() const override { return Engine::Make<T>(); }
};

}  // namespace Logic
