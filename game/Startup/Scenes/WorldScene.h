#pragma once

namespace Varnok {

// The scene "World": 500 figures that come, cross the field and leave. It shows the battle world without a battle.
void RegisterWorldScene();

}  // namespace Varnok
