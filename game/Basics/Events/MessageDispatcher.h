#pragma once

#include <memory>
#include <mutex>

#include "engine/Core/Enum.h"
#include "engine/Core/Value.h"
#include "game/Basics/Containers/KeyedPriorityQueue.h"

namespace Varnok {

ENGINE_ENUM(MessageType, int32_t, Unkown = 0, MaxID = 1000)

struct MessageBody {
    uint32_t sendID = 0;
    uint32_t receiveID = 0;  // 0: nobody
    MessageType msg = MessageType::Unkown;
    Engine::Value extra{};

    // Entities have no answer to messages yet: a living receiver is reported as a mistake.
    void HandleMessage() const;
};

// Messages from one entity to another, at once or after some milliseconds of game time.
class MessageController {
public:
    MessageController() { Clear(); }

    // Returns the id of the message, from 1 up. A message without a body is dropped when it is due.
    uint32_t AddMessage(uint32_t start, std::shared_ptr<const MessageBody> body);
    void RemoveMessage(uint32_t id);
    // Within the call when there is no delay.
    void DispatchMessage(uint32_t delay, uint32_t sendID, uint32_t receiveID, MessageType msg, Engine::Value extra);
    // Handles what is due.
    void Tick();
    // Drops all messages; ids start again.
    void Clear();

private:
    uint64_t Clock() const;  // milliseconds since Clear

    std::mutex m_QueueLocker;
    KeyedPriorityQueue<uint32_t, std::pair<uint64_t, std::shared_ptr<const MessageBody>>, uint64_t> m_Queue;
    uint32_t m_NextID = 0;
    double m_start = 0;
};

// The one controller of the game.
class MessageDispatcher {
public:
    static uint32_t AddMessage(uint32_t start, std::shared_ptr<const MessageBody> body) {
        return Controller().AddMessage(start, std::move(body));
    }
    static void RemoveMessage(uint32_t id) { Controller().RemoveMessage(id); }
    static void DispatchMessage(uint32_t delay, uint32_t sendID, uint32_t receiveID, MessageType msg,
                                Engine::Value extra = {}) {
        Controller().DispatchMessage(delay, sendID, receiveID, msg, std::move(extra));
    }
    static void Tick() { Controller().Tick(); }
    static void Reset() { Controller().Clear(); }
    static void Clear() { Controller().Clear(); }

private:
    static MessageController& Controller() {
        static MessageController controller;
        return controller;
    }
};

}  // namespace Varnok
