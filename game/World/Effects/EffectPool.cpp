/*
 * Lends out copies of effect templates and takes them back for later use. EffectPool finds an
 * EffectTemplate by number or by path; that one loads its source, keeps idle copies in m_List and
 * lent ones in m_Occupied. A request goes to Borrow, waits in m_Await while there is no source,
 * and ends with the copy being set up and activated. Revert leads the other way, and CanReturn on
 * the copy lets it through once per loan. Initialize has to come first, since a template ignores
 * borrowers until then.
 */
#include "game/World/Effects/EffectPool.h"

#include "engine/Audio/AudioSource.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

using Engine::Ref;

constexpr const char *mc_Borrow = "OnBorrow", *mc_Revert = "OnRevert";

void Activate(const EffectTemplate::Copy& copy) {
    copy->SetActive(true);
    copy->BroadcastMessage(mc_Borrow);
}

// Tells the copy that it goes back. False when it has been told already.
bool TakeLeave(const EffectTemplate::Copy& copy) {
    if (!copy) return false;
    // The flag drops with the first call, so a second return, even from inside an OnRevert
    // handler, ends here and the copy can't get into m_List twice. A copy without an
    // EffectIdentify has no flag and passes.
    if (const auto identify = copy->GetComponent<EffectIdentify>())
        if (!std::exchange(identify->CanReturn, false)) return false;
    copy->BroadcastMessage(mc_Revert);
    // A handler may have destroyed the copy, so the reference is checked again.
    return static_cast<bool>(copy);
}

}  // namespace

ENGINE_REGISTER(EffectIdentify, Engine::Component);
ENGINE_REGISTER(EffectPool, Engine::Component);

void EffectIdentify::OnDestroy() {
    CanReturn = false;
    // A copy destroyed from outside has to leave the lists of its template. If the template is
    // gone already, there is nothing to do.
    if (const auto home = Home.Lock()) home->Forget(&Object());
}

// --- One effect

EffectTemplate::EffectTemplate(Engine::SceneObject& pool, const EffectPoolElement& element, std::string name)
    : m_ID(element.id),
      m_Base(std::max(element.cacheBase, 0)),
      m_Mode(element.cacheMode),
      m_Name(std::move(name)),
      m_Mount(Engine::SceneObject::Create(m_Name, &pool)) {}

void EffectTemplate::Initialize() {
    m_Init = true;
    // The other modes load nothing yet: their source comes with the first borrower or, for ByLoad,
    // with ManualLoad.
    if (m_Mode == EffectCacheMode::Forever || m_Mode == EffectCacheMode::ByClear) Load(m_Base);
}

void EffectTemplate::Exit() {
    // Cleared first, so that a load still under way finds it false in Loaded and drops its result.
    // Borrowers who are still waiting are never called.
    m_Init = false;
    m_Await.clear();
    UnloadCache();
    m_Obj = nullptr;
    if (m_Mount) m_Mount->Destroy();
}

// Forever keeps everything, ByClear loses its copies but keeps the source, ByLoad and Never lose
// both and load again for the next borrower. Lent copies are destroyed along with the idle ones.
void EffectTemplate::Clear() {
    if (m_Mode != EffectCacheMode::Forever) UnloadCache();
    if (m_Mode == EffectCacheMode::ByLoad || m_Mode == EffectCacheMode::Never) m_Obj = nullptr;
}

void EffectTemplate::ManualLoad(int32_t count) {
    if (m_Mode == EffectCacheMode::ByLoad) Load(count - static_cast<int32_t>(m_List.size() + m_Occupied.size()));
}
void EffectTemplate::ManualUnload() {
    if (m_Mode == EffectCacheMode::ByLoad) Clear();
}

void EffectTemplate::Load(int32_t count) {
    if (m_Obj) return;
    // Requests during one load don't add up, the largest counts: 3 and then 5 make 5 copies. Only
    // one load runs at a time.
    m_Cache = std::max(m_Cache, count);
    if (std::exchange(m_Loading, true)) return;
    // The callback holds a reference to the template, which therefore lives until the load is
    // over, even if the pool has let go of it.
    AddressManager::LoadAssetAsync<Engine::Template>(
        m_Name + SystemConfig::TEMPLATE_EXTENSION,
        [self = Ref(this)](const Ref<Engine::Template>& source, const auto&) { self->Loaded(source); });
}

void EffectTemplate::Loaded(const Ref<Engine::Template>& source) {
    m_Loading = false;
    if (!m_Init) return;
    // After a failure the next borrower tries again, for those who wait, too.
    if (!source || source->Roots().empty())
        return LogManager::Error("EffectPool load effect( " + std::to_string(m_ID) + " -> " + m_Name
                                 + SystemConfig::TEMPLATE_EXTENSION + " ) failure!");
    m_Obj = source;
    // The idle copies are made before the waiting borrowers are served, who then take from them:
    // with 2 cached and 3 wanted, only one more is made.
    for (int32_t count = std::exchange(m_Cache, 0); count > 0; --count) m_List.push_back(Instantiate());
    for (const auto& lend : std::exchange(m_Await, {})) lend();
}

