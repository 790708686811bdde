/*
 * Plays an attack as a chain of units, each of which aims, waits for its delay, fires and lasts
 * until its total. Every frame HandleAttackUnit picks the current units, checks that the player
 * can pay, moves the clock and then begins, fires, follows or goes on to the next. m_ClickCache
 * carries the target through these steps: the pointer or a search fills it, and Fire hands it to
 * the bullets. Effects are borrowed with a callback, so what they need is copied at the moment of
 * the shot.
 */
#include "game/Fishery/Weapons/AttackCycle.h"

#include "engine/Core/Time.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/Fishery/Weapons/BulletIdentifyManager.h"
#include "game/Fishery/Weapons/PriorityTargets.h"
#include "game/World/Audio/SceneAudio.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Effects/EffectReverts.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/MovePredictor.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject, Engine::Vector3;

namespace {

// Its first bullet stays at the muzzle, which therefore follows the target.
bool IsMounted(const WeaponAttackUnit& unit) {
    return !unit.bullet.empty() && unit.bullet.front().mount;
}

// Nothing when the mount has gone meanwhile. It takes the size of the mount, which may still grow.
void PutOn(SceneObject& effect, const Ref<SceneObject>& mount) {
    if (!mount) return;
    // The parent comes first, as the local values below are relative to it.
    effect.SetParent(mount.Get());
    effect.SetLocalPosition({});
    effect.SetLocalRotation({1, 0, 0, 0});
    effect.SetLocalScale({1, 1, 1});
}

}  // namespace

// --- The attack

void AttackCycle::On() {
    // During an attack this only withdraws a pending stop. The clock runs on, so pressing again
    // doesn't bring the next shot forward.
    m_PrepareOff = false;
    if (!std::exchange(m_Enabled, true)) Restart();
}
void AttackCycle::Off(bool immediate) {
    if (immediate)
        Stop();
    else
        m_PrepareOff = true;
}
void AttackCycle::Stop() {
    // The flags fall last, so AttackEnded still finds IsAttacking() as it was during the attack.
    EndImpl();
    AttackEnded();
    m_Enabled = m_PrepareOff = false;
}
// m_CurrentIndex stays, so unless an override changes it, the next attack starts at the unit that
// is current now.
void AttackCycle::EndImpl() {
    ClearMountBullet();
    Restart();
}
void AttackCycle::Restart() {
    m_Time = 0;
    m_Once = m_Delaying = true;
}

// Only reports. A unit without a row stays in the list with a range of 0, so InAttackRange is
// never true for it.
void AttackCycle::FillUnits() {
    for (const WeaponAttackUnit& unit : m_Units)
        if (!AttackUnitParameterManager::Instance().ExistData(unit.uniqueID))
            LogManager::FormatError("{0} could not find the unit data: {1}", m_Name, unit.uniqueID);
}
void AttackCycle::ClearUnits() {
    m_Units.clear();
    ClearMountBullet();
}

// The group is formed once, when a unit begins, and kept until the next one. If units fire
// together and their totals are 0, 0 and 1.5, the index moves from 0 to 2 and all three are
// returned. It rests on the last of them, so that NextUnit steps past the whole group.
AttackCycle::Units AttackCycle::CurrentUnits() {
    if (m_Units.size() < 2) return m_Units;
    const auto count = static_cast<int32_t>(m_Units.size());
    if (m_Once) {
        m_FirstIndex = m_CurrentIndex;
        while (FiresTogether() && m_CurrentIndex < count - 1 && m_Units[static_cast<size_t>(m_CurrentIndex)].total <= 0)
            ++m_CurrentIndex;
    }
    return Units(m_Units).subspan(static_cast<size_t>(m_FirstIndex),
                                  static_cast<size_t>(m_CurrentIndex - m_FirstIndex + 1));
}

