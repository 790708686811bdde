#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/SerializationConfigBase.h"

class MapDesConfig;

namespace VK_UI {

// Base of the panels that tell what awaits the player in a level of a map: its boss and rewards, line-up, a friend's
// soldier, and the way into the battle.
class LevelPanel : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void MoveOut();

    // What is new on the screen behind it. Whoever reads about a level goes on reading, and meets it afterwards.
    void AfterReading(Call draw);
    Call OnLeave;  // the player has closed it

protected:
    void ShowLevel(const MapDesConfig& level);
    void ShowRewards(const MapDesConfig& level, bool isWon);  // the first victory brings some of them
    void ShowHelp();
    virtual bool CanHelp(const MapDesConfig& level) const = 0;  // whether a borrowed soldier may come along
    virtual void Fight(const MapDesConfig& level) = 0;          // the player wants to fight

    void Ask(const Bound<Image>& picture, const std::string& question, ClickAction yes, ClickAction no);

    const MapDesConfig* mLevel = nullptr;
    std::vector<const Bound<Image>*> m_Pictures{&m_useHelp, &m_giveupHelp};  // beside questions

private:
    void ShowBoss(const MapDesConfig& level);
    void ShowReady();  // whether he can pay for a battle
    Task<> GiveBack();

    Call m_afterReading;

    Bound<Button> m_CancelButton{this, "m_CancelButton"};
    Bound<Button> m_Leave{this, "m_Leveldb/m_Leave"};
    Bound<Text> m_Leveltext{this, "m_Leveldb/title1/m_Leveltext"};
    Bound<Text> m_Time{this, "m_Leveldb/title1/m_Time"};
    Bound<Text> m_Rlevel{this, "m_Leveldb/tjdj/Image/m_Rlevel"};
    Bound<Text> m_mapRule{this, "m_Leveldb/title0/m_mapRule"};
    Bound<Image> m_Bossimg{this, "m_Leveldb/gqqb/m_Bossimg"};
    Bound<Image> m_BossQ{this, "m_Leveldb/gqqb/m_Bossimg/m_BossQ"};
    Bound<Text> m_Bosstext{this, "m_Leveldb/gqqb/m_Bosstext"};
    Bound<Text> m_Bossdes{this, "m_Leveldb/gqqb/m_Bossdes"};
    Bound<Text> m_Mapdes{this, "m_Leveldb/gqqb/m_Mapdes"};
    Bound<Image> m_Ocpimg{this, "m_Leveldb/gqqb/m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "m_Leveldb/gqqb/m_Ocptext"};
    Bound<Button> m_Ocpdes{this, "m_Leveldb/gqqb/m_Ocpdes"};
    Bound<Button> m_lineup{this, "m_Leveldb/content/m_lineup"};
    Bound<Button> m_help{this, "m_Leveldb/content/m_help"};
    Bound<Button> m_NoCanHelp{this, "m_Leveldb/content/m_help/m_NoCanHelp"};
    Bound<Button> m_helpSoldier{this, "m_Leveldb/m_helpSoldier"};
    Bound<Image> m_HelpHeroIcon{this, "m_Leveldb/m_helpSoldier/Image/m_HelpHeroIcon"};
    Bound<Text> m_HelpHeroName{this, "m_Leveldb/m_helpSoldier/Image/m_HelpHeroName"};
    Bound<Text> m_StarNum{this, "m_Leveldb/m_helpSoldier/Image/m_StarNum"};
    Bound<Button> m_ready{this, "m_Leveldb/m_ready"};
    Bound<SceneObject> m_GregReady{this, "m_Leveldb/m_ready/m_GregReady"};
    Bound<Text> m_BattleCoinText{this, "m_Leveldb/m_ready/m_BattleCoinText"};
    Bound<SceneObject> m_OcpRestrain{this, "m_Leveldb/m_OcpRestrain"};
    Bound<Button> m_OcpCloseBtn{this, "m_Leveldb/m_OcpRestrain/m_OcpCloseBtn"};
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Text> m_text{this, "m_Tip/TipsFrame/m_text"};
    Bound<Button> m_OK{this, "m_Tip/TipsFrame/m_OK"};
    Bound<Button> m_CancelBtn{this, "m_Tip/TipsFrame/m_CancelBtn"};
    Bound<Button> m_close{this, "m_Tip/TipsFrame/m_close"};

    Bound<SceneObject> m_Rewards{this, "m_Leveldb/m_Rewards/Viewport/Content"};

protected:
    Bound<Image> m_useHelp{this, "m_Tip/TipsFrame/m_useHelp"};
    Bound<Image> m_giveupHelp{this, "m_Tip/TipsFrame/m_giveupHelp"};
};

}  // namespace VK_UI
