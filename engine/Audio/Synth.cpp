#include "engine/Audio/Synth.h"

#include <random>

#include "engine/Core/Hash.h"

namespace Engine::Synth {
namespace {

constexpr int Rate = 22050;
constexpr float Beat = 0.4f;

enum class Kind { Music, Voice, Click, Effect };

struct Folder {
    std::string_view Word;  // in lower case, anywhere in the address
    Kind Sound;
    double Length;
};
constexpr Folder Folders[] = {
    {"music", Kind::Music, 80 * Beat}, {"bgm", Kind::Music, 80 * Beat}, {"voice", Kind::Voice, 1.5},
    {"click", Kind::Click, 0.15},      {"button", Kind::Click, 0.15},   {"ui/", Kind::Click, 0.15},
    {"", Kind::Effect, 0.5},
};

const Folder& FolderOf(std::string_view address) {
    std::string lower(address);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return *std::find_if(std::begin(Folders), std::end(Folders),
                         [&](const Folder& folder) { return lower.find(folder.Word) != std::string::npos; });
}

using Notes = std::minstd_rand;  // gives the same numbers everywhere
int Below(Notes& random, int limit) {
    return static_cast<int>(random() % limit);
}

// The pentatonic scale: no two of its notes clash. Step 0 is the A below middle C.
float Frequency(int step) {
    constexpr int semitones[] = {0, 3, 5, 7, 10};
    const int octave = step >= 0 ? step / 5 : (step - 4) / 5;
    return 220 * std::exp2(static_cast<float>(octave * 12 + semitones[step - octave * 5]) / 12);
}

class Sheet {
public:
    explicit Sheet(double length) : m_sum(static_cast<size_t>(length * Rate + 0.5)) {}

    // A plucked string: it fades to a thousandth within `ring` seconds. What would ring on past the end of the sheet
    // sounds at its start when the sheet repeats.
    void Pluck(float at, int step, float ring, float volume, bool repeats = false) {
        const float turn = 2 * 3.14159265f * Frequency(step) / Rate;
        const float fade = std::exp(-6.9f / (ring * Rate));
        // Sines by recurrence: each is twice the cosine of its turn times the last one, less the one before.
        const float c1 = 2 * std::cos(turn), c2 = 2 * std::cos(2 * turn);
        float a = 0, a0 = -std::sin(turn), b = 0, b0 = -std::sin(2 * turn), level = volume;
        const size_t start = static_cast<size_t>(at * Rate), count = static_cast<size_t>(ring * Rate);
        constexpr float attack = 0.004f * Rate;
        for (size_t i = 0; i < count; ++i, level *= fade) {
            size_t place = start + i;
            if (place >= m_sum.size()) {
                if (!repeats) break;
                place %= m_sum.size();
            }
            m_sum[place] += (a + b * 0.25f) * level * std::min(i / attack, 1.0f);
            a0 = std::exchange(a, c1 * a - a0);
            b0 = std::exchange(b, c2 * b - b0);
        }
    }

    SoundSamples Finish(bool repeats) const {
        SoundSamples samples{.Rate = Rate, .Channels = 1, .Data = {}};
        samples.Data.reserve(m_sum.size());
        // No click where a sound is cut off.
        const float release = repeats ? 0 : 0.02f * Rate;
        for (size_t i = 0; i < m_sum.size(); ++i) {
            const float end = release > 0 ? std::min((m_sum.size() - 1 - i) / release, 1.0f) : 1;
            samples.Data.push_back(static_cast<int16_t>(std::clamp(m_sum[i] * end, -1.0f, 1.0f) * 32767));
        }
        return samples;
    }

private:
    std::vector<float> m_sum;
};

// A slow bass and a melody that wanders by small steps; the second half answers the first.
void Compose(Sheet& sheet, double length, Notes& random) {
    const int beats = static_cast<int>(length / Beat), half = beats / 2;
    const int roots[] = {0, -2, Below(random, 3) - 4, -1};
    std::vector<int> melody;
    int step = 5;
    for (int beat = 0; beat < half; ++beat) {
        step = std::clamp(step + Below(random, 5) - 2, 2, 11);
        const bool rest = beat % 2 == 1 && Below(random, 3) > 0;
        melody.push_back(rest ? -100 : step);
    }
    for (int beat = 0; beat < beats; ++beat) {
        const float at = beat * Beat;
        if (beat % 8 == 0) {
            const int root = roots[beat / 8 % 4];
            sheet.Pluck(at, root - 5, 4, 0.10f, true);
            sheet.Pluck(at + Beat * 2, root, 3, 0.05f, true);
            sheet.Pluck(at + Beat * 4, root + 2, 3, 0.05f, true);
        }
        if (const int note = melody[beat % half]; note > -100 && beat % 8 != 7)
            sheet.Pluck(at, note + (beat >= half && beat % 8 >= 5 ? 1 : 0), 1.6f, 0.07f, true);
    }
}

}  // namespace

double Length(std::string_view address) {
    return FolderOf(address).Length;
}

SoundSamples Make(std::string_view address) {
    const Folder& folder = FolderOf(address);
    Notes random(HashText(address));
    Sheet sheet(folder.Length);
    switch (folder.Sound) {
        case Kind::Music: Compose(sheet, folder.Length, random); break;
        case Kind::Voice:
            for (int i = 0, step = 4; i < 4; ++i) {
                step += Below(random, 5) - 2;
                sheet.Pluck(i * 0.22f, step, 0.7f, 0.16f);
            }
            break;
        case Kind::Click: sheet.Pluck(0, 10 + Below(random, 4), 0.15f, 0.18f); break;
        case Kind::Effect: {
            const int step = Below(random, 9) - 2;
            sheet.Pluck(0, step, 0.5f, 0.18f);
            sheet.Pluck(0.06f, step + 1 + Below(random, 3), 0.4f, 0.1f);
            break;
        }
    }
    return sheet.Finish(folder.Sound == Kind::Music);
}

}  // namespace Engine::Synth
