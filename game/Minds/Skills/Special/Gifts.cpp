/*
 * Buffs that reward the player's hero with items laid in the world, with levels, or with
 * attributes that last a while. They act once, on a repeating timer or on an event they listen to,
 * and take their numbers from config rows. Items go through Drop, which creates one piece at a
 * given place. What has to survive between two events, such as a growing chance or a running
 * bonus, is kept in the buff object itself.
 */
#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Skills/Definitions/LuckBufferSkills.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// What a hero gets by luck: things, levels, and strength from what he picks up.
namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector2, Engine::Vector3;
using Varnok::PlayerSelfDatabase;
using Manager = Varnok::EntityCommonManager;

void Drop(int32_t item, Vector3 place) {
    VK_Base::SummonManager::CreateItem({.itemID = item, .itemCount = 1, .bornPos = place}, false, -1);
}

// Again and again something lies in view.
class KingChestSkillAI final : public ReactingBuffer {
    const KingChestSkill& Row() const { return Config<KingChestSkill>(); }

    void InitStart(Entity owner) override {
        // The first try is made at once and the next ones every cd, but a try before this moment
        // does nothing. With buffStartCD 5 and cd 2, tries at 0, 2 and 4 pass without a drop and
        // the one at 6 is the first that counts, so the delay really ends with the first try after
        // it.
        const double begins = Engine::Time::Game() + Row().buffStartCD;
        const auto drop = [=, this] {
            if (Engine::Time::Game() >= begins) DropAny(owner);
        };
        drop();
        Repeat(Row().cd, drop);
    }
    void DropAny(Entity owner) const {
        const KingChestSkill& skill = Row();
        // One draw decides the kind for the whole drop. With a count of 3, three pieces of that
        // same kind fall, each at its own place. Without a gift or a view nothing falls, and the
        // next repeat tries again.
        const auto* gift = Draw();
        const auto view = Range();
        if (!gift || !view) return;
        Sender by(*this, owner);
        by.Scale = 1;
        for (int32_t i = 0; i < gift->count; ++i) {
            const Vector3 place = FreePlace(*view);
            Drop(gift->id, place);
            if (skill.effectId > 0) by.Show(skill.effectId, place + skill.effectOffset, Once(skill.effectId));
            if (skill.starEffectID > 0)
                by.Show(skill.starEffectID, place + skill.starEffectOffset, Once(skill.starEffectID));
        }
    }
    const KingChestSkill::KingChestItemData* Draw() const {
        // The probabilities are weights and need not add up to 100; only their share of the total
        // matters.
        int32_t total = 0;
        for (const auto& gift : Row().kingChestItemData) total += gift.probability;
        if (total <= 0) {
            LOG::logError("总权重不能为0！");
            return nullptr;
        }
        // Walks down the weights until the drawn number is used up. With weights 20, 30 and 50 and
        // a draw of 35, the first leaves 15 and the second goes to -15, so the second gift is
        // taken. A weight of 0 can't be hit, since it doesn't lower the rest.
        int32_t rest = Engine::SharedRandom().Int(total);
        for (const auto& gift : Row().kingChestItemData)
            if ((rest -= gift.probability) < 0) return &gift;
        return nullptr;
    }
    std::optional<SeenArea> Range() const {
        const Vector2 low = Row().createRangeLeftBot, high = Row().createRangeRightTop;
        // The configured corners count only if they span a real area in both directions; otherwise
        // the whole default view is used.
        return high.x > low.x && high.y > low.y ? SeenArea::Now(low, high) : SeenArea::Now();
    }
    static Vector3 FreePlace(const SeenArea& view) {
        // The search is bounded, because a view full of obstacles would otherwise hold up the game
        // forever. After the last try the hero's own position is used, without asking about
        // obstacles.
        constexpr int Tries = 10000;
        for (int i = 0; i < Tries; ++i) {
            const Vector3 place = view.Any();
            if (!Varnok::EntityWorldManager::IsPointInObstacles(Vector2(place))) return place;
        }
        return PlayerSelfDatabase::Position();
    }
};
ENGINE_REGISTER(KingChestSkillAI, SkillBuffer);

