/*
 * Searches a grid for a way by always going on from the open cell with the lowest estimated cost.
 * Found cells stay in one growing vector; the queue and the links back to the previous cell are
 * indices into it, which remain valid when the vector reallocates.
 */
#include "game/Framework/Utils/AStarPath.h"

#include <queue>

#include "game/Framework/LOG.h"

namespace {

struct CellData {
    POS Place;
    float mG;       // steps from the beginning
    float mCost;    // with the straight way to the end
    int mPrevious;  // -1 for the beginning
};

float Distance(POS a, POS b) {
    const float x = static_cast<float>(a.mX - b.mX), y = static_cast<float>(a.mY - b.mY);
    return std::sqrt(x * x + y * y);
}

}  // namespace

std::vector<POS> AStarPath::FindPath(POS begin, POS end) const {
    if (!CanPass(end.mX, end.mY)) {
        LOG::logError(Engine::Format("the end pos not canPass : [{0} : {1}]", end.mX, end.mY));
        return {};
    }
    // The begin is used as an index into visited right away, so it must lie in the map as well.
    if (!CanPass(begin.mX, begin.mY) || !InMap(begin.mX, begin.mY)) {
        LOG::logError(Engine::Format("the begin pos not canPass : [{0} : {1}]", begin.mX, begin.mY));
        return {};
    }

    std::vector<bool> visited(size_t(mTitleX) * mTitleY);
    std::vector<CellData> cells = {{begin, 0, 0, -1}};
    visited[GetCellIndex(begin.mX, begin.mY)] = true;
    // The cheapest cell comes first, and of equal ones that which was found first.
    const auto isLater = [&](int a, int b) {
        return cells[a].mCost != cells[b].mCost ? cells[a].mCost > cells[b].mCost : a > b;
    };
    std::priority_queue<int, std::vector<int>, decltype(isLater)> open(isLater);
    int current = 0;
    while (!(cells[current].Place == end)) {
        const auto [x, y] = cells[current].Place;
        for (const POS next : {POS{x, y - 1}, POS{x, y + 1}, POS{x - 1, y}, POS{x + 1, y}}) {
            if (!InMap(next.mX, next.mY) || visited[GetCellIndex(next.mX, next.mY)]) continue;
            // Marked before CanPass is asked, so that a blocked cell isn't asked again from
            // another neighbour.
            visited[GetCellIndex(next.mX, next.mY)] = true;
            if (!CanPass(next.mX, next.mY)) continue;
            const float steps = cells[current].mG + 1;
            // From (0, 0) to (3, 4), the step to (0, 1) costs 1 + 4.24 and that to (1, 0) costs 1
            // + 4.47, so (0, 1) is taken first.
            cells.push_back({next, steps, steps + Distance(next, end), current});
            open.push(static_cast<int>(cells.size()) - 1);
        }
        if (open.empty()) return {};
        current = open.top();
        open.pop();
    }
    std::vector<POS> path;
    for (; current >= 0; current = cells[current].mPrevious) path.push_back(cells[current].Place);
    return path;
}