void AttackCycle::HandleAttackUnit(float deltaTime, bool autoAttack) {
    const Units units = CurrentUnits();
    if (units.empty()) return;
    // Those that fire together keep to the times of the first one.
    const WeaponAttackUnit& first = units.front();

    m_UnitIDs.clear();
    for (const WeaponAttackUnit& unit : units) m_UnitIDs.push_back(unit.uniqueID);
    // Checked in every frame and for the whole group, before the clock moves or anything is aimed.
    const auto result = PlayerSelfManager::IsExpendEnough(m_UnitIDs);
    if (result != PlayerSelfManager::JudgeResult::Succeed) {
        // Refused is told after the end, so it finds the attack already stopped.
        Stop();
        return Refused(result, first.uniqueID);
    }

    // At a shoot speed of 2, a delay of 0.5 is over after 0.25 seconds.
    m_Time += Shooter()->ShootSpeed() * deltaTime;
    // BeginUnit runs once per unit. In later frames m_Once is already false, and ready is simply
    // true.
    const bool ready = !std::exchange(m_Once, false) || BeginUnit(first, autoAttack);
    if (m_Delaying && m_Time >= first.delay) {
        m_Delaying = false;
        // A target may vanish during the delay, so a delayed automatic shot looks again now.
        // Without a delay, the answer BeginUnit has just given still holds.
        if (autoAttack && first.delay > 0 ? EntityCommonManager::ExistEntity(m_ClickCache.entity) : ready) {
            Fire(units);
        } else if (autoAttack) {
            // Unlike Stop(), this leaves m_Enabled set: the next frame begins the unit again and
            // searches for a new target.
            EndImpl();
            AttackEnded();
        }
    } else if (!m_Delaying && m_Time >= first.total) {
        // The total counts from the beginning of the unit and includes the delay: with 0.3 and 1
        // it fires at 0.3 and ends at 1. The shot and the change never fall in the same frame.
        NextUnit(first, autoAttack);
    } else {
        Follow(first, autoAttack);
    }
}

// False only for automatic fire that has bullets but no living target; the animation is then left
// out. A failed search keeps the old cache, so the previous target still serves while it exists.
// If no lead can be computed, it aims at where the target is now.
bool AttackCycle::BeginUnit(const WeaponAttackUnit& unit, bool autoAttack) {
    if (!autoAttack)
        ClickRotation(unit.moment);
    else if (FindAutoCache(unit.uniqueID) && !PredictRotation(unit))
        Shooter()->RotationSocket(m_ClickCache.position, unit.moment);
    if (autoAttack && !unit.bullet.empty() && !EntityCommonManager::ExistEntity(m_ClickCache.entity)) return false;
    if (unit.animID >= 0) Shooter()->AnimAutoPlay(unit.animID);
    return true;
}

// Keeps the cached position fresh, so that a delayed shot goes to where the target is by then.
// Before the shot the muzzle leads the target; afterwards it turns only for a mounted bullet, as
// free ones have already left.
void AttackCycle::Follow(const WeaponAttackUnit& unit, bool autoAttack) {
    if (!autoAttack) {
        if (IsMounted(unit)) ClickRotation(unit.moment);
        return;
    }
    Vector3 place;
    if (!EntityCommonManager::QueryPosition(m_ClickCache.entity, place)) return;
    m_ClickCache.position = place;
    RefreshCachePosition();
    if (m_Delaying)
        PredictRotation(unit);
    else if (IsMounted(unit))
        Shooter()->RotationSocket(place, unit.moment);
}

void AttackCycle::NextUnit(const WeaponAttackUnit& unit, bool autoAttack) {
    const auto count = static_cast<int32_t>(m_Units.size());
    const int32_t index = m_CurrentIndex;
    if (!unit.loop) m_CurrentIndex = (m_CurrentIndex + 1) % count;
    // Compares the index from before the step. With three units and m_Unify, a pending stop waits
    // after units 0 and 1 and takes effect after unit 2. Automatic fire doesn't act on it here.
    if (!autoAttack && m_PrepareOff && !(m_Unify && index < count - 1)) return Stop();
    Restart();
}

// --- Targets

