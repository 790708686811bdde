/*
 * Describes the red dots of the temple as a tree: a page gets its dots from Fill, whose leaves ask
 * TempleUIFormState whether an entry is pending or a reward can be taken. The map page contains
 * other pages, so Fill uses TempleLeftButton, whose own Below is Fill. The hub's dot asks the
 * three outer pages.
 */
#include "game/DuveDez/VK_UI/Temple/TempleReds.h"

#include "game/DuveDez/Config/Battle/LuckConfig.h"
#include "game/DuveDez/Config/Growth/EquipmentConfig.h"
#include "game/DuveDez/Config/Growth/PotentialConfig.h"
#include "game/DuveDez/Config/Texts/PortraitConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/VK_UI/RedDots/HubDot.h"

namespace VK_UI::RedDots {
namespace {

using PageType = TempleUIFormState::PageType;
using Row = const SerializationConfigBase*;

constexpr RedDot<Row> TempleItem{.Need = [](Row row) { return TempleUIFormState::IsPending(*row); }};
constexpr RedDot<int32_t> TempleReward{"ShowReward", &TempleUIFormState::CanTack};

// The leaves hold plain pointers to the table's rows, so the table must outlive the tree.
template <class Table>
void AddRows(BaseRed& page) {
    for (const auto& row : DataConfig::Get<Table>().values) page.Add(TempleItem, row.get());
}

void Fill(BaseRed& page, PageType type) {
    constexpr int32_t Rewards = 4;
    switch (type) {
        case PageType::eHero: return AddRows<HeroDataConfig>(page);
        case PageType::eSoldier: return AddRows<SoldierDataConfig>(page);
        case PageType::eEquip: return AddRows<EquipmentDataConfig>(page);
        case PageType::eHead: return AddRows<HeadDataConfig>(page);
        case PageType::eTitle: return AddRows<TitleDataConfig>(page);
        case PageType::eFrame: return AddRows<FrameDataConfig>(page);
        case PageType::eQianNeng: return AddRows<PotentialGroupDataConfig>(page);
        case PageType::eLuck:
            // Hidden cards are left out, so that they can't light the page.
            for (const auto& row : DataConfig::Get<LuckDataConfig>().values)
                if (!row->isHide) page.Add(TempleItem, row.get());
            return;
        case PageType::eMap:
            // eMap itself must never be in this list, or the tree would have no end.
            for (const PageType inner : {PageType::eLuck, PageType::eEquip, PageType::eQianNeng, PageType::eHead,
                                         PageType::eFrame, PageType::eTitle})
                page.Add(TempleLeftButton, inner);
            // The rewards count from 0, so these are steps 0 to 3.
            for (int32_t step = 0; step < Rewards; ++step) page.Add(TempleReward, step);
    }
}

}  // namespace

// Initialised at compile time, so it is ready before s_temple or another static object uses it.
constinit const RedDot<PageType> TempleLeftButton{.Shows = "ShowLeftRed", .Below = &Fill};

namespace {

const HubDot s_temple("m_Temple", [] {
    // The other six pages are reached through eMap.
    const PageType pages[] = {PageType::eHero, PageType::eSoldier, PageType::eMap};
    return std::ranges::any_of(pages, [](PageType page) { return RedTree(TempleLeftButton, page).NeedRed(); });
});

}  // namespace
}  // namespace VK_UI::RedDots
