#include "engine/Animation/Animator.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"

namespace Engine {

ENGINE_REGISTER(Animator, Component);

void Animator::Update() {
    Player.Advance(Time::Delta());
}

}  // namespace Engine