float AttackCycle::Range(int32_t unitID) const {
    const AttackUnitParameter* row = AttackUnitParameterManager::Instance().GetData(unitID);
    return row ? row->distance : 0;
}
bool AttackCycle::InAttackRange(Vector3 position) const {
    Vector3 origin;
    if (m_Units.empty() || !FindOrigin(origin)) return false;
    // The same rule as in CurrentUnits: a single unit is used whatever the index says.
    const size_t current = m_Units.size() == 1 ? 0 : static_cast<size_t>(m_CurrentIndex);
    return glm::distance(origin, position) < Range(m_Units[current].uniqueID);
}

bool AttackCycle::FindAutoCache(int32_t unitID) {
    Vector3 origin;
    const float range = Range(unitID);
    // The search takes the range squared, while InAttackRange compares plain distances.
    const auto found = FindOrigin(origin) ? CommonTargetManager::FindValidTarget(origin, range * range) : std::nullopt;
    if (!found) return false;
    m_ClickCache = {found->uniqueID, found->entity, found->position, {}};
    RefreshCachePosition();
    return true;
}
void AttackCycle::RefreshCachePosition() {
    if (Shooter()->IsSelf())
        MovePredictor::Register(m_ClickCache.uniqueID, static_cast<float>(Engine::Time::Game()), m_ClickCache.position);
}

// On false, neither the cache nor the socket changes, so a shot still goes to the last target.
bool AttackCycle::ClickRotation(bool moment) {
    // A finger on a button doesn't aim.
    if (!MouseClickManager::IsRocker() && !TouchManager::Touches()) return false;
    ClickData click;
    if (!MouseClickManager::GetClickData(click)) return false;
    m_ClickCache = click;
    Shooter()->RotationSocket(click.position, moment);
    return true;
}
bool AttackCycle::PredictRotation(const WeaponAttackUnit& unit) {
    if (m_ClickCache.uniqueID <= 0 || unit.bullet.empty() || IsMounted(unit)) return false;
    const AttackBulletUnit& bullet = unit.bullet.front();
    const Ref<SceneObject> socket = Shooter()->FindSocket(bullet.muzzleIndex);
    Vector3 aim;
    // Predicts from one step ahead of the muzzle, which is where FreeBullet places a bullet before
    // scatter. Only the first bullet's muzzle and velocity count for the whole unit.
    if (!socket
        || !MovePredictor::PredictPosition(m_ClickCache.uniqueID, socket->Position() + socket->Forward(),
                                           bullet.initialVelocity, unit.predictOffset, aim))
        return false;
    Shooter()->RotationSocket(aim, unit.moment);
    return true;
}

// --- Shots

struct AttackCycle::Shot {
    // All that a bullet must know about its shot. Callbacks hold it by value, as the effect may
    // arrive after the shooter or target has changed.
    SeatTag Tag;
    bool Clone;
    int32_t UnitID, VerifyID;
    float Velocity;
    WeaponBulletElement::TargetParameter Target;

    Ref<WeaponBulletElement> SetUp(const SceneObject& effect, const char* by) const {
        if (const auto audio = effect.GetComponent<EffectAudioController>()) audio->Signature(Tag.Wire(), Clone);
        const auto bullet = effect.GetComponent<WeaponBulletElement>();
        if (!bullet) {
            LogManager::FormatError("{0} bullet effect {1}: lack of components<WeaponBulletElement>!", by,
                                    effect.Name());
            return {};
        }
        bullet->Signature(Tag, UnitID, VerifyID, Clone);
        bullet->m_Target = Target;
        bullet->InitVelocity(Velocity);
        bullet->Refresh();
        return bullet;
    }
};

// FireBegin comes once for the group, UnitFired once for each unit that has bullets.
void AttackCycle::Fire(Units units) {
    FireBegin();
    for (const WeaponAttackUnit& unit : units) {
        Shoot(unit, m_ClickCache, IsLocking(), true);
        if (!unit.bullet.empty()) UnitFired(unit);
    }
}

