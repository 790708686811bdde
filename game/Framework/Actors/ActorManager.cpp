/*
 * Creates actors, keeps them under their identity and ends them. A factory makes the object, its
 * mID is completed, and Enter puts it into mActorList, calls Awake, and leaves Init and Start to a
 * timer. The identity comes from the caller or, in the coroutines, from a server. Since the map
 * key is computed from mID, the identity has to be final before Enter and must not change while
 * the actor is listed.
 */
#include "game/Framework/Actors/ActorManager.h"

#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"

namespace Logic {

std::unique_ptr<ActorManager> ActorManager::Instance;

Engine::Ref<Actor> ActorFactory::CreateActor() {
    const Engine::Ref<Actor> actor = NewActor();
    actor->mFactory = this;
    actor->mID = UnitID(GetActorType(), 0);
    return actor;
}

ActorManager::ActorManager() : mCommonFactory(Engine::Make<DefineActorFactory<CommonActor>>(0)) {
    // This factory doesn't go through RegisterActor, so its manager is set here. Actor::GetMgr
    // reaches the manager through the factory.
    mCommonFactory->mManager = this;
}

ActorManager::~ActorManager() {
    Clear();
    LOG::log("ActorManager 单例被释放");
}

void ActorManager::Clear() {
    // ActorList returns a copy, which is needed because each call erases from mActorList.
    for (const auto& actor : ActorList()) ImmediatelyDestoryActor(actor);
    mActorList.clear();
}

void ActorManager::Enter(const Engine::Ref<Actor>& actor) {
    mActorList[actor->mID.value()] = actor;
    actor->Awake();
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
        // The old actor ends in a later step, but Enter gives its map entry to the new one right
        // away. When the old one is then destroyed, the comparison in ImmediatelyDestoryActor
        // leaves the new entry alone.
        LOG::logWarn("Already exist actor : " + id.dump());
        DestoryActor(old);
    }
    Enter(actor);
    return actor;
}

void ActorManager::RegisterActor(const Engine::Ref<ActorFactory>& factory) {
    const int32_t type = factory->GetActorType();
    if (mActorFactoryList.contains(type)) LOG::logWarn("Already exist actor factory : " + std::to_string(type));
    factory->mManager = this;
    mActorFactoryList[type] = factory;
}

Engine::Ref<Actor> ActorManager::CreateActor(int32_t type, uint64_t id) {
    const auto factory = mActorFactoryList.find(type);
    if (factory == mActorFactoryList.end()) {
        LOG::logError("No exist actor factory : " + std::to_string(type));
        return {};
    }
    const Engine::Ref<Actor> actor = factory->second->CreateActor();
    // The overload with one argument passes the whole unit id, and the cast keeps its lower 32
    // bits: 0x0000000500000007 becomes 7.
    actor->mID.id = static_cast<int32_t>(id);
    if (FindActor(actor->mID.value())) LOG::logWarn("Already exist actor : " + actor->mID.dump());
    Enter(actor);
    return actor;
}

Engine::Task<UnitID> ActorManager::RequestNewActorID(int32_t actorType) {
    const auto request = std::make_shared<BasePacket>("CS_RequestNewIDActor", uint8_t(70));
    request->Set("mActorType", actorType);
    const auto answer = Requests::Send(request, Net, 10000);
    const std::shared_ptr<NiceData> reply = co_await answer;
    if (!reply) {
        LOG::log("Request fail, response null");
        co_return UnitID();
    }
    BasePacket response("SC_ResponseNewIDActor");
    response.Full(*reply);
    if (const int32_t error = response.Get<int32_t>("mError")) {
        LOG::logError("Create new id fail : " + std::to_string(error));
        co_return UnitID();
    }
    co_return UnitID(response.Get<uint64_t>("mActorID"));
}

// The actor is taken by value so that the coroutine holds it during the wait; the callers pass a
// temporary, which a reference wouldn't keep.
Engine::Task<Engine::Ref<Actor>> ActorManager::EnterWithNewID(Engine::Ref<Actor> actor, int32_t type) {
    const auto request = RequestNewActorID(type);
    const UnitID id = co_await request;
    // An id of another type than the requested one is refused, and the actor isn't entered.
    if (id.type != type) {
        LOG::log("Request new actor id fail");
        co_return Engine::Ref<Actor>();
    }
    actor->mID = id;
    if (FindActor(id.value())) LOG::logWarn("Already exist actor : " + id.dump());
    Enter(actor);
    co_return actor;
}

Engine::Task<Engine::Ref<Actor>> ActorManager::CreateNewIDActor(int32_t type) {
    const auto factory = mActorFactoryList.find(type);
    // Without a factory no id is requested from the server.
    if (factory != mActorFactoryList.end()) return EnterWithNewID(factory->second->CreateActor(), type);
    LOG::logError("No exist actor factory : " + std::to_string(type));
    return Engine::Task<Engine::Ref<Actor>>::From(Engine::Ref<Actor>());
}

Engine::Task<Engine::Ref<Actor>> ActorManager::CreateNewIDCommonActor(int32_t type) {
    return EnterWithNewID(mCommonFactory->CreateActor(), type);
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
            // Goes through Instance instead of this, because the manager may be gone when the
            // timer fires.
            if (Instance) Instance->ImmediatelyDestoryActor(actor);
        },
        true);
}

void ActorManager::ImmediatelyDestoryActor(const Engine::Ref<Actor>& actor) {
    if (!actor.Get()) return;
    // The argument may refer to the map entry that is erased below, so a reference is kept until
    // the end.
    const Engine::Ref<Actor> keep = actor;
    keep->End();
    // Looked up after End, since an OnDestroy may have changed the map. The entry goes only if it
    // still holds this very actor.
    const auto entry = mActorList.find(keep->mID.value());
    if (entry != mActorList.end() && entry->second == keep) mActorList.erase(entry);
}

bool ActorManager::RemoveActor(const Engine::Ref<Actor>& actor) {
    // Erases by the current mID, so call this before the actor gets its new identity, and
    // AppendActor after that.
    return mActorList.erase(actor->mID.value()) > 0;
}

bool ActorManager::AppendActor(const Engine::Ref<Actor>& actor) {
    if (mActorList.try_emplace(actor->mID.value(), actor).second) return true;
    LOG::logError("添加 Actor " + actor->mID.dump() + " 失败 : 已经存在 " + actor->mID.dump());
    return false;
}

}  // namespace Logic
