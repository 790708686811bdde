#include "engine/Assets/Assets.h"

#include <deque>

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
        s_queue.pop_front();
        request->Run();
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

Ref<SceneObject> Place(const Ref<Template>& source, SceneObject* parent) {
    if (!source || source->Roots().empty()) return {};
    const Ref<SceneObject> object = Clone(*source->Roots().front(), parent);
    object->AddComponent<TemplateInstance>()->Source = source;
    return object;
}

// The objects of a scene file, or none.
std::function<void()> SceneBuilder(const std::string& name) {
    const auto built = s_sceneBuilders.find(name);
    if (built != s_sceneBuilders.end())
        return [name, build = built->second] {
            Scenes::ReplaceWithEmpty(name);
            build();
        };
    const Ref<Template> source = AssetLoader<Template>::Load("Scenes/" + name + std::string(Assets::TemplateExtension));
    if (!source) return nullptr;
    return [name, source] { Scenes::Replace(name, [&] { return source->Instantiate(); }); };
}

}  // namespace

void Detail::AssetRequestBase::Run() {
    if (Status != AssetStatus::None) return;
    try {
        Status = Load() ? AssetStatus::Succeeded : AssetStatus::Failed;
        if (Status == AssetStatus::Failed) Error = "there is no " + Address;
    } catch (const std::exception& error) {
        Status = AssetStatus::Failed;
        Error = Address + ": " + error.what();
        Log::Error(Error);
    }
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
    if (Ref<Template> loaded = Templates()[address].Lock()) return loaded;
    Ref<Template> made;
    if (const auto text = Content::Read(address)) {
        try {
            made = Template::Read(Xml::Parse(*text), address);
        } catch (const ParseError& error) {
            Log::Error(address + ": " + error.what());
        }
    }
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
    const bool free = parent.Get() == nullptr;
    const AssetHandle<Template> handle = Load<Template>(std::move(address));
    const Task<Ref<Template>> load = handle.Wait();
    const Ref<Template> source = co_await load;
    if (!free && !parent) co_return Ref<SceneObject>();
    const Ref<SceneObject> object = Place(source, parent.Get());
    if (object) object->DrawnFrom = Time::FrameCount() + 1;
    const Task<> next = Tasks::Delay(0);
    co_await next;
    co_return object ? object : Ref<SceneObject>();
}

Ref<SceneObject> Assets::InstantiateNow(const std::string& address, SceneObject* parent) {
    return Place(LoadNow<Template>(address).Result(), parent);
}

bool Assets::IsInstance(const SceneObject& object) {
    return static_cast<bool>(object.GetComponent<TemplateInstance>());
}

void Assets::ReleaseInstance(SceneObject& object) {
    if (object.IsAlive() && IsInstance(object)) object.Destroy();
}

void Assets::ReleaseChildren(SceneObject& parent) {
    const std::vector<Ref<SceneObject>> children(parent.Children().begin(), parent.Children().end());
    for (const auto& child : children) ReleaseInstance(*child);
}

void Assets::AddTemplateMaker(std::function<Ref<Template>(const std::string&)> maker) {
    s_templateMakers.push_back(std::move(maker));
}

Task<> SceneLoading::Run(std::string name, std::shared_ptr<State> state) {
    // The caller gets its handle first.
    const Task<> next = Tasks::Delay(0);
    co_await next;
    const std::function<void()> build = SceneBuilder(name);
    state->Progress = 0.9f;
    const Task<> later = Tasks::Delay(0);
    co_await later;
    try {
        if (build)
            build();
        else
            state->Error = "there is no scene " + name;
    } catch (const std::exception& error) {
        state->Error = "scene " + name + ": " + error.what();
    }
    if (!state->Error.empty()) Log::Error(state->Error);
    state->Progress = 1;
    state->Ended.Settle(state->Error.empty());
}

SceneLoading Assets::LoadScene(std::string name) {
    SceneLoading loading;
    loading.m_state = std::make_shared<SceneLoading::State>();
    SceneLoading::Run(std::move(name), loading.m_state);
    return loading;
}

bool Assets::LoadSceneNow(const std::string& name) {
    const std::function<void()> build = SceneBuilder(name);
    if (!build) {
        Log::Error("there is no scene " + name);
        return false;
    }
    build();
    return true;
}

void Assets::AddSceneBuilder(std::string name, std::function<void()> build) {
    s_sceneBuilders[std::move(name)] = std::move(build);
}

}  // namespace Engine
