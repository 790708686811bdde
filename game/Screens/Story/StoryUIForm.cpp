/*
 * Opens a form for a story, shows its rows one after the other and lets the caller wait for the
 * end. The static methods choose a story by the state of the level and go through Tell, which
 * passes a completion to the form; Close settles it. Within the form, Play takes a row from
 * NextRow and ShowRow draws it, until no row is left. A tap, a timer or an answered choice calls
 * Play again. The form pauses the game, so its timers and tweens run on the real clock.
 */
#include "game/Screens/Story/StoryUIForm.h"

#include "engine/App/Application.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Unicode.h"
#include "engine/Render/Painter.h"
#include "engine/Scene/Template.h"
#include "engine/UI/FigureGraphic.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/LevelState.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Minds/Skills/Special/SpecialParts.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/UIRoot.h"
#include "game/Screens/Widgets/ButtonDataComponent.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Texts/StoryConfig.h"
#include "game/Tables/Messages/C2STakeStoryReward.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Scenes/GameManager.h"

namespace VK_UI {
namespace {

using Engine::Format;
using Engine::TweenClock;
using Varnok::AudioManager, Varnok::GameManager;
using VK_Base::Data::AccountInfo, VK_Base::InGamingData;

const std::string PauseKey = "StoryUIForm", FirstStorySeen = "BIGIN_STORY";
constexpr float BytesPerSecond = 60;  // English comes fast, and a Chinese character counts three

// The rows stay in table order and belong to the config; the form holds bare pointers and
// references to them.
std::vector<const StoryConfig*> RowsOf(int32_t storyID) {
    std::vector<const StoryConfig*> rows;
    for (const auto& row : DataConfig::Get<StoryDataConfig>().values)
        if (row->storyId == storyID) rows.push_back(row.get());
    return rows;
}

// Null when it tells no stories.
const MapDesConfig* LevelOfBattle() {
    return DataConfig::Get<MapDesDataConfig>().Find(InGamingData::currentMapId, false);
}
// Nor when it is won already.
const MapDesConfig* LevelToWin() {
    return MainLevelUIFormState::HasWon(InGamingData::currentMapId) ? nullptr : LevelOfBattle();
}

// A missing field counts as 0, so short rows need no check before they are read.
template <class List>
float Number(const List& fields, size_t index) {
    return index < fields.size() ? Engine::ParseOr0<float>(fields[index]) : 0;
}

// The initialiser gives the skills' hook its function before any battle runs; the variable itself
// is not read.
[[maybe_unused]] const bool s_filled = Skill::SpecialParts::PlaySoldierStory.Fill(
    [](int32_t soldier) { return StoryUIForm::PlayLevelStory(EStoryType::eLevelSoldier, soldier); });

}  // namespace

ENGINE_REGISTER(StoryUIForm, UIFormBase);
ENGINE_REGISTER(StoryUIItem, UIFormBase);
// StoryShowRewardItems asks for this form by its name as a string, so the two must stay alike.
ENGINE_REGISTER(StoryRewardUIForm, RewardUIForm);

// --- The stories of the game's events

Engine::Task<bool> StoryUIForm::CheckFirstStory() {
    // Asked again after the wait, because another call may have stored the mark meanwhile. When
    // the player is torn from the story, the mark stays unset and the story can come again.
    const auto isSeen = [] { return static_cast<bool>(::Data(AccountInfo::GetClientData(FirstStorySeen))); };
    if (isSeen()) co_return false;
    const Task<bool> telling = Tell(ParamConfig::GetInt(ParamId::FirstStory));
    const bool told = co_await telling;
    if (!told || isSeen()) co_return false;
    AccountInfo::SaveClientData(FirstStorySeen, true);
    co_return true;
}

Engine::FreeTask<> StoryUIForm::PlayLevelStory(EStoryType type, int32_t param) {
    // This one needs no level, so it comes before the lookup.
    if (type == EStoryType::eFinishCreateRole) return PlayStory(ParamConfig::GetInt(ParamId::FirstStory));
    // The server may have counted the victory by now.
    const MapDesConfig* level = type == EStoryType::eLevelVictory ? LevelOfBattle() : LevelToWin();
    // An id of 0 ends at once, so whoever waits needs no special case.
    if (!level) return PlayStory(0);
    switch (type) {
        case EStoryType::eLevelBegin: return BeginLevel(*level);
        case EStoryType::eLevelSoldier: return PlaySoldierStory(*level, param);
        case EStoryType::eLevelVictory: return PlayUnheard(level->winStoryID);
        // For eLevelOnTime, `param` is the id of the story itself, as the timers of BeginLevel
        // pass it.
        default: LOG::log("===> 开始时间剧情:" + std::to_string(param)); return PlayStory(param);
    }
}

Engine::Task<> StoryUIForm::BeginLevel(const MapDesConfig& level) {
    // Timers of an earlier level must go first, or their stories would break into this one. The
    // new timers start before the check of the opening story, so a level without one still gets
    // them.
    ClearWaitTimeStory();
    for (const auto& [delay, story] : level.onTimeStoryList)
        mAllWaitStoryList.push_back(
            AI::Timer::WaitSecond(delay, [story = story] { PlayLevelStory(EStoryType::eLevelOnTime, story); }));
    const int32_t opening = level.beginStoryID;
    if (opening < 1) co_return;

    // The static member and the timer share this completion: the timer settles it with true,
    // ClearWaitTimeStory with false.
    const Engine::Completion<bool> due;
    mWaitSoldierStoryTime = due;
    AudioManager::MusicOff();
    // Everything is there by now, and the player looks at a bar that stands still.
    AI::Timer::WaitSecond(
        100, [due] { due.Settle(true); }, true);
    const Task<bool> waiting = due.Wait();
    const bool isDue = co_await waiting;
    // With false, id 0 plays nothing, but the code still reaches MusicOn, so the music does not
    // stay off.
    const Task<> playing = PlayStory(isDue ? opening : 0);
    co_await playing;
    AudioManager::MusicOn();
}

void StoryUIForm::ClearWaitTimeStory() {
    for (const auto& timer : std::exchange(mAllWaitStoryList, {})) timer->Stop();
    // Wakes a BeginLevel that still waits for its opening story, which then goes on without
    // playing it.
    mWaitSoldierStoryTime.Settle(false);
}

Engine::FreeTask<> StoryUIForm::PlaySoldierStory(const MapDesConfig& level, int32_t soldier) {
    const int32_t* story = level.onSummonSoldierStory.Find(soldier);
    if (!story || mAlreadyPlaySoldierStoryList.contains(soldier)) return PlayStory(0);
    LOG::log("===> 开始召唤英灵剧情 : " + std::to_string(soldier));
    // Noted before the story starts, so summoning the same soldier again while it plays does not
    // start it twice.
    mAlreadyPlaySoldierStoryList[soldier] = *story;
    return PlayStory(*story);
}

// Unheard is the music: it is off until the story ends. An id below 1 ends at once, and the music
// comes back just the same.
Engine::Task<> StoryUIForm::PlayUnheard(int32_t storyID) {
    AudioManager::MusicOff();
    const Task<> playing = PlayStory(storyID);
    co_await playing;
    AudioManager::MusicOn();
}

Engine::FreeTask<> StoryUIForm::PlayStory(int32_t storyID) {
    const Task<bool> telling = Tell(storyID);
    co_await telling;
}

Engine::Task<bool> StoryUIForm::Tell(int32_t storyID) {
    // No story counts as told, so CheckFirstStory stores its mark even when none is configured.
    if (storyID < 1) co_return true;
    // The form gets a copy of this, and both copies share one completion; that is how Close
    // reaches the wait below.
    const Story story{storyID, {}};
    const Task<bool> opening = VKUIManager::Open<StoryUIForm>(UIScene::OutSide, story);
    const bool opened = co_await opening;
    if (!opened) co_return false;
    const Task<bool> playing = story.Ended.Wait();
    co_return co_await playing;
}

// --- One line after the other

void StoryUIForm::OnInit(const Value& userdata) {
    GameManager::SetGamePause(true, PauseKey);
    UIFormBase::OnInit(userdata);
    int32_t id = 0;
    if (const auto* story = userdata.TryGet<Story>()) {
        id = story->ID;
        // Taken before anything can call Close, so that a story without rows also ends the wait of
        // its caller.
        mFinishCall = story->Ended;
    }
    mStoryList = RowsOf(id);
    if (mStoryList.empty()) {
        LOG::logError("No exist story " + std::to_string(id));
        return Close();
    }
    AI::TriggerBus::PostTrigger(LoadingNews::Ended);
    // Lines play by ascending id, whatever their place in the table; equal ids keep the table's
    // order.
    std::ranges::stable_sort(mStoryList, {}, &StoryConfig::id);
    PreparePictures(mStoryList);

    // Two quick taps are meant as two.
    for (const Bound<Button>* button : {&m_background, &m_next})
        ButtonDataComponent::Listen(
            *button, [this] { ContinuePlay(); }, 100, false);
    for (const Bound<Button>* button : {&m_skip, &m_skip_but}) AddClick(*button, [this] { Skip(); });
    for (const Bound<Button>* button : {&m_dialog, &m_log_but}) AddClick(*button, [this] { return ShowStoryLog(); });
    for (const Bound<Button>* button : {&m_Cancel, &m_shutSkip})
        AddClick(*button, [this] { SetShow(m_SkipTip, false); });
    for (const Bound<Button>* button : {&m_shut, &m_shutDialog})
        AddClick(*button, [this] { SetShow(m_Dialog, false); });
    AddClick(m_Confirm, [this] {
        SetShow(m_SkipTip, false);
        // Closes with the default animation, so the completion gets true and a skipped story
        // counts as told.
        Close();
    });
    // The real clock is needed here, since the game has been paused above.
    After(0, Clock::Real, [this] { Play(); });
}

void StoryUIForm::PreparePictures(const std::vector<const StoryConfig*>& rows) {
    Engine::Painter* const painter = Engine::Application::Paint();
    // Without a painter nothing is prepared, and each picture loads when its line shows.
    if (!painter) return;
    const auto prepare = [&](const std::string& folder, const std::string& name) {
        if (name.empty()) return;
        if (const auto picture = Engine::Picture::Load(folder + name + ".png")) {
            painter->Prepare(*picture, true);
            m_pictures.push_back(picture);
        }
    };
    for (const StoryConfig* row : rows) {
        prepare("PicBackGround/", row->background);
        for (const std::string& character : row->character)
            if (const auto fields = DataConfig::StringArray(character); !fields.empty())
                prepare("CharacterPic/", fields[0]);
    }
}

// Lines that follow from a choice come first, and mNowPlayID stands still meanwhile. If the choice
// was row 4, mNowPlayID is 5: the side lines play, then row 5. Null means the end, and Play closes
// the form.
const StoryConfig* StoryUIForm::NextRow() {
    if (!mSubStoryList.empty()) {
        const StoryConfig* row = mSubStoryList.front();
        mSubStoryList.erase(mSubStoryList.begin());
        return row;
    }
    return mNowPlayID < mStoryList.size() ? mStoryList[mNowPlayID++] : nullptr;
}

void StoryUIForm::Play() {
    SetShow(m_option, false);
    // A tap may have come before the timer; left running, it would cut the new line short.
    if (mWaitNextTimer) mWaitNextTimer->Stop();
    const StoryConfig* row = NextRow();
    if (!row) return Close();
    m_hasChoice = !row->option.empty();
    // The time counts from the start of the line, not from the end of its words. A line with a
    // choice gets no timer, since it has to wait for the player.
    if (row->time > 0 && !m_hasChoice) mWaitNextTimer = After(row->time, Clock::Real, [this] { Play(); });
    // NextRow has moved on and the timer is set by now, so after a broken row a tap or the timer
    // still leads to the next one.
    try {
        ShowRow(*row);
    } catch (const std::exception& error) {
        LOG::logError(Format("Play 剧情 {0} 异常 : ", row->id) + error.what());
    }
}

void StoryUIForm::ContinuePlay() {
    if (m_speech.IsRunning())
        m_speech.Finish();
    else
        Play();
}

// There are three cases: the line that shows has a choice, so its words finish; a later one has,
// so the story jumps there; or none has, and the player is asked whether to leave.
void StoryUIForm::Skip() {
    if (m_hasChoice)
        m_speech.Finish();  // and he chooses
    else if (!CheckShowOption(mNowPlayID))
        SetShow(m_SkipTip, true);
}

// Nobody skips a choice: the story goes on with the next line that has one.
bool StoryUIForm::CheckShowOption(size_t nowPlayID) {
    for (size_t i = nowPlayID; i < mStoryList.size(); ++i) {
        if (mStoryList[i]->option.empty()) continue;
        // NextRow prefers side lines, so they must be gone before Play, or it would show one of
        // them instead of the choice. With a choice in row 7, mNowPlayID becomes 7, Play shows
        // that row and leaves 8.
        mSubStoryList.clear();
        mNowPlayID = i;
        Play();
        return true;
    }
    return false;
}

void StoryUIForm::Close(const Value& userdata, bool bUseAnimation) {
    // Keeps the form alive to the end of this method, even if closing drops the last other
    // reference.
    const Ref<StoryUIForm> self(this);
    UIFormBase::Close(userdata, bUseAnimation);
    // A second Close ends here, so it cannot lift a pause that a later story holds under the same
    // key.
    if (mFinishCall.IsSettled()) return;
    // Comes before Settle, because whoever waits may start the next story from there, and that one
    // pauses anew.
    RestorTimeScale();
    mFinishCall.Settle(bUseAnimation);  // without it, all forms close, and the player is torn from the story
}

void StoryUIForm::RestorTimeScale() {
    GameManager::SetGamePause(false, PauseKey);
}

// --- What a line shows

void StoryUIForm::ShowRow(const StoryConfig& row) {
    ShowBackground(row);
    ShowSpeech(row);
    ShowCharacters(row);
    if (row.soundid >= 1) AudioManager::MusicPlay(row.soundid, false);
    ShowFigure(row);
    UIRoot::ShowBlackMask(false, 0.5f);
}

void StoryUIForm::ShowBackground(const StoryConfig& row) {
    SetShow(m_bg, false);
    // The background stays hidden when its picture can't be loaded.
    if (!row.background.empty()) SetShow(m_bg, SetSprite(m_bg, "PicBackGround/" + row.background).Result());
    // The fields are start, end and milliseconds: "0:0", "-200:0" and "2500" move it 200 to the
    // left in 2.5 seconds. A line without a full move returns before the Kill and leaves a move
    // under way alone.
    if (row.backmove.size() < 3 || row.backmove[2].empty()) return;
    const auto start = DataConfig::StringArray(row.backmove[0]), end = DataConfig::StringArray(row.backmove[1]);
    if (start.size() < 2 || end.size() < 2) return;
    Engine::Tweens::Kill(m_bg.Get());
    Engine::Tweens::Start(m_bg.Get(), Engine::Vector2(Number(start, 0), Number(start, 1)),
                          {Number(end, 0), Number(end, 1)}, Number(row.backmove, 2) / 1000, TweenClock::Real,
                          [this](Engine::Vector2 place) { m_bg->Node().SetAnchoredPosition(place); },
                          {.Ease = Engine::Ease::Linear});
}

// An empty name means that nobody speaks: ShowSpeech then uses the text without a name plate, and
// the log hides the plate too. With nameType set, the speaker is the player, whose name is empty
// while there is no role info.
std::string StoryUIForm::GetRoleName(const StoryConfig& row) {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    if (row.nameType) return role ? PlainText(role->name) : std::string();
    return row.characterName.empty() ? std::string() : Language(row.characterName);
}

// A name stands below the one who speaks. Who has no picture, as the player, speaks from where nobody stands.
static float PlaceOfName(const StoryConfig& row) {
    constexpr float Edge = 526;  // of the speech
    if (row.character.empty()) return -Edge;
    float others = 0;
    for (const std::string& text : row.character) {
        const auto fields = DataConfig::StringArray(text);
        const float place = std::clamp(Number(fields, 1), -Edge, Edge);
        // "0" marks the one who is not dimmed, which is the speaker.
        if (fields.size() > 4 && fields[4] == "0") return place;
        others += place;
    }
    // Nobody shown is speaking, so the name goes opposite them: one at 300 puts it at -300, and
    // two at -300 and 300 put it at 0.
    return -others;
}

void StoryUIForm::ShowSpeech(const StoryConfig& row) {
    const std::string speaker = GetRoleName(row), words = Language(row.text);
    SetShow(m_talk, !speaker.empty());
    SetText(m_name, speaker);
    m_plate->Node().SetAnchoredX(PlaceOfName(row));
    SetText(m_otherTalk, {});
    // The arrow or the choice comes when the words are complete. The row may be captured by
    // reference, because it belongs to the config and not to this form.
    Speak(speaker.empty() ? m_otherTalk : m_text, words, [this, &row] { SetShow(m_arrow, !ShowOption(row)); });
}

// The words come one after the other, each in the place that it has within the whole line.
void StoryUIForm::Speak(const Ref<Text>& text, const std::string& words, Call end) {
    // The old speech must stop first, since it may write to the same text.
    m_speech.Kill();
    SetShow(m_arrow, false);
    const auto letters = static_cast<float>(Engine::Utf16Length(words));
    // The time follows the bytes and the progress follows UTF-16 units: 30 Chinese characters are
    // 90 bytes, so they take 1.5 seconds, while 90 English letters take as long.
    m_speech = Engine::Tweens::Start(
        text, 0.0f, letters, static_cast<float>(words.size()) / BytesPerSecond, TweenClock::Real,
        [text, words](float said) {
            // Turned into a byte position, so that the cut does not fall inside a character of
            // several bytes.
            const size_t end = Engine::Utf16ToByte(words, static_cast<size_t>(said));
            // The rest is there but transparent, so lines already break where they will in the end
            // and no word jumps.
            SetText(text, words.substr(0, end) + "<color=#00000000>" + words.substr(end) + "</color>");
        },
        {.Ease = Engine::Ease::Linear, .OnComplete = [text, words, end = std::move(end)] {
             SetText(text, words);
             end();
         }});
}

// "name:x:y:scale:dim"
void StoryUIForm::ShowCharacters(const StoryConfig& row) {
    ClearChilden(m_pic_root);
    // The names of the line before tell who is new; they must be taken before the list fills
    // again.
    const std::vector<std::string> before = std::exchange(m_shownCharacters, {});
    for (const std::string& text : row.character) {
        const auto fields = DataConfig::StringArray(text);
        if (fields.size() < 5 || fields[0].empty()) continue;
        const auto copy = Engine::Clone(m_character->Object(), m_pic_root.Get().Get());
        const Ref<Image> picture = copy->GetComponent<Image>();
        copy->SetActive(SetSprite(picture, "CharacterPic/" + fields[0]).Result());
        picture->Node().SetAnchoredPosition({Number(fields, 1), Number(fields, 2)});
        copy->SetLocalScale({Number(fields, 3), Number(fields, 3), 1});
        // "1" dims to half brightness, "0" shows full brightness, and another value keeps the
        // colour of the copied template.
        if (fields[4] == "1") picture->SetColour({0.5f, 0.5f, 0.5f, 1});
        if (fields[4] == "0") picture->SetColour({1, 1, 1, 1});

        m_shownCharacters.push_back(fields[0]);
        // Just the newcomers fade in; one who stood in the line before appears at once and does
        // not flicker.
        if (!std::ranges::count(before, fields[0]))
            Engine::Tweens::Start(picture, 0.0f, 1.0f, 0.3f, TweenClock::Real,
                                  [picture](float alpha) { picture->SetAlpha(alpha); });
    }
}

Engine::FreeTask<> StoryUIForm::ShowFigure(const StoryConfig& row) {
    // Done even when the line names no figure, so a figure does not stay for the following line.
    ClearChilden(&m_bg->Object());
    if (row.spineName.empty()) co_return;
    const auto loading = LoadGameObject(row.spineName, &m_bg->Object());
    const Ref<SceneObject> figure = co_await loading;
    if (!figure) {
        LOG::logError("不存在spine资源 : " + row.spineName);
        co_return;
    }
    figure->SetLocalPosition({row.spineOffsetX, row.spineOffsetY, 0});
    figure->SetLocalScale({row.spineScale, row.spineScale, 1});
    const auto graphic = figure->GetComponent<Engine::FigureGraphic>();
    if (!graphic || !graphic->Player()) {
        LOG::logError("no moving figure: " + row.spineName);
        co_return;
    }
    // On game time it would stand still, as the story pauses the game.
    graphic->SetUseGameTime(false);
    if (row.spineAnim1.empty()) co_return;
    if (!graphic->Player()->Play(0, row.spineAnim1, false)) {
        LOG::logError(" " + row.spineName + " 不存在动画 " + row.spineAnim1 + " ");
        co_return;
    }
    if (row.spineAnim2.empty()) co_return;
    // The first animation runs once, and its end starts the second. The graphic is held weakly,
    // because its own player keeps this callback and a strong reference would keep both alive.
    graphic->Player()->Complete.Add([graphic = Engine::Weak(graphic), &row](const Engine::SkeletonEntry&) {
        const auto shown = graphic.Lock();
        if (!shown) return;
        // Without this, the end of the second animation would start it again, even when isLoop2 is
        // false.
        shown->Player()->Complete.Clear();
        shown->Player()->Play(0, row.spineAnim2, row.isLoop2);
    });
}

// --- Choices

// "…:label:…:…:story that follows"
bool StoryUIForm::ShowOption(const StoryConfig& row) {
    if (row.option.empty()) return false;
    SetShow(m_option, true);
    // Choices differ in number, so buttons of an earlier one must not stay visible.
    for (int number = m_Options.First(); number <= m_Options.Last(); ++number) SetShow(m_Options[number], false);
    int32_t number = 0;
    for (const std::string& text : row.option) {
        // Counted before the check, so a malformed entry keeps its number and the index sent for
        // the others stays right.
        ++number;
        const auto fields = DataConfig::StringArray(text);
        if (fields.size() < 4) {
            LOG::logError(Format("{0} Story config option error {1}", row.id, text));
            continue;
        }
        // There are three buttons; further entries are still checked for errors but not shown.
        if (number > m_Options.Last()) continue;
        const Bound<Button>& button = m_Options[number];
        SetShow(button, true);
        SetLanguage(button->Object().GetComponentInChildren<Text>(), fields[1]);
        // With the fields "a:label:b:c:120", story 120 follows; with four fields it is 0, and the
        // main story goes on.
        const int32_t subStory = fields.size() > 4 ? Engine::ParseOr0<int32_t>(fields[4]) : 0;
        // Loaded while the player still thinks, so the first side line need not wait for its
        // pictures.
        if (subStory) PreparePictures(RowsOf(subStory));
        AddClick(button, [this, id = row.id, number, subStory] { return Choose(id, number, subStory); });
    }
    return true;
}

Engine::Task<> StoryUIForm::Choose(int32_t row, int32_t number, int32_t subStory) {
    // A second tap during the request would otherwise send another choice and move the story on
    // twice.
    if (std::exchange(m_isChoosing, true)) co_return;
    const StillScreen still;  // there is nothing else to do until the answer is here
    InGamingData::OnStoryChoosed(row, number);
    Msg::C2STakeStoryReward request;
    request.SetConfigId(static_cast<uint32_t>(row));
    // Buttons count from 1 and the request from 0, so the second button sends 1.
    request.SetIndex(static_cast<uint32_t>(number - 1));
    const auto reply = co_await Ask(request, 30);
    // Without a reply there are no rewards to show, but the story goes on all the same.
    if (reply) StoryShowRewardItems(reply->Items());
    // The form may have closed during the wait, and its members must not be touched after that.
    // The rewards above need no form and are shown in either case.
    if (!IsAlive()) co_return;
    m_isChoosing = false;
    // Play takes these lines before the main story. A choice made within a side story replaces
    // what was left of it.
    if (subStory) mSubStoryList = RowsOf(subStory);
    Play();
}

void StoryUIForm::StoryShowRewardItems(const std::vector<std::shared_ptr<Msg::Item>>& items) {
    VKTools::ShowRewardItems(items, "StoryRewardUIForm");
}

// --- What has been told

Engine::FreeTask<> StoryUIForm::ShowStoryLog() {
    SetShow(m_Dialog, true);
    std::vector<const StoryConfig*> told = mStoryList;
    // mNowPlayID is already one past the row taken last, so that row is included: after rows 0 to
    // 2 it is 3, and three are listed. Rows jumped over on the way to a choice are listed too;
    // side lines are not.
    told.resize(std::min(told.size(), mNowPlayID));
    const Task<bool> filling = FillItems<StoryUIItem>(m_DialogContent, std::move(told));
    const bool filled = co_await filling;
    // Scrolls after filling, because the end of the list is known only then; the latest line is
    // what the player sees first.
    if (filled) m_DialogView->ScrollToEnd();
}

void StoryUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* row = RowIn<StoryConfig>(userdata);
    // Without a row the item keeps the texts of its template.
    if (!row) return;
    const std::string speaker = StoryUIForm::GetRoleName(*row);
    SetShow(m_NameDb, !speaker.empty());
    SetText(m_name, speaker);
    SetLanguage(m_text, row->text);
}

}  // namespace VK_UI
