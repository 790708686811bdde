/*
 * Builds and edits meshes made of flat rectangles, and puts up short-lived magenta markers. The
 * index of a square alone fixes its place in the arrays: corners from 4 * index, indices from 6 *
 * index, and whatever writes squares must keep to that layout. Adding a square grows the arrays
 * and then fills the new slot like any other, and later changes of the picture go through the same
 * helper as the first filling. The markers don't use squares but two closed shapes that are built
 * once and shared.
 */
#include "game/Basics/Utilities/MeshUtils.h"

#include "engine/App/MeshRenderer.h"
#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "game/Basics/Timers/TimerManager.h"

namespace Varnok {

using Engine::Mesh, Engine::Ref, Engine::SceneObject, Engine::Vector2, Engine::Vector3;

namespace {

void SetUvs(Mesh& mesh, const MeshUtils::MeshUVParameter& quad) {
    // Uvs run four to a square, so index 2 covers the entries 8 to 11. An index outside the mesh
    // changes nothing.
    const size_t first = static_cast<size_t>(quad.index) * 4;
    if (!ENGINE_EXPECT(quad.index >= 0 && first + 4 <= mesh.Uvs.size())) return;
    // Must follow the order of the corners in FillQuadMeshParameter: (+x, +z), (-x, +z), (-x, -z),
    // (+x, -z). If only one of the two orders changes, the picture comes out turned or mirrored.
    const Vector2 corners[] = {quad.uv11, {quad.uv00.x, quad.uv11.y}, quad.uv00, {quad.uv11.x, quad.uv00.y}};
    std::copy_n(corners, 4, mesh.Uvs.begin() + static_cast<std::ptrdiff_t>(first));
}

// Rings of corners, one below the other.
Ref<const Mesh> CreateBall(int around, int rings, float radius) {
    // There are rings + 1 rows, from the top pole to the bottom one: 16 around and 8 rings give 9
    // * 16 = 144 corners. Each pole is a full row of corners in practically one place, so that all
    // rows can be indexed alike.
    const Ref<Mesh> ball = Engine::Make<Mesh>();
    for (int ring = 0; ring <= rings; ++ring)
        for (int i = 0; i < around; ++i) {
            const float down = Engine::Pi * static_cast<float>(ring) / static_cast<float>(rings);
            const float angle = 2 * Engine::Pi * static_cast<float>(i) / static_cast<float>(around);
            ball->Positions.push_back(
                Vector3(std::cos(angle) * std::sin(down), std::cos(down), std::sin(angle) * std::sin(down)) * radius);
        }
    // The remainder closes the ring: with 16 around, i + 1 = 16 leads back to corner 0 of the same
    // ring, not on to the next ring.
    const auto corner = [&](int ring, int i) { return static_cast<uint32_t>(ring * around + i % around); };
    for (int ring = 0; ring < rings; ++ring)
        for (int i = 0; i < around; ++i)
            for (const uint32_t index : {corner(ring, i), corner(ring + 1, i), corner(ring, i + 1), corner(ring, i + 1),
                                         corner(ring + 1, i), corner(ring + 1, i + 1)})
                ball->Indices.push_back(index);
    return ball;
}
Ref<const Mesh> CreateCube() {
    const Ref<Mesh> cube = Engine::Make<Mesh>();
    // The bits of i choose the side on x, y and z: 5 is binary 101 and gives (0.5, -0.5, 0.5). The
    // indices below count on this numbering.
    for (int i = 0; i < 8; ++i) cube->Positions.push_back(Vector3(i & 1, i >> 1 & 1, i >> 2) - 0.5f);
    cube->Indices = {0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4,
                     2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5};
    return cube;
}

}  // namespace

Ref<Mesh> MeshUtils::CreateQuadEmptyMesh(int32_t quadCount) {
    const Ref<Mesh> mesh = Engine::Make<Mesh>();
    const auto count = static_cast<size_t>(std::max(quadCount, 0));
    mesh->Positions.resize(4 * count);
    mesh->Uvs.resize(4 * count);
    mesh->Indices.resize(6 * count);
    return mesh;
}

void MeshUtils::FillQuadMeshParameter(Mesh& mesh, int32_t index, Vector3 pos, float rot, Vector3 baseSize, Vector2 uv00,
                                      Vector2 uv11) {
    // A negative index wraps to a huge number in this cast, so `first` means something only after
    // the check.
    const size_t quad = static_cast<size_t>(index), first = 4 * quad;
    if (!ENGINE_EXPECT(index >= 0 && first + 4 <= mesh.Positions.size())) return;
    const Vector3 half = baseSize * 0.5f;
    const Engine::Quaternion turn = GetQuaternionEulerY(rot);
    // All four have the same height: baseSize.y lifts the square but gives it no thickness. They
    // are turned before `pos` is added, so the square turns about its own middle.
    const Vector3 corners[] = {half, {-half.x, half.y, half.z}, {-half.x, half.y, -half.z}, {half.x, half.y, -half.z}};
    for (size_t i = 0; i < 4; ++i) mesh.Positions[first + i] = pos + turn * corners[i];
    SetUvs(mesh, {index, uv00, uv11});
    // Two triangles that share the edge between corners 1 and 3. Square 2 starts at corner 8 and
    // writes 8, 11, 9, 9, 11, 10 to the places 12 to 17, so Indices must already have room for six
    // per square.
    const size_t indices[] = {0, 3, 1, 1, 3, 2};
    for (size_t i = 0; i < 6; ++i) mesh.Indices[6 * quad + i] = static_cast<uint32_t>(first + indices[i]);
}
Ref<Mesh> MeshUtils::AddQuadMeshParameter(Ref<Mesh> mesh, Vector3 pos, float rot, Vector3 baseSize, Vector2 uv00,
                                          Vector2 uv11) {
    if (!mesh) mesh = CreateQuadEmptyMesh();
    // 8 positions are two squares, so count becomes 3 and index 2 is filled. The mesh passed in
    // grows itself; the return value matters when there was none.
    const size_t count = mesh->Positions.size() / 4 + 1;
    mesh->Positions.resize(4 * count);
    mesh->Uvs.resize(4 * count);
    mesh->Indices.resize(6 * count);
    FillQuadMeshParameter(*mesh, static_cast<int32_t>(count) - 1, pos, rot, baseSize, uv00, uv11);
    return mesh;
}
void MeshUtils::ChangeQuadMeshUVParameter(const Ref<Mesh>& mesh, std::span<const MeshUVParameter> parameters) {
    if (!mesh) return;
    // An entry with a bad index is passed over in SetUvs, and the others still take effect.
    for (const MeshUVParameter& parameter : parameters) SetUvs(*mesh, parameter);
}

Engine::Quaternion MeshUtils::GetQuaternionEulerY(float rotation) {
    // Rounds first, then drops whole turns: 450.4 becomes 450 and then 90. fmod keeps the sign, so
    // -450 becomes -90.
    return Engine::AngleAxis(std::fmod(Engine::RoundEven(rotation), 360.0f), Engine::Axis::Up);
}

Ref<Mesh> MeshUtils::Clone(const Mesh& mesh) {
    const Ref<Mesh> copy = Engine::Make<Mesh>();
    copy->Positions = mesh.Positions;
    copy->Normals = mesh.Normals;
    copy->Colours = mesh.Colours;
    copy->Uvs = mesh.Uvs;
    copy->Indices = mesh.Indices;
    return copy;
}

Ref<SceneObject> MeshUtils::CreateDelayMesh(int32_t type, Vector3 pos, Vector3 scale, uint32_t delay, float alpha,
                                            SceneObject* parent) {
    if (type != Sphere && type != Cube) return {};
    // Both are made at the first call with a known type and are 1 across, so `scale` is the size
    // of the marker. The material can't be shared like them, as alpha may differ from call to
    // call.
    static const Ref<const Mesh> sphere = CreateBall(16, 8, 0.5f), cube = CreateCube();
    const Ref<Engine::Material> magenta = Engine::Make<Engine::Material>("marker");
    magenta->RenderQueue = 5000;  // in front of everything
    magenta->Set(Engine::Property::Color, Engine::Colour{1, 0, 1, alpha});
    const Ref<SceneObject> object = SceneObject::Create("TmpDelay" + Engine::ToText(pos));
    object->SetPosition(pos);
    object->SetLocalScale(scale);
    const auto renderer = object->AddComponent<Engine::MeshRenderer>();
    renderer->Mesh = type == Cube ? cube : sphere;
    renderer->Material = magenta;
    if (parent) object->SetParent(parent);
    // The function holds its own Ref, so the caller may drop the returned one and the marker still
    // goes when the delay is over.
    TimerManager::AddTimer(delay, [object] {
        if (object) object->DestroyNow();
    });
    return object;
}

}  // namespace Varnok
