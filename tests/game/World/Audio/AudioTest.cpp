/*
 * Checks which clips start, how loud they are and when they end, for music, single sounds, loops,
 * window sounds and requests from the entity world. The fixture builds a driver object with a
 * music source and a sound source, then initialises the audio manager. Each test sends requests
 * directly, by event or through a buffer, lets time go by with Pass, and compares the clips noted
 * by the recorder or the volume of the music source. Clips load with a delay, so a request mostly
 * needs a little time before its clip is seen.
 */
#include "game/Account/State/GameEndMode.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Screens/Widgets/SoundComponent.h"
#include "game/World/Audio/AudioBufferSystem.h"
#include "game/World/Audio/AudioControllers.h"
#include "game/World/Audio/SceneAudio.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/GameClock.h"

using namespace Varnok;
using Engine::SceneObject;
using testing::ElementsAre;

namespace {

enum Music { Hub = 1, Valley, Boss };
enum Sound { Blade = 101, Bow, Horn = 109 };  // the horn at full volume

class AudioTest : public GameClockTest {
protected:
    AudioTest() {
        const auto driver = SceneObject::Create("Driver");
        MusicSource = SceneObject::Create("MusicSource", driver.Get())->AddComponent<Engine::AudioSource>();
        const auto sounds = SceneObject::Create("SoundSource", driver.Get());
        sounds->AddComponent<Engine::AudioSource>();
        // Together with the source added above, these 9 make up the 1 + 9 sources that the limit
        // test counts.
        sounds->AddComponent<SoundAudioSourceRegister>()->m_Number = 9;
        AudioManager::Initialize();
        AudioManager::ChangeMusicVolume(0.5f);
        Pass(0.05);
    }
    // One test lowers the sound limit to 2, so it is set to 5 again for those that follow. The
    // entity world is closed here for the tests that opened it.
    ~AudioTest() override {
        AudioManager::Exit();
        AudioManager::RegisterSoundLimit(5);
        EntityWorldManager::Exit();
    }
    // Since the last call.
    std::vector<std::string> Started() {
        // The exchange empties the recorder, so a clip is returned once only. A call made just to
        // look would take clips away from the next check.
        std::vector<std::string> clips;
        for (const auto& sound : std::exchange(Recorder.Started, {})) clips.push_back(sound.Clip);
        return clips;
    }
    // A stopped source counts as volume 0, so silence needs no check of its own.
    float Volume() const { return MusicSource->Player.IsPlaying() ? MusicSource->Player.Volume() : 0; }

    Engine::Ref<Engine::AudioSource> MusicSource;
    Engine::SoundRecorder Recorder;
};

}  // namespace

TEST_F(AudioTest, MusicFadesForASecondAndTheLastRequestCounts) {
    const float full = 0.5f * 0.8f;  // the player's volume and that of the row
    AudioManager::MusicPlay(Hub, true);
    Pass(0.55);
    // Full is 0.5 * 0.8 = 0.4. After 0.55 of the one second, the fade should be near 0.22, which
    // lies within 0.05 of the half, 0.2.
    EXPECT_NEAR(Volume(), full / 2, full / 8);
    Pass(0.55);
    EXPECT_FLOAT_EQ(Volume(), full);

    // Replaced as soon as it has begun.
    AudioManager::MusicPlay(Valley, true);
    Pass(0.55);
    // This half is on the way down: Hub fades out first, and Valley begins only after that.
    EXPECT_NEAR(Volume(), full / 2, full / 8);
    Pass(0.55);
    AudioManager::MusicPlay(Boss, true);
    // Valley needs its own second to fade out, so Boss has only just begun here and reaches full
    // volume in the next 1.1 seconds.
    Pass(1.1);
    EXPECT_THAT(Started(), ElementsAre("Music/Hub.wav", "Music/Valley.wav", "Music/Boss.wav"));
    Pass(1.1);
    EXPECT_FLOAT_EQ(Volume(), full);

    // Two changes of mind: what played goes on, and no stray fade is left.
    AudioManager::MusicPlay(Hub, true);
    Pass(0.3);
    AudioManager::MusicPlay(Valley, true);
    Pass(0.3);
    // Boss is still the clip in the source, only quieter. Asking for it again drops the waiting
    // Hub and Valley and brings the volume back without a new start.
    AudioManager::MusicPlay(Boss, true);
    Pass(3);
    EXPECT_THAT(Started(), ElementsAre());
    EXPECT_FLOAT_EQ(Volume(), full);

    // The same music again, while its old load was still going on.
    AudioManager::Clear();
    EXPECT_EQ(Volume(), 0);
    AudioManager::MusicPlay(Hub, true);
    AudioManager::Clear();
    AudioManager::MusicPlay(Hub, true);
    Pass(0.5);
    // The volume changes in the middle of the fade. The fade must end at the new value, 1 * 0.8,
    // and not at the 0.4 it set out for.
    EventDispatcher::TriggerEvent("AudioEvent.ChangeMusicVolume", 1.0f);
    Pass(1);
    EXPECT_FLOAT_EQ(Volume(), 0.8f);
    EXPECT_THAT(Started(), ElementsAre("Music/Hub.wav"));
}

