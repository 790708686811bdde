/*
 * Reads and writes the manifest of the bundles in a binary and an XML form, and finds the hash of
 * a bundle in the text beside it. Both readers register the assets of a bundle first and then add
 * the bundle itself. Reader and Writer must agree on the order and width of each value, since the
 * binary form has no marks between them. What fails while parsing is thrown, and the loaders turn
 * it into a log entry and a null manifest, so a half-read one isn't handed out.
 */
#include <bit>

#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "engine/Core/Xml.h"
#include "engine/Files/Files.h"
#include "game/Basics/Assets/Bundles/BundleManifest.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

// Numbers are copied to and from the file as they lie in memory. With the other byte order a
// length of 5 would be read as 1280.
static_assert(std::endian::native == std::endian::little);

// Walks once through the bytes from front to end. It only views them, so they must outlive it.
class Reader {
public:
    explicit Reader(std::string_view bytes) : m_rest(bytes) {}
    template <class T>
    T Number() {
        T number;
        // Copied rather than read through a pointer, since a number after a text can lie at any
        // address. Take throws before the copy when too few bytes are left.
        std::memcpy(&number, Take(sizeof number).data(), sizeof number);
        return number;
    }
    std::string Text() {
        const auto length = Number<int16_t>();
        // Tested before the cast, which would turn -1 into the largest size_t.
        if (length < 0) throw std::runtime_error("a negative length");
        return std::string(Take(static_cast<size_t>(length)));
    }

private:
    std::string_view Take(size_t count) {
        // Needed because substr would silently return a shorter piece, and Number would then copy
        // beyond the end.
        if (count > m_rest.size()) throw std::runtime_error("the file ends too early");
        const std::string_view taken = m_rest.substr(0, count);
        m_rest.remove_prefix(count);
        return taken;
    }
    std::string_view m_rest;
};

class Writer {
public:
    template <class T>
    void Number(T number) {
        // The type of the argument sets the width in the file, so callers cast to exactly the type
        // that the loader reads.
        Bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
    void Count(size_t count) {
        // 32767 is the most that fits. The cast would make -32768 of 32768, which Reader refuses
        // as a length.
        if (count > INT16_MAX) throw std::runtime_error("more than the file can hold");
        Number(static_cast<int16_t>(count));
    }
    void Text(std::string_view text) {
        Count(text.size());
        Bytes += text;
    }
    std::string Bytes;
};

// Lets a loader log and return null in one statement.
std::shared_ptr<BundleManifest> Refuse(const std::string& message) {
    LogManager::Error(message);
    return nullptr;
}

// Elements of that name at any depth, in the order of the text.
void Collect(const Engine::Xml& element, std::string_view name, std::vector<const Engine::Xml*>& found) {
    // A match is added before its own children are searched, and these are searched as well, so a
    // match within a match is found too.
    for (const Engine::Xml& child : element.Children) {
        if (child.Name == name) found.push_back(&child);
        Collect(child, name, found);
    }
}
std::vector<const Engine::Xml*> All(const Engine::Xml* element, std::string_view name) {
    std::vector<const Engine::Xml*> found;
    // A missing parent counts as one without children, so "deps" and "assets" may be left out of a
    // bundle.
    if (element) Collect(*element, name, found);
    return found;
}
std::string Attribute(const Engine::Xml& element, std::string_view name) {
    const std::string* value = element.Attribute(name);
    // A missing attribute becomes an empty text. For an asset without "key" this means that
    // RegisterResource skips it, though it stays in the list of its bundle.
    return value ? *value : std::string();
}

std::shared_ptr<BundleManifest> ReadManifest(const Engine::Xml& root) {
    auto manifest = std::make_shared<BundleManifest>();
    for (const Engine::Xml* element : All(&root, "AssetBundle")) {
        // The name is lowered because GetDependenciesNames searches in lower case. The names in
        // "dep" are taken as they are written.
        BundleInfo bundle{Engine::ToLower(Attribute(*element, "name")), Attribute(*element, "hash"), {}, {}};
        for (const Engine::Xml* dep : All(element->Child("deps"), "dep")) bundle.Dependencies.AddDependency(dep->Text);
        for (const Engine::Xml* asset : All(element->Child("assets"), "asset")) {
            bundle.Assets.push_back(asset->Text);
            // Has to come before the bundle is moved into the manifest, since it still reads
            // bundle.Name.
            manifest->RegisterResource(Attribute(*asset, "key"), asset->Text, bundle.Name);
        }
        manifest->AddBundle(std::move(bundle));
    }
    return manifest;
}

}  // namespace

