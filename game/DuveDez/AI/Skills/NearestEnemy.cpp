/*
 * Finds the nearest unit of the other side for those who ask, and answers them asynchronously.
 * Search marks the asker with a tag and files a completion in s_waiting; the system's next update
 * writes the target into TargetComponent, removes the tag and posts Found, which settles what is
 * filed for that unit. True means that the search has run: with no candidates, target.entity keeps
 * what it held.
 */
#include "game/DuveDez/AI/Skills/NearestEnemy.h"

#include <limits>
#include <unordered_map>

#include "engine/Ecs/Transforms.h"
#include "engine/Jobs/Jobs.h"
#include "game/BaseHot/Timers/AITimer.h"
#include "game/DuveDez/Varnok/Collision/Influence.h"
#include "game/DuveDez/Varnok/Damage/HealthComponents.h"
#include "game/DuveDez/Varnok/Effects/ShaderProperties.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"
#include "game/DuveDez/Varnok/Entities/UnitTags.h"
#include "game/DuveDez/Varnok/Presentation/Globle.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/Varnok/World/RemovalTags.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"

namespace AI {

using namespace Varnok;
using Engine::Entity;
using Manager = EntityCommonManager;

namespace {

using Waiting = std::unordered_map<Entity, std::vector<Engine::Completion<bool>>>;
// A list for each unit, as several searches can be pending for it; one pass answers them together.
Waiting s_waiting;

void Found(Entity unit) {
    // The entry is taken out before anything is settled, so an answer that leads to a new Search
    // of the same unit fills a fresh list.
    const auto waiting = s_waiting.extract(unit);
    if (waiting.empty()) return;
    for (const auto& answer : waiting.mapped()) answer.Settle(true);
}

}  // namespace

Engine::Task<bool> NearestEnemy::Search(Entity unit) {
    InfluenceComponent side;
    Manager::QueryComponent(unit, side);
    // Friend is tested first, so a unit with both flags looks for monsters. One with neither gets
    // false at once and is not filed.
    if (side.Contains(InfluenceFlag::Friend))
        Manager::AddTag<FindNearestMonsterTag>(unit);
    else if (side.Contains(InfluenceFlag::Opponent))
        Manager::AddTag<FindNearestFriendTag>(unit);
    else
        return Engine::Task<bool>::From(false);
    const Engine::Completion<bool> answer;
    s_waiting[unit].push_back(answer);
    // Ends the wait of an asker that the system doesn't serve, such as one that gets HPZeroTag
    // after asking.
    AITIME::AITimer::WaitSecond(2000, [answer] { answer.Settle(false); });
    return answer.Wait();
}

void NearestEnemy::ClearAllWaitAITask() {
    // Swapped out first, so searches started by these answers don't change the map during the
    // loop.
    const Waiting waiting = std::exchange(s_waiting, {});
    for (const auto& [unit, answers] : waiting)
        for (const auto& answer : answers) answer.Settle(false);
}

// Gives a target to all who ask for one.
class FindNearestEnemySystem final : public Engine::System {
    const Engine::Query m_asking =
        Engine::All<TargetComponent, Engine::LocalTransform>().None<RemoveTag, VK_Battle::HPZeroTag, GhostTag>();
    const Engine::Query m_units =
        Engine::All<Engine::LocalTransform, HealthComponent, VK_Battle::AttributeDataComponent>()
            .None<RemoveTag, VK_Battle::HPZeroTag, GhostTag, VK_Battle::InvisibleTag>();
    // Derived from m_asking, which must be declared before them, since members are initialised in
    // that order. The same holds for the queries below.
    const Engine::Query m_forMonsters = m_asking.All<FindNearestMonsterTag>(),
                        m_forFriends = m_asking.All<FindNearestFriendTag>();
    const Engine::Query m_friends = m_units.Any<FriendTag, FriendMonsterTag>();
    // A unit with FriendMonsterTag counts among m_friends and is left out here, even if it still
    // has OpponentTag.
    const Engine::Query m_enemies = m_units.All<OpponentTag>().None<FriendMonsterTag>();
    const Engine::Query m_walkingEnemies = m_enemies.None<StaticMonsterTag>();

    struct Candidate {
        Entity Unit;
        Engine::Vector3 Place;
    };
    // Refilled by each Serve that has askers. The parallel walk only reads it, so its jobs can
    // share it without a lock.
    std::vector<Candidate> m_candidates;

    template <class Tag>
    void Serve(Engine::World& world, const Engine::Query& asking, const Engine::Query& candidates) {
        if (world.IsEmpty(asking)) return;
        m_candidates.clear();
        world.Each(candidates, [&](Entity unit, const Engine::LocalTransform& place) {
            m_candidates.push_back({unit, place.Position});
        });
        // Tags and colours can't be changed in the middle of the parallel walk, so they are
        // recorded here and played back later.
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(asking, [&](Entity unit, TargetComponent& target, const Engine::LocalTransform& place) {
            float nearest = std::numeric_limits<float>::infinity();
            for (const Candidate& candidate : m_candidates) {
                const Engine::Vector3 way = candidate.Place - place.Position;
                // Squares order the same way as distances and need no root: ways of (3, 4, 0) and
                // (6, 0, 0) give 25 and 36, so the first wins.
                const float distance = glm::dot(way, way);
                // On a tie the earlier candidate stays.
                if (distance >= nearest) continue;
                nearest = distance;
                target.entity = candidate.Unit;
            }
            commands.Remove<Tag>(unit);
            if (const auto* changed = world.Find<FriendMonsterTag>(unit))  // who has changed sides is seen as such
                commands.Set(unit, AFPropertyColorComponent{changed->color});
            // s_waiting has no lock, so the job doesn't touch it and posts the call instead.
            Engine::Jobs::Post([unit] { Found(unit); });
        });
    }

public:
    void Update(Engine::World& world) override {
        const bool walking = Globle::GetGolbleParam().mbExcludeStaticMonster;
        Serve<FindNearestMonsterTag>(world, m_forMonsters, walking ? m_walkingEnemies : m_enemies);
        Serve<FindNearestFriendTag>(world, m_forFriends, m_friends);
    }
    void Destroy(Engine::World&) override { NearestEnemy::ClearAllWaitAITask(); }
};
VARNOK_SYSTEM(FindNearestEnemySystem);

}  // namespace AI
