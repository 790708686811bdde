#pragma once
// In reserve: for characters that are put together from a skeleton and meshes.

#include "engine/App/MeshRenderer.h"
#include "game/Basics/Assets/Bundles/ResourceFactory.h"
#include "game/Basics/Containers/GameRecords.h"

namespace Varnok {

// Bodies of characters: a skeleton and the meshes for it lie in templates of their own, which the tables MeshCommonData
// and MeshElementData name. One skeleton of each mesh id is kept, dressed and inactive, to be copied. What belongs to a
// head, a skin or a cloth isn't known yet. Main thread only.
class MeshManager {
public:
    using Object = Engine::Ref<Engine::SceneObject>;
    using Renderer = Engine::Ref<Engine::SkinnedMeshRenderer>;
    using Material = Engine::Ref<const Engine::Material>;
    using Bones = std::vector<Object>;
    using BodyLoaded = std::function<void(const Object& body)>;
    using CreateBodyEnded = std::function<void(const Object& body, const Material& near, const Material& far)>;
    using CreateStaticEnded = BodyLoaded;

    // Loads the bodies of man and woman in advance, in steps of a frame.
    static void Initialize(const Engine::Ref<Engine::Component>& host);
    // Gives back what is cached. Copies stay.
    static void ReleaseCache();

    // An inactive copy of the skeleton with its body; at once when it is cached. None when it can't be loaded; no call
    // at all when the tables don't know it.
    static void LoadBodySkeleton(int32_t meshID, const BodyLoaded& loaded);
    static Object CopyBody(const Object& body, const BodyLoaded& loaded = {});
    // One of the meshes in the body's template.
    static Renderer LoadBodyMesh(int32_t meshID, const std::string& child);
    static Engine::Ref<Resource> GetBodyResource(const std::string& bodyName);

    // The caller gives the resource back. A material is stored as its picture.
    static Engine::Ref<const Engine::Picture> LoadPicture(const std::string& picture, Engine::Ref<Resource>& res);
    static Engine::Ref<Engine::Material> LoadMaterial(const std::string& material, Engine::Ref<Resource>& res);
    // Not known yet: none, and empty names.
    static Renderer LoadHeadMesh(int32_t /*headID*/, const std::string& /*child*/) { return {}; }
    static std::string GetSkinFilename(int32_t /*skinID*/) { return {}; }
    static std::string GetClothFilename(int32_t /*clothID*/) { return {}; }

    // The source's bones that have the names of the others, in the order of those. A head moves them to its own places.
    static Bones CheckSameBones(const Bones& srcBones, const Bones& destBones, bool isHead);

    // What a body with a head of its own is made of.
    struct DynamicMesh {
        int32_t MeshID = 0;
        Renderer HeadHigh, HeadLow;
        Material Near, Far;
        std::vector<Engine::Ref<Resource>> Resources;  // given back with the body
        CreateBodyEnded Loaded;

        // Puts it on a copy of the skeleton.
        void Finish(const Object& body) const;
    };
    // These never call back, as long as heads and skins aren't known.
    static void CreateDynamicMesh(int32_t /*meshID*/, int32_t /*headID*/, int32_t /*skinID*/, int32_t /*clothID*/,
                                  const CreateBodyEnded&) {}
    static void CreateStaticMesh(int32_t /*meshID*/, int32_t /*skinID*/, const CreateStaticEnded&) {}

private:
    static Engine::Routine CacheResource();
    static void CacheSkeleton(int32_t meshID, const BodyLoaded& loaded);

    static inline std::map<int32_t, Object> ms_Skeleton;
    static inline std::map<std::string, Engine::Ref<Resource>> ms_Cache;
};

}  // namespace Varnok
