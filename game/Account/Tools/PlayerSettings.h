#pragma once

#include "game/Account/Tools/Language.h"
#include "game/Framework/Data/Lifetime.h"

namespace VK_UI {

// What the player has set. It counts at once, and again after each start.
class PlayerSettings final : public UISetting {
public:
    // --- Of this device, whoever plays on it
    static inline float mAlphaValue = 1;     // how opaque soldiers are in battle
    static inline bool mBossAlpha = true;    // only while a boss is there
    static inline bool mShowSolider = true;  // portraits of the rarest soldiers who appear
    static inline bool mShowAuto = true;     // the hero rises by himself: kept, but no battle asks for it yet
    static inline bool mShowSpeed = false;   // a boss slows the game down to its normal speed

    static void SetLanguage(int32_t language);
    static void LoadBattleSetting();
    static void SaveBattleSetting();

    // --- Of the role
    static float BackMusicVolume() { return mMusic; }
    static float EffectVolume() { return mEffects; }
    static void SetBackMusicVolume(float volume) { SetVolumes(volume, mEffects); }
    static void SetEffectVolume(float volume) { SetVolumes(mMusic, volume); }
    static void Load();  // at log-in

private:
    static void SetVolumes(float music, float effects);
    static void Sound();

    static constexpr float StartMusic = 0.5f;  // as loud as it is before the log-in
    static constexpr float StartEffects = 0.8f;
    static inline float& mMusic = PerSession(StartMusic);
    static inline float& mEffects = PerSession(StartEffects);
};

}  // namespace VK_UI
