/*
 * Keeps a registry of battle objects by unique id, with a second index from entity to link. The
 * three Register calls check their input and meet in Register, which makes the Element, indexes it
 * and applies a state that was asked for too early. Lookups go through GetElement and GetLink,
 * which also drop entries whose object has gone, so the maps need no notice of a destroyed object.
 * State changes come by direct call or through the events that Initialize listens to, and end in
 * the element's own state machine.
 */
#include "game/World/Entities/ElementCommonManager.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/States/InstanceStateMachine.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/GameObjectLinkEntity.h"
#include "game/World/Entities/IdentifyStorer.h"

namespace Varnok {

using Engine::Entity, Engine::Ref;
using Manager = ElementCommonManager;
using Element = Manager::Element;

namespace {

// A change of state that came before its element.
struct StateElement {
    std::string state;
    // Own copies, as the element may be registered long after the call that gave them.
    std::vector<Engine::Value> args;
};

std::unordered_map<int32_t, Ref<Element>> s_elements;
// Holds the same elements as s_elements, but only links, and one for each entity.
std::unordered_map<Entity, Ref<Element>> s_links;
// An entry waits here until Register takes it out.
std::unordered_map<int32_t, StateElement> s_states;

std::string LinkName(int32_t entityIndex, const Manager::ObjectRef& obj) {
    return "Link_" + std::to_string(entityIndex) + "_" + obj->Name();
}

// The same way as an element is named.
std::string NameOf(Entity entity, const Manager::ObjectRef& obj) {
    // Entity 7 alone gives "7", a scene object Box gives "Box", and both together give
    // "Link_7_Box".
    if (!obj) return std::to_string(entity.Index);
    return entity.IsNull() ? obj->Name() : LinkName(entity.Index, obj);
}

// Fits the event, which carries no arguments; a default argument is not part of a function's type,
// so ChangeElementState can't be the listener itself.
void OnChange(int32_t uniqueID, const std::string& stateName) {
    Manager::ChangeElementState(uniqueID, stateName);
}

}  // namespace

// The form follows from which of the two is given, and is fixed from then on. The index is stored
// apart from the entity, because detaching clears the entity while the name still needs the index.
Element::Element(int32_t uniqueID, Entity entity, Manager::ObjectRef obj)
    : m_UniqueID(uniqueID),
      m_EntityIndex(entity.IsNull() ? -1 : entity.Index),
      m_Mode(!obj              ? InstanceMode::Entity
             : entity.IsNull() ? InstanceMode::GameObject
                               : InstanceMode::Link),
      m_Entity(entity),
      m_Obj(std::move(obj)),
      m_Machine(Engine::Make<InstanceStateMachine<Element*>>(this)) {
    // From here on only m_Obj may be used, since obj has been moved from.
    if (IsLink()) {
        m_Link = m_Obj->GetOrAddComponent<GameObjectLinkEntity>();
        m_Link->AttachEntity(entity);
    }
    // The storer is looked up but not added, so m_Data can stay empty; the data methods below
    // check for that.
    if (m_Obj) m_Data = m_Obj->GetComponent<IdentifyStorer>();
    if (m_Data) m_Data->Initialize(uniqueID);
}
// Defined here, where the types that the header only declares are complete.
Element::~Element() = default;

std::string Element::Name() const {
    // Asks for the mode and not for the entity, so a detached link keeps its name.
    return IsLink() ? LinkName(m_EntityIndex, m_Obj) : NameOf(m_Entity, m_Obj);
}

bool Element::IsGone() const {
    // A link is judged by its scene object alone, so it can outlast its entity.
    return IsEntity() ? !EntityCommonManager::ExistEntity(m_Entity) : !m_Obj;
}

void Element::ChangeState(const std::string& stateName, ArgumentList args) {
    m_Machine->ChangeState(stateName, args);
}
void Element::RevertState() {
    m_Machine->RevertState();
}
bool Element::IsCurrentState(const std::string& stateName) const {
    return m_Machine->IsCurrentState(stateName);
}

void Element::DataSignature(int32_t tag, int32_t verifyID) {
    if (m_Data) m_Data->Signature(tag, m_UniqueID, verifyID);
}
int32_t Element::GetDataVerifyID() const {
    // Without a storer the answer is -1, and what DataVerifyID was given is not kept.
    return m_Data ? m_Data->VerifyID() : -1;
}
void Element::DataVerifyID(int32_t verifyID) {
    if (m_Data) m_Data->SetVerifyID(verifyID);
}

void Manager::Initialize() {
    EventDispatcher::AddEventListener(Events::StateEvent::ChangeElementState, OnChange);
    EventDispatcher::AddEventListener(Events::StateEvent::RevertElementState, RevertElementState);
}

void Manager::Exit() {
    // The listeners go before the maps are cleared, so a late event can't leave a state waiting.
    EventDispatcher::RemoveEventListener(Events::StateEvent::ChangeElementState, OnChange);
    EventDispatcher::RemoveEventListener(Events::StateEvent::RevertElementState, RevertElementState);
    Clear();
}

void Manager::Clear() {
    s_states.clear();
    s_links.clear();
    // The loop runs over a map already taken out of s_elements, so nothing that happens during it
    // can disturb the iteration or find an old element.
    for (const auto& [id, element] : std::exchange(s_elements, {}))
        if (element->m_Obj) element->m_Obj->Destroy();
}

Ref<Element> Manager::RegisterGameObject(int32_t uniqueID, const ObjectRef& obj, bool autoRelease) {
    if (obj) return Register(uniqueID, {}, obj, autoRelease, "gameObject");
    LogManager::Error("ElementCommonManager register gameObject is null!");
    return {};
}

Ref<Element> Manager::RegisterEntity(int32_t uniqueID, Entity entity, bool autoRelease) {
    // With no scene object to pass on, autoRelease has nothing to destroy here.
    if (!entity.IsNull()) return Register(uniqueID, entity, {}, autoRelease, "entity");
    LogManager::Error("ElementCommonManager register entity is null!");
    return {};
}

Ref<Element> Manager::RegisterLink(int32_t uniqueID, Entity entity, const ObjectRef& obj, bool autoRelease) {
    if (!entity.IsNull() && obj) return Register(uniqueID, entity, obj, autoRelease, "link");
    LogManager::Error("ElementCommonManager register entity or gameObject is null!");
    return {};
}

Ref<Element> Manager::Register(int32_t uniqueID, Entity entity, const ObjectRef& obj, bool autoRelease,
                               const char* kind) {
    // GetElement drops an element whose object has gone, so its id can be taken again without an
    // error.
    if (const Ref<Element> first = GetElement(uniqueID)) {
        LogManager::Error(Engine::Format("ElementCommonManager repeat to register {0} uniqueID: {1}->( {2}-{3} )", kind,
                                         uniqueID, first->Name(), NameOf(entity, obj)));
        if (autoRelease) ReleaseGameObject(obj);
        return first;
    }
    const auto element = Engine::Make<Element>(uniqueID, entity, obj);
    s_elements[uniqueID] = element;
    // The first link of an entity stays the one that GetLink finds. GetLink has cleared a dead
    // entry by now, so a new link can take its place.
    if (element->IsLink() && !GetLink(entity)) s_links[entity] = element;
    // Comes after the element is in the map, so that a state can find it by id while it is
    // entered. The entry is taken out first, and its node keeps the name and arguments alive
    // during the call.
    if (const auto waiting = s_states.extract(uniqueID))
        element->ChangeState(waiting.mapped().state, waiting.mapped().args);
    return element;
}

void Manager::UnregisterElement(int32_t uniqueID, bool destroyGameObject, bool removeElement) {
    // This reference keeps the element alive through the erasures below.
    const Ref<Element> element = GetElement(uniqueID);
    if (!element) return;
    const auto link = s_links.find(element->m_Entity);
    // The entry is removed only if it is this element's, as another link may hold the same entity.
    if (link != s_links.end() && link->second == element) s_links.erase(link);
    if (!destroyGameObject) {
        element->m_Entity = {};
        if (element->m_Link) element->m_Link->DetachEntity(uniqueID);
    } else if (element->m_Obj) {
        element->m_Obj->Destroy();
    }
    // An element that is to stay remains only while its object exists; after that, the next
    // GetElement drops it.
    if (!removeElement && !element->IsGone()) return;
    s_elements.erase(uniqueID);
    s_states.erase(uniqueID);
}

void Manager::UnregisterLink(int32_t unregisterID) {
    s_elements.erase(unregisterID);
}

void Manager::ReleaseGameObject(const ObjectRef& obj) {
    if (obj) obj->Destroy();
}

// More than a read: an element that has gone is erased on the way, so an iterator to it must not
// be held across this call.
Ref<Element> Manager::GetElement(int32_t uniqueID) {
    const auto found = s_elements.find(uniqueID);
    if (found == s_elements.end()) return {};
    const Ref<Element> element = found->second;
    if (!element->IsGone()) return element;
    s_elements.erase(found);
    return {};
}

Ref<GameObjectLinkEntity> Manager::GetLink(Entity entity) {
    const auto found = s_links.find(entity);
    if (found == s_links.end()) return {};
    // An entry whose link component has gone is dropped, and the entity then counts as having no
    // link.
    if (found->second->m_Link) return found->second->m_Link;
    s_links.erase(found);
    return {};
}

Manager::ObjectRef Manager::GetLinkObj(Entity entity) {
    const auto link = GetLink(entity);
    return link ? &link->Object() : nullptr;
}

bool Manager::ChangeElementState(int32_t uniqueID, const std::string& stateName, ArgumentList args) {
    if (const Ref<Element> element = GetElement(uniqueID)) {
        element->ChangeState(stateName, args);
        return true;
    }
    // A later request replaces the one that waits: after "A" and then "B", only "B" is entered,
    // with its own arguments.
    s_states[uniqueID] = {stateName, std::vector<Engine::Value>(args.begin(), args.end())};
    return false;
}

void Manager::RevertElementState(int32_t uniqueID) {
    // Without an element nothing happens, and a state that still waits for this id stays.
    if (const Ref<Element> element = GetElement(uniqueID)) element->RevertState();
}

bool Manager::IsCurrentState(int32_t uniqueID, const std::string& stateName) {
    const Ref<Element> element = GetElement(uniqueID);
    // A state that only waits for its element does not count as current.
    return element && element->IsCurrentState(stateName);
}

void Manager::DataSignature(int32_t uniqueID, int32_t tag, int32_t verifyID) {
    // An unknown id is logged below, while an element without a storer ignores the call silently.
    if (const Ref<Element> element = GetElement(uniqueID)) return element->DataSignature(tag, verifyID);
    LogManager::FormatError("ElementCommonManager signature a nonexistent element data: {0}", uniqueID);
}

void Manager::TriggerLinkAnim(Entity entity, const std::string& triggerName) {
    const auto link = GetLink(entity);
    if (link && !triggerName.empty()) link->TriggerAnim(triggerName);
}
void Manager::TriggerLinkAnim(Entity entity, AnimStateID animID) {
    if (const auto link = GetLink(entity)) link->TriggerAnim(animID);
}
void Manager::TriggerLinkReset(Entity entity) {
    if (const auto link = GetLink(entity)) link->TriggerReset();
}
void Manager::SyncLinkShaking(Entity entity) {
    if (const auto link = GetLink(entity)) link->Shaking();
}
void Manager::SyncLinkImpacting(Entity entity, Engine::Vector3 targetPos) {
    if (const auto link = GetLink(entity)) link->Impacting(targetPos);
}

// The short forms in the header pass null for each part that they don't set.
void Manager::SyncLink(Entity entity, const V3* position, const Q* rotation, const V3* scale) {
    if (const auto link = GetLink(entity)) link->Sync(position, rotation, scale);
}

bool Manager::Query(Entity entity, V3* position, Q* rotation, V3* scale) {
    if (const auto link = GetLink(entity)) {
        link->Query(position, rotation, scale);
        return true;
    }
    // Without a link the caller's starting values are overwritten too, so only the return value
    // tells a real zero from a missing link.
    if (position) *position = {};
    if (rotation) *rotation = {};
    if (scale) *scale = {};
    return false;
}

}  // namespace Varnok
