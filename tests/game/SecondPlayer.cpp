/*
 * Plays a further client against a running server through a WebSocket of its own. The constructor
 * connects, registers or logs in, enters the game and creates a role where there is none; it
 * throws when one of these steps fails for good. Callbacks of the link put frames into a shared
 * Inbox, where the thread of the caller waits for them. Exchange builds a request with its head,
 * sends it and lets Wait pick the reply by its id.
 */
#include "tests/SecondPlayer.h"

#include <condition_variable>
#include <list>
#include <mutex>

#include "engine/Net/WebSocketLink.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SLogin.h"
#include "game/Tables/Messages/C2SLoginGame.h"
#include "game/Tables/Messages/C2SRegister.h"

using Varnok::NetDataWrapper;

static int IdOf(const std::string& frame) {
    return NetDataWrapper::Read<uint16_t>({reinterpret_cast<const uint8_t*>(frame.data()), frame.size()}, 0);
}

// The network thread fills it.
struct SecondPlayer::Inbox {
    std::mutex Lock;
    std::condition_variable News;
    std::list<std::string> Frames;
    bool IsOpen = false, IsClosed = false;

    // Gives up after ten seconds, or at once when the link closes. The condition is asked again at
    // the end, so what arrived before the closing still counts. It runs under Lock and must not
    // call Await or Change, which lock the same mutex.
    template <class F>
    bool Await(F&& condition) {
        std::unique_lock lock(Lock);
        return News.wait_for(lock, std::chrono::seconds(10), [&] { return condition() || IsClosed; }) && condition();
    }
    template <class F>
    void Change(F&& change) {
        {
            const std::lock_guard lock(Lock);
            change();
        }
        News.notify_all();
    }
};

SecondPlayer::SecondPlayer(const std::string& name, const std::string& address) : m_inbox(std::make_shared<Inbox>()) {
    const std::string server = address.empty() ? Server : address;
    // The callbacks own the inbox together with the player, so a late one still finds it. A
    // refusal counts as a closing and ends the wait for IsOpen early.
    const auto close = [inbox = m_inbox] { inbox->Change([&] { inbox->IsClosed = true; }); };
    m_link = Engine::WebSocketLink::Connect(
        *Engine::Url::Parse("ws://" + server + "/"), std::chrono::seconds(10),
        {.Open = [inbox = m_inbox] { inbox->Change([&] { inbox->IsOpen = true; }); },
         .Message = [inbox = m_inbox](std::string frame,
                                      bool) { inbox->Change([&] { inbox->Frames.push_back(std::move(frame)); }); },
         .Refused = [close](int, const std::string&) { close(); },
         .Closed = [close](uint16_t, const std::string&) { close(); }});
    if (!m_inbox->Await([this] { return m_inbox->IsOpen; })) throw std::runtime_error("no server for " + name);

    Msg::C2SRegister newcomer;
    newcomer.SetUserName(name);
    newcomer.SetPassWord("secret");
    Msg::C2SLogin known;
    known.SetUserName(name);
    known.SetPassWord("secret");
    Msg::C2SLoginGame login;
    login.SetUserName(name);
    // A name that can't be registered is taken to exist already and logs in with the same
    // password.
    if (const auto registered = Ask(newcomer))
        login.SetSid(registered->Sid());
    else if (const auto entered = Ask(known))
        login.SetSid(entered->Sid());
    const auto game = Ask(login);
    if (!game) throw std::runtime_error("the server doesn't let " + name + " in");
    // Exchange writes both into the head of what it sends, so they are set before the role is
    // asked for.
    m_roleId = game->RoleId();
    m_session = login.Sid();
    if (game->HeroId()) return;
    Msg::C2SCreateRole role;
    role.SetName(name);
    role.SetHeroId(10001);
    if (!Ask(role)) throw std::runtime_error("no role for " + name);
}

SecondPlayer::~SecondPlayer() {
    m_link->Close(1000, {});
}

bool SecondPlayer::Exchange(const Msg::Message& request, Msg::Message& reply) {
    std::vector<uint8_t> message;
    request.WriteTo(message);
    std::string frame;
    const auto append = [&](auto value) { frame.append(reinterpret_cast<const char*>(&value), sizeof value); };
    // The length leaves out its own four bytes: a body of 20 bytes gives ClientHead + 16. The
    // casts matter, as append writes as many bytes as the type has.
    append(static_cast<uint32_t>(message.size() + NetDataWrapper::ClientHead - sizeof(uint32_t)));
    append(static_cast<uint16_t>(request.Descriptor().Id));
    append(m_roleId);
    append(m_session);
    frame.append(message.begin(), message.end());
    // What came before is news, of which some are alike.
    const int id = reply.Descriptor().Id;
    std::ptrdiff_t news = 0;
    // Counted before sending, or a quick reply could pass for old news. With two such frames
    // waiting, news is 2 and Wait takes the third.
    m_inbox->Change([&] { news = std::ranges::count(m_inbox->Frames, id, &IdOf); });
    m_link->Send(std::move(frame), false);
    return Wait(id, reply, news);
}

bool SecondPlayer::Wait(int id, Msg::Message& message, std::ptrdiff_t after) {
    std::string frame;
    const bool came = m_inbox->Await([&] {
        // Await asks once more after success. By then the frame has left the list, and a new
        // search would fail or take another one.
        if (!frame.empty()) return true;
        std::ptrdiff_t passed = 0;
        for (auto each = m_inbox->Frames.begin(); each != m_inbox->Frames.end(); ++each) {
            // Only frames with the id are counted: with after = 1 the first is passed over and
            // stays in the list, the second is taken.
            if (IdOf(*each) != id || passed++ < after) continue;
            frame = std::move(*each);
            m_inbox->Frames.erase(each);
            return true;
        }
        return false;
    });
    if (!came) return false;
    uint16_t messageId = 0;
    NetDataWrapper::Decode({reinterpret_cast<const uint8_t*>(frame.data()), frame.size()}, message, messageId, m_error);
    return m_error == 0;
}
