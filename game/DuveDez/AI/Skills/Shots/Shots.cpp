#include "game/DuveDez/AI/Skills/Shots/Shots.h"

#include "game/DuveDez/Varnok/Damage/HealthComponents.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"

namespace Skill {

void RepeatedSkill::OnSkillReady(Entity, BlackboardRef data) {
    data->SetDataValue("COUNT", 0);
    data->SetDataValue("FIRE_TIME", Engine::Truncate<int32_t>(GetFireInterval() * 1000));
}
void RepeatedSkill::Count(const BlackboardRef& data) {
    data->SetDataValue("COUNT", data->Item("COUNT").Int() + 1);
}
bool RepeatedSkill::DoSkill(Entity owner, BlackboardRef data, NodeRef) {
    Count(data);
    Attack(owner);
    return true;
}

bool IsWoundedBoss(Entity unit) {
    using Manager = Varnok::EntityCommonManager;
    Varnok::HealthComponent health;
    return Manager::HasTag<Varnok::BossTag>(unit) && Manager::QueryComponent(unit, health)
           && health.current * 2 < health.limit();
}

}  // namespace Skill
