#pragma once

#include "game/Battle/BattleParts.h"
#include "game/Rules/Items/ChestRewards.h"

namespace VK_Battle {

// What the things on the field ask of the screens. Each screen sets its own once, from its own .cpp file. Until it
// exists the battle goes on, as if the player had agreed to whatever he is offered.
struct ItemParts {
    template <class F>
    using Answer = VK_Base::Answer<F>;
    template <class... A>
    using Hook = Varnok::Hook<A...>;

    // Cards for a new level, PlayerSelfDatabase::upgradeLevel times. Nothing when they are being offered already.
    static inline Hook<> OfferCards{"LevelUpUIForm"};

    // --- Chests. The number is the kind of the building, or 0 for a plain chest.
    static inline Hook<Engine::Entity, int32_t> ShowUnlocking{"ChestUnlock"};  // until it is open, or he has gone
    static inline Hook<const std::vector<int32_t>&> ShowSkills{"SkillChestUIForm"};
    static inline Answer<void(const ChestRandomUIData&)> ShowDraw{&ChestRandomUIData::Take};
    static inline Answer<void(const ChallengeUIData&)> OfferChallenge{&ChallengeUIData::Accept};
    // Counts down, and then lets him have it.
    static inline Answer<void(const ChallengeRewardData&, float seconds)> StartChallenge{
        &ChallengeRewardData::TakeAfter};

    // At the border of the picture; it clears isSummoned when it leaves.
    static inline Hook<const PromptArrowComponent&> ShowArrow{"PromtArrow"};
};

}  // namespace VK_Battle