std::shared_ptr<BundleManifest> BinaryParser::LoadManifest(const std::string& filename) {
    if (filename.empty()) return Refuse("BinaryParser load manifest error, file name is null!");
    const auto bytes = FileUtils::LoadFileBytes(filename);
    if (!bytes) return Refuse("BinaryParser load manifest error, file does not exist: " + filename);
    return LoadManifestByMemory(*bytes);
}

std::shared_ptr<BundleManifest> BinaryParser::LoadManifestByMemory(std::string_view bytes) {
    if (bytes.empty()) return Refuse("BinaryParser load manifest by memory error, content is null!");
    LogManager::FormatInfo("BinaryParser load manifest: length={0}", bytes.size());
    try {
        Reader reader(bytes);
        // No memory is reserved by this number, so one that is far too high ends in the exception
        // of Take when the bytes run out.
        const auto count = reader.Number<int32_t>();
        if (count < 1) return Refuse("BinaryParser load manifest by memory error, bundles count is 0!");
        auto manifest = std::make_shared<BundleManifest>();
        for (int32_t i = 0; i < count; ++i) {
            BundleInfo bundle;
            bundle.Name = reader.Text();
            bundle.Hash = reader.Text();
            // Both counts stand before both lists. The two are read from left to right, so the
            // first is that of the dependencies.
            const auto dependencies = reader.Number<int16_t>(), assets = reader.Number<int16_t>();
            for (int16_t j = 0; j < dependencies; ++j) bundle.Dependencies.AddDependency(reader.Text());
            for (int16_t j = 0; j < assets; ++j) {
                // The key stands before the path, as SaveManifest writes it. Here names, keys and
                // paths keep their case, unlike the bundle names in the XML form.
                const std::string key = reader.Text();
                bundle.Assets.push_back(reader.Text());
                manifest->RegisterResource(key, bundle.Assets.back(), bundle.Name);
            }
            manifest->AddBundle(std::move(bundle));
        }
        return manifest;
    } catch (const std::exception& error) {
        return Refuse(std::string("BinaryParser load manifest by memory exception: ") + error.what());
    }
}

void BinaryParser::SaveManifest(const BundleManifest* abManifest, const std::string& filename) {
    if (!abManifest) return LogManager::Error("BinaryParser save manifest error, BundleManifest is null!");
    if (filename.empty()) return LogManager::Error("BinaryParser save manifest error, file name is null!");
    const auto& bundles = abManifest->GetBundles();
    if (bundles.empty()) return LogManager::Error("BinaryParser save manifest error, bundles count is 0!");
    try {
        Writer writer;
        writer.Number(static_cast<int32_t>(bundles.size()));
        // The order has to match LoadManifestByMemory: name, hash, both counts, the dependencies,
        // then key and path of each asset.
        for (const auto& [key, bundle] : bundles) {
            const auto dependencies = bundle.Dependencies.GetDependenciesList();
            writer.Text(bundle.Name);
            writer.Text(bundle.Hash);
            writer.Count(dependencies.size());
            writer.Count(bundle.Assets.size());
            for (const std::string& name : dependencies) writer.Text(name);
            for (const std::string& asset : bundle.Assets) {
                // The key is made anew from the path; one that was registered in another form
                // isn't written.
                writer.Text(BundleManifest::KeyOf(asset));
                writer.Text(asset);
            }
        }
        LogManager::FormatInfo("BinaryParser save manifest( {0} ) length={1}", filename, writer.Bytes.size());
        // Written only when all the bytes are there, so a text or list that is too long throws
        // before the file is touched.
        Engine::Files::Save(filename, writer.Bytes);
    } catch (const std::exception& error) {
        LogManager::Error("BinaryParser save manifest exception: " + filename + " " + error.what());
    }
}

