#pragma once

#include <memory>

namespace Logic {

// All actors, by identity.
class ActorManager {
public:
    static inline std::unique_ptr<ActorManager> Instance;
};

}  // namespace Logic
