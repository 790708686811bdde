/*
 * Opens the link at the clicked point if it begins with "http", which includes https; anything
 * else is ignored.
 */
#include "game/Startup/HyperlinkHandler.h"

#include "engine/Platform/Platform.h"
#include "engine/Scene/SceneObject.h"

ENGINE_REGISTER(HyperlinkHandler, Engine::Component);

void HyperlinkHandler::OnClick(const Engine::PointerEvent& event) {
    const std::string link = textComponent ? textComponent->LinkAt(event.Position) : std::string();
    if (link.starts_with("http")) Engine::Platform::OpenAddress(link);
}
