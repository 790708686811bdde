/*
 * Helpers that work out what the arena screens show: the buff of the current map, and the skills
 * and power of a lineup. PowerOf builds on HelpOf, which in turn filters through SkillsOf, so a
 * change to that filter also changes the power.
 */
#include "game/Screens/Arena/ArenaTools.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/ArenaState.h"
#include "game/Account/Tools/CombatPower.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI::ArenaTools {

// Null as long as the arena's info is absent, and also when its map id has no row in the table.
const BossBuffConfig* MapBuff() {
    const auto& arena = ArenaMainUIFormState::mS2CApplyAreaInfo;
    return arena ? DataConfig::Get<BossBuffDataConfig>().Find(static_cast<int32_t>(arena->MapId()), false) : nullptr;
}

void ShowMap(UIFormBase& form, const Engine::Ref<Engine::Image>& icon, const Engine::Ref<Engine::Text>& name,
             const Engine::Ref<Engine::Text>& description) {
    const BossBuffConfig* buff = MapBuff();
    // Without a buff, icon and texts keep what they showed before.
    if (!buff) return;
    form.SetSprite(icon, "SkillIcon/" + buff->icon);
    UIFormBase::SetText(name, buff->Names());
    UIFormBase::SetLanguage(description, buff->des);
}

// Keeps the order of the ids but drops unknown and passive skills, so positions in the result need
// not match those in ids.
Skills SkillsOf(const std::vector<uint32_t>& ids) {
    Skills skills;
    for (const uint32_t id : ids) {
        const auto* skill = DataConfig::Get<SkillDataConfig>().Find(static_cast<int32_t>(id), false);
        if (skill && skill->skillType != SkillConfig::SkillType::passive) skills.push_back(skill);
    }
    return skills;
}

Skills HelpOf(const ArenaLineup::Units& units) {
    std::vector<uint32_t> help;
    const auto& soldiers = VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos;
    for (const int32_t unit : units) {
        const auto* own = VK_Base::Data::FindId(soldiers, unit);
        const auto* soldier = own ? SoldierConfig::Get(unit) : nullptr;
        // Only legendary soldiers the player owns help, each with the first assistance skill of
        // its present star.
        if (!soldier || soldier->rank != Rank::Legend) continue;
        const StarConfig* star = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(unit, own->star);
        if (star && !star->AssistanceSkill.empty()) help.push_back(uint32_t(star->AssistanceSkill.front()));
    }
    return SkillsOf(help);
}

uint32_t PowerOf(const ArenaLineup::Units& units) {
    std::vector<int32_t> all(units.begin(), units.end()), help;
    // Zeros in the lineup are no units: 7, 0, 9 is counted as 7, 9.
    std::erase(all, 0);
    for (const SkillConfig* skill : HelpOf(units)) help.push_back(skill->id);
    return Engine::Truncate<uint32_t>(VKTools::LineupPower(all, help));
}

}  // namespace VK_UI::ArenaTools
