/*
 * Keeps one dressed, inactive skeleton for each mesh id and hands out clones of it. The routine
 * started by Initialize first loads the body templates into ms_Cache, a frame apart, and then asks
 * for the skeletons. When a skeleton arrives, its bones are gathered, its three body renderers are
 * dressed with meshes from the template, and it goes into ms_Skeleton. LoadBodySkeleton clones
 * from there, or starts the same load if the id is missing. DynamicMesh::Finish works on such a
 * copy and adds heads and materials.
 */
#include "game/Basics/Assets/Bundles/MeshManager.h"

#include "game/Basics/Assets/Bundles/AssetCacheManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Data::MeshCommonData, Data::MeshElementData;

namespace {

// Mesh ids that CacheResource prepares in advance; any other id is loaded on its first request.
constexpr int32_t Male = 3, Female = 4;

// Empty when there is no such child, which Dress takes as nothing to do.
MeshManager::Renderer RendererOf(const Engine::SceneObject& object, const std::string& child) {
    const auto found = object.Find(child);
    return found ? found->GetComponent<Engine::SkinnedMeshRenderer>() : MeshManager::Renderer();
}

// With all below it, parents first. What a parent of the root is doesn't count: bodies are kept inactive.
void AddBones(const MeshManager::Object& root, MeshManager::Bones& bones) {
    // An inactive bone ends its whole branch, so Dress finds none of the bones beneath it and
    // leaves their places empty.
    if (!root || !root->IsActiveSelf()) return;
    bones.push_back(root);
    for (const auto& child : root->Children()) AddBones(child, bones);
}
// Has to be gathered from the very body that is dressed, since a clone has bone objects of its
// own.
MeshManager::Bones BonesOf(const Engine::SceneObject& skeleton, const MeshCommonData& common) {
    MeshManager::Bones bones;
    AddBones(skeleton.Find(common.skeletonBones), bones);
    return bones;
}

// Gives the renderer the parts and bones of the mesh, then swaps each bone object for the
// skeleton's bone of the same name. If either side is missing, the renderer keeps what it had.
void Dress(const MeshManager::Renderer& renderer, const MeshManager::Renderer& mesh, const MeshManager::Bones& skeleton,
           bool isHead) {
    if (!renderer || !mesh) return;
    MeshManager::Bones wanted;
    for (const auto& bone : mesh->Bones) wanted.push_back(bone.Object);
    const auto same = MeshManager::CheckSameBones(skeleton, wanted, isHead);
    renderer->Parts = mesh->Parts;
    renderer->Bones = mesh->Bones;
    // The corners know their bones by number, so a bone that the skeleton lacks leaves its place empty.
    auto next = same.begin();
    // CheckSameBones keeps the mesh's order and leaves out what it can't find, so one step forward
    // for each match is enough. With mesh bones A, B, C and a skeleton of A and C, same is A, C:
    // place 0 takes A, place 1 compares C with B and becomes empty, place 2 takes C.
    for (auto& bone : renderer->Bones) {
        const bool isThere = next != same.end() && bone.Object && (*next)->Name() == bone.Object->Name();
        bone.Object = isThere ? *next++ : MeshManager::Object();
    }
}

}  // namespace

void MeshManager::Initialize(const Engine::Ref<Engine::Component>& host) {
    if (host) host->StartRoutine(CacheResource());
}

// The names are taken before the first wait, and the table isn't read here again after it.
Engine::Routine MeshManager::CacheResource() {
    const MeshCommonData* common = MeshCommonData::GetData();
    if (!common) co_return;
    const std::array names{common->bodyHigh, common->bodyLow, common->bodyFar};
    co_yield Engine::Wait::Frame();
    LogManager::Info("MeshManager try cache male human body...");
    for (const std::string& name : names) {
        // Only the filling of ms_Cache matters here, not the renderer returned. The first name
        // loads the template and blocks; the other two find it cached, so the cost falls on one
        // frame.
        LoadBodyMesh(Male, name);
        co_yield Engine::Wait::Frame();
    }
    LogManager::Info("MeshManager try cache female human body...");
    for (const std::string& name : names) {
        LoadBodyMesh(Female, name);
        co_yield Engine::Wait::Frame();
    }
    // This only asks for the skeleton. The callback in CacheSkeleton stores it, which may be after
    // this routine has ended.
    CacheSkeleton(Male, {});
    co_yield Engine::Wait::Frame();
    CacheSkeleton(Female, {});
    co_yield Engine::Wait::Frame();
}

