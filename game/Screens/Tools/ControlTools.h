#pragma once

#include "game/Screens/Widgets/ButtonDataComponent.h"

namespace VK_UI::VKTools {

// Selections of luck cards that were asked for while one is open. It goes on with them instead of closing.
inline int32_t LuckOpenCount = 0;

void Show(const Engine::Ref<Engine::SceneObject>& object);
void Hide(const Engine::Ref<Engine::SceneObject>& object);
void Show(const Engine::Ref<Engine::Component>& component);
void Hide(const Engine::Ref<Engine::Component>& component);
void ReleaseUIObject(const Engine::Ref<Engine::SceneObject>& object);
void ClearArea(const Engine::Ref<Engine::SceneObject>& parent);  // releases all children

// The button's only action from now on. After a click the button is grey and can't be pressed for 0.3 seconds, and all
// the time that the action takes, when it is a task. UIFormBase::AddClick is the same without a sign of it.
void AddListener(const Engine::Ref<Engine::Button>& button, ClickAction action);
void PhoneVibrate();

// Glides to a node within a second.
void FollowUI(const Engine::Ref<Engine::SceneObject>& self, const Engine::Ref<Engine::SceneObject>& tag,
              Engine::Vector3 offset = {0, 0, 0});
// Nothing in it can be pressed any more; it is only looked at.
void SetAllClickDisable(const Engine::Ref<Engine::SceneObject>& go);
// Where a figure stands in its frame. A scale of 0 stands for 1.
void SetOffset(const Engine::Ref<Engine::SceneObject>& node, float x, float y, float scale);

}  // namespace VK_UI::VKTools
