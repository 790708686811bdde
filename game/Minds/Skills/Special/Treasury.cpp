/*
 * Sends burning bodies around the owner in even steps of a circle, and adds circling pictures of
 * two sizes for each step. One movement description is built per step and reused with different
 * radii, so the parts of a step share angle and speed. The damaging bodies are real entities,
 * remembered so that clearing the skill can remove them. The pictures come from a pool and are
 * given their own running time.
 */
#include "game/Minds/Skills/Special/Special.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/World/Effects/EffectPoolManager.h"

namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector3;
using VK_Battle::VK2DMoveComponent;
using Manager = Varnok::EntityCommonManager;

// Rays that circle the unit and burn whom they touch; each has a gate closer to it.
class KingTreasurySkillAI final : public BaseSkill {
    const KingTreasurySkill& Row() const { return Config<KingTreasurySkill>(); }
    float AttackDistance() const override { return Row().AttackDistance(); }
    bool NeedTarget() const override { return false; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const KingTreasurySkill& skill = Row();
        Sender by(*this, owner);
        const int32_t count = skill.rayCount + AttackAmount();
        // The count is also a divisor below, so it must be at least 1. The use still counts as
        // done.
        if (!by || count < 1) return true;
        by.Scale = 1;
        effectList.clear();
        for (int32_t i = 0; i < count; ++i) {
            // The step is a whole number of degrees: 3 rays stand at 0, 120 and 240. With 7 the
            // step is 51, so the last stands at 306 and the gap behind it is 54.
            VK2DMoveComponent round{.speed = BulletSpeed() * static_cast<float>(skill.rotateSpeed),
                                    .moveType = VK_Battle::MoveType::CircularMove,
                                    .radius = skill.startRadius,
                                    .currentAngle = static_cast<float>(360 / count * i),
                                    .parentEntity = owner,
                                    .selfRound = true};
            Burn(by, skill.startEffectID, round);
            // The first body keeps the start radius, as it got its own copy; from here on the
            // description is for the outer ray.
            round.radius = skill.rayRadius;
            Sender::Sing(skill.loopAudioId, skill.loopAudioDelay, Burn(by, skill.effectId, round));
            constexpr float GoesEarlier = 1.1f;
            // These pictures stop 1.1 seconds before the rays: with a duration of 5 they get 3.9.
            Show(skill.purpleEffect ? 141 : 138, skill.purpleEffect ? 5 : 3, DuringTime() - GoesEarlier, by.At, round);
            Show(skill.purpleEffect ? 142 : 139, skill.purpleEffect ? 8 : 5, DuringTime(), by.At, round);
        }
        return true;
    }
    Entity Burn(Sender by, int32_t effect, const VK2DMoveComponent& round) {
        by.Effect = effect;
        const Entity body =
            by.Send(by.At, VK_Battle::LifeTimeComponent{.lifeTime = DuringTime()},
                    VK_Battle::TrampleComponent{
                        .isDot = true, .dotDamageRate = Row().damageRate, .damageInterval = Row().interval});
        // The movement needs the finished body, so it is added after sending.
        Manager::AddComponentImmediate(body, round);
        effectList.push_back(body);
        return body;
    }
    static void Show(int32_t id, float radius, float seconds, Vector3 place, VK2DMoveComponent round) {
        const auto pool = Varnok::EffectPoolManager::DefaultPool();
        if (!pool) return;
        round.radius = radius;
        // The callback copies what it uses and so doesn't depend on the locals of this call.
        pool->Borrow(id, [=](const auto& picture) {
            picture->SetPosition(place);
            if (const auto circling = picture->template GetComponent<CircleMoveEffect>())
                circling->Init(round, seconds);
        });
    }
    // Tags the bodies for removal before the base clears, so rays don't burn on until their time
    // runs out.
    void Clear() override {
        for (const Entity body : effectList) Manager::AddTag<Varnok::RemoveTag>(body);
        effectList.clear();
        BaseSkill::Clear();
    }
    std::vector<Entity> effectList;  // of the last use
};
ENGINE_REGISTER(KingTreasurySkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