void MeshManager::ReleaseCache() {
    for (const auto& [id, skeleton] : std::exchange(ms_Skeleton, {}))
        if (skeleton) skeleton->DestroyNow();
    // No check for null is needed: GetBodyResource stores a resource only when it has an object.
    for (const auto& [name, resource] : std::exchange(ms_Cache, {})) resource->Unload();
}

// The copy reaches the caller only through the callback: before the return when cached, otherwise
// once the skeleton is loaded.
void MeshManager::LoadBodySkeleton(int32_t meshID, const BodyLoaded& loaded) {
    if (const auto cached = ms_Skeleton.find(meshID); cached != ms_Skeleton.end() && cached->second) {
        CopyBody(cached->second, loaded);
        return;
    }
    CacheSkeleton(meshID, loaded);
    LogManager::FormatWarning("MeshManager Copy body mesh id {0} is no cache!", meshID);
}

MeshManager::Object MeshManager::CopyBody(const Object& body, const BodyLoaded& loaded) {
    const Object copy = body ? Engine::Clone(*body) : Object();
    // The cached skeleton is static, and its clone would be too.
    if (copy) copy->IsStatic = false;
    if (loaded) loaded(copy);
    return copy;
}

void MeshManager::CacheSkeleton(int32_t meshID, const BodyLoaded& loaded) {
    const MeshElementData* element = MeshElementData::GetMeshElementData(meshID);
    const MeshCommonData* table = MeshCommonData::GetData();
    if (!element || !table) return;
    LogManager::FormatInfo("MeshManager try cache meshID={0} skeleton...", meshID);
    // Everything is captured by value, since the skeleton may arrive after CacheSkeleton has
    // returned.
    const auto made = [meshID, loaded, common = *table, name = element->skeleton, cacheName = element->cacheName](
                          const auto&, int32_t, const Object& skeleton, const auto&) {
        // Nothing is stored on failure, so the next request for this id tries again.
        if (!skeleton) {
            LogManager::Error("MeshManager loading Skeleton ( " + name + " ) failed!");
            if (loaded) loaded({});
            return;
        }
        const Bones bones = BonesOf(*skeleton, common);
        // Each pair names a renderer in the skeleton and the mesh in the body template that
        // dresses it.
        for (const auto& [place, mesh] :
             {std::pair(common.skeletonBodyHigh, common.bodyHigh), std::pair(common.skeletonBodyLow, common.bodyLow),
              std::pair(common.skeletonBodyFar, common.bodyFar)})
            Dress(RendererOf(*skeleton, place), LoadBodyMesh(meshID, mesh), bones, false);
        skeleton->SetActive(false);
        skeleton->IsStatic = true;
        skeleton->SetName(cacheName);
        skeleton->SurviveSceneLoads();
        // Two may have been on their way.
        if (const Object old = std::exchange(ms_Skeleton[meshID], skeleton)) old->DestroyNow();
        // The stored skeleton itself is never handed to the callback, or a caller could change
        // what later copies are made from.
        if (loaded) CopyBody(skeleton, loaded);
    };
    AssetCacheManager::GetInstance(element->skeleton + SystemConfig::TEMPLATE_EXTENSION, made);
}

// The renderer belongs to the cached template and is shared, so callers may copy from it but
// mustn't change it. Only the first root is searched for the child.
MeshManager::Renderer MeshManager::LoadBodyMesh(int32_t meshID, const std::string& child) {
    const MeshElementData* element = MeshElementData::GetMeshElementData(meshID);
    if (!element) return {};
    const auto resource = GetBodyResource(element->prefab + SystemConfig::TEMPLATE_EXTENSION);
    if (!resource) return {};
    const auto body = resource->As<Engine::Template>();
    if (body && !body->Roots().empty()) return RendererOf(*body->Roots().front(), child);
    LogManager::FormatError("MeshManager load body mesh id {0} failed!", meshID);
    return {};
}

