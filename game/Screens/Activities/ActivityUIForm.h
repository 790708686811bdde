/*
 * Declares the activity hub, a frame of tabs with one page panel for each. The form holds the
 * purses, the tabs and the panels, while the data lives in the shared state it inherits from
 * ActivityUIFormState. Begin sets up either the full hub or the bare greeting, and ShowTabs and
 * ShowPage keep it current.
 */
#pragma once

#include "game/Screens/Activities/ActivityPages.h"
#include "game/Screens/Activities/GiftPage.h"
#include "game/Screens/Widgets/Tabs.h"

namespace VK_UI {

// Tabs and pages are matched by value, so gaps and order don't matter. eNone has neither tab nor
// page.
ENGINE_ENUM(EActivityType, int32_t, eNone = 0, eDailyTicket = 1, eGift = 9, ePactWindDragon = 16, eEightSignIn = 17,
            eWaterTreasure = 18, eAll = 99)

// All that runs for some time, one page each. Opened with true, it shows only the sign-in: so it greets the player in
// the hub, once after each log-in.
class ActivityUIForm final : public UIFormBase, public ActivityUIFormState {
public:
    // True until the screen has been opened once in the session, whether by the greeting or by the
    // player.
    static inline bool& mbNeedAutoOpen = PerSession(true);

    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;
    bool IsGreeting() const override { return m_return->Object().IsActiveSelf(); }

private:
    FreeTask<> Begin(bool isGreeting);
    Task<bool> AskForAll();
    void ShowTabs();
    void ShowPage(EActivityType type);

    // Ties a tab's type to the panel that draws it.
    struct Page {
        EActivityType Type;
        Ref<ActivityPage> Shows;
    };
    std::vector<Page> Pages() const;

    // The usual close button and the purses are its children, so hiding it for a greeting takes
    // them along. That is why m_return exists beside it.
    Bound<SceneObject> m_background{this, "m_background"};
    Bound<Button> m_returnClose{this, "m_background/m_returnClose"};
    Panel<ItemPurse> m_Diamonds{this, "m_background/m_Diamonds"};
    Panel<ItemPurse> m_Tickets{this, "m_background/m_Tickets"};
    Bound<Text> m_TicketLimit{this, "m_background/m_TicketLimit"};
    Panel<ItemPurse> m_ADCard{this, "m_background/m_ADCard"};
    // The last name of each tab is the node of its panel below; the two have to change together.
    PageTabs<EActivityType> m_Tabs{this,
                                   {{EActivityType::eAll, {"OverView", {}, "m_AllPanel"}},
                                    {EActivityType::eEightSignIn, {"EightSignIn", {}, "m_SignPanel"}},
                                    {EActivityType::eDailyTicket, {"DailyTicket", {}, "m_TicketPanel"}},
                                    {EActivityType::eWaterTreasure, {"Water", {}, "m_AdReward"}},
                                    {EActivityType::ePactWindDragon, {"Wind", {}, "m_ActivityWindUIForm"}},
                                    {EActivityType::eGift, {"Gift", {}, "m_NewGift"}}}};
    Panel<OverviewPage> m_AllPanel{this, "m_AllPanel"};
    Panel<SignPage> m_SignPanel{this, "m_SignPanel"};
    Panel<CouponPage> m_TicketPanel{this, "m_TicketPanel"};
    Panel<WaterPage> m_AdReward{this, "m_AdReward"};
    Panel<WindPage> m_Wind{this, "m_ActivityWindUIForm"};
    Panel<GiftPage> m_NewGift{this, "m_NewGift"};
    Bound<Button> m_return{this, "m_return"};  // of the greeting
};

}  // namespace VK_UI
