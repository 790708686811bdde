/*
 * Packs rectangles with the same tool at two levels: one Strip divides the height of a page among
 * shelves, another the width of a shelf among rectangles. Take finds a place, and Free looks it up
 * again by its page, X and Y, so a spot has to come back unchanged. The pieces of a Strip are in
 * ascending order and cover its length without gaps.
 */
#include "engine/Render/Shelves.h"

namespace Engine {

std::optional<int> Shelves::Strip::Take(int length) {
    for (size_t i = 0; i < Pieces.size(); ++i) {
        // The first free piece that is long enough is split: 30 out of a free 100 leaves 0 to 30
        // used and 30 to 100 free.
        if (Pieces[i].Used || Pieces[i].Length < length) continue;
        const int start = Pieces[i].Start, rest = Pieces[i].Length - length;
        Pieces[i] = {start, length, true};
        if (rest > 0) Pieces.insert(Pieces.begin() + long(i) + 1, {start + length, rest, false});
        return start;
    }
    return {};
}

void Shelves::Strip::Free(int start) {
    const auto piece = std::find_if(Pieces.begin(), Pieces.end(), [&](const Piece& p) { return p.Start == start; });
    if (piece == Pieces.end()) return;
    piece->Used = false;
    const auto join = [&](size_t i) {
        if (i + 1 >= Pieces.size() || Pieces[i].Used || Pieces[i + 1].Used) return;
        Pieces[i].Length += Pieces[i + 1].Length;
        Pieces.erase(Pieces.begin() + long(i) + 1);
    };
    const size_t i = size_t(piece - Pieces.begin());
    // The right neighbour comes first, since joining with the left one removes piece i. Free
    // neighbours never stay apart, so an unused strip is a single piece again, as IsFree expects.
    join(i);
    if (i > 0) join(i - 1);
}

std::optional<PageSpot> Shelves::Take(int width, int height, bool grows) {
    if (width > m_side || height > m_side) return {};
    // First a shelf of nearly this height, then a new shelf, and at last whatever is high enough.
    const auto onShelf = [&](int highest) -> std::optional<PageSpot> {
        for (size_t page = 0; page < m_pages.size(); ++page)
            for (Shelf& shelf : m_pages[page].Shelves)
                if (shelf.Height >= height && shelf.Height <= highest)
                    if (const auto x = shelf.Room.Take(width)) return PageSpot{int(page), *x, shelf.Y, width, height};
        return {};
    };
    // For a height of 64, shelves from 64 to 74 will do, which limits the waste.
    if (const auto spot = onShelf(height + height / 8 + 2)) return spot;
    for (size_t page = 0; page < m_pages.size(); ++page)
        if (const auto y = m_pages[page].Heights.Take(height)) {
            m_pages[page].Shelves.push_back({*y, height, Strip(m_side)});
            m_pages[page].Shelves.back().Room.Take(width);
            return PageSpot{int(page), 0, *y, width, height};
        }
    if (const auto spot = onShelf(m_side)) return spot;
    if (!grows || Pages() == m_maxPages) return {};
    m_pages.push_back({Strip(m_side), {}});
    // An empty page has room for anything up to its side, so this calls itself only once.
    return Take(width, height);
}

void Shelves::Free(const PageSpot& spot) {
    if (spot.Page >= Pages()) return;
    Page& page = m_pages[size_t(spot.Page)];
    const auto shelf =
        std::find_if(page.Shelves.begin(), page.Shelves.end(), [&](const Shelf& s) { return s.Y == spot.Y; });
    if (shelf == page.Shelves.end()) return;
    shelf->Room.Free(spot.X);
    if (!shelf->Room.IsFree()) return;
    // An unused shelf returns its height, so that one of another height can stand there.
    page.Heights.Free(shelf->Y);
    page.Shelves.erase(shelf);
}

}  // namespace Engine
