#include "game/DuveDez/Varnok/SceneStates/BattleToCome.h"

#include <set>

#include "game/DotsBase/LogManager.h"

namespace {

// True, so that a battle goes on.
bool Missed(const char* function) {
    static std::set<std::string_view> told;
    if (told.insert(function).second) Varnok::LogManager::Debug(std::string("not built yet: ") + function, false);
    return true;
}

}  // namespace

#define TO_COME(function, ...)   \
    void function(__VA_ARGS__) { \
        Missed(#function);       \
    }

namespace Varnok {

TO_COME(BattleEquipmentText::ClearAll)

}  // namespace Varnok
