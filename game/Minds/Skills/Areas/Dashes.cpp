#include "game/Rules/Areas/Dashes.h"

#include "engine/Core/Random.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Rules/Hits/View.h"
#include "game/Rules/States/Enchantment.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/Tables/Skills/Definitions/HpSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills whose bodies dash across the view.
namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;
using VK_Battle::InView;
using Manager = Varnok::EntityCommonManager;

// From anywhere at the edges of the view, straight across it.
template <class Kind, class Body>
class EdgeDashSkillAI : public ShotSkillAI<Kind> {
protected:
    void Attack(Entity owner) override {
        const Sender by(*this, owner);
        if (!by) return;
        auto& chance = Engine::SharedRandom();
        const bool isUpright = !UsesSides() || chance.Float() > 0.5f, isFirst = chance.Float() > 0.5f;
        const float along = chance.Float(), from = isFirst ? 0.f : 1.f, way = isFirst ? 1.f : -1.f;
        const Vector3 place = InView(isUpright ? Vector2(along, from) : Vector2(from, along));
        VK_Battle::AnnounceDash<Body>(by, this->Row(), place, isUpright ? Vector3(0, way, 0) : Vector3(way, 0, 0));
    }
    virtual bool UsesSides() const { return true; }

    // What is left of its life, from 0 to 1.
    float Life() const {
        Varnok::HealthComponent health;
        const bool has = Manager::QueryComponent(this->OwnerEntity(), health) && health.limit() > 0;
        return has ? static_cast<float>(health.current) / static_cast<float>(health.limit()) : 1;
    }
};

class EnchantSkillAI final : public EdgeDashSkillAI<EnchantSkill, VK_Battle::EnchantComponent> {
    int32_t GetAmount() const override { return Row().amount + (Life() < 1 ? Row().addAmount : 0); }
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        EdgeDashSkillAI::OnSkillReady(owner, data);
        if (Row().isOpposite) VK_Battle::EnchantPlayer(Row().fireRainEarlyWariingTime);
    }
};
ENGINE_REGISTER(EnchantSkillAI, BaseSkill);

// The same wolves as those of WolfDashSystem, but they start at the sides of the field, wherever the hero is. From when
// the unit was wounded on there are more of them, and each use takes any side.
class WolfDashSkillAI final : public ShotSkillAI<WolfDashSkill> {
    int32_t GetAmount() const override { return Row().amount + (m_isWild ? Row().addAmount : 0); }
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        m_isWild = m_isWild || HasLessLife(Row().healthLimit);
        m_side = VK_Battle::WolfSide(Position(), Varnok::PlayerSelfDatabase::Position(), m_isWild);
    }
    void Attack(Entity owner) override {
        if (const Sender by(*this, owner); by)
            VK_Battle::SendWolf(by, Row(), m_side, m_side * Row().warningOffset,
                                Varnok::PlayerSelfDatabase::Position());
    }
    bool m_isWild = false;
    float m_side = 1;
};
ENGINE_REGISTER(WolfDashSkillAI, BaseSkill);

// Two jaws close on the view, from above and below.
class WolfBiteSkillAI final : public AI::SkillAI::HpTriggerSkillAI {
    void OnSkillReady(Entity, BlackboardRef) override {
        m_top = InView({0.5f, 1});
        m_bottom = InView({0.5f, 0});
    }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const Sender by(*this, owner);
        if (!by || !Manager::ExistEntity(GetTarget())) return true;
        Bite(by, Config<WolfBiteSkill>().topEffectID, m_top, -1);
        Bite(by, Config<WolfBiteSkill>().bottomEffectID, m_bottom, 1);
        return true;
    }
    void Bite(Sender by, int32_t jaw, Vector3 place, float way) const {
        const auto& skill = Config<WolfBiteSkill>();
        by.Effect = jaw;
        by.Send(place, Straight({0, way, 0}, 0, true), VK_Battle::LifeTimeComponent{.lifeTime = skill.lifeTime},
                VK_Battle::WolfBiteComponent{{.flyTime = skill.inactiveTime, .speed = skill.speed}});
    }

    Vector3 m_top{}, m_bottom{};
};
ENGINE_REGISTER(WolfBiteSkillAI, BaseSkill);

class ExtinctionSkillAI final : public AI::SkillAI::HpTriggerSkillAI {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        if (const Sender by(*this, owner); by && Manager::ExistEntity(GetTarget()))
            VK_Battle::SendExtinction(by, Config<ExtinctionSkill>());
        return true;
    }
};
ENGINE_REGISTER(ExtinctionSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

namespace AI::SkillAI {
namespace {

using namespace Skill;

// A boss sends them from above and below until he has lost half of his life, and more of them then.
class DevourSkillAI final : public EdgeDashSkillAI<DevourSkill, VK_Battle::DevourComponent> {
    bool NeedTarget() const override { return false; }
    bool IsBoss() const { return Manager::HasTag<Varnok::BossTag>(OwnerEntity()); }
    bool UsesSides() const override { return !IsBoss() || Life() <= 0.5f; }
    int32_t GetAmount() const override { return Row().amount + (IsBoss() && Life() < 0.5f ? Row().addAmount : 0); }
};
ENGINE_REGISTER(DevourSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
