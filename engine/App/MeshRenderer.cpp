/*
 * Hands the meshes of enabled renderers to the world view whenever it collects. A MeshRenderer
 * passes its mesh on with its object's matrix, while a SkinnedMeshRenderer gets a new mesh in
 * world space for each part. Its parts come from shape files through FromText, Bind notes how the
 * bones stood at the start, and Pose moves the corners by how the bones stand now.
 */
#include "engine/App/MeshRenderer.h"

#include "engine/App/WorldView.h"
#include "engine/Assets/Content.h"
#include "engine/Core/Serial.h"
#include "engine/Ecs/Baking.h"
#include "engine/Render/EntitySprites.h"

namespace Engine {
namespace {

ENGINE_REGISTER(MeshRenderer, Component);
// BindPose isn't in the record of Bone, so it has to be worked out from the objects; Bind is
// registered as "OnRead" for that.
ENGINE_REGISTER(SkinnedMeshRenderer, Component).Method("OnRead", &SkinnedMeshRenderer::Bind);

const Baker<MeshRenderer> s_baker([](const MeshRenderer& from, World& world, Entity to) {
    if (!from.Mesh || !from.Material) return;
    const auto arrays = Make<SpriteArrays>();
    arrays->Materials = {from.Material};
    arrays->Meshes = {from.Mesh};
    world.Add(to, EntitySprite{arrays});
});

std::vector<const MeshRenderer*> s_meshes;
std::vector<const SkinnedMeshRenderer*> s_skinned;

void SetLayer(SpriteList& sprites, const Component& renderer) {
    static const PropertyId Layer = PropertyOf("_Layer");
    // Belongs right after the Add whose sprite it describes. Layer 0 sets nothing.
    if (const int32_t layer = renderer.Object().Layer) sprites.Set(Layer, float(layer));
}
void AddMeshes(SpriteList& sprites) {
    for (const MeshRenderer* renderer : s_meshes)
        if (renderer->Mesh && renderer->Material) {
            sprites.Add(renderer->Material, renderer->Mesh, renderer->Object().LocalToWorld());
            SetLayer(sprites, *renderer);
        }
    for (const SkinnedMeshRenderer* renderer : s_skinned)
        for (const auto& part : renderer->Parts)
            if (part.Material) {
                // The posed corners are in world space already, hence the identity matrix.
                sprites.Add(part.Material, renderer->Pose(part), Matrix4(1));
                SetLayer(sprites, *renderer);
            }
}

struct ShapeFile {
    std::string Picture;
    std::vector<Vector3> Positions, Normals;
    std::vector<Vector2> Uvs;
    std::vector<uint32_t> Indices, Bones;
    std::vector<float> Weights;
    ENGINE_RECORD(ShapeFile, Picture, Positions, Normals, Uvs, Indices, Bones, Weights)

