/*
 * Gives three active skills their buttons: as each ButtonWay object is constructed, it registers
 * what a press does. The press gets the skill's table row and the owning unit, and its result
 * decides whether the button rests: false means nobody could do it. One press hands a skill to
 * units that run it with their own minds, one sends runes around the hero, and one waits for the
 * player to choose a point.
 */
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Minds/Skills/Active/ButtonWay.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Areas/Planted.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Records/LifeMarks.h"

// Buttons that bring something into the field: runes, a place that hurts, a unit with all its clones.
namespace AI {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::Vector3;
using VK_Battle::AttributeDataComponent, VK_Battle::LifeTimeComponent, VK_Battle::Sender, VK_Battle::SkillUtils;
using Manager = EntityCommonManager;

// The owner uses it with all his clones; for the hero, the monkey king does.
const ButtonWay<HavocInHeavenSkill> s_havoc(
    [](const HavocInHeavenSkill& skill, Entity owner) {
        // The unit that leads the use. A press by the hero passes to the first monkey king among
        // his friends; with no king the hero stays leader.
        Entity leader = owner;
        if (Manager::HasTag<PlayerTag>(owner)) {
            const auto kings = Friends<SkillAI::MonkeyMinionsTag>(
                [](const AttributeDataComponent& unit) { return unit.id == SoldierId::MonkeyKing; });
            if (!kings.empty()) leader = kings.front();
        }
        std::vector<Entity> users = {leader};
        // A leader without a mind is still used, just alone. The search stops at the first skill
        // that is a MinionLeader, and extra clones are asked for before its list is read.
        if (const auto mind = AIManager::FindAIData(leader, false))
            for (const auto& [id, runtime] : Engine::OrderedMap(mind->mSkillList)) {
                auto* clones = dynamic_cast<SkillAI::MinionLeader*>(runtime.Get());
                if (!clones) continue;
                if (skill.extraSkill) clones->CloneMonkeyMinion(skill.count, true);
                const auto& all = clones->monkeyMinionsEntityList;
                users.insert(users.end(), all.begin(), all.end());
                break;
            }
        // Ghosts are dropped last, so this covers the leader as well as the clones. If nobody is
        // left, the press returns false and the button answers with NobodyCan.
        std::erase_if(users, [](Entity user) { return Manager::HasTag<GhostTag>(user); });
        for (const Entity user : users) AIManager::RunOnceSkill(user, skill.id);
        return !users.empty();
    },
    {.Replaces = false});

// Counts warriors in the field, each worth one more rune. The hero is counted from his config, the
// soldiers by query: a warrior hero with two warrior soldiers gives 3. Without a hero config he
// counts as 0.
int32_t Warriors() {
    static const Engine::Query Soldiers =
        Engine::All<SoldierTag, FriendTag, AttributeDataComponent>().None<RemoveTag>();
    const HeroConfig* hero = PlayerSelfDatabase::msHeroConfig;
    int32_t count = hero && hero->profession == VK_Base::Occupation::Warrior ? 1 : 0;
    EntityWorldManager::World().Each(Soldiers, [&](const AttributeDataComponent& soldier) {
        if (soldier.occupation == VK_Base::Occupation::Warrior) ++count;
    });
    return count;
}

// They circle the hero, whoever owns the skill.
const ButtonWay<ImmortalRuneSkill> s_runes([](const ImmortalRuneSkill& skill, Entity owner) {
    const Entity hero = PlayerSelfDatabase::entity;
    Vector3 centre;
    if (!Manager::QueryPosition(hero, centre)) return true;
    // The time comes from the owner's bonuses, though the protection goes to the hero. Runes and
    // protection share this value, so they last equally long.
    const float lasts = SkillUtils::DuringTime(owner, skill.duringTime);
    Manager::AddBufferElement(
        hero, VK_Battle::LimitedTimeEnhancementBuffer{.time = lasts, .damageReduction = skill.damageReduceRate});

    Sender sender(SkillUtils::CreateSkillBaseData(skill), owner);
    sender.PushFrom = centre;
    const int32_t amount = skill.amount + Warriors();
    for (int32_t i = 1; i <= amount; ++i) {
        // Spreads the runes evenly. With 4 runes the angles are 90, 180, 270 and 360 degrees, so
        // the first starts at centre + (0, distance). An amount of 0 or less skips the loop, so
        // there is no division by zero. The movement gets degrees, the cosine and sine radians.
        const float angle = 360 / static_cast<float>(amount) * static_cast<float>(i);
        const float radians = glm::radians(angle);
        using VK_Battle::MoveType;
        sender.Send(centre + skill.distance * Vector3(std::cos(radians), std::sin(radians), 0),
                    LifeTimeComponent{.lifeTime = lasts},
                    VK_Battle::VK2DMoveComponent{
                        .speed = skill.speed,
                        .moveType = skill.isAroundPoint ? MoveType::AroundPoint : MoveType::AroundEntity,
                        .radius = skill.distance,
                        .currentAngle = angle,
                        .parentEntity = hero,
                        .selfRound = skill.isSelfRound,
                        .targetPos = centre},
                    VK_Battle::SpiralShieldComponent{.fatherEntity = hero});
    }
    return true;
});

const ButtonWay<YasakaniNoMagatamaSkill> s_magatama([](const YasakaniNoMagatamaSkill& skill, Entity owner) {
    // The callback keeps a reference to the skill, so the row must outlive the choice. The Sender
    // is built inside it and so reflects the owner at the moment the point is given.
    SkillButtons::ChoosePoint([&skill, owner](Vector3 point) {
        if (skill.talkSound2 > 0) AudioManager::SoundPlay(skill.talkSound2, true);
        const Sender by(SkillUtils::CreateSkillBaseData(skill), owner);
        // The push bonus adds to the damage rate: a bonus of 0.2 at a rate of 0.5 on top of 1
        // gives 1.1.
        Plant(by, skill, point, PushBonus(by) * skill.knockForce2DamageRate + skill.damageRate);
        skill.DelaySound();
    });
    return true;
});

}  // namespace
}  // namespace AI