// Perhaps whenever he has chosen a card. Each time without makes the next one more likely.
class LevelUpGetItemSkillAI final : public ReactingBuffer {
    void InitStart(Entity) override {
        Listen(BattleNews::CardTaken, [this](bool) { Roll(); });
    }

    void Roll() {
        const auto& skill = Config<LevelUpGetItemSkill>();
        auto& chance = Engine::SharedRandom();
        // A miss raises the chance for the next card by addProbability. With probability 10 and
        // addProbability 5, a draw of 12 misses at first, but would hit the next time, when 15 is
        // compared with it. A sum of 100 or more can't miss.
        if (addCount + skill.probability < chance.Int(101)) {
            addCount += skill.addProbability;
            return;
        }
        // The bonus starts anew after a hit. All items of the row are given together, at the
        // hero's position.
        addCount = 0;
        for (const int32_t item : skill.items) Drop(item, PlayerSelfDatabase::Position());
        const HeroConfig* hero = HeroConfig::Get(PlayerSelfDatabase::heroID);
        // The voice is only an extra: without a hero row or any voices, the items have been given
        // already. The check also keeps the draw below from running on an empty list.
        if (!hero || hero->standbyVoice.empty()) return;
        const auto voice = static_cast<size_t>(chance.Int(static_cast<int32_t>(hero->standbyVoice.size())));
        Varnok::AudioManager::SoundPlayNewest(hero->standbyVoice[voice]);
    }
    int32_t addCount = 0;  // percent
};
ENGINE_REGISTER(LevelUpGetItemSkillAI, SkillBuffer);

// Levels at once, but what he has learned for the next one is lost.
class LevelUpSkillAI final : public AtOnceAI<LevelUpSkill> {
    void Do(Entity, const LevelUpSkill& skill) override {
        const Entity hero = PlayerSelfDatabase::entity;
        VK_Battle::LevelComponent level;
        if (!Manager::QueryComponent(hero, level)) return;
        level.expNum = 0;
        // Added rather than set, so that levels still waiting to be handled are kept.
        level.levelUpNum += skill.levelUpNum;
        Manager::SetComponent(hero, level);
        // The tag comes after the component is written, so that the levels are counted by the time
        // the hero is marked.
        Manager::AddTag<VK_Battle::LevelUpTag>(hero);
    }
};
ENGINE_REGISTER(LevelUpSkillAI, SkillBuffer);

// Whatever he picks up makes him stronger for a while.
class PickItemBuffSkillAI final : public ReactingBuffer {
    const PickItemBuffSkill& Row() const { return Config<PickItemBuffSkill>(); }

    void InitStart(Entity) override {
        Listen(VK_Battle::OnItemGet, [this](int32_t item) { AppendBuff(item); });
    }
    void AppendBuff(int32_t item) {
        const ItemInGameConfig* row = DataConfig::GetConfig<ItemInGameConfig>(item);
        // Unknown items and excluded types neither start the bonus nor prolong it.
        if (!row || std::ranges::count(Row().excludedType, row->itemInGameType) > 0) return;
        // The flag makes sure that the attributes are applied once, however many items follow.
        // Later items only restart the wait: with a duration of 10 and items at 0 and 6, the bonus
        // ends at 16 and is no stronger than after the first.
        if (!std::exchange(m_isStrong, true)) VK_UI::VKTools::ApplyAttributeConfig(Row().buffList, false);
        AITIME::AITimer::Stop(mWaitTimer);
        // The timer holds a reference to the buff, so the object is still there when the time is
        // up.
        mWaitTimer = AITIME::AITimer::ExWaitSecond(DuringTime(), [self = Engine::Ref(this)] { self->End(); });
    }
    void End() {
        AITIME::AITimer::Stop(mWaitTimer);
        // Reached both from the timer and from the removal of the buff. The flag lets only the
        // first of them take the attributes back, so they aren't subtracted twice.
        if (std::exchange(m_isStrong, false)) VK_UI::VKTools::ApplyAttributeConfig(Row().buffList, true);
    }
    void RemoveBuffer(Entity) override { End(); }
    bool m_isStrong = false;
    Engine::Ref<AITIME::AITimer> mWaitTimer;
};
ENGINE_REGISTER(PickItemBuffSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
