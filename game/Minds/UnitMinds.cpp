/*
 * Creates, halts, restarts and ends the minds of units. Each MindList enters itself in a common
 * register when it is constructed and from then on holds the actors it made. When the world is
 * left, ClearAllAI runs the managers' own calls, then empties the registered lists, and
 * DestroyActors takes the remaining actors with such data.
 */
#include "game/Minds/UnitMinds.h"

#include "engine/Core/Random.h"
#include "engine/Scene/SceneObject.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/WorldEvents.h"

namespace AI {

using Engine::Format;
using Manager = Varnok::EntityCommonManager;

// Statics inside functions, because lists and calls are entered by initialisers of other files,
// whose order isn't fixed. The pointers are never taken out, so a list has to last as long as the
// program.
static auto& Lists() {
    static std::vector<MindList*> lists;
    return lists;
}
static auto& Forgets() {
    static std::vector<void (*)()> calls;
    return calls;
}

static Engine::Ref<Skill::BaseAIData> DataOf(const Engine::Ref<Logic::Actor>& actor) {
    return actor ? actor->AIData().As<Skill::BaseAIData>() : Engine::Ref<Skill::BaseAIData>();
}

MindList::MindList(const char* kind) : m_kind(kind) {
    Lists().push_back(this);
}

MindList::Actor MindList::Create(const Engine::Ref<Data>& mind, const Plan& plan, UnitID id) {
    // The tree is loaded before there is an actor, so a failure here leaves nothing to undo. The
    // error is logged even when the second tree then serves.
    auto tree = ActorAIComponent::LoadAI(plan.Tree);
    if (!tree) {
        LOG::logError(Format("{0} {1} {2} AI创建失败, 可能不存在 : {3}", m_kind, plan.Row, plan.Title, plan.Tree));
        if (!plan.Instead.empty()) tree = ActorAIComponent::LoadAI(plan.Instead);
        if (!tree) return {};
    }
    const Actor actor = AIManager::CreateActor(mind, id);
    const std::string info = Format("[{0}:{1}] {2}", actor->id(), actor->type(), plan.Name);
    const auto thinking = ActorAIComponent::RunAI(actor, tree, mind, {}, info);
    if (!thinking) {
        Logic::ActorManager::Instance->ImmediatelyDestoryActor(actor);
        return {};
    }
    mind->mBlackboard = thinking->mBlackboard;
    mind->mBlackboard->SetDataValue("EXT_INFO", info);
    Add(actor);
    return actor;
}

// Off the list first, so that nothing set off by StopAI finds the actor there. The actor goes
// last, since the data is reached through it.
void MindList::Clear(const Actor& actor) {
    if (!actor) return;
    Remove(actor);
    if (const auto mind = DataOf(actor)) mind->StopAI();
    Logic::ActorManager::Instance->ImmediatelyDestoryActor(actor);
}

// Newest first. Each round looks at the list afresh, so it may change while a mind ends.
void MindList::ClearAll() {
    while (!m_actors.empty()) {
        const Actor last = m_actors.back();
        m_actors.pop_back();
        Clear(last);
    }
}

void MindList::Pause(Data& mind, bool restart) {
    const Engine::Entity unit = mind.mOwnerEntity;
    if (!Manager::ExistEntity(unit) || Manager::HasTag<Varnok::GhostTag>(unit)
        || Manager::HasTag<Varnok::RemoveTag>(unit) || !mind.mBlackboard || !mind.mBlackboard->mAIComponent)
        return;
    // The skill is stopped before the tree that started it.
    if (const auto skill = mind.mCurrentUseSkill) {
        skill->mAIComponent->Stop();
        skill->Clear();
    }
    const auto tree = mind.mBlackboard->mAIComponent;
    tree->Stop();
    if (restart) tree->Restart();
}

void MindList::StopAll() const {
    ++m_stops;
    const auto actors = m_actors;  // some may end while others stop
    for (const Actor& actor : actors)
        if (const auto mind = DataOf(actor)) Pause(*mind, false);
}

// Each timer remembers the count of stops. If this refresh makes it 5 and another stop makes it 6
// before a timer fires, that timer finds 5 and does nothing, so a mind isn't started again after a
// later StopAll. An actor cleared in the meantime is passed over too.
void MindList::RefreshAll() const {
    constexpr float Interval = 0.15f;
    StopAll();
    for (const Actor& actor : m_actors)
        AITIME::AITimer::ExWaitSecond(Engine::SharedRandom().Float(0, Interval), [this, actor, stop = m_stops] {
            const auto mind = DataOf(actor);
            if (mind && stop == m_stops && std::ranges::count(m_actors, actor)) Pause(*mind, true);
        });
}

// At once and without the random delay, as it concerns a single unit. A unit without a mind is
// left alone.
void MindList::Refresh(Entity unit) {
    if (const auto mind = AIManager::FindAIData(unit, false)) Pause(*mind, true);
}

// The answer is there so that a static initialiser can make the call.
bool UnitMinds::OnClear(void (*forget)()) {
    Forgets().push_back(forget);
    return true;
}

// Skills that end take back what they did to units, which must be there still.
[[maybe_unused]] static const bool s_ends = [] {
    Varnok::WorldEvents::Leaving().Add(&UnitMinds::ClearAllAI);
    Varnok::WorldEvents::Leaving().Add(&UnitMinds::DestroyActors);
    return true;
}();

void UnitMinds::ClearAllAI() {
    for (const auto forget : Forgets()) Engine::Guarded("the end of minds", forget);
    for (MindList* list : Lists()) Engine::Guarded("the end of minds", [list] { list->ClearAll(); });
}

// Actors that carry other data, or none, stay.
void UnitMinds::DestroyActors() {
    if (!Logic::ActorManager::Instance) return;
    for (const auto& actor : Logic::ActorManager::Instance->ActorList())
        if (DataOf(actor)) Logic::ActorManager::Instance->ImmediatelyDestoryActor(actor);
}

}  // namespace AI
