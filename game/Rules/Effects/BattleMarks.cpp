/*
 * Moves and ends the signs that hang on units and things during a battle: a bar of remaining time,
 * burning chains, marks of rank and lights on dropped things. Each is borrowed from the effect
 * pool, set up by its own starting method, and then checks in Update whether its entity still
 * exists, going back with Leave when it has no more reason to stay. Since objects are used again,
 * a start has to overwrite what the last use left behind. Chains and lights also close when the
 * loading screen opens.
 */
#include "game/Rules/Effects/BattleMarks.h"

#include "engine/Core/Time.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

using namespace Varnok;
using Engine::Entity, Engine::Vector3;
using Manager = EntityCommonManager;

ENGINE_REGISTER(EnChantUILogic, PooledEffect);
ENGINE_REGISTER(EnchantRoarEffectSystem, Engine::Component);
ENGINE_REGISTER(SatanChain, PooledEffect);
ENGINE_REGISTER(SatanLvUp, PooledEffect);
ENGINE_REGISTER(DropEquipment, PooledEffect);

// --- Enchanted

void EnChantUILogic::InitUI(float seconds) {
    // Keeps beginTime above zero, as Update divides by it.
    if (seconds <= 0) return;
    time = beginTime = seconds;
    Object().SetLocalScale(scale);
}
void EnChantUILogic::Update() {
    Vector3 place;
    if (Manager::QueryPosition(PlayerSelfDatabase::entity, place)) Object().SetPosition(place + offset);
    time -= Engine::Time::Delta();
    // The bar shows the part that is left: 2 of 5 seconds give 0.4.
    if (enchantTimeBar) enchantTimeBar->SetValue(time / beginTime);
    if (time < 0) Leave();
}

void ScreenEffect::ListenForLoading() {
    // One trigger serves the object through all its uses. It is not dropped on the way back to the
    // pool, only in OnDestroy.
    if (mDestroyTrigger) return;
    mDestroyTrigger = AI::TriggerBus::AddTrigger(LoadingNews::Opened, [self = Engine::Weak(this)](int32_t) {
        if (const auto effect = self.Lock()) effect->Close();
    });
}
void ScreenEffect::OnDestroy() {
    AI::TriggerBus::RemoveTrigger(std::exchange(mDestroyTrigger, {}));
    PooledEffect::OnDestroy();
}

// --- Chains

static bool Lives(Entity unit) {
    return Manager::ExistEntity(unit) && !Manager::HasTag<VK_Battle::HPZeroTag>(unit) && !Manager::HasTag<DieTag>(unit)
           && !Manager::HasTag<GhostTag>(unit);
}

// Draw uses the line without asking whether it is there.
void SatanChain::AddRequired(Engine::SceneObject& object) {
    object.GetOrAddComponent<Engine::LineRenderer>();
}

void SatanChain::Init(Entity parent, Entity self, Entity target, Entity attack, int32_t strength) {
    ListenForLoading();
    parentEntity = parent;
    selfEntity = self;
    targetEntity = target;
    attackEntity = attack;
    gear = strength;
    Vector3 from, to;
    if (Manager::QueryPosition(self, from) && Manager::QueryPosition(target, to)) Draw(from, to);
    Object().SetActive(true);
    // Checked last, because Close must have the entities already stored and has to undo the
    // activation above.
    if (!Manager::ExistEntity(parent) || !Manager::ExistEntity(self) || !Manager::ExistEntity(target)) Close();
}

void SatanChain::Draw(Vector3 from, Vector3 to) {
    lastPos = {from.x, from.y, zFloat};
    Object().SetPosition(lastPos);
    // The points are relative to the chain's own place: from (1, 2) to (4, 6) the line runs from
    // zero to (3, 4, 0). Both ends lie at the depth zFloat.
    Object().GetComponent<Engine::LineRenderer>()->Line.Points = {{}, Vector3(to.x, to.y, zFloat) - lastPos};
}

