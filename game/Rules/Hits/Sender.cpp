/*
 * Builds the bodies and pictures that skills send out, and works out where they go. A Sender reads
 * its owner's place and attributes once, when it is made; each later Send uses the members as they
 * are then, through Make. Trail, LookLeft and Sing add picture, direction and sound to a body that
 * exists already. Along, Fan and Ring are plain geometry, while Aim asks the world about units.
 */
#include "game/Rules/Hits/Sender.h"

#include "game/Basics/Timers/TimerManager.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Support/AISystem.h"
#include "game/World/Audio/AudioControllers.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {

using Engine::Query, Engine::Vector2, Engine::Vector3;
using VK_Base::SummonManager;
using Manager = Varnok::EntityCommonManager;

// --- Bodies

Sender::Sender(const SkillBaseData& skill, Entity owner)
    : Owner(owner), Data(skill), Against(SkillUtils::GetTargetCamp(owner)), Effect(skill.effectId) {
    // False when the owner has no position, which is what the bool operator reports; test it
    // before sending.
    m_stands = Manager::QueryPosition(owner, At);
    PushFrom = At;
    Manager::QueryComponent(owner, Attributes);
    // Has to follow the query above, which fills the attributes.
    Scale = Attributes.ballistiSckillsScale;
}

Entity Sender::Make(Vector3 place) const {
    const Entity body = MakePicture(Effect, place);
    // Without a body there is nothing to carry damage data or a hit list.
    if (body.IsNull()) return body;
    auto& commands = Manager::CmdBuffer();
    // This overload names the body itself as the effect, so a tag on the body that keeps pushes
    // unscaled is looked for there.
    SkillUtils::AddSkillDamageData(commands, body, Attributes, Data, Owner, Against, PushFrom);
    commands.AddBuffer<AttackedTargetBuffer>(body);
    return body;
}
Entity Sender::MakePicture(int32_t effect, Vector3 place) const {
    return SummonManager::CreateEffectEntity(effect, place, false, Scale, false);
}

void Sender::Trail(int32_t picture, Entity body, Vector3 place, Vector3 offset, int32_t stays) {
    const auto pool = Varnok::EffectPoolManager::DefaultPool();
    if (!pool || body.IsNull()) return;
    // The callback holds copies of its arguments, so it doesn't depend on this call still being
    // active.
    pool->Borrow(picture, [=](const auto& trail) {
        trail->SetPosition(place);
        // A picture without this component stays where it was put.
        if (const auto follower = trail->template GetComponent<FollowTargetEntity>())
            follower->InitReset(body, offset, stays);
    });
}

void Sender::LookLeft(Entity body) {
    Manager::AddTag<Varnok::IgnoreDirectionTag>(body);
    Manager::AddComponent(body,
                          Varnok::Direction2DComponent{.currentDirection = Varnok::AnimUnitManager::Direction::Left,
                                                       .lastDirection = Varnok::AnimUnitManager::Direction::Right,
                                                       .interval = 0.1f});
}

void Sender::Sing(int32_t sound, float delay, Entity body) {
    if (sound < 1) return;
    const auto sing = [sound, body] {
        // With a delay, the body may have ended before the timer fires; then no loop is started
        // that would have no owner to end it.
        if (!Manager::ExistEntity(body)) return;
        Varnok::AudioManager::SoundPlayLoop(sound, [body](const Engine::Ref<Varnok::LoopAudioController>& voice) {
            voice->lifeTimeByOwner = true;
            voice->owner = body;
        });
    };
    // The timer takes whole milliseconds: 0.25 becomes 250. Delays up to 0.01 seconds play at
    // once.
    if (delay > 0.01f)
        Varnok::TimerManager::AddFrameTimer(Engine::Truncate<uint32_t>(delay * 1000), sing);
    else
        sing();
}

// --- Where to

Vector3 Along(Vector3 way) {
    // Height is dropped before the length is taken, so (3, 4, 12) gives (0.6, 0.8, 0) and not a
    // shorter way.
    return Vector3(Unit(Vector2(way)), 0);
}

std::vector<Vector3> Fan(Vector3 way, int32_t sides, float angle) {
    std::vector<Vector3> ways = {way};
    // Goes outwards in pairs, against the clock first: 2 sides at 15 degrees give 0, 15, -15, 30,
    // -30. With no sides, only the way itself is left.
    for (int32_t i = 1; i <= sides; ++i)
        for (const float side : {1.f, -1.f}) {
            const float turn = glm::radians(side * angle * static_cast<float>(i));
            const float sine = std::sin(turn), cosine = std::cos(turn);
            // A turn about z: length and height stay as they were. Turning (1, 0, 0) by 90 degrees
            // gives (0, 1, 0).
            ways.emplace_back(way.x * cosine - way.y * sine, way.x * sine + way.y * cosine, way.z);
        }
    return ways;
}

std::vector<RingPlace> Ring(Vector3 centre, float radius, int32_t amount) {
    std::vector<RingPlace> ring;
    // The maximum keeps an amount of 0 from dividing by zero; the loop then adds nothing and the
    // ring is empty.
    const float step = 360 / static_cast<float>(std::max(amount, 1));
    for (int32_t i = 1; i <= amount; ++i) {
        // For 4 places with radius 2 the angles are 90, 180, 270 and 360, so the first lies at (0,
        // 2) from the centre. The last angle is 360, not 0.
        const float angle = step * static_cast<float>(i), turn = glm::radians(angle);
        ring.push_back({centre + radius * Vector3(std::cos(turn), std::sin(turn), 0), angle});
    }
    return ring;
}

Entity Aim::OrHero(Entity target, Entity attacker) {
    // An existing target is kept whoever attacks; the hero is only a substitute for one that is
    // missing or gone.
    if (Manager::ExistEntity(target)) return target;
    return Manager::HasTag<Varnok::MonsterTag>(attacker) ? Varnok::PlayerSelfDatabase::entity : Entity();
}

std::optional<Vector3> Aim::At(Entity unit) {
    Vector3 place;
    return Manager::QueryPosition(unit, place) ? std::optional(place) : std::nullopt;
}

// Existence is checked before the query is matched. Whatever fails either test counts as the other
// side, so for a unit that is gone FriendsOf gives the enemy query and EnemiesOf the friend query.
static bool IsFriend(Entity unit) {
    return Manager::ExistEntity(unit)
           && Varnok::EntityWorldManager::World().Matches(AI::AISystem::m_FriendLocalTransformQuery, unit);
}
const Query& Aim::FriendsOf(Entity unit) {
    return IsFriend(unit) ? AI::AISystem::m_FriendLocalTransformQuery : AI::AISystem::m_EnemyLocalTransformQuery;
}
const Query& Aim::EnemiesOf(Entity unit) {
    return IsFriend(unit) ? AI::AISystem::m_EnemyLocalTransformQuery : AI::AISystem::m_FriendLocalTransformQuery;
}

}  // namespace VK_Battle
