/*
 * Fills the citadel's panels from ICitadelData::Current and keeps them current through events. On
 * entry the top bar hands the player panel its id and makes a counter for each limited resource
 * that has a group; from then on each counter follows the changes of its own resource. An id has
 * to be given with SignatureID before RefreshUI, because a panel without one ignores refreshes and
 * clicks. Clicks only raise events for tips or for placing a building, and the city's data is read
 * but not changed here.
 */
#include "game/World/LegacyUI/Panels/UICitadel.h"

#include "engine/Scene/Template.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UINumbers.h"
#include "game/World/Units/UnitTables.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject;

namespace {

// An active copy of a template, exactly on its new parent. None without the component that fills it.
template <class T>
Ref<T> AddCopy(const Ref<SceneObject>& original, const Ref<SceneObject>& parent) {
    // The template is dereferenced without a check, so callers must make sure that it is there, as
    // both do.
    const Ref<SceneObject> copy = Engine::Clone(*original, parent.Get());
    copy->SetLocalPosition({0, 0, 0});
    copy->SetLocalScale({1, 1, 1});
    copy->SetActive(true);
    const Ref<T> part = copy->GetComponent<T>();
    if (!part) LogManager::FormatError("UI {0}: lack of components<{1}>!", copy->Name(), Engine::ShortName(typeid(T)));
    return part;
}

}  // namespace

ENGINE_REGISTER(UICitadelTop, UIElement);
ENGINE_REGISTER(UICitadelPlayerPanel, UIElement);
ENGINE_REGISTER(UICitadelResourceElement, UIElement);
ENGINE_REGISTER(UICitadelBuildingElement, UIElement);

// --- The bar at the top

void UICitadelTop::Awake() {
    UIElement::Awake();
    // May be raised any number of times, since CreateResource skips what already has its counter.
    Listen(Events::UIEvent::RefreshGameResPanel, {this, &UICitadelTop::RefreshResources});
}

void UICitadelTop::InitPlayerPanel() {
    const auto panel = FindComponent<UICitadelPlayerPanel>(1);
    const auto self = ICitadelData::Current ? ICitadelData::Current->GetSelf() : std::nullopt;
    if (!panel || !self) return;
    // The id comes first: RefreshUI passes on the stored one, and with -1 the panel would show
    // nothing.
    panel->SignatureID(self->uniqueID);
    panel->RefreshUI();
}

void UICitadelTop::UIEnter() {
    InitPlayerPanel();
    RefreshResources();
    UIShow();
}

void UICitadelTop::RefreshResources() {
    if (m_Parents.empty() || !m_ElementRes || !ICitadelData::Current) return;
    // Only adds counters. Those already there are neither refreshed nor removed, as they listen
    // for changes of number and limit themselves.
    for (const auto& resource : ICitadelData::Current->LimitedResources()) CreateResource(resource.id);
}

void UICitadelTop::CreateResource(int32_t resID) {
    // One counter for each id, however often the list is read.
    if (std::find(m_ResIDs.begin(), m_ResIDs.end(), resID) != m_ResIDs.end()) return;
    const CoreResourceData* row = CoreResDataManager::Instance().GetData(resID);
    const ResGroup* group = row ? FindParent(row->classify) : nullptr;
    if (!group) return;
    // Noted before the copy is made, so a template that lacks its component is logged once for
    // this id and not tried again at each refresh.
    m_ResIDs.push_back(resID);
    if (const auto counter = AddCopy<UICitadelResourceElement>(m_ElementRes, group->node)) {
        counter->SignatureID(resID);
        counter->RefreshUI();
    }
}

const UICitadelTop::ResGroup* UICitadelTop::FindParent(CoreResData::Classify classify) const {
    const auto index = static_cast<size_t>(classify);  // none is beyond the end
    if (index >= m_Parents.size()) return nullptr;
    const ResGroup& group = m_Parents[index];
    // A mismatch is only logged, and the group at that position is used all the same. The order of
    // m_Parents therefore decides where a counter lands, not the classify written in the group.
    if (group.classify != classify)
        LogManager::FormatError("UICitadelTop find res group classify not the same: {0} <> {1}", group.classify,
                                static_cast<int32_t>(classify));
    return &group;
}

// --- The player

void UICitadelPlayerPanel::Awake() {
    UIElement::Awake();
    AddButtonCallback(1, {this, &UICitadelPlayerPanel::HandleNameClick});
    AddButtonCallback(2, {this, &UICitadelPlayerPanel::HandleLevelClick});
    Listen(Events::UIEvent::RefreshPlayerPanel, {this, &UICitadelPlayerPanel::RefreshPlayerPanel});
}

