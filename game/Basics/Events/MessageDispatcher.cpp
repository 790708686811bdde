/*
 * Holds messages in a queue ordered by the millisecond at which they are due, and hands them over
 * when Tick finds that time reached. Messages without delay skip the queue. One mutex guards the
 * queue, the ids and the start of the clock.
 */
#include "game/Basics/Events/MessageDispatcher.h"

#include "engine/Core/Time.h"
#include "game/Basics/Utilities/BaseEntityManager.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void MessageBody::HandleMessage() const {
    if (receiveID && BaseEntityManager::GetEntity(receiveID))
        LOG::logError("修改代码错误: 未实现  entity.HandleMessage");
}

uint64_t MessageController::Clock() const {
    return static_cast<uint64_t>((Engine::Time::Game() - m_start) * 1000);
}

uint32_t MessageController::AddMessage(uint32_t start, std::shared_ptr<const MessageBody> body) {
    std::lock_guard guard(m_QueueLocker);
    // With the clock at 500 and a start of 200 this is 701. The extra 1 keeps a message with start
    // 0 out of a Tick in the same millisecond.
    const uint64_t due = Clock() + start + 1;
    m_Queue.Enqueue(++m_NextID, {due, std::move(body)}, due);
    return m_NextID;
}

void MessageController::RemoveMessage(uint32_t id) {
    std::lock_guard guard(m_QueueLocker);
    m_Queue.Remove(id);
}

void MessageController::DispatchMessage(uint32_t delay, uint32_t sendID, uint32_t receiveID, MessageType msg,
                                        Engine::Value extra) {
    const auto body = std::make_shared<const MessageBody>(sendID, receiveID, msg, std::move(extra));
    if (delay) {
        AddMessage(delay, body);
        LogManager::FormatDebug("DispatchMessage Add: delay={0} send={1} receive={2} msg={3}", delay, sendID, receiveID,
                                msg);
    } else {
        body->HandleMessage();
        LogManager::FormatDebug("DispatchMessage Handle: send={0} receive={1} msg={2}", sendID, receiveID, msg);
    }
}

void MessageController::Tick() {
    const uint64_t now = Clock();
    while (true) {
        std::unique_lock guard(m_QueueLocker);
        const auto* head = m_Queue.Peek();
        if (!head || head->first > now) return;
        const auto body = m_Queue.Dequeue()->second;
        // Unlocked before handling, as the mutex isn't recursive and a handler that adds a message
        // would lock it again.
        guard.unlock();
        if (body) body->HandleMessage();
    }
}

void MessageController::Clear() {
    std::lock_guard guard(m_QueueLocker);
    m_Queue.Clear();
    // Ids given out earlier must not be used after this: the next message gets 1 again.
    m_NextID = 0;
    m_start = Engine::Time::Game();
}

}  // namespace Varnok
