#include "engine/Ecs/Storage.h"

#include "engine/Ecs/Buffer.h"

namespace Engine::Detail {

void IndexSet::Grow(uint32_t word) {
    // In whole groups, so that a search may read every word of a group that it has.
    const size_t groups = std::max<size_t>(word / 64 + 1, m_groups.size() * 2);
    m_groups.resize(groups);
    m_words.resize(groups * 64);
}

void IndexSet::Clear() {
    m_words.clear();
    m_groups.clear();
    m_count = 0;
}

uint32_t IndexSet::First() const {
    for (uint32_t group = 0; group < m_groups.size(); ++group) {
        if (!m_groups[group]) continue;
        const uint32_t word = group * 64 + std::countr_zero(m_groups[group]);
        return word * 64 + std::countr_zero(m_words[word]);
    }
    return Nothing;
}

void Pool::MakePage(uint32_t word) {
    if (word >= m_pages.size()) m_pages.resize(std::max<size_t>(word + 1, m_pages.size() * 2));
    if (m_pages[word]) return;
    const size_t size = size_t(64) * Info.Size;
    if (!m_sparePages) {
        // Neighbouring pages lie side by side, which a walk over all entities feels.
        m_sparePages = std::clamp<uint32_t>(static_cast<uint32_t>(m_blocks.size() * 4), 1, 64);
        m_spare = static_cast<std::byte*>(::operator new(size* m_sparePages, std::align_val_t(64)));
        m_blocks.push_back(m_spare);
    }
    m_pages[word] = m_spare;
    m_spare += size;
    --m_sparePages;
}

void Pool::Put(uint32_t index, const void* value) {
    const bool present = Held.Has(index);
    if (!present) Held.Insert(index);
    if (Info.IsTag()) return;

    MakePage(index / 64);
    void* at = At(index);
    if (Info.IsBuffer()) {
        if (!present) new (at) BufferData;
        if (value) CopyBuffer(*static_cast<BufferData*>(at), *static_cast<const BufferData*>(value), Info);
        return;
    }
    if (Info.IsPlain && value) {
        std::memmove(at, value, Info.Size);
        return;
    }
    if (value == at) return;
    if (present && !Info.IsPlain) Info.Destroy(at);
    if (value)
        Info.Copy(at, value);
    else
        Info.Construct(at);
}

void Pool::Remove(uint32_t index) {
    Held.Erase(index);
    if (Info.IsPlain) return;
    if (Info.IsBuffer())
        ::operator delete(static_cast<BufferData*>(At(index))->Elements, std::align_val_t(16));
    else
        Info.Destroy(At(index));
}

void Pool::Clear() {
    if (!Info.IsPlain)
        for (uint32_t index; (index = Held.First()) != IndexSet::Nothing;) Remove(index);
    Held.Clear();
    for (std::byte* block : m_blocks) ::operator delete(block, std::align_val_t(64));
    m_blocks.clear();
    m_pages.clear();
    m_spare = nullptr;
    m_sparePages = 0;
}

std::vector<int16_t> s_versions;

namespace {
constexpr int16_t LastVersion = 32767;
IndexSet s_free;
}  // namespace

Entity TakeHandle() {
    // The lowest free index: entities lie close together, and the same battle numbers them alike in every run. Index 0
    // stays unused, because actor ids count from 1.
    uint32_t index = s_free.First();
    if (index == IndexSet::Nothing) {
        index = std::max<uint32_t>(static_cast<uint32_t>(s_versions.size()), 1);
        s_versions.resize(index + 1);
    } else {
        s_free.Erase(index);
    }
    const auto version = static_cast<int16_t>(1 - s_versions[index]);
    s_versions[index] = version;
    return {static_cast<int32_t>(index), version};
}

void ReleaseHandle(Entity entity) {
    const auto index = static_cast<uint32_t>(entity.Index);
    s_versions[index] = static_cast<int16_t>(-entity.Version);
    if (entity.Version != LastVersion) s_free.Insert(index);  // else no version is left for it
}

}  // namespace Engine::Detail
