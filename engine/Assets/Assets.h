#pragma once

#include "engine/Assets/Content.h"
#include "engine/Core/Delegate.h"
#include "engine/Core/Task.h"
#include "engine/Scene/Template.h"

// Loading by address. Main thread only; what other threads need, such as tables, they read through Content.
namespace Engine {

// How a class of assets is loaded: specialise it with
//     static Ref<T> Load(const std::string& address);
// which shares what is loaded already and answers none, or throws, for what can't be loaded.
template <class T>
struct AssetLoader {
    static Ref<T> Load(const std::string& address) { return T::Load(address); }
};

ENGINE_ENUM(AssetStatus, int32_t, None, Succeeded, Failed)

namespace Detail {

class AssetRequestBase {
public:
    explicit AssetRequestBase(std::string address) : Address(std::move(address)) {}
    virtual ~AssetRequestBase() = default;
    void Run();  // once; later calls do nothing

    std::string Address;
    AssetStatus Status = AssetStatus::None;
    std::string Error;
    Completion<> Ended;

protected:
    virtual bool Load() = 0;
};

template <class T>
class AssetRequest : public AssetRequestBase {
public:
    using AssetRequestBase::AssetRequestBase;
    Ref<T> Result;

protected:
    bool Load() override {
        Result = AssetLoader<T>::Load(Address);
        return static_cast<bool>(Result);
    }
};

void Enqueue(std::shared_ptr<AssetRequestBase> request);

}  // namespace Detail

// A load, and the hold on its result. It belongs to the caller, who releases it, also when the load failed; copies
// refer to the same load. An asset goes when nobody holds it any more.
template <class T>
class AssetHandle {
public:
    AssetHandle() = default;

    bool IsValid() const { return m_request != nullptr; }
    bool IsDone() const { return m_request && m_request->Status != AssetStatus::None; }
    AssetStatus Status() const { return m_request ? m_request->Status : AssetStatus::None; }
    bool HasFailed() const { return Status() == AssetStatus::Failed; }
    float Progress() const { return IsDone() ? 1.0f : 0.0f; }
    std::string Error() const { return m_request ? m_request->Error : std::string(); }
    Ref<T> Result() const { return m_request ? m_request->Result : Ref<T>(); }

    // None when the load fails.
    Task<Ref<T>> Wait() const { return Await(m_request); }
    // Loads within the call.
    Ref<T> WaitNow() const {
        if (m_request) m_request->Run();
        return Result();
    }
    // Called once the load has ended; never within this call.
    void OnCompleted(Delegate<void(const AssetHandle&)> listener) const { Notify(*this, std::move(listener)); }
    void Release() { m_request.reset(); }

private:
    friend class Assets;
    explicit AssetHandle(std::shared_ptr<Detail::AssetRequest<T>> request) : m_request(std::move(request)) {}
    static Task<Ref<T>> Await(std::shared_ptr<Detail::AssetRequest<T>> request) {
        if (!request) co_return Ref<T>();
        const Task<> ended = request->Ended.Wait();
        co_await ended;
        co_return request->Result;
    }
    static FreeTask<> Notify(AssetHandle handle, Delegate<void(const AssetHandle&)> listener) {
        if (handle.IsDone()) {
            const Task<> next = Tasks::Delay(0);
            co_await next;
        } else {
            const Task<Ref<T>> wait = handle.Wait();
            co_await wait;
        }
        listener(handle);
    }
    std::shared_ptr<Detail::AssetRequest<T>> m_request;
};

// The text of a file.
class TextAsset : public Counted {
public:
    static Ref<TextAsset> Load(const std::string& address);
    std::string Text;
};

template <>
struct AssetLoader<Template> {
    static Ref<Template> Load(const std::string& address);
};

// The load of a scene, while it goes on and afterwards. Copies refer to the same load.
class SceneLoading {
public:
    SceneLoading() = default;  // of nothing

    bool IsValid() const { return m_state != nullptr; }
    bool IsDone() const { return m_state && m_state->Ended.IsSettled(); }
    bool HasFailed() const { return IsDone() && !m_state->Error.empty(); }
    float Progress() const { return m_state ? m_state->Progress : 0; }
    std::string Error() const { return m_state ? m_state->Error : std::string(); }
    Task<bool> Wait() const { return m_state->Ended.Wait(); }  // false when it has failed

private:
    friend class Assets;
    struct State {
        float Progress = 0;
        std::string Error;
        Completion<bool> Ended;
    };
    static FreeTask<> Run(std::string name, std::shared_ptr<State> state);
    std::shared_ptr<State> m_state;
};

class Assets {
public:
    // The extension of template files.
    static constexpr std::string_view TemplateExtension = ".xml";

    // Starts at the next frame. Many loads spread over several frames, so that none takes long.
    template <class T>
    static AssetHandle<T> Load(std::string address) {
        auto request = std::make_shared<Detail::AssetRequest<T>>(std::move(address));
        Detail::Enqueue(request);
        return AssetHandle<T>(std::move(request));
    }
    template <class T>
    static AssetHandle<T> LoadNow(std::string address) {
        auto request = std::make_shared<Detail::AssetRequest<T>>(std::move(address));
        request->Run();
        return AssetHandle<T>(std::move(request));
    }

    // A new object from a template, below a parent or as a root; none when there is no template. The waiting form
    // answers one frame after the object exists, when its Start hooks have run, and nothing is drawn before that.
    static Task<Ref<SceneObject>> Instantiate(std::string address, Ref<SceneObject> parent = {});
    static Ref<SceneObject> InstantiateNow(const std::string& address, SceneObject* parent = nullptr);
    // Destroys an object that was made by address, and nothing else.
    static void ReleaseInstance(SceneObject& object);
    static void ReleaseChildren(SceneObject& parent);
    static bool IsInstance(const SceneObject& object);

    // For templates without a file; the first maker that gives one counts.
    static void AddTemplateMaker(std::function<Ref<Template>(const std::string& address)> maker);

    // Ends the old scene and begins the new one: "Lobby" is the file "Scenes/Lobby.xml", or built by code.
    static SceneLoading LoadScene(std::string name);
    static bool LoadSceneNow(const std::string& name);
    static void AddSceneBuilder(std::string name, std::function<void()> build);
};

}  // namespace Engine
