/*
 * Finds the nearest unit of the other side for those who ask, and wakes the tasks that wait for
 * it. Ask puts a search tag on the unit; Search does the same and also files an Answer in two
 * static stores, one by unit and one by deadline. The system below serves the tagged units in
 * portions, writes their targets, takes the tags off and posts a job that settles the answers with
 * true. What is still open after its deadline is settled with false, and so is everything that
 * waits when the system is destroyed.
 */
#include "game/Minds/Skills/NearestEnemy.h"

#include <deque>
#include <limits>
#include <unordered_map>

#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Jobs/Jobs.h"
#include "game/World/Collision/Influence.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Presentation/Globle.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {

using namespace Varnok;
using Engine::Entity;
using Manager = EntityCommonManager;

namespace {

using Answer = Engine::Completion<bool>;
using Waiting = std::unordered_map<Entity, std::vector<Answer>>;
// A unit can have several answers here, one for each Search. The same Answer is also in
// s_patience, and whichever store comes first settles it.
Waiting s_waiting;
// When each gives up, the oldest first.
std::deque<std::pair<double, Answer>> s_patience;

// The entry is taken out before the answers are settled, so a waiter that searches again for the
// same unit starts a new entry and doesn't grow the one being walked.
void Found(Entity unit) {
    const auto waiting = s_waiting.extract(unit);
    if (waiting.empty()) return;
    for (const Answer& answer : waiting.mapped()) answer.Settle(true);
}

// The patience is the same for all, so the deadlines stand in order and the loop can stop at the
// first that isn't due. Answers settled earlier stay in the queue until their time and are then
// just dropped.
void GiveUp() {
    for (; !s_patience.empty() && s_patience.front().first <= Engine::Time::Game(); s_patience.pop_front())
        if (const Answer& late = s_patience.front().second; !late.IsSettled())
            Engine::Jobs::Post([late] { late.Settle(false); });
}

}  // namespace

// Friend is tested first, so a unit with both flags looks for monsters.
bool NearestEnemy::Ask(Entity unit) {
    InfluenceComponent side;
    Manager::QueryComponent(unit, side);
    if (side.Contains(InfluenceFlag::Friend))
        Manager::AddTag<FindNearestMonsterTag>(unit);
    else if (side.Contains(InfluenceFlag::Opponent))
        Manager::AddTag<FindNearestFriendTag>(unit);
    else
        return false;
    return true;
}

// Without a side the task is finished at once and nothing is stored. Otherwise a search begun at
// game time 10 gives up in the first update at 12 or later.
Engine::Task<bool> NearestEnemy::Search(Entity unit) {
    constexpr double Patience = 2;
    if (!Ask(unit)) return Engine::Task<bool>::From(false);
    const Answer answer;
    s_waiting[unit].push_back(answer);
    s_patience.emplace_back(Engine::Time::Game() + Patience, answer);
    return answer.Wait();
}

void NearestEnemy::ClearAllWaitAITask() {
    s_patience.clear();
    // The map is swapped out first, so a waiter that asks again while it is woken doesn't change
    // what is walked here.
    const Waiting waiting = std::exchange(s_waiting, {});
    for (const auto& [unit, answers] : waiting)
        for (const Answer& answer : answers) answer.Settle(false);
}

// Gives a target to all who ask for one.
class FindNearestEnemySystem final : public Engine::System {
    const Engine::Query m_asking =
        Engine::All<TargetComponent, Engine::LocalTransform>().None<RemoveTag, VK_Battle::HPZeroTag, GhostTag>();
    // An invisible unit can't be found, though it may itself ask.
    const Engine::Query m_units =
        Engine::All<Engine::LocalTransform, HealthComponent, VK_Battle::AttributeDataComponent>()
            .None<RemoveTag, VK_Battle::HPZeroTag, GhostTag, VK_Battle::InvisibleTag>();
    const Engine::Query m_forMonsters = m_asking.All<FindNearestMonsterTag>(),
                        m_forFriends = m_asking.All<FindNearestFriendTag>();
    // A monster that has come over counts as a friend here and is kept out of the enemies below,
    // even if it still has the OpponentTag.
    const Engine::Query m_friends = m_units.Any<FriendTag, FriendMonsterTag>();
    const Engine::Query m_enemies = m_units.All<OpponentTag>().None<FriendMonsterTag>();
    const Engine::Query m_walkingEnemies = m_enemies.None<StaticMonsterTag>();

    struct Candidate {
        Entity Unit;
        Engine::Vector3 Place;
    };
    // A field, so that its memory is used again by the next search.
    std::vector<Candidate> m_candidates;

    // Serves a part of those who ask, the next ones in the next frame: units that were made together would otherwise
    // think in the same frames for ever.
    template <class Tag>
    void Serve(Engine::World& world, const Engine::Query& asking, const Engine::Query& candidates, int32_t& next) {
        if (world.IsEmpty(asking)) return;
        std::vector<Entity> units = world.Entities(asking);
        // Up to 64 are served together, above that an eighth but at least 64: of 100 it is 64, of
        // 1000 it is 125.
        const size_t most = std::max<size_t>(64, units.size() / 8);
        if (units.size() > most) {
            // Goes on from the Index where the last portion ended; lower_bound needs the list
            // sorted by Index. With indices 0 to 99 and next at 64, it serves 64 to 99 and 0 to
            // 27, and next becomes 28. If no index is that high, it starts at the front again.
            std::ranges::rotate(units, std::ranges::lower_bound(units, next, {}, &Entity::Index));
            units.resize(most);
            next = units.back().Index + 1;
        }
        m_candidates.clear();
        world.Each(candidates, [&](Entity unit, const Engine::LocalTransform& place) {
            m_candidates.push_back({unit, place.Position});
        });
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        for (const Entity unit : units) {
            const Engine::Vector3 from = world.Get<Engine::LocalTransform>(unit).Position;
            float nearest = std::numeric_limits<float>::infinity();
            const Candidate* best = nullptr;
            for (const Candidate& candidate : m_candidates) {
                const Engine::Vector3 way = candidate.Place - from;
                // The squared distance gives the same order without a root.
                const float distance = glm::dot(way, way);
                if (distance >= nearest) continue;
                nearest = distance;
                best = &candidate;
            }
            // With no candidate the old target stays, but the tag still goes and the waiters are
            // still told that the search has ended.
            if (best) world.Get<TargetComponent>(unit).entity = best->Unit;
            commands.Remove<Tag>(unit);
            if (const auto* changed = world.Find<FriendMonsterTag>(unit))  // who has changed sides is seen as such
                commands.Set(unit, AFPropertyColorComponent{changed->color});
        }
        // The waiters run in a job after this pass, not in the middle of the search.
        Engine::Jobs::Post([units = std::move(units)] {
            for (const Entity unit : units) Found(unit);
        });
    }
    int32_t m_nextFriend = 0, m_nextEnemy = 0;

public:
    void Update(Engine::World& world) override {
        // Leaving out static monsters concerns only the search for monsters; the search for
        // friends has no such choice.
        const bool walking = Globle::GetGolbleParam().mbExcludeStaticMonster;
        Serve<FindNearestMonsterTag>(world, m_forMonsters, walking ? m_walkingEnemies : m_enemies, m_nextFriend);
        Serve<FindNearestFriendTag>(world, m_forFriends, m_friends, m_nextEnemy);
        // Comes last, so the answers for units served in this frame are posted before the late
        // ones.
        GiveUp();
    }
    void Destroy(Engine::World&) override { NearestEnemy::ClearAllWaitAITask(); }
};
VARNOK_SYSTEM(FindNearestEnemySystem);

}  // namespace AI
