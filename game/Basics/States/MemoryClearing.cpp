/*
 * Ends the scene, has the listeners drop what they cached, returns free heap memory to the system
 * and logs the bytes in use before and after, with the highest result of this object's clearings
 * so far.
 */
#include "game/Basics/States/MemoryClearing.h"

#include <malloc.h>

#include "engine/Core/Date.h"
#include "engine/Core/Format.h"
#include "engine/Scene/Scene.h"
#include "game/Framework/LOG.h"

namespace Varnok {
namespace {

int64_t BytesInUse() {
    const auto heap = mallinfo2();
    // Blocks that malloc maps on their own are not in the first count, so they are added.
    return static_cast<int64_t>(heap.uordblks + heap.hblkhd);
}

std::string FormatSize(int64_t size) {
    return Engine::Format("{0:F2}", static_cast<double>(size) / 1024 / 1024);
}

}  // namespace

Engine::Listeners<void()>& MemoryClearing::DropCaches() {
    static Engine::Listeners<void()> listeners;
    return listeners;
}

Engine::Task<> MemoryClearing::Clear() {
    const Engine::Task<> nextFrame = Engine::Tasks::Delay(0);
    co_await nextFrame;
    const int64_t before = BytesInUse();
    Engine::Scenes::ReplaceWithEmpty("empty");
    DropCaches().Fire();
    malloc_trim(0);

    const Engine::DateTime now = Engine::DateTime::LocalNow();
    const int64_t millisecond = now.Ticks() / (Engine::DateTime::TicksPerSecond / 1000) % 1000;
    // Report uses the members after a wait, so this object must outlive the task.
    LOG::log(Report(before, BytesInUse(), now.Text("HH:mm:ss:") + Engine::ToText(millisecond)));
}

std::string MemoryClearing::Report(int64_t before, int64_t after, std::string_view time) {
    const std::string text = "====> 内存清理结果 : " + FormatSize(before) + " ---> " + FormatSize(after) + " = "
                             + FormatSize(before - after);
    m_Records.emplace_back("[" + std::string(time) + "] ", after);
    // The new record is already in, so there is an element to find; on a tie the earlier one wins.
    // After results of 100, 120 and 110 the second is named.
    const auto& [label, most] = *std::max_element(m_Records.begin(), m_Records.end(),
                                                  [](const auto& a, const auto& b) { return a.second < b.second; });
    return text + "\r\n最大内存 " + label + " > " + FormatSize(most);
}

}  // namespace Varnok
