/*
 * Keeps a form at the place of an entity on the screen and closes it when the entity goes. A
 * derived class calls Follow before this OnInit, because OnInit runs OnUpdate at once, and that
 * closes a mark without a living entity.
 */
#include "game/Screens/Battle/Field/FieldMark.h"

#include "engine/UI/Canvas.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace VK_UI {

using Manager = Varnok::EntityCommonManager;

void FieldMark::OnInit(const Value& userdata) {
    if (const auto forms = SceneObject::FindActive("UIRoot/Main")) Object().SetParent(forms.Get(), false);
    Object().SetAsFirstSibling();
    UIFormBase::OnInit(userdata);
    OnUpdate();
}

void FieldMark::Follow(Entity entity, Engine::Vector3 offset, Engine::Vector2 aside) {
    m_Entity = entity;
    m_offset = offset;
    m_aside = aside;
}

void FieldMark::OnUpdate() {
    Engine::Vector3 place;
    // The order matters: the world is tested before the entity is looked up in it, and Refresh
    // runs only for an entity that exists.
    if (!Varnok::EntityWorldManager::Exists() || !Manager::ExistEntity(m_Entity) || !Refresh()) return Close();
    if (Manager::QueryPosition(m_Entity, place)) Place(place + m_offset);
}

void FieldMark::Place(Engine::Vector3 point) {
    const auto camera = Varnok::CameraManager::MainCamera();
    const auto* layer = Engine::Rectangle::Of(*Object().Parent());
    if (!camera || !layer) return;
    // From the battle to the screen, then into the parent's own coordinates. If that fails, the
    // mark stays where it was.
    const auto at = Engine::ScreenToLocal(*layer, Engine::Vector2(camera->Current().WorldToScreen(point)));
    if (at) Engine::Rectangle::Of(Object())->SetAnchoredPosition(*at + m_aside);
}

}  // namespace VK_UI
