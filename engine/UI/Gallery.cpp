/*
 * Puts UI templates on screen with sample content, so that their look can be judged. BuildGallery
 * shows a page with a filled bag and two buttons that open further pages. ShowTemplate shows a
 * single template by its address and fills in blank texts and images. Both hang their nodes on the
 * canvas from ScreenRoot, which is made when no active one is found.
 */
#include "engine/UI/Gallery.h"

#include "engine/Assets/Assets.h"
#include "engine/Assets/Content.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Control.h"
#include "engine/UI/DefaultTemplate.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Text.h"
#include "engine/UI/TextInput.h"
#include "engine/UI/View.h"

namespace Engine {
namespace {

// Declares no Awake of its own, so Gallery calls Bind before it touches the fields.
class GalleryItem : public View {
public:
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Text> m_Count{this, "m_Count"};
    Bound<Image> m_New{this, "m_New"};
};
ENGINE_REGISTER(GalleryItem, View);

class Gallery : public View {
public:
    Bound<ScrollView> m_Things{this, "Bag/Things"};
    Bound<Button> m_ShowScreen{this, "ShowScreen"};
    Bound<Button> m_ShowWindows{this, "ShowWindows"};

    void Awake() override {
        if (!Bind()) return;
        Offer(m_ShowScreen, "UI/GalleryScreen.xml");
        Offer(m_ShowWindows, "UI/GalleryWindows.xml");
        constexpr const char* Things[] = {"sword", "shield", "potion", "ring",  "scroll", "helmet", "gem",
                                          "bow",   "boots",  "key",    "staff", "amulet", "axe",    "book"};
        for (int i = 0; i < 56; ++i) {
            const Ref<SceneObject> object =
                Assets::InstantiateNow("UI/GalleryItem.xml", &m_Things->Content()->Object());
            if (!object) return;
            const Ref<GalleryItem> item = object->AddComponent<GalleryItem>();
            if (!item->Bind()) return;
            // Fourteen names in four variants make up the 56 items: item 30 is "potion2", from 30
            // % 14 = 2 and 30 / 14 = 2.
            item->m_Icon->SetSprite("ItemIcon/" + std::string(Things[i % 14]) + std::to_string(i / 14));
            // Every third item has no count. The others vary up to 98; item 10 gets 100 % 97 + 2 =
            // 5.
            item->m_Count->SetText(i % 3 == 0 ? "" : std::to_string(i * i % 97 + 2));
            // On for items 4, 15, 26, 37 and 48.
            item->m_New->SetEnabled(i % 11 == 4);
        }
    }

private:
    // The button shows a page that its own button closes.
    void Offer(const Ref<Button>& button, const std::string& address) {
        // The address is captured by copy, as the click comes after Offer has returned. The page
        // needs a node "Close" with a Button.
        button->Clicked.Add([this, address] {
            const Ref<SceneObject> page = Assets::InstantiateNow(address, &Object());
            if (!page) return;
            View::FindNode(*page, "Close")->GetComponent<Button>()->Clicked.Add([page] { page->Destroy(); });
        });
    }
};
ENGINE_REGISTER(Gallery, View);

Ref<SceneObject> ScreenRoot() {
    Ref<SceneObject> root = SceneObject::FindActive("UIRoot");
    if (!root) {
        root = SceneObject::Create("UIRoot");
        root->AddComponent<Canvas>();
    }
    return root;
}

}  // namespace

void BuildGallery() {
    // The view is added once the template's nodes exist, because its Awake binds to them.
    if (const Ref<SceneObject> shown = Assets::InstantiateNow("UI/Gallery.xml", ScreenRoot().Get()))
        shown->AddComponent<Gallery>();
}

bool ShowTemplate(const std::string& address) {
    // Asked first, because an address without a file can give a default template once
    // UseDefaultTemplates has been called.
    if (!Content::Find(address)) {
        Log::Error("there is no template " + address + " in content/");
        return false;
    }
    const Ref<SceneObject> root = ScreenRoot();
    // Comes before the template so that it lies behind it.
    Assets::InstantiateNow("UI/Backdrop.xml", root.Get());
    const Ref<SceneObject> shown = Assets::InstantiateNow(address, root.Get());
    if (!shown) return false;
    for (const auto& text : shown->GetComponentsInChildren<Text>(true)) {
        // Texts inside an input are left empty, since a title there would look like typed words.
        // Texts with a key are left alone too.
        const bool isTyped = static_cast<bool>(text->Object().GetComponentInParent<TextInput>());
        if (text->GetText().empty() && text->Key().empty() && !isTyped) text->SetText(TitleOf(text->Object().Name()));
    }
    // An image with a sprite, a style or a colour other than plain white already has a look and
    // keeps it.
    for (const auto& image : shown->GetComponentsInChildren<Image>(true))
        if (!image->Sprite() && image->Style().empty() && image->GetColour() == Colour(1, 1, 1, 1))
            image->SetSprite("ItemIcon/" + image->Object().Name());
    // Forms fade in.
    if (const auto group = shown->GetComponent<CanvasGroup>()) group->SetAlpha(1);
    return true;
}

}  // namespace Engine
