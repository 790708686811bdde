#pragma once

#include "engine/Core/Log.h"

// Checks that a call is refused as misuse: a debug build stops there, a release build logs it and goes on.
template <class F>
void ExpectMisuse(F&& call) {
#ifdef NDEBUG
    std::atomic<int> errors = 0;
    const int subscription = Engine::Log::Subscribe([&](const std::string&, const std::string&, Engine::LogKind kind) {
        errors += kind == Engine::LogKind::Error;
    });
    call();
    Engine::Log::Unsubscribe(subscription);
    EXPECT_GT(errors, 0);
#else
    EXPECT_DEATH(call(), "expected");
#endif
}
