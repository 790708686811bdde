/*
 * Decides where the temple shows red dots. A page is red through the things below it: its pending
 * rows or, for eMap, the six handbook pages and the reward steps. The hub's dot asks the three top
 * pages in turn and stops at the first red one.
 */
#include "game/Screens/Temple/TempleReds.h"

#include "game/Screens/RedDots/HubDot.h"
#include "game/Tables/Config/Growth/TempleStep.h"

namespace VK_UI::RedDots {
namespace {

using PageType = TempleUIFormState::PageType;
using Row = TempleUIFormState::Row;

constexpr RedDot<Row> TempleItem{.Need = [](Row row) { return TempleUIFormState::IsPending(*row); }};
constexpr RedDot<int32_t> TempleReward{.Need = &TempleUIFormState::CanTack};

void Fill(BaseRed& page, PageType type) {
    if (type != PageType::eMap) {
        for (const Row row : TempleUIFormState::RowsOf(type)) page.Add(TempleItem, row);
        return;
    }
    // These inner pages come back to Fill with their own type and take the branch above, so the
    // nesting ends there.
    for (const PageType inner :
         {PageType::eLuck, PageType::eEquip, PageType::eQianNeng, PageType::eHead, PageType::eFrame, PageType::eTitle})
        page.Add(TempleLeftButton, inner);
    for (size_t step = 0; step < TempleStep::All().size(); ++step) page.Add(TempleReward, static_cast<int32_t>(step));
}

}  // namespace

constinit const RedDot<PageType> TempleLeftButton{.Shows = "ShowLeftRed", .Below = &Fill};

namespace {

const HubDot s_temple("m_Temple", [] {
    const PageType pages[] = {PageType::eHero, PageType::eSoldier, PageType::eMap};
    return std::ranges::any_of(pages, [](PageType page) { return RedTree(TempleLeftButton, page).NeedRed(); });
});

}  // namespace
}  // namespace VK_UI::RedDots
