/*
 * Shows the parameter index of the current PlayerController and steps through its parameters by
 * button. The text is read afresh on waking, on entering and after each step, so it follows the
 * controller and not a copy kept here.
 */
#include "engine/Platform/Platform.h"
#include "game/World/LegacyUI/UIElement.h"
#include "game/World/Units/PlayerController.h"

namespace Varnok {

// For test scenes: quits the game, and lets a PlayerController shoot in another way.
class UIOrcaRoot final : public UIElement {
    enum Node { Quit = 1, Next = 2, Current = 3 };

public:
    void Awake() override {
        UIElement::Awake();
        AddButtonCallback(Quit, [] { Engine::Platform::Quit(); });
        AddButtonCallback(Next, {this, &UIOrcaRoot::ChooseNext});
        InitUI();
    }
    void UIEnter() override { InitUI(); }

private:
    std::string NodeFilename() const override { return "UIOrcaRoot"; }
    void InitUI() {
        const auto player = PlayerController::Instance();
        // Without a player the text is emptied.
        SetTextContent(Current, player ? Engine::ToText(player->ParameterIndex()) : "");
    }
    void ChooseNext() {
        const auto player = PlayerController::Instance();
        if (!player) return;
        const int32_t next = player->ParameterIndex() + 1;
        // Wraps around: with 3 parameters, index 2 gives 3, which is not below 3, so it goes back
        // to 0.
        player->ChangeParameter(next < player->ParameterCount() ? next : 0);
        InitUI();
    }
};
ENGINE_REGISTER(UIOrcaRoot, UIElement);

}  // namespace Varnok
