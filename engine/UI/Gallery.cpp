#include "engine/UI/Gallery.h"

#include "engine/Assets/Assets.h"
#include "engine/UI/Canvas.h"

namespace Engine {

void BuildGallery() {
    Ref<SceneObject> root = SceneObject::FindActive("UIRoot");
    if (!root) {
        root = SceneObject::Create("UIRoot");
        root->AddComponent<Canvas>();
    }
    Assets::InstantiateNow("UI/Gallery.xml", root.Get());
}

}  // namespace Engine
