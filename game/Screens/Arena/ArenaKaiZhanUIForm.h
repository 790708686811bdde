#pragma once

#include "game/Screens/Arena/ArenaEditor.h"

namespace Msg {
class AreaPlayerInfo;
class ArenaLineupInfo;
class CommonPlayerInfo;
class S2CAreaStartBattle;
}  // namespace Msg

namespace VK_UI {

// Before a fight: the player's line-up opposite that of the opponent. Opened with his AreaPlayerInfo.
class ArenaKaiZhanUIForm final : public ArenaEditor {
public:
    void OnInit(const Value& userdata) override;

private:
    void Changed() override { Guide(); }
    void Guide();
    FreeTask<> StarTiaoZhan();
    void ShowOther();
    Task<> SaveKuangInfo();  // and into the fight
    void EnterBattle(const Msg::ArenaLineupInfo& own, const Msg::S2CAreaStartBattle& fight);
    void OpenOtherDetail();

    std::shared_ptr<Msg::AreaPlayerInfo> mRoleInfo;
    std::shared_ptr<Msg::CommonPlayerInfo> mOtherInfo;  // null until the server has told
    std::shared_ptr<Msg::ArenaLineupInfo> m_otherLineup;
    std::string CurrentFangName = "def";

    Bound<Button> m_back{this, "m_return"};
    Bound<Button> m_Battle{this, "m_Battle"};
    Bound<Image> m_myHead{this, "VsSet/m_myHead"};
    Bound<Image> m_myFrame{this, "VsSet/m_myFrame"};
    Bound<Text> m_myName{this, "VsSet/m_myName"};
    Bound<SceneObject> m_mytitle{this, "VsSet/m_mytitle"};
    Bound<Image> m_otherHead{this, "VsSet/m_otherHead"};
    Bound<Image> m_otherFrame{this, "VsSet/m_otherFrame"};
    Bound<Text> m_otherName{this, "VsSet/m_otherName"};
    Bound<SceneObject> m_othertitle{this, "VsSet/m_othertitle"};
    Bound<Text> m_otherranknum{this, "m_otherranknum"};
    Bound<SceneObject> m_DuiShou{this, "m_DuiShou"};
    Panel<ArenaSummary> m_OtherSummary{this, "m_otherSummary"};
    Bound<Button> m_otherxiangxi{this, "m_otherxiangxi"};

    // The tutorial: to drag all into the line-up, and to begin. Both leave his units and their places free.
    enum class Lesson : uint8_t { Units, Fight, None };
    Lesson m_lesson = Lesson::Units;
    Bound<Button> m_GuideT1{this, "m_ArenaGuide/m_GuideT1"};
    Bound<Button> m_GuideT2{this, "m_ArenaGuide/m_GuideT2"};
};

}  // namespace VK_UI