void SatanChain::Update() {
    const bool burns = Manager::ExistEntity(attackEntity);
    // The chain lives no longer than its attack entity and its target, whatever its gear.
    if (!burns || !Lives(targetEntity) || (gear == 2 && !Lives(parentEntity))) return Close();
    const bool begins = Lives(selfEntity);
    if (!begins && gear <= 2) return Close();
    // When the beginning is gone, which gear 3 and above survive, the line keeps starting at the
    // last place drawn.
    Vector3 from = lastPos, to;
    if ((!begins || Manager::QueryPosition(selfEntity, from)) && Manager::QueryPosition(targetEntity, to))
        Draw(from, to);
}

void SatanChain::SetLength(float length) {
    if (!chainTrans) return;
    const Vector3 scale = chainTrans->LocalScale();
    chainTrans->SetLocalScale({scale.x, length, scale.z});
}

void SatanChain::Close() {
    Object().SetActive(false);
    // Ending the picture ends the burning too. This needs attackEntity, so it must come before the
    // entities are cleared.
    Manager::AddTagImmediate<RemoveTag>(attackEntity);
    parentEntity = selfEntity = targetEntity = attackEntity = {};
    Leave();
}

// --- Ranks

void SatanLvUp::Awake() {
    Engine::Ref<Engine::SceneObject>* const marks[] = {&lv1, &lv2, &lv3};
    // Marks that the template leaves unset are taken from the children by their order; those
    // already set stay.
    for (size_t i = 0; i < 3; ++i)
        if (!*marks[i] && i < Object().ChildCount()) *marks[i] = &Object().Child(i);
}
void SatanLvUp::Show(int32_t level) {
    int32_t mark = 1;
    for (const auto& sign : {lv1, lv2, lv3}) {
        // Levels above 3 show the third mark, and 0 matches none, which hides them all.
        if (sign) sign->SetActive(mark == std::min(level, 3));
        ++mark;
    }
}
void SatanLvUp::LvUpShow(int32_t levelNum, Entity unit) {
    if (levelNum < 1) return;
    Show(levelNum);
    owner = unit;
}
void SatanLvUp::Close() {
    Show(0);
    owner = {};
    Leave();
}
void SatanLvUp::Update() {
    if (!Manager::ExistEntity(owner) || Manager::HasTag<VK_Battle::HPZeroTag>(owner)
        || Manager::HasTag<GhostTag>(owner))
        return Close();
    if (Vector3 place; Manager::QueryPosition(owner, place)) Object().SetPosition(place);
}

// --- Things on the ground

void DropEquipment::Show(const VK_Base::BattleParts::DropGlow& drop) {
    constexpr int32_t Light = 129;
    const auto pool = EffectPoolManager::DefaultPool();
    if (!pool) return;
    // The callback holds its own copy of drop, so it doesn't depend on how long the caller's
    // lasts.
    pool->Borrow(Light, [drop](const auto& light) {
        light->SetPosition(drop.position);
        if (const auto mark = light->template GetComponent<DropEquipment>()) mark->Init(drop.id, drop.rank, drop.item);
    });
}
void DropEquipment::Show(int32_t child) {
    int32_t place = 0;
    // With -1 no child matches and all are hidden; Pick relies on this.
    for (const auto& picture : Object().Children()) picture->SetActive(place++ == child);
}

void DropEquipment::Init(int32_t itemID, int32_t rank, Entity thing) {
    if (!Manager::ExistEntity(thing)) return Pick();
    parent = thing;
    m_item = itemID;
    if (rank >= 0) Show(rank);
    ListenForLoading();
    // The trigger outlives a single use and compares with m_item at the time of the event, so a
    // light used again answers for its new item.
    if (!mTrigger)
        mTrigger = AI::TriggerBus::AddTrigger(VK_Battle::OnItemGet, [self = Engine::Weak(this)](int32_t item) {
            if (const auto drop = self.Lock(); drop && item == drop->m_item) drop->Pick();
        });
    Update();
}
void DropEquipment::Pick() {
    Show(-1);
    Leave();
}
void DropEquipment::Update() {
    if (!Manager::ExistEntity(parent)) return Pick();
    if (Vector3 place; Manager::QueryPosition(parent, place)) Object().SetPosition({place.x, place.y, 0});
}
void DropEquipment::OnDestroy() {
    // Only this class's own trigger is dropped here; the base classes then drop theirs.
    AI::TriggerBus::RemoveTrigger(std::exchange(mTrigger, {}));
    ScreenEffect::OnDestroy();
}
