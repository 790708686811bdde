/*
 * Checks that a prepared call fires once per binding and an animation's callbacks once per entry.
 */
#include "game/Basics/Events/CallbackParameter.h"
#include "game/World/Presentation/AnimatorData.h"

using namespace Varnok;
using testing::ElementsAre;

TEST(PreparedCallTest, EachBindingFiresOnce) {
    std::vector<std::string> heard;
    const auto router = std::make_shared<CallbackRouter>(1);
    router->AddListener([&](int number, const std::string& text) { heard.push_back(std::to_string(number) + text); });

    CallbackParameter<int, std::string> call;
    call.SetArguments(7, "x");
    call.Trigger();
    call.SetRouter(router);
    // Firing gives up the router but keeps the arguments, so setting the router again gives 7x a
    // second time.
    call.Trigger();
    call.Trigger();
    call.SetRouter(router);
    call.Trigger();
    call.SetRouter(router);
    call.Reset();
    call.Trigger();
    call.SetRouter(router);
    call.Clear();
    call.Trigger();
    // Only one of the triggers after Reset and Clear is heard, and with default values: 0 and an
    // empty text.
    EXPECT_THAT(heard, ElementsAre("7x", "7x", "0"));
}

TEST(AnimatorDataTest, WhatHappensAtTheEndHappensOnce) {
    std::vector<std::string> heard;
    AnimatorData<int> data;
    data.Arguments = {7};
    // The end begins another animation, which leaves this one.
    data.Enter(
        nullptr, 1, [&] { heard.push_back("event"); },
        [&](int number) {
            heard.push_back("end " + std::to_string(number));
            data.Exit();
        });
    // The end callback calls Exit itself, so event follows end 7 here and the second Exit adds
    // nothing.
    data.DoEnded();
    data.Exit();
    EXPECT_THAT(heard, ElementsAre("end 7", "event"));
}
