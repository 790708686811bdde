#pragma once

namespace Engine::Frame {

// All frames for the next picture. Rules and minds want some 30 frames a second, so on a machine that draws fewer
// pictures the time since the last one is divided into such frames, and only the last one draws. After a stop of
// 0.4 seconds or more there is one frame, and where the frames themselves take long there are fewer of them.
void RunPicture();

}  // namespace Engine::Frame
