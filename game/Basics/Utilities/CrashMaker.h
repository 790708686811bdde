#pragma once
// In reserve: for scenes that try what becomes of a crash.

#include "engine/Scene/Component.h"

namespace Varnok {

// Ends the program, to see what becomes of a crash. Test scenes hold it; release builds ignore it.
class CrashMaker : public Engine::Component {
public:
    void Start() override;
};

}  // namespace Varnok
