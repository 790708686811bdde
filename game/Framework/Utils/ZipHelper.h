#pragma once
// In reserve: for packed data of a server cluster.

#include "engine/Core/Codecs.h"

// Bytes in the zlib format. Damaged data is thrown as std::runtime_error.
struct ZipHelper {
    static std::string Compress(std::string_view content) { return Engine::ZlibCompress(content, 9); }
    static std::string Decompress(std::string_view content) { return Engine::ZlibDecompress(content); }
    static std::string Decompress(std::string_view content, size_t offset, size_t count) {
        return Decompress(content.substr(offset, count));
    }
};

// The same in the gzip format; texts travel as Base64.
struct ZipTool {
    static std::string Compress(std::string_view inputBytes) { return Engine::GzipCompress(inputBytes); }
    static std::string Decompress(std::string_view inputBytes) { return Engine::GzipDecompress(inputBytes); }
    static std::string CompressText(std::string_view input) { return Engine::ToBase64(Compress(input)); }
    static std::string DecompressText(std::string_view input) {
        const std::optional<std::string> bytes = Engine::FromBase64(input);
        if (!bytes) throw std::runtime_error("not a Base64 text");
        return Decompress(*bytes);
    }
};
