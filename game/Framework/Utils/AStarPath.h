#pragma once

#include <cstdint>
#include <vector>

// A cell of a grid.
struct POS {
    int32_t mX = 0, mY = 0;
    bool operator==(const POS&) const = default;
};

// Finds ways over a grid, from neighbour to neighbour without diagonals. Which cells can be entered is up to the
// derived class.
class AStarPath {
public:
    AStarPath(int32_t width, int32_t height) : mTitleX(width), mTitleY(height) {}
    virtual ~AStarPath() = default;

    int32_t mTitleX, mTitleY;  // width and height in cells

    // Asked once for each cell in a search, and for its ends, which may lie outside the grid.
    virtual bool CanPass(int32_t x, int32_t z) const = 0;

    bool InMap(int32_t x, int32_t z) const { return x >= 0 && x < mTitleX && z >= 0 && z < mTitleY; }
    int32_t GetCellIndex(int32_t x, int32_t z) const { return x + z * mTitleX; }
    POS ToCellPos(int32_t nIndex) const { return {nIndex % mTitleX, nIndex / mTitleX}; }

    // From the end back to the beginning, both included; empty when there is no way. A cell keeps the way by which it
    // was found first, so a shorter one can be missed.
    std::vector<POS> FindPath(POS begin, POS end) const;
};
