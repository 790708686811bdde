/*
 * Checks the sound engine from files up to the device. Clips come from AudioClip::Load, which
 * reads from the folder set on Content and makes a sound up when no usable file is there. Players
 * follow a Time::Manual clock, so their positions can be worked out beforehand, while the mixer is
 * handed voices directly and its output blocks are measured. The device test needs real time as
 * well, since SDL writes in the background; it changes environment variables and a signal handler
 * and puts them back.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <thread>

#include "engine/Assets/Content.h"
#include "engine/Audio/SoundMixer.h"
#include "engine/Audio/SoundOutput.h"
#include "engine/Audio/SoundPlayer.h"
#include "engine/Core/Time.h"
#include "engine/Files/Files.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/LogLines.h"

using namespace Engine;

namespace {

// A folder of sound files that goes away with the test.
class SoundFiles {
public:
    // The process number keeps test programs that run side by side out of each other's folder.
    // Content's folder outlives this object, so the destructor has to clear it, or later tests
    // would look in a folder that has gone.
    SoundFiles() : m_folder(std::filesystem::path(testing::TempDir()) / ("sounds" + std::to_string(getpid()))) {
        std::filesystem::create_directories(m_folder);
        Content::SetFolder(m_folder);
    }
    ~SoundFiles() {
        std::filesystem::remove_all(m_folder);
        Content::SetFolder({});
    }
    void Write(const std::string& name, const std::string& bytes) {
        std::ofstream(m_folder / name, std::ios::binary) << bytes;
    }
    // Builds a 16-bit mono file. A sample's high byte is at most 39, so none is negative. The loop
    // runs while i is below rate * seconds: 22050 * 0.75 = 16537.5 gives 16538 samples.
    static std::string Wav(int rate, double seconds) {
        std::string samples;
        for (int i = 0; i < rate * seconds; ++i) samples += {char(i * 3), char(i % 40)};
        // Lowest byte first, as WAV wants it: number(1, 2) gives the bytes 1 and 0.
        const auto number = [](uint32_t n, int bytes = 4) {
            std::string text;
            for (; bytes > 0; --bytes, n >>= 8) text += static_cast<char>(n);
            return text;
        };
        const uint32_t size = samples.size();
        // The header takes 44 bytes: 36 of them follow the first 8, and the size of the samples
        // stands at offset 40. The damaged files in the test below rely on that offset.
        return "RIFF" + number(36 + size) + "WAVEfmt " + number(16) + number(1, 2) + number(1, 2) + number(rate)
               + number(rate * 2) + number(2, 2) + number(16, 2) + "data" + number(size) + samples;
    }

private:
    std::filesystem::path m_folder;
};

}  // namespace

TEST(Sound, FilesHaveTheirTrueLengthAndDamagedOnesAMadeSound) {
    SoundFiles files;
    files.Write("voice.wav", SoundFiles::Wav(22050, 0.75));
    const auto voice = AudioClip::Load("voice.wav");
    EXPECT_NEAR(voice->Length(), 0.75, 0.001);
    EXPECT_NEAR(voice->Samples()->Length(), 0.75, 0.001);
    // The same clip is handed out again, not just an equal one.
    EXPECT_EQ(AudioClip::Load("voice.wav"), voice);
    EXPECT_FALSE(AudioClip::Load(""));

    std::string endless = SoundFiles::Wav(22050, 0.1);
    endless.replace(40, 4, "\xf0\xff\xff\xff");  // claims 4 GB of samples
    // "cut.wav" ends right before the size of its samples; "slow.wav" is well formed but lasts
    // 20000 seconds.
    const std::pair<const char*, std::string> damaged[] = {
        {"broken.ogg", "OggS, but nothing more"},
        {"empty.wav", ""},
        {"cut.wav", SoundFiles::Wav(22050, 0.75).substr(0, 40)},
        {"endless.wav", endless},
        {"slow.wav", SoundFiles::Wav(1, 20000)},  // 5 hours
    };
    for (const auto& [name, bytes] : damaged) {
        files.Write(name, bytes);
        // No file lies under "none/", so that clip is a made one, and an equal length shows that
        // the damaged file was replaced too. Writing comes before loading, because a clip once
        // loaded may be handed out again.
        EXPECT_EQ(AudioClip::Load(name)->Length(), AudioClip::Load(std::string("none/") + name)->Length()) << name;
    }
}

TEST(Sound, MadeSoundsAreQuietAndTheSameEachTime) {
    const std::string addresses[] = {"Music/Battle", "Voice/Hero1", "UI/Close", "Skill/Fire", "Skill/Ice"};
    std::vector<std::vector<int16_t>> sounds;
    for (const auto& address : addresses) {
        SCOPED_TRACE(address);
        const auto samples = AudioClip::Load(address)->Samples();
        const auto [low, high] = std::minmax_element(samples->Data.begin(), samples->Data.end());
        EXPECT_GT(*high, 2000);
        // Negating turns the sample into an int, so even -32768 would get its positive
        // counterpart.
        EXPECT_LT(std::max<int>(*high, -*low), 16000);
        EXPECT_NEAR(samples->Length(), AudioClip::Load(address)->Length(), 0.001);
        EXPECT_EQ(AudioClip::Load(address)->Samples()->Data, samples->Data);
        // Held against all sounds before it, so each pair is compared once.
        for (const auto& other : sounds) EXPECT_NE(other, samples->Data);
        sounds.push_back(samples->Data);
    }
}

TEST(Sound, PositionFollowsRealTimeAndStaysAtTheNaturalEnd) {
    Time::Manual clock;
    Time::SetScale(0);  // sounds don't mind a paused game
    SoundPlayer player;
    player.Play();
    EXPECT_FALSE(player.IsPlaying());

    const auto clip = AudioClip::Load("Skill/Fire");
    // An assertion, because all positions below are worked out from this length.
    ASSERT_DOUBLE_EQ(clip->Length(), 0.5);
    player.SetClip(clip);
    player.Play();
    player.SetMuted(true);
    for (int frame = 0; frame < 4; ++frame) clock.Advance(0.1);
    EXPECT_TRUE(player.IsPlaying());
    EXPECT_NEAR(player.Position(), 0.4, 1e-9);
    // Brings the position from 0.4 to the end at 0.5, where playing stops by itself.
    clock.Advance(0.1);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_DOUBLE_EQ(player.Position(), 0.5);
    // Looping switched on after the end must not wake the sound up, however long the clock runs.
    player.SetLooping(true);
    clock.Advance(9);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_DOUBLE_EQ(player.Position(), 0.5);

    player.Play();
    // Playing starts over from 0 and wraps round twice: 1.2 - 2 * 0.5 = 0.2.
    clock.Advance(1.2);
    EXPECT_NEAR(player.Position(), 0.2, 1e-9);
    player.Pause();
    // This second passes while paused and must not count.
    clock.Advance(1);
    EXPECT_FALSE(player.IsPlaying());
    player.Resume();
    player.SetPitch(0.5f);
    // At half pitch 0.2 seconds move the position by only 0.1, from 0.2 to 0.3.
    clock.Advance(0.2);
    EXPECT_NEAR(player.Position(), 0.3, 1e-9);
    player.SetLooping(false);
    // Adds 0.39 * 0.5 = 0.195 and reaches 0.495, just short of the end, so the next call meets a
    // sound that still plays.
    clock.Advance(0.39);
    EXPECT_TRUE(player.IsPlaying());
    // Another clip stops the player and takes it back to the start.
    player.SetClip(AudioClip::Load("Skill/Ice"));
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(player.Position(), 0);
}

TEST(Sound, RecorderNotesWhatStarts) {
    SoundPlayer music, click;
    music.SetClip(AudioClip::Load("Music/Lobby"));
    click.SetClip(AudioClip::Load("UI/Click"));
    // Started before the recorder exists, so it must not show up in the list.
    click.Play();
    SoundRecorder recorder;
    music.SetLooping(true);
    music.SetVolume(0.25f);
    music.Play();
    click.Play();
    const std::vector<SoundRecorder::Sound> expected = {{"Music/Lobby", true, 0.25f}, {"UI/Click", false, 1}};
    EXPECT_EQ(recorder.Started, expected);
}

// SDL's own device that writes into a file, here a pipe: it has gone as soon as nobody reads that any more.
TEST(SoundOutput, ALostDeviceIsOpenedAgainWhenItIsBack) {
    const TestFolder folder;
    const std::string pipe = folder / "speaker";
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    // Opened for reading and writing, the pipe does not block while there is no other end, and it
    // has a reader when SDL opens it.
    const int reader = open(pipe.c_str(), O_RDWR);
    const std::pair<const char*, std::string> variables[] = {
        {"SDL_AUDIODRIVER", "disk"}, {"SDL_DISKAUDIOFILE", pipe}, {"SDL_DISKAUDIODELAY", "1"}};
    // Holds only variables that were set before; those absent here are unset again at the end.
    std::map<std::string, std::string> before;
    for (const auto& [name, value] : variables) {
        if (const char* old = std::getenv(name)) before[name] = old;
        setenv(name, value.c_str(), 1);
    }
    Time::Manual clock;
    ASSERT_TRUE(SoundOutput::Open());
    SoundPlayer music;
    music.SetClip(AudioClip::Load("Music/Lobby"));
    music.SetLooping(true);
    music.Play();

    const std::string file = folder / "heard";
    // Silence is written as zero bytes, so any other byte means that music got through. A file
    // that is not there yet counts as silence.
    const auto isHeard = [&] {
        const auto bytes = Files::Read(file).value_or("");
        return std::ranges::any_of(bytes, [](char byte) { return byte != 0; });
    };
    LogLines log;
    // The folder "missing" does not exist, so opening again has to fail. The variable changes
    // before the reader closes, so that no new attempt can go to the pipe.
    setenv("SDL_DISKAUDIOFILE", (folder / "missing/speaker").c_str(), 1);
    // Writing to a pipe without a reader raises SIGPIPE, which by default would end the test
    // program.
    const auto onPipe = std::signal(SIGPIPE, SIG_IGN);
    close(reader);
    // Each round is a second on the manual clock but only 20 ms of real time for SDL's thread.
    // Rounds 0 to 11 have no device to find; from round 12 on the path can be written.
    for (int second = 0; second < 20; ++second) {
        if (second == 12) setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        clock.Advance(1);
        SoundOutput::Keep();
        EXPECT_FALSE(second < 12 && isHeard());
    }
    // Waits up to 2 more seconds, as the samples arrive from another thread.
    for (int i = 0; i < 100 && !isHeard(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_TRUE(isHeard());
    // One line for the whole outage, not one per failed attempt.
    EXPECT_THAT(log.Take(), testing::SizeIs(1));
    // The device closes before SIGPIPE gets its old handler back, so a late write cannot end the
    // program.
    SoundOutput::Close();
    std::signal(SIGPIPE, onPipe);
    for (const auto& [name, value] : variables)
        before.contains(name) ? setenv(name, before[name].c_str(), 1) : unsetenv(name);
}

TEST(SoundMixer, PlaysEachVoiceToItsEndWithItsVolumeAndPitch) {
    const auto samples = std::make_shared<SoundSamples>(
        SoundSamples{.Rate = 1000, .Channels = 1, .Data = std::vector<int16_t>(100, 5000)});
    // How many frames sound out of the first 400, and how loud.
    struct Case {
        float Volume, Pitch;
        bool Loop, Paused;
        // 100 samples at 1000 Hz fill 200 frames at 2000 Hz, or 100 at pitch 2. The level is twice
        // sample times volume: 2 * 5000 * 0.5 = 5000.
        int Frames, Level;
    };
    for (const Case& c : {Case{1, 1, false, false, 200, 10000},
                          {0.5f, 1, false, false, 200, 5000},
                          {1, 2, false, false, 100, 10000},
                          {1, 1, true, false, 400, 10000},
                          {1, 1, false, true, 0, 0}}) {
        SoundMixer mixer;
        const auto voice = std::make_shared<Voice>(samples);
        voice->Volume = c.Volume;
        voice->Pitch = c.Pitch;
        voice->Loop = c.Loop;
        voice->Paused = c.Paused;
        mixer.Add(voice);
        std::vector<int16_t> heard;
        // Eight blocks of 100 values, left and right, make the 400 frames.
        for (int block = 0; block < 8; ++block) {
            std::vector<int16_t> stereo(100);
            mixer.Mix(stereo, 2000);
            heard.insert(heard.end(), stereo.begin(), stereo.end());
        }
        EXPECT_EQ(std::count_if(heard.begin(), heard.end(), [](int16_t v) { return v != 0; }), c.Frames * 2);
        EXPECT_NEAR(heard[50], c.Level, 1);

        // Stopped, it fades within one block and is let go.
        voice->Stopped = true;
        // Used for two blocks without clearing: the zeros after the second show that Mix
        // overwrites what it is given.
        std::vector<int16_t> stereo(100);
        mixer.Mix(stereo, 2000);
        EXPECT_LT(std::abs(stereo.back()), 300);
        mixer.Mix(stereo, 2000);
        EXPECT_EQ(stereo, std::vector<int16_t>(100));
        // Only the test still holds the voice; the mixer has dropped its share.
        EXPECT_EQ(voice.use_count(), 1);
    }
}

TEST(SoundMixer, ManySoundsAtOnceAreNeitherCutOffNorMuchLouder) {
    // How loud the loudest of so many sounds gets; `same` plays one of them again and again.
    const auto peak = [](int count, bool same) {
        SoundMixer mixer;
        for (int i = 0; i < count; ++i) {
            const auto voice =
                std::make_shared<Voice>(AudioClip::Load("Skill/" + std::to_string(same ? 0 : i))->Samples());
            voice->Volume = 0.5f;  // leaves room above one of them
            mixer.Add(voice);
        }
        // 10000 stereo frames, about 0.23 seconds at 44100 Hz.
        std::vector<int16_t> stereo(20000);
        mixer.Mix(stereo, 44100);
        return std::ranges::max(stereo);
    };
    const int one = peak(1, true);
    // Nine equal sounds in step would simply add up to 9 times one, so staying below 4 shows that
    // the mixer holds them back.
    EXPECT_LT(peak(9, true), 4 * one);
    EXPECT_GT(peak(40, false), 2 * one);
    // Stays short of 32767, where 16-bit samples would be cut off.
    EXPECT_LT(peak(40, false), 32000);
}
