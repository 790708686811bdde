/*
 * Shows the new players' packs and tells whether they are still on offer. The bags in the shop
 * state supply both the packs and the end time, and the static checks let the hub decide on tab
 * and dot without the page.
 */
#include "game/Screens/Activities/GiftPage.h"

#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Tables/Messages/GiftBagInfo.h"

namespace VK_UI {
namespace {

Packs Offered() {
    Packs packs;
    // A bag whose pack isn't in the tables is left out.
    for (const auto& bag : GiftCityUIFormState::mNewPlayer)
        if (const auto* pack = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId()), false))
            packs.push_back(pack);
    std::ranges::sort(packs, {}, &PackageConfig::id);
    return packs;
}

// All of them end together; 0 stands for never.
uint64_t End() {
    const auto& bags = GiftCityUIFormState::mNewPlayer;
    return bags.empty() ? 0 : bags.front()->EndTime();
}

}  // namespace

ENGINE_REGISTER(GiftPage, UIFormBase);

bool GiftPage::IsOffered() {
    // End() is 0 both without bags and for an endless offer, so emptiness has to be checked
    // separately.
    return !GiftCityUIFormState::mNewPlayer.empty() && (!End() || ServerTime::SecondsUntil(End()) > 0);
}
// Only what costs nothing calls a new player.
bool GiftPage::Waits() {
    Packs free = Offered();
    std::erase_if(free, [](const auto* pack) { return pack->dbnumber != PackageConfig::EPackageBGType::eFree; });
    return IsOffered() && PackList::Waits(free);
}

void GiftPage::ShowPage() {
    // The clock is started once, however often the page is shown, and not at all for an endless
    // offer.
    if (End() && !m_clock) m_clock = ShowEnd(*this, m_restDay, &End, nullptr, true);
    m_allgift->Show(Offered());
}

}  // namespace VK_UI
