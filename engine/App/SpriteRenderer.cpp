/*
 * Draws each enabled renderer as one quad whenever the world view collects. Awake puts the sheet's
 * layout into the material, and each drawing adds the age, from which the frame follows.
 */
#include "engine/App/SpriteRenderer.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/App/WorldView.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {

ENGINE_REGISTER(SpriteRenderer, Component);

std::vector<const SpriteRenderer*> s_renderers;

}  // namespace

void AddPictures(SpriteList& sprites) {
    for (const SpriteRenderer* one : s_renderers) {
        const float age = static_cast<float>(Time::Game() - one->m_begin);
        // The offset comes before the turn, so the picture turns about its offset place and not
        // around the object. The scale comes last and stretches the picture along its own sides.
        Matrix4 place = one->Object().LocalToWorld() * glm::translate(Matrix4(1), Vector3(one->Offset, 0));
        // Turns of 90 at an age of 2 seconds give 180 degrees.
        if (one->Turns != 0) place = glm::rotate(place, glm::radians(one->Turns * age), Vector3(0, 0, 1));
        sprites.Add(one->m_material, Mesh::Quad(1), glm::scale(place, {one->Width, one->Height, 1}));
        sprites.Set(Property::TimeManual, age);
        sprites.Set(Property::Color, Vector4(one->Colour.r, one->Colour.g, one->Colour.b, one->Colour.a));
    }
}

void SpriteRenderer::Awake() {
    const Ref<Material> material = Make<Material>(Sprite);
    material->Set(Property::MainTex, Picture::Load(Sprite));
    material->Set(Property::Horizontal, static_cast<float>(Across));
    material->Set(Property::Vertical, static_cast<float>(Down));
    material->Set(Property::TimeTotal, Seconds);
    m_material = material;
}
void SpriteRenderer::OnEnable() {
    [[maybe_unused]] static const bool joined = (WorldView::AddSource(AddPictures), true);
    // Age counts from here, so each enabling starts the animation and the turning anew.
    m_begin = Time::Game();
    s_renderers.push_back(this);
}
void SpriteRenderer::OnDisable() {
    std::erase(s_renderers, this);
}

}  // namespace Engine
