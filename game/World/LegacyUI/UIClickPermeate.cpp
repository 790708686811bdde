/*
 * Registers the component that hands clicks and presses on to its target while the pointer is over
 * that target too.
 */
#include "game/World/LegacyUI/UIClickPermeate.h"

ENGINE_REGISTER(Varnok::UIClickPermeate, Engine::Component);
