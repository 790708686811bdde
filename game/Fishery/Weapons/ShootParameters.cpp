/*
 * Runs a set of attack units for an owner, and separately turns an object to the pointer while
 * that is held. The units advance by the frame time only while the owner is on and allows
 * automatic shooting; the effects are loaded on entering.
 */
#include "game/Fishery/Weapons/ShootParameters.h"

#include "engine/App/Application.h"
#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "engine/Input/Input.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/LegacyUI/UILayerManager.h"

namespace Varnok {

ENGINE_REGISTER(ShootParameters, Engine::Component);
ENGINE_REGISTER(WeaponShooting, Engine::Component);

void ShootParameters::Enter() {
    if (const auto pool = EffectPoolManager::DefaultPool()) pool->LoadEffects(m_Effects);
}
void ShootParameters::Tick() {
    if (m_Owner && m_Owner->IsOn() && m_Owner->IsAutoValid()) HandleAttackUnit(Engine::Time::Delta(), true);
}
void ShootParameters::EndImpl() {
    m_CurrentIndex = 0;
    AttackCycle::EndImpl();
}

void WeaponShooting::Update() {
    const Engine::Input& player = Engine::Application::Player();
    const auto camera = CameraManager::MainCamera();
    // Over the interface the time stands still too, as this returns before it is counted.
    if (UILayerManager::CheckUIRaycast()) return;
    m_Time += Engine::Time::Delta();
    if (!CheckTime() || !camera || !player[Engine::PointerButton::Left].Held) return;
    Object().LookAt(camera->Current().ScreenToWorld({player.Pointer, m_ShotZ}));
    m_Time = 0;
}

}  // namespace Varnok
