/*
 * Turns a healing into a volley. FranceFlagAI listens for healings, plants a flag on the healed
 * unit and, shortly before the flag's time is up, fires a fan from it in the owner's name.
 * FranceFlagCDTag on the healed unit keeps it from getting another flag meanwhile;
 * FranceFlagCDSystem counts it down and takes it off. FranceFlagComponent marks the units that
 * carry the buffer, so that a side can be asked whether one of them still lives.
 */
#include "engine/Core/Random.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

// Healing becomes fire: a friend who is healed gets a flag, and shoots before it goes.
struct FranceFlagComponent {};  // who brings the flags
struct FranceFlagCDTag {        // who has had one, and gets no other for so long
    float cdTimer = 0;
};

namespace {

using namespace Skill;
using Engine::Vector2, Engine::Vector3;
using Varnok::FriendTag, Varnok::GhostTag, Varnok::MonsterTag, Varnok::RemoveTag, VK_Battle::HPZeroTag;
using Manager = Varnok::EntityCommonManager;

class FranceFlagCDSystem final : public Engine::System {
    // Units that are ghosts or about to be removed are left out, so for a ghost the rest stands
    // still.
    const Engine::Query m_waiting = Engine::All<FranceFlagCDTag>().None<RemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_waiting); }
    void Update(Engine::World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_waiting, [&](Entity unit, FranceFlagCDTag& rest) {
            // Tested before the time is taken off, so the tag goes one update after the timer has
            // run out: an interval of 1 at a delta of 0.5 ends on the third update. The removal is
            // queued, as the units are still being walked through.
            if (rest.cdTimer <= 0) commands.Remove<FranceFlagCDTag>(unit);
            rest.cdTimer -= world.Delta();
        });
    }
};
VARNOK_SYSTEM(FranceFlagCDSystem);

}  // namespace

class FranceFlagAI final : public AI::SkillAI::ReactingBuffer {
    const FranceFlagSkill& Row() const { return Config<FranceFlagSkill>(); }

    void InitStart(Entity owner) override {
        Manager::AddTagImmediate<FranceFlagComponent>(owner);
        Listen(VK_Battle::OnHealingToDamage, [=, this](const HealingToDamageData& healing) {
            // The cheap test comes first; a healing of 0 plants nothing.
            if (healing.healingValue > 0 && HasBearer(owner) && MayHave(owner, healing.entity))
                Plant(owner, healing.entity);
        });
    }
    void RemoveBuffer(Entity owner) override { Manager::RemoveTagImmediate<FranceFlagComponent>(owner); }

    // Somebody of its side who lives; not only the owner himself.
    static bool HasBearer(Entity owner) {
        static const Engine::Query Bearers = Engine::All<FranceFlagComponent>().None<RemoveTag, GhostTag, HPZeroTag>();
        static const Engine::Query Friends = Engine::Query(Bearers).All<FriendTag>(),
                                   Opponents = Engine::Query(Bearers).All<Varnok::OpponentTag>();
        const auto& world = Varnok::EntityWorldManager::World();
        // A friend needs a living bearer among the friends, a monster one among the opponents. The
        // owner may himself be dead, as long as another bearer lives. An owner with neither tag
        // passes.
        return !(Manager::HasTag<FriendTag>(owner) && world.IsEmpty(Friends))
               && !(Manager::HasTag<MonsterTag>(owner) && world.IsEmpty(Opponents));
    }
    static bool MayHave(Entity owner, Entity healed) {
        // Judged from the owner's side: for a monster the friends are the others, for anyone else
        // the monsters are. A healed unit with neither tag counts as its own.
        const bool isOther = Manager::HasTag<MonsterTag>(owner) ? Manager::HasTag<FriendTag>(healed)
                                                                : Manager::HasTag<MonsterTag>(healed);
        return !isOther && Manager::HasTag<VK_Battle::AttributeDataComponent>(healed)
               && !Manager::HasTag<FranceFlagCDTag>(healed);
    }

    void Plant(Entity owner, Entity healed) {
        const FranceFlagSkill& skill = Row();
        const auto place = Aim::At(healed);
        Sender by(*this, owner);
        // Leaves before the tag is set, so a healing that brought no flag doesn't use up the
        // unit's turn.
        if (!by || !place) return;
        by.Scale = 1;
        const Vector3 offset(skill.offset, 0);
        by.Show(skill.effectId, *place + offset, VK_Battle::FakeParentComponent{healed, true, offset},
                VK_Battle::LifeTimeComponent{.lifeTime = skill.lifeTime});
        Manager::AddComponent(healed, FranceFlagCDTag{skill.interval});
        constexpr float BeforeItGoes = 0.9f;
        // With a lifeTime of 5 the shot comes after 4.5, while the flag is still to be seen.
        After(skill.lifeTime * BeforeItGoes, [=, this] { Shoot(owner, healed); });
    }

    void Shoot(Entity owner, Entity healed) const {
        const FranceFlagSkill& skill = Row();
        const auto place = Aim::At(healed);
        Varnok::TargetComponent target;
        Sender by(*this, owner);
        // Much may have changed since planting. If the healed unit has no place or no
        // TargetComponent any more, the flag goes without a shot.
        if (!by || !place || !Manager::QueryComponent(healed, target)) return;
        by.Scale = 1;
        by.Effect = skill.shotEffectId;
        by.PushFrom = *place + Vector3(skill.shotOffset, 0);
        auto& chance = Engine::SharedRandom();
        // Used when the healed unit's target has no place: a random point around the muzzle, up to
        // 1 away on each axis.
        const Vector3 anywhere = by.PushFrom + Vector3(chance.Float(-1, 1), chance.Float(-1, 1), 0);
        const auto bullet =
            VK_Battle::Flight<VK_Battle::ShotgunComponent>(by.PushFrom, Penetration(), AttackDistance());
        // Aimed from the flag's muzzle and not from the healed unit, so shotOffset doesn't make
        // the middle of the fan miss the target.
        const Vector3 way = Along(Aim::At(target.entity).value_or(anywhere) - by.PushFrom);
        for (const Vector3& each : Fan(way, skill.amountOneSide, static_cast<float>(skill.angle)))
            by.Send(by.PushFrom, Straight(each, BulletSpeed()), bullet);
    }
};
ENGINE_REGISTER(FranceFlagAI, AI::SkillBuffer);
