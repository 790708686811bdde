#pragma once

#include "engine/Core/OrderedMap.h"
#include "engine/Core/Value.h"
#include "game/DuveDez/Varnok/Events/Hook.h"
#include "game/DuveDez/Varnok/Scenes/UIScene.h"

namespace Msg {
class Message;
}

// What scenes ask of the rooms above them.
namespace Varnok::SceneHooks {

using VK_UI::UIScene;

// --- Forms, by the names of their classes. Opening ends when the form is there.
inline Hook<std::string, UIScene, Engine::Value> OpenForm{"VKUIManager.Open"};
inline Hook<std::string> CloseForm{"VKUIManager.CloseUI"};
inline Hook<> CloseAllForms{"VKUIManager.CloseAllUI"};
inline Hook<> ClearFormCache{"VKUIManager.ClearCache"};
// Opens the form and clicks its button so many milliseconds later.
inline Hook<std::string, std::string, int32_t> OpenFormAndClick{"UIFormBase.OpenUIAndClickButton"};
inline Hook<bool> ResetBlackMask{"UIFormBase.ResetBlackMask"};
inline Hook<bool, float> ShowBlackMask{"UIFormBase.ShowBlackMask"};  // over some seconds
inline Hook<> ClearFormSpines{"SpinePoolsManager.ClearAllHandle"};
// Plays the first story to whoever hasn't seen it, and then tells whether it was played.
inline Hook<std::function<void(bool played)>> CheckFirstStory{"StoryUIForm.CheckFirstStory"};
inline Hook<int32_t> ShowElement{"UIManager.ShowElement"};

// --- What the scenes before have left on the screen
inline Hook<> ClearElements{"UIManager.ClearElements"};
inline Hook<> ClearAssistant{"UIAssistant.ClearCache"};
inline Hook<> ClearEffects{"EffectPoolManager.Clear"};

// --- Sound
inline Hook<> ClearAudio{"AudioManager.Clear"};
inline Hook<> ClearSound{"AudioManager.ClearSound"};
// One of several pieces, by weight; none of none.
inline Hook<const Engine::OrderedMap<int32_t, int32_t>&> PlayMusic{"AudioManager.MusicPlay"};

// --- The game as a whole
inline Hook<> ResetPauseTimeScale{"GameManager.ResetPauseTimeScale"};
inline Hook<float> StartupProgress{"Initializer.ProgressLoading"};
inline Hook<> RecreateAccount{"AccountInfo.RecreateInstance"};
inline Hook<> ForgetHeroBonuses{"HeroAttributeDetail.InitClear"};  // those of the last battle
// Sent again after a loss of the line.
inline Hook<uint16_t, std::shared_ptr<Msg::Message>> SendWithReconnect{"VKTools.SendNetWorkMessage"};

}  // namespace Varnok::SceneHooks
