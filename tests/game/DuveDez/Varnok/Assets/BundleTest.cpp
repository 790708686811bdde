/*
 * Saves a small bundle manifest in both of its formats and reads it back, then takes resources of
 * the same bundles from loading to unloading. The fixture points the persistent folder and the
 * content folder at two temporary folders and writes content files that match the manifest's
 * entries, so a path found in the manifest leads to a real file. Both settings are global, which
 * is why the fixture clears them again.
 */
#include "engine/Assets/Content.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "game/DuveDez/Varnok/Assets/Bundles/AssetCacheManager.h"
#include "game/DuveDez/Varnok/Assets/Bundles/BundleManifest.h"
#include "game/DuveDez/Varnok/Assets/ResourceManager.h"
#include "game/DuveDez/Varnok/Settings/SystemConfig.h"
#include "game/DuveDez/Varnok/Settings/SystemSwitch.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/DuveDez/Varnok/LoggedLines.h"

using namespace Varnok;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The bundle "ui" needs "icons", which holds the rest.
class BundleTest : public SceneTest {
protected:
    // The two bundles need each other and "icons" is given twice, so each test also meets a cycle
    // and a duplicate. The read-back text names "icons" only once.
    BundleTest() {
        Engine::Files::SetPersistentFolder(m_data.Path);
        Engine::Content::SetFolder(m_content.Path);
        Manifest.AddBundle("ui", "1f2e", {"icons", "icons"}, {"forms/Panel.xml"});
        Manifest.AddBundle("icons", "", {"ui"}, {"图标/Gold.txt"});
        Engine::Files::Save(m_content / "bundles/ui/forms/Panel.xml", "<Object name='Panel'/>");
        Engine::Files::Save(m_content / "bundles/icons/图标/Gold.txt", "gold");
    }
    // The destructor's body runs before the members are destroyed, so both settings are cleared
    // while the temporary folders still exist.
    ~BundleTest() override {
        Engine::Files::SetPersistentFolder("");
        Engine::Content::SetFolder("");
    }
    static std::string Describe(const BundleManifest& manifest) {
        std::string text;
        for (const auto& [name, bundle] : manifest.GetBundles())
            text += name + " " + bundle.Hash + " needs " + Engine::Join(bundle.Dependencies.GetDependenciesList(), ",")
                    + " holds " + Engine::Join(bundle.Assets, ",") + "\n";
        return text;
    }

    BundleManifest Manifest;
    LoggedLines Logged;

private:
    TestFolder m_data, m_content;
};

}  // namespace

TEST_F(BundleTest, BothManifestFilesReadBack) {
    const std::string binary = SystemConfig::CacheFolder() + "m.bytes", xml = SystemConfig::CacheFolder() + "m.xml";
    BinaryParser::SaveManifest(&Manifest, binary);
    ManifestUtils::SaveManifest(&Manifest, xml);
    const auto fromBinary = BinaryParser::LoadManifest(binary), fromXml = ManifestUtils::LoadManifest(xml);
    ASSERT_TRUE(fromBinary && fromXml);
    // The empty hash of "icons" leaves two spaces in a row in the expected text.
    EXPECT_EQ(Describe(*fromBinary),
              "ui 1f2e needs icons holds forms/Panel.xml\nicons  needs ui holds 图标/Gold.txt\n");
    // The XML form brings the asset paths back in lower case, while the binary form keeps their
    // case.
    EXPECT_EQ(Describe(*fromXml), "ui 1f2e needs icons holds forms/panel.xml\nicons  needs ui holds 图标/gold.txt\n");
    // The file name alone is enough to find the whole path, and its case doesn't matter.
    EXPECT_EQ(fromBinary->GetKeyResourceName("GOLD.txt"), "图标/Gold.txt");

    const std::string whole = Engine::Files::Read(binary).value();
    // A cut-off file must give no manifest at all, even when only its last byte is gone.
    for (const size_t length : {size_t(0), size_t(3), size_t(20), whole.size() - 1})
        EXPECT_FALSE(BinaryParser::LoadManifestByMemory(whole.substr(0, length))) << length;
}

TEST_F(BundleTest, WhatNobodyUsesIsLetGoAfterAWhile) {
    BinaryParser::SaveManifest(&Manifest, SystemConfig::CacheFolder() + "abManifest.bytes");
    SystemSwitch::ReleaseOn();
    const auto factory = Engine::SceneObject::Create("Loader")->AddComponent<ResourceFactory>();
    Frames(1);

    std::vector<std::string> story;
    AssetCacheManager::GetInstance(
        "forms/Panel.xml", [&](const auto& panel, const auto&) { story.push_back(panel ? panel->Name() : "none"); });
    // The answers keep the order of the request, and a name that isn't found leaves an empty
    // place: here assets[1].
    AssetCacheManager::GetResources({"gold.txt", "lost.txt"}, [&](const auto& assets) {
        story.push_back(assets[0] && !assets[1] ? "one of two" : "wrong");
    });
    Frames(3);
    EXPECT_THAT(story, testing::UnorderedElementsAre("Panel(Clone)", "one of two"));

    const auto panel = factory->LoadSync("Panel.xml", true);
    EXPECT_EQ(panel->ReferenceCount(), 2);
    Engine::SceneObject::FindActive("Panel(Clone)")->DestroyNow();
    // The count goes from 2 to 1 with the destroyed clone and to 0 with the first Unload. The
    // second would make it -1, which is logged and put back to 0.
    panel->Unload();
    panel->Unload();
    EXPECT_EQ(panel->ReferenceCount(), 0);
    EXPECT_THAT(Logged.Take(), Contains(HasSubstr("amounts of unload: refCount=-1")));
    // A count of zero doesn't unload at once: the panel outlives this step and goes only during
    // the longer ones below.
    Frames(1, 50);
    EXPECT_TRUE(panel->IsLoaded());
    Frames(2, 70);
    EXPECT_FALSE(panel->IsLoaded());
}
