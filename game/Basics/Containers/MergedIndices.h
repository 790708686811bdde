#pragma once
// In reserve: for jobs that work on what has the same key.

#include <unordered_map>

#include "engine/Jobs/Jobs.h"

namespace Varnok {

// Merges what has the same key. The first value of a key is its representative, and each further one comes with it.
template <class T>
concept IJobMultiHashMapMergedIndices = requires(const T& job, int32_t index, int32_t cellIndex) {
    job.ExecuteFirst(index);
    job.ExecuteNext(cellIndex, index);
};

struct JobUniqueHashExtensions {
    // On all cores, and ends before it returns. The calls for one key come in order, on one worker; they may write to
    // whatever belongs to its values.
    template <IJobMultiHashMapMergedIndices T, class K, class Hash>
    static void Schedule(const T& job, const std::unordered_multimap<K, int32_t, Hash>& map, int batchSize) {
        Engine::Jobs::For(static_cast<int>(map.bucket_count()), batchSize, [&](int number) {
            const auto bucket = static_cast<size_t>(number);
            // Equal keys stand side by side.
            for (auto entry = map.begin(bucket), first = entry; entry != map.end(bucket); ++entry)
                if (entry == first || entry->first != first->first)
                    job.ExecuteFirst((first = entry)->second);
                else
                    job.ExecuteNext(first->second, entry->second);
        });
    }
};

}  // namespace Varnok