TEST_F(AudioTest, TheMusicOfAScreenIsHeardInFull) {
    // Plays a clip on the music source past the manager, as a screen would. The volume has to be
    // 0.5 at once, without the row's 0.8, and still be so after 2.2 seconds, when a leftover fade
    // of one second would have shown. The last check also fails if music requested earlier begins
    // after all.
    const auto screen = [&](const char* music) {
        MusicSource->PlayClip(music);
        Pass(0.2);
        EXPECT_EQ(Volume(), 0.5f);
        Pass(2);
        EXPECT_EQ(Volume(), 0.5f);
        EXPECT_EQ(Started().back(), music);
    };
    AudioManager::MusicPlay(Hub, true);
    Pass(0.3);
    screen("Music/Login.wav");
    AudioManager::MusicPlay(Valley, true);
    Pass(0.3);
    // Here the manager is cleared between its request and the screen's clip; the cases before and
    // after leave the request standing.
    AudioManager::Clear();
    screen("Music/Shop.wav");
    AudioManager::MusicPlay(Boss, true);
    Pass(0.3);
    screen("Music/Mail.wav");
}

TEST_F(AudioTest, TheLimitCountsEachSoundByItself) {
    AudioManager::RegisterSoundLimit(2);
    // Asks for the sound the given number of times and returns how many really started. A result
    // below that number means that the limit or the switch held some back.
    const auto play = [this](int32_t id, int times, bool always = false) {
        AudioManager::SoundPlay(id, always);
        Pass(0.02);  // the first one waits for its clip
        for (; times > 1; --times) AudioManager::SoundPlay(id, always);
        return Started().size();
    };
    // With a limit of 2, three of the five start. Bow then gets three of its own although Blade is
    // full, and one more Blade is refused until the earlier ones have run out.
    EXPECT_EQ(play(Blade, 5), 3);
    EXPECT_EQ(play(Bow, 5), 3);
    EXPECT_EQ(play(Blade, 1), 0);
    Pass(0.55);
    EXPECT_EQ(play(Blade, 2), 2);
    EXPECT_EQ(AudioManager::GetSoundSameCount(Bow), 0);

    // Sources for one sound each go with it.
    EXPECT_EQ(play(Bow, 12, true), 12);
    SceneObject& source = *SceneObject::FindActive("Driver/SoundSource");
    EXPECT_EQ(source.GetComponentsInChildren<Engine::AudioSource>().size(), 1 + 9 + 12);
    Pass(0.55);
    EXPECT_EQ(source.GetComponentsInChildren<Engine::AudioSource>().size(), 1 + 9);

    EventDispatcher::TriggerEvent("AudioEvent.SoundOff");
    EXPECT_EQ(play(Blade, 2), 0);
    EventDispatcher::TriggerEvent("AudioEvent.SoundOn");
    EXPECT_EQ(play(Blade, 1), 1);
    AudioManager::ClearSound();
    for (const auto& one : source.GetComponentsInChildren<Engine::AudioSource>()) EXPECT_FALSE(one->Player.IsPlaying());
}

TEST_F(AudioTest, TheWindowOfPrizesLetsTheFanfareEnd) {
    const auto window = [] {
        const auto sound = SceneObject::Create("Window")->AddComponent<VK_UI::SoundComponent>();
        sound->mSound = true;
        return sound;
    };
    const auto result = window(), prizes = window();
    result->mResultPanel = true;
    result->mPanelSoundClipSuccess = "Sound/Victory.wav";
    prizes->mPanelSoundClip = "Sound/Goods.wav";
    VK_UI::SoundComponent::PlayPanel(result->Object(), VK_UI::GameEndMode::Victory);
    // Opened right after the result window, the prizes stay silent so as not to cover the victory
    // clip. Three seconds later the same call is heard.
    VK_UI::SoundComponent::PlayPanel(prizes->Object(), {});
    EXPECT_THAT(Started(), ElementsAre("Sound/Victory.wav"));
    Pass(3);
    VK_UI::SoundComponent::PlayPanel(prizes->Object(), {});
    EXPECT_THAT(Started(), ElementsAre("Sound/Goods.wav"));
}

