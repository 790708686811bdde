#pragma once
// In reserve: for a speech service that reads aloud and writes down.

#include "engine/Core/Json.h"
#include "engine/Core/Task.h"
#include "game/Basics/Net/Services/VoiceConnector.h"

namespace Engine {
class WebSocket;
}

namespace Varnok {

// What the two connectors of the speech service share: the account, the signed address, and one conversation at a time.
// Its address, m_SendURL, begins with wss:// and ends with /v2/tts or /v2/iat.
class IFlytekBaseConnector : public VoiceConnector {
public:
    IFlytekBaseConnector();
    ~IFlytekBaseConnector() override;
    void Awake() override;
    void OnDestroy() override;

    static void LogError(int32_t code);
    // Signed for this moment.
    std::string GetURL() const;

    // Where the protected storage keeps the account.
    static constexpr const char *AppID = "SpeechAppID", *ApiKey = "SpeechApiKey", *ApiSecret = "SpeechApiSecret";

    // Stored settings.
    std::string m_HostURL;  // for the signature; empty takes it from the address
    std::string m_Language = "zh_cn";
    std::string m_Encoding = "raw";
    ENGINE_RECORD_OF(IFlytekBaseConnector, VoiceConnector, m_HostURL, m_Language, m_Encoding)

protected:
    virtual const char* Name() const = 0;  // for the log
    // Sends a request with these members beside the common ones. `reply` gets the data of each answer and whether it is
    // the last one; `finished` is called once, however it ends. A new conversation ends the one before.
    void Converse(Engine::JsonObject business, Engine::JsonObject data,
                  std::function<void(const Engine::Json& data)> reply, Engine::Action<> finished);

private:
    struct Conversation;
    void Received(const std::string& text);
    void End();
    std::shared_ptr<Conversation> m_conversation;
};

// Speaks texts. The clip comes at once and plays while the voice arrives.
class IFlytekMessageConnector : public IFlytekBaseConnector {
public:
    ENGINE_NESTED_ENUM(Speaker, int32_t, Xiaoyan = 0, Aisjiuxu, Aisxping, Aisjinger, Aisbabyxu)

    using VoiceConnector::SendMessage;
    void SendMessage(const std::string& text, SpokenAnswer callback) override;
    static std::string GetSpeaker(Speaker speaker);

    Speaker m_Speaker = Speaker::Xiaoyan;
    int32_t m_Volume = 50, m_Pitch = 50, m_Speed = 50;
    ENGINE_RECORD_OF(IFlytekMessageConnector, IFlytekBaseConnector, m_Speaker, m_Volume, m_Pitch, m_Speed)

protected:
    const char* Name() const override { return "IFlytekMessage"; }
};

// Understands speech.
class IFlytekVoiceConnector : public IFlytekBaseConnector {
public:
    using VoiceConnector::SendVoice;
    void SendVoice(const VoiceClipRef& clip, TextAnswer callback) override;
    void SendVoice(const NetBytes& bytes, TextAnswer callback) override;
    static std::string GetWords(const Engine::Json& data);

    std::string m_Domain = "iat", m_Accent = "mandarin", m_Format = "audio/L16;rate=16000";
    ENGINE_RECORD_OF(IFlytekVoiceConnector, IFlytekBaseConnector, m_Domain, m_Accent, m_Format)

protected:
    const char* Name() const override { return "IFlytekVoice"; }
};

}  // namespace Varnok
