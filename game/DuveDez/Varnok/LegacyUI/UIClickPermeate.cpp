/*
 * Registers UIClickPermeate with the engine as a component type.
 */
#include "game/DuveDez/Varnok/LegacyUI/UIClickPermeate.h"

ENGINE_REGISTER(Varnok::UIClickPermeate, Engine::Component);
