#pragma once

#include <atomic>
#include <cstdint>
#include <type_traits>
#include <vector>

namespace Varnok {

// Hands out consecutive ids, on any thread: 1, 2, 3, or from another origin on. After the last number of T comes its
// first.
template <class T>
class IDGenerator {
public:
    explicit IDGenerator(T origin = 0) : m_Next(static_cast<Number>(origin)) {}
    void Reset() { SetNext(0); }
    // The next id is the one after it.
    void SetNext(T origin) { m_Next = static_cast<Number>(origin); }
    // The last id handed out, or the origin.
    T GetNext() const { return static_cast<T>(m_Next.load()); }
    T GenerateID() { return static_cast<T>(m_Next.fetch_add(1) + 1); }
    // In one run, also while other threads ask.
    std::vector<T> GenerateIDs(int32_t count) {
        std::vector<T> ids(count > 0 ? static_cast<size_t>(count) : 0);
        Number next = m_Next.fetch_add(static_cast<Number>(ids.size()));
        for (T& id : ids) id = static_cast<T>(++next);
        return ids;
    }

private:
    using Number = std::make_unsigned_t<T>;  // these wrap around
    std::atomic<Number> m_Next;
};

using IntIDGenerator = IDGenerator<int32_t>;
using UIntIDGenerator = IDGenerator<uint32_t>;

}  // namespace Varnok
