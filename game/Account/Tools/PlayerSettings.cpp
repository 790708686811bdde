/*
 * Keeps settings in the preferences and puts them to use. Battle settings have one entry each
 * under fixed names, while both volumes share a JSON object whose name holds the role's number, so
 * roles on one device keep their own. Each save flushes the store at once. Volumes, loaded or
 * newly set, end in Sound, which announces them as events.
 */
#include "game/Account/Tools/PlayerSettings.h"

#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "engine/Files/Preferences.h"
#include "game/Account/State/LoginState.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/LOG.h"

namespace VK_UI {
namespace {

Engine::Preferences& Stored() {
    return Engine::Preferences::Current();
}

// The names in the store.
constexpr const char *Alpha = "BattleAlpha", *BossAlpha = "BattleBossAlpha", *ShowSoldier = "BattleShowSolider",
                     *AutoRevival = "OpenAutoRevival", *NormalSpeed = "OpenSpeed", *ChosenLanguage = "Language";
constexpr const char *Music = "MUSIC_VOLUE", *Effects = "EFFECT_VOLUE";

// Built anew for each load and save, so it follows a change of role.
std::string OfRole() {
    return "GAME_SETTING_" + std::to_string(OwnRole());
}

}  // namespace

void PlayerSettings::SetLanguage(int32_t language) {
    Stored().SetInt(ChosenLanguage, language);
    Stored().Flush();
    // Reads the choice back from the store, so it must come after SetInt.
    LoadLanguage();
}

void PlayerSettings::LoadBattleSetting() {
    constexpr float tooFaint = 0.2f, atFirst = 0.5f;  // so that one sees a boss, and the hero
    mAlphaValue = Stored().GetFloat(Alpha);
    // An alpha of 0.2 or less counts as never set: 0.15 becomes 0.5, and the next two flags are on
    // whatever the store holds. 0.3 stays, and the flags are read. The last two settings don't
    // depend on it.
    const bool isNew = mAlphaValue <= tooFaint;
    if (isNew) mAlphaValue = atFirst;
    mBossAlpha = isNew || Stored().GetInt(BossAlpha, 1) == 1;
    mShowSolider = isNew || Stored().GetInt(ShowSoldier, 1) == 1;
    mShowAuto = Stored().GetInt(AutoRevival, 1) == 1;
    mShowSpeed = Stored().GetInt(NormalSpeed, 0) == 1;
}

void PlayerSettings::SaveBattleSetting() {
    Stored().SetFloat(Alpha, mAlphaValue);
    Stored().SetInt(BossAlpha, mBossAlpha);
    Stored().SetInt(ShowSoldier, mShowSolider);
    Stored().SetInt(AutoRevival, mShowAuto);
    Stored().SetInt(NormalSpeed, mShowSpeed);
    Stored().Flush();
    LOG::log(Engine::Format("保存设置：Boss透明度-{0},SSR立绘-{1},自动复活-{2},boss登场恢复一倍速-{3}",
                            int32_t(mBossAlpha), int32_t(mShowSolider), int32_t(mShowAuto), int32_t(mShowSpeed)));
}

// Kept as one object of texts.
void PlayerSettings::Load() {
    // The defaults come first, so a missing text or entry, or one that can't be parsed, leaves
    // them in place.
    mMusic = StartMusic;
    mEffects = StartEffects;
    if (const std::string text = Stored().GetText(OfRole()); !text.empty()) {
        Engine::Guarded("settings", [&] {
            const Engine::Json json = Engine::Json::Parse(text);
            const auto read = [&](const char* name, float& volume) {
                const Engine::Json* entry = json.Find(name);
                // Volumes are kept as texts, and an entry of another kind is passed over. Numbers
                // are held between 0 and 1, so "1.5" gives 1.
                if (const auto number = entry ? entry->As<std::string>() : std::nullopt)
                    volume = std::clamp(Engine::ParseOr0<float>(*number), 0.0f, 1.0f);
            };
            read(Music, mMusic);
            read(Effects, mEffects);
        });
    }
    Sound();
}

void PlayerSettings::SetVolumes(float music, float effects) {
    mMusic = music;
    mEffects = effects;
    Engine::JsonObject json;
    // Both go in, even if only one has changed, because the new object replaces the old one whole.
    // They are written as texts because Load accepts nothing else.
    json.Add(Music, Engine::ToText(music));
    json.Add(Effects, Engine::ToText(effects));
    Stored().SetText(OfRole(), Engine::Json(std::move(json)).Dump());
    Stored().Flush();
    Sound();
}

void PlayerSettings::Sound() {
    using Varnok::EventDispatcher;
    namespace AudioEvent = Varnok::Events::AudioEvent;
    EventDispatcher::TriggerEvent(AudioEvent::ChangeMusicVolume, mMusic);
    EventDispatcher::TriggerEvent(AudioEvent::ChangeSoundVolume, mEffects);
}

}  // namespace VK_UI
