/*
 * Three skills whose projectiles start at places given relative to the view, not to the owner's
 * hand. AttackAmount sets the number of volleys for the first two, while the last one turns it
 * into the number of blades in a single loop. Both blade skills send through ShadowBladeSkillAI,
 * which launches the blade first and then, if a trail is wanted, borrows a pooled shadow to fly
 * with it.
 */
#include "game/DuveDez/AI/Skills/Active/ButtonWay.h"
#include "game/DuveDez/AI/Skills/AIManager.h"
#include "game/DuveDez/AI/Skills/Shots/Shots.h"
#include "game/DuveDez/Skill/Definitions/ActiveSkills.h"
#include "game/DuveDez/Varnok/Effects/EffectPoolManager.h"
#include "game/DuveDez/Varnok/Movement/DirectionComponents.h"
#include "game/DuveDez/VK_Battle/Areas/Dashes.h"
#include "game/DuveDez/VK_Battle/Effects/Followers.h"
#include "game/DuveDez/VK_Battle/Hits/View.h"
#include "game/DuveDez/VK_Battle/Motion/Heading.h"
#include "game/DuveDez/VK_Battle/Projectiles/FireBalls.h"
#include "game/DuveDez/VK_Battle/Projectiles/Shots.h"
#include "game/DuveDez/VK_Battle/Records/LifeMarks.h"

// Volleys that come from the edges of the view to their owner, and fly on beyond him.
namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;
using VK_Battle::InView;

// A column of arrows from the left, each straight to the right.
class ArrowRainSkillAI final : public ShotSkillAI<ArrowRainSkill> {
    bool NeedTarget() const override { return false; }
    int32_t AttackAmount() const override { return Row().attackTimes; }

    void Attack(Entity owner) override {
        const Sender arrows(*this, owner);
        if (!arrows) return;
        for (int32_t i = 0; i < Row().amount; ++i) {
            // Places are parts of the view: with a spawnInterval of 0.2 and an amount of 5 the
            // arrows start at heights 0, 0.2, 0.4, 0.6 and 0.8.
            Vector3 from = InView({0, Row().spawnInterval * static_cast<float>(i)});
            from.z = 0;
            // To the left only if the owner stands left of the starting point; at the same x the
            // arrow goes right.
            const float side = arrows.At.x < from.x ? -1.f : 1.f;
            arrows.Send(from, Straight({side, 0, 0}, BulletSpeed()),
                        VK_Battle::FireBallComponent{
                            .penetration = Penetration(), .distance = AttackDistance(), .lastPos = from});
        }
    }
};
ENGINE_REGISTER(ArrowRainSkillAI, BaseSkill);

// Blades that a shadow accompanies.
template <class Kind>
class ShadowBladeSkillAI : public ShotSkillAI<Kind> {
protected:
    void Send(const Sender& by, Vector3 from, Vector3 way, bool hasTrail) const {
        const Kind& skill = this->Row();
        const float speed = this->BulletSpeed();
        const Entity blade =
            by.Send(from, Straight(way, speed, skill.banRotate),
                    Flight<VK_Battle::AsuraRoadComponent>(from, this->Penetration(), this->AttackDistance()));
        if (skill.banRotate) Varnok::EntityCommonManager::AddComponent(blade, Varnok::Direction2DComponent{});
        const auto pool = hasTrail ? Varnok::EffectPoolManager::DefaultPool() : nullptr;
        // The blade is already on its way here; what is missing without a pool is only its shadow.
        if (!pool || blade.IsNull()) return;
        constexpr int32_t Shadow = 140;
        constexpr float InFront = -10;
        // The shadow may be handed over after this method has returned, so the lambda takes copies
        // and holds no reference to the sender or the row.
        pool->Borrow(Shadow, [=, isRed = skill.redEffect, size = by.Scale + 1](const auto& shadow) {
            // Child 1 is the red look, the others make up the usual one. Each child is set either
            // way, since a pooled shadow may still show the look of its last use.
            for (size_t i = 0; i < shadow->ChildCount(); ++i) shadow->Child(i).SetActive((i == 1) == isRed);
            shadow->SetPosition({from.x, from.y, InFront});
            // A way to the left turns the shadow by about half a circle, and the negative y scale
            // rights it again.
            shadow->SetLocalScale({size, way.x < 0 ? -size : size, size});  // never upside down
            shadow->SetRotation(VK_Battle::Facing(VK_Battle::Unit(Vector2(way))));
            // The same speed and way as the blade, so that the two stay together.
            if (const auto flight = shadow->template GetComponent<FlyEntity>())
                flight->InitReset(blade, {}, speed, way);
        });
    }
};

