/*
 * Runs the systems of one world once per Update, from a list kept sorted by group position and
 * then rank. Attach inserts systems into that list and Detach takes them out, both telling them
 * apart by the address of their factory. While Update walks the list, m_updating turns away
 * Attach, Detach and a nested Update, since a change to the vector would invalidate the loop.
 */
#include "engine/Ecs/Systems.h"

#include "engine/Core/Log.h"
#include "engine/Core/Timing.h"

namespace Engine {

Systems::Systems(World& world, std::vector<std::string> groups) : m_world(world), m_groups(std::move(groups)) {}

Systems::~Systems() {
    for (Member& member : m_members) Guarded("destroying a system", [&] { member.Object->Destroy(m_world); });
}

System* Systems::Find(std::unique_ptr<System> (*factory)()) const {
    for (const Member& member : m_members)
        if (member.Row.Factory == factory) return member.Object.get();
    return nullptr;
}

void Systems::Attach(std::span<const SystemRow> rows) {
    if (!ENGINE_EXPECT(!m_updating)) return;
    for (const SystemRow& row : rows) {
        if (Find(row.Factory)) continue;
        const auto group = std::find(m_groups.begin(), m_groups.end(), row.Group);
        if (!ENGINE_EXPECT(group != m_groups.end())) continue;
        // upper_bound lands behind members with an equal pair, which keeps the order of the table.
        // With members at (0, 1), (0, 3) and (1, 0), a new (0, 1) goes second.
        const auto place = std::upper_bound(
            m_members.begin(), m_members.end(), std::pair(group - m_groups.begin(), row.Rank),
            [](const auto& wanted, const Member& member) { return wanted < std::pair(member.Group, member.Row.Rank); });
        System& system = *m_members.insert(place, {row.Factory(), row, group - m_groups.begin()})->Object;
        Guarded("creating a system", [&] { system.Create(m_world); });
    }
}

void Systems::Detach(std::span<const SystemRow> rows) {
    if (!ENGINE_EXPECT(!m_updating)) return;
    for (const SystemRow& row : rows) {
        const auto member = std::find_if(m_members.begin(), m_members.end(),
                                         [&](const Member& candidate) { return candidate.Row.Factory == row.Factory; });
        if (member == m_members.end()) continue;
        // Leaves the list before Destroy runs, so Find no longer returns it by then; the object is
        // freed at the end of this round.
        const std::unique_ptr<System> system = std::move(member->Object);
        m_members.erase(member);
        Guarded("destroying a system", [&] { system->Destroy(m_world); });
    }
}

void Systems::Update(float delta, int fixedSteps) {
    if (!ENGINE_EXPECT(!m_updating)) return;
    m_updating = true;
    m_world.BeginFrame(delta, fixedSteps);
    for (const Member& member : m_members) {
        const std::vector<Query>& required = member.Object->m_required;
        // A system that required nothing has an empty list and isn't skipped. The test comes right
        // before its turn, so it sees what earlier systems changed.
        if (std::any_of(required.begin(), required.end(), [&](const Query& query) { return m_world.IsEmpty(query); }))
            continue;
        try {
            const std::string name = Timing::IsOn ? Detail::TypeName(member.Row.Function) : std::string();
            const Timing::Span span(name);
            member.Object->Update(m_world);
        } catch (...) {
            Log::Exception(Detail::TypeName(member.Row.Function));
        }
    }
    m_updating = false;
}

}  // namespace Engine
