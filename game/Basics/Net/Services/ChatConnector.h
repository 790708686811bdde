#pragma once
// In reserve: for figures who talk by a chat service.

#include "game/Basics/Net/Services/VoiceConnector.h"

namespace Engine {
class HttpCall;
}

namespace Varnok {

// One line of a conversation. The role is system, user or assistant.
struct ChatSendData {
    std::string role, content;
    ENGINE_RECORD(ChatSendData, role, content)
};

// Lets a character answer questions: each is asked with the character's persona around it, and with what was said
// before. This one only keeps the questions.
class ChatBaseConnector : public VoiceConnector {
public:
    using VoiceConnector::SendMessage;
    void SendMessage(const std::string& message, TextAnswer callback) override;

    const std::vector<ChatSendData>& History() const { return m_Datas; }

    // Stored settings.
    int32_t m_HistoryLimit = 10;  // the opening line of the system not counted
    std::string m_Prompt;         // the persona
    std::string m_Language = "中文";
    ENGINE_RECORD_OF(ChatBaseConnector, VoiceConnector, m_HistoryLimit, m_Prompt, m_Language)

protected:
    virtual void RequestMessage(TextAnswer) {}
    // Drops the oldest lines beyond the limit.
    void CheckHistory();

    std::vector<ChatSendData> m_Datas;
};

class ChatGptConnector : public ChatBaseConnector {};

// Asks a service for chat completions. Its address, m_SendURL, ends with /v1/chat/completions.
class ChatGptTurboConnector : public ChatBaseConnector {
public:
    void Start() override { m_Datas.push_back({"system", m_AISetting}); }
    void OnDestroy() override { m_Datas.clear(); }

    // Where the protected storage keeps the key of the service.
    static constexpr const char* ApiKey = "ChatApiKey";

    // Stored settings.
    std::string m_AISetting;  // opens the conversation
    std::string m_GptModel = "gpt-3.5-turbo";
    ENGINE_RECORD_OF(ChatGptTurboConnector, ChatBaseConnector, m_AISetting, m_GptModel)

protected:
    void RequestMessage(TextAnswer callback) override;

private:
    void Answered(const Engine::HttpCall& call, const TextAnswer& callback);
};

}  // namespace Varnok
