/*
 * Fires a hero's skill several times on timers when CallVolleys is called. The function filled in
 * below gives the hero the Caller skill, finds its runtime in the hero's skill list and passes it
 * the skill, count and angle.
 */
#include "game/Minds/Skills/NOAIAutoSkillAI.h"

#include "game/Minds/Skills/AIManager.h"
#include "game/Rules/Support/UnitSkills.h"

ENGINE_REGISTER(Skill::NOAIAutoSkillAI, AI::SkillBuffer);

namespace Skill {

[[maybe_unused]] static const bool s_filled =
    VK_Battle::UnitSkills::CallVolleys.Fill([](Entity hero, const ::SkillConfig& skill, int32_t count, float angle) {
        constexpr int32_t Caller = 1000;
        const auto* caller = ::SkillConfig::Get(Caller);
        if (!caller || !AI::AIManager::AddSkill(hero, *caller)) return;
        const auto mind = AI::AIManager::FindAIData(hero, false);
        const auto* runtime = mind ? mind->mSkillList.Find(Caller) : nullptr;
        if (const auto volleys = runtime ? Engine::Cast<NOAIAutoSkillAI>(*runtime) : nullptr)
            volleys->AddDoSkillTimer(skill.id, count, angle);
    });

void NOAIAutoSkillAI::AddDoSkillTimer(int32_t skillID, int32_t intNum, float floatNum) {
    const auto skill = RuntimeOf(skillID);
    if (!skill) return;
    const float interval = skill->GetFireInterval();
    const auto call = [&](float seconds, float angle) {
        mTimerList.push_back(
            AITIME::AITimer::ExWaitSecond(seconds, [skill, intNum, angle] { skill->DoSkillByOther(intNum, angle); }));
    };
    // With an interval of 0.5, intNum 3 and floatNum 10 this books 0 s at 10, 0.5 s at 20 and 1 s
    // at 30; the line below adds 0.5 s at 10.
    for (int32_t i = 0; i < intNum; ++i) call(interval * static_cast<float>(i), floatNum * static_cast<float>(i + 1));
    call(interval, floatNum);
}

void NOAIAutoSkillAI::Clear() {
    // The list is emptied before the first Stop, so nothing can change it during the walk.
    for (const auto& timer : std::exchange(mTimerList, {})) timer->Stop();
    SkillBuffer::Clear();
}

}  // namespace Skill
