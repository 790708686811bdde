/*
 * Plays the summoning music and afterwards brings back what played before.
 */
#include "game/Screens/Pool/SummonMusic.h"

#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

using Varnok::AudioManager;

void SummonMusic::Begin() {
    // Only the first call keeps an id, so repeated summonings do not overwrite it; 0 means none.
    if (const auto& music = AudioManager::ms_MusicCurrent; music && !s_former) s_former = music->m_ID;
    AudioManager::MusicPlay(ParamConfig::GetInt(ParamId::LoginMusic), true);
}

void SummonMusic::End() {
    if (const int32_t former = std::exchange(s_former, 0)) AudioManager::MusicPlay(former, true);
}

}  // namespace VK_UI
