#pragma once

#include <set>

#include "engine/UI/TextInput.h"
#include "game/Account/State/LevelState.h"
#include "game/Screens/Gifts/GiftEntries.h"
#include "game/Screens/Hub/HubEntries.h"
#include "game/Screens/Hub/TaskLineUIGroup.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace Msg {
class ChatInfo;
}  // namespace Msg

namespace VK_UI {

// The room from which everything starts: the player's character, what he owns, and the ways to all other screens.
class MainUIForm final : public UIFormBase, public MainUIFormState {
public:
    bool NeedCache() const override { return true; }
    Ref<Button> GetGuideButton(const std::string& memberName) override;
    bool TakesGuide() const override { return m_isInFront && !m_hasNews; }  // not before it has looked for its own
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;

    void SetFuncActive();  // after functions have opened

    // --- Whether something waits there for the player. Other screens show ways to these, too.
    static bool CityRed();
    static bool HeroRed();
    static bool SoldierRed();
    static bool AllHeroHasEquipmentCanEquip();
    static bool AllHeroHasRelicCanEquip();
    static bool IsUnseen(int32_t unit);  // a hero or legend whom the player hasn't looked at there

private:
    void Open(const HubEntry& row);
    FreeTask<> Begin();
    void ShowHub();  // once at each opening
    bool IsInFront() const;
    void ShowLevel();
    bool m_IsShown = false;
    FreeTask<> PrepareScreens();
    std::vector<Engine::Ref<const Engine::Picture>> m_prepared;
    FreeTask<> AskForNews(bool isNewDay = false);
    FreeTask<> Renew();
    FreeTask<> OpenTeamPanel();
    void LoadPortrait(bool Show);  // with the character's entrance, which the first visit of a day has anyway
    void ShowChatText(const std::shared_ptr<Msg::ChatInfo>& info);
    void UpdataHeadImage();
    void EverySecond();
    void SetUpGMPanel();
    using Screens = std::vector<std::string_view>;
    void Guide(std::string_view node, Screens lessons = {});
    void LetHimDecline();  // with a press elsewhere
    void GuideOn();
    Screens m_lessons;                                                    // to which it points the way
    static inline std::set<std::string_view>& s_followed = PerSession();  // to where he has gone since he was here

    EntryButtons m_entries{this, HubEntries()};

    Bound<Image> m_CG{this, "m_CG"};
    Bound<SceneObject> m_Portrait{this, "m_Portrait"};
    Bound<Image> m_CharacterImg{this, "m_Portrait/m_CharacterImg"};

    Bound<Text> m_Username{this, "m_Headicon/m_Username"};
    Bound<Text> m_Citylevel{this, "m_Headicon/m_Citylevel"};
    Bound<Image> m_userTitle{this, "m_Headicon/m_userTitle"};
    Bound<Image> m_Head{this, "m_Headicon/m_Head"};
    Bound<Image> m_Frame{this, "m_Headicon/m_Frame"};

    TicketPurses m_purses{this, "MoneyPanel"};
    Bound<Text> m_TicketTime{this, "MoneyPanel/m_TicketTime"};

    Bound<Text> m_level{this, "m_Zx/m_level"};
    Bound<Image> m_SprintIcon{this, "m_ActSummon/Icon"};
    Bound<Image> m_NewSoldierIcon{this, "m_NewSoldier/Icon"};
    Bound<SceneObject> m_CityShadow{this, "m_City/m_CityShadow"};
    Bound<Text> m_Citytime{this, "m_City/m_CityShadow/m_Citytime"};
    Bound<Text> m_Chat{this, "m_ChatOpen/m_Words"};
    Panel<TaskLineUIGroup> m_TaskLine{this, "TaskLine"};
    Panel<GiftEntries> m_Gifts{this, "m_Gifts"};

    Bound<Engine::HollowOutMask> m_MainUIFormGuide{this, "m_MainUIFormGuide"};
    Bound<SceneObject> m_GMpanel{this, "m_GMpanel"};
    Bound<Engine::TextInput> m_GMCode{this, "m_GMpanel/m_GMCode"};
    Bound<Button> m_SendGMCode{this, "m_GMpanel/m_SendGMCode"};
    Bound<Button> m_CloseGMCode{this, "m_GMpanel/m_CloseGMCode"};

    bool m_hasNews = true, m_isInFront = false, m_isGuideNew = false;
};

}  // namespace VK_UI
