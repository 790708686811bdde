/*
 * Serves a stretch of a source stream through a buffer of its own. Seeking only empties the buffer
 * and notes the place; the next underflow seeks the source itself, so it doesn't matter where
 * another window left it.
 */
#include "engine/Files/StreamWindow.h"

namespace Engine {

StreamWindow::StreamWindow(std::shared_ptr<std::istream> source, uint64_t offset, uint64_t size)
    : std::istream(static_cast<std::streambuf*>(this)), m_source(std::move(source)), m_offset(offset), m_size(size) {}

int StreamWindow::underflow() {
    const uint64_t count = std::min<uint64_t>(sizeof m_buffer, m_size - m_bufferEnd);
    // A read that came up short leaves the source failed, and a failed stream neither seeks nor
    // reads.
    m_source->clear();
    m_source->seekg(static_cast<std::streamoff>(m_offset + m_bufferEnd));
    m_source->read(m_buffer, static_cast<std::streamsize>(count));
    const auto read = static_cast<uint64_t>(m_source->gcount());
    m_bufferEnd += read;
    setg(m_buffer, m_buffer, m_buffer + read);
    return read ? std::char_traits<char>::to_int_type(*gptr()) : std::char_traits<char>::eof();
}

std::streampos StreamWindow::seekoff(std::streamoff offset, std::ios::seekdir from, std::ios::openmode mode) {
    // The buffer's end is ahead of the reader by what is unread: with 4096 bytes buffered and 100
    // taken, 4096 - 3996 = 100.
    if (from == std::ios::cur) offset += static_cast<std::streamoff>(m_bufferEnd) - (egptr() - gptr());
    if (from == std::ios::end) offset += static_cast<std::streamoff>(m_size);
    return seekpos(offset, mode);
}

std::streampos StreamWindow::seekpos(std::streampos position, std::ios::openmode) {
    // The very end is allowed: underflow then finds 0 bytes left and reports the end.
    if (position < 0 || static_cast<uint64_t>(position) > m_size) return std::streampos(-1);
    m_bufferEnd = static_cast<uint64_t>(position);
    setg(m_buffer, m_buffer, m_buffer);
    return position;
}

}  // namespace Engine
