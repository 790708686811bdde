/*
 * Two buffers about a unit's death: one brings it about after a set time, the other answers it by
 * creating new monsters. The first works through Repeat, the second through a trigger that Listen
 * keeps, so both stop when the buffer is cleared.
 */
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/SkillEvents.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Units/UnitComponents.h"

// What the end of a unit is.
namespace AI::SkillAI {
namespace {

class DestroySelfSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        // Repeat leaves out a unit that is dead already, so it isn't tagged again.
        Repeat(static_cast<float>(Config<DestroySelfSkill>().destroyTime),
               [owner] { Manager::AddTag<VK_Battle::HPZeroTag>(owner); });
    }
};
ENGINE_REGISTER(DestroySelfSkillAI, SkillBuffer);

// Others come out of it. Those of a final boss are final bosses.
class SlimeSplitSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        Manager::AddTag<SlimeSplitTag>(owner);
        // The event tells of any monster, hence the comparison. It comes before the death is
        // carried out, while the owner's position and tags can still be read.
        Listen(VK_Battle::MonsterDieBefore, [=, this](Entity monster) {
            if (monster == owner) Split(owner);
        });
    }
    void RemoveBuffer(Entity owner) override { Manager::RemoveTag<SlimeSplitTag>(owner); }

    void Split(Entity owner) {
        const auto& skill = Config<SlimeSplitSkill>();
        if (!skill.talkPic.empty()) TriggerBus::PostTrigger(SkillTalk, skill.id);
        skill.DelaySound();
        if (skill.talkSound > 0) Varnok::AudioManager::SoundPlay(skill.talkSound, true);

        Varnok::MonsterCreateElement order;
        order.boss = skill.isAsBoss;
        order.monsterID = skill.summonID;
        order.bornCount = skill.count;
        order.bornRadius = skill.summonRadius;
        order.bornPos = Position();
        order.parameter = skill.summonMonsterParameter;
        // Filled by CreateMonster with those it made; the marking below needs them.
        std::vector<Entity> children;
        VK_Base::SummonManager::CreateMonster(order, &children);
        // Children of other units stay plain monsters and don't touch the count of bosses.
        if (!Manager::HasTag<VK_Base::FinalBossComponent>(owner)) return;
        for (const Entity child : children)
            Manager::AddComponentImmediate(child, VK_Base::FinalBossComponent{skill.summonID});
        // Counts those really made, not the number ordered: three children raise the total by
        // three.
        VK_Base::InGamingData::totalBossNum += static_cast<int32_t>(children.size());
    }
};
ENGINE_REGISTER(SlimeSplitSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
