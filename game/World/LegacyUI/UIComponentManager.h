#pragma once

#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/Text.h"

namespace Varnok {

// Reads and sets what is on a node. A node or a part of it that isn't there is no error: nothing happens, and the
// answer is empty.
class UIComponentManager {
    template <class T>
    using Ref = Engine::Ref<T>;
    using Node = const Ref<Engine::SceneObject>&;
    using Sprite = Ref<const Engine::Picture>;

public:
    static void ButtonAddClickListener(Node node, Engine::Delegate<void()> callback);
    static void ButtonAddIntClickListener(Node node, std::function<void(int32_t)> callback, int32_t argument);
    static void ButtonRemoveClickListener(Node node, const Engine::Delegate<void()>& callback);
    static void ButtonRemoveAllClickListeners(Node node);  // those of the template stay
    static void ButtonInvokeClick(Node node);
    // Switched off, a button doesn't feel clicks at all.
    static void ButtonSetEnable(Node node, bool on);
    static void ButtonEnabled(Node node) { ButtonSetEnable(node, true); }
    static void ButtonDisabled(Node node) { ButtonSetEnable(node, false); }
    static void ButtonSetInteractable(Node node, bool on);

    static std::string TextGetContent(Node node);
    static void TextSetContent(Node node, std::string_view text);
    static void TextSetColor(Node node, Engine::Colour colour);

    static Sprite ImageGetResource(Node node);
    static void ImageSetResource(Node node, Sprite sprite);
    // Shows in place of the other one until it is taken away.
    static void ImageSetTemporaryResource(Node node, Sprite sprite);
    static void ImageNullTemporaryResource(Node node);
    static void ImageSetFillMethod(Node node, Engine::FillMethod method);
    static void ImageSetFillAmount(Node node, float amount);
    static void ImageSetColor(Node node, Engine::Colour colour);

    static Engine::Rect TextureGetUVRect(Node node);
    static void TextureSetUVRect(Node node, const Engine::Rect& part);
    static void TextureSetResource(Node node, Sprite texture);
    static void TextureSetColor(Node node, Engine::Colour colour);

    static float SliderGetValue(Node node);
    static void SliderSetValue(Node node, float value);
    static void SliderSetMinValue(Node node, float value);
    static void SliderSetMaxValue(Node node, float value);
    static void ScrollRectEnabled(Node node);
    static void ScrollRectDisabled(Node node);
};

}  // namespace Varnok
