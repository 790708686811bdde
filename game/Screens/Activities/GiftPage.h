#pragma once

#include "game/Screens/Activities/ActivityPages.h"
#include "game/Screens/Activities/PackList.h"

namespace VK_UI {

// Packs for new players, while they are offered.
class GiftPage final : public ActivityPage {
public:
    static bool IsOffered();
    static bool Waits();
    void ShowPage() override;

private:
    Ref<AI::Timer> m_clock;
    Bound<Text> m_restDay{this, "m_restDay"};
    Panel<PackList> m_allgift{this, "m_allgift"};
};

}  // namespace VK_UI
