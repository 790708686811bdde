/*
 * Links the taken cells of a grid to their neighbours in the same row and column. Links are stored
 * as identifiers and resolved by a linear search through linkList, which shares ownership of the
 * cells. Insert() finds neighbours by position and ties both sides, while Remove() follows the
 * stored links to join or part them. Rows and columns run through the same code by way of Axes.
 */
#include "game/Account/Data/FourWayLinkList.h"

#include "engine/Core/Log.h"
#include "engine/Core/Random.h"

namespace VK_Base::Data {

using Cell = FourWayLinkListElement;

// Along is the coordinate that differs between neighbours, Across the one they share. Back leads
// to smaller numbers, Forward to larger ones.
struct FourWayLinkList::Axis {
    int32_t Cell::*Along;
    int32_t Cell::*Across;
    Data::Guid Cell::*Back;
    Data::Guid Cell::*Forward;
};
const FourWayLinkList::Axis FourWayLinkList::Axes[2] = {{&Cell::X, &Cell::Y, &Cell::Left, &Cell::Right},
                                                        {&Cell::Y, &Cell::X, &Cell::Down, &Cell::Up}};

Guid Guid::NewGuid() {
    uint8_t bytes[16];
    Engine::SharedSphereRandom().Bytes(bytes);
    Guid guid;
    std::memcpy(&guid, bytes, sizeof guid);
    return guid;
}

FourWayLinkList::Element FourWayLinkList::Search(int32_t x, int32_t y) const {
    for (const Element& element : linkList)
        if (element->X == x && element->Y == y) return element;
    return nullptr;
}

FourWayLinkList::Element FourWayLinkList::Search(const Data::Guid& guid) const {
    for (const Element& element : linkList)
        if (element->Guid == guid) return element;
    // Remove() relies on this never being null, since it dereferences the result at once.
    throw std::out_of_range("no element has this identifier");
}

FourWayLinkList::Element FourWayLinkList::Neighbour(const Cell& of, const Axis& axis, int direction) const {
    Element nearest;
    int32_t distance = 0;
    for (const Element& element : linkList) {
        // The direction is 1 or -1 and makes distances on the wanted side positive. Looking back
        // from 5, a cell at 3 is 2 away and one at 7 is -2, which is skipped. Without links across
        // gaps the cell at 3 is skipped too.
        const int32_t away = direction * ((*element).*axis.Along - of.*axis.Along);
        if ((*element).*axis.Across != of.*axis.Across || away <= 0 || (!m_acrossGaps && away > 1)) continue;
        if (!nearest || away < distance) {
            nearest = element;
            distance = away;
        }
    }
    return nearest;
}

FourWayLinkList::Element FourWayLinkList::Insert(int32_t x, int32_t y) {
    if (const Element taken = Search(x, y)) {
        Engine::Log::Error("插入位置已存在元素");
        return taken;
    }
    const auto added = std::make_shared<Cell>();
    added->X = x;
    added->Y = y;
    added->Guid = Guid::NewGuid();
    // Both sides are tied. In a compact row with 3 and 7, inserting 5 overwrites the links these
    // two had to each other.
    for (const Axis& axis : Axes) {
        if (const Element back = Neighbour(*added, axis, -1)) {
            (*added).*axis.Back = back->Guid;
            (*back).*axis.Forward = added->Guid;
        }
        if (const Element forward = Neighbour(*added, axis, 1)) {
            (*added).*axis.Forward = forward->Guid;
            (*forward).*axis.Back = added->Guid;
        }
    }
    linkList.push_back(added);
    return added;
}

bool FourWayLinkList::Remove(const Element& element) {
    const auto found = std::find(linkList.begin(), linkList.end(), element);
    // Elements are matched by pointer, so a copy with the same position is not found and gives
    // false, as null does.
    if (!element || found == linkList.end()) return false;
    for (const Axis& axis : Axes) {
        const Data::Guid back = (*element).*axis.Back, forward = (*element).*axis.Forward;
        // Those on both sides now see each other, or a gap.
        if (!back.IsEmpty()) (*Search(back)).*axis.Forward = m_acrossGaps ? forward : Data::Guid();
        if (!forward.IsEmpty()) (*Search(forward)).*axis.Back = m_acrossGaps ? back : Data::Guid();
        // In a compact list the removed element keeps its old links. Whoever still holds it can
        // follow them only while those neighbours remain in the list.
        if (!m_acrossGaps) (*element).*axis.Back = (*element).*axis.Forward = {};
    }
    linkList.erase(found);
    return true;
}

bool CompactFourWayLinkList::Remove(int32_t x, int32_t y) {
    const Element element = Search(x, y);
    if (!element) Engine::Log::Error("该位置不存在元素");
    return element && Remove(element);
}

}  // namespace VK_Base::Data