// The cache holds one use of each resource, which ReleaseCache gives back; callers mustn't unload
// what they get. Failures aren't cached and are tried again.
Engine::Ref<Resource> MeshManager::GetBodyResource(const std::string& bodyName) {
    if (const auto cached = ms_Cache.find(bodyName); cached != ms_Cache.end()) return cached->second;
    const auto resource = bodyName.empty() ? Engine::Ref<Resource>() : AssetCacheManager::GetResourceSync(bodyName);
    if (resource && resource->Object()) return ms_Cache[bodyName] = resource;
    // A resource without an object was still taken, so its use has to be given back.
    if (resource) resource->Unload();
    LogManager::FormatError("MeshManager {0} body mesh resource error!", bodyName);
    return {};
}

Engine::Ref<const Engine::Picture> MeshManager::LoadPicture(const std::string& picture, Engine::Ref<Resource>& res) {
    // Set before the class is checked: even when no picture is returned, res may hold something to
    // give back.
    res = AssetCacheManager::GetResourceSync(picture);
    return res ? res->As<Engine::Picture>() : Engine::Ref<const Engine::Picture>();
}

Engine::Ref<Engine::Material> MeshManager::LoadMaterial(const std::string& material, Engine::Ref<Resource>& res) {
    const auto picture = LoadPicture(material, res);
    if (!picture) return {};
    const auto made = Engine::Make<Engine::Material>(material);
    made->Set(Engine::Property::MainTex, picture);
    return made;
}

// Bones that the source lacks are left out, so the result can be shorter than destBones and its
// places don't match. With isHead, the source's own bones are moved, which also shifts every other
// mesh that hangs on them.
MeshManager::Bones MeshManager::CheckSameBones(const Bones& srcBones, const Bones& destBones, bool isHead) {
    Bones bones;
    for (const Object& wanted : destBones) {
        const auto same = std::find_if(srcBones.begin(), srcBones.end(), [&](const Object& bone) {
            return bone && wanted && bone->Name() == wanted->Name();
        });
        if (same == srcBones.end()) continue;
        if (isHead) {
            (*same)->SetLocalPosition(wanted->LocalPosition());
            (*same)->SetLocalRotation(wanted->LocalRotation());
            (*same)->SetLocalScale(wanted->LocalScale());
        }
        bones.push_back(*same);
    }
    return bones;
}

// Loaded is called on both paths. On failure the resources are given back at once; otherwise they
// are tied to the body's lifetime.
void MeshManager::DynamicMesh::Finish(const Object& body) const {
    const MeshCommonData* common = body ? MeshCommonData::GetData() : nullptr;
    if (!common) {
        LogManager::FormatError("MeshManager create dynamic mesh id={0} failure!", MeshID);
        for (const auto& resource : Resources)
            if (resource) resource->Unload();
    } else {
        const Bones bones = BonesOf(*body, *common);
        Dress(RendererOf(*body, common->skeletonHeadHigh), HeadHigh, bones, true);
        // Comes second, so where both heads are put on and share a bone, the low one's place
        // stays.
        Dress(RendererOf(*body, common->skeletonHeadLow), HeadLow, bones, true);
        for (const auto& [place, material] :
             {std::pair(common->skeletonBodyFar, Far), std::pair(common->skeletonBodyHigh, Near),
              std::pair(common->skeletonBodyLow, Near)})
            if (const Renderer renderer = RendererOf(*body, place))
                for (auto& part : renderer->Parts) part.Material = material;
        body->SetActive(false);
        for (const auto& resource : Resources)
            if (resource) resource->AutoUnload(body);
    }
    if (Loaded) Loaded(body, Near, Far);
}

}  // namespace Varnok
