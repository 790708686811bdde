#pragma once
// In reserve: for templates that take pictures, sounds and fonts from updates.

#include "engine/Assets/Assets.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {
class AudioClip;
class Font;
class Material;
class Picture;
}  // namespace Engine

namespace Varnok {

// Holds what was loaded for an object for as long as the object lives.
template <class T>
class AddressAutoBinder : public Engine::Component {
public:
    // From here on the handle belongs to the object. Without an object it stays with the caller.
    static void Binding(const Engine::Ref<Engine::SceneObject>& target, const Engine::AssetHandle<T>& handle) {
        if (target) target->template GetOrAddComponent<AddressAutoBinder>()->Add(handle);
    }
    void Add(const Engine::AssetHandle<T>& handle) { m_Handles.push_back(handle); }

    void OnDestroy() override {
        for (auto& handle : m_Handles) handle.Release();
        m_Handles.clear();
    }
    bool IsSingle() const override { return true; }

private:
    std::vector<Engine::AssetHandle<T>> m_Handles;
};

using AddressAudioClipBinder = AddressAutoBinder<Engine::AudioClip>;
using AddressFontBinder = AddressAutoBinder<Engine::Font>;
using AddressGameObjectBinder = AddressAutoBinder<Engine::Template>;
using AddressMaterialBinder = AddressAutoBinder<Engine::Material>;
using AddressSpriteBinder = AddressAutoBinder<Engine::Picture>;
using AddressTextureBinder = AddressAutoBinder<Engine::Picture>;
using AddressTextAssetBinder = AddressAutoBinder<Engine::TextAsset>;

}  // namespace Varnok
