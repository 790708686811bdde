/*
 * Turns pages by filling the new one under a curtain that waits for network requests, and hides
 * the others only once it is seen.
 */
#include "game/Screens/Widgets/Tabs.h"

#include "engine/UI/Curtain.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/OnceSeen.h"

namespace VK_UI {
namespace {

using Engine::Ref, Engine::SceneObject;

void HideOthers(const Ref<SceneObject>& page, const std::vector<Ref<SceneObject>>& pages) {
    for (const auto& other : pages)
        if (other != page) UIFormBase::SetShow(other, false);
}

// A page may lie on another one that still waits.
Engine::FreeTask<> HideOnceSeen(Ref<SceneObject> page, std::vector<Ref<SceneObject>> pages) {
    // The wait also ends when the page is gone or switched off; then the others are left as they
    // are.
    const auto settled = Engine::Tasks::Until([page] { return !page || !page->IsActiveSelf() || IsSeen(*page); });
    co_await settled;
    if (page && page->IsActiveSelf()) HideOthers(page, pages);
}

}  // namespace

void TurnTo(const Ref<SceneObject>& page, std::vector<Ref<SceneObject>> pages) {
    // Without a page, HideOthers hides them all.
    if (!page || IsSeen(*page)) return HideOthers(page, pages);
    // On a quick turn from A over B to C, B is switched off here if it was not yet seen. That also
    // ends B's HideOnceSeen, while A stays visible until C is ready.
    for (const auto& other : pages)
        if (other && other != page && !IsSeen(*other)) other->SetActive(false);
    page->SetActive(true);
    Engine::Curtain::Lower(*page, {.Waits = &Varnok::NetworkBytesMessageManager::IsAsking,
                                   .Raised = [page, pages = std::move(pages)] { HideOnceSeen(page, pages); },
                                   .IsPart = true});
}

}  // namespace VK_UI