void UICitadelPlayerPanel::RefreshPlayerPanel(int32_t playerID) {
    const auto self = ICitadelData::Current ? ICitadelData::Current->GetSelf() : std::nullopt;
    // Without the first test, an event for -1 would match a panel that has not been given its id
    // yet.
    if (m_PlayerID < 0 || playerID != m_PlayerID || !self) return;
    SetTextContent(3, self->name);
    SetTextContent(4, Engine::ToText(self->level));
    const auto& levels = PlayerDataManager::Instance();
    const PlayerLevelData* limits = levels.GetCommonData();
    float progress = 0;  // nothing is left to reach at the last level
    if (limits && self->level < limits->maxLevel) {
        int32_t lower = 0;
        const int32_t upper = levels.GetUpgradeExp(self->level, lower);
        // The share of the way from lower to upper: with lower 100, upper 300 and exp 150 it is 50
        // / 200 = 0.25. An upper below 1 or equal to lower counts as a full bar, which also avoids
        // a division by zero.
        progress =
            upper < 1 || upper == lower ? 1 : static_cast<float>(self->exp - lower) / static_cast<float>(upper - lower);
    }
    SetImageFillAmount(5, progress);
}

void UICitadelPlayerPanel::HandleNameClick() {
    if (m_PlayerID >= 0) EventDispatcher::TriggerEvent(Events::TipsEvent::PlayerName, m_PlayerID, Object().Position());
}
void UICitadelPlayerPanel::HandleLevelClick() {
    if (m_PlayerID >= 0) EventDispatcher::TriggerEvent(Events::TipsEvent::PlayerLevel, m_PlayerID, Object().Position());
}

// --- A resource

void UICitadelResourceElement::Awake() {
    UIElement::Awake();
    AddButtonCallback(1, {this, &UICitadelResourceElement::HandleClick});
    // Every later use tests m_ResBar, so a node without the bar shows no numbers but does no harm.
    m_ResBar = FindComponent<UINumberScrollBar>(2);
    Listen(Events::DatabaseEvent::ChangeResourceNumber, {this, &UICitadelResourceElement::ChangeResNumber});
    Listen(Events::DatabaseEvent::ChangeResourceLimit, {this, &UICitadelResourceElement::ChangeResLimit});
}

void UICitadelResourceElement::ChangeResNumber(int32_t resID, int32_t number) {
    // The event reaches all counters, and each picks out its own resource by id.
    if (m_ResID > 0 && resID == m_ResID && m_ResBar) m_ResBar->ScrollingNumber(number);
}
void UICitadelResourceElement::ChangeResLimit(int32_t resID, int32_t limit) {
    if (m_ResID > 0 && resID == m_ResID && m_ResBar) m_ResBar->SetLimit(limit);
}

void UICitadelResourceElement::HandleClick() {
    if (m_ResID > 0) EventDispatcher::TriggerEvent(Events::TipsEvent::GameRes, m_ResID, Object().Position());
}

void UICitadelResourceElement::RefreshUI() {
    if (m_ResID < 1 || !m_ResBar) return;
    // The image depends on the id alone, so it is set even while there is no city data.
    m_ResBar->SetImage(CoreResManager::ConvertImageName(m_ResID));
    if (!ICitadelData::Current) return;
    if (const auto resource = ICitadelData::Current->GetResource(m_ResID)) {
        m_ResBar->SetLimit(resource->limit);
        m_ResBar->SetNumber(resource->number);
    }
}

// --- A building

void UICitadelBuildingElement::Awake() {
    UIElement::Awake();
    AddButtonCallback(1, {this, &UICitadelBuildingElement::HandleClick});
}

void UICitadelBuildingElement::HandleClick() {
    // m_Unable is tested here because UnableOn leaves the button itself as it is.
    if (m_BuildingID < 1 || m_Unable) return;
    EventDispatcher::TriggerEvent(Events::UIEvent::InvisibilityOff);
    EventDispatcher::TriggerEvent(Events::BuildingEvent::SelectBuildPosition, m_BuildingID);
}

void UICitadelBuildingElement::UnableOn() {
    // The flag stops HandleClick and node 6 is what the player sees of it. Both have to change
    // together, here and in UnableOff.
    m_Unable = true;
    ShowNode(6);
}
void UICitadelBuildingElement::UnableOff() {
    m_Unable = false;
    HideNode(6);
}

void UICitadelBuildingElement::CreateResource(const ICitadelData::Resource& cost) {
    // Each call adds one more display below m_ParentRes and none is taken away, so call it once
    // for each cost.
    if (!m_ElementRes) return;
    const auto display = AddCopy<UINumberAssistor>(m_ElementRes, m_ParentRes);
    if (!display) return;
    display->SetImage(CoreResManager::ConvertImageName(cost.id));
    display->RefreshNumber(cost.number);
}

void UICitadelBuildingElement::RefreshBuildInfo() {
    // Reads the flag and clears it in one step: the first call sets the texts, later ones return
    // here. A language changed afterwards does not reach these two nodes through this method.
    if (!std::exchange(m_InitOnce, false)) return;
    SetTextContent(7, LanguageDataManager::Word(1001));
    SetTextContent(9, LanguageDataManager::Word(1002));
}

}  // namespace Varnok
