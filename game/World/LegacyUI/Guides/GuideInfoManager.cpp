/*
 * Keeps the steps of all guides by id, shows them on request and remembers in a text file which
 * ones are finished. Triggers send delayed events; Show or ForceGuide picks the step,
 * GuideInfo::Show fetches its template through the object cache, and the GuideElement on it takes
 * over. That element reports progress back and asks for the next step by another event, until
 * clearing the cache ends the guide. The state is static, so Initialize has to run before the
 * events can have an effect, and Exit resets it.
 */
#include "game/World/LegacyUI/Guides/GuideInfoManager.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Text/JsonParsers.h"
#include "game/Basics/Utilities/NodeUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/Guides/GuideElement.h"

namespace Varnok {

using namespace Events;
using Engine::SceneObject;

ENGINE_REGISTER(GuideTrigger, Engine::Component);
ENGINE_REGISTER(GuideContinueTrigger, Engine::Component);

namespace {

constexpr const char* Table = "Tutorial";

// Finds an enum value by its name, ignoring case and outer spaces: " button " gives Button. Any
// other text gives the fallback, which also determines the enum type.
template <class E>
E Choice(const Engine::Json& row, std::string_view key, E otherwise) {
    const auto text = JsonExtension::Get<std::string>(row, key);
    for (const auto& choice : EnumNamesOf(otherwise).Entries())
        if (Engine::EqualsIgnoringCase(choice.Name, Engine::Trim(text))) return static_cast<E>(choice.Value);
    return otherwise;
}

GuideInfo ReadGuide(int32_t id, const Engine::Json& row) {
    GuideInfo info;
    // Fills the fields listed in the record of GuideInfo. The three enums aren't among them and
    // are read by name below.
    JsonExtension::ReadRow(id, row, GuideInfo::Fields(), &info);
    info.clickType = Choice(row, "clickType", GuideClickType::Fullscreen);
    info.showType = Choice(row, "showType", GuideShowType::None);
    info.maskType = Choice(row, "maskType", GuideMaskType::None);
    return info;
}

}  // namespace

void GuideInfo::Show(bool force) const {
    if (prefab.empty()) return GuideInfoManager::CurrentGuideEnded();
    // The step is copied because the template may arrive later, when the table entry could be
    // gone.
    GuideObjectCacheManager::Guide(prefab, [info = *this, force](SceneObject& object) {
        if (const auto element = object.GetComponent<GuideElement>()) return element->Initialize(info, force);
        GuideObjectCacheManager::Clear();
    });
}

void GuideInfoManager::Initialize() {
    // Makes a second Initialize possible: without it the listeners would be added again and the
    // ids would already be taken.
    Exit();
    if (const JsonTableRef table = JsonAddressParser::GetSync(Table)) {
        table->ForEach([](int32_t id, const Engine::Json& row) {
            // Caught for each row, so that one bad row costs only its own step.
            try {
                if (id < 1 || !ms_Elements.Add(id, ReadGuide(id, row)))
                    LogManager::FormatError("GuideInfoManager repeat to add the guideID( {0} ) or null data!", id);
            } catch (const std::exception& e) {
                LogManager::FormatError("GuideInfoManager add the guideID( {0} ) exception: {1}", id, e.what());
            }
        });
        JsonAddressParser::Remove(Table);
    } else {
        LogManager::Error("GuideInfoManager can't find the json file: Tutorial.json");
    }
    // Needs the filled table, since Finish drops ids that it doesn't find there.
    Load();
    EventDispatcher::AddEventListener(GuideEvent::ShowGuide, &GuideInfoManager::ShowGuide);
    EventDispatcher::AddEventListener(GuideEvent::ForceGuide, &GuideInfoManager::ForceGuide);
    EventDispatcher::AddEventListener(GuideEvent::ContinueGuide, &GuideInfoManager::ContinueGuide);
}

void GuideInfoManager::Exit() {
    EventDispatcher::RemoveEventListener(GuideEvent::ShowGuide, &GuideInfoManager::ShowGuide);
    EventDispatcher::RemoveEventListener(GuideEvent::ForceGuide, &GuideInfoManager::ForceGuide);
    EventDispatcher::RemoveEventListener(GuideEvent::ContinueGuide, &GuideInfoManager::ContinueGuide);
    // Set before Clear, so that shutting down doesn't send GuideEnded.
    ms_Ended = true;
    GuideObjectCacheManager::Clear();
    ms_CurrentID = 0;
    ms_Elements.clear();
    ms_Unfinished.clear();
    ms_Guided.clear();
    ms_Guiding.clear();
}

// --- Showing

void GuideInfoManager::Begin() {
    // A chain 1, 2, 3 sends GuideBegin once, at step 1; the later steps find ms_Ended already
    // false.
    if (!std::exchange(ms_Ended, false)) return;
    EventDispatcher::TriggerEvent(GuideEvent::GuideBegin);
    LogManager::FormatInfo("GuideInfoManager trigger guide begin( {0} )", ms_CurrentID);
}

void GuideInfoManager::CurrentGuideEnded() {
    if (!std::exchange(ms_Ended, true)) {
        EventDispatcher::TriggerEvent(GuideEvent::GuideEnded);
        LogManager::FormatInfo("GuideInfoManager trigger guide ended( {0} )", ms_CurrentID);
    }
    // Reset even if no guide was running, so that the same step can be shown again.
    ms_CurrentID = 0;
}

void GuideInfoManager::Show(int32_t guideID, bool continuing) {
    // A step that is current and an id that the table lacks both end up as null and get the same
    // log line.
    const GuideInfo* info = guideID == ms_CurrentID ? nullptr : ms_Elements.Find(guideID);
    if (!info)
        return LogManager::FormatInfo("GuideInfoManager repeat show guide: id={0} current={1} continue={2}", guideID,
                                      ms_CurrentID, continuing);
    // A chain is continued from a step that is already finished, so continuing has to skip this
    // check.
    if (!continuing && ms_Guided.contains(guideID))
        return LogManager::FormatDebug("GuideInfoManager have been to guide: id={0} continue={1}", guideID, continuing);
    Begin();
    // Noted before info->Show: with a cached template the step is set up within that call, and a
    // last step saves this list there.
    ms_Guiding.push_back(guideID);
    ms_CurrentID = guideID;
    info->Show(false);
}

void GuideInfoManager::ForceGuide(int32_t guideID) {
    // Leaves ms_CurrentID and ms_Guiding alone and doesn't ask ms_Guided, so a forced step can be
    // repeated.
    const GuideInfo* info = ms_Elements.Find(guideID);
    if (!info) return;
    Begin();
    info->Show(true);
}

void GuideInfoManager::ContinueGuide(int32_t affiliationID) {
    if (!IsGuided() && affiliationID == First) return Show(First, true);
    // Takes the entry out, so a second request for the chain does nothing. If step 20 of chain 7
    // is finished and 21 isn't, the entry is 20: that step shows once more and then leads to 21.
    const auto step = ms_Unfinished.extract(affiliationID);
    if (step) Show(step.mapped(), true);
}

// --- What is finished

std::string GuideInfoManager::GetCacheGuideFilename() {
    return SystemConfig::CacheFolder() + GetGuideFilename();
}

void GuideInfoManager::Load() {
    const std::string path = GetCacheGuideFilename();
    if (!FileUtils::FileExists(path)) return;
    const std::string text = FileUtils::LoadFileText(path);
    std::vector<int32_t> guides;
    // Lines that hold no number are passed over.
    for (const auto line : Engine::Split(text, "\n"))
        if (const auto id = Engine::Parse<int32_t>(Engine::Trim(line))) guides.push_back(*id);
    Finish(guides);
    FindUnfinishedGuides();
}

void GuideInfoManager::Save() {
    std::string text;
    // The file is written anew with the whole set; the ids 1 and 2 give two lines.
    for (const int32_t id : ms_Guided) text += Engine::ToText(id) + "\n";
    FileUtils::SaveText(GetCacheGuideFilename(), text);
}

void GuideInfoManager::Finish(const std::vector<int32_t>& guides) {
    // Keeps ms_Guided a subset of ms_Elements. FindUnfinishedGuides relies on that when it
    // dereferences what Find returns.
    for (const int32_t id : guides)
        if (ExistGuide(id)) ms_Guided.Add(id);
}

void GuideInfoManager::FindUnfinishedGuides() {
    ms_Unfinished.clear();
    for (const int32_t id : ms_Guided) {
        const GuideInfo& info = *ms_Elements.Find(id);
        // One entry for each chain: if several steps qualify, the one met last wins.
        if (info.isContinue && info.nextID > 0 && !ms_Guided.contains(info.nextID))
            ms_Unfinished[info.affiliationID] = id;
    }
}

void GuideInfoManager::SaveGuideStep(int32_t guideID) {
    SynchronizationGuides({guideID});
}

void GuideInfoManager::SaveGuideExit() {
    // Empties the list as well, so the next chain doesn't save these steps again.
    SynchronizationGuides(std::exchange(ms_Guiding, {}));
}

void GuideInfoManager::SynchronizationGuides(const std::vector<int32_t>& guides) {
    if (guides.empty()) return;
    Finish(guides);
    Save();
}

void GuideInfoManager::ForceSynchronizationGuides(const std::vector<int32_t>& guides, bool save) {
    // Replaces the progress instead of adding to it, so the steps to continue from have to be
    // worked out again.
    ms_Guided.clear();
    Finish(guides);
    FindUnfinishedGuides();
    if (save) Save();
}

// --- The objects of the steps

void GuideObjectCacheManager::Guide(const std::string& name, const std::function<void(SceneObject&)>& ready) {
    // The lookup leaves an empty entry while the template loads. If loading fails, Clear therefore
    // finds the cache filled and does end the guide. An object that was destroyed elsewhere no
    // longer locks and is created anew.
    if (const auto known = ms_Cache[name].Lock()) return ready(*known);
    AddressManager::InstantiateAsync(
        name + SystemConfig::TEMPLATE_EXTENSION, [name, ready](const Engine::Ref<SceneObject>& object) {
            if (!object) {
                LogManager::Error("GuideObjectCacheManager prefab( " + name + " ) loaded is not GameObject!");
                return Clear();  // or everybody would wait for this step for ever
            }
            GameObjectExtension::TrimCloneNameSuffix(*object);
            ms_Cache[name] = object;
            ready(*object);
        });
}

void GuideObjectCacheManager::Clear() {
    // With nothing cached this returns without reporting an end.
    if (ms_Cache.empty()) return;
    // The cache is emptied before the objects go, so a call of Clear during their destruction
    // finds nothing to do.
    for (const auto& [name, object] : std::exchange(ms_Cache, {}))
        if (const auto shown = object.Lock()) shown->Destroy();
    GuideInfoManager::CurrentGuideEnded();
}

// --- What begins them

void GuideTrigger::Start() {
    // A delay of 0 switches the trigger off; it doesn't mean at once.
    if (m_GuideID > 0 && m_DelayFrame > 0)
        EventDispatcher::SendDelayEvent(m_Force ? GuideEvent::ForceGuide : GuideEvent::ShowGuide, m_DelayFrame,
                                        m_GuideID);
}
void GuideContinueTrigger::Start() {
    if (m_Affiliation > 0 && m_DelayFrame > 0)
        EventDispatcher::SendDelayEvent(GuideEvent::ContinueGuide, m_DelayFrame, m_Affiliation);
}

}  // namespace Varnok
