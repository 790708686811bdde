/*
 * Sends bodies across the view from points that InView or AtEdgeOfView picks, not from the owner's
 * own place. Each Attack builds a Sender for the owner, gives up if it can't be used, and then
 * reckons every way from its start and the owner's place. The arrows go out directly. The other
 * two skills go through SendRoad, which launches the entity first and then borrows a pooled
 * picture that is told to follow it. The only state kept between uses is the counter of the road
 * skill.
 */
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Active/ButtonWay.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Rules/Hits/View.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/UnitTags.h"

// Volleys from the edges of the view towards the unit, and beyond it.
namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;
using VK_Battle::InView;

template <class Kind>
class VolleySkillAI : public ShotSkillAI<Kind> {
    bool NeedTarget() const override { return false; }

protected:
    // A road, and its shadow, which flies along.
    void SendRoad(const Sender& by, Vector3 from, Vector3 way, bool hasShadow) const {
        const Kind& skill = this->Row();
        // The blades of ShadowDestructionSkillAI pass nothing but a difference in x, so a start
        // level with the owner gives no direction at all. Neither road nor shadow is made then.
        if (VK_Battle::IsZero(Vector2(way))) return;
        const Entity road =
            by.Send(from, Straight(way, this->BulletSpeed(), skill.banRotate),
                    Flight<VK_Battle::AsuraRoadComponent>(from, this->Penetration(), this->AttackDistance()));
        const auto pool = Varnok::EffectPoolManager::DefaultPool();
        // The road is already on its way here. Without a pool or an entity to follow, it simply
        // flies without a shadow.
        if (!hasShadow || !pool || road.IsNull()) return;
        constexpr int32_t Shadow = 140;
        // Size, speed and colour are worked out now and everything is captured by value, so the
        // callback needs neither this runtime nor the locals of this call.
        pool->Borrow(
            Shadow, [=, size = by.Scale + 1, speed = this->BulletSpeed(), isRed = skill.redEffect](const auto& shadow) {
                const auto looks = shadow->Children();  // the usual one, and a red one
                // Child 0 is shown when the skill is not red and child 1 when it is. The bound of
                // 2 leaves further children alone and copes with a picture that has fewer.
                for (size_t i = 0; i < std::min<size_t>(looks.size(), 2); ++i) looks[i]->SetActive(isRed == (i == 1));
                shadow->SetPosition({from.x, from.y, -10});
                shadow->SetRotation(VK_Battle::Facing(VK_Battle::Unit(Vector2(way))));
                shadow->SetLocalScale({size, way.x < 0 ? -size : size, size});  // never upside down
                if (const auto flight = shadow->template GetComponent<FlyEntity>())
                    flight->InitReset(road, {}, speed, way);
            });
    }
};

// From the left edge, one above the other.
class ArrowRainSkillAI final : public VolleySkillAI<ArrowRainSkill> {
    // The column amount counts the arrows of one volley here, so the number of volleys has to come
    // from attackTimes.
    int32_t AttackAmount() const override { return Row().attackTimes; }
    void Attack(Entity owner) override {
        const Sender arrows(*this, owner);
        if (!arrows) return;
        for (int32_t i = 0; i < Row().amount; ++i) {
            const Vector3 from = InView({0, Row().spawnInterval * static_cast<float>(i)});
            // Just the side on which the owner stands is taken from his place, so the arrows fly
            // level and don't aim at his height. The distance loses its fraction: 12.7 becomes 12.
            arrows.Send(from, Straight({arrows.At.x < from.x ? -1 : 1, 0, 0}, BulletSpeed()),
                        VK_Battle::FireBallComponent{
                            .penetration = Penetration(), .distance = std::trunc(AttackDistance()), .lastPos = from});
        }
    }
};
ENGINE_REGISTER(ArrowRainSkillAI, BaseSkill);

// From both sides, for each assassin of the player.
class ShadowDestructionSkillAI final : public VolleySkillAI<ShadowDestructionSkill> {
    int32_t AttackAmount() const override {
        if (Row().lockAttackTime) return Row().lockAttackTimeCount;
        const auto assassins = AI::Friends<Varnok::GhostTag>([](const VK_Battle::AttributeDataComponent& unit) {
            return unit.occupation == VK_Base::Occupation::Assassin;
        });
        // Only assassins who carry SoldierTag count: three of them with a perAdd of 2 make 6
        // attacks, and none make 0.
        const auto soldiers = std::ranges::count_if(assassins, Varnok::EntityCommonManager::HasTag<Varnok::SoldierTag>);
        return static_cast<int32_t>(soldiers) * Row().perAdd;
    }
    void SoundAttack() const override {
        if (Row().talkSound > 0) Varnok::AudioManager::SoundPlay(Row().talkSound, true);
    }
    void Attack(Entity owner) override {
        const Sender blades(*this, owner);
        if (!blades) return;
        Row().DelaySound();  // that of each volley
        for (const float side : {0.9f, 0.1f})
            for (int32_t i = 0; i < Row().amount; ++i) {
                // With a spawnInterval of 0.2 the blades of one side start at 0.1, 0.3, 0.5 and so
                // on. An amount of 4 sends 8 blades in one attack, 4 from either side.
                const Vector3 from = InView({side, Row().spawnInterval * static_cast<float>(i) + 0.1f});
                SendRoad(blades, from, {blades.At.x - from.x, 0, 0}, Row().trailEffect);
            }
    }
};
ENGINE_REGISTER(ShadowDestructionSkillAI, BaseSkill);

// From anywhere, all at once. Some use another skill, too, each so many times.
class AsuraRoadSkillAI final : public VolleySkillAI<AsuraRoadSkill> {
    // Attack loops over AttackAmount() by itself, so this skill names another resource than the
    // counting one that Repeated gives.
    std::string AIResourceName() const override { return "skill_ai"; }
    bool NeedTarget() const override { return true; }
    void Attack(Entity owner) override {
        const AsuraRoadSkill& skill = Row();
        const Sender roads(*this, owner);
        if (!roads) return;
        for (int32_t i = AttackAmount(); i > 0; --i) {
            const Vector3 from = VK_Battle::AtEdgeOfView();
            SendRoad(roads, from, Along(roads.At - from), true);
        }
        // Uses are counted just for skills with haveSp. With a spCount of 3 the first two return
        // here, and the third starts the count anew and goes on to the other skill.
        if (!skill.haveSp || ++m_count < skill.spCount) return;
        m_count = 0;
        // The owner may be gone when the delay ends, so he is captured by value and looked up
        // again before the other skill runs.
        AITIME::AITimer::ExWaitSecond(skill.delayUseTime, [owner, id = skill.useSkillID] {
            if (Varnok::EntityCommonManager::ExistEntity(owner)) AI::AIManager::RunOnceSkill(owner, id);
        });
    }
    int32_t m_count = 0;
};
ENGINE_REGISTER(AsuraRoadSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
