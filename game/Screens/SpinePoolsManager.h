#pragma once

#include <unordered_map>

#include "engine/UI/FigureGraphic.h"

namespace VK_UI {

// Moving figures for the screens. Each exists once: it waits below the root form, moves into a form that shows it, and
// goes back at ResetAllSpine, which a form calls before it shows another one and when it closes.
class SpinePoolsManager {
public:
    using Node = Engine::Ref<Engine::SceneObject>;
    ENGINE_NESTED_ENUM(SpineAniType, int32_t, Spine = 0, Img = 1, Video = 3)

    // With bRelease, ReleaseSpine may end it; without, it stays until the lobby is left.
    static void SyncPreloadSpine(const std::string& name, bool bRelease);
    // The figure, now below that node; none for a picture or when there is no such figure.
    static Node SetSpineToParent(SpineAniType spineAniType, const std::string& name, const Node& parent);
    static void ReleaseSpine(const std::string& name);  // unless a form shows it
    static void ResetAllSpine();
    static void ClearAllHandle();  // at the end of the lobby

    static inline Node Live2DAni;  // a further object of a form, which goes at the next reset
    static inline Engine::Ref<Engine::FigureGraphic> currentShowingSpine;

private:
    struct Pooled {
        Node Instance;
        bool CanRelease = false;
    };
    static Node Holder();
    static Pooled* Make(const std::string& name, const Node& parent, bool canRelease);
    static std::unordered_map<std::string, Pooled> SpineNamePool;
};

}  // namespace VK_UI
