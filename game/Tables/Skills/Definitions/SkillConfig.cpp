/*
 * Carries the common part of a skill row from loaded data to use: field and enum names for
 * reading, lookup of rows by id, texts for the player, and the runtime component that acts for a
 * unit. Whatever differs between kinds comes through the virtual Kind(), which the detail page and
 * CreateSkill ask anew on each call. CreateSkill finds the runtime by its name among the
 * registered classes, so a wrong name shows only when it runs. The unit configs at the end turn
 * their lists of ids into rows through SkillConfig::Get.
 */
#include "game/Tables/Skills/Definitions/SkillConfig.h"

#include <set>

#include "game/Framework/Actors/tComponent.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

CONFIG_FIELDS(SkillConfig, SelcetCardBase, needDebugAI, isDamageSkill, canUpgrade, hasHpCheck, hpCheckLimit,
              canReActWhenSummon, isForceAddToGodSon, ultimateSkill, notUniqueActive, levelup_des, effectId, skillIcon,
              talkOnce, isOccTalk, talkPic, talkPicOffset, talkPicScale, talkTime, talkText, nameText, skillType,
              attackType, hideDetail, showAttribute, isSharedCD, des, soundDelay, sound, attackSoundList, damageSound,
              talkSound, talkSound2, level, nextLevelID, weight, damageRate, damageRateForPlayer, damageRateForBoss,
              headedBaseRate, cd, startCd, attackStartupTime, attackRecoveryTime, skillAnimID, skillAnimTime,
              aniToChanged, canMoveWhenAttack, aniToChangedWhenMove, skillDamageBuff, totalTime, damageInterval,
              damageRatePerInterval, isKnockBack, knockbackDuringTime, knockbackMaxForce, KnockbackType, canDisable,
              disableTime, canSlow, slowRate, slowTime)
static constexpr const char* KindsOfSkills = "auto = 1, passive = 2, special = 3";
// Both enums share one list of names, so their numbers must stay in step with it. The value 1 is
// "auto" in the data but auto_ in the code, because that word is reserved in C++.
const Engine::EnumNames& EnumNamesOf(SkillConfig::SkillType) {
    static const Engine::EnumNames names("SkillType", KindsOfSkills);
    return names;
}
const Engine::EnumNames& EnumNamesOf(SkillConfig::AttackType) {
    static const Engine::EnumNames names("AttackType", KindsOfSkills);
    return names;
}

CONFIG_TABLE(SkillDataConfig, "技能配置")

std::vector<const SkillConfig*> SkillConfig::Get(const std::vector<int32_t>& ids) {
    // The result is as long as `ids`, so equal positions belong together. Unknown ids keep their
    // place as null and repeated ids stay repeated; callers must check before they use a row.
    std::vector<const SkillConfig*> skills;
    for (const int32_t id : ids) skills.push_back(Get(id));
    return skills;
}

std::string SkillConfig::skillTypeName() const {
    // Through a reference to a class with virtual methods, typeid gives the type of the actual
    // row, not SkillConfig.
    return Engine::ShortName(typeid(*this));
}

SkillShowDetail SkillConfig::GetSkillShowDetail() const {
    // The texts are filled in by position and all are strings, so a changed order here or in
    // SkillShowDetail would still compile and show values under the wrong heading.
    const SkillTexts texts = Kind().Texts;
    return {texts.damageRate.Write(), texts.speed.Write(),     texts.range.Write(),  texts.repRadius.Write(),
            texts.num.Write(),        texts.attackNum.Write(), texts.radius.Write(), texts.lifeTime.Write()};
}

Engine::Ref<Logic::tComponent> SkillConfig::CreateSkill() const {
    const char* name = Kind().Runtime;
    // Having no runtime is normal for some kinds, so this returns empty without a warning.
    if (!name) return {};
    if (const Engine::ClassInfo* runtime = Engine::Classes::Find(name))
        return Engine::Cast<Logic::tComponent>(runtime->Create());
    // Remembers names of runtimes, not of kinds: if two kinds name the same unregistered class,
    // only the first one asked for is logged.
    static std::set<std::string> s_missed;
    if (s_missed.insert(name).second)
        Engine::Log::Warning(std::string("Skills of the kind ") + skillTypeName() + " do nothing: no " + name
                             + " is registered");
    return {};
}

static std::string TextOf(const std::string& key) {
    // An empty key is answered here with the words for "not assigned" and isn't looked up in the
    // language table.
    return key.empty() ? "未赋值" : TextDataConfig::Language(key);
}
std::string SkillConfig::Names() const {
    // `Name` is inherited from SelcetCardBase and is a key like `des`, not the text itself.
    return TextOf(Name);
}
std::string SkillConfig::Des() const {
    return TextOf(des);
}
std::string SkillConfig::levelupDes() const {
    return TextOf(levelup_des);
}

void SkillDataConfig::OnLoaded() {
    DataConfigSerializationBase::OnLoaded();
    // Goes by attackType, not skillType. Special skills get no entry, nor do rows where the type
    // was left at 0, so whoever looks up an id must be ready to find nothing.
    for (const auto& row : values)
        if (row->attackType == SkillConfig::AttackType::auto_ || row->attackType == SkillConfig::AttackType::passive)
            AttackTypes[row->id] = row->attackType;
}

// The skills of units.

std::vector<const SkillConfig*> HeroConfig::battleSkills() const {
    // The hero's skills are a map, and only its keys are ids of skills; the values beside them are
    // dropped here.
    return SkillConfig::Get(skill.Keys());
}
std::vector<const SkillConfig*> SoldierConfig::battleSkills() const {
    return SkillConfig::Get(battleSkill);
}
std::vector<const SkillConfig*> SoldierConfig::summonSkills() const {
    return SkillConfig::Get(summonSkill);
}
std::vector<const SkillConfig*> MonsterConfig::Skills() const {
    return SkillConfig::Get(skill);
}
std::vector<const SkillConfig*> MonsterConfig::summonSkills() const {
    return SkillConfig::Get(summonSkill);
}
