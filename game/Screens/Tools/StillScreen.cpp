/*
 * Counts the living StillScreen objects and lets the "Main" and "Default" layers take hits only at
 * a count of zero, so that nested ones don't free the screens too early.
 */
#include "game/Screens/Tools/StillScreen.h"

#include "engine/UI/Graphic.h"
#include "game/Screens/UIRoot.h"

namespace VK_UI {
namespace {

int s_count = 0;

void Count(int change) {
    s_count += change;
    if (!VKUIManager::UIRootUI) return;
    for (const char* layer : {"Main", "Default"})
        if (const auto forms = VKUIManager::UIRootUI->Object().Find(layer))
            forms->GetOrAddComponent<Engine::CanvasGroup>()->SetTakesHits(s_count == 0);
}

}  // namespace

StillScreen::StillScreen() {
    Count(1);
}
StillScreen::~StillScreen() {
    Count(-1);
}
bool StillScreen::Exists() {
    return s_count > 0;
}

}  // namespace VK_UI
