#pragma once

#include <atomic>

#include "server/NewDay.h"

namespace Server {

// Reads a request. Throws Msg::DecodeError for damaged bytes, and Refusal for what no game sends: texts that aren't
// UTF-8, and lists that would hold up the server.
void ReadRequest(Msg::Message& request, std::span<const uint8_t> payload);

// An answer to one kind of request. To add one, write a function in the file of its feature, in Answers/:
//
//     void SelectHero(Player& player, const Msg::C2SSelectHero& request, Msg::S2CSelectHero& reply) {
//         player.Role().SetHeroId(request.Id());
//         reply.SetId(request.Id());
//     }
//     const Answer s_selectHero(SelectHero);
//
// docs/server.md tells more.
class Answer {
public:
    enum class Kind {
        Change,  // a client that doesn't get the reply asks again after its next log-in, and gets the same reply
        Look     // asking twice does no harm
    };

    enum class For {
        Players,   // those without a role are refused
        Newcomers  // they, too
    };

    template <class Request, class Reply>
    explicit Answer(void (*function)(Player&, const Request&, Reply&), Kind kind = Kind::Change,
                    For whom = For::Players)
        : m_kind(kind), m_for(whom), m_reply([] { return std::shared_ptr<Msg::Message>(std::make_shared<Reply>()); }) {
        m_call = [function](Player& player, std::span<const uint8_t> payload, Msg::Message& reply) {
            Request request;
            ReadRequest(request, payload);
            function(player, request, static_cast<Reply&>(reply));
        };
        Register(Request::Descriptor());
    }

    // Null for a request that the server doesn't know.
    static const Answer* Find(uint16_t requestId);
    // Answers a request that comes without a line, as those of tests and of the bot do. Throws what the answer throws.
    static std::shared_ptr<Msg::Message> To(Player& player, const Msg::Message& request);

    Kind GetKind() const { return m_kind; }
    // Throws Refusal, and Msg::DecodeError for a damaged request.
    std::shared_ptr<Msg::Message> operator()(Player& player, std::span<const uint8_t> payload) const {
        if (m_for == For::Players) {
            player.Role();
            NewDay::Begin(player);
        }
        auto reply = m_reply();
        m_call(player, payload, *reply);
        return reply;
    }

private:
    void Register(const Msg::MessageDescriptor& request);
    Kind m_kind;
    For m_for;
    std::function<std::shared_ptr<Msg::Message>()> m_reply;
    std::function<void(Player&, std::span<const uint8_t>, Msg::Message&)> m_call;
};

constexpr auto Look = Answer::Kind::Look;

// What a player has of one kind when he begins, also when his account is older than the feature:
//     void FirstItems(Player& player, Msg::S2CGetItems& items) { ... }
//     const Beginning s_items(FirstItems);
// Where features share a message, each makes its own part:
//     void FirstLineups(Player& player, Msg::LineupInfo& lineups) { ... }
//     const Beginning s_lineups(&Msg::S2CLoginInfo::LineupInfo, &Msg::S2CLoginInfo::SetLineupInfo, FirstLineups);
class Beginning {
public:
    // Players begin with little, so that rewards matter. For tests that need much, they begin with plenty.
    static inline std::atomic<bool> WithPlenty = false;

    template <class T>
    explicit Beginning(void (*function)(Player&, T&))
        : m_call([function](Player& player, Msg::Message& state, bool isNew) {
              if (isNew) function(player, static_cast<T&>(state));
          }) {
        Register(T::Descriptor());
    }
    template <class T, class Part>
    Beginning(
        const std::shared_ptr<Part>& (T::*get)() const, void (T::*set)(std::shared_ptr<Part>),
        void (*function)(Player&, Part&) = [](Player&, Part&) {})
        : m_call([=](Player& player, Msg::Message& state, bool) {
              T& whole = static_cast<T&>(state);
              if ((whole.*get)()) return;
              const auto part = std::make_shared<Part>();
              function(player, *part);
              (whole.*set)(part);
          }) {
        Register(T::Descriptor());
    }
    // Adds what is missing.
    static void Complete(Player& player, Msg::Message& state, bool isNew);

private:
    void Register(const Msg::MessageDescriptor& state);
    std::function<void(Player&, Msg::Message&, bool isNew)> m_call;
};

}  // namespace Server