void AttackCycle::Shoot(const WeaponAttackUnit& unit, const ClickData& target, bool locking, bool verified) {
    for (const AttackBulletUnit& bullet : unit.bullet) {
        const Ref<SceneObject> socket = bullet.bulletID > 0 ? Shooter()->FindSocket(bullet.muzzleIndex) : nullptr;
        const auto* data = socket ? WeaponBulletDataManager::GetBulletData(bullet.bulletID) : nullptr;
        // An entry without a bullet id, socket or data is skipped whole: no muzzle effect and no
        // report.
        if (!data) continue;
        const Shot shot{Shooter()->Tag(),       Shooter()->IsClone(),
                        unit.uniqueID,          verified ? BulletIdentifyManager::GenerateBulletID() : -1,
                        bullet.initialVelocity, {locking, target.uniqueID, target.entity, target.position}};
        MuzzleEffect(data->muzzle, socket);
        if (bullet.mount) {
            MountBullet(data->bullet, socket, bullet.bulletID, shot);
        } else {
            // A count of 0 still sends one bullet. With a count of 3, all three share one VerifyID
            // and are reported once.
            for (int32_t i = std::max(1, bullet.bulletCount); i > 0; --i) FreeBullet(data->bullet, *socket, unit, shot);
        }
        if (verified) BulletFired(unit.uniqueID, shot.VerifyID);
    }
}

void AttackCycle::MuzzleEffect(const std::string& effect, const Ref<SceneObject>& mount) const {
    const int32_t tag = Shooter()->Tag();
    const bool clone = Shooter()->IsClone();
    PoolEffects::Borrow(effect, [=](const Ref<SceneObject>& made) {
        PutOn(*made, mount);
        if (const auto revert = made->GetComponent<EffectMouseUpRevert>()) revert->Signature(tag);
        if (const auto audio = made->GetComponent<EffectAudioController>()) audio->Signature(tag, clone);
    });
}

void AttackCycle::FreeBullet(const std::string& effect, const SceneObject& mount, const WeaponAttackUnit& unit,
                             const Shot& shot) const {
    // Worked out now, so a late effect still starts from where the muzzle was at the shot. Each
    // call draws its own scatter.
    const Vector3 place = mount.Position() + mount.Forward() + RandomUtils::GetRandomPositionOffset(unit.offsetPos);
    const Engine::Quaternion turn = mount.Rotation() * RandomUtils::GetRandomRotationOffset(unit.offsetRot);
    PoolEffects::Borrow(effect, [=, by = m_Name](const Ref<SceneObject>& made) {
        made->SetParent(nullptr);
        made->SetPosition(place);
        made->SetRotation(turn);
        shot.SetUp(*made, by);
    });
}

void AttackCycle::MountBullet(const std::string& effect, const Ref<SceneObject>& mount, int32_t bulletID,
                              const Shot& shot) {
    const auto [mounted, isNew] = m_MountBullet->try_emplace(bulletID);
    const Ref<WeaponBulletElement>& last = mounted->second;
    // One that ends as the pointer is lifted has gone when he presses again within the same attack.
    const bool isGone = last.Get() && (!last || !last->Object().IsActive());
    if (!isNew && !isGone) {
        if (last) last->RefreshBullet(shot.VerifyID, shot.Target);
        return;
    }
    // Emptied before borrowing, as the callback may fill the slot.
    mounted->second = {};
    PoolEffects::Borrow(effect, [=, by = m_Name, attack = std::weak_ptr(m_MountBullet)](const Ref<SceneObject>& made) {
        PutOn(*made, mount);
        const auto bullet = shot.SetUp(*made, by);
        if (!bullet) return;
        // The lock fails once ClearMountBullet has replaced the map. The late bullet then goes
        // back through a timer and isn't stored.
        if (const auto bullets = attack.lock())
            (*bullets)[bulletID] = bullet;
        else
            TimerManager::AddTimer(0, {bullet, &WeaponBulletElement::ForceRevert});  // the attack is over
    });
}
void AttackCycle::ClearMountBullet() {
    // The old map is swapped out before its bullets are reverted, so whatever they set off meets a
    // fresh one. It dies with this function, which is what expires the weak pointers of late
    // effects.
    const auto bullets = std::exchange(m_MountBullet, std::make_shared<Mounted>());
    for (const auto& [id, bullet] : *bullets)
        if (bullet) bullet->ForceRevert();
}

}  // namespace Varnok
