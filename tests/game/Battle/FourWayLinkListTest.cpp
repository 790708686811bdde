/*
 * Compares two lists that link points on a grid to their neighbours in four directions. The
 * compact one links the nearest element in a row or column across any gap, and closes the gap on
 * removal; the loose one links only elements one step apart. Both are printed as text in order of
 * insertion.
 */
#include "game/Account/Data/FourWayLinkList.h"

#include "engine/Core/Format.h"

using namespace VK_Base::Data;

// "x,y: left right down up" of each element, 0 for none.
template <class List>
static std::string Links(const List& list) {
    std::string text;
    for (const auto& element : list.linkList) {
        text += Engine::Format("{0},{1}:", element->X, element->Y);
        for (const Guid& link : {element->Left, element->Right, element->Down, element->Up}) {
            // Ids are turned into coordinates, since a Guid cannot be written into an expected
            // text.
            const auto other = link.IsEmpty() ? nullptr : list.Search(link);
            text += other ? Engine::Format(" {0},{1}", other->X, other->Y) : " 0";
        }
        text += "; ";
    }
    return text;
}

TEST(FourWayLinkList, NeighboursAreTheNearestOrThoseNextToEachOther) {
    CompactFourWayLinkList compact;
    compact.Insert(1, 0);
    compact.Insert(5, 0);
    const auto middle = compact.Insert(3, 0);
    compact.Insert(3, 9);
    // A place that is taken keeps its element, and its id is returned.
    EXPECT_EQ(compact.Insert(3, 0), middle);
    EXPECT_EQ(Links(compact), "1,0: 0 3,0 0 0; 5,0: 3,0 0 0 0; 3,0: 1,0 5,0 0 3,9; 3,9: 0 0 3,0 0; ");
    EXPECT_TRUE(compact.Remove(middle));
    EXPECT_FALSE(compact.Remove(middle));
    EXPECT_EQ(Links(compact), "1,0: 0 5,0 0 0; 5,0: 1,0 0 0 0; 3,9: 0 0 0 0; ");

    LooseFourWayLinkList loose;
    for (const auto& [x, y] : {std::pair(1, 0), {3, 0}, {2, 0}, {2, 1}}) loose.Insert(x, y);
    EXPECT_EQ(Links(loose), "1,0: 0 2,0 0 0; 3,0: 2,0 0 0 0; 2,0: 1,0 3,0 0 2,1; 2,1: 0 0 2,0 0; ");
    // 1 and 3 are two steps apart, so they stay unlinked once 2 is gone.
    loose.Remove(loose.Search(2, 0));
    EXPECT_EQ(Links(loose), "1,0: 0 0 0 0; 3,0: 0 0 0 0; 2,1: 0 0 0 0; ");
}
