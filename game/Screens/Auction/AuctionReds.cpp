/*
 * Lights the auction's dot in the hub while its reward, a purchase or a sale waits for the player.
 */
#include "game/Account/State/AuctionState.h"
#include "game/Screens/RedDots/HubDot.h"

namespace VK_UI {
namespace {

using State = AuctionUIFormState;

const HubDot s_auction("m_Auction", [] {
    return State::RewardWaits() || State::RecordsWait(State::RecordType::eMy)
           || State::RecordsWait(State::RecordType::eSell);
});

}  // namespace
}  // namespace VK_UI
