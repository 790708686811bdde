#pragma once

#include <bit>
#include <vector>

#include "engine/Core/Ref.h"
#include "engine/Ecs/Component.h"
#include "engine/Ecs/Entity.h"

// How a world keeps its components. Game code uses World.h.
namespace Engine::Detail {

// A set of entity indices: a bit each, and above them a bit for each word that isn't empty, so that a search skips 4096
// absent entities at a time.
class IndexSet {
public:
    bool Has(uint32_t index) const {
        const uint32_t word = index / 64;
        return word < m_words.size() && (m_words[word] >> (index % 64) & 1);
    }
    uint64_t Word(uint32_t word) const { return word < m_words.size() ? m_words[word] : 0; }
    // Which of the 64 words from 64 * group on hold anything.
    uint64_t Group(uint32_t group) const { return group < m_groups.size() ? m_groups[group] : 0; }
    uint32_t GroupCount() const { return static_cast<uint32_t>(m_groups.size()); }
    uint32_t Count() const { return m_count; }

    // The index has to be absent, and present, respectively.
    void Insert(uint32_t index) {
        const uint32_t word = index / 64;
        if (word >= m_words.size()) Grow(word);
        m_words[word] |= uint64_t(1) << (index % 64);
        m_groups[word / 64] |= uint64_t(1) << (word % 64);
        ++m_count;
    }
    void Erase(uint32_t index) {
        const uint32_t word = index / 64;
        m_words[word] &= ~(uint64_t(1) << (index % 64));
        if (!m_words[word]) m_groups[word / 64] &= ~(uint64_t(1) << (word % 64));
        --m_count;
    }
    void Clear();
    static constexpr uint32_t Nothing = ~0u;
    uint32_t First() const;

private:
    void Grow(uint32_t word);
    std::vector<uint64_t> m_words, m_groups;
    uint32_t m_count = 0;
};

// The components of one type. Their addresses stay put: data lies in pages of 64 entities that are kept once made.
// Counted, since lookups may outlive the world; they then find it empty.
class Pool : public Counted {
public:
    explicit Pool(const ComponentInfo& info) : Info(info) {}
    ~Pool() override { Clear(); }

    bool Has(uint32_t index) const { return Held.Has(index); }
    void* At(uint32_t index) const {
        return static_cast<std::byte*>(m_pages[index / 64]) + size_t(index % 64) * Info.Size;
    }
    void* const* Pages() const { return m_pages.data(); }

    // `value` null: the type's own defaults. Overwrites what is there.
    void Put(uint32_t index, const void* value);
    void Remove(uint32_t index);
    void Clear();

    const ComponentInfo& Info;
    IndexSet Held;

private:
    void MakePage(uint32_t word);
    std::vector<void*> m_pages;
    std::vector<std::byte*> m_blocks;
    std::byte* m_spare = nullptr;  // pages that are allocated and not used yet
    uint32_t m_sparePages = 0;
};

// Versions by entity index, for all worlds of the process. Main thread.
extern std::vector<int16_t> s_versions;  // negative while the index is free

inline bool IsCurrent(Entity entity) {
    return entity.Version > 0 && uint32_t(entity.Index) < s_versions.size()
           && s_versions[uint32_t(entity.Index)] == entity.Version;
}
Entity TakeHandle();
void ReleaseHandle(Entity entity);

}  // namespace Engine::Detail
