#pragma once

#include <chrono>
#include <string>
#include <string_view>

// Where the time of the frames goes, for whoever asks: ./play --timing. Main thread only.
namespace Engine::Timing {

inline bool IsOn = false;

void Add(std::string_view what, std::chrono::steady_clock::duration time);
void CountFrame();
// What took most, in milliseconds for each frame.
std::string Table();

// The time until the end of its block.
class Span {
public:
    explicit Span(std::string_view what) : m_what(what) {
        if (IsOn) m_start = std::chrono::steady_clock::now();
    }
    ~Span() {
        if (IsOn) Add(m_what, std::chrono::steady_clock::now() - m_start);
    }
    Span(const Span&) = delete;

private:
    const std::string_view m_what;
    std::chrono::steady_clock::time_point m_start;
};

}  // namespace Engine::Timing
