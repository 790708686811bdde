/*
 * Keeps the table of component types, manages the memory of buffers and builds queries. A type
 * gets its id from Register on first use, and its entry in the table then serves all code that
 * handles components without knowing their C++ type. The buffer functions are such code: they move
 * raw bytes by the sizes in ComponentInfo.
 */
#include "engine/Ecs/Component.h"

#include "engine/Ecs/Buffer.h"
#include "engine/Ecs/Query.h"

namespace Engine {
namespace {
// The static in IdOf guards one type; this guards the table against different types registering at
// once.
std::mutex s_registering;
std::atomic<int> s_known = 0;
}  // namespace

// A fixed array never moves, so references to its entries outlast later registrations.
ComponentInfo Detail::s_components[MaxComponentTypes];

uint16_t Detail::Register(const ComponentInfo& info) {
    std::lock_guard guard(s_registering);
    const int id = s_known;
    if (id == MaxComponentTypes) throw std::length_error("more component types than MaxComponentTypes");
    s_components[id] = info;
    s_components[id].Id = static_cast<uint16_t>(id);
    // Raised after the entry is complete, because Known reads the count without the lock.
    s_known = id + 1;
    return static_cast<uint16_t>(id);
}

std::string Detail::TypeName(std::string_view function) {
    // The compiler's text ends in "[with T = Name]" or "[T = Name]".
    const size_t start = function.find("T = ") + 4;
    return std::string(function.substr(start, function.find_first_of("];", start) - start));
}

std::string ComponentInfo::Name() const {
    return Detail::TypeName(Function);
}

std::vector<ComponentType> ComponentType::Known() {
    std::vector<ComponentType> known;
    for (int id = 0; id < s_known; ++id) known.emplace_back(static_cast<uint16_t>(id));
    return known;
}

// Never shrinks. With a BufferRoom of 8 the first element makes room for 8, the ninth for 16, and
// a Resize to 100 then for exactly 100. Growing moves the elements, so pointers to them end here.
void Detail::Reserve(BufferData& buffer, const ComponentInfo& info, int32_t capacity) {
    if (capacity <= buffer.Capacity) return;
    capacity = std::max({capacity, static_cast<int32_t>(info.BufferRoom), buffer.Capacity * 2});
    void* elements = ::operator new(size_t(capacity) * info.ElementSize, std::align_val_t(16));
    if (buffer.Size) std::memcpy(elements, buffer.Elements, size_t(buffer.Size) * info.ElementSize);
    ::operator delete(buffer.Elements, std::align_val_t(16));
    buffer.Elements = elements;
    buffer.Capacity = capacity;
}

// The element must not lie in this buffer, as Reserve may free it before it is copied.
void Detail::Append(BufferData& buffer, const ComponentInfo& info, const void* element) {
    Reserve(buffer, info, buffer.Size + 1);
    std::memcpy(static_cast<std::byte*>(buffer.Elements) + size_t(buffer.Size) * info.ElementSize, element,
                info.ElementSize);
    ++buffer.Size;
}

void Detail::CopyBuffer(BufferData& to, const BufferData& from, const ComponentInfo& info) {
    if (&to == &from) return;
    // Keeps Reserve from carrying over elements that are about to be overwritten.
    to.Size = 0;
    Reserve(to, info, from.Size);
    if (from.Size) std::memcpy(to.Elements, from.Elements, size_t(from.Size) * info.ElementSize);
    to.Size = from.Size;
}

namespace {

void Merge(ComponentTypes& into, const ComponentTypes& types) {
    for (const ComponentType type : types)
        if (std::find(into.begin(), into.end(), type) == into.end()) into.push_back(type);
}

}  // namespace

Query::Query() : m_none(TypesOf<Disabled, Prototype>()) {}

Query::Query(const ComponentTypes& all, const ComponentTypes& any, const ComponentTypes& none) : Query() {
    *this = With(all, any, none);
}

Query Query::With(const ComponentTypes& all, const ComponentTypes& any, const ComponentTypes& none) const {
    Query query = *this;
    Merge(query.m_all, all);
    Merge(query.m_any, any);
    // Asking for a tag lifts its exclusion. This comes before `none` is merged, so a tag that the
    // same call excludes stays excluded.
    for (const ComponentTypes& asked : {all, any})
        for (const ComponentType type : asked)
            if (type == ComponentType::Of<Disabled>() || type == ComponentType::Of<Prototype>())
                std::erase(query.m_none, type);
    Merge(query.m_none, none);
    return query;
}

// Lifts even an exclusion that was asked for by name; a later None<Disabled>() restores it.
Query Query::EvenDisabled() const {
    Query query = *this;
    std::erase(query.m_none, ComponentType::Of<Disabled>());
    std::erase(query.m_none, ComponentType::Of<Prototype>());
    return query;
}

}  // namespace Engine
