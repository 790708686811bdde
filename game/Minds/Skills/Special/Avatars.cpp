/*
 * Sends a double across the view while its owner is hidden and invincible. DoSkill launches it and
 * leaves the attack node open; AvatarHits then steers it, turning it at the edges until its time
 * or its bounces run out, and sends it home. Once there, the double is marked for removal and
 * AvatarEnd is posted, on which ComeBack shows the owner again and ends the node.
 */
#include "engine/Core/Random.h"
#include "engine/Jobs/Jobs.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Tables/Skills/Definitions/HpSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// A unit hides, and its double flies from edge to edge of the view, until it comes back to it.
namespace AI {
namespace {

using namespace Skill;
using Engine::Vector3;
using VK_Battle::HitEffect, VK_Battle::VK2DMoveComponent;
using Manager = Varnok::EntityCommonManager;

constexpr Event<Entity> AvatarEnd{"ON_AVATAR_END"};  // for whom

struct AvatarEffectComponent {
    const AvatarSkillConfig* Skill = nullptr;
    Entity mOwner{};
    int32_t bounceCount = 0;  // that are left
    float timer = 0;
    int32_t boundNum = 0;  // the last edge: right, left, top, bottom
    float attackedBufferRestoreTimer = 0;

    // Just one limit counts, by the config. With 2 bounces and no time limit, the second edge
    // brings bounceCount to 0, and the double turns home in that same step.
    bool Returns() const { return Skill->isRemoveByTime ? timer >= Skill->bounceTime : bounceCount <= 0; }
};

class AvatarSkillAI final : public SkillAI::HpTriggerSkillAI {
    bool NeedTarget() const override { return false; }
    void FinishAINode(Entity, BlackboardRef, NodeRef) override {}  // when the double is back

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<AvatarSkillConfig>();
        const Sender by(*this, owner);
        const float angle = Engine::SharedRandom().Float(0, glm::two_pi<float>());
        m_double = by.Send(by.At, Straight({std::cos(angle), std::sin(angle), 0}, skill.speed, skill.rotate),
                           AvatarEffectComponent{&skill, owner, skill.bounceCount});
        Manager::HideActor(owner, true);
        Manager::AddTag<VK_Battle::InvincibleTag>(owner);
        // The event reaches the skills of other units with a double out as well, hence the check
        // for the own unit.
        m_end.Open(AvatarEnd, [this](Entity unit) {
            if (unit == OwnerEntity()) ComeBack(unit);
        });
        // Without a double nobody would ever post AvatarEnd, and the owner would stay hidden and
        // invincible.
        if (m_double.IsNull()) ComeBack(owner);
        return true;
    }
    void ComeBack(Entity owner) {
        m_end.Close();
        Manager::AddTag<Varnok::RemoveTag>(m_double);
        Reveal(owner);
        Manager::RemoveTag<VK_Battle::InvincibleTag>(owner);
        TryFinishAttackNode(true);
    }
    void Clear() override {
        // An open subscription means the double is still out, so the owner has to be restored
        // before the skill is cleared.
        if (m_end) ComeBack(OwnerEntity());
        HpTriggerSkillAI::Clear();
    }

    Entity m_double;
    Subscription m_end;
};
ENGINE_REGISTER(AvatarSkillAI, SkillAI::HpTriggerSkillAI);

struct AvatarHits : VK_Battle::HitRule<AvatarEffectComponent> {
    static constexpr bool OncePerTarget = true;
    explicit AvatarHits(Engine::World& world) : m_world(world), m_view(SeenArea::Now()) {}

    bool Strikes(const HitEffect<AvatarEffectComponent>& avatar) const {
        AvatarEffectComponent& own = avatar.Own;
        auto& way = m_world.Get<VK2DMoveComponent>(avatar.Self).direction;
        const auto* home = m_world.Exists(own.mOwner) ? m_world.Find<Engine::LocalTransform>(own.mOwner) : nullptr;
        const Vector3 rest = home ? home->Position - avatar.Place.Position : Vector3(0);
        if (own.Returns()) {
            constexpr float Near = 2;
            // A negative dot product means home now lies behind, which catches a fast double that
            // leaps over the radius. Flying right with home 5 ahead it goes on; if the next step
            // ends 3 past home, the product is -3 and it has arrived, though 3 is more than Near.
            // If the owner is gone, rest is zero and the flight ends at once.
            if (glm::dot(rest, way) >= 0 && glm::length(rest) >= Near) return false;
            avatar.Commands.Add<Varnok::RemoveTag>(avatar.Self);
            TriggerBus::PostTrigger(AvatarEnd, own.mOwner);
            return false;
        }
        own.timer += m_world.Delta();
        own.attackedBufferRestoreTimer += m_world.Delta();
        // Forgets whom it has struck about once a second, so that OncePerTarget doesn't spare them
        // for the whole flight.
        if (own.attackedBufferRestoreTimer > 1) {
            own.attackedBufferRestoreTimer = 0;
            m_world.Buffer<VK_Battle::AttackedTargetBuffer>(avatar.Self).Clear();
        }
        // After a turn the double may still be outside for some steps. Comparing with the last
        // edge keeps it from being turned outward again and from losing a second bounce.
        if (const int32_t edge = EdgeAt(avatar.Place.Position); edge != 0 && edge != own.boundNum) {
            own.boundNum = edge;
            --own.bounceCount;
            (edge <= 2 ? way.x : way.y) *= -1;
            if (own.Skill->sound > 0) Engine::Jobs::Post([skill = own.Skill] { skill->DelaySound(); });
        }
        if (!own.Returns()) return true;
        way = Engine::Normalize(rest);
        return false;
    }

private:
    // Gives 0 inside the view or when there is none. Sides are tested before top and bottom, so
    // beyond the upper right corner the answer is 1.
    int32_t EdgeAt(Vector3 place) const {
        if (!m_view || m_view->Has(place)) return 0;
        return place.x > m_view->Max.x ? 1 : place.x < m_view->Min.x ? 2 : place.y > m_view->Max.y ? 3 : 4;
    }
    Engine::World& m_world;
    const std::optional<SeenArea> m_view;
};
VARNOK_SYSTEM_AS("AvatarEffectSystem", VK_Battle::HitEffectSystem<AvatarHits>);

}  // namespace
}  // namespace AI
