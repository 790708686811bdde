#pragma once

#include <functional>
#include <memory>

#include "game/Basics/Net/NetDataUtils.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Msg {
class Message;
struct MessageDescriptor;
}  // namespace Msg

namespace Varnok {

// A message that no request waits for. The feature that keeps what it tells declares it in its own .cpp file:
//
//     const Push s_newMail([](const Msg::S2CNewMail& message) { AddMail(message.Mail()); });
//     const Push s_heroes([](const std::shared_ptr<Msg::S2CGetHeroes>& message) { ... });  // when it keeps the message
//     const Push s_days(RechargeSignUIFormState::mRechargeSignData, RechargeDaysChanged);  // put there, and then told
//
// When the server reports an error, the player is told, and only handlers with a second parameter, the error, run.
//
// A message has one such place; with two the program ends at its start and names both. Whoever else it concerns uses
// PushPart. Main thread only.
class Push {
public:
    template <class F>
    explicit Push(F handle, const char* file = __builtin_FILE(), int line = __builtin_LINE())
        : Push(Wrap(std::move(handle), &F::operator()), file, line) {}
    template <class M>
    explicit Push(std::shared_ptr<M>& place, const AI::Event<>& news = {}, const char* file = __builtin_FILE(),
                  int line = __builtin_LINE())
        : Push(
            [&place, news](const std::shared_ptr<M>& message) {
                place = message;
                if (news.Name) AI::TriggerBus::PostTrigger(news);
            },
            file, line) {}
    Push(const Push&) = delete;
    ~Push();

    // Hands a frame to all who take its message. False when nobody did, or somebody failed.
    static bool Deliver(NetBytesView frame);
    static bool IsTaken(uint16_t netID);

protected:
    struct Taker {
        const Msg::MessageDescriptor& Type;
        std::function<void(const std::shared_ptr<Msg::Message>& message, uint32_t error)> Handle;
        bool TakesErrors;
        bool IsEnded = false;
        const char* File = nullptr;  // where its Push stands; none for a part
        int Line = 0;
    };
    explicit Push(Taker taker, const char* file = nullptr, int line = 0);

    template <class F, class A, class... Error>
    static Taker Wrap(F handle, void (F::*)(A, Error...) const) {
        using Argument = std::remove_cvref_t<A>;
        using M = typename MessageOf<Argument>::Type;
        return {M::Descriptor(),
                [handle = std::move(handle)](const std::shared_ptr<Msg::Message>& message, auto error) {
                    const auto typed = std::static_pointer_cast<M>(message);
                    if constexpr (std::is_same_v<Argument, M>)
                        handle(*typed, Error(error)...);
                    else
                        handle(typed, Error(error)...);
                },
                sizeof...(Error) != 0};
    }

private:
    template <class M>
    struct MessageOf {
        using Type = M;
    };
    template <class M>
    struct MessageOf<std::shared_ptr<M>> {
        using Type = M;
    };
    static std::vector<std::shared_ptr<Taker>>& TakersOf(int netID);  // that of the Push first

    const std::shared_ptr<Taker> m_taker;
};

// What a message means to somebody else. Any number of them take it after its Push, in no certain order, for as long as
// they exist. UIFormBase::Take makes them for forms.
class PushPart : public Push {
public:
    template <class F>
    explicit PushPart(F handle) : Push(Wrap(std::move(handle), &F::operator())) {}
};

}  // namespace Varnok
