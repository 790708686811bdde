#pragma once

#include <span>

#include "engine/Core/Task.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"

// Heroes wear equipment and relics. Screens treat both alike; what sets them apart stands here.
namespace VK_UI {

template <class Piece>
struct Gear;

template <>
struct Gear<VK_Base::Data::EquipmentInfo> {
    using Piece = VK_Base::Data::EquipmentInfo;
    using Row = EquipmentConfig;
    using Part = EquipmentPart;
    static constexpr bool IsRelic = false;
    static constexpr auto Worn = &VK_Base::Data::HeroInfo::equips;
    static std::vector<Piece>& Owned() { return VK_Base::Data::AccountInfo::GetInstance().accountEquipmentInfos; }

    static std::string PartName(Part part);
    static double Score(const Piece& piece);
    static bool CanWear(const Piece& piece, int32_t heroId);
    static bool FillsEmptyPlace(const Piece& piece, int32_t heroId);
    // False when the server refuses. The hero's page hears of what has changed.
    static Engine::Task<bool> Wear(std::vector<uint64_t> onlyIds, int32_t heroId);
    static Engine::Task<bool> TakeOff(uint64_t onlyId, int32_t heroId);
};

template <>
struct Gear<VK_Base::Data::RelicEquipmentInfo> {
    using Piece = VK_Base::Data::RelicEquipmentInfo;
    using Row = RelicConfig;
    using Part = RelicPart;
    static constexpr bool IsRelic = true;
    static constexpr auto Worn = &VK_Base::Data::HeroInfo::relicEquips;
    static std::vector<Piece>& Owned() { return VK_Base::Data::AccountInfo::GetInstance().accountRelicEquipmentInfos; }

    static std::string PartName(Part part);
    static double Score(const Piece& piece);
    static bool CanWear(const Piece&, int32_t) { return true; }
    static bool FillsEmptyPlace(const Piece& piece, int32_t heroId);
    static Engine::Task<bool> Wear(std::vector<uint64_t> onlyIds, int32_t heroId);
    static Engine::Task<bool> TakeOff(uint64_t onlyId, int32_t heroId);
};

// The account's record of a piece; null when the player doesn't have it any more.
template <class Piece>
const Piece* FindOwned(uint64_t onlyId) {
    const auto& owned = Gear<Piece>::Owned();
    const auto found = std::ranges::find(owned, onlyId, &Piece::onlyId);
    return onlyId && found != owned.end() ? &*found : nullptr;
}

// What a hero wears of a kind, by place; 0 for nothing. Empty for heroes that the player doesn't have.
template <class Piece>
std::span<const uint64_t> WornBy(int32_t heroId) {
    const auto* hero = VK_Base::Data::FindId(VK_Base::Data::AccountInfo::GetInstance().accountHeroInfos, heroId);
    return hero ? std::span<const uint64_t>(hero->*Gear<Piece>::Worn) : std::span<const uint64_t>();
}

// The points of all that a hero wears of a kind.
template <class Piece>
double WornScore(int32_t heroId) {
    double score = 0;
    for (const uint64_t onlyId : WornBy<Piece>(heroId))
        if (const Piece* piece = FindOwned<Piece>(onlyId)) score += piece->score;
    return score;
}

}  // namespace VK_UI
