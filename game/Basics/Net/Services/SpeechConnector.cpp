#include "game/Basics/Net/Services/SpeechConnector.h"

#include <deque>

#include "engine/Core/Class.h"
#include "engine/Core/Codecs.h"
#include "engine/Files/ProtectedStorage.h"
#include "engine/Net/Url.h"
#include "engine/Net/WebSocket.h"
#include "game/Basics/Net/Services/VoiceUtils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

std::string Account(const char* key) {
    return Engine::ProtectedStorage::Current().Get(key);
}

// "Mon, 01 Jan 2024 08:00:00 GMT"
std::string HttpDate() {
    const std::time_t now = std::time(nullptr);
    std::tm utc;
    gmtime_r(&now, &utc);
    char text[40];
    return {text, std::strftime(text, sizeof text, "%a, %d %b %Y %H:%M:%S GMT", &utc)};
}

template <class T>
T Member(const Engine::Json* json, std::string_view key, T otherwise = {}) {
    const Engine::Json* member = json ? json->Find(key) : nullptr;
    return member ? member->As<T>().value_or(otherwise) : otherwise;
}

std::string Base64(NetBytesView bytes) {
    return Engine::ToBase64({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

constexpr int32_t LastData = 2;

}  // namespace

ENGINE_REGISTER(IFlytekBaseConnector, VoiceConnector);
ENGINE_REGISTER(IFlytekMessageConnector, IFlytekBaseConnector);
ENGINE_REGISTER(IFlytekVoiceConnector, IFlytekBaseConnector);

struct IFlytekBaseConnector::Conversation {
    std::unique_ptr<Engine::WebSocket> Socket;
    std::function<void(const Engine::Json& data)> Reply;
    Engine::Action<> Finished;
};

IFlytekBaseConnector::IFlytekBaseConnector() = default;
IFlytekBaseConnector::~IFlytekBaseConnector() = default;

void IFlytekBaseConnector::Awake() {
    const auto address = Engine::Url::Parse(m_SendURL);
    if (m_HostURL.empty() && address) m_HostURL = address->Host;
}

void IFlytekBaseConnector::OnDestroy() {
    m_conversation = nullptr;
}

void IFlytekBaseConnector::LogError(int32_t code) {
    static const std::map<int32_t, const char*> texts = {
        {10005, "AppID授权失败"},
        {10006, "请求缺失必要参数"},
        {10007, "请求的参数值无效"},
        {10010, "引擎授权不足"},
        {10019, "Session超时"},
        {10043, "音频解码失败"},
        {10101, "引擎会话已结束"},
        {10109, "请求文本长度非法"},
        {10160, "请求数据格式非法"},
        {10161, "Base64解码失败"},
        {10163, "缺少必传参数，或者参数不合法，具体原因见详细的描述"},
        {10200, "读取数据超时"},
        {10222, "网络异常"},
        {10313, "AppID不能为空"},
        {10317, "版本非法"},
        {11200, "没有权限"},
        {11201, "日流控超限"},
    };
    const auto found = texts.find(code);
    LogManager::Error(found == texts.end() ? "iFlytek code: " + std::to_string(code)
                                           : "iFlytek: " + std::string(found->second));
}

std::string IFlytekBaseConnector::GetURL() const {
    const auto address = Engine::Url::Parse(m_SendURL);
    const std::string date = HttpDate();
    const std::string origin = "host: " + m_HostURL + "\ndate: " + date + "\nGET "
                               + (address ? address->Target : std::string("/")) + " HTTP/1.1";
    const std::string signature = Engine::ToBase64(Engine::HmacSha256(Account(ApiSecret), origin));
    const std::string authorization = Engine::ToBase64(
        Engine::Format(R"(api_key="{0}",algorithm="hmac-sha256",headers="host date request-line",signature="{1}")",
                       Account(ApiKey), signature));
    const std::string rest = "&date=" + Engine::Url::Escape(date) + "&host=" + Engine::Url::Escape(m_HostURL);
    LogManager::FormatDebug("{0}Connector URL: {1}?authorization={2}", Name(), m_SendURL, rest);
    return m_SendURL + "?authorization=" + Engine::Url::Escape(authorization) + rest;
}

void IFlytekBaseConnector::Converse(Engine::JsonObject business, Engine::JsonObject data,
                                    std::function<void(const Engine::Json& data)> reply, Engine::Action<> finished) {
    End();
    Engine::JsonObject common, request;
    common.Add("app_id", Account(AppID));
    request.Add("common", std::move(common));
    request.Add("business", std::move(business));
    request.Add("data", std::move(data));

    const auto conversation = m_conversation = std::make_shared<Conversation>();
    conversation->Reply = std::move(reply);
    conversation->Finished = std::move(finished);
    const auto fail = [this](const std::string& reason) {
        LogManager::FormatError("{0} handle request exception: {1}", Name(), reason);
        End();
    };
    try {
        conversation->Socket = std::make_unique<Engine::WebSocket>(
            GetURL(),
            Engine::WebSocketEvents{
                .Opened = [this,
                           text = Engine::Json(std::move(request)).Dump()] { m_conversation->Socket->SendBytes(text); },
                .Text = [this](const std::string& text) { Received(text); },
                .Binary = [this](const std::string& text) { Received(text); },
                .Closed = [fail](uint16_t, const std::string& reason) { fail("closed, " + reason); },
                .Failed = fail});
    } catch (const std::exception& e) {
        fail(e.what());
    }
}

void IFlytekBaseConnector::Received(const std::string& text) {
    LogManager::FormatInfo("{0} received json: {1}", Name(), text);
    const auto conversation = m_conversation;
    try {
        const Engine::Json reply = Engine::Json::Parse(text);
        const Engine::Json* data = reply.Find("data");
        if (const int32_t code = Member<int32_t>(&reply, "code")) {
            LogError(code);
        } else if (data) {
            conversation->Reply(*data);
            if (Member(data, "status", LastData) != LastData) return;
        } else {
            LogManager::FormatError("{0} returned data is empty!", Name());
        }
    } catch (const std::exception& e) {
        LogManager::FormatError("{0} handle request exception: {1}", Name(), e.what());
    }
    if (conversation == m_conversation) End();
}

void IFlytekBaseConnector::End() {
    const auto ended = std::exchange(m_conversation, nullptr);
    if (ended && ended->Finished) ended->Finished();
}

// ---------------------------------------------------------------------------------------------------------------------

std::string IFlytekMessageConnector::GetSpeaker(Speaker speaker) {
    const auto known = speaker >= Speaker::Xiaoyan && speaker <= Speaker::Aisbabyxu ? speaker : Speaker::Xiaoyan;
    std::string name = Engine::ToText(known);
    name[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(name[0])));
    return name;
}

void IFlytekMessageConnector::SendMessage(const std::string& text, SpokenAnswer callback) {
    if (text.empty() || !callback) return LogManager::Error("IFlytek send message parameter is invalid!");

    // Whoever plays the clip reads it on a thread of his own.
    struct Stream {
        std::mutex Lock;
        std::deque<float> Samples;
    };
    const auto stream = std::make_shared<Stream>();
    const auto clip = std::make_shared<VoiceClip>();
    clip->Name = VoiceUtils::RAW_CLIP;
    clip->Length = 60 * clip->Frequency;
    clip->Reader = [stream](std::span<float> block) {
        std::lock_guard guard(stream->Lock);
        for (float& sample : block) {
            sample = stream->Samples.empty() ? 0 : stream->Samples.front();
            if (!stream->Samples.empty()) stream->Samples.pop_front();
        }
    };

    Engine::JsonObject business, data;
    business.Add("volume", m_Volume);
    business.Add("pitch", m_Pitch);
    business.Add("speed", m_Speed);
    business.Add("aue", m_Encoding);
    business.Add("vcn", GetSpeaker(m_Speaker));
    business.Add("tte", "UTF8");
    data.Add("status", LastData);
    data.Add("text", Engine::ToBase64(text));
    Converse(std::move(business), std::move(data),
             [stream](const Engine::Json& reply) {
                 const std::string audio = Engine::FromBase64(Member<std::string>(&reply, "audio")).value_or("");
                 const auto samples =
                     VoiceUtils::BytesToFloat({reinterpret_cast<const uint8_t*>(audio.data()), audio.size()});
                 std::lock_guard guard(stream->Lock);
                 stream->Samples.insert(stream->Samples.end(), samples.begin(), samples.end());
             },
             {});
    callback(clip, text);
}

void IFlytekVoiceConnector::SendVoice(const VoiceClipRef& clip, TextAnswer callback) {
    SendVoice(VoiceUtils::PackRaw(clip), std::move(callback));
}

void IFlytekVoiceConnector::SendVoice(const NetBytes& bytes, TextAnswer callback) {
    if (bytes.empty() || !callback) return LogManager::Error("IFlytek send voice parameter is invalid!");
    Engine::JsonObject business, data;
    business.Add("language", m_Language);
    business.Add("domain", m_Domain);
    business.Add("accent", m_Accent);
    data.Add("status", LastData);
    data.Add("format", m_Format);
    data.Add("encoding", m_Encoding);
    data.Add("audio", Base64(bytes));
    const auto words = std::make_shared<std::string>();
    Converse(
        std::move(business), std::move(data), [words](const Engine::Json& reply) { *words += GetWords(reply); },
        [words, callback = std::move(callback)] { callback(*words); });
}

std::string IFlytekVoiceConnector::GetWords(const Engine::Json& data) {
    std::string words;
    const auto elements = [](const Engine::Json* json, std::string_view key) {
        const Engine::Json* list = json ? json->Find(key) : nullptr;
        return list && list->IsArray() ? list->Elements() : Engine::Json::Array();
    };
    for (const Engine::Json& piece : elements(data.Find("result"), "ws"))
        for (const Engine::Json& word : elements(&piece, "cw")) words += Member<std::string>(&word, "w");
    return words;
}

}  // namespace Varnok
