#pragma once

#include "engine/UI/TextInput.h"
#include "game/Account/State/LoginState.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Asks for name and identity number, which the law wants from every player. It goes once they are confirmed.
inline constexpr AI::Event<> Authenticated{"SHI_MING_REN_ZENG"};
class AuthenticateUIForm final : public UIFormBase, public AuthenticateUIFormState {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> Confirm();

    Bound<Engine::TextInput> m_identityName{this, "m_identityName"};
    Bound<Engine::TextInput> m_identityNumber{this, "m_identityNumber"};
    Bound<Button> m_AutheConfirm{this, "m_AutheConfirm"};
};

}  // namespace VK_UI
