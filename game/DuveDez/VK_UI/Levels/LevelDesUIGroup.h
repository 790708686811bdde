/*
 * Declares the panel that tells about one level of the story, its rules, boss, bonuses and
 * rewards, and leads into the battle. Open takes the level, and the Show methods fill their parts
 * of the panel from its MapDesConfig. The ways into battle differ in price and in two flags, which
 * a Way carries to SendBarrierBattleStart. Questions to the player all go through the one box
 * under m_Tip.
 */
#pragma once

#include "game/DuveDez/Config/SerializationConfigBase.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"

class MapConfig;
class MapDesConfig;
class MonsterConfig;

namespace VK_UI {

// What awaits the player in a level of the story, and the way into its battle. A panel of the chapter map.
class m_LevelDesUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Open(const MapConfig* level);
    void MoveOut();
    // No flag of its own: the node's active state is the answer, so whoever hides the node also
    // closes the panel in the eyes of its callers.
    bool IsOpen() const { return Object().IsActiveSelf(); }

    // Whether a borrowed soldier may come along: only where the player hasn't won yet.
    static bool CanHelp(int32_t mapid);

    Call OnLeave;  // the player has closed it

private:
    using Cost = SerializationConfigBase::IntMap;
    // Left as it is, a Way is a plain battle without a price. The two flags are the same choices
    // that EnterLevel takes, in the same order.
    struct Way {  // into the battle
        Cost Price;
        bool Threefold = false, WithSoldier = false;
    };
    void ShowBonuses(const MapDesConfig& level);
    void ShowBoss(const MapDesConfig& level);
    void ShowRewards(const MapDesConfig& level);
    void ShowHelp();
    void ThireCard(const MapDesConfig& level);
    // One box serves for several questions, so the picture and both answers come with each call.
    // The pictures are m_useCard, m_useHelp and m_giveupHelp, which share a frame.
    void Ask(const Bound<Image>& picture, const std::string& question, Call yes, Call no);
    void SendBarrierBattleStart(const MapDesConfig& level, const Way& way);
    // Takes the level's number by value. A task can go on after its caller has returned, and then
    // a reference might point at nothing.
    Task<> TakeBonus(int32_t level);
    void GiveUpHelp();
    Task<> GiveBack();

    // Null until a level has been set, while most helpers take a reference. So it has to be tested
    // before it is passed on to them.
    const MapDesConfig* mLevel = nullptr;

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

    // The {0} is replaced by the numbers from 1 to 2, which gives m_Effect1 and m_Effect2. The
    // third effect isn't a text and has a member of its own, m_Effect3.
    Engine::BoundList<Text> m_Effect{this, "m_Leveldb/NumPanel/m_Effect{0}", 1, 2};
    Bound<Text> m_NoEffect{this, "m_Leveldb/NumPanel/m_NoEffect"};
    Engine::BoundList<SceneObject> m_numFinish{this, "m_Leveldb/NumPanel/m_numFinish{0}", 1, 2};
    // Here the number goes in twice: index 2 is Num2/m_White2. The lists count from 1, not from 0.
    Engine::BoundList<SceneObject> m_White{this, "m_Leveldb/NumPanel/Num{0}/m_White{0}", 1, 3};
    Engine::BoundList<SceneObject> m_Light{this, "m_Leveldb/NumPanel/Num{0}/m_Light{0}", 1, 3};
    // The number stands in the middle of the name, as in Num3/m_Num3Lock.
    Engine::BoundList<SceneObject> m_NumLock{this, "m_Leveldb/NumPanel/Num{0}/m_Num{0}Lock", 1, 3};
    Engine::BoundList<Text> m_Num{this, "m_Leveldb/NumPanel/Num{0}/m_Num{0}", 1, 3};
    Bound<SceneObject> m_Num3Red{this, "m_Leveldb/NumPanel/Num3/m_Num3Red"};
    Bound<SceneObject> m_Effect3{this, "m_Leveldb/NumPanel/m_Effect3"};

    // Bound to the content inside the scroll view and not to the view, so that what is added here
    // scrolls.
    Bound<SceneObject> m_Rewards{this, "m_Leveldb/m_Rewards/Viewport/Content"};
    Bound<Button> m_lineup{this, "m_Leveldb/content/m_lineup"};
    Bound<Button> m_Sweep{this, "m_Leveldb/content/m_Sweep"};
    Bound<Button> m_help{this, "m_Leveldb/content/m_help"};
    // A button within the button m_help, not a neighbour of it.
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

    // Lies beside m_Leveldb and not under it, so it is shown and hidden apart from the level's own
    // nodes.
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Text> m_text{this, "m_Tip/TipsFrame/m_text"};
    Bound<Image> m_useCard{this, "m_Tip/TipsFrame/m_useCard"};
    Bound<Image> m_useHelp{this, "m_Tip/TipsFrame/m_useHelp"};
    Bound<Image> m_giveupHelp{this, "m_Tip/TipsFrame/m_giveupHelp"};
    Bound<Button> m_OK{this, "m_Tip/TipsFrame/m_OK"};
    Bound<Button> m_CancelBtn{this, "m_Tip/TipsFrame/m_CancelBtn"};
    Bound<Button> m_close{this, "m_Tip/TipsFrame/m_close"};
};

}  // namespace VK_UI
