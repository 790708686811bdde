#include "game/Basics/Net/Services/VoiceConnector.h"

#include "engine/Core/Class.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(VoiceConnector, Engine::Component);

void VoiceConnector::Refuse() {
    LogManager::Error("Subclasses do not support this interface function!");
}

}  // namespace Varnok
