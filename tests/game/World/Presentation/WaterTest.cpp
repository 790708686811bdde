/*
 * Draws the same small scene with a lake in three water modes and compares colours in the
 * pictures. For each mode run() starts a headless application, builds the scene in its callback,
 * and reads back the screenshot taken from it. Box() makes the flat things in the scene and At()
 * finds the pixel for a point of the world. Colours are compared with a bare stretch of water at x
 * = 2 rather than with fixed values, so the tint of the water itself matters little.
 */
#include "game/World/Presentation/Water.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/App/Application.h"
#include "engine/Assets/Content.h"
#include "engine/Core/Time.h"

using namespace Varnok;
using Engine::Colour, Engine::Make, Engine::Ref, Engine::SceneObject, Engine::Vector3;

namespace {

// Makes an upright rectangle around its middle. The depth in size.z isn't used; how near it is to
// the camera comes from middle.z alone.
Ref<SceneObject> Box(const char* name, Vector3 middle, Vector3 size, const Colour& colour) {
    const auto mesh = Make<Engine::Mesh>();
    const Vector3 half = size / 2.0f;
    mesh->Positions = {{-half.x, -half.y, 0}, {half.x, -half.y, 0}, {-half.x, half.y, 0}, {half.x, half.y, 0}};
    // Two triangles that share the edge between corners 1 and 2.
    mesh->Indices = {0, 1, 2, 2, 1, 3};
    const auto material = Make<Engine::Material>(name);
    material->Set(Engine::Property::Color, colour);
    const auto object = SceneObject::Create(name);
    object->SetPosition(middle);
    const auto renderer = object->AddComponent<Engine::MeshRenderer>();
    renderer->Mesh = mesh;
    renderer->Material = material;
    return object;
}

// Around a point of the picture, in units of the world from its middle.
Colour At(const Engine::Pixels& picture, float x, float y) {
    // A unit is 72 pixels with the camera of this test, so x = -4 is 288 columns left of the
    // middle. Rows count downwards while y points up, hence the minus. The point must lie within
    // the picture, as the index isn't checked.
    const int column = picture.Width / 2 + int(x * 72), row = picture.Height / 2 - int(y * 72);
    const uint8_t* pixel = &picture.Rgba[4 * (size_t(row) * size_t(picture.Width) + size_t(column))];
    return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255};
}

}  // namespace

// A red tower on the left and a green one on the right, which stands behind a lake that begins at y = 0; below it lies
// something yellow.
TEST(WaterTest, ALakeMirrorsWhatStandsAboveAndShowsWhatLiesBelow) {
    const Engine::Time::Manual clock;
    Ref<LakeWater> lake;
    // The process id keeps test processes that run side by side from writing to the same picture.
    const auto file = std::filesystem::path(testing::TempDir()) / ("water" + std::to_string(getpid()) + ".png");
    const auto run = [&](LakeWater::WaterMode mode) {
        const int status =
            Engine::Application::Run({.Headless = true, .Silent = true, .Frames = 3, .Screenshot = file.string()}, [&] {
                const auto camera = SceneObject::Create("Camera");
                camera->SetPosition({0, 0, -10});
                camera->AddComponent<Engine::CameraView>();
                Box("Tower", {-4, 1.5f, 0}, {1, 3, 0}, {0.9f, 0.1f, 0.1f});
                Box("Keep", {4, 0.5f, 0}, {1, 5, 0}, {0.1f, 0.9f, 0.1f});
                Box("Gold", {0, -3, 0}, {1, 1, 0}, {0.9f, 0.9f, 0.1f});
                // At z = -1 the lake is nearer to the camera at z = -10 than the towers and the
                // gold, so it is drawn over them.
                const auto water = Box("Lake", {0, 0, -1}, {14, 8, 0}, {0.1f, 0.2f, 0.4f});
                // Its surface is where the object is.
                auto mesh = Make<Engine::Mesh>(*water->GetComponent<Engine::MeshRenderer>()->Mesh);
                // Half of the height of 8 is taken off, so the water reaches from the object's own
                // y = 0 down to -8. The corners are moved in a copy of the mesh.
                for (Vector3& corner : mesh->Positions) corner.y -= 4;
                water->GetComponent<Engine::MeshRenderer>()->Mesh = mesh;
                water->Layer = 4;
                const auto material = Make<Engine::Material>(*water->GetComponent<Engine::MeshRenderer>()->Material);
                material->Set(Engine::PropertyOf("WaterMode"), 2);
                material->Set(Engine::PropertyOf("_WaveScale"), 0.5f);
                water->GetComponent<Engine::MeshRenderer>()->Material = material;
                lake = water->AddComponent<LakeWater>();
                lake->waterMode = mode;
            });
        EXPECT_EQ(status, 0);
        // Pictures are loaded by name from the content folder, so this points to the temporary one
        // until the pixels are there. The file may be removed only after that.
        Engine::Content::SetFolder(file.parent_path());
        const Engine::Pixels picture = Engine::Picture::Load(file.filename().string())->Make();
        Engine::Content::SetFolder({});
        std::filesystem::remove(file);
        return picture;
    };
    const Engine::Pixels refracted = run(LakeWater::WaterMode::Refractive),
                         mirrored = run(LakeWater::WaterMode::Reflective), plain = run(LakeWater::WaterMode::Simple);
    // The tower is 3 high, and so is its image; what lies below the water isn't mirrored upwards.
    for (const Engine::Pixels& picture : {refracted, mirrored}) {
        // The red tower reaches from 0 to 3, its image from 0 to -3: red must show at -2 and be
        // gone at -3.5.
        EXPECT_GT(At(picture, -4, -2).r, At(picture, 2, -2).r + 0.2f);
        EXPECT_LT(At(picture, -4, -3.5f).r, At(picture, 2, -3.5f).r + 0.1f);
        // The green tower itself ends at y = -2, so green at -2.5 can only be its image.
        EXPECT_GT(At(picture, 4, -2.5f).g, At(picture, 2, -2.5f).g + 0.2f);
        // The gold lies around y = -3; mirrored the wrong way it would show up here.
        EXPECT_LT(At(picture, 0, 3).r, 0.1f);
    }
    // Only refracting water lets the gold shine through; the reflective one hides it, and the
    // simple one has no image of the tower.
    EXPECT_GT(At(refracted, 0, -3).r, At(refracted, 2, -3).r + 0.15f);
    EXPECT_LT(At(mirrored, 0, -3).r, At(mirrored, 2, -3).r + 0.1f);
    EXPECT_LT(At(plain, -4, -2).r, At(plain, 2, -2).r + 0.1f);
}