    // How many bones each corner has; 0 when the lists don't fit together.
    size_t BonesOfCorner() const {
        // With 3 corners and 6 bones each corner has 2, and 6 weights are needed. With 7 bones the
        // division still gives 2, but 2 * 3 isn't 7, so the answer is 0. Weights may be left out
        // only with one bone for each corner. Whether the numbers in Bones exist can't be told
        // here; Pose skips those beyond its list.
        const size_t corners = Positions.size(), each = corners ? Bones.size() / corners : 0;
        const bool isWhole = each <= 4 && Bones.size() == each * corners
                             && Weights.size() == (each == 1 && Weights.empty() ? 0 : Bones.size())
                             && (Uvs.empty() || Uvs.size() == corners) && (Normals.empty() || Normals.size() == corners)
                             && Indices.size() % 3 == 0
                             && std::all_of(Indices.begin(), Indices.end(), [&](auto i) { return i < corners; });
        return isWhole ? each : 0;
    }
};

void Join() {
    // Both kinds of renderer share this one static, as AddMeshes goes through both lists and must
    // be joined only once.
    [[maybe_unused]] static const bool joined = (WorldView::AddSource(AddMeshes), true);
}

}  // namespace

void MeshRenderer::OnEnable() {
    Join();
    s_meshes.push_back(this);
}
void MeshRenderer::OnDisable() {
    std::erase(s_meshes, this);
}
void SkinnedMeshRenderer::OnEnable() {
    Join();
    s_skinned.push_back(this);
}
void SkinnedMeshRenderer::OnDisable() {
    std::erase(s_skinned, this);
}

void SkinnedMeshRenderer::Bind() {
    // Leads from the shape's space through the world into the bone's. With the object at x = 2 and
    // the bone at x = 5 it moves by -3. When the bone goes to 6, Pose gets 6 - 3 = 3, so a corner
    // at 0 lands at 3, one further than its 2 at the start.
    for (Bone& bone : Bones)
        if (bone.Object) bone.BindPose = glm::inverse(bone.Object->LocalToWorld()) * Object().LocalToWorld();
}

// Changes the part only when the whole file is good; on false it is as it was.
bool FromText(std::string_view address, SkinnedMeshRenderer::Part& part) {
    const auto text = Content::Read(address);
    if (!text) return false;
    std::vector<std::string> problems;
    ShapeFile file;
    try {
        ReadXml(Xml::Parse(*text), TypeOf<ShapeFile>(), &file, Reading::Into(problems));
    } catch (const ParseError& error) {
        problems.emplace_back(error.what());
    }
    const size_t bones = file.BonesOfCorner();
    // Only said when reading went well, since a file read in part would seldom fit and the first
    // problem tells more.
    if (problems.empty() && bones == 0) problems.emplace_back("its lists don't fit together");
    for (const std::string& problem : problems) Log::Error(std::string(address) + ": " + problem);
    if (!problems.empty()) return false;

    part.Weights.resize(file.Positions.size());
    for (size_t i = 0; i < file.Bones.size(); ++i) {
        // Bones lie corner after corner: with 2 for each, entry 3 is the second bone of corner 1.
        // Without weights the default stays, which is 1 for the first bone and 0 for the others.
        part.Weights[i / bones].Bones[i % bones] = file.Bones[i];
        if (!file.Weights.empty()) part.Weights[i / bones].Weights[i % bones] = file.Weights[i];
    }
    part.Mesh = Make<Mesh>();
    part.Mesh->Positions = std::move(file.Positions);
    part.Mesh->Normals = std::move(file.Normals);
    part.Mesh->Uvs = std::move(file.Uvs);
    part.Mesh->Indices = std::move(file.Indices);
    const Ref<Material> material = Make<Material>(file.Picture);
    material->Set(Property::MainTex, Picture::Load(file.Picture));
    part.Material = material;
    return true;
}

Ref<const Mesh> SkinnedMeshRenderer::Pose(const Part& part) const {
    std::vector<Matrix4> places;
    // A missing bone keeps its place in the list, so that the numbers after it still fit; its zero
    // matrix adds nothing.
    for (const Bone& bone : Bones)
        places.push_back(bone.Object ? bone.Object->LocalToWorld() * bone.BindPose : Matrix4(0));
    const Ref<Engine::Mesh> posed = Make<Engine::Mesh>();
    posed->Uvs = part.Mesh->Uvs;
    posed->Colours = part.Mesh->Colours;
    posed->Indices = part.Mesh->Indices;
    for (size_t i = 0; i < part.Mesh->Positions.size(); ++i) {
        Matrix4 bones(0);
        // Mixes the matrices by weight: half of a bone that moved by 2 and half of one that stood
        // still move the corner by 1.
        for (size_t k = 0; k < 4; ++k)
            if (const uint32_t bone = part.Weights[i].Bones[k]; bone < places.size())
                bones += part.Weights[i].Weights[k] * places[bone];
        posed->Positions.emplace_back(bones * Vector4(part.Mesh->Positions[i], 1));
        // The 0 keeps moves out of a direction. Scale and mixing change its length, so it is made
        // 1 again.
        if (i < part.Mesh->Normals.size())
            posed->Normals.push_back(Normalize(Vector3(bones * Vector4(part.Mesh->Normals[i], 0))));
    }
    return posed;
}

}  // namespace Engine
