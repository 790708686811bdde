/*
 * Asks a yes-or-no question and gives the answer to a waiting coroutine. Ask and the form share
 * one Asked record: Ask waits on its Answer, and the form settles it through m_answer.
 */
#include "game/Screens/Common/QuestionUIForm.h"

namespace VK_UI {
namespace {

struct Asked {
    std::string Question;
    Engine::Completion<bool> Answer;
};

}  // namespace

ENGINE_REGISTER(QuestionUIForm, UIFormBase);

Engine::Task<bool> QuestionUIForm::Ask(std::string question) {
    const auto asked = std::make_shared<Asked>(Asked{std::move(question), {}});
    const Task<bool> opening = VKUIManager::Open<QuestionUIForm>(UIScene::UIItem, asked);
    const bool opened = co_await opening;
    // A form that didn't open can't settle the answer, so this counts as a no.
    if (!opened) co_return false;
    const Task<bool> waiting = asked->Answer.Wait();
    const bool answer = co_await waiting;
    co_return answer;
}

void QuestionUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto* asked = userdata.TryGet<std::shared_ptr<Asked>>()) {
        m_answer = (*asked)->Answer;
        SetText(m_Question, (*asked)->Question);
    }
    // Closing is enough for a no, because OnClosing settles with false.
    AddClick(m_No, [this] { Close(); });
    AddClick(m_Yes, [this] {
        // Has to come before Close, since OnClosing settles the same answer with false.
        m_answer.Settle(true);
        Close();
    });
}

}  // namespace VK_UI
