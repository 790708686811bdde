/*
 * Leads through a tutorial by showing the named step and hiding the others. A click on the step's
 * button calls Guide again with the next name over the same list.
 */
#include "game/DuveDez/VK_UI/Widgets/GuideFollowTag.h"

namespace VK_UI {

ENGINE_REGISTER(GuideFollowTag, Engine::Component);

void GuideFollowTag::OnInit() {
    if (!mNextButton && Object().ChildCount() > 0)
        mNextButton = Object().Child(Object().ChildCount() - 1).GetComponent<Engine::Button>();
}

void GuideFollowTag::Guide(const Tags& guideFollowTags, const std::string& tagName) {
    for (const auto& tag : guideFollowTags) {
        if (!tag) continue;
        tag->Object().SetActive(tag->mName == tagName);
        if (tag->mName != tagName) continue;
        tag->OnInit();
        if (!tag->mNextButton) continue;
        // Such a step leads nowhere, so its button is hidden.
        const bool ends = tag->mNextName.empty() && tag->mNextActionName.empty() && !tag->bClosePanel;
        if (ends) tag->mNextButton->Object().SetActive(false);
        // A step can be shown again; a second handler would run its click twice.
        if (std::exchange(tag->mbLeadsOn, true)) continue;
        // "None" hides all steps, unless one bears that name.
        tag->mNextButton->Clicked.Add([guideFollowTags, next = tag->mNextName.empty() ? "None" : tag->mNextName] {
            Guide(guideFollowTags, next);
        });
    }
}

}  // namespace VK_UI