TEST_F(AudioTest, ALoopingSoundEndsWithItsOwnerOrItsScene) {
    EntityWorldManager::Initialize();
    const Engine::Entity owner = EntityWorldManager::World().Create();
    AudioManager::SoundPlayLoop(Horn, [owner](const auto& loop) {
        loop->owner = owner;
        // Without this flag the loop would not follow its owner. The Bow loop has neither, and so
        // outlives the entity.
        loop->lifeTimeByOwner = true;
    });
    AudioManager::SoundPlayLoop(Bow);
    const auto loops = [] { return SceneObject::FindComponents<LoopAudioController>().size(); };
    Pass(3);
    EXPECT_EQ(loops(), 2);
    EntityWorldManager::World().Destroy(owner);
    // The volume falls by 1 in a second, so the volume is also the length of the fade: from 1 it
    // takes 1 second, with the loop still there after 0.9 and gone after 1.1.
    double fades = 0;  // seconds
    for (const auto& loop : SceneObject::FindComponents<LoopAudioController>())
        if (loop->lifeTimeByOwner) fades = loop->audioSource->Player.Volume();
    Pass(fades - 0.1);
    EXPECT_EQ(loops(), 2);
    Pass(0.2);
    EXPECT_EQ(loops(), 1);
    // The opening of the loading screen ends the remaining loop at once, without a fade.
    AI::TriggerBus::PostTrigger(LoadingNews::Opened, 1);
    Pass(0.05);
    EXPECT_EQ(loops(), 0);
}

TEST_F(AudioTest, BossesInterruptTheMusicOfTheScene) {
    const auto object = SceneObject::CreateParked("Music");
    object->AddComponent<Engine::AudioSource>();
    const auto scene = BackgroundMusicType::Scene, boss = BackgroundMusicType::Boss;
    object->AddComponent<BackgroundMusicManager>()->elements = {{true, 1, scene, "", {"field"}},
                                                                {true, 2, boss, "", {"crab"}},
                                                                {true, 3, boss, "", {"whale"}},
                                                                {true, 4, boss, "", {"shark"}}};
    Engine::Clone(*object, SceneObject::FindActive("Driver").Get());
    Pass(0.05);
    // An empty Plays means that nothing new starts. Reverting 2 while shark plays is silent but
    // takes crab off the waiting music, so reverting 4 leads to whale and reverting 3 straight to
    // field. Asking for 3 twice or for the unknown 9 changes nothing.
    const struct {
        const char* Event;
        int32_t Id;
        const char* Plays;
    } steps[] = {{"PlayMusic", 1, "field"}, {"PlayMusic", 2, "crab"},    {"PlayMusic", 3, "whale"},
                 {"PlayMusic", 3, ""},      {"PlayMusic", 4, "shark"},   {"RevertMusic", 2, ""},
                 {"PlayMusic", 9, ""},      {"RevertMusic", 4, "whale"}, {"RevertMusic", 3, "field"},
                 {"RevertMusic", 1, ""}};
    for (const auto& step : steps) {
        EventDispatcher::TriggerEvent(std::string("AudioEvent.") + step.Event, step.Id);
        Pass(0.05);
        const auto started = Started();
        EXPECT_EQ(started.empty() ? "" : started.back(), step.Plays) << step.Event << step.Id;
    }
}

TEST_F(AudioTest, JobsAreHeardInTheNextFrame) {
    EntityWorldManager::Initialize();
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    Engine::World& world = EntityWorldManager::World();
    // This is a view of the entity's buffer, not a copy, so its size below shows what the system
    // has taken.
    const auto wishes = world.AddBuffer<AudioBufElement>(world.Create());
    wishes.Add({AudioType::Sound, Blade});
    // No audio type has this number. The wish is removed with the others, but Bow is not heard.
    wishes.Add({static_cast<AudioType>(7), Bow});
    wishes.Add({AudioType::Music, Boss});
    EntityWorldManager::Update(0);
    EXPECT_EQ(wishes.Size(), 3);
    EntityWorldManager::Update(0.02f);
    EXPECT_EQ(wishes.Size(), 0);
    Pass(0.05);
    // The two clips load independently, so their order is left open.
    EXPECT_THAT(Started(), testing::UnorderedElementsAre("Sound/Blade.wav", "Music/Boss.wav"));
}
