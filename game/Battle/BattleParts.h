#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "engine/Ecs/World.h"
#include "game/Basics/Events/Hook.h"
#include "game/World/Damage/HealthComponents.h"

class LuckConfig;
class SkillConfig;
class SoldierConfig;

namespace MonsterAI {
class MatrixData;
}

namespace VK_Base {

// A question to a part above; until that part sets the function, the answer is the default.
template <class F>
class Answer;
template <class R, class... A>
class Answer<R(A...)> : public std::function<R(A...)> {
    using Base = std::function<R(A...)>;

public:
    Answer() : Base([](A...) { return R(); }) {}
    using Base::Base;
    using Base::operator=;
};

// What the making of units and the state of a battle ask of the parts above them: the minds of units, their skills, the
// screens. Each part sets its own once, from its own .cpp file.
struct BattleParts {
    using Entity = Engine::Entity;
    using Text = const std::string&;
    static constexpr auto Yes = [](auto&&...) { return true; };

    // Seconds since the battle began, as its clock counts them. Without a clock no win is in time.
    static inline Answer<float()> BattleTime{[] { return std::numeric_limits<float>::infinity(); }};

    // --- Minds. False when a unit can't get one.
    struct SoldierMind {
        std::string tree;  // empty: that of its kind
        bool isNotMass = false;
    };
    static inline Answer<bool(int32_t id, Entity soldier, const SoldierMind& mind)> StartSoldierAI{Yes};
    static inline Answer<bool(int32_t id, Entity soldier)> StartMonsterSoldierAI{Yes};
    // Monsters that march as one.
    using Matrix = std::shared_ptr<MonsterAI::MatrixData>;
    static inline Answer<Matrix(const std::vector<Entity>& members, Engine::Vector4 param)> FormMatrix;
    struct MonsterMind {
        int32_t stateMode = 0;
        Matrix matrix;
        bool bNeedCheckWait = false;
    };
    static inline Answer<bool(int32_t id, Entity monster, const MonsterMind& mind)> StartMonsterAI{Yes};
    // Tells the skill that it runs now to storm in a direction; false when it runs none.
    static inline Answer<bool(Entity monster)> AimRush;
    static inline Answer<bool(int32_t id, Entity hero)> StartHeroAI{Yes}, StartArenaHeroAI{Yes};

    // --- Skills
    // What others must know of its kind.
    struct SkillTraits {
        bool isBuffer = false;  // changes numbers and never acts
        bool isRush = false, isBladeArray = false;
        bool waitsForStart = false;  // of a battle in an arena or a trial
    };
    static inline Answer<SkillTraits(const SkillConfig& skill)> TraitsOf;
    // For good; `owner` is the id of the unit's row, or -1 when that doesn't matter.
    static inline Varnok::Hook<Entity, const SkillConfig&, int32_t> ExecuteSkill{"ExecuteSkill"};
    static inline Varnok::Hook<Entity, const SkillConfig&> AddSkill{"AddSkill"};
    static inline Varnok::Hook<Entity, int32_t> MarkSummonSkill{"MarkSummonSkill"};
    static inline Varnok::Hook<const LuckConfig&, bool> ApplyLuck{"ApplyLuck"};

    // --- Screens
    static inline Varnok::Hook<Entity, int32_t, const Varnok::HealthComponent&> ShowBossHp{"ShowBossHp"};
    static inline Varnok::Hook<Entity> ShowBossDrops{"ShowBossDrops"};  // in the battle royale
    static inline Varnok::Hook<int32_t> UpdateEnhancementAfterKillSkillData{"UpdateEnhancementAfterKillSkillData"};
    struct Bubble {
        Entity owner;
        Engine::Vector3 offset;
        int32_t info = 0;
        int32_t itemType = 0;
        const SoldierConfig* soldier = nullptr;
    };
    static inline Varnok::Hook<const Bubble&> ShowBubble{"ShowBubble"};
    static inline Varnok::Hook<Engine::Vector2, float, Text> ShowSubtitles{"ShowSubtitles"};
    // What the heroes of a trial have, by its difficulty; all 0 without one.
    struct TrialHero {
        float atk = 0, hp = 0;
        int32_t damageRate = 0, defentrate = 0, criticalRate = 0, resistCrit = 0;
        bool operator==(const TrialHero&) const = default;
    };
    static inline Answer<TrialHero()> TrialBaseHero;

    // --- Glows
    struct DropGlow {
        int32_t id = 0;     // of the item or the piece of equipment
        int32_t rank = 0;   // ::Rank
        int32_t count = 0;  // 0 for equipment
        Entity item;
        Engine::Vector3 position;
    };
    static inline Varnok::Hook<const DropGlow&> ShowDrop{"ShowDrop"};
};

}  // namespace VK_Base
