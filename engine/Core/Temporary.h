#pragma once

#include <cstddef>
#include <memory>

#include "engine/Core/Type.h"

namespace Engine {

// A default value of a type that is known at run time only.
class Temporary {
public:
    explicit Temporary(const Type& type) : m_type(type), m_memory(new std::byte[type.Size + type.Alignment]) {
        const auto address = reinterpret_cast<uintptr_t>(m_memory.get());
        m_object = m_memory.get() + (type.Alignment - address % type.Alignment) % type.Alignment;
        type.Construct(m_object);
    }
    ~Temporary() { m_type.Destroy(m_object); }
    Temporary(const Temporary&) = delete;
    void* Get() { return m_object; }

private:
    const Type& m_type;
    std::unique_ptr<std::byte[]> m_memory;
    std::byte* m_object;
};

}  // namespace Engine
