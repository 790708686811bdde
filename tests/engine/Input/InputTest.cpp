/*
 * Feeds an Input with events and checks what is left after BeginFrame. Down, Up, movement and text
 * last for one frame; Held and the pointer's position stay.
 */
#include "engine/Input/Input.h"

using namespace Engine;

TEST(Input, HoldsWhatIsPressedAndForgetsTheRestEachFrame) {
    Input input;
    // The reference stays valid over frames and shows each change.
    const auto& left = input[PointerButton::Left];
    input.MovePointer({10, 20});
    input.Press(PointerButton::Left);
    input.BeginTouch(7, {1, 1});
    input.MoveTouch(7, {4, 5});
    input.Text = "a";
    EXPECT_TRUE(left.Down && left.Held && !left.Up);
    // A touch that moves in its first frame still counts as begun.
    EXPECT_EQ(input.Touches[0].Phase, TouchPhase::Began);

    input.BeginFrame();
    EXPECT_TRUE(!left.Down && left.Held);
    EXPECT_EQ(input.PointerMovement, Vector2(0, 0));
    EXPECT_EQ(input.Pointer, Vector2(10, 20));
    EXPECT_EQ(input.Touches[0].Phase, TouchPhase::Stationary);
    EXPECT_EQ(input.Text, "");

    // A click that is shorter than a frame still shows both ends.
    input.Press(PointerButton::Right);
    input.Release(PointerButton::Right);
    const auto& right = input[PointerButton::Right];
    EXPECT_TRUE(right.Down && right.Up && !right.Held);

    // What was held ends here, visible until the next frame begins.
    input.LoseFocus();
    EXPECT_TRUE(left.Up && !left.Held);
    EXPECT_EQ(input.Touches[0].Phase, TouchPhase::Cancelled);
    input.BeginFrame();
    EXPECT_TRUE(input.Touches.empty());
    EXPECT_FALSE(left.Up);
}
