#pragma once

#include <istream>
#include <memory>

namespace Engine {

// A part of another stream as a stream of its own, which can be read and sought. Several windows may share one source,
// as long as one thread uses them all.
class StreamWindow : private std::streambuf, public std::istream {
public:
    StreamWindow(std::shared_ptr<std::istream> source, uint64_t offset, uint64_t size);

private:
    int underflow() override;
    std::streampos seekoff(std::streamoff offset, std::ios::seekdir from, std::ios::openmode mode) override;
    std::streampos seekpos(std::streampos position, std::ios::openmode mode) override;

    const std::shared_ptr<std::istream> m_source;
    const uint64_t m_offset, m_size;
    uint64_t m_bufferEnd = 0;  // the place, within the window, where the buffer ends
    char m_buffer[4096];
};

}  // namespace Engine
