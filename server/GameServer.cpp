/*
 * Receives requests over HTTP and WebSocket, and finds who answers: the platform, EnterGame for a
 * log-in, or AnswerPlayer for the rest. A connection has a Visitor, which gets its account in
 * EnterGame; without one AnswerPlayer refuses. Changes are carried out in a Society, whose pushes
 * Deliver sends to those who are here, and their answers are kept in the account for requests that
 * come twice. Watch runs beside this every 200 ms for clock, due events and saving.
 */
#include "server/GameServer.h"

#include "engine/Core/Codecs.h"
#include "engine/Core/Format.h"
#include "engine/Core/Log.h"
#include "game/Tables/Messages/C2SLoginGame.h"
#include "game/Tables/Messages/ID.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CLoginGame.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"

namespace Server {
namespace {

constexpr auto RepeatTime = std::chrono::seconds(2);
// Answers kept for an account, for its latest changes.
constexpr size_t MostRecent = 4;

// Every reply has the id after that of its request.
std::string Reply(const Frame& request, uint32_t errorId, const Msg::Message* message = nullptr) {
    return ReplyFrame(static_cast<uint16_t>(request.Id + 1), errorId, message);
}

// Browsers name the page that asks; the game has none. Without this, any page that a player opens could play for him.
std::optional<Engine::HttpResponse> RefusePages(const Engine::LoopbackServer::Request& request) {
    // The header's value doesn't matter: having one is enough to be refused.
    if (!request.Headers.Find("Origin")) return {};
    return Engine::HttpResponse{.Status = 403, .StatusText = "Forbidden"};
}

// Gives the frame that `answer` makes, or the one that says why it couldn't.
template <class F>
std::string Guarded(const Frame& request, F&& answer) {
    // Whatever is thrown ends here as an error id, so that the client gets a reply to each
    // request. Only the unexpected kind is logged.
    try {
        return answer();
    } catch (const Refusal& refusal) {
        return Reply(request, refusal.ErrorId);
    } catch (const Msg::DecodeError&) {
        return Reply(request, InvalidRequest);
    } catch (...) {
        Engine::Log::Exception(Engine::Format("server, {0}", Msg::ID(request.Id)));
        return Reply(request, NotAnswered);
    }
}

}  // namespace

GameServer::GameServer(Options options) : m_options(std::move(options)), m_accounts(m_options.Accounts) {
    Beginning::WithPlenty = m_options.WithPlenty;
    // The handlers may be called before this constructor is done. Those that need the platform or
    // accounts wait for m_ready, which is counted down only when the platform exists; that in turn
    // needs the port, so the server has to come first.
    m_server = std::make_unique<Engine::LoopbackServer>(
        Engine::LoopbackServer::Handlers{
            .Requested = [this](const auto& request, auto answer) { Requested(request, answer); },
            .Opening = RefusePages,
            .Opened =
                [this](Peer peer, const auto&) {
                    m_ready.wait();
                    m_visitors[peer] = {};
                },
            .Received = [this](Peer peer, const std::string& message, bool) { Received(peer, message); },
            .Closed = [this](Peer peer, uint16_t) { Leave(peer); }},
        m_options.Port);
    m_platform.emplace(m_accounts, m_options.Entrance ? m_options.Entrance : m_server->Port());
    m_ready.count_down();
    m_server->Run([this] { Watch(); });
}

void GameServer::Leave(Peer peer) {
    const auto visitor = m_visitors.find(peer);
    // Leave may come twice for a connection, from whoever closes it and from Closed. The second
    // time finds nobody.
    if (visitor == m_visitors.end()) return;
    if (Account* account = visitor->second.Player) {
        account->IsHere = false;
        account->SeenAt = TimeStamp();
        m_accounts.MarkChanged();
    }
    m_visitors.erase(visitor);
}

// What players are told reaches those who are here.
void GameServer::Deliver(Society& all) {
    // The pushes can be moved out, since EnterGame leaves an account no more than one visitor.
    all.TakePushes([this](const Account& account, std::vector<std::string> pushes) {
        for (const auto& [peer, visitor] : m_visitors)
            if (visitor.Player == &account)
                for (std::string& push : pushes) m_server->SendBytes(peer, std::move(push));
    });
}

// Clients count steadily on from the time that they were told. The clock on the wall is set sometimes, and goes on
// while the machine sleeps.
void GameServer::Watch() {
    using namespace std::chrono;
    constexpr int64_t noticed = 500;
    // In milliseconds, the distance between wall clock and steady clock. It stays the same while
    // both run evenly; setting the wall a minute ahead adds 60000. It is compared with what
    // clients were last told, so slow drift adds up until it counts, too.
    const int64_t steady = duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count(),
                  wall = Engine::DateTime::UtcNow().Ticks() / (Engine::DateTime::TicksPerSecond / 1000),
                  ahead = wall + ClockAhead * 1000 - steady;
    if (std::abs(ahead - m_clockAhead) >= noticed) {
        m_clockAhead = ahead;
        Society all(m_accounts);
        for (const auto& [peer, visitor] : m_visitors)
            if (visitor.Player) TellTime(all.Of(*visitor.Player));
        Deliver(all);
    }
    // It starts as 1, a time long past, so the first pass always runs what is due. Run gives the
    // time of the next.
    if (m_nextDue && m_nextDue <= TimeStamp()) {
        m_nextDue = Due::Run(m_accounts, [this](Society& all) {
            Deliver(all);
            m_accounts.MarkChanged();
        });
    }
    Engine::Guarded("server", [this] { m_accounts.SaveAside(); });
    // Each pass orders the next one. A pass that returned before this line would be the last.
    m_server->Run([this] { Watch(); }, std::chrono::milliseconds(200));
}

void GameServer::Requested(const Engine::LoopbackServer::Request& request,
                           const std::function<void(Engine::HttpResponse)>& answer) {
    m_ready.wait();
    if (auto refusal = RefusePages(request)) return answer(std::move(*refusal));
    const auto frame = Frame::Parse(request.Body);
    // The path must repeat the message id: a frame with id 12 goes to "/12". The test for a frame
    // stands first because the others read it.
    if (!frame || request.Method != "POST" || request.Target != "/" + std::to_string(frame->Id)
        || !Platform::Knows(frame->Id))
        return answer({.Status = 404, .StatusText = "Not Found"});
    // A refusal by the platform is 200 as well; its error id is in the frame.
    answer({.Status = 200, .StatusText = "OK", .Body = AskPlatform(*frame)});
}

std::string GameServer::AskPlatform(const Frame& request) {
    // Marked for each request, even if it turns out to be refused.
    m_accounts.MarkChanged();
    return Guarded(request, [&] {
        const auto reply = m_platform->Answer(request);
        return Reply(request, 0, reply.get());
    });
}

void GameServer::Received(Peer peer, const std::string& bytes) {
    const auto frame = Frame::Parse(bytes);
    // Without a frame there is no id to reply to. The connection stays open.
    if (!frame) return Engine::Log::Warning("server: what came isn't a frame");
    Visitor& visitor = m_visitors[peer];
    std::vector<std::string> answers;
    if (Platform::Knows(frame->Id))
        answers = {AskPlatform(*frame)};
    else if (frame->Id == IdOf(Msg::C2SLoginGame::Descriptor()))
        answers = {EnterGame(peer, visitor, *frame)};
    else
        answers = AnswerPlayer(visitor, *frame, bytes);
    // By now the change is done and its answers are kept, so a client that comes back and repeats
    // it can be given them.
    if (!m_options.LoseReply || !m_options.LoseReply(frame->Id)) {
        for (std::string& answer : answers) m_server->SendBytes(peer, std::move(answer));
        return;
    }
    m_server->Close(peer);
    Leave(peer);
}

std::string GameServer::EnterGame(Peer peer, Visitor& visitor, const Frame& request) {
    return Guarded(request, [&] {
        Msg::C2SLoginGame login;
        login.MergeFrom(request.Payload);
        Account* account = m_accounts.Find(login.UserName());
        if (!account || !Accounts::EnterSession(*account, login.Sid())) throw Refusal{NotLoggedIn};
        // A player is here once; his old connection may not have noticed its end yet.
        std::vector<Peer> old;
        // Collected first, because Leave erases from the map that this loop walks through. Erasing
        // others leaves the reference `visitor` valid.
        for (const auto& [other, known] : m_visitors)
            if (other != peer && known.Player == account) old.push_back(other);
        for (const Peer other : old) {
            m_server->Close(other);
            Leave(other);
        }
        // This connection may have had another account before. If it is the same one, IsHere is
        // set again below, so the order matters.
        if (visitor.Player) visitor.Player->IsHere = false;
        // Also forgets what was repeated under the earlier log-in.
        visitor = {account, login.Sid()};
        account->IsHere = true;
        m_accounts.MarkChanged();  // whose turn it is
        if (login.IsAgain()) visitor.MayRepeat = std::chrono::steady_clock::now() + RepeatTime;

        Msg::S2CLoginGame reply;
        reply.SetRoleId(account->Id);
        Player player(*account);
        // Hero 0 tells the client that the account has no role yet.
        reply.SetHeroId(player.HasRole() ? player.Role().HeroId() : 0);
        return Reply(request, 0, &reply);
    });
}

std::vector<std::string> GameServer::AnswerPlayer(Visitor& visitor, const Frame& request, std::string_view bytes) {
    if (!visitor.Player || request.Session != visitor.Session || request.UserId != visitor.Player->Id)
        return {Reply(request, NotLoggedIn)};
    const Answer* answer = Answer::Find(request.Id);
    if (!answer) {
        // insert succeeds only the first time, so each id is logged once.
        if (m_unanswered.insert(request.Id).second)
            Engine::Log::Warning(Engine::Format("server: no answer to {0} ({1})", Msg::ID(request.Id), request.Id));
        return {Reply(request, NotAnswered)};
    }
    const bool changes = answer->GetKind() == Answer::Kind::Change;
    Account& account = *visitor.Player;
    std::string mark;
    if (changes) {
        // A request that is sent again has the number that it had. Of a client that sends no numbers, an equal request
        // right after he came back is one whose reply was lost, and the next equal one is new.
        mark = Engine::Hex(Engine::HmacSha256(account.Password, bytes));
        // The mark covers the whole frame, its number included: the same message under a new
        // number is a new request.
        const auto done = std::find_if(account.Recent.begin(), account.Recent.end(),
                                       [&](const Account::Done& other) { return other.Request == mark; });
        if (done != account.Recent.end()) {
            // Without numbers: A is carried out, its reply is lost, he logs in again and sends A
            // within two seconds. He gets the kept answers. Another A finds its mark in Repeated,
            // so the old entry goes and A is carried out anew.
            if (request.Number
                || (std::chrono::steady_clock::now() < visitor.MayRepeat && visitor.Repeated.insert(mark).second))
                return done->Answers;
            account.Recent.erase(done);
        }
    }

    Society all(m_accounts);
    Player& player = all.Of(account);
    std::string reply = Guarded(request, [&] {
        try {
            const auto message = (*answer)(player, request.Payload);
            return Reply(request, 0, message.get());
        } catch (...) {
            // Undone before the error reply is made, so a refused request leaves no half of its
            // changes in the accounts.
            all.Undo();
            throw;
        }
    });
    std::vector<std::string> answers = player.TakeNews();
    answers.push_back(std::move(reply));
    // Pushes go out at once, before the answers returned here, which Received sends afterwards.
    Deliver(all);
    // What is shared may have a new due time. Setting it to now lets the next Watch work it out
    // again.
    if (all.UsesCommon()) m_nextDue = TimeStamp();
    if (changes) {
        // Refusals are kept, too: a repeated request gets the same error, even if it would succeed
        // by now.
        account.Recent.push_back({mark, answers});
        // The oldest stands first and goes first.
        if (account.Recent.size() > MostRecent) account.Recent.erase(account.Recent.begin());
        m_accounts.MarkChanged();
    }
    return answers;
}

}  // namespace Server
