#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A question before something that can't be taken back:
//
//     const auto asking = QuestionUIForm::Ask(Language("Account_ForgetQuestion"));
//     if (!co_await asking) co_return;
class QuestionUIForm final : public UIFormBase {
public:
    // False when the player says no, or closes it.
    static Task<bool> Ask(std::string question);
    void OnInit(const Value& userdata) override;
    void OnClosing() override { m_answer.Settle(false); }
    bool WaitsItsTurn() const override { return true; }  // an answer may lead to the next question

private:
    Engine::Completion<bool> m_answer;
    Bound<Text> m_Question{this, "m_Question"};
    Bound<Button> m_No{this, "m_No"};
    Bound<Button> m_Yes{this, "m_Yes"};
};

}  // namespace VK_UI
