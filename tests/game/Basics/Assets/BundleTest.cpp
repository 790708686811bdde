/*
 * Runs asset loading end to end against two temporary folders, one for persistent data and one for
 * content, filled with a panel and a text. The fixture describes two bundles in a manifest. One
 * test writes that manifest in both file formats and reads it back; the others save it where the
 * loader expects it, create the loader component and then drive it frame by frame. Requests made
 * through the static cache manager and through the component meet in the same loader, so reference
 * counts and callback order are checked across both.
 */
#include "engine/Assets/Content.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "game/Basics/Assets/Bundles/AssetCacheManager.h"
#include "game/Basics/Assets/Bundles/BundleManifest.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The bundle "ui" needs "icons", which holds the rest.
class BundleTest : public SceneTest {
protected:
    BundleTest() {
        Engine::Files::SetPersistentFolder(m_data.Path);
        Engine::Content::SetFolder(m_content.Path);
        // The dependency is given twice on purpose: the manifest has to keep one entry, as the
        // expected text "needs icons" shows.
        Manifest.AddBundle("ui", "1f2e", {"icons", "icons"}, {"forms/Panel.xml"});
        // This closes a circle, ui to icons and back to ui, so a loader that followed dependencies
        // without remembering where it had been would never end. The hash is empty, which both
        // formats have to keep as well.
        Manifest.AddBundle("icons", "", {"ui"}, {"图标/Gold.txt"});
        Engine::Files::Save(m_content / "forms/Panel.xml", "<Object name='Panel'/>");
        Engine::Files::Save(m_content / "图标/Gold.txt", "gold");
    }
    // The folders are global settings, so they are reset for whatever test runs next. This body
    // runs before m_data and m_content are destroyed, so the settings don't outlive the folders
    // they point to.
    ~BundleTest() override {
        Engine::Files::SetPersistentFolder("");
        Engine::Content::SetFolder("");
    }
    // The manifest is written and release mode switched on before the component is added, so both
    // are in place from its first moment. A test that adds content files of its own does so before
    // this call.
    Engine::Ref<ResourceFactory> MakeLoader() {
        BinaryParser::SaveManifest(&Manifest, SystemConfig::StreamFolder() + "abManifest.bytes");
        SystemSwitch::ReleaseOn();
        return Engine::SceneObject::Create("Loader")->AddComponent<ResourceFactory>();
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
    EXPECT_EQ(Describe(*fromBinary),
              "ui 1f2e needs icons holds forms/Panel.xml\nicons  needs ui holds 图标/Gold.txt\n");
    // The XML format stores asset names in lower case, while the binary one above keeps their
    // spelling.
    EXPECT_EQ(Describe(*fromXml), "ui 1f2e needs icons holds forms/panel.xml\nicons  needs ui holds 图标/gold.txt\n");
    // The search ignores case and needs no folder, yet the answer is the full name as it was
    // stored.
    EXPECT_EQ(fromBinary->GetKeyResourceName("GOLD.txt"), "图标/Gold.txt");

    const std::string whole = Engine::Files::Read(binary).value();
    // Data cut off anywhere has to give no manifest rather than half of one: nothing at all, a few
    // bytes, the middle of the contents, and everything but the last byte.
    for (const size_t length : {size_t(0), size_t(3), size_t(20), whole.size() - 1})
        EXPECT_FALSE(BinaryParser::LoadManifestByMemory(whole.substr(0, length))) << length;
}

TEST_F(BundleTest, WhatNobodyUsesIsLetGoAfterAWhile) {
    const auto factory = MakeLoader();
    Frames(1);

    std::vector<std::string> story;
    AssetCacheManager::GetInstance(
        "forms/Panel.xml", [&](const std::string& name, int32_t id, const auto& panel, const auto&) {
            story.push_back(panel && panel->InstanceId() == id ? name + " is " + panel->Name() : "none");
        });
    // A missing asset doesn't fail the whole request. Its place in the list stays null, so the
    // places still match the names asked for, and it counts as progress: two names give 50 and
    // then 100.
    AssetCacheManager::GetResources(
        {"gold.txt", "lost.txt"},
        [&](const auto& assets, const auto&) { story.push_back(assets[0] && !assets[1] ? "one of two" : "wrong"); },
        [&](int32_t percent) { story.push_back(std::to_string(percent)); });
    Frames(3);
    EXPECT_THAT(story, ElementsAre("Panel.xml is Panel(Clone)", "50", "100", "one of two"));

    const auto panel = factory->LoadSync("Panel.xml", true);
    // One reference belongs to the clone in the scene, the other to the synchronous load just
    // made.
    EXPECT_EQ(panel->ReferenceCount(), 2);
    Engine::SceneObject::FindActive("Panel(Clone)")->DestroyNow();
    panel->Unload();
    // Destroying the clone takes the count from 2 to 1 and the first unload takes it to 0. This
    // one goes too far: it is logged with -1, and the count stays at 0.
    panel->Unload();
    EXPECT_EQ(panel->ReferenceCount(), 0);
    EXPECT_THAT(Logged.Take(), Contains(HasSubstr("amounts of unload: refCount=-1")));
    // Reaching zero doesn't unload the asset at once. It outlasts this frame and goes only during
    // the longer ones that follow, so a quick new request could still find it.
    Frames(1, 50);
    EXPECT_TRUE(panel->IsLoaded());
    Frames(2, 70);
    EXPECT_FALSE(panel->IsLoaded());
}

TEST_F(BundleTest, EveryCallbackComesOnce) {
    Engine::Files::Save(Engine::Content::Folder() / "图标/Gold/Coin.txt", "coin");
    // Golden only begins like Gold. The request for all of gold.txt must bring the text itself and
    // Coin from the folder of the same name, but not this one.
    Engine::Files::Save(Engine::Content::Folder() / "图标/Golden.txt", "golden");
    const auto factory = MakeLoader();
    const auto text = [](const Resource::Asset& asset) {
        const auto file = Engine::Cast<const Engine::TextAsset>(asset);
        return file ? file->Text : "none";
    };
    std::vector<std::string> story;
    const auto one = [&](const auto& asset, const auto&) { story.push_back(text(asset)); };
    const auto all = [&](const auto& assets, const auto&) {
        story.push_back("all");
        for (const auto& asset : assets) story.push_back(text(asset));
    };

    const auto gold =
        factory->LoadAsync("gold.txt", one, true, [&](int32_t percent) { story.push_back(std::to_string(percent)); });
    AssetCacheManager::GetResourceAll("icons/gold.txt", all);
    AssetCacheManager::GetResourceAll("", all);
    // Before any frame has run, the asynchronous load has reported 0 and one of the two requests
    // for everything has already answered with an empty list. The other one is still waiting.
    EXPECT_THAT(std::exchange(story, {}), ElementsAre("0", "all"));
    // Neither the assets that somebody takes for good, nor those let go, leave others waiting.
    EXPECT_EQ(text(AssetCacheManager::GetManualResourceSync("gold.txt")), "gold");
    factory->LoadAsync("panel.xml", one, true);
    // Two references are given up at once, the one of the asynchronous request above and the one
    // of this load, while the callback of the former is still due.
    factory->LoadSync("panel.xml", true)->Unload(2);
    factory->ImmediateUpdate();
    // Far more frames than the loads need, so that a callback that came a second time would show
    // up in the story.
    Frames(20);
    EXPECT_THAT(story, ElementsAre("gold", "all", "gold", "coin", "none"));
    EXPECT_EQ(gold->ReferenceCount(), 2);
    EXPECT_EQ(AssetCacheManager::GetLocalResourceAll("图标").size(), 3u);
    AssetCacheManager::ReleaseLocalResource("图标");
}
