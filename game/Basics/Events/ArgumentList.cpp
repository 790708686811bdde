#include "game/Basics/Events/ArgumentList.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

bool CheckCount(ArgumentList args, const std::string& callee) {
    if (args.size() <= 8) return true;
    LogManager::Error(callee + " parameters of the largest only 8");
    return false;
}

}  // namespace Varnok
