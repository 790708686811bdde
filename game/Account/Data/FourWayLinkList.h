#pragma once
// In reserve: for lists whose entries hang in two orders at once.

#include <cstdint>
#include <memory>
#include <vector>

namespace VK_Base::Data {

struct Guid {
    uint64_t High = 0, Low = 0;  // both 0 for none

    bool IsEmpty() const { return High == 0 && Low == 0; }
    bool operator==(const Guid&) const = default;
    static Guid NewGuid();
};

// A cell of a grid, and its neighbours in the four directions. Right and up the numbers grow.
class FourWayLinkListElement {
public:
    int32_t X = 0, Y = 0;
    Data::Guid Guid;
    Data::Guid Up, Down, Left, Right;
};

// Cells that are taken, linked so that one can walk along a row or a column. For small grids.
class FourWayLinkList {
public:
    using Element = std::shared_ptr<FourWayLinkListElement>;

    // The new element, or the one that is there already.
    Element Insert(int32_t x, int32_t y);
    Element Insert(const FourWayLinkListElement& element) { return Insert(element.X, element.Y); }
    bool Remove(const Element& element);
    Element Search(int32_t x, int32_t y) const;  // null when the cell is free
    // Throws std::out_of_range when there is none.
    Element Search(const Guid& guid) const;
    Element FindByGuid(const Guid& guid) const { return Search(guid); }

    std::vector<Element> linkList;  // in the order of insertion

protected:
    explicit FourWayLinkList(bool acrossGaps) : m_acrossGaps(acrossGaps) {}

private:
    struct Axis;
    static const Axis Axes[2];
    Element Neighbour(const FourWayLinkListElement& of, const Axis& axis, int direction) const;

    bool m_acrossGaps;
};

// Neighbours are the nearest elements, however far away.
class CompactFourWayLinkList : public FourWayLinkList {
public:
    CompactFourWayLinkList() : FourWayLinkList(true) {}
    using FourWayLinkList::Remove;
    bool Remove(int32_t x, int32_t y);
};

// Neighbours are elements next to each other; gaps end a chain.
class LooseFourWayLinkList : public FourWayLinkList {
public:
    LooseFourWayLinkList() : FourWayLinkList(false) {}
};

}  // namespace VK_Base::Data
