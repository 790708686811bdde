/*
 * Turns ids and the server's items into rewards that a screen can show. FactsOf finds the range an
 * id lies in and calls that range's reader, which takes picture, rank and words from the right
 * table. Promised rewards go through ChangeDicRewardToList, received ones through RewardsOf, and
 * ShowRewardItems opens a form with the latter. SignOf uses the same facts to tell whom a relic's
 * effect is for.
 */
#include "game/Screens/Tools/RewardTools.h"

#include "game/Account/Tools/EquipmentTools.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/Item.h"

namespace VK_UI::VKTools {
namespace {

using Kind = RewardFacts::Kind;

const std::string Icons = "ItemIcon/", Characters = "CharacterPic/";

// `describe` turns a row into its picture address and rank, the two things that the tables name
// differently.
template <class R, class F>
RewardFacts Read(Kind kind, int32_t id, F&& describe) {
    // The kind is set even when the row is missing; Row, Picture and Quality then keep their
    // defaults. A known kind is therefore no proof of a row.
    RewardFacts facts{.Is = kind};
    if (const R* row = DataConfig::GetConfig<R>(id)) {
        facts.Row = row;
        std::tie(facts.Picture, facts.Quality) = describe(*row);
        // Decided when compiling, table by table: rows without a `des` field leave Words as it is.
        if constexpr (requires { row->des; }) facts.Words = row->des;
    }
    return facts;
}
template <class R>
RewardFacts ReadIcon(Kind kind, int32_t id, const std::string& folder) {
    return Read<R>(kind, id, [&](const R& row) { return std::pair(folder + row.icon, row.rank); });
}

// FactsOf goes through this from the top and the first range that has the id wins. A new kind of
// goods needs an entry here, or its ids come back as empty facts. The readers are plain function
// pointers, so the lambdas can't capture anything.
constexpr std::pair<IdRange, RewardFacts (*)(int32_t id)> Ranges[] = {
    {IdRanges::Items, [](int32_t id) { return ReadIcon<ItemConfig>(Kind::Item, id, Icons); }},
    {IdRanges::Heroes,
     [](int32_t id) {
         // Heroes count as Legend whatever their row says.
         return Read<HeroConfig>(Kind::Hero, id,
                                 [](const auto& row) { return std::pair(Characters + row.headIcon, Rank::Legend); });
     }},
    {IdRanges::Soldiers,
     [](int32_t id) {
         return Read<SoldierConfig>(Kind::Soldier, id,
                                    [](const auto& row) { return std::pair(Characters + row.headIcon(), row.rank); });
     }},
    {IdRanges::Equipment, [](int32_t id) { return ReadIcon<EquipmentConfig>(Kind::Equipment, id, Icons); }},
    {IdRanges::Relics, [](int32_t id) { return ReadIcon<RelicConfig>(Kind::Relic, id, Icons); }},
    {IdRanges::Heads, [](int32_t id) { return ReadIcon<HeadConfig>(Kind::Head, id, Characters); }},
    {IdRanges::Titles,
     [](int32_t id) {
         return Read<TitleConfig>(Kind::Title, id,
                                  [](const auto& row) { return std::pair(Icons + row.itemIcon, row.rank); });
     }},
    {IdRanges::Frames, [](int32_t id) { return ReadIcon<FrameConfig>(Kind::Frame, id, Characters); }},
};

}  // namespace

// An id outside all ranges gives default facts rather than an error.
RewardFacts FactsOf(int32_t id) {
    for (const auto& [range, read] : Ranges)
        if (range.Has(id)) return read(id);
    return {};
}

Engine::Value RewardFacts::Described() const {
    return Boxed(Row);
}

RelicSign SignOf(const VK_Base::Data::RelicEquipmentInfo& relic) {
    // The second entry decides the sign. A relic with fewer than two entries gets id 0, which ends
    // in an empty sign below.
    const int32_t entry = relic.equipmentEntrys.size() >= 2 ? relic.equipmentEntrys[1].entryId : 0;
    const auto* effect = entry >= 1 ? DataConfig::GetConfig<EquipmentEffectConfig>(entry) : nullptr;
    if (!effect) return {};
    // The effect's target is itself an id, so it is looked up like a reward. Only heroes and
    // soldiers lend their picture; for other targets it stays empty.
    const RewardFacts target = FactsOf(effect->target);
    const auto* row = DataConfig::GetConfig<RelicConfig>(relic.id);
    // The list is text with commas: "11,12" makes entry 12 a common one. Without a relic row no
    // entry is common.
    const auto common = row ? DataConfig::ParseIntList(row->commonEntry, ',') : std::vector<int32_t>();
    return {target.Is == Kind::Hero || target.Is == Kind::Soldier ? target.Picture : std::string(),
            std::ranges::count(common, entry) > 0};
}

std::vector<RewardItemDetail> ChangeDicRewardToList(const SerializationConfigBase::IntMap& reward) {
    std::vector<RewardItemDetail> list;
    for (const auto& [id, count] : reward) {
        const RewardFacts facts = FactsOf(id);
        // Only these three kinds are listed. Equipment, relics, heads, titles and frames become
        // None and are dropped below.
        const RewardType type = facts.Is == Kind::Item      ? RewardType::Item
                                : facts.Is == Kind::Hero    ? RewardType::Hero
                                : facts.Is == Kind::Soldier ? RewardType::Soldier
                                                            : RewardType::None;
        if (type != RewardType::None)
            list.push_back({.id = id, .num = count, .rewardType = type, .rank = facts.Quality});
    }
    std::ranges::stable_sort(list, [](const RewardItemDetail& a, const RewardItemDetail& b) {
        // Rank and id are swapped between the sides to sort them downwards, while the type goes
        // upwards. Within a type, rank 5 comes before rank 3, and at equal rank id 1002 before
        // 1001.
        return std::tuple(a.rewardType, b.rank, b.id) < std::tuple(b.rewardType, a.rank, a.id);
    });
    return list;
}

// --- What the player has got

std::vector<RewardItemDetail> RewardsOf(const std::vector<std::shared_ptr<Msg::Item>>& items) {
    std::vector<RewardItemDetail> rewards;
    for (const auto& item : items) {
        const auto id = static_cast<int32_t>(item->Id()), count = static_cast<int32_t>(item->Num());
        const auto same = std::ranges::find(rewards, id, &RewardItemDetail::id);
        // Plain items of one id are added up, so 3 and 4 become a single reward of 7. Other kinds
        // stay apart, since each piece can carry its own relic or equipment details.
        if (same != rewards.end() && FactsOf(id).Is == Kind::Item) {
            same->num += count;
            continue;
        }
        // The reference holds only until the vector grows again, so it must not be kept beyond
        // this round.
        RewardItemDetail& reward = rewards.emplace_back();
        reward.id = id;
        reward.num = count;
        if (item->Relic())
            reward.relicEquipmentInfo =
                std::make_shared<VK_Base::Data::RelicEquipmentInfo>(GetRelicEquipmentInfoByNetMess(*item->Relic()));
        if (item->Equip())
            reward.equipmentInfo =
                std::make_shared<VK_Base::Data::EquipmentInfo>(GetEquipmentInfoByNetMess(*item->Equip()));
    }
    return rewards;
}

void ShowRewardItems(const std::vector<std::shared_ptr<Msg::Item>>& items, const std::string& form) {
    // Without goods no form opens.
    if (items.empty()) return;
    const std::vector<RewardItemDetail> rewards = RewardsOf(items);
    const bool hasEquipment = std::ranges::any_of(rewards, [](const auto& reward) { return !!reward.equipmentInfo; });
    // The bag is asked as it stands now, with the account already changed when the call comes from
    // Claim. The tip appears only if this batch brought equipment.
    if (hasEquipment && IsEquipmentBagFull()) UIFormBase::ShowTips(Language("装备背包已满，多余装备已已发送至邮件"));
    VKUIManager::Open(form, UIScene::OutSide, rewards);
}

}  // namespace VK_UI::VKTools