// Two columns of them, from both sides: once for each assassin of the player, or as often as the row says.
class ShadowDestructionSkillAI final : public ShadowBladeSkillAI<ShadowDestructionSkill> {
    bool NeedTarget() const override { return false; }
    int32_t AttackAmount() const override {
        // A locked row wins over the count of assassins, which is then not taken at all.
        if (Row().lockAttackTime) return Row().lockAttackTimeCount;
        const auto assassins = AI::Friends<Varnok::GhostTag>([](const VK_Battle::AttributeDataComponent& unit) {
            return unit.occupation == VK_Base::Occupation::Assassin;
        });
        const auto isSoldier = [](Entity unit) {
            return Varnok::EntityCommonManager::HasTag<Varnok::SoldierTag>(unit);
        };
        // Assassins without SoldierTag don't count. With a perAdd of 2, three soldiers give 6, and
        // none gives 0.
        return Row().perAdd * static_cast<int32_t>(std::ranges::count_if(assassins, isSoldier));
    }

    // Its sound is that of each volley.
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        // The base class reads the row through mSkillConfig, so for the length of one call that
        // points to a copy without sound. It must be put back before this method ends, because the
        // copy is a local.
        ShadowDestructionSkill silent = Row();
        silent.sound = 0;
        const auto* row = std::exchange(mSkillConfig, &silent);
        ShadowBladeSkillAI::OnAttackBegin(owner, data);
        mSkillConfig = row;
    }
    void Attack(Entity owner) override {
        const Sender by(*this, owner);
        if (!by) return;
        for (const float side : {0.9f, 0.1f})
            for (int32_t i = 0; i < Row().amount; ++i) {
                // First the column near the right edge, then the one near the left. With a
                // spawnInterval of 0.2 the heights are 0.1, 0.3, 0.5 and so on.
                const Vector3 from = InView({side, Row().spawnInterval * static_cast<float>(i) + 0.1f});
                // The way has no y part, so the blades keep their height and cross the owner's
                // column instead of meeting in him.
                Send(by, from, Along({by.At.x - from.x, 0, 0}), Row().trailEffect);
            }
        // Played here for each volley, as OnAttackBegin has kept the start silent.
        Row().DelaySound();
    }
};
ENGINE_REGISTER(ShadowDestructionSkillAI, BaseSkill);

// All at once, from anywhere at the edges. Every few uses bring another skill.
class AsuraRoadSkillAI final : public ShadowBladeSkillAI<AsuraRoadSkill> {
    std::string AIResourceName() const override { return BaseSkill::AIResourceName(); }
    bool NeedTarget() const override { return false; }

    void Attack(Entity owner) override {
        const AsuraRoadSkill& skill = Row();
        const Sender by(*this, owner);
        // A use without a target sends nothing and doesn't count toward spCount either.
        if (!by || !Aim::At(GetTarget())) return;
        for (int32_t i = AttackAmount(); i > 0; --i) {
            // Each blade draws its own place and is aimed from there at the owner, so they cross
            // where he stands.
            const Vector3 from = VK_Battle::AtEdgeOfView();
            Send(by, from, Along(by.At - from), true);
        }
        // With a spCount of 3 the third use passes and the count starts over, so the sixth is
        // next. Without haveSp nothing is counted.
        if (!skill.haveSp || ++m_uses != skill.spCount) return;
        m_uses = 0;
        // The owner may be gone after the delay, so he is looked up when the timer fires. The
        // lambda copies what it needs and doesn't hold this skill.
        AITIME::AITimer::ExWaitSecond(skill.delayUseTime, [owner, special = skill.useSkillID] {
            if (Varnok::EntityCommonManager::ExistEntity(owner)) AI::AIManager::RunOnceSkill(owner, special);
        });
    }
    int32_t m_uses = 0;
};
ENGINE_REGISTER(AsuraRoadSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
