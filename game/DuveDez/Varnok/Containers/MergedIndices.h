#pragma once

#include <unordered_map>

#include "engine/Jobs/Jobs.h"

namespace Varnok {

// Merges what has the same key, on all cores. The first value of a key becomes its representative:
//     job.ExecuteFirst(value);
//     job.ExecuteNext(first, value);   // for each further one
// The calls for one key come in order, on one worker; they may write to whatever belongs to its values.
template <class K, class Hash, class T>
void MergeIndices(const std::unordered_multimap<K, int32_t, Hash>& map, int batchSize, const T& job) {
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

}  // namespace Varnok
