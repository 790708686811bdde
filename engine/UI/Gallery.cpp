#include "engine/UI/Gallery.h"

#include "engine/Assets/Assets.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Text.h"
#include "engine/UI/View.h"

namespace Engine {
namespace {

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

    void Awake() override {
        if (!Bind()) return;
        constexpr const char* Things[] = {"sword", "shield", "potion", "ring",  "scroll", "helmet", "gem",
                                          "bow",   "boots",  "key",    "staff", "amulet", "axe",    "book"};
        for (int i = 0; i < 56; ++i) {
            const Ref<SceneObject> object =
                Assets::InstantiateNow("UI/GalleryItem.xml", &m_Things->Content()->Object());
            if (!object) return;
            const Ref<GalleryItem> item = object->AddComponent<GalleryItem>();
            if (!item->Bind()) return;
            item->m_Icon->SetSprite("ItemIcon/" + std::string(Things[i % 14]) + std::to_string(i / 14));
            item->m_Count->SetText(i % 3 == 0 ? "" : std::to_string(i * i % 97 + 2));
            item->m_New->SetEnabled(i % 11 == 4);
        }
    }
};
ENGINE_REGISTER(Gallery, View);

}  // namespace

void BuildGallery() {
    Ref<SceneObject> root = SceneObject::FindActive("UIRoot");
    if (!root) {
        root = SceneObject::Create("UIRoot");
        root->AddComponent<Canvas>();
    }
    if (const Ref<SceneObject> shown = Assets::InstantiateNow("UI/Gallery.xml", root.Get()))
        shown->AddComponent<Gallery>();
}

}  // namespace Engine
