/*
 * Declares the icons from which a map of levels is put together. Each is filled once by OnInit
 * from the value it is opened with, and the public members then let the surrounding map mark it as
 * chosen, refresh it or attach clicks. The fields are tied to nodes by their paths below the icon,
 * so renaming or moving a node in the layout means changing its string here.
 */
#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace Msg {
class CommonPlayerInfo;
}  // namespace Msg

class MapConfig;
class MapDesConfig;

// The places on a map of levels.
namespace VK_UI {

// A level: passed, next, or closed, and what the first victory brings. It is opened with a CollectData.
class LevelIconUIItem final : public UIFormBase {
public:
    // Config must be set, because OnInit reads its id without a test. The rest may keep its
    // defaults, which describe a story level that nobody holds.
    struct CollectData {
        const ::MapConfig* Config = nullptr;
        MapType Type = MapType::MainLevel;
        std::shared_ptr<Msg::CommonPlayerInfo> Info = {};  // who holds a resource level
        int32_t Count = 0;                                 // how many are there
    };
    void OnInit(const Value& userdata) override;

    // OnInit switches to the other look for resource levels only, so a call made before it would
    // be undone for those.
    void SetMainLevelIcon();  // the look of the story
    void Chosen();
    void UnChosen();
    void SetRed();
    // The path from the level before this one.
    void ShowWay(Engine::Vector2 before);

    // The member bears the name of its class, so inside this class the type has to be written with
    // the leading colons. It is null until OnInit has found its data, and the row isn't owned.
    const ::MapConfig* MapConfig = nullptr;
    // For the map around it.
    Bound<Button> m_Gkimage{this, "m_collect/Imgdb/m_Gkimage"};
    Bound<Button> m_levelicon{this, "m_mainlevel/m_levelicon"};
    // ShowProgress attaches its click; the button lies in the lock panel and so appears only with
    // it.
    Bound<Button> m_Button{this, "m_LockPanel/m_Button"};  // to the city, which is too low

private:
    void ShowHolder(const CollectData& data);
    void ShowProgress(const MapDesConfig& level, MapType type);
    void ShowGift(const MapDesConfig& level);
    void UpdateHeroHead();

    Bound<SceneObject> m_Arrow{this, "UpPanel/m_Arrow"};
    Bound<SceneObject> m_ArrowSign{this, "UpPanel/m_Arrow/Arrow"};
    Bound<Image> m_heroHead{this, "UpPanel/m_Arrow/Arrow/Image/m_heroHead"};
    // Lies below m_Arrow, so it is seen only while the arrow is: on the next level, with a city
    // high enough.
    Bound<SceneObject> m_CollectInfo{this, "UpPanel/m_Arrow/m_CollectInfo"};
    Bound<Image> m_selfupHead{this, "UpPanel/m_Arrow/m_CollectInfo/Image/m_selfupHead"};
    Bound<Image> m_selfupFrame{this, "UpPanel/m_Arrow/m_CollectInfo/Image/m_selfupFrame"};
    Bound<SceneObject> m_friendTaghead{this, "UpPanel/m_Arrow/m_CollectInfo/m_friendTaghead"};
    Bound<Text> m_selfupname{this, "UpPanel/m_Arrow/m_CollectInfo/m_selfupname"};
    Bound<Text> m_upotherCount{this, "UpPanel/m_Arrow/m_CollectInfo/m_upotherCount"};
    Bound<SceneObject> m_OtherPlayer{this, "UpPanel/m_OtherPlayer"};
    Bound<Image> m_PlayerHead{this, "UpPanel/m_OtherPlayer/Arrow/Image/m_PlayerHead"};
    // Shares its node with m_PlayerHead, one field for the picture and one for the click. The same
    // holds for m_Icon and m_IconButton, so a changed path must be changed in both.
    Bound<Button> m_PlayerButton{this, "UpPanel/m_OtherPlayer/Arrow/Image/m_PlayerHead"};
    Bound<Image> m_PlayerFrame{this, "UpPanel/m_OtherPlayer/Arrow/Image/m_PlayerFrame"};
    Bound<Text> m_OtherName{this, "UpPanel/m_OtherPlayer/Arrow/Image/Image/m_OtherName"};
    Bound<SceneObject> m_friendTag{this, "UpPanel/m_OtherPlayer/Arrow/Image/m_friendTag"};
    Bound<SceneObject> m_collect{this, "m_collect"};
    Bound<SceneObject> m_Line{this, "m_collect/m_Line"};
    // A child of m_Line, so it vanishes with it on the first level, whether lit or not.
    Bound<SceneObject> m_LineLit{this, "m_collect/m_Line/Line"};
    Bound<Image> m_Picture{this, "m_collect/Imgdb/m_Gkimage"};
    Bound<SceneObject> m_GkDb{this, "m_collect/Imgdb/m_GkDb"};
    Bound<SceneObject> m_Chosen{this, "m_collect/Imgdb/m_Chosen"};
    Bound<SceneObject> m_Complete{this, "m_collect/Imgdb/m_Complete"};
    Bound<SceneObject> m_LevelClick{this, "m_collect/LevelClick"};
    Bound<SceneObject> m_mainlevel{this, "m_mainlevel"};
    // Belongs to the story look; ShowWay has no visible effect while m_mainlevel is hidden.
    Bound<Image> m_Way{this, "m_mainlevel/m_Way"};
    Bound<Image> m_LevelPicture{this, "m_mainlevel/m_levelicon/m_LevelPicture"};
    Bound<SceneObject> m_mainlevelChose{this, "m_mainlevel/m_mainlevelChose"};
    Bound<SceneObject> m_Lightimg{this, "m_mainlevel/m_Lightimg"};
    Bound<SceneObject> m_Passed{this, "m_mainlevel/CustomsClearance"};
    Bound<SceneObject> m_Next{this, "m_mainlevel/m_Next"};
    Bound<SceneObject> m_Closed{this, "m_mainlevel/m_Closed"};
    Bound<Text> m_Number{this, "m_mainlevel/m_Number"};
    Bound<SceneObject> m_Red{this, "m_Red"};
    Bound<Text> m_LevelName{this, "shadow/m_LevelName"};
    Bound<SceneObject> m_Gift{this, "m_Gift"};
    Bound<Image> m_Icon{this, "m_Gift/m_RewardImg/m_Icon"};
    Bound<Button> m_IconButton{this, "m_Gift/m_RewardImg/m_Icon"};
    Bound<Text> m_soldierText{this, "m_Gift/m_soldierText"};
    Bound<SceneObject> m_CollectRewardPanel{this, "m_CollectRewardPanel"};
    Bound<SceneObject> m_RewardScroll{this, "m_CollectRewardPanel/m_RewardScroll/Content"};
    Bound<SceneObject> m_LockPanel{this, "m_LockPanel"};
    Bound<Text> m_Text1{this, "m_LockPanel/m_Text1"};
    Bound<Text> m_Level{this, "m_LockPanel/m_Level"};
};

// A level that had to be found. It is opened with a BarrierHideInfo.
class HideLevelUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    // Nothing in this class sets the choice or the click, so both are left to the code that
    // creates the item.
    Bound<SceneObject> mChoose{this, "m_level/m_levelChoose"};
    Bound<Button> mButton{this, "m_level/m_levelicon"};

private:
    Bound<SceneObject> m_Passed{this, "m_level/CustomsClearance"};
    Bound<SceneObject> m_Hidden{this, "m_level/hidelevel"};
    Bound<Text> m_LevelName{this, "shadow/m_LevelName"};
};

}  // namespace VK_UI
