/*
 * Turns byte strings into other forms: compressed, hashed, as hexadecimal digits or as Base64.
 * Compressing and decompressing both run through Pump, which feeds the input to zlib in parts and
 * gathers the output; the format is only a matter of the window setting. Hashes and Base64 go
 * through OpenSSL, the checksum through zlib. No state is kept between calls. Failures that are
 * noticed throw std::runtime_error, except in FromBase64, which returns nothing.
 */
#include "engine/Core/Codecs.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

#include <sstream>

#include "engine/Core/Text.h"

namespace Engine {
namespace {
const unsigned char* Data(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

// Added to the window size, these choose the format.
constexpr int Zlib = 0, Gzip = 16;

// Runs a zlib stream over all of the input. `step` is deflate or inflate.
template <class Step>
std::string Pump(z_stream& stream, std::string_view bytes, size_t limit, Step step) {
    std::string result;
    char buffer[16384];
    size_t at = 0;
    for (int status = Z_OK; status != Z_STREAM_END;) {
        if (stream.avail_in == 0) {
            // zlib counts its input in 32 bits, so longer input goes in parts of at most 1 GiB.
            // Once `at` reaches the end, each further call says Z_FINISH, without which deflate
            // would never close its stream.
            const size_t count = std::min<size_t>(bytes.size() - at, 1u << 30);
            stream.next_in = const_cast<Bytef*>(Data(bytes)) + at;
            stream.avail_in = static_cast<uInt>(count);
            at += count;
        }
        stream.next_out = reinterpret_cast<Bytef*>(buffer);
        stream.avail_out = sizeof buffer;
        status = step(&stream, at == bytes.size() ? Z_FINISH : Z_NO_FLUSH);
        const size_t made = sizeof buffer - stream.avail_out;
        // With a full buffer there is more to come; without progress the input has ended too early.
        if (status != Z_OK && status != Z_STREAM_END && !(status == Z_BUF_ERROR && made > 0))
            throw std::runtime_error("compressed data is damaged");
        // The subtraction can't wrap, because the result never grows past the limit. Checked
        // before the append; a result of exactly `limit` bytes still passes.
        if (made > limit - result.size()) throw std::runtime_error("compressed data is larger than allowed");
        result.append(buffer, made);
    }
    return result;
}

std::string Compress(std::string_view bytes, int format, int level = Z_DEFAULT_COMPRESSION) {
    z_stream stream{};
    if (deflateInit2(&stream, level, Z_DEFLATED, MAX_WBITS + format, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("no memory for compressing");
    // Made only after a successful start, it frees zlib's state also when Pump throws.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);
    return Pump(stream, bytes, std::string::npos, deflate);
}

std::string Decompress(std::string_view bytes, int format, size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, MAX_WBITS + format) != Z_OK) throw std::runtime_error("no memory for decompressing");
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    return Pump(stream, bytes, limit, inflate);
}
}  // namespace

std::string Hex(std::string_view bytes) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    // Taken as unsigned, a byte above 127 still gives indexes from 0 to 15: 175 becomes "af".
    for (const unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string Md5(std::string_view bytes) {
    std::istringstream stream{std::string(bytes)};
    return Md5(stream);
}

std::string Md5(std::istream& bytes) {
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    if (EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr) != 1)
        throw std::runtime_error("MD5 is switched off on this system");
    // The last read is usually short and fails, but gcount still tells its bytes: 100,000 of them
    // come as 65,536 and 34,464, then a read without any ends the loop.
    for (std::vector<char> part(1 << 16); bytes.read(part.data(), std::ssize(part)) || bytes.gcount();)
        EVP_DigestUpdate(context.get(), part.data(), static_cast<size_t>(bytes.gcount()));
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(context.get(), digest, &size);
    return Hex({reinterpret_cast<char*>(digest), size});
}

// Gives the raw bytes of the digest, not text; Hex makes digits of them.
std::string HmacSha256(std::string_view key, std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), Data(bytes), bytes.size(), digest, &size))
        throw std::runtime_error("HMAC failed");
    return {reinterpret_cast<char*>(digest), size};
}

uint32_t Crc32(std::string_view bytes) {
    // Unlike crc32, crc32_z takes a size_t, so long input needs no parts.
    return static_cast<uint32_t>(crc32_z(0, Data(bytes), bytes.size()));
}

std::string ToBase64(std::string_view bytes) {
    // Each started group of 3 bytes gives 4 characters: 4 bytes make (4 + 2) / 3 * 4 = 8. The
    // resize below drops the extra one.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero
    const int size =
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Data(bytes), static_cast<int>(bytes.size()));
    text.resize(size);
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    text = Trim(text);
    if (text.size() % 4 != 0) return std::nullopt;
    // The library reads padding as zeros, wherever it stands.
    const size_t padding = text.size() - std::min(text.find('='), text.size());
    // Counting from the first "=" finds misplaced ones: "T=Q=" counts 3, and "TQ=A" counts 2 but
    // doesn't end in "=". Both are refused.
    if (padding > 2 || (padding == 2 && text.back() != '=')) return std::nullopt;
    std::string bytes(text.size() / 4 * 3, '\0');
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), Data(text), static_cast<int>(text.size()));
    // The library gives -1 for a character outside the alphabet. Otherwise it counts padding as
    // bytes: "TQ==" decodes to 3, and the 2 that stand for padding are cut off below.
    if (size != static_cast<int>(bytes.size())) return std::nullopt;
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string ZlibCompress(std::string_view bytes, int level) {
    return Compress(bytes, Zlib, level);
}
std::string GzipCompress(std::string_view bytes) {
    return Compress(bytes, Gzip);
}
std::string ZlibDecompress(std::string_view bytes, size_t limit) {
    return Decompress(bytes, Zlib, limit);
}
std::string GzipDecompress(std::string_view bytes, size_t limit) {
    return Decompress(bytes, Gzip, limit);
}

}  // namespace Engine
