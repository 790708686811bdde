/*
 * Makes actors through factories registered by type and keeps them in a map under their id. A new
 * actor is entered and woken at once, while Init and Start follow from a timer. DestoryActor also
 * waits for a timer; ImmediatelyDestoryActor ends the actor and takes it out on the spot.
 * RemoveActor and AppendActor change only the map and call nothing on the actor.
 */
#include "game/BaseHot/Actors/ActorManager.h"

#include "game/BaseHot/LOG.h"
#include "game/BaseHot/Timers/Timer.h"

namespace Logic {

std::unique_ptr<ActorManager> ActorManager::Instance;

Engine::Ref<Actor> ActorFactory::CreateActor() {
    const Engine::Ref<Actor> actor = NewActor();
    actor->mFactory = this;
    // The number is only a placeholder: the caller must fill in the id before Enter, which files
    // the actor under it.
    actor->mID = UnitID(GetActorType(), 0);
    return actor;
}

ActorManager::ActorManager() : mCommonFactory(Engine::Make<DefineActorFactory<CommonActor>>(0)) {
    // This factory never goes through RegisterActor, so its manager is set here.
    mCommonFactory->mManager = this;
}

ActorManager::~ActorManager() {
    Clear();
    LOG::log("ActorManager 单例被释放");
}

void ActorManager::Clear() {
    // Runs over a copy, because each call erases from the map.
    for (const auto& actor : ActorList()) ImmediatelyDestoryActor(actor);
    // Takes out what the End calls may have added meanwhile.
    mActorList.clear();
}

void ActorManager::Enter(const Engine::Ref<Actor>& actor) {
    // Entered before Awake, so that the actor can already be found by its id there.
    mActorList[actor->mID.value()] = actor;
    actor->Awake();
    // The timer leaves the caller time to set up the actor it gets back before Init and Start run.
    AI::Timer::WaitSecond(0, [actor] {
        if (!actor) return;
        actor->Init();
        actor->Start();
    });
}

Engine::Ref<Actor> ActorManager::CreateCommonActor(UnitID id) {
    const Engine::Ref<Actor> actor = mCommonFactory->CreateActor();
    actor->mID = id;
    if (const auto old = FindActor(id.value())) {
        LOG::logWarn("Already exist actor : " + id.dump());
        // Carried out later, when Enter has already put the new actor under this id.
        DestoryActor(old);
    }
    Enter(actor);
    return actor;
}

void ActorManager::RegisterActor(const Engine::Ref<ActorFactory>& factory) {
    const int32_t type = factory->GetActorType();
    if (mActorFactoryList.contains(type)) LOG::logWarn("Already exist actor factory : " + std::to_string(type));
    factory->mManager = this;
    // A second factory for a type replaces the first after the warning.
    mActorFactoryList[type] = factory;
}

Engine::Ref<Actor> ActorManager::CreateActor(int32_t type, uint64_t id) {
    const auto factory = mActorFactoryList.find(type);
    if (factory == mActorFactoryList.end()) {
        LOG::logError("No exist actor factory : " + std::to_string(type));
        return {};
    }
    const Engine::Ref<Actor> actor = factory->second->CreateActor();
    // Sets only the number; the type in the id comes from the factory.
    actor->mID.id = static_cast<int32_t>(id);
    if (FindActor(actor->mID.value())) LOG::logWarn("Already exist actor : " + actor->mID.dump());
    Enter(actor);
    return actor;
}

std::vector<Engine::Ref<Actor>> ActorManager::ActorList() const {
    std::vector<Engine::Ref<Actor>> all;
    all.reserve(mActorList.size());
    for (const auto& [id, actor] : mActorList) all.push_back(actor);
    return all;
}

Engine::Ref<Actor> ActorManager::FindActor(uint64_t unitID) const {
    const auto found = mActorList.find(unitID);
    return found == mActorList.end() ? Engine::Ref<Actor>() : found->second;
}

void ActorManager::DestoryActor(const Engine::Ref<Actor>& actor) {
    AI::Timer::WaitSecond(
        0,
        [actor] {
            // Goes through Instance, since the manager may be gone when the timer fires.
            if (Instance) Instance->ImmediatelyDestoryActor(actor);
        },
        true);
}

void ActorManager::ImmediatelyDestoryActor(const Engine::Ref<Actor>& actor) {
    if (!actor.Get()) return;
    // The argument may be the map's own entry, so a reference of our own keeps the actor alive
    // through End and the erasing.
    const Engine::Ref<Actor> keep = actor;
    keep->End();
    const auto entry = mActorList.find(keep->mID.value());
    // The id may belong to a successor by now, as after CreateCommonActor, and that one must stay.
    if (entry != mActorList.end() && entry->second == keep) mActorList.erase(entry);
}

bool ActorManager::RemoveActor(const Engine::Ref<Actor>& actor) {
    return mActorList.erase(actor->mID.value()) > 0;
}

bool ActorManager::AppendActor(const Engine::Ref<Actor>& actor) {
    // Unlike Enter, this leaves an actor already under the id in place.
    if (mActorList.try_emplace(actor->mID.value(), actor).second) return true;
    LOG::logError("添加 Actor " + actor->mID.dump() + " 失败 : 已经存在 " + actor->mID.dump());
    return false;
}

}  // namespace Logic
