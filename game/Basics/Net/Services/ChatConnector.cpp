/*
 * Turns a question into a line of the conversation, posts the whole conversation as JSON and
 * appends the answer, so that the next question carries what was said before. SendMessage does the
 * common part and then calls the virtual RequestMessage, which is empty in the base and sends the
 * HTTP request in ChatGptTurboConnector. The reply goes to Answered. All of them share m_Datas,
 * whose order is the order of the talk.
 */
#include "game/Basics/Net/Services/ChatConnector.h"

#include "engine/Core/Class.h"
#include "engine/Core/Serial.h"
#include "engine/Core/Time.h"
#include "engine/Files/ProtectedStorage.h"
#include "engine/Net/Http.h"
#include "game/Basics/Net/SimpleHttpSender.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {
constexpr const char* mc_Prompt = "当前为角色的人物设定：";
constexpr const char* mc_Language = " 回答的语言：";
constexpr const char* mc_Question = " 接下来是我的提问：";
constexpr const char* mc_Role = "user";
}  // namespace

ENGINE_REGISTER(ChatBaseConnector, VoiceConnector);
ENGINE_REGISTER(ChatGptConnector, ChatBaseConnector);
ENGINE_REGISTER(ChatGptTurboConnector, ChatBaseConnector);

void ChatBaseConnector::SendMessage(const std::string& message, TextAnswer callback) {
    if (message.empty() || !callback) return LogManager::Error("Chat send message parameter is invalid!");
    // Trims before the question is added, so with a limit of 10 a request holds at most 10 older
    // lines, the question and the system's opening line, 12 in all.
    CheckHistory();
    m_Datas.push_back({mc_Role, mc_Prompt + m_Prompt + mc_Language + m_Language + mc_Question + message});
    RequestMessage(std::move(callback));
}

void ChatBaseConnector::CheckHistory() {
    // The opening line is kept and not counted: with 13 lines after it and a limit of 10, the
    // surplus is 3 and elements 1 to 3 go. A negative limit counts as 0 and leaves nothing but
    // that line.
    const bool opened = !m_Datas.empty() && m_Datas.front().role == "system";
    const auto first = m_Datas.begin() + (opened ? 1 : 0);
    const auto surplus = std::distance(first, m_Datas.end()) - std::max(m_HistoryLimit, 0);
    if (surplus > 0) m_Datas.erase(first, first + surplus);
}

void ChatGptTurboConnector::RequestMessage(TextAnswer callback) {
    Engine::JsonObject body;
    body.Add("temperature", 0.7);
    body.Add("model", m_GptModel);
    body.Add("messages", Engine::ToJson(m_Datas));
    Engine::HttpRequest request{.Method = "POST", .Url = m_SendURL, .Body = Engine::Json(std::move(body)).Dump()};
    request.Headers = {{"Content-Type", "application/json"},
                       {"Authorization", "Bearer " + Engine::ProtectedStorage::Current().Get(ApiKey)}};
    // If the connector is gone when the reply comes, the reply is dropped and the callback isn't
    // called. The start time is taken here, as the lambda is made, so the logged time covers the
    // whole exchange.
    request.OnFinished = [self = Engine::Ref(this), callback = std::move(callback),
                          start = Engine::Time::Real()](const Engine::HttpCall& call) {
        if (!self) return;
        self->Answered(call, callback);
        LogManager::FormatDebug("ChatGptTurbo elapsed time: {0}", Engine::Time::Real() - start);
    };
    Engine::Http::Send(std::move(request));
}

// The callback runs only for status 200 with a text in the first choice. Otherwise it isn't
// called, and the question stays in m_Datas without an answer.
void ChatGptTurboConnector::Answered(const Engine::HttpCall& call, const TextAnswer& callback) {
    // Despite its name, this text is also the JSON that is parsed below when the status is 200.
    const std::string text = SimpleHttpSender::FailureText(call);
    if (call.Response().Status != 200) return LogManager::FormatError("ChatGptTurbo back error: {0}", text);
    LogManager::FormatInfo("ChatGptTurbo received text: {0}", text);
    try {
        const Engine::Json reply = Engine::Json::Parse(text);
        const Engine::Json* choices = reply.Find("choices");
        if (!choices || !choices->IsArray() || choices->Elements().empty()) return;
        const Engine::Json* message = choices->Elements().front().Find("message");
        const Engine::Json* content = message ? message->Find("content") : nullptr;
        const auto answer = content ? content->As<std::string>() : std::nullopt;
        if (!answer) return;
        // Stored before the callback runs, so a callback that asks the next question at once finds
        // this answer in the history.
        m_Datas.push_back({"assistant", *answer});
        callback(*answer);
    } catch (const Engine::ParseError& e) {
        LogManager::FormatError("ChatGptTurbo can't read the answer: {0}", e.what());
    }
}

}  // namespace Varnok
