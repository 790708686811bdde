/*
 * Follows one counted object from creation through Destroy to its release, seen through strong and
 * weak references. Destroying only marks it: references then test false, but the memory stays
 * until the last strong one is dropped.
 */
#include "engine/Core/Ref.h"

using namespace Engine;

namespace {
struct Thing : Counted {
    explicit Thing(int& frees) : Frees(frees) {}
    ~Thing() override { ++Frees; }
    void Destroy() { MarkDestroyed(); }
    int& Frees;
    int Field = 7;
};
}  // namespace

TEST(Ref, DestroyedObjectTestsFalseButStaysReadableUntilTheLastHolderLetsGo) {
    int frees = 0;
    auto thing = Make<Thing>(frees);
    Weak<Thing> weak(thing);
    Ref<Counted> other = thing;
    EXPECT_TRUE(weak);

    thing->Destroy();
    EXPECT_FALSE(thing);
    EXPECT_TRUE(other == nullptr);
    EXPECT_FALSE(weak);
    EXPECT_EQ(thing->Field, 7);
    EXPECT_EQ(frees, 0);

    // Two strong references are left, so the count of frees moves only after both are cleared.
    thing = nullptr;
    other = nullptr;
    EXPECT_EQ(frees, 1);
    EXPECT_FALSE(weak.Lock());
    EXPECT_THROW(thing->Field = 1, NullReferenceError);
}
