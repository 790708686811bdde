/*
 * Loads assets by address, makes objects from templates and replaces scenes. Requests wait in a
 * queue that is worked off a little in each frame; when one ends it settles, and a coroutine such
 * as Instantiate goes on. Loaded templates are remembered weakly, and the objects made from them
 * hold the strong references. Scenes go through the same three steps whether these are spread out
 * by LoadScene or run at once by LoadSceneNow.
 */
#include "engine/Assets/Assets.h"

#include <deque>

#include "engine/Assets/Arrivals.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"

namespace Engine {
namespace {

// How long loading may hold up a frame. One load always runs.
constexpr double FrameShare = 0.006;

std::deque<std::shared_ptr<Detail::AssetRequestBase>> s_queue;

void RunQueue() {
    const double start = Time::Real();
    // What a finished load asks for waits for the next frame.
    for (size_t left = s_queue.size(); left > 0 && !s_queue.empty(); --left) {
        const auto request = std::move(s_queue.front());
        // Off the queue before it runs, as a load may itself add requests.
        s_queue.pop_front();
        request->Run();
        // Looked at only after a load, so one gets through however long it takes. Of three loads
        // of 4 ms each, the second ends at 8 ms, beyond the 6, and the third waits for the next
        // frame.
        if (Time::Real() - start > FrameShare) break;
    }
}
[[maybe_unused]] const int s_joined = Frame::Join(FramePhase::Input, RunQueue, -100);

// Marks an object as made by address and keeps its template loaded.
class TemplateInstance : public Component {
public:
    Ref<Template> Source;
    void ReleaseReferences() override { Source = nullptr; }
};

std::vector<std::function<Ref<Template>(const std::string&)>> s_templateMakers;
std::map<std::string, std::function<void()>> s_sceneBuilders;

// Templates that somebody holds.
std::unordered_map<std::string, Weak<Template>>& Templates() {
    static std::unordered_map<std::string, Weak<Template>> templates;
    return templates;
}

// Takes only the first root of the template. The result is empty without a template or without
// roots, so callers can pass on a failed load.
Ref<SceneObject> Place(const Ref<Template>& source, SceneObject* parent) {
    if (!source || source->Roots().empty()) return {};
    const Ref<SceneObject> object = Clone(*source->Roots().front(), parent);
    object->AddComponent<TemplateInstance>()->Source = source;
    return object;
}

// The parent of an object on its way.
class Arrival {
public:
    // Lives in the coroutine that waits, so the list holds just those on their way, and leaving
    // the coroutine by any path takes them off.
    explicit Arrival(const Ref<SceneObject>& parent) : m_parent(parent) { s_all.push_back(this); }
    ~Arrival() { std::erase(s_all, this); }
    Arrival(const Arrival&) = delete;
    static bool IsBelow(const SceneObject& node) {
        // The parent may have ended during the wait, hence the first test.
        return std::ranges::any_of(s_all,
                                   [&](const Arrival* one) { return one->m_parent && one->m_parent->IsBelow(node); });
    }

private:
    static inline std::vector<const Arrival*> s_all;
    Ref<SceneObject> m_parent;
};

// A scene on its way, in steps that each take a while. Those that can't be made throw.
class SceneMaking {
public:
    // A builder of that name goes before a template: Read and Prepare then do nothing, and Show
    // calls it.
    explicit SceneMaking(std::string name) : m_name(std::move(name)) {
        const auto built = s_sceneBuilders.find(m_name);
        if (built != s_sceneBuilders.end()) m_build = built->second;
    }
    void Read() {
        if (m_build) return;
        m_source = AssetLoader<Template>::Load("Scenes/" + m_name + std::string(Assets::TemplateExtension));
        if (!m_source) throw std::runtime_error("there is no scene " + m_name);
    }
    void Prepare() {
        if (m_source) m_roots = m_source->Instantiate();
    }
    void Show() {
        // The roots are moved out, so Show works once. A builder runs after the replacement, or
        // its objects would belong to the old scene.
        Scenes::Replace(m_name, [&] { return std::move(m_roots); });
        if (m_build) m_build();
    }

private:
    std::string m_name;
    std::function<void()> m_build;
    Ref<Template> m_source;
    std::vector<Ref<SceneObject>> m_roots;
};

}  // namespace

void Detail::AssetRequestBase::Run() {
    // A request that has its result keeps it, and Ended isn't settled twice.
    if (Status != AssetStatus::None) return;
    try {
        // A missing asset only gets its Error set; one that throws is logged too.
        Status = Load() ? AssetStatus::Succeeded : AssetStatus::Failed;
        if (Status == AssetStatus::Failed) Error = "there is no " + Address;
    } catch (const std::exception& error) {
        Status = AssetStatus::Failed;
        Error = Address + ": " + error.what();
        Log::Error(Error);
    }
    // Comes last and after failures as well, so whoever waits goes on and finds Status and Error
    // filled in.
    Ended.Settle();
}

void Detail::Enqueue(std::shared_ptr<AssetRequestBase> request) {
    s_queue.push_back(std::move(request));
}

Ref<TextAsset> TextAsset::Load(const std::string& address) {
    auto text = Content::Read(address);
    if (!text) return {};
    Ref<TextAsset> asset = Make<TextAsset>();
    asset->Text = std::move(*text);
    return asset;
}

Ref<Template> AssetLoader<Template>::Load(const std::string& address) {
    // For a new address the brackets leave an empty entry, which the end of the method fills or
    // erases.
    if (Ref<Template> loaded = Templates()[address].Lock()) return loaded;
    Ref<Template> made;
    if (const auto text = Content::Read(address)) {
        try {
            made = Template::Read(Xml::Parse(*text), address);
        } catch (const ParseError& error) {
            Log::Error(address + ": " + error.what());
        }
    }
    // Makers are asked in the order they were added, and only when there was no text or it
    // couldn't be parsed.
    for (const auto& maker : s_templateMakers) {
        if (made) break;
        made = maker(address);
    }
    if (made)
        Templates()[address] = made;
    else
        Templates().erase(address);
    return made;
}

Task<Ref<SceneObject>> Assets::Instantiate(std::string address, Ref<SceneObject> parent) {
    // Remembered now, because a parent that ends during the wait looks the same afterwards as none
    // at all. Without this the object would turn up at the top of the scene.
    const bool free = parent.Get() == nullptr;
    const Arrival arrival(parent);
    const AssetHandle<Template> handle = Load<Template>(std::move(address));
    const Task<Ref<Template>> load = handle.Wait();
    const Ref<Template> source = co_await load;
    if (!free && !parent) co_return Ref<SceneObject>();
    const Ref<SceneObject> object = Place(source, parent.Get());
    // Made in frame 10, the object is drawn from 11 on. The wait below lets the caller go on after
    // a pause, not in the midst of the making.
    if (object) object->DrawnFrom = Time::FrameCount() + 1;
    const Task<> next = Tasks::Delay(0);
    co_await next;
    // The object may have ended during the pause; then the caller gets an empty reference.
    co_return object ? object : Ref<SceneObject>();
}

bool AwaitsTemplates(const SceneObject& node) {
    return Arrival::IsBelow(node);
}

Ref<SceneObject> Assets::InstantiateNow(const std::string& address, SceneObject* parent) {
    return Place(LoadNow<Template>(address).Result(), parent);
}

bool Assets::IsInstance(const SceneObject& object) {
    return static_cast<bool>(object.GetComponent<TemplateInstance>());
}

void Assets::ReleaseInstance(SceneObject& object) {
    // Objects that weren't made from a template by address are left alone.
    if (object.IsAlive() && IsInstance(object)) object.Destroy();
}

void Assets::ReleaseChildren(SceneObject& parent) {
    // A copy, since destroying a child may change the list that is being walked.
    const std::vector<Ref<SceneObject>> children(parent.Children().begin(), parent.Children().end());
    for (const auto& child : children) ReleaseInstance(*child);
}

void Assets::AddTemplateMaker(std::function<Ref<Template>(const std::string&)> maker) {
    s_templateMakers.push_back(std::move(maker));
}

// Name and state are taken by value, because the coroutine outlives the call that starts it.
FreeTask<> SceneLoading::Run(std::string name, std::shared_ptr<State> state) {
    // The caller gets its handle first.
    SceneMaking making(name);
    // Each step with the progress that holds once it is done. When Prepare throws, Progress stays
    // at the 0.5 of Read, and Show never runs, so the old scene remains.
    constexpr std::pair<void (SceneMaking::*)(), float> steps[] = {
        {&SceneMaking::Read, 0.5f}, {&SceneMaking::Prepare, 0.9f}, {&SceneMaking::Show, 1.0f}};
    for (const auto& [step, reached] : steps) {
        const Task<> next = Tasks::Delay(0);
        co_await next;
        try {
            (making.*step)();
        } catch (const std::exception& error) {
            state->Error = "scene " + name + ": " + error.what();
            break;
        }
        state->Progress = reached;
    }
    if (!state->Error.empty()) Log::Error(state->Error);
    // Settles after failures too, with false, so nobody waits forever.
    state->Ended.Settle(state->Error.empty());
}

SceneLoading Assets::LoadScene(std::string name) {
    SceneLoading loading;
    loading.m_state = std::make_shared<SceneLoading::State>();
    // Handle and coroutine share the state, so the caller may drop the handle while loading goes
    // on.
    SceneLoading::Run(std::move(name), loading.m_state);
    return loading;
}

bool Assets::LoadSceneNow(const std::string& name) {
    // No pauses between the steps; a failure is logged and becomes false.
    try {
        SceneMaking making(name);
        making.Read();
        making.Prepare();
        making.Show();
        return true;
    } catch (const std::exception& error) {
        Log::Error("scene " + name + ": " + error.what());
        return false;
    }
}

void Assets::AddSceneBuilder(std::string name, std::function<void()> build) {
    // A later builder of the same name takes the place of the former.
    s_sceneBuilders[std::move(name)] = std::move(build);
}

}  // namespace Engine
