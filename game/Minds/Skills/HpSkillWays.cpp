#include "game/Framework/LOG.h"
#include "game/Minds/Skills/SkillWays.h"
#include "game/Tables/Skills/Definitions/HpSkills.h"

// Two kinds say in the log that a unit can't get them.
namespace AI {
namespace {

const SkillWay<AvatarSkillConfig> s_avatar([](const AvatarSkillConfig& skill, const SkillUnit& unit) {
    if (!SkillWays::GiveRuntime(skill, unit)) LOG::logError("创建增加技能失败: AvatarSkillAI");
});
const SkillWay<CloneSoldierSkillConfig> s_clone([](const CloneSoldierSkillConfig& skill, const SkillUnit& unit) {
    if (!SkillWays::GiveRuntime(skill, unit)) LOG::log("技能AI创建失败");
});

}  // namespace
}  // namespace AI
