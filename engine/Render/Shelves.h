#pragma once

#include <optional>
#include <vector>

namespace Engine {

// A part of one of several equal square pages.
struct PageSpot {
    int Page = 0, X = 0, Y = 0, Width = 0, Height = 0;
    bool operator==(const PageSpot&) const = default;
};

// Finds room for rectangles on pages. Rectangles stand side by side on shelves as high as the first of them.
class Shelves {
public:
    Shelves(int side, int maxPages, int pages = 0)
        : m_side(side), m_maxPages(maxPages), m_pages(size_t(pages), Page{Strip(side), {}}) {}

    // None when all pages are full, or for a rectangle larger than a page. Without `grows` there are no more pages than
    // before.
    std::optional<PageSpot> Take(int width, int height, bool grows = true);
    void Free(const PageSpot& spot);
    void Clear() { m_pages.clear(); }

    int Side() const { return m_side; }
    int Pages() const { return int(m_pages.size()); }

private:
    // A length that is handed out piece by piece.
    struct Strip {
        struct Piece {
            int Start, Length;
            bool Used;
        };
        std::vector<Piece> Pieces;
        explicit Strip(int length) : Pieces{{0, length, false}} {}
        std::optional<int> Take(int length);
        void Free(int start);
        bool IsFree() const { return Pieces.size() == 1 && !Pieces[0].Used; }
    };
    struct Shelf {
        int Y, Height;
        Strip Room;
    };
    struct Page {
        Strip Heights;
        std::vector<Shelf> Shelves;
    };
    int m_side, m_maxPages;
    std::vector<Page> m_pages;
};

}  // namespace Engine
