#pragma once

#include "game/Screens/Common/RewardUIForm.h"

class MapDesConfig;
class StoryConfig;

namespace VK_UI {

enum class EStoryType { eFinishCreateRole, eLevelBegin, eLevelSoldier, eLevelOnTime, eLevelVictory };

// Plays a story line by line: pictures, speakers, choices. The game stands still meanwhile. A story that comes while
// another one is open waits for its end.
class StoryUIForm final : public UIFormBase {
public:
    // --- Each of these ends with its story; at once, when there is none to play.
    // That of a new player. True when he has just seen it for the first time.
    static Task<bool> CheckFirstStory();
    // Levels that are won already tell nothing, but for the story of the victory, which whoever asks for it knows to be
    // the first. `param` is the soldier who was summoned, or the story that is due.
    static FreeTask<> PlayLevelStory(EStoryType type, int32_t param = 0);
    static FreeTask<> PlayStory(int32_t storyID);

    static void ClearWaitTimeStory();  // what the level would still have told
    static std::string GetRoleName(const StoryConfig& row);
    static void StoryShowRewardItems(const std::vector<std::shared_ptr<Msg::Item>>& items);

    void OnInit(const Value& userdata) override;
    void Close(const Value& userdata = {}, bool bUseAnimation = true) override;
    bool WaitsItsTurn() const override { return true; }

private:
    struct Story {
        int32_t ID;
        Engine::Completion<bool> Ended;
    };
    static Task<bool> Tell(int32_t storyID);  // false when the player is torn from it
    static Task<> BeginLevel(const MapDesConfig& level);
    static FreeTask<> PlaySoldierStory(const MapDesConfig& level, int32_t soldier);
    static Task<> PlayUnheard(int32_t storyID);

    // --- One line after the other
    void PreparePictures(const std::vector<const StoryConfig*>& rows);
    void Play();
    const StoryConfig* NextRow();
    void ContinuePlay();  // the player taps: first the whole line shows, then the next one comes
    void Skip();
    bool CheckShowOption(size_t nowPlayID);
    void RestorTimeScale();

    // --- What a line shows
    void ShowRow(const StoryConfig& row);
    void ShowBackground(const StoryConfig& row);
    void ShowSpeech(const StoryConfig& row);
    void Speak(const Ref<Text>& text, const std::string& words, Call end);
    void ShowCharacters(const StoryConfig& row);
    FreeTask<> ShowFigure(const StoryConfig& row);
    bool ShowOption(const StoryConfig& row);
    Task<> Choose(int32_t row, int32_t number, int32_t subStory);
    FreeTask<> ShowStoryLog();

    std::vector<const StoryConfig*> mStoryList, mSubStoryList;
    std::vector<Ref<const Engine::Picture>> m_pictures;  // of all lines, so that none waits for its own
    size_t mNowPlayID = 0;                               // the next one of mStoryList
    Ref<AI::Timer> mWaitNextTimer;
    Engine::Completion<bool> mFinishCall;
    Engine::Tween m_speech;
    std::vector<std::string> m_shownCharacters;
    bool m_hasChoice = false, m_isChoosing = false;  // the line that shows; its choice is under way

    static inline Engine::OrderedMap<int32_t, int32_t>& mAlreadyPlaySoldierStoryList = PerBattle();  // soldier -> story
    static inline std::vector<Ref<AI::Timer>> mAllWaitStoryList;
    static inline Engine::Completion<bool> mWaitSoldierStoryTime;  // false when the opening story won't come

    Bound<Button> m_background{this, "m_background"};
    Bound<Image> m_bg{this, "m_background/m_bg"};
    Bound<Image> m_character{this, "m_character"};  // of which each character is a copy
    Bound<SceneObject> m_pic_root{this, "m_pic_root"};
    Bound<Text> m_otherTalk{this, "m_otherTalk"};
    Bound<SceneObject> m_talk{this, "m_talk"};
    Bound<Image> m_plate{this, "m_talk/m_plate"};
    Bound<Text> m_name{this, "m_talk/m_plate/m_name"};
    Bound<Text> m_text{this, "m_talk/m_text"};
    Bound<SceneObject> m_arrow{this, "m_talk/m_arrow"};
    Bound<Button> m_next{this, "m_talk/m_next"};
    Bound<Button> m_skip{this, "m_skip"};
    Bound<Button> m_skip_but{this, "m_skip/m_skip_but"};
    Bound<Button> m_dialog{this, "m_dialog"};
    Bound<Button> m_log_but{this, "m_dialog/m_log_but"};
    Bound<SceneObject> m_option{this, "m_option"};
    Engine::BoundList<Button> m_Options{this, "m_option/option{0}", 1, 3};
    Bound<SceneObject> m_SkipTip{this, "m_SkipTip"};
    Bound<Button> m_shutSkip{this, "m_SkipTip/m_shutSkip"};
    Bound<Button> m_Cancel{this, "m_SkipTip/Image/m_Cancel"};
    Bound<Button> m_Confirm{this, "m_SkipTip/Image/m_Confirm"};
    Bound<SceneObject> m_Dialog{this, "m_Dialog"};
    Bound<Button> m_shut{this, "m_Dialog/m_shut"};
    Bound<Button> m_shutDialog{this, "m_Dialog/Image/m_shutDialog"};
    Bound<Engine::ScrollView> m_DialogView{this, "m_Dialog/Image/Scroll View"};
    Bound<SceneObject> m_DialogContent{this, "m_Dialog/Image/Scroll View/Viewport/m_DialogContent"};
};

// A line that has been told, in the list of them.
class StoryUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<SceneObject> m_NameDb{this, "Image/m_NameDb"};
    Bound<Text> m_name{this, "Image/m_NameDb/m_name"};
    Bound<Text> m_text{this, "Image/m_text"};
};

// What a choice has brought.
class StoryRewardUIForm final : public RewardUIForm {};

}  // namespace VK_UI
