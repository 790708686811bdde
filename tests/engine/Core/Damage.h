#pragma once

#include <random>
#include <string>

// Calls `read` with the text cut off at every length, and with random bytes changed. Readers may refuse what they get,
// by the error named, but must not do anything worse.
template <class Error, class F>
void ReadDamaged(const std::string& good, F&& read) {
    const auto attempt = [&](const std::string& text) {
        try {
            read(text);
        } catch (const Error&) {
        }
    };
    for (size_t length = 0; length < good.size(); ++length) attempt(good.substr(0, length));
    std::mt19937 random(1);
    for (int i = 0; i < 3000; ++i) {
        std::string damaged = good;
        for (uint32_t n = random() % 4 + 1; n > 0; --n)
            damaged[random() % damaged.size()] = static_cast<char>(random());
        attempt(damaged);
    }
}
