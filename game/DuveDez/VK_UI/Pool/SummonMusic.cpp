/*
 * Swaps the playing music for the login track and back. s_former holds the id to return to, and a
 * repeated Begin keeps the first one.
 */
#include "game/DuveDez/VK_UI/Pool/SummonMusic.h"

#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Varnok/Audio/AudioManager.h"

namespace VK_UI {

using Varnok::AudioManager;

void SummonMusic::Begin() {
    if (const auto& music = AudioManager::ms_MusicCurrent; music && !s_former) s_former = music->m_ID;
    AudioManager::MusicPlay(ParamConfig::GetInt(ParamId::LoginMusic), true);
}

void SummonMusic::End() {
    // The exchange leaves 0 behind, so a second End plays nothing.
    if (const int32_t former = std::exchange(s_former, 0)) AudioManager::MusicPlay(former, true);
}

}  // namespace VK_UI
