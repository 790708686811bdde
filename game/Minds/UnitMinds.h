#pragma once

#include "game/Minds/Skills/BaseAIData.h"

namespace AI {

// The minds of one kind of units, in the order in which they were made. Each manager holds one:
//     static MindList s_minds("英灵");
// which ends with the battle. Main thread only.
class MindList {
public:
    using Entity = Engine::Entity;
    using Actor = Engine::Ref<Logic::Actor>;
    using Data = Skill::BaseAIData;

    explicit MindList(const char* kind);  // as the log calls them
    MindList(const MindList&) = delete;

    struct Plan {
        int32_t Row = 0;  // of the unit's table
        std::string Title, Name;
        std::string Tree, Instead = {};  // the second one when the first is missing
    };
    // Lets a unit think. The actor has the phases of skills, and the tree begins in the next frame: until then the
    // caller adds the actions. Null when there is no tree; nothing stays of the attempt.
    Actor Create(const Engine::Ref<Data>& mind, const Plan& plan) { return Create(mind, plan, mind->ActorID()); }
    Actor Create(const Engine::Ref<Data>& mind, const Plan& plan, UnitID id);

    // Ends a mind, with what its skills are doing.
    void Clear(const Actor& actor);
    void ClearAll();
    // For those who keep a mind for another unit.
    void Add(const Actor& actor) { m_actors.push_back(actor); }
    void Remove(const Actor& actor) { std::erase(m_actors, actor); }

    // Each living unit drops what it is doing; after a refresh it begins anew. They do so one after the other: all look
    // around at the same intervals, and the side that is a moment ahead would strike first in every clash.
    void StopAll() const;
    void RefreshAll() const;
    static void Refresh(Entity unit);

    const std::vector<Actor>& Actors() const { return m_actors; }

private:
    static void Pause(Data& mind, bool restart);
    const char* const m_kind;
    std::vector<Actor> m_actors;
    mutable uint32_t m_stops = 0;  // a later one ends a refresh that is under way
};

// What battles ask of the minds of all units.
struct UnitMinds {
    static void ClearAllAI();     // the managers' OnClear first
    static void DestroyActors();  // those of units that no manager knows

    // What else a manager has to forget. Each says it once, from its own .cpp file.
    static bool OnClear(void (*forget)());
};

}  // namespace AI
