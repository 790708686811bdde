#pragma once

// For the frame loop, whose frames may begin at a moment that has passed already.
namespace Engine::Time {

double RealAtFrame();  // real time at this frame
void BeginFrameAt(double real);

}  // namespace Engine::Time
