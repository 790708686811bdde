/*
 * Keeps texts by key in one encrypted file. Read and Commit both go through Crypt, whose key is
 * derived from the machine string and the salt in the file. Set and Delete change memory alone
 * until Commit writes the whole map. Version identifies the file as last read or written, so that
 * Current can notice a commit by another program.
 */
#include "engine/Files/ProtectedStorage.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/Core/Codecs.h"
#include "engine/Core/Format.h"
#include "engine/Core/Json.h"
#include "engine/Core/Log.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"

namespace Engine {
namespace {

// The file: mark, salt of the key, nonce, check value (AES-256-GCM), encrypted JSON object.
constexpr std::string_view Mark = "PROTECT1";
constexpr size_t SaltSize = 16, NonceSize = 12, CheckSize = 16;
// 8 + 16 + 12 + 16 = 52 bytes. The encrypted text after it is as long as the JSON, since GCM adds
// no padding.
constexpr size_t HeaderSize = Mark.size() + SaltSize + NonceSize + CheckSize;

unsigned char* Raw(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Raw(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string RandomBytes(size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(Raw(bytes), static_cast<int>(count)) != 1) throw std::runtime_error("no random numbers");
    return bytes;
}

// Encrypts, or decrypts and checks. `check` is written or compared.
std::string Crypt(bool encrypt, const std::string& machine, std::string_view salt, std::string_view nonce,
                  std::string_view input, std::string& check) {
    // SHA-256 gives 32 bytes, just what AES-256 takes as its key.
    const std::string key = HmacSha256(salt, machine);
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string output(input.size(), '\0');
    int size = 0;
    // No nonce length is set, because the 12 bytes of NonceSize are what OpenSSL expects for GCM
    // by default.
    bool good =
        EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, Raw(std::string_view(key)), Raw(nonce), encrypt)
        && EVP_CipherUpdate(cipher.get(), Raw(output), &size, Raw(input), static_cast<int>(input.size()));
    // The order matters: decryption needs the check value before the final call, which compares
    // it, while encryption has one only after that call. `check` must hold CheckSize bytes either
    // way.
    if (good && !encrypt) good = EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, CheckSize, check.data());
    good = good && EVP_CipherFinal_ex(cipher.get(), Raw(output) + size, &size) > 0;
    if (good && encrypt) good = EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, CheckSize, check.data());
    if (!good) throw std::runtime_error("it is damaged or belongs to another machine or user");
    return output;
}

}  // namespace

ProtectedStorage::ProtectedStorage(std::filesystem::path path, std::string machine)
    : m_path(std::move(path)), m_machine(std::move(machine)) {
    Read();
}

void ProtectedStorage::Read() {
    // Taken before the content: if the file is replaced in between, the older version stays noted
    // and Current reads again.
    m_version = Version();
    m_values.clear();
    Files::Load(m_path, [this](std::string_view file) {
        // The size is tested first because `take` doesn't check that enough bytes are left.
        if (file.size() < HeaderSize || !file.starts_with(Mark)) throw std::runtime_error("it isn't a protected file");
        const auto take = [&](size_t count) {
            const std::string_view part = file.substr(0, count);
            file.remove_prefix(count);
            return part;
        };
        take(Mark.size());
        // The order is that of the file. Declarators are evaluated from left to right, so the salt
        // is taken before the nonce.
        const std::string_view salt = take(SaltSize), nonce = take(NonceSize);
        std::string check(take(CheckSize));
        const Json content = Json::Parse(Crypt(false, m_machine, salt, nonce, file, check));
        // A value that isn't a text throws here, and Load then treats the file as damaged.
        for (const auto& [key, value] : content.Members()) m_values[key] = value.As<std::string>().value();
    });
}

ProtectedStorage& ProtectedStorage::Current() {
    static std::unique_ptr<ProtectedStorage> current;
    const std::filesystem::path path = Files::PersistentFolder() / "Protected.bin";
    if (!current || current->m_path != path) current = std::make_unique<ProtectedStorage>(path);
    const std::string version = current->Version();
    // Reading would drop changes that aren't committed yet, so they come first. An empty version,
    // when the file can't be found, leaves memory as it is.
    if (!current->m_hasChanged && !version.empty() && version != current->m_version) current->Read();
    return *current;
}

std::string ProtectedStorage::Version() const {
    struct stat file;
    if (stat(m_path.c_str(), &file) != 0) return {};
    // Save puts a new file in place, which normally has another inode; the time in nanoseconds
    // tells them apart if the number is used again.
    return Format("{0} {1} {2}", file.st_ino, file.st_mtim.tv_sec, file.st_mtim.tv_nsec);
}

std::string ProtectedStorage::Get(std::string_view key) const {
    const auto found = m_values.find(key);
    return found == m_values.end() ? std::string() : found->second;
}

void ProtectedStorage::Set(std::string_view key, std::string_view value) {
    // A broken character would make the whole file unreadable.
    m_values[std::string(key)] = FromUtf16(ToUtf16(value));
    m_hasChanged = true;
}

void ProtectedStorage::Delete(std::string_view key) {
    const auto found = m_values.find(key);
    // Deleting what isn't there marks no change, which would keep Current from reading a newer
    // file.
    if (found == m_values.end()) return;
    m_values.erase(found);
    m_hasChanged = true;
}

bool ProtectedStorage::Commit() {
    return Guarded("protected storage", [this] {
        JsonObject values;
        for (const auto& [key, value] : m_values) values.Add(key, value);
        const std::string content = Json(std::move(values)).Dump();
        // Both are new for each commit, because GCM must not use a nonce twice with the same key.
        const std::string salt = RandomBytes(SaltSize), nonce = RandomBytes(NonceSize);
        std::string check(CheckSize, '\0');
        const std::string encrypted = Crypt(true, m_machine, salt, nonce, content, check);
        // Read takes the parts in this same order, so the two must change together.
        Files::Save(m_path, std::string(Mark) + salt + nonce + check + encrypted, Files::Access::Owner);
        // Noted so that Current doesn't take this write for another program's.
        m_version = Version();
        m_hasChanged = false;
    });
}

std::string ProtectedStorage::ThisMachine() {
    std::string machine;
    for (const char* path : {"/etc/machine-id", "/var/lib/dbus/machine-id"}) {
        // The second file counts only when the first is missing or blank.
        if (machine.empty()) machine = Trim(Files::ReadText(path));
    }
    if (machine.empty()) {
        char name[256] = {};
        // One byte less than the buffer, so that a name cut short still ends in a zero.
        gethostname(name, sizeof name - 1);
        machine = name;
    }
    // The user's number sets users of one machine apart, as in "name:1000". Files encrypted with
    // this text can't be decrypted once it changes.
    return machine + ":" + std::to_string(getuid());
}

}  // namespace Engine
