/*
 * Groups 3000 indices under 40 keys on four workers and checks that each key gets a single
 * representative, which gathers the sum of its key's indices.
 */
#include "game/Basics/Containers/MergedIndices.h"

#include <gtest/gtest.h>

#include "tests/Workers.h"

using namespace Varnok;

namespace {

// Almost everything shares a bucket.
struct Rough {
    size_t operator()(int key) const { return static_cast<size_t>(key % 3); }
};
struct Sum {
    std::vector<int>& Sums;
    std::vector<int>& Firsts;
    void ExecuteFirst(int32_t index) const { Sums[size_t(index)] = index, Firsts[size_t(index)] = index; }
    // Sums[first] is changed without a lock or an atomic, so the calls that share a representative
    // must not overlap.
    void ExecuteNext(int32_t first, int32_t index) const {
        Sums[size_t(first)] += index, Firsts[size_t(index)] = first;
    }
};

}  // namespace

TEST(MergedIndicesTest, EachKeyHasOneRepresentative) {
    constexpr int Count = 3000, Keys = 40;
    std::unordered_multimap<int, int32_t, Rough> map;
    for (int i = 0; i < Count; ++i) map.insert({i * 7 % Keys, i});
    const Workers team(4);
    // An index that no call reaches keeps -1 in firsts, and -1 * 7 % 40 is -7, which equals no
    // key.
    std::vector<int> sums(Count, -1), firsts(Count, -1);
    JobUniqueHashExtensions::Schedule(Sum{sums, firsts}, map, 1);
    std::map<int, int> expected, found, representatives;
    for (int i = 0; i < Count; ++i) {
        expected[i * 7 % Keys] += i;
        EXPECT_EQ(firsts[size_t(i)] * 7 % Keys, i * 7 % Keys);
        if (firsts[size_t(i)] == i) found[i * 7 % Keys] += sums[size_t(i)], ++representatives[i * 7 % Keys];
    }
    EXPECT_EQ(found, expected);
    for (const auto& [key, count] : representatives) EXPECT_EQ(count, 1) << key;
}
