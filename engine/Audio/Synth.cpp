/*
 * Computes sounds from their address alone, as 16-bit samples in one channel. A file name found
 * among the recipes is built from that recipe's layers; any other address gets notes drawn from
 * random numbers seeded with its hash, in a manner chosen by its folder. Both ways add layers to a
 * Sheet, a buffer of floats as long as Length says, and Finish then scales the sum to the loudness
 * of its kind. Only composed music is made to repeat, so only there do notes wrap around the end.
 */
#include "engine/Audio/Synth.h"

#include <random>

#include "engine/Core/Hash.h"

namespace Engine::Synth {
namespace {

constexpr int Rate = 22050;

// What a sound is made of. Frequencies run from one to the other, and all layers fade.
enum class Wave : uint8_t {
    Tone,    // like a bell or a drum
    Horn,    // swells first
    Breath,  // noise around the frequency
};
struct Layer {
    Wave Kind;
    float At, Length, From, To, Volume;  // seconds, Hertz
};
struct Recipe {
    std::string_view Name;  // of the file, in lower case
    std::vector<Layer> Layers;
};
// Built on the first call and kept until the program ends, so the pointers RecipeOf gives out stay
// valid.
const std::vector<Recipe>& Recipes() {
    using enum Wave;
    static const std::vector<Recipe> recipes = {
        // Blows, and what they do.
        {"blade",
         {{Breath, 0, 0.17f, 900, 3800, 1},
          {Tone, 0.05f, 0.16f, 2150, 2100, 0.1f},
          {Tone, 0.05f, 0.12f, 3230, 3200, 0.06f}}},
        {"bow", {{Tone, 0, 0.13f, 330, 190, 0.5f}, {Breath, 0.02f, 0.18f, 3200, 1300, 0.8f}}},
        {"spell",
         {{Tone, 0, 0.4f, 420, 1050, 0.3f},
          {Tone, 0.08f, 0.35f, 1320, 1760, 0.15f},
          {Breath, 0, 0.4f, 900, 2600, 0.3f}}},
        {"splash", {{Breath, 0, 0.28f, 1700, 420, 0.9f}, {Tone, 0, 0.1f, 280, 120, 0.5f}}},
        {"flame",
         {{Breath, 0, 0.7f, 420, 1500, 1}, {Breath, 0.05f, 0.6f, 2400, 700, 0.4f}, {Tone, 0, 0.5f, 60, 85, 0.4f}}},
        {"thunder", {{Breath, 0, 0.4f, 2600, 220, 1}, {Tone, 0, 0.3f, 95, 60, 0.6f}}},
        {"hit", {{Tone, 0, 0.12f, 210, 70, 1}, {Breath, 0, 0.06f, 1400, 500, 0.9f}}},
        {"death", {{Tone, 0, 0.3f, 330, 85, 0.6f}, {Breath, 0.04f, 0.35f, 800, 220, 0.9f}}},
        {"heal",
         {{Tone, 0, 0.6f, 523, 527, 0.3f}, {Tone, 0.09f, 0.6f, 659, 664, 0.3f}, {Tone, 0.18f, 0.6f, 784, 790, 0.3f}}},
        {"bell",
         {{Tone, 0, 1.6f, 262, 262, 0.5f},
          {Tone, 0, 1.2f, 523, 521, 0.35f},
          {Tone, 0, 0.9f, 622, 620, 0.25f},
          {Tone, 0, 0.5f, 1047, 1044, 0.2f},
          {Breath, 0, 0.04f, 2600, 1800, 0.3f}}},
        // What the player finds.
        {"pickup", {{Tone, 0, 0.1f, 988, 988, 0.4f}, {Tone, 0.055f, 0.2f, 1319, 1319, 0.45f}}},
        {"chest",
         {{Breath, 0, 0.2f, 260, 620, 0.7f},
          {Tone, 0.16f, 0.3f, 784, 784, 0.3f},
          {Tone, 0.24f, 0.3f, 988, 988, 0.3f},
          {Tone, 0.32f, 0.5f, 1319, 1319, 0.35f}}},
        {"levelup",
         {{Tone, 0, 0.3f, 523, 523, 0.4f},
          {Tone, 0.09f, 0.3f, 659, 659, 0.4f},
          {Tone, 0.18f, 0.3f, 784, 784, 0.4f},
          {Tone, 0.27f, 0.8f, 1047, 1047, 0.45f},
          {Horn, 0.27f, 0.7f, 262, 262, 0.2f}}},
        // What the battle tells.
        {"bosshorn",
         {{Horn, 0, 0.9f, 98, 110, 0.6f},
          {Horn, 0.05f, 0.9f, 147, 165, 0.4f},
          {Horn, 0.8f, 1.2f, 131, 131, 0.6f},
          {Horn, 0.8f, 1.2f, 196, 196, 0.4f}}},
        {"drums",
         {{Tone, 0, 0.3f, 130, 55, 1},
          {Tone, 0.25f, 0.25f, 150, 65, 0.7f},
          {Tone, 0.375f, 0.25f, 150, 65, 0.7f},
          {Tone, 0.5f, 0.3f, 130, 55, 1},
          {Tone, 0.75f, 0.25f, 150, 65, 0.7f},
          {Tone, 1, 0.5f, 120, 50, 1}}},
        {"victory",
         {{Horn, 0, 0.3f, 392, 392, 0.4f},
          {Horn, 0.2f, 0.3f, 523, 523, 0.4f},
          {Horn, 0.4f, 0.3f, 659, 659, 0.4f},
          {Horn, 0.6f, 1.4f, 784, 784, 0.4f},
          {Horn, 0.6f, 1.4f, 523, 523, 0.3f},
          {Horn, 0.6f, 1.4f, 262, 262, 0.3f},
          {Tone, 0.6f, 0.4f, 130, 60, 0.5f}}},
        {"defeat",
         {{Horn, 0, 0.6f, 330, 330, 0.4f},
          {Horn, 0.45f, 0.6f, 294, 294, 0.4f},
          {Horn, 0.9f, 1.5f, 220, 216, 0.5f},
          {Horn, 0.9f, 1.5f, 131, 130, 0.4f}}},
        // Summonings: a slip burns until light breaks out of it, and shows who comes.
        {"lightrare",
         {{Breath, 0, 0.7f, 500, 1600, 0.3f},
          {Breath, 0.5f, 0.6f, 1200, 3000, 0.6f},
          {Horn, 0.1f, 0.5f, 262, 262, 0.06f},
          {Horn, 0.4f, 0.5f, 392, 392, 0.12f},
          {Horn, 0.7f, 0.4f, 523, 523, 0.2f},
          {Tone, 0.9f, 0.2f, 1047, 1047, 0.25f}}},
        {"lightepic",
         {{Breath, 0, 0.7f, 500, 2000, 0.4f},
          {Breath, 0.5f, 0.6f, 1200, 3600, 0.8f},
          {Horn, 0, 0.5f, 262, 262, 0.1f},
          {Horn, 0.25f, 0.5f, 330, 330, 0.14f},
          {Horn, 0.5f, 0.6f, 392, 392, 0.2f},
          {Horn, 0.7f, 0.4f, 523, 523, 0.3f},
          {Tone, 0.8f, 0.3f, 1047, 1047, 0.2f},
          {Tone, 0.95f, 0.15f, 1319, 1319, 0.3f}}},
        {"lightlegend",
         {{Breath, 0, 1, 400, 1800, 0.4f},
          {Breath, 0.8f, 1, 900, 3600, 0.9f},
          {Tone, 0, 0.35f, 150, 90, 0.25f},
          {Tone, 0.6f, 0.35f, 150, 90, 0.35f},
          {Tone, 1, 0.35f, 160, 95, 0.4f},
          {Tone, 1.3f, 0.35f, 170, 100, 0.45f},
          {Horn, 0.2f, 0.7f, 196, 196, 0.12f},
          {Horn, 0.6f, 0.7f, 262, 262, 0.18f},
          {Horn, 1, 0.8f, 330, 330, 0.24f},
          {Horn, 1.2f, 0.6f, 392, 392, 0.28f},
          {Horn, 1.4f, 0.4f, 523, 523, 0.35f},
          {Tone, 1.5f, 0.3f, 1047, 1047, 0.2f},
          {Tone, 1.6f, 0.2f, 1319, 1319, 0.3f}}},
        {"rare", {{Tone, 0, 0.25f, 784, 784, 0.4f}, {Tone, 0.08f, 0.4f, 1047, 1047, 0.4f}}},
        {"epic",
         {{Horn, 0, 0.7f, 262, 262, 0.25f},
          {Tone, 0, 0.4f, 659, 659, 0.35f},
          {Tone, 0.08f, 0.4f, 784, 784, 0.35f},
          {Tone, 0.16f, 0.8f, 1047, 1047, 0.4f},
          {Tone, 0.24f, 0.7f, 1568, 1568, 0.15f}}},
        {"legend",
         {{Tone, 0, 0.6f, 130, 50, 0.9f},
          {Breath, 0, 0.5f, 2600, 500, 0.5f},
          {Horn, 0.02f, 2, 131, 131, 0.3f},
          {Horn, 0.02f, 2, 262, 262, 0.3f},
          {Horn, 0.15f, 1.9f, 392, 392, 0.3f},
          {Horn, 0.3f, 1.8f, 523, 523, 0.35f},
          {Tone, 0.45f, 1, 1047, 1047, 0.25f},
          {Tone, 0.55f, 1, 1319, 1319, 0.2f},
          {Tone, 0.65f, 1, 1568, 1568, 0.2f},
          {Tone, 0.75f, 1.4f, 2093, 2093, 0.2f}}},
        {"card", {{Breath, 0, 0.09f, 1100, 2600, 0.7f}, {Tone, 0.04f, 0.12f, 523, 500, 0.3f}}},
        {"goods",
         {{Tone, 0, 0.25f, 659, 659, 0.35f},
          {Tone, 0.07f, 0.25f, 784, 784, 0.35f},
          {Tone, 0.14f, 0.5f, 1047, 1047, 0.4f},
          {Breath, 0.1f, 0.2f, 3600, 4200, 0.25f}}},
        // Screens.
        {"click", {{Tone, 0, 0.07f, 1250, 950, 0.6f}, {Breath, 0, 0.02f, 3000, 2500, 0.4f}}},
        {"clickoff", {{Tone, 0, 0.09f, 420, 300, 0.6f}}},
        {"clickwater", {{Tone, 0, 0.1f, 500, 1100, 0.5f}, {Tone, 0.07f, 0.1f, 700, 1400, 0.3f}}},
        {"clickland", {{Tone, 0, 0.08f, 700, 900, 0.6f}}},
        {"drag", {{Breath, 0, 0.12f, 1200, 1900, 0.6f}}},
        {"drop", {{Tone, 0, 0.09f, 300, 150, 0.8f}, {Breath, 0, 0.05f, 900, 500, 0.5f}}},
        {"dropoff", {{Tone, 0, 0.1f, 260, 240, 0.6f}, {Tone, 0.1f, 0.12f, 215, 200, 0.6f}}},
    };
    return recipes;
}

enum class Kind { Music, Voice, Click, Effect };

struct Folder {
    std::string_view Word;  // in lower case, anywhere in the address
    Kind Sound;
    double Length;
    float Beat = 0.4f;
    float Drive = 0;  // how much the music pushes on
};
// The first match wins, so the longer words must stand before the plain "music" they contain. The
// empty word at the end is found in every address and must stay last. Music lengths are whole
// numbers of beats, such as 96 of 0.3 seconds, so that the rhythm goes on evenly when the piece
// repeats.
constexpr Folder Folders[] = {
    {"music/boss", Kind::Music, 96 * 0.3, 0.3f, 1},
    {"music/arena", Kind::Music, 96 * 0.32, 0.32f, 0.8f},
    {"music/valley", Kind::Music, 80 * 0.36, 0.36f, 0.5f},
    {"music", Kind::Music, 80 * 0.4},
    {"bgm", Kind::Music, 80 * 0.4},
    {"voice", Kind::Voice, 0.9},
    {"click", Kind::Click, 0.15},
    {"button", Kind::Click, 0.15},
    {"ui/", Kind::Click, 0.15},
    {"", Kind::Effect, 0.5},
};
// Of the loudest moment, or of music as a whole: the same for all sounds of a kind, so that none drowns the others.
constexpr float LoudnessOf(Kind kind) {
    return kind == Kind::Music ? 0.075f : kind == Kind::Click ? 0.06f : kind == Kind::Voice ? 0.09f : 0.12f;
}

// Changes only the letters A to Z, so the result doesn't depend on the locale.
std::string Lower(std::string_view address) {
    std::string lower(address);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

// Needs no check for a missing match, because the last folder fits everything.
const Folder& FolderOf(const std::string& address) {
    return *std::find_if(std::begin(Folders), std::end(Folders),
                         [&](const Folder& folder) { return address.find(folder.Word) != std::string::npos; });
}

// Expects lower case. Takes what lies between the last slash and the first dot after it:
// "sounds/blade.2.wav" gives "blade". Without a slash, rfind returns npos, and adding 1 wraps it
// to 0, the start of the address.
const Recipe* RecipeOf(std::string_view address) {
    std::string_view name = address.substr(address.rfind('/') + 1);
    name = name.substr(0, name.find('.'));
    const auto found = std::ranges::find(Recipes(), name, &Recipe::Name);
    return found == Recipes().end() ? nullptr : &*found;
}

using Notes = std::minstd_rand;  // gives the same numbers everywhere
// From 0 to limit - 1; the limit must be above 0.
int Below(Notes& random, int limit) {
    return static_cast<int>(random() % limit);
}

// The pentatonic scale: no two of its notes clash. Step 0 is the A below middle C.
float Frequency(int step) {
    constexpr int semitones[] = {0, 3, 5, 7, 10};
    // Rounds down for negative steps too, where plain division would round towards zero and leave
    // a negative index. Step -1 gives octave -1 and index 4, so -12 + 10 = -2 semitones, about 196
    // Hertz.
    const int octave = step >= 0 ? step / 5 : (step - 4) / 5;
    return 220 * std::exp2(static_cast<float>(octave * 12 + semitones[step - octave * 5]) / 12);
}

// Layers add up here without any limit; only Finish brings the sum into range.
class Sheet {
public:
    explicit Sheet(double length) : m_sum(static_cast<size_t>(length * Rate + 0.5)) {}

    // A plucked string: it fades to a thousandth within `ring` seconds.
    void Pluck(float at, int step, float ring, float volume, bool repeats = false) {
        Add({Wave::Tone, at, ring, Frequency(step), Frequency(step), volume}, repeats);
    }

    // What would ring on past the end of the sheet sounds at its start when the sheet repeats.
    void Add(const Layer& layer, bool repeats = false) {
        const size_t start = static_cast<size_t>(layer.At * Rate), count = static_cast<size_t>(layer.Length * Rate);
        // Both are factors for one sample, multiplied on in the loop. The pitch thus glides by
        // equal ratios: from 420 to 1050 Hertz it is at 664 halfway, not at 735. Both frequencies
        // must be above 0 for the logarithm.
        const float fade = std::exp(-6.9f / count), glide = std::exp2(std::log2(layer.To / layer.From) / count);
        // The samples until full volume: 88 for a tone, about 1543 for a horn, and a quarter of
        // its length for a breath.
        const float attack = (layer.Kind == Wave::Horn     ? 0.07f
                              : layer.Kind == Wave::Breath ? layer.Length * 0.25f
                                                           : 0.004f)
                             * Rate;
        constexpr float full = 2 * 3.14159265f;
        float turn = full * layer.From / Rate, phase = 0, level = layer.Volume, low = 0, band = 0;
        // Seeded by the layer's own frequency, so a recipe sounds the same each time, and the
        // noise draws nothing from the numbers that choose the notes.
        Notes noise(static_cast<unsigned>(layer.From) + 1);
        for (size_t i = 0; i < count; ++i, level *= fade, turn *= glide) {
            size_t place = start + i;
            // Places only grow, so the first one past the end finishes a layer that doesn't
            // repeat. The remainder also holds for a layer that goes round more than once.
            if (place >= m_sum.size()) {
                if (!repeats) break;
                place %= m_sum.size();
            }
            const float left = 1 - static_cast<float>(i) / count, swell = std::min(i / attack, 1.0f);
            phase += turn;
            // Keeps the phase small, where a float is still fine enough. Taking off a whole turn
            // is unheard because the overtones are whole multiples of the phase. Once is enough as
            // long as the frequency stays below the sample rate.
            if (phase > full) phase -= full;
            if (layer.Kind == Wave::Tone) {
                m_sum[place] += (std::sin(phase) + std::sin(2 * phase) * 0.25f) * level * swell;
            } else if (layer.Kind == Wave::Horn) {
                // The overtones grow with the swell and die away with the time left, so a horn is
                // brightest early and ends almost as a pure sine. Its volume holds until the last
                // third and then falls evenly to nothing; `level` is for tones only.
                const float bright = 0.55f * swell * left;
                const float wave = std::sin(phase) + bright * std::sin(2 * phase)
                                   + bright * bright * std::sin(3 * phase)
                                   + bright * bright * bright * std::sin(4 * phase);
                m_sum[place] += wave * layer.Volume * swell * std::min(left * 3, 1.0f);
            } else {
                // White noise from -1 to 1 goes through a resonant filter whose centre follows the
                // glide. `low` and `band` feed each other, and too large a step would make them
                // grow without end, so it is capped, which takes hold from about 4500 Hertz. `low`
                // must be updated first, as `band` uses its new value.
                const float grain = static_cast<float>(noise() % 20001) / 10000 - 1,
                            step = std::min(2 * std::sin(turn / 2), 1.2f);
                low += step * band;
                band += step * (grain - low - 0.5f * band);
                m_sum[place] += band * layer.Volume * swell * left * left;
            }
        }
    }

    SoundSamples Finish(bool repeats, float loudness) const {
        SoundSamples samples{.Rate = Rate, .Channels = 1, .Data = {}};
        samples.Data.reserve(m_sum.size());
        // Music is measured over its whole length. Other sounds are measured in stretches of a
        // twentieth of a second, 1102 samples, so a short blow isn't made louder for the silence
        // after it.
        const float scale = Scale(loudness, repeats ? m_sum.size() : Rate / 20);
        // No click where a sound is cut off.
        const float release = repeats ? 0 : 0.02f * Rate;
        for (size_t i = 0; i < m_sum.size(); ++i) {
            // The last 441 samples fall evenly to exactly 0. Music has no such release, since it
            // would leave a gap at each repeat.
            const float end = release > 0 ? std::min((m_sum.size() - 1 - i) / release, 1.0f) : 1;
            samples.Data.push_back(static_cast<int16_t>(std::clamp(m_sum[i] * end * scale, -1.0f, 1.0f) * 32767));
        }
        return samples;
    }

private:
    // Brings the loudest stretch of so many samples there, with no peak above 0.45.
    float Scale(float loudness, size_t stretch) const {
        float loudest = 0, peak = 1e-6f;
        for (size_t from = 0; from < m_sum.size(); from += stretch) {
            // The root of the mean square of each stretch. A shorter one at the end is still
            // divided by the full stretch, so a brief remainder counts as quieter than it is.
            float sum = 0;
            for (size_t i = from; i < std::min(from + stretch, m_sum.size()); ++i) {
                sum += m_sum[i] * m_sum[i];
                peak = std::max(peak, std::abs(m_sum[i]));
            }
            loudest = std::max(loudest, std::sqrt(sum / static_cast<float>(stretch)));
        }
        // The smaller factor wins. For a loudness of 0.12, a loudest stretch of 0.3 and a peak of
        // 1 give 0.4 and 0.45, so 0.4 is taken; with a peak of 2 it would be 0.225. The tiny lower
        // bounds keep a silent sheet from dividing by zero.
        return std::min(loudness / std::max(loudest, 1e-6f), 0.45f / peak);
    }

    std::vector<float> m_sum;
};

// A slow bass and a melody that wanders by small steps; the second half answers the first. Music for battles has drums
// and a bass that runs.
void Compose(Sheet& sheet, const Folder& music, Notes& random) {
    const float beatLength = music.Beat, drive = music.Drive;
    // Rounded, because 28.8 divided by the float 0.3 comes out just below 96 and would be cut to
    // 95.
    const int beats = static_cast<int>(music.Length / beatLength + 0.5), half = beats / 2;
    // Each root holds for 8 beats, so the four come round every 32. The third is drawn, from -4 to
    // -2.
    const int roots[] = {0, -2, Below(random, 3) - 4, -1};
    std::vector<int> melody;
    int step = 5;
    for (int beat = 0; beat < half; ++beat) {
        // Moves by at most 2 steps up or down and stays within 2 to 11, above the bass.
        step = std::clamp(step + Below(random, 5) - 2, 2, 11);
        // Two of three odd beats are rests. A number is drawn for the rest on odd beats only, so
        // another draw here, or a change in their order, gives every address a different melody
        // from that point on. The -100 lies far outside the range of steps and can't be taken for
        // a note.
        const bool rest = beat % 2 == 1 && Below(random, 3) > 0;
        melody.push_back(rest ? -100 : step);
    }
    for (int beat = 0; beat < beats; ++beat) {
        const float at = static_cast<float>(beat) * beatLength;
        const int root = roots[beat / 8 % 4];
        if (beat % 8 == 0) {
            // Five steps are an octave, so the bass lies an octave below its root. It rings for 4
            // seconds, longer than 8 beats last, and so joins one root to the next and the end of
            // the piece to its start.
            sheet.Pluck(at, root - 5, 4, 0.10f, true);
            sheet.Pluck(at + beatLength * 2, root, 3, 0.05f, true);
            sheet.Pluck(at + beatLength * 4, root + 2, 3, 0.05f, true);
        }
        // A deep drum on every second beat, a noisy stroke on the third of four, and a short hiss
        // between beats. The bass runs in half beats and steps up by 3 on each fourth beat. All of
        // them grow with the drive.
        if (drive > 0) {
            if (beat % 2 == 0) sheet.Add({Wave::Tone, at, 0.25f, 120, 48, 0.16f * drive}, true);
            if (beat % 4 == 2) sheet.Add({Wave::Breath, at, 0.16f, 1500, 1100, 0.14f * drive}, true);
            sheet.Add({Wave::Breath, at + beatLength / 2, 0.05f, 4000, 4000, 0.07f * drive}, true);
            sheet.Pluck(at, root - 5 + (beat % 4 == 3 ? 3 : 0), 0.35f, 0.09f * drive, true);
            sheet.Pluck(at + beatLength / 2, root - 5, 0.25f, 0.06f * drive, true);
        }
        // The last beat of every 8 stays free, so that the phrases breathe. The second half
        // repeats the melody, but its sixth and seventh beats of every 8 lie one step higher.
        if (const int note = melody[beat % half]; note > -100 && beat % 8 != 7)
            sheet.Pluck(at, note + (beat >= half && beat % 8 >= 5 ? 1 : 0), 1.6f, 0.07f, true);
    }
}

}  // namespace

// A recipe lasts until its latest layer ends: "pickup" takes 0.055 + 0.2 = 0.255 seconds. Make
// sizes its sheet by this, so no layer of a recipe is cut short.
double Length(std::string_view address) {
    const std::string lower = Lower(address);
    const Recipe* recipe = RecipeOf(lower);
    if (!recipe) return FolderOf(lower).Length;
    float length = 0;
    for (const Layer& layer : recipe->Layers) length = std::max(length, layer.At + layer.Length);
    return length;
}

SoundSamples Make(std::string_view address) {
    const std::string lower = Lower(address);
    const Folder& folder = FolderOf(lower);
    // Seeded with the address as it is written, while folder and recipe are looked up in lower
    // case.
    Notes random(HashText(address));
    Sheet sheet(Length(address));
    // The name goes before the folder: "music/victory" plays its recipe once and isn't composed,
    // but still takes the loudness of music.
    if (const Recipe* recipe = RecipeOf(lower)) {
        for (const Layer& layer : recipe->Layers) sheet.Add(layer);
        return sheet.Finish(false, LoudnessOf(folder.Sound));
    }
    switch (folder.Sound) {
        case Kind::Music: Compose(sheet, folder, random); break;
        case Kind::Voice: {  // a few syllables, high or deep
            float pitch = 130 + 20 * static_cast<float>(Below(random, 9)), at = 0;
            for (int i = 0; i < 3; ++i, at += 0.2f) {
                // Each syllable glides to between 0.85 and 1.17 times its pitch, and the next
                // begins where it ended. They start 0.2 seconds apart and last 0.24, so they
                // overlap a little and end at 0.64, within the folder's 0.9.
                const float next = pitch * (0.85f + 0.08f * static_cast<float>(Below(random, 5)));
                sheet.Add({Wave::Horn, at, 0.24f, pitch, next, 0.4f});
                sheet.Add({Wave::Breath, at, 0.1f, 700 + 150 * static_cast<float>(Below(random, 9)), 900, 0.1f});
                pitch = next;
            }
            break;
        }
        case Kind::Click: sheet.Pluck(0, 10 + Below(random, 4), 0.15f, 0.18f); break;
        case Kind::Effect: {
            // The first note lies from step -2 to 6, and the second follows 1 to 3 steps higher.
            // It ends at 0.46 seconds, before the sheet does.
            const int step = Below(random, 9) - 2;
            sheet.Pluck(0, step, 0.5f, 0.18f);
            sheet.Pluck(0.06f, step + 1 + Below(random, 3), 0.4f, 0.1f);
            break;
        }
    }
    return sheet.Finish(folder.Sound == Kind::Music, LoudnessOf(folder.Sound));
}

}  // namespace Engine::Synth
