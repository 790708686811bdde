#include "game/DuveDez/AI/Skills/Shots/Shots.h"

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

}  // namespace Skill
