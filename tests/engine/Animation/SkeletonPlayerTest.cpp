/*
 * Plays clips of skeletons with chosen frame times and checks the count of passes, changes of clip
 * from within a listener, the movement of bones and the shape of the figures. Clip names such as
 * "idel" and "sence" have to match the skeleton's own, because Play refuses a name it doesn't
 * know.
 */
#include "engine/Animation/SkeletonPlayer.h"

using namespace Engine;
using testing::ElementsAre;

namespace {
constexpr const char* Hero = "CharacterSpine/anims_hero_10001";
}

TEST(SkeletonPlayer, CompletesAtTheEndOfEveryPassInFramesOfAnyLength) {
    // "move" takes 0.8 seconds, "die" 1.2.
    for (const float frame : {0.1f, 0.02f, 0.0005f, 0.8f, 4.0f}) {
        SCOPED_TRACE(frame);
        SkeletonPlayer player(Hero);
        int passes = 0;
        player.Complete.Add([&](const SkeletonEntry& entry) { passes += entry.Name == "move"; });
        player.Play(0, "move", true);
        // Four seconds are five passes of 0.8. The last frame is held back, since the fifth pass
        // may not be counted before it. With a frame of 4 seconds the loop does nothing, and a
        // single step has to report all five.
        const int frames = static_cast<int>(std::lround(4 / frame));
        for (int i = 1; i < frames; ++i) player.Advance(frame);
        EXPECT_LT(passes, 5);
        player.Advance(frame);
        EXPECT_EQ(passes, 5);
        EXPECT_TRUE(player.Current(0)->IsComplete);
        // The clip stands exactly at its end here, and steps of no length must not count that pass
        // again.
        for (int i = 0; i < 3; ++i) player.Advance(0);
        EXPECT_EQ(passes, 5);
    }
}

TEST(SkeletonPlayer, ListenerStartsTheNextClip) {
    SkeletonPlayer player(Hero);
    std::vector<std::string> ended;
    // The listener replaces the clip while the player is still telling of its end. In the same
    // step the new clip must not report an end of its own.
    player.Complete.Add([&](const SkeletonEntry& entry) {
        ended.emplace_back(entry.Name);
        if (entry.Name == "sence") player.Play(0, "idel", true);
    });
    player.Play(0, "sence", false);
    player.Advance(10);
    EXPECT_THAT(ended, ElementsAre("sence"));
    EXPECT_EQ(player.Current(0)->Name, "idel");
    EXPECT_FALSE(player.Current(0)->IsComplete);

    // Once at its end, a single pass stays there and is silent.
    player.Play(0, "die", false);
    // At double speed 0.59 seconds are 1.18 of the clip's 1.2, so it has not ended yet; the next
    // step takes it over the end, and the four after that stay silent.
    player.Speed = 2;
    player.Advance(0.59f);
    EXPECT_THAT(ended, ElementsAre("sence"));
    for (int i = 0; i < 5; ++i) player.Advance(0.5f);
    EXPECT_THAT(ended, ElementsAre("sence", "die"));

    // An unknown clip and an unknown track are refused, and what was playing stays as it was.
    EXPECT_FALSE(player.Play(0, "swim", true));
    EXPECT_FALSE(player.Play(99, "idel", true));
    EXPECT_EQ(player.Current(0)->Name, "die");
    EXPECT_TRUE(player.Current(0)->IsComplete);
    player.Empty(0, 0.2f);
    player.Advance(5);
    // Current still gives an entry to look at, but one that counts as empty.
    EXPECT_FALSE(*player.Current(0));
}

TEST(SkeletonPlayer, BonesMoveSmoothlyAndFollowTheClip) {
    SkeletonPlayer player(Hero);
    const float height = player.Figure().Height;
    ASSERT_EQ(player.FindBone("tail"), nullptr);
    // The poses are fetched once and read after every step, so they have to stay at their address
    // while clips change.
    const BonePose* head = player.FindBone("head");
    const BonePose* hand = player.FindBone("hand_front");
    EXPECT_NEAR(head->Position.y, height * 0.72f, height * 0.03f);

    float way = 0;
    for (const char* clip : {"move", "action1", "idel", "action3", "die"}) {
        player.Play(0, clip, false);
        for (int i = 0; i < 90; ++i) {
            const Vector2 before = hand->Position;
            player.Advance(1.0f / 60);
            // Measured as a share of the height, and across changes of clip too, so that a new
            // clip can't make the hand jump. The sum checked at the end rules out a hand that
            // never moves.
            const float step = glm::distance(before, hand->Position) / height;
            EXPECT_LT(step, 0.15f) << clip << " at " << i;
            way += step;
        }
    }
    EXPECT_GT(way, 3);
    EXPECT_LT(head->Position.y, height * 0.2f);  // it has fallen
}

TEST(Skeleton, FiguresDifferByAddressAndAreMadeOfConvexParts) {
    for (const char* address : {Hero, "CharacterSpine/21001", "Assets/AddressData/Prefabs/InBattleSpine/30001"}) {
        // One more digit makes another address, which must give other colours, while the same
        // address gives the same object again.
        const auto figure = Skeleton::Load(address), other = Skeleton::Load(std::string(address) + "0");
        EXPECT_EQ(Skeleton::Load(address), figure);
        EXPECT_FALSE(std::equal(figure->Parts.begin(), figure->Parts.end(), other->Parts.begin(), other->Parts.end(),
                                [](const auto& a, const auto& b) { return a.Fill == b.Fill; }));
        for (const Skeleton::Part& part : figure->Parts) {
            const size_t count = part.Outline.size();
            for (size_t i = 0; i < count; ++i) {
                const Vector2 a = part.Outline[i], b = part.Outline[(i + 1) % count], c = part.Outline[(i + 2) % count];
                // The cross product of two edges that follow each other. If it is positive at
                // every corner, the outline turns one way: (0,0), (1,0), (1,1) gives 1. The
                // remainder closes the outline at its last corners.
                EXPECT_GT((b.x - a.x) * (c.y - b.y) - (b.y - a.y) * (c.x - b.x), 0)
                    << address << ", part " << &part - figure->Parts.data() << ", corner " << i;
            }
        }
    }
}
