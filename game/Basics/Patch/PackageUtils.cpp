#include "game/Basics/Patch/PackageUtils.h"

#include "engine/Core/Codecs.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

constexpr size_t MaxRun = 32, MaxDistance = 8192, MaxLength = 264;

// Writes a stream: bytes are collected until a reference or a full run ends them.
class LzfWriter {
public:
    void Add(char byte) {
        m_run += byte;
        if (m_run.size() == MaxRun) EndRun();
    }
    void Refer(size_t distance, size_t length) {
        EndRun();
        const size_t high = distance >> 8, count = length - 2;
        if (count < 7) {
            Put(high + (count << 5));
        } else {
            Put(high + (7 << 5));
            Put(count - 7);
        }
        Put(distance & 255);
    }
    std::string End() {
        EndRun();
        return std::move(m_stream);
    }

private:
    void Put(size_t byte) { m_stream += static_cast<char>(byte); }
    void EndRun() {
        if (m_run.empty()) return;
        Put(m_run.size() - 1);
        m_stream += std::exchange(m_run, {});
    }
    std::string m_stream, m_run;
};

// Where the three bytes of a running value were seen last.
size_t SlotOf(uint32_t value) {
    return ((value ^ (value << 5)) >> ((10 - 5 * value) & 31)) & 16383;
}

}  // namespace

std::string LZFUtils::Compress(std::string_view bytes) {
    LzfWriter writer;
    const size_t size = bytes.size();
    const auto at = [&](size_t place) { return static_cast<uint32_t>(static_cast<unsigned char>(bytes[place])); };
    std::vector<size_t> seen(16384);
    uint32_t value = size < 2 ? 0 : at(0) << 8 | at(1);
    for (size_t place = 0; place < size;) {
        if (place + 2 < size) {
            value = value << 8 | at(place + 2);
            const size_t before = std::exchange(seen[SlotOf(value)], place);
            const size_t distance = place - before - 1;
            if (before > 0 && distance < MaxDistance && place + 4 < size
                && bytes.substr(before, 3) == bytes.substr(place, 3)) {
                const size_t longest = std::min(size - place - 2, MaxLength);
                size_t length = 3;
                while (length < longest && bytes[before + length] == bytes[place + length]) ++length;
                writer.Refer(distance, length);
                place += length;
                value = at(place - 2) << 16 | at(place - 1) << 8 | at(place);
                seen[SlotOf(value)] = place - 2;
                value = value << 8 | at(place + 1);
                seen[SlotOf(value)] = place - 1;
                continue;
            }
        }
        writer.Add(bytes[place++]);
    }
    return writer.End();
}

std::string LZFUtils::Decompress(std::string_view bytes) {
    std::string result;
    const auto take = [&] {
        if (bytes.empty()) throw std::runtime_error("the compressed data ends too early");
        const auto byte = static_cast<unsigned char>(bytes.front());
        bytes.remove_prefix(1);
        return size_t(byte);
    };
    while (!bytes.empty()) {
        const size_t control = take();
        if (control < MaxRun) {
            if (bytes.size() <= control) throw std::runtime_error("the compressed data ends too early");
            result += bytes.substr(0, control + 1);
            bytes.remove_prefix(control + 1);
            continue;
        }
        size_t length = (control >> 5) + 2;
        if (length == 9) length += take();
        const size_t distance = ((control & 31) << 8) + take() + 1;
        if (distance > result.size()) throw std::runtime_error("the compressed data refers to nothing");
        // One by one: a reference may reach into what it makes.
        for (; length > 0; --length) result += result[result.size() - distance];
    }
    return result;
}

std::string PackageUtils::Compress(std::string_view text) {
    return text.empty() ? std::string() : Engine::ToBase64(LZFUtils::Compress(text));
}

std::string PackageUtils::Decompress(std::string_view text) {
    const auto bytes = Engine::FromBase64(text);
    if (!bytes) throw std::runtime_error("this isn't Base64");
    return LZFUtils::Decompress(*bytes);
}

std::string PackageUtils::Pack(FileType type, std::string_view content) {
    const std::string data = Compress(content), header = Compress(std::to_string(data.size()));
    std::string bytes{static_cast<char>(type), static_cast<char>(header.size()), static_cast<char>(header.size() >> 8)};
    return bytes + header + data;
}

std::optional<PackageUtils::FileData> PackageUtils::Parse(std::string_view bytes) {
    try {
        constexpr size_t Front = 3;
        const auto byte = [&](size_t place) { return size_t(static_cast<unsigned char>(bytes.at(place))); };
        const size_t headerSize = byte(1) + (byte(2) << 8);
        const std::string header = Decompress(bytes.substr(Front, headerSize));
        const auto size = Engine::Parse<int32_t>(Engine::Split(header, "#HEADER#").front());
        const std::string_view rest = bytes.substr(std::min(Front + headerSize, bytes.size()));
        if (!size || *size < 0 || rest.size() < static_cast<size_t>(*size)) throw std::runtime_error("it is too short");
        return FileData{static_cast<FileType>(bytes[0]), Decompress(rest.substr(0, static_cast<size_t>(*size)))};
    } catch (const std::exception& error) {
        LogManager::Warning(std::string("PackageUtils load file data exception: ") + error.what());
        return {};
    }
}

void PackageUtils::Save(const std::string& path, FileType type, std::string_view content) {
    FileUtils::SaveBytes(path, Pack(type, content));
}

std::optional<PackageUtils::FileData> PackageUtils::Load(const std::string& path) {
    const auto bytes = FileUtils::LoadFileBytes(path);
    return bytes ? Parse(*bytes) : std::nullopt;
}

}  // namespace Varnok