std::shared_ptr<BundleManifest> ManifestUtils::LoadManifest(const std::string& filename) {
    if (filename.empty()) return Refuse("ManifestUtils load manifest error, filename is null!");
    const std::string text = FileUtils::LoadFileText(filename);
    if (text.empty())
        return Refuse(Engine::Format("ManifestUtils load manifest error, file {0} content is null!", filename));
    try {
        return ReadManifest(Engine::Xml::Parse(text));
    } catch (const std::exception& error) {
        return Refuse("ManifestUtils load manifest " + filename + " exception: " + error.what());
    }
}

std::shared_ptr<BundleManifest> ManifestUtils::LoadManifestByMemory(const std::string& content) {
    if (content.empty()) return Refuse("ManifestUtils load manifest by memory error, content is null!");
    try {
        return ReadManifest(Engine::Xml::Parse(content));
    } catch (const std::exception& error) {
        return Refuse(std::string("ManifestUtils load manifest by memory exception: ") + error.what());
    }
}

void ManifestUtils::SaveManifest(const BundleManifest* abManifest, const std::string& filename) {
    if (!abManifest) return LogManager::Error("ManifestUtils save manifest error, BundleManifest is null!");
    if (filename.empty()) return LogManager::Error("ManifestUtils save manifest error, filename is null!");
    // Without bundles this form still writes a root, which loads as a manifest with no entries;
    // the binary form refuses to save that.
    Engine::Xml root;
    root.Name = "AssetBundles";
    for (const auto& [key, bundle] : abManifest->GetBundles()) {
        Engine::Xml element, deps, assets;
        element.Name = "AssetBundle";
        element.Attributes = {{"name", bundle.Name}, {"hash", bundle.Hash}};
        deps.Name = "deps";
        for (const std::string& name : bundle.Dependencies.GetDependenciesList())
            if (!name.empty()) deps.Children.emplace_back().Name = "dep", deps.Children.back().Text = name;
        assets.Name = "assets";
        for (const std::string& resource : bundle.Assets) {
            if (resource.empty()) continue;
            Engine::Xml& asset = assets.Children.emplace_back();
            asset.Name = "asset";
            // A path "UI/Hero.XML" is written as "ui/hero.xml" with the key "hero.xml". As
            // GetResourceBundleName heeds the case, paths have to be asked for in lower case once
            // the manifest was read from this file.
            asset.Text = Engine::ToLower(resource);
            asset.Attributes = {{"key", BundleManifest::KeyOf(resource)}};
        }
        element.Children = {std::move(deps), std::move(assets)};
        root.Children.push_back(std::move(element));
    }
    try {
        Engine::Files::Save(filename, "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n" + root.Dump());
    } catch (const std::exception& error) {
        LogManager::FormatExcept(error, "ManifestUtils save manifest file( {0} ) exception!", filename);
    }
}

std::optional<std::string> ManifestUtils::FindAssetBundleHash(const std::string& bundleFile) {
    constexpr std::string_view Extension = ".manifest", Key = "Hash:";
    // A manifest text has none beside it, so when all the files of a folder are passed in, those
    // are answered with none.
    if (bundleFile.empty() || bundleFile.ends_with(Extension)) return {};
    try {
        const std::string text = FileUtils::LoadFileText(bundleFile + std::string(Extension));
        for (std::string_view line : Engine::Split(text, "\n")) {
            // Trimmed before the test, so that an indented line is found as well.
            line = Engine::Trim(line);
            // The first such line counts: "Hash: 1a2b" gives "1a2b". With nothing behind the colon
            // the answer is an empty text, which differs from none.
            if (line.starts_with(Key)) return std::string(Engine::Trim(line.substr(Key.size())));
        }
    } catch (const std::exception& error) {
        // An exception is logged with the name of the bundle and then answered like a text without
        // a hash.
        LogManager::Except(error, bundleFile);
    }
    return {};
}

}  // namespace Varnok
