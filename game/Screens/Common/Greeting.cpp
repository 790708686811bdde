/*
 * Keeps the registered greetings and lets the first that has something to show open it.
 */
#include "game/Screens/Common/Greeting.h"

namespace VK_UI {
namespace {

// Static objects in other files register here, so the list is made at its first use, whichever of
// them comes first.
std::vector<bool (*)()>& Greetings() {
    static std::vector<bool (*)()> all;
    return all;
}

}  // namespace

Greeting::Greeting(bool (*greet)()) {
    Greetings().push_back(greet);
}

void Greeting::Next() {
    // any_of stops at the first true, so one call opens one greeting at most.
    if (AreOn) std::ranges::any_of(Greetings(), [](const auto greet) { return greet(); });
}

}  // namespace VK_UI
