#pragma once

#include "engine/Core/Task.h"
#include "engine/Render/DrawList.h"
#include "engine/Scene/SceneObject.h"

namespace VK_UI {

ENGINE_ENUM(AnitmationType, int32_t, none = 0, FadeShow = 1, FadeHide = 2, SmallToBig = 3, DownToTop = 4,
            ToBackAndWhite = 5, ToBackAndWhiteBack = 6, MoveTo = 7, ToFreeSize = 8, HorizontalShow = 9, BigToSmall = 10,
            DownToTopAndFadeHide = 11)

// How the parts of a screen come and go. All of it runs on real time, so also in a pause. `finish` may be empty; it
// isn't called when the node is destroyed on the way.
namespace FormAnimations {

using Node = Engine::Ref<Engine::SceneObject>;
using Finish = Engine::Action<>;

struct Data {
    Engine::Vector2 mPosition{0, 0};      // where it comes from
    Engine::Vector2 mMovePosition{0, 0};  // how far it goes
    Engine::Vector2 mScale{0, 0};         // from, to
    Engine::FillMethod mIshorizontal = Engine::FillMethod::Horizontal;
    float mTime = 0.5f;     // seconds
    int32_t mWaitTime = 0;  // milliseconds before it begins
};

// False when the type doesn't exist for single nodes.
bool Play(const Node& ui, AnitmationType type, const Data& data = {}, const Finish& finish = {});

void FadeShow(const Node& ui, bool isInverse, const Data& data = {}, const Finish& finish = {});
void DoSmallToBig(const Node& ui, bool isInverse, const Data& data = {}, const Finish& finish = {});
// From 70 below its place within a second, unless told otherwise.
void DownToTop(const Node& ui, const Data& data = {.mPosition = {0, -70}, .mTime = 1});
void MoveTo(const Node& ui, const Data& data, const Finish& finish = {});
void ToFreeSize(const Node& ui, const Data& data, const Finish& finish = {});
void HorizontalShow(const Node& ui, const Data& data, const Finish& finish = {});

}  // namespace FormAnimations
}  // namespace VK_UI