EffectTemplate::Copy EffectTemplate::Instantiate() {
    // Its components awake now, so that borrowers can set them up.
    Copy copy = Engine::Clone(*m_Obj->Roots().front(), m_Mount.Get());
    copy->SetPosition({});
    copy->SetAngles({});
    copy->SetName(m_Name);
    const auto identify = copy->GetOrAddComponent<EffectIdentify>();
    identify->id = m_ID;
    identify->Home = this;
    // A copy at rest can't be returned; Lend sets this when it goes out.
    identify->CanReturn = false;
    copy->SetActive(false);
    return copy;
}

void EffectTemplate::Borrow(int32_t count, std::function<void(const Copies&)> func) {
    if (count < 1 || !m_Init) return;
    if (m_Obj) return Lend(count, func);
    // Calls Borrow again once Loaded has set m_Obj, and then gets to Lend. It is queued before the
    // load starts, so that even a load that ends at once finds it.
    m_Await.push_back([this, count, func = std::move(func)] { Borrow(count, func); });
    Load(0);
}

// Gives exactly as many copies as asked for: with two usable idle ones and a count of 5, three are
// made anew. The idle copy that came back last goes out first.
void EffectTemplate::Lend(int32_t count, const std::function<void(const Copies&)>& func) {
    Copies lent;
    // Somebody may have activated an idle copy: it is left to him.
    for (size_t i = m_List.size(); i-- > 0 && std::ssize(lent) < count;) {
        if (m_List[i] && m_List[i]->IsActiveSelf()) continue;
        if (m_List[i]) lent.push_back(m_List[i]);
        // The loop runs from the back, so erasing doesn't shift the entries still to be visited.
        // Empty entries are dropped on the way.
        m_List.erase(m_List.begin() + static_cast<ptrdiff_t>(i));
    }
    while (std::ssize(lent) < count) lent.push_back(Instantiate());
    // The flag and the entry in m_Occupied have to be set before func runs, because the borrower
    // may give a copy back from inside it.
    for (const Copy& copy : lent) copy->GetComponent<EffectIdentify>()->CanReturn = true;
    m_Occupied.insert(m_Occupied.end(), lent.begin(), lent.end());
    func(lent);
}

void EffectTemplate::Revert(const Copy& copy) {
    const auto last = std::find(m_Occupied.rbegin(), m_Occupied.rend(), copy);
    // A reverse iterator's base() points one element further on, so it takes the next one's base()
    // to erase the element that was found.
    if (last != m_Occupied.rend()) m_Occupied.erase(std::next(last).base());
    if (!m_Init) return copy->Destroy();
    // Has to be inactive before it joins m_List, since Lend passes over active copies.
    copy->SetActive(false);
    copy->SetParent(m_Mount.Get());
    m_List.push_back(copy);
}

void EffectTemplate::RevertAll() {
    // Works on a copy of the list, because Revert erases from m_Occupied during the loop.
    const Copies lent = m_Occupied;
    for (auto copy = lent.rbegin(); copy != lent.rend(); ++copy)
        if (TakeLeave(*copy)) Revert(*copy);
}

void EffectTemplate::Forget(const Copy& copy) {
    std::erase(m_Occupied, copy);
    std::erase(m_List, copy);
}

void EffectTemplate::UnloadCache() {
    for (Copies* copies : {&m_Occupied, &m_List})
        for (const Copy& copy : std::exchange(*copies, {}))
            if (copy) copy->Destroy();
}

// --- The pool

void EffectPool::Initialize() {
    if (m_Delay) {
        StartRoutine(DelayInstall());
        return;
    }
    FillTemplates();
    for (const auto& [id, found] : m_Templates) found->Initialize();
    m_Elements.clear();
}

// Spreads the start over time, one template per frame, so ten of them take ten frames. Until its
// turn a template drops requests to borrow.
Engine::Routine EffectPool::DelayInstall() {
    FillTemplates();
    m_Elements.clear();
    for (const int32_t id : m_Templates.Keys()) {
        co_yield Engine::Wait::Frame();
        FindTemplate(id)->Initialize();
    }
}

void EffectPool::FillTemplates() {
    // The elements are used up by the first run, so a second Initialize without new ones keeps the
    // templates it has.
    if (m_Elements.empty()) return;
    m_Templates.clear();
    m_Indexes.clear();
    for (const EffectPoolElement& element : m_Elements) {
        std::string name;
        if (element.id <= 0 || !CheckEffectName(element.prefab, name)) continue;
        // Number and path must both be new, since each of them has to lead to one template. The
        // first element wins.
        if (m_Templates.contains(element.id) || m_Indexes.contains(name)) {
            LogManager::FormatError("EffectPool {0} has two effects {1} or {2}", m_PoolName, element.id, name);
            continue;
        }
        m_Templates[element.id] = Engine::Make<Template>(Object(), element, name);
        m_Indexes[name] = element.id;
    }
}

void EffectPool::Exit() {
    m_Elements.clear();
    // Stopped before the templates go, because DelayInstall looks them up again after each frame
    // and uses them without a check.
    StopAllRoutines();
    for (const auto& [id, found] : std::exchange(m_Templates, {})) found->Exit();
}

