/*
 * Carries hits from a storer to the owner of an attack, and passes an owner's orders on to its
 * assistors. Awake joins the two: it registers with the owner, sets up the storer and adds OnHit
 * as a callback. A look started by Begin then comes back through OnHit into Handle, which plays
 * effects, tells the owner and, if the owner wants hits sent, goes on to the screen events and
 * Report. Report filters by m_SendDesc and leaves sending and counting to the kind of assistor.
 * Each attack must be closed by End, which resets what Report counts against.
 */
#include "game/World/Collision/CollisionAssistors.h"

#include "engine/Core/Class.h"
#include "engine/Core/Numbers.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Audio/SceneAudio.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Movement/MovementComponents.h"

namespace Varnok {

using Engine::Entity, Engine::Ref, Engine::SceneObject, Engine::Vector3;
using Ids = std::vector<int32_t>;

ENGINE_REGISTER(CollisionAssistorBase, Engine::Component)
    .Method("OnBorrow", &CollisionAssistorBase::OnBorrow)
    .Method("OnRevert", &CollisionAssistorBase::OnRevert);
ENGINE_REGISTER(SpecialCollisionAssistor, CollisionAssistorBase);
ENGINE_REGISTER(BossCollisionAssistor, CollisionAssistorBase);
ENGINE_REGISTER(BiteCollisionAssistor, CollisionAssistorBase);

// --- Owners

std::vector<Ref<CollisionAssistorBase>> ICollisionAssistorElement::Held() const {
    return {m_Assistors.begin(), m_Assistors.end()};
}
void ICollisionAssistorElement::Hold(CollisionAssistorBase& assistor) {
    const auto [velocity, advance] = GetRayParameter();
    if (velocity > 0) assistor.RefreshRayParameter(velocity, advance);
    m_Assistors.push_back(&assistor);
}

void ICollisionAssistorElement::AddCallback(const HitCallback& callback) {
    EachAssistor([&](auto& assistor) { assistor.AddCallback(callback); });
}
void ICollisionAssistorElement::RemoveCallback(const HitCallback& callback) {
    EachAssistor([&](auto& assistor) { assistor.RemoveCallback(callback); });
}
void ICollisionAssistorElement::ChangeAssistorsSendDesc(const Engine::Query& sendDesc) {
    EachAssistor([&](auto& assistor) { assistor.SetSendDesc(sendDesc); });
}
void ICollisionAssistorElement::ChangeAssistorsQueryDesc(const Engine::Query& queryDesc) {
    EachAssistor([&](auto& assistor) { assistor.SetQueryDesc(queryDesc); });
}
void ICollisionAssistorElement::ChangeAssistorsQueryParameter(
    const CollisionStorerBase::CollisionParameter& parameter) {
    EachAssistor([&](auto& assistor) { assistor.SetQueryParameter(parameter); });
}
void ICollisionAssistorElement::ChangeAssistorsImpactParameter(const CollisionStorerBase::ImpactParameter& parameter) {
    EachAssistor([&](auto& assistor) { assistor.SetImpactParameter(parameter); });
}
void ICollisionAssistorElement::ChangeAssistorsExtraParameter(const CollisionStorerBase::ExtraParameter& parameter) {
    EachAssistor([&](auto& assistor) { assistor.SetExtra(parameter); });
}
void ICollisionAssistorElement::ChangeAssistorsRayParameter() {
    const auto [velocity, advance] = GetRayParameter();
    if (velocity > 0) EachAssistor([&](auto& assistor) { assistor.RefreshRayParameter(velocity, advance); });
}
void ICollisionAssistorElement::PriorityAssistors(const HitParameter& priority) {
    EachAssistor([&](auto& assistor) { assistor.SetPriorityHit(priority); });
}
void ICollisionAssistorElement::BeginAssistors() {
    EachAssistor([](auto& assistor) { assistor.Begin(); });
}
void ICollisionAssistorElement::EndAssistors() {
    EachAssistor([](auto& assistor) { assistor.End(); });
}
CollisionStorerBase::CollisionParameter ICollisionAssistorElement::FirstAssistorQueryParameter() const {
    return m_Assistors.empty() ? CollisionStorerBase::CollisionParameter{0, 0, 0, {}, {}}
                               : m_Assistors.front()->GetQueryParameter();
}

void CollisionAssistorIndexElementBase::RegisterAssistor(CollisionAssistorBase& assistor) {
    const int32_t id = assistor.AssistorID();
    // A second assistor with the same id is logged and left out of the list, so the owner's Begin
    // and End don't reach it. Unregistering it later finds nothing to erase.
    if (std::ranges::count(m_Assistors, id, &CollisionAssistorBase::AssistorID))
        return LogManager::Error("Collision repeat to register assistor: " + std::to_string(id));
    Hold(assistor);
}
void CollisionAssistorIndexElementBase::BeginAssistors(int32_t id) {
    EachAssistor([&](auto& assistor) {
        if (assistor.AssistorID() == id) assistor.Begin();
    });
}
void CollisionAssistorIndexElementBase::EndAssistors(int32_t id) {
    EachAssistor([&](auto& assistor) {
        if (assistor.AssistorID() == id) assistor.End();
    });
}

// --- All assistors

void CollisionAssistorBase::Awake() {
    // The owner is joined first, so an assistor without a storer is still registered and can pass
    // on what HittingEntity gives it.
    if (m_Owner) m_Owner->RegisterAssistor(*this);
    if (!m_Collision) m_Collision = Object().GetComponent<CommonCollisionStorer>();
    if (!m_Collision) return;
    InitStorer(*m_Collision.Get());
    m_Collision->AddHitCallback({this, &CollisionAssistorBase::OnHit});
}
void CollisionAssistorBase::OnDestroy() {
    if (m_Owner) m_Owner->UnregisterAssistor(*this);
    // An equal pair of object and method finds the callback that Awake added. If it stayed, a
    // storer that lives longer would call into a destroyed object.
    RemoveCallback({this, &CollisionAssistorBase::OnHit});
}

void CollisionAssistorBase::AddCallback(const HitCallback& callback) const {
    if (m_Collision) m_Collision->AddHitCallback(callback);
}
void CollisionAssistorBase::RemoveCallback(const HitCallback& callback) const {
    if (m_Collision) m_Collision->RemoveHitCallback(callback);
}
void CollisionAssistorBase::ResetPriorityHit() const {
    if (m_Collision) m_Collision->ResetPriorityHit();
}
void CollisionAssistorBase::SetPriorityHit(const HitParameter& priority) const {
    if (m_Collision) m_Collision->SetPriorityHit(priority);
}
void CollisionAssistorBase::RefreshRayParameter(float velocity, float advance) const {
    if (m_Collision) m_Collision->SetRayParameter(velocity, advance);
}
void CollisionAssistorBase::SetQueryLimit(int32_t limit) const {
    if (m_Collision) m_Collision->SetQueryLimit(std::max(1, limit));
}
void CollisionAssistorBase::SetQueryParameter(const CollisionStorerBase::CollisionParameter& parameter) const {
    if (m_Collision) m_Collision->SetParameter(parameter);
}
void CollisionAssistorBase::SetQueryDesc(const Engine::Query& queryDesc) const {
    if (m_Collision) m_Collision->SetQueryDesc(queryDesc);
}
void CollisionAssistorBase::SetImpactParameter(const ImpactParameter& parameter) {
    // Stored before the refresh, because QueryLimit reads it: hitLimit here, maxValid in
    // ExpectCollisionAssistor.
    m_Parameter = parameter;
    RefreshQueryLimit();
}
CollisionStorerBase::CollisionParameter CollisionAssistorBase::GetQueryParameter() const {
    return m_Collision ? m_Collision->GetParameter() : CollisionStorerBase::CollisionParameter{0, 0, 0, {}, {}};
}

void CollisionAssistorBase::HittingEntity(Entity entity) {
    Vector3 place;
    // An entity without a position is dropped. The hit goes straight to Handle, so callbacks that
    // were added to the storer don't run for it.
    if (EntityCommonManager::QueryPosition(entity, place)) Handle({{entity, place, place, {}}}, true);
}
void CollisionAssistorBase::End() {
    // Begin resets neither of these, so whatever stayed here would carry over into the next
    // attack.
    ResetPriorityHit();
    ResetImpactCount();
}
void CollisionAssistorBase::ImpactImpl() {
    if (m_Collision) m_Collision->Collision();
}

void CollisionAssistorBase::Handle(const Hits& hits, bool single) {
    Entities entities;
    for (const HitParameter& hit : hits) entities.push_back(hit.entity);
    // Effects and HandleHitEntity come before NeedSend is asked, so they also run for hits that
    // aren't sent. The screen is told even when the count is used up; just Report stops then. hits
    // must not be empty, as the effects use the first.
    HandleHitEffect(hits);
    HandleHitEntity(entities);
    if (m_Owner && m_Owner->NeedSend()) {
        HandleTriggerUIHit(hits, single);
        if (IsValidImpactCount()) Report(hits, single);
    }
    if (m_Owner) m_Owner->Hitted();
}

void CollisionAssistorBase::PlayImpactEffect(Vector3 position) const {
    const auto pool = EffectPoolManager::DefaultPool();
    if (!pool || m_ImpactEffect.empty()) return;
    // Position and mute are captured by value, and this isn't captured, so the callback needs
    // nothing from an assistor that may be gone by then.
    pool->Borrow(m_ImpactEffect, [position, mute = IsAudioMute()](const Ref<SceneObject>& effect) {
        effect->SetPosition(position);
        if (const auto audio = effect->GetComponent<EffectAudioController>()) audio->Mute(mute);
    });
}
void CollisionAssistorBase::HandleHitEffect(const Hits& hits) {
    PlayImpactEffect(hits.front().fxPosition);
    const auto pool = EffectPoolManager::DefaultPool();
    if (!pool || m_HitEffect.empty()) return;
    pool->Borrows(m_HitEffect, static_cast<int32_t>(hits.size()),
                  [hits, mute = IsAudioMute()](const EffectPool::Copies& effects) {
                      for (size_t i = 0; i < std::min(hits.size(), effects.size()); ++i) {
                          effects[i]->SetPosition(hits[i].fxPosition);
                          if (const auto audio = effects[i]->GetComponent<EffectAudioController>()) audio->Mute(mute);
                      }
                  });
}
void CollisionAssistorBase::HandleHitEntity(const Entities& entities) {
    if (m_Owner) m_Owner->HandleHitEntity(entities);
}

void CollisionAssistorBase::HandleTriggerUIHit(const Hits& hits, bool single) const {
    const HitSourceMode source = HitSource();
    if (source == HitSourceMode::None) return;
    std::vector<Vector3> all, fish;
    for (const HitParameter& hit : hits) {
        all.push_back(hit.fxPosition);
        if (EntityCommonManager::HasTag<FishTag>(hit.entity)) fish.push_back(hit.fxPosition);
    }
    if (single) {
        EventDispatcher::TriggerEvent(Events::UIEvent::HitSingleElement, source, all.front());
        if (!fish.empty()) EventDispatcher::TriggerEvent(Events::UIEvent::HitSingleFish, source, fish.front());
        return;
    }
    EventDispatcher::TriggerEvent(Events::UIEvent::HitMultiElements, source, all);
    if (!fish.empty()) EventDispatcher::TriggerEvent(Events::UIEvent::HitMultiFishes, source, fish);
}

void CollisionAssistorBase::Report(const Hits& hits, bool single) {
    // At least 1, even when validLimit is 0. Take a CommonCollisionAssistor with maxValid 10,
    // validLimit 5, onceValid 1 and a count of 8: min(10 - 8, 5) lets 2 hits through, the count
    // becomes 10, and nothing more is reported until End.
    const auto most = static_cast<size_t>(std::max(1, ResidualImpactCount()));
    Entities valid;
    for (const HitParameter& hit : hits)
        if (valid.size() < most && EntityCommonManager::IsSatisfyEntity(hit.entity, m_SendDesc))
            valid.push_back(hit.entity);
    // Hits that don't satisfy m_SendDesc cost nothing.
    if (valid.empty()) return;
    if (single)
        SendSingleHit(valid.front());
    else
        SendMultiHit(valid);
    CostImpactCount(static_cast<int32_t>(valid.size()));
}
void CollisionAssistorBase::SendMultiHit(const Entities& entities) {
    Ids ids;
    if (m_Owner && EntityCommonManager::QueryValidUniqueID(entities, ids)) m_Owner->SendHit(ids);
}

// --- Those that count

void CommonCollisionAssistor::OnDestroy() {
    // The timer goes first, since its callback points to this object. exchange leaves 0, so a
    // later call doesn't remove the same id again.
    TimerManager::RemoveTimer(std::exchange(m_TimerID, 0));
    CollisionAssistorBase::OnDestroy();
}
void CommonCollisionAssistor::Begin() {
    // A Begin during a running attack replaces its timer instead of adding a second. It doesn't
    // reset the count, so without an End between them both share one maxValid.
    TimerManager::RemoveTimer(std::exchange(m_TimerID, 0));
    if (!m_Collision) return;
    // Bound by position: the names must follow the order of the fields in ImpactParameter.
    const auto& [onceMode, onceValid, maxValid, validLimit, hitLimit, count, interval] = m_Parameter;
    if (count < 2)
        ImpactImpl();
    else
        m_TimerID = TimerManager::AddTimer(0, {this, &CommonCollisionAssistor::ImpactImpl}, interval, count - 1);
}
void CommonCollisionAssistor::End() {
    // A timer left running would go on looking after the attack and spend the count that is reset
    // next.
    TimerManager::RemoveTimer(std::exchange(m_TimerID, 0));
    CollisionAssistorBase::End();
}

void TinyCollisionAssistor::Awake() {
    CommonCollisionAssistor::Awake();
    // m_Period is handed over once, here; a later change of the field doesn't reach the regulator.
    m_Regulator.SetPeriodPerSecond(m_Period);
}
void TinyCollisionAssistor::Update() {
    if (m_Enable && m_Regulator.IsReady()) ImpactImpl();
}
void TinyCollisionAssistor::End() {
    // Begin of this class sets just this flag and starts no timer, so clearing it is what stops
    // the looks.
    m_Enable = false;
    CommonCollisionAssistor::End();
}

// --- Those that report together

void CacheCollisionAssistor::OnDestroy() {
    // What is cached must go out before the base class takes this assistor off its owner.
    SendCaches();
    CollisionAssistorBase::OnDestroy();
}
void CacheCollisionAssistor::End() {
    // Sent before Clear, which empties the cache and, by resetting m_Sended, opens the next attack
    // for reports.
    SendCaches();
    Clear();
    CollisionAssistorBase::End();
}
void CacheCollisionAssistor::Clear() {
    m_Sended = false;
    m_CurrentCount = 0;
    m_Caches.clear();
}

void CacheCollisionAssistor::SendMultiHit(const Entities& entities) {
    Ids ids;
    EntityCommonManager::QueryValidUniqueID(entities, ids);
    for (const int32_t id : ids) {
        if (id < 1 || std::ranges::count(m_Caches, id)) continue;
        m_Caches.push_back(id);
        AddCacheHit(id);
        // Counts targets, not hits: with onceValid 3 and maxValid 10 the count goes 3, 6, 9, 12,
        // and the fourth new target sends the cache. Ids left in this list are dropped, and
        // IsValidImpactCount keeps later hits out until Clear.
        m_CurrentCount += m_Parameter.onceValid;
        if (m_CurrentCount >= m_Parameter.maxValid) return SendCaches();
    }
}
void CacheCollisionAssistor::SendCaches() {
    if (m_Sended || m_Caches.empty()) return;
    // The flag is set and the cache taken out before the owner is called. If the owner then ends
    // the attack, End comes back here and finds nothing to send twice.
    m_Sended = true;
    const Ids caches = std::exchange(m_Caches, {});
    Ids ids;
    // Average repeats the whole list until it holds at least maxValid ids: 3 targets and maxValid
    // 10 give 12, four of each. The loop ends because the cache isn't empty here. Otherwise each
    // id stands onceValid times in a row, as a, a, b, b for 2; max keeps a negative number from
    // becoming a huge size.
    if (m_Parameter.onceMode == OnceMode::Average)
        while (static_cast<int32_t>(ids.size()) < m_Parameter.maxValid)
            ids.insert(ids.end(), caches.begin(), caches.end());
    else
        for (const int32_t id : caches)
            ids.insert(ids.end(), static_cast<size_t>(std::max(0, m_Parameter.onceValid)), id);
    SendCacheHit(caches, ids);
}
void CacheCollisionAssistor::SendCacheHit(const Ids&, const Ids& uniqueIDs) {
    if (m_Owner) m_Owner->SendHit(uniqueIDs);
}

// --- Those that fit into a sum

int32_t ExpectCollisionAssistor::CalculateExpect(int32_t expect) const {
    // A share of expect, raised to minProb where it is smaller, unless minProb reaches expect
    // itself. With probability 0.5 and minProb 20, 100 gives 50, 30 gives 20 instead of 15, and 15
    // gives 15.
    if (m_Expect.minProb >= expect) return expect;
    return std::max(m_Expect.minProb, Engine::Truncate<int32_t>(static_cast<float>(expect) * m_Expect.probability));
}

void ExpectCollisionAssistor::SendSingleHit(Entity entity) {
    UniqueIDComponent id;
    FishComponent fish;
    // A lone target may be worth the whole of expect, as CalculateExpect isn't asked. One that is
    // worth more isn't reported.
    if (m_Owner && m_Expect.expect > 0 && EntityCommonManager::QueryComponent(entity, id, fish) && id.identify > 0
        && fish.value <= m_Expect.expect)
        m_Owner->SendHit({id.identify}, {fish.value});
}
void ExpectCollisionAssistor::SendMultiHit(const Entities& entities) {
    struct Element {
        int32_t uniqueID, expect;
    };
    std::vector<Element> elements;
    for (const Entity entity : entities) {
        UniqueIDComponent id;
        FishComponent fish;
        if (EntityCommonManager::QueryComponent(entity, id, fish) && id.identify > 0)
            elements.push_back({id.identify, fish.value});
    }
    // The small values fill what the great ones leave. The sort is stable, so equal values keep
    // the order of the hits.
    std::ranges::stable_sort(elements, std::greater(), &Element::expect);
    Ids ids, expects;
    // Starts afresh at each call, so it bounds the sum of one report, not of the whole attack.
    int32_t rest = m_Expect.expect;
    for (const auto& [id, value] : elements) {
        if (rest < 1) break;
        // The limit shrinks with the rest, and smaller values are still tried after one that is
        // too great. With expect 100, probability 0.5, minProb 20 and the values 60, 50, 30, 20,
        // the limit 50 skips 60 and takes 50, then 25 skips 30 and takes 20. In
        // AssignCollisionAssistor the limit is the rest itself, which takes 60 and 30.
        if (value > CalculateExpect(rest)) continue;
        ids.push_back(id);
        expects.push_back(value);
        rest -= value;
    }
    if (m_Owner && !ids.empty()) m_Owner->SendHit(ids, expects);
}

// --- Whom they look for

void SpecialCollisionAssistor::InitStorer(CommonCollisionStorer& storer) {
    // Decides what the storer looks for; m_SendDesc still decides which of these hits are
    // reported. A later SetQueryDesc replaces it.
    storer.SetQueryDesc(Engine::Any<SpecialTargetTag>().None<MoveOutsideTag, DieTag, RemoveTag>());
}
void BossCollisionAssistor::InitStorer(CommonCollisionStorer& storer) {
    storer.SetQueryDesc(Engine::All<BossTargetTag, FishComponent>().None<DieTag, RemoveTag>());
}
void BiteCollisionAssistor::InitStorer(CommonCollisionStorer& storer) {
    // Both components are required because SendSingleHit and SendMultiHit drop an entity that
    // lacks either.
    storer.SetQueryDesc(Engine::All<BiteTargetTag, UniqueIDComponent, FishComponent>()
                            .None<ChaseBiteTag, DevourBiteTag, DieTag, RemoveTag>());
}

}  // namespace Varnok
