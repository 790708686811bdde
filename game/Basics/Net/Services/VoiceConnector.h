#pragma once
// In reserve: for speech services: what all their connections offer.

#include "engine/Scene/Component.h"
#include "game/Basics/Net/NetDataUtils.h"
#include "game/Basics/Net/Services/VoiceClip.h"

namespace Varnok {

// A service that listens or answers. Each kind offers some of these calls and logs that it lacks the others. Answers
// come on the main thread.
class VoiceConnector : public Engine::Component {
public:
    using TextAnswer = std::function<void(const std::string& text)>;
    using ClipAnswer = std::function<void(const VoiceClipRef& clip)>;
    using SpokenAnswer = std::function<void(const VoiceClipRef& clip, const std::string& text)>;

    // Speech to text. The bytes are those of VoiceUtils.
    virtual void SendVoice(const VoiceClipRef&, TextAnswer) { Refuse(); }
    virtual void SendVoice(const NetBytes&, TextAnswer) { Refuse(); }
    // A question, or a text to be spoken.
    virtual void SendMessage(const std::string&, TextAnswer) { Refuse(); }
    virtual void SendMessage(const std::string&, ClipAnswer) { Refuse(); }
    virtual void SendMessage(const std::string&, SpokenAnswer) { Refuse(); }

    // A stored setting: where the service is.
    std::string m_SendURL;
    ENGINE_RECORD(VoiceConnector, m_SendURL)

private:
    static void Refuse();
};

}  // namespace Varnok