void EffectPool::Clear() {
    for (const auto& [id, found] : m_Templates) found->Clear();
}

bool EffectPool::CheckEffectName(const std::string& name, std::string& result) {
    result = FileUtils::GetFilePathWithoutExtension(name);
    return !result.empty();
}

Ref<EffectPool::Template> EffectPool::FindTemplate(int32_t identify) const {
    const auto* found = m_Templates.Find(identify);
    return found ? *found : Ref<Template>();
}
// The path is cut in the same way as in FillTemplates, so a name with its extension finds the same
// template. A path whose number has no template any more gives an empty result.
Ref<EffectPool::Template> EffectPool::FindTemplate(const std::string& name) const {
    std::string key;
    if (!CheckEffectName(name, key)) return {};
    const auto found = m_Indexes.find(key);
    return found == m_Indexes.end() ? Ref<Template>() : FindTemplate(found->second);
}

void EffectPool::ReportMissing(const std::string& name) const {
    LogManager::Error("Effect " + name + " isn't in pool( " + m_PoolName + " )");
}

void EffectPool::LoadEffect(LoadParameter parameter) {
    if (const auto found = FindTemplate(parameter.identify)) found->ManualLoad(parameter.count);
}
void EffectPool::LoadEffects(const std::vector<LoadParameter>& parameters) {
    for (const LoadParameter& parameter : parameters) LoadEffect(parameter);
}
void EffectPool::UnloadEffect(int32_t identify) {
    if (const auto found = FindTemplate(identify)) found->ManualUnload();
}
void EffectPool::UnloadEffects(const std::vector<int32_t>& identifies) {
    for (const int32_t identify : identifies) UnloadEffect(identify);
}

// The copy is activated last, so it starts with what preActivated has set up. A sound given here
// replaces a clip chosen by preActivated.
void EffectPool::Hand(const Copy& copy, const PreActivated& preActivated, const Sound& sound) {
    if (!copy) return;
    if (preActivated) preActivated(copy);
    if (const auto source = sound ? copy->GetComponent<Engine::AudioSource>() : Ref<Engine::AudioSource>())
        source->Player.SetClip(*sound);
    Activate(copy);
}

void EffectPool::Lend(int32_t identify, const PreActivated& preActivated, const Sound& sound) {
    if (identify <= 0) return;
    const auto found = FindTemplate(identify);
    if (!found) return ReportMissing(std::to_string(identify));
    // This may run at once or only after a load, so the arguments are captured by value.
    found->Borrow(1, [=](const Copies& copies) { Hand(copies.front(), preActivated, sound); });
}

void EffectPool::Lend(const std::string& name, const PreActivated& preActivated, const Sound& sound) {
    if (name.empty()) return ReportMissing("null name");
    if (const auto found = FindTemplate(name))
        return found->Borrow(1, [=](const Copies& copies) { Hand(copies.front(), preActivated, sound); });
    // A name the pool doesn't know is no error here: a single object is made for it, outside the
    // templates. It is switched off at first so that Hand can set it up before it starts.
    AddressManager::InstantiateAsync(name + SystemConfig::TEMPLATE_EXTENSION, [=](const Copy& made) {
        if (made) made->SetActive(false);
        Hand(made, preActivated, sound);
    });
}

void EffectPool::Borrows(int32_t identify, int32_t count, const AllPreActivated& preActivated) {
    // A count below 1 is let through with any number, so that LendAll can log it. A number of 0 or
    // less with a valid count is dropped silently.
    if (identify > 0 || count < 1) LendAll(FindTemplate(identify), std::to_string(identify), count, preActivated);
}
void EffectPool::Borrows(const std::string& name, int32_t count, const AllPreActivated& preActivated) {
    if (name.empty()) return ReportMissing("null name");
    LendAll(FindTemplate(name), name, count, preActivated);
}

void EffectPool::LendAll(const Ref<Template>& found, const std::string& name, int32_t count,
                         const AllPreActivated& preActivated) {
    if (count < 1)
        return LogManager::Error("Borrows count of effect " + name + " is less than 1 in pool( " + m_PoolName + " )");
    if (!found) return ReportMissing(name);
    found->Borrow(count, [preActivated](const Copies& copies) {
        // Gets all the copies in one call, before the first of them is activated.
        if (preActivated) preActivated(copies);
        for (const Copy& copy : copies) Activate(copy);
    });
}

void EffectPool::Revert(const Copy& copy) {
    if (!TakeLeave(copy)) return;
    const auto identify = copy->GetComponent<EffectIdentify>();
    const auto home = identify ? identify->Home.Lock() : Ref<Template>();
    // Goes back only if its home is still the template under that number. A copy without a home,
    // or from a template that has been replaced since, is destroyed.
    if (home && home == FindTemplate(identify->id))
        home->Revert(copy);
    else
        copy->Destroy();
}

void EffectPool::RevertAll() {
    for (const auto& [id, found] : m_Templates) found->RevertAll();
}

}  // namespace Varnok
